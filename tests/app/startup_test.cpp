/*
 * Checks the steps of the program's start over settings that each test writes beforehand:
 * migration of old settings, emptying of an outdated cache, choice of the language and the
 * first-run wizard. The fixtures set the application's name, and for one test a German
 * environment, before the code under test looks at them. Results are read back from settings(),
 * from the disk and from translated texts.
 */
#include "app/first_run.h"
#include "app/startup_migrations.h"
#include "app/translation_helper.h"

#include "base/convert.h"
#include "base/system_util.h"
#include "content/igarvik.h"
#include "controls/message_box.h"
#include "platform/registry/reg_key.h"
#include "settings/settings.h"
#include "support/content_folder.h"
#include "support/window_test.h"
#include "support/wizard_answers.h"

#include <wx/app.h>
#include <wx/stdpaths.h>
#include <wx/translation.h>

#include <clocale>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <libintl.h>

namespace fs = std::filesystem;

namespace
{
/// Start-up over a settings file that the test writes first.
class StartupTest : public WindowTest
{
protected:
    // GetUserDataDir builds its path from this name, so the name has to be set before StartWith
    // asks for the folder.
    StartupTest() { wxTheApp->SetAppName("quennet"); }

    // Write the settings before the test uses settings() itself. Every text given here has
    // firstrun=0, so the assertion shows that the file was read. When it fails it leaves this
    // function but not the test that called it.
    static void StartWith(const std::string& text)
    {
        const fs::path folder = wxStandardPaths::Get().GetUserDataDir().utf8_string();
        fs::create_directories(folder);
        std::ofstream(folder / "quennet.conf") << text;
        ASSERT_FALSE(settings().IsFirstRun());
    }
};

struct GermanEnvironment
{
    GermanEnvironment()
    {
        // The link names the running test program; the locales are looked for in the folder two
        // levels above the program's own.
        const fs::path build = fs::read_symlink("/proc/self/exe").parent_path() / "../..";
        setenv("LOCPATH", (build / "locales").c_str(), true);
        setenv("LC_ALL", "de_DE.UTF-8", true);
    }
};

/// The environment stands before the toolkit starts.
class GermanDesktopTest : GermanEnvironment, public StartupTest
{
};
} // namespace

TEST_F(StartupTest, OldSettingsAreBroughtUpToDate)
{
    // Holds no SettingsVersion, unlike the next test, so the migrations take these settings for
    // old ones.
    StartWith("[General]\nfirstrun=0\n[Torrent]\nport=8452\n[Chat]\nHighlightedWords=a;b\n"
              "[Servers]\nCount=2\nServer0=Local\nServer1=Other\n[Server/Local]\nnick=Eve\n[Server/Other]\nnick=b\n"
              "[Channels]\nCount=1\nChannel0=main key\n");
    std::ofstream((GetExecutableFolder() + "/garvik.so").utf8_string()) << "found by searching";
    MigrateSettings();
    EXPECT_EQ(settings().GetGarvik("default"), GetExecutableFolder() + "/garvik.so");
    // The old 8452 moves up by one here, while the next test keeps the same number because its
    // settings are of a newer version.
    EXPECT_EQ(settings().GetTorrentPort(), 8453);
    // Eve, the nick on Local, joins the words. The nick on Other is b, which is a word already and
    // does not appear twice.
    EXPECT_EQ(settings().GetHighlightedWords(), "a;b;Eve");
    EXPECT_EQ(settings().GetServerAccountNick("Local"), "Eve");
    EXPECT_EQ(settings().GetServerPort("Test server"), 8300);
    const std::vector<ChannelJoinEntry> channels = settings().GetChannelsJoin();
    ASSERT_EQ(channels.size(), 2u);
    EXPECT_EQ(channels[0].name, "quennet");
    // The stored "main key" is one text; what follows the space becomes the password. The entry
    // comes second, behind the added channel.
    EXPECT_EQ(channels[1].password, "key");
}

TEST_F(StartupTest, NewSettingsStayAsTheyAre)
{
    StartWith("[General]\nfirstrun=0\nSettingsVersion=12\nCacheVersion=9\n[Torrent]\nport=8452\n"
              "[Chat/Colour]\nMine=#010203\n");
    MigrateSettings();
    ResetOutdatedCache();
    EXPECT_EQ(settings().GetTorrentPort(), 8452);
    EXPECT_EQ(settings().GetChatColourMine(), wxColour(1, 2, 3));
    EXPECT_EQ(settings().GetNumChannelsJoin(), 0);
}

TEST_F(StartupTest, AnOldCacheIsEmptiedAndNothingElse)
{
    // One less than the CacheVersion that counts as up to date in the test before.
    StartWith("[General]\nfirstrun=0\nCacheVersion=8\n");
    const fs::path cache = settings().GetCacheDir().utf8_string();
    std::ofstream(cache / "old.infoex") << "x";
    // A file inside a folder shows that just the files directly in the cache are removed.
    fs::create_directories(cache / "folder");
    std::ofstream(cache / "folder" / "kept") << "x";
    ResetOutdatedCache();
    EXPECT_FALSE(fs::exists(cache / "old.infoex"));
    EXPECT_TRUE(fs::exists(cache / "folder" / "kept"));
}

TEST_F(StartupTest, TextsComeInTheStoredLanguage)
{
    // The build lays the catalogues beside the folder that this test runs in.
    const wxString folder = GetExecutableFolder() + "/../locale";
    StartWith("[General]\nfirstrun=0\nLanguageID=" + std::to_string(wxLANGUAGE_GERMAN) + "\n");
    {
        wxTranslationHelper translations(*wxTheApp, folder);
        wxArrayString names;
        wxArrayLong languages;
        int selection;
        translations.GetInstalledLanguages(names, languages, selection);
        EXPECT_EQ(names.size(), 3u);
        // The selection comes back as the index of the stored language among the names.
        EXPECT_EQ(names[selection], "German");

        EXPECT_EQ(_("Connect to lobby server"), "Connect to lobby server");
        EXPECT_TRUE(translations.Load());
        EXPECT_EQ(_("Connect to lobby server"), wxString::FromUTF8("Mit Lobby-Server verbinden"));
        // German would write 0,5; loading the texts must not change how numbers are written.
        EXPECT_EQ(wxString::Format("%g", 0.5), "0.5");
    }
    EXPECT_EQ(settings().GetLanguageID(), wxLANGUAGE_GERMAN);

    settings().SetLanguageID(wxLANGUAGE_UNKNOWN);
    // With no language stored, Load goes by the desktop, as GermanDesktopTest shows. Here that
    // gives nothing to load, and the setting must stay unset.
    EXPECT_FALSE(wxTranslationHelper(*wxTheApp, folder).Load());
    EXPECT_EQ(settings().GetLanguageID(), wxLANGUAGE_UNKNOWN);
}

TEST_F(GermanDesktopTest, SpeaksGermanAndWritesNumbersWithAPoint)
{
    // A null pointer asks for the locale without changing it. Where the German one has not been
    // built, the test is skipped and does not fail.
    if (std::setlocale(LC_MESSAGES, nullptr) != std::string("de_DE.UTF-8"))
        GTEST_SKIP() << "make test prepares the German locale";
    wxTranslationHelper translations(*wxTheApp, GetExecutableFolder() + "/../locale");
    EXPECT_TRUE(translations.Load());
    EXPECT_EQ(_("Connect to lobby server"), "Mit Lobby-Server verbinden");
    EXPECT_EQ(wxString::Format("%g", 0.5), "0.5");
    EXPECT_EQ(FloatToWxString(0.5), "0.5");
    EXPECT_EQ(StringToDouble("0.5"), 0.5);

    // Asks the C library for a text of GTK's own domain, past the catalogues that _() uses.
    EXPECT_STREQ(dgettext("gtk30", "_Cancel"), "_Abbrechen") << "the desktop's own buttons";
    settings().SetLanguageID(wxLANGUAGE_ENGLISH);
    EXPECT_TRUE(translations.Load());
    EXPECT_STREQ(dgettext("gtk30", "_Cancel"), "_Cancel") << "they follow the stored language, too";
}

TEST_F(StartupTest, TheWizardMakesTheEngineFolders)
{
    const wxString folder = wxGetHomeDir() + "/data";
    WizardAnswers answers(1, folder);
    RunFirstTimeWizard();
    for (const char* name : {"mods", "maps", "base", "demos", "screenshots"})
        EXPECT_TRUE(wxDirExists(folder + "/" + name)) << name;
    EXPECT_EQ(answers.messages, 0);
}

TEST_F(StartupTest, TheWizardNamesWhatItCouldNotMake)
{
    // Folders cannot be made below /proc, whatever rights the user has, so the wizard has to
    // report a failure.
    WizardAnswers answers(1, "/proc/none");
    RunFirstTimeWizard();
    EXPECT_EQ(answers.messages, 1);
}

TEST_F(StartupTest, TheWizardTakesAFolderThatIsThere)
{
    const ContentFolder content;
    StartWith("[General]\nfirstrun=0\n[Orvel/Paths/default]\nGarvikPath=" +
              std::string(content.GetLibrary().utf8_str()) + "\n");
    // The settings only name the library; it has to be loaded before the wizard can work with the
    // engine's folder.
    ASSERT_TRUE(garvik().ReloadGarvikLib());
    // The first round chooses the home folder and the second one cancels with an empty text, so
    // the second expects the line that the first has left.
    for (const wxString& chosen : {wxGetHomeDir(), wxString()})
    {
        WizardAnswers answers(2, chosen);
        RunFirstTimeWizard();
        EXPECT_EQ(answers.messages, 0);
        EXPECT_EQ(content.Read("orvel.cfg"), "OrvelData=" + wxGetHomeDir() + "\n") << "cancelling changes nothing";
    }
}
