// The server's lines about the open battles and the users' statuses, and what they mean for the player's own battle.

#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/lobby/remote_commands.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/notifications_form.h"

#include <wx/checkbox.h>

#include <algorithm>
#include <utility>

namespace
{
constexpr int highest_rank_limit = 255;
constexpr int most_spectators = 1'000'000;
constexpr int most_announcements_of_a_kick = 2;
constexpr int battle_alert_milliseconds = 5000;

bool IsCurrent(const BattlePtr& battle)
{
    // Compared by id and not by pointer.
    return TBattleForm::IsBattleActive() && CurrentBattle && CurrentBattle->Id == battle->Id;
}

bool IsWatched(NotificationKind kind, const std::vector<wxString>& fields = {})
{
    return NotificationsForm->FindNotification(kind, fields);
}

/// A click on the alert joins the battle.
void NotifyOfBattle(const TBattle& battle, const wxString& header, const wxString& message)
{
    MainForm->AddNotification(header, message, battle.Id, true, battle_alert_milliseconds);
}

/// During the login they wait for its end.
void RefreshLists()
{
    if (MainForm->LoginInProgress)
        return;
    MainForm->RefreshBattleList();
    MainForm->UpdateClientsListBox();
}

void NotifyOfOpening(const TBattle& battle, const TClient& founder)
{
    // This notice comes even during the login; the ones below don't, as the server then lists
    // battles that were already open.
    if (!BattleForm->IsActive() && IsWatched(NotificationKind::EntersBattle, {founder.Name}))
        Notify("Player opened new battle", "<" + founder.Name + "> is hosting new game.");
    if (MainForm->LoginInProgress)
        return;
    if (founder.Name != MainForm->MyUsername && IsWatched(NotificationKind::BattleOpensWithMod, {battle.ModName}))
        Notify("Mod hosted", "Mod <" + battle.ModName + "> has been hosted by " + founder.Name + ".");
    if (founder.GroupHas(&TClientGroup::NotifyOnHost))
        NotifyOfBattle(battle, "Player host", "<" + founder.Name + "> is hosting a new battle.");
}

void NotifyOfJoining(const TBattle& battle, const TClient& client)
{
    if (MainForm->LoginInProgress || BattleForm->IsActive())
        return;
    // A watched name is always told here, a group's member only when the player isn't in that
    // battle himself.
    if (IsWatched(NotificationKind::EntersBattle, {client.Name}) ||
        (client.GroupHas(&TClientGroup::NotifyOnJoin) && !battle.GetClient(MainForm->MyUsername)))
        NotifyOfBattle(battle, "Player joined battle",
                       "<" + client.Name + "> has joined " + battle.GetFounderName() + "'s battle.");
}

/// Without anything that he was in the last one.
void EnterBattle(TClient& client, int battle_id)
{
    // Assigned through the base class, so only the battle status and the colour are reset. Name,
    // lobby status and the rest of the user stay.
    static_cast<BattleMember&>(client) = {};
    client.HasBattleStatus = false;
    client.LastBattleId = battle_id;
    // Last, because it calls `OnStateChanged`, whose listener should find the other fields already
    // set.
    client.SetInBattle(true);
}

/// Empty for somebody who may stay.
wxString ReasonToKick(const TBattle& battle, const TClient& client)
{
    // Names in the ban list match without regard to case. The first reason that applies is the one
    // announced.
    if (BannedList.Index(client.Name, false) != wxNOT_FOUND)
        return "Banned player";
    if (AutoKickByRank && client.GetRank() < battle.RankLimit)
        return "Rank limit";
    if (client.GroupHas(&TClientGroup::AutoKick))
        return "Banned Group member";
    return {};
}

void ReceiveAsHost(TBattle& battle, TClient& client)
{
    // Asked anew at each use, since the count may rise in between. At 1, the kick is announced,
    // the count becomes 2, and the description is no longer sent; at 0, both go out.
    const auto may_announce = [&client] { return client.AutoKickMsgSent < most_announcements_of_a_kick; };
    if (const wxString reason = ReasonToKick(battle, client); !reason.empty())
    {
        if (may_announce())
        {
            MainForm->TryToSendCommand("SAYBATTLEEX", "*** " + reason + " auto-kick ***");
            ++client.AutoKickMsgSent;
        }
        // Sent also when the announcements are used up. The user stays in the battle's list until
        // the server says that he has left.
        MainForm->TryToSendCommand("KICKFROMBATTLE", client.Name);
    }
    // Until his first battle status he counts as one.
    battle.SpectatorCount = battle.CountSpectators();
    BattleForm->SendBattleInfoToServer();
    if (AutoSendDescription && battle.Description != "(none)" && may_announce())
        MainForm->TryToSendCommand("SAYBATTLEEX", "*** Description : " + battle.Description + " ***");
}

void ShowInRoom(const wxString& text, int color)
{
    // The preference silences only the text; the list of members is sorted in either case.
    if (!CurrentPreferences.FilterBattleJoinLeftMessages)
        BattleForm->AddTextToChat(text, color);
    BattleForm->ResortClientsListBoxSoon();
}

void EnterRoom(TBattle& battle, TClient& client)
{
    ShowInRoom("* " + client.Name + " has joined battle", Colors.ChanJoin);
    if (TBattleForm::IsHosting())
        ReceiveAsHost(battle, client);
    if (!BattleForm->IsActive() && (IsWatched(NotificationKind::JoinsMyBattle) ||
                                    (TBattleForm::IsHosting() && IsWatched(NotificationKind::JoinsMyHostedBattle))))
        Notify("Player joined battle", "<" + client.Name + "> has joined battle.");
    // Back to "not yet known", so that old values aren't taken for current ones. A rating left at
    // 0 would make him a spectator in a ladder battle.
    client.LadderRank = client.LadderRating = -1;
    BattleForm->RefreshLadderRanks();
}

void LeaveRoom(TBattle& battle, const TClient& client)
{
    ShowInRoom("* " + client.Name + " has left battle", Colors.ChanLeft);
    BattleForm->RefreshTeamNbr();
    // Only the host's own count is replaced here, since a guest gets it from the server. If 3 were
    // stored and 2 remain, 2 is stored and sent; if a player leaves and it is still 3, nothing is
    // sent.
    if (const int spectators = battle.CountSpectators();
        TBattleForm::IsHosting() && std::exchange(battle.SpectatorCount, spectators) != spectators)
        BattleForm->SendBattleInfoToServer();
    if (client.Name == MainForm->MyUsername)
        BattleForm->ResetBattleScreen();
    BattleForm->UpdateStartButton();
}

void FollowMapAsHost(const wxString& map, bool has_other_hash)
{
    // Kept between calls, because the same map comes again with each change of the battle. The box
    // appears once for a row of lines with the same unknown map.
    static wxString reported_map;
    if (!MapList.Contains(map))
    {
        BattleForm->ChangeMapToNoMap(map);
        if (std::exchange(reported_map, map) != map)
            MessageDlg("Error: Map changed to unknown map! Please report this error!", MessageKind::Error);
    }
    else if (has_other_hash)
    {
        BattleForm->mnuClearBoxesClick();
        BattleForm->mnuLoadBoxesClick();
    }
}

void FollowMapAsGuest(const wxString& map, bool has_other_hash)
{
    BattleForm->FollowMap(map, has_other_hash);
    // Asked after the map has been followed. A guest who doesn't have it can't stay ready.
    if (!MapList.Contains(map) && BattleForm->AmIReady())
        BattleForm->SetMyReadyStatus(false);
}

/// Its host has started a game.
std::weak_ptr<TBattle> battle_to_play;

/// A program that was held up hears of whole games at once: only one that still goes on is the player's.
void FollowHostIntoGame()
{
    // Emptied at once, so several requests for one battle act only the first time. The pointer is
    // weak: a battle that has closed meanwhile gives none.
    const BattlePtr battle = std::exchange(battle_to_play, {}).lock();
    // If the waiting lines say that the host has started, ended and started again, the game is
    // joined once, for the last start. If they finish with an end, nothing happens.
    if (battle && battle == CurrentBattle && battle->IsBattleInProgress())
        BattleForm->OnStartGameMessage();
}

void FollowStatusInRoom(const TClient& client, bool has_entered_game)
{
    if (!TBattleForm::IsBattleActive() || !CurrentBattle || !client.InBattle || !CurrentBattle->GetClient(client.Name))
        return;
    // Reacts to the step into the game and not to being in one, and only to the founder's. The
    // host himself isn't in the `Joined` state, so he doesn't start by this path.
    if (has_entered_game && BattleState == RoomState::Joined && CurrentBattle->GetFounderName() == client.Name)
    {
        battle_to_play = CurrentBattle;
        MainForm->Connection->AfterWaitingLines(FollowHostIntoGame);
    }
    BattleForm->UpdateClientsListBox();
    BattleForm->RefreshTeamNbr();
}

void NotifyOfBattleEnd(const TClient& client)
{
    // Somebody from the player's own battle isn't announced. Outside battles both ids are -1, so a
    // user who has already left his battle isn't announced to a player without one.
    if (client.GroupHas(&TClientGroup::NotifyOnBattleEnd) &&
        client.GetBattleId() != (MyClient ? MyClient->GetBattleId() : -1))
        Notify("Player battle end", "<" + client.Name + "> has end his battle.");
}
} // namespace

void Remote::OnBattleOpened(const Line& line)
{
    // These three may contain spaces, so they are taken as fields and not as words.
    const std::vector<wxString> fields = line.Fields(11);
    Require(fields.size() == 3);
    const int id = line.Integer(1);
    const int nat_type = line.Integer(3);
    Require(nat_type >= NoNatTraversal && nat_type <= FixedSourcePorts);
    const ClientPtr founder = ClientAt(line, 4);
    Require(MainForm->AddBattle(id, line.Integer(2), nat_type, founder, line.Word(5), line.Integer(6), line.Integer(7),
                                line.Integer(8) != 0, std::clamp(line.Integer(9), 0, highest_rank_limit),
                                line.Integer(10), fields[0], fields[1], fields[2]));
    // After `AddBattle`, so that a listener that looks for the user's battle can find it.
    EnterBattle(*founder, id);
    RefreshLists();
    // `Find` can be dereferenced, since the line would have failed above if the battle had not
    // been added.
    NotifyOfOpening(*Battles.Find(id), *founder);
    ShowLoginStep("ADDUSER", "Receiving battle list ...");
}

void Remote::OnBattleClosed(const Line& line)
{
    Require(line.Count() == 2);
    // This pointer keeps the battle alive after `RemoveBattle` has taken it out of the list.
    const BattlePtr battle = BattleAt(line, 1);
    // Done first, while the battle still knows who was in it.
    for (const ClientPtr& client : battle->Clients)
        client->SetInBattle(false);
    if (IsCurrent(battle))
        BattleForm->ResetBattleScreen();
    MainForm->RemoveBattle(battle->Id);
    RefreshLists();
}

void Remote::OnJoinedBattle(const Line& line)
{
    Require(line.Count() == 3);
    const BattlePtr battle = BattleAt(line, 1);
    const ClientPtr client = ClientAt(line, 2);
    // Members are found by name, so nobody may stand in the list twice.
    Require(!battle->GetClient(client->Name));

    // In the list before `EnterBattle` tells the listener: `GetBattleId` believes the remembered
    // id only if the battle holds the user.
    battle->Clients.push_back(client);
    EnterBattle(*client, battle->Id);
    RefreshLists();
    if (IsCurrent(battle))
        EnterRoom(*battle, *client);
    else
        NotifyOfJoining(*battle, *client);
}

void Remote::OnLeftBattle(const Line& line)
{
    Require(line.Count() == 3);
    const BattlePtr battle = BattleAt(line, 1);
    const ClientPtr client = ClientAt(line, 2);

    // Somebody who isn't in the list is no failure here. He must be out before `LeaveRoom` counts
    // the spectators.
    std::erase_if(battle->Clients, [&client](const ClientPtr& member) { return member->Name == client->Name; });
    client->SetInBattle(false);
    RefreshLists();
    if (IsCurrent(battle))
        LeaveRoom(*battle, *client);
}

void Remote::OnUpdateBattleInfo(const Line& line)
{
    const BattlePtr battle = BattleAt(line, 1);
    // Read in full before `TakeNews` is asked, so that a malformed line changes nothing and isn't
    // taken for the answer to a change of the player's own.
    const int spectators = line.Integer(2);
    const bool locked = line.Integer(3) != 0;
    const int map_hash = line.Integer(4);
    const wxString map = line.Sentence(5);
    // The host's own word. The battle has it since it was sent, and perhaps something newer.
    if (IsCurrent(battle) && !OwnChanges.TakeNews("UPDATEBATTLEINFO", line.Sentence(2)))
        return RefreshLists();

    // Stores the new hash and compares the old one in one step; the flag is needed after the
    // battle has been updated.
    const bool has_other_hash = std::exchange(battle->MapHash, map_hash) != map_hash;
    battle->Map = map;
    // `IsBattleFull` adds this number to the places, so a negative one would make the battle look
    // full too early.
    battle->SpectatorCount = std::clamp(spectators, 0, most_spectators);
    battle->Locked = locked;
    RefreshLists();

    if (!IsCurrent(battle))
        return;
    if (TBattleForm::IsHosting())
        return FollowMapAsHost(map, has_other_hash);
    // Reached only as a guest; the host's own box stays as he has set it.
    SetChecked(BattleForm->LockedCheckBox, locked);
    FollowMapAsGuest(map, has_other_hash);
}

void Remote::OnClientStatus(const Line& line)
{
    Require(line.Count() == 3);
    const ClientPtr client = ClientAt(line, 1);
    // Taken before the status is overwritten, so that entering and ending a game can be told from
    // staying in one.
    const bool was_in_game = client->GetInGameStatus();
    const int status = line.Integer(2);
    // Other users' statuses are stored as they come. For the player's own, a mere repetition is
    // left out, because he may have changed it again since.
    if (client != MyClient || OwnChanges.TakeNews("MYSTATUS", line.Word(2)))
        client->SetStatus(static_cast<uint32_t>(status));
    // Read from the record and not from the line, so a rank that his group replaces counts here
    // too.
    if (client->Name == MainForm->MyUsername)
        MainForm->MyRank = client->GetRank();

    RefreshLists();
    FollowStatusInRoom(*client, !was_in_game && client->GetInGameStatus());
    if (was_in_game && !client->GetInGameStatus())
        NotifyOfBattleEnd(*client);
    // During the login, statuses may follow either kind of line, so both are tried as the previous
    // step.
    for (const char* previous : {"UPDATEBATTLEINFO", "JOINEDBATTLE"})
        ShowLoginStep(previous, "Updating clients status list ...");
}
