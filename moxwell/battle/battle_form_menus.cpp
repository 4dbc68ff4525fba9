// The menu of a player, the host's "Admin" menu, and the buttons of the own status

#include "moxwell/battle/battle_form.h"

#include "moxwell/battle/auto_start_rects_form.h"
#include "moxwell/battle/auto_teams_form.h"
#include "moxwell/battle/host_tools.h"
#include "moxwell/battle/player_menu.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"

namespace
{
/// A copy: every line that is sent may run a script. Nobody, when the battle has ended under the open menu.
std::vector<ClientPtr> HostedUsers(const std::function<bool(const TClient&)>& is_wanted)
{
    // Stays empty unless this client is hosting and a battle is open, so a loop over the result
    // then does nothing.
    std::vector<ClientPtr> users;
    if (TBattleForm::IsHosting() && CurrentBattle)
        std::ranges::copy_if(CurrentBattle->Clients, std::back_inserter(users),
                             [&](const ClientPtr& client) { return is_wanted(*client); });
    return users;
}

// Reads CurrentBattle without a check, so it serves as a filter for HostedUsers, which calls it
// only while a battle is open. The founder is exempt whatever his rank. A rank equal to the limit
// is accepted: with a RankLimit of 3, rank 2 is below it and rank 3 is not.
bool IsBelowRankLimit(const TClient& client)
{
    return &client != CurrentBattle->GetFounder().get() && client.GetRank() < CurrentBattle->RankLimit;
}

// Three or more start boxes set the number of teams to their count; with two or fewer, the number
// chosen earlier in AutoTeamsForm stays.
void CountTeamsByStartRects()
{
    if (CountStartRects() > 2)
        AutoTeamsForm->SetNumberOfTeams(CountStartRects());
}

// A cancelled menu (-1) and the unchanged number both end here without sending. The setter must
// run before the status is sent, because the status is put together from what the buttons show.
void ChooseOwnNumber(wxWindow& button, int current, void (TBattleForm::*set)(int))
{
    const int choice = TBattleForm::ChooseNumberDialog(button, current);
    if (choice < 0 || choice == current)
        return;
    (BattleForm->*set)(choice);
    BattleForm->SendMyBattleStatusToServer();
}
} // namespace

void TBattleForm::SetUpPlayerMenu()
{
    // The handler owns the PlayerMenu, which therefore lives as long as the handler does; the
    // shared_ptr keeps the lambda copyable.
    ComponentOf(PlayerControlPopupMenu).OnChange = [menu = std::make_shared<PlayerMenu>(*PlayerControlPopupMenu)]
    { menu->Prepare(); };
    VDTBattleClients->OnContextMenu = [this](int row, int)
    {
        if (row >= 0)
            Popup(PlayerControlPopupMenu, VDTBattleClients);
    };
}

void TBattleForm::mnuRingAllNotReadyClick()
{
    for (const ClientPtr& player :
         HostedUsers([](const TClient& client) { return client.IsPlayer() && !client.GetReadyStatus(); }))
        Ring(*player);
}

void TBattleForm::mnuFixColorsClick()
{
    // HostedUsers would merely give an empty list; without this return the chat line would still
    // be sent.
    if (!IsHosting())
        return;
    const std::vector<ClientPtr> players = HostedUsers(&TClient::IsPlayer);
    std::vector<int> colors;
    for (const ClientPtr& player : players)
        colors.push_back(player->TeamColor);
    // The colours of the bots are passed separately, because only those of the players are
    // replaced. The result is matched to the players by index, so it must keep their order and
    // number.
    std::vector<int> colors_of_bots;
    for (const BotPtr& bot : CurrentBattle->Bots)
        colors_of_bots.push_back(bot->TeamColor);
    colors = FixColors(colors, colors_of_bots);

    SayAction("is fixing colors ...");
    for (std::size_t i = 0; i < players.size(); ++i)
        if (players[i]->TeamColor != colors[i])
            ForceTeamColor(*players[i], colors[i]);
}

void TBattleForm::mnuFixIdsClick()
{
    if (!IsHosting())
        return;
    const std::vector<ClientPtr> players = HostedUsers(&TClient::IsPlayer);
    // One id for each player, handed out by position in the copied list; the ids they had before
    // play no part.
    const std::vector<int> ids = IdsForPlayers(static_cast<int>(players.size()));
    SayAction("is fixing ids ...");
    for (std::size_t i = 0; i < players.size(); ++i)
        ForceTeamNo(*players[i], ids[i]);
}

void TBattleForm::mnuBalanceTeamsClick()
{
    // Balances without showing the form. mnuBalanceOptionsClick sets the same team count but
    // leaves the rest to the form.
    CountTeamsByStartRects();
    AutoTeamsForm->CreatePreview();
    AutoTeamsForm->ApplyCurrentConfiguration();
}

void TBattleForm::mnuBalanceOptionsClick()
{
    CountTeamsByStartRects();
    AutoTeamsForm->ShowModal();
}

void TBattleForm::mnuRankLimitDisabledClick()
{
    AutoKickByRank = AutoSpecByRank = false;
    MainForm->ResetAutoKickMsgSentCounters();
    MainForm->ResetAutoSpecMsgSentCounters();
}

// Applies the limit at once to those already in the battle, spectators included, and then switches
// the automatic kick on.
void TBattleForm::mnuRankLimitAutoKickClick()
{
    for (const ClientPtr& client : HostedUsers(IsBelowRankLimit))
    {
        SayAction("*** Rank limit auto-kick ***");
        MainForm->TryToSendCommand("KICKFROMBATTLE", client->Name);
    }
    // The two modes exclude each other: switching one on switches the other off and resets the
    // message counters of the one that ends.
    AutoKickByRank = true;
    AutoSpecByRank = false;
    MainForm->ResetAutoSpecMsgSentCounters();
}

// Spectators are filtered out first, since forcing them to spectate would change nothing.
void TBattleForm::mnuRankLimitAutoSpecClick()
{
    for (const ClientPtr& player :
         HostedUsers([](const TClient& client) { return client.IsPlayer() && IsBelowRankLimit(client); }))
    {
        SayAction("*** Rank limit auto-spec : " + player->Name + " ***");
        MainForm->TryToSendCommand("FORCESPECTATORMODE", player->Name);
    }
    AutoKickByRank = false;
    AutoSpecByRank = true;
    MainForm->ResetAutoKickMsgSentCounters();
}

void TBattleForm::mnuAutoStartRectsClick()
{
    AutoStartRectsForm->RecreatePreview();
    AutoStartRectsForm->ApplyCurrentConfiguration();
}

void TBattleForm::mnuAutoStartRectsOptionsClick()
{
    AutoStartRectsForm->ShowModal();
}

void TBattleForm::MyTeamNoButtonClick()
{
    ChooseOwnNumber(*MyTeamNoButton, GetMyTeamNo(), &TBattleForm::SetMyTeamNo);
}

void TBattleForm::MyAllyNoButtonClick()
{
    ChooseOwnNumber(*MyAllyNoButton, GetMyAllyNo(), &TBattleForm::SetMyAllyNo);
}

// Unlike ChooseOwnNumber, this makes no comparison with the current value: picking the same side
// again goes through ChangeSide too.
void TBattleForm::MySideButtonClick()
{
    if (const int side = ChooseSideDialog(*MySideButton, GetMySide()); side >= 0)
        ChangeSide(side, true);
}

void TBattleForm::ReadyButtonClick()
{
    // Kept in order to notice below that the battle has ended or been replaced while a message or
    // the preferences were open.
    const BattlePtr battle = CurrentBattle;
    if (BattleLadderIndex >= 0 && CurrentPreferences.LadderPassword.empty() && !SpectateCheckBox->GetValue())
    {
        MessageDlgAndWait(
            "You must enter your ladder password or register a ladder account in the Options/Account first !",
            MessageKind::Warning);
        PreferencesForm->ShowPage(TPreferencesForm::AccountPage);
        // Read again after the account page was shown: the click goes on if a password has been
        // entered there.
        if (CurrentPreferences.LadderPassword.empty())
            return;
    }
    // Must come before battle->Map is read, as the pointer is null outside a battle.
    if (!battle || battle != CurrentBattle)
        return;
    // Only getting ready needs the map; going back to unready works without it.
    if (!AmIReady() && !MapList.Contains(battle->Map))
    {
        MessageDlg("Please download the map before readying up. You can do this by clicking on the minimap area or the "
                   "\"more maps\" label, which will open integrated map downloader",
                   MessageKind::Warning);
        return;
    }
    SetMyReadyStatus(!AmIReady());
}
