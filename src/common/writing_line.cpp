#include "common/writing_line.h"

#include <gtk/gtk.h>
#include <wx/anybutton.h>
#include <wx/checkbox.h>
#include <wx/combobox.h>
#include <wx/spinctrl.h>
#include <wx/textctrl.h>

namespace
{
using FindLine = std::function<wxTextCtrl*()>;

bool IsButton(const wxWindow& control)
{
    return dynamic_cast<const wxAnyButton*>(&control) || dynamic_cast<const wxCheckBox*>(&control);
}

bool IsText(const wxKeyEvent& key)
{
    const bool is_letter = key.GetUnicodeKey() > WXK_SPACE && key.GetUnicodeKey() != WXK_DELETE && !key.HasModifiers();
    return is_letter || (key.GetModifiers() == wxMOD_CONTROL && key.GetKeyCode() == 'V');
}

bool GiveFocusToLine(const FindLine& find_line)
{
    wxTextCtrl* const line = find_line();
    if (!line || !line->IsShownOnScreen() || !line->IsThisEnabled() || !line->IsEditable())
        return false;
    if (!line->HasFocus())
    {
        line->SetFocus();
        line->SetInsertionPointEnd();
    }
    return true;
}

/// GTK gives the key that is being handled to the control that has the focus by now.
void RepeatKey(wxWindow& control)
{
    g_autoptr(GdkEvent) event = gtk_get_current_event();
    gtk_window_propagate_key_event(GTK_WINDOW(wxGetTopLevelParent(&control)->GetHandle()), &event->key);
}

void LeadControl(const FindLine& find_line, wxWindow& control)
{
    control.Bind(wxEVT_KEY_DOWN,
                 [&control, find_line](wxKeyEvent& key)
                 {
                     if (IsText(key) && !TakesText(control) && GiveFocusToLine(find_line))
                         RepeatKey(control);
                     else
                         key.Skip();
                 });
    if (!IsButton(control))
        return;
    gtk_widget_set_focus_on_click(control.GetHandle(), false);
    control.Bind(wxEVT_LEFT_DOWN,
                 [find_line](wxMouseEvent& click)
                 {
                     click.Skip();
                     GiveFocusToLine(find_line);
                 });
}
} // namespace

void LeadWritingTo(const FindLine& find_line, wxWindow& window)
{
    LeadControl(find_line, window);
    for (wxWindow* child : window.GetChildren())
        if (!child->IsTopLevel())
            LeadWritingTo(find_line, *child);
}

bool TakesText(const wxWindow& control)
{
    if (dynamic_cast<const wxComboBox*>(&control))
        return !control.HasFlag(wxCB_READONLY);
    const auto* const field = dynamic_cast<const wxTextEntryBase*>(&control);
    return (field && field->IsEditable()) || dynamic_cast<const wxSpinCtrlBase*>(&control);
}
