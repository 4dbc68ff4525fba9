/*
 * Drives the dialog that hosts a battle, and the tools of the battle room, by pressing buttons and
 * menu items and comparing the lines that reach a test server with the expected ones. The forms,
 * CurrentBattle, CurrentPreferences and the map and ladder lists are globals, so the order of
 * steps matters: log in, open a battle, let users join, then act. Replies to the tested commands
 * are fed in by hand with Receive or server->Send. Modal windows are handled by Answers or
 * MessageBoxes objects, which have to exist before the press that opens the window.
 */
#include "moxwell/moxwell_test.h"

#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/auto_start_rects_form.h"
#include "moxwell/battle/auto_teams_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/ladder.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/replay.h"
#include "moxwell/logon/agreement_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/message_boxes.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/wait_for_ack_form.h"

#include <wx/bmpcbox.h>
#include <wx/timer.h>

namespace
{
using Lines = std::vector<std::string>;

// A row holds either a bot or a user, so Client is read only when Bot is null. Row numbers follow
// the current sort: the same number can mean somebody else after a click on a header.
wxString NameInRow(int row)
{
    const TBattleForm::Member member = BattleForm->GetNodeClient(row);
    return member.Bot ? member.Bot->Name : member.Client->Name;
}

// Puts the focus on the row with that name and then prepares the menu, whose items act on the
// focused row. A name that no row has leaves the focus where it was, so callers must use one from
// the battle.
void OpenMenuOf(const wxString& name)
{
    const int members = CurrentBattle->Clients.size() + CurrentBattle->Bots.size();
    // The rows may lag behind CurrentBattle after a line from the server. Searching before both
    // counts agree could miss a user who has just joined.
    EXPECT_TRUE(WaitUntil([=] { return BattleForm->VDTBattleClients->GetRowCount() == members; }));
    for (int row = 0; row < BattleForm->VDTBattleClients->GetRowCount(); ++row)
        if (NameInRow(row) == name)
            BattleForm->VDTBattleClients->SetFocusedRow(row);
    PrepareMenu(BattleForm->PlayerControlPopupMenu);
}

// Hosting through SentByHosting ends without a battle, because the wait is cancelled. Tests that
// need the battle to open press the button themselves and supply their own Answers.
class HostDialogTest : public MoxwellTest
{
protected:
    /// Presses "Host", and gives up waiting for the server.
    std::string SentByHosting(const std::function<void()>& press = [] { HostBattleForm->HostButtonClick(); })
    {
        // wxID_CANCEL ends the wait for the server; wxID_NONE leaves another window to itself. The
        // guard must exist before SentBy runs the press, as the window opens during it.
        const Answers give_up([](wxDialog& dialog) { return &dialog == WaitForAckForm ? wxID_CANCEL : wxID_NONE; });
        const Lines lines = SentBy(press);
        // An empty string stands for "nothing was sent", which is what the refusal tests compare
        // with. Otherwise the last line counts, so a command that goes out before OPENBATTLE
        // doesn't disturb the comparison.
        return lines.empty() ? "" : lines.back();
    }

    // Builds the middle of an OPENBATTLE line: mod hash, lowest rank, map hash and map name. The
    // numbers are parted by spaces, but the name ends with a tab, since the title and the mod
    // after it may contain spaces themselves.
    static std::string Hashes(int rank, const wxString& map = "Twin_Rivers.smf")
    {
        return wxString::Format("%d %d %d %s\t", GetModHash("Iron Dawn 1.2"), rank, GetMapHash(MapList.IndexOf(map)),
                                map)
            .utf8_string();
    }
};

using GuestToolsTest = MoxwellTest;

/// Bob hosts a battle for rank 2 and above, with the player ann, the spectator cid, and a bot of ann's.
class HostToolsTest : public MoxwellTest
{
protected:
    HostToolsTest()
    {
        // The rank sits above the two lowest bits of the status: 12 is 3 << 2, so cid has rank 3
        // and passes the limit of 2. No such line comes for ann, whom the automatic kick later
        // finds below it.
        LogIn({"ADDUSER ann DE 2400", "ADDUSER cid SE 0", "CLIENTSTATUS cid 12"});
        BattleForm->ChangeCurrentMod("Iron Dawn 1.2");
        // HostBattle(1) refers to the id that this line introduces, so the line comes first and
        // the users join afterwards.
        Receive({"BATTLEOPENED 1 0 0 bob 127.0.0.1 8452 8 0 2 0 Twin_Rivers.smf\ttitle\tIron Dawn 1.2"});
        BattleForm->HostBattle(1);
        // A battle status packs several numbers: 2 is ready, the id starts at bit 2, the ally
        // number at bit 6, and 1024 marks a player. So bob's 1026 is a ready player with id 0,
        // ann's 1044 is 1024 + (5 << 2), an unready player with id 5, and the bot's 1052 has id 7.
        // With 0, cid is a spectator.
        Receive({"JOINEDBATTLE 1 ann", "JOINEDBATTLE 1 cid", "CLIENTBATTLESTATUS bob 1026 0",
                 "CLIENTBATTLESTATUS ann 1044 0", "CLIENTBATTLESTATUS cid 0 0", "ADDBOT 1 Bot ann 1052 255 drowse.so"});
    }

    Lines SentByPressing(const wxString& name)
    {
        return SentBy([&] { Press("BattleForm." + name); });
    }

    // Sends the event of the item without popping the menu up. Positions count from 0, so position
    // 3 of mnuSetId is id 3.
    Lines SentByPicking(const wxString& submenu, int position)
    {
        wxMenu& menu = Find<wxMenu>("BattleForm." + submenu);
        return SentBy([&] { menu.SendEvent(menu.FindItemByPosition(position)->GetId()); });
    }
};
} // namespace

TEST_F(HostDialogTest, ChecksItsFieldsBeforeItSends)
{
    // The map in use, Twin_Rivers.smf, isn't among the valid ones, which makes this mod a case for
    // refusal below.
    content.Write("mods/picky/item.lua",
                  "return { name = 'Picky', sides = { 'A' }, validmaps = { 'A.smf', 'B.smf' } }");
    LogIn();
    MessageBoxes boxes;
    THostBattleForm& dialog = *HostBattleForm;
    dialog.Show();
    // Simulated keys go to whatever window has the focus, so the test makes sure that the title
    // has it before it relies on typing.
    EXPECT_TRUE(WaitForKeyboard(*dialog.TitleEdit));
    dialog.ModsComboBox->SetStringSelection("Iron Dawn 1.2");
    // Fields left blank are still sent as something: "*" for the password and "(none)" for the
    // title. Otherwise the fields after them would shift in the line.
    EXPECT_EQ(SentByHosting(), "OPENBATTLE 0 0 * 8452 4 " + Hashes(0) + "(none)\tIron Dawn 1.2");
    EXPECT_TRUE(dialog.IsShown());
    // Doesn't click or set the focus first: after a wait that was given up, the keyboard must be
    // back in the title. The pause lets the simulated keys arrive before SentBy collects its
    // lines.
    const auto write_on = []
    {
        wxUIActionSimulator().Text("game");
        wxUIActionSimulator().Char(WXK_RETURN);
        LetEventsRun(500);
    };
    EXPECT_EQ(SentByHosting(write_on), "OPENBATTLE 0 0 * 8452 4 " + Hashes(0) + "game\tIron Dawn 1.2");

    const wxString bad_port = "Port number must be a whole number within a proper range (1024..65535)";
    const wxString bad_password = "Invalid password! Must contain letters and numbers only!";
    // Both ports lie just outside the range, at 1024 - 1 and 65535 + 1. The last row isn't an
    // error but a question, which counts as a refusal until it is answered with Yes.
    const struct
    {
        wxString port, password, mod;
        int rank;
        wxString box;
    } refused[] = {
        {"1023", "", "Iron Dawn 1.2", 0, bad_port},
        {"65536", "", "Iron Dawn 1.2", 0, bad_port},
        {"84x52", "", "Iron Dawn 1.2", 0, bad_port},
        {"8452", "a b", "Iron Dawn 1.2", 0, bad_password},
        {"8452", L"gr\u00FCn", "Iron Dawn 1.2", 0, bad_password},
        {"8452", "", "Picky", 0, "Cannot proceed: this mod requires one of the following map :\r\nA.smf ; B.smf"},
        {"8452", "", "Iron Dawn 1.2", 6,
         "Your rank (Newbie) is lower than the battle rank limit (Veteran). Do you wish to continue anyway?"}};
    for (const auto& [port, password, mod, rank, box] : refused)
    {
        dialog.PortEdit->SetValue(port);
        dialog.PasswordEdit->SetValue(password);
        dialog.ModsComboBox->SetStringSelection(mod);
        dialog.RankComboBox->SetSelection(rank);
        // Both ways must send nothing, yet Take() has to find a single box after the two tries:
        // hosting by script is refused silently.
        for (const bool by_script : {false, true})
        {
            ScriptHosting = by_script;
            EXPECT_EQ(SentByHosting(), "") << box;
        }
        ScriptHosting = false;
        EXPECT_EQ(boxes.Take(), Texts{box});
    }

    // Yes to the question about the rank lets rank 6 through. The other values are tidied on their
    // way: the spaces around 9000 go, and the tab in the title becomes a space, since a tab would
    // end the field early.
    boxes.answer = wxID_YES;
    dialog.PortEdit->SetValue(" 9000 ");
    dialog.PasswordEdit->SetValue("Sesame1");
    dialog.TitleEdit->SetValue("come\tin");
    SetItemIndex(dialog.NATRadioGroup, FixedSourcePorts);
    EXPECT_EQ(SentByHosting(), "OPENBATTLE 0 2 Sesame1 9000 4 " + Hashes(6) + "come in\tIron Dawn 1.2");
}

// The server's terms open a second window over the one that waits. The battle is opened
// underneath, and once the terms are accepted the battle room must show and the host dialog must
// be gone.
TEST_F(HostDialogTest, EntersItsBattleAlsoWhenTheServersTermsComeFirst)
{
    LogIn();
    HostBattleForm->Show();
    HostBattleForm->ModsComboBox->SetStringSelection("Iron Dawn 1.2");
    // Returns wxID_NONE even for WaitForAckForm, so the lines from the server have to end the
    // wait, not the guard. The terms are sent before the battle, in the order that the test is
    // about.
    const Answers answer_of_server(
        [this](wxDialog& dialog)
        {
            if (&dialog == WaitForAckForm)
                for (const char* line :
                     {"AGREEMENT Be nice.", "AGREEMENTEND",
                      "BATTLEOPENED 5 0 0 bob 127.0.0.1 8452 4 0 0 0 Twin_Rivers.smf\ttitle\tIron Dawn 1.2",
                      "OPENBATTLE 5"})
                    server->Send(line);
            return wxID_NONE;
        });
    // Press doesn't come back while windows are open, so the clicks of the player come from a
    // timer, which still fires in their event loops.
    wxTimer player;
    player.Bind(wxEVT_TIMER,
                [](wxTimerEvent&)
                {
                    // Waits for both conditions. Accepting before the battle is hosted would test
                    // the easy order, in which the terms are already gone when OPENBATTLE arrives.
                    if (!AgreementForm->IsShown() || !TBattleForm::IsHosting())
                        return;
                    Press("AgreementForm.RadioButton1");
                    Press("AgreementForm.Button1");
                });
    player.Start(100);
    Press("HostBattleForm.HostButton");
    EXPECT_TRUE(BattleForm->IsShown());
    EXPECT_FALSE(HostBattleForm->IsShown());
}

// Cancelling must also put away the battle room left on screen, and hand the keyboard to the input
// line of the active tab without another click.
TEST_F(HostDialogTest, WhoCancelsItGoesOnWritingInTheLobby)
{
    LogIn();
    BattleForm->Present(); // left from an earlier battle
    const Answers cancel([](wxDialog& dialog) { return &dialog == HostBattleForm ? wxID_CANCEL : wxID_NONE; });
    Press("MainForm.menuHostBattle");
    EXPECT_FALSE(BattleForm->IsShown());
    EXPECT_TRUE(WaitForKeyboard(*MainForm->ActiveTab().InputEdit));
}

// The first attempt is given up, but its answer still arrives during the second. The client has to
// skip battle 5 and enter battle 6, and it tells them apart by a PING whose PONG marks the end of
// the old answers.
TEST_F(HostDialogTest, ALateAnswerDoesNotOpenTheBattleThatWasGivenUp)
{
    LogIn();
    HostBattleForm->ModsComboBox->SetStringSelection("Iron Dawn 1.2");
    const auto opened = [](int id)
    {
        return wxString::Format("BATTLEOPENED %d 0 0 bob 127.0.0.1 8452 4 0 0 0 Twin_Rivers.smf\ttitle\tIron Dawn 1.2\n"
                                "OPENBATTLE %d\n",
                                id, id)
            .utf8_string();
    };
    // Counts the PINGs that the server got before the given line. A server that gives no numbers
    // back answers in order, so this is how many PONGs must precede the one that counts.
    const auto count_pings_before = [this](const std::string& line)
    {
        const std::vector<std::string> lines = server->Lines();
        return std::count_if(lines.begin(), std::ranges::find(lines, line),
                             [](const std::string& one) { return one.ends_with("PING"); });
    };
    // Kept across both rounds, because server->Lines() still holds the PINGs of the first round,
    // which mustn't be answered again.
    std::ptrdiff_t answered = 0;
    for (const bool gives_numbers_back : {true, false})
    {
        HostBattleForm->Show();
        SentByHosting();
        // Adds a PING that isn't the mark. A client that took its PONG for the mark would stop
        // skipping too early and enter battle 5.
        MainForm->TryToSendCommand("PING");
        const Answers slow_server(
            [&](wxDialog& dialog)
            {
                if (&dialog == WaitForAckForm)
                {
                    const std::string ping = server->WaitForLine("#").value_or("");
                    // Keeps the number with its trailing space: "#7 PING" gives "#7 ", so that the
                    // answer becomes "#7 PONG". In the second round the prefix is empty, and the
                    // client has to count.
                    const std::string number = gives_numbers_back ? ping.substr(0, ping.find(' ') + 1) : "";
                    EXPECT_TRUE(server->HasGot("LEAVEBATTLE"));
                    // Settles the earlier PINGs first. With one of them open, one plain PONG goes
                    // out here, and the increment below counts the marked PONG as the second.
                    for (const auto earlier = count_pings_before(ping); answered < earlier; ++answered)
                        server->Send("PONG");
                    ++answered;
                    // The order is the point: battle 5 opens and closes before the mark, battle 6
                    // opens after it.
                    server->SendBytes(opened(5) + "BATTLECLOSED 5\n" + number + "PONG\n" + opened(6));
                }
                return wxID_NONE;
            });
        Press("HostBattleForm.HostButton");
        ASSERT_TRUE(TBattleForm::IsHosting()) << gives_numbers_back;
        EXPECT_EQ(CurrentBattle->Id, 6);
        // Leaves and closes battle 6, so that the second round starts without a battle and can use
        // the same ids.
        BattleForm->DisconnectButtonClick();
        Receive({"BATTLECLOSED 6"});
    }
}

TEST_F(HostDialogTest, HostsLaddersAndReplays)
{
    LogIn();
    MessageBoxes boxes;
    THostBattleForm& dialog = *HostBattleForm;
    // The list and the test share one ladder object, so the changes made to it below reach the
    // dialog when it reads the ladder again.
    const auto ladder = LadderList.emplace_back(std::make_shared<TLadder>(7, "Duel"));
    ladder->Mod = "Nothing";
    ladder->MinPlayersPerAllyTeam = ladder->MaxPlayersPerAllyTeam = 3;
    ladder->MetalMin = 2000;
    ladder->MetalMax = 3000;
    ladder->EnergyMin = TLadder::AnyAmount;
    ladder->UnitsMin = ladder->UnitsMax = 300;
    dialog.LadderComboBox->SetSelection(dialog.LadderComboBox->Append("Duel"));
    dialog.AutoSendDescCheckbox->SetValue(true);
    RequestedHostMode = HostMode::Ladder;
    dialog.Show();
    // No installed mod matches "Nothing", so hosting stops at the first of the two boxes checked
    // below.
    EXPECT_EQ(SentByHosting(), "");
    dialog.PlayersTracker->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*dialog.PlayersTracker));
    // "Dawn" is part of "Iron Dawn 1.2", which is enough to pick that mod. The size is fixed at 3
    // per team, so the same change disables the tracker that has the focus.
    ladder->Mod = "Dawn";
    dialog.LadderComboBoxChange();
    EXPECT_FALSE(dialog.PlayersTracker->IsEnabled());
    // The dialog still gets the keys.
    wxUIActionSimulator().Char(WXK_ESCAPE);
    EXPECT_TRUE(WaitUntil([&] { return !dialog.IsShown(); }));
    EXPECT_EQ(dialog.PlayersTracker->GetValue(), 4) << "the ladder's number isn't the player's choice";
    EXPECT_TRUE(dialog.AutoSendDescCheckbox->GetValue());
    // The mode is requested anew before the dialog is shown again. This time the mod is found, and
    // the missing ladder password is what stops it.
    RequestedHostMode = HostMode::Ladder;
    dialog.Show();
    EXPECT_EQ(SentByHosting(), "");
    EXPECT_EQ(boxes.Take(), (Texts{"You must select a mod fist !",
                                   "You must enter your ladder password in the Options/Account first !"}));
    CurrentPreferences.LadderPassword = "secret";
    // The 6 is two teams of 3, as the ladder demands, although the player's own choice of 4 is
    // kept for later.
    EXPECT_EQ(SentByHosting(), "OPENBATTLE 0 0 fenmorquib5 8452 6 " + Hashes(0) + "(ladder 7) Duel\tIron Dawn 1.2");
    EXPECT_EQ(BattleForm->MetalTracker->GetMin(), 2000);
    // The ladder leaves energy open, so the usual 1000 stands, while equal limits for units leave
    // 300 as the sole value.
    EXPECT_EQ(BattleForm->EnergyTracker->GetValue(), 1000);
    EXPECT_EQ(BattleForm->UnitsTracker->GetValue(), 300);
    ladder->MinPlayersPerAllyTeam = ladder->MaxPlayersPerAllyTeam = TLadder::AnyAmount;
    dialog.LadderComboBoxChange();
    EXPECT_TRUE(dialog.PlayersTracker->IsEnabled());
    EXPECT_EQ(dialog.PlayersTracker->GetMax(), 16);

    // The recording names its mod by archive, iron_dawn.zip, and the dialog must turn that into
    // "Iron Dawn 1.2" before it can send it.
    const auto replay = std::make_shared<TReplay>();
    replay->ScriptBytes = "[GAME]\n{\nIsHost=1;\n}";
    replay->ModName = "iron_dawn.zip";
    ScriptReplayHosting = true;
    for (const char* map : {"Missing.smf", "Salt_Flats.smf"})
    {
        replay->MapName = map;
        dialog.HostedReplay = replay;
        dialog.HostReplay1Click();
        // Without the map nothing is sent. With it the first number is 1, a replay, and neither
        // the password nor the 6 players of the ladder before may remain.
        EXPECT_EQ(SentByHosting(),
                  MapList.Contains(map) ? "OPENBATTLE 1 0 * 8452 4 " + Hashes(0, map) + "(none)\tIron Dawn 1.2" : "");
    }
    EXPECT_EQ(wxJoin(HostReplayScript, '|'), "[GAME]|{|\tIsHost=1;|}");
}

TEST_F(HostToolsTest, MenuOfAPlayerSendsOneLineForEachChange)
{
    OpenMenuOf("ann");
    EXPECT_FALSE(IsVisible(ItemOf(&Find<wxMenu>("BattleForm.mnuSetBotSide"))));
    EXPECT_EQ(SentByPicking("mnuSetId", 3), Lines{"FORCETEAMNO ann 3"});
    // The server hasn't confirmed the new id, so the client still holds the old one.
    EXPECT_EQ(CurrentBattle->GetClient("ann")->GetTeamNo(), 5);
    // With this item on, the client takes over the forced ally number at once, as the check after
    // the next command shows.
    Press("BattleForm.mnuBlockTeams");
    EXPECT_EQ(SentByPicking("mnuSetTeam", 15), Lines{"FORCEALLYNO ann 15"});
    EXPECT_EQ(CurrentBattle->GetClient("ann")->GetAllyNo(), 15);
    EXPECT_EQ(SentByPicking("mnuSetColor", 19), Lines{"FORCETEAMCOLOR ann 255"});
    EXPECT_EQ(SentByPressing("mnuForceSpectator"), Lines{"FORCESPECTATORMODE ann"});
    EXPECT_EQ(SentByPressing("mnuBanPlayer"), (Lines{"SAYBATTLEEX added ann to ban list", "KICKFROMBATTLE ann"}));
    // She is on the ban list already and, as no LEFTBATTLE has come, still in the battle. A second
    // press must neither announce nor kick again.
    EXPECT_EQ(SentByPressing("mnuBanPlayer"), Lines{});

    OpenMenuOf("Bot");
    // 1044 is 1024 + (5 << 2), a player with id 5. That is ann's id, and her colour is still 0
    // because the 255 sent above hasn't been confirmed.
    EXPECT_EQ(SentByPicking("mnuSetId", 5), Lines{"UPDATEBOT Bot 1044 0"}) << "it takes the colour of ann";
    // The side starts at bit 24: (1 << 24) + 1044 is 16778260.
    EXPECT_EQ(SentByPicking("mnuSetBotSide", 1), Lines{"UPDATEBOT Bot 16778260 0"});
    Receive({"UPDATEBOT 1 Bot 1044 0"});
    // The number is made of side 1, ally number 2 and id 5: (1 << 24) + 1024 + (2 << 6) + (5 << 2)
    // is 16778388.
    EXPECT_EQ(SentByPicking("mnuSetTeam", 2), Lines{"UPDATEBOT Bot 16778388 0"}) << "with the side that he has now";
    EXPECT_EQ(SentByPicking("mnuUnban", 0), Lines{"SAYBATTLEEX removed ann from ban list"});
    EXPECT_EQ(SentByPressing("mnuKickPlayer"), Lines{"REMOVEBOT Bot"});

    OpenMenuOf("cid");
    Receive({"LEFTBATTLE 1 cid"});
    EXPECT_EQ(SentByPressing("mnuKickPlayer"), Lines{}) << "he has left under the open menu";

    MessageBoxes boxes;
    AddBotForm->Show();
    AddBotForm->SetTeamNo(2);
    AddBotForm->SetAllyNo(1);
    AddBotForm->SetColorIndex(19);
    // The name is one field in a line parted by spaces, so "Bot 2" is refused like an empty name.
    // For "Bot_2" the status is 1024 + (1 << 6) + (2 << 2), which is 1096.
    for (const char* name : {"", "Bot 2", "Bot_2"})
    {
        AddBotForm->BotNameEdit->SetValue(name);
        EXPECT_EQ(SentBy([] { Press("AddBotForm.AddBotButton"); }),
                  name == std::string("Bot_2") ? Lines{"ADDBOT Bot_2 1096 255 drowse.so"} : Lines{});
    }
    EXPECT_EQ(boxes.Take(), Texts(2, "Bad name. Please choose another!"));
    EXPECT_FALSE(AddBotForm->IsShown());
}

TEST_F(HostToolsTest, AdminMenuActsOnPlayersOnly)
{
    TBattleForm& room = *BattleForm;
    // bob has the ready bit and cid is a spectator, so ann alone is rung.
    EXPECT_EQ(SentBy([&] { room.mnuRingAllNotReadyClick(); }), Lines{"RING ann"});
    EXPECT_EQ(SentBy([&] { room.mnuFixIdsClick(); }),
              (Lines{"SAYBATTLEEX is fixing ids ...", "FORCETEAMNO bob 0", "FORCETEAMNO ann 1"}));
    // Both players have colour 0, so a new colour for one of them is enough to tell them apart.
    EXPECT_EQ(SentBy([&] { room.mnuFixColorsClick(); }),
              (Lines{"SAYBATTLEEX is fixing colors ...", "FORCETEAMCOLOR bob 16448110"}));
    EXPECT_EQ(SentBy([&] { room.mnuRankLimitAutoKickClick(); }),
              (Lines{"SAYBATTLEEX *** Rank limit auto-kick ***", "KICKFROMBATTLE ann"}));
    room.mnuRankLimitDisabledClick();

    room.AddStartRect(5, {0, 0, 10, 10});
    SetItemIndex(room.StartPosRadioGroup, StartPosFixed);
    // The old rectangle goes first, then the kind of start position is set, then the new ones
    // follow. Coordinates run to 200, so the two strips of 30 end at 30 and start at 170.
    EXPECT_EQ(SentBy([&] { room.mnuAutoStartRectsClick(); }),
              (Lines{"REMOVESTARTRECT 5", "SETSCRIPTTAGS GAME/StartPosType=2", "ADDSTARTRECT 0 0 0 200 30 ",
                     "ADDSTARTRECT 1 0 170 200 200 "}));
    SetItemIndex(AutoStartRectsForm->TypeComboBox, 1);
    SetItemIndex(AutoStartRectsForm->GroupsComboBox, 1);
    SetPosition(AutoStartRectsForm->LengthTracker, 40);
    // The length of 40 puts the corner at 200 - 40 = 160 on one axis, while the other keeps its 30
    // and starts at 170.
    EXPECT_EQ(SentBy([] { Press("AutoStartRectsForm.ApplyButton"); }).back(), "ADDSTARTRECT 3 170 160 200 200 ");

    // Two teams of one user. bob already has id 0 and ally number 0, so lines go out for ann
    // alone.
    AutoTeamsForm->LastTeamsPreview = TeamsProposal{{{{"bob"}}}, {{{"ann"}}}};
    EXPECT_EQ(SentBy([] { AutoTeamsForm->ApplyCurrentConfiguration(); }),
              (Lines{"FORCEALLYNO ann 1", "FORCETEAMNO ann 1", "SAYBATTLEEX is auto-balancing teams ..."}));
    EXPECT_EQ(SentBy([&] { room.mnuBalanceTeamsClick(); }).back(), "SAYBATTLEEX is auto-balancing teams ...");
    EXPECT_EQ(AutoTeamsForm->LastTeamsPreview->size(), 3u) << "four boxes, but only three users";

    // A player with a bot's id would have no army.
    Receive({"UPDATEBOT 1 Bot 1024 255"});
    EXPECT_EQ(SentBy([&] { room.mnuFixIdsClick(); }),
              (Lines{"SAYBATTLEEX is fixing ids ...", "FORCETEAMNO bob 1", "FORCETEAMNO ann 2"}));
    // One team of two this time. Both have ally number 0 already, so just the ids change, and they
    // start at 1 because the bot now has 0.
    AutoTeamsForm->LastTeamsPreview = TeamsProposal{{{{"bob"}}, {{"ann"}}}};
    EXPECT_EQ(SentBy([] { AutoTeamsForm->ApplyCurrentConfiguration(); }),
              (Lines{"FORCETEAMNO bob 1", "FORCETEAMNO ann 2", "SAYBATTLEEX is auto-balancing teams ..."}));

    // The proposal is older than the departure of ann. Nobody is left to move, so even the
    // announcement is omitted.
    AutoTeamsForm->LastTeamsPreview = TeamsProposal{{{{"ann"}}}};
    Receive({"LEFTBATTLE 1 ann"});
    EXPECT_EQ(SentBy([] { AutoTeamsForm->ApplyCurrentConfiguration(); }), Lines{});
}

TEST_F(GuestToolsTest, AGuestEditsOnlyHisOwnBots)
{
    LogIn({"ADDUSER ann DE 0", "BATTLEOPENED 1 0 0 ann 127.0.0.1 8452 8 0 0 0 Missing.smf\ttitle\tIron Dawn 1.2"});
    BattleForm->JoinBattle(1);
    Receive({"JOINEDBATTLE 1 bob", "ADDBOT 1 Hers ann 1024 0 drowse.so", "ADDBOT 1 Mine bob 1028 0 drowse.so"});
    // Lists what a user could really click: items that are visible and enabled, in menu order,
    // without the separators.
    const auto offered = [](const wxString& name)
    {
        OpenMenuOf(name);
        wxString captions;
        for (const wxMenuItem* item : BattleForm->PlayerControlPopupMenu->GetMenuItems())
            if (IsVisible(item) && item->IsEnabled() && !item->IsSeparator())
                captions << item->GetItemLabelText() << ";";
        return captions;
    };
    // A guest can ring others but not himself. The bot of another user offers him nothing, while
    // his own bot offers the full set of changes.
    EXPECT_EQ(offered("ann"), "Ring;Add to group;");
    EXPECT_EQ(offered("bob"), "Add to group;");
    EXPECT_EQ(offered("Hers"), "");
    EXPECT_EQ(offered("Mine"), "Set id;Set team;Set id color;Bonus;Kick player (bot);Set bot's side;");

    MessageBoxes boxes;
    // The map of this battle isn't installed, so getting ready is refused with a box and the state
    // stays as it was.
    Press("BattleForm.ReadyButton");
    EXPECT_TRUE(boxes.Take().at(0).StartsWith("Please download the map"));
    EXPECT_FALSE(BattleForm->AmIReady());
    // The tool of the host does nothing for a guest, and choosing a map turns into a suggestion in
    // the chat.
    EXPECT_EQ(SentBy([] { BattleForm->mnuAutoStartRectsClick(); }), Lines{});
    EXPECT_EQ(SentBy([] { MapListForm->SelectMap(MapItems.back()); }), Lines{"SAYBATTLEEX suggests Twin_Rivers.smf"});
}

TEST_F(HostToolsTest, ListsUsersThenBotsThenThePlayersOfARecording)
{
    // With a side, a rank and a state of sync that have no picture.
    Receive({"CLIENTSTATUS ann 125", "CLIENTBATTLESTATUS ann 264242196 255", "CLIENTSTATUS cid 2"});
    const auto group = Groups.emplace_back(std::make_shared<TClientGroup>("Friends", 0x00C0FF));
    group->AddClient("ann");
    CurrentBattle->GetClient("cid")->LadderRating = 0;
    CurrentBattle->BattleType = ReplayBattle;
    ReplayClients = {std::make_shared<TClient>("old", 8, "se", 0)};
    ReplayClients[0]->SetMode(PlayerMode);
    VirtualDrawTree& list = *BattleForm->VDTBattleClients;
    list.ShowColumn(TBattleForm::RankColumn, true);
    list.ShowColumn(TBattleForm::RatingColumn, true);

    // Clicks the header before it reads the names, so two calls with the same column give opposite
    // orders.
    const auto rows_by = [&](int column)
    {
        list.OnHeaderClick(column);
        wxString names;
        for (int row = 0; row < list.GetRowCount(); ++row)
            names << NameInRow(row) << " ";
        return names;
    };
    EXPECT_EQ(rows_by(0), "ann bob cid Bot old ");
    // The hints are read between the clicks, because they go by row: ann is row 0 and cid row 2
    // only in this order.
    EXPECT_EQ(list.OnGetHint(0, 0, 0), "ann - GERMANY - Moon, Friends");
    EXPECT_EQ(list.OnGetHint(2, 0, 0), "cid - SWEDEN");
    // Users are reversed, but the bot and the recorded player stay below them, as each kind is
    // sorted for itself.
    EXPECT_EQ(rows_by(0), "cid bob ann Bot old ");
    EXPECT_EQ(rows_by(1), "bob ann cid Bot old ");

    int last_drawn = -1;
    // Wraps the real handler and notes a row after it has been drawn, so reaching row 4 shows that
    // five rows got through, ann's odd values included.
    list.OnDrawCell = [&, draw = list.OnDrawCell](ListCell& cell)
    {
        draw(cell);
        last_drawn = std::max(last_drawn, cell.row);
    };
    BattleForm->Present();
    EXPECT_TRUE(WaitUntil([&] { return last_drawn == 4; }));
    // The handler writes to last_drawn, a local variable, so the room is hidden while that still
    // exists.
    BattleForm->Hide();
}
