/*
 * Sends lobby protocol lines to the logged-in program and compares what it then holds or shows.
 * Check reads the state with a function from the table and compares it as text; CheckShown waits
 * for a text in the windows. The rows of a table build on each other, because nothing is reset
 * between them, so moving or removing one can change what later ones expect. Lines with unknown
 * names or odd spacing stand among the good ones, to show that they leave the state as it was.
 */
#include "lobby/channel.h"
#include "lobby/lobby_test.h"
#include "lobby/user_actions.h"
#include "mainwindow/main_window.h"
#include "support/shown_text.h"

namespace
{

/// Lines from the server, and what the program holds afterwards.
struct Received
{
    // Handled in this order before look is called. There must be at least one, since a failure is
    // reported with the last.
    std::vector<std::string> lines;
    std::function<wxString(Server&)> look;
    std::string expected;
};

class ReceivedLines : public LobbyTest
{
protected:
    // A failed row doesn't stop the table, so later failures may only be consequences of the
    // first.
    void Check(const std::vector<Received>& table)
    {
        for (const auto& [lines, look, expected] : table)
        {
            Receive(lines);
            EXPECT_EQ(look(GetServer()).utf8_string(), expected) << lines.back();
        }
    }

    /// The lines have no other effect than that the windows say so.
    void CheckShown(const std::vector<std::pair<std::string, wxString>>& table)
    {
        // The search covers everything that is shown, so an expected text must be one that no
        // earlier line has brought up; otherwise the row passes without its own line having any
        // effect.
        for (const auto& [line, expected] : table)
        {
            Receive({line});
            EXPECT_TRUE(WaitUntil([&] { return ShownText().Contains(expected); }, 2000)) << line;
        }
    }
};

// Joins the nicks with single spaces, in the order of the list. Channels and battles are user
// lists too, so this serves for all three. The tables count on alphabetical order: "me" is added
// first but comes last.
wxString Nicks(const UserList& users)
{
    wxString nicks;
    for (unsigned i = 0; i < users.GetNumUsers(); ++i)
        nicks << (i ? " " : "") << users.GetUserAt(i).GetNick();
    return nicks;
}

// Reads battle 1, which has to exist. A space follows each option, the last one too, so the
// expected text ends with one.
wxString Options(Server& server, int scope)
{
    wxString text;
    for (const OptionValue& option : server.GetBattle(1).GetOptionsWrapper().GetOptions(scope))
        text << option.key << "=" << option.value << " ";
    return text;
}

} // namespace

TEST_F(ReceivedLines, Users)
{
    const auto nicks = [](Server& s) { return Nicks(s.GetUserList()); };
    const auto bob = [](Server& s)
    {
        const User& user = s.GetUser("bob");
        const UserStatus status = user.GetStatus();
        // The five digits are in game, away, rank, moderator and bot.
        return wxString::Format("%s %d %d%d%d%d%d", user.GetCountry(), user.GetCpu(), status.in_game, status.away,
                                status.rank, status.moderator, status.bot);
    };
    // The status is a set of bits: 1 is in game, 2 away, the next three the rank, 32 moderator, 64
    // bot. So 45 = 32 + 3 * 4 + 1 gives "10310", and in 511 all are set, which gives "11711". A
    // second ADDUSER doesn't change the country or the cpu of a known user, the local user can't
    // be removed, and a refusal or redirection after the login doesn't end the connection.
    Check({
        {{"ADDUSER eve"}, nicks, "ann bob eve me"},
        {{"ADDUSER bob XX 1"}, bob, "GB 2500 00000"},
        {{"CLIENTSTATUS bob 45"}, bob, "GB 2500 10310"},
        {{"CLIENTSTATUS bob 511"}, bob, "GB 2500 11711"},
        {{"CLIENTSTATUS nobody 45"}, nicks, "ann bob eve me"},
        {{"REMOVEUSER eve", "REMOVEUSER nobody", "REMOVEUSER me"}, nicks, "ann bob me"},
        {{"ACCEPTED somebody"}, [](Server& s) { return s.GetMe().GetNick(); }, "me"},
        {{"DENIED too late", "REDIRECT localhost 1"},
         [](Server& s) { return wxString(s.IsOnline() ? "1" : "0"); },
         "1"},
    });
}

TEST_F(ReceivedLines, Channels)
{
    const auto users = [](Server& s) { return Nicks(s.GetChannel("main")); };
    // The password comes from this call and not from the server's answer, so the first row finds
    // "key" whatever follows the channel's name in the JOIN line.
    GetServer().JoinChannel("main", "key");
    // CLIENTS leaves out users that aren't online, and takes no names after a doubled space. Lines
    // about a channel that wasn't joined create none, so the count stays 1. After
    // FORCELEAVECHANNEL the channel is still there without the local user, and a new JOIN with its
    // CLIENTS fills it again. A user who goes offline leaves the channel as well.
    Check({
        {{"JOIN main and more"}, [](Server& s) { return s.GetChannelAt(0).GetPassword(); }, "key"},
        {{"CLIENTS main me ann nobody bob"}, users, "ann bob me"},
        {{"LEFT main bob bye"}, users, "ann me"},
        {{"CLIENTS main  bob"}, users, "ann me"},
        {{"JOINED main bob", "JOINED other bob"}, users, "ann bob me"},
        {{"CHANNELTOPIC main ann 12345 two\\nlines"},
         [](Server& s) { return s.GetChannel("main").GetTopicSetBy() + ": " + s.GetChannel("main").GetTopic(); },
         "ann: two\nlines"},
        {{"FORCELEAVECHANNEL main ann no reason"}, users, "ann bob"},
        {{"JOIN main", "CLIENTS main ann bob me", "JOINED main bob"}, users, "ann bob me"},
        {{"ENDOFCHANNELS"}, [](Server& s) { return wxString() << s.GetNumChannels(); }, "1"},
        {{"REMOVEUSER bob"}, users, "ann me"},
    });
}

TEST_F(ReceivedLines, Battles)
{
    OpenBattles();
    const auto members = [](Server& s) { return Nicks(s.GetBattle(1)); };
    const auto facts = [](Server& s)
    {
        const Battle& battle = s.GetBattle(1);
        const BattleOptions& o = battle.GetBattleOptions();
        // After the players come three digits for locked, passworded and in game. UPDATEBATTLEINFO
        // with "2 1 -99 Map Two" therefore gives "2/8 100" with the new map.
        return wxString::Format("%s %s:%d %d/%d %d%d%d nat%d rank%d %s %s|%s|%s", o.founder, o.host_ip, o.host_port,
                                o.spectators, o.max_players, o.locked, o.passworded, battle.GetInGame(), o.nat_type,
                                o.rank_needed, battle.GetHostMapHash(), battle.GetHostMapName(), o.description,
                                battle.GetHostModName());
    };
    const auto exists = [](Server& s) {
        // One digit each for battles 1 to 4.
        return wxString::Format("%d%d%d%d", s.BattleExists(1), s.BattleExists(2), s.BattleExists(3), s.BattleExists(4));
    };

    // A battle is in game while its founder is, so CLIENTSTATUS of ann changes the third digit.
    // Opening battle 1 a second time changes nothing. Joining battle 2 takes bob out of battle 1,
    // and closing it sets him free to come back. When ann goes offline her battle ends with
    // everyone in it, so the number 1 can be used again, now with bob as founder and first member.
    Check({
        {{"JOINEDBATTLE 1 nobody"}, members, "ann bob"},
        {{"BATTLEOPENED 1 0 1 bob x 1 1 1 1 1 Other\tother\tother"},
         facts,
         "ann 10.0.0.1:8452 0/8 000 nat0 rank0 123 Map One|ann's game|Game One"},
        {{"UPDATEBATTLEINFO 1 2 1 -99 Map Two"},
         facts,
         "ann 10.0.0.1:8452 2/8 100 nat0 rank0 -99 Map Two|ann's game|Game One"},
        {{"CLIENTSTATUS ann 1"}, facts, "ann 10.0.0.1:8452 2/8 101 nat0 rank0 -99 Map Two|ann's game|Game One"},
        {{"CLIENTSTATUS ann 0"}, facts, "ann 10.0.0.1:8452 2/8 100 nat0 rank0 -99 Map Two|ann's game|Game One"},
        // No such way through a router, no such founder.
        {{"BATTLEOPENED 3 0 3 bob x 1 1 0 0 1 M\tt\tG", "BATTLEOPENED 4 0 0 nobody x 1 1 0 0 1 M\tt\tG"},
         exists,
         "1100"},
        {{"LEFTBATTLE 1 bob"}, members, "ann"},
        {{"JOINEDBATTLE 1 bob", "JOINEDBATTLE 2 bob"}, members, "ann"},
        {{"BATTLECLOSED 2", "BATTLECLOSED 77"}, exists, "1000"},
        {{"JOINEDBATTLE 1 bob", "JOINEDBATTLE 1 me", "ADDBOT 1 robo bob 0 0 Brain", "REMOVEUSER ann"}, exists, "0000"},
        {{"BATTLEOPENED 1 0 0 bob x 1 1 0 0 1 M\tt\tG"}, members, "bob"},
        // A bot that was named after a member.
        {{"ADDUSER eve", "JOINEDBATTLE 1 eve", "ADDBOT 1 eve bob 0 0 Brain", "REMOVEBOT 1 eve", "REMOVEUSER eve"},
         [](Server& s) { return Nicks(s.GetUserList()); },
         "bob me"},
    });
}

TEST_F(ReceivedLines, TheOwnBattle)
{
    OpenBattles();
    // Makes a look function for one nick. It keeps only the pointer, so the nick has to be a
    // literal or live as long as the table.
    const auto status = [](const char* nick)
    {
        return [nick](Server& s)
        {
            const UserBattleStatus& u = s.GetBattle(1).GetUser(nick).GetBattleStatus();
            // Fields that are empty still leave their spaces, which explains the gaps in the
            // expected texts. The lowest byte of a colour is red: 4202512 is 0x402010 and gives
            // #102040, and 255 gives #FF0000.
            return wxString::Format("r%d t%d a%d s%d h%d sync%d side%d %s %d,%d %s %s %s %s:%d", u.ready, u.team,
                                    u.ally, u.spectator, u.handicap, u.sync, u.side,
                                    u.colour.GetAsString(wxC2S_HTML_SYNTAX), u.pos.x, u.pos.y, u.owner, u.ai_name,
                                    u.ai_version, u.ip, u.udp_port);
        };
    };
    const auto rects = [](Server& s)
    {
        const BattleStartRect rect = s.GetBattle(1).GetStartRect(0);
        // A rectangle that was removed reads as all zeros.
        return wxString::Format("%d: %d %d %d %d", rect.exists, rect.left, rect.top, rect.right, rect.bottom);
    };
    // Each unit with the number that is allowed, 0 for a disabled one, in alphabetical order and
    // not in that of the line.
    const auto restrictions = [](Server& s)
    {
        wxString text;
        for (const auto& [unit, count] : s.GetBattle(1).GetRestrictions())
            text << unit << count << " ";
        return text;
    };
    const auto members = [](Server& s) { return Nicks(s.GetBattle(1)); };
    const auto host_port = [](Server& s) { return wxString() << s.GetBattle(1).GetHostPort(); };

    // Battle status 20972622 is 2 (ready) + 3 * 4 (team) + 64 (ally 1) + 1024 (plays) + 4194304
    // (sync 1) + 16777216 (side 1). The bot's 1028 is team 1 and its 1036 team 3, so the update
    // moves it from 50,60 to 100,200, the place of its new team. StartPosZ has no influence on the
    // place. "car" isn't disabled, because it follows a doubled space. Keys of options are held in
    // lower case, and one outside "game/" is not taken.
    Check({
        {{"JOINEDBATTLE 1 me", "JOINBATTLE 1 77"},
         [](Server& s) { return s.GetCurrentBattle()->GetHostModHash(); },
         "77"},
        {{"CLIENTBATTLESTATUS bob 20972622 4202512"}, status("bob"), "r1 t3 a1 s0 h0 sync1 side1 #102040 -1,-1    :0"},
        {{"CLIENTIPPORT bob 10.0.0.7 8300"},
         status("bob"),
         "r1 t3 a1 s0 h0 sync1 side1 #102040 -1,-1    10.0.0.7:8300"},
        {{"SETSCRIPTTAGS game/Team3/StartPosX=100\tgame/Team3/StartPosY=200\tgame/Team3/StartPosZ=300\t"
          "game/Team1/StartPosX=50\tgame/Team1/StartPosY=60"},
         status("bob"),
         "r1 t3 a1 s0 h0 sync1 side1 #102040 100,200    10.0.0.7:8300"},
        // The places of the teams are known before their players.
        {{"ADDBOT 1 robo bob 1028 255 Brain"},
         status("robo"),
         "r0 t1 a0 s0 h0 sync0 side0 #FF0000 50,60 bob Brain  :0"},
        {{"UPDATEBOT 1 robo 1036 0"}, status("robo"), "r0 t3 a0 s0 h0 sync0 side0 #000000 100,200 bob Brain  :0"},
        {{"REMOVEBOT 1 robo"}, members, "ann bob me"},
        {{"ADDSTARTRECT 0 1 2 3 4"}, rects, "1: 1 2 3 4"},
        {{"REMOVESTARTRECT 0"}, rects, "0: 0 0 0 0"},
        {{"DISABLEUNITS tank boat plane  car"}, restrictions, "boat0 plane0 tank0 "},
        {{"ENABLEUNITS boat"}, restrictions, "plane0 tank0 "},
        {{"SETSCRIPTTAGS game/restrict/tank=3"}, restrictions, "plane0 tank3 "},
        {{"ENABLEALLUNITS"}, restrictions, ""},
        {{"SETSCRIPTTAGS game/StartPosType=2\tother/startpostype=1"},
         [](Server& s) { return Options(s, ScopeEngine); },
         "startpostype=2 "},
        {{"HOSTPORT 9000"}, host_port, "8452"},
        {{"UDPSOURCEPORT 9001"},
         [](Server& s) { return wxString() << s.GetBattle(1).GetExternalUdpSourcePort(); },
         "9001"},
        // Outside nobody would hear that a bot has gone.
        {{"ADDBOT 1 robo bob 1024 255 Brain", "LEFTBATTLE 1 me"}, members, "ann bob"},
    });
}

TEST_F(ReceivedLines, WhatTheWindowsSay)
{
    Receive({"JOIN main", "CLIENTS main me ann bob"});
    // Has to be open before the CHANNEL lines come, since their texts are looked for in the
    // windows.
    ui().GetMainWindow().ShowChannelChooser();
    // A "\n" written out in a channel's topic appears as a space in the chooser. The last row is a
    // command that the program doesn't know, and its words are shown all the same.
    CheckShown({
        {"CHANNEL clan 5 for members only", "for members only"},
        {"CHANNEL news 5 today:\\nnothing", "today: nothing"},
        {"MOTD welcome to the test", "welcome to the test"},
        {"SERVERMSG maintenance at noon", "maintenance at noon"},
        {"BROADCAST to everybody", "to everybody"},
        {"SERVERMSGBOX in a box", "in a box"},
        {"JOINFAILED secret wrong key", "Failed to join channel #secret. wrong key"},
        {"JOINBATTLEFAILED full", "Failed to join battle. full"},
        {"OPENBATTLEFAILED no", "Failed to host new battle on server. no"},
        {"SAID main bob hello  everyone", "hello  everyone"},
        {"SAIDEX main bob waves about", "waves about"},
        {"CHANNELMESSAGE main the channel is muted", "the channel is muted"},
        {"SAIDPRIVATE ann psst", "psst"},
        {"SAYPRIVATE ann yes, what", "yes, what"},
        {"MUTELISTBEGIN main", "Begin mutelist for main"},
        {"MUTELIST bob indefinite", "bob indefinite time remaining"},
        {"MUTELIST ann 60", "ann 2 minutes remaining"},
        {"MUTELISTEND", "End mutelist for main"},
        {"FORCEQUITBATTLE", "You were kicked from the battle!"},
        {"NONSENSE with words", "with words"},
    });
}

TEST_F(ReceivedLines, GroupsDecideWhatIsShown)
{
    // The groups are set up before any line arrives, because they decide at that moment what is
    // shown. eve is put into hers before she is online.
    useractions().AddGroup("Foes");
    useractions().ChangeAction("Foes", ActionIgnoreChat | ActionIgnorePm, true);
    useractions().AddUserToGroup("Foes", "bob");
    useractions().AddGroup("Friends");
    useractions().ChangeAction("Friends", ActionNotifyLogin | ActionNotifyStatus | ActionNotifyHosted, true);
    useractions().AddUserToGroup("Friends", "eve");

    Receive({"JOIN main", "CLIENTS main me ann bob", "SAID main bob nonsense1", "SAIDEX main bob nonsense2",
             "SAIDPRIVATE bob nonsense3"});
    // Ignoring bob doesn't hide what the local user writes to him. Status 2 is the bit for away.
    CheckShown({
        {"SAYPRIVATE bob leave me alone", "leave me alone"},
        {"ADDUSER eve XX 1", "eve is online"},
        {"CLIENTSTATUS eve 2", "eve is now away"},
        {"BATTLEOPENED 7 0 0 eve x 1 8 0 0 1 Map\tmy title\tGame", "eve opened battle my title"},
        {"REMOVEUSER eve", "eve just went offline"},
    });
    // That something is missing can't be waited for. By now the texts of later lines have
    // appeared, so these would have too.
    EXPECT_FALSE(ShownText().Contains("nonsense"));
}

TEST_F(ReceivedLines, TheHostKicksWhoFloodsHisBattle)
{
    OpenBattles();
    // OPENBATTLE makes the local user the host of battle 2, and only a host can kick.
    Receive({"OPENBATTLE 2", "JOINEDBATTLE 2 bob"});
    const auto flood = [&](const std::string& nick)
    {
        return SentBy(
            [&]
            {
                // The beginning of a second, so that many of them are within it.
                const time_t start = time(nullptr);
                // Waits for the clock to reach the next second. Started late in a second, the 50
                // lines could be split over two.
                EXPECT_TRUE(WaitUntil([&] { return time(nullptr) != start; }));
                Receive(std::vector<std::string>(50, "CLIENTBATTLESTATUS " + nick + " 1024 0"));
            });
    };
    const auto kicks = [](const std::vector<std::string>& lines) {
        // Counts whole lines that name bob, so nothing else that is sent meanwhile matters.
        return std::count_if(lines.begin(), lines.end(), [](const auto& line) { return line == "KICKFROMBATTLE bob"; });
    };
    // One kick is enough; there may be more, as the lines go on after the first.
    EXPECT_GE(kicks(flood("bob")), 1);
    // The same flood under the local user's own name must not make the program leave its battle.
    const std::vector<std::string> own = flood("me");
    EXPECT_EQ(std::count(own.begin(), own.end(), "LEAVEBATTLE"), 0);
}

TEST_F(ReceivedLines, ALineLosesOnlyItself)
{
    // The second line is cut by the network, the third begins with an answer's number, the fourth is a code.
    peer.SendInPieces("ADDUSER bob\n\nADDUSER eve1 X\n#12 ADDUSER eve2 X\n: eve3 X\nadduser eve4 X\n", 7,
                      std::chrono::milliseconds(5));
    // eve4 is in the last line, so once she is there the earlier ones have been handled.
    EXPECT_TRUE(WaitUntil([&] { return GetServer().UserExists("eve4"); }));
    // The incomplete line about bob and the empty one change nothing, and a command in small
    // letters works like one in capitals.
    EXPECT_EQ(Nicks(GetServer().GetUserList()), "ann bob eve1 eve2 eve3 eve4 me");
}
