#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/preferences/preferences.h"

#include <optional>

/// Asks for the name and the password of an account that is to be registered.
class TNewAccountForm : public Form<wxDialog>
{
public:
    TNewAccountForm();

    /// Modal, with this name and no password; refused while there is a connection. After true the fields hold the
    /// account, and the caller puts it into `CurrentPreferences`.
    bool AskForAccount(const wxString& name);
    /// The server has accepted it.
    void KeepAccount();
    /// The server hasn't: `CurrentPreferences` gets the earlier account back, if there was one.
    void WithdrawAccount();

    void RegisterButtonClick();

    wxTextCtrl* UsernameEdit = nullptr;
    wxTextCtrl* PasswordEdit = nullptr;
    wxTextCtrl* ConfirmPasswordEdit = nullptr;

private:
    /// From before the registration that is under way.
    std::optional<TPreferences> m_earlier;
};

inline TNewAccountForm* NewAccountForm = nullptr;

/// The password of `CurrentPreferences`; empty for another server than its own, which could log in with it.
wxString RememberedPassword(const wxString& address, const wxString& port);

/// Warns and gives false when one of them holds a character that the server doesn't take.
bool CheckAccountCharacters(const wxString& name, const wxString& password);
