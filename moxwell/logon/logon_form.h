#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/preferences/preferences.h"

#include <optional>

/// Takes server, name and password, and connects. Not modal.
class TLogonForm : public Form<wxDialog>
{
public:
    TLogonForm();

    /// What the record has kept since the last time is left as the player has changed it here.
    void ShowPreferences(const TPreferences& record);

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
    wxWindow* CreateServerGroup();
    wxWindow* CreateAccountGroup();
    /// For the server in the fields, unless the player has typed one.
    void ShowRememberedPassword();
    void StoreFields();
    bool IsCurrentLogin() const;

    /// The password field holds what was typed, not the hash.
    bool LogonPasswordTyped = false;
    std::optional<TPreferences> m_shown;
};

inline TLogonForm* LogonForm = nullptr;
