/*
 * Drives a lobby client's battle room from both ends: the tests feed it server lines with Receive,
 * work its controls, and compare what SentBy reports as sent. The fixture loads sample content,
 * and Host or Join then opens battle 1 with bob and his bot in it. Status encodes a member's state
 * both for the lines fed in and for those expected back. An Answers or MenuUser object must stay
 * alive while a test acts, because it responds to the dialogs or menus that open meanwhile. The
 * peer echoes nothing, so a test that needs the server's confirmation has to feed it.
 */
#include "battleroom/room_controls.h"
#include "chat/chat_output.h"
#include "chat/chat_panel.h"
#include "common/open_questions.h"
#include "content/igarvik.h"
#include "lobby/lobby_test.h"
#include "lobby/user_actions.h"
#include "maps/map_ctrl.h"
#include "support/answers.h"
#include "support/content_folder.h"
#include "support/shown_text.h"
#include "support/window_manager.h"

#include <wx/aui/auibook.h>
#include <wx/odcombo.h>
#include <wx/uiaction.h>
#include <wx/utils.h>

#include <random>

namespace
{
using namespace hand;
using Lines = std::vector<std::string>;
using Room = BattleRoomTab;
using List = BattleroomListCtrl;

/// A member's status as the protocol has it. At first he has the battle's content.
struct Status
{
    // Counted from 0, as is ally, while the controls and the list show one more: team 15 is picked
    // as "16".
    int team = 0;
    int ally = 0;
    int side = 0;
    int bonus = 0;
    bool ready = false;
    // Sets bit 10; a spectator is a member without that bit.
    bool plays = true;
    // The tests expect 1 while the client has the battle's content and 2 once the map's file is
    // gone.
    int sync = 1;
    // Red is in the lowest byte, then green, then blue, so 255 is red, 65280 is green and 65535 is
    // yellow.
    int colour = 65535;

    std::string Text() const
    {
        // Nothing is masked, so team and ally must stay below 16 or they spill into the next
        // field. A default Status gives 1 << 10 | 1 << 22 = 4195328, and ready adds 2 to that.
        const int word = ready << 1 | team << 2 | ally << 6 | plays << 10 | bonus << 11 | sync << 22 | side << 24;
        return std::to_string(word) + " " + std::to_string(colour);
    }
    // The form in which the server reports a member; Mine is the form in which the client reports
    // itself.
    std::string Of(const std::string& nick) const { return "CLIENTBATTLESTATUS " + nick + " " + Text(); }
    std::string Mine() const { return "MYBATTLESTATUS " + Text(); }
};

// The colour that the tests expect after a colour dialog answered by Agree. It has the same byte
// order as Status::colour and equals wxBLUE.
constexpr int blue = 0xff0000;

/// Battle 1, "Iron Dawn 1.2" on "Twin_Rivers.smf". The server repeats nothing by itself.
class BattleRoomTest : public LobbyTest
{
protected:
    BattleRoomTest()
    {
        content.AddSamples();
        // Has to come before any call of Map, which reads its hashes from the loaded content.
        EXPECT_TRUE(garvik().LoadGarvikLib(content.GetLibrary()));
        auto& pages = dynamic_cast<wxAuiNotebook&>(*Multiplayer().GetParent());
        // Brings the multiplayer page to the front, since clicks and typed keys reach only what is
        // visible.
        pages.SetSelection(pages.GetPageIndex(&Multiplayer()));
    }

    // Hash first, then name, as the lines carry them. For a map that the content lacks, the tests
    // write a made-up hash such as "77 Lost_Land.smf" by hand.
    static std::string Map(const std::string& name) { return garvik().GetMap(name).hash.utf8_string() + " " + name; }
    static std::string Opened(const std::string& founder)
    {
        // The founder decides the role: with "me" the client is the host, with another name a
        // guest. The two tabs enclose an empty field between the map and the game.
        return "BATTLEOPENED 1 0 0 " + founder + " 10.0.0.1 8452 8 0 0 " + Map("Twin_Rivers.smf") + "\t\tIron Dawn 1.2";
    }

    /// With bob in team 2, and his bot in team 3.
    void Enter(Lines lines)
    {
        // The common lines go behind the caller's, because bob and the bot can only be added once
        // the battle has been opened and entered.
        for (const std::string& line :
             Lines{"REQUESTBATTLESTATUS", "JOINEDBATTLE 1 bob", Status{.team = 1, .ally = 1, .colour = 255}.Of("bob"),
                   "ADDBOT 1 Robot bob " + robot.Text() + " Dozer|1.0", "UPDATEBOT 1 Robot " + robot.Text()})
            lines.push_back(line);
        Receive(lines);
    }

    void Host() { Enter({Opened("me"), "OPENBATTLE 1"}); }
    // Ends with me in team 1, bob in 2, his bot in 3 and ann, the founder, in 4, as the controls
    // count them.
    void Join()
    {
        Enter({Opened("ann"), "JOINBATTLE 1 " + garvik().GetMod("Iron Dawn 1.2").hash.utf8_string(),
               "JOINEDBATTLE 1 me", Status{.team = 3, .ally = 3, .colour = 65280}.Of("ann")});
        // Stands in for the server's echo of my own status, sent apart because it must follow the
        // request for that status in Enter.
        Receive({Status{}.Of("me")});
    }

    struct Step
    {
        const char* what;
        std::function<void()> action;
        Lines sent;
    };

    // Runs the steps in order on one battle, so each step starts from what the earlier ones left
    // behind. An empty list of lines is a demand too: the step must send nothing.
    void Expect(const std::vector<Step>& steps)
    {
        for (const Step& step : steps)
            EXPECT_EQ(SentBy(step.action), step.sent) << step.what;
    }

    // Ends each cell with "|", so that empty cells and missing rows show up in the comparison.
    static wxString Column(const wxListCtrl& list, int column)
    {
        wxString text;
        for (long row = 0; row < list.GetItemCount(); ++row)
            text += list.GetItemText(row, column) + "|";
        return text;
    }

    static wxString Row(const wxString& nick)
    {
        wxString text;
        // Starts at 1, so column 0 is left out of the text.
        for (int column = 1; column < List::ColumnCount; ++column)
            text += Members().GetItemText(FindRow(Members(), List::ColumnNick, nick), column) + "|";
        return text;
    }

    /// The values of the option list, with "*" behind the bold ones.
    static wxString Options()
    {
        const auto& list = RoomControl<wxListCtrl>(Room::OptionListId);
        wxString text;
        for (long row = 0; row < list.GetItemCount(); ++row)
        {
            // A row without a font of its own can give an invalid wxFont, which must not be asked
            // for its weight.
            const wxFont font = list.GetItemFont(row);
            text += list.GetItemText(row, 1) + (font.IsOk() && font.GetWeight() == wxFONTWEIGHT_BOLD ? "*|" : "|");
        }
        return text;
    }

    static wxAuiNotebook& Tabs() { return FindControl<wxAuiNotebook>(Multiplayer()); }
    // Waits rather than looks once, as the pages may outlive for a moment the line that ended the
    // battle.
    static bool ArePagesGone()
    {
        return WaitUntil([] { return FindControls<BattlePage>(Multiplayer()).empty(); });
    }
    static bool Shows(const wxString& text)
    {
        return WaitUntil([&] { return ShownText().Contains(text); });
    }

    ContentFolder content;
    // Tests that change the bot work on a copy, so this stays what Enter has announced.
    const Status robot{.team = 2, .ally = 2, .ready = true, .colour = 255};
};

TEST_F(BattleRoomTest, EachControlOfAGuestEndsInItsLine)
{
    Join();
    const Answers answers(Agree);
    // Changed inside the list of steps below. A braced list is evaluated from left to right, so
    // each expected line includes the earlier changes: ready gives 4195330, and team 15 then adds
    // 15 << 2 = 60 for 4195390. The whole list is built before the first step runs.
    Status me;
    Expect({
        {"ready", [] { Press(Room::ReadyId); }, {(me.ready = true, me.Mine())}},
        {"team", [] { Pick(Room::TeamId, "16"); }, {(me.team = 15, me.Mine())}},
        {"ally", [] { Pick(Room::AllyId, "3"); }, {(me.ally = 2, me.Mine())}},
        {"side", [] { Pick(Room::SideId, "Moon"); }, {(me.side = 1, me.Mine())}},
        {"colour", [] { Press(Room::ColourId); }, {(me.colour = blue, me.Mine())}},
        {"spectator", [] { Press(Room::SpectatorId); }, {(me.plays = false, me.Mine())}},
        {"map", [] { Pick(Room::MapChoiceId, "Salt Flats"); }, {"SAYBATTLEEX suggests Salt_Flats.smf"}},
        {"option", [] { ActivateOption("Fog"); }, {}},
        {"chat", [] { ui().GetActiveChatPanel()->Say("hello"); }, {"SAYBATTLE hello"}},
        {"team of another",
         [] { ChooseForMember("bob", List::BRLIST_TEAM + 4); },
         {"SAYBATTLEEX suggests that bob changes to team #5."}},
        {"leave", [] { Press(Room::LeaveId); }, {"LEAVEBATTLE"}},
    });
    EXPECT_EQ(settings().GetMyLastColour(), *wxBLUE);
    // A guest's pick is only a suggestion, so the control must still show the host's map.
    EXPECT_EQ(RoomControl<wxOwnerDrawnComboBox>(Room::MapChoiceId).GetValue(), "Twin Rivers");
    for (const Room::Id id : {Room::StartId, Room::ManagePlayersId, Room::LockId, Room::AutoHostId, Room::AutoLockId,
                              Room::PresetChoiceId, Room::SavePresetId, Room::DeletePresetId, Room::DefaultPresetId})
        EXPECT_FALSE(RoomControl(id).IsEnabled()) << id;

    // The autohost is switched on in the battle itself, because its button is disabled for a
    // guest. This shows that leaving switches it off.
    Battle& battle = GetServer().GetBattle(1);
    battle.GetAutoHost().SetEnabled(true);
    // LEAVEBATTLE was only the request; the pages go when the server confirms it.
    Receive({"LEFTBATTLE 1 me"});
    EXPECT_FALSE(battle.GetAutoHost().GetEnabled());
    EXPECT_EQ(Tabs().GetPageCount(), 1u);
    EXPECT_TRUE(ArePagesGone());
}

TEST_F(BattleRoomTest, ALateEchoUndoesNoNewerChange)
{
    Join();
    Status me{.side = 1};
    Pick(Room::SideId, "Moon");
    // Kept from before the ready change: it has side 1 but not ready, and arrives after ready was
    // pressed.
    const std::string first_echo = me.Of("me");
    Press(Room::ReadyId);
    me.ready = true;
    Receive({first_echo});
    // Knows of side and ready but not of the ally change that follows, and carries a bonus which
    // only the host can have given.
    Status second_echo = me;
    second_echo.bonus = 20;
    // Shows that the first echo did not take ready back: the line must hold ready, ally 2 and side
    // 1 together.
    EXPECT_EQ(SentBy([] { Pick(Room::AllyId, "3"); }), Lines{(me.ally = 2, me.Mine())});
    Receive({second_echo.Of("me")});
    const UserBattleStatus& status = GetServer().GetMe().GetBattleStatus();
    // The ally of the late echo, 0, loses to the newer 2, while its bonus of 20 is accepted.
    EXPECT_EQ(std::tuple(status.ally, status.handicap), std::tuple(2, 20)) << "the bonus comes from the host";
}

TEST_F(BattleRoomTest, NeitherAHeldArrowKeyNorTheWheelFloodsAnybody)
{
    Join();
    const auto turn = []
    {
        auto& choice = RoomControl<wxComboBox>(Room::TeamId);
        for (int team = 1; team < 10; ++team)
        {
            // SetSelection raises no event by itself, so the event that a user's choice would
            // cause is sent by hand.
            choice.SetSelection(team);
            wxCommandEvent event(wxEVT_COMBOBOX, Room::TeamId);
            choice.ProcessWindowEvent(event);
        }
        // The last choice goes out with a delay, so the action must not end before it has reached
        // my status.
        WaitUntil([] { return RoomPage().GetBattle().GetMe().GetBattleStatus().team == 9; });
    };
    // Of nine quick changes the first is sent at once and the last one later; the seven between
    // them reach nobody.
    EXPECT_EQ(SentBy(turn), (Lines{Status{.team = 1}.Mine(), Status{.team = 9}.Mine()}));

    auto& map = RoomControl<wxOwnerDrawnComboBox>(Room::MapChoiceId);
    wxMouseEvent wheel(wxEVT_MOUSEWHEEL);
    // One notch downwards: the rotation is one whole delta, with a negative sign.
    wheel.m_wheelRotation = -120;
    wheel.m_wheelDelta = 120;
    EXPECT_EQ(SentBy([&] { map.ProcessWindowEvent(wheel); }), Lines{}) << "the map isn't turned";
}

TEST_F(BattleRoomTest, WhatIsWrittenBelongsToTheChatWhateverWasClickedBefore)
{
    Host();
    // Start and the other buttons may ask something when clicked; No keeps those questions from
    // blocking the test.
    const Answers no(wxID_NO);
    const auto on = [](Room::Id id) { return MiddleOf(RoomControl(id)); };
    const auto on_row = [](wxListCtrl& list, int column, const wxString& text)
    {
        const long row = FindRow(list, column, text);
        // A row that is scrolled out of view has no place on the screen to click at.
        list.EnsureVisible(row);
        wxRect bounds;
        list.GetItemRect(row, bounds);
        return list.ClientToScreen(bounds.GetPosition() + wxPoint(40, bounds.height / 2));
    };
    // The points are screen positions taken once, before the first click, so the layout must hold
    // still during the loop.
    const std::pair<const char*, wxPoint> places[] = {
        {"start", on(Room::StartId)},
        {"bot", on(Room::AddBotId)},
        {"lock", on(Room::LockId)},
        {"autohost", on(Room::AutoHostId)},
        {"spectator", on(Room::SpectatorId)},
        {"preset", on(Room::SavePresetId)},
        {"member", on_row(Members(), List::ColumnNick, "bob")},
        {"option", on_row(RoomControl<wxListCtrl>(Room::OptionListId), 0, "Motto")},
        {"minimap", MiddleOf(FindControl<MapCtrl>(RoomPage()))},
        {"said before", MiddleOf(FindControl<ChatOutput>(RoomPage()))},
    };
    wxTextCtrl& line = *RoomPage().GetChatPanel().GetInputLine();
    for (const auto& [what, point] : places)
    {
        // The result is dropped on purpose: a click on lock or bot may send lines of its own, and
        // only the typing below has to be silent.
        SentBy([&] { ClickAt(point), LetEventsRun(50); });
        const auto write = [&]
        {
            // The text has spaces because a space typed at a focused button or check box would
            // operate it instead of being written.
            wxUIActionSimulator().Text("make it 5");
            // The outcome is ignored here, since the check after it fails with the name of the
            // place that was clicked.
            WaitUntil([&] { return line.GetValue() == "make it 5"; }, 2000);
        };
        EXPECT_EQ(SentBy(write), Lines{}) << what;
        EXPECT_EQ(line.GetValue(), "make it 5") << what;
        // Otherwise the next round would append to this text and never match.
        line.Clear();
    }

    const wxWindow& main_tabs = *ui().GetMainWindow().FindWindow(MainWindow::NotebookId);
    // Goes to another main page and back again. The offsets are pixels within the row of tabs, so
    // they depend on the order and width of the tabs.
    for (const int tab : {40, 165})
        ClickAt(main_tabs.ClientToScreen({tab, 15})), LetEventsRun(100);
    EXPECT_TRUE(WaitUntil([&] { return line.HasFocus(); }, 2000)) << "back from another page";
}

TEST_F(BattleRoomTest, TheOpenListOfMapsIsSearchedByLetter)
{
    Host();
    auto& maps = RoomControl<wxOwnerDrawnComboBox>(Room::MapChoiceId);
    wxTextCtrl& line = *RoomPage().GetChatPanel().GetInputLine();
    // Opens the list with a real click, types the text and ends with the key. It waits for the
    // popup to open, because letters typed too early would go to the chat, and to close, so that
    // the choice is made before SentBy returns.
    const auto search = [&](const char* text, int key)
    {
        return SentBy(
            [&]
            {
                ClickAt(MiddleOf(maps));
                EXPECT_TRUE(WaitUntil([&] { return maps.IsPopupShown(); }));
                wxUIActionSimulator().Text(text);
                wxUIActionSimulator().Char(key);
                EXPECT_TRUE(WaitUntil([&] { return !maps.IsPopupShown(); }));
            });
    };
    // Escape must drop the match that was found: nothing is sent and the old map stays.
    EXPECT_EQ(search("salt", WXK_ESCAPE), Lines{});
    EXPECT_EQ(maps.GetValue(), "Twin Rivers");
    EXPECT_EQ(search("salt", WXK_RETURN), Lines{"UPDATEBATTLEINFO 0 0 " + Map("Salt_Flats.smf")});
    EXPECT_EQ(maps.GetValue(), "Salt Flats");

    // The samples also have a map called Night_Moor.smf, so letters that still reached the closed
    // control could change the map.
    EXPECT_EQ(SentBy([] { wxUIActionSimulator().Text("night"); }), Lines{}) << "no list is open";
    EXPECT_TRUE(WaitUntil([&] { return line.GetValue() == "night"; })) << line.GetValue();
}

TEST_F(BattleRoomTest, TheTabKeyLeadsFromTheChatToTheButtons)
{
    Join();
    for (const Room::Id id : {Room::ReadyId, Room::LeaveId})
    {
        // Both directions are tried, as a control that traps the keyboard may do so in only one of
        // them.
        for (const int modifiers : {wxMOD_NONE, wxMOD_SHIFT})
        {
            const wxWindow& control = RoomControl(id);
            // Each round starts from the chat: focus given to the page has to be passed on to it.
            RoomPage().SetFocus();
            ASSERT_TRUE(WaitForKeyboard(RoomPage().GetChatPanel()));
            // The limit turns a circle of controls that never reaches the wanted one into a
            // failure instead of an endless loop.
            for (int steps = 0; steps < 50 && !control.HasFocus(); ++steps)
            {
                wxUIActionSimulator().Char(WXK_TAB, modifiers);
                LetEventsRun(30);
            }
            EXPECT_TRUE(control.HasFocus()) << id << " " << modifiers;
        }
    }
}

TEST_F(BattleRoomTest, TheMenuKeyOpensTheMenuOfTheSelectedMember)
{
    Join();
    Members().SetItemState(0, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    Members().SetFocus();
    ASSERT_TRUE(WaitForKeyboard(Members()));
    int menus = 0;
    const MenuUser user([&](wxMenu&) { ++menus; });
    wxUIActionSimulator().Char(WXK_F10, wxMOD_SHIFT);
    EXPECT_TRUE(WaitUntil([&] { return menus > 0; }));
    // Leaves time for a second menu, since one key press could raise both a key event and a
    // context menu event.
    LetEventsRun(100);
    EXPECT_EQ(menus, 1);
}

TEST_F(BattleRoomTest, WhatTheHostHasChangedIsReadableInASmallWindow)
{
    Join();
    ui().GetMainWindow().SetSize(880, 600);
    const auto& options = RoomControl<wxListCtrl>(Room::OptionListId);
    // Changed values are drawn in bold, which is wider, so the plain font would make the
    // measurement too small.
    const wxFont bold = options.GetFont().Bold();
    const wxString texts[] = {"Start Position Type", "Chose in game"};
    const auto fit = [&]
    {
        constexpr int margins = 8;
        int widths[2];
        for (const int column : {0, 1})
            options.GetTextExtent(texts[column], &widths[column], nullptr, nullptr, nullptr, &bold);
        return widths[0] + margins <= options.GetColumnWidth(0) && widths[1] + margins <= options.GetColumnWidth(1);
    };
    // The columns take their new widths only after the window's resize has been handled, hence the
    // wait.
    EXPECT_TRUE(WaitUntil(fit)) << options.GetColumnWidth(0) << " " << options.GetColumnWidth(1);
}

TEST_F(BattleRoomTest, EachControlOfTheHostEndsInItsLine)
{
    Host();
    Battle& battle = RoomPage().GetBattle();
    EXPECT_TRUE(battle.GetAutoLockOnStart());
    // The host counts as ready, so his box is ticked but can't be changed.
    EXPECT_TRUE(RoomControl<wxCheckBox>(Room::ReadyId).GetValue());
    EXPECT_FALSE(RoomControl(Room::ReadyId).IsEnabled());
    // The server gets a start rectangle here so that the change of map in the steps below has one
    // to remove.
    battle.AddStartRect(1, 0, 0, 50, 50);
    battle.SendHostInfo(HI_StartRects);

    const Answers answers(Agree);
    // Teams 0, 1 and 2 belong to me, bob and Robot, so 3 is the first free one. The colour is
    // asked for before the button is pressed, while the battle is still in the state the button
    // will find.
    const Status new_bot{.team = 3, .ally = 3, .ready = true, .colour = int(ColourToInt(battle.GetNewColour()))};
    // The lock step leaves its mark on the later map line, which still carries the 1 for locked.
    // Bot2 never joins the battle, since no ADDBOT comes back for it.
    Expect({
        {"bot", [] { Press(Room::AddBotId); }, {"ADDBOT Bot2 " + new_bot.Text() + " Dozer|1.0"}},
        {"lock", [] { Press(Room::LockId); }, {"UPDATEBATTLEINFO 0 1 " + Map("Twin_Rivers.smf")}},
        {"option", [] { ActivateOption("Fog"); }, {"SETSCRIPTTAGS game/modoptions/fog=0"}},
        {"no option", [] { ActivateOption("Windspeed"); }, {}},
        {"map",
         [] { Pick(Room::MapChoiceId, "Salt Flats"); },
         {"UPDATEBATTLEINFO 0 1 " + Map("Salt_Flats.smf"), "REMOVESTARTRECT 1"}},
        {"lock balance", [] { ManagePlayers(Room::LockBalanceId); }, {"SAYBATTLEEX has locked player balance changes"}},
        {"and back", [] { ManagePlayers(Room::LockBalanceId); }, {"SAYBATTLEEX has unlocked player balance changes"}},
        {"autolock", [] { Press(Room::AutoLockId); }, {}},
    });
    // It was on at the start, so one press turns it off both in the battle and in the remembered
    // settings.
    EXPECT_FALSE(battle.GetAutoLockOnStart() || settings().GetLastAutoLock());
    Press(Room::AutoHostId);
    Receive({"SAIDBATTLE bob !ring"});
    EXPECT_TRUE(peer.HasGot("RING bob"));

    EXPECT_NE(SentBy([] { ManagePlayers(Room::FixColoursId); }), Lines{}) << "bob and his bot are red";
    // These are references, so the later checks see what balancing has changed without fetching
    // the statuses again.
    const UserBattleStatus& mine = battle.GetMe().GetBattleStatus();
    const UserBattleStatus& bobs = battle.GetUser("bob").GetBattleStatus();
    // Puts bob into my alliance, so that balancing has something to separate.
    Receive({Status{.team = 1, .ally = 0}.Of("bob")});
    EXPECT_EQ(SentBy([] { ManagePlayers(Room::BalanceAlliancesId); }).at(0),
              "SAYBATTLEEX is auto-balancing alliances ...");
    EXPECT_NE(bobs.ally, mine.ally);
    // Puts bob into my team and takes the bot out, which leaves just two players to be spread over
    // teams.
    Receive({Status{.team = 0}.Of("bob"), "REMOVEBOT 1 Robot"});
    ManagePlayers(Room::BalanceTeamsId);
    EXPECT_NE(bobs.team, mine.team);
}

TEST_F(BattleRoomTest, ANewBotIsOfferedAFreeName)
{
    Host();
    // Takes the name Bot3, so the third bot must be offered another one. With Robot alone, the
    // host's test gets Bot2.
    Receive({"ADDBOT 1 Bot3 me " + robot.Text() + " Dozer|1.0"});
    const Answers answers(Agree);
    EXPECT_TRUE(SentBy([] { Press(Room::AddBotId); }).at(0).starts_with("ADDBOT Bot4 "));
}

TEST_F(BattleRoomTest, APresetIsSavedLoadedAndDeleted)
{
    Host();
    const Answers answers(Agree);
    auto& presets = RoomControl<wxOwnerDrawnComboBox>(Room::PresetChoiceId);
    ActivateOption("Flood");
    Press(Room::SavePresetId);
    EXPECT_EQ(presets.GetValue(), "Mine");
    // Moves Flood off the saved value; otherwise loading the preset would change nothing that
    // could be seen.
    ActivateOption("Flood");

    // What has changed since can be taken back, as often as the host likes.
    for (int time = 0; time < 2; ++time)
    {
        // In both rounds the entry picked is the one already shown, which must load the preset
        // again all the same.
        const Lines sent = SentBy([&] { PickByMouse(presets, 0); });
        EXPECT_TRUE(sent.back().starts_with("SETSCRIPTTAGS game/mapoptions/flood=1\t")) << sent.back();
        // Flood is bold because it differs from its default, while the option after it is still at
        // 0.5.
        EXPECT_TRUE(Options().EndsWith("||Yes*|0.5|")) << Options();
        ActivateOption("Flood");
    }

    Press(Room::DefaultPresetId);
    // The default is kept for each game by its name, here for "Iron Dawn 1.2".
    EXPECT_EQ(settings().GetModDefaultPresetName("Iron Dawn 1.2"), "Mine");
    Press(Room::DeletePresetId);
    EXPECT_EQ(presets.GetCount(), 0u);
}

TEST_F(BattleRoomTest, StartAsksWhenSomebodyIsNotReady)
{
    // Set before the engine starts, because a child process takes over the environment it finds at
    // that moment.
    wxSetEnv("ORVEL_SECONDS", "0");
    settings().SetOrvelBinary(settings().GetOrvelCurrentIndex(), content.AddEngine());
    Host();
    const auto start = [this](std::vector<int> buttons)
    {
        // Gives the listed buttons one after another. A dialog too many makes at() throw, and one
        // too few is caught by the count of titles below.
        const Answers answers([&, next = 0](wxDialog&) mutable { return buttons.at(next++); });
        const Lines sent = SentBy([] { Press(Room::StartId); });
        EXPECT_EQ(answers.titles.size(), buttons.size());
        // A start sends other lines as well, so it is reduced to one word; without a start the
        // lines are returned as they are.
        return std::ranges::count(sent, "MYSTATUS 1") ? Lines{"starts"} : sent;
    };
    // Yes to the first question rings bob and does not start. Only No followed by Yes starts the
    // game while he isn't ready.
    EXPECT_EQ(start({wxID_YES}), Lines{"RING bob"});
    EXPECT_EQ(start({wxID_NO, wxID_NO}), Lines{});
    EXPECT_EQ(start({wxID_CANCEL, wxID_CANCEL}), Lines{});
    EXPECT_EQ(start({wxID_NO, wxID_YES}), Lines{"starts"});
    // The next start is only meaningful once the engine of this one has ended.
    ASSERT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));
    // A spectator needn't be ready, so now no question may come up at all.
    Receive({Status{.plays = false}.Of("bob")});
    EXPECT_EQ(start({}), Lines{"starts"});
    EXPECT_TRUE(RoomControl<wxCheckBox>(Room::ReadyId).GetValue());
}

TEST_F(BattleRoomTest, TheSideOfAnotherGameIsNotTakenAlong)
{
    GetServer().GetMe().BattleStatus().side = 2;
    // Had side 2 been kept, the first status sent would be larger by 2 << 24 = 33554432.
    EXPECT_EQ(SentBy([this] { Join(); }).front(), Status{}.Mine());
}

TEST_F(BattleRoomTest, EachItemOfAMembersMenuEndsInItsLine)
{
    Host();
    // The group has to exist before the menu is opened, which lists the groups by position.
    useractions().AddGroup("Friends");
    Answers answers(Agree);
    // Captures by value, since the action runs long after this call and its parameters are gone.
    const auto item = [](const char* nick, int id) { return [=] { ChooseForMember(nick, id); }; };
    Status bot = robot;
    // The ids count from 0 like the protocol: BRLIST_TEAM + 4 forces team 4, the one a guest's
    // suggestion calls #5. The steps with no lines are items that must not reach the server, such
    // as kicking myself or ringing a bot.
    Expect({
        {"team", item("bob", List::BRLIST_TEAM + 4), {"FORCETEAMNO bob 4"}},
        {"ally", item("bob", List::BRLIST_ALLY), {"FORCEALLYNO bob 0"}},
        {"colour", item("bob", List::BRLIST_COLOUR), {"FORCETEAMCOLOR bob " + std::to_string(blue)}},
        {"bonus", item("bob", List::BRLIST_HANDICAP), {"HANDICAP bob 25"}},
        {"spectator", item("bob", List::BRLIST_SPEC), {"FORCESPECTATORMODE bob"}},
        {"ring", item("bob", List::BRLIST_RING), {"RING bob"}},
        {"kick", item("bob", List::BRLIST_KICK), {"KICKFROMBATTLE bob"}},
        {"group", item("bob", QN_GENERIC::UserGroupMenu::ID_FIRST_GROUP), {}},
        {"bot's side", item("Robot", List::BRLIST_SIDE + 1), {"UPDATEBOT Robot " + (bot.side = 1, bot.Text())}},
        {"bot watches", item("Robot", List::BRLIST_SPEC), {}},
        {"ring bot", item("Robot", List::BRLIST_RING), {}},
        {"kick bot", item("Robot", List::BRLIST_KICK), {"REMOVEBOT Robot"}},
        {"kick myself", item("me", List::BRLIST_KICK), {}},
        {"the main window has this id too", item("bob", List::BRLIST_TEAM), {"FORCETEAMNO bob 0"}},
        {"beside the rows", item("nobody", List::BRLIST_KICK), {}},
    });
    // The group step sent nothing, so its effect can only be seen here.
    EXPECT_EQ(useractions().GetGroupOfUser("bob"), "Friends");

    ClickList(Members(), wxEVT_LIST_ITEM_ACTIVATED, FindRow(Members(), List::ColumnNick, "bob"));
    EXPECT_EQ(ui().GetActiveChatPanel(), GetServer().GetUser("bob").chat_panel);
}

TEST_F(BattleRoomTest, FollowsTheMembers)
{
    Join();
    EXPECT_EQ(Members().GetSelectedIndex(), FindRow(Members(), List::ColumnNick, "me"));
    EXPECT_EQ(Row("Robot"), "||||Robot (bob)|3|3|Dozer 1.0|0%|");
    Receive({Status{.team = 4, .side = 2, .bonus = 30}.Of("bob"), Status{.plays = false}.Of("ann")});
    // Team 4 and ally 0 are shown as 5 and 1, and side 2 as s3.
    EXPECT_EQ(Row("bob"), "s3||||bob|5|1|2.5 GHz|30%|");
    // Team, ally and bonus stay empty for a spectator.
    EXPECT_EQ(Row("ann"), "||||ann|||2.0 GHz||");

    const auto order = [] { return Column(Members(), List::ColumnNick); };
    Multiplayer().Update();
    EXPECT_EQ(order(), "me|Robot (bob)|bob|ann|");
    // By nick the names run backwards without regard to case: Robot, me, bob, ann. By CPU, ann's
    // 2.0 GHz comes before bob's 2.5 GHz.
    for (const auto& [column, expected] : {std::pair(List::ColumnNick, "Robot (bob)|me|bob|ann|"),
                                           {List::ColumnCpu, "ann|bob|me|Robot (bob)|"},
                                           {List::ColumnColour, "bob|me|Robot (bob)|ann|"}})
    {
        ClickList(Members(), wxEVT_LIST_COL_CLICK, -1, column);
        EXPECT_EQ(order(), expected);
    }

    const auto& ready = RoomControl<wxCheckBox>(Room::ReadyId);
    const auto& team = RoomControl<wxComboBox>(Room::TeamId);
    // For a spectator the box is ticked and locked although his status has no ready bit. Once he
    // plays again it follows the status, so the tick goes.
    Receive({Status{.team = 6, .side = 9, .plays = false}.Of("me")});
    EXPECT_TRUE(ready.GetValue() && !ready.IsEnabled() && !team.IsEnabled());
    Receive({Status{.team = 6}.Of("me")});
    EXPECT_TRUE(!ready.GetValue() && ready.IsEnabled() && team.IsEnabled());
    EXPECT_EQ(team.GetValue(), "7");

    Receive({"SAIDBATTLE bob gl", "SAIDBATTLEEX bob waves", "REMOVEBOT 1 Robot", "LEFTBATTLE 1 bob"});
    EXPECT_EQ(order(), "me|ann|");
    EXPECT_TRUE(Shows("<bob> gl") && Shows("bob waves") && Shows("bob left"));
    // The bot goes without a word in the chat, unlike bob, whose leaving is announced.
    EXPECT_FALSE(ShownText().Contains("Robot"));
}

TEST_F(BattleRoomTest, FollowsMapAndOptions)
{
    Join();
    // Empty values separate the groups: first the map's figures, then the start and the game's
    // options, and last the map's own options.
    EXPECT_EQ(Options(), "8x8|5-25|20||Fixed||Yes||500|1000|1000|Everything lost||No|0.5|");
    // The unknown option must be passed over without disturbing the others in the same line.
    Receive({"SETSCRIPTTAGS game/startpostype=2\tgame/modoptions/fog=0\tgame/mapoptions/current=2\tgame/unknown=1",
             "ADDSTARTRECT 0 0 0 50 50", "DISABLEUNITS sunfac", "UPDATEBATTLEINFO 1 0 1 " + Map("Twin_Rivers.smf")});
    const wxString of_the_game = "||Chose in game*||No*||500|1000|1000|Everything lost||";
    EXPECT_EQ(Options(), "8x8|5-25|20" + of_the_game + "No|2*|");
    EXPECT_TRUE(RoomControl<wxToggleButton>(Room::LockId).GetValue());

    // The content has no such map, so its figures turn into question marks and its options vanish,
    // while those of the game stay. Its shown name can still be made from the file name.
    Receive({"UPDATEBATTLEINFO 1 0 0 77 Lost_Land.smf", "SETSCRIPTTAGS game/mapoptions/current=1"});
    EXPECT_EQ(Options(), "?x?|?-?|?" + of_the_game);
    EXPECT_EQ(RoomControl<wxOwnerDrawnComboBox>(Room::MapChoiceId).GetValue(), "Lost Land");
}

TEST_F(BattleRoomTest, AMapThatArrivesBringsItsOptions)
{
    Join();
    // Read now, as the hash can't be looked up while the map's file is away.
    const std::string map = Map("Twin_Rivers.smf");
    const std::filesystem::path folder = content.GetPath().utf8_string();
    // The fixture loaded the library directly; ReloadGarvik works with the path in the settings,
    // so it must be there too.
    settings().SetGarvikLib(settings().GetOrvelCurrentIndex(), content.GetLibrary());
    Receive({"UPDATEBATTLEINFO 1 0 0 " + Map("Salt_Flats.smf")});
    std::filesystem::rename(folder / "maps/twin_rivers.zip", folder / "elsewhere");
    ui().ReloadGarvik();
    // The option arrives while its map is missing, and must be kept until the map can tell what it
    // means.
    Receive({"UPDATEBATTLEINFO 1 0 0 " + map, "SETSCRIPTTAGS game/mapoptions/current=2"});
    EXPECT_TRUE(Options().StartsWith("?x?"));

    std::filesystem::rename(folder / "elsewhere", folder / "maps/twin_rivers.zip");
    // Finding the map changes only the sync value, which is enough to make the client report
    // itself again.
    EXPECT_EQ(SentBy([] { ui().ReloadGarvik(); }), Lines{Status{}.Mine()});
    EXPECT_TRUE(Options().StartsWith("8x8") && Options().EndsWith("||No|2*|")) << Options();
    Receive({"SETSCRIPTTAGS game/mapoptions/flood=1"});
    ui().ReloadGarvik();
    peer.CatchUp();
    EXPECT_TRUE(Options().EndsWith("||Yes*|2*|")) << Options();

    std::filesystem::remove(folder / "maps/twin_rivers.zip");
    // With sync 2 the number becomes 2 << 22 | 1 << 10 = 8389632 instead of 4195328.
    EXPECT_EQ(SentBy([] { ui().ReloadGarvik(); }), Lines{Status{.sync = 2}.Mine()});
}

TEST_F(BattleRoomTest, AContentLibraryThatIsFoundAgainBringsTheOptions)
{
    const wxString engine = settings().GetOrvelCurrentIndex();
    const auto look_in = [&](const wxString& library)
    {
        settings().SetGarvikLib(engine, library);
        ui().ReloadGarvik();
        peer.CatchUp();
    };
    // Done before joining, so the battle is entered without any content to look its options up in.
    look_in("/nowhere/garvik.so");
    Join();
    Receive({"SETSCRIPTTAGS game/modoptions/fog=0\tgame/mapoptions/current=2"});
    EXPECT_EQ(Options(), "?x?|?-?|?||Fixed|||");

    // A second failing path in between shows that another fruitless reload doesn't lose the
    // options that were received.
    look_in("/elsewhere/garvik.so");
    look_in(content.GetLibrary());
    EXPECT_EQ(Options(), "8x8|5-25|20||Fixed||No*||500|1000|1000|Everything lost||No|2*|");
}

TEST_F(BattleRoomTest, TheHostsOptionsOutliveTheExchangeOfHisFiles)
{
    settings().SetGarvikLib(settings().GetOrvelCurrentIndex(), content.GetLibrary());
    // Writes the map again under the same name but with other contents, so the reload finds a new
    // hash for it.
    const auto write_map = [this](const std::string& size)
    {
        content.Write("maps/reef/item.lua", "return { name = 'Reef.smf', size = " + size +
                                                ", options = { { type = 'bool', key = 'flood', name = 'Flood' } } }");
        ui().ReloadGarvik();
    };
    write_map("{ 4, 4 }");
    Host();
    Receive(
        {"UPDATEBATTLEINFO 1 0 0 " + Map("Reef.smf"), "SETSCRIPTTAGS game/mapoptions/flood=1\tgame/modoptions/fog=0"});

    // The host has to tell the guests about the exchanged file and then repeat his options, which
    // the new map must not reset to their defaults.
    const Lines sent = SentBy([&] { write_map("{ 6, 4 }"); });
    ASSERT_EQ(sent.size(), 3u);
    // Map is called after the exchange, so this is the hash of the new file.
    EXPECT_EQ(sent[0], "UPDATEBATTLEINFO 0 0 " + Map("Reef.smf"));
    EXPECT_TRUE(sent[1].starts_with("SETSCRIPTTAGS game/mapoptions/flood=1\tgame/modoptions/fog=0\t")) << sent[1];
    EXPECT_EQ(Options(), "6x4|0-0|0||Fixed||No*||500|1000|1000|Everything lost||Yes*|");

    const std::filesystem::path folder = content.GetPath().utf8_string();
    // One reload happens without the game, whose options are unknown then, and the next one must
    // bring them back unchanged.
    std::filesystem::rename(folder / "mods", folder / "elsewhere");
    ui().ReloadGarvik();
    std::filesystem::rename(folder / "elsewhere", folder / "mods");
    ui().ReloadGarvik();
    peer.CatchUp();
    EXPECT_EQ(Options(), "6x4|0-0|0||Fixed||No*||500|1000|1000|Everything lost||Yes*|");
}

TEST_F(BattleRoomTest, LockedBalanceIsGivenBackToWhoChangesIt)
{
    Host();
    ui().GetServer().GetBattle(1).SetLockExternalBalanceChanges(true);
    // The 1 and 1 sent back are the team and ally that bob had from Enter.
    EXPECT_EQ(SentBy([this] { Receive({Status{.team = 7, .ally = 5}.Of("bob")}); }),
              (Lines{"FORCETEAMNO bob 1", "FORCEALLYNO bob 1"}));
}

TEST_F(BattleRoomTest, ItsPagesGoWithTheBattleWhereverTheirTabsAre)
{
    Join();
    ASSERT_EQ(Tabs().GetPageCount(), 5u);
    wxWindow* list = Tabs().GetPage(0);
    // RemovePage takes the page out without destroying its window, so the same list can be put
    // back between the battle's pages.
    Tabs().RemovePage(0);
    Tabs().InsertPage(2, list, "Battle list", true);
    EXPECT_EQ(ui().GetActiveChatPanel(), nullptr);

    // A second battle is entered while the first is still open: its pages replace the old ones, so
    // the count stays at five.
    Receive({"BATTLEOPENED 2 0 0 bob 10.0.0.1 8452 8 0 0 77 Lost_Land.smf\t\tLost Game", "JOINBATTLE 2 77"});
    EXPECT_EQ(Tabs().GetPageCount(), 5u);
    EXPECT_EQ(ui().GetActiveChatPanel(), &RoomPage().GetChatPanel());
    Receive({"BATTLECLOSED 1"});
    EXPECT_EQ(ui().GetRoomBattleId(), 2);

    Receive({"BATTLECLOSED 2"});
    EXPECT_TRUE(Shows("The current battle was closed by the host."));
    EXPECT_EQ(Tabs().GetCurrentPage(), list);
    EXPECT_TRUE(ArePagesGone());
}

TEST_F(BattleRoomTest, ItsEndLeavesThePlayerInAnotherProgram)
{
    Join();
    MainWindow& window = ui().GetMainWindow();
    RoomPage().GetChatPanel().FocusInputBox();
    ASSERT_TRUE(WaitForKeyboard(RoomPage()));
    GoToAnotherProgram();
    ASSERT_TRUE(WaitUntil([&] { return !window.IsActive(); }));
    wxTheApp->SetActive(false, nullptr); // what wxWidgets does in its own event loop
    Receive({"BATTLECLOSED 1"});
    ASSERT_TRUE(Shows("The current battle was closed by the host."));
    // Leaves time for a late dialog or a window that raises itself, either of which would take the
    // keyboard away.
    LetEventsRun(100);
    EXPECT_FALSE(window.IsActive() || FindActiveDialog()) << "he writes in another program";
    window.Raise();
    // The room's pages are gone, so the keyboard has to land on the page that is left.
    EXPECT_TRUE(WaitForKeyboard(*Tabs().GetPage(0)));
}

TEST_F(BattleRoomTest, AnEndedBattleGetsNoAnswerOfADialogOrMenu)
{
    const std::vector<std::function<void()>> questions = {
        [] { Press(Room::StartId); },
        [] { Press(Room::AddBotId); },
        [] { Press(Room::ColourId); },
        [] { Press(Room::SavePresetId); },
        [] { ActivateOption("Fog"); },
        [] { ManagePlayers(Room::BalanceAlliancesId); },
        [] { ManagePlayers(Room::BalanceTeamsId); },
        [] { ChooseForMember("bob", List::BRLIST_COLOUR); },
        [] { ChooseForMember("Robot", List::BRLIST_HANDICAP); },
    };
    // Run while a dialog or menu is open, so the battle is already gone when the answer arrives.
    const auto end = [this] { Receive({"BATTLECLOSED 1"}); };
    const auto expect_silence = [this](const std::function<void()>& action)
    {
        // Opened anew each time, because the action before has closed battle 1.
        Host();
        EXPECT_EQ(SentBy(action), Lines{});
        EXPECT_TRUE(ArePagesGone());
    };
    Answers answers(Agree);
    answers.meanwhile = end;
    for (const auto& question : questions)
        expect_silence(question);
    // The dialog for a preset was agreed to, but its answer came after the end and must not be
    // stored.
    EXPECT_TRUE(settings().GetPresetList().empty());

    // Serves both menus below, so it tries an item of each; the one that the open menu lacks has
    // no effect.
    const MenuUser late(
        [&](wxMenu& menu)
        {
            end();
            Choose(menu, Room::LockBalanceId);
            Choose(menu, List::BRLIST_KICK);
        });
    expect_silence([] { Press(Room::ManagePlayersId); });
    expect_silence([] { RightClickMember("bob"); });
}

TEST_F(BattleRoomTest, SoakWithTheBattleChangingUnderDialogsAndMenus)
{
    // A fixed seed makes a failing round repeatable.
    std::mt19937 random(13);
    // The count must not be 0, as it is the divisor.
    const auto below = [&](size_t count) { return static_cast<int>(random() % count); };
    const auto any = [&](const auto& list) { return list[below(std::size(list))]; };
    const auto any_status = [&]
    { return Status{below(16), below(16), below(4), below(3), !below(2), !!below(4), below(blue)}.Text(); };
    const Lines nicks = {"bob", "cid", "Robot", "ann", "me"};
    // The last map isn't in the content, so the room also has to cope with one it doesn't know.
    const Lines maps = {Map("Twin_Rivers.smf"), Map("Salt_Flats.smf"), Map("Night_Moor.smf"), "77 Lost_Land.smf"};

    // Feeds one to three lines without regard to sense: a member may leave who never came, or a
    // bot may get a user's name. About one time in four a line follows that can take me out of the
    // battle.
    const auto change = [&]
    {
        Lines lines;
        for (int count = 1 + below(3); count > 0; --count)
        {
            const std::string other = nicks[below(3)];
            lines.push_back(any(Lines{
                "CLIENTBATTLESTATUS " + any(nicks) + " " + any_status(), "JOINEDBATTLE 1 " + other,
                "LEFTBATTLE 1 " + other, "REMOVEUSER " + other, "ADDUSER " + other + " DE 1000",
                "ADDBOT 1 " + other + " ann " + any_status() + " Dozer|1.0", "REMOVEBOT 1 " + other,
                "UPDATEBATTLEINFO 1 0 0 " + any(maps), "SETSCRIPTTAGS game/startpostype=" + std::to_string(below(5)),
                "SETSCRIPTTAGS game/mapoptions/flood=1\tgame/modoptions/gamemode=9", "ADDSTARTRECT 1 0 0 90 90",
                "DISABLEUNITS sunfac nothing", "SAIDBATTLE " + other + " hi"}));
        }
        if (below(4) == 0)
            lines.push_back(any(Lines{"BATTLECLOSED 1", "LEFTBATTLE 1 me", "JOINBATTLE 1 77"}));
        Receive(lines);
    };

    Answers answers([&](wxDialog& dialog) { return dialog.GetTitle() == "Not ready" ? wxID_YES : Agree(dialog); });
    answers.meanwhile = change;
    const int items[] = {List::BRLIST_TEAM + 3, List::BRLIST_SIDE + 1,    List::BRLIST_COLOUR, List::BRLIST_HANDICAP,
                         List::BRLIST_SPEC,     List::BRLIST_KICK,        List::BRLIST_RING,   Room::FixColoursId,
                         Room::BalanceTeamsId,  Room::BalanceAlliancesId, Room::LockBalanceId};
    const MenuUser menus(
        [&](wxMenu& menu)
        {
            // The change comes first, so the choices below are made in a menu that shows a state
            // already past.
            change();
            for (int tries = 0; tries < 3; ++tries)
                Choose(menu, any(items));
        });
    const Room::Id buttons[] = {Room::AddBotId,        Room::ColourId,        Room::SavePresetId, Room::DeletePresetId,
                                Room::DefaultPresetId, Room::ManagePlayersId, Room::BrowseMapId};
    // Pressing a button is listed twice to make it twice as likely as each other action.
    const std::vector<std::function<void()>> actions = {
        [&] { Press(any(buttons)); },
        [&] { Press(any(buttons)); },
        [&] { RightClickMember(any(nicks)); },
        [&] {
            ActivateOption(any(Lines{"Flood", "Current", "Game end", "Motto"}));
        },
        [&] { ClickList(Members(), wxEVT_LIST_COL_CLICK, -1, below(List::ColumnCount)); },
    };

    for (int round = 0; round < 80; ++round)
    {
        if (!Multiplayer().GetCurrentBattle())
        {
            Receive({"BATTLECLOSED 1"});
            // Hosts two times out of three, since below(3) is 0 only once in three.
            below(3) ? Host() : Join();
        }
        any(actions)();
        // Fetched after the action, which may have ended the battle or put another in its place.
        const Battle* battle = Multiplayer().GetCurrentBattle();
        // The list must have one row for each member even before the Update below.
        ASSERT_TRUE(!battle || Members().GetItemCount() == int(battle->GetNumUsers())) << round;
        Multiplayer().Update();
    }
    // A lost connection must clear the room away just as the end of a battle does.
    peer.Cut();
    EXPECT_TRUE(ArePagesGone());
}
} // namespace
