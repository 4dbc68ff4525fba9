/*
 * Drives the main form against a scripted lobby server and follows a connection through login,
 * registration, loss, rejoining, fallback to other hosts, idling and UDP keep-alive. The tests
 * feed protocol lines through `server` and compare what the client sends back and what it shows in
 * boxes and tabs. Reading the shown lines empties them, so a bare `TakeShown()` marks the point
 * from which the next comparison counts. For idling and timeouts the tests set the stored ticks
 * back and call the timer's handler themselves instead of waiting.
 */
#include "common/held_lines.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/lobby_test.h"
#include "moxwell/logon/login_progress_form.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/udp_listener.h"
#include "moxwell/windows/perform_form.h"

#include <wx/listbox.h>

using namespace std::chrono_literals;

namespace
{
const std::string password_hash = "Xr3iwEcK8GOQv6kT6hwscZ==";

bool IsDisconnected()
{
    return MainForm->ConnectionState == TConnectionState::Disconnected;
}

class Connection : public MoxwellLobbyTest
{
protected:
    /// Waits for this line, and gives all up to it.
    Strings ShownUntil(const std::string& last)
    {
        Strings all;
        EXPECT_TRUE(WaitUntil(
            [&]
            {
                // Each poll takes only what is new, hence the collecting; lines that follow `last`
                // in the same poll are returned too.
                std::ranges::copy(TakeShown(), std::back_inserter(all));
                return std::ranges::find(all, last) != all.end();
            }))
            << last;
        return all;
    }
};
} // namespace

TEST_F(Connection, LogsInAndNeverShowsThePassword)
{
    Start({"-debug"});
    const std::string machine = " " + std::to_string(MainForm->CPU) + " 127.0.0.1 Moxwell 0.46";
    EXPECT_EQ(server->WaitForLine("LOGIN"), "LOGIN bob " + password_hash + machine);
    ShownUntil("Client: \"LOGIN bob *" + machine + "\"");

    Receive({"ACCEPTED bob", "MOTD Hello"});
    EXPECT_EQ(MainForm->GetTitle(), "Moxwell 0.46 - bob");
    EXPECT_TRUE(LoginProgressForm->IsShown());
    EXPECT_TRUE(WaitForKeyboard(*MainForm->ActiveTab().InputEdit));

    // A server without accounts; the marker of `Receive` has given the player an id.
    EXPECT_EQ(SentBy([&] { server->Send("ZARNSERVER 0.35 * 8201 1"); }).size(), 1u);
    EXPECT_TRUE(server->WaitForLine("LOGIN bob *" + machine + "\t"));
    EXPECT_EQ(SentBy([&] { server->Send("ZARNSERVER 0.35 9.9 8201 0"); }),
              Strings{"REQUESTUPDATEFILE Orvel " + TMainForm::OrvelVersion.utf8_string()});
    EXPECT_EQ(SentBy([&] { server->Send("ZARNSERVER 0.35 * 8201"); }), Strings{});
    ShownUntil("Server version (0.35) is not supported with this client!");

    server->Cut();
    ASSERT_TRUE(WaitUntil(IsDisconnected));
    EXPECT_FALSE(LoginProgressForm->IsShown());
    EXPECT_EQ(MainForm->GetTitle(), "Moxwell 0.46");
}

TEST_F(Connection, ShowsNoPasswordOfAScriptOrABotEither)
{
    LogIn();
    MainForm->DebugMode = true;
    // "hush" plays the password in every row. Double blanks, tabs, lower case, a message id and
    // surplus words must not carry it past the masking.
    const std::pair<const char*, const char*> sent[] = {
        {"LOGIN", "bob  hush 1"},
        {"LOGIN", " bob hush 1"},
        {"login", "bob\thush 1"},
        {"REGISTER", "bob\thush"},
        {",", "bob hush"},
        {"#7 JOIN", "main hush"},
        {"JOIN", "main hush hush"},
        {"JOINBATTLE", "7 hush"},
        {"OPENBATTLE", "0 0 hush 8452"},
        {"CHANGEPASSWORD", "a hush"},
        {"SAYPRIVATE", "ChanServ  !lock #main hush"},
    };
    for (const auto& [command, parameters] : sent)
        MainForm->TryToSendCommand(command, wxString(parameters));
    Receive({"ADDUSER ChanServ XX 0", "SAYPRIVATE ChanServ !lock #main hush", "LOGIN bob hush", "JOIN dev"});
    const Strings shown = ShownUntil("Server: \"JOIN dev\"");
    // These lines must be there, or the search for "hush" below would also pass on an empty log.
    // Surplus words get a star each: "main hush hush" becomes "main * *".
    for (const char* line :
         {"Client: \"JOIN main * *\"", "Client: \"JOINBATTLE 7 *\"", "Client: \"OPENBATTLE 0 0 * 8452\"",
          "Server: \"SAYPRIVATE ChanServ !lock\"", "Server: \"LOGIN\""})
        EXPECT_EQ(std::ranges::count(shown, line), 1) << line;
    for (const std::string& line : shown)
        EXPECT_EQ(line.find("hush"), std::string::npos) << line;
}

TEST_F(Connection, RegistersAndHearsTheReasonThatComesWithTheClose)
{
    Configure("ConnectOnStartup", 0);
    Start();
    MainForm->OnDoRegisterMessage(CurrentPreferences);
    EXPECT_EQ(server->WaitForLine("REGISTER"), "REGISTER bob " + password_hash);
    server->Send("REGISTRATIONACCEPTED");
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    TakeShown();
    {
        // While `held` lives, arrived lines stay unhandled, so the denial and the close are both
        // in before the client acts on either. The reason must then still come out ahead of the
        // close.
        const HeldLines held;
        server->Send("DENIED Too many  players");
        server->Close();
        ASSERT_TRUE(server->WaitForDisconnect());
        LetEventsRun(100);
        EXPECT_EQ(TakeShown(), Strings{});
    }
    EXPECT_EQ(ShownUntil("Connection to server closed!"),
              (Strings{"box: Error logging to server: Too many  players", "Login failed: Too many  players",
                       "Connection to server closed!"}));
}

TEST_F(Connection, KeepsLinesWholeAndInOrderAlsoBelowADialog)
{
    LogIn();
    TakeShown();
    // Sent byte by byte, so the three bytes of the euro sign arrive apart and may be decoded only
    // as a whole line. A lone \xe9 is not valid UTF-8 and has to come out as \xc3\xa9, as if it
    // were Latin-1.
    server->SendInPieces("MOTD \xe2\x82\xac\n\nMOTD caf\xe9\n", 1, 2ms);
    server->CatchUp();
    EXPECT_EQ(TakeShown(), (Strings{"- \xe2\x82\xac", "- caf\xc3\xa9"}));

    // A line that had to wait is a sign of life, too.
    const auto before = MainForm->LastReceiveTick;
    {
        const HeldLines held;
        server->Send("MOTD late");
        ASSERT_TRUE(WaitUntil([&] { return MainForm->LastReceiveTick != before; }));
        // The arrival has already moved the tick. It is put back so that only the handling of the
        // held line can move it again.
        MainForm->LastReceiveTick = before;
    }
    ShownUntil("- late");
    EXPECT_NE(MainForm->LastReceiveTick, before);

    // Runs while the message box is open: the users sent after it must get in before it is
    // answered. With bob at index 0 they make 5001, and u4999 ends up at index 5000.
    answers.meanwhile = [] { EXPECT_TRUE(WaitUntil([] { return AllClients.size() == 5001; })); };
    std::string lines = "SERVERMSGBOX Wait\n";
    for (int user = 0; user < 5000; ++user)
        lines += "ADDUSER u" + std::to_string(user) + " DE 1\n";
    server->SendBytes(lines);
    server->CatchUp();
    EXPECT_EQ(AllClients[5000]->Name, "u4999");
}

TEST_F(Connection, ALossEmptiesTheListsAndTheNextLoginRejoinsTheChannels)
{
    LogIn({"BATTLEOPENED 1 0 0 bob 10.0.0.1 8452 8 0 0 5 Map\tTitle\tGame", "JOIN empty", "JOIN clan",
           "CLIENTS clan bob", "JOIN side"});
    // He is in #clan already; this gives the client a key to remember for the rejoin below.
    MainForm->ProcessCommand("join #clan open sesame", false);
    PerformForm->CommandsListBox->Append(".j #side door");
    PerformForm->CommandsListBox->Append(".j #closed");
    MainForm->ChangeActivePageAndUpdate(MainForm->GetTabWindowPageIndex("#empty"));
    TakeShown();
    server->Cut();
    ASSERT_TRUE(WaitUntil(IsDisconnected));
    MainForm->ProcessCommand("hook", false);
    EXPECT_EQ(TakeShown(), (Strings{"Connection to server closed!", "Error: Must be connected to send data!",
                                    "#clan: * Disconnected"}));
    EXPECT_TRUE(AllClients.empty() && Battles.empty() && !MyClient && MainForm->ShownBattles().empty());

    MainForm->ProcessCommand("connect", false);
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    // The perform list goes first, then the tabs still open that it has not covered. So #side is
    // asked for once, with the key from the list, and #clan with the key typed earlier.
    EXPECT_EQ(SentBy(
                  [&] {
                      Receive({"ACCEPTED bob", "LOGININFOEND"});
                  }),
              (Strings{"JOIN side door", "JOIN closed", "JOIN empty", "JOIN clan open sesame"}));
    Receive({"JOIN side", "JOIN closed", "JOIN empty", "JOIN clan"});
    EXPECT_EQ(MainForm->ActiveTab().Caption, "#empty") << "he goes on where he was";
    MainForm->ProcessCommand("join #side", false);
    Receive({"JOIN side"});
    EXPECT_EQ(MainForm->ActiveTab().Caption, "#side");

    Receive({"ADDUSER bob DE 1"});
    MainForm->SetAway(TMainForm::AwayWithoutSavedMessage);
    server->Send("REDIRECT localhost");
    ShownUntil("Connection established to localhost");
    EXPECT_EQ(MainForm->AwayMessageIndex, TMainForm::NotAway);

    // What an old connection has left unhandled never reaches a new one.
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    {
        const HeldLines held;
        const auto before = MainForm->LastReceiveTick;
        server->Send("ADDUSER ghost DE 1");
        // Once the tick has moved, the ghost line has arrived and waits unhandled, which is the
        // state the new connection has to start from.
        ASSERT_TRUE(WaitUntil([&] { return MainForm->LastReceiveTick != before; }));
        MainForm->TryToConnect();
    }
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    EXPECT_TRUE(AllClients.empty());

    // Another server on the same machine doesn't hear the keys.
    LobbyPeer neighbour;
    MainForm->TryToConnect(CurrentPreferences.ServerIP, std::to_string(neighbour.Port()), true);
    ASSERT_TRUE(neighbour.WaitForLine("LOGIN"));
    neighbour.Send("ACCEPTED bob");
    neighbour.Send("LOGININFOEND");
    // `WaitForLine` looks for a beginning but returns the whole line, so a key after the name
    // would show up here.
    EXPECT_EQ(neighbour.WaitForLine("JOIN clan"), "JOIN clan");
}

TEST_F(Connection, TriesEachBackupServerOnce)
{
    Configure("ConnectOnStartup", 0);
    Configure("ReconnectToBackup", 1);
    Start();
    PreferencesForm->ServerList = {
        {"A", "127.0.0.1", "1"}, {"A again", "127.0.0.1", "1"}, {"B", "127.0.0.2", "no port"}};
    TakeShown();
    MainForm->TryToConnect("127.0.0.3", "1", false);
    const std::string next = "Trying next host in the list ...";
    const std::string last = "Error: cannot connect! (127.0.0.2:no port)";
    EXPECT_EQ(ShownUntil(last), (Strings{"Connecting to 127.0.0.3 ...", "Cannot connect to server!", next,
                                         "Connecting to 127.0.0.1 ...", "Cannot connect to server!", next, last}));

    MainForm->TryToConnect("127.0.0.3", "1", false);
    // Disconnecting ends the search as well: the failure is still shown, but no next host is
    // tried.
    MainForm->TryToDisconnect();
    LetEventsRun(200);
    EXPECT_EQ(TakeShown(), (Strings{"Connecting to 127.0.0.3 ...", "Cannot connect to server!"}));

    // A backup server that redirects to a dead host is not asked again.
    const TServerListItem backup{"Backup", CurrentPreferences.ServerIP, CurrentPreferences.ServerPort};
    PreferencesForm->ServerList.insert(PreferencesForm->ServerList.begin() + 1, backup);
    // `backup` has copied the live address before the preferences are pointed at a dead one.
    CurrentPreferences.ServerIP = "127.0.0.1";
    CurrentPreferences.ServerPort = "1";
    MainForm->TryToConnect();
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    server->Send("REDIRECT 127.0.0.3");
    EXPECT_EQ(std::ranges::count(ShownUntil(last), next), 2);
}

TEST_F(Connection, GoesAwayWhenIdleAndGivesUpOnASilentServer)
{
    LogIn();
    // From here on ticks come only from the test, so each `SentBy(tick)` sees the effect of
    // exactly one.
    MainForm->KeepAliveTimer.Stop();
    const auto tick = [] { MainForm->KeepAliveTimerTimer(); };
    const auto ago = [](auto time) { return TMainForm::Clock::now() - time; };
    const auto press_key = [] { MainForm->ApplicationEvents1ShortCut(wxKeyEvent(wxEVT_CHAR_HOOK)); };
    tick();

    MainForm->LastActivityTick = ago(301s);
    EXPECT_EQ(SentBy(tick), Strings{"MYSTATUS 2"});
    EXPECT_EQ(SentBy(tick), Strings{});
    EXPECT_EQ(SentBy(press_key), Strings{"MYSTATUS 0"});
    MyClient->SetStatus(StatusBits::Away.Mask());
    EXPECT_EQ(SentBy(press_key), Strings{}) << "he has said so himself";

    tick();
    TakeShown();
    // Only the ping of 16 seconds ago counts as dropped, hence the single message; the one of 1
    // second ago may still be answered.
    MainForm->PingList = {{ago(16s), 1}, {ago(1s), 2}};
    MainForm->LastReceiveTick = ago(31s);
    tick();
    EXPECT_EQ(TakeShown(), (Strings{"Ping dropped locally (timeout)", "Timeout assumed. Disconnecting ...",
                                    "Connection to server closed!"}));
    EXPECT_TRUE(server->WaitForLine("PING"));
}

TEST_F(Connection, AGuestKeepsThePortOpenThatTheHostKnows)
{
    UdpListener lobby;
    LogIn({"ADDUSER ann DE 1", "BATTLEOPENED 1 0 1 ann 127.0.0.1 1 8 0 0 5 Map\tTitle\tGame"});
    MainForm->KeepAliveTimer.Stop();
    MainForm->ServerUdpPort = lobby.Port();
    SendUDPStr("127.0.0.1", lobby.Port(), MyUdpSourcePort, "bob");
    lobby.Receive();
    // Runs one tick and tells what it sent without waiting for a timeout: "nothing" is sent right
    // after it from another port. If that arrives first, the tick was silent; otherwise it must
    // come second, which proves that the tick sent a single packet.
    const auto next_after_tick = [&](std::chrono::seconds since_last_hello)
    {
        MainForm->LastHelloTick = TMainForm::Clock::now() - since_last_hello;
        MainForm->KeepAliveTimerTimer();
        int any_port = 0;
        SendUDPStr("127.0.0.1", lobby.Port(), any_port, "nothing");
        const auto [text, source_port] = lobby.Receive();
        if (text == "nothing")
            return text;
        EXPECT_EQ(source_port, MyUdpSourcePort);
        EXPECT_EQ(lobby.Receive().text, "nothing");
        return text;
    };

    EXPECT_EQ(next_after_tick(16s), "nothing") << "he is in no battle";
    ASSERT_TRUE(BattleForm->JoinBattle(1));
    EXPECT_EQ(next_after_tick(14s), "nothing");
    EXPECT_EQ(next_after_tick(16s), "HELLO");
    InGame = true;
    EXPECT_EQ(next_after_tick(16s), "nothing") << "the engine has the port";
    // Must be off again, or the game would explain the silence in the last case.
    InGame = false;

    // Whoever has the port, the battle goes on without it.
    TakeShown();
    // The listener already occupies this port, so the client cannot send from it.
    MyUdpSourcePort = lobby.Port();
    EXPECT_EQ(next_after_tick(16s), "nothing");
    EXPECT_EQ(TakeShown(), Strings{"Error: Unable to send UDP packet. Ignoring ..."});
}
