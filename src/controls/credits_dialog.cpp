#include "controls/credits_dialog.h"

#include "base/checks.h"

CreditsDialog::CreditsDialog(wxWindow*, const wxString&, int)
{
    NotBuilt();
}

void CreditsDialog::AddCredit(const wxString&, const wxString&)
{
    NotBuilt();
}
