/*
 * Tests how the program starts and ends: its command line, what it stores on the way out, how it
 * gets rid of busy threads, and its exit code when it is stopped at awkward moments. The
 * MoxwellLife tests run it inside the test process, while MoxwellProcess starts the executable
 * from the fixture's folder and ends it with SIGTERM. RunUntil is the path for the latter: start,
 * wait until the signal is handled, bring about the given moment, signal, and poll for the exit
 * code.
 */
#include "base/process.h"
#include "moxwell/app/command_line.h"
#include "moxwell/app/moxwell_thread.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/lobby/lobby_test.h"
#include "moxwell/windows/exception_dialog.h"
#include "moxwell/windows/ignore_list_form.h"
#include "support/own_display.h"

#include <wx/uiaction.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

namespace fs = std::filesystem;

namespace
{
using MoxwellLife = MoxwellLobbyTest;

class StepThread : public TMoxwellThread
{
public:
    explicit StepThread(std::function<void()> step) : m_step(std::move(step)) {}
    // Stop has to be called here: once this destructor is through, m_step is gone, and a thread
    // still inside Execute would use it.
    ~StepThread() override { Stop(); }

private:
    void Execute() override { m_step(); }

    std::function<void()> m_step;
};

/// Moxwell as a process of its own, with the fixture's folder, preferences and server.
class MoxwellProcess : public MoxwellTest
{
protected:
    MoxwellProcess()
    {
        NeedDisplay();
        // The client runs in another process, so waiting for it needs no events here, just a pause
        // between looks.
        server->while_waiting = [] { std::this_thread::sleep_for(std::chrono::milliseconds(5)); };
        // With a hard link the program's own path lies in the test folder; a symbolic link would
        // be resolved to the programs folder.
        fs::create_hard_link(fs::path(PROGRAMS_FOLDER) / "moxwell", folder / "moxwell");
    }

    /// Gives its exit code.
    int RunUntil(const std::function<void()>& moment)
    {
        m_id = StartProcess({content.GetPath() + "/moxwell"}).value();
        // Without a handler SIGTERM would kill the process outright, and the exit code would tell
        // nothing about the program's own way out.
        WaitFor([this] { return ListensForTheEnd(); });
        moment();
        kill(m_id, SIGTERM);
        std::optional<int> code;
        WaitFor([&] { return (code = PollProcess(m_id)).has_value(); });
        // A process that has not ended in time is killed, so that it does not outlive the test,
        // and counts as -1.
        if (!code)
            kill(m_id, SIGKILL);
        return code.value_or(-1);
    }

    static void WaitFor(const std::function<bool()>& condition)
    {
        // 6000 looks 10 ms apart make about a minute. Running out of time is not reported, so the
        // caller has to check the outcome itself.
        for (int looks = 0; looks < 6000 && !condition(); ++looks)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }

    const fs::path folder = content.GetPath().utf8_string();

private:
    /// Before that, the program has not begun.
    bool ListensForTheEnd() const
    {
        // SigCgt is a hexadecimal mask of the caught signals in which signal n has bit n - 1.
        // SIGTERM is 15, so bit 14 (0x4000) has to be set.
        std::ifstream status("/proc/" + std::to_string(m_id) + "/status");
        for (std::string word; status >> word;)
            if (unsigned long caught = 0; word == "SigCgt:" && status >> std::hex >> caught)
                return caught >> (SIGTERM - 1) & 1;
        return false;
    }

    int m_id = 0;
};
} // namespace

TEST(MoxwellCommandLine, KnowsItsOptionsInAnyCase)
{
    // An unknown word is skipped, a port loses its leading zero ("08200" becomes "8200"), and an
    // option behind -server is read as an option and not as the address.
    const std::pair<const char*, CommandLine> cases[] = {
        {"-Wine -menu what", {.wine = true, .menu = true, .server_host = "", .server_port = ""}},
        {"-SERVER Host:08200 -log", {.log = true, .server_host = "Host", .server_port = "8200"}},
        {"-server host:82a", {.server_host = "", .server_port = "", .has_wrong_server = true}},
        {"-server -debug", {.debug = true, .server_host = "", .server_port = "", .has_wrong_server = true}},
        {"-server", {.server_host = "", .server_port = "", .has_wrong_server = true}},
    };
    for (const auto& [text, options] : cases)
        EXPECT_TRUE(CommandLine::Parse(wxSplit(text, ' ')) == options) << text;
}

TEST_F(MoxwellLife, TheEndStoresListsAndLogAndWaitsForNoThread)
{
    content.Write("lobby/var/perform.dat", "/join #clan\r\n");
    Start({"-log"});
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    EXPECT_EQ(SentBy([&] { server->Send("ACCEPTED bob"); }), Strings{"JOIN clan"});
    IgnoreListForm->AddToIgnoreList("troll");

    {
        ExpectedException failure("out of luck");
        StartThread<StepThread>([] { throw std::runtime_error("out of luck"); });
        ASSERT_TRUE(WaitUntil([&] { return !answers.titles.empty(); })) << "the crash dialog";
    }
    // The loop has no exit of its own, so the thread can end only if OnMain does not return once
    // the thread is to stop.
    const auto ask_for_ever = []
    {
        while (true)
            OnMain([] { return MainForm->TabCount(); });
    };
    {
        StepThread owned(ask_for_ever);
        owned.Start();
        // Gives the thread time to get into OnMain, so that the destructor stops it while it is
        // asking the main thread.
        LetEventsRun(20);
    }
    // This one is still asking when the program quits, and Quit has to return all the same.
    StartThread<StepThread>(ask_for_ever);
    Quit();

    EXPECT_NE(content.Read("log.txt").find("Login successful!\r\n"), std::string::npos);
    EXPECT_NE(content.Read("lobby/var/ignorelist.dat").find("troll"), std::string::npos);
    EXPECT_EQ(content.Read("lobby/var/perform.dat"), "/join #clan\r\n");
}

TEST_F(MoxwellLife, TheMenuAloneLeavesTheLobbysFilesAlone)
{
    Start({"-menu"});
    EXPECT_FALSE(MainForm->IsShown());
    // Written after the start, so a program that stored its own list on quitting would overwrite
    // it.
    content.Write("lobby/var/perform.dat", "/join #written_meanwhile\r\n");
    Quit();
    EXPECT_EQ(content.Read("lobby/var/perform.dat"), "/join #written_meanwhile\r\n");
    EXPECT_TRUE(server->Lines().empty());
}

TEST_F(MoxwellLife, ShortcutsComeBeforeTheChatsInput)
{
    LogIn({"ADDUSER annabel DE 1", "JOIN main"});
    wxTextCtrl& input = *MainForm->ActiveTab().InputEdit;
    MainForm->Raise();
    input.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(input));

    wxUIActionSimulator keys;
    // Tab has two meanings: in an empty line it moves the focus on, behind "an" it completes the
    // name to "annabel".
    keys.Char(WXK_TAB);
    EXPECT_TRUE(WaitUntil([&] { return !input.HasFocus(); })) << "an empty line keeps the keyboard";
    input.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(input));
    keys.Text("an");
    keys.Char(WXK_TAB);
    EXPECT_TRUE(WaitUntil([&] { return input.GetValue().StartsWith("annabel"); })) << input.GetValue();
    keys.Char(WXK_TAB, wxMOD_CONTROL);
    EXPECT_TRUE(WaitUntil([] { return MainForm->ActiveTabIndex() == 0; }));
    keys.Char(WXK_F2);
    EXPECT_TRUE(WaitUntil([] { return BattleForm->IsShown(); }));
}

TEST_F(MoxwellProcess, EndsWellAtAnyMomentOfItsStart)
{
    content.Write("lobby/var/perform.dat", "/join #clan\r\n");
    EXPECT_EQ(RunUntil([] {}), 0);
    // It asks whether to cache the minimaps, and gets no answer.
    fs::remove_all(folder / "lobby/logs");
    // The log folder was removed so that the file can only come from this second run and marks how
    // far its start has got.
    EXPECT_EQ(RunUntil([&] { WaitFor([&] { return fs::exists(folder / "lobby/logs/$battle.log"); }); }), 0);
    EXPECT_EQ(content.Read("lobby/var/perform.dat"), "/join #clan\r\n");
}

TEST_F(MoxwellProcess, EndsWellBelowQuestionsAndInAFlood)
{
    fs::remove_all(folder / "maps");
    const auto amid_trouble = [&]
    {
        // A failed assertion leaves just this lambda; RunUntil still goes on to end the process.
        ASSERT_TRUE(server->WaitForLine("LOGIN", std::chrono::seconds(60)));
        // The first has a thread wait for its time.
        Receive({"ZARNSERVER 9 * 1 0", "ACCEPTED bob", "SERVERMSGBOX one", "AGREEMENTEND", "DENIED three"});
        std::string flood;
        for (int user = 0; user < 20000; ++user)
            flood += "ADDUSER u" + std::to_string(user) + " DE 1\n";
        // SIGTERM follows as soon as this returns, when the client may still have much of the
        // 20000 lines to read.
        server->SendBytes(flood);
    };
    EXPECT_EQ(RunUntil(amid_trouble), 0);
    EXPECT_TRUE(fs::exists(folder / "lobby/var/groups.ini"));
}
