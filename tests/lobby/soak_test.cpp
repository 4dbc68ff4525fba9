/*
 * Floods a logged-in client with random server lines, well formed and broken, to show that it
 * survives them and keeps its own identity. The patterns give the shape of the lines, the gaps
 * give the values for their placeholders, and LineMutator makes lines from both. Each round goes
 * out as one block and ends with a question whose answer shows that the client is still working.
 */
#include "lobby/lobby_test.h"
#include "support/answers.h"
#include "support/line_mutator.h"

namespace
{

/// What a server could say, with gaps: %n a nick, %b a battle, %c a channel, %i a number, %s a status, %t a text.
const std::vector<std::string> patterns = {
    "ADDUSER %n DE %i",
    "ADDUSER %n DE %i",
    "REMOVEUSER %n",
    "CLIENTSTATUS %n %s",
    "JOIN %c",
    "CLIENTS %c %n %n %n",
    "JOINED %c %n",
    "LEFT %c %n %t",
    "FORCELEAVECHANNEL %c %n %t",
    "CHANNELTOPIC %c %n %i %t",
    "SAID %c %n %t",
    "SAIDEX %c %n %t",
    "CHANNELMESSAGE %c %t",
    "SAIDPRIVATE %n %t",
    "SAYPRIVATE %n %t",
    "RING %n",
    "MOTD %t",
    "SERVERMSG %t",
    "MUTELISTBEGIN %c",
    "MUTELIST %n %i",
    "MUTELISTEND",
    "BATTLEOPENED %b 0 %i %n 10.0.0.1 %i %i 0 0 %i %t\t%t\t%t",
    "BATTLEOPENED %b 0 0 %n 10.0.0.1 %i %i 0 0 %i %t\t%t\t%t",
    "BATTLECLOSED %b",
    "JOINEDBATTLE %b %n",
    "JOINEDBATTLE %b me",
    "LEFTBATTLE %b %n",
    "UPDATEBATTLEINFO %b %i %i %i %t",
    "JOINBATTLE %b %i",
    "OPENBATTLE %b",
    "REQUESTBATTLESTATUS",
    "CLIENTBATTLESTATUS %n %s %i",
    "ADDBOT %b %n %n %s %i %t",
    "UPDATEBOT %b %n %s %i",
    "REMOVEBOT %b %n",
    "SAIDBATTLE %n %t",
    "SAIDBATTLEEX %n %t",
    "ADDSTARTRECT %i %i %i %i %i",
    "REMOVESTARTRECT %i",
    "DISABLEUNITS %t %n",
    "ENABLEUNITS %t",
    "ENABLEALLUNITS",
    "SETSCRIPTTAGS game/team%i/startposx=%i\tgame/modoptions/%t=%i\tgame/restrict/%t=%i\tgame/startpostype=%i",
    "HOSTPORT %i",
    "UDPSOURCEPORT %i",
    "CLIENTIPPORT %n 10.0.0.1 %i",
    "FORCEQUITBATTLE",
    "LOGININFOEND",
    "PONG",
    "CHANNEL %c %i %t",
    "AGREEMENT %t",
    "AGREEMENTEND",
    "SERVERMSGBOX %t",
    "ZARNSERVER %i * %i 0",
    "%t",
};

// The pools are small so that lines often meet the same users, battles and channels. Good values
// stand beside numbers at or beyond the 32-bit limits, and "x" is no number at all. The nick "me"
// aims lines at the player himself. A tab inside a text shifts the fields of lines that are
// divided by tabs.
const LineMutator::Gaps gaps = {
    {'n', {"ann", "bob", "eve", "joe", "me", "[x]y", "J\xc3\xbcrgen"}},
    {'b', {"0", "1", "2", "3", "-1", "99999999999"}},
    {'c', {"main", "clan"}},
    {'i', {"0", "1", "2", "3", "16", "8452", "-1", "-2147483648", "4294967295", "x"}},
    {'s', {"0", "1", "127", "4195330", "20972622", "-1"}},
    {'t', {"", "Map One", "AI|1", "tank", "a  b\tc", "/me", "!balance", "\xe2\x82\xac", "<b>{\\rtf1"}},
};

class Soak : public LobbyTest
{
    // Cancels the dialogs that random lines may open; one left waiting for an answer would hold up
    // the test.
    Answers m_answers{wxID_CANCEL};
};

} // namespace

TEST_F(Soak, NoLineFromTheServerDoesHarm)
{
    constexpr int rounds = 30;
    constexpr int lines_in_a_round = 100;
    // Lives across the rounds, so that each one goes on from where the last stopped.
    LineMutator mutator(patterns, gaps);
    for (int round = 0; round < rounds; ++round)
    {
        std::string lines;
        for (int i = 0; i < lines_in_a_round; ++i)
            lines += mutator.Next() + "\n";
        // A code in the first place: from then on the answer is one, too.
        peer.SendBytes("$\n" + lines + "ACQUIREUSERID\n");
        // Lines are handled in order, so this answer means that the whole round has been read. On
        // failure the test ends and prints the lines of the round.
        ASSERT_TRUE(peer.WaitForLine("\xc2\x80 ", std::chrono::seconds(60))) << lines;
    }
    EXPECT_EQ(GetServer().GetMe().GetNick(), "me");
}
