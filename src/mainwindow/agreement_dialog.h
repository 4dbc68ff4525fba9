#pragma once

#include <wx/dialog.h>

/// Asks whether the user accepts the server's terms. `ShowModal` gives 1 for yes, anything else for no.
class AgreementDialog : public wxDialog
{
public:
    AgreementDialog(wxWindow* parent, const wxString& agreement);

private:
    enum
    {
        ID_YES = 5999,
        ID_NO = 6000,
    };

    void OnYes(wxCommandEvent& event);
    void OnNo(wxCommandEvent& event);

    wxDECLARE_EVENT_TABLE();
};
