#include "controls/tip_window.h"

#include "base/checks.h"

wxBEGIN_EVENT_TABLE(QNTipWindow, wxPopupWindow) wxEND_EVENT_TABLE()

    QNTipWindow::QNTipWindow(wxWindow*, const wxString&)
{
    NotBuilt();
}

QNTipWindow::~QNTipWindow()
{
    NotBuilt();
}

void QNTipWindow::SetTipWindowPtr(QNTipWindow**)
{
    NotBuilt();
}

void QNTipWindow::Close()
{
    NotBuilt();
}

void QNTipWindow::OnMouseWheel(wxMouseEvent&)
{
    NotBuilt();
}
