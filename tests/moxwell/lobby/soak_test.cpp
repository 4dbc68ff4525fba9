/*
 * Floods a logged-in client with generated server lines, round after round, and checks that it
 * gets back to an empty, disconnected state. EnterBattle first brings bob into battle 1, so that
 * lines naming 1, main or ann meet something real, while `player` answers the dialogs that open. A
 * round finishes with one of the endings, a repeat of its first lines and the loss of the
 * connection. It then connects again, and the next round begins by waiting for that LOGIN.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/lobby/lobby_test.h"
#include "moxwell/windows/init_wait_form.h"
#include "support/line_mutator.h"

namespace
{
const std::vector<std::string> patterns = {
    "ADDUSER %n DE %i",
    "ADDUSER %n DE 1",
    "REMOVEUSER %n",
    "CLIENTSTATUS %n %s",
    "JOIN %c",
    "JOINFAILED %c %t",
    "CLIENTS %c %n %n %n",
    "JOINED %c %n",
    "LEFT %c %n %t",
    "FORCELEAVECHANNEL %c %n %t",
    "CHANNELTOPIC %c %n %i %t",
    "CHANNEL %c %i %t",
    "SAID %c %n %t",
    "SAIDEX %c %n %t",
    "CHANNELMESSAGE %c %t",
    "SAIDPRIVATE %n %t",
    "SAYPRIVATE %n %t",
    "RING %n",
    "MOTD %t",
    "BROADCAST %t",
    "SERVERMSG %n's IP is %t",
    "SERVERMSGBOX %t",
    "OFFERFILE 1 %t\t%t\t%t",
    "MUTELISTBEGIN %c",
    "MUTELIST %n %i",
    "MUTELISTEND",
    "BATTLEOPENED %b %i %i %n 10.0.0.1 %i %i %i %i %i %t\t%t\t%t",
    "BATTLEOPENED %b 0 0 %n 10.0.0.1 8452 8 0 0 %i %m\t%t\t%t",
    "BATTLECLOSED %b",
    "JOINEDBATTLE %b %n",
    "LEFTBATTLE %b %n",
    "UPDATEBATTLEINFO %b %i %i %i %m",
    "JOINBATTLE %b %i",
    "JOINBATTLEFAILED %t",
    "OPENBATTLE %b",
    "OPENBATTLEFAILED %t",
    "REQUESTBATTLESTATUS",
    "CLIENTBATTLESTATUS %n %s %i",
    "CLIENTBATTLESTATUS %n %s 255",
    "ADDBOT %b %n %n %s %i %t",
    "UPDATEBOT %b %n %s %i",
    "REMOVEBOT %b %n",
    "SAIDBATTLE %n %t",
    "SAIDBATTLEEX %n %t",
    "ADDSTARTRECT %i %i %i %i %i",
    "REMOVESTARTRECT %i",
    "UPDATEBATTLEDETAILS %i %i %i 1 1 0 0 0",
    "DISABLEUNITS %t %n",
    "ENABLEUNITS %t",
    "ENABLEALLUNITS",
    "SETSCRIPTTAGS game/team%i/startposx=%i\tgame/modoptions/%t=%i\tgame/modoptions/startmetal=%i",
    "REMOVESCRIPTTAGS game/team%i/startposx",
    "SCRIPTSTART",
    "SCRIPT [GAME] { Mapname=%m; [PLAYER0] { name=%n; team=%i; spectator=0; } [TEAM0] { AllyTeam=%i; } }",
    "SCRIPTEND",
    "HOSTPORT %i",
    "UDPSOURCEPORT %i",
    "CLIENTIPPORT %n 127.0.0.1 %i",
    "MAPGRADES %i %i %i",
    "MAPGRADESFAILED %t",
    "ACCEPTED bob",
    "LOGININFOEND",
    "#%i PONG",
    "AGREEMENT %t",
    "%t",
};

/// Each of these ends something, so they come more seldom.
const char* const endings[] = {"FORCEQUITBATTLE", "AGREEMENTEND", "DENIED no", "BATTLECLOSED 1", "REMOVEUSER bob"};

// The key is the letter after % in a pattern. Battle 1, the channel main and Twin_Rivers.smf exist
// once EnterBattle has run; the other values name things that may be missing, leave the range of a
// 32-bit number, or are no number at all.
const LineMutator::Gaps gaps = {
    {'n', {"ann", "bob", "eve", "joe", "[x]y", "J\xc3\xbcrgen", "../up", "$Local"}},
    {'b', {"1", "1", "1", "2", "-1", "99999999999"}},
    {'c', {"main", "clan", "../../out"}},
    {'i', {"0", "0", "1", "2", "16", "8452", "-1", "-2147483648", "2147483647", "x"}},
    {'s', {"0", "1", "127", "4195330", "20972622", "-1"}},
    {'m', {"Twin_Rivers.smf", "Twin_Rivers.smf", "Nowhere.smf", ""}},
    {'t', {"", "(ladder 1) x", "AI|1", "tank", "a  b\tc", "%s%n", "a\\nb", "\xe2\x82\xac", "<b>{\\rtf1"}},
};

class MoxwellSoak : public MoxwellLobbyTest
{
protected:
    /// In turns a guest, the host, and the guest of a replay.
    void EnterBattle(int round)
    {
        const bool hosts = round % 3 == 1;
        const std::string kind = round % 3 == 2 ? "1" : "0";
        // The users come before the battle because its line names one of them as host. ModList
        // must hold at least one mod here.
        Receive({"ACCEPTED bob", "ADDUSER bob DE 1", "ADDUSER ann DE 1", "LOGININFOEND", "JOIN main",
                 "BATTLEOPENED 1 " + kind + " 0 " + (hosts ? "bob" : "ann") +
                     " 127.0.0.1 8452 8 0 0 5 Twin_Rivers.smf\tTitle\t" + ModList[0].utf8_string()});
        if (hosts)
            BattleForm->HostBattle(1);
        else
            server->SendBytes("JOINEDBATTLE 1 bob\nJOINBATTLE 1 5\n");
    }

    /// Later lines come while a box is open; the window that loads the game does its work.
    Answers player{[this](wxDialog& dialog)
                   {
                       if (&dialog == InitWaitForm)
                           return static_cast<int>(wxID_NONE);
                       // The first three boxes, one inside the other, let more lines in; a fourth
                       // is answered at once, so the nesting stops there.
                       if (++m_open_boxes < 4)
                           LetEventsRun(10);
                       --m_open_boxes;
                       return static_cast<int>(wxID_CANCEL);
                   }};

private:
    int m_open_boxes = 0;
};
} // namespace

TEST_F(MoxwellSoak, NoLineFromTheServerDoesHarm)
{
    const char* const wanted_rounds = std::getenv("SOAK_ROUNDS");
    // Fifteen rounds bring each of the three roles together with each of the five endings once, as
    // round % 3 and round % 5 don't repeat as a pair before that. A value that is no number gives
    // 0, and no round is run.
    const int rounds = wanted_rounds ? std::atoi(wanted_rounds) : 15;
    constexpr int lines_in_a_round = 200;
    Configure("SaveLogs", 1);
    Start();
    wxSetEnv("PATH", content.GetPath()); // no browser opens for the maps that are missing
    LineMutator mutator(patterns, gaps);
    for (int round = 0; round < rounds; ++round)
    {
        // The first LOGIN comes from Start, the later ones from TryToConnect at the end of the
        // round before.
        ASSERT_TRUE(server->WaitForLine("LOGIN"));
        EnterBattle(round);
        std::string lines;
        for (int count = 0; count < lines_in_a_round; ++count)
            lines += mutator.Next() + "\n";
        // A failure prints the lines of its round.
        SCOPED_TRACE(lines);
        server->SendBytes(lines);
        server->CatchUp();
        LetEventsRun(120); // the lists are drawn

        // The repeated lines now speak of things that the ending may have taken away. The cut is
        // made by length, so the last of them may be half a line. The brackets make a std::string
        // first; two plain literals can't be added.
        server->SendBytes(endings[round % std::size(endings)] + ("\n" + lines.substr(0, lines.size() / 4)));
        round % 2 ? server->Close() : server->Cut();
        ASSERT_TRUE(WaitUntil([] { return MainForm->ConnectionState == TConnectionState::Disconnected; }));
        // Whatever is left here would be carried into the next round's login.
        ASSERT_TRUE(AllClients.empty() && Battles.empty() && !CurrentBattle && !TBattleForm::IsBattleActive());
        MainForm->TryToConnect(CurrentPreferences.ServerIP, CurrentPreferences.ServerPort, false);
    }
    // The user "../up" would get this file if his name were put behind the folder of the logs as
    // it stands.
    EXPECT_FALSE(wxFileExists(content.GetPath() + "/lobby/up.log"));
}
