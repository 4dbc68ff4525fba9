/*
 * Tests downloading and seeding from end to end, against a tracker and a web server that belong to
 * the test. A test usually offers archives, connects, asks for one and handles events until the
 * file is in its place in the content folder. To act in the middle of a transfer, it limits the
 * rate or holds back the web server's answers. Where another player is needed, the real program
 * runs as a second process with a home folder of its own.
 */
#include "app/qn_global_evt_handler.h"
#include "base/process.h"
#include "base/read_file.h"
#include "controls/message_box.h"
#include "support/free_port.h"
#include "torrent/torrent_test.h"

#include <csignal>

namespace fs = std::filesystem;
using enum ArchiveSource;
using enum RowStatus;

namespace
{
// Both lie in the content folder. An archive grows below the first, at the same relative path that
// it has later without this prefix. Info files stay in the second and are used again.
const std::string downloads = "lobby/Quennet/downloads/";
const std::string info_files = "lobby/Quennet/torrents/";

/// Beside the folder that this test runs in.
wxString FindProgram()
{
    // Starts from the test's own executable, so the folder in which the test was called doesn't
    // matter.
    return wxString::FromUTF8(fs::read_symlink("/proc/self/exe").parent_path() / "../quennet");
}

/// The program as a process of its own, for as long as this lives.
class QuennetProcess
{
public:
    // setpriv and env each replace themselves with the next command, so the id is that of the
    // program in the end and signals reach it. The kernel kills it when the test dies, so a crash
    // leaves no process behind.
    explicit QuennetProcess(const wxString& home)
        : m_id(*StartProcess({"setpriv", "--pdeathsig", "KILL", "env", "HOME=" + home, FindProgram()}))
    {
    }

    ~QuennetProcess()
    {
        kill(m_id, SIGTERM);
        // An exit code of 0 means that the program has taken the signal as a wish to quit and has
        // ended in its own way.
        EXPECT_EQ(WaitForProcess(m_id), 0);
    }

private:
    const int m_id;
};

class DownloadTest : public TorrentTest
{
protected:
    /// Another player, whose program connects to the tracker as it starts.
    QuennetProcess StartOtherPlayer(const ContentFolder& home, const std::string& wanted_hash = "")
    {
        // The file has to be there before the process starts, which reads it from its home. The
        // UDP port is a free one, so that two programs on one machine don't want the same. A
        // wanted hash goes into the resume list, as if an earlier run had left it there.
        std::ostringstream text;
        text << "[General]\nfirstrun=0\nSettingsVersion=12\nCacheVersion=9\nAutoUpdate=0\n"
             << "[Orvel/Paths/default]\nGarvikPath=" << home.GetLibrary() << "\n"
             << "[Endpoints]\nTracker1=127.0.0.1:" << webd.tracker.Port() << "\nTrackerWeb=:" << webd.web.Port() << "\n"
             << "[Torrent]\nAutoStartMode=1\nPort=" << FindFreeUdpPort() << "\n";
        if (!wanted_hash.empty())
            text << "[Torrent/ResumeList]\n0=" << wanted_hash << "\n";
        home.Write(".quennet/quennet.conf", text.str());
        return QuennetProcess(home.GetPath());
    }

    /// Leaves it running, with a part of the file on the disk and many seconds to go.
    OfferedArchive BeginSlowDownload()
    {
        const OfferedArchive map = Offer("Slow.smf", Web, 8 << 20);
        Configure("/Torrent/DownloadRate", "200");
        Connect();
        ui().DownloadMap(map.hash, map.name);
        // Of the 8,388,608 bytes, 0.04 is about 335,000: enough to be found on the disk again, and
        // far from the end.
        EXPECT_TRUE(PassUntil([&] { return ProgressOf(map) > 0.04; }));
        EXPECT_LT(ProgressOf(map), 0.9) << "the limit holds for this machine too";
        return map;
    }

    static void LiftLimit()
    {
        settings().SetTorrentDownloadRate(-1);
        // A changed setting reaches the running transfers with this call. A test that leaves it
        // out changes the limit just for the next start.
        torrent().ApplySettings();
    }

    static bool Says(const wxString& text)
    {
        return PassUntil([&] { return ShownText().Contains(text); });
    }

    fs::path InContent(const std::string& name) const { return fs::path(content.GetPath().utf8_string()) / name; }
};
} // namespace

TEST_F(DownloadTest, MapsComeFromTheWeb)
{
    const OfferedArchive first = Offer("First.smf", Web, 3 << 20);
    const OfferedArchive second = Offer("Second.smf", WebByTracker);
    // What an earlier download of that name has left.
    content.Write(downloads + PlaceOf(second), std::string(500'000, 'x'));
    Start();

    // Both wait for the link; one has no hash yet.
    ui().DownloadMap(first.hash, first.name);
    ui().DownloadMap("", second.name);
    // The list holds the hash where one is known and otherwise the name, so a request without a
    // hash isn't lost either.
    EXPECT_EQ(ResumeList(), (Hashes{first.hash, second.name}));
    ASSERT_TRUE(WaitUntil([] { return torrent().IsConnectedToTracker(); }));
    EXPECT_TRUE(Arrives(first));
    EXPECT_TRUE(Arrives(second));
    EXPECT_EQ(ResumeList(), Hashes{});
    // Finished files are moved out of here, not copied.
    EXPECT_TRUE(fs::is_empty(InContent(downloads + "maps")));
    EXPECT_EQ(webd.tracker.Lines("N").size(), 2u);
    EXPECT_EQ(torrent().RequestFileByName(first.name), FileRequestStatus::already_active);

    // The player deletes it and wants it again. Its info file is still here.
    fs::remove(InContent(PlaceOf(first)));
    ui().ReloadGarvik();
    ui().DownloadMap(first.hash, first.name);
    EXPECT_TRUE(Arrives(first));
    // One for each map: the repeated download of the first has used the info file on the disk.
    EXPECT_EQ(webd.web.Requests("/torrents/.*").size(), 2u);
}

TEST_F(DownloadTest, WhatArrivesTogetherIsLoadedOnce)
{
    const OfferedArchive maps[] = {Offer("First.smf", Players), Offer("Second.smf", Players)};
    Connect();
    // The handler stays bound when the test function is over, so it shares the counter instead of
    // pointing to a local variable.
    const auto loads = std::make_shared<int>();
    globalevents().Bind(ContentReloadEvt,
                        [loads](wxCommandEvent& event)
                        {
                            ++*loads;
                            // Lets the event go on to the program's own handlers, which do the
                            // loading.
                            event.Skip();
                        });
    for (const OfferedArchive& map : maps)
    {
        // All of it is here from an earlier try.
        content.Write(downloads + PlaceOf(map), BytesOf(map.file));
        content.Write(info_files + map.hash + ".torrent", map.info_file);
        ui().DownloadMap(map.hash, map.name);
    }
    Pass();
    EXPECT_TRUE(WaitUntil([&] { return ProgressOf(maps[0]) == 1 && ProgressOf(maps[1]) == 1; }));
    EXPECT_TRUE(Arrives(maps[0]));
    EXPECT_TRUE(Arrives(maps[1]));
    // Both files were complete before the same pass, so one reload has to serve both.
    EXPECT_EQ(*loads, 1);
}

TEST_F(DownloadTest, AMapComesFromAnotherPlayer)
{
    const OfferedArchive map = Offer("Rare.smf", Players, 3 << 20);
    const ContentFolder bob;
    // The other player's file has a different name, so it has to be recognised by what is in it.
    bob.Write("maps/as bob calls it.zip", BytesOf(map.file));
    Connect();
    const QuennetProcess process = StartOtherPlayer(bob);

    ui().DownloadMap(map.hash, map.name);
    EXPECT_TRUE(Arrives(map));
    // Shows that the bytes came from the player: the web server wasn't asked for a file at all.
    EXPECT_TRUE(webd.web.Requests("/files/.*").empty());
}

TEST_F(DownloadTest, TwoArchivesOfOneNameComeOneAfterTheOther)
{
    const ContentFolder bob;
    std::vector<OfferedArchive> maps;
    for (const std::string name : {"First", "Second"})
    {
        const std::string bytes = BytesOf(Offer(name + ".smf", Players, 3 << 20).file);
        bob.Write("maps/" + name + ".zip", bytes);
        // The two archives have different contents and hashes but are both called map.zip, so they
        // need the same place in the downloads folder and in the maps folder.
        site.Write(name + "/maps/map.zip", bytes);
        maps.push_back(webd.Offer(fs::path(site.GetPath().utf8_string()) / name / "maps/map.zip", Players));
    }
    Connect();
    ui().DownloadMap(maps[0].hash, maps[0].name);
    // Nobody has the file yet, so the first download holds the place for as long as the test
    // wants. The second can fetch its info file meanwhile, but has to stay queued.
    ASSERT_TRUE(PassUntil([&] { return StatusOf(maps[0].hash) == leeching; }));
    ui().DownloadMap(maps[1].hash, maps[1].name);
    ASSERT_TRUE(PassUntil([&] { return fs::exists(InContent(info_files + maps[1].hash + ".torrent")); }));
    Pass();
    EXPECT_EQ(StatusOf(maps[1].hash), queued);

    const QuennetProcess process = StartOtherPlayer(bob);
    EXPECT_TRUE(Arrives(maps[0]));
    // When the first has moved to the maps folder, the second can be downloaded, but its place
    // there is taken now. Its bytes stay in the downloads folder.
    EXPECT_TRUE(Says("Second.smf could not be downloaded.\nThere is already another file"));
    // Compared with == inside EXPECT_TRUE, since EXPECT_EQ would print megabytes of both files
    // when they differ.
    EXPECT_TRUE(content.Read(PlaceOf(maps[0])) == BytesOf(maps[0].file));
    EXPECT_TRUE(content.Read(downloads + PlaceOf(maps[1])) == BytesOf(maps[1].file));
}

TEST_F(DownloadTest, AMapIsSeededForAsLongAsAnotherPlayerNeedsIt)
{
    const OfferedArchive map = Offer("Rare.smf", Players, 3 << 20);
    Connect();
    // After the tracker has told of it: the player has got it elsewhere.
    Install(map);
    ui().ReloadGarvik();
    const ContentFolder bob;
    // The other program has the hash in its resume list and asks for it by itself as it starts.
    const QuennetProcess process = StartOtherPlayer(bob, map.hash);

    EXPECT_TRUE(WaitUntil([&] { return StatusOf(map.hash) == seeding; }, 60000));
    // Waits for both: the other player has the whole file, and this program has stopped seeding
    // because nobody needs it any more.
    EXPECT_TRUE(WaitUntil([&] { return !bob.Read(PlaceOf(map)).empty() && StatusOf(map.hash) == on_disk; }, 60000));
    EXPECT_TRUE(bob.Read(PlaceOf(map)) == BytesOf(map.file));
    EXPECT_EQ(torrent().GetTable().GetSeedingCount(), 0u);
}

TEST_F(DownloadTest, AGameBringsTheOneThatItDependsOn)
{
    const OfferedArchive core = Offer("Core 1", Web);
    const OfferedArchive rules = Offer("Rules 1", Web, 1000, "depends = { 'Core 1' }");
    // The player asks for the game alone. It needs the rules, and they need the core, so the chain
    // has two steps. Nobody offers "Unknown 1", which must not hold up the others.
    const OfferedArchive game = Offer("Game 1", Web, 1000, "depends = { 'Rules 1', 'Unknown 1' }");
    Connect();
    ui().DownloadMod(game.hash, game.name);
    EXPECT_TRUE(Arrives(game));
    EXPECT_TRUE(Arrives(rules));

    // Even when the link goes before the next pass has asked for it.
    torrent().DisconnectFromTracker();
    // What a game depends on is in the list as soon as the game is loaded, so it outlasts the lost
    // link and is fetched after the next one.
    EXPECT_EQ(ResumeList(), Hashes{core.hash});
    Connect();
    EXPECT_TRUE(Arrives(core));
}

TEST_F(DownloadTest, GoesOnAfterARestart)
{
    const OfferedArchive map = BeginSlowDownload();
    const OfferedArchive late = Offer("Late.smf", Web);
    Receive({});
    // Keeps the fetch of the second info file open, so that the program has to quit in the middle
    // of it.
    webd.web.Hold("/torrents/.*");
    ui().DownloadMap(late.hash, late.name);
    ASSERT_TRUE(PassUntil([&] { return !webd.web.Requests("/torrents/" + late.hash + ".*").empty(); }));

    // Not applied here, so this program stays slow and can't finish before it quits. The process
    // started below reads the new value.
    settings().SetTorrentDownloadRate(-1);
    settings().SetTorrentAutoStartMode(TorrentStartsWithProgram);
    const auto before = std::chrono::steady_clock::now();
    Quit();
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(8)) << "the fetch would wait for 10";
    webd.web.Release();
    // Makes sure that the first program hasn't finished the map, or the second would have nothing
    // to resume.
    EXPECT_EQ(content.Read(PlaceOf(map)), "");

    const QuennetProcess again(wxGetHomeDir());
    // Up to 1200 looks of 50 ms, so 60 seconds. Plain sleeping is enough, since the program in
    // this process has quit and the work is done in the other one.
    for (int look = 0; look < 1200 && !(fs::exists(InContent(PlaceOf(map))) && fs::exists(InContent(PlaceOf(late))));
         ++look)
        wxMilliSleep(50);
    EXPECT_TRUE(content.Read(PlaceOf(map)) == BytesOf(map.file));
    EXPECT_TRUE(content.Read(PlaceOf(late)) == BytesOf(late.file));
}

TEST_F(DownloadTest, GoesOnWithWhatItHasWhenTheTrackerIsBack)
{
    const OfferedArchive map = BeginSlowDownload();
    webd.tracker.CutAll();
    ASSERT_TRUE(WaitUntil([] { return !torrent().IsConnectedToTracker(); }));
    EXPECT_EQ(ResumeList(), Hashes{map.hash});

    // From here on the web has no bytes to give, so progress above 0 can come just from what is on
    // the disk. The count of 0 downloaded bytes confirms it.
    webd.web.AddPage("/files/.*", WebAnswer::NotFound());
    Connect();
    EXPECT_TRUE(PassUntil([&] { return ProgressOf(map) > 0; }));
    EXPECT_EQ(torrent().GetTransferStatus()[std::stoi(map.hash)].downloaded, 0);

    // Cancelled, it doesn't come back.
    EXPECT_TRUE(torrent().RemoveTorrentByHash(map.hash));
    EXPECT_TRUE(Heard("N-|" + map.hash));
    // The second call finds nothing to remove, so it says false.
    EXPECT_FALSE(torrent().RemoveTorrentByHash(map.hash));
    Pass();
    EXPECT_EQ(StatusOf(map.hash), absent);
}

TEST_F(DownloadTest, ACrashForgetsNoRequest)
{
    const OfferedArchive map = Offer("Map.smf", Web);
    // Looks into the settings file itself, for a line of the resume list such as "0=" and the
    // hash. A crash leaves no time for saving, so the request has to be there while the program
    // runs.
    const auto is_on_disk = [&]
    {
        const std::string saved = ReadFileBytes(wxGetHomeDir() + "/.quennet/quennet.conf").value();
        return saved.find("=" + map.hash + "\n") != saved.npos;
    };
    Connect();
    // Without an answer the request stays open, so there is time to find it in the file.
    webd.web.Hold("/torrents/.*");
    ui().DownloadMap(map.hash, map.name);
    EXPECT_TRUE(PassUntil(is_on_disk));
    torrent().RemoveTorrentByHash(map.hash);
    Pass();
    EXPECT_FALSE(is_on_disk());

    // Asks again while the answer to the cancelled request may still be held back. Neither may get
    // in the way of the other.
    ui().DownloadMap(map.hash, map.name);
    webd.web.Release();
    EXPECT_TRUE(Arrives(map));
    Pass();
    EXPECT_FALSE(is_on_disk());
}

TEST_F(DownloadTest, WaitsDuringAGame)
{
    const OfferedArchive map = BeginSlowDownload();
    const OfferedArchive other = Offer("Other.smf", Web);
    ui().OnOrvelStarting();
    LiftLimit();
    ui().DownloadMap(other.hash, other.name);
    // The one entry left is that of the totals. The running download is paused, and the new one
    // isn't begun.
    EXPECT_EQ(torrent().GetTransferStatus().size(), 1u);
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("throttled or paused"); }));
    // Without limit and pause, the rest of the 8 MiB would come from this machine well within two
    // seconds. Fewer than 7 MiB show that lifting the limit hasn't started it again.
    LetEventsRun(2000);
    EXPECT_LT(torrent().GetTransferStatus()[torrent_totals_key].downloaded, 7 << 20);

    // The way out doesn't depend on what the options say by then.
    settings().SetTorrentSuspendMode(1);
    ui().OnOrvelTerminated(true);
    EXPECT_TRUE(Arrives(map));
    EXPECT_TRUE(Arrives(other));
}

TEST_F(DownloadTest, IsThrottledDuringAGameIfThePlayerWantsThat)
{
    // With 1 transfers go on slowly during a game, with 0 they pause.
    Configure("/Torrent/SuspendMode", "1");
    Configure("/Torrent/ThrottledDownloadRate", "100");
    const OfferedArchive map = BeginSlowDownload();
    const auto count_bytes = [] { return torrent().GetTransferStatus()[torrent_totals_key].downloaded; };
    ui().OnOrvelStarting();
    LiftLimit();
    const int64_t before = count_bytes();
    // That bytes still arrive tells throttling from a pause. That they stay below 7 MiB afterwards
    // shows that the lifted limit of normal times isn't used.
    EXPECT_TRUE(WaitUntil([&] { return count_bytes() > before; }, 40000));
    LetEventsRun(2000);
    EXPECT_LT(count_bytes(), 7 << 20);

    // In the middle of the game he wants a pause, and the limits outside of games don't count.
    settings().SetTorrentSuspendMode(0);
    torrent().ApplySettings();
    LetEventsRun(2000);
    EXPECT_LT(count_bytes(), 7 << 20);

    ui().OnOrvelTerminated(true);
    EXPECT_TRUE(Arrives(map));
}

TEST_F(DownloadTest, IsFinishedWhateverTheTrackerSaysMeanwhile)
{
    const OfferedArchive map = BeginSlowDownload();
    const std::string announcement = "T+|" + map.hash + "|" + map.name + "|MAP";
    // The offer comes, goes and comes again in one batch. The download that is under way has to
    // stay the same one, so asking again finds it active.
    Receive({announcement, "T-|" + map.hash, announcement});
    EXPECT_EQ(torrent().RequestFileByHash(map.hash), FileRequestStatus::already_active);
    // Now the offer is gone for good, but what has begun may finish.
    Receive({"T-|" + map.hash});
    LiftLimit();
    EXPECT_TRUE(Arrives(map));
    EXPECT_EQ(torrent().GetTable().GetLeechingCount(), 0u);
}

TEST_F(DownloadTest, FourRunAtATimeInTheOrderOfTheirRequests)
{
    std::vector<OfferedArchive> maps;
    // The names run backwards from F to A, so a queue sorted by name would start the wrong four.
    // No player has the files, so none can finish and free its place.
    for (const char* name : {"F.smf", "E.smf", "D.smf", "C.smf", "B.smf", "A.smf"})
        maps.push_back(Offer(name, Players));
    Connect();
    webd.web.Hold("/torrents/.*");
    for (const OfferedArchive& map : maps)
        EXPECT_EQ(torrent().RequestFileByHash(map.hash), FileRequestStatus::queued_for_download);
    // Waits for at least four requests; the check for exactly four comes later, when a fifth would
    // have had time to show up.
    ASSERT_TRUE(PassUntil([&] { return webd.web.Requests("/torrents/.*").size() >= 4; }));

    // The info files come while a game runs.
    ui().OnOrvelStarting();
    webd.web.Release();
    // Info files are stored during a game too, though no transfer starts from them until it is
    // over.
    ASSERT_TRUE(WaitUntil([&] { return fs::exists(InContent(info_files + maps[3].hash + ".torrent")); }));
    ui().OnOrvelTerminated(true);
    ASSERT_TRUE(PassUntil([] { return torrent().GetTable().GetLeechingCount() == 4; }));
    EXPECT_EQ(webd.web.Requests("/torrents/.*").size(), 4u);
    // Four transfers and the entry for the totals.
    EXPECT_EQ(torrent().GetTransferStatus().size(), 5u);

    // The freed place goes to the fifth request, B.smf, and the sixth goes on waiting.
    torrent().RemoveTorrentByHash(maps[0].hash);
    EXPECT_TRUE(PassUntil([&] { return StatusOf(maps[4].hash) == leeching; }));
    EXPECT_EQ(StatusOf(maps[5].hash), queued);
}

TEST_F(DownloadTest, ABadInfoFileIsToldAndBlocksNothing)
{
    const OfferedArchive map = Offer("Map.smf", Web);
    // Properly encoded, but it describes two files of one byte each, while an archive has to be a
    // single file.
    const std::string two_files = "d4:infod5:filesld6:lengthi1e4:pathl1:aeed6:lengthi1e4:pathl1:beee4:name1:x"
                                  "12:piece lengthi16384e6:pieces20:01234567890123456789ee";
    // Each answer fails at another step: no page, a connection that breaks off after 20 bytes, a
    // text that ends too early, an info entry that is a number, a body of 11 MiB, and content that
    // doesn't suit. The text beside it is the part of the message that the player has to see.
    const std::pair<WebAnswer, const char*> answers[] = {
        {WebAnswer::NotFound(), "404"},
        {WebAnswer{.body = map.info_file}.CutAfter(20), "can't be fetched"},
        {WebAnswer{.body = map.info_file.substr(0, 40)}, "invalid encoding"},
        {WebAnswer{.body = "d4:infoi1ee"}, "invalid encoding"},
        {WebAnswer{.body = std::string(11 << 20, 'd')}, "can't be fetched"},
        {WebAnswer{.body = two_files}, "can't be used"},
    };
    Connect();
    for (const auto& [answer, reason] : answers)
    {
        // Nothing of the former answer may have been stored, or the next request would use that
        // instead of fetching.
        EXPECT_TRUE(content.Read(info_files + map.hash + ".torrent").empty());
        webd.web.AddPage("/torrents/.*", answer);
        ui().DownloadMap(map.hash, map.name);
        EXPECT_TRUE(PassUntil([&] { return StatusOf(map.hash) == absent; })) << reason;
        EXPECT_TRUE(ShownText().Contains(reason)) << ShownText();
        // Takes the bad answer away, so that after the last round the server gives the real info
        // file again.
        webd.web.RemovePage("/torrents/.*");
    }
    EXPECT_TRUE(webd.tracker.Lines("N").empty());

    // A damaged info file on the disk must not block the map: it is fetched anew.
    content.Write(info_files + map.hash + ".torrent", map.info_file.substr(0, 40));
    ui().DownloadMap(map.hash, map.name);
    EXPECT_TRUE(Arrives(map));
}

TEST_F(DownloadTest, AFileThatIsNotOnOfferIsTold)
{
    // One is asked for before there is a link, one before the tracker has told of it.
    Start();
    ui().DownloadMap("12", "Unknown.smf");
    Connect();
    ui().DownloadMap("", "Late.smf");
    const OfferedArchive late = Offer("Late.smf", Web);
    Receive({});
    EXPECT_TRUE(Arrives(late));
    EXPECT_TRUE(Says("Unknown.smf could not be downloaded."));
    EXPECT_FALSE(ShownText().Contains("Late.smf could not"));
    // The player has been told, but the request stays in the list for the day when the tracker
    // offers the file.
    EXPECT_EQ(ResumeList(), Hashes{"12"}) << "somebody may bring it";

    CloseAllMessageBoxes();
    // The old messages have to be gone before the next request, or the last check would find their
    // text.
    ASSERT_TRUE(WaitUntil([] { return !ShownText().Contains("could not be downloaded"); }));
    ui().DownloadMap("13", "Other.smf");
    EXPECT_TRUE(Says("Other.smf could not be downloaded.\nThe tracker doesn't offer it."));
    EXPECT_FALSE(ShownText().Contains("Unknown.smf")) << "once is enough";
}

TEST_F(DownloadTest, NoTextOfTheTrackerLeadsOutOfItsFolder)
{
    OfferedArchive map = Offer("Map.smf", Web);
    const std::string name = "4:name11:Map.smf.zip";
    // In this encoding the number before a string is its length: "Map.smf.zip" has 11 characters
    // and the new name 17. With a wrong number the info file would be refused as broken, and the
    // path would not be put to the test.
    map.info_file.replace(map.info_file.find(name), name.size(), "4:name17:../../../../x.zip");
    webd.web.AddPage(".*torrent", WebAnswer{.body = map.info_file});
    Connect();

    Receive({"T+|../../climber|Climber.smf|MAP"});
    ui().DownloadMap("", "Climber.smf");
    EXPECT_TRUE(Says("Climber.smf could not be downloaded."));
    // A hash with a path in it is turned down before it gets into any address, so the server sees
    // no request.
    EXPECT_TRUE(webd.web.Requests().empty());

    ui().DownloadMap(map.hash, map.name);
    ASSERT_TRUE(PassUntil([&] { return StatusOf(map.hash) == on_disk; }));
    std::vector<fs::path> folders;
    // Searches from the folder above the content, where a file that had climbed out could be
    // found. Exactly one may turn up, in the maps folder. Canonical paths are needed for
    // comparing, as those from the search contain "..".
    for (const fs::path& file : fs::recursive_directory_iterator(InContent("..")))
        if (file.string().ends_with("x.zip"))
            folders.push_back(fs::canonical(file.parent_path()));
    EXPECT_EQ(folders, std::vector{fs::canonical(InContent("maps"))});
}

TEST_F(DownloadTest, AFullDiskIsToldAndGivesUpItsPlace)
{
    const OfferedArchive map = Offer("Map.smf", Web);
    fs::create_directories(InContent(downloads + "maps"));
    // Each write to this device fails as on a full disk. The link stands where the download wants
    // to write, so its folder has to be made first.
    fs::create_symlink("/dev/full", InContent(downloads + PlaceOf(map)));
    Connect();
    ui().DownloadMap(map.hash, map.name);
    EXPECT_TRUE(Says("No space left on device"));
    EXPECT_TRUE(Heard("N-|" + map.hash));
    // The failed download must not keep one of the four places.
    EXPECT_EQ(torrent().GetTable().GetLeechingCount(), 0u);

    // Removes the link and not the device, so the next try writes an ordinary file.
    fs::remove(InContent(downloads + PlaceOf(map)));
    ui().DownloadMap(map.hash, map.name);
    EXPECT_TRUE(Arrives(map));
}

TEST_F(DownloadTest, AnInstalledFileIsNeverOverwritten)
{
    const OfferedArchive map = Offer("Map.smf", Web);
    content.Write(PlaceOf(map), "the player's own");
    Connect();
    ui().DownloadMap(map.hash, map.name);
    EXPECT_TRUE(Says("There is already another file"));
    EXPECT_EQ(content.Read(PlaceOf(map)), "the player's own");
    // The finished download isn't thrown away but stays where it was loaded.
    EXPECT_TRUE(content.Read(downloads + PlaceOf(map)) == BytesOf(map.file));
    EXPECT_EQ(StatusOf(map.hash), on_disk);
}

TEST_F(DownloadTest, ASeedWithOtherBytesIsNeitherWrittenNorKept)
{
    // Both offers have the checksum 77 and so the same hash, but 90,000 and 100,000 bytes. The
    // player has the first file, while the info file from the web describes the second.
    const OfferedArchive own = Offer("Map.smf", Players, 90'000, "checksum = 77");
    Install(own);
    // Read before the second offer, which has the same name.
    const std::string bytes = BytesOf(own.file);
    const OfferedArchive map = Offer("Map.smf", Web, 100'000, "checksum = 77");
    Connect();

    Receive({"S+|77"});
    ASSERT_TRUE(PassUntil([] { return StatusOf("77") == seeding; }));
    // Gives the program time to compare the file with the info file and find that they don't
    // match.
    LetEventsRun(1500);
    Receive({"S-|77"});
    Pass();
    EXPECT_EQ(StatusOf("77"), on_disk);
    Receive({});
    // Bytes that don't match must not turn the seed into a download, which the tracker would hear
    // of, and the player's file has to stay as it was.
    EXPECT_TRUE(webd.tracker.Lines("N").empty());
    EXPECT_TRUE(content.Read(PlaceOf(map)) == bytes);

    // The player may end it, too.
    Receive({"S+|77"});
    ASSERT_TRUE(PassUntil([] { return StatusOf("77") == seeding; }));
    EXPECT_TRUE(torrent().RemoveTorrentByHash("77"));
    Pass();
    EXPECT_EQ(StatusOf("77"), on_disk);
}

TEST_F(DownloadTest, TenSeedsRunUntilTheyAreIdleOrGone)
{
    std::vector<std::string> requests;
    // One more than may be seeded at once, so the eleventh has to wait for a place.
    for (int number = 1; number <= 11; ++number)
    {
        const std::string hash = std::to_string(number);
        Install(Offer(hash + ".smf", Players, 1000, "checksum = " + hash));
        requests.push_back("S+|" + hash + "|3|4");
    }
    Connect();
    TorrentTable& table = torrent().GetTable();
    Receive(requests);
    Pass();
    ASSERT_TRUE(WaitUntil([&] { return table.GetSeedingCount() == 10; }));
    EXPECT_EQ(webd.web.Requests("/torrents/.*").size(), 10u);

    // Which ten were chosen is open, so the test takes one from the table instead of a fixed
    // number.
    const TorrentTable::RowPtr gone = table.ByHandleIndex().begin()->second;
    fs::remove(InContent("maps/" + gone->name.utf8_string() + ".zip"));
    ui().ReloadGarvik();
    // The row still counts as a seed after the reload; this check finds the file missing and ends
    // it, which leaves nine.
    torrent().CheckStoredLocally(gone);
    EXPECT_EQ(gone->status, absent);
    EXPECT_EQ(table.GetSeedingCount(), 9u);

    EXPECT_TRUE(PassUntil([&] { return table.SeedRequests().size() == 1; }));
    EXPECT_EQ(table.GetSeedingCount(), 0u);
    // Ten from the beginning and one for the request that had to wait, so it did get its turn.
    EXPECT_EQ(webd.web.Requests("/torrents/.*").size(), 11u);
}
