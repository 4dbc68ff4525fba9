/*
 * Moves the preferences between `CurrentPreferences` and the controls of a modal window, and makes
 * the rest of the program follow. Showing the window fills the controls from the record. The
 * buttons only set or clear `ApplyRequested` and close; `FormClose` then either takes the edits
 * over or shows the unchanged record again. Taking over copies the controls into the record,
 * refreshes the other windows, writes the registry and calls the script hook. `PasswordEdited`
 * tells whether the password field still has to be hashed on that way.
 */
#include "moxwell/preferences/preferences_form.h"

#include "base/process.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/records.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/logon/new_account_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/on_main.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/themes.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/users/manage_groups_form.h"
#include "moxwell/windows/ignore_list_form.h"

namespace
{
/// 0 when none is.
int IndexOfChecked(const std::vector<wxRadioButton*>& buttons)
{
    // The position in the vector is the value that gets stored, so the buttons must stand in the
    // order of their enum.
    const auto checked = std::ranges::find_if(buttons, &wxRadioButton::GetValue);
    return checked == buttons.end() ? 0 : static_cast<int>(checked - buttons.begin());
}

/// The first for an index that is no button's.
void CheckButton(const std::vector<wxRadioButton*>& buttons, int index)
{
    // Guards against a stored number out of range: with three buttons, 7 and -1 both check the
    // first. The vector must not be empty.
    buttons[index >= 0 && index < std::ssize(buttons) ? index : 0]->SetValue(true);
}

// `program` is relative to the program folder, which is also the folder that it starts in.
void StartCompanion(const wxString& program)
{
    if (!StartDetachedProcess({ProgramFile(program)}, ProgramFolder()))
        MessageDlg("Couldn't find " + program + "!", MessageKind::Warning);
}
} // namespace

void TPreferencesForm::ShowPage(Page page)
{
    // The enum's values serve as page indexes, so the pages must be in the order of `Page`. If the
    // window is open already, only the page changes, as a dialog can't be made modal twice.
    PageControl->SetSelection(page);
    if (!IsShown())
        ShowModal();
}

void TPreferencesForm::FormShow()
{
    // Menus and other windows change the record too: "Apply and close" must not undo that.
    ShowInControls(CurrentPreferences);
    ApplyRequested = false;
}

void TPreferencesForm::FormClose()
{
    ApplyAndCloseButton->SetFocus();
    // The flag is cleared as it is read, so one request can't apply the edits of a later visit.
    if (std::exchange(ApplyRequested, false))
        TakeOverEdits();
    else
        UpdatePreferencesFrom(CurrentPreferences);
}

void TPreferencesForm::TakeOverEdits()
{
    // The copy shows what has changed, so that sorting and the downloader are touched only when
    // their options were switched.
    const TPreferences old = CurrentPreferences;
    UpdatePreferencesTo(CurrentPreferences);
    UpdatePreferencesFrom(CurrentPreferences);
    if (CurrentPreferences.SortLocal && !old.SortLocal)
        MainForm->ResortClientsLists();
    if (CurrentPreferences.EnableOrvelDownloader != old.EnableOrvelDownloader)
        CurrentPreferences.EnableOrvelDownloader ? StartOrvelDownloader() : CloseOrvelDownloader();
    // The hook comes last, when the record and the windows already have the new values.
    WriteRecordToRegistry();
    CallScriptHook(ScriptHook::OnSettingsChanged);
}

void TPreferencesForm::ApplyAndCloseButtonClick()
{
    const wxString name = UsernameEdit->GetValue();
    if (name.empty())
    {
        MessageDlg("\"Username\" field should not be left empty!", MessageKind::Warning);
        return;
    }
    // An untouched field doesn't hold what the player typed, so only an edited password goes to
    // the check.
    if (!CheckAccountCharacters(name, PasswordEdited ? PasswordEdit->GetValue() : wxString()))
        return;
    // The present connection belongs to the old name. A new name ends it before the record
    // changes.
    if (MainForm->AreWeLoggedIn() && name != MainForm->MyUsername)
        MainForm->TryToDisconnect();
    // Must be set before `Close`, since `FormClose` decides by it.
    ApplyRequested = true;
    Close();
}

void TPreferencesForm::CancelAndCloseButtonClick()
{
    ApplyRequested = false;
    Close();
}

void TPreferencesForm::UpdatePreferencesTo(TPreferences& record)
{
    // Has to happen before the account is read from the fields below. Clearing the flag keeps a
    // second call from hashing the hash, and `ChangeValue` raises no text event that could pass
    // for typing.
    if (std::exchange(PasswordEdited, false))
        PasswordEdit->ChangeValue(GetMD5Hash(PasswordEdit->GetValue()));

    // Remembered before the loop, which may overwrite it, so that the logs are opened or closed
    // only on a real change.
    const bool saved_logs = record.SaveLogs;
    for (const auto& [box, field] : m_options)
        record.*field = box->GetValue();
    for (const auto& [edit, field] : m_option_edits)
        record.*field = edit->GetValue();
    // Replaces only the account part of the record; the preferences around it stay.
    static_cast<TAccount&>(record) = GetAccountFields().Read();
    record.TabStyle = IndexOfChecked(m_tab_styles);
    record.ProxyPort = JvProxyPortEdit->GetValue();
    record.ChatLogsLimit = ChatLogsLimitTracker->GetValue();
    record.HighlightColor = HighlightingForm->GetColorName();
    record.UseNotificationsForHighlights = HighlightingForm->UseNotificationsCheckBox->GetValue();
    record.UseIgnoreList = IgnoreListForm->EnableIgnoresCheckBox->GetValue();

    MainForm->ApplyQuickJoinPanel();
    MainForm->RefreshBattleList();
    MainForm->UpdateClientsListBox();
    if (record.SaveLogs != saved_logs)
        record.SaveLogs ? MainForm->OpenAllLogs() : MainForm->CloseAllLogs();
}

void TPreferencesForm::UpdatePreferencesFrom(const TPreferences& record)
{
    ShowInControls(record);
    LogonForm->ShowPreferences(record);
    MainForm->ApplyTabStyle();
    MainForm->ShowSortStyle();
    MainForm->ShowBattleSortStyle();
    MainForm->ApplyQuickJoinPanel();
}

void TPreferencesForm::FollowAccount()
{
    // In an open window, the player may have begun to change it.
    if (!IsShown() || GetAccountFields().Read() == m_shown_account)
        ShowAccount(CurrentPreferences);
    LogonForm->ShowPreferences(CurrentPreferences);
    NoteLogin(CurrentPreferences, /*is_accepted*/ true);
}

void TPreferencesForm::ShowInControls(const TPreferences& record)
{
    for (const auto& [box, field] : m_options)
        box->SetValue(record.*field);
    for (const auto& [edit, field] : m_option_edits)
        edit->ChangeValue(record.*field);
    ShowAccount(record);
    CheckButton(m_tab_styles, record.TabStyle);
    JvProxyPortEdit->SetValue(record.ProxyPort);
    // Setting a control from code raises no click, so the panel has to be enabled or disabled by
    // hand. The same goes for the caption of the log limit below.
    UseProxyCheckBoxClick();
    ChatLogsLimitTracker->SetValue(record.ChatLogsLimit);
    ChatLogsLimitTrackerChange();
    CheckButton(m_theme_types, record.ThemeType);
    SelectTheme(record.Theme);

    HighlightingForm->SelectColor(record.HighlightColor);
    HighlightingForm->UseNotificationsCheckBox->SetValue(record.UseNotificationsForHighlights);
    IgnoreListForm->EnableIgnoresCheckBox->SetValue(record.UseIgnoreList);
}

AccountFields TPreferencesForm::GetAccountFields() const
{
    return {ServerAddressEdit, ServerPortEdit, UsernameEdit, PasswordEdit, LadderPasswordEdit};
}

// Also starts a new comparison: `FollowAccount` measures later edits against `m_shown_account`,
// and with the flag cleared `UpdatePreferencesTo` takes the password as it is.
void TPreferencesForm::ShowAccount(const TAccount& account)
{
    GetAccountFields().Show(account);
    PasswordEdited = false;
    m_shown_account = account;
}

void TPreferencesForm::UseProxyCheckBoxClick()
{
    UseProxyCheckBox->GetValue() ? EnableControlAndChildren(ProxyPanel) : DisableControlAndChildren(ProxyPanel);
}

void TPreferencesForm::ChatLogsLimitTrackerChange()
{
    // The caption carries the slider's value: at 800 it reads "Limit chat logs to 800 lines".
    SetCaption(ChatLogsLimitCheckBox,
               wxString::Format("Limit chat logs to %d lines", ChatLogsLimitTracker->GetValue()));
}

// A theme can be picked only with `ThemeTypeChosen`. The other types fall back to `DefaultTheme`,
// and do nothing more if it is set already.
void TPreferencesForm::ApplyCurrentThemeType()
{
    const bool is_chosen = CurrentPreferences.ThemeType == ThemeTypeChosen;
    ThemesComboBox->Enable(is_chosen);
    if (is_chosen || CurrentPreferences.Theme == DefaultTheme)
        return;
    CurrentPreferences.Theme = DefaultTheme;
    SelectTheme(DefaultTheme);
    ApplyCurrentTheme();
}

void TPreferencesForm::ApplyCurrentTheme()
{
    ApplyTheme(CurrentPreferences.Theme);
}

// Writes to `CurrentPreferences` at once, without waiting for "Apply and close", so cancelling
// doesn't bring the old theme back.
void TPreferencesForm::ThemesComboBoxChange()
{
    CurrentPreferences.Theme = ThemesComboBox->GetStringSelection();
    ApplyCurrentTheme();
}

void TPreferencesForm::SelectTheme(const wxString& name)
{
    // An unknown name gives -1, which becomes 0 and so selects the first theme.
    ThemesComboBox->SetSelection(std::max(ThemesComboBox->FindString(name, true), 0));
}

void TPreferencesForm::PopulateServerMenu()
{
    ClearUnnamedItems(m_server_menu);
    // Each handler has its own copy of the server, so it stays valid when `ServerList` changes.
    // Escaping keeps an "&" in a caption from being taken for a shortcut mark.
    for (const TServerListItem& server : ServerList)
        AddMenuItem(m_server_menu, "", wxControl::EscapeMnemonics(server.Caption),
                    [this, server] { ChooseServer(server); });
}

void TPreferencesForm::PopUpServerMenu(wxWindow& button)
{
    PopupBelow(m_server_menu, &button);
}

void TPreferencesForm::ChooseServer(const TServerListItem& server)
{
    SetText(ServerAddressEdit, server.Address);
    SetText(ServerPortEdit, server.Port);
    // From this window, the logon window gets it with "Apply and close".
    if (IsShown())
        return;
    SetText(LogonForm->beServer, server.Address);
    SetText(LogonForm->txtPort, server.Port);
}

void TPreferencesForm::ShowRememberedPassword()
{
    if (!PasswordEdited)
        GetAccountFields().ShowRememberedPassword();
}

void TPreferencesForm::RegisterAccountButtonClick()
{
    const std::optional<TAccount> account = NewAccountForm->AskForAccount(GetAccountFields().Read());
    if (!account)
        return;
    // All other changes hold from now on; the account, once the server has accepted it. Who has none yet keeps at least
    // the server, for his next try.
    TAccount until_then = CurrentPreferences;
    if (until_then.Username.empty())
    {
        until_then.ServerIP = account->ServerIP;
        until_then.ServerPort = account->ServerPort;
    }
    // Puts the old account back into the fields, because closing with `ApplyRequested` reads them
    // into the record. The new account travels only in the posted call, which has its own copy.
    ShowAccount(until_then);
    ApplyRequested = true;
    Close();
    PostToMain([account] { MainForm->OnDoRegisterMessage(*account); });
}

void TPreferencesForm::ChangeLadderPasswordButtonClick()
{
    wxString password;
    if (InputQuery("Ladder password", "Enter your ladder password :", password, true))
        StartThread<TLadderCheckAccountThread>(password, false);
}

void TPreferencesForm::RegisterLadderAccountButtonClick()
{
    StartThread<TLadderCreateAccountThread>();
}

void TPreferencesForm::GameSettingsButtonClick()
{
    // "tavisk.exe" is preferred when it is there; otherwise "settings.exe" is tried, and
    // `StartCompanion` warns if that can't be started.
    StartCompanion(wxFileExists(ProgramFile("tavisk.exe")) ? "tavisk.exe" : "settings.exe");
}

void TPreferencesForm::KeyEditorButtonClick()
{
    StartCompanion("Marquil.exe");
}

void TPreferencesForm::ManageGroupsButtonClick()
{
    if (Groups.empty())
        ShowMessage("There is no player group to manage. To make a new group use the player context menu.");
    else
        ManageGroupsForm->ShowModal();
}
