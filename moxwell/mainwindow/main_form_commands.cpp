#include "moxwell/battle/battle_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/news/lobby_update_thread.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/windows/help_form.h"
#include "moxwell/windows/tips_form.h"

namespace
{

/// By `TConnectionState`.
constexpr const char* connect_captions[] = {"Connect", "Connecting", "Disconnect"};

void Host(HostMode mode)
{
    // When the dialog closes, the window manager gives the focus to the window that it was opened over: that of the
    // battle, or else the lobby, and not a room that is left from an earlier battle.
    if (TBattleForm::IsBattleActive())
    {
        MainForm->mnuBattleScreenClick();
        NoteActiveForm(BattleForm);
    }
    else
        BattleForm->Hide();
    RequestedHostMode = mode;
    BattleForm->HostButtonClick();
    // The room may have refused before the dialog has seen it.
    RequestedHostMode = HostMode::Normal;
    if (TBattleForm::IsBattleActive())
        MainForm->mnuBattleScreenClick();
}

} // namespace

void TMainForm::ConnectButtonClick()
{
    if (ConnectionState != TConnectionState::Disconnected)
    {
        TryToDisconnect();
    }
    else if (CurrentPreferences.UseLogonForm)
    {
        LogonForm->Present();
    }
    else if (!CurrentPreferences.Username.empty())
    {
        TryToConnect();
    }
    else
    {
        MessageDlgAndWait(
            "To log into the server, you need an account. Use the \"Create new account\" button to register a new "
            "account.",
            MessageKind::Information);
        CallAfter(&TMainForm::OnOpenOptionsMessage);
    }
}

void TMainForm::ShowConnectionPicture(TConnectionState state)
{
    const wxBitmap picture = ConnectionStateImageList.Get(static_cast<int>(state));
    ConnectButton->SetLabel(connect_captions[static_cast<int>(state)]);
    ConnectButton->SetBitmap(picture);
    if (LogonForm)
        LogonForm->btLogin->SetBitmap(picture);
    // An empty list says why it is empty.
    if (BattleList)
        RefreshBattleList();
}

void TMainForm::menuHostBattleClick()
{
    Host(HostMode::Normal);
}

void TMainForm::mnuHostLadderBattleClick()
{
    Host(HostMode::Ladder);
}

void TMainForm::mnuHostReplayClick()
{
    Host(HostMode::Replay);
}

void TMainForm::mnuBattleScreenClick()
{
    BattleForm->Present();
    ShowAndSetFocus(BattleForm->InputEdit);
}

void TMainForm::ReplaysButtonClick()
{
    ReplaysForm->Present();
    ShowAndSetFocus(ReplaysForm->LoadingPanel->IsShown() ? ReplaysForm->LoadingPanel : ReplaysForm->VDTReplays);
    TipsForm->ShowTipsOfCategory(TipCategory::Replays, false);
}

void TMainForm::mnuHelpClick()
{
    if (HelpForm->IsShown())
        HelpForm->Present();
    else
        HelpForm->ShowModal();
}

void TMainForm::mnuTipsClick()
{
    TipsForm->ShowTipsOfCategory(TipCategory::General, true);
}

void TMainForm::mnuForceLobbyUpdateCheckClick()
{
    StartThread<TLobbyUpdateThread>(/*beta*/ true, /*quiet*/ false, /*delay*/ 0, /*force*/ false);
}

void TMainForm::CheckNewVersion()
{
    StartThread<TLobbyUpdateThread>(CurrentPreferences.CheckForNewVersion, /*quiet*/ true, /*delay*/ 0,
                                    /*force*/ false);
}

void TMainForm::ApplicationEvents1Message(const wxMouseEvent& event)
{
    if (event.ButtonDown() || event.GetEventType() == wxEVT_MOUSEWHEEL)
        AutoSetBack();
}
