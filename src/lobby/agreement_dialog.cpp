/*
 * The constructor leaves both arguments unused and only calls `NotBuilt`.
 */
#include "lobby/agreement_dialog.h"

#include "base/checks.h"

AgreementDialog::AgreementDialog(wxWindow*, const wxString&)
{
    NotBuilt();
}
