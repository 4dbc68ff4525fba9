#include "moxwell/logon/account_fields.h"

#include "moxwell/forms/boxes.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences_form.h"

#include <wx/textctrl.h>

TAccount AccountFields::Read() const
{
    // A blank is easily copied along with an address.
    return {server->GetValue().Strip(wxString::both), port->GetValue().Strip(wxString::both), name->GetValue(),
            password->GetValue(), ladder_password->GetValue()};
}

void AccountFields::Show(const TAccount& account) const
{
    server->ChangeValue(account.ServerIP);
    port->ChangeValue(account.ServerPort);
    name->ChangeValue(account.Username);
    password->ChangeValue(account.Password);
    ladder_password->ChangeValue(account.LadderPassword);
}

void AccountFields::ShowRememberedPassword() const
{
    const TAccount shown = Read();
    const bool is_known = PreferencesForm->HasAccountAt(shown.ServerIP, shown.ServerPort);
    password->ChangeValue(is_known ? CurrentPreferences.Password : wxString());
}

bool CheckAccountCharacters(const wxString& name, const wxString& password)
{
    if (VerifyName(name) && VerifyName(password))
        return true;
    MessageDlg("Your username and/or password consists of illegal characters!", MessageKind::Warning);
    return false;
}
