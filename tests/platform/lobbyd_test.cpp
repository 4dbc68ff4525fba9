/*
 * Plays sessions against a lobby server over real sockets and compares the lines it sends back.
 * The fixture gives each test a new server and two connected clients, which log in and then send
 * commands. Commands on different connections have no fixed order, so a test waits for the line
 * that shows one client's command has worked before another client relies on it. A line that was
 * waited for is used up, so repeated waits for the same word give successive answers. Two tests do
 * without the fixture: one needs a server with an agreement, the other works on an account file
 * alone.
 */
#include "lobbyd/scripted_server.h"
#include "lobbyd/world.h"

#include "support/line_client.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/ip/udp.hpp>

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace std::chrono_literals;

namespace
{
// Clients send a digest in place of the password. This one has to equal PasswordDigest("secret"),
// because the test of Accounts adds ann with that and then checks her against this text.
const std::string secret = "Xr3iwEcK8GOQv6kT6hwscZ=="; // "secret"
const std::string other_secret = "fXe4t9VQkZkH/m1JlB7qTA==";

class PracticeWorld : public testing::Test
{
protected:
    // No account has to exist beforehand: the server makes one for an unknown name that logs in,
    // so tests can go without REGISTER. The 3000 comes back in what others are told, as in
    // "ADDUSER bob DE 3000".
    static std::string LoginOf(const std::string& nick, const std::string& password = secret)
    {
        return "LOGIN " + nick + " " + password + " 3000 * Quennet 0.1\t12345";
    }

    // Returns once the server has finished its answer to the login. ASSERT_TRUE leaves only this
    // helper, so after a failed login the calling test still goes on.
    void LogIn(LineClient& client, const std::string& nick)
    {
        client.Send(LoginOf(nick));
        ASSERT_TRUE(client.WaitForLine("LOGININFOEND"));
    }

    // Has to stand before the clients: they need its port while they are constructed, and they are
    // destroyed before it. ann is a moderator and bob isn't, so bob is the one to try what needs
    // such a right.
    ScriptedServer server{WorldOptions{.moderators = {"ann"}}};
    LineClient ann{server.Port()};
    LineClient bob{server.Port()};
};
} // namespace

TEST_F(PracticeWorld, TwoPeopleChatAndPlay)
{
    LogIn(ann, "ann");
    LogIn(bob, "bob");
    EXPECT_EQ(ann.WaitForLine("ADDUSER bob"), "ADDUSER bob DE 3000");

    ann.Send("JOIN main ");
    EXPECT_EQ(ann.WaitForLine("CLIENTS"), "CLIENTS main ChanServ ann");
    bob.Send("JOIN main");
    EXPECT_EQ(bob.WaitForLine("CLIENTS"), "CLIENTS main ChanServ ann bob");
    EXPECT_EQ(ann.WaitForLine("JOINED"), "JOINED main bob");
    // Just one space after the channel separates it from the text. The second space, the double
    // one and the one at the end belong to the text and have to arrive unchanged.
    bob.Send("SAY main  hi  there ");
    EXPECT_EQ(ann.WaitForLine("SAID"), "SAID main bob  hi  there ");
    EXPECT_EQ(bob.WaitForLine("SAID"), "SAID main bob  hi  there ");
    bob.Send("SAYPRIVATE ann psst");
    EXPECT_EQ(ann.WaitForLine("SAIDPRIVATE"), "SAIDPRIVATE bob psst");
    EXPECT_EQ(bob.WaitForLine("SAYPRIVATE"), "SAYPRIVATE ann psst");

    // The hash -17 is left out of the announcement to everybody. Only who joins gets it, which is
    // why bob later hears "JOINBATTLE 1 -17".
    ann.Send("OPENBATTLE 0 0 * 8452 4 -17 0 99 Delta_Siege.smf\tcome in\tIron Dawn 1.2");
    EXPECT_EQ(bob.WaitForLine("BATTLEOPENED"),
              "BATTLEOPENED 1 0 0 ann 127.0.0.1 8452 4 0 0 99 Delta_Siege.smf\tcome in\tIron Dawn 1.2");
    EXPECT_EQ(ann.WaitForLine("OPENBATTLE"), "OPENBATTLE 1");
    EXPECT_TRUE(ann.WaitForLine("REQUESTBATTLESTATUS"));
    ann.Send("MYBATTLESTATUS 1024 255");
    ann.Send("SETSCRIPTTAGS game/restrict/boat=1");
    EXPECT_TRUE(ann.WaitForLine("SETSCRIPTTAGS"));
    // Takes back the restriction on boat, so bob, who joins later, hears only of tank. The server
    // also puts the tags into lower case and sorts them: game/StartPosType=2 reaches him as
    // game/startpostype=2, behind game/restrict/tank=2.
    ann.Send("ENABLEALLUNITS");
    ann.Send("DISABLEUNITS tank");
    ann.Send("SETSCRIPTTAGS game/StartPosType=2\tgame/restrict/tank=2");
    ann.Send("ADDSTARTRECT 0 0 0 50 200");
    // Answers the second SETSCRIPTTAGS, as the first answer is used up. Without this wait bob's
    // JOINBATTLE, on its own connection, could overtake the tags.
    EXPECT_TRUE(ann.WaitForLine("SETSCRIPTTAGS"));

    bob.Send("JOINBATTLE 1 ");
    EXPECT_EQ(bob.WaitForLine("JOINBATTLE"), "JOINBATTLE 1 -17");
    EXPECT_EQ(bob.WaitForLine("JOINEDBATTLE"), "JOINEDBATTLE 1 bob");
    EXPECT_EQ(bob.WaitForLine("DISABLEUNITS"), "DISABLEUNITS tank");
    EXPECT_EQ(bob.WaitForLine("SETSCRIPTTAGS"), "SETSCRIPTTAGS game/restrict/tank=2\tgame/startpostype=2");
    EXPECT_EQ(bob.WaitForLine("CLIENTBATTLESTATUS"), "CLIENTBATTLESTATUS ann 1024 255");
    EXPECT_EQ(bob.WaitForLine("ADDSTARTRECT"), "ADDSTARTRECT 0 0 0 50 200");
    EXPECT_TRUE(bob.WaitForLine("REQUESTBATTLESTATUS"));

    // The bonus is kept above the lowest 11 bits of the status: 10 * 2048 = 20480.
    ann.Send("HANDICAP bob 10");
    EXPECT_EQ(bob.WaitForLine("CLIENTBATTLESTATUS bob"), "CLIENTBATTLESTATUS bob 20480 0");
    bob.Send("MYBATTLESTATUS 1026 65280");
    // bob's own 1026 is added to the bonus: 20480 + 1026 = 21506. The prefix goes as far as 2150
    // so that the wait passes over the earlier line with 20480, which ann got as well.
    EXPECT_EQ(ann.WaitForLine("CLIENTBATTLESTATUS bob 2150"), "CLIENTBATTLESTATUS bob 21506 65280")
        << "the bonus stays what the host gave";
    // ann sends 1, but bob sees 33: the other 32 comes from the server, not from her.
    ann.Send("MYSTATUS 1");
    EXPECT_EQ(bob.WaitForLine("CLIENTSTATUS ann"), "CLIENTSTATUS ann 33") << "the game starts";

    // Leaving has to clear up everything she took part in: her battle closes and she leaves the
    // channel before the others are told that she is gone.
    ann.Send("EXIT");
    EXPECT_EQ(bob.WaitForLine("BATTLECLOSED"), "BATTLECLOSED 1");
    EXPECT_TRUE(bob.WaitForLine("LEFT main ann"));
    EXPECT_EQ(bob.WaitForLine("REMOVEUSER"), "REMOVEUSER ann");
}

TEST_F(PracticeWorld, ChanServLooksAfterChannels)
{
    LogIn(ann, "ann");
    LogIn(bob, "bob");
    ann.Send("JOIN main");
    bob.Send("JOIN main");
    EXPECT_TRUE(ann.WaitForLine("JOINED main bob"));

    bob.Send("SAYPRIVATE ChanServ !KICK #main ann");
    EXPECT_EQ(bob.WaitForLine("SAIDPRIVATE"), "SAIDPRIVATE ChanServ !KICK: only an operator of #main may do that");
    // The backslash and the n are two ordinary characters here. A real line break would end the
    // command, so the topic travels in this form and is passed on as it is.
    ann.Send("SAYPRIVATE ChanServ !TOPIC #main Be kind\\nalways");
    EXPECT_TRUE(bob.WaitForLine("CHANNELTOPIC main ann")->ends_with(" Be kind\\nalways"));
    ann.Send("SAYPRIVATE ChanServ !mute #main bob 5");
    // Uses up the message about the muting. It also makes sure that the muting is in force before
    // bob speaks, and that the next CHANNELMESSAGE is the answer to his SAY.
    EXPECT_TRUE(bob.WaitForLine("CHANNELMESSAGE"));
    bob.Send("SAY main can you hear me");
    EXPECT_EQ(bob.WaitForLine("CHANNELMESSAGE"), "CHANNELMESSAGE main You are muted.");
    // Both commands go over ann's connection, so the key is set before bob is thrown out, and his
    // return without the right key must fail.
    ann.Send("SAYPRIVATE ChanServ !LOCK #main key");
    ann.Send("SAYPRIVATE ChanServ !KICK #main bob too loud");
    EXPECT_EQ(bob.WaitForLine("FORCELEAVECHANNEL"), "FORCELEAVECHANNEL main ann too loud");
    EXPECT_EQ(ann.WaitForLine("LEFT"), "LEFT main bob kicked by <ann> too loud");
    bob.Send("JOIN main wrong");
    EXPECT_EQ(bob.WaitForLine("JOINFAILED"), "JOINFAILED main Wrong key");
    bob.Send("JOIN main key");
    EXPECT_TRUE(bob.WaitForLine("JOIN main"));
}

TEST_F(PracticeWorld, RefusesWhatIsWrongAndSaysWhy)
{
    // The order matters: bob has to be registered before BOB can be taken, which shows that names
    // are compared without regard to case, and before a password can be wrong for him.
    const std::pair<std::string, std::string> before_login[] = {
        {"SAY main hello", "SERVERMSG SAY: log in first"},
        {"LOGIN bob hello 3000 * Quennet 0.1", "DENIED The password is missing"},
        {"LOGIN b:b " + secret + " 3000 * Quennet 0.1", "DENIED A name has at most 32 letters, digits, _ [ and ]"},
        {"REGISTER bob " + secret, "REGISTRATIONACCEPTED"},
        {"REGISTER BOB " + secret, "REGISTRATIONDENIED The name BOB is taken"},
        {LoginOf("bob", other_secret), "DENIED Wrong password"},
    };
    for (const auto& [line, answer] : before_login)
    {
        bob.Send(line);
        // Waits for the first word of the expected answer, for example "DENIED", and then compares
        // the whole line. A wrong reason therefore shows up as a difference and not just as a
        // missing line.
        EXPECT_EQ(bob.WaitForLine(answer.substr(0, answer.find(' '))), answer);
    }

    // Works on the same connection, so the refusals above must not have closed it.
    LogIn(bob, "bob");
    ann.Send(LoginOf("bob"));
    EXPECT_EQ(ann.WaitForLine("DENIED"), "DENIED bob is logged in already");

    // Each line has one thing wrong, except "#12 PING": a number put before a command has to come
    // back before its answer. A lone "#" counts as a command without a name.
    const std::pair<std::string, std::string> after_login[] = {
        {"OPENBATTLE 0 3 * 8452 4 1 0 9 map\ttitle\tgame", "OPENBATTLEFAILED the NAT type must be 0 to 2"},
        {"OPENBATTLE 0 0 * 8452 4 1 0 9 map\ttitle", "OPENBATTLEFAILED the game is missing"},
        {"JOINBATTLE 7 ", "JOINBATTLEFAILED There is no such battle"},
        {"MYBATTLESTATUS 0 0", "SERVERMSG MYBATTLESTATUS: you are in no battle"},
        {"FORCEALLYNO ann 1", "SERVERMSG FORCEALLYNO: only the host of a battle may do that"},
        {"KICKUSER ann ", "SERVERMSG KICKUSER: only a moderator may do that"},
        {"JUMP high", "SERVERMSG Unknown command: JUMP"},
        {"SAYPRIVATE bob ", "SERVERMSG SAYPRIVATE: the text is missing"},
        {"#12 PING", "#12 PONG"},
        {"#", "SERVERMSG Unknown command: "},
    };
    for (const auto& [line, answer] : after_login)
    {
        bob.Send(line);
        EXPECT_EQ(bob.WaitForLine(answer.substr(0, answer.find(' '))), answer);
    }
}

TEST_F(PracticeWorld, ShowsPlayersTheirUdpPort)
{
    using boost::asio::ip::udp;
    LineClient carl(server.Port());
    const std::string greeting = *carl.WaitForLine("ZarnServer");
    // The port is the last number but one. In a greeting like "ZarnServer 0.35 * 8201 0",
    // searching backwards from size - 3 starts at the last digit of 8201, so it skips the space
    // before the 0 and finds the one before 8201. stoi ignores that leading space and stops at the
    // next. This needs a last number of one digit.
    const auto helper = static_cast<uint16_t>(std::stoi(greeting.substr(greeting.rfind(' ', greeting.size() - 3))));
    LogIn(ann, "ann");
    LogIn(bob, "bob");

    boost::asio::io_context context;
    udp::socket host_port(context, udp::endpoint(boost::asio::ip::address_v4::loopback(), 0));
    // The length 3 leaves out the zero that ends the literal. The packet holds only the name; the
    // port is taken from where it came from.
    host_port.send_to(boost::asio::buffer("ann", 3), {boost::asio::ip::address_v4::loopback(), helper});
    const std::string port = std::to_string(host_port.local_endpoint().port());
    EXPECT_EQ(ann.WaitForLine("UDPSOURCEPORT"), "UDPSOURCEPORT " + port);

    ann.Send("OPENBATTLE 0 1 * 8452 4 1 0 9 map\ttitle\tgame");
    EXPECT_TRUE(bob.WaitForLine("BATTLEOPENED"));
    bob.Send("JOINBATTLE 1 ");
    // bob is told the port that ann's packet came from, not the 8452 she named in OPENBATTLE.
    EXPECT_EQ(bob.WaitForLine("HOSTPORT"), "HOSTPORT " + port);
    // bob hasn't sent a packet yet, so his port is given as 0. His packet then makes the server
    // send the line again with the real one.
    EXPECT_EQ(ann.WaitForLine("CLIENTIPPORT"), "CLIENTIPPORT bob 127.0.0.1 0");
    host_port.send_to(boost::asio::buffer("bob", 3), {boost::asio::ip::address_v4::loopback(), helper});
    EXPECT_EQ(ann.WaitForLine("CLIENTIPPORT"), "CLIENTIPPORT bob 127.0.0.1 " + port);
}

// bob reads nothing after his login, so what the server has for him piles up. It has to drop him
// and go on serving ann, at the latest after 80 lines of 500,000 characters, about 40 MB.
TEST_F(PracticeWorld, GoesOnWithoutAClientThatNeverReads)
{
    LogIn(ann, "ann");
    LogIn(bob, "bob");
    for (LineClient* client : {&bob, &ann})
        client->Send("JOIN main");
    ASSERT_TRUE(ann.WaitForLine("CLIENTS"));
    const std::string long_line = "SAY main " + std::string(500'000, 'x');
    for (int i = 0; i < 80; ++i)
    {
        ann.Send(long_line);
        // The empty prefix fits every line, so ann takes whatever comes next, be it her own SAID
        // or the news that bob has left. She has to keep reading, or she would fall behind like
        // him.
        if (ann.WaitForLine("", 5s)->starts_with("LEFT main bob"))
            return;
    }
    FAIL();
}

TEST(PracticeWorldWithRules, ForgetsWhoReadsTheAgreementOfARemovedAccount)
{
    ScriptedServer server(WorldOptions{.agreement = "Be kind.", .moderators = {"ann"}});
    LineClient ann(server.Port());
    LineClient eve(server.Port());
    const std::string rest = " " + secret + " 3000 * Quennet 0.1";
    // The first LOGIN only brings the agreement. After ann has confirmed it, the second one brings
    // her in, and she can use her right as a moderator.
    for (const char* line : {"AGREEMENTEND", "LOGININFOEND"})
    {
        ann.Send("LOGIN ann" + rest);
        EXPECT_TRUE(ann.WaitForLine(line));
        ann.Send("CONFIRMAGREEMENT");
    }
    eve.Send("LOGIN eve" + rest);
    // Shows that eve's account exists and waits for her consent before ann removes it. Her late
    // CONFIRMAGREEMENT must then find nothing to confirm.
    EXPECT_EQ(eve.WaitForLine("AGREEMENT"), "AGREEMENT Be kind.");
    ann.Send("REMOVEACCOUNT eve");
    EXPECT_TRUE(ann.WaitForLine("SERVERMSG The account eve has been removed."));
    eve.Send("CONFIRMAGREEMENT");
    EXPECT_EQ(eve.WaitForLine("SERVERMSG"), "SERVERMSG CONFIRMAGREEMENT: log in first");
}

TEST(Accounts, OutliveTheServerWithoutTheirPasswords)
{
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "accounts_test.txt";
    std::filesystem::remove(file);
    {
        Accounts accounts(file);
        // Add gives access to the stored account, so the right has to be set before Save writes
        // the file.
        accounts.Add("ann", PasswordDigest("secret"))->moderator = true;
        accounts.Save();
    }
    std::ifstream text(file);
    // Not even the digest may stand in the file, since it is what a client sends to log in.
    EXPECT_EQ(std::string(std::istreambuf_iterator<char>(text), {}).find(secret), std::string::npos);

    Accounts again(file);
    ASSERT_TRUE(again.Find("ann"));
    EXPECT_TRUE(again.Find("ann")->moderator);
    EXPECT_TRUE(Accounts::IsPassword(*again.Find("ann"), secret));
    EXPECT_FALSE(Accounts::IsPassword(*again.Find("ann"), other_secret));
    std::filesystem::remove(file);
    // No file can be created under /proc, and the constructor already has to report that, not just
    // a later Save.
    EXPECT_THROW(Accounts("/proc/accounts.txt"), std::runtime_error);
}

TEST_F(PracticeWorld, NamesNoHostPortForFixedSourcePorts)
{
    using boost::asio::ip::udp;
    const std::string greeting = *ann.WaitForLine("ZarnServer");
    const auto helper = static_cast<uint16_t>(std::stoi(greeting.substr(greeting.rfind(' ', greeting.size() - 3))));
    LogIn(ann, "ann");
    LogIn(bob, "bob");
    boost::asio::io_context context;
    udp::socket ping_port(context, udp::endpoint(boost::asio::ip::address_v4::loopback(), 0));
    ping_port.send_to(boost::asio::buffer("ann", 3), {boost::asio::ip::address_v4::loopback(), helper});
    ASSERT_TRUE(ann.WaitForLine("UDPSOURCEPORT"));

    // With NAT type 2 in place of 1 the server knows ann's port just as well but must not name it
    // to bob. That a line doesn't come can only be seen by waiting, hence the short 300 ms.
    ann.Send("OPENBATTLE 0 2 * 8452 4 1 0 9 map\ttitle\tgame");
    ASSERT_TRUE(bob.WaitForLine("BATTLEOPENED"));
    bob.Send("JOINBATTLE 1 ");
    EXPECT_FALSE(bob.WaitForLine("HOSTPORT", 300ms));
}

TEST_F(PracticeWorld, AveragesTheGradesOfMaps)
{
    LogIn(ann, "ann");
    LogIn(bob, "bob");
    ann.Send("MAPGRADES 0000AAAA 8 0000BBBB 0");
    // Each map comes back with its average and the number of grades. A 0 is no grade: 0000BBBB
    // stays at 0 of 0.
    EXPECT_EQ(ann.WaitForLine("MAPGRADES"), "MAPGRADES 0000AAAA 8 1 0000BBBB 0 0");
    bob.Send("MAPGRADES 0000AAAA 5");
    // (8 + 5) / 2 = 6.5 from two grades.
    EXPECT_EQ(bob.WaitForLine("MAPGRADES"), "MAPGRADES 0000AAAA 6.5 2");
    // The 11 makes the server refuse the whole line, so the valid 1 before it must not count
    // either. The last answer proves it: bob's 0 takes back his 5, and what is left is ann's old
    // 8, not 1.
    ann.Send("MAPGRADES 0000AAAA 1 0000BBBB 11");
    EXPECT_TRUE(ann.WaitForLine("MAPGRADESFAILED"));
    bob.Send("MAPGRADES 0000AAAA 0");
    EXPECT_EQ(bob.WaitForLine("MAPGRADES"), "MAPGRADES 0000AAAA 8 1");
}
