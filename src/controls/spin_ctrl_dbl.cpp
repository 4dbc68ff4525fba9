#include "controls/spin_ctrl_dbl.h"

#include "base/checks.h"

wxBEGIN_EVENT_TABLE(wxSpinCtrlDblTextCtrl, wxTextCtrl) wxEND_EVENT_TABLE()

    wxIMPLEMENT_DYNAMIC_CLASS(wxSpinCtrlDbl, wxControl);
wxBEGIN_EVENT_TABLE(wxSpinCtrlDbl, wxControl) wxEND_EVENT_TABLE()

    wxSpinCtrlDblTextCtrl::wxSpinCtrlDblTextCtrl(wxSpinCtrlDbl*, wxWindowID, const wxString&, const wxPoint&,
                                                 const wxSize&, long, const wxValidator&)
{
    NotBuilt();
}

wxSpinCtrlDblTextCtrl::~wxSpinCtrlDblTextCtrl()
{
    NotBuilt();
}

void wxSpinCtrlDblTextCtrl::OnChar(wxKeyEvent&)
{
    NotBuilt();
}

void wxSpinCtrlDblTextCtrl::OnKillFocus(wxFocusEvent&)
{
    NotBuilt();
}

wxSpinCtrlDbl::wxSpinCtrlDbl()
{
    NotBuilt();
}

wxSpinCtrlDbl::~wxSpinCtrlDbl()
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetValue(double)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetValue(const wxString&, bool)
{
    NotBuilt();
}

void wxSpinCtrlDbl::ResetToDefault()
{
    NotBuilt();
}

bool wxSpinCtrlDbl::HasRange() const
{
    NotBuilt();
}

bool wxSpinCtrlDbl::InRange(double) const
{
    NotBuilt();
}

void wxSpinCtrlDbl::CommitText(bool, bool)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetRange(double, double)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetIncrement(double)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetDefaultValue(double)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetSnapToIncrement(bool)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetValueFormat(const wxString&)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SetDigits(int, FormatKind)
{
    NotBuilt();
}

bool wxSpinCtrlDbl::SetBackgroundColour(const wxColour&)
{
    NotBuilt();
}

bool wxSpinCtrlDbl::SetForegroundColour(const wxColour&)
{
    NotBuilt();
}

bool wxSpinCtrlDbl::SetFont(const wxFont&)
{
    NotBuilt();
}

wxColour wxSpinCtrlDbl::GetBackgroundColour() const
{
    NotBuilt();
}

wxColour wxSpinCtrlDbl::GetForegroundColour() const
{
    NotBuilt();
}

wxFont wxSpinCtrlDbl::GetFont() const
{
    NotBuilt();
}

wxSize wxSpinCtrlDbl::DoGetBestSize() const
{
    NotBuilt();
}

void wxSpinCtrlDbl::DoSetSize(int, int, int, int, int)
{
    NotBuilt();
}

void wxSpinCtrlDbl::DoSetToolTip(wxToolTip*)
{
    NotBuilt();
}

void wxSpinCtrlDbl::OnArrowUp(wxSpinEvent&)
{
    NotBuilt();
}

void wxSpinCtrlDbl::OnArrowDown(wxSpinEvent&)
{
    NotBuilt();
}

void wxSpinCtrlDbl::OnTextEnter(wxCommandEvent&)
{
    NotBuilt();
}

void wxSpinCtrlDbl::OnSetFocus(wxFocusEvent&)
{
    NotBuilt();
}

void wxSpinCtrlDbl::OnKillFocus(wxFocusEvent&)
{
    NotBuilt();
}

void wxSpinCtrlDbl::OnChar(wxKeyEvent&)
{
    NotBuilt();
}

void wxSpinCtrlDbl::SendUpdateEvent()
{
    NotBuilt();
}
