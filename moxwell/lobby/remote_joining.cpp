// The server's answers to hosting and joining.

#include "moxwell/lobby/remote_commands.h"

#include "common/held_lines.h"
#include "common/player_writing.h"
#include "common/window_utils.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/flag_guard.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/hosting/host_request.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/init_wait_form.h"
#include "moxwell/windows/wait_for_ack_form.h"

#include <gtk/gtk.h>
#include <wx/textctrl.h>
#include <wx/weakref.h>

namespace
{
/// The numbers of the failure messages.
enum Check
{
    // Ambiguous carries these numbers to ReportAmbiguous, which shows them in the main log.
    // Changing one changes what the player reads there.
    source_port_malformed = 3,
    client_port_malformed = 4,
    client_port_of_stranger = 5,
    host_port_malformed = 6,
    host_port_outside_battle = 7,
};

/// Free numbers and a colour that nobody has; but what the host has dealt while the game was loading holds.
void ChooseOwnStatus()
{
    int team = 0;
    int ally = 0;
    int color_index = 0;
    const bool has_choice = TBattleForm::FigureOutBestPossibleTeamAllyAndColor(true, team, ally, color_index);
    // If no good choice was found, the side falls back to 0.
    BattleForm->SetMyBattleStatus(has_choice ? BattleForm->GetMySide() : 0, false, team, ally, !JoinAsSpectator);
    BattleForm->ChangeTeamColor(color_index, false);

    const ClientPtr me = CurrentBattle->GetClient(MainForm->MyUsername);
    if (!me)
        return;
    // A member with default values, to compare with: it shows which values the host has dealt.
    const BattleMember empty;
    // A copy, because the team number may be reset below while the battle's own record must keep
    // it.
    BattleMember dealt = *me;
    // A shared team number is set back to the default, so that it doesn't count as dealt by the
    // host and the free one chosen above can stay.
    if (me->isComSharing()) // with somebody who came later
        dealt.SetTeamNo(empty.GetTeamNo());
    BattleForm->FollowMyBattleStatus(dealt, empty);
}

/// False when the player isn't in that battle afterwards.
bool EnterAndLoad(const BattlePtr& battle, int mod_hash, bool is_player_writing)
{
    // The player can leave the battle while the wait form runs. Each step therefore reports
    // whether the battle is still the current one, and the caller must hold its own pointer to it.
    const auto load = [&](WaitTask task, const wxString& caption)
    {
        InitWaitForm->Run(task, caption, battle->ModName);
        return CurrentBattle == battle;
    };

    // Both guards last until the function returns, so the flags cover the joining and both loading
    // steps, and are restored on the early return too.
    const FlagGuard loading(BattleLoading, true);
    const FlagGuard unseen(InitWaitForm->StaysUnseen, is_player_writing);
    if (!(battle->BattleType == NormalBattle ? BattleForm->JoinBattle(battle->Id)
                                             : BattleForm->JoinBattleReplay(battle->Id)))
    {
        MainForm->AddMainLog("Error: unable to join battle.", Colors.Error);
        return false;
    }
    battle->HashCode = mod_hash;

    // The unit list is made only if the battle is still current after the mod was read and the
    // preference asks for it. With the preference off, the first step alone decides the result.
    return load(WaitTask::ChangeMod, "Reading mod file ...") &&
           (!CurrentPreferences.DisplayUnitsIconsAndNames || load(WaitTask::ReloadUnits, "Generating unit list ..."));
}

/// Above the room, which the window manager shows later when it is the first time.
void RaiseWhoIsWriting(const wxWeakRef<wxTopLevelWindow>& window)
{
    window->Raise();
    // A room that isn't visible yet would come up above the window just raised, so that window is
    // raised once more when the room shows.
    if (!gtk_widget_get_visible(BattleForm->GetHandle()))
        BattleForm->Bind(wxEVT_SHOW,
                         [window, done = false](wxShowEvent& event) mutable
                         {
                             // Lets the form's other handlers see the event as well.
                             event.Skip();
                             // The handler stays bound, but done limits it to the first event. The
                             // weak reference is empty if the player has closed his window by
                             // then.
                             if (!std::exchange(done, true) && window)
                                 window->Raise();
                         });
}

void JoinLadder(int ladder_id)
{
    StartThread<TLadderCheckAccountThread>(CurrentPreferences.LadderPassword, true);
    // -1 means that the battle gave no ladder ID. The account check above has been started even
    // so.
    if (ladder_id == -1)
        return MainForm->AddMainLog("Error: Battle ladder id not found.", Colors.Error);

    const size_t index = std::ranges::find(LadderList, ladder_id, &TLadder::Id) - LadderList.begin();
    // For an unknown ladder the index equals the size, which is where the new entry goes: with 4
    // ladders it is 4, and valid once the fifth is added. The entry has no name yet.
    if (index == LadderList.size())
        LadderList.push_back(std::make_shared<TLadder>(ladder_id, ""));
    // Set before the thread and the two refreshes, which work on the chosen ladder.
    BattleLadderIndex = index;
    StartThread<TLadderListThread>(BattleLadderIndex);
    BattleForm->RefreshLadderMaps();
    BattleForm->RefreshLadderRanks();
}
} // namespace

void Remote::OnOpenBattle(const Line& line)
{
    // An answer that no request is waiting for is ignored.
    if (!HostRequest.TakeAnswer())
        return;
    // The player has given up waiting, but the server has opened the battle, so it must be told to
    // leave it. That is why the failure is reported here instead of thrown.
    if (!WaitForAckForm->IsShown() || !WaitForAckForm->Waiting)
    {
        ReportAmbiguous();
        return MainForm->TryToSendCommand("LEAVEBATTLE");
    }
    Require(line.Count() == 2);
    const BattlePtr battle = Required(Battles.Find(line.Integer(1)));

    // Keeps the lines behind this one waiting until the room is set up.
    const HeldLines held;
    const bool entered = battle->BattleType == NormalBattle ? BattleForm->HostBattle(battle->Id)
                                                            : BattleForm->HostBattleReplay(battle->Id);
    MySynced = true;
    // The waiting window closes whether or not the room could be entered; the details are sent
    // only if it was.
    WaitForAckForm->CloseWith(wxID_OK);
    if (!entered)
        return;
    BattleForm->RefreshLadderRanks();
    BattleForm->ResortClientsListBox();
    BattleForm->SendBattleDetailsToServer();
    BattleForm->SendLuaOptionsDetailsToServer();
}

void Remote::OnOpenBattleFailed(const Line& line)
{
    if (HostRequest.TakeAnswer())
        WaitForAckForm->OnCancelHosting(line.Count() == 1 ? "Unknown error" : line.Sentence(1));
}

void Remote::OnJoinBattle(const Line& line)
{
    Require(line.Count() == 3);
    // The player is already in a battle, so the new one is refused, and the room is reset as well.
    if (TBattleForm::IsBattleActive())
    {
        ReportAmbiguous();
        MainForm->TryToSendCommand("LEAVEBATTLE");
        return BattleForm->ResetBattleScreen();
    }
    // Both numbers are read before any window opens, so a malformed line or an unknown battle
    // changes nothing on the screen.
    const int mod_hash = line.Integer(2);
    const BattlePtr battle = Required(Battles.Find(line.Integer(1)));

    // The battle's tags, bots and boxes are right behind this line, and need its game.
    const HeldLines held;
    // Who is writing goes on where he is, and finds the room behind that window. So does who is in another program,
    // unless he has just asked for the battle by a click on an alert.
    const bool is_wanted = WantedBattle.Fulfil(*MainForm);
    // A weak reference, because the window may be closed while the game loads. It is empty if the
    // player asked for this battle or isn't writing.
    const wxWeakRef<wxTopLevelWindow> writing_in(!is_wanted && IsPlayerWriting(*MainForm) ? GetActiveForm() : nullptr);
    if (writing_in || (!is_wanted && !wxTheApp->IsActive()))
        BattleForm->ShowWithoutActivating();
    else
        ShowAndSetFocus(BattleForm->InputEdit);
    const bool entered = EnterAndLoad(battle, mod_hash, writing_in != nullptr);
    // Asked again, as the player may have changed to another program during the loading.
    if (!wxTheApp->IsActive())
        AskForAttention(*BattleForm);
    else if (writing_in)
        RaiseWhoIsWriting(writing_in);
    else if (entered)
        BattleForm->Present();
    // The steps below need the battle, which the player may have left during the loading.
    if (!entered)
        return;
    BattleForm->CheckBattleSync();
    if (battle->IsLadderBattle())
        JoinLadder(battle->GetLadderId());
    BattleForm->ResortClientsListBox();
}

void Remote::OnJoinBattleFailed(const Line& line)
{
    Require(line.Count() >= 2);
    // Shown for any refusal of a ladder battle, whatever reason the server gives; the reason
    // itself goes to the main log.
    if (JoiningLadderBattle)
        MessageDlg("You are trying to join a battle with another ladder version, updating your lobby should fix that "
                   "problem.",
                   MessageKind::Warning);
    MainForm->AddMainLog("Failed to join the battle (Reason: " + line.Sentence(1) + ")", Colors.Error);
}

void Remote::OnRequestBattleStatus(const Line& line)
{
    Require(line.Count() == 1);
    // Others have come while a large game was loading, and the lines that wait tell their numbers.
    MainForm->Connection->AfterWaitingLines(
        [battle = CurrentBattle]
        {
            // The player may have left or changed the battle while the lines were waiting. The
            // request was for the battle captured here, and no other gets an answer to it.
            if (!battle || battle != CurrentBattle)
                return;
            ChooseOwnStatus();
            BattleStatusRequested = true;
            BattleForm->SendMyBattleStatusToServer();
        });
}

void Remote::OnUdpSourcePort(const Line& line)
{
    Require(line.Count() == 2, source_port_malformed);
    // The port is read at once, so a malformed one still throws inside Dispatch; only the call to
    // the form is put off until the event loop runs again.
    InitWaitForm->CallAfter(&TInitWaitForm::OnUDPPortAcquiredMessage, line.Integer(1, source_port_malformed));
}

void Remote::OnClientIpPort(const Line& line)
{
    Require(line.Count() == 4, client_port_malformed);
    const ClientPtr client = Required(AllClients.Find(line.Word(1)), client_port_of_stranger);
    // Read before the address is stored, so that a malformed port leaves the client's old address
    // and port in place.
    client->PublicPort = line.Integer(3, client_port_malformed);
    client->IP = line.Word(2);
    // Port 0 tells that the client has no public port for NAT traversal. The warning goes to the
    // battle's chat, so it needs an active battle.
    if (client->PublicPort == 0 && TBattleForm::IsBattleActive())
        BattleForm->AddTextToChat("Warning : " + client->Name + " doesn't support NAT Traversal.", Colors.Error);
}

void Remote::OnHostPort(const Line& line)
{
    Require(line.Count() == 2, host_port_malformed);
    // CurrentBattle is dereferenced next, so a port that arrives outside a battle must be turned
    // away here.
    Require(TBattleForm::IsBattleActive(), host_port_outside_battle);
    CurrentBattle->Port = line.Integer(1, host_port_malformed);
}
