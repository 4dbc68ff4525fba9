/*
 * Drives a Socket against a peer on the same machine and checks what arrives on both sides, in
 * which order and at what speed. The fixture's Receiver counts connections and their ends and
 * collects the text, as the socket calls it. For the kind that does not block, these calls come
 * while the test lets events run, so most steps are followed by a wait for a count. Further tests
 * cover pings, lost connections, peers that are absent or never read, and the blocking kind, which
 * needs no event loop.
 */
#include "common/socket.h"

#include "common/net_class.h"
#include "support/lobby_peer.h"

#include <wx/log.h>
#include <wx/socket.h>

#include <arpa/inet.h>
#include <fcntl.h>
#include <numeric>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace std::chrono_literals;

namespace
{

/// Remembers what the socket tells its receiver.
class Receiver : public iNetClass
{
public:
    void OnConnected(Socket*) override { ++connected; }
    void OnDisconnected(Socket*) override { ++disconnected; }
    // Text is appended as it comes, so a test sees the sum of all calls and not how it was divided
    // among them.
    void OnDataReceived(Socket* socket) override { text += socket->Receive(); }

    int connected = 0;
    int disconnected = 0;
    wxString text;
};

class SocketTest : public WindowTest
{
protected:
    bool Connect(const LobbyPeer& peer)
    {
        socket.Connect("localhost", peer.Port());
        return WaitUntil([&] { return receiver.connected > 0; });
    }

    /// How many bytes have arrived after a moment in which more could.
    static size_t BytesAt(const LobbyPeer& peer)
    {
        LetEventsRun(50);
        const auto everything = peer.Everything();
        return std::accumulate(everything.begin(), everything.end(), size_t{0},
                               [](size_t sum, const auto& received) { return sum + received.bytes.size(); });
    }

    /// How many descriptors lead to the peer, and how many of them a program gets that is started now.
    static std::pair<int, int> CountDescriptorsTo(const LobbyPeer& peer)
    {
        std::pair<int, int> count;
        for (int descriptor = 0; descriptor < 1024; ++descriptor)
        {
            // Both are set anew in each round, because getpeername writes to them. It fails for
            // numbers that are closed or are no connected socket, and these are passed over.
            sockaddr_in address{};
            socklen_t length = sizeof address;
            if (getpeername(descriptor, reinterpret_cast<sockaddr*>(&address), &length) != 0 ||
                address.sin_family != AF_INET || ntohs(address.sin_port) != peer.Port())
                continue;
            ++count.first;
            // Adds 1 for a descriptor without the close-on-exec flag, since a started program
            // would inherit it.
            count.second += (fcntl(descriptor, F_GETFD) & FD_CLOEXEC) == 0;
        }
        return count;
    }

    wxLogNull quiet;
    // Has to stand before the socket, which refers to it: members are destroyed in reverse order,
    // so the receiver outlives the socket.
    Receiver receiver;
    Socket socket{receiver, false};
};

} // namespace

TEST_F(SocketTest, CarriesLinesBothWays)
{
    EXPECT_EQ(socket.State(), SS_Closed);
    EXPECT_EQ(socket.GetLocalAddress(), "");
    LobbyPeer peer("");
    socket.Connect("localhost", peer.Port());
    EXPECT_EQ(socket.State(), SS_Connecting);
    ASSERT_TRUE(WaitUntil([&] { return receiver.connected == 1; }));
    EXPECT_EQ(socket.State(), SS_Open);
    EXPECT_EQ(socket.GetLocalAddress(), "127.0.0.1");
    // Two descriptors lead to the peer and none of them is inherited.
    EXPECT_EQ(CountDescriptorsTo(peer), std::pair(2, 0));

    EXPECT_TRUE(socket.Send(wxString::FromUTF8("SAY main Jürgen\n")));
    EXPECT_EQ(peer.WaitForLine("SAY"), "SAY main Jürgen");

    // A character cut by the network, a line in another encoding between two good ones, the beginning of a line.
    peer.SendInPieces("MOTD \xc3\xbc\n", 6, 30ms);
    // The byte e9 alone is no valid UTF-8 and is read as Latin-1, which gives "été"; the lines
    // around it are still read as UTF-8. "MOT" is held back until its line end has come.
    peer.SendBytes("MOTD \xe9t\xe9\nMOTD \xe2\x82\xac\nMOT");
    ASSERT_TRUE(WaitUntil([&] { return receiver.text.Freq('\n') == 3; }));
    EXPECT_EQ(receiver.text, wxString::FromUTF8("MOTD ü\nMOTD été\nMOTD €\n"));
    peer.SendBytes("D\n");
    EXPECT_TRUE(WaitUntil([&] { return receiver.text.EndsWith("\nMOTD\n"); }));

    peer.Cut();
    EXPECT_TRUE(WaitUntil([&] { return receiver.disconnected == 1; }));
    EXPECT_EQ(socket.State(), SS_Closed);
}

TEST_F(SocketTest, SpreadsWhatItSendsOverTheTicks)
{
    LobbyPeer peer("");
    ASSERT_TRUE(Connect(peer));
    socket.SetSendRateLimit(800);

    std::string text;
    // 200 numbers of five digits are 1000 bytes, and as no two are alike, a lost or exchanged
    // piece would show in the comparison at the end.
    for (int i = 0; i < 200; ++i)
        text += std::to_string(10000 + i);
    EXPECT_TRUE(socket.Send(text));
    EXPECT_EQ(BytesAt(peer), 800u);
    EXPECT_FALSE(socket.Send(""));
    // A tick of 100 milliseconds allows a tenth of the 800 bytes a second: 800 + 80 = 880, then
    // 960, then the last 40. The fourth tick has nothing left to send.
    for (const size_t expected : {880u, 960u, 1000u, 1000u})
    {
        socket.OnTimer(100);
        EXPECT_EQ(BytesAt(peer), expected);
    }
    std::string arrived;
    for (const auto& received : peer.Everything())
        arrived += received.bytes;
    EXPECT_EQ(arrived, text);

    // Here -1 lifts the limit, so all 1000 bytes of the second text go out at once.
    socket.SetSendRateLimit(-1);
    EXPECT_TRUE(socket.Send(text));
    EXPECT_EQ(BytesAt(peer), 2000u);
}

TEST_F(SocketTest, KeepsTheConnectionAliveFromItsOwnThread)
{
    LobbyPeer peer("");
    ASSERT_TRUE(Connect(peer));
    socket.SetPingInfo("PING\n", 30);
    // The main thread is busy, the pings go on.
    for (int look = 0; look < 1500 && peer.Lines().size() < 4; ++look)
        wxMilliSleep(10);
    EXPECT_GE(peer.Lines().size(), 4u);

    socket.SetPingInfo("", 0);
    EXPECT_FALSE(socket.GetPingEnabled());
    const size_t before = BytesAt(peer);
    LetEventsRun(100);
    EXPECT_EQ(BytesAt(peer), before);

    socket.SetPingInfo("PING\n", 10000);
    socket.Disconnect();
    // No events have run since Disconnect, so the receiver was told within that call.
    EXPECT_EQ(receiver.disconnected, 1);
}

TEST_F(SocketTest, ALostConnectionWritesIntoNoOther)
{
    LobbyPeer peer("");
    ASSERT_TRUE(Connect(peer));
    socket.SetPingInfo("PING\n", 10);
    // Before that, the peer may not have taken the connection yet, and would have nothing to cut.
    EXPECT_EQ(peer.WaitForLine("PING"), "PING");
    peer.Cut();
    ASSERT_TRUE(WaitUntil([&] { return receiver.disconnected == 1; }));

    // What the program opens next may get the number that the lost connection had.
    int ends[2];
    // The system gives out the lowest free numbers, which makes it likely that one of these ends
    // gets the old one.
    ASSERT_EQ(socketpair(AF_UNIX, SOCK_STREAM, 0, ends), 0);
    wxMilliSleep(100);
    char byte;
    // What is written into one end comes out of the other, so both are read. Without waiting, recv
    // gives -1 when there is nothing.
    for (const int end : ends)
        EXPECT_EQ(recv(end, &byte, 1, MSG_DONTWAIT), -1) << "a ping";
    for (const int end : ends)
        close(end);
}

TEST_F(SocketTest, SaysWhenThereIsNobody)
{
    uint16_t free_port = 0;
    {
        // The peer is given a port and leaves it at the end of this block, so that nobody listens
        // there.
        const LobbyPeer gone;
        free_port = gone.Port();
    }
    socket.Connect("localhost", free_port);
    EXPECT_TRUE(WaitUntil([&] { return receiver.disconnected == 1; }));

    socket.Connect("no such host", 8200);
    EXPECT_TRUE(WaitUntil([&] { return receiver.disconnected == 2; }));
    EXPECT_EQ(socket.State(), SS_Closed);

    // One that is given up while its name is looked up says nothing later.
    socket.Connect("localhost", free_port);
    socket.Disconnect();
    LetEventsRun(100);
    // Disconnect itself is the third report. An answer from the abandoned lookup would have made
    // it four.
    EXPECT_EQ(receiver.disconnected, 3);
    EXPECT_EQ(receiver.connected, 0);
}

TEST_F(SocketTest, NoticesThatNobodyTakesWhatItSends)
{
    // The system takes connections for a program that never looks after them.
    wxIPV4address any_port;
    any_port.LocalHost();
    // Port 0 lets the system choose a free one, and GetLocal below reads which it was.
    any_port.Service(0);
    wxSocketServer door(any_port);
    ASSERT_TRUE(door.GetLocal(any_port));

    socket.SetTimeout(1);
    socket.Connect("localhost", any_port.Service());
    ASSERT_TRUE(WaitUntil([&] { return receiver.connected == 1; }));
    // 16 MiB are meant to be more than the system's buffers take, so that a part stays unsent.
    socket.Send(std::string(16 << 20, 'x'));
    EXPECT_TRUE(WaitUntil(
        [&]
        {
            socket.OnTimer(100);
            return receiver.disconnected == 1;
        }));
    EXPECT_EQ(socket.State(), SS_Closed);
}

TEST_F(SocketTest, LeavesAPeerThatSendsNoLines)
{
    LobbyPeer peer("");
    ASSERT_TRUE(Connect(peer));
    // A little over 1 MiB without a single line end: the socket closes the connection instead of
    // collecting without limit.
    peer.SendBytes(std::string((1 << 20) + 1000, 'x'));
    EXPECT_TRUE(WaitUntil([&] { return receiver.disconnected == 1; }));
    EXPECT_EQ(socket.State(), SS_Closed);
}

TEST_F(SocketTest, TheBlockingKindWaitsOnlySoLong)
{
    LobbyPeer peer("ZarnServer 0.35 * 8201 0");
    Socket blocking(receiver, true);
    blocking.Connect("localhost", peer.Port());
    ASSERT_EQ(blocking.State(), SS_Open);
    EXPECT_EQ(blocking.Receive(), "ZarnServer 0.35 * 8201 0\n");

    blocking.SetTimeout(1);
    // Without a line end there is nothing to hand out, so Receive waits for its timeout of one
    // second and returns an empty text.
    peer.SendBytes("no line");
    const auto start = std::chrono::steady_clock::now();
    EXPECT_EQ(blocking.Receive(), "");
    EXPECT_LT(std::chrono::steady_clock::now() - start, 3s);

    blocking.SetTimeout(20);
    std::stop_source program;
    blocking.SetStopToken(program.get_token());
    // Asks for the stop while the main thread waits in Receive. The 10 seconds are counted from
    // the earlier start and still lie well below the timeout of 20, so the stop must have ended
    // the wait. The thread is joined before the stop source it uses is destroyed.
    const std::jthread player(
        [&]
        {
            std::this_thread::sleep_for(50ms);
            program.request_stop();
        });
    EXPECT_EQ(blocking.Receive(), "");
    EXPECT_LT(std::chrono::steady_clock::now() - start, 10s) << "the program ends";
}
