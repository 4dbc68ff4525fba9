#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/preferences/preferences.h"

#include <optional>

/// Asks for the name and the password of an account that is to be registered.
class TNewAccountForm : public Form<wxDialog>
{
public:
    TNewAccountForm();

    /// Modal, with the name of the account that the caller shows, and no password. Gives an account for the same
    /// server; none when the player cancels, or while there is a connection.
    std::optional<TAccount> AskForAccount(const TAccount& shown);

    void RegisterButtonClick();

    wxTextCtrl* UsernameEdit = nullptr;
    wxTextCtrl* PasswordEdit = nullptr;
    wxTextCtrl* ConfirmPasswordEdit = nullptr;
};

inline TNewAccountForm* NewAccountForm = nullptr;
