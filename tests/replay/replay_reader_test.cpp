#include "replay/replay_list.h"

#include "content/igarvik.h"
#include "support/content_folder.h"
#include "support/replay_file.h"
#include "support/window_test.h"

#include <sys/stat.h>

namespace
{
class ReplayReaderTest : public WindowTest
{
protected:
    ReplayReaderTest()
    {
        wxSetEnv("TZ", "EET-2");
        tzset();
        folder.AddSamples();
        garvik().LoadGarvikLib(folder.GetLibrary());
    }

    std::optional<Replay> Read(const std::string& bytes, const std::string& name = "game.sdf")
    {
        folder.Write(name, bytes);
        Replay replay;
        return ReplayList::ReadReplay(folder.GetPath() + "/" + name, replay) ? std::optional(replay) : std::nullopt;
    }

    OfflineBattle ReadGame(const std::string& entries)
    {
        return Read(ReplayFile{"[GAME]{" + entries + "}"}.Bytes()).value().battle;
    }

    ContentFolder folder;
};

TEST_F(ReplayReaderTest, ReadsNameAndHeader)
{
    const ReplayFile file{.script = ScriptOfGame("Other.smf", "Iron Dawn 1.2", 2),
                          .start_time = (7ull << 32) + 1'242'594'249,
                          .duration = 3725,
                          .game_bytes = 5000};
    const Replay replay = Read(file.Bytes(), "2001-01-01_01-01-01_Alpha_Pass_3.1.4.sdf").value();
    EXPECT_EQ(replay.map_name, "Alpha_Pass");
    EXPECT_EQ(replay.orvel_version, "3.1.4");
    EXPECT_EQ(replay.date, "2009-05-17 23:04:09");
    EXPECT_EQ(replay.duration, 3725);
    EXPECT_EQ(replay.size, std::ssize(file.Bytes()));
    EXPECT_EQ(replay.mod_name, "Iron Dawn 1.2");
    EXPECT_EQ(replay.battle.GetHostMapName(), "Other.smf");
    EXPECT_TRUE(replay.battle.ModExists());
    EXPECT_FALSE(replay.battle.MapExists());

    const Replay nameless = Read(file.Bytes(), "game.sdf").value();
    EXPECT_EQ(nameless.map_name + nameless.orvel_version, "");
}

TEST_F(ReplayReaderTest, BuildsTheBattleFromTheScript)
{
    OfflineBattle battle = ReadGame(R"(gametype=Iron Dawn 1.2; NumPlayers=2; NumUsers=7;
        [player0] { Name=Jürgen; CountryCode=de; Team=1; Rank=3; }
        [PLAYER1] { Name=bob; Team=1; }
        [PLAYER2] { Name=hidden; } [AI2] { Name=bot; ShortName=Dozer; Version=0.9; Host=1; Team=4; }
        [PLAYER4] { Name=eye; Spectator=2; Team=9; }
        [AI6] { Name=orphan; ShortName=Dozer; Host=3; Team=9; }
        [PLAYER7] { Name=beyond; } [PLAYER05] { Name=misspelt; }
        [TEAM1] { TeamLeader=1; AllyTeam=2; StartPosX=10; StartPosY=20; RGBColor=1 0.5 0; Side=MOON; Handicap=15; }
        [TEAM4] { Side=Pluto; }
        [ALLYTEAM2] { NumAllies=1; StartRectLeft=1; StartRectTop=2; StartRectRight=3; StartRectBottom=4; })");
    wxString nicks;
    for (unsigned place = 0; place < battle.GetNumUsers(); ++place)
        nicks << battle.GetUserAt(place).GetNick() << " ";
    ASSERT_EQ(nicks, L"Jürgen bob bot eye orphan ");
    EXPECT_EQ(battle.GetMaxPlayers(), 7);
    EXPECT_EQ(battle.GetSpectators(), 1);
    EXPECT_EQ(battle.GetUser(L"Jürgen").GetCountry(), "DE");
    EXPECT_EQ(battle.GetUser(L"Jürgen").GetRank(), 3);
    EXPECT_EQ(battle.GetUser("bob").GetRank(), -1);

    const UserBattleStatus& bob = battle.GetUser("bob").GetBattleStatus();
    EXPECT_EQ(std::tuple(bob.team, bob.ally, bob.pos.x, bob.pos.y, bob.handicap), std::tuple(1, 2, 10, 20, 15));
    EXPECT_EQ(bob.colour, wxColour(255, 128, 0));
    const UserBattleStatus& bot = battle.GetUser("bot").GetBattleStatus();
    EXPECT_EQ(bot.ai_name + " " + bot.ai_version + " " + bot.owner, "Dozer 0.9 bob");
    EXPECT_EQ(bot.pos.x, -1);
    EXPECT_EQ(battle.GetUser("orphan").GetBattleStatus().owner, "");
    const BattleStartRect box = battle.GetStartRect(2);
    EXPECT_EQ(std::tuple(box.left, box.top, box.right, box.bottom), std::tuple(1, 2, 3, 4));
    EXPECT_FALSE(battle.GetStartRect(0).exists);

    ReplayList::MatchWithContent(battle);
    EXPECT_EQ(bob.side, 1);
    EXPECT_EQ(bot.side, 0);
    EXPECT_EQ(battle.GetTeamInfos().at(4).side, -1);
}

TEST_F(ReplayReaderTest, FindsBotsThatOnlyTheirTeamsTellOf)
{
    OfflineBattle battle = ReadGame(R"(NumPlayers=2; [PLAYER0] { Name=bob; team=0; } [PLAYER1] { Name=Bot1; team=0; }
        [AI2] { Name=Rex; ShortName=Dozer; Team=3; }
        [TEAM0] { TeamLeader=0; AllyTeam=0; }
        [TEAM1] { TeamLeader=0; AllyTeam=1; RGBColor=0 0 1; Handicap=5; AIDLL=AI/Bot-libs/Dozer|0.9; }
        [TEAM2] { TeamLeader=7; AllyTeam=1; AIDLL=LuaAI:Sleeper; }
        [TEAM3] { TeamLeader=0; AllyTeam=1; AIDLL=Dozer; })");
    EXPECT_EQ(battle.GetNumUsers(), 5u);
    const UserBattleStatus& dozer = battle.GetUser("Bot1_").GetBattleStatus();
    EXPECT_EQ(dozer.ai_name + " " + dozer.ai_version + " " + dozer.owner, "Dozer 0.9 bob");
    EXPECT_EQ(std::tuple(dozer.team, dozer.ally, dozer.handicap), std::tuple(1, 1, 5));
    EXPECT_EQ(dozer.colour, *wxBLUE);
    const UserBattleStatus& sleeper = battle.GetUser("Bot2").GetBattleStatus();
    EXPECT_EQ(sleeper.ai_name + "," + sleeper.owner, "LuaAI:Sleeper,");
}

TEST_F(ReplayReaderTest, BelievesNoNumberOfTheFile)
{
    using namespace std::string_literals;
    const std::string script = ScriptOfGame("Delta.smf", "Game", 2);
    std::string nested;
    for (int depth = 0; depth < 100'000; ++depth)
        nested += "[GAME]{";
    constexpr int unreadable = -1;
    const std::tuple<const char*, std::string, int> cases[] = {
        {"empty", "", unreadable},
        {"cut in the header", ReplayFile{script}.Bytes().substr(0, 66), unreadable},
        {"cut behind the header", ReplayFile{script}.Bytes().substr(0, 120), unreadable},
        {"cut in the script", ReplayFile{script}.Bytes().substr(0, 120 + script.find("[PLAYER1]")), 1},
        {"header below 0", ReplayFile{.script = script, .header_size = -1}.Bytes(), unreadable},
        {"header beyond the end", ReplayFile{.script = script, .header_size = INT32_MAX}.Bytes(), unreadable},
        {"no script", ReplayFile{.script = script, .script_size = 0}.Bytes(), unreadable},
        {"4 GB of script", ReplayFile{.script = script, .script_size = UINT32_MAX}.Bytes(), 2},
        {"NUL first", ReplayFile{"\0"s + script}.Bytes(), unreadable},
        {"NUL between", ReplayFile{"[GAME]{NumUsers=2;[PLAYER0]{Name=a;}\0[PLAYER1]{Name=\xff;}}"s}.Bytes(), 1},
        {"no UTF-8", ReplayFile{script + "\xfc"}.Bytes(), unreadable},
        {"no TDF", ReplayFile{"hello"}.Bytes(), 0},
        {"GAME is no section", ReplayFile{"GAME=1;"}.Bytes(), 0},
        {"nested without end", ReplayFile{nested}.Bytes(), 0},
        {"two billion users", ReplayFile{"[GAME]{NumUsers=2147483647;[AI2147483646]{Name=a;}}"}.Bytes(), 1},
        {"a crowd", ReplayFile{ScriptOfGame("Delta.smf", "Game", 2000)}.Bytes(), 512},
    };
    for (const auto& [name, bytes, users] : cases)
    {
        const std::optional<Replay> replay = Read(bytes);
        EXPECT_EQ(replay ? static_cast<int>(replay->battle.GetNumUsers()) : unreadable, users) << name;
    }
    EXPECT_EQ(ReadGame("MapName=" + std::string(100'000, '\n') + ";").GetHostMapName(), wxString(' ', 256));

    const wxString pipe = folder.GetPath() + "/pipe.sdf";
    ASSERT_EQ(mkfifo(pipe.utf8_str(), 0600), 0);
    Replay replay;
    EXPECT_FALSE(ReplayList::ReadReplay(pipe, replay));
}
} // namespace
