#pragma once

#include <wx/dialog.h>

/// Asks whether the user accepts the server's terms. `ShowModal` gives 1 for yes, anything else for no.
class AgreementDialog : public wxDialog
{
public:
    AgreementDialog(wxWindow* parent, const wxString& agreement);
};
