#include "moxwell/logon/new_account_form.h"

#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/logon/account_fields.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/system.h"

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

std::optional<TAccount> TNewAccountForm::AskForAccount(const TAccount& shown)
{
    if (MainForm->ConnectionState != TConnectionState::Disconnected)
    {
        MessageDlg("You are not allowed to register new account while being logged-in!", MessageKind::Error);
        return {};
    }
    // Who has no account yet finds the name of his last try.
    if (!shown.Username.empty())
        UsernameEdit->ChangeValue(shown.Username);
    PasswordEdit->Clear();
    ConfirmPasswordEdit->Clear();
    (UsernameEdit->IsEmpty() ? UsernameEdit : PasswordEdit)->SetFocus();
    if (ShowModal() != wxID_OK)
        return {};

    TAccount account = shown;
    account.Username = UsernameEdit->GetValue();
    account.Password = GetMD5Hash(PasswordEdit->GetValue());
    // A ladder account goes by the player's name.
    if (account.Username != shown.Username)
        account.LadderPassword.clear();
    return account;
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
