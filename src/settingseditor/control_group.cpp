/*
 * Builds the boxes, controls and columns from which the pages are laid out. A page makes a
 * `ControlGroup`, adds controls from rows of the tables, then passes the groups through
 * `MakeColumn` and `MakeColumns`. Controls get the static box as their parent, which `Inside`
 * supplies, while the sizer sets their place.
 */
#include "settingseditor/control_group.h"

#include "settings/tooltip.h"

#include <wx/bmpcbox.h>
#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/slider.h>
#include <wx/statbox.h>
#include <wx/stattext.h>

namespace
{
constexpr int narrowest_slider = 160;

wxSizerFlags Inset()
{
    return wxSizerFlags().Border(wxLEFT | wxRIGHT, 5);
}

template <typename Window>
Window* WithTooltip(Window* window, const Control& control)
{
    SetTooltip(*window, control);
    return window;
}
} // namespace

ControlGroup::ControlGroup(wxWindow* page, const wxString& caption) : wxStaticBoxSizer(wxVERTICAL, page, caption)
{
    AddSpacer(4);
}

wxWindow* ControlGroup::Inside() const
{
    return GetStaticBox();
}

void ControlGroup::AddText(const wxString& text)
{
    Add(new wxStaticText(Inside(), wxID_ANY, text), Inset());
    AddSpacer(6);
}

void ControlGroup::AddCheckBoxes(Controls controls)
{
    for (const Control& control : controls)
        Add(WithTooltip(new wxCheckBox(Inside(), control.id, wxGetTranslation(control.label)), control), Inset());
    AddSpacer(6);
}

void ControlGroup::AddRadioButtons(Controls controls)
{
    for (const Control& control : controls)
    {
        // `wxRB_GROUP` starts a new set, and the buttons after it join that set. Without it, two
        // lists in a row would share one choice. The loop runs by reference, so comparing
        // addresses finds the first row.
        const long style = &control == &controls.front() ? wxRB_GROUP : 0;
        auto* button = new wxRadioButton(Inside(), control.id, wxGetTranslation(control.label), wxDefaultPosition,
                                         wxDefaultSize, style);
        Add(WithTooltip(button, control), Inset());
    }
    AddSpacer(6);
}

wxSlider* ControlGroup::AddSlider(const Control& control)
{
    wxSlider* slider = MakeSlider(Inside(), control);
    Add(new wxStaticText(Inside(), wxID_ANY, wxGetTranslation(control.label)), Inset());
    Add(slider, Inset().Expand());
    AddSpacer(2);
    return slider;
}

// The control must have been made with `Inside()` as its parent, since only its place is set here.
void ControlGroup::AddWithLabel(const wxString& label, wxWindow* control)
{
    Add(new wxStaticText(Inside(), wxID_ANY, label), Inset());
    Add(control, Inset().Expand());
    AddSpacer(6);
}

void ControlGroup::AddRow(wxSizer* row)
{
    Add(row, Inset().Expand());
    AddSpacer(6);
}

void SetTooltip(wxWindow& window, const Control& control)
{
    window.SetToolTip(TooltipIfEnabled(wxGetTranslation(control.tooltip).wc_str()));
}

wxSlider* MakeSlider(wxWindow* parent, const Control& control)
{
    // The slider starts at its minimum, not at `default_value`. The height of -1 leaves that size
    // to the platform.
    return WithTooltip(new wxSlider(parent, control.id, control.minimum, control.minimum, control.maximum,
                                    wxDefaultPosition, parent->FromDIP(wxSize(narrowest_slider, -1)),
                                    wxSL_HORIZONTAL | wxSL_LABELS),
                       control);
}

wxComboBox* MakeComboBox(wxWindow* parent, int id, const wxArrayString& items, const wxString& tooltip)
{
    // Of a `wxComboBox` only the arrow would open the list: GTK gives it a text field.
    auto* box =
        new wxBitmapComboBox(parent, id, "", wxDefaultPosition, wxDefaultSize, items, wxCB_READONLY | wxCB_DROPDOWN);
    box->SetToolTip(TooltipIfEnabled(tooltip.wc_str()));
    return box;
}

wxSizer* MakeColumn(std::initializer_list<ControlGroup*> groups)
{
    auto* column = new wxBoxSizer(wxVERTICAL);
    // The last group gets proportion 1 and the others 0. An empty list never reaches `rbegin`.
    for (ControlGroup* group : groups)
        column->Add(group, wxSizerFlags(group == std::rbegin(groups)[0] ? 1 : 0).Expand().Border(wxALL, 4));
    return column;
}

wxSizer* MakeColumns(std::initializer_list<wxSizer*> columns)
{
    auto* grid = new wxFlexGridSizer(columns.size());
    for (wxSizer* column : columns)
    {
        // Before `Add`, the item count is the index of the coming column: 0, then 1. After it, the
        // index would be one too high. No row is growable, so the tallest column sets the height.
        grid->AddGrowableCol(grid->GetItemCount());
        grid->Add(column, wxSizerFlags().Expand());
    }
    return grid;
}
