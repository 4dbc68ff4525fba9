/*
 * The tests run the updater against a web server on this machine. A Publisher signs archives into
 * the folder "site", the server hands them out, and the updater asks, downloads, checks and
 * replaces the test's own program. The fixture plays the player: it answers the question about an
 * update and gathers the texts of other boxes, which the tests compare. A test configures and
 * publishes first, then calls StartInOwnFolder, and only then lets the updater run.
 */
#include "update/updater.h"

#include "base/read_file.h"
#include "base/version.h"
#include "controls/message_box.h"
#include "publish/publish.h"
#include "settings/settings.h"
#include "update/downloaders.h"
#include "webd/webd.h"

#include "support/answers.h"
#include "support/controls.h"
#include "support/log_text.h"
#include "support/program_test.h"
#include "support/window_test.h"
#include "support/zip_file.h"

#include <wx/stattext.h>
#include <wx/stdpaths.h>

#include <atomic>
#include <fstream>
#include <thread>

namespace fs = std::filesystem;

namespace
{
using Files = std::map<std::string, std::string>;
const Files release = {{"quennet.exe", "new program"}, {"locale/de/quennet.mo", "neu"}};
const char* const archive_page = "/windows/.*zip";

bool IsBox(const wxWindow* window)
{
    return dynamic_cast<const CustomMessageBox*>(window) != nullptr;
}

// Gives "caption: " and then one line for each label. The expected texts below rely on this form,
// as in "Success: Update complete".
wxString TextOf(const wxWindow& box)
{
    wxString text = box.GetLabel() + ": ";
    for (const wxStaticText* label : FindControls<wxStaticText>(box))
        text += label->GetLabel() + "\n";
    return text;
}

// A file that can't be read gives "missing", so a comparison fails with a readable text.
std::string Read(const fs::path& file)
{
    return ReadFileBytes(file.string()).value_or("missing");
}

/// Tests run in the folder of their program, which is theirs alone.
class UpdateTest : public ProgramTest
{
protected:
    // The members are ready before this body runs, so port and key can be used. The hard link
    // keeps hold of the file the test started from: if another file takes the program's place, the
    // two names no longer lead to the same one.
    UpdateTest()
    {
        Configure("/Endpoints/Version", host);
        Configure("/Endpoints/Updates", host);
        Configure("/Update/PublicKey", publisher.GetPublicKey());
        fs::create_hard_link(program, "original");
    }

    /// The content library leaves that folder when it is loaded.
    void StartInOwnFolder()
    {
        LogIn();
        fs::current_path(program.parent_path());
    }

    // The archive is written under the same name each time, and only its bytes are given back. The
    // path is absolute, so this works before and after the change of folder.
    std::string Zip(const Files& files) const { return Read(WriteZip(program.parent_path() / "packed.zip", files)); }

    /// Waits for boxes other than the question, closes them, and gives their captions and texts.
    wxString AwaitBoxes()
    {
        EXPECT_TRUE(WaitUntil([&] { return CollectBoxes(); }));
        // One that is closed before it has reached the screen may still show itself, when the next dialog opens.
        EXPECT_TRUE(WaitUntil([] { return std::ranges::none_of(wxTopLevelWindows, IsBox); }));
        // Empties the collection as it is handed over, so the next call sees only new boxes.
        return std::exchange(m_boxes, wxString());
    }

    bool CollectBoxes()
    {
        for (wxWindow* window : wxTopLevelWindows)
        {
            // Destroy only marks a window for deletion, so it stays in the list for a while.
            // Without the second condition its text would be collected again on each round of the
            // wait.
            if (IsBox(window) && !wxTheApp->IsScheduledForDestruction(window))
            {
                m_boxes += TextOf(*window);
                window->Destroy();
            }
        }
        return !m_boxes.empty();
    }

    // For checks that end in a box. Where silence is expected, call CheckForUpdates and
    // CollectBoxes instead, since this would wait in vain.
    wxString Update()
    {
        updater().CheckForUpdates();
        return AwaitBoxes();
    }

    // Asks whether it is the same file, not whether the contents are equal. A copy put in its
    // place counts as a change.
    bool IsUnchanged() const { return fs::exists(program) && fs::equivalent(program, "original"); }

    // Read once, at the start. After the running program has been renamed, the link in /proc would
    // lead to its new name.
    const fs::path program = fs::read_symlink("/proc/self/exe");
    const fs::path backup = program.string() + ".bak";
    Publisher publisher{"update.key", "site"};
    // The path is made absolute because the tests change the current folder later. The server has
    // to be declared before host, which asks it for its port.
    Webd webd{{.site = fs::absolute("site")}};
    const wxString host = wxString::Format("127.0.0.1:%d", webd.web.Port());
    int answer = wxID_YES;
    std::vector<wxString> questions;

private:
    // Dialogs of other kinds are left alone with wxID_NONE. The question about an update is
    // recorded and gets the answer the test has chosen; any other box is noted like those in
    // CollectBoxes and confirmed.
    int Answer(wxDialog& dialog)
    {
        if (!IsBox(&dialog))
            return wxID_NONE;
        if (dialog.GetTitle() != "Not up to date")
        {
            m_boxes += TextOf(dialog);
            return wxID_OK;
        }
        questions.push_back(TextOf(dialog));
        return answer;
    }

    wxString m_boxes;
    // Declared last and so destroyed first: its lambda uses the other members.
    Answers m_player{[this](wxDialog& dialog) { return Answer(dialog); }};
};
} // namespace

// IsSubstring takes the part first and the text second. An empty part is found in every text.
#define EXPECT_CONTAINS(text, part) EXPECT_PRED_FORMAT2(testing::IsSubstring, part, (text).utf8_string())

TEST_F(UpdateTest, ReplacesTheProgramAndItsTranslations)
{
    fs::create_directories("build/locale/de");
    std::ofstream("build/locale/de/quennet.mo") << "neu";
    // The new program is a script with an exit status of its own, so running it afterwards proves
    // that it is in place and can be executed.
    std::ofstream("build/quennet") << "#!/bin/sh\nexit 42\n";
    publisher.Publish("9.9.9.9", PackRelease("build/quennet", "build/locale"));
    Configure("/General/AutoUpdate", "1");
    StartInOwnFolder();

    // The automatic check is switched on, so the boxes come without a call to CheckForUpdates.
    EXPECT_CONTAINS(AwaitBoxes(), "Success: Update complete");
    EXPECT_CONTAINS(questions.at(0), "Latest Version: 9.9.9.9");
    EXPECT_EQ(WEXITSTATUS(std::system(program.c_str())), 42);
    EXPECT_TRUE(fs::equivalent(backup, "original"));
    EXPECT_EQ(Read("locale/de/quennet.mo"), "neu");
    EXPECT_EQ(fs::status("update.key").permissions(), fs::perms::owner_read | fs::perms::owner_write);

    // An older one, in the same run: nothing of the first passes for its translations.
    publisher.Publish("0.0.0.1", Zip({{"quennet.exe", "older program"}}));
    EXPECT_CONTAINS(Update(), "Partial success: ");
    EXPECT_EQ(Read(program), "older program");
    // The backup is now the program that the first update installed, not the one the test started
    // from.
    EXPECT_EQ(Read(backup), Read("build/quennet"));
}

TEST_F(UpdateTest, ThereIsAProgramAtEveryMoment)
{
    StartInOwnFolder();
    fs::create_directory("update");
    std::ofstream("update/quennet.exe") << "new program";
    std::atomic<int> missing = 0;
    // Looks for the program without pause while it is being replaced, and counts each look that
    // finds none. Removing the old file before the new one is in place would leave such a gap. The
    // thread is declared after the counter, so it is stopped and joined before the counter goes.
    const std::jthread player(
        [&](const std::stop_token& stop)
        {
            while (!stop.stop_requested())
                missing += !fs::exists(program);
        });
    for (int times = 0; times < 200; ++times)
        ASSERT_TRUE(updater().ReplaceExecutable("update/"));
    EXPECT_EQ(missing, 0);
}

TEST_F(UpdateTest, ABadArchiveChangesNothing)
{
    const std::string good = Zip(release);
    std::string flipped = good;
    // One letter is changed inside the packed data, which relies on the file being stored in plain
    // form. The changed archive is then signed correctly, so only the checksum can give it away.
    flipped[flipped.find("new program")] = 'N';
    const fs::path published = "site/windows/quennet-9-win32.zip";
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"unsigned", [&] { fs::remove(published.string() + ".sig"); }},
        {"empty signature", [&] { std::ofstream(published.string() + ".sig"); }},
        {"signed by another", [&] { Publisher("other.key", "site").Publish("9", good); }},
        {"exchanged",
         [&] {
             WriteZip(published, {{"quennet.exe", "evil"}});
         }},
        {"missing", [&] { fs::remove(published); }},
        {"cut on its way", [&] { webd.web.AddPage(archive_page, WebAnswer{.body = good}.CutAfter(100)); }},
        {"cut before it was signed", [&] { publisher.Publish("9", good.substr(0, good.size() - 40)); }},
        {"empty", [&] { publisher.Publish("9", ""); }},
        {"wrong checksum", [&] { publisher.Publish("9", flipped); }},
        {"leads out",
         [&] {
             publisher.Publish("9", Zip({{"quennet.exe", "x"}, {"x/../../out", "x"}}));
         }},
        {"can't be written",
         [&] {
             publisher.Publish("9", Zip({{"quennet.exe", "x"}, {"temp.zip/x", "x"}}));
         }},
    };
    StartInOwnFolder();
    for (const auto& [name, spoil] : cases)
    {
        SCOPED_TRACE(name);
        // Each case starts from a good publication, so the spoiled part is the only reason to
        // fail.
        publisher.Publish("9", good);
        spoil();
        EXPECT_CONTAINS(Update(), "Error: There was an error downloading");
        ASSERT_TRUE(IsUnchanged());
        // A page added by a case would otherwise hide the files of the cases after it.
        webd.web.RemovePage(archive_page);
    }
    // The entry "x/../../out" leads one folder up from where it is unpacked, so this is where it
    // would have landed.
    EXPECT_FALSE(wxFileExists(settings().GetLobbyWriteDir() + "out"));

    publisher.Publish("9", Zip({{"locale/de/quennet.mo", "neu"}}));
    EXPECT_CONTAINS(Update(), "manual copy is necessary");
    publisher.Publish("9", good);
    // A folder with something in it stands where the backup should go, so the old program can't be
    // put aside. The translations must not be installed either, or they would belong to another
    // program.
    fs::create_directories(backup / "in the way");
    EXPECT_CONTAINS(Update(), "manual copy is necessary");
    EXPECT_TRUE(IsUnchanged());
    EXPECT_FALSE(fs::exists("locale"));
}

TEST_F(UpdateTest, NothingIsFetchedWithoutConsentAndKey)
{
    publisher.Publish("9", Zip(release));
    Configure("/Update/PublicKey", "");
    StartInOwnFolder();
    answer = wxID_NO;
    updater().CheckForUpdates();
    EXPECT_FALSE(CollectBoxes());
    answer = wxID_YES;
    EXPECT_CONTAINS(Update(), "error downloading");
    // One request for the version was made with each answer. Without a key even a yes must not
    // lead to the archive.
    EXPECT_EQ(webd.web.Requests().size(), 2u) << "the two that were asked for, and no archive";

    std::ofstream("quennet.global.conf") << "[Update]\nPublicKey=" << publisher.GetPublicKey() << "\n";
    EXPECT_CONTAINS(Update(), "Success") << "the program has come with a key meanwhile";
}

TEST_F(UpdateTest, TheCheckTakesOnlyAVersion)
{
    // The second page breaks off after "9.9", which would pass for a version if the failed
    // transfer went unnoticed. The last three arrive whole but hold no version; their empty reason
    // asks for nothing beyond the common error text.
    const std::pair<WebAnswer, const char*> failures[] = {
        {WebAnswer::NotFound(), "Error connecting! Error is: File doesn't exit"},
        {WebAnswer::Text("9.9.9.9").CutAfter(3), "Error connecting! Error is: Network Error"},
        {WebAnswer::Text(" \n"), ""},
        {WebAnswer::Text("1/../../other?"), ""},
        {WebAnswer::Text("<html>Please log in</html>"), ""}};
    StartInOwnFolder();
    for (const auto& [page, reason] : failures)
    {
        webd.web.AddPage("/latest.txt", page);
        const wxString boxes = Update();
        EXPECT_CONTAINS(boxes, reason);
        EXPECT_CONTAINS(boxes, "Error: There was an error checking");
    }
    // White space around the version is ignored. It is the running one, so there is neither a
    // question nor a box.
    webd.web.AddPage("/latest.txt", WebAnswer::Text("\t" + GetQuennetVersion().utf8_string() + " \r\n"));
    updater().CheckForUpdates();
    EXPECT_FALSE(CollectBoxes());
    EXPECT_TRUE(questions.empty());
}

TEST_F(UpdateTest, TheAutomaticCheckHoldsNothingAndFailsInSilence)
{
    Configure("/General/AutoUpdate", "1");
    // The answer is held back while the program starts and logs in. If the check waited for it,
    // StartInOwnFolder could not return.
    webd.web.Hold("/latest.txt");
    StartInOwnFolder();
    ASSERT_TRUE(WaitUntil([&] { return !webd.web.Requests().empty(); }));
    // The log is caught before the answer is released, or the message could be missed. Nothing was
    // published, so the check fails, and the log is the only place to say so.
    LogText log;
    webd.web.Release();
    EXPECT_TRUE(WaitUntil([&] { return log.text.Contains("GetLatestVersion ( Error connecting!"); }));
    EXPECT_FALSE(CollectBoxes());
}

TEST_F(UpdateTest, ADownloadRunsAloneAndEndsWithTheProgram)
{
    publisher.Publish("9", Zip(release));
    webd.web.Hold(archive_page);
    StartInOwnFolder();
    updater().CheckForUpdates();
    ASSERT_TRUE(WaitUntil([&] { return !webd.web.Requests(archive_page).empty(); }));
    // The first download still hangs at the held page, so the second attempt is turned down
    // instead of asking for the archive again.
    EXPECT_CONTAINS(Update(), "already being downloaded");
    // The program has to be able to end while the page is still held, and a download cut off like
    // this must leave the program as it was.
    Quit();
    EXPECT_EQ(webd.web.Requests("/windows/.*").size(), 1u);
    EXPECT_TRUE(IsUnchanged());
}

TEST_F(UpdateTest, OtherDownloadsSayHowTheyWent)
{
    webd.web.AddPage("/a.zip", WebAnswer{.body = Zip({{"folder/a.txt", "a"}})});
    webd.web.AddPage("/text", WebAnswer::Text("no archive"));
    const struct
    {
        wxString url;
        const char* own_notice;
        // A notice of one's own replaces the address and the paths in the text. Without one, the
        // box also tells how the unpacking went.
        wxString box;
    } cases[] = {{host + "/a.zip", "", "Download complete: " + host + "/a.zip\nsuccessfully unzipped in:\n./got\n"},
                 {host + "/text", "", "./got\n unzipping failed"},
                 {host + "/a.zip", "own", "Download complete: own\n"},
                 {host + "/gone", "own", "Download failed: own\nError number: 6"},
                 {"127.0.0.1:1", "", "Could not save\n127.0.0.1:1\nto:\n./got\nError number: 3"}};
    StartInOwnFolder();
    for (const auto& [url, own_notice, box] : cases)
    {
        // The download lives until its box has been collected.
        const HttpDownloader download(url, "./got", true, own_notice, own_notice);
        EXPECT_CONTAINS(AwaitBoxes(), box.utf8_string());
    }
    // The archive is unpacked beside "./got", not into a folder of that name.
    EXPECT_EQ(Read("folder/a.txt"), "a");
}
