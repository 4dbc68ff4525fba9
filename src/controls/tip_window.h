#pragma once

#include <wx/popupwin.h>

/// The tip over a list. It takes neither keys nor clicks and never the focus.
class QNTipWindow : public wxPopupWindow
{
public:
    QNTipWindow(wxWindow* parent, const wxString& text);
    ~QNTipWindow() override;

    /// The window writes null there when it closes.
    void SetTipWindowPtr(QNTipWindow** slot);

    /// Hides the window and destroys it soon.
    void Close();

private:
    void OnMouseWheel(wxMouseEvent& event);

    QNTipWindow** m_slot = nullptr;

    wxDECLARE_EVENT_TABLE();
};
