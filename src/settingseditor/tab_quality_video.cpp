/*
 * Lays out the expert's controls for video mode, depth buffer, render quality, anti-aliasing and
 * water in three columns, and fills them from the static values of `abstract_panel`. The Make
 * functions create the controls with fixed ids, and the Show methods find them again by these ids,
 * so the page keeps no pointers to them. refresh_from_values chooses which groups to fill. A
 * change of the water renderer goes through it too, to enable or disable the controls that depend
 * on it.
 */
#include "settingseditor/tab_quality_video.h"

#include "base/convert.h"
#include "controls/spin_ctrl_dbl.h"
#include "settingseditor/control_group.h"

#include <wx/combobox.h>
#include <wx/slider.h>
#include <wx/stattext.h>

#include <algorithm>

namespace
{
// The items keep the order of the table, so an item's index is also the index of its choice.
// ShowChoice depends on that.
wxComboBox* MakeChoice(wxWindow* parent, const Control& control, std::span<const Choice> choices)
{
    wxArrayString items;
    for (const Choice& choice : choices)
        items.Add(wxGetTranslation(choice.text));
    wxComboBox* box = MakeComboBox(parent, control.id, items, wxGetTranslation(control.tooltip));
    box->SetSelection(0);
    return box;
}

/// Shows the item that stands for the stored value, or else the given one.
void ShowChoice(wxComboBox& box, const Control& control, std::span<const Choice> choices, int otherwise)
{
    // The position in the table is the item to select: a value held by the third choice selects
    // item 2. For a value that no choice has, `otherwise` may also be `wxNOT_FOUND`, which clears
    // the selection.
    const auto found = std::ranges::find(choices, abstract_panel::int_values[control.key], &Choice::value);
    box.SetSelection(found == choices.end() ? otherwise : found - choices.begin());
}

// The text only sets the width of the field, enough for five digits. It doesn't limit what can be
// typed.
wxTextCtrl* MakePixelField(wxWindow* parent, int id, const Control& control)
{
    auto* field = new wxTextCtrl(parent, id);
    field->SetInitialSize(field->GetSizeFromText("00000"));
    SetTooltip(*field, control);
    return field;
}

ControlGroup* MakeVideoMode(wxWindow* page)
{
    auto* group = new ControlGroup(page, _("Video Mode Options"));
    group->AddCheckBoxes(VO_BOX);
    group->AddText(_("Screen Resolution"));
    // The controls of the row are children of the group's inner window, not of the page, because
    // wxWidgets wants a sizer's controls to be children of the window that it lays out.
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(MakePixelField(group->Inside(), ID_WIDTH, screen_width));
    row->Add(new wxStaticText(group->Inside(), wxID_ANY, "x"), wxSizerFlags().Centre().Border(wxLEFT | wxRIGHT, 5));
    row->Add(MakePixelField(group->Inside(), ID_HEIGHT, screen_height));
    group->AddRow(row);
    return group;
}

ControlGroup* MakeDepthBuffer(wxWindow* page)
{
    auto* group = new ControlGroup(page, _("Z-/Depth-Buffer"));
    group->AddText(_("Resolution in bit"));
    group->AddRadioButtons(VO_RBUT);
    return group;
}

ControlGroup* MakeRenderQuality(wxWindow* page)
{
    auto* group = new ControlGroup(page, _("Render Quality Options"));
    group->AddText(_("If an option needs special hardware to work\nit will be mentioned in the tooltip."));
    group->AddCheckBoxes(quality_switches);
    group->AddWithLabel(_("Water Quality"), MakeChoice(group->Inside(), water_renderer, water_renderer_choices));
    return group;
}

ControlGroup* MakeAntiAliasing(wxWindow* page)
{
    auto* group = new ControlGroup(page, _("Anti-Aliasing Options"));
    group->AddCheckBoxes(smoothing_switches);
    group->AddSlider(VO_SLI[0]);
    return group;
}

ControlGroup* MakeBumpMappedWater(wxWindow* page)
{
    auto* group = new ControlGroup(page, _("Bump-mapped Water"));
    group->AddCheckBoxes(water_switches);
    group->AddWithLabel(wxGetTranslation(water_texture_size.label),
                        MakeChoice(group->Inside(), water_texture_size, reflection_texture_sizes));
    group->AddWithLabel(wxGetTranslation(water_refraction.label),
                        MakeChoice(group->Inside(), water_refraction, refraction_choices));
    auto* anisotropy = new wxSpinCtrlDbl;
    anisotropy->Create(group->Inside(), water_anisotropy.id, "", wxDefaultPosition, wxDefaultSize, 0, 0, 6, 0, 0.25);
    group->AddWithLabel(wxGetTranslation(water_anisotropy.label), anisotropy);
    return group;
}
} // namespace

tab_quality_video::tab_quality_video(wxWindow* parent, wxWindowID id) : abstract_panel(parent, id)
{
    SetContent(
        MakeColumns({MakeColumn({MakeVideoMode(this), MakeDepthBuffer(this)}), MakeColumn({MakeRenderQuality(this)}),
                     MakeColumn({MakeAntiAliasing(this), MakeBumpMappedWater(this)})}));
}

// The base handler comes first, because ShowWaterControls reads the renderer from `int_values` and
// not from the box.
void tab_quality_video::on_choice_changed(wxCommandEvent& event)
{
    abstract_panel::on_choice_changed(event);
    if (event.GetId() == water_renderer.id)
        refresh_from_values(UPDATE_WATER);
}

// A code other than `UPDATE_ALL` fills one part of the page: `UPDATE_RESOLUTION` touches just the
// width and the height. The boxes of `VO_BOX` have no code of their own.
void tab_quality_video::refresh_from_values(UpdateCode code)
{
    if (code == UPDATE_ALL)
        ShowCheckBoxes(VO_BOX);
    if (code == UPDATE_ALL || code == UPDATE_RESOLUTION)
        ShowResolution();
    if (code == UPDATE_ALL || code == UPDATE_QUALITY)
        ShowQuality();
    if (code == UPDATE_ALL || code == UPDATE_WATER)
        ShowWaterControls();
}

// SetValue sends a text event, as if the player had typed. That is why settings_frame keeps the
// old `changes_pending` when it refreshes the pages after a switch.
void tab_quality_video::ShowResolution()
{
    GetControl<wxTextCtrl>(ID_WIDTH).SetValue(IntToWxString(int_values[screen_width.key]));
    GetControl<wxTextCtrl>(ID_HEIGHT).SetValue(IntToWxString(int_values[screen_height.key]));
}

void tab_quality_video::ShowQuality()
{
    ShowCheckBoxes(quality_switches);
    ShowCheckBoxes(smoothing_switches);
    ShowChoice(GetControl<wxComboBox>(water_renderer.id), water_renderer, water_renderer_choices, 0);
    // The level counts only while its switch is 1: a stored level of 4 with the switch at 0 is
    // shown as 0.
    GetControl<wxSlider>(VO_SLI[0].id).SetValue(int_values[VO_SLI_EXT[0].key] == 1 ? int_values[VO_SLI[0].key] : 0);
    ShowRadioButtons(VO_RBUT, depth_buffer_values);
}

void tab_quality_video::ShowWaterControls()
{
    // An id without a window on this page gives null and is passed over.
    for (const Control& control : W4_CONTROLS)
        if (wxWindow* window = FindWindow(control.id))
            window->Enable(int_values[water_renderer.key] == bump_mapped_water);

    ShowCheckBoxes(water_switches);
    auto& texture_size = GetControl<wxComboBox>(water_texture_size.id);
    // A size that isn't in the list leaves the box as it is, which after creation means the first
    // item. An unknown refraction value clears its box instead.
    ShowChoice(texture_size, water_texture_size, reflection_texture_sizes, texture_size.GetSelection());
    ShowChoice(GetControl<wxComboBox>(water_refraction.id), water_refraction, refraction_choices, wxNOT_FOUND);
    GetControl<wxSpinCtrlDbl>(water_anisotropy.id).SetValue(float_values[water_anisotropy.key]);
}
