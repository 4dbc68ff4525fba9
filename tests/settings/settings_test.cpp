/*
 * Checks what the settings give back after a trip through their file, and what that file then
 * looks like on disk. Most tests set values, restart and ask the new object; others write a file
 * by hand, as an older program, an editor or a second window would leave it. The fixture holds one
 * object at a time, and each start replaces it, so a reference from before a restart must not be
 * used as if it still held the old state. Some tests also put files beside the program or change
 * the working folder, and these have to be undone at their end.
 */
#include "settings/settings.h"

#include "base/system_util.h"
#include "content/orvel_garvik_lib.h"
#include "settings/group_actions.h"
#include "settings/qn_win_conf.h"
#include "support/content_folder.h"
#include "support/window_test.h"

#include <wx/app.h>
#include <wx/colourdata.h>
#include <wx/sstream.h>
#include <wx/stdpaths.h>

#include <filesystem>
#include <fstream>
#include <optional>
#include <sstream>

#include <csignal>
#include <sys/resource.h>

namespace fs = std::filesystem;

namespace
{
// Knows where the settings file lies and plays the part of the program's start and end.
class SettingsTest : public WindowTest
{
protected:
    SettingsTest()
    {
        // The name has to be set first, because wxWidgets derives the user's data folder from it.
        wxTheApp->SetAppName("quennet");
        folder = wxStandardPaths::Get().GetUserDataDir().utf8_string();
        file = folder / "quennet.conf";
    }

    /// The settings as the next start of the program finds them.
    Settings& Restart()
    {
        // At the first start there is nothing to save. Later, the old object has to write its
        // state before the new one reads the file.
        if (current)
            current->SaveSettings();
        return StartWithoutSaving();
    }

    // emplace destroys the old object before it makes the new one, so the two never have the file
    // open together.
    Settings& StartWithoutSaving() { return current.emplace(); }

    // Replaces the whole file. The stream is a temporary and closes at the end of its line, so the
    // text is on disk before the settings are read.
    Settings& StartWith(const std::string& text)
    {
        fs::create_directories(folder);
        std::ofstream(file) << text;
        return StartWithoutSaving();
    }

    // Reads from disk, so it shows only what has been saved. A missing file gives an empty text.
    std::string FileText() const
    {
        std::stringstream text;
        text << std::ifstream(file).rdbuf();
        return text.str();
    }

    fs::path folder;
    fs::path file;
    // Empty until the first start, by which Restart knows that there is nothing to save yet.
    std::optional<Settings> current;
};

// Turns wide texts into UTF-8, so that lists can be compared with literals and are readable in a
// failure message.
std::vector<std::string> Texts(const wxArrayString& texts)
{
    std::vector<std::string> result;
    for (const wxString& text : texts)
        result.push_back(text.utf8_string());
    return result;
}

using List = std::vector<std::string>;
} // namespace

TEST_F(SettingsTest, ReadingRecordsTheDefaultAndOnlyTheUserMayReadTheFile)
{
    Settings& fresh = Restart();
    // Nothing has been saved by the test so far: the start alone makes the file.
    EXPECT_TRUE(fs::exists(file));
    EXPECT_TRUE(fresh.IsFirstRun());
    EXPECT_EQ(fresh.GetTorrentPort(), 8453);
    EXPECT_FALSE(fresh.GetChatLogEnable());
    EXPECT_EQ(fresh.GetChatHistoryLength(), 1000);
    EXPECT_EQ(fresh.GetTaviskSimpleRes(), "1024 x 768");

    Settings& next = Restart();
    EXPECT_FALSE(next.IsFirstRun());
    EXPECT_EQ(next.GetSettingsVersion(), 12);
    EXPECT_EQ(next.GetCacheVersion(), 9);
    // These values were never set. Asking for them has put their defaults into the file, but not
    // so the resolution asked for above.
    EXPECT_NE(FileText().find("Port=8453"), std::string::npos);
    EXPECT_NE(FileText().find("chatlog_enable=0"), std::string::npos);
    EXPECT_EQ(FileText().find("SimpleRes"), std::string::npos);
    // The file can hold passwords, so neither the group nor others may read it, and the folder is
    // closed to them as well.
    EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write);
    EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all);
}

TEST_F(SettingsTest, ValuesAreReadAsTheirTypes)
{
    // Any number but 0 is true, a word where a number belongs gives the default, and a number
    // beyond the range of int is held at the largest one instead of wrapping round.
    Settings& stored = StartWith("[General]\nAutoUpdate=2\nCompletionMethod=many\nLanguageID=99999999999\n"
                                 "[torrent]\nport=8460\n");
    EXPECT_TRUE(stored.GetAutoUpdate());
    EXPECT_EQ(stored.GetCompletionMethod(), 2);
    EXPECT_EQ(stored.GetLanguageID(), std::numeric_limits<int>::max());
    EXPECT_EQ(stored.GetTorrentPort(), 8460);
}

TEST_F(SettingsTest, AnyNameComesBack)
{
    // Each name has something that means more than itself in a configuration file or path: a slash
    // or dots that lead to another group, signs for comments, sections, variables or escapes,
    // blanks at the ends that reading would trim, and a line break that would begin a new entry.
    // The empty name is one of them, too.
    const List names = {"",      "!bang", "#1",     "$HOME", "%2F",  "..",    ".",     "/",  "Backup server 1",
                        "Jörg",  "[tag]", "a/../b", "a/b",   "a=b",  "a\\b",  "\"q\"", ";x", "localhost:8200",
                        "tail ", " head", "~x",     "100%",  "a\tb", "a\nb=1"};
    Settings& first = Restart();
    for (const std::string& text : names)
    {
        const wxString name = wxString::FromUTF8(text);
        first.SetServer(name, name, 1);
        first.AddGroup(name);
        first.SetGroupMembers(name, wxArrayString(1, &name));
        first.SetLayout(name, name);
        first.SetHostingPreset(name, 0, {{name, name}});
        first.SetModDefaultPresetName(name, name);
        first.SetDisplayJoinLeave(false, name);
    }
    Settings& next = Restart();
    // The counts show that no two names have ended up as one, as "a/../b" would with "b" if it
    // were taken for a path.
    EXPECT_EQ(next.GetServers().size(), names.size());
    EXPECT_EQ(next.GetGroups().size(), names.size());
    EXPECT_EQ(next.GetLayoutList().size(), names.size());
    EXPECT_EQ(next.GetPresetList().size(), names.size());
    for (const std::string& text : names)
    {
        const wxString name = wxString::FromUTF8(text);
        SCOPED_TRACE("name '" + text + "'");
        EXPECT_NE(next.GetServers().Index(name), wxNOT_FOUND);
        EXPECT_EQ(next.GetServerHost(name), name);
        EXPECT_EQ(Texts(next.GetGroupMembers(name)), List{text});
        EXPECT_EQ(next.GetLayout(name), name);
        EXPECT_EQ(next.GetHostingPreset(name, 0), (std::map<wxString, wxString>{{name, name}}));
        EXPECT_EQ(next.GetModDefaultPresetName(name), name);
        EXPECT_FALSE(next.GetDisplayJoinLeave(name));
        // The names go one at a time while later ones are still to be checked, so a deletion that
        // took more than its own entry would show in a later round.
        next.DeleteServer(name);
        next.DeleteGroup(name);
        next.DeletePreset(name);
        EXPECT_FALSE(next.ServerExists(name));
        // Deleting a preset has to clear the mod default that refers to it, too.
        EXPECT_EQ(next.GetModDefaultPresetName(name), "");
    }
    EXPECT_TRUE(next.GetServers().empty());
    EXPECT_TRUE(next.GetGroups().empty());
    EXPECT_TRUE(next.GetPresetList().empty());
}

TEST_F(SettingsTest, SecretsAreNotReadableInTheFile)
{
    Settings& first = Restart();
    first.SetServerAccountPass("Official server", "secret-hash");
    first.SetLastHostPassword("secret-battle");
    first.AddChannelJoin("main", "secret-key");

    Settings& next = Restart();
    // The three secrets share this beginning, so one search covers them all.
    EXPECT_EQ(FileText().find("secret-"), std::string::npos);
    EXPECT_EQ(next.GetServerAccountPass("Official server"), "secret-hash");
    EXPECT_EQ(next.GetLastHostPassword(), "secret-battle");
    EXPECT_EQ(next.GetChannelsJoin().at(0).password, "secret-key");

    // A password that stands in the file as plain text is still accepted.
    EXPECT_EQ(StartWith("[Hosting]\nLastPassword=of an older version\n").GetLastHostPassword(), "of an older version");
}

TEST_F(SettingsTest, WithoutAKeyAStoredPasswordStays)
{
    Settings& opened = StartWith("[Hosting]\nLastPassword=old\n");
    // A folder in the place of the key file keeps the key from being read or written there.
    fs::create_directory(folder / "quennet.key");
    // Setting the same password again must not lose the readable one that is stored, even though
    // it can't be encrypted now. Clearing it needs no key and has to work.
    opened.SetLastHostPassword("old");
    EXPECT_EQ(opened.GetLastHostPassword(), "old");
    opened.SetLastHostPassword("");
    EXPECT_EQ(opened.GetLastHostPassword(), "");
}

TEST_F(SettingsTest, ChatColoursFollowTheDesktopUntilOneIsChosen)
{
    // The colours fitted here are saved, but they don't count as chosen, so they may change again
    // after the restart.
    Restart().FitChatColoursToDesktop(false);
    Settings& opened = Restart();
    opened.FitChatColoursToDesktop(true);
    EXPECT_LT(opened.GetChatColourBackground().GetLuminance(), 0.5);
    opened.FitChatColoursToDesktop(false);
    EXPECT_EQ(opened.GetChatColourBackground(), *wxWHITE);

    // One chosen colour ends the fitting for all: the background stays white under a dark desktop,
    // too.
    opened.SetChatColourNormal(*wxBLACK);
    opened.FitChatColoursToDesktop(true);
    EXPECT_EQ(opened.GetChatColourBackground(), *wxWHITE);
}

TEST_F(SettingsTest, ADamagedFileIsKeptAsACopy)
{
    // The zero byte is added as a character of its own, because a literal would end there when it
    // is made into a string.
    const std::string damaged = std::string("[General]\nAutoUpdate=0\n") + '\0' + "[Chat]\n";
    Settings& opened = StartWith(damaged);
    // Nothing of a damaged file is used, not even the readable line before the zero byte, which
    // says 0.
    EXPECT_TRUE(opened.GetAutoUpdate());
    opened.SaveSettings();
    // The second save meets a file that is whole again and must not put it over the copy of the
    // damaged one.
    opened.SaveSettings();

    std::stringstream copy;
    copy << std::ifstream(file.string() + ".bak").rdbuf();
    EXPECT_EQ(copy.str(), damaged);
    EXPECT_NE(FileText().find("AutoUpdate=1"), std::string::npos);
}

TEST_F(SettingsTest, AFileThatAnEditorHasSavedAsUtf16IsRead)
{
    // The two bytes mark UTF-16 with the low byte first, so each plain letter is followed by a
    // zero byte. These zeros must not count as damage: no copy is made, and the next save writes
    // the text in one byte per letter.
    std::string text = "\xFF\xFE";
    for (const char letter : std::string("[General]\nAutoUpdate=0\n"))
        text += {letter, '\0'};
    EXPECT_FALSE(StartWith(text).GetAutoUpdate());
    EXPECT_FALSE(Restart().GetAutoUpdate());
    EXPECT_NE(FileText().find("AutoUpdate=0"), std::string::npos);
    EXPECT_FALSE(fs::exists(file.string() + ".bak"));
}

TEST_F(SettingsTest, TwoWindowsKeepEachOthersChanges)
{
    // The groups, servers and channels are those over which the two windows will disagree. Each
    // name tells what will happen to its entry.
    Settings& first = StartWith("[Chat]\nHighlightedWords=\n"
                                "[Groups/pals/Members]\n0=Ann\n[Groups/clan/Members]\n0=Bob\n"
                                "[Server/Servers/gone]\nHost=a\nPort=1\nNick=Ann\n[Server/Servers/used]\nHost=b\n"
                                "[Server/Servers/first]\nHost=c\n[Server/Servers/renamed]\nHost=d\nNick=Ann\n"
                                "[Channels/AutoJoin/Channel0]\nName=a\n[Channels/AutoJoin/Channel1]\nName=b\n"
                                "[Channels/AutoJoin/Channel2]\nName=c\n");
    first.SetServerAccountPass("used", "old");
    first.SaveSettings();
    // Has to be made after the save, so that both start from the same file.
    Settings second;
    // Only read here, so this is nobody's choice.
    EXPECT_EQ(second.GetTorrentPort(), 8453);
    // Nobody else stores this port, so the default that was read here does reach the file. The
    // torrent port above must instead give way to the 9000 that the first window sets.
    EXPECT_EQ(second.GetLastHostPort(), 8452);

    first.SetHighlightedWords("gg");
    first.AddGroup("foes");
    first.DeleteGroup("clan");
    first.DeleteServer("gone");
    first.SetTorrentPort(9000);
    first.SetServerAccountPass("used", "new");
    first.SetServerAccountNick("first", "Cai");
    first.SetServerAccountNick("renamed", "Dee");
    first.AddChannelJoin("d", "");
    first.SaveSettings();

    // For this window "old" is no change, but it is set beside a new name. Both have to reach the
    // file together, or the name Eve would stand beside the password "new".
    second.SetServerAccountPass("used", "old");
    second.SetServerAccountNick("used", "Eve");
    second.SetServerAccountPass("renamed", "of Ann");
    // Sets what is there already, so it is no change of the members. The first window can still
    // empty the group afterwards, while the colour set here stays.
    second.SetGroupMembers("pals", second.GetGroupMembers("pals"));
    second.SetGroupHLColor(*wxBLUE, "pals");
    second.RemoveChannelJoin("a");
    second.SetAutoUpdate(false);
    second.SaveSettings();
    first.SetGroupMembers("pals", wxArrayString());
    // The first window saves last but has not touched the channels since its previous save, so it
    // does not count as their last writer.
    first.SaveSettings();

    Settings& next = StartWithoutSaving();
    EXPECT_EQ(next.GetHighlightedWords(), "gg");
    // The second window still knew the group clan and the server gone. Its save must not bring
    // them back.
    EXPECT_EQ(Texts(next.GetGroups()), (List{"foes", "pals"}));
    EXPECT_EQ(Texts(next.GetGroupMembers("pals")), List());
    EXPECT_EQ(next.GetGroupHLColor("pals"), *wxBLUE);
    EXPECT_EQ(Texts(next.GetServers()), (List{"first", "renamed", "used"}));
    // A name goes with the password beside which it was given.
    EXPECT_EQ(next.GetServerAccountNick("first"), "Cai");
    EXPECT_EQ(next.GetServerAccountNick("renamed") + next.GetServerAccountPass("renamed"), "Annof Ann");
    EXPECT_EQ(next.GetServerAccountNick("used") + next.GetServerAccountPass("used"), "Eveold");
    EXPECT_EQ(next.GetTorrentPort(), 9000);
    EXPECT_NE(FileText().find("LastPort=8452"), std::string::npos);
    EXPECT_FALSE(next.GetAutoUpdate());
    // A list is one value: its last writer's.
    List channels;
    for (const ChannelJoinEntry& entry : next.GetChannelsJoin())
        channels.push_back(entry.name.utf8_string());
    // The second window read a, b and c. Removing a moves the last entry, c, into its place, and
    // the d of the first window is lost with the list it belonged to.
    EXPECT_EQ(channels, (List{"c", "b"}));
}

TEST_F(SettingsTest, AFileThatIsLostMeanwhileIsWrittenWhole)
{
    // The length is given because the text has zeros in it: 17 letters and, with the one that ends
    // the literal, three zeros.
    const std::string damaged("[Chat]\nPMSound=0\n\0\0", 20);
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"removed", [&] { fs::remove(file); }},
        {"emptied", [&] { std::ofstream out(file); }},
        {"damaged", [&] { std::ofstream(file) << damaged; }},
    };
    for (const auto& [name, lose] : cases)
    {
        SCOPED_TRACE(name);
        Settings& opened = StartWith("[Server/Servers/mine]\nHost=a\n");
        opened.SaveSettings();
        lose();
        // Nothing has changed since the last save. Writing changes only would leave the file
        // without the server, so the loss itself has to be noticed.
        EXPECT_TRUE(opened.SaveSettings());
        EXPECT_EQ(StartWithoutSaving().GetServerHost("mine"), "a");
    }
    std::stringstream copy;
    copy << std::ifstream(file.string() + ".bak").rdbuf();
    EXPECT_EQ(copy.str(), damaged);
}

TEST_F(SettingsTest, AFailedSaveLeavesTheOldFile)
{
    Restart().SetLastAI("first");
    Settings& opened = Restart();
    // Longer than the limit set below, so the save breaks off in the middle of writing.
    opened.SetLastAI(wxString('x', 100'000));
    const std::string before = FileText();

    rlimit unlimited;
    getrlimit(RLIMIT_FSIZE, &unlimited);
    // By default this signal ends the program when a file grows too large. Ignored, it lets the
    // write fail with an error, as on a full disk.
    signal(SIGXFSZ, SIG_IGN);
    rlimit full = unlimited;
    // Only the soft limit is lowered, as a hard one could not be raised again without special
    // rights.
    full.rlim_cur = 50'000;
    setrlimit(RLIMIT_FSIZE, &full);
    // A leftover of an earlier run must neither hinder the save nor stay behind after it.
    std::ofstream(file.string() + ".unfinished") << "of a program that was killed";
    EXPECT_FALSE(opened.SaveSettings());
    // The limit holds for the whole process, so it has to be lifted before the tests go on.
    setrlimit(RLIMIT_FSIZE, &unlimited);

    EXPECT_EQ(FileText(), before);
    // The one entry is the settings file itself.
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1) << "something is left beside the file";
}

TEST_F(SettingsTest, TheFileBesideTheProgramIsUsedWhenThereIsNoOther)
{
    const fs::path beside = fs::path(GetExecutableFolder().utf8_string()) / "quennet.conf";
    std::ofstream(beside) << "[SinglePlayer]\nLastAI=portable\n";

    Settings& portable = StartWithoutSaving();
    EXPECT_TRUE(portable.IsPortableMode());
    EXPECT_EQ(portable.GetLastAI(), "portable");
    // In portable mode not even the user's folder is made.
    EXPECT_FALSE(fs::exists(folder));
    EXPECT_EQ(portable.GetCurrentUsedGarvik(), GetExecutableFolder() + "/garvik.so");
    EXPECT_EQ(portable.GetCurrentUsedTaviskConfigFilename(), GetExecutableFolder() + "/tavisk.cfg");

    // An empty file in the user's folder is enough to be preferred to the one beside the program.
    Settings& of_the_user = StartWith("");
    EXPECT_FALSE(of_the_user.IsPortableMode());
    EXPECT_EQ(of_the_user.GetLastAI(), "");
    // The program's folder is shared by the tests. A file left there would make the next start
    // portable.
    fs::remove(beside);
}

TEST_F(SettingsTest, APortableProgramFindsItsEngineWhereverTheDataIs)
{
    const ContentFolder engine;
    const fs::path data = fs::path(engine.GetPath().utf8_string()) / "data";
    const fs::path program = GetExecutableFolder().utf8_string();
    fs::create_directories(data);
    fs::copy_file(engine.GetLibrary().utf8_string(), program / "garvik.so");
    // The data lies outside the program's folder, and only this line leads there. The files have
    // to be in place before the start, which looks for them.
    std::ofstream(program / "tavisk.cfg") << "OrvelData=" << data.string() << "\n";
    std::ofstream(program / "quennet.conf");

    Settings& portable = StartWithoutSaving();
    EXPECT_EQ(portable.GetOrvelVersionList().size(), 1u) << "nobody could play online";
    const wxString library = portable.GetCurrentUsedGarvik();
    const wxString config = portable.GetCurrentUsedTaviskConfigFilename();
    // Once loaded, the library reports the data folder of its configuration. The paths of library
    // and configuration must stay as they were before.
    garviklib().Load(library, config);
    EXPECT_EQ(portable.GetCurrentUsedDataDir(), data.string());
    EXPECT_EQ(portable.GetCurrentUsedGarvik(), library);
    EXPECT_EQ(portable.GetCurrentUsedTaviskConfigFilename(), config);
    for (const char* file : {"garvik.so", "tavisk.cfg", "quennet.conf"})
        fs::remove(program / file);
}

TEST_F(SettingsTest, CodeInTheWorkingFolderIsFoundOnlyWhenThereIsNoOther)
{
    const fs::path program = GetExecutableFolder().utf8_string();
    const fs::path started_in = fs::current_path();
    const ContentFolder downloads;
    const wxString engine = downloads.AddEngine();
    // The working folder belongs to the whole process, so the former one is kept above and set
    // again at the end.
    fs::current_path(downloads.GetPath().utf8_string());
    Settings& store = StartWithoutSaving();

    EXPECT_EQ(store.AutoFindGarvik(), downloads.GetLibrary());
    EXPECT_EQ(store.AutoFindOrvelBin(), engine);
    // Empty files will do, since the search only looks whether they are there. Now that the
    // program's folder has both, it goes before the working folder.
    for (const char* file : {"libgarvik.so", "orvel"})
        std::ofstream(program / file);
    EXPECT_EQ(store.AutoFindGarvik(), (program / "libgarvik.so").string());
    EXPECT_EQ(store.AutoFindOrvelBin(), (program / "orvel").string());

    for (const char* file : {"libgarvik.so", "orvel"})
        fs::remove(program / file);
    fs::current_path(started_in);
}

TEST_F(SettingsTest, AutoJoinList)
{
    const auto channels = [](Settings& list)
    {
        List names;
        for (const ChannelJoinEntry& entry : list.GetChannelsJoin())
            names.push_back(entry.name.utf8_string());
        return names;
    };
    Settings& list = Restart();
    // A name added twice is kept twice, as a, b, c, b. The search gives the last one, at 3, and
    // removing b takes that one only. Removing a then moves c, now the last, into its place, which
    // leaves c, b.
    for (const char* channel : {"a", "b", "c", "b"})
        list.AddChannelJoin(channel, "");
    EXPECT_EQ(list.GetChannelJoinIndex("b"), 3);
    EXPECT_EQ(list.GetChannelJoinIndex("B"), -1);
    list.RemoveChannelJoin("b");
    list.RemoveChannelJoin("a");
    list.RemoveChannelJoin("unknown");
    EXPECT_EQ(channels(Restart()), (List{"c", "b"}));

    // The channels go by number: sorted as text, Channel10 would come before Channel2. The new d
    // gets a number below 10, so c is still the last and takes the place of a.
    Settings& gap = StartWith("[Channels/AutoJoin/Channel1]\nName=a\n[Channels/AutoJoin/Channel2]\nName=b\n"
                              "[Channels/AutoJoin/Channel10]\nName=c\n");
    EXPECT_EQ(channels(gap), (List{"a", "b", "c"}));
    gap.AddChannelJoin("d", "");
    gap.RemoveChannelJoin("a");
    EXPECT_EQ(channels(gap), (List{"c", "b", "d"}));

    // The mark before the name is dropped on reading, so the channel is found by its bare name.
    Settings& marked = StartWith("[Channels/AutoJoin/Channel0]\nName=#side\nPassword=hush\n");
    EXPECT_EQ(channels(marked), List{"side"});
    EXPECT_EQ(marked.GetChannelsJoin().at(0).password, "hush");
    EXPECT_EQ(marked.GetChannelJoinIndex("side"), 0);
}

TEST_F(SettingsTest, GroupActions)
{
    Settings& groups = StartWith("[Groups/old/Opts]\nActions=6\n[Groups/plain/Members]\n0=Bob\n"
                                 "[Groups/off/Opts/ActionsList]\nhighlight=0\n[Groups/gap/Members]\n0=a\n1=b\n3=c\n");
    EXPECT_EQ(groups.GetGroupActions("old"), ActionHighlight | ActionNotifyLogin);
    // Asked twice, because the first answer comes from the old single number and the second has to
    // be the same after its conversion. At the end that number must be gone from the file.
    EXPECT_EQ(groups.GetGroupActions("old"), ActionHighlight | ActionNotifyLogin);
    EXPECT_EQ(groups.GetGroupActions("plain"), ActionNone);
    EXPECT_EQ(groups.GetGroupActions("off"), ActionNone);
    // The gap at number 2 must not end the list early.
    EXPECT_EQ(Texts(groups.GetGroupMembers("gap")), (List{"a", "b", "c"}));
    // A stored group without a colour is shown in this one, whereas a group that is newly added
    // gets red.
    EXPECT_EQ(groups.GetGroupHLColor("plain"), wxColour(100, 100, 140));

    groups.AddGroup("new");
    EXPECT_EQ(groups.GetGroupHLColor("new"), *wxRED);
    // 0x1ff has nine bits set. Only the lower eight stand for actions, so the ninth is dropped.
    groups.SetGroupActions("new", 0x1ff);
    EXPECT_EQ(Restart().GetGroupActions("new"), 0xff);
    EXPECT_EQ(FileText().find("Actions=6"), std::string::npos);
}

TEST_F(SettingsTest, LookOfTheWindows)
{
    Settings& windows = Restart();
    const wxSize screen = wxGetDisplaySize();
    // Values from a larger or since removed screen are brought back within reach. The position
    // keeps 20 pixels of the window on the screen, and the size has a least width of 112.
    windows.SetWindowPos("MAINWINDOW", {-100, 100'000});
    windows.SetWindowSize("MAINWINDOW", {10, 100'000});
    EXPECT_EQ(windows.GetWindowPos("MAINWINDOW", {50, 50}), wxPoint(0, screen.y - 20));
    EXPECT_EQ(windows.GetWindowSize("MAINWINDOW", {880, 600}), wxSize(112, screen.y));
    EXPECT_EQ(windows.GetWindowPos("MapSelector", {50, 60}), wxPoint(50, 60));
    // The default of the first question has been recorded, so a different one no longer counts.
    EXPECT_EQ(windows.GetWindowPos("MapSelector", {1, 2}), wxPoint(50, 60));

    EXPECT_EQ(windows.GetColumnWidth("battles", 1), 0);
    EXPECT_TRUE(windows.GetSortOrder("battles").empty());
    const SortOrder order = {{0, {3, 0}}, {1, {1, 1}}};
    windows.SetSortOrder("battles", order);
    windows.SetColumnWidth("battles", 1, 80);
    EXPECT_EQ(Restart().GetSortOrder("battles"), order);
    // The reference windows belongs to the object before the restart, so the new one is asked
    // through the fixture.
    EXPECT_EQ(current->GetColumnWidth("battles", 1), 80);
}

TEST_F(SettingsTest, FilterProfiles)
{
    Settings& filters = Restart();
    BattleListFilterValues battles = filters.GetBattleFilterProfile("default");
    EXPECT_TRUE(battles.status_locked && battles.status_open);
    EXPECT_FALSE(battles.map_show || battles.highlighted_only);
    // The values are joined to compare them at once: "All", "<" and "=" here, "All", "=" and ">"
    // for the replays below.
    EXPECT_EQ(battles.rank + battles.rank_mode + battles.spectator_mode, "All<=");
    ReplayListFilterValues replays = filters.GetReplayFilterProfile("default");
    EXPECT_EQ(replays.player_num + replays.player_mode + replays.filesize_mode, "All=>");

    battles.host = "two words";
    battles.status_open = false;
    replays.duration = "1:00";
    filters.SetBattleFilterProfile(battles, "mine");
    filters.SetReplayFilterProfile(replays, "mine");
    Settings& next = Restart();
    // Storing a profile also makes it the one used last.
    EXPECT_EQ(next.GetLastBattleFilterProfileName() + next.GetLastReplayFilterProfileName(), "minemine");
    EXPECT_EQ(next.GetBattleFilterProfile("mine").host, "two words");
    EXPECT_FALSE(next.GetBattleFilterProfile("mine").status_open);
    EXPECT_EQ(next.GetReplayFilterProfile("mine").duration, "1:00");
}

TEST_F(SettingsTest, ColoursAndFont)
{
    Settings& look = Restart();
    EXPECT_EQ(look.GetChatColourServer(), wxColour(0, 0x50, 0x80));
    look.SetChatColourServer(wxColour(1, 2, 3));
    look.SetMyLastColour(wxColour(4, 5, 6));
    const wxFont font(13, wxFONTFAMILY_MODERN, wxFONTSTYLE_ITALIC, wxFONTWEIGHT_BOLD);
    look.SetChatFont(font);
    wxColourData palette = look.GetCustomColours("Default");
    palette.SetCustomColour(3, *wxBLUE);
    // A slot without a colour has to survive the trip through the file, too; it comes back white.
    palette.SetCustomColour(5, wxNullColour);
    look.SaveCustomColours(palette, "Default");

    Settings& next = Restart();
    EXPECT_NE(FileText().find("Server=rgb(1, 2, 3)"), std::string::npos);
    EXPECT_EQ(next.GetChatColourServer(), wxColour(1, 2, 3));
    EXPECT_EQ(next.GetMyLastColour(), wxColour(4, 5, 6));
    // The native description covers family, size, slant and weight in one comparison.
    EXPECT_EQ(next.GetChatFont().GetNativeFontInfoDesc(), font.GetNativeFontInfoDesc());
    EXPECT_EQ(next.GetCustomColours("Default").GetCustomColour(3), *wxBLUE);
    EXPECT_EQ(next.GetCustomColours("Default").GetCustomColour(5), *wxWHITE);
}

TEST_F(SettingsTest, AColourThatCantBeReadIsTheDefault)
{
    // Two numbers are no colour here. They are not filled up with 0, as the reader of the old
    // texts does.
    EXPECT_EQ(StartWith("[Chat/Colour]\nBackground=255 255\n").GetChatColourBackground(), *wxWHITE);
}

TEST_F(SettingsTest, OldColourTexts)
{
    // A missing part is 0. Two blanks in a row have an empty part between them, which is 0 too and
    // pushes the 30 out. Numbers are cut to one byte, so 300 becomes 300 - 256 = 44 and -1 becomes
    // 255, while a word gives 0.
    const std::pair<const char*, wxColour> cases[] = {{"255 255 0", {255, 255, 0}},
                                                      {"10 20", {10, 20, 0}},
                                                      {"10  20 30", {10, 0, 20}},
                                                      {"300 -1 x", {44, 255, 0}},
                                                      {"", {0, 0, 0}}};
    for (const auto& [text, colour] : cases)
        EXPECT_EQ(ColourFromOldString(text), colour) << text;
}

TEST_F(SettingsTest, OldLayoutsAreConverted)
{
    // The file has what a conversion can stumble over: a count far beyond the entries that exist,
    // which must not be worked through one by one, empty entries, gaps in the numbers, an escaped
    // blank in a section's name and a blank behind a channel's name.
    Settings& old = StartWith("[Orvel]\nexec_loc=/games/orvel\nuse_orvel_def_loc=1\n"
                              "[Servers]\nCount=2000000000\nServer0=Zarn Server\nServer1=\nServer2=Local\n"
                              "[Server]\nAutoconnect=1\n"
                              "[Server/Zarn\\ Server]\nnick=Bob\npass=hash\nsavepass=1\nhost=old.example\nport=8201\n"
                              "[Server/Local]\nnick=Eve\nhost=localhost\n"
                              "[Channels]\nCount=5\nChannel0=main key\nChannel1=\nChannel3=newbies\nChannel4=clan \n"
                              "[Chat/Colour]\nMine=1 2 3\n[CustomColors/Default]\n3=0 0 255\n"
                              "[Groups/pals/Opts]\nHLColor=9 8 7\n");
    old.ConvertOldOrvelDirsOptions();
    EXPECT_EQ(old.GetCurrentUsedOrvelBinary(), "/games/orvel");
    EXPECT_EQ(old.GetCurrentUsedGarvik(), "");
    // The old entries are gone after the conversion, so only the new one is left.
    EXPECT_EQ(Texts(old.GetEntryList("/Orvel")), List{"CurrentIndex"});

    old.ConvertOldServerSettings();
    EXPECT_EQ(Texts(old.GetServers()),
              (List{"Backup server 1", "Backup server 2", "Local", "Official server", "Test server"}));
    // The server of the old file lives on under a new name, with its own address, port and account
    // instead of the defaults.
    EXPECT_EQ(old.GetServerHost("Official server"), "old.example");
    EXPECT_EQ(old.GetServerPort("Official server"), 8201);
    EXPECT_EQ(old.GetServerAccountNick("Official server"), "Bob");
    EXPECT_EQ(old.GetServerAccountPass("Official server"), "hash");
    EXPECT_TRUE(old.GetServerAccountSavePass("Official server"));
    EXPECT_EQ(old.GetServerAccountNick("Local"), "Eve");
    EXPECT_TRUE(old.GetGroupList("/Servers").empty());

    old.ConvertOldChannelSettings();
    const std::vector<ChannelJoinEntry> channels = old.GetChannelsJoin();
    // Five were counted, but number 1 is empty and number 2 is missing. In "main key" the blank
    // separates the name from the password.
    ASSERT_EQ(channels.size(), 3u);
    EXPECT_EQ(channels[0].name + "," + channels[0].password, "main,key");
    EXPECT_EQ(channels[1].name + "," + channels[1].password, "newbies,");
    EXPECT_TRUE(old.GetEntryList("/Channels").empty());

    old.ConvertOldColourSettings();
    EXPECT_EQ(old.GetChatColourMine(), wxColour(1, 2, 3));
    // The old file has no colour for errors, so the default stays.
    EXPECT_EQ(old.GetChatColourError(), wxColour(128, 0, 0));
    EXPECT_EQ(old.GetCustomColours("Default").GetCustomColour(3), *wxBLUE);
    EXPECT_EQ(old.GetGroupHLColor("pals"), wxColour(9, 8, 7));
}

TEST_F(SettingsTest, SiteWideDefaultsFillOnlyWhatIsMissing)
{
    Settings& own = StartWith("[General]\nAutoUpdate=1\n");
    wxStringInputStream text("Root=1\n[General]\nAutoUpdate=0\nreportstats=0\n[a/a]\nx=$HOME\n");
    QN_WinConf defaults(text);
    own.MergeGlobalConfig(defaults);
    // The user's own 1 wins over the 0 of the defaults, while reportstats is missing in his file
    // and is taken over.
    EXPECT_TRUE(own.GetAutoUpdate());
    EXPECT_FALSE(own.GetReportStats());
    // Entries outside any group and in a group within one of the same name have to arrive at their
    // own level.
    EXPECT_EQ(Texts(own.GetEntryList("/")), List{"Root"});
    EXPECT_EQ(Texts(own.GetEntryList("/a/a")), List{"x"});
}

TEST_F(SettingsTest, OwnFoldersAreMadeInTheDataFolder)
{
    // Without a content library it is the folder of the program.
    Settings& folders = Restart();
    const wxString lobby = GetExecutableFolder() + "/lobby/Quennet/";
    EXPECT_EQ(folders.GetCacheDir(), lobby + "cache/");
    EXPECT_EQ(folders.GetChatLogDir(), lobby + "chatlog");
    EXPECT_EQ(folders.GetTorrentDownloadDir().GetPath(), lobby + "downloads");
    // The folder has been made by asking for its path.
    EXPECT_TRUE(wxDirExists(lobby + "cache"));

    fs::remove_all((GetExecutableFolder() + "/lobby").utf8_string());
    // With a file of that name in the way the folders can't be made. An empty path tells the
    // callers so, instead of one that leads nowhere; joined, the three are empty only if each is.
    std::ofstream((GetExecutableFolder() + "/lobby").utf8_string()) << "a file";
    EXPECT_EQ(folders.GetLobbyWriteDir() + folders.GetCacheDir() + folders.GetChatLogDir(), "");
    EXPECT_FALSE(folders.GetTorrentDataDir().IsOk());
}
