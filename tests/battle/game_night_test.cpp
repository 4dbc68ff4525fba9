/*
 * Plays whole games between this program, a practice server in the same process and two clients
 * that speak the protocol by hand. The fixture installs content and an engine, logs Cara, Ann and
 * Bob in and offers a way to host a battle with the other two. Each test brings a battle to its
 * start, by hosting or by joining, and follows the engines through the "infolog.txt" in their
 * folders. Much of it arrives through the server, so the tests wait for a state before they build
 * on it.
 */
#include "battle/battle.h"
#include "content/igarvik.h"
#include "lobby/server.h"
#include "lobby/socket.h"
#include "lobbyd/scripted_server.h"
#include "lobbyd/world.h"
#include "settings/settings.h"
#include "support/content_folder.h"
#include "support/free_port.h"
#include "support/line_client.h"
#include "support/window_test.h"
#include "ui/ui.h"

#include <wx/evtloop.h>

#include <stdlib.h>

namespace
{
/// Cara sits at this program; Ann and Bob play with her on the practice world. All of them have the same content.
class GameNight : public WindowTest
{
protected:
    GameNight()
    {
        folder.AddSamples();
        folder.AddEngine();
        garvik().LoadGarvikLib(folder.GetLibrary());
        settings().SetOrvelBinary(settings().GetOrvelCurrentIndex(), folder.GetPath() + "/orvel.exe");
        // Engines started by the program inherit this; RunEngine() sets its own value for each
        // command.
        wxSetEnv("ORVEL_SECONDS", "2");

        settings().SetServer("practice", "localhost", world.Port());
        ui().ShowMainWindow();
        ui().DoConnect("practice", "Cara", "secret");
        ui().GetServer().GetSocket()->SetSendRateLimit(-1);
        LogIn(ann, "Ann");
        LogIn(bob, "Bob");
        // The server answers Bob on his own connection, which says nothing about whether the
        // program has heard of him yet.
        EXPECT_TRUE(WaitUntil([] { return ui().GetServer().UserExists("Bob"); }));
    }
    ~GameNight() override { ui().Disconnect(); }

    void LogIn(LineClient& player, const std::string& nick)
    {
        player.Send("LOGIN " + nick + " Xr4ilOzQ4PCOq3aQ0qbuaQ== 3000 * Quennet 0.1\t12345");
        EXPECT_TRUE(player.WaitForLine("LOGININFOEND"));
    }

    /// Ann is ready to play for another ally team, and Bob watches.
    Battle& HostForAnnAndBob(int port, NatType natType)
    {
        BattleOptions options;
        options.host_port = port;
        options.nat_type = natType;
        options.max_players = 8;
        options.description = "Come in";
        options.map_name = "Twin_Rivers.smf";
        options.map_hash = garvik().GetMap(options.map_name).hash;
        options.mod_name = "Iron Dawn 1.2";
        options.mod_hash = garvik().GetMod(options.mod_name).hash;
        Server& server = ui().GetServer();
        server.HostBattle(options, "");
        // The battle exists here only after the server has answered, so it must not be fetched
        // before.
        EXPECT_TRUE(WaitUntil([&] { return server.GetCurrentBattle() != nullptr; }));
        Battle& battle = *server.GetCurrentBattle();

        for (LineClient* player : {&ann, &bob})
        {
            player->Send("JOINBATTLE " + std::to_string(battle.GetBattleId()) + " ");
            EXPECT_TRUE(player->WaitForLine("REQUESTBATTLESTATUS"));
        }
        ann.Send("MYBATTLESTATUS 4195398 255");
        bob.Send("MYBATTLESTATUS 4194304 255");
        // The user is looked up only once the battle knows her, since the check runs from the
        // start and may come before her arrival.
        const auto isAnnReady = [&]
        { return battle.UserExists("Ann") && battle.GetUser("Ann").GetBattleStatus().ready; };
        EXPECT_TRUE(WaitUntil(isAnnReady));
        return battle;
    }

    /// Runs an engine in a folder of its own, as another player would. What it says is in "infolog.txt" there.
    void RunEngine(const std::string& player, const std::string& script, const std::string& seconds,
                   const char* end = "")
    {
        folder.Write(player + "/script.txt", script);
        // The engine runs inside the player's folder, so its log stays apart from that of the
        // program's own engine. With " &" as the end, the shell returns at once, and the exit code
        // then says nothing about the game.
        const std::string command = "cd " + folder.GetPath().utf8_string() + "/" + player +
                                    " && ORVEL_SECONDS=" + seconds + " ../orvel.exe script.txt" + end;
        EXPECT_EQ(system(command.c_str()), 0) << folder.Read(player + "/infolog.txt");
    }

    bool WaitForGame(const std::string& player, const std::string& line)
    {
        // An empty player means the program's own engine, which logs in the top folder.
        const std::string log = player.empty() ? "infolog.txt" : player + "/infolog.txt";
        return WaitUntil([&] { return folder.Read(log).find(line) != std::string::npos; }, 10000);
    }

    ContentFolder folder;
    // Declared before the two clients, whose initialisers need its port; it is also destroyed
    // after them.
    ScriptedServer world{WorldOptions{}};
    LineClient ann{world.Port()};
    LineClient bob{world.Port()};

private:
    wxEventLoop m_loop;
    // Makes the loop the active one before the body of the constructor runs, which already waits
    // for events.
    wxEventLoopActivator m_active{&m_loop};
};

std::string JoinedScript(const std::string& nick, const std::string& port)
{
    // The guest's script names neither map nor game, just where the host is and who is joining.
    return "[GAME]\n{\nHostIP=127.0.0.1;\nHostPort=" + port + ";\nIsHost=0;\nMyPlayerName=" + nick + ";\n}\n";
}
} // namespace

TEST_F(GameNight, AHostedBattleWithEverythingInItIsPlayed)
{
    const int port = FindFreeUdpPort();
    Battle& battle = HostForAnnAndBob(port, NAT_None);
    UserBattleStatus bot;
    bot.team = 2;
    bot.ally = 5;
    bot.ai_name = "Dozer";
    bot.ai_version = "1.0";
    bot.owner = "Cara";
    battle.AddBot("Bulldog", bot);
    battle.GetOptionsWrapper().SetSingleOption("startpostype", "2", ScopeEngine);
    battle.GetOptionsWrapper().SetSingleOption("startmetal", "500", ScopeGame);
    battle.GetOptionsWrapper().SetSingleOption("flood", "1", ScopeMap);
    battle.SetRestriction("moonowl", 3);
    battle.AddStartRect(0, 0, 0, 60, 200);
    battle.AddStartRect(1, 140, 0, 200, 200);
    // Sends the options, boxes and restrictions set above in one go.
    battle.SendHostInfo(HI_AllOptions | HI_StartRects | HI_Restrictions);
    // The bot has to be back from the server before the start, or the script would be written
    // without it.
    ASSERT_TRUE(WaitUntil([&] { return battle.UserExists("Bulldog"); }));

    ui().StartHostedBattle();
    // The host must be playing before Ann's engine tries to reach its port.
    ASSERT_TRUE(WaitForGame("", "Playing Iron Dawn 1.2 on Twin_Rivers.smf")) << folder.Read("infolog.txt");
    RunEngine("ann", JoinedScript("Ann", std::to_string(port)), "0");
    EXPECT_TRUE(WaitForGame("ann", "Playing Iron Dawn 1.2 on Twin_Rivers.smf"));
    EXPECT_TRUE(battle.GetMe().GetStatus().in_game);
    // Compares the whole line, as WaitForLine() has matched no more than its beginning.
    EXPECT_EQ(bob.WaitForLine("CLIENTSTATUS Cara"), "CLIENTSTATUS Cara 1");
    EXPECT_TRUE(WaitForGame("", "The game is over."));
    EXPECT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));

    const std::string script = folder.Read("script.txt");
    // Some of these are derived: the box from 140 on a scale of 200 starts at 0.700, the three
    // people are the players, and the bot makes four users.
    for (const char* line : {"startmetal=500;", "flood=1;", "Unit0=moonowl;", "Limit0=3;", "StartRectLeft=0.700;",
                             "NumPlayers=3;", "NumUsers=4;", "ShortName=Dozer;"})
        EXPECT_NE(script.find(line), std::string::npos) << line << script;
}

TEST_F(GameNight, AHostBehindARouterIsFoundWhereTheServerSawIt)
{
    HostForAnnAndBob(FindFreeUdpPort(), NAT_Hole_punching);
    ui().StartHostedBattle();
    ASSERT_TRUE(WaitForGame("", "Playing Iron Dawn 1.2")) << folder.Read("infolog.txt");
    const std::optional<std::string> port = ann.WaitForLine("HOSTPORT ");
    ASSERT_TRUE(port);
    // Skips the nine characters of "HOSTPORT ", so Ann uses the port that the server announced and
    // not the one that was hosted on.
    RunEngine("ann", JoinedScript("Ann", port->substr(9)), "0");
    EXPECT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));
}

TEST_F(GameNight, AJoinedBattleFindsItsHost)
{
    const std::string hash = garvik().GetMap("Salt_Flats.smf").hash.utf8_string();
    const std::string gameHash = garvik().GetMod("Paper Fleet 0.3").hash.utf8_string();
    const std::string port = std::to_string(FindFreeUdpPort());
    ann.Send("OPENBATTLE 0 0 * " + port + " 4 " + gameHash + " 0 " + hash +
             " Salt_Flats.smf\tcome in\tPaper Fleet 0.3");
    const Server& server = ui().GetServer();
    const std::optional<std::string> opened = ann.WaitForLine("OPENBATTLE ");
    ASSERT_TRUE(opened);
    // The id follows the eleven characters of "OPENBATTLE ", and stoi() stops at the blank behind
    // it.
    const int id = std::stoi(opened->substr(11));
    // Ann's connection may be ahead of the program's, so the battle is awaited here before it is
    // fetched.
    ASSERT_TRUE(WaitUntil([&] { return server.BattleExists(id); }));
    server.GetBattle(id).Join("");
    ASSERT_TRUE(WaitUntil([] { return ui().GetRoomBattleId().has_value(); }));

    const std::string host = "[GAME]\n{\nHostPort=" + port +
                             ";\nIsHost=1;\nMyPlayerName=Ann;\nMapname=Salt_Flats.smf;\nMapHash=" + hash +
                             ";\nGameType=Paper Fleet 0.3;\nNumPlayers=2;\n"
                             "[PLAYER0]{Name=Ann;Spectator=0;Team=0;}\n[PLAYER1]{Name=Cara;Spectator=1;}\n"
                             "[TEAM0]{TeamLeader=0;AllyTeam=0;}\n[ALLYTEAM0]{NumAllies=0;}\n}\n";
    // Runs in the background: system() would otherwise return only after the host's game, with
    // nobody left to join.
    RunEngine("ann", host, "2", " &");
    // Nothing here starts Cara's engine. The program does it when it hears that the host is in the
    // game.
    ann.Send("MYSTATUS 1");
    EXPECT_TRUE(WaitForGame("", "Playing Paper Fleet 0.3 on Salt_Flats.smf")) << folder.Read("infolog.txt");
    EXPECT_EQ(folder.Read("script.txt"),
              "[GAME]\n{\n\tHostIP=127.0.0.1;\n\tHostPort=" + port + ";\n\tIsHost=0;\n\tMyPlayerName=Cara;\n}\n");
    EXPECT_TRUE(WaitUntil([] { return !ui().IsOrvelRunning(); }));
}
