/*
 * Drives the battle window with lines from a test server and with clicks and keys, and checks what
 * the client then sends, shows and enables. The client is bob: Join makes him a guest in ann's
 * battle 1, and Host leads him through the host dialog into his own battle 2. His changes come
 * back from the server as echoes, so several tests turn on the order of own changes, echoes and
 * the host's words. The helpers that take lines or boxes also empty their source, so a check sees
 * what came since the last one. Forms, StartRects and CurrentBattle are global and outlast a
 * battle.
 */
#include "moxwell/moxwell_test.h"

#include "common/held_lines.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/disable_units_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/map_picture.h"
#include "moxwell/battle/quick_look.h"
#include "moxwell/battle/start_rects.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/ladder.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_selection_form.h"
#include "moxwell/maps/minimap_zoomed_form.h"
#include "moxwell/message_boxes.h"
#include "moxwell/preferences/orvel_settings_profile_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/wait_for_ack_form.h"
#include "support/controls.h"

#include <boost/asio/ip/udp.hpp>
#include <wx/menu.h>
#include <wx/uiaction.h>

namespace
{
using Lines = std::vector<std::string>;
using Boxes = std::vector<wxString>;

// Battle status words
constexpr int ready = 2;
// A player has this bit and a spectator lacks it. The fields are packed side by side: Id starts at
// bit 2, Team at bit 6, this is bit 10 and the sync state starts at bit 22. So plays | synced |
// Id(2) | Team(2) is 1024 + 4194304 + 8 + 128 = 4195464.
constexpr int plays = 1024;
constexpr int synced = 1 << 22;
constexpr int unsynced = 2 << 22;
constexpr int Id(int number)
{
    return number << 2;
}
constexpr int Team(int number)
{
    return number << 6;
}

std::string Text(const wxString& text)
{
    return text.utf8_string();
}

std::string Status(const std::string& name, int status, int color = DefaultTeamColors[0])
{
    return "CLIENTBATTLESTATUS " + name + " " + std::to_string(status) + " " + std::to_string(color);
}

std::string MyStatus(int status, int color_index = 0)
{
    return "MYBATTLESTATUS " + std::to_string(status) + " " + std::to_string(DefaultTeamColors[color_index]);
}

/// "HASH NAME"; a map that isn't installed has the hash 0.
std::string MapWords(const wxString& map)
{
    return Text(wxString::Format("%d %s", GetMapHash(MapList.IndexOf(map)), map));
}

class BattleFormTest : public MoxwellTest
{
protected:
    BattleFormTest()
    {
        Configure("TimeStamps", 0);
        Configure("DisableAllSounds", 1);
        content.AddEngine();
        // The environment belongs to the whole test process, so the value is set anew for each
        // test. With "0" a started game is over at once; tests that need one that is still running
        // set "1".
        wxSetEnv("ORVEL_SECONDS", "0");
        LogIn({"ADDUSER ann DE 2400", "ADDUSER cid SE 0"});
    }

    void Open(const std::string& founder, int id, const wxString& map = "Twin_Rivers.smf", int type = NormalBattle,
              const std::string& title = "come in")
    {
        // Tabs divide the map, the title and the game, since these may contain blanks, as "Iron
        // Dawn 1.2" does.
        server->Send(Text(wxString::Format("BATTLEOPENED %d %d 0 %s 127.0.0.1 0 8 0 2 %s\t%s\tIron Dawn 1.2", id, type,
                                           founder, MapWords(map), title)));
    }

    /// Ann's battle 1, with these lines right behind the server's answer.
    Lines Join(const Lines& lines = {}, const wxString& map = "Twin_Rivers.smf", int type = NormalBattle)
    {
        Open("ann", 1, map, type);
        return SentBy(
            [&]
            {
                // The hash is that of the installed game, so bob counts as synced. The extra lines
                // go out before REQUESTBATTLESTATUS, so his first status can already take them
                // into account.
                server->Send("JOINBATTLE 1 " + std::to_string(GetModHash("Iron Dawn 1.2")));
                for (const std::string& line : lines)
                    server->Send(line);
                Receive({"JOINEDBATTLE 1 bob", "REQUESTBATTLESTATUS"});
            });
    }

    /// Battle 2, through the host dialog; without the "OPENBATTLE" line.
    Lines Host()
    {
        // The host dialog waits for the server in WaitForAckForm, so the server's answer is sent
        // from inside that wait. wxID_NONE leaves the dialog open, and the client has to close it
        // itself when OPENBATTLE arrives.
        const Answers server_agrees(
            [this](wxDialog& dialog)
            {
                if (&dialog != WaitForAckForm)
                    return wxID_NONE;
                Open("bob", 2);
                server->Send("OPENBATTLE 2");
                server->Send("REQUESTBATTLESTATUS");
                return wxID_NONE;
            });
        HostBattleForm->ModsComboBox->SetStringSelection("Iron Dawn 1.2");
        Lines lines = SentBy([] { HostBattleForm->HostButtonClick(); });
        std::erase_if(lines, [](const std::string& line) { return line.starts_with("OPENBATTLE"); });
        // The server's echo of bob's first status, so that a test starts with no answer
        // outstanding.
        Receive({Status("bob", plays | synced)});
        return lines;
    }

    /// Lines that change the map: its pictures and the answer to the server come a moment later.
    void ReceiveMap(const Lines& lines)
    {
        // The label is emptied first, because its new text is the sign that the map has been
        // loaded. An uninstalled map gives a text as well, "Map size: ?", so the wait ends for it
        // too.
        BattleForm->MapSizeLabel->SetLabel("");
        Receive(lines);
        EXPECT_TRUE(WaitUntil([] { return !BattleForm->MapSizeLabel->GetLabel().empty(); }));
    }

    Lines SentFor(const Lines& received)
    {
        return SentBy([&] { Receive(received); });
    }

    Lines SentByPressing(const wxString& name)
    {
        return SentBy([&] { Press("BattleForm." + name); });
    }

    static Lines Take(TExRichEdit& view)
    {
        // Clearing the view at the end is what limits the next call to new lines. Lines with
        // "unavailable" are left out and lost.
        Lines lines;
        for (const wxString& line : view.GetLines())
            if (!line.Contains("unavailable"))
                lines.push_back(Text(line));
        view.ClearLines();
        return lines;
    }
    static Lines TakeChat() { return Take(*BattleForm->ChatRichEdit); }
    static Lines TakeLog() { return Take(*MainForm->TabAt(0).RichEdit); }

    /// A changed setting begins with "*".
    static std::string QuickLookText()
    {
        wxString text;
        for (const QuickLook::Line& line : BattleForm->QuickLookRichEdit->GetLines())
            text << (line.kind == QuickLook::Line::ChangedSetting ? "*" : "") << line.name
                 << (line.value.empty() ? "" : "=") << line.value << "|";
        return Text(text);
    }

    static std::string EnabledControls()
    {
        // The names come out in the order of this list, not of the window, and expected strings
        // must follow it. Controls that do not exist at the moment, such as the editors of options
        // before a game is chosen, are passed over like disabled ones.
        wxString names;
        for (const char* name :
             {"HostButton", "DisconnectButton", "ReadyButton", "StartButton", "MySideButton", "AddBotButton",
              "AdminButton", "LadderButton", "LockedCheckBox", "StartPosRadioGroup", "GameEndRadioGroup",
              "MetalTracker", "UnitsTracker", "AddUnitsSpeedButton", "LoadDefaultButton", "btLoadDefaultMPO",
              "ModOption_fog_Editor", "MapOption_flood_Editor"})
            if (const Component* control = FindComponentByPath(wxString("BattleForm.") + name);
                control && control->GetWindow()->IsEnabled())
                names << name << " ";
        return Text(names.Trim());
    }

    static void ChooseMap(const wxString& map)
    {
        // Selecting by code sends no event, so the handler of the double click is called directly.
        MapSelectionForm->MapListBox->SetStringSelection(map);
        MapSelectionForm->MapListBoxDblClick();
    }

    /// Between two points in per cent of the map, with a key held.
    static void Drag(const wxPoint& from, const wxPoint& to, wxKeyModifier key = wxMOD_NONE)
    {
        // Working in per cent keeps the tests free of the picture's size and offset: in a picture
        // 200 wide, 20 per cent is 40 pixels from its left edge. The motion before the press lets
        // the form find the rectangle below the mouse first.
        const wxRect picture = BattleForm->MapImage->PictureRect();
        for (const auto& [type, point] :
             {std::pair{wxEVT_MOTION, from}, {wxEVT_LEFT_DOWN, from}, {wxEVT_MOTION, to}, {wxEVT_LEFT_UP, to}})
        {
            wxMouseEvent mouse(type);
            mouse.SetEventObject(BattleForm->MapImage);
            mouse.SetPosition(picture.GetPosition() +
                              wxPoint(point.x * picture.width / 100, point.y * picture.height / 100));
            mouse.SetShiftDown(key == wxMOD_SHIFT);
            mouse.SetControlDown(key == wxMOD_CONTROL);
            BattleForm->MapImage->ProcessWindowEvent(mouse);
        }
    }

    // An option's text is sent when its editor loses the focus. The event alone is enough for
    // that, and the real focus stays where it is.
    static void Leave(wxWindow& editor)
    {
        wxFocusEvent event(wxEVT_KILL_FOCUS);
        editor.ProcessWindowEvent(event);
    }

    static void Type(int key_code, const wxString& text = {})
    {
        // Without a text the field keeps what it has, so that keys such as Up can work on it.
        if (!text.empty())
            BattleForm->InputEdit->ChangeValue(text);
        wxKeyEvent key(wxEVT_KEY_DOWN);
        key.m_keyCode = key_code;
        BattleForm->InputEdit->ProcessWindowEvent(key);
    }

    // The log adds " [#n]" to this text for some of the refused lines.
    const std::string failure = "Error: Server sent ambiguous command!";
    MessageBoxes boxes;
};

TEST_F(BattleFormTest, AGuestSeesWhatTheHostHasSet)
{
    // The guest has a default of his own for this option. The summary below shows Motto without a
    // value, so his default must not get into a battle that another hosts.
    content.Write("lobby/cache/mods/Iron Dawn 1.2.ini", "[ModOptions]\nmotto=my own\n");
    // Ann has number 0, and the bot's 1028 is 1024 + 4, a player with Id(1). The first free number
    // is therefore 2, which bob takes for Id, Team and color.
    const Lines sent =
        Join({Status("ann", plays | synced), "ADDBOT 1 Bot ann 1028 200 Dozer|1.0",
              "SETSCRIPTTAGS game/startpostype=3\tgame/modoptions/startmetal=20000.4\t"
              "game/modoptions/gamemode=1\tgame/modoptions/fog=0\tGAME\\MapOptions\\Current=1.25",
              "ADDSTARTRECT 0 0 0 201 199", "DISABLEUNITS a b c", "DISABLEUNITS sunfac moonowl x", "ENABLEUNITS x y"});
    EXPECT_EQ(sent, Lines{MyStatus(plays | synced | Id(2) | Team(2), 2)});
    EXPECT_EQ(BattleForm->GetTitle(), "Battle window (Iron Dawn 1.2)");
    // The window's minimum size has to fit into this room, or its lower controls could not be
    // reached.
    const wxSize room_on_a_small_screen(1004, 570);
    const wxSize needed = BattleForm->GetSizer()->CalcMin();
    EXPECT_TRUE(needed.x <= room_on_a_small_screen.x && needed.y <= room_on_a_small_screen.y)
        << needed.x << " x " << needed.y;
    // The server counts 200 steps across the map and the form 100. 199 is 99.5 and becomes 100,
    // and 201 must not lead beyond the edge.
    EXPECT_EQ(StartRects[0], (TRect{0, 0, 100, 100}));
    EXPECT_EQ(EnabledControls(), "DisconnectButton ReadyButton MySideButton AddBotButton");

    // Running the timer's handler by hand settles what has been shown so far. Only the two
    // settings that come afterwards, the unit limit and the flood, carry an asterisk.
    BattleForm->QuickLookChangedTmrTimer();
    Receive({"SETSCRIPTTAGS game/mapoptions/flood=TRUE\tgame/modoptions/maxunits=600"});
    EXPECT_EQ(QuickLookText(), "Game options|Start position=Choose in lobby|Game end condition=Leader lost|"
                               "Start metal=20000|Start energy=1000|*Unit limit=600|Mod options|Fog of war=False|Motto|"
                               "Map options|*Flood=True|Current=1.25|Disabled units|sunfac|moonowl|");
    const wxNotebook& tabs = *BattleForm->OptionsTabs;
    EXPECT_EQ(tabs.GetPageText(tabs.FindPage(BattleForm->ModTab)), "Mod options (2)");
    EXPECT_EQ(tabs.GetPageText(tabs.FindPage(BattleForm->MapTab)), "Map options (2)");

    // The options of the next map come before it does, and are none of the map before.
    ReceiveMap({"UPDATEBATTLEINFO 1 0 1 " + MapWords("Salt_Flats.smf"), "SETSCRIPTTAGS game/mapoptions/current=2",
                "UPDATEBATTLEINFO 1 0 1 " + MapWords("Twin_Rivers.smf")});
    EXPECT_EQ(BattleForm->MapOptionList.back()->toString(), "2");
    EXPECT_EQ(SentFor({"SETSCRIPTTAGS game/mapoptions/flood=at_night"}), Lines{});
    EXPECT_EQ(BattleForm->LockedCheckBox->GetLabel(), "Locked");
    // A guest can't change the map: his choice goes out as a suggestion, and the list returns to
    // the map of the battle.
    EXPECT_EQ(SentBy([] { ChooseMap("Salt_Flats.smf"); }), Lines{"SAYBATTLEEX suggests Salt_Flats.smf"});
    EXPECT_EQ(MapSelectionForm->MapListBox->GetStringSelection(), "Twin_Rivers.smf");

    // What the host forces is shown, and not sent back.
    EXPECT_EQ(SentFor({Status("bob", plays | synced | Id(2) | Team(2), DefaultTeamColors[2]),
                       Status("bob", ready | synced | Id(3) | Team(1) | 1 << 24, 0x123456)}),
              Lines{});
    EXPECT_EQ(BattleForm->GetMyBattleStatus(), ready | synced | Id(3) | Team(1) | 1u << 24);
    EXPECT_EQ(TeamColorTable[MyColorIndex], 0x123456);
    // The forced status lacks the bit of a player, so bob is a spectator now and loses the side
    // and bot buttons.
    EXPECT_EQ(EnabledControls(), "DisconnectButton ReadyButton");

    // The status word has 1 for in game and 2 for away. Ann's 1 starts bob's game, so he goes from
    // 2 to 3 and back to 2; the away bit must survive the game.
    MainForm->SetAway(TMainForm::AwayWithoutSavedMessage);
    Receive({"SETSCRIPTTAGS game/mapoptions/current=0.25\tgame/other=1", "CLIENTSTATUS ann 1"});
    for (const char* status : {"MYSTATUS 2", "MYSTATUS 3", "MYSTATUS 2"})
        ASSERT_TRUE(server->WaitForLine(status)) << "away before and after the game";
    const std::string script = content.Read("script.txt");
    // Ann is player 0 and bob player 1. Tags below game/mapoptions land in a nested section, hence
    // two tabs, while game/other is an entry of the outermost one.
    for (const char* entry : {"\tIsHost=0;", "\tMyPlayerNum=1;", "\t\tcurrent=0.25;", "\tother=1;"})
        EXPECT_NE(script.find(entry), script.npos) << entry << script;
    EXPECT_EQ(TakeChat(), (Lines{"Joined battle", "* bob has joined battle", "Game launched", "Back from the game"}));

    Press("BattleForm.DisconnectButton");
    EXPECT_EQ(BattleForm->StartPosRadioGroup->GetSelection(), StartPosChooseInGame);
}

TEST_F(BattleFormTest, AGuestIsToldWhatDiffersAndWhatEndsTheBattle)
{
    Open("ann", 1, "Twin_Rivers.smf");
    // 5 is the hash of neither the installed map nor the installed game, so bob reports himself as
    // unsynced and is told of both.
    EXPECT_EQ(SentFor({"UPDATEBATTLEINFO 1 0 0 5 Twin_Rivers.smf", "JOINBATTLE 1 5", "REQUESTBATTLESTATUS"}),
              Lines{MyStatus(plays | unsynced)});
    EXPECT_EQ(TakeChat(), (Lines{"Joined battle", "Your map differs from the host's one.",
                                 "Your mod differs from the host's one."}));
    Receive({"FORCEQUITBATTLE", "BATTLECLOSED 1"});
    EXPECT_EQ(TakeChat(), (Lines{"You were kicked from battle!", "Battle closed"}));
    EXPECT_EQ(EnabledControls(), "HostButton");
    EXPECT_EQ(QuickLookText(), "");

    // Without the map he counts as synced, and stays out of the game.
    EXPECT_EQ(Join({}, "Far_Away.smf"), Lines{MyStatus(plays | synced)});
    EXPECT_EQ(BattleForm->MapSizeLabel->GetLabel(), "Map size: ?");
    Receive({"CLIENTSTATUS ann 1"});
    Boxes shown;
    // Take empties the boxes, so the first result that is not empty has to be kept in shown;
    // another call would replace it by nothing.
    WaitUntil([&] { return !shown.empty() || !(shown = boxes.Take()).empty(); });
    EXPECT_EQ(shown, Boxes{"You don't have the map and cannot join the game."});

    TakeLog();
    // The first bad number ends the battle with one box and one LEAVEBATTLE. The second line then
    // meets no battle and is merely logged. Of the first line not even the good tag game/x may
    // remain.
    EXPECT_EQ(SentFor({"SETSCRIPTTAGS game/modoptions/startmetal=much\tgame/x=1",
                       "SETSCRIPTTAGS game/modoptions/startmetal=more"}),
              Lines{"LEAVEBATTLE"});
    EXPECT_EQ(boxes.Take(), Boxes{"'much' is not a valid integer value"});
    EXPECT_EQ(TakeLog(), (Lines{failure, failure}));
    EXPECT_TRUE(BattleForm->ScriptTagKeys.empty());

    Receive({"BATTLECLOSED 1",
             "BATTLEOPENED 3 0 0 cid 127.0.0.1 1 8 0 0 " + MapWords("Twin_Rivers.smf") + "\tx\tNo Such Game"});
    EXPECT_EQ(SentFor({"JOINBATTLE 3 0"}), Lines{"LEAVEBATTLE"});
    EXPECT_EQ(boxes.Take(), Boxes{"Error: mod not found (No Such Game)"});

    Join({}, "Twin_Rivers.smf", ReplayBattle);
    EXPECT_EQ(EnabledControls(), "DisconnectButton ReadyButton");
    // A JOINBATTLE while he is already in a battle leaves no battle active at all.
    EXPECT_EQ(SentFor({"JOINBATTLE 3 0"}), Lines{"LEAVEBATTLE"});
    EXPECT_FALSE(TBattleForm::IsBattleActive());
}

TEST_F(BattleFormTest, AHostWhoTriesManyMapsIsAnsweredOnce)
{
    content.Write("maps/blind/item.lua", "return { name = 'Blind.smf', size = { 4, 4 } }");
    // The login in the fixture came before this map was written, so the list has to be read again.
    Press("BattleForm.ReloadMapListButton");
    Join();
    BattleForm->SetMyReadyStatus(true);
    constexpr int rounds = 30;
    Lines maps;
    for (int round = 0; round < rounds; ++round)
        for (const char* map : {"Salt_Flats.smf", "Far_Away.smf", "Blind.smf", "Twin_Rivers.smf"})
            maps.push_back("UPDATEBATTLEINFO 1 0 0 " + MapWords(map));
    // 30 rounds of 4 maps are 120 lines. Fewer than 60 answers show that maps which have already
    // been replaced are passed over instead of being loaded and answered one by one.
    EXPECT_LT(SentBy([&] { ReceiveMap(maps); }).size(), maps.size() / 2);
    EXPECT_FALSE(BattleForm->AmIReady()) << "he missed a map";

    // Another edition of the same map. What is sent before he sees it is true, too.
    const Lines sent = SentBy(
        [&]
        {
            // The name stays and the hash becomes 5, so the installed map no longer fits. The
            // click on ready comes right behind it, and its status must already say unsynced.
            Receive({"UPDATEBATTLEINFO 1 0 0 5 Twin_Rivers.smf"});
            Press("BattleForm.ReadyButton");
        });
    EXPECT_EQ(sent.back(), MyStatus(plays | unsynced | ready));

    // He may leave at once.
    Receive({"UPDATEBATTLEINFO 1 0 0 " + MapWords("Salt_Flats.smf")});
    // The map is still loading when he leaves. Its picture may arrive later, but the status that
    // would go with it must not be sent outside a battle.
    EXPECT_EQ(SentBy(
                  []
                  {
                      Press("BattleForm.DisconnectButton");
                      WaitUntil([] { return BattleForm->MapImage->GetToolTipText() == "Salt_Flats.smf"; });
                  }),
              Lines{"LEAVEBATTLE"});
    boxes.Take();
}

TEST_F(BattleFormTest, TheNextBattleKnowsNothingOfTheLast)
{
    // Bob's color 0x123456 goes into the shared TeamColorTable, and leaving has to restore the
    // default table.
    Join({"SETSCRIPTTAGS game/startpostype=1", Status("bob", plays | synced, 0x123456)});
    EXPECT_EQ(BattleForm->StartPosRadioGroup->GetSelection(), StartPosRandom);
    Press("BattleForm.DisconnectButton");
    EXPECT_EQ(TeamColorTable, DefaultTeamColors);
    Receive({"BATTLECLOSED 1"});
    Host();
    EXPECT_EQ(BattleForm->StartPosRadioGroup->GetSelection(), StartPosChooseInGame);

    // The blocked teams remember bob's number 3. If that outlived the battle, his 0 in the next
    // one would be answered by FORCETEAMNO bob 3.
    Receive({Status("bob", plays | synced | Id(3))});
    Press("BattleForm.mnuBlockTeams");
    Press("BattleForm.DisconnectButton");
    Receive({"BATTLECLOSED 2"});
    Host();
    EXPECT_FALSE(server->HasGot("FORCETEAMNO bob 3"));
}

TEST_F(BattleFormTest, ALateEchoUndoesNoNewerChange)
{
    Join();
    const auto echo = [](int status) { return Status("bob", status, DefaultTeamColors[2]); };
    // A spectator's status: synced and numbered, but without the bit for playing.
    constexpr int watches = synced | Id(2) | Team(2);
    Receive({echo(plays | watches)});
    EXPECT_EQ(SentByPressing("SpectateCheckBox"), Lines{MyStatus(watches, 2)});
    EXPECT_EQ(SentByPressing("ReadyButton"), Lines{MyStatus(watches | ready, 2)});
    // This echo answers the first of two changes. Taking it over would drop the ready bit that was
    // sent after it.
    EXPECT_EQ(SentFor({echo(watches)}), Lines{});
    EXPECT_EQ(SentByPressing("ReadyButton"), Lines{MyStatus(watches, 2)});

    // The host's word crosses that last change, which undoes it at the server.
    constexpr int forced = synced | Id(7) | Team(2);
    // The first echo still carries the ready bit that bob has since taken back. The second brings
    // the host's Id(7), but was made before the server knew of that change. The result joins both:
    // number 7 from the host, not ready from bob.
    EXPECT_EQ(SentFor({echo(watches | ready), echo(forced | ready)}), Lines{});
    EXPECT_EQ(BattleForm->GetMyBattleStatus(), forced);
    // Bob's last word was sent with the old number 2 and so overwrote the host's 7 at the server.
    // When its echo shows that, he sends the joined status once more, and the echo of that one
    // ends the matter.
    EXPECT_EQ(SentFor({echo(watches)}), Lines{MyStatus(forced, 2)});
    EXPECT_EQ(SentFor({echo(forced)}), Lines{});
    EXPECT_EQ(BattleForm->GetMyBattleStatus(), forced);

    MainForm->ChangeMyStatus(StatusBits::Away, true);
    MainForm->ChangeMyStatus(StatusBits::InGame, true);
    // An echo that knows of away (2) but not yet of the game (3). If it were taken over, ending
    // away would send 0 instead of 1.
    Receive({"CLIENTSTATUS bob 2"});
    EXPECT_EQ(SentBy([] { MainForm->ChangeMyStatus(StatusBits::Away, false); }), Lines{"MYSTATUS 1"});
}

TEST_F(BattleFormTest, WhoComesWithOthersIsNobodysDoubleAndPlaysAsTheHostHasDealt)
{
    // The host's word holds numbers alone, without the bits for playing and sync, and the color 0,
    // which is black. Bob takes the numbers and keeps his own bits.
    const auto dealt = [](int status) { return Status("bob", status, 0); };
    const std::string cid = Status("cid", plays | synced | Id(1), DefaultTeamColors[1]);
    // What comes behind the server's request while the game is loading.
    const std::pair<Lines, int> cases[] = {
        {{"JOINEDBATTLE 1 cid", cid}, Id(2) | Team(2)},
        {{dealt(Team(3)), dealt(Team(3) | Id(4))}, Id(4) | Team(3)},
        {{dealt(Id(1)), "JOINEDBATTLE 1 cid", cid}, Id(2) | Team(2)},
    };
    for (const auto& [lines, numbers] : cases)
    {
        Open("ann", 1);
        // One string with line breaks makes a single packet, so the lines behind the request are
        // already there when bob works out his answer. He must answer just once.
        std::string packet = "JOINBATTLE 1 " + std::to_string(GetModHash("Iron Dawn 1.2")) + "\nJOINEDBATTLE 1 bob\n" +
                             Status("ann", plays | synced) + "\nREQUESTBATTLESTATUS";
        for (const std::string& line : lines)
            packet += "\n" + line;
        const Lines sent = SentBy([&] { Receive({packet}); });
        ASSERT_EQ(sent.size(), 1u);
        EXPECT_TRUE(sent[0].starts_with("MYBATTLESTATUS " + std::to_string(plays | synced | numbers))) << sent[0];
        EXPECT_NE(TeamColorTable[MyColorIndex], 0) << "he would play in black";
        Press("BattleForm.DisconnectButton");
        Receive({"BATTLECLOSED 1"});
    }

    // This one crosses his first word, which undoes it at the server.
    Join();
    EXPECT_EQ(SentFor({dealt(Id(7))}), Lines{});
    // The echo of his first status has number 0 again, so the server has lost the host's 7 and bob
    // sends it anew.
    EXPECT_EQ(SentFor({Status("bob", plays | synced)}), Lines{MyStatus(plays | synced | Id(7))});
}

TEST_F(BattleFormTest, ALateEchoUndoesNothingThatTheHostHasBegun)
{
    Host();
    auto& motto = Find<wxTextCtrl>("BattleForm.ModOption_motto_Editor");
    SetText(&motto, "a");
    Leave(motto);
    // The host types on while "a" is on its way. Its echo must not replace "ab" in the editor, or
    // leaving the field would have nothing new to send.
    SetText(&motto, "ab");
    Receive({"SETSCRIPTTAGS GAME/MODOPTIONS/motto=a"});
    EXPECT_EQ(SentBy([&] { Leave(motto); }), Lines{"SETSCRIPTTAGS GAME/MODOPTIONS/motto=ab"});

    BattleForm->MapImage->SetSize(200, 200);
    const std::string map = MapWords("Salt_Flats.smf");
    ChooseMap("Salt_Flats.smf");
    // Both the rectangle and the lock are newer than the change of map. The echo below still
    // belongs to that change and says unlocked, so it must neither clear the rectangles as a new
    // map does nor open the battle.
    Drag({20, 20}, {50, 60}, wxMOD_SHIFT);
    EXPECT_EQ(SentByPressing("LockedCheckBox"), Lines{"UPDATEBATTLEINFO 0 1 " + map});
    EXPECT_EQ(SentFor({"UPDATEBATTLEINFO 2 0 0 " + map}), Lines{});
    EXPECT_TRUE(HasStartRect(0));
    EXPECT_TRUE(CurrentBattle->Locked);
}

TEST_F(BattleFormTest, EachOfSevenBotsHasAColorOfItsOwn)
{
    Host();
    // A set drops duplicates, so eight entries mean that the seven bots and the host all differ.
    std::set<int> colors = {MyColorIndex};
    for (int number = 1; number <= 7; ++number)
    {
        int team = 0;
        int ally = 0;
        int color = 0;
        ASSERT_TRUE(TBattleForm::FigureOutBestPossibleTeamAllyAndColor(false, team, ally, color));
        colors.insert(color);
        // The bot has to be in the battle before the next round, because the search looks at the
        // colors in use.
        Receive({Text(wxString::Format("ADDBOT 2 Bot%d bob 0 %d drowse.so", number, TeamColorTable[color]))});
    }
    EXPECT_EQ(colors.size(), 8u);
}

TEST_F(BattleFormTest, AGuestFollowsIntoTheNextGameWhenHisEngineHasEnded)
{
    wxSetEnv("ORVEL_SECONDS", "1");
    Join();
    Receive({"CLIENTSTATUS ann 1"});
    ASSERT_TRUE(server->WaitForLine("MYSTATUS 1"));
    // The running engine was started with "1" and keeps it; the new value holds for the next game.
    wxSetEnv("ORVEL_SECONDS", "0");
    // Ann ends her game and starts another while bob is still in the first. He has to remember the
    // new start and follow as soon as his engine ends, which gives 0, 1, 0.
    Receive({"CLIENTSTATUS ann 0", "CLIENTSTATUS ann 1"});
    for (const char* status : {"MYSTATUS 0", "MYSTATUS 1", "MYSTATUS 0"})
        ASSERT_TRUE(server->WaitForLine(status));
    LetEventsRun(100);
    EXPECT_FALSE(InGame) << "one game is one start";

    // A program that was asleep: more has come than the socket gives at once.
    std::string whole_game = "CLIENTSTATUS ann 0\nCLIENTSTATUS ann 1\n";
    // About 300 kB lie between the start of the game and its end, more than one read returns. The
    // client must read on to the end of what has come before it acts on the start, or it would
    // enter a game that is already over.
    for (int line = 0; line < 300; ++line)
        whole_game += "PONG " + std::string(1000, 'm') + "\n";
    const auto sleep = [&]
    {
        server->Send(whole_game + "CLIENTSTATUS ann 0");
        wxMilliSleep(300);
    };
    EXPECT_EQ(SentBy(sleep), std::vector<std::string>{}) << "it is over";
}

TEST_F(BattleFormTest, ACommaIsTypedAsAPoint)
{
    Host();
    auto& current = Find<wxSpinCtrlDouble>("BattleForm.MapOption_current_Editor");
    wxKeyEvent comma(wxEVT_CHAR);
    comma.m_uniChar = ',';
    // Selects the whole text, so that the typed character replaces it and stands alone.
    current.SetSelection(-1, -1);
    current.ProcessWindowEvent(comma);
    EXPECT_EQ(current.GetTextValue(), ".");
}

TEST_F(BattleFormTest, WhoReturnsToTheLobbyDuringHisGameIsShownInIt)
{
    wxSetEnv("ORVEL_SECONDS", "1");
    Join();
    Receive({"CLIENTSTATUS ann 1"});
    ASSERT_TRUE(server->WaitForLine("MYSTATUS 1"));
    // The connection breaks while the engine runs on. After the new login the server knows nothing
    // of the game, so the client has to report 1 again by itself, and 0 when the engine ends.
    server->Cut();
    ASSERT_TRUE(WaitUntil([] { return !MainForm->LoggedIn; }));

    MainForm->TryToConnect();
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    Receive({"ACCEPTED bob", "ADDUSER bob DE 3000", "LOGININFOEND"});
    for (const char* status : {"MYSTATUS 1", "MYSTATUS 0"})
        ASSERT_TRUE(server->WaitForLine(status));
}

TEST_F(BattleFormTest, TheLobbyGoesOnWhileTheRoomHasSomethingToTell)
{
    content.Write("maps/blind/item.lua", "return { name = 'Blind.smf', size = { 4, 4 } }");
    Press("BattleForm.ReloadMapListButton");
    // Notes for each message box whether server lines were being held back when it opened. If they
    // were, the lobby would stand still until the user answers.
    std::vector<bool> boxes_with_held_lines;
    const Answers reader(
        [&](wxDialog& dialog)
        {
            const bool is_box = dynamic_cast<wxMessageDialog*>(&dialog);
            if (is_box)
                boxes_with_held_lines.push_back(HeldLines::AreHeld());
            return is_box ? wxID_OK : wxID_NONE;
        });
    Join({}, "Blind.smf");
    EXPECT_TRUE(WaitUntil([&] { return !boxes_with_held_lines.empty(); }));
    EXPECT_EQ(boxes_with_held_lines, std::vector{false});
}

TEST_F(BattleFormTest, WhoLeavesByTheButtonStillHasTheKeyboard)
{
    Join({}, "Twin_Rivers.smf");
    BattleForm->Raise();
    BattleForm->DisconnectButton->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*BattleForm->DisconnectButton));
    BattleForm->InputEdit->SetValue("half a sen");
    // The button is disabled once the battle is left, and a focus left on it would swallow the
    // keys. The focus has to go to the input, which is emptied too.
    Press("BattleForm.DisconnectButton");
    EXPECT_TRUE(WaitForKeyboard(*BattleForm->InputEdit));
    EXPECT_EQ(BattleForm->InputEdit->GetValue(), "") << "the people of the next battle would get it";
}

TEST_F(BattleFormTest, WhatIsWrittenBelongsToTheChatWhateverWasClickedBefore)
{
    Host();
    Receive({"JOINEDBATTLE 2 ann", Status("ann", plays | synced | Id(4) | Team(4))});
    BattleForm->Present();
    ASSERT_TRUE(WaitUntil([] { return BattleForm->IsActive(); }));
    // A click on the map may open the zoomed map, which would keep the keyboard; it is closed at
    // once.
    const Answers no_zoomed_map([](wxDialog& dialog) { return &dialog == MinimapZoomedForm ? wxID_OK : wxID_NONE; });
    const auto on = [](const wxString& name) { return MiddleOf(Find<wxWindow>("BattleForm." + name)); };
    // A null tab stands for a control outside the option pages, for which no page has to be
    // chosen.
    struct Place
    {
        wxWindow* tab;
        const char* control;
    };
    const Place places[] = {
        {nullptr, "StartButton"},
        {nullptr, "ReadyButton"},
        {nullptr, "LockedCheckBox"},
        {nullptr, "SpectateCheckBox"},
        {nullptr, "VDTBattleClients"},
        {nullptr, "ChatRichEdit"},
        {nullptr, "MapImage"},
        {BattleForm->QuickLookTab, "QuickLookRichEdit"},
        {BattleForm->GameOptionsTab, "StartPosRadioGroup"},
        {BattleForm->GameOptionsTab, "MetalTracker"},
        {BattleForm->GameOptionsTab, "SetDefaultButton"},
        {BattleForm->ModTab, "ModOption_fog_Editor"},
        {BattleForm->ModTab, "ModOption_fog_Help"},
        {BattleForm->DisabledUnitsTab, "VDTDisabledUnits"},
    };
    for (const auto& [tab, control] : places)
    {
        if (tab)
            BattleForm->OptionsTabs->SetSelection(BattleForm->OptionsTabs->FindPage(tab));
        LetEventsRun(50);
        // The click may itself send lines or open boxes. They are taken here, so that the checks
        // below see what the typing causes and nothing else.
        SentBy([&] { ClickAt(on(control)), LetEventsRun(50); });
        boxes.Take();
        const auto write = [&]
        {
            // The 5 is part of the test, since a digit can also renumber the start rectangle below
            // the mouse.
            wxUIActionSimulator().Text("make it 5");
            WaitUntil([&] { return BattleForm->InputEdit->GetValue() == "make it 5"; }, 2000);
        };
        EXPECT_EQ(SentBy(write), Lines{}) << control;
        EXPECT_EQ(BattleForm->InputEdit->GetValue(), "make it 5") << control;
        EXPECT_EQ(boxes.Take(), Boxes{}) << control;
        BattleForm->InputEdit->Clear();
    }
}

TEST_F(BattleFormTest, AnOptionThatHasJustBeenTypedIsSentWithReturnAndBeforeTheClickedButtonActs)
{
    Host();
    BattleForm->Present();
    ASSERT_TRUE(WaitUntil([] { return BattleForm->IsActive(); }));
    const std::tuple<wxWindow*, const char*, std::string> fields[] = {
        {BattleForm->ModTab, "ModOption_motto_Editor", "MODOPTIONS/motto="},
        {BattleForm->MapTab, "MapOption_current_Editor", "MAPOPTIONS/current="},
    };
    for (const auto& [tab, name, tag] : fields)
    {
        BattleForm->OptionsTabs->SetSelection(BattleForm->OptionsTabs->FindPage(tab));
        LetEventsRun(50);
        auto& field = Find<wxWindow>(wxString("BattleForm.") + name);
        const auto type = [&field = field](const char* text)
        {
            field.SetFocus();
            EXPECT_TRUE(WaitForKeyboard(field));
            // Selects the old value, so that the typed one replaces it.
            wxUIActionSimulator().Char('A', wxMOD_CONTROL);
            wxUIActionSimulator().Text(text);
            LetEventsRun(50);
        };
        const auto type_and_lock = [&]
        {
            type("2");
            ClickAt(MiddleOf(*BattleForm->LockedCheckBox));
            LetEventsRun(50);
        };
        const Lines sent = SentBy(type_and_lock);
        // The click takes the focus from the field, and the option has to go out before the
        // button's own line. Two lines in all also show that the value is not sent twice.
        ASSERT_EQ(sent.size(), 2u) << name;
        EXPECT_EQ(sent[0], "SETSCRIPTTAGS GAME/" + tag + "2");
        EXPECT_TRUE(sent[1].starts_with("UPDATEBATTLEINFO")) << sent[1];

        const auto type_and_write_on = [&]
        {
            type("1");
            wxUIActionSimulator().Char(WXK_RETURN);
            // Return sends the value and hands the keyboard to the chat, so these letters land
            // there. The field loses the focus on the way, and must not send its value again.
            wxUIActionSimulator().Text("so");
            EXPECT_TRUE(WaitUntil([] { return BattleForm->InputEdit->GetValue() == "so"; }));
        };
        EXPECT_EQ(SentBy(type_and_write_on), Lines{"SETSCRIPTTAGS GAME/" + tag + "1"});
        BattleForm->InputEdit->Clear();
    }
}

TEST_F(BattleFormTest, TheTabKeyLeadsThroughTheSummaryToTheButtons)
{
    Join();
    wxWindow& button = Find<wxWindow>("BattleForm.ReadyButton");
    BattleForm->QuickLookRichEdit->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*BattleForm->QuickLookRichEdit));
    // A text view could keep the Tab key for itself; here it has to lead on.
    wxUIActionSimulator().Char(WXK_TAB);
    EXPECT_TRUE(WaitUntil([] { return !BattleForm->QuickLookRichEdit->HasFocus(); }));

    BattleForm->InputEdit->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*BattleForm->InputEdit));
    // The number of controls on the way is left open; 50 steps are the limit that ends the loop if
    // the focus goes round without reaching the button.
    for (int steps = 0; steps < 50 && !button.HasFocus(); ++steps)
    {
        wxUIActionSimulator().Char(WXK_TAB, wxMOD_SHIFT);
        LetEventsRun(30);
    }
    EXPECT_TRUE(button.HasFocus());
}

TEST_F(BattleFormTest, ALineThatDoesNotFitChangesNothing)
{
    // Pairs a line with the number that the log shows behind the error; an empty one means the
    // bare text. The log is emptied first, and each line must add exactly one entry and send
    // nothing.
    const auto expect_failures = [&](const std::vector<std::pair<std::string, std::string>>& cases)
    {
        TakeLog();
        for (const auto& [line, check] : cases)
        {
            EXPECT_EQ(SentFor({line}), Lines{}) << line;
            EXPECT_EQ(TakeLog(), Lines{failure + (check.empty() ? "" : " [#" + check + "]")}) << line;
        }
    };
    // No battle is open yet, so even well-formed lines about one are refused.
    expect_failures({{"HOSTPORT 1", "7"},
                     {"HOSTPORT", "6"},
                     {"UDPSOURCEPORT x", "3"},
                     {"CLIENTIPPORT ann ip x", "4"},
                     {"CLIENTIPPORT zed ip 1", "5"},
                     {"ADDBOT 1 Bot ann 0 0 ai", "11"},
                     {"JOINBATTLE 9 0", ""},
                     {"CLIENTBATTLESTATUS ann 0 0", ""},
                     {"ENABLEALLUNITS", ""},
                     {"FORCEQUITBATTLE", ""}});
    // Nobody asked to host, so the client leaves the battle that the server believes to be open.
    EXPECT_EQ(SentFor({"OPENBATTLE 1"}), Lines{"LEAVEBATTLE"});

    // Tag names are stored in lower case, so A=3 replaces a=1 and the tags are now a=3 and b=2.
    // The blank in "some ai" belongs to the name of the AI.
    Join({"ADDBOT 1 Bot ann 0 0 some ai", "ADDSTARTRECT 3 0 0 20 20", "SETSCRIPTTAGS a=1\tB=2\tA=3"});
    expect_failures({{"ADDBOT 1 Bot2 ann x 0 ai", "10"},
                     {"ADDBOT 2 Bot2 ann 0 0 ai", "12"},
                     {"REMOVEBOT 1 Bot2", ""},
                     {"UPDATEBOT 1 Bot 4 x", ""},
                     {"ADDSTARTRECT 3 2 2 4 4", ""},
                     {"ADDSTARTRECT 16 2 2 4 4", ""},
                     {"REMOVESTARTRECT -1", ""},
                     {"UPDATEBATTLEDETAILS 7 7 7 3 0 0 0 0", ""},
                     {"SETSCRIPTTAGS", ""},
                     {"REMOVESCRIPTTAGS b c a", ""},
                     {"SCRIPT x", ""},
                     {"CLIENTBATTLESTATUS zed 0 0", ""}});
    // The values from before the refused lines: the bot has not taken the 4, rectangle 3 is still
    // 20 server steps or 10 per cent wide, and the metal is not 7. REMOVESCRIPTTAGS took b, failed
    // at the unknown c and did not get to a.
    EXPECT_EQ(CurrentBattle->Bots.at(0)->AIDll, "some ai");
    EXPECT_EQ(CurrentBattle->Bots.at(0)->BattleStatus, 0u);
    EXPECT_EQ(StartRects[3], (TRect{0, 0, 10, 10}));
    EXPECT_EQ(BattleForm->MetalTracker->GetValue(), 1000);
    EXPECT_EQ(wxJoin(BattleForm->ScriptTagKeys, ' ') + "=" + wxJoin(BattleForm->ScriptTagValues, ' '), "a=3");

    TakeChat();
    // Double blanks in free text must survive, both in the chat and in the reason for a failed
    // join. Zed, whom the lobby does not know, is shown as well.
    Receive({"SAIDBATTLE zed hi  there", "SAIDBATTLEEX ann waves", "CLIENTIPPORT ann 10.0.0.1 0", "HOSTPORT 77",
             "UPDATEBATTLEDETAILS 7 8 9 1 1 0 0 0", "JOINBATTLEFAILED it is  full"});
    EXPECT_EQ(TakeChat(), (Lines{"<zed> hi  there", "* ann waves", "Warning : ann doesn't support NAT Traversal."}));
    EXPECT_EQ(TakeLog(), Lines{"Failed to join the battle (Reason: it is  full)"});
    // One sum checks two lines: port 77 from HOSTPORT and energy 8 from UPDATEBATTLEDETAILS.
    EXPECT_EQ(CurrentBattle->Port + BattleForm->EnergyTracker->GetValue(), 85);
    // Cid is known to the lobby but is not in this battle, so his bot does not fit and the client
    // leaves.
    EXPECT_EQ(SentFor({"ADDBOT 1 Bot cid 0 0 ai"}), Lines{"LEAVEBATTLE"});
}

TEST_F(BattleFormTest, EachOfTheHostsControlsSendsItsLineOnce)
{
    const Lines mod_options = {"SETSCRIPTTAGS GAME/MODOPTIONS/fog=1", "SETSCRIPTTAGS GAME/MODOPTIONS/motto="};
    const Lines map_options = {"SETSCRIPTTAGS GAME/MAPOPTIONS/flood=0", "SETSCRIPTTAGS GAME/MAPOPTIONS/current=0.5"};
    // The rules go out as one line, the options of the game and the map one by one, and the host's
    // own status last.
    EXPECT_EQ(Host(),
              (Lines{"SETSCRIPTTAGS GAME/StartPosType=2\tGAME/modoptions/GameMode=0\tGAME/modoptions/StartMetal=1000"
                     "\tGAME/modoptions/StartEnergy=1000\tGAME/modoptions/MaxUnits=500",
                     mod_options[0], mod_options[1], map_options[0], map_options[1], MyStatus(plays | synced)}));
    EXPECT_EQ(EnabledControls(), "DisconnectButton ReadyButton MySideButton AddBotButton AdminButton LockedCheckBox "
                                 "StartPosRadioGroup GameEndRadioGroup MetalTracker UnitsTracker AddUnitsSpeedButton "
                                 "LoadDefaultButton btLoadDefaultMPO ModOption_fog_Editor MapOption_flood_Editor");

    // The map's options come once more behind its name.
    const std::string on_rivers = "UPDATEBATTLEINFO 0 0 " + MapWords("Twin_Rivers.smf");
    ChooseMap("Salt_Flats.smf");
    EXPECT_EQ(SentBy([] { ChooseMap("Twin_Rivers.smf"); }),
              (Lines{MyStatus(plays | synced), mod_options[0], mod_options[1], map_options[0], map_options[1],
                     on_rivers, map_options[0], map_options[1]}));

    auto& current = Find<wxSpinCtrlDouble>("BattleForm.MapOption_current_Editor");
    auto& motto = Find<wxTextCtrl>("BattleForm.ModOption_motto_Editor");
    const auto choose_no_units = []
    {
        BattleForm->Present();
        BattleForm->OptionsTabs->SetSelection(BattleForm->OptionsTabs->FindPage(BattleForm->GameOptionsTab));
        BattleForm->UnitsTracker->SetFocus();
        EXPECT_TRUE(WaitForKeyboard(*BattleForm->UnitsTracker));
        // A real key, because the slider has to react to the user's input. Home leads to its
        // lowest value, which is 10 and not 0.
        wxUIActionSimulator().Char(WXK_HOME);
        EXPECT_TRUE(WaitUntil([] { return BattleForm->UnitsTracker->GetValue() == 10; }));
    };
    // Each action has to send exactly its one line. A tab in the motto becomes a blank, because
    // tabs divide the tags of a line. The editor moves 1.4 to the value 1.5. Up three times goes
    // past the two remembered lines and stays at the oldest, "hello".
    const std::pair<std::function<void()>, std::string> actions[] = {
        {choose_no_units, "SETSCRIPTTAGS GAME/modoptions/MaxUnits=10"},
        {[] { SetItemIndex(BattleForm->StartPosRadioGroup, 1); }, "SETSCRIPTTAGS GAME/StartPosType=1"},
        {[] { SetItemIndex(BattleForm->GameEndRadioGroup, 1); }, "SETSCRIPTTAGS GAME/modoptions/GameMode=1"},
        {[] { Press("BattleForm.ModOption_fog_Editor"); }, "SETSCRIPTTAGS GAME/MODOPTIONS/fog=0"},
        {[&] { SetText(&motto, "a\tb"), Leave(motto); }, "SETSCRIPTTAGS GAME/MODOPTIONS/motto=a b"},
        {[&] { current.SetValue(1.4), Leave(current); }, "SETSCRIPTTAGS GAME/MAPOPTIONS/current=1.5"},
        {[] { Press("BattleForm.LockedCheckBox"); }, "UPDATEBATTLEINFO 0 1 " + MapWords("Twin_Rivers.smf")},
        {[] { Press("BattleForm.SpectateCheckBox"); }, MyStatus(synced)},
        {[] { Type(WXK_RETURN, "hello"); }, "SAYBATTLE hello"},
        {[] { Type(WXK_RETURN, ".me waves"); }, "SAYBATTLEEX waves"},
        {[] { Type(WXK_UP), Type(WXK_UP), Type(WXK_UP), Type(WXK_RETURN); }, "SAYBATTLE hello"},
    };
    for (const auto& [action, line] : actions)
    {
        EXPECT_EQ(SentBy(action), Lines{line});
        if (line.starts_with("SETSCRIPTTAGS"))
        {
            // The server repeats the tags to the host too. Taking them in must not count as a new
            // change, or the line would go round without end.
            EXPECT_EQ(SentFor({line}), Lines{});
        }
    }
    // More than a few lines at once are sent only after a question, and it is not answered with
    // yes here.
    EXPECT_EQ(SentBy([] { Type(WXK_RETURN, "1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11"); }), Lines{});
    EXPECT_EQ(boxes.Take(), Boxes{"You are about to send a 11 lines message.\n\nDo you really want to send it ?"});

    DisableUnitsForm->CheckUnit(UnitNames.IndexOf("moonowl"), true);
    {
        // Answers the dialog of the disabled units with OK. The list is sent whole: everything is
        // enabled first, then the chosen unit disabled.
        const Answers update(wxID_OK);
        EXPECT_EQ(SentByPressing("AddUnitsSpeedButton"), (Lines{"ENABLEALLUNITS", "DISABLEUNITS moonowl"}));
    }

    // Reading the maps again rebuilds the editors, and the 1.5 set above must not fall back to the
    // map's own 0.5.
    EXPECT_EQ(SentByPressing("ReloadMapListButton").back(), "SETSCRIPTTAGS GAME/MAPOPTIONS/current=1.5");
    EXPECT_EQ(BattleForm->MapOptionList.back()->toString(), "1.5") << "the map is the same";

    // Defaults come back in the next battle.
    boxes.answer = wxID_YES;
    for (const char* button : {"SetDefaultButton", "btSetAsDefaultMDO", "btSetAsDefaultMPO"})
        EXPECT_EQ(SentByPressing(button), Lines{});
    // Loads the map's own 0.5 after 1.5 was stored as the user's default. The next battle has to
    // begin with the stored 1.5, so loading must not change what is stored.
    EXPECT_EQ(SentByPressing("btLoadMapsDefaultMPO").back(), map_options[1]);
    EXPECT_EQ(SentBy([] { BattleForm->Close(); }), Lines{"LEAVEBATTLE"});
    Receive({"BATTLECLOSED 2"});
    Host();
    BattleForm->QuickLookChangedTmrTimer();
    EXPECT_EQ(QuickLookText(), "Game options|Start position=Random|Game end condition=Leader lost|Start metal=1000|"
                               "Start energy=1000|Unit limit=10|Mod options|Fog of war=False|Motto=a b|"
                               "Map options|Flood=False|Current=1.5|");
}

TEST_F(BattleFormTest, TheHostDrawsMovesAndKeepsRectangles)
{
    Host();
    BattleForm->MapImage->SetSize(200, 200);
    SetItemIndex(BattleForm->StartPosRadioGroup, StartPosFixed);
    // Drag works in per cent and the lines carry twice that, so 30 per cent is sent as 60. The
    // steps build on each other, and changing one means following the rectangles through the later
    // ones.
    const std::pair<std::function<void()>, Lines> steps[] = {
        {[] {
             // 9 per cent wide is too narrow for a rectangle; the third step shows that 10 is
             // enough.
             Drag({20, 20}, {29, 60}, wxMOD_SHIFT);
         },
         {}},
        {[] {
             // Drawn from right to left and over the edge: the corners are put in order and -20
             // becomes 0, so 0 to 30 by 10 to 50 is sent as 0 20 60 100. Drawing also sets the
             // start position back to type 2.
             Drag({30, 50}, {-20, 10}, wxMOD_SHIFT);
         },
         {"SETSCRIPTTAGS GAME/StartPosType=2", "ADDSTARTRECT 0 0 20 60 100 "}},
        {[] {
             Drag({60, 60}, {70, 70}, wxMOD_SHIFT);
         },
         {"ADDSTARTRECT 1 120 120 140 140 "}},
        {[] {
             // With Ctrl the rectangle moves by 5 and -5 per cent and keeps its size. A change
             // goes out as a removal and a new rectangle with the same number.
             Drag({15, 30}, {20, 25}, wxMOD_CONTROL);
         },
         {"REMOVESTARTRECT 0", "ADDSTARTRECT 0 10 10 70 90 "}},
        {[] {
             // Without a key the drag takes the corner near 70, 70 and pulls it by 20 and 10,
             // which gives 60 to 90 by 60 to 80.
             Drag({69, 69}, {89, 79});
         },
         {"REMOVESTARTRECT 1", "ADDSTARTRECT 1 120 120 180 160 "}},
        {[] {
             // A click without motion puts the host himself into the team of that rectangle. The
             // two steps that follow renumber it: key 1 means rectangle 0, which is taken, so
             // nothing happens, and key 0 means rectangle 9.
             Drag({75, 70}, {75, 70});
         },
         {MyStatus(plays | synced | Team(1))}},
        {[] { BattleForm->OnNumberPressedOverStartRect(1); }, {}},
        {[] { BattleForm->OnNumberPressedOverStartRect(0); }, {"REMOVESTARTRECT 1", "ADDSTARTRECT 9 120 120 180 160 "}},
        {[] { Press("BattleForm.mnuSaveBoxes"), BattleForm->OnDeletePressedOverStartRect(); }, {"REMOVESTARTRECT 9"}},
        {[] {
             // The right edge goes from 35 to 10, which leaves 5 per cent. That is too narrow, so
             // the rectangle is removed.
             Drag({35, 25}, {10, 25});
         },
         {"REMOVESTARTRECT 0"}},
        {[] { Press("BattleForm.mnuLoadBoxes"); }, {"ADDSTARTRECT 0 10 10 70 90 ", "ADDSTARTRECT 9 120 120 180 160 "}},
    };
    for (const auto& [step, lines] : steps)
        EXPECT_EQ(SentBy(step), lines);

    // The file is in per cent. A box without values is left out, a left edge that is no number
    // counts as 0, and the right edge of 150 is cut to 100, so box 2 is sent as 0 40 200 80.
    content.Write(Text("lobby/cache/maps/" + MapHashText(CurrentBattle->MapHash) + ".boxes"),
                  "[Box0]\n[Box2]\nLeft=x\nTop=20\nRight=150\nBottom=40\n");
    EXPECT_EQ(SentByPressing("mnuLoadBoxes"),
              (Lines{"REMOVESTARTRECT 0", "REMOVESTARTRECT 9", "ADDSTARTRECT 2 0 40 200 80 "}));
}

TEST_F(BattleFormTest, KeysAreForTheRectangleBelowTheMouseUnlessTheHostWrites)
{
    Host();
    BattleForm->AddStartRect(0, WholeMap);
    const auto point_at_map = [picture = BattleForm->MapImage->PictureRect()](int x)
    { wxUIActionSimulator().MouseMove(BattleForm->MapImage->ClientToScreen(picture.GetPosition() + wxPoint(x, 20))); };
    // Two different places, so that the pointer really moves over the map wherever it was before.
    point_at_map(10);
    point_at_map(20);
    ASSERT_TRUE(WaitUntil([] { return BattleForm->GetSelectedStartRect() == 0; }));

    const auto type = [](wxWindow& control, const char* keys)
    {
        control.SetFocus();
        EXPECT_TRUE(WaitForKeyboard(control));
        wxUIActionSimulator().Text(keys);
        LetEventsRun(100);
    };
    // As soon as the line holds text, a digit belongs to it, and the rectangle below the mouse
    // keeps its number.
    type(*BattleForm->InputEdit, "in 5");
    EXPECT_EQ(BattleForm->InputEdit->GetValue(), "in 5");
    BattleForm->InputEdit->Clear();
    BattleForm->OptionsTabs->SetSelection(BattleForm->OptionsTabs->FindPage(BattleForm->ModTab));
    auto& motto = Find<wxTextCtrl>("BattleForm.ModOption_motto_Editor");
    type(motto, "5");
    EXPECT_EQ(motto.GetValue(), "5");
    BattleForm->OptionsTabs->SetSelection(BattleForm->OptionsTabs->FindPage(BattleForm->MapTab));
    auto& current = Find<wxSpinCtrlDouble>("BattleForm.MapOption_current_Editor");
    type(current, "5");
    EXPECT_TRUE(current.GetTextValue().Contains("5"));
    EXPECT_TRUE(HasStartRect(0));

    // Nothing is being written here, so key 5 turns rectangle 0 into number 4, which is the key
    // less one.
    type(*BattleForm->ChatRichEdit, "5");
    EXPECT_TRUE(HasStartRect(4));
    // An empty input counts as not writing: the 3 renumbers the rectangle and does not appear in
    // the line.
    type(*BattleForm->InputEdit, "3");
    EXPECT_TRUE(HasStartRect(2));
    EXPECT_TRUE(BattleForm->InputEdit->IsEmpty());
    wxUIActionSimulator().Char(WXK_DELETE);
    EXPECT_TRUE(WaitUntil([] { return !HasStartRect(2); }));
}

TEST_F(BattleFormTest, TheHostsRulesHoldAndTheGameStartsWhenAllAreReady)
{
    Host();
    Press("BattleForm.mnuBlockTeams");
    Receive({"JOINEDBATTLE 2 ann"});
    const std::string no_spectators = "UPDATEBATTLEINFO 0 0 " + MapWords("Twin_Rivers.smf");
    const int ann = plays | synced | Id(4) | Team(4);
    EXPECT_EQ(SentFor({Status("ann", ann)}), Lines{no_spectators});
    // The numbers are blocked, so ann's change from Id(4) and Team(4) to 5 and 0 is answered by
    // putting both back to 4.
    EXPECT_EQ(SentFor({Status("ann", plays | synced | Id(5))}), (Lines{"FORCEALLYNO ann 4", "FORCETEAMNO ann 4"}));

    AutoSpecByRank = true;
    for (const bool is_told : {true, true, false})
    {
        // Makes ann a spectator again, so that her next status is once more a wish to play.
        Receive({Status("ann", ann & ~plays)});
        // The message in the chat comes for the first two times and is then left out, so that the
        // host does not flood it. Adding !is_told to the iterator skips that first line.
        Lines expected = {"SAYBATTLEEX *** Rank limit auto-spec : ann ***", "FORCESPECTATORMODE ann", no_spectators};
        EXPECT_EQ(SentFor({Status("ann", ann)}), Lines(expected.begin() + !is_told, expected.end()));
    }

    // Not everyone is ready yet, so this gives the first of the two boxes that are taken further
    // down.
    BattleForm->StartButtonClick();
    // Both bots have the status 8, which is Id(2). That does not keep the start button disabled,
    // which cid does by not being ready; it is found when the button is pressed.
    Receive({Status("ann", ann | ready), Status("bob", plays | synced | ready), "ADDBOT 2 A ann 8 0 drowse.so",
             "ADDBOT 2 B bob 8 0 LuaAI:Sleeper", "JOINEDBATTLE 2 cid", Status("cid", plays | synced)});
    EXPECT_FALSE(BattleForm->StartButton->IsEnabled());
    Receive({"LEFTBATTLE 2 cid"});
    EXPECT_EQ(EnabledControls(), "DisconnectButton ReadyButton StartButton AdminButton LockedCheckBox");
    Press("BattleForm.StartButton");
    EXPECT_EQ(boxes.Take(), (Boxes{"The battle is not ready to start!",
                                   "Two or more bots share the same team number. Please change that!"}));

    // A script that can't be written starts no game.
    Receive({"UPDATEBOT 2 B 12 0"});
    // Writing a file below it makes script.txt a folder, so the script can't be written under that
    // name.
    content.Write("script.txt/in the way", "");
    EXPECT_EQ(SentByPressing("StartButton"), Lines{MyStatus(plays | synced)});
    EXPECT_EQ(boxes.Take(), Boxes{"Could'nt write the start script file 'script.txt', try again ?"});

    std::filesystem::remove_all(Text(content.GetPath() + "/script.txt"));
    BattleForm->ChosenSettingsProfile = "gone";
    EXPECT_EQ(SentByPressing("StartButton"), Lines{MyStatus(plays | synced)});
    EXPECT_EQ(boxes.Take(), Boxes{"Unknown orvel settings profile name."});

    // Two messages start one game; the guest is greeted through his router, and the settings' name has a blank.
    Press("BattleForm.sspDefaultItem");
    content.Write("my settings.cfg", "");
    OrvelSettingsProfileForm->bePlaying->ChangeValue("my settings.cfg");
    using boost::asio::ip::udp;
    boost::asio::io_context context;
    // Port 0 lets the system choose a free one, which the server then announces as ann's.
    udp::socket guest(context, udp::endpoint(boost::asio::ip::address_v4::loopback(), 0));
    Receive({"CLIENTIPPORT ann 127.0.0.1 " + std::to_string(guest.local_endpoint().port())});
    CurrentBattle->NATType = HolePunching;
    // Both calls are queued before either runs, so the second finds a game that is already
    // starting and must not start another.
    BattleForm->CallAfter(&TBattleForm::OnStartGameMessage);
    BattleForm->CallAfter(&TBattleForm::OnStartGameMessage);
    ASSERT_TRUE(server->WaitForLine("MYSTATUS 0"));
    EXPECT_EQ(std::ranges::count(server->Lines(), "MYSTATUS 1"), 1);
    // Exactly one greeting of 5 bytes, although two messages came.
    EXPECT_EQ(guest.available(), std::string("HELLO").size());
    const std::string infolog = content.Read("infolog.txt");
    EXPECT_NE(infolog.find("The game is over."), infolog.npos) << infolog;
    EXPECT_EQ(infolog.find("Warning"), infolog.npos) << infolog;

    // The chosen settings file is gone. The game has to start all the same, and the old infolog is
    // removed so that the text found below comes from this game.
    std::filesystem::remove(Text(content.GetPath() + "/my settings.cfg"));
    std::filesystem::remove(Text(content.GetPath() + "/infolog.txt"));
    BattleForm->OnStartGameMessage();
    EXPECT_TRUE(WaitUntil([] { return !InGame; }));
    EXPECT_NE(content.Read("infolog.txt").find("The game is over."), std::string::npos) << "with the default settings";
}

TEST_F(BattleFormTest, ALadderLeavesTheHostOnlyWhatItDoesNotFix)
{
    // Equal limits fix a value, so the metal is 700 and its slider is disabled. AnyAmount and
    // AnyChoice leave the unit limit and the end of the game to the host, while the fixed start
    // position takes that choice away.
    TLadder& ladder = *LadderList.emplace_back(std::make_shared<TLadder>(4, "Duel"));
    ladder.StartPos = StartPosRandom;
    ladder.GameMode = TLadder::AnyChoice;
    ladder.MetalMin = ladder.MetalMax = 700;
    ladder.EnergyMin = ladder.UnitsMin = TLadder::AnyAmount;
    ladder.Restricted = {"sunfac", "moonfac"};
    BattleForm->ChangeCurrentMod("Iron Dawn 1.2");
    Open("bob", 2, "Twin_Rivers.smf", NormalBattle, "(ladder 4) Duel");
    // Lets the client read the opened battle before HostBattle needs it.
    Receive({});

    BattleLadderIndex = 0;
    ASSERT_TRUE(BattleForm->HostBattle(2));
    EXPECT_EQ(EnabledControls(),
              "DisconnectButton ReadyButton MySideButton AddBotButton AdminButton LadderButton "
              "LockedCheckBox GameEndRadioGroup UnitsTracker ModOption_fog_Editor MapOption_flood_Editor");
    EXPECT_EQ(BattleForm->MetalTracker->GetValue(), 700);
    EXPECT_TRUE(server->WaitForLine("DISABLEUNITS sunfac moonfac"));
}
} // namespace
