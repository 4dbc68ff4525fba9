#pragma once

#include "moxwell/forms/form.h"

/// Asks for the name and the password of an account that is to be registered.
class TNewAccountForm : public Form<wxDialog>
{
public:
    TNewAccountForm();

    /// Modal, with this name and no password; refused while there is a connection. After true the fields hold the
    /// account.
    bool AskForAccount(const wxString& name);

    void RegisterButtonClick();

    wxTextCtrl* UsernameEdit = nullptr;
    wxTextCtrl* PasswordEdit = nullptr;
    wxTextCtrl* ConfirmPasswordEdit = nullptr;
};

inline TNewAccountForm* NewAccountForm = nullptr;

/// Warns and gives false when one of them holds a character that the server doesn't take.
bool CheckAccountCharacters(const wxString& name, const wxString& password);
