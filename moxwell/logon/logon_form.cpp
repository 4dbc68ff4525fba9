#include "moxwell/logon/logon_form.h"

#include "common/player_writing.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/logon/new_account_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/on_main.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/preferences/record_keys.h"
#include "moxwell/windows/stacking.h"

#include <utility>

TLogonForm::TLogonForm() : Form("LogonForm", "Logon", wxDefaultSize, fixed)
{
    wxWindow* server = CreateServerGroup();
    wxWindow* account = CreateAccountGroup();
    for (wxTextCtrl* edit : {beServer, txtPort, txtLogin, txtPassword})
        edit->SetMaxLength(MaxShortText);

    chkUseLogonForm = NewCheckBox(this, "chkUseLogonForm", "Use logon form");
    wxButton* register_button = NewButton(this, "btRegister", "Register", [this] { btRegisterClick(); });
    btRegisterLadder = NewButton(this, "btRegisterLadder", "Register Ladder", [this] { btRegisterLadderClick(); });
    btLogin = NewButton(this, "btLogin", "Login", [this] { btLoginClick(); });
    btLogin->SetBitmap(MainForm->ConnectionStateImageList.Get(static_cast<int>(TConnectionState::Disconnected)));
    // Enter in any field presses it, as long as it is enabled.
    btLogin->SetDefault();
    SetContent(this,
               Column({server, account, chkUseLogonForm, Row({register_button, btRegisterLadder, Spring(), btLogin})}));
}

wxWindow* TLogonForm::CreateServerGroup()
{
    wxPanel* group = NewGroupBox(this, "ServerGroupBox", "Server settings");
    beServer = NewEdit(group, "beServer", 24, [this] { ShowRememberedPassword(); });
    wxButton* servers = NewButton(group, "btServer", "...", {}, wxBU_EXACTFIT);
    ComponentOf(servers).OnClick = [servers] { PreferencesForm->PopUpServerMenu(*servers); };
    txtPort = NewEdit(group, "txtPort", 6, [this] { ShowRememberedPassword(); });
    txtPort->ChangeValue(DefaultPreferences.ServerPort);
    SetContent(group, Row({NewLabel(group, "ServerLabel", "Server :"), Grow(beServer), servers,
                           NewLabel(group, "PortLabel", "Port :"), txtPort}));
    return group;
}

wxWindow* TLogonForm::CreateAccountGroup()
{
    wxPanel* group = NewGroupBox(this, "AccountGroupBox", "Account details");
    txtLogin = NewEdit(group, "txtLogin");
    txtPassword = NewEdit(
        group, "txtPassword", 20, [this] { LogonPasswordTyped = true; }, wxTE_PASSWORD);
    beLadderPassword = NewEdit(group, "beLadderPassword", 16, {}, wxTE_PASSWORD | wxTE_READONLY);
    btLadderPassword = NewButton(
        group, "btLadderPassword", "...", [this] { btLadderPasswordClick(); }, wxBU_EXACTFIT);
    chkRememberPasswords = NewCheckBox(group, "chkRememberPasswords", "remember passwords");
    SetContent(
        group,
        Fields({{NewLabel(group, "UsernameLabel", "Username :"), txtLogin},
                {NewLabel(group, "PasswordLabel", "Password :"), txtPassword},
                {NewLabel(group, "LadderPasswordLabel", "Ladder password :"),
                 Row({Grow(beLadderPassword), btLadderPassword, NewLabel(group, "OptionalLabel", "(optional)")})},
                {LayoutItem(), chkRememberPasswords}}));
    return group;
}

void TLogonForm::FormShow()
{
    KeepAbove(*this, *MainForm);
    FitContents();
    CenterFormOverAnotherForm(this, MainForm);
    (txtLogin->IsEmpty() ? txtLogin : txtPassword)->SetFocus();
}

void TLogonForm::FormClose()
{
    // Who was asked for an account at another server, and has none, comes back to his own.
    ShowPreferences(CurrentPreferences);
}

AccountFields TLogonForm::GetAccountFields() const
{
    return {beServer, txtPort, txtLogin, txtPassword, beLadderPassword};
}

void TLogonForm::ShowPreferences(const TPreferences& record)
{
    const auto has_changed = [&](auto... fields)
    { return !m_shown || ((record.*fields != (*m_shown).*fields) || ...); };
    if (has_changed(&TPreferences::ServerIP, &TPreferences::ServerPort, &TPreferences::Username,
                    &TPreferences::Password))
    {
        GetAccountFields().Show(record);
        LogonPasswordTyped = false;
    }
    if (has_changed(&TPreferences::LadderPassword))
        beLadderPassword->ChangeValue(record.LadderPassword);
    if (has_changed(&TPreferences::RememberPasswords))
        chkRememberPasswords->SetValue(record.RememberPasswords);
    if (has_changed(&TPreferences::UseLogonForm))
        chkUseLogonForm->SetValue(record.UseLogonForm);
    m_shown = record;
}

void TLogonForm::AskForAccountAt(const wxString& host, const wxString& port)
{
    // The player has begun by himself.
    if (IsShown() || MainForm->ConnectionState != TConnectionState::Disconnected)
        return;
    TPreferences elsewhere = CurrentPreferences;
    elsewhere.ServerIP = host;
    elsewhere.ServerPort = port;
    elsewhere.Password.clear();
    ShowPreferences(elsewhere);
    if (IsPlayerWriting(*MainForm))
        ShowWithoutActivating();
    else
        Present();
}

void TLogonForm::ShowRememberedPassword()
{
    if (!LogonPasswordTyped)
        GetAccountFields().ShowRememberedPassword();
}

void TLogonForm::btLoginClick()
{
    if (MainForm->LoginInProgress)
        return;
    if (txtLogin->IsEmpty() || txtPassword->IsEmpty())
    {
        MessageDlg("\"Username\" and \"Password\" fields should not be left empty!", MessageKind::Warning);
        return;
    }
    if (!CheckAccountCharacters(txtLogin->GetValue(), LogonPasswordTyped ? txtPassword->GetValue() : wxString()))
        return;
    if (std::exchange(LogonPasswordTyped, false))
        txtPassword->ChangeValue(GetMD5Hash(txtPassword->GetValue()));
    static_cast<TAccount&>(CurrentPreferences) = GetAccountFields().Read();
    StoreChoices();
    Close();
    if (IsCurrentLogin())
        return;
    if (MainForm->AreWeLoggedIn())
        MainForm->TryToDisconnect();
    MainForm->TryToConnect(CurrentPreferences.ServerIP, CurrentPreferences.ServerPort, /*no_fallback*/ false);
}

void TLogonForm::StoreChoices()
{
    TPreferences& record = CurrentPreferences;
    record.RememberPasswords = chkRememberPasswords->GetValue();
    record.UseLogonForm = chkUseLogonForm->GetValue();
    PreferencesForm->UpdatePreferencesFrom(record);
}

bool TLogonForm::IsCurrentLogin() const
{
    return MainForm->AreWeLoggedIn() && CurrentPreferences.Username == MainForm->MyUsername &&
           CurrentPreferences.BelongsTo(MainForm->Connection->Host(), MainForm->Connection->Port());
}

void TLogonForm::btRegisterClick()
{
    const std::optional<TAccount> account = NewAccountForm->AskForAccount(GetAccountFields().Read());
    if (!account)
        return;
    StoreChoices();
    Close();
    PostToMain([account] { MainForm->OnDoRegisterMessage(*account); });
}

void TLogonForm::btRegisterLadderClick()
{
    SetText(PreferencesForm->UsernameEdit, txtLogin->GetValue());
    TPreferencesForm::RegisterLadderAccountButtonClick();
}

void TLogonForm::btLadderPasswordClick()
{
    SetText(PreferencesForm->UsernameEdit, txtLogin->GetValue());
    TPreferencesForm::ChangeLadderPasswordButtonClick();
}
