/*
 * Plays whole sessions against scripted servers: logging in, being denied or redirected,
 * registering, the agreement, floods, sudden ends, pings and the datagrams that open a way through
 * a router. The scripted side runs beside the client, so a test sends lines and then waits with
 * WaitUntil or WaitForLine until the client has reacted. Calls that block until they get an answer
 * have their other side played by a thread. SessionTest cases open the connection themselves,
 * while OnlineTest cases start with a player who is logged in. UdpPort stands for the other end of
 * the datagrams, PortTestPage for the web page of the port test.
 */
#include "base/base64.h"
#include "base/crc32.h"
#include "base/md5.h"
#include "base/system_util.h"
#include "base/version.h"
#include "chat/main_chat_tab.h"
#include "lobby/lobby_test.h"
#include "mainwindow/main_window.h"
#include "support/answers.h"
#include "support/line_client.h"
#include "support/log_text.h"
#include "support/shown_text.h"

#include <wx/dialog.h>
#include <wx/log.h>
#include <wx/socket.h>
#include <wx/textctrl.h>
#include <wx/timer.h>
#include <wx/uiaction.h>

#include <fstream>
#include <thread>

using namespace std::chrono_literals;

namespace
{

using Lines = std::vector<std::string>;

// The form in which the password "secret" of these tests reaches the server, both in LOGIN and in
// REGISTER.
const std::string secret_hash = "Xr3iwEcK8GOQv6kT6hwscZ==";

/// A port of this machine that hears datagrams.
class UdpPort
{
public:
    // The system picks a free port, so its number has to be asked for afterwards. The sender
    // serves as a scratch variable here and means nothing until something was received.
    UdpPort()
    {
        m_socket.GetLocal(sender);
        number = sender.Service();
    }

    // Waits for one datagram and returns its first 100 bytes, or an empty text when the time runs
    // out. The sender then tells where it came from.
    std::string Receive(int milliseconds = 2000)
    {
        std::string text;
        const auto receive = [&]
        {
            char bytes[100];
            // A further look after a success must not fetch the next datagram over the one already
            // held.
            if (text.empty())
                text.assign(bytes, m_socket.RecvFrom(sender, bytes, sizeof bytes).LastCount());
            return !text.empty();
        };
        WaitUntil(receive, milliseconds);
        return text;
    }

    int number;
    wxIPV4address sender; ///< of what was received last

private:
    static wxIPV4address AnyPort()
    {
        wxIPV4address address;
        address.AnyAddress();
        address.Service(0);
        return address;
    }

    // Without waiting, a read returns at once with a count of 0 when nothing is there, and events
    // go on running between the looks.
    wxDatagramSocket m_socket{AnyPort(), wxSOCKET_NOWAIT};
};

class SessionTest : public ServerTest
{
};

class OnlineTest : public LobbyTest
{
};

/// Plays the web page that tries to reach a player, and names it in the settings file before that is read. What
/// it answers doesn't matter.
class PortTestPage
{
protected:
    PortTestPage()
    {
        // Settings beside the program count when the player has none in his home.
        std::ofstream("quennet.conf") << "[Endpoints]\nPortTest=localhost:" << page->Port() << "\n";
        // The temporary server is gone at the end of this statement, which leaves a port number
        // that was free a moment ago.
        free_port = ScriptedServer().Port();
    }

    /// A broken one, which never ends.
    std::unique_ptr<ScriptedServer> page =
        std::make_unique<ScriptedServer>("HTTP/1.0 200 OK\r\n\r\n" + std::string(1 << 17, 'x'));
    uint16_t free_port;
};

// The order of the bases matters: they are constructed from left to right, so the settings file is
// written before LobbyTest is set up.
class PortTest : public PortTestPage, public LobbyTest
{
};

} // namespace

TEST_F(SessionTest, LogsIn)
{
    Connect();
    // Without a network adapter the id stays the checksum of nothing. Otherwise it covers the
    // adapter's address followed by the server's host name.
    Crc32 id;
    if (const wxString adapter = Socket::GetMacAddress(); !adapter.empty())
        id.UpdateData(adapter.utf8_string() + "localhost");
    EXPECT_EQ(peer.WaitForLine("LOGIN"), "LOGIN me " + secret_hash + " " + GetCPUSpeedMHz().utf8_string() +
                                             " 127.0.0.1 Quennet " + GetQuennetVersion().utf8_string() + "\t" +
                                             std::to_string(id.GetCRC()));
    EXPECT_FALSE(GetServer().IsOnline());
    // The name in ACCEPTED wins over the one typed in, and it is this acceptance, not the sent
    // LOGIN, that puts the player online.
    Receive({"ACCEPTED Me2"});
    EXPECT_TRUE(GetServer().IsOnline());
    Receive({"ADDUSER Me2 DE 1"});
    EXPECT_EQ(GetServer().GetMe().GetNick(), "Me2");

    peer.Cut();
    EXPECT_TRUE(WaitUntil([&] { return !GetServer().IsOnline(); }));
    EXPECT_TRUE(ShownText().Contains("Disconnected from server"));
}

TEST_F(SessionTest, ShowsWhyItIsDenied)
{
    Connect();
    // Both lines go out in one piece, so the second may already have arrived when the first ends
    // the session. It must be dropped and not shown.
    peer.SendBytes("DENIED wrong password\nSERVERMSGBOX too late\n");
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("wrong password"); }));
    EXPECT_FALSE(GetServer().IsConnected());
    EXPECT_FALSE(ShownText().Contains("too late"));
}

TEST_F(SessionTest, SaysWhenNobodyAnswers)
{
    // A peer that lives for this block alone yields a port on which nobody listens any more.
    uint16_t free_port = 0;
    {
        const LobbyPeer gone;
        free_port = gone.Port();
    }
    ui().DoConnect({"gone", {"localhost", free_port}, "me", "secret"});
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("Disconnected from server"); }));
}

TEST_F(SessionTest, FollowsARedirectWithTheSameAccount)
{
    Connect();
    LobbyPeer other;
    peer.SendBytes("REDIRECT localhost " + std::to_string(other.Port()) + "\nSERVERMSGBOX too late\n");
    EXPECT_TRUE(other.WaitForLine("LOGIN me " + secret_hash));
    EXPECT_FALSE(ShownText().Contains("too late"));
}

TEST_F(SessionTest, GivesUpOnServersThatSendItInACircle)
{
    Connect();
    int attempts = 0;
    const auto has_given_up = [&]
    {
        // Doesn't wait, because WaitUntil calls this again and again and the redirected client
        // needs the events in between.
        if (peer.WaitForLine("LOGIN", 0ms))
        {
            ++attempts;
            peer.Send("REDIRECT localhost " + std::to_string(peer.Port()));
        }
        return ShownText().Contains("too often");
    };
    EXPECT_TRUE(WaitUntil(has_given_up));
    // The first login and ten followed redirects make 11; the redirect after that is refused and
    // the server dropped.
    EXPECT_EQ(attempts, 11);
    EXPECT_FALSE(ui().HasServer());
}

TEST_F(SessionTest, TakesAnAnswerThatComesEarlyAndTwice)
{
    // Several attempts, since the outcome depends on timing.
    for (int attempt = 0; attempt < 5; ++attempt)
    {
        LobbyPeer hasty("ZarnServer 0.35 * 8201 0\nACCEPTED me");
        ui().DoConnect({"hasty", {"localhost", hasty.Port()}, "me", "secret"});
        // The lines are there before the toolkit has looked at the new connection.
        while (!hasty.IsConnected())
            wxTheApp->ProcessPendingEvents();
        // Sleeps without running events, so that the lines pile up unread in the connection.
        wxMilliSleep(50);
        hasty.CatchUp();
        hasty.CatchUp();
        EXPECT_TRUE(GetServer().IsOnline());
        hasty.Send("ACCEPTED me");
        hasty.CatchUp();
        EXPECT_EQ(settings().GetServerHost("hasty"), "localhost");
    }
}

TEST_F(OnlineTest, OpensOneBoxForTheSameNews)
{
    Receive(Lines(50, "FORCEQUITBATTLE"));
    // Fifty equal messages may leave one window open, not fifty.
    EXPECT_EQ(std::ranges::count(wxTopLevelWindows, "Kicked by Host", &wxWindow::GetLabel), 1);
}

TEST_F(OnlineTest, LivesDuringAFloodAndHearsItToTheEnd)
{
    std::string lines;
    for (int i = 0; i < 100; ++i)
        lines += "ADDUSER u" + std::to_string(i) + " DE 1\nSAIDPRIVATE u" + std::to_string(i) + " hello\n";
    // The connection closes right behind the flood, so the client learns of the end while lines
    // are still waiting to be read.
    peer.SendBytes(lines);
    peer.Close();

    unsigned users = 0;
    unsigned most_at_once = 0;
    const auto has_ended = [&]
    {
        // Runs between batches of events: the old count is swapped for the current one, and the
        // difference is what a single batch brought in.
        const unsigned before = std::exchange(users, GetServer().GetUserList().GetNumUsers());
        most_at_once = std::max(most_at_once, users - before);
        return !GetServer().IsOnline();
    };
    // Users known before the flood must not count as part of the first batch.
    users = GetServer().GetUserList().GetNumUsers();
    EXPECT_TRUE(WaitUntil(has_ended, 60000));
    // The chat of the last user proves that the lines before the end were still handled.
    EXPECT_TRUE(ui().GetMainWindow().GetChatTab().GetUserChatPanel("u99"));
    EXPECT_LT(most_at_once, 50u) << "windows that wait for all of them are dead meanwhile";
}

TEST_F(SessionTest, MayEndAtAnyMoment)
{
    const auto connect = [](const LobbyPeer& server) {
        ui().DoConnect({"short-lived", {"localhost", server.Port()}, "me", "secret"});
    };
    // Taken in turn: the server cuts the line, the player leaves, or he connects again over the
    // running session.
    const std::function<void(LobbyPeer&)> endings[] = {
        [](LobbyPeer& server) { server.Cut(); },
        [](LobbyPeer&) { ui().Disconnect(); },
        connect,
    };
    const Lines login = {"ACCEPTED me",
                         "ADDUSER me DE 1",
                         "ADDUSER bob DE 1",
                         "JOIN main",
                         "CLIENTS main me bob",
                         "SAIDPRIVATE bob hello",
                         "BATTLEOPENED 1 0 0 bob 10.0.0.1 8452 8 0 0 123 Map One\tgame\tGame One",
                         "JOINEDBATTLE 1 me",
                         "JOINBATTLE 1 77",
                         "ADDBOT 1 robo bob 0 0 Brain",
                         "CLIENTSTATUS bob 1"};
    std::string lines;
    for (size_t i = 0; i < login.size(); ++i)
    {
        LobbyPeer server;
        connect(server);
        EXPECT_TRUE(server.WaitForLine("LOGIN"));
        // Each pass sends one line more than the pass before. With i = 4 the server gets as far as
        // CLIENTS, and 4 % 3 = 1 picks the player's own disconnect.
        lines += login[i] + "\n";
        server.SendBytes(lines);
        LetEventsRun(10);
        endings[i % std::size(endings)](server);
        LetEventsRun(10);
    }
    // A normal login has to work after all that, and the single user shows that nobody from the
    // broken sessions was left behind.
    Connect();
    Receive({"ACCEPTED me", "ADDUSER me DE 1"});
    EXPECT_EQ(GetServer().GetUserList().GetNumUsers(), 1u);
}

TEST_F(SessionTest, AsksForTheAgreement)
{
    Connect();
    // Takes the first LOGIN out of the way, so that a LOGIN found later is the one repeated after
    // the agreement.
    EXPECT_TRUE(peer.WaitForLine("LOGIN"));
    // Refusing comes first. It leaves the connection open, so the same session can be asked again
    // and accept.
    for (const int answer : {0, 1})
    {
        wxString terms;
        const Answers user(
            [&](wxDialog& dialog)
            {
                // The terms are in the first child of the dialog; if another control stood there,
                // the cast would throw. The lines arrive joined by line breaks with their tabs
                // kept.
                terms = dynamic_cast<wxTextCtrl&>(*dialog.GetChildren().front()).GetValue();
                return answer;
            });
        Receive({"AGREEMENT 1.\tBe kind", "AGREEMENT and fair.", "AGREEMENTEND"});
        EXPECT_TRUE(WaitUntil([&] { return user.titles == std::vector<wxString>{"Accept Agreement"}; }));
        EXPECT_EQ(terms, "1.\tBe kind\nand fair.\n");
        EXPECT_EQ(peer.HasGot("CONFIRMAGREEMENT"), answer == 1);
        EXPECT_EQ(peer.HasGot("LOGIN"), answer == 1);
    }
}

TEST_F(SessionTest, EscapeRefusesTheAgreement)
{
    Connect();
    peer.Send("AGREEMENTEND");
    bool has_opened = false;
    wxTimer keys;
    // The dialog holds up the test while it is open, so the key has to come from a timer that goes
    // on running meanwhile. The window is noted before the key is pressed, because it may be gone
    // at the next tick.
    keys.Bind(wxEVT_TIMER,
              [&](wxTimerEvent&)
              {
                  has_opened = has_opened || wxFindWindowByLabel("Accept Agreement");
                  wxUIActionSimulator().Char(WXK_ESCAPE);
              });
    keys.Start(100);
    EXPECT_TRUE(WaitUntil([&] { return has_opened; }));
    EXPECT_FALSE(peer.HasGot("CONFIRMAGREEMENT"));
}

TEST_F(SessionTest, AsksOneQuestionAtATime)
{
    /// Leaves its question open while the server goes on.
    Connect();
    int open = 0;
    int most_open = 0;
    Answers slow_user(0);
    // Letting events run while the question is open gives the remaining AGREEMENTEND lines the
    // chance to open a second one, which the counter would show.
    slow_user.meanwhile = [&]
    {
        most_open = std::max(most_open, ++open);
        LetEventsRun(100);
        --open;
    };
    Receive(Lines(20, "AGREEMENTEND"));
    EXPECT_TRUE(WaitUntil([&] { return most_open > 0; }));
    EXPECT_EQ(most_open, 1);
}

TEST_F(SessionTest, RegistersAnAccount)
{
    const struct
    {
        const char* answer;
        bool registered;
        const char* reason;
    } table[] = {
        {"REGISTRATIONACCEPTED\n", true, ""},
        {"REGISTRATIONDENIED the nick is taken\n", false, "the nick is taken"},
        {"HELLO\n", false, "Unknown answer from server"},
    };
    int clients = 0;
    for (const auto& [answer, registered, reason] : table)
    {
        // DoRegister blocks until it is answered, so the server's part runs in a thread. It waits
        // for the REGISTER line of this very attempt: for the third one it needs three lines in
        // all. The number is copied when the thread is made.
        std::thread script(
            [&, expected = ++clients]
            {
                while (peer.Lines().size() < static_cast<size_t>(expected))
                    std::this_thread::sleep_for(5ms);
                peer.SendBytes(answer);
            });
        wxString why;
        EXPECT_EQ(ui().DoRegister({"localhost", peer.Port()}, "me", "secret", why), registered);
        EXPECT_EQ(why, reason);
        // The thread uses variables of this pass by reference, so it must end before they do.
        script.join();
    }
    EXPECT_EQ(peer.Lines().at(0), "REGISTER me " + secret_hash);
}

TEST_F(OnlineTest, AnswersTheEndOfTheLoginInformation)
{
    settings().AddChannelJoin("main", "");
    settings().AddChannelJoin("clan", "key");
    Receive({"ADDUSER velkabot XX 0", "ADDUSER RelayHostManagerList XX 0"});
    const Lines lines = SentBy([&] { peer.Send("LOGININFOEND"); });
    // Stops here if lines are missing, since the indexes below would reach past the end.
    ASSERT_GE(lines.size(), 4u);
    EXPECT_EQ(lines[0], "SAYPRIVATE velkabot stats.report " + GetQuennetVersion().utf8_string() +
                            " wxWidgets" wxVERSION_NUM_DOT_STRING " Unix");
    EXPECT_EQ(lines[1], "SAYPRIVATE RelayHostManagerList !listmanagers");
    EXPECT_EQ(lines[2], "JOIN main ");
    EXPECT_EQ(lines[3], "JOIN clan key");

    // The managers are no statistics.
    settings().SetReportStats(false);
    // With the statistics switched off, the question for the managers moves up to first place.
    EXPECT_EQ(SentBy([&] { peer.Send("LOGININFOEND"); }).at(0), lines[1]);
}

TEST_F(OnlineTest, NumbersItsPingsForOldServers)
{
    GetServer().Ping();
    EXPECT_TRUE(peer.WaitForLine("PING"));
    Receive({"ZARNSERVER old * 8201 0"});
    GetServer().Ping();
    // The second ping has number 10002, so the first one was counted as well.
    EXPECT_TRUE(peer.WaitForLine("PING 10002"));
    // Three answers to the two pings above: a surplus one must not end the session.
    Receive({"#10002 PONG", "PONG", "PONG"});
    EXPECT_TRUE(GetServer().IsOnline());
}

TEST_F(OnlineTest, KeepsSecretsOutOfTheLog)
{
    LogText log;
    // The secrets share the word "hush", so one search finds any of them in plain form. Hashes
    // don't contain it but end in "==", hence the second search. The unlisted command shows that a
    // hash is hidden even where the command name gives no hint.
    Server& server = GetServer();
    server.Login();
    server.JoinChannel("clan", "hush1");
    server.SetChannelKey("clan", "hush2");
    server.HostBattle({}, "hush3");
    server.SendRaw("changeaccountpass me hush4");
    server.ExecuteSayCommand("/changepassword hush5 hush6");
    server.SendCmd("ACOMMANDNOBODYLISTED", server.GetPasswordHash("hush9"));
    Receive({"SAYPRIVATE host1 !openbattle 0 0 hush7 8452", "LOGIN me hush8", "ADDUSER eve XX 1"});
    // Proves that the log was being collected; an empty one would pass the other checks for
    // nothing.
    EXPECT_TRUE(log.text.Contains("ADDUSER eve"));
    EXPECT_TRUE(log.text.Contains("sent: LOGIN"));
    EXPECT_FALSE(log.text.Contains("hush")) << log.text;
    EXPECT_FALSE(ShownText().Contains("hush"));
    EXPECT_FALSE(log.text.Contains("==")) << log.text;
}

TEST_F(OnlineTest, JoinsThroughTheRouter)
{
    UdpPort helper;
    Receive({"ZARNSERVER 0.35 * " + std::to_string(helper.number) + " 0",
             "BATTLEOPENED 1 0 1 ann 10.0.0.1 8452 8 0 0 123 Map One\tgame\tGame One"});

    // The third number in BATTLEOPENED says that the host sits behind a router. The server isn't
    // asked yet: first a datagram with the nick goes to the port from the greeting, and the join
    // follows once UDPSOURCEPORT confirms it.
    EXPECT_EQ(SentBy([&] { GetServer().JoinBattle(1, "key"); }), Lines());
    EXPECT_EQ(helper.Receive(), "me");
    EXPECT_EQ(SentBy([&] { Receive({"UDPSOURCEPORT 4000", "UDPSOURCEPORT 4000"}); }).at(0), "JOINBATTLE 1 key");

    // The engine has to use the way that was opened.
    Receive({"JOINEDBATTLE 1 me", "JOINBATTLE 1 77"});
    // The sender is still that of the datagram received above, so its port is the one the client
    // sent from.
    EXPECT_EQ(GetServer().GetBattle(1).GetMyInternalUdpSourcePort(), helper.sender.Service());

    // The way opens when the player has a battle of his own, or when the other one has closed.
    const std::function<void()> events[] = {[&] { GetServer().HostBattle({}, ""); },
                                            [&] { Receive({"BATTLECLOSED 1"}); }};
    for (const auto& happen : events)
    {
        // Leaves a join waiting again, which the event then has to cancel. Other lines may still
        // be sent, so just JOINBATTLE is ruled out.
        GetServer().JoinBattle(1, "key");
        happen();
        const Lines lines = SentBy([&] { Receive({"UDPSOURCEPORT 4000"}); });
        EXPECT_TRUE(
            std::ranges::none_of(lines, [](const std::string& line) { return line.starts_with("JOINBATTLE"); }));
    }
}

TEST_F(OnlineTest, KeepsTheWayToItsPlayersOpen)
{
    UdpPort helper, player;
    Receive({"ZARNSERVER 0.35 * " + std::to_string(helper.number) + " 0",
             "BATTLEOPENED 1 0 1 me 10.0.0.1 8452 8 0 0 123 Map One\tgame\tGame One", "OPENBATTLE 1",
             "JOINEDBATTLE 1 bob", "CLIENTIPPORT bob 127.0.0.1 " + std::to_string(player.number)});
    // An interval below zero has run out at once, so the next Update sends without any waiting.
    constexpr int at_once = -1;
    GetServer().SetKeepaliveInterval(at_once);
    GetServer().Update(100);
    EXPECT_EQ(helper.Receive(), "me");
    EXPECT_EQ(player.Receive(), "hai!");

    Receive({"LEFTBATTLE 1 me"});
    GetServer().Update(100);
    // A short wait is enough where nothing is expected, and the empty text means that it ran out.
    EXPECT_EQ(helper.Receive(100), "");
}

TEST_F(PortTest, TellsWhetherAPortCanBeReached)
{
    const auto before = std::chrono::steady_clock::now();
    EXPECT_EQ(GetServer().TestOpenPort(peer.Port()), 3) << "somebody else listens there";

    // TestOpenPort blocks, so a thread plays the visitor. It waits for the request, when the port
    // is being listened on, and then connects. The blank after the number keeps a longer port from
    // matching.
    std::thread outside(
        [&]
        {
            EXPECT_TRUE(page->WaitForLine("GET /porttest.php?port=" + std::to_string(free_port) + " "));
            const LineClient visitor(free_port);
        });
    EXPECT_EQ(GetServer().TestOpenPort(free_port), 1);
    outside.join();
    EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(9)) << "the page would take 10 each time";

    // The thread uses the page too, so this has to come after the join.
    page.reset();
    EXPECT_EQ(GetServer().TestOpenPort(free_port), 5) << "nothing can be tested";
}
