// What changes in the battle that the player is in.

#include "moxwell/lobby/remote_commands.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"

#include <wx/menu.h>

#include <cmath>

namespace
{
/// The numbers of the failure messages.
enum Check
{
    bot_malformed = 10,
    bot_outside_battle = 11,
    bot_of_other_battle = 12,
};

constexpr int change_marks_ms = 3000;
/// How often the host explains to one user why he is made a spectator.
constexpr int most_auto_spec_messages = 2;

// The test comes before the dereference, because `CurrentBattle` is empty outside battles. Callers
// count on `Require` not returning when its condition fails.
TBattle& OwnBattle(int check = Ambiguous::unnumbered)
{
    Require(TBattleForm::IsBattleActive(), check);
    return *CurrentBattle;
}

void ShowChangedBots()
{
    MainForm->RefreshBattleList();
    BattleForm->ResortClientsListBoxSoon();
    BattleForm->UpdateStartButton();
}

// Sends a command only for a number that differs. If a user goes from ally 0, team 2 to ally 1,
// team 2, a single FORCEALLYNO with 0 goes out.
void ForceNumbersBack(TClient& client, const BattleMember& before)
{
    if (client.GetAllyNo() != before.GetAllyNo())
        MainForm->TryToSendCommand("FORCEALLYNO", wxString::Format("%s %d", client.Name, before.GetAllyNo()));
    if (client.GetTeamNo() != before.GetTeamNo())
        MainForm->TryToSendCommand("FORCETEAMNO", wxString::Format("%s %d", client.Name, before.GetTeamNo()));
    // Put back at once, without waiting for the server, so that the room doesn't show the refused
    // numbers in the meantime.
    client.SetAllyNo(before.GetAllyNo());
    client.SetTeamNo(before.GetTeamNo());
}

/// Null when he may play.
const char* ReasonToSpectate(const TClient& client, const TBattle& battle)
{
    // The first reason that applies is the one announced.
    if (AutoSpecByRank && client.GetRank() < battle.RankLimit)
        return "Rank limit";
    if (client.GroupHas(&TClientGroup::AutoSpec))
        return "Group";
    // A rating of 0 means no account. While it is still -1, not yet known, the user may play.
    if (battle.IsLadderBattle() && client.LadderRating == 0)
        return "No ladder account";
    return nullptr;
}

void AnswerChangedMode(TClient& client, TBattle& battle)
{
    // Only a user who now plays is tested. One who has turned spectator just changes the count
    // below.
    if (const char* reason = client.IsPlayer() ? ReasonToSpectate(client, battle) : nullptr)
    {
        if (client.AutoSpecMsgSent < most_auto_spec_messages)
        {
            MainForm->TryToSendCommand("SAYBATTLEEX",
                                       wxString::Format("*** %s auto-spec : %s ***", reason, client.Name));
            ++client.AutoSpecMsgSent;
        }
        // Sent each time, also after the explanations have run out.
        MainForm->TryToSendCommand("FORCESPECTATORMODE", client.Name);
    }
    // A user who was just forced still counts as a player, since the command doesn't touch his
    // record. His next status with a changed mode leads here again and corrects the number.
    battle.SpectatorCount = battle.CountSpectators();
    BattleForm->SendBattleInfoToServer();
}

/// With "/" between its parts, whichever separator it came with.
wxString TagPath(wxString key)
{
    key.Replace("\\", "/");
    return JoinStringList(SplitAtChar(key, '/'), "/");
}

void ApplyTag(const wxString& tag)
{
    // Split at the first "=", so a value may contain more of them: "a/b=c=d" gives the key "a/b"
    // and the value "c=d". Without any "=", the whole tag is the key and the value is empty.
    const wxString key = TagPath(tag.BeforeFirst('='));
    if (key.empty())
        return;
    BattleForm->ApplyScriptTag(key, tag.AfterFirst('='));

    // The game end and the resources mark no tab, whatever prefix their keys have.
    const bool is_fixed_option =
        key.IsSameAs(GameEndTag, false) || std::ranges::any_of(AllResources, [&](Resource resource)
                                                               { return key.IsSameAs(ResourceTag(resource), false); });
    // Two slashes mean a key of exactly three parts, such as "a/b/c". Deeper or shorter keys are
    // applied but mark nothing, and so is each key while hosting.
    if (!TBattleForm::IsHosting() && !is_fixed_option && key.Freq('/') == 2)
    {
        if (key.Upper().StartsWith(ModOptionPrefix))
            BattleForm->MarkOptionsTab(*BattleForm->ModTab);
        else if (key.Upper().StartsWith(MapOptionPrefix))
            BattleForm->MarkOptionsTab(*BattleForm->MapTab);
    }
    BattleForm->QuickLookChangedTmr.StartOnce(change_marks_ms);
    BattleForm->RefreshQuickLookText();
}

void RequireReplayBattle()
{
    Require(OwnBattle().BattleType == ReplayBattle);
}
} // namespace

void Remote::OnAddBot(const Line& line)
{
    // Word 0 is the command itself, so the last part begins at word 6. It is read as a sentence
    // and may contain spaces.
    Require(line.Count() > 6, bot_malformed);
    const int battle_id = line.Integer(1, bot_malformed);
    const auto bot = std::make_shared<TBot>(line.Word(2), line.Word(3), line.Sentence(6));
    bot->BattleStatus = line.Integer(4, bot_malformed);
    bot->TeamColor = line.Integer(5, bot_malformed);
    // Asked for only after the words have been read, so a malformed line is reported as such even
    // outside a battle.
    TBattle& battle = OwnBattle(bot_outside_battle);
    Require(battle_id == battle.Id, bot_of_other_battle);

    // Bots are found by name, so a second one of the same name could not be told apart in later
    // lines. The battle is left, because the list here no longer agrees with the server's.
    if (battle.GetBot(bot->Name))
    {
        ReportAmbiguous(bot_malformed);
        MainForm->AddMainLog("Disconnecting from battle due to inconsistent data error", Colors.Error);
        return MainForm->TryToSendCommand("LEAVEBATTLE");
    }
    battle.Bots.push_back(bot);
    ShowChangedBots();
}

void Remote::OnRemoveBot(const Line& line)
{
    Require(line.Count() == 3 && line.Integer(1) == OwnBattle().Id);
    std::erase(OwnBattle().Bots, Required(OwnBattle().GetBot(line.Word(2))));
    ShowChangedBots();
}

void Remote::OnUpdateBot(const Line& line)
{
    Require(line.Count() == 5);
    // Both numbers are read before the battle is compared, so a malformed line fails whichever
    // battle it names.
    const int status = line.Integer(3);
    const int color = line.Integer(4);
    // Unlike in `OnAddBot` and `OnRemoveBot`, a line for another battle is passed over without a
    // report.
    if (line.Integer(1) != OwnBattle().Id)
        return;
    const BotPtr bot = Required(OwnBattle().GetBot(line.Word(2)));
    // False for the server's repetition of the player's own change. The bot then keeps its values,
    // which may be newer than the line. The compared text starts at the bot's name, without the
    // battle's id.
    if (OwnChanges.TakeNews("UPDATEBOT", line.Sentence(2)))
    {
        bot->BattleStatus = status;
        bot->TeamColor = color;
    }
    BattleForm->ResortClientsListBoxSoon();
}

void Remote::OnAddStartRect(const Line& line)
{
    // Only for a guest.
    Require(line.Count() == 6 && BattleState == RoomState::Joined);
    const int slot = line.Integer(1);
    // A slot that already has a rectangle is a failure; the old one must be removed first.
    Require(slot >= 0 && slot < MaxTeams && !HasStartRect(slot));
    // The server's coordinates are twice as fine: 100 becomes 50. Halves go to the even neighbour
    // in the usual rounding mode, so 5 gives 2 and 7 gives 4.
    const auto edge = [&](int word) { return static_cast<int>(std::lrint(line.Integer(word) / 2.0)); };
    BattleForm->AddStartRect(slot, {edge(2), edge(3), edge(4), edge(5)});
}

void Remote::OnRemoveStartRect(const Line& line)
{
    Require(line.Count() == 2 && BattleState == RoomState::Joined && HasStartRect(line.Integer(1)));
    BattleForm->RemoveStartRect(line.Integer(1));
}

void Remote::OnClientBattleStatus(const Line& line)
{
    Require(line.Count() == 4 && TBattleForm::IsBattleActive());
    // A pointer of its own keeps the battle alive to the end, even if a call below lets go of
    // `CurrentBattle`.
    const BattlePtr battle = CurrentBattle;
    const ClientPtr client = Required(AllClients.Find(line.Word(1)));
    const int status = line.Integer(2);
    const int color = line.Integer(3);

    // Copies just the part that users share with bots: the battle status and the colour. It must
    // be taken before the new values are stored.
    const BattleMember before = *client;
    const int mode_before = client->GetMode();
    // `EnterBattle` clears the flag, so this is true once for each stay in a battle.
    const bool is_first = !std::exchange(client->HasBattleStatus, true);
    client->SetBattleStatus(status);
    client->TeamColor = color;
    // With the numbers that the server has said, which a host may put back.
    if (client->Name == MainForm->MyUsername)
        BattleForm->FollowMyBattleStatus(*client, before);
    // A first status is let through, since the numbers before it are only the zeros of a cleared
    // record.
    if (TBattleForm::IsHosting() && BattleForm->mnuBlockTeams->IsChecked() && !is_first)
        ForceNumbersBack(*client, before);

    BattleForm->ResortClientsListBoxSoon();
    // Does nothing unless the mode is another, so changes of side or colour send no commands. A
    // newcomer's cleared record counts as a spectator, so a first status as player is a change and
    // is tested.
    if (TBattleForm::IsHosting() && battle->GetClient(client->Name) && client->GetMode() != mode_before)
        AnswerChangedMode(*client, *battle);
    BattleForm->UpdateStartButton();
    BattleForm->RefreshTeamNbr();
}

void Remote::OnUpdateBattleDetails(const Line& line)
{
    constexpr int start_position_word = 4;
    constexpr int game_end_word = 5;
    Require(line.Count() == 9 && TBattleForm::IsBattleActive());
    // The whole line is tested before a value is applied, so a bad last word can't leave half of
    // the details changed.
    for (int word = 1; word < line.Count(); ++word)
    {
        const int value = line.Integer(word);
        const bool is_choice = word == start_position_word || word == game_end_word;
        Require(!is_choice || (value >= 0 && value <= 2));
    }

    // The words from 1 on follow the order of `AllResources`; another order there would swap the
    // values.
    for (int word = 1; const Resource resource : AllResources)
        BattleForm->ApplyResourceValue(resource, std::to_string(line.Integer(word++)));
    BattleForm->StartPosRadioGroup->SetSelection(line.Integer(start_position_word));
    // The test above admits 0 to 2, but the group may have fewer choices. Its selection then stays
    // as it is.
    if (const unsigned game_end = line.Integer(game_end_word); game_end < BattleForm->GameEndRadioGroup->GetCount())
        BattleForm->GameEndRadioGroup->SetSelection(game_end);
    BattleForm->RefreshQuickLookText();
}

void Remote::OnSetScriptTags(const Line& line)
{
    const std::vector<wxString> tags = SplitAtChar(line.Sentence(1), '\t');
    Require(!tags.empty());
    try
    {
        // A tag that throws ends the loop. Those before it remain applied.
        for (const wxString& tag : tags)
            ApplyTag(tag);
    }
    catch (const std::invalid_argument& error)
    {
        ReportAmbiguous();
        // Its box says all that there is to say, also about the tags that come before the server knows.
        if (!TBattleForm::IsBattleActive())
            return;
        BattleForm->DisconnectButtonClick();
        MessageDlg(wxString::FromUTF8(error.what()), MessageKind::Error);
    }
}

void Remote::OnRemoveScriptTags(const Line& line)
{
    Require(line.Count() > 1);
    // The first key that can't be removed ends the work, with the earlier ones already gone.
    for (int word = 1; word < line.Count(); ++word)
        Require(BattleForm->RemoveScriptTag(line.Word(word)));
}

void Remote::OnDisableUnits(const Line& line)
{
    Require(line.Count() >= 2 && TBattleForm::IsBattleActive());
    DisabledUnits.clear();
    for (int word = 1; word < line.Count(); ++word)
        DisabledUnits.push_back(line.Word(word));
    BattleForm->PopulateDisabledUnitsVDT();
}

void Remote::OnEnableUnits(const Line& line)
{
    Require(line.Count() >= 2 && TBattleForm::IsBattleActive());
    for (int word = 1; word < line.Count(); ++word)
        if (const int index = DisabledUnits.Index(line.Word(word), false); index != wxNOT_FOUND)
            DisabledUnits.RemoveAt(index);
    BattleForm->PopulateDisabledUnitsVDT();
}

void Remote::OnEnableAllUnits(const Line& line)
{
    Require(line.Count() == 1 && TBattleForm::IsBattleActive());
    DisabledUnits.clear();
    BattleForm->PopulateDisabledUnitsVDT();
}

void Remote::OnForceQuitBattle(const Line& line)
{
    Require(line.Count() == 1 && TBattleForm::IsBattleActive());
    BattleForm->AddTextToChat("You were kicked from battle!", Colors.Info);
    BattleForm->ResetBattleScreen();
}

void Remote::OnSaidBattle(const Line& line)
{
    Require(line.Count() > 2);
    const wxString& name = line.Word(1);
    const ClientPtr sender = AllClients.Find(name);
    // The last argument is the length of the name with its brackets: 5 for "<Bob>".
    BattleForm->AddTextToChat("<" + name + "> " + line.Sentence(2), sender ? sender->GetChatTextColor() : Colors.Normal,
                              name.length() + 2);
}

void Remote::OnSaidBattleEx(const Line& line)
{
    Require(line.Count() > 2);
    const wxString& name = line.Word(1);
    const wxString text = line.Sentence(2);
    // The flag is cleared last, only when all else holds. A second report therefore fetches
    // nothing until another game has been launched.
    if (text == "has successfully reported the game." && CurrentBattle && CurrentBattle->IsLadderBattle() &&
        std::exchange(CurrentBattle->GameLaunched, false))
        BattleForm->RefreshLadderRanks();
    BattleForm->AddTextToChat("* " + name + " " + text, Colors.SayEx, name.length() + 2);
}

void Remote::OnScriptStart(const Line& line)
{
    RequireReplayBattle();
    Require(line.Count() == 1);
    // The script is gathered line by line between start and end. `HostReplayScript` changes only
    // at the end, so a transfer that breaks off leaves the previous one in place.
    ReceivedReplayScript.clear();
}

void Remote::OnScript(const Line& line)
{
    RequireReplayBattle();
    ReceivedReplayScript.push_back(line.Sentence(1));
}

void Remote::OnScriptEnd(const Line& line)
{
    RequireReplayBattle();
    Require(line.Count() == 1);
    HostReplayScript = ReceivedReplayScript;
    BattleForm->ApplyScriptFile(HostReplayScript);
    BattleForm->ResortClientsListBox();
    BattleForm->RefreshQuickLookText();
}
