/*
 * Tests downloads against a web server of their own, which serves a copy of the site from the
 * test's home folder. A request goes through HttpGetForm, which writes the target file and may
 * check its signature, install it as an update or open it. The other tests cover the list of
 * online maps with its cache and the separate downloader program for maps and games. Message boxes
 * are answered with Yes and their texts kept, so a test can read the outcome. Settings, held pages
 * and prepared files mostly come before Start, since the lobby uses them from its beginning.
 */
#include "base/read_file.h"
#include "common/steady_app.h"
#include "moxwell/browser_spy.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/http_get_form.h"
#include "moxwell/downloads/online_map.h"
#include "moxwell/downloads/online_maps_form.h"
#include "moxwell/downloads/online_maps_threads.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/downloads/update_installer.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/misc/revision.h"
#include "moxwell/moxwell_test.h"
#include "moxwell/news/update_offer.h"
#include "publish/publish.h"
#include "support/answers.h"
#include "webd/webd.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace
{
class DownloadsTest : public MoxwellTest
{
protected:
    // The site is copied because the tests publish into it. The server picks its port itself, so
    // the endpoint can be set only after the server runs. Without a connection at startup no login
    // interferes; a test that needs one switches it on again.
    DownloadsTest()
    {
        std::filesystem::create_directory(site.utf8_string());
        std::filesystem::copy(PROGRAMS_FOLDER "/site/files", (site + "/files").utf8_string());
        webd.emplace(WebdOptions{.site = site.utf8_string()});
        SetEndpoint("ContentSite", wxString::Format("127.0.0.1:%d", webd->web.Port()));
        Configure("ConnectOnStartup", 0);
    }

    // The lobby has to end here: the server, the boxes and the answers are members of this class
    // and are destroyed before the base class gets its turn.
    ~DownloadsTest() override { Quit(); }

    // The tests call this while the lobby runs, and the next download already goes by the new key.
    void TrustThePublisher()
    {
        IniFile settings(content.GetPath() + "/Moxwell.ini");
        settings.WriteString("Settings", "UpdatePublicKey", publisher.GetPublicKey());
        settings.Save(content.GetPath() + "/Moxwell.ini");
    }

    /// Gives the text of the box that ends it, else that of the status.
    wxString Download(const std::string& path, const wxString& target, int options = 0)
    {
        // Boxes of an earlier download would otherwise pass for the outcome of this one.
        boxes.clear();
        EXPECT_TRUE(HttpGetForm->StartDownload({webd->web.Url(path), target, options}));
        EXPECT_TRUE(WaitUntil([] { return !HttpGetForm->IsDownloading(); }));
        return boxes.empty() ? Text("HttpGetForm.StatusLabel") : boxes.back();
    }

    static wxString Text(const wxString& path) { return Find<wxStaticText>(path).GetLabelText(); }

    void UpdateOnlineMaps()
    {
        // The cache is read in the background after the start, and an update must not begin before
        // that has ended.
        ASSERT_TRUE(WaitUntil([] { return !OnlineMapsForm->ReadingCache; }));
        Press("OnlineMapsForm.UpdateButton");
        ASSERT_TRUE(WaitUntil([] { return !OnlineMapsForm->Updating; }));
    }

    /// It holds this lock from its start to its end.
    bool IsDownloaderRunning() const
    {
        const wxString path = content.GetPath() + "/OrvelDownloader.lock";
        // The file is created if it is missing, which counts as not running, because the lock is
        // then free.
        const int lock = open(path.utf8_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
        // LOCK_NB makes flock fail at once instead of waiting for the holder. If it succeeds, this
        // test holds the lock itself until the close below, which lets a downloader start again.
        const bool is_taken = flock(lock, LOCK_EX | LOCK_NB) != 0;
        close(lock);
        return is_taken;
    }

    const wxString site = wxGetHomeDir() + "/site";
    // Members are initialized in the order of their declaration, so the publisher must stand below
    // the site that it takes.
    const Publisher publisher{wxGetHomeDir() + "/key", site};
    // The server starts in the constructor's body, after its folder has been filled, and is
    // therefore empty until then.
    std::optional<Webd> webd;

    std::vector<wxString> boxes;
    // Other dialogs than message boxes get wxID_NONE and leave no text in the list.
    Answers yes{[this](wxDialog& dialog) -> int
                {
                    const auto* box = dynamic_cast<wxMessageDialog*>(&dialog);
                    if (box)
                        boxes.push_back(box->GetMessage());
                    return box ? wxID_YES : wxID_NONE;
                }};
};
} // namespace

TEST_F(DownloadsTest, AnUnsignedFileReplacesOnlyMapsAndGames)
{
    webd->web.AddPage("/get/.*", WebAnswer::Text("new"));
    // The page promises 5000 bytes and ends after 100. The status 200 alone must not pass for
    // success.
    webd->web.AddPage("/cut", WebAnswer::Text(std::string(5000, 'x')).CutAfter(100));
    for (const char* file : {"maps/old.txt", "notes.txt"})
        content.Write(file, "old");
    // The number in the name is that of the process that writes the file. No process has this one,
    // so the start clears the file away; the parent of this test does run, so its file must stay.
    content.Write("download-999999999.part", "of a program that was killed");
    const std::string of_another = "download-" + std::to_string(getppid()) + ".part";
    content.Write(of_another, "of a program that runs");
    Start();
    EXPECT_EQ(content.Read(of_another), "of a program that runs");
    // The search at the end allows no .part file at all, so this one has to go by hand.
    std::filesystem::remove(content.GetPath().utf8_string() + "/" + of_another);

    // Both slashes separate folders, and drives and ".." are dropped: "C:\\..\\../up/fresh.txt"
    // ends in up/fresh.txt, and "maps/../../Lobby" stays below maps. A "*" takes the name from the
    // address without its query. The signature is asked for by the place where the file really
    // ends, so LOBBY in capitals does not get round it.
    const struct
    {
        const char* path;
        const char* target;
        const char* file;
        const char* content;
        const char* outcome;
    } cases[] = {
        {"/cut", "Maps\\old.txt", "maps/old.txt", "old", "Failed : 200"},
        {"/missing", "maps/old.txt", "maps/old.txt", "old", "Failed : 404 Not Found"},
        {"/get/a", "Maps\\old.txt", "maps/old.txt", "new", "Download complete!"},
        {"/get/pack.sdz?x=1", "*", "pack.sdz", "new", "Download complete!"},
        {"/get/a", "C:\\..\\../up/fresh.txt", "up/fresh.txt", "new", "Download complete!"},
        {"/get/a", "notes.txt", "notes.txt", "old", "The file has no valid signature"},
        {"/get/a", "maps/../../Lobby/Python/scripts/x.py", "lobby/Python/scripts/x.py", "", "Download complete!"},
        {"/get/a", "LOBBY\\Python\\scripts\\x.py", "lobby/Python/scripts/x.py", "", "The file has no valid signature"},
        {"/get/a", "tool.EXE", "tool.EXE", "", "The file has no valid signature"},
        {"/get/a", "Quennet.global.conf", "Quennet.global.conf", "", "The file has no valid signature"},
        {"/get/a", "locale/de/a.mo", "locale/de/a.mo", "", "The file has no valid signature"},
        {"/get/a", "notes.txt/below", "notes.txt", "old", "Unable to create file: "},
    };
    // The cases share one folder and depend on their order: the two failures must leave
    // maps/old.txt as it was before the third case replaces it.
    for (const auto& each : cases)
    {
        const wxString outcome = Download(each.path, each.target);
        EXPECT_TRUE(outcome.StartsWith(each.outcome)) << each.target << ": " << outcome;
        EXPECT_EQ(content.Read(each.file), each.content) << each.target;
    }
    for (const auto& entry : std::filesystem::recursive_directory_iterator(content.GetPath().utf8_string()))
        EXPECT_NE(entry.path().extension(), ".part") << entry;
}

TEST_F(DownloadsTest, OnlyASignedUpdateReplacesTheProgram)
{
    const std::string program = "#!/bin/sh\necho \"$@\" >started.txt\n";
    content.Write("release/moxwell_tests", program);
    content.Write("moxwell_tests", "the running program");
    content.Write("notes.txt", "named as the target");
    const wxString release = content.GetPath() + "/release/moxwell_tests";
    wxFileName(release).SetPermissions(0755);
    const auto publish = [&](const Publisher& by, const std::string& archive)
    { by.PublishMoxwell("999", archive, ""); };
    // The target names a file that exists, and an update must pay no heed to it: notes.txt has its
    // old text at the end.
    const auto install = [&] { return Download("/Moxwell_update.7z", "notes.txt", DownloadRequest::program_update); };
    Start({"-debug"});
    // An older copy lies in the way of the running program, which has to move to this name when
    // the new one takes its place.
    content.Write("moxwell_tests.old", "an older one");

    // The same release is tried without a known key, then signed with a foreign one. After that
    // comes a file with the right signature that cannot be unpacked. The program must be untouched
    // after all three.
    publish(publisher, PackMoxwellRelease({release}));
    EXPECT_TRUE(install().Contains("no valid signature")) << "without a key";
    TrustThePublisher();
    publish(Publisher(wxGetHomeDir() + "/other_key", site), PackMoxwellRelease({release}));
    EXPECT_TRUE(install().Contains("no valid signature"));
    publish(publisher, "no archive");
    EXPECT_EQ(install(), "Error 1,2 : Data Error");
    EXPECT_EQ(content.Read("moxwell_tests"), "the running program");

    // An empty text means success. The archive has been unpacked and checked, but the swap is a
    // step of its own.
    EXPECT_EQ(PrepareUpdate(PackMoxwellRelease({release})), "");
    EXPECT_EQ(content.Read("moxwell_tests"), "the running program") << "one that is killed now is gone";
    publish(publisher, PackMoxwellRelease({release}));
    install();
    EXPECT_EQ(content.Read("moxwell_tests"), program);
    EXPECT_EQ(content.Read("moxwell_tests.old"), "the running program");
    EXPECT_EQ(content.Read("notes.txt"), "named as the target");
    EXPECT_TRUE(SteadyApp::IsAskedToEnd());
    // The new program may start only when this one has ended, so nothing has been written yet.
    EXPECT_EQ(content.Read("started.txt"), "");
    Quit();
    // The new program runs on its own after Quit, so the test looks for its trace up to 1000 times
    // 10 ms, ten seconds. It must have been given the arguments of the old one.
    for (int tries = 0; tries < 1000 && content.Read("started.txt").empty(); ++tries)
        wxMilliSleep(10);
    EXPECT_EQ(content.Read("started.txt"), "-debug\n");
}

TEST(PublishTest, OffersMoxwellAsTheRevisionOfTheBuild)
{
    // The stream is a temporary that closes the file at the end of this statement, so the
    // publishing program finds it complete.
    std::ofstream("moxwell") << "program";
    const std::string publish = PROGRAMS_FOLDER "/publish --key key --site site --moxwell http://localhost";
    ASSERT_EQ(std::system((publish + " moxwell moxwell").c_str()), 0);
    const std::string file = ReadFileBytes("site/Moxwell_update_v3.txt").value();
    // The revision is read back from the published file with the lobby's own parser, so both
    // programs must agree on the format as well as on the number.
    EXPECT_EQ(ParseUpdateFile(file, false).value().revision, GetLobbyRevision());
}

TEST_F(DownloadsTest, AnOfferedFileIsOpenedWhenItIsSigned)
{
    constexpr int open = DownloadRequest::offer_to_open;
    constexpr int open_and_end = open | DownloadRequest::close_after_opening;
    const BrowserSpy desktop(content);
    webd->web.AddPage("/get/notes.txt", WebAnswer::Text("unsigned"));
    Start();
    TrustThePublisher();
    // The site has a signature for its update file, so the bytes are published under that name and
    // saved under the target's.
    const auto download_signed = [&](const std::string& bytes, const wxString& target, int options)
    {
        publisher.PublishMoxwell("999", bytes, "");
        return Download("/Moxwell_update.7z", target, options);
    };

    // The unsigned file is saved but not opened, whatever the options ask for.
    EXPECT_TRUE(Download("/get/notes.txt", "*", open_and_end).Contains("was not opened"));
    EXPECT_EQ(download_signed("signed", "more/notes.txt", open),
              "Server says you should now open this file. Would you like to do that now?");
    // The desktop's opener runs as a process of its own, so its note may come a little later.
    EXPECT_TRUE(WaitUntil([&] { return desktop.Opened() == content.GetPath() + "/more/notes.txt\n"; }));
    EXPECT_FALSE(SteadyApp::IsAskedToEnd());

    // This file is a program and is started itself, in the content folder, as its pwd shows. With
    // close_after_opening the lobby then ends as well.
    download_signed("#!/bin/sh\npwd >started.txt\n", "setup", open_and_end);
    EXPECT_TRUE(WaitUntil([&] { return content.Read("started.txt") == content.GetPath() + "\n"; }));
    EXPECT_TRUE(SteadyApp::IsAskedToEnd());
}

TEST_F(DownloadsTest, ASlowSiteHoldsNeitherTheWindowNorTheEnd)
{
    webd->web.AddPage("/slow", WebAnswer::Text("late"));
    // Requests for these pages are accepted but get no answer, so both threads hang as long as the
    // test wants.
    webd->web.Hold("/slow|/maplist.html");
    Start();
    const DownloadRequest request{webd->web.Url("/slow"), "maps/late.txt"};
    // The second request comes while the first one hangs, and it is refused with a box instead of
    // waiting in a queue.
    HttpGetForm->OnStartDownloadMessage(request);
    HttpGetForm->OnStartDownloadMessage(request);
    ASSERT_TRUE(WaitUntil([&] { return !boxes.empty(); }));
    EXPECT_EQ(boxes.back(), "Cannot start download - another download already in progress.");

    // Closing the window cancels the download. No answer had come, so the status is 0.
    HttpGetForm->Close();
    ASSERT_TRUE(WaitUntil([] { return !HttpGetForm->IsDownloading(); }));
    EXPECT_TRUE(Text("HttpGetForm.StatusLabel").StartsWith("Failed : 0"));

    // This time the download and the update of the list both hang when the lobby quits. Quit has
    // to return all the same, and no half-done file may be left as the map.
    HttpGetForm->StartDownload(request);
    ASSERT_TRUE(WaitUntil([] { return !OnlineMapsForm->ReadingCache; }));
    Press("OnlineMapsForm.UpdateButton");
    ASSERT_TRUE(WaitUntil([&] { return !webd->web.Requests("/maplist.html").empty(); }));
    Quit();
    EXPECT_EQ(content.Read("maps/late.txt"), "");
}

TEST_F(DownloadsTest, TheOnlineListFollowsTheSiteAndIsKept)
{
    // The cache is numbered without gaps, and reading stops at the first number that is missing.
    // There is no map1, so map2 is not read and one entry remains.
    content.Write("lobby/cache/online/map0.info", "Gone\r\nhttp://x/Gone.sdz\r\nhttp://\r\nhttp://x/\r\n");
    content.Write("lobby/cache/online/map2.info", "Behind a gap\r\na\r\nb\r\nc\r\n");
    Start();
    const auto& maps = OnlineMapsForm->OnlineMaps;
    ASSERT_TRUE(WaitUntil([&] { return maps.size() == 1; }));

    UpdateOnlineMaps();
    // The site's list replaces the cached one, so "Gone" is gone.
    ASSERT_EQ(maps.size(), 2u);
    EXPECT_EQ(maps[0]->Name + ", " + maps[1]->Name, "Ash Steps, Reed Delta");
    EXPECT_FALSE(maps[0]->IsMinimapLoaded());
    EXPECT_TRUE(maps[1]->IsMinimapLoaded());
    // A second update keeps the minimap that is already loaded, so the picture was asked for once
    // in all.
    UpdateOnlineMaps();
    EXPECT_EQ(webd->web.Requests(".*bmp").size(), 1u);

    // A page without the markers is an error and must not empty the list: entry 0 can still be
    // downloaded below.
    webd->web.AddPage("/maplist.html", WebAnswer::Text("<html>We have moved.</html>"));
    UpdateOnlineMaps();
    EXPECT_EQ(Text("OnlineMapsForm.StatusLabel"), "Error while parsing map html file!");

    boxes.clear();
    OnlineMapsForm->DownloadButtonClick(0);
    ASSERT_TRUE(WaitUntil([&] { return !boxes.empty(); }));
    EXPECT_EQ(content.Read("maps/Ash_Steps.sd7"), ReadFileBytes(site + "/files/Ash_Steps.sd7"));
    EXPECT_TRUE(WaitUntil([] { return MapList.Contains("Ash_Steps.smf"); }));

    const wxString cache = OnlineMapsCacheFolder();
    // The list is written by the time the lobby has ended, so the cache files are compared after
    // that.
    Quit();
    EXPECT_TRUE(content.Read("lobby/cache/online/map1.info").starts_with("Reed Delta\r\n"));
    EXPECT_EQ(content.Read("lobby/cache/online/map1.minimap"), ReadFileBytes(site + "/files/Reed_Delta.bmp"));
}

TEST_F(DownloadsTest, TheDownloaderBringsAMapAndTellsOfOneThatItCannotFind)
{
    Configure("EnableOrvelDownloader", 1);
    Start();
    ASSERT_TRUE(WaitUntil([this] { return IsDownloaderRunning(); }));
    CloseOrvelDownloader(); // as another lobby in this folder does
    ASSERT_TRUE(WaitUntil([this] { return !IsDownloaderRunning(); }));

    wxTextCtrl& line = *MainForm->ActiveTab().InputEdit;
    // The chat line has the keyboard before the download begins. The downloader's window must not
    // take it away, or the typed words would land there.
    ASSERT_TRUE(WaitForKeyboard(line));
    DownloadMap(0, "Nowhere.smf", false);
    LetEventsRun(200);
    wxUIActionSimulator().Text("go on");
    EXPECT_TRUE(WaitUntil([&] { return line.GetValue() == "go on"; }));
    // The second request for the same map joins the first one: Nowhere.smf has the first window,
    // Reed_Delta.smf the one with _1, and there must be none with _2.
    DownloadMap(0, "Reed_Delta.smf", false);
    DownloadMap(0, "Reed_Delta.smf", false);
    EXPECT_FALSE(FindComponentByPath("OrvelDownloaderForm_2"));

    // The count shows that the map was added to the list exactly once. Its window closes by
    // itself, while the failed one stays with its message.
    EXPECT_TRUE(WaitUntil([] { return std::ranges::count(MapList, "Reed_Delta.smf") == 1; }));
    EXPECT_TRUE(WaitUntil([] { return Text("OrvelDownloaderForm.InfoLabel") == "Download failed (Nowhere.smf)"; }));
    EXPECT_FALSE(FindComponentByPath("OrvelDownloaderForm_1"));
}

TEST_F(DownloadsTest, TwoGamesThatNeedTheSameArchiveAtOnceBothGetIt)
{
    const std::string archive(16 << 20, 'x');
    webd->web.AddPage("/files/clay.*", WebAnswer::Text(archive));
    // The shared archive is held back until both games have asked for it, so the two downloads
    // really overlap. Without this one could finish before the other begins and find the file
    // there.
    webd->web.Hold("/files/clay_core.*");
    Configure("EnableOrvelDownloader", 1);
    Start();
    for (const char* game : {"Clay Core 1.0", "Clay Legions 2.1"})
        DownloadMod(0, game, nullptr);
    ASSERT_TRUE(WaitUntil([this] { return webd->web.Requests("/files/clay_core.*").size() == 2; }));
    webd->web.Release();
    for (const char* window : {"OrvelDownloaderForm", "OrvelDownloaderForm_1"})
        EXPECT_TRUE(WaitUntil([&] { return !FindComponentByPath(window); })) << window;
    // The plain comparison keeps a failure from printing 16 MB of text, as EXPECT_EQ would.
    EXPECT_TRUE(content.Read("mods/clay_core.zip") == archive);
    EXPECT_TRUE(content.Read("mods/clay_legions.zip") == archive);
}

TEST_F(DownloadsTest, ADownloadLeadsOnlyIntoTheBattleThatItWasFor)
{
    Configure("EnableOrvelDownloader", 1);
    Configure("ConnectOnStartup", 1);
    LogIn({"ADDUSER ann DE 1", "ADDUSER eve DE 1"});
    const std::string battle = " 127.0.0.1 0 8 0 0 0 Twin_Rivers.smf\ttitle\tIron Dawn 1.2";
    for (const bool is_replaced : {false, true})
    {
        // The battle keeps the id 1 in both rounds. In the second one it is closed during the
        // download and opened anew by eve, so the id alone cannot tell whether it is the same
        // battle; the lobby must not join that one.
        Receive({"BATTLEOPENED 1 0 0 ann" + battle});
        DownloadMod(0, "Glass Orchard 0.1", Battles.Find(1));
        if (is_replaced)
            Receive({"BATTLECLOSED 1", "BATTLEOPENED 1 0 0 eve" + battle});
        ASSERT_TRUE(WaitUntil([] { return !FindComponentByPath("OrvelDownloaderForm"); }, 20'000));
        EXPECT_EQ(server->HasGot("JOINBATTLE 1"), !is_replaced);
        Receive({"BATTLECLOSED 1"});
    }
}

TEST(MapListPageTest, ReadsTheEntriesBetweenItsMarkers)
{
    const wxString entry = "<a href='p'>A b</a> <img src='http://i'> <a href='f/x.sdz'>get</a>";
    // The parts of an entry are joined with "+": page, name, minimap and file. Relative links get
    // the address of the site in front. The second entry has neither picture nor file, so its
    // minimap is empty and its file is the bare address.
    EXPECT_EQ(CreateMapListFromHtml({"<html>", "<--<br>" + entry + "<br><a href='q'>C<br>-->"}, "http://s/"),
              (std::vector<wxString>{"http://s/p+A b+http://i+http://s/f/x.sdz", "http://s/q+++http://s/"}));
    EXPECT_TRUE(CreateMapListFromHtml({}, "").empty());
    // A missing end marker, an empty list and an entry without a link are errors, while a page
    // with no lines at all gives an empty list.
    for (const wxString& page : {"<--<br>" + entry, wxString("<--<br>-->"), wxString("<--<br>no link<br>-->")})
        EXPECT_THROW(CreateMapListFromHtml({page}, ""), std::runtime_error) << page;
    // A plus sign in the name makes five parts instead of four, and the entry is refused with a
    // null pointer.
    EXPECT_FALSE(TOnlineMap::FromPageEntry("p+A+B+m+f"));

    const auto map = TOnlineMap::FromPageEntry("p+A+m+f");
    // The header is that of a 1 x 1 picture whose greatest color value is 0, which no PPM may
    // have. Bytes that make no picture leave the minimap unloaded.
    map->SetMinimap("P3\n1 1\n0\n1 1 1\n");
    EXPECT_FALSE(map->IsMinimapLoaded());
}
