/*
 * Takes the program from a battle room into a running engine and back: as a host, behind a router,
 * through a relay host, as a guest and alone against a bot. Players who speak the protocol by hand
 * stand on the other side, and their engines run in threads with a folder each. ExpectToPlay() and
 * ExpectToEnd() follow the engines by their logs, and the script that the program wrote shows
 * whether the settings reached the game. Changes travel through the server, so a test waits for
 * their effect before it starts the engine.
 */
#include "battle/battle_test.h"
#include "battle/single_player_battle.h"
#include "settings/settings.h"

#include <wx/utils.h>

#include <cstdlib>
#include <thread>

namespace
{
/// From the room to the running engine, and back.
class GameTest : public BattleTest
{
protected:
    GameTest()
    {
        wxSetEnv("ORVEL_SECONDS", "1");
        wxSetEnv("ORVEL_GUESTS", "1");
    }

    /// Waits until the engine of this program, or of another player, has found its script good and plays.
    void ExpectToPlay(const std::string& game_and_map, const std::string& player = "")
    {
        // Kept outside the lambda, so the text read last is there for the failure message and for
        // the search for warnings.
        std::string infolog;
        const auto plays = [&]
        {
            // The player's name is put directly before the file name, so callers pass "bob/" with
            // the slash, while RunEngine() takes "bob" without it.
            infolog = content.Read(player + "infolog.txt");
            return infolog.find("Playing " + game_and_map) != infolog.npos;
        };
        EXPECT_TRUE(WaitUntil(plays, 10000)) << infolog;
        EXPECT_EQ(infolog.find("Warning"), infolog.npos) << infolog;
    }

    void ExpectToEnd()
    {
        // Waits for the engine to stop first, so that its log is complete when it is read.
        EXPECT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));
        EXPECT_NE(content.Read("infolog.txt").find("The game is over."), std::string::npos);
    }

    /// Another player's engine, in a folder of its own.
    std::jthread RunEngine(const std::string& player, const std::string& script)
    {
        content.Write(player + "/script.txt", script);
        const std::string command =
            "cd " + content.GetPath().utf8_string() + "/" + player + "; ../orvel.exe script.txt";
        // The thread joins when it is destroyed, so the caller must keep the result in a variable;
        // dropped at once, it would block the test until the engine has ended. The command is
        // captured by value, because the local string is gone before the thread is done.
        return std::jthread([command] { EXPECT_EQ(std::system(command.c_str()), 0); });
    }

    const std::string port = std::to_string(game_port);
};

// A page without windows: it ignores the refreshes and keeps the tags of changed options for the
// test to compare.
class QuietPage : public SinglePlayerBattlePage
{
public:
    void UpdateMinimap() override {}
    void ReloadRestrictions() override {}
    void ReloadMapOptions() override {}
    void ReloadModOptions() override {}
    void UpdateBattleOption(const wxString& tag) override { updated.push_back(tag); }

    std::vector<wxString> updated;
};
} // namespace

TEST_F(GameTest, IsHostedWithEverythingChanged)
{
    Battle& battle = Host();
    Player bob(server->Port(), "Bob");
    Player cai(server->Port(), "Cai");
    bob.Send("JOINBATTLE 1 ");
    cai.Send("JOINBATTLE 1 ");
    battle.AddBot("Robot", BotStatus("Dozer", "1.0", "ann"));
    // ann, Bob, Cai and the bot.
    ASSERT_TRUE(WaitUntil([&] { return battle.GetNumUsers() == 4; }));
    bob.Send("MYBATTLESTATUS 4195330 255"); // plays, is ready and has the content

    // The host changes the map and what belongs to it ...
    const GarvikMap map = garvik().GetMapEx("Salt_Flats.smf");
    // The map comes first, then its options, and the message goes out when both are in place, so
    // what is set further down applies to the new map.
    battle.SetHostMap(map.name, map.hash);
    battle.SetLocalMap(map);
    battle.GetOptionsWrapper().LoadMapOptions(map.name);
    battle.SendHostInfo(HI_Map);
    battle.AddStartRect(0, 140, 0, 200, 200);
    battle.AddStartRect(1, 0, 0, 60, 200);
    battle.SendHostInfo(HI_StartRects);
    battle.SetRestriction("sunfac", 2);
    battle.SendHostInfo(HI_Restrictions);
    // The first entry spells out std::tuple, from which the type of the list is deduced; the
    // second can then be a plain brace list.
    for (const auto& [key, value, scope] : {std::tuple("startpostype", "2", ScopeEngine), {"fog", "0", ScopeGame}})
    {
        EXPECT_TRUE(battle.GetOptionsWrapper().SetSingleOption(key, value, scope));
        battle.SendHostInfo(OptionTag(scope, key));
    }

    // ... and the members.
    IBattle& any_battle = battle;
    User& bob_here = battle.GetUser("Bob");
    any_battle.ForceTeam(bob_here, 7);
    any_battle.ForceAlly(bob_here, 1);
    any_battle.ForceColour(bob_here, wxColour(0, 128, 255));
    any_battle.SetHandicap(bob_here, 20);
    any_battle.ForceSpectator(battle.GetUser("Cai"), true);
    any_battle.ForceSide(battle.GetUser("Robot"), 1);
    battle.SetImReady(true);

    EXPECT_TRUE(bob.Hears("UPDATEBATTLEINFO 1 0 0 " + map.hash.utf8_string() + " Salt_Flats.smf"));
    EXPECT_TRUE(bob.Hears("ADDSTARTRECT 1 0 0 60 200"));
    EXPECT_TRUE(bob.Hears("DISABLEUNITS sunfac"));
    EXPECT_TRUE(bob.Hears("SETSCRIPTTAGS game/modoptions/fog=0"));
    EXPECT_TRUE(bob.Hears("CLIENTBATTLESTATUS ann"));
    // Cai's move to the spectators and the ready states go through the server. Starting earlier
    // could write a script with the old ones.
    ASSERT_TRUE(WaitUntil([&] { return battle.GetSpectators() == 1 && battle.IsEveryoneReady(); }));

    const auto bobs_engine =
        RunEngine("bob", "[GAME]{HostIP=127.0.0.1;HostPort=" + port + ";IsHost=0;MyPlayerName=Bob;}");
    // Bob's engine is already running in its thread, so it may look for the host before there is
    // one.
    ui().StartHostedBattle();
    ExpectToPlay("Iron Dawn 1.2 on Salt_Flats.smf");
    EXPECT_TRUE(bob.Hears("CLIENTSTATUS ann 1"));
    ExpectToPlay("Iron Dawn 1.2 on Salt_Flats.smf", "bob/");
    ExpectToEnd();
    EXPECT_TRUE(bob.Hears("CLIENTSTATUS ann 0"));

    const std::string script = content.Read("script.txt");
    // Some values are converted on the way: green 128 becomes 128 / 255 = 0.501961, and the right
    // edge 60 becomes 60 / 200 = 0.300. Cai counts among the three players although she watches,
    // and the bot is the fourth user.
    for (const char* line :
         {"fog=0;", "Unit0=sunfac;", "Limit0=2;", "[TEAM7]", "RGBColor=0 0.501961 1;", "Handicap=20;", "Side=Moon;",
          "StartRectRight=0.300;", "NumPlayers=3;", "NumUsers=4;", "ShortName=Dozer;"})
        EXPECT_NE(script.find(line), script.npos) << line << "\n" << script;
}

TEST_F(GameTest, IsFoundBehindARouterWhereTheServerSawIt)
{
    Battle& battle = Host(NAT_Hole_punching);
    Player bob(server->Port(), "Bob");
    bob.Send("JOINBATTLE 1 ");
    bob.Send("MYBATTLESTATUS 4195330 255");
    battle.SetImReady(true);
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Bob") && battle.IsEveryoneReady(); }));

    ui().StartHostedBattle();
    // The port is taken from the server's message, after the nine characters of "HOSTPORT ", as a
    // guest can't know it otherwise.
    const std::optional<std::string> host_port = bob.WaitForLine("HOSTPORT ");
    ASSERT_TRUE(host_port);
    const auto bobs_engine =
        RunEngine("bob", "[GAME]{HostIP=127.0.0.1;HostPort=" + host_port->substr(9) + ";IsHost=0;MyPlayerName=Bob;}");
    ExpectToPlay("Iron Dawn 1.2 on Twin_Rivers.smf");
    ExpectToPlay("Iron Dawn 1.2 on Twin_Rivers.smf", "bob/");
    ExpectToEnd();
}

TEST_F(GameTest, IsPlayedOnARelayHost)
{
    Player list(server->Port(), "RelayHostManagerList");
    Player manager(server->Port(), "manager");
    list.Send("SAYPRIVATE ann managerlist manager");
    BattleOptions options = Options();
    options.proxy = true;
    // The message naming the manager may not have arrived at the first attempt, so hosting is
    // repeated until the manager is asked for a relay. The wait inside is short, which lets the
    // program handle its events between two attempts.
    ASSERT_TRUE(WaitUntil(
        [&]
        {
            ui().GetServer().HostBattle(options, "");
            return manager.WaitForLine("SAIDPRIVATE ann !spawn", std::chrono::milliseconds(50)).has_value();
        }));
    manager.Send("SAYPRIVATE ann relay");

    // The relay host does what it is told.
    Player relay(server->Port(), "relay");
    const std::string order = "SAIDPRIVATE ann !openbattle";
    std::optional<std::string> open;
    // Once the order is caught it is kept: the left side then ends the wait without reading
    // another line.
    ASSERT_TRUE(WaitUntil([&] { return open || (open = relay.WaitForLine(order, std::chrono::milliseconds(10))); }));
    // The order was cut before the blank, so the rest brings its own and completes the command.
    relay.Send("OPENBATTLE" + open->substr(order.size()));
    Battle& battle = Room();
    // Guests see what will be played.
    const auto options_order = relay.WaitForLine("SAIDPRIVATE ann !setscripttags ");
    ASSERT_TRUE(options_order);
    EXPECT_NE(options_order->find("game/startpostype=0"), std::string::npos) << *options_order;
    relay.Send("MYBATTLESTATUS 0 0");
    EXPECT_TRUE(WaitUntil([&] { return battle.GetFounder().GetBattleStatus().spectator; }));
    // The relay opened the battle on the server, yet the program still treats ann as the one in
    // charge.
    EXPECT_TRUE(battle.IsFounderMe());

    ui().StartHostedBattle();
    std::string script;
    const std::string line = "SAIDPRIVATE ann !appendscriptline ";
    // Ends with the order to start, or when no further order arrives in time. Orders other than
    // script lines are read and dropped.
    while (const auto told = relay.WaitForLine("SAIDPRIVATE ann !"))
    {
        if (told->starts_with(line))
            script += told->substr(line.size()) + "\n";
        if (*told == "SAIDPRIVATE ann !startgame")
            break;
    }
    // The relay runs the script exactly as it was dictated, so a missing or misplaced line would
    // keep the game from being played.
    const auto relay_engine = RunEngine("relay", script);
    ExpectToPlay("Iron Dawn 1.2 on Twin_Rivers.smf", "relay/");
    ExpectToPlay("Iron Dawn 1.2 on Twin_Rivers.smf");
    ExpectToEnd();
}

TEST_F(GameTest, IsJoined)
{
    const std::string map_hash = garvik().GetMap("Salt_Flats.smf").hash.utf8_string();
    const std::string mod_hash = garvik().GetMod("Paper Fleet 0.3").hash.utf8_string();
    Player bob(server->Port(), "Bob");
    bob.Send("OPENBATTLE 0 0 * " + port + " 4 " + mod_hash + " 0 " + map_hash +
             " Salt_Flats.smf\tcome in\tPaper Fleet 0.3");
    // The number is 1 because this is the first battle on a fresh server.
    ASSERT_TRUE(WaitUntil([] { return ui().GetServer().BattleExists(1); }));
    ui().GetServer().GetBattle(1).Join("");
    // The hashes that Bob announced come from the same content, so the room is synced without a
    // download.
    EXPECT_TRUE(Room().IsSynced());

    // This makes the program start its own engine; the test never asks for it.
    bob.Send("MYSTATUS 1");
    const auto bobs_engine = RunEngine(
        "bob", "[GAME]{HostPort=" + port + ";IsHost=1;MyPlayerName=Bob;Mapname=Salt_Flats.smf;MapHash=" + map_hash +
                   ";GameType=Paper Fleet 0.3;NumPlayers=2;" +
                   "[PLAYER0]{Name=Bob;Spectator=0;Team=0;}[PLAYER1]{Name=ann;Spectator=1;}" +
                   "[TEAM0]{TeamLeader=0;AllyTeam=0;}[ALLYTEAM0]{NumAllies=0;}}");
    ExpectToPlay("Paper Fleet 0.3 on Salt_Flats.smf");
    ExpectToEnd();
    // Compared as a whole: a guest's script must not carry the map, the game or the players, which
    // are the host's business.
    EXPECT_EQ(content.Read("script.txt"),
              "[GAME]\n{\n\tHostIP=127.0.0.1;\n\tHostPort=" + port + ";\n\tIsHost=0;\n\tMyPlayerName=ann;\n}\n");
}

TEST_F(GameTest, IsPlayedAloneAgainstABot)
{
    // The battle gets a reference to the page, so the page is created first and outlives it.
    QuietPage page;
    SinglePlayerBattle battle(ui(), page);
    battle.SetHostMod("Paper Fleet 0.3", garvik().GetMod("Paper Fleet 0.3").hash);
    battle.SendHostInfo(HI_Restrictions | HI_ModChanged);
    battle.SetHostMap("Twin_Rivers.smf", garvik().GetMap("Twin_Rivers.smf").hash);
    battle.SendHostInfo(HI_MapChanged);
    // For a moment the content library was missing.
    garvik().FreeGarvikLib();
    battle.SendHostInfo(HI_ModChanged);
    // Announcing the game while the library is gone empties its options, which gives the reload
    // below something to restore.
    EXPECT_TRUE(battle.GetOptionsWrapper().GetOptions(ScopeGame).empty());
    garvik().ReloadGarvikLib();
    battle.OnContentReloaded();
    EXPECT_FALSE(battle.GetOptionsWrapper().GetOptions(ScopeGame).empty());
    // There is no server to send the bot back, so it is put into the battle directly.
    battle.OnBotAdded("Robot", BotStatus("Larkspur", "0.4", battle.GetMe().GetNick()));

    EXPECT_TRUE(ui().StartSinglePlayerGame(battle));
    ExpectToPlay("Paper Fleet 0.3 on Twin_Rivers.smf");
    ExpectToEnd();

    // Another game may not know the bot.
    page.updated.clear();
    battle.SendHostInfo(HI_ModChanged);
    // The exact list shows that the page is told once and about nothing else. The bot is gone
    // afterwards, which leaves one user.
    EXPECT_EQ(page.updated, std::vector<wxString>{"3_mapname"});
    EXPECT_EQ(battle.GetNumUsers(), 1u);

    // A game's own preset brings its map.
    battle.GetOptionsWrapper().SetSingleOption("flood", "1", ScopeMap);
    // The preset stores the current map, Twin_Rivers.smf, together with its changed option.
    battle.SavePreset("Rivers");
    settings().SetModDefaultPresetName("Iron Dawn 1.2", "Rivers");
    // Moves away from the preset's map, so that finding it again below proves that the preset was
    // applied when the game changed.
    battle.SetHostMap("Salt_Flats.smf", "");
    battle.SendHostInfo(HI_MapChanged);
    battle.SetHostMod("Iron Dawn 1.2", "");
    battle.SendHostInfo(HI_ModChanged);
    EXPECT_EQ(battle.GetHostMapName(), "Twin_Rivers.smf");
    EXPECT_EQ(battle.LoadMap().name, "Twin_Rivers.smf");
    // The option returns with the map, so the preset's values are set after the map's own
    // defaults.
    EXPECT_EQ(battle.GetOptionsWrapper().GetSingleValue("flood", ScopeMap), "1");
}
