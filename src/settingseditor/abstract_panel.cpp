/*
 * Moves the engine's settings between its configuration, one working copy in memory and the
 * controls of the editor's pages. Loading fills the copy and pages show it. The handlers look up a
 * control's id in the tables and store its value under that row's key. Saving writes the copy back
 * and reads it again to see whether it arrived, leaving alone what hasn't changed. Values have to
 * be loaded before a page is built, because looking up a missing key in the copy adds it as 0.
 */
#include "settingseditor/abstract_panel.h"

#include "content/orvel_garvik_lib.h"
#include "controls/message_box.h"
#include "controls/spin_ctrl_dbl.h"

#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/sizer.h>
#include <wx/slider.h>

#include <algorithm>
#include <cmath>
#include <optional>

namespace
{
constexpr int pixels_per_scroll_step = 10;

// The position also selects the partner in a parallel table, such as VO_SLI_EXT for VO_SLI, so the
// rows of both have to match.
std::optional<size_t> PositionOf(int id, Controls table)
{
    const auto found = std::ranges::find(table, id, &Control::id);
    if (id == wxID_ANY || found == table.end())
        return std::nullopt;
    return found - table.begin();
}

/// Under the key of the control that has this id, if one of the tables holds it.
void Store(int id, std::initializer_list<Controls> tables, int value)
{
    for (const Controls table : tables)
        if (const auto position = PositionOf(id, table))
            abstract_panel::int_values[table[*position].key] = value;
}

void StoreTypedAnisotropy(const wxSpinCtrlDbl& spin, const wxCommandEvent& event)
{
    const auto& field = dynamic_cast<wxTextCtrl&>(*event.GetEventObject());
    // IsModified is true for typing, not for a text set by the program. Text that isn't a number
    // leaves the stored value alone, and a number outside the range is stored as the nearest
    // limit.
    if (double typed = 0; field.IsModified() && field.GetValue().ToCDouble(&typed))
        abstract_panel::float_values[water_anisotropy.key] = std::clamp(typed, spin.GetMin(), spin.GetMax());
}

/// As this editor has last read or written them.
std::map<wxString, int> known_ints;
// These are exact copies of the working values, so the comparison with == in MayStay holds for an
// untouched float.
std::map<wxString, float> known_floats;

/// The value has not been changed in this editor. What stands in the engine's file stays as it is then: another editor
/// may have saved its own since, and "false" and "10.5" are read as whole numbers here.
template <typename Value>
bool MayStay(const std::map<wxString, Value>& known, const wxString& key, Value value)
{
    const auto found = known.find(key);
    // The last test is for a key that the file lacks: loading noted the default for it, but it
    // still has to be written.
    return found != known.end() && found->second == value && !garviklib().GetOrvelConfigString(key, "").empty();
}

// The library's setters are silent when its file can't be written: only reading tells. What is given as the default
// must differ from the value.
bool WriteInt(const wxString& key, int value)
{
    if (MayStay(known_ints, key, value))
        return true;
    garviklib().SetOrvelConfigInt(key, value);
    // For 5 the default is 0, for 0 it is 1, so a key that was not stored can't look like a
    // success.
    return garviklib().GetOrvelConfigInt(key, !value) == value;
}

bool WriteFloat(const wxString& key, float value)
{
    constexpr float most_lost_by_rounding = 0.001;
    if (MayStay(known_floats, key, value))
        return true;
    garviklib().SetOrvelConfigFloat(key, value);
    // For 0.5 the default is -1, which is 1.5 away; for 0 or less it is 1.
    const float stored = garviklib().GetOrvelConfigFloat(key, value > 0 ? -1 : 1);
    return !std::isgreater(std::abs(stored - value), most_lost_by_rounding);
}

void NoteValues()
{
    known_ints = abstract_panel::int_values;
    known_floats = abstract_panel::float_values;
}

bool WriteValues()
try
{
    // Stops at the first failure. What was written before it isn't taken back.
    return std::ranges::all_of(abstract_panel::int_values,
                               [](const auto& entry) { return WriteInt(entry.first, entry.second); }) &&
           std::ranges::all_of(abstract_panel::float_values,
                               [](const auto& entry) { return WriteFloat(entry.first, entry.second); });
}
catch (const std::exception&)
{
    return false;
}

bool ReadValues()
try
{
    for (const Control& control : int_controls)
        abstract_panel::int_values[control.key] = garviklib().GetOrvelConfigInt(control.key, control.default_value);
    for (const Control& control : float_controls)
        abstract_panel::float_values[control.key] = garviklib().GetOrvelConfigFloat(control.key, control.default_value);
    // Comes after the last read, so an exception leaves the known values as they were.
    NoteValues();
    return true;
}
catch (const std::exception&)
{
    return false;
}
} // namespace

bool abstract_panel::load_values()
{
    if (ReadValues())
        return true;
    ShowModalMessageBox(OWNER_SETTINGS_EDITOR, _("Could not access your settings.\n"), _("Error"), wxOK | wxICON_ERROR);
    // The copy may be filled only in part, and that must not count as something to save.
    changes_pending = false;
    return false;
}

bool abstract_panel::save_values()
{
    if (WriteValues())
    {
        // Only now do the written values count as known. changes_pending isn't touched here.
        NoteValues();
        return true;
    }
    ShowModalMessageBox(OWNER_SETTINGS_EDITOR, _("Could not save, garvik not properly loaded"), _("Tavisk Error"),
                        wxOK | wxICON_ERROR);
    return false;
}

// Changes neither a control nor the file. With nothing known any more, MayStay refuses every key,
// so the next save writes all values, even those that equal what was read.
void abstract_panel::reset_values()
{
    for (const Control& control : int_controls)
        int_values[control.key] = control.default_value;
    for (const Control& control : float_controls)
        float_values[control.key] = control.default_value;
    // Each default is the player's choice now.
    known_ints.clear();
    known_floats.clear();
}

abstract_panel::abstract_panel(wxWindow* parent, wxWindowID id)
    : wxScrolledWindow(parent, id, wxDefaultPosition, wxDefaultSize, wxHSCROLL | wxVSCROLL | wxTAB_TRAVERSAL)
{
    SetScrollRate(pixels_per_scroll_step, pixels_per_scroll_step);
    // These events rise from the controls to their parents, so one handler here serves all such
    // controls of a page.
    Bind(wxEVT_SLIDER, &abstract_panel::on_slider_changed, this);
    Bind(wxEVT_TEXT, &abstract_panel::on_text_changed, this);
    Bind(wxEVT_CHECKBOX, &abstract_panel::on_checkbox_clicked, this);
    Bind(wxEVT_RADIOBUTTON, &abstract_panel::on_radio_selected, this);
    Bind(wxEVT_SPINCTRL, &abstract_panel::on_spin_changed, this);
    Bind(wxEVT_COMBOBOX, &abstract_panel::on_choice_changed, this);
}

void abstract_panel::SetContent(wxSizer* content)
{
    auto* margin = new wxBoxSizer(wxVERTICAL);
    margin->Add(content, wxSizerFlags(1).Expand().Border(wxALL, 5));
    SetSizer(margin);
    // Calls the page's own version, so SetContent belongs in the page's constructor, after its
    // controls exist. In the constructor of this class the function would still be pure virtual.
    refresh_from_values(UPDATE_ALL);
}

void abstract_panel::ShowCheckBoxes(Controls controls)
{
    for (const Control& control : controls)
        GetControl<wxCheckBox>(control.id).SetValue(int_values[control.key] != 0);
}

void abstract_panel::ShowSliders(Controls controls)
{
    // FindWindow returns null for a slider that the page lacks, and the cast passes that on.
    // ShowCheckBoxes has no such test: its controls have to exist.
    for (const Control& control : controls)
        if (auto* slider = dynamic_cast<wxSlider*>(FindWindow(control.id)))
            slider->SetValue(int_values[control.key]);
}

void abstract_panel::ShowRadioButtons(Controls buttons, std::span<const int> values)
{
    for (size_t position = 0; position < buttons.size(); ++position)
        if (int_values[buttons[position].key] == values[position])
            GetControl<wxRadioButton>(buttons[position].id).SetValue(true);
}

void abstract_panel::on_slider_changed(wxCommandEvent& event)
{
    changes_pending = true;
    const int id = event.GetId();
    const int value = GetControl<wxSlider>(id).GetValue();
    Store(id, {RO_SLI, VO_SLI, AO_SLI, DO_SLI, MO_SLI}, value);

    // A slider above 0 also turns on the switch in the same row, and one at 0 turns it off.
    for (const auto& [sliders, switches] : {std::pair<Controls, Controls>{VO_SLI, VO_SLI_EXT}, {MO_SLI, MO_SLI_EXT}})
        if (const auto position = PositionOf(id, sliders))
            int_values[switches[*position].key] = value > 0;
}

void abstract_panel::on_checkbox_clicked(wxCommandEvent& event)
{
    changes_pending = true;
    Store(event.GetId(), {VO_BOX, QA_CBOX, UI_CBOX, DO_CBOX, MO_CBOX, water_switches}, event.IsChecked());
}

void abstract_panel::on_radio_selected(wxCommandEvent& event)
{
    changes_pending = true;
    using Group = std::pair<Controls, std::span<const int>>;
    // The second button of VO_RBUT stores the second of depth_buffer_values.
    for (const auto& [buttons, values] : {Group{VO_RBUT, depth_buffer_values}, Group{MO_RBUT, camera_values}})
        if (const auto position = PositionOf(event.GetId(), buttons))
            int_values[buttons[*position].key] = values[*position];
}

void abstract_panel::on_spin_changed(wxSpinEvent& event)
{
    if (event.GetId() == UI_ZOOM[0].id)
        int_values[UI_ZOOM[0].key] = event.GetPosition();
    else if (event.GetId() == water_anisotropy.id) // its event has only a rounded number
        float_values[water_anisotropy.key] = GetControl<wxSpinCtrlDbl>(water_anisotropy.id).GetValue();
    else
        return;
    changes_pending = true;
}

void abstract_panel::on_text_changed(wxCommandEvent& event)
{
    changes_pending = true;
    // ToInt fails for an empty text or one such as "12a", and the last good number stays.
    for (const auto& [id, key] : {std::pair{ID_WIDTH, screen_width.key}, {ID_HEIGHT, screen_height.key}})
        if (int number = 0; id == event.GetId() && event.GetString().ToInt(&number))
            int_values[key] = number;

    // A spin control reports what was typed only when it loses the focus, and the menu that saves doesn't take it.
    if (event.GetId() == UI_ZOOM[0].id)
        int_values[UI_ZOOM[0].key] = GetControl<wxSpinCtrl>(UI_ZOOM[0].id).GetValue();
    else if (event.GetId() == water_anisotropy.id)
        StoreTypedAnisotropy(GetControl<wxSpinCtrlDbl>(water_anisotropy.id), event);
}

void abstract_panel::on_choice_changed(wxCommandEvent& event)
{
    changes_pending = true;
    using Box = std::pair<const Control&, std::span<const Choice>>;
    // The selection is used as an index, so a box has to list its choices in the table's order.
    for (const auto& [control, choices] :
         {Box{water_renderer, water_renderer_choices}, Box{water_texture_size, reflection_texture_sizes},
          Box{water_refraction, refraction_choices}})
        if (control.id == event.GetId())
            int_values[control.key] = choices[event.GetSelection()].value;
}
