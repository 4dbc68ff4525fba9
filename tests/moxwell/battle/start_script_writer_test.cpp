/*
 * Checks the start scripts for the game engine as text, together with small helpers for engine
 * names, bot names, map titles and option numbers. The fixture fills a battle and a GameSetup by
 * hand; the tests turn both into a script and compare it whole or look up single keys. Replay
 * scripts take the same battle but start from a recorded script. Members join the battle in a
 * fixed order, and the numbers in the expected texts rest on that order.
 */
#include "moxwell/battle/start_script_writer.h"

#include "moxwell/battle/bot_names.h"
#include "moxwell/battle/map_images.h"
#include "moxwell/battle/option_numbers.h"

#include <gtest/gtest.h>

namespace
{
constexpr int white = 0xFFFFFF;

void Seat(BattleMember& member, int team, int ally, int color, int side = 0)
{
    member.SetTeamNo(team);
    member.SetAllyNo(ally);
    member.SetSide(side);
    member.TeamColor = color;
}

/// Ann hosts and shares id 5 with Dan, Cid watches, and Bob has id 2, which he shares with Cid's bot.
class StartScriptWriterTest : public testing::Test
{
protected:
    StartScriptWriterTest()
    {
        battle.Map = "Twin_Rivers.smf";
        battle.ModName = "Iron Dawn 1.2";
        battle.IP = "10.0.0.7";
        battle.Port = 8452;
        // Ids are numbered anew in the order of their first use: 5, 2 and 15 become TEAM0, TEAM1
        // and TEAM2, and the allies 7 and 3 become ALLYTEAM0 and ALLYTEAM1. Cid watches, so the 9s
        // count for nothing. The low byte of a color is red: 0x000080 gives 128 / 255 = 0.50196.
        Seat(AddUser("ann", PlayerMode), 5, 7, 0x000080, 1);
        Seat(AddUser("cid", SpectatorMode), 9, 9, white);
        Seat(AddUser("bob", PlayerMode), 2, 3, white);
        Seat(AddUser("dan", PlayerMode), 5, 7, 0);
        battle.Clients[0]->SetHandicap(25);
        battle.Clients[0]->SetRank(3);
        // In TEAM1 the bot wins over bob: the color is its blue instead of his white, and the
        // leader is player 1, its owner cid, instead of player 2.
        Seat(AddBot("cid", "drowse.so"), 2, 3, 0xFF0000);
        // Side 12 lies beyond the two sides and comes out as the last one, Moon.
        Seat(AddBot("bob", "LuaAI:x"), 15, 7, white, 12);

        setup.map_hash = "00C0FFEE";
        setup.mod_hash = -17;
        setup.sides = {"Sun", "Moon"};
        setup.resources = {{"GAME/modoptions/StartMetal", "1500"}, {"GAME/modoptions/MaxUnits", "500"}};
        setup.start_position = 2;
        setup.game_end = 1;
        setup.start_rects[0] = TRect{1, 1, 2, 2};
        // Start boxes go by the ally number from before the renumbering: box 3 belongs to bob's
        // ally 3 and is written in ALLYTEAM1, in hundredths, so that 7 becomes 0.07. No member has
        // ally 0, so box 0 must not appear.
        setup.start_rects[3] = TRect{0, 7, 30, 100};
        setup.disabled_units = {"moonowl", "sunfac"};
        setup.options = {{"GAME/MODOPTIONS/fog", "1"}, {"GAME/MAPOPTIONS/current", "0.5"}};
        // A tag can add a key, as startposx in TEAM0, or replace one that the writer sets itself:
        // cid's rank 0 turns into 6.
        setup.other_tags = {{"game/team0/startposx", "512"}, {"game/player1/rank", "6"}};
    }

    TClient& AddUser(const wxString& name, PlayMode mode)
    {
        TClient& user = *battle.Clients.emplace_back(std::make_shared<TClient>(name, 0, "de", 0));
        user.SetMode(mode);
        return user;
    }

    TBot& AddBot(const wxString& owner, const wxString& ai)
    {
        return *battle.Bots.emplace_back(std::make_shared<TBot>("Bot", owner, ai));
    }

    // The expected texts have plain line ends and four spaces for a level, while the writer uses
    // CRLF and tabs.
    static std::string WithCarriageReturns(wxString text)
    {
        text.Replace("\n", "\r\n");
        text.Replace("    ", "\t");
        return text.utf8_string();
    }

    std::string Script(const OwnSeat& seat) const
    {
        return MakeNormalScript(battle, seat, setup).GetScript().utf8_string();
    }

    TBattle battle;
    GameSetup setup;
};

// The entries for the connection differ from case to case and belong between this part and the
// next.
constexpr const char* content_part = R"([GAME]
{
    Mapname=Twin_Rivers.smf;
    Maphash=00C0FFEE;
    [modoptions]
    {
        StartMetal=1500;
        MaxUnits=500;
        GameMode=1;
        fog=1;
    }
    StartPosType=2;
    GameType=Iron Dawn 1.2;
    ModHash=-17;
)";

// Dan leaves no trace in TEAM0: ann came first, so her color, side and handicap stand there.
constexpr const char* members_part = R"(    NumPlayers=4;
    NumTeams=3;
    NumAllyTeams=2;
    [PLAYER0]
    {
        Name=ann;
        countryCode=de;
        Rank=3;
        Spectator=0;
        team=0;
    }
    [PLAYER1]
    {
        Name=cid;
        countryCode=de;
        Rank=6;
        Spectator=1;
    }
    [PLAYER2]
    {
        Name=bob;
        countryCode=de;
        Rank=0;
        Spectator=0;
        team=1;
    }
    [PLAYER3]
    {
        Name=dan;
        countryCode=de;
        Rank=0;
        Spectator=0;
        team=0;
    }
    [TEAM0]
    {
        TeamLeader=0;
        AllyTeam=0;
        RGBColor=0.50196 0.00000 0.00000;
        Side=Moon;
        Handicap=25;
        startposx=512;
    }
    [TEAM1]
    {
        TeamLeader=1;
        AllyTeam=1;
        RGBColor=0.00000 0.00000 1.00000;
        Side=Sun;
        Handicap=0;
        AIDLL=AI/Bot-libs/drowse.so;
    }
    [TEAM2]
    {
        TeamLeader=2;
        AllyTeam=0;
        RGBColor=1.00000 1.00000 1.00000;
        Side=Moon;
        Handicap=0;
        AIDLL=LuaAI:x;
    }
    [ALLYTEAM0]
    {
        NumAllies=0;
    }
    [ALLYTEAM1]
    {
        NumAllies=0;
        StartRectLeft=0;
        StartRectTop=0.07;
        StartRectRight=0.3;
        StartRectBottom=1;
    }
    NumRestrictions=2;
    [RESTRICT]
    {
        Unit0=moonowl;
        Limit0=0;
        Unit1=sunfac;
        Limit1=0;
    }
    [MAPOPTIONS]
    {
        current=0.5;
    }
}
)";

TEST_F(StartScriptWriterTest, IsExactForHostAndGuestWithEachTechnique)
{
    const OwnSeat ann{"ann", true, 40001};
    const OwnSeat bob{"bob", false, 40002};
    const wxString as_ann = "MyPlayerNum=0;MyPlayerName=ann;IsHost=-1;";
    const wxString as_bob = "MyPlayerNum=2;MyPlayerName=bob;IsHost=0;";
    // A host reaches itself at localhost and uses its own port just for hole punching. A guest
    // dials the battle's port, and with a technique it also fixes its source port: its own 40002,
    // or 8301 for the third client, as the second one gets 8300 in the replay test.
    const std::tuple<OwnSeat, NatTechnique, wxString> cases[] = {
        {ann, NoNatTraversal, "HostIP=localhost;HostPort=8452;" + as_ann},
        {ann, HolePunching, "HostIP=localhost;HostPort=40001;" + as_ann},
        {ann, FixedSourcePorts, "HostIP=localhost;HostPort=8452;" + as_ann},
        {bob, NoNatTraversal, "HostIP=10.0.0.7;HostPort=8452;" + as_bob},
        {bob, HolePunching, "HostIP=10.0.0.7;HostPort=8452;SourcePort=40002;" + as_bob},
        {bob, FixedSourcePorts, "HostIP=10.0.0.7;HostPort=8452;SourcePort=8301;" + as_bob},
    };
    for (const auto& [seat, technique, entries] : cases)
    {
        wxString connection;
        // The final semicolon is cut off first, so that wxSplit yields one item for each entry;
        // the loop then gives every item its semicolon back.
        for (const wxString& entry : wxSplit(entries.BeforeLast(';'), ';'))
            connection += "    " + entry + ";\n";
        battle.NATType = technique;
        EXPECT_EQ(Script(seat), WithCarriageReturns(content_part + connection + members_part));
    }
}

TEST_F(StartScriptWriterTest, OthersAddNoEntryAndNameNoPath)
{
    // Slashes turn into underscores and the semicolon goes, so the name neither leads out of the
    // bots' folder nor begins an entry of its own.
    battle.Bots[0]->AIDll = "../../evil.so;IsHost=-1";
    // With nothing behind the colon this is no Lua AI, and it gets the folder in front like a file
    // name.
    battle.Bots[1]->AIDll = "LuaAI:";
    setup.options = {{"GAME/MODOPTIONS/motto", "a;}\nHostIP=x"}};
    // The tags with "evil" must vanish, also where a semicolon or a blank disguises the key. Names
    // are compared whole, so hostipx stays.
    setup.other_tags = {{"game/hostip", "evil"},       {"game/host;ip", "evil"},      {"game/hostport/x", "evil"},
                        {"game/sourceport", "evil"},   {"game/myplayername", "evil"}, {"game/hostipx", "kept"},
                        {"game/demofile", "evil"},     {"game/progresspath", "evil"}, {"game/team1/aidll", "evil"},
                        {"game/team0/AI;DLL ", "evil"}};

    const TScript script(wxString::FromUTF8(Script({"bob", false})));
    EXPECT_FALSE(script.isCorrupted());
    EXPECT_EQ(script.ReadKeyValue("GAME/TEAM1/AIDLL"), "AI/Bot-libs/.._.._evil.soIsHost=-1");
    EXPECT_EQ(script.ReadKeyValue("GAME/TEAM2/AIDLL"), "AI/Bot-libs/LuaAI:");
    // StartMetal, MaxUnits, GameMode and motto make four. A fifth key would mean that the line
    // break in the motto had opened a new entry.
    EXPECT_EQ(script.GetSubKeys("GAME/MODOPTIONS").size(), 4u);
    EXPECT_EQ(script.ReadKeyValue("GAME/HOSTPORT"), "8452");
    EXPECT_EQ(script.ReadKeyValue("GAME/HOSTIPX"), "kept");
    EXPECT_FALSE(script.OriginalText().Contains("=evil;")) << script.OriginalText();

    // The leader of a bot's team is its owner's player number, so a bot whose owner has left makes
    // the script impossible.
    battle.Bots[0]->OwnerName = "gone";
    EXPECT_THROW(Script({"bob", false}), BotOwnerMissing);
}

TEST_F(StartScriptWriterTest, AReplayGetsTheWatchersBehindItsPlayers)
{
    // Ann and cid remain and become spectators behind the one recorded player: 1 + 2 = 3 players,
    // and cid, at place 1 among the clients, gets the number 1 + 1 = 2.
    battle.Clients.resize(2);
    battle.NATType = FixedSourcePorts;
    // As Quennet writes it: without "MyPlayerNum".
    const wxString recorded = "[GAME]\n{\nHostIP=;\nHostPort=1;\nSourcePort=2;\nIsHost=1;\nNumPlayers=1;\n"
                              "[PLAYER0]\n{\nname=eve;\n}\n}\n";
    // Recorded entries such as HostIP and NumPlayers are overwritten where they stand, and new
    // ones follow behind. The recorded SourcePort is taken out, and another is written at the end
    // for this guest.
    EXPECT_EQ(MakeReplayScript(battle, {"cid", false}, recorded, 1, "a.sdf").GetScript().utf8_string(),
              WithCarriageReturns(R"([GAME]
{
    HostIP=10.0.0.7;
    HostPort=8452;
    IsHost=0;
    NumPlayers=3;
    [PLAYER0]
    {
        name=eve_Replay;
        IsFromDemo=1;
    }
    MyPlayerNum=2;
    Demofile=multiplayer replay;
    MyPlayerName=cid;
    SourcePort=8300;
    [PLAYER1]
    {
        NAME=ann;
        Spectator=1;
    }
    [PLAYER2]
    {
        NAME=cid;
        Spectator=1;
    }
}
)"));
    // The host's script names the recording itself, where a guest's has a fixed text. The recorded
    // SourcePort must be gone here too, although nothing replaces it.
    const TScript hosted = MakeReplayScript(battle, {"ann", true}, recorded, 1, "a.sdf");
    EXPECT_EQ(hosted.ReadKeyValue("GAME/Demofile") + " " + hosted.ReadKeyValue("GAME/HostIP"), "a.sdf localhost");
    EXPECT_FALSE(hosted.HasKey("GAME/SourcePort"));
    // The recording counts one player but has no PLAYER0 section, and it is refused with an
    // exception instead of being completed.
    EXPECT_THROW(MakeReplayScript(battle, {"ann", true}, "[GAME]\n{\nNumPlayers=1;\n}", 1, ""), CorruptedScript);

    // Braces inside a key vanish, so Is{Host would become a second IsHost and AI{DLL a bot
    // library; the rules have to apply to the names as they come out. Of the path /elsewhere/x.so
    // just the file name is kept and put into the bots' folder.
    const TScript with_bots = MakeReplayScript(
        battle, {"cid", false},
        recorded + "[GAME]\n{\nIs{Host=1;\nReturnPath=lobby;\n[TEAM0]\n{\nAIDLL=AI/Bot-libs/Dozer;\n}\n[TEAM1]\n{\n"
                   "AI{DLL =/elsewhere/x.so;\n}\n[TEAM2]\n{\nAIDLL=LuaAI:x;\n}\n}\n",
        1, "");
    const wxString text = with_bots.GetScript();
    for (const char* entry : {"IsHost=0;", "AIDLL=AI/Bot-libs/Dozer;", "AIDLL =AI/Bot-libs/x.so;", "AIDLL=LuaAI:x;"})
        EXPECT_TRUE(text.Contains(entry)) << entry << text;
    EXPECT_FALSE(text.Contains("IsHost=1") || text.Contains("ReturnPath")) << text;

    // The section ALLYTEAM3 is empty in the recording and must come out with a NumAllies.
    const wxString with_team = recorded + "[GAME]\n{\n[TEAM0]\n{\nAllyTeam=3;\n}\n[ALLYTEAM3]\n{\n}\n}\n";
    EXPECT_TRUE(MakeReplayScript(battle, {"ann", true}, with_team, 1, "a.sdf").HasKey("GAME/ALLYTEAM3/NumAllies"));
}

TEST(RoomNamesTest, EnginesBotsAndMissingMaps)
{
    // The version counts only with its closing semicolon and if it could not lead to another
    // folder; otherwise the plain name is used.
    const std::pair<const char*, const char*> engines[] = {{"a=1;GameVersion=0.76b1;b=2;", "orvel0.76b1.exe"},
                                                           {"GameVersion=0.76b1", "orvel.exe"},
                                                           {"GameVersion=;", "orvel.exe"},
                                                           {"Mapname=x;", "orvel.exe"},
                                                           {"GameVersion=/bin/x;", "orvel.exe"},
                                                           {"GameVersion=..;", "orvel.exe"}};
    for (const auto& [script, name] : engines)
        EXPECT_EQ(EngineNameForRecording(script), name) << script;

    std::vector<BotPtr> bots;
    for (const char* name : {"Bot", "Bot2", "Bot9", "X0", "Y007"})
        bots.push_back(std::make_shared<TBot>(name, "ann", "ai"));
    // A free name is returned as typed, and upper and lower case differ. A taken one gets the next
    // free number: Bot passes over Bot2 to Bot3. Zeros act as part of the name, so Y007 goes from
    // 7 to 8, while X0 has no number and gets a 2 like Bot.
    const std::pair<const char*, const char*> names[] = {{"Bot", "Bot3"}, {"Bot9", "Bot10"}, {"bot", "bot"},
                                                         {"X0", "X02"},   {"Y007", "Y008"},  {"Bot7", "Bot7"}};
    for (const auto& [typed, free_name] : names)
        EXPECT_EQ(FindFreeBotName(typed, bots), free_name);

    EXPECT_EQ(MissingMapTitle("Map.v2.smf") + " " + MissingMapTitle("Map.") + " " + MissingMapTitle("Map"),
              "Map.v2 Map. Map");
}

TEST(RoomNumbersTest, StepsAndMetalShares)
{
    // Halves go to the even step: 0.375 / 0.25 = 1.5 gives 2 steps, but 0.125 / 0.25 = 0.5 gives
    // none. The -0.1 must not become "-0", nor 3 * 0.1 show its binary rest, and a step of 0
    // leaves the value alone.
    const std::tuple<double, double, const char*> steps[] = {{0.4, 0.25, "0.5"}, {0.375, 0.25, "0.5"},
                                                             {0.125, 0.25, "0"}, {-0.1, 0.25, "0"},
                                                             {0.3, 0.1, "0.3"},  {0.4, 0, "0.4"}};
    for (const auto& [value, step, text] : steps)
        EXPECT_EQ(DecimalText(SnapToStep(value, step)), text);
    for (const char* no_number : {"", "12a", "nan", "1e99"})
        EXPECT_THROW(ReadRounded(no_number), std::invalid_argument) << no_number;

    // The corners are the wrong way round and one lies far outside the map. The share is still
    // that of the first of the 2 x 2 cells: 1 of 1 + 2 + 0 + 0, thus 33.3%. Index 1 is shown as 2,
    // and a map without metal has no share to divide.
    StartRects[1] = TRect{50, 50, 0, -900};
    EXPECT_EQ(StartRectLabel(1, {2, 2, {1, 2, 0, 0}}), "2/M=33.3%");
    EXPECT_EQ(StartRectLabel(1, {2, 2, {0, 0, 0, 0}}), "2/M=none");
    EXPECT_EQ(StartRectLabel(1, {}), "2/M=none");
}
} // namespace
