#pragma once

#include "base/process.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/odcombo.h>
#include <wx/radiobut.h>
#include <wx/uiaction.h>

#include <vector>

/// The controls of a kind below a window, in the order of their making; with a label, only those that bear it.
template <typename Control>
std::vector<Control*> FindControls(const wxWindow& parent, const wxString& label = {})
{
    std::vector<Control*> found;
    for (wxWindow* child : parent.GetChildren())
    {
        if (auto* control = dynamic_cast<Control*>(child); control && (label.empty() || child->GetLabel() == label))
            found.push_back(control);
        for (Control* below : FindControls<Control>(*child, label))
            found.push_back(below);
    }
    return found;
}

/// The first of them. Throws when there is none.
template <typename Control>
Control& FindControl(const wxWindow& parent, const wxString& label = {})
{
    return *FindControls<Control>(parent, label).at(0);
}

/// Raises the control's event as the player's hand does, unless it is disabled.
inline void Operate(wxWindow& control, wxEventType type)
{
    wxCommandEvent event(type, control.GetId());
    event.SetEventObject(&control);
    if (control.IsEnabled())
        control.ProcessWindowEvent(event);
}

/// Opens the list of a choice and clicks on a row, which may be the one that is chosen already.
inline void PickByMouse(wxOwnerDrawnComboBox& choice, int row)
{
    choice.Popup();
    auto& list = dynamic_cast<wxVListBox&>(*choice.GetPopupControl());
    const auto send = [&list](wxEventType type)
    {
        wxMouseEvent event(type);
        event.SetPosition({1, 1});
        list.ProcessWindowEvent(event);
    };
    // It waits for the pointer before it takes clicks, and selects what is below it.
    send(wxEVT_MOTION);
    list.SetSelection(row);
    send(wxEVT_LEFT_UP);
}

inline void Click(wxButton& button)
{
    Operate(button, wxEVT_BUTTON);
}

inline void Click(wxCheckBox& box)
{
    box.SetValue(!box.GetValue());
    Operate(box, wxEVT_CHECKBOX);
}

inline void Click(wxRadioButton& button)
{
    button.SetValue(true);
    Operate(button, wxEVT_RADIOBUTTON);
}

/// With the mouse, at this point of the screen.
inline void ClickAt(const wxPoint& point)
{
    wxUIActionSimulator player;
    player.MouseMove(point);
    player.MouseClick();
}

inline wxPoint MiddleOf(const wxWindow& control)
{
    return control.GetScreenPosition() + control.GetSize() / 2;
}

/// With the mouse, from outside: the toolkit's own simulator runs other events before the click arrives, and the
/// dialogs that these open.
inline void ClickFromOutside(const wxWindow& control)
{
    const wxPoint middle = MiddleOf(control);
    StartDetachedProcess({"xdotool", "mousemove", std::to_string(middle.x), std::to_string(middle.y), "click", "1"});
}
