#pragma once

#include "battle/options_wrapper.h"

#include <wx/control.h>

#include <functional>

/// The control in which one option is edited: a check box, a number, a choice or a text field. Values go in and out
/// as the option model takes them. This is only a handle: the window belongs to its parent.
class OptionControl
{
public:
    OptionControl(wxWindow* parent, const BoolOption& option);
    OptionControl(wxWindow* parent, const FloatOption& option);
    OptionControl(wxWindow* parent, const ListOption& option);
    OptionControl(wxWindow* parent, const StringOption& option);

    wxControl* GetWindow() const { return m_window; }
    /// For a list, with what each item means.
    const wxString& GetDescription() const { return m_description; }

    wxString GetValue() const { return m_get_value(); }
    /// Is not reported as a change.
    void SetValue(const wxString& value) const { m_set_value(value); }
    /// The player has set a value; a text counts when he presses Enter or goes on to something else.
    void WhenChanged(std::function<void()> handler) const;

private:
    void Adopt(wxControl* window, wxEventType change, const wxString& description);

    wxControl* m_window = nullptr;
    wxEventType m_change = wxEVT_NULL;
    wxString m_description;
    std::function<wxString()> m_get_value;
    std::function<void(const wxString&)> m_set_value;
};

/// An option's value as the player reads it: "Yes" or "No" for a switch, the item's name for a list.
wxString GetOptionValueText(const OptionsWrapper& options, const wxString& key, int scope);
