#include "controls/text_ctrl_hist.h"

#include "base/checks.h"

wxBEGIN_EVENT_TABLE(wxTextCtrlHist, wxTextCtrl) wxEND_EVENT_TABLE()

    wxTextCtrlHist::wxTextCtrlHist(TextCompletionDatabase& completions, wxWindow*, wxWindowID, const wxString&,
                                   const wxPoint&, const wxSize&)
    : m_completions(completions)
{
    NotBuilt();
}

void wxTextCtrlHist::OnTextEnter(wxCommandEvent&)
{
    NotBuilt();
}

void wxTextCtrlHist::OnKeyDown(wxKeyEvent&)
{
    NotBuilt();
}
