#pragma once

#include <wx/popupwin.h>

/// The tip over a list or a button. It takes neither the focus nor keys nor clicks: those still reach the control.
class QNTipWindow : public wxPopupWindow
{
public:
    /// Opens beside the mouse. Longer lines are wrapped.
    QNTipWindow(wxWindow* parent, const wxString& text, int widest_line = 100);

    /// For a tip that explains one control.
    void MoveAbove(const wxWindow& control);

    /// Hides the window and destroys it soon.
    void Close();

private:
    void OnMouseWheel(wxMouseEvent& event);

    wxDECLARE_EVENT_TABLE();
};
