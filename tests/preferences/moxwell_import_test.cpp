#include "preferences/moxwell_import.h"

#include "base/process.h"
#include "base/read_file.h"
#include "base/system_util.h"
#include "platform/registry/reg_key.h"
#include "settings/settings.h"

#include "support/answers.h"
#include "support/own_display.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "support/window_test.h"
#include "support/wizard_answers.h"

#include <csignal>

namespace
{
class MoxwellImport : public ProgramTest
{
protected:
    /// Returns the titles of the questions.
    std::vector<wxString> StartForTheFirstTime(int answer)
    {
        Configure("/General/firstrun", "1");
        Answers player([&](wxDialog& dialog) { return dialog.GetTitle() == "Import settings?" ? answer : wxID_OK; });
        Start();
        EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("reports some statistics"); }));
        return player.titles;
    }

    /// The real one, installed beside Quennet: it logs in, and is then asked to end.
    void RunMoxwell()
    {
        namespace fs = std::filesystem;
        const fs::path folder = fs::current_path();
        const fs::path built = fs::canonical(folder / "..");
        for (const char* file : {"moxwell", "garvik.so"})
            fs::create_hard_link(built / file, folder / file);
        fs::copy(built / "lobby", folder / "lobby", fs::copy_options::recursive);
        std::ofstream(folder / "Moxwell.ini") << "[Endpoints]\nNewsSite=127.0.0.1:1\n";

        NeedDisplay();
        ScriptedServer lobby("ZarnServer 0.35 * 8201 0");
        const wxString address = wxString::Format("127.0.0.1:%d", lobby.Port());
        const int process = StartProcess({(folder / "moxwell").string(), "-server", address}).value();
        EXPECT_TRUE(lobby.WaitForLine("LOGIN veteran", std::chrono::minutes(3)));
        kill(process, SIGTERM);
        EXPECT_EQ(WaitForProcess(process), 0);
    }

    static wxString Channels()
    {
        wxString text;
        for (const ChannelJoinEntry& channel : settings().GetChannelsJoin())
            text += "#" + channel.name + channel.password;
        return text;
    }

    RegKey moxwell{"HKEY_CURRENT_USER\\Software\\Moxwell\\Preferences"};
};
} // namespace

TEST_F(MoxwellImport, TakesOverLoginPreferencesAndChannels)
{
    const std::string password = "gdyb21LQTcIANtvYMT7QVQ==";
    moxwell.SetValue("Username", "veteran");
    moxwell.SetValue("Password", password);
    moxwell.SetValue("RememberPasswords", 1);
    moxwell.SetValue("ConnectOnStartup", 0L);
    moxwell.SetValue("DisableAllSounds", -1);
    content.Write("lobby/var/perform.dat",
                  "/join #newbies\r\n/join #clan key\r\n\r\n#/join #old\r\n/away\r\n/j #k\xF6ln\r\n/join #last");
    Configure("/Server/Servers/Test/savepass", "0");
    StartForTheFirstTime(wxID_YES);

    EXPECT_EQ(settings().GetServerAccountNick("Test"), "veteran");
    EXPECT_EQ(settings().GetServerAccountPass("Test"), password);
    EXPECT_TRUE(settings().GetServerAccountSavePass("Test"));
    EXPECT_FALSE(settings().GetAutoconnect());
    EXPECT_FALSE(settings().GetChatPMSound());
    EXPECT_EQ(Channels(), L"#main#newbies#clan#k\u00F6ln#last");
    const std::string saved = ReadFileBytes(wxGetHomeDir() + "/.quennet/quennet.conf").value();
    EXPECT_NE(saved.find("veteran"), saved.npos);
    EXPECT_EQ(saved.find(password), saved.npos);
}

TEST_F(MoxwellImport, LeavesThePasswordOfAnotherServer)
{
    const wxString password = "gdyb21LQTcIANtvYMT7QVQ==";
    moxwell.SetValue("Username", "veteran");
    moxwell.SetValue("Password", password);
    moxwell.SetValue("ServerIP", "lobby.elsewhere.example");
    StartForTheFirstTime(wxID_YES);
    EXPECT_EQ(settings().GetServerAccountNick("Test"), "veteran");
    EXPECT_NE(settings().GetServerAccountPass("Test"), password);
}

TEST_F(MoxwellImport, TakesOverWhatMoxwellItselfHasStored)
{
    // As an early version left it: Moxwell has to hash the password, and to note that it is remembered.
    moxwell.SetValue("Username", "veteran");
    moxwell.SetValue("Password", "1234");
    moxwell.SetValue("ConnectOnStartup", "True");
    moxwell.SetValue("DisableAllSounds", "True");
    moxwell.SetValue("ServerIP", "127.0.0.1");
    for (const char* off : {"ScriptsEnabled2", "EnableOrvelDownloader"})
        moxwell.SetValue(off, 0L);
    moxwell.SetValue("ScriptWarningMsgShown", 1);
    RunMoxwell();

    Configure("/Server/Autoconnect", "0");
    Configure("/Server/Servers/Test/savepass", "0");
    StartForTheFirstTime(wxID_YES);
    EXPECT_EQ(settings().GetServerAccountNick("Test"), "veteran");
    EXPECT_EQ(settings().GetServerAccountPass("Test"), "gdyb21LQTcIANtvYMT7QVQ==");
    EXPECT_TRUE(settings().GetServerAccountSavePass("Test"));
    EXPECT_TRUE(settings().GetAutoconnect());
    EXPECT_FALSE(settings().GetChatPMSound());
    EXPECT_EQ(Channels(), "#main#newbies");
}

TEST_F(MoxwellImport, ChangesOnlyWhatIsAskedForAndThere)
{
    moxwell.SetValue("Username", 5);
    moxwell.SetValue("ConnectOnStartup", 0L);
    EXPECT_EQ(StartForTheFirstTime(wxID_NO).back(), "Import settings?");
    EXPECT_TRUE(settings().GetAutoconnect());

    for (const bool sound : {false, true})
    {
        settings().SetChatPMSound(sound);
        EXPECT_FALSE(ImportMoxwellSettings());
        EXPECT_EQ(settings().GetChatPMSound(), sound);
    }
    EXPECT_EQ(settings().GetServerAccountNick("Test"), "ann");

    const std::filesystem::path beside_program = GetExecutableFolder().utf8_string() + "/lobby/var";
    std::filesystem::create_directories(beside_program);
    std::ofstream(beside_program / "perform.dat") << "/join #beside\r\n";
    EXPECT_TRUE(ImportMoxwellPerform());
    EXPECT_EQ(Channels(), "#main#newbies#beside");
}

TEST_F(MoxwellImport, FindsTheChannelsWhenTheEngineHasJustGotANewDataFolder)
{
    moxwell.SetValue("Username", "veteran");
    content.Write("lobby/var/perform.dat", "/join #clan\r\n");
    Configure("/General/firstrun", "1");
    const WizardAnswers player(1, wxGetHomeDir() + "/data");
    Start();
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("reports some statistics"); }));
    EXPECT_EQ(settings().GetCurrentUsedDataDir(), wxGetHomeDir() + "/data");
    EXPECT_EQ(Channels(), "#main#newbies#clan");
}

TEST_F(MoxwellImport, IsNotOfferedWithoutMoxwell)
{
    EXPECT_EQ(StartForTheFirstTime(wxID_YES).back(), "First time wizard");
}
