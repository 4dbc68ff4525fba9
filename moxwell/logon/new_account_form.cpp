#include "moxwell/logon/new_account_form.h"

#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences_form.h"

#include <utility>

wxString RememberedPassword(const wxString& address, const wxString& port)
{
    const TPreferences& record = CurrentPreferences;
    return address == record.ServerIP && port == record.ServerPort ? record.Password : wxString();
}

bool CheckAccountCharacters(const wxString& name, const wxString& password)
{
    if (VerifyName(name) && VerifyName(password))
        return true;
    MessageDlg("Your username and/or password consists of illegal characters!", MessageKind::Warning);
    return false;
}

TNewAccountForm::TNewAccountForm() : Form("NewAccountForm", "Create new account", wxDefaultSize, fixed)
{
    UsernameEdit = NewEdit(this, "UsernameEdit", 24);
    PasswordEdit = NewEdit(this, "PasswordEdit", 24, {}, wxTE_PASSWORD);
    ConfirmPasswordEdit = NewEdit(this, "ConfirmPasswordEdit", 24, {}, wxTE_PASSWORD);
    wxButton* cancel = NewButton(this, "SpTBXButton1", "&Cancel", [this] { CloseWith(wxID_CANCEL); });
    wxButton* accept = NewButton(this, "RegisterButton", "&Register account", [this] { RegisterButtonClick(); });
    accept->SetDefault();
    SetContent(this, Column({Fields({{NewLabel(this, "UsernameLabel", "Username:"), UsernameEdit},
                                     {NewLabel(this, "PasswordLabel", "Password:"), PasswordEdit},
                                     {NewLabel(this, "ConfirmLabel", "Confirm password:"), ConfirmPasswordEdit}}),
                             Row({Spring(), cancel, accept})},
                            layout_margin));
}

bool TNewAccountForm::AskForAccount(const wxString& name)
{
    if (MainForm->ConnectionState != TConnectionState::Disconnected)
    {
        MessageDlg("You are not allowed to register new account while being logged-in!", MessageKind::Error);
        return false;
    }
    UsernameEdit->ChangeValue(name);
    PasswordEdit->Clear();
    ConfirmPasswordEdit->Clear();
    (name.empty() ? UsernameEdit : PasswordEdit)->SetFocus();
    if (ShowModal() != wxID_OK)
        return false;
    if (!CurrentPreferences.Username.empty())
        m_earlier = CurrentPreferences;
    return true;
}

void TNewAccountForm::KeepAccount()
{
    m_earlier.reset();
}

void TNewAccountForm::WithdrawAccount()
{
    const std::optional<TPreferences> earlier = std::exchange(m_earlier, {});
    TPreferences& record = CurrentPreferences;
    // The player may have chosen another one meanwhile.
    if (!earlier || record.Username != UsernameEdit->GetValue() ||
        record.Password != GetMD5Hash(PasswordEdit->GetValue()))
        return;
    for (wxString TPreferences::*field : {&TPreferences::ServerIP, &TPreferences::ServerPort, &TPreferences::Username,
                                          &TPreferences::Password, &TPreferences::LadderPassword})
        record.*field = (*earlier).*field;
    PreferencesForm->FollowAccount();
}

void TNewAccountForm::RegisterButtonClick()
{
    if (UsernameEdit->IsEmpty() || PasswordEdit->IsEmpty())
    {
        MessageDlg("Username/password should not be blank!", MessageKind::Error);
        return;
    }
    if (!CheckAccountCharacters(UsernameEdit->GetValue(), PasswordEdit->GetValue()))
        return;
    if (PasswordEdit->GetValue() == ConfirmPasswordEdit->GetValue())
        return CloseWith(wxID_OK);
    MessageDlg("Passwords differ! Please retype your password.", MessageKind::Warning);
    PasswordEdit->Clear();
    ConfirmPasswordEdit->Clear();
    PasswordEdit->SetFocus();
}
