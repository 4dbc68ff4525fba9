/*
 * Runs typed commands through MainForm->ProcessCommand and compares what reaches the test server,
 * byte for byte, and what the player is shown. Check takes its rows in order within one logged-in
 * session, so a row that leaves the channel changes what the later rows do. For each row
 * BytesSentBy cuts the server's record down to what that command caused. The steps after the table
 * cover ping replies, the message counter and quitting, which comes last because it ends the
 * session.
 */
#include "common/steady_app.h"
#include "moxwell/lobby/lobby_test.h"
#include "moxwell/misc/system.h"

namespace
{
const std::string one_argument = "Denied: This command requires exactly 1 argument!";
const std::string case_note = " (Note: all names are case-sensitive)";
constexpr bool in_battle_room = true;

class SlashCommands : public MoxwellLobbyTest
{
protected:
    struct Case
    {
        std::string typed;
        // With the line ends; an empty string means that nothing may be sent.
        std::string bytes;
        Strings shown = {};
        bool from_battle_room = false;
    };

    void Check(const std::vector<Case>& cases)
    {
        // Drops what the login has shown, so that the first row is judged by its own lines.
        TakeShown();
        for (const Case& row : cases)
        {
            SCOPED_TRACE(row.typed);
            EXPECT_EQ(
                BytesSentBy([&] { MainForm->ProcessCommand(wxString::FromUTF8(row.typed), row.from_battle_room); }),
                row.bytes);
            EXPECT_EQ(TakeShown(), row.shown);
        }
    }

    /// Without the lines that keep the connection alive and mark the end.
    std::string BytesSentBy(const std::function<void()>& action)
    {
        // Lines still on their way are counted in `before`; otherwise they would pass for the
        // action's own.
        server->CatchUp();
        const size_t before = server->Everything().size();
        action();
        server->CatchUp();
        std::string bytes;
        // The named copy keeps the pieces alive for the view. They are joined before the split
        // because a line may be spread over several of them.
        for (const auto received = server->Everything(); const auto& piece : received | std::views::drop(before))
            bytes += piece.bytes;
        std::string kept;
        for (size_t begin = 0, end; begin < bytes.size(); begin = end)
        {
            // An unfinished last line is kept too: find gives npos, which min brings down to
            // size() - 1. For "A\r\nB" the ends are 3 and 4.
            end = std::min(bytes.find('\n', begin), bytes.size() - 1) + 1;
            if (const std::string line = bytes.substr(begin, end - begin);
                line != "PING\r\n" && !line.starts_with("USERID "))
                kept += line;
        }
        return kept;
    }
};
} // namespace

TEST_F(SlashCommands, SendTheirExactBytes)
{
    LogIn({"ADDUSER ann DE 1", "JOIN main"});
    // The order matters near the end: "p" leaves main, so "me is alone" has no channel to go to
    // and sends nothing. A line break cuts a command short, so "waves\nEXIT" can't become two
    // lines for the server. The hash that "testmd5 secret" shows is the first one in the
    // CHANGEPASSWORD row, which ties the two rows together.
    Check({
        {"", ""},
        {"nonsense", "", {"Unknown command!"}},
        {"j #clan the key", "JOIN clan the key\r\n"},
        {"j #clan", "JOIN clan\r\n"},
        {"join clan",
         "",
         {"Cannot join - bad or no argument (don't forget to put \"#\" in front of a channel's name!)"}},
        {"part now", "", {"box: Invalid command - 'PART' requires no arguments"}},
        {"list", "CHANNELS\r\n", {"Requesting channel list from server ..."}},
        {"me gr\xc3\xbc\xc3\x9ft  alle", "SAYEX main gr\xc3\xbc\xc3\x9ft  alle\r\n"},
        {"me waves\nEXIT\rEXIT", "SAYEX main waves\r\n"},
        {"me waves", "SAYBATTLEEX waves\r\n", {}, in_battle_room},
        {"ring", "", {"RING command requires exactly 1 parameter!"}},
        {"ring Ann", "", {"box: Invalid RING command. User does not exist!" + case_note}},
        {"ring ann", "RING ann\r\n", {"Ringing ann ..."}},
        {"uptime", "UPTIME\r\n"},
        {"kick", "", {one_argument}},
        {"kick ann be nice", "KICKUSER ann be nice\r\n"},
        {"kick ann", "", {"Denied: Battle is not active!"}, in_battle_room},
        {"rename rob", "RENAMEACCOUNT rob\r\n", {"Requesting account rename from the server ..."}},
        {"password secret a!", "", {"Invalid password! Make sure your password consists only of legal characters."}},
        {"password secret a",
         "CHANGEPASSWORD Xr3iwEcK8GOQv6kT6hwscZ== DMF1ucDxtqgxw5niaXcmYQ==\r\n",
         {"Trying to change password ..."}},
        {"topic #main Hello all", "CHANNELTOPIC main Hello all\r\n"},
        {"topic main Hello", "", {"Error: Bad syntax!"}},
        {"topic #main Hello", "", {"Unknown command!"}, in_battle_room},
        {"chanmsg #main", "", {"Error: Not enough arguments specified!"}},
        {"chanmsg #main Hello", "CHANNELMESSAGE main Hello\r\n"},
        {"ingame", "GETINGAMETIME\r\n"},
        {"ingame ann", "GETINGAMETIME ann\r\n"},
        {"ip ann", "GETIP ann\r\n"},
        {"ip joe", "", {"box: Invalid IP command. User is not online!" + case_note}},
        {"findip 1.2.3.4", "FINDIP 1.2.3.4\r\n"},
        {"lastlogin joe", "GETLASTLOGINTIME joe\r\n"},
        {"lastip joe", "GETLASTIP joe\r\n"},
        {"lastip joe eve", "", {one_argument}},
        {"mute #main ann", "MUTE main ann 0\r\n"},
        {"mute #main ann iP", "MUTE main ann 0 ip\r\n"},
        {"mute #main ann 30 IP", "MUTE main ann 30 ip\r\n"},
        {"mute #main ann long", "", {"Error in MUTE command: Duration must be an integer!"}},
        {"unmute #main ann", "UNMUTE main ann\r\n"},
        {"mutelist #main", "MUTELIST main\r\n"},
        {"mutelist", "", {"Denied: Missing arguments!"}},
        {"msg ann a  b", "SAYPRIVATE ann a  b\r\n"},
        {"msg joe hi", "", {"User <joe> not found!"}},
        {"hook", "HOOK\r\n"},
        {"hook !", "HOOK !\r\n"},
        {"ping", "#1 PING\r\n", {"Pinging server ..."}},
        {"testmd5 secret", "", {"Xr3iwEcK8GOQv6kT6hwscZ=="}},
        {"ignore joe", "", {"box: User <joe> is not online, do you wish to add him to ignore list anyway?"}},
        {"p", "LEAVE main\r\n"},
        {"me is alone", ""},
    });

    // The ping in the table went out as #1. A reply without a number or with #2 doesn't count, and
    // the second #1 finds no ping waiting, so one line is shown.
    Receive({"PONG", "#2 PONG", "#1 PONG", "#1 PONG"});
    const Strings shown = TakeShown();
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_TRUE(shown[0].starts_with("Ping reply took "));

    std::string flood;
    for (int line = 0; line < 501; ++line)
        flood += "BLA BLA BLA BLA BLA BLA BLA BLA BLA BLA BLA BLA\r\n";
    Check({{"testflood", flood}});
    // Whether the datagram leaves the machine depends on its network.
    MainForm->DebugMode = true;
    MainForm->ProcessCommand("testudp", false);
    MainForm->DebugMode = false;
    EXPECT_EQ(TakeShown().at(0), "UDP to 192.168.1.1 from port 5000 to port 5000 has been sent.");

    // The number after 65534 is 0, not 65535.
    MainForm->LastMessageId = 65534;
    EXPECT_EQ(BytesSentBy([] { MainForm->TryToSendCommand("say", WithMessageId, "a B"); }), "#0 SAY a B\r\n");

    MainForm->ProcessCommand("quit good night", false);
    // The command returns before the program is asked to end; the goodbye has to reach the server
    // first.
    EXPECT_FALSE(SteadyApp::IsAskedToEnd());
    EXPECT_TRUE(server->WaitForLine("EXIT good night"));
    EXPECT_TRUE(WaitUntil(SteadyApp::IsAskedToEnd));
}
