#pragma once

#include "settingseditor/control_tables.h"

#include <wx/sizer.h>

class wxComboBox;
class wxSlider;

/// A box with a caption on a page of the editor. What is added stands below what is there.
class ControlGroup : public wxStaticBoxSizer
{
public:
    ControlGroup(wxWindow* page, const wxString& caption);

    /// The parent for controls that a page makes itself.
    wxWindow* Inside() const;

    void AddText(const wxString& text);
    void AddCheckBoxes(Controls controls);
    void AddRadioButtons(Controls controls);
    /// With its label above it.
    wxSlider* AddSlider(const Control& control);
    void AddWithLabel(const wxString& label, wxWindow* control);
    /// As wide as the box.
    void AddRow(wxSizer* row);
};

/// Unless the player has switched tooltips off.
void SetTooltip(wxWindow& window, const Control& control);
wxSlider* MakeSlider(wxWindow* parent, const Control& control);
/// One that can't be typed into. It is as wide as its longest item.
wxComboBox* MakeComboBox(wxWindow* parent, int id, const wxArrayString& items, const wxString& tooltip);

/// Groups one below the other, all of one width. The last one takes the height that is left.
wxSizer* MakeColumn(std::initializer_list<ControlGroup*> groups);
/// Columns side by side, which share the width that is left.
wxSizer* MakeColumns(std::initializer_list<wxSizer*> columns);
