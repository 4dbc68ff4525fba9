/*
 * Runs the program as "ann" against a lobby server with a world of its own, while "bob" talks to
 * the same server in bare protocol lines. One case hosts a battle that bob joins, the other joins
 * one that he has opened. What the program does is checked in the lines that reach bob, and what
 * bob does in the program's own objects, with waits in between because everything passes through
 * the server.
 */
#include "battle/battle.h"
#include "content/igarvik.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "lobbyd/world.h"
#include "support/line_client.h"
#include "support/program_test.h"
#include "ui/ui.h"

using namespace std::chrono_literals;

namespace
{

/// The program and a second player on a lobby server that answers by itself.
class PracticeLobby : public ProgramTest
{
protected:
    // The body returns when the program knows bob, so the cases can use GetUser("bob") right away.
    PracticeLobby() : ProgramTest(std::make_unique<LobbyPeer>(WorldOptions{}))
    {
        Start();
        bob.Send("LOGIN bob Xr4ilOzQ4PCOq3aQ0qbuaQ== 3000 * Quennet 0.1\t1");
        EXPECT_TRUE(WaitUntil([] { return ui().HasServer() && ui().GetServer().UserExists("bob"); }));
    }

    /// The next line with that beginning that reaches the second player; empty when none comes.
    std::string BobHears(const std::string& beginning)
    {
        std::optional<std::string> line;
        // Short tries of 5 ms let WaitUntil go on between them. Once a line is found it is kept,
        // so asking the condition again doesn't take another one from the connection.
        WaitUntil([&] { return line || (line = bob.WaitForLine(beginning, 5ms)); });
        return line.value_or("");
    }

    // Needs the server's port, which is there because the base class is constructed before the
    // members.
    LineClient bob{server->Port()};
};

} // namespace

TEST_F(PracticeLobby, HostsABattle)
{
    Server& lobby = ui().GetServer();
    const GarvikMap map = garvik().GetMap(0);
    const GarvikMod mod = garvik().GetMod(0);
    BattleOptions options;
    options.max_players = 4;
    options.map_name = map.name;
    options.map_hash = map.hash;
    options.mod_name = mod.name;
    options.mod_hash = mod.hash;
    options.description = "come in";
    lobby.HostBattle(options, "key");
    // After the port come the 4 places, 1 for the password "key", and rank 0.
    EXPECT_EQ(BobHears("BATTLEOPENED"), "BATTLEOPENED 1 0 0 ann 127.0.0.1 8452 4 1 0 " + map.hash.utf8_string() + " " +
                                            map.name.utf8_string() + "\tcome in\t" + mod.name.utf8_string());

    bob.Send("JOINBATTLE 1 key");
    EXPECT_TRUE(WaitUntil([&] { return lobby.BattleExists(1) && lobby.GetBattle(1).UserExists("bob"); }));
    Battle& battle = lobby.GetBattle(1);
    EXPECT_TRUE(battle.IsFounderMe());
    battle.SetIsLocked(true);
    battle.SendHostInfo(HI_Locked);
    // Battle 1, no spectators, locked.
    EXPECT_EQ(BobHears("UPDATEBATTLEINFO 1 0 1"),
              "UPDATEBATTLEINFO 1 0 1 " + map.hash.utf8_string() + " " + map.name.utf8_string());

    battle.ForceTeam(lobby.GetUser("bob"), 3);
    EXPECT_TRUE(WaitUntil([&] { return lobby.GetUser("bob").GetBattleStatus().team == 3; }));
    UserBattleStatus status;
    status.ai_name = "Dozer";
    status.ai_version = "0.1";
    battle.AddBot("robo", status);
    EXPECT_TRUE(WaitUntil([&] { return battle.UserExists("robo"); }));
    EXPECT_EQ(battle.GetUser("robo").GetBattleStatus().ai_version, "0.1");
    battle.KickPlayer(lobby.GetUser("bob"));
    EXPECT_EQ(BobHears("FORCEQUITBATTLE"), "FORCEQUITBATTLE");

    // The founder's leaving closes the battle.
    lobby.LeaveBattle(1);
    EXPECT_TRUE(WaitUntil([&] { return !lobby.BattleExists(1); }));
}

TEST_F(PracticeLobby, JoinsABattleBehindARouter)
{
    Server& lobby = ui().GetServer();
    // The 1 is the way through a router and "*" stands for no password, which is why the program
    // can join with an empty one.
    bob.Send("OPENBATTLE 0 1 * 8452 4 -17 0 99 Some map\tcome in\tSome game");
    EXPECT_TRUE(WaitUntil([&] { return lobby.BattleExists(1); }));
    lobby.JoinBattle(1, "");
    EXPECT_EQ(BobHears("JOINEDBATTLE 1 ann"), "JOINEDBATTLE 1 ann");
    // The founder is told the address of who joins. The port differs from run to run, so only the
    // beginning is compared.
    EXPECT_NE(BobHears("CLIENTIPPORT ann 127.0.0.1 "), "");
    EXPECT_TRUE(WaitUntil([&] { return lobby.GetCurrentBattle() && lobby.GetCurrentBattle()->UserExists("ann"); }));
}
