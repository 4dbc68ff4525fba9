/*
 * Fills a small popup with wrapped text in the system's tip colours, fits it to the text and shows
 * it beside the mouse, all in the constructor. MoveAbove can then place it at a control, and Close
 * or the mouse wheel ends it.
 */
#include "controls/tip_window.h"

#include "common/shorten.h"

#include <wx/app.h>
#include <wx/display.h>
#include <wx/settings.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/utils.h>

wxBEGIN_EVENT_TABLE(QNTipWindow, wxPopupWindow)
    EVT_MOUSEWHEEL(QNTipWindow::OnMouseWheel)
wxEND_EVENT_TABLE()

QNTipWindow::QNTipWindow(wxWindow* parent, const wxString& text, int widest_line)
    : wxPopupWindow(parent, wxBORDER_SIMPLE)
{
    SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_INFOBK));
    auto* label = new wxStaticText(this, wxID_ANY, wxControl::EscapeMnemonics(Shorten(text, longest_tip)));
    label->SetForegroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_INFOTEXT));
    label->Wrap(FromDIP(widest_line));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(label, wxSizerFlags().Border(wxALL, 4));
    SetSizerAndFit(sizer);
    Position(wxGetMousePosition(), FromDIP(wxSize(12, 18)));
    Show();
}

void QNTipWindow::MoveAbove(const wxWindow& control)
{
    const wxRect place = control.GetScreenRect();
    const int right_edge = wxDisplay(&control).GetGeometry().GetRight();
    // A control at y 10 and a tip 30 high give -20, so the tip goes below the control instead.
    const int above = place.y - GetSize().y;
    Move(std::min(place.x, right_edge - GetSize().x), above >= 0 ? above : place.GetBottom() + 1);
}

void QNTipWindow::Close()
{
    Hide();
    // The wheel handler of this very window gets here, so deletion waits until the event is done.
    wxTheApp->ScheduleForDestruction(this);
}

void QNTipWindow::OnMouseWheel(wxMouseEvent&)
{
    Close();
}
