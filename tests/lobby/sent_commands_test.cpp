/*
 * Pins down word for word which lines the client sends to the lobby server when its Server object
 * is called or a player types a slash command. Most tests build a table of actions with their
 * expected lines and hand it to Check, which runs the rows from top to bottom against one Server.
 * What a row changes is still there for the rows after it, so their order matters. The battle
 * tests first feed in server lines with Receive, because the same call gives an order, a polite
 * suggestion or silence depending on whose battle it is.
 */
#include "lobby/lobby_test.h"
#include "support/shown_text.h"

namespace
{

using Lines = std::vector<std::string>;

struct Sent
{
    // Runs when its row is reached, so a lookup inside it, such as Bob(), sees the state that the
    // earlier rows left behind.
    std::function<void(Server&)> action;
    // The complete answer in order: one line too many fails like one too few, and an empty list
    // demands that nothing is sent.
    Lines lines;
};

class SentCommands : public LobbyTest
{
protected:
    void Check(const std::vector<Sent>& table)
    {
        // An action can't be printed, so the first expected line names the row that failed. Rows
        // that expect silence have no such line, and reading lines[0] there would be undefined.
        for (const auto& [action, lines] : table)
            EXPECT_EQ(SentBy([&] { action(GetServer()); }), lines) << "expected " << (lines.empty() ? "" : lines[0]);
    }

    // Gives a reference to the user that the server object holds, so a test can write into the
    // status from which the next command is built.
    User& Bob() { return GetServer().GetUser("bob"); }
    User& Me() { return GetServer().GetMe(); }
};

} // namespace

TEST_F(SentCommands, ChatChannelsAndModerators)
{
    // Free text stands last in a line and keeps its double blanks, while an empty key or reason
    // still leaves the blank before it, as in "JOIN main ". The battle lines carry no battle id,
    // so the 7 and the 0 passed here leave no trace. A line break would end the command: chat
    // turns each \n and \r into a blank, so \r\n gives two, whereas a topic keeps the break as a
    // backslash and an n.
    Check({
        {[](Server& s) { s.SayChannel("main", "hello  all"); }, {"SAY main hello  all"}},
        {[](Server& s) { s.DoActionChannel("main", "waves"); }, {"SAYEX main waves"}},
        {[](Server& s) { s.SayPrivate("bob", wxString::FromUTF8("grüße")); }, {"SAYPRIVATE bob grüße"}},
        {[](Server& s) { s.DoActionPrivate("bob", "waves"); }, {"SAYPRIVATEEX bob waves"}},
        {[](Server& s) { s.SayBattle(7, "hi"); }, {"SAYBATTLE hi"}},
        {[](Server& s) { s.DoActionBattle(0, "waves"); }, {"SAYBATTLEEX waves"}},
        {[](Server& s) { s.Ring("bob"); }, {"RING bob"}},
        {[](Server& s) { s.JoinChannel("main", ""); }, {"JOIN main "}},
        {[](Server& s) { s.JoinChannel("clan", "key"); }, {"JOIN clan key"}},
        {[](Server& s) { s.PartChannel("main"); }, {"LEAVE main"}},
        {[](Server& s) { s.SetChannelTopic("main", "two\nlines"); }, {"CHANNELTOPIC main two\\nlines"}},
        {[](Server& s) { s.SetChannelKey("main", "key"); }, {"SETCHANNELKEY main key"}},
        {[](Server& s) { s.RequestChannels(); }, {"CHANNELS"}},
        {[](Server& s) { s.ModeratorKick("bob", ""); }, {"KICKUSER bob "}},
        {[](Server& s) { s.ModeratorMute("main", "bob", 30, true); }, {"MUTE main bob 30 ip"}},
        {[](Server& s) { s.ModeratorMute("main", "bob", 30, false); }, {"MUTE main bob 30"}},
        {[](Server& s) { s.ModeratorUnmute("main", "bob"); }, {"UNMUTE main bob"}},
        {[](Server& s) { s.ModeratorGetIP("bob"); }, {"GETIP bob"}},
        {[](Server& s) { s.ModeratorGetLastLogin("bob"); }, {"GETLASTLOGINTIME bob"}},
        {[](Server& s) { s.ModeratorGetLastIP("bob"); }, {"GETLASTIP bob"}},
        {[](Server& s) { s.ModeratorFindByIP("10.0.0.1"); }, {"FINDIP 10.0.0.1"}},
        {[](Server& s) { s.AdminSetBotMode("bob", true); }, {"SETBOTMODE bob 1"}},
        {[](Server& s) { s.RequestInGameTime(""); }, {"GETINGAMETIME"}},
        {[](Server& s) { s.AcceptAgreement(); }, {"CONFIRMAGREEMENT"}},
        {[](Server& s) { s.SendRaw("HELLO you"); }, {"HELLO you"}},
        // Nothing that stands in a text becomes a command of its own.
        {[](Server& s) { s.SayChannel("main", "hi\nLEAVE main\r\nEXIT"); }, {"SAY main hi LEAVE main  EXIT"}},
        {[](Server& s)
         {
             // The number packs the fields into bits: the true in second place gives 2, and the 2
             // after it is shifted by two bits to 8, together 10.
             s.GetMe().Status() = {false, true, 2, false, false};
             s.SendMyUserStatus();
         },
         {"MYSTATUS 10"}},
    });
}

TEST_F(SentCommands, TypedOnes)
{
    // Blanks before the first argument are skipped, as in "/ingame  bob", but those inside a
    // trailing text stay, as in "too loud" after bob. The passwords leave as hashes. "/testmd5"
    // counts as handled although it sends nothing, which is why the return value is checked apart
    // from the lines.
    const std::vector<std::pair<const char*, Lines>> table = {
        {"/ingame  bob", {"GETINGAMETIME bob"}},
        {"/kick bob  too loud", {"KICKUSER bob  too loud"}},
        {"/ban bob", {"BAN bob"}},
        {"/unban bob", {"UNBAN bob"}},
        {"/banlist", {"BANLIST"}},
        {"/topic main two\nlines", {"CHANNELTOPIC main two\\nlines"}},
        {"/chanmsg main hi", {"CHANNELMESSAGE main hi"}},
        {"/ring bob", {"RING bob"}},
        {"/ip bob", {"GETIP bob"}},
        {"/mute main bob 5", {"MUTE main bob 5"}},
        {"/unmute main bob", {"UNMUTE main bob"}},
        {"/mutelist main", {"MUTELIST main"}},
        {"/lastlogin bob", {"GETLASTLOGINTIME bob"}},
        {"/findip 10.0.0.1", {"FINDIP 10.0.0.1"}},
        {"/lastip bob", {"GETLASTIP bob"}},
        {"/rename you", {"RENAMEACCOUNT you"}},
        {"/hook on", {"HOOK on"}},
        {"/quit bye", {"EXIT bye"}},
        {"/changepassword old new", {"CHANGEPASSWORD FJYD5sA1FjYqjaI/Yk25RQ== Iq9kXRhZy1ym2gxITx836g=="}},
        {"/testmd5 old", {}},
    };
    // The return value is checked inside the action, because the command may run just once: a
    // second call would send its lines again.
    for (const auto& [typed, lines] : table)
        EXPECT_EQ(SentBy([&] { EXPECT_TRUE(GetServer().ExecuteSayCommand(typed)) << typed; }), lines);
    // False means that the text was no command in a usable form: empty, plain chat, in capitals,
    // short of an argument ("/mute main bob" has no duration) or with one too many ("/ring a b").
    // In these cases nothing may have been sent either.
    for (const char* other : {"", "hello", "/KICK bob", "/kick", "/mute main bob", "/unmute main", "/ring a b"})
        EXPECT_EQ(SentBy([&] { EXPECT_FALSE(GetServer().ExecuteSayCommand(other)) << other; }), Lines()) << other;
}

TEST_F(SentCommands, ANewPasswordReplacesTheRememberedOne)
{
    // The settings hold the hash and not the password itself, so the expected values have to go
    // through the same function.
    const auto hash = [this](const char* password) { return GetServer().GetPasswordHash(password); };
    const wxString account = settings().GetDefaultServer();
    // The stored hash is what the typed old password is measured against. "wrong" doesn't match
    // it, so the setting stays; "old" does, and the hash of "new" takes its place. Both checks
    // follow straight after the call, without an answer from the server.
    settings().SetServerAccountPass(account, hash("old"));
    GetServer().ExecuteSayCommand("/changepassword wrong other");
    EXPECT_EQ(settings().GetServerAccountPass(account), hash("old")) << "the server refuses this one";
    GetServer().ExecuteSayCommand("/changepassword old new");
    EXPECT_EQ(settings().GetServerAccountPass(account), hash("new"));
}

TEST_F(SentCommands, MembersOfAHostedBattle)
{
    OpenBattles();
    // OPENBATTLE makes battle 2 the player's own, which turns the calls below into real orders
    // such as FORCETEAMNO. The bot belongs to bob, yet the host may change and remove it.
    Receive({"OPENBATTLE 2", "JOINEDBATTLE 2 bob", "ADDBOT 2 robo bob 4195330 255 Brain|1"});
    Battle& battle = GetServer().GetBattle(2);
    User& robo = battle.GetUser("robo");
    // Cleared statuses make the packed numbers below predictable: what they contain comes from the
    // rows themselves and from the 1024 that is in each of them.
    Bob().BattleStatus() = {};
    Me().BattleStatus() = {};
    robo.BattleStatus().team = robo.BattleStatus().ally = 0;
    // Black is sent as 0, the last number of the bot's lines.
    robo.BattleStatus().colour = *wxBLACK;

    // A colour is packed with red in the lowest byte: 255 + 128 * 256 = 33023. A status holds the
    // team from bit 2, the handicap from bit 11 and the side from bit 24. Team 3 of the player
    // gives 12 + 1024 = 1036, and side 1 then adds 16777216. The bot goes from 4 + 1024 = 1028 to
    // 205828 when a handicap of 100 adds 204800. The row for "two" reuses that status, which is
    // still there because the removal was merely requested.
    Check({
        {[&](Server& s) { s.ForceTeam(2, Bob(), 2); }, {"FORCETEAMNO bob 2"}},
        {[&](Server& s) { s.ForceAlly(2, Bob(), 1); }, {"FORCEALLYNO bob 1"}},
        {[&](Server& s) { s.ForceColour(2, Bob(), wxColour(255, 128, 0)); }, {"FORCETEAMCOLOR bob 33023"}},
        {[&](Server& s) { s.ForceSide(2, Bob(), 1); }, {}},
        {[&](Server& s) { s.ForceSpectator(2, Bob(), true); }, {"FORCESPECTATORMODE bob"}},
        {[&](Server& s) { s.ForceSpectator(2, Bob(), false); }, {"SAYBATTLEEX suggests that bob plays."}},
        {[&](Server& s) { s.SetHandicap(2, Bob(), 50); }, {"HANDICAP bob 50"}},
        {[&](Server& s) { s.SetHandicap(2, Me(), 50); }, {"HANDICAP me 50"}},
        {[&](Server& s) { s.BattleKickPlayer(2, Bob()); }, {"KICKFROMBATTLE bob"}},
        {[&](Server& s) { s.ForceTeam(2, Me(), 3); }, {"MYBATTLESTATUS 1036 0"}},
        {[&](Server& s) { s.ForceSide(2, Me(), 1); }, {"MYBATTLESTATUS 16778252 0"}},
        {[&](Server& s) { s.ForceTeam(2, robo, 1); }, {"UPDATEBOT robo 1028 0"}},
        {[&](Server& s) { s.SetHandicap(2, robo, 100); }, {"UPDATEBOT robo 205828 0"}},
        {[&](Server& s) { s.BattleKickPlayer(2, robo); }, {"REMOVEBOT robo"}},
        {[&](Server& s) { s.AddBot(2, "two", robo.BattleStatus()); }, {"ADDBOT two 205828 0 Brain|1"}},
        // Not the battle that the player is in.
        {[&](Server& s) { s.ForceTeam(1, Bob(), 2); }, {}},
        {[&](Server& s) { s.BattleKickPlayer(2, Me()); }, {"LEAVEBATTLE"}},
    });
}

TEST_F(SentCommands, MembersOfSomebodysBattle)
{
    OpenBattles();
    // The player is a guest in battle 1. Of the two bots one is his own and one is bob's, which
    // decides between a removal and a mere wish.
    Receive({"JOINEDBATTLE 1 me", "JOINBATTLE 1 77", "ADDBOT 1 robo me 4195330 255 Brain|1",
             "ADDBOT 1 other bob 4195330 255 Brain|1"});
    Battle& battle = GetServer().GetBattle(1);
    // A guest can't give orders, so his calls become remarks in the battle chat. These count teams
    // and allies from one: the 2 passed in reads "#3". What a host alone announces, his settings
    // and the players' positions, stays unsent.
    Check({
        {[&](Server& s) { s.ForceTeam(1, Bob(), 2); }, {"SAYBATTLEEX suggests that bob changes to team #3."}},
        {[&](Server& s) { s.ForceAlly(1, Bob(), 2); }, {"SAYBATTLEEX suggests that bob changes to ally #3."}},
        {[&](Server& s) { s.ForceColour(1, Bob(), *wxRED); }, {"SAYBATTLEEX sugests that bob changes colour."}},
        {[&](Server& s) { s.ForceSpectator(1, Bob(), true); }, {"SAYBATTLEEX suggests that bob becomes a spectator."}},
        {[&](Server& s) { s.SetHandicap(1, Me(), 5); }, {"SAYBATTLEEX thinks me should get a 5% resource bonus"}},
        {[&](Server& s) { s.BattleKickPlayer(1, Bob()); }, {"SAYBATTLEEX thinks bob should leave."}},
        {[&](Server& s) { s.RemoveBot(1, battle.GetUser("robo")); }, {"REMOVEBOT robo"}},
        {[&](Server& s) { s.RemoveBot(1, battle.GetUser("other")); },
         {"SAYBATTLEEX thinks the bot other should be removed."}},
        {[](Server& s) { s.SendHostInfo(HI_AllOptions); }, {}},
        {[&](Server& s) { s.SendUserPosition(Bob()); }, {}},
    });
}

TEST_F(SentCommands, WhatAHostAnnounces)
{
    OpenBattles();
    Receive({"OPENBATTLE 2", "JOINEDBATTLE 2 bob"});
    Battle& battle = GetServer().GetBattle(2);
    // Rectangle 0 is new to the server. Rectangle 1 is marked as announced and then as resized, so
    // it has to be removed there before it is added again.
    battle.AddStartRect(0, 0, 0, 50, 200);
    battle.AddStartRect(1, 150, 0, 200, 200);
    battle.StartRectAdded(1);
    battle.ResizeStartRect(1);
    Bob().BattleStatus().team = 2;
    Bob().BattleStatus().pos = {100, 200};

    // Sending the rectangles also settles their marks, so the second call has nothing left to say.
    // Restrictions are sent whole each time: everything is enabled first, then the restricted
    // units follow in alphabetical order, though "tank" was set before "boat". A limit of 3 is
    // listed under DISABLEUNITS as well, and the script tags carry the number.
    Check({
        {[](Server& s) { s.SendHostInfo(HI_StartRects); },
         {"ADDSTARTRECT 0 0 0 50 200", "REMOVESTARTRECT 1", "ADDSTARTRECT 1 150 0 200 200"}},
        {[](Server& s) { s.SendHostInfo(HI_StartRects); }, {}},
        {[&](Server& s)
         {
             battle.RemoveStartRect(0);
             s.SendHostInfo(HI_StartRects);
         },
         {"REMOVESTARTRECT 0"}},
        {[](Server& s) { s.SendHostInfo(HI_Restrictions); }, {"ENABLEALLUNITS"}},
        {[&](Server& s)
         {
             battle.SetRestriction("tank", 3);
             battle.SetRestriction("boat", 0);
             s.SendHostInfo(HI_Restrictions);
         },
         {"ENABLEALLUNITS", "DISABLEUNITS boat tank ", "SETSCRIPTTAGS game/restrict/boat=0\tgame/restrict/tank=3\t"}},
        {[](Server& s) { s.SendHostInfo("2_startpostype"); }, {"SETSCRIPTTAGS game/startpostype=0"}},
        {[](Server& s) { s.SendHostInfo("7_nonsense"); }, {}},
        {[](Server& s) { s.SendHostInfo(HI_MapChanged); }, {}},
        {[&](Server& s) { s.SendUserPosition(Bob()); },
         {"SETSCRIPTTAGS game/Team2/StartPosX=100\tgame/Team2/StartPosY=200"}},
        // The map is not installed: there is no hash to announce.
        {[](Server& s) { s.SendHostInfo(HI_Map); }, {}},
    });
}

TEST_F(SentCommands, OpeningAndJoiningBattles)
{
    OpenBattles();
    BattleOptions options;
    options.max_players = 10;
    options.mod_hash = "1234";
    options.map_hash = "99";
    options.map_name = "Map One";
    // Tabs divide map, description and game in the line, and a line break would end it. Both must
    // turn into blanks, or "EXIT" would arrive as a command.
    options.description = "my\tgame\nEXIT";
    options.mod_name = "Game One";
    BattleOptions relayed = options;
    relayed.proxy = true;

    // An empty password is sent as "*" when hosting, but as nothing after the blank when joining.
    // Battle 99 doesn't exist, so no request goes out for it.
    Check({
        {[&](Server& s) { s.HostBattle(options, ""); },
         {"OPENBATTLE 0 0 * 8452 10 1234 0 99 Map One\tmy game EXIT\tGame One"}},
        {[](Server& s) { s.JoinBattle(1, ""); }, {"JOINBATTLE 1 "}},
        {[](Server& s) { s.JoinBattle(1, "key"); }, {"JOINBATTLE 1 key"}},
        {[](Server& s) { s.JoinBattle(99, "key"); }, {}},
        {[](Server& s) { s.LeaveBattle(1); }, {"LEAVEBATTLE"}},
        // Nobody offers relay hosts yet.
        {[&](Server& s) { s.HostBattle(relayed, ""); }, {}},
    });
    EXPECT_TRUE(ShownText().Contains("No Autohost is free."));
}

TEST_F(SentCommands, ABattleOnARelayHost)
{
    // The list names two managers, but just one of them has logged in, so the request has to go to
    // "manager" and not to "gone".
    Receive({"ADDUSER RelayHostManagerList XX 0", "ADDUSER manager XX 0",
             "SAIDPRIVATE RelayHostManagerList managerlist gone\tmanager"});
    BattleOptions options;
    options.proxy = true;
    options.map_name = "Map One";
    // The settings and the call hold the same key, so that the opening and the later join agree,
    // whichever of the two each one reads.
    settings().SetLastHostPassword("key");
    EXPECT_EQ(SentBy([&] { GetServer().HostBattle(options, "key"); }), Lines{"SAYPRIVATE manager !spawn"});
    // The manager's answer merely names the host. The battle can be ordered once that host has
    // logged in too. The empty hashes leave two blanks in a row.
    EXPECT_EQ(SentBy(
                  [&] {
                      Receive({"SAIDPRIVATE manager host1", "ADDUSER host1 XX 0"});
                  })
                  .at(0),
              "SAYPRIVATE host1 !openbattle 0 0 key 8452 0  0  Map One\t\t");
    EXPECT_EQ(
        SentBy([&] { Receive({"BATTLEOPENED 5 0 0 host1 10.0.0.9 8452 8 1 0 123 Map One\tgame\tGame One"}); }).at(0),
        "JOINBATTLE 5 key");
    Receive({"JOINEDBATTLE 5 me", "JOINBATTLE 5 77", "JOINEDBATTLE 5 bob"});
    // In a relayed battle, orders travel as private messages to the host, in small letters after
    // "!". The script goes line by line without its empty line, framed by a clean-up and the
    // start. Leaving is still told to the server directly, and afterwards there is no host to
    // relay to.
    Check({
        {[&](Server& s) { s.ForceTeam(5, Bob(), 2); }, {"SAYPRIVATE host1 !forceteamno bob 2"}},
        {[](Server& s) { s.SendScriptToProxy("[GAME]\n\n{}\n"); },
         {"SAYPRIVATE host1 !cleanscript", "SAYPRIVATE host1 !appendscriptline [GAME]",
          "SAYPRIVATE host1 !appendscriptline {}", "SAYPRIVATE host1 !startgame"}},
        {[](Server& s) { s.LeaveBattle(5); }, {"LEAVEBATTLE"}},
        {[](Server& s) { s.RelayCmd("STARTGAME"); }, {}},
    });
}

TEST_F(SentCommands, AsCodesOnceTheServerUsesThem)
{
    EXPECT_EQ(SentBy([&] { GetServer().SayChannel("main", "hi"); }), Lines{"SAY main hi"});
    // A code in place of a command name switches the client over. The answer to ACQUIREUSERID then
    // proves that this has been read; without that wait SayChannel could still send the long name.
    peer.Send("$");
    peer.Send("ACQUIREUSERID");
    EXPECT_TRUE(peer.WaitForLine("\xc2\x80 "));
    GetServer().SayChannel("main", "hi");
    EXPECT_TRUE(peer.WaitForLine("K main hi"));
}
