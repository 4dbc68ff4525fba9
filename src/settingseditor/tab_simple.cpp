/*
 * Turns a few broad choices into many engine settings: a choice of quality, detail or resolution
 * writes a set of values into the static tables of `abstract_panel`. Lists and presets are tied by
 * position, as the index of the chosen item picks the value from each preset. The chosen levels
 * are remembered as text by SaveChoices, which the frame calls when it saves, and MakeOptions
 * selects them when the page is built again. The button for the expert mode calls the frame, which
 * then takes this page away.
 */
#include "settingseditor/tab_simple.h"

#include "settings/settings.h"
#include "settingseditor/control_group.h"
#include "settingseditor/settings_frame.h"

#include <wx/button.h>
#include <wx/combobox.h>
#include <wx/slider.h>
#include <wx/stattext.h>

#include <algorithm>

namespace
{
/// One that is misspelt would be written beside the right one.
consteval bool AreKeysOfTables(const auto& presets)
{
    return std::ranges::all_of(presets, [](const auto& preset) { return IsIntKey(preset.key); });
}
// Checked by the compiler, so a key that isn't in the tables stops the build.
static_assert(AreKeysOfTables(detail_presets) && AreKeysOfTables(quality_presets) && AreKeysOfTables(water_presets));
// This preset is a float, so its key is compared with that of its control instead. The string_view
// makes it a comparison of text, not of pointers.
static_assert(water_anisotropy_preset.key == std::string_view(water_anisotropy.key));

// SaveChoices stores the name as it was displayed, so a saved one is found at the first try. If
// the translated name isn't in the list either, the selection stays as MakeComboBox left it.
wxComboBox* MakeLevelChoice(wxWindow* parent, int id, std::span<const char* const> levels, const wxString& remembered,
                            const wxString& tooltip)
{
    wxArrayString items;
    for (const char* level : levels)
        items.Add(wxGetTranslation(level));
    wxComboBox* box = MakeComboBox(parent, id, items, tooltip);
    // Until a choice is saved, the name is the English one.
    if (!box->SetStringSelection(remembered))
        box->SetStringSelection(wxGetTranslation(remembered));
    return box;
}

wxComboBox* MakeResolutionChoice(wxWindow* parent, const Resolution& current)
{
    wxArrayString items;
    for (const Resolution& resolution : resolution_choices)
        items.Add(resolution.text);
    // The current resolution is the last item, at the index std::size(resolution_choices), by
    // which on_choice_changed recognises it. 1024 and 768 give "1024 x 768 (current)".
    items.Add(wxString::Format("%d x %d", current.width, current.height) + _(" (current)"));
    wxComboBox* box = MakeComboBox(
        parent, tab_simple::ResolutionId, items,
        _("Select the resolution fitting your monitor(s).\nSelecting a dual screen resolution will automatically "
          "enable dual screen mode.\nIf the appropiate resolution is not available you can set it manually in expert "
          "mode.\nPlease also contact the author so it can be added in future releases."));
    box->SetSelection(items.size() - 1);
    return box;
}

// The level is the index of the chosen item, so each preset must list its values in the order of
// the level names. A level without a value makes at() throw.
void ApplyLevel(const auto& presets, size_t level)
{
    for (const auto& preset : presets)
        abstract_panel::int_values[preset.key] = preset.values.at(level);
}

// The dual screen flag is written with each resolution, so going from a dual screen to a single
// one clears it again.
void ApplyResolution(const Resolution& resolution)
{
    abstract_panel::int_values[screen_width.key] = resolution.width;
    abstract_panel::int_values[screen_height.key] = resolution.height;
    abstract_panel::int_values[dual_screen.key] = resolution.dual_screen;
}
} // namespace

// The values must be loaded by now, because the current resolution is copied from them. Later
// choices change `int_values` but not this copy, so the last item still brings back the width,
// height and dual screen flag from when the page was built.
tab_simple::tab_simple(settings_frame& frame, wxWindow* parent, wxWindowID id)
    : abstract_panel(parent, id),
      m_frame(frame),
      m_current_resolution{"", int_values[screen_width.key], int_values[screen_height.key], int_values[dual_screen.key]}
{
    ControlGroup* options = MakeOptions();
    auto* info = new ControlGroup(this, _("Info"));
    info->AddText(_("These options let you roughly control Orvel's rendering.\nFor more speed try lowering the "
                    "settings.\nFull control over all settings is available in the\n\"Expert mode\", either click on "
                    "the button on the\nright or use the \"Mode\" menu in the top menubar.\nYou can go back to this "
                    "mode at any time by choosing\n\"Simple mode\" from the \"Mode\" menu.\nIf you encounter error "
                    "messages concerning graphics\nwhen running Orvel it might be necessary to disable\n some options "
                    "in expert mode.\n"));
    // This is the page's own id, 393, and not the one of the frame's menu item, which has the same
    // name and is 62.
    auto* expert = new wxButton(this, ExpertModeId, _("Switch to expert mode"));
    expert->Bind(wxEVT_BUTTON, &tab_simple::OnSwitchToExpert, this);

    auto* content = new wxBoxSizer(wxHORIZONTAL);
    content->Add(MakeColumn({options, info}), wxSizerFlags(1).Expand());
    content->Add(expert, wxSizerFlags().Centre().Border(wxLEFT | wxRIGHT, 35));
    SetContent(content);
}

ControlGroup* tab_simple::MakeOptions()
{
    auto* group = new ControlGroup(this, _("Options"));
    wxWindow* inside = group->Inside();
    const std::pair<wxString, wxWindow*> rows[] = {
        {_("Graphics quality"),
         MakeLevelChoice(inside, QualityId, quality_levels, settings().GetTaviskSimpleQuality(),
                         _("Sets all quality options to predefined values according to your choice."))},
        {_("Graphics detail"),
         MakeLevelChoice(inside, DetailId, detail_levels, settings().GetTaviskSimpleDetail(),
                         _("Sets all detail options to predefined values according to your choice."))},
        {_("Screen resolution"), MakeResolutionChoice(inside, m_current_resolution)},
        {wxGetTranslation(sound_volume.label), MakeSlider(inside, sound_volume)},
    };

    auto* grid = new wxFlexGridSizer(2, 10, 15);
    grid->AddGrowableCol(1);
    for (const auto& [label, control] : rows)
    {
        grid->Add(new wxStaticText(inside, wxID_ANY, label), wxSizerFlags().CentreVertical());
        grid->Add(control, wxSizerFlags().Expand());
    }
    group->AddRow(grid);
    return group;
}

void tab_simple::refresh_from_values(UpdateCode)
{
    ShowSliders(AO_SLI);
}

void tab_simple::SaveChoices()
{
    settings().SetTaviskSimpleDetail(GetControl<wxComboBox>(DetailId).GetValue());
    settings().SetTaviskSimpleRes(GetControl<wxComboBox>(ResolutionId).GetValue());
    settings().SetTaviskSimpleQuality(GetControl<wxComboBox>(QualityId).GetValue());
}

// The new values replace whatever the expert pages had set for the same keys, which is what the
// hint in switchToSimpleMode warns about.
void tab_simple::on_choice_changed(wxCommandEvent& event)
{
    abstract_panel::on_choice_changed(event);
    const size_t item = event.GetSelection();
    switch (event.GetId())
    {
    case QualityId:
        // A quality level covers three sets. The anisotropy is apart because it belongs in
        // `float_values`, while ApplyLevel writes to `int_values`.
        ApplyLevel(quality_presets, item);
        ApplyLevel(water_presets, item);
        float_values[water_anisotropy_preset.key] = water_anisotropy_preset.values.at(item);
        break;
    case DetailId:
        ApplyLevel(detail_presets, item);
        break;
    case ResolutionId:
        ApplyResolution(item < std::size(resolution_choices) ? resolution_choices[item] : m_current_resolution);
        break;
    }
}

// The frame detaches this page during the call but destroys it only after the click, so the
// handler still returns to a live object.
void tab_simple::OnSwitchToExpert(wxCommandEvent&)
{
    m_frame.switchToExpertMode();
}
