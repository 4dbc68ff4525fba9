/*
 * Plays the tracker for the link between it and the program: how the link is opened, lost and
 * closed, and what that does to the table, the resume list, the menu and the messages. A tracker
 * that is away is given by port 1, where nothing is expected to answer. Pass moves the simulated
 * time, while connections and messages come through the event loop, so many checks have to wait.
 * Steps within a test build on one another.
 */
#include "battle/battle.h"
#include "battle/orvel.h"
#include "controls/message_box.h"
#include "lobby/server.h"
#include "mainwindow/main_window.h"
#include "settings/engine_profile.h"
#include "support/answers.h"
#include "torrent/torrent_test.h"

using enum RowStatus;

namespace
{
class TrackerLinkTest : public TorrentTest
{
protected:
    /// Opens the menu, and chooses its one entry for the torrent system.
    static wxString ChooseInMenu()
    {
        MainWindow& window = ui().GetMainWindow();
        // The label is brought up to date when the menu opens, so the one returned at the end is
        // that from before the command, though it is read after it.
        wxMenuEvent opening(wxEVT_MENU_OPEN);
        window.ProcessWindowEvent(opening);
        const wxMenu& tools = *window.GetMenuBar()->GetMenu(1);
        EXPECT_EQ(tools.FindItemByPosition(6)->GetId(), MainWindow::ReloadId);
        window.ProcessCommand(tools.FindItemByPosition(5)->GetId());
        return tools.FindItemByPosition(5)->GetItemLabel();
    }

    static bool TellsOfFailure() { return ShownText().Contains("Tried all known trackers"); }
};
} // namespace

TEST_F(TrackerLinkTest, LinesFillTheTable)
{
    Connect();
    const std::string map = garvik().GetMap("Twin_Rivers.smf").hash.utf8_string();
    const std::string game = garvik().GetMod("Iron Dawn 1.2").hash.utf8_string();
    const auto unknown = static_cast<RowStatus>(-1);
    // The cases share one table, so their order counts. Hash 2 is refused while 1 has the name
    // Salt_Flats.smf, and is taken once T-|1| has removed 1. T-|1\r leaves the row alone, text
    // after the kind is ignored, and an empty kind is refused while an empty name is not.
    const std::tuple<std::string, std::string, RowStatus> cases[] = {
        {"T+|" + map + "|Twin_Rivers.smf|AI", map, absent},
        {"T+|" + map + "|Twin_Rivers.smf|MAP|more", map, on_disk},
        {"T+|" + game + "|Iron Dawn 1.2|MOD", game, on_disk},
        {"T+|1|Salt_Flats.smf|MAP", "1", absent},
        {"T+|2|Salt_Flats.smf|MAP", "2", unknown},
        {"T+|3|Three|", "3", unknown},
        {"t+|3|Three|MAP", "3", unknown},
        {"T+|4||MAP", "4", absent},
        {"|||", "1", absent},
        {"", "1", absent},
        {"M+|1|http://127.0.0.1:1/", "1", absent},
        {"T-|1\r", "1", absent},
        {"T-|1|", "1", unknown},
        {"T+|2|Salt_Flats.smf|MAP", "2", absent},
    };
    for (const auto& [line, hash, status] : cases)
    {
        Receive({line});
        EXPECT_EQ(StatusOf(hash), status) << line;
    }
    EXPECT_EQ(torrent().GetTable().FindByName("Iron Dawn 1.2")->type, IGarvik::MT_MOD);
    EXPECT_EQ(torrent().RequestFileByHash("1"), FileRequestStatus::no_such_file);

    // An archive of another kind can't be seeded.
    std::string info_file = Offer("Other.smf", ArchiveSource::Players).info_file;
    // The replacement has the same length, so the length prefixes inside the torrent file stay
    // right.
    webd.web.AddPage("/torrents/.*", WebAnswer{.body = info_file.replace(info_file.find(".zip"), 4, ".ZIP")});
    Receive({"S+|" + map, "S+|99"});
    // 99 isn't in the table, so its request isn't kept.
    EXPECT_EQ(torrent().GetTable().SeedRequests().size(), 1u);
    EXPECT_TRUE(PassUntil([] { return torrent().GetTable().SeedRequests().empty(); }));
    EXPECT_EQ(StatusOf(map), on_disk);
}

TEST_F(TrackerLinkTest, WhatIsUnfinishedWaitsInTheResumeList)
{
    const OfferedArchive running = Offer("Running.smf", ArchiveSource::Players);
    const OfferedArchive seed = Offer("Seed.smf", ArchiveSource::Players);
    Install(seed);
    // The last run has left these.
    Configure("/Torrent/ResumeList/0", "99");
    Configure("/Torrent/ResumeList/1", running.hash);
    Configure("/Torrent/ResumeList/2", seed.hash);
    Connect();
    Receive({"S+|" + seed.hash, "T+|1|One|MAP", "T+|2|Two|MOD"});
    ASSERT_TRUE(PassUntil([&] { return StatusOf(running.hash) == leeching && StatusOf(seed.hash) == seeding; }));
    // The seed is dropped, as its file is there. The download is still unfinished and 99 isn't on
    // offer, so both stay.
    EXPECT_EQ(ResumeList(), (Hashes{running.hash, "99"}));

    torrent().RequestFileByHash("2");
    torrent().RequestFileByHash("1");
    torrent().DisconnectFromTracker();
    EXPECT_EQ(ResumeList(), (Hashes{"2", "1", running.hash, "99"}));
    EXPECT_TRUE(torrent().GetTable().ByHashIndex().empty());
}

TEST_F(TrackerLinkTest, TheThirdHostIsReached)
{
    // The third address still leads to the local tracker, and start mode 1 connects without a call
    // from here. The two failures on the way must not be told.
    Configure("/Endpoints/Tracker1", "127.0.0.1:1");
    Configure("/Endpoints/Tracker2", "127.0.0.1:1");
    Configure("/Torrent/AutoStartMode", "1");
    Start();
    EXPECT_TRUE(WaitUntil([] { return torrent().IsConnectedToTracker(); }, 30000));
    EXPECT_FALSE(TellsOfFailure());
}

TEST_F(TrackerLinkTest, ATrackerThatIsAwayIsToldOnceAndNothingIsForgotten)
{
    for (const char* tracker : {"Tracker1", "Tracker2", "Tracker3"})
        Configure(wxString("/Endpoints/") + tracker, "127.0.0.1:1");
    Start();
    const auto fails_aloud = []
    {
        // One round for each host: the event loop brings in the failure, and two simulated seconds
        // let the next host be tried.
        for (int host = 0; host < 3; ++host)
        {
            LetEventsRun(50);
            Pass();
        }
        // Looked at before the boxes are closed. The wait after that keeps an old box from
        // counting at the next call.
        const bool is_told = TellsOfFailure();
        CloseAllMessageBoxes();
        EXPECT_TRUE(WaitUntil([] { return !TellsOfFailure(); }));
        return is_told;
    };
    torrent().ConnectToTracker(0);
    EXPECT_TRUE(fails_aloud());
    torrent().ConnectToTracker(0);
    EXPECT_FALSE(fails_aloud());
    // A request by the player makes the next failure worth telling again, and its hash is kept for
    // later.
    ui().DownloadMap("17", "Map.smf");
    EXPECT_TRUE(fails_aloud());
    EXPECT_EQ(ResumeList(), Hashes{"17"});

    settings().SetTorrentAutoStartMode(TorrentStartsWithLogin);
    ui().DownloadMap("", "Other.smf");
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("as soon as you are logged in"); }));
}

TEST_F(TrackerLinkTest, FollowsTheLoginUntilThePlayerTakesOver)
{
    Configure("/Torrent/AutoStartMode", "0");
    LogIn();
    ASSERT_TRUE(WaitUntil([] { return torrent().IsConnectedToTracker(); }));
    ui().Disconnect();
    EXPECT_FALSE(torrent().IsConnectedToTracker());

    EXPECT_EQ(ChooseInMenu(), "Manually &Start Torrent System");
    EXPECT_EQ(settings().GetTorrentAutoStartMode(), 2);
    ASSERT_TRUE(WaitUntil([] { return torrent().IsConnectedToTracker(); }));
    EXPECT_EQ(ChooseInMenu(), "Manually &Stop Torrent System");
    EXPECT_FALSE(torrent().IsConnectedToTracker());
}

TEST_F(TrackerLinkTest, HearsWhoPlaysAndRestsOnlyWhileAnEngineRuns)
{
    using enum TorrentWrapper::ConnectionState;
    // A process takes over the environment when it is started, so this has to come before the
    // engine runs.
    wxSetEnv("ORVEL_SECONDS", "1");
    const wxString engine = content.AddEngine();
    Configure("/Orvel/Paths/default/OrvelBinPath", engine);
    LogIn({"ADDUSER bob DE 3000", "BATTLEOPENED 1 0 0 bob 127.0.0.1 8452 8 0 0 1 Twin_Rivers.smf\tgame\tIron Dawn 1.2",
           "JOINBATTLE 1 1", "JOINEDBATTLE 1 ann", "CLIENTBATTLESTATUS bob 1088 0"});
    Connect();
    ui().OnBattleStarted(ui().GetServer().GetBattle(1));
    EXPECT_EQ(torrent().GetConnectionState(), in_game);
    EXPECT_FALSE(ui().WatchReplay("second.sdf", GetCurrentUsedProfile()));
    EXPECT_EQ(torrent().GetConnectionState(), in_game);
    // bob, who opened the battle, stands first; then comes each participant behind a number.
    EXPECT_TRUE(Heard("SCRIPT|bob|0|ann|1|bob|")) << testing::PrintToString(webd.tracker.Lines());
    EXPECT_TRUE(WaitUntil([] { return torrent().GetConnectionState() == connected; }, 60000));

    EXPECT_FALSE(ui().WatchReplay("a \" can't be passed", GetCurrentUsedProfile()));
    EXPECT_EQ(torrent().GetConnectionState(), connected);
}

TEST_F(TrackerLinkTest, APresetOffersItsMissingMap)
{
    const OfferedArchive map = Offer("Far.smf", ArchiveSource::Web);
    LogIn({"BATTLEOPENED 1 0 0 ann 127.0.0.1 8452 8 0 0 1 Twin_Rivers.smf\tgame\tIron Dawn 1.2"});
    Connect();
    // Yes has to come last, since its request changes the status that the other rows expect to be
    // absent. No clears the map from the stored preset and Cancel leaves it, so each round stores
    // the preset anew.
    const std::tuple<int, const char*, bool> cases[] = {
        {wxID_NO, "", false}, {wxID_CANCEL, "Far.smf", false}, {wxID_YES, "Far.smf", true}};
    for (const auto& [button, stored_map, is_requested] : cases)
    {
        settings().SetHostingPreset("Far", ScopeLobby, {{"mapname", "Far.smf"}, {"numrects", "0"}});
        const Answers answers(button);
        EXPECT_TRUE(ui().GetServer().GetBattle(1).LoadPreset("Far"));
        ASSERT_TRUE(WaitUntil([&] { return answers.titles == std::vector<wxString>{"Map missing"}; }));
        EXPECT_EQ(settings().GetHostingPreset("Far", ScopeLobby)["mapname"], stored_map);
        EXPECT_EQ(StatusOf(map.hash) != absent, is_requested);
    }
    EXPECT_TRUE(Arrives(map));
}
