/*
 * Lets the program play with residents of the lobby, Mira and Pip, who have a content folder and
 * an engine of their own. Neighbourhood prepares that folder, and BattleTest then starts with its
 * path. One test joins Mira's battle as a guest, the other hosts one for Pip. Battles change
 * through messages, so the tests wait for each state before they go on from it.
 */
#include "battle/battle_test.h"

#include <filesystem>

namespace
{
/// The residents have maps and an engine of their own.
struct Neighbourhood
{
    Neighbourhood()
    {
        setenv("ORVEL_SECONDS", "0", true);
        // Puts a shell script in the place of the residents' engine. The 0 set above reaches every
        // engine started from here, but the script overrides it with 600, so that a resident's
        // game is still running when ann's engine connects. exec lets the engine take the place of
        // the shell, so a signal to the process reaches the engine itself.
        const std::string engine = theirs.AddEngine().ToStdString();
        std::filesystem::rename(engine, engine + ".real");
        theirs.Write("orvel.exe", "#!/bin/sh\nORVEL_SECONDS=600 exec ./orvel.exe.real \"$@\"\n");
        std::filesystem::permissions(engine, std::filesystem::perms::owner_all);
        theirs.AddSamples();
        AddMapOfMira(theirs);
    }

    // Both sides get the same map, as ann can't be in sync in Mira's battle without it.
    static void AddMapOfMira(const ContentFolder& folder)
    {
        folder.Write("maps/valley/item.lua", "return { name = 'Greenwater_Valley.smf', size = { 8, 8 } }");
    }

    ContentFolder theirs;
};

// Neighbourhood has to be the first base class: BattleTest gets the path of the folder, which must
// be complete by then.
class ResidentsTest : protected Neighbourhood, public BattleTest
{
protected:
    ResidentsTest() : BattleTest({.residents_folder = theirs.GetPath().ToStdString()})
    {
        AddMapOfMira(content);
        // Has to follow the writing of the map, so that the new map is taken in.
        ui().ReloadGarvik();
    }
};

TEST_F(ResidentsTest, AHostStartsWhenHisGuestIsReady)
{
    Server& lobby = ui().GetServer();
    ASSERT_TRUE(WaitUntil([&] { return lobby.UserExists("Mira") && lobby.GetUser("Mira").GetBattle(); }));
    lobby.GetUser("Mira").GetBattle()->Join("");
    Battle& battle = Room();
    ASSERT_TRUE(WaitUntil([&] { return battle.GetMe().GetBattleStatus().sync == 1; }));
    UserBattleStatus bot = BotStatus("Dozer", "1", "ann");
    bot.team = bot.ally = 5;
    battle.AddBot("Bot", bot);
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Bot"); }));
    // The bot alone must not make Mira start; she waits for ann to be ready.
    EXPECT_FALSE(battle.GetInGame());

    // Mira's engine plays on until the server ends; ann's leaves as soon as it has got the script and checked it.
    battle.SetImReady(true);
    ASSERT_TRUE(WaitUntil([&] { return battle.GetInGame(); }));
    EXPECT_TRUE(WaitUntil(
        [&] { return content.Read("infolog.txt").find("Playing Iron Dawn 1.2") != std::string::npos; }, 30000))
        << content.Read("infolog.txt") << theirs.Read("infolog.txt");
    const std::string script = theirs.Read("script" + std::to_string(battle.GetBattleId()) + ".txt");
    for (const char* entry : {"Side=Sun;", "gamemode=0;"})
        EXPECT_NE(script.find(entry), std::string::npos) << entry << " is needed to host the replay: " << script;
}

TEST_F(ResidentsTest, AVisitorGetsReadyAndStaysAwayOnceKicked)
{
    Battle& battle = Host();
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Pip") && battle.GetUser("Pip").GetBattleStatus().ready; }));
    const UserBattleStatus status = battle.GetUser("Pip").GetBattleStatus();
    EXPECT_EQ(status.sync, 1);
    EXPECT_NE(status.team, battle.GetMe().GetBattleStatus().team);

    // That he joins the next battle shows that he has passed over this one. There the bot has the second team.
    battle.KickPlayer(battle.GetUser("Pip"));
    Player bob(server->Port(), "bob");
    // Neither the map nor the game is known here, yet Pip has to come.
    bob.Send("OPENBATTLE 0 0 * 8452 4 1 0 2 Unknown.smf\tmine\tUnknown");
    bob.Send("ADDBOT Bot 1092 0 Dozer");
    bob.Send("MYBATTLESTATUS 1024 0");
    // In the bot's 1092 the bits from 2 on hold 1, the second team: 1024 + 64 + 4. Pip's 8389770
    // is 8388608 + 1024 + 128 + 8 + 2 and holds 2 there, so he has taken the next free team.
    EXPECT_TRUE(bob.Hears("CLIENTBATTLESTATUS Pip 8389770 "));
}
} // namespace
