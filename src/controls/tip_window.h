#pragma once

#include <wx/popupwin.h>

/// The tip over a list. It takes neither the focus nor keys nor clicks: those still reach the list.
class QNTipWindow : public wxPopupWindow
{
public:
    /// Opens beside the mouse.
    QNTipWindow(wxWindow* parent, const wxString& text);

    /// Hides the window and destroys it soon.
    void Close();

private:
    void OnMouseWheel(wxMouseEvent& event);

    wxDECLARE_EVENT_TABLE();
};
