#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/logon/account_fields.h"

#include <optional>

/// Takes server, name and password, and connects. Not modal.
class TLogonForm : public Form<wxDialog>
{
public:
    TLogonForm();

    /// What the record has kept since the last time is left as the player has changed it here.
    void ShowPreferences(const TPreferences& record);
    /// Opens by itself, for a server to which the account of the preferences doesn't belong.
    void AskForAccountAt(const wxString& host, const wxString& port);

    void btLoginClick();
    void btRegisterClick();
    void btRegisterLadderClick();
    void btLadderPasswordClick();

    wxTextCtrl* beServer = nullptr;
    wxTextCtrl* txtPort = nullptr;
    wxTextCtrl* txtLogin = nullptr;
    wxTextCtrl* txtPassword = nullptr;
    wxTextCtrl* beLadderPassword = nullptr;
    /// The "..." button of `beLadderPassword`.
    wxButton* btLadderPassword = nullptr;
    wxCheckBox* chkRememberPasswords = nullptr;
    wxCheckBox* chkUseLogonForm = nullptr;
    /// Its picture follows the connection: `SetBitmap`.
    wxButton* btLogin = nullptr;
    wxButton* btRegisterLadder = nullptr;

private:
    void FormShow() override;
    void FormClose() override;
    wxWindow* CreateServerGroup();
    wxWindow* CreateAccountGroup();
    AccountFields GetAccountFields() const;
    /// Unless the player has typed one.
    void ShowRememberedPassword();
    void StoreChoices();
    bool IsCurrentLogin() const;

    /// The password field holds what was typed, not the hash.
    bool LogonPasswordTyped = false;
    std::optional<TPreferences> m_shown;
};

inline TLogonForm* LogonForm = nullptr;
