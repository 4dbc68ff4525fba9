/*
 * Puts replay files into a content folder, opens the program's main window and works the replay
 * page with events that are handled before the sending call returns. The tests then read the
 * outcome from the controls themselves: ids by row, cells by column, the players of the selected
 * replay and the state of the watch button. Files and settings have to be in place before the
 * window opens, unless a test lets them arrive later and asks for a reload. A replay is named by
 * its id, because row numbers change with sorting, filtering and deletion.
 */
#include "replay/replay_tab.h"

#include "base/safe_text.h"
#include "battleroom/battleroom_list_ctrl.h"
#include "content/igarvik.h"
#include "controls/art/icon_image_list.h"
#include "mainwindow/main_window.h"
#include "maps/map_ctrl.h"
#include "replay/replay_list_ctrl.h"
#include "replay/replay_list_filter.h"
#include "settings/settings.h"
#include "support/answers.h"
#include "support/program_test.h"
#include "support/replay_file.h"
#include "support/shown_text.h"
#include "support/window_test.h"
#include "support/zip_file.h"
#include "ui/ui.h"

#include <wx/aui/auibook.h>
#include <wx/checkbox.h>
#include <wx/textctrl.h>

#include <random>

namespace
{
using Filter = ReplayListFilter;
using List = ReplayListCtrl;

// The helpers look up the page and its controls anew at each call and keep no pointers to them, so
// they can be static and stay right after a reload.
class ReplayTabTest : public ProgramTest
{
protected:
    ReplayTabTest()
    {
        Configure("/Server/Autoconnect", "0");
        Configure("/Orvel/Paths/default/OrvelBinPath", content.AddEngine());
        content.Write("version.txt", "1.0");
        wxSetEnv("ORVEL_SECONDS", "0");
        wxSetEnv("TZ", "UTC0");
        // Dates are compared as text, so the time zone has to be fixed: second 100 is shown as
        // 00:01:40 only in UTC. tzset makes the C library take over the changed variable.
        tzset();
    }

    /// Files are read in the order in which they are added, so these are their ids too. Gives the file's name.
    std::string Add(const std::string& bytes, const std::string& version = "1.0")
    {
        // Counting from 10000 keeps the number at five digits, so the names sort in the order of
        // adding. Counted from 0, day_10 would sort before day_2.
        const std::string name = "demos/day_" + std::to_string(10000 + m_files++) + "_Map_" + version + ".sdf";
        content.Write(name, bytes);
        return name;
    }

    // Writes five files, of which the third can't be read and gets no id, so the ids are 0 to 3.
    // By id, the dates are 100, 300, 200 and 400, the durations 3725, 90, 90 and 5 seconds, and
    // the players 4, 2, 10 and 2. The expected rows of the tests follow from these numbers; the
    // equal durations and player counts are there for the ties.
    void AddFour()
    {
        Add(ReplayFile{ScriptOfGame("Twin_Rivers.smf", "Iron Dawn 1.2", 4), 100, 3725, 3000}.Bytes());
        Add(ReplayFile{ScriptOfGame("Dry_Lake_v2.smf", "Iron Dawn 1.2", 2), 300, 90, 1500}.Bytes());
        Add("no replay");
        Add(ReplayFile{ScriptOfGame("Salt_Flats.smf", "Mud & Co", 10), 200, 90}.Bytes());
        Add(ReplayFile{ScriptOfGame("Salt_Flats.smf", "Paper Fleet 0.3", 2), 400, 5}.Bytes());
    }

    // Brings the replay page to the front after the start. The page's parent has to be the
    // notebook: the cast to a reference throws if it is another window.
    void Open()
    {
        Start();
        auto& tabs = dynamic_cast<wxAuiNotebook&>(*Page().GetParent());
        tabs.SetSelection(tabs.GetPageIndex(&Page()));
    }

    static ReplayTab& Page() { return ui().GetMainWindow().GetReplayTab(); }

    // Looks only at direct children and gives the first of the wanted type; an id is needed where
    // several share a type, as the buttons do. Throwing ends the test with a message instead of
    // using a null pointer.
    template <typename Control>
    static Control& Child(const wxWindow& parent = Page(), int id = wxID_ANY)
    {
        for (wxWindow* child : parent.GetChildren())
            if (auto* control = dynamic_cast<Control*>(child); control && (id == wxID_ANY || child->GetId() == id))
                return *control;
        throw std::logic_error("no such control");
    }

    // The handler has run when this returns, so a test can check the outcome on its next line. It
    // is not asked whether the control is enabled, so a test can also press a button that a user
    // could not.
    static void Send(wxWindow& control, wxEventType type, int value = 0)
    {
        wxCommandEvent event(type, control.GetId());
        event.SetEventObject(&control);
        event.SetInt(value);
        control.ProcessWindowEvent(event);
    }

    static void Press(ReplayTab::Id id) { Send(Child<wxButton>(Page(), id), wxEVT_BUTTON); }
    // Only the event carries the new state; the box itself is not ticked.
    static void Activate(bool active) { Send(Child<wxCheckBox>(), wxEVT_CHECKBOX, active); }

    /// Types a text; ticks a box; chooses an entry; presses a button until it shows a sign.
    static void Set(Filter::Id id, const wxString& value)
    {
        wxWindow& control = *Child<Filter>().FindWindow(id);
        // SetValue of a text field sends its own event. Boxes and choices change silently when set
        // by code, so the event has to follow for them.
        if (auto* field = dynamic_cast<wxTextCtrl*>(&control))
            return field->SetValue(value);
        if (auto* box = dynamic_cast<wxCheckBox*>(&control))
            return box->SetValue(value == "yes"), Send(control, wxEVT_CHECKBOX);
        if (auto* choice = dynamic_cast<wxChoice*>(&control))
            return choice->SetStringSelection(value), Send(control, wxEVT_CHOICE);
        // The button steps through its signs. The limit of three presses ends the loop even if the
        // wanted sign does not turn up; the rows then tell. If the sign already shows, nothing is
        // sent.
        for (int presses = 0; presses < 3 && control.GetLabel() != value; ++presses)
            Send(control, wxEVT_BUTTON);
    }

    // The id is the data of the row and moves with it, so the row has to be looked up at the
    // moment of selecting.
    static void Select(long id)
    {
        Child<List>().SetItemState(Child<List>().GetIndexFromData(id), wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    }

    // The event is made by hand with nothing but the list's id and the column, which is what a
    // sort needs to know.
    static void ClickHeading(int column)
    {
        wxListEvent click(wxEVT_LIST_COL_CLICK, List::ListId);
        click.SetColumn(column);
        Child<List>().ProcessWindowEvent(click);
    }

    /// The ids from top to bottom.
    static std::string Rows()
    {
        // The ids stand side by side without a separator, so the text is clear only while they
        // have one digit. Tests with more files count rows or ask for the data of one row.
        std::string ids;
        for (long row = 0; row < Child<List>().GetItemCount(); ++row)
            ids += std::to_string(Child<List>().GetItemData(row));
        return ids;
    }

    // A bar follows each cell, the empty ones too, so a missing mod and map show as "|||" and
    // can't shift the other cells unnoticed.
    static wxString Cells(const wxListCtrl& list, long row)
    {
        wxString cells;
        for (int column = 0; column < list.GetColumnCount(); ++column)
            cells << list.GetItemText(row, column) << "|";
        return cells;
    }

    static int CountShownPlayers() { return Child<BattleroomListCtrl>().GetItemCount(); }
    // The tests also use this as the sign that a replay is selected.
    static bool CanWatch() { return Child<wxButton>(Page(), ReplayTab::REPLAY_WATCH).IsEnabled(); }

    /// Wherever a box has broken its lines.
    static bool Shows(const wxString& text) { return OneLine(ShownText()).Contains(OneLine(text)); }

    // This is true at once if no engine runs, so it proves only an end, not a start. The tests
    // therefore look afterwards at what the engine has written.
    static bool WaitForEngine()
    {
        return WaitUntil([] { return !ui().IsOrvelRunning(); });
    }

private:
    // Unreadable files count here but get no id. After AddFour the replay with id 2 is therefore
    // in day_10003, and the next file is day_10005.
    int m_files = 0;
};

TEST_F(ReplayTabTest, ListsWhatIsReadableAndShowsTheSelected)
{
    AddFour();
    Open();
    // The file read last stands on top.
    EXPECT_EQ(Rows(), "3210");
    EXPECT_EQ(Cells(Child<List>(), 3),
              "1970-01-01 00:01:40|Iron Dawn 1.2|Twin_Rivers.smf|4|01:02:05|1.0|3 KB|day_10000_Map_1.0.sdf|");
    EXPECT_FALSE(CanWatch());

    Select(2);
    EXPECT_EQ(CountShownPlayers(), 10);
    // The ampersand is doubled because a single one in a label marks a shortcut letter and would
    // not be shown.
    EXPECT_TRUE(Shows("Mud && Co"));
    Select(0);
    EXPECT_EQ(CountShownPlayers(), 4);
    auto& players = Child<BattleroomListCtrl>();
    EXPECT_EQ(players.GetBattle().GetUserAt(0).GetBattleStatus().side, 1);
    EXPECT_TRUE(CanWatch());
    wxListEvent click(wxEVT_LIST_COL_CLICK, players.GetId());
    click.SetColumn(BattleroomListCtrl::ColumnTeam);
    players.ProcessWindowEvent(click);
    EXPECT_EQ(players.GetItemText(0, BattleroomListCtrl::ColumnNick), "Player3");

    // The same five files come again under new names. The reload adds ids 4 to 7 and drops the
    // selection, with it the players and the button.
    AddFour();
    Press(ReplayTab::REPLAY_RELOAD);
    EXPECT_EQ(Rows(), "76543210");
    EXPECT_EQ(CountShownPlayers(), 0);
    EXPECT_FALSE(CanWatch());
}

TEST_F(ReplayTabTest, APlayerWithoutANameIsNotTheHost)
{
    // The script has neither a host nor a name for its player. Two missing names are equal, which
    // must not be enough to show the player as host.
    Add(ReplayFile{"[GAME]{NumPlayers=1;[PLAYER0]{Team=0;}[TEAM0]{TeamLeader=0;}[ALLYTEAM0]{}}"}.Bytes());
    Open();
    Select(0);
    ASSERT_EQ(CountShownPlayers(), 1);
    wxListItem status;
    status.SetId(0);
    status.SetMask(wxLIST_MASK_IMAGE);
    EXPECT_TRUE(Child<BattleroomListCtrl>().GetItem(status));
    EXPECT_NE(status.GetImage(), icons().ICON_HOST);
}

TEST_F(ReplayTabTest, ANewColumnSortsDownwardsAndTheOlderOnesDecideTies)
{
    AddFour();
    Open();
    Select(1);
    // Another column starts downwards, the same one turns round. Players give 2, 0 and then 3
    // before 1, both with two players, because the shortest duration came first until then. The
    // last click sorts by duration downwards again: 1 and 2 tie at 90 seconds, and 2 goes first
    // because the dates were last sorted upwards.
    const std::pair<int, const char*> clicks[] = {{List::ColumnDuration, "0123"}, {List::ColumnDuration, "3120"},
                                                  {List::ColumnPlayers, "2031"},  {List::ColumnMap, "0231"},
                                                  {List::ColumnDate, "3120"},     {List::ColumnDate, "0213"},
                                                  {List::ColumnDuration, "0213"}};
    for (const auto& [column, rows] : clicks)
    {
        ClickHeading(column);
        EXPECT_EQ(Rows(), rows) << "column " << column;
    }
    EXPECT_EQ(Child<List>().GetSelectedData(), 1);
}

TEST_F(ReplayTabTest, FiltersByEachCriterion)
{
    AddFour();
    Open();
    // A criterion has no effect until the filter is switched on.
    Set(Filter::MapId, "nothing");
    EXPECT_EQ(Rows(), "3210");
    Activate(true);
    EXPECT_EQ(Rows(), "");

    // Each step keeps the criteria of the steps before it, so 0 and 3 at the second "yes" have
    // both their map and their mod. The text "dry l" finds Dry_Lake_v2.smf, as case is ignored and
    // a space matches the underscore; a broken pattern such as "[" finds nothing. Sizes are in KB:
    // 4194304 of them are 2^32 bytes, which would be 0 in 32 bits and let every file pass. 1:02:05
    // is 3725 seconds. Four parts are not read as 90 seconds, while the x in "x:5" counts as 0.
    const std::tuple<Filter::Id, const char*, const char*> steps[] = {
        {Filter::MapId, "dry l", "1"},
        {Filter::MapId, "_v2", ""},
        {Filter::MapId, "^(salt|twin)", "023"},
        {Filter::MapId, "[", ""},
        {Filter::MapId, "", "0123"},
        {Filter::ModId, "IRON", "01"},
        {Filter::ModId, "", "0123"},
        {Filter::OwnMapsId, "yes", "023"},
        {Filter::OwnModsId, "yes", "03"},
        {Filter::OwnMapsId, "no", "013"},
        {Filter::OwnModsId, "no", "0123"},
        {Filter::PlayersId, "4", "0"},
        {Filter::PlayersModeId, "<", "13"},
        {Filter::PlayersModeId, ">", "2"},
        {Filter::PlayersId, "All", "0123"},
        {Filter::FilesizeId, "3", "0"},
        {Filter::FilesizeId, "4194304", ""},
        {Filter::FilesizeModeId, "<", "0123"},
        {Filter::DurationId, "90", "0"},
        {Filter::DurationModeId, "=", "12"},
        {Filter::DurationId, "1:30", "12"},
        {Filter::DurationId, "1:02:05", "0"},
        {Filter::DurationId, "0:0:1:30", "0"},
        {Filter::DurationId, "x:5", "3"},
    };
    for (const auto& [id, value, expected] : steps)
    {
        Set(id, value);
        std::string rows = Rows();
        // Rows that come back are put on top, so their order depends on the steps before. Sorting
        // leaves only the question which rows are there.
        std::ranges::sort(rows);
        EXPECT_EQ(rows, expected) << "control " << id << ": " << value;
    }
    Activate(false);
    // Replay 3 had stayed in the list; 0, 1 and 2 came back one after the other above it.
    EXPECT_EQ(Rows(), "2103");
}

TEST_F(ReplayTabTest, TheSelectionLastsAsLongAsItsRow)
{
    AddFour();
    Open();
    Select(1);
    Activate(true);
    // The row of replay 1 moves as others go and come back. The selection has to move along, both
    // in the list's own index and in the state of the control.
    for (const char* map : {"dry|salt", "dry", ""})
    {
        Set(Filter::MapId, map);
        EXPECT_EQ(Child<List>().GetSelectedRows(), std::vector{Child<List>().GetIndexFromData(1)}) << map;
        EXPECT_EQ(Child<List>().GetSelectedIndex(), Child<List>().GetIndexFromData(1)) << map;
        EXPECT_TRUE(CanWatch());
    }
    Set(Filter::MapId, "salt");
    EXPECT_FALSE(CanWatch());
    // The row has left the list and taken the selection with it, so the button must delete
    // nothing: all four replays are still known.
    Press(ReplayTab::REPLAY_DELETE);
    EXPECT_EQ(Page().GetReplays().GetReplaysMap().size(), 4u);
}

TEST_F(ReplayTabTest, AGameThatComesLaterCountsAtOnce)
{
    AddFour();
    Open();
    Select(1);
    Activate(true);
    Set(Filter::OwnModsId, "yes");
    EXPECT_EQ(Rows(), "310");

    // Replay 2 is the one that lacks its mod. The reload has to apply the filter again without
    // touching the selection of replay 1.
    content.Write("mods/mud/item.lua", "return { name = 'Mud & Co' }");
    ui().ReloadGarvik();
    EXPECT_EQ(Rows(), "2310");
    EXPECT_TRUE(CanWatch());
}

TEST_F(ReplayTabTest, RemembersTheCriteriaButStartsWithoutThem)
{
    AddFour();
    Configure("/ReplayFilter/lastprofile", "old");
    Configure("/ReplayFilter/old/player_num", "5");
    Configure("/ReplayFilter/old/player_mode", "<");
    Open();
    EXPECT_EQ(Rows(), "3210");
    Activate(true);
    EXPECT_EQ(Rows(), "31");
    Set(Filter::DurationId, "1:00");
    const std::string file = (wxGetHomeDir() + "/.quennet/quennet.conf").utf8_string();
    // The file is read after the program has ended, when the criteria have been stored.
    Quit();

    std::stringstream stored;
    stored << std::ifstream(file).rdbuf();
    // Without this section find gives npos and substr throws, which fails the test. The criteria
    // came from the profile "old" but are stored under "default".
    const std::string profile = stored.str().substr(stored.str().find("[ReplayFilter/default]"));
    for (const char* line : {"duration=1:00\n", "player_num=5\n", "player_mode=<\n"})
        EXPECT_NE(profile.find(line), std::string::npos) << line;
}

TEST_F(ReplayTabTest, DeletesTheSelectedFileUnlessItIsReadOnly)
{
    const std::string bytes = ReplayFile{ScriptOfGame("Salt_Flats.smf", "Iron Dawn 1.2", 2)}.Bytes();
    const std::string kept = Add(bytes);
    const std::string deleted = Add(bytes);
    const wxString kept_path = content.GetPath() + "/" + kept;
    // Linux asks for write permission on the folder, not on the file, when a file is deleted. So
    // the deletion is refused only if the program looks at the file's own permissions.
    std::filesystem::permissions(kept_path.utf8_string(), std::filesystem::perms::owner_read);
    Open();

    Select(0);
    Press(ReplayTab::REPLAY_DELETE);
    EXPECT_TRUE(Shows("Could not delete Replay: " + kept_path));
    EXPECT_TRUE(CanWatch());

    Select(1);
    Press(ReplayTab::REPLAY_DELETE);
    EXPECT_EQ(Rows(), "0");
    EXPECT_EQ(content.Read(deleted), "");
    EXPECT_EQ(content.Read(kept), bytes);
    EXPECT_EQ(CountShownPlayers(), 0);
    EXPECT_FALSE(CanWatch());
}

TEST_F(ReplayTabTest, ManyComeInBatchesAndADeletionBetweenThemLosesNone)
{
    Open();
    for (int file = 0; file < 325; ++file)
        Add(ReplayFile{"[GAME]{}"}.Bytes());
    Press(ReplayTab::REPLAY_RELOAD);
    // The first 50 are listed before the button's handler returns; the others come while events
    // run. 325 is no multiple of 50, so the last batch is a partial one.
    EXPECT_EQ(Child<List>().GetItemCount(), 50);
    Select(7);
    Press(ReplayTab::REPLAY_DELETE);
    Select(8);
    // 324 are all but the deleted one: removing a row in the middle of reading must neither skip a
    // file nor read one twice.
    EXPECT_TRUE(WaitUntil([] { return Child<List>().GetItemCount() == 324; }));
    EXPECT_EQ(Child<List>().GetSelectedIndex(), Child<List>().GetIndexFromData(8));

    // The program ends while the next batch is due.
    Press(ReplayTab::REPLAY_RELOAD);
}

TEST_F(ReplayTabTest, AfterAGameItsReplayIsThere)
{
    AddFour();
    const std::string unfinished = Add(ReplayFile{"[GAME]{}"}.Bytes());
    const std::string just_begun = Add("");
    Open();
    Select(1);
    // The unfinished file had id 4 and is read anew as 5, and the empty one, without an id so far,
    // becomes 6. The replays 0 to 3 keep their ids, so the selection lasts and moves to index 4 in
    // 6, 5, 3, 2, 1, 0.
    content.Write(unfinished, ReplayFile{.script = "[GAME]{}", .duration = 60, .game_bytes = 9}.Bytes());
    content.Write(just_begun, ReplayFile{"[GAME]{}"}.Bytes());
    ui().OnOrvelTerminated(true);
    EXPECT_EQ(Rows(), "653210");
    EXPECT_EQ(Cells(Child<List>(), 1), "2009-05-17 21:04:09|||0|00:01:00|1.0|0 KB|day_10005_Map_1.0.sdf|");
    EXPECT_EQ(Child<List>().GetSelectedData(), 1);
    EXPECT_EQ(Child<List>().GetSelectedIndex(), 4);
    EXPECT_TRUE(CanWatch());
}

TEST_F(ReplayTabTest, AreThereOnceTheContentLibraryIsFound)
{
    AddFour();
    Configure("/Orvel/Paths/default/GarvikPath", "/nowhere/garvik.so");
    Open();
    EXPECT_EQ(Rows(), "");
    settings().SetGarvikLib("default", content.GetLibrary());
    ui().ReloadGarvik();
    EXPECT_EQ(Rows(), "3210");
}

TEST_F(ReplayTabTest, WatchesWhatTheEngineHasRecorded)
{
    content.Write("game.txt", R"([GAME] { Mapname=Twin_Rivers.smf; GameType=Iron Dawn 1.2; IsHost=1; MyPlayerName=ann;
        NumPlayers=1; [PLAYER0] { Name=ann; Spectator=0; Team=0; } [AI5] { Name=Rex; ShortName=Dozer; Host=0; Team=1; }
        [TEAM0] { TeamLeader=0; AllyTeam=0; } [TEAM1] { TeamLeader=0; AllyTeam=1; Handicap=20; }
        [ALLYTEAM0] { } [ALLYTEAM1] { } })");
    // The engine records a game here itself, so the page is tested against a replay that this file
    // has not put together. The pretended 61 seconds appear as 00:01:01.
    const wxString play = "cd '" + content.GetPath() + "' && ORVEL_PRETEND_SECONDS=61 ./orvel.exe game.txt";
    ASSERT_EQ(std::system(play.utf8_str()), 0);
    // His own engine will do, although this one has the same version.
    const ContentFolder spare;
    spare.Write("version.txt", "1.0");
    Configure("/Orvel/Paths/spare/GarvikPath", spare.GetLibrary());
    Open();
    // The date is that of the run, so only its century is compared. The bot counts as a player
    // beside ann, which makes two.
    EXPECT_TRUE(Cells(Child<List>(), 0).Matches("20*|Iron Dawn 1.2|Twin_Rivers.smf|2|00:01:01|1.0|0 KB|*.sdf|"));
    Select(0);
    // The script counts teams and allies from 0, the list from 1, so Team=1 and AllyTeam=1 both
    // show as 2.
    EXPECT_TRUE(Cells(Child<BattleroomListCtrl>(), 0).Matches("*|Rex (ann)|2|2|Dozer|20%|"));

    Press(ReplayTab::REPLAY_WATCH);
    ASSERT_TRUE(WaitForEngine());
    EXPECT_TRUE(content.Read("infolog.txt").ends_with("Replay of Twin_Rivers.smf\nThe game is over.\n"));
}

TEST_F(ReplayTabTest, TheSelectedReplaysMapShowsOnceItIsDownloaded)
{
    Add(ReplayFile{ScriptOfGame("Late.smf", "Iron Dawn 1.2", 2)}.Bytes());
    Open();
    Select(0);
    // The map comes after the selection and nothing is selected again, so the reload alone has to
    // make the picture appear.
    content.Write("maps/late/item.lua", "return { name = 'Late.smf', size = { 4, 8 } }");
    ui().ReloadGarvik();
    EXPECT_TRUE(WaitUntil([] { return !Child<MapCtrl>().GetImageRect().IsEmpty(); }));
}

TEST_F(ReplayTabTest, WatchingTakesTheReplaysEngineAndGivesItWhatItLacks)
{
    const ContentFolder other;
    other.Write("version.txt", "2.0");
    Configure("/Orvel/Paths/other/GarvikPath", other.GetLibrary());
    Configure("/Orvel/Paths/other/OrvelBinPath", other.GetPath() + "/engine.sh");
    // This engine only notes its first argument, which is enough to tell which replay it was
    // started with.
    other.Write("engine.sh", "#!/bin/sh\necho \"$1\" >played.txt\n");
    std::filesystem::permissions((other.GetPath() + "/engine.sh").utf8_string(), std::filesystem::perms::owner_all);
    const std::string bytes = ReplayFile{ScriptOfGame("Late.smf", "Late 1", 2)}.Bytes();
    Add(bytes, "3.0");
    Add(bytes, "2.0");
    Open();
    Answers answers(wxID_NO);

    Select(0);
    Press(ReplayTab::REPLAY_WATCH);
    EXPECT_TRUE(Shows("this replay requires version: 3.0\nYour current installed versions are: 1.0 2.0"));

    Select(1);
    Press(ReplayTab::REPLAY_WATCH);
    other.Write("mods/late/item.lua", "return { name = 'Late 1' }");
    answers.meanwhile = [] { ui().ReloadGarvik(); };
    Press(ReplayTab::REPLAY_WATCH);
    // Two presses, two questions: the first stops at the mod. The second gets past it, since the
    // mod now lies in the other engine's folder, and stops at the map.
    EXPECT_EQ(answers.titles, (std::vector<wxString>{"Mod not available", "Map not available"}));
    EXPECT_FALSE(ui().IsOrvelRunning());

    // A download goes to the player's own engine. He may keep it elsewhere, with a link in its place.
    const std::string map = "return { name = 'Late.smf', size = { 4, 4 }, depends = { 'Stones 1', 'Reef 1' } }";
    content.Write("maps/late/item.lua", map);
    const std::filesystem::path folder = content.GetPath().utf8_string();
    WriteZip(folder / "kept/stones.zip", {{"item.lua", "return { name = 'Stones 1', depends = { 'Iron Dawn 1.2' } }"}});
    // The link is relative to the folder mods in which it lies.
    std::filesystem::create_symlink("../kept/stones.zip", folder / "mods/stones.zip");
    ui().ReloadGarvik();
    // With a file in the way the map would lack its game, at the second try, too.
    other.Write("mods/stones.zip", "");
    for (int attempt = 0; attempt < 2; ++attempt)
    {
        Press(ReplayTab::REPLAY_WATCH);
        EXPECT_FALSE(ui().IsOrvelRunning());
        EXPECT_TRUE(Shows("which lacks \"Stones 1\""));
    }
    std::filesystem::remove((other.GetPath() + "/mods/stones.zip").utf8_string());
    Press(ReplayTab::REPLAY_WATCH);
    EXPECT_EQ(other.Read("maps/late/item.lua"), map);
    // Reading follows links. A copy of the link itself would point to a folder kept that the other
    // engine doesn't have, and nothing would be read.
    EXPECT_NE(other.Read("mods/stones.zip"), "");
    // The next battle is played with the player's own engine.
    EXPECT_EQ(settings().GetOrvelCurrentIndex(), "default");
    EXPECT_TRUE(garvik().MapExists("Twin_Rivers.smf"));
    ASSERT_TRUE(WaitForEngine());
    EXPECT_TRUE(other.Read("played.txt").ends_with("_2.0.sdf\n"));

    // The map's other game has come a moment later.
    content.Write("mods/reef/item.lua", "return { name = 'Reef 1' }");
    ui().ReloadGarvik();
    Press(ReplayTab::REPLAY_WATCH);
    // The map was copied earlier, yet what it depends on has to be looked through again.
    EXPECT_NE(other.Read("mods/reef/item.lua"), "");
    ASSERT_TRUE(WaitForEngine());
}

/// One fault in a replay: a byte, a number of the header, a value of the script, or its end.
std::string Mutate(std::string bytes, std::mt19937& random)
{
    const char* const values[] = {"-1", "2147483647", "-2147483648", "99999999999999999999", "nan", "", "%s%n&", "255"};
    // The text must not be empty, or this would divide by zero. No case below empties it: a cut
    // keeps at least one byte, and a changed value leaves its equals sign.
    const size_t place = random() % bytes.size();
    const size_t value = bytes.find('=', place);
    switch (random() % 8)
    {
    case 0:
        bytes[place] = random();
        return bytes;
    case 1:
        return bytes.substr(0, place + 1);
    case 2:
        // Changes one byte of a four-byte number in the header. Taking the smaller of the two
        // positions keeps it inside a text that an earlier cut has shortened.
        return bytes.replace(std::min<size_t>(std::array{20, 56, 64, 72}[random() % 4] + random() % 4, place), 1, 1,
                             random());
    default:
        // If no semicolon follows, the length becomes huge and replace stops at the end of the
        // text, so the rest of the file goes.
        return value == bytes.npos ? bytes
                                   : bytes.replace(value + 1, bytes.find(';', value) - value - 1, values[random() % 8]);
    }
}

TEST_F(ReplayTabTest, MutatedReplaysAreListedOrLeftOut)
{
    // The fixed seed makes a failure repeatable.
    std::mt19937 random(11);
    const std::string whole = ReplayFile{ScriptOfGame("Twin_Rivers.smf", "Iron Dawn 1.2", 3)}.Bytes();
    for (int file = 0; file < 250; ++file)
    {
        std::string bytes = whole;
        for (int faults = 1 + random() % 6; faults > 0; --faults)
            bytes = Mutate(bytes, random);
        Add(bytes);
    }
    const std::string last = Add(whole);
    Open();
    List& list = Child<List>();
    EXPECT_GT(list.GetItemCount(), 100);
    EXPECT_EQ("demos/" + list.GetItemText(0, List::ColumnFile), last);

    Activate(true);
    // Sorts by each column in turn, so that the comparisons meet the odd values which the changed
    // files have brought.
    for (int column = 0; column < List::ColumnCount; ++column)
        ClickHeading(column);
    // Ends because each deletion takes one row. Letting events run only at every fourth count
    // means that many selections are replaced before anything they have put off can finish.
    while (list.GetItemCount() > 0)
    {
        Select(list.GetItemData(random() % list.GetItemCount()));
        ASSERT_TRUE(CanWatch());
        if (list.GetItemCount() % 4 == 0)
            LetEventsRun(20);
        Press(ReplayTab::REPLAY_DELETE);
    }
}
} // namespace
