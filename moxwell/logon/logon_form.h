#pragma once

#include "moxwell/forms/form.h"

struct TPreferences;

/// Takes server, name and password, and connects. Not modal.
class TLogonForm : public Form<wxDialog>
{
public:
    TLogonForm();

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
    void StoreFields();
    bool IsCurrentLogin() const;

    /// The password field holds what was typed, not the hash.
    bool LogonPasswordTyped = false;
};

inline TLogonForm* LogonForm = nullptr;
