/*
 * Tests the helpers for texts, colours, files, settings, addresses, secrets, datagrams, other
 * programs and archives. Each test of the fixture has a folder of its own that serves as the
 * program folder, so paths from ProgramFile lead there and the same folder object can write input
 * and read back results. Much of the input is odd on purpose: broken escapes, damaged settings,
 * links among files, and archives that reach out of their target.
 */
#include "base/locale.h"
#include "base/unpack_7z.h"
#include "moxwell/browser_spy.h"
#include "moxwell/misc/color_math.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/html_template.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/misc/registry.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/secrets.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/text.h"
#include "moxwell/udp_listener.h"

#include <archive.h>
#include <archive_entry.h>
#include <gtest/gtest.h>

namespace fs = std::filesystem;

namespace
{
using Texts = std::vector<wxString>;

class MiscTest : public testing::Test
{
protected:
    // The folder member exists before this body runs, so its path can be passed on. Logging is off
    // because several tests provoke failures.
    MiscTest()
    {
        UseProgramLocale();
        wxLog::EnableLogging(false);
        SetProgramFolder(folder.GetPath());
    }

    fs::path Path(const wxString& name) const { return (ProgramFolder() + name).utf8_string(); }

    ContentFolder folder;
};

struct Packed
{
    const char* name;
    // For a symbolic link this is the target.
    std::string content = "x";
    unsigned mode = AE_IFREG | 0644;
};

std::string Pack(const std::vector<Packed>& files)
{
    // The archive is written into this fixed block and must fit in 64 KiB. The 200,000 equal
    // letters used below do so only because they compress well.
    std::string bytes(1 << 16, '\0');
    std::size_t used = 0;
    archive* const writer = archive_write_new();
    archive_write_set_format_7zip(writer);
    archive_write_open_memory(writer, bytes.data(), bytes.size(), &used);
    for (const auto& [name, content, mode] : files)
    {
        archive_entry* const entry = archive_entry_new();
        archive_entry_set_pathname(entry, name);
        archive_entry_set_mode(entry, mode);
        // Only regular files carry data; a link keeps its target in the header.
        archive_entry_set_size(entry, S_ISREG(mode) ? content.size() : 0);
        if (S_ISLNK(mode))
            archive_entry_set_symlink(entry, content.c_str());
        archive_write_header(writer, entry);
        if (S_ISREG(mode))
            archive_write_data(writer, content.data(), content.size());
        archive_entry_free(entry);
    }
    // Freeing the writer also closes it, which completes the archive and the count in used. The
    // block can't be cut to size before that.
    archive_write_free(writer);
    return bytes.substr(0, used);
}
} // namespace

TEST_F(MiscTest, SplitsJoinsAndConvertsTexts)
{
    // Either delimiter splits, and one at the end leaves an empty last text. In the next line
    // "\r\n" counts as one break, not as two with an empty text between.
    EXPECT_EQ(ParseDelimited("a;b,c,", ",", ";"), (Texts{"a", "b", "c", ""}));
    EXPECT_EQ(ParseDelimited("a\r\nb\nc", "\r\n", "\n"), (Texts{"a", "b", "c"}));
    EXPECT_EQ(ParseDelimited("", ","), Texts{""});

    // Sizes change their unit at 1000 but are divided by 1024: 1000 / 1024 gives 0.98 KB. Joining
    // drops a delimiter at the end, and its last argument is the index to start from. Replaced
    // text is not searched again, or "x.smf" would grow without end. Template values are filled in
    // turn, so "<[B]>" takes in b, while EscapeHtml turns "[" into "&#91;" and so keeps "[a]" from
    // being filled. An unclosed "[c" stays as it is.
    const std::pair<wxString, wxString> cases[] = {
        {JoinStringList({"x", "y"}, ", "), "x, y"},
        {JoinStringList({"x", "y,"}, ","), "x,y"},
        {JoinStringList({"x"}, ",", 1), ""},
        {MakeSentence({"SAID", "a", "", "b"}, 1), "a  b"},
        {FormatFileSize2(999), "999 bytes"},
        {FormatFileSize2(1000), "0.98 KB"},
        {FormatFileSize2(1'000'000), "0.95 MB"},
        {ExtractAfterLastSlash("none"), ""},
        {FixURL("https://site/maps///a b"), "https://site/maps/a%20b"},
        {URLDecode("a%2Fb+c%c3%bc"), L"a/b c\u00fc"},
        {DecodeText("J\xfcrgen"), L"J\u00fcrgen"},
        {ReplaceIgnoringCase("a.SMF.smf", ".smf", "x.smf"), "ax.smfx.smf"},
        {FillTemplate("[A] [a] [b] [c", {{"a", "<[B]>"}, {"b", EscapeHtml("[a]<")}}),
         "<&#91;a]&#60;> <&#91;a]&#60;> &#91;a]&#60; [c"},
        {GetMD5Hash(""), "1B2M2Y8AsgTpgAmY7PhCfg=="},
    };
    for (const auto& [actual, expected] : cases)
        EXPECT_EQ(actual, expected);

    // "%-1" is in the list because a common number parser would take the sign, though it is no hex
    // digit.
    for (const char* broken : {"%4", "%", "%zz", "%-1"})
        EXPECT_THROW(URLDecode(broken), std::invalid_argument) << broken;
    // Eight digits fill all 32 bits, so the result wraps to a negative number.
    EXPECT_EQ(HexToInt("FFFFFFFF"), -1);
    EXPECT_THROW(HexToInt("12G"), std::invalid_argument);
    EXPECT_TRUE(VerifyName("Ab_[1]"));
    EXPECT_FALSE(VerifyName("a-b") || VerifyName(L"\u00fc"));
}

TEST_F(MiscTest, ConvertsColours)
{
    EXPECT_EQ(PackRGB(255, 186, 0), 0xFFBA00);
    // The overload for fractions puts red in the lowest byte, the one for whole numbers above in
    // the highest. They can't be swapped without exchanging red and blue.
    EXPECT_EQ(PackRGB(1.0, 0.0, 0.0), 0x0000FF);
    // Red is read from the lowest byte: 0xFF / 255 is 1, 0x33 / 255 is 0.2, and 0x01 / 255 is the
    // long fraction.
    EXPECT_EQ(ColorToScriptString(0x0133FF), "1 0.2 0.00392156862745098 ");
    EXPECT_EQ(ColorDistance(0x000000, 0xFFFFFF), 100);
    EXPECT_EQ(ColorDistance2(0x000000, 0xFFFFFF), 584970);
    EXPECT_EQ(HSL(77, 0, 100), 0xFFFFFF);
    // The third part follows the largest channel, as in HSV: 255 gives 100, where lightness in the
    // usual HSL would be 50.
    EXPECT_EQ(RGBtoHSL(255, 128, 0), (HslColor{30, 100, 100}));
    // Steps of 30 from 15 test each sixth of the colour circle twice and stay off its borders. The
    // way there and back must be exact although channels are rounded.
    for (int hue = 15; hue < 360; hue += 30)
    {
        const auto [red, green, blue] = HSLtoRGB(hue, 80, 90);
        EXPECT_EQ(RGBtoHSL(red, green, blue), (HslColor{hue, 80, 90})) << hue;
    }
}

TEST_F(MiscTest, FindsFilesWhateverTheirCaseAndReadsTheEndOfLogs)
{
    folder.Write("Lobby/LOGS/main.log", "first\r\none\r\n\r\nLogging started today\r\ntwo\nthree\r\n");
    // Existing folders are found in their real spelling, while the missing "New" keeps the one
    // given. Backslashes become slashes, and the last one stays.
    EXPECT_EQ(ProgramFile("lobby\\logs\\New\\"), ProgramFolder() + "Lobby/LOGS/New/");

    const wxString log = ProgramFile("lobby/logs/MAIN.log");
    // Fewer lines come back than asked for: the file's first line, the empty one and the one on
    // the start of logging are left out.
    EXPECT_EQ(ReadLastLogFileLines(log, 30), "one\ntwo\nthree");
    EXPECT_EQ(ReadLastLogFileLines(log, 2), "two\nthree");
    EXPECT_EQ(ReadLastLogFileLines(log + ".missing", 2), "");
    EXPECT_FALSE(SaveFile(ProgramFile("no/such/folder"), "x"));
}

TEST_F(MiscTest, TreesLeaveDotNamesAndLinksAlone)
{
    for (const char* file : {"from/a", "from/deep/b", "from/.keep", "to/a", "precious/c"})
        folder.Write(file, file);
    // If a helper followed this link, it would copy or delete the files in precious.
    fs::create_directory_symlink(Path("precious"), Path("from/link"));

    // Each file holds its own path as text, so "from/a" in the moved tree proves that the copy
    // replaced the older "to/a".
    EXPECT_TRUE(CopyTree(ProgramFile("from/"), ProgramFile("to")));
    EXPECT_TRUE(MoveTree(ProgramFile("to"), ProgramFile("moved/here")));
    EXPECT_EQ(folder.Read("moved/here/a") + folder.Read("moved/here/deep/b"), "from/afrom/deep/b");
    EXPECT_FALSE(fs::exists(Path("to/a")) || fs::exists(Path("to/.keep")) || fs::exists(Path("to/link")));

    // The slash at the end would lead file functions through the link, yet precious/c has to
    // survive.
    EXPECT_TRUE(DelTree(ProgramFile("from/link/")));
    // False because .keep stays and so does its folder, though the rest, such as from/deep, is
    // deleted.
    EXPECT_FALSE(DelTree(ProgramFile("from")));
    EXPECT_FALSE(fs::exists(Path("from/deep")));
    EXPECT_EQ(folder.Read("from/.keep") + folder.Read("precious/c"), "from/.keepprecious/c");
}

TEST_F(MiscTest, IniFilesKeepOrderAndOddTextsAndSurviveDamage)
{
    IniFile written;
    // The line break must not let the value open a section of its own. Its two characters come
    // back as two spaces.
    written.WriteString("[clan] z", "a=b", "C:\\x/y; #1\r\n[evil]");
    written.WriteBool("a", "On", true);
    ASSERT_TRUE(written.Save(ProgramFile("x.ini")));
    EXPECT_TRUE(folder.Read("x.ini").ends_with("[a]\r\nOn=1\r\n"));

    const IniFile read(ProgramFile("x.ini"));
    EXPECT_EQ(read.ReadSections(), (Texts{"[clan] z", "a"}));
    EXPECT_EQ(read.ReadString("[CLAN] Z", "A=B"), "C:\\x/y; #1  [evil]");

    using namespace std::string_literals;
    // The suffix s keeps the zero bytes, at which a plain C string would end. "12x" is no number,
    // so the default 7 is returned, not 12.
    folder.Write("y.ini", "[s]\nrubbish\n\0\0\nn=12x\nm=-5\n[broken\nm=1\n"s);
    const IniFile damaged(ProgramFile("y.ini"));
    EXPECT_EQ(damaged.ReadInteger("s", "n", 7), 7);
    EXPECT_EQ(damaged.ReadInteger("s", "m", 7), -5);
}

TEST_F(MiscTest, WhoHasChangedNothingKeepsWhatAnotherWindowHasSaved)
{
    const wxString path = ProgramFile("groups.ini");
    folder.Write("groups.ini", "[0]\r\nName=pals\r\n");
    // SaveOwnFile compares with the text read here, not with what is on disk later.
    const std::string read = ReadOwnFile(path);
    const std::string changed = "[0]\r\nName=clan\r\n";
    folder.Write("groups.ini", "[0]\r\nName=foes\r\n");
    // Another part of the program looks into it.
    EXPECT_EQ(IniFile(path).ReadString("0", "Name"), "foes");
    // The text is unchanged since it was read, so nothing is written and "foes" stays. A changed
    // text below does replace the file.
    EXPECT_TRUE(SaveOwnFile(path, read));
    EXPECT_EQ(IniFile(path).ReadString("0", "Name"), "foes");

    EXPECT_TRUE(SaveOwnFile(path, changed));
    EXPECT_EQ(folder.Read("groups.ini"), changed);
    // Once the file is gone, even an unchanged text has to be written again.
    fs::remove(path.utf8_string());
    EXPECT_TRUE(SaveOwnFile(path, changed));
    EXPECT_TRUE(fs::exists(path.utf8_string()));

    // What can't be saved is tried again, and told once.
    int reports = 0;
    WriteMainLog = [&](const wxString&, int, bool) { ++reports; };
    // A folder with something in it takes the name of the unfinished file, so every save fails.
    // Four tries with two texts make two reports.
    fs::create_directories((path + ".unfinished/in the way").utf8_string());
    for (const char* lost : {"first", "first", "second", "second"})
        EXPECT_FALSE(SaveOwnFile(path, lost));
    // The callback refers to a local variable, so it must be gone before the test ends.
    WriteMainLog = nullptr;
    EXPECT_EQ(reports, 2);
}

TEST_F(MiscTest, SitesCanBeMoved)
{
    // Asked before Moxwell.ini exists, to get the built-in address. The file written next must
    // count without a restart.
    EXPECT_EQ(NewsPageUrl(), "http://localhost/moxwell.php/");
    folder.Write("Moxwell.ini", "[Endpoints]\nLadderSite=ladder.invalid:443\nUpdates=up.invalid:80\n"
                                "[News]\nNewsURL=http://news.invalid/\n");
    // Port 443 turns into https and port 80 into http, and neither port is repeated in the
    // address.
    EXPECT_EQ(LadderServiceBase(), "https://ladder.invalid/ladder/lobby/");
    EXPECT_EQ(UpdateFileUrl(), "http://up.invalid/Moxwell_update_v3.txt");
    EXPECT_EQ(NewsPageUrl(), "http://news.invalid/");
}

TEST_F(MiscTest, KeepsTheUserIdAndSecrets)
{
    // 0 means that there is no id yet; a generated one is negative.
    EXPECT_EQ(GetLobbyUserID(), 0);
    GenerateAndSaveLobbyUserID();
    EXPECT_LT(GetLobbyUserID(), 0);
    EXPECT_THROW(GetRegistryData(RegistryRoot::LocalMachine, "\\Software\\Qerbast", "Other"), std::runtime_error);
    // Removing the parent key takes the id below it along.
    RemoveRegistryKey(RegistryRoot::LocalMachine, "\\Software");
    EXPECT_EQ(GetLobbyUserID(), 0);

    const wxString sealed = MoxwellSecrets().Protect("hunter2");
    EXPECT_FALSE(sealed.Contains("hunter2"));
    EXPECT_EQ(MoxwellSecrets().Reveal(sealed), "hunter2");
}

TEST_F(MiscTest, ADatagramTellsItsPortAndATakenPortThrows)
{
    UdpListener listener;
    int taken_port = listener.Port();
    // With 0 the system picks the source port, and the call writes it back here.
    int port = 0;
    SendUDPStrEx("localhost", taken_port, port, "HELLO");
    const auto [text, source_port] = listener.Receive();
    EXPECT_EQ(text, "HELLO");
    EXPECT_EQ(port, source_port);
    EXPECT_THROW(SendUDPStr("127.0.0.1", 9, taken_port, "x"), std::runtime_error);
}

TEST_F(MiscTest, TheRatingOfAProcessorStandsForItsClock)
{
    // The number before the plus is a rating and replaces the clock of 2000. The "5800X" below is
    // only a model name, so the clock stays.
    EXPECT_EQ(RateProcessor("AMD Athlon(tm) 64 Processor 3200+", 2000), 3200);
    EXPECT_EQ(RateProcessor("AMD Ryzen 7 5800X 8-Core Processor", 4850), 4850);
    EXPECT_EQ(RateProcessor("Intel(R) Pentium(R) 4 CPU 3.00GHz", 3000), 3000);
    EXPECT_EQ(RateProcessor("", 1), 1);
}

TEST_F(MiscTest, ReadsWhatProgramsPrintAndOpensOnlyWebAddresses)
{
    // So much output overfills a usual pipe, so it must be read while the program still runs.
    EXPECT_EQ(CaptureProgramOutput({"seq", "100000"}).size(), 100'000u);
    EXPECT_EQ(CaptureProgramOutput({"no-such-program"}), Texts{});
    folder.AddEngine();
    EXPECT_TRUE(GetOrvelVersionFromEXE().value().StartsWith("0."));

    const BrowserSpy browser(folder);
    for (const char* url : {"file:///bin/sh", "lobby:quit", "javascript:go()", "localhost:8080/a"})
        OpenURLInDefaultBrowser(url);
    // The browser starts on its own time, so this waits up to 15 seconds. The full comparison then
    // shows that the first three addresses never got there.
    for (int i = 0; i < 1500 && !browser.Opened().ends_with("/a\n"); ++i)
        wxMilliSleep(10);
    EXPECT_EQ(browser.Opened(), "http://localhost:8080/a\n");
}

TEST_F(MiscTest, UnpacksOnlyWhatStaysInItsFolder)
{
    // The mode asks for set-user-ID, and only 0755 may arrive on disk.
    ASSERT_TRUE(Unpack7z(Pack({{"a/b.txt", "text"}, {"run", "#!", AE_IFREG | 04755}}), ProgramFile("good")));
    EXPECT_EQ(folder.Read("good/a/b.txt"), "text");
    EXPECT_EQ(fs::status(Path("good/run")).permissions(), fs::perms(0755));
    // A folder that exists is refused, and its files stay as they were.
    EXPECT_FALSE(Unpack7z(Pack({{"new"}}), ProgramFile("good")));
    EXPECT_EQ(folder.Read("good/run"), "#!");

    const std::string absolute = Path("escaped");
    // Names that climb out with either slash, an absolute one, a way out through a link, more data
    // than the limit of 100,000, a cut archive and an empty one.
    const std::string hostile[] = {
        Pack({{"fine"}, {"../escaped"}}),
        Pack({{"a\\..\\..\\escaped"}}),
        Pack({{absolute.c_str()}}),
        Pack({{"link", "..", AE_IFLNK | 0777}, {"link/escaped"}}),
        Pack({{"large", std::string(200'000, 'x')}}),
        Pack({{"cut"}}).substr(0, 60),
        "",
    };
    for (const std::string& archive : hostile)
    {
        EXPECT_FALSE(Unpack7z(archive, ProgramFile("bad"), 100'000)) << &archive - hostile;
        // Nothing may remain, not even "fine", which comes before the bad entry in its archive.
        EXPECT_FALSE(fs::exists(Path("bad")) || fs::exists(absolute)) << &archive - hostile;
    }
}
