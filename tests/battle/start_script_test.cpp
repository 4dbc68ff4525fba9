/*
 * Compares the text that Orvel::WriteScriptTxt makes from a battle with expected text or fragments
 * of it. RoomBattle holds members whose states come from Player, Bot and Spectator, and
 * StartScriptTest puts one map and one game into a folder and loads the library from there, so
 * that hashes and side names can be looked up. One test goes further and runs the engine on
 * scripts of random battles. The last test repeats the setup with another library, for which AIs
 * are written in another way.
 */
#include "battle/orvel.h"

#include "base/checks.h"
#include "battle/ibattle.h"
#include "content/igarvik.h"
#include "support/content_folder.h"
#include "support/free_port.h"
#include "support/window_test.h"

#include <deque>
#include <random>

#include <stdlib.h>

namespace
{
/// A battle whose members the test sets as it likes.
class RoomBattle : public IBattle
{
public:
    // The founder is always Ann, so "Ann" as the argument makes this client the host and another
    // nick makes it a guest.
    explicit RoomBattle(const wxString& me) : m_me(me)
    {
        SetFounder("Ann");
        SetHostPort(8452);
        SetHostIp("10.0.0.1");
        // The hashes 238 and 517 equal the checksums of the items that StartScriptTest writes; the
        // names match as well.
        SetHostMap("Example_Map.smf", "238");
        SetHostMod("Example Game 1.2", "517");
    }

    // Looked up by nick at each call, so a test has to Add this member before it asks for a
    // script.
    User& GetMe() const override { return GetUser(m_me); }

    User& Add(const wxString& nick, const wxString& country, int rank, const UserBattleStatus& status)
    {
        User& user = status.IsBot() ? OnBotAdded(nick, status) : m_users.emplace_back(nick, country);
        user.Status().rank = rank;
        // Replaces the whole battle status before AddUser, so the member enters with his final
        // team and ally.
        user.BattleStatus() = status;
        AddUser(user);
        return user;
    }

private:
    wxString m_me;
    // A deque keeps references to its elements valid when it grows at the end. Add hands such
    // references out, and a vector would break them when it reallocates.
    std::deque<User> m_users;
};

UserBattleStatus Player(int team, int ally, const wxColour& colour = *wxRED, int side = 0, int handicap = 0)
{
    UserBattleStatus status;
    status.team = team;
    status.ally = ally;
    status.colour = colour;
    status.side = side;
    status.handicap = handicap;
    return status;
}

// The owner is given by nick, while the script names him by number: a bot of Ann, who is player 0,
// gets Host=0 and its team gets TeamLeader=0.
UserBattleStatus Bot(const wxString& owner, int team, int ally, const wxColour& colour = *wxGREEN)
{
    UserBattleStatus status = Player(team, ally, colour);
    status.owner = owner;
    status.ai_name = "KAI";
    status.ai_version = "0.2";
    return status;
}

UserBattleStatus Spectator()
{
    UserBattleStatus status;
    status.spectator = true;
    return status;
}

class StartScriptTest : public WindowTest
{
protected:
    explicit StartScriptTest(const std::string& library = "garvik.so") : folder(library)
    {
        // Both items are written before the library is loaded, so that it finds them. The game has
        // exactly two sides: side 0 is "north", side 1 is "south", and side 2 does not exist.
        folder.Write("maps/example/item.lua", "return { name = 'Example_Map.smf', checksum = 238 }");
        folder.Write("mods/example/item.lua",
                     "return { name = 'Example Game 1.2', sides = { 'north', 'south' }, checksum = 517 }");
        garvik().LoadGarvikLib(folder.GetLibrary());
    }

    ContentFolder folder;
};
} // namespace

// Players and bots share one numbering: Cai is member 2, so the sections are PLAYER0, PLAYER1,
// PLAYER3 and AI2. NumPlayers=3 counts the spectator but not the bot, NumUsers=4 counts both.
// Allies are renumbered without gaps: 0 and 2 are in use, so ally 2 becomes ALLYTEAM1 and takes
// its start box along.
TEST_F(StartScriptTest, TheHostDescribesTheWholeGame)
{
    RoomBattle battle("Ann");
    battle.Add("Ann", "DE", 3, Player(0, 0, wxColour(255, 0, 0)));
    battle.Add("Bob", "US", 1, Player(1, 2, wxColour(0, 128, 255), 1, 5));
    battle.Add("Cai", "", 0, Bot("Ann", 2, 2));
    battle.Add("Dee", "FR", 0, Spectator());
    battle.GetOptionsWrapper().SetSingleOption("startpostype", "2", ScopeEngine);
    // Boxes are measured in 200ths of the map, so 60 is written as 0.300, 140 as 0.700 and 200 as
    // 1.000.
    battle.AddStartRect(0, 0, 0, 60, 200);
    battle.AddStartRect(2, 140, 0, 200, 200);

    // Colour parts are written as fractions of 255, so Bob's 128 becomes 0.501961.
    EXPECT_EQ(Orvel::WriteScriptTxt(battle), R"([GAME]
{
	HostIP=localhost;
	HostPort=8452;
	IsHost=1;
	MyPlayerName=Ann;

	ModHash=517;
	MapHash=238;
	Mapname=Example_Map.smf;
	GameType=Example Game 1.2;
	startpostype=2;
	[mapoptions]
	{
	}
	[modoptions]
	{
	}
	NumRestrictions=0;
	[RESTRICT]
	{
	}

	NumPlayers=3;
	NumUsers=4;

	[PLAYER0]
	{
		Name=Ann;
		CountryCode=de;
		Spectator=0;
		Rank=3;
		Team=0;
	}
	[PLAYER1]
	{
		Name=Bob;
		CountryCode=us;
		Spectator=0;
		Rank=1;
		Team=1;
	}
	[PLAYER3]
	{
		Name=Dee;
		CountryCode=fr;
		Spectator=1;
		Rank=0;
		Team=0;
	}
	[AI2]
	{
		Name=Cai;
		ShortName=KAI;
		Version=0.2;
		Team=2;
		Host=0;
	}

	[TEAM0]
	{
		TeamLeader=0;
		AllyTeam=0;
		RGBColor=1 0 0;
		Side=north;
		Handicap=0;
	}
	[TEAM1]
	{
		TeamLeader=1;
		AllyTeam=1;
		RGBColor=0 0.501961 1;
		Side=south;
		Handicap=5;
	}
	[TEAM2]
	{
		TeamLeader=0;
		AllyTeam=1;
		RGBColor=0 1 0;
		Side=north;
		Handicap=0;
	}

	[ALLYTEAM0]
	{
		NumAllies=0;
		StartRectLeft=0.000;
		StartRectTop=0.000;
		StartRectRight=0.300;
		StartRectBottom=1.000;
	}
	[ALLYTEAM1]
	{
		NumAllies=0;
		StartRectLeft=0.700;
		StartRectTop=0.000;
		StartRectRight=1.000;
		StartRectBottom=1.000;
	}
}
)");
}

// A guest's script ends after his name: no hashes, options or members. The whole text is compared,
// so an additional line would fail the test.
TEST_F(StartScriptTest, TheOthersOnlyFindTheHost)
{
    RoomBattle battle("Bob");
    battle.Add("Ann", "", 0, Player(0, 0));
    battle.Add("Bob", "", 0, Player(1, 1));
    EXPECT_EQ(Orvel::WriteScriptTxt(battle),
              "[GAME]\n{\n\tHostIP=10.0.0.1;\n\tHostPort=8452;\n\tIsHost=0;\n\tMyPlayerName=Bob;\n}\n");

    // With hole punching the port this client sends from gets a line of its own, between the
    // host's port and IsHost.
    battle.SetNatType(NAT_Hole_punching);
    battle.SetMyInternalUdpSourcePort(16001);
    EXPECT_EQ(Orvel::WriteScriptTxt(battle),
              "[GAME]\n{\n\tHostIP=10.0.0.1;\n\tHostPort=8452;\n\tSourcePort=16001;\n\tIsHost=0;\n"
              "\tMyPlayerName=Bob;\n}\n");

    // A relay host gets the host's script from this client, in its own name.
    battle.SetIsProxy(true);
    // The port is now 16001, set above as the source port, instead of the battle's 8452, and the
    // name is that of the founder although GetMe is Bob.
    EXPECT_TRUE(
        Orvel::WriteScriptTxt(battle).StartsWith("[GAME]\n{\n\tHostIP=localhost;\n\tHostPort=16001;\n\tIsHost=1;\n"
                                                 "\tMyPlayerName=Ann;\n\n\tModHash=517;"));
    battle.SetScriptGenerating(true);
    EXPECT_TRUE(Orvel::WriteScriptTxt(battle).Contains("IsHost=0;"));
}

TEST_F(StartScriptTest, HandlesAwkwardBattles)
{
    RoomBattle battle("Ann");
    // Teams 4, 1 and 4 in this order: the two members of team 4 are not neighbours, so its section
    // appears twice. Allies 3 and 7 become 0 and 1.
    battle.Add("Ann", "", 0, Player(4, 3));
    battle.Add("Bob", "", 0, Player(1, 7, *wxRED, 2));
    battle.Add("Cai", "", 0, Player(4, 7));
    battle.GetOptionsWrapper().SetSingleOption("startpostype", "3", ScopeEngine);
    battle.SetRestriction("tank", 0);
    // Replace below also removes both [TEAM4] headings from this copy. The checks after it do not
    // need them.
    wxString script = Orvel::WriteScriptTxt(battle);
    EXPECT_EQ(script.Replace("[TEAM4]", ""), 2u) << "only neighbours share a section";
    // 4294967295 is -1 as an unsigned 32-bit number; no member here was given a start position.
    EXPECT_TRUE(script.Contains("StartPosX=4294967295;\n\t\tStartPosZ=4294967295;\n\t\tAllyTeam=1;\n"));
    // Bob asks for side 2 of a game with sides 0 and 1, so the Side line between colour and
    // handicap is left out.
    EXPECT_TRUE(script.Contains("RGBColor=1 0 0;\n\t\tHandicap=0;")) << "there is no third side";
    EXPECT_TRUE(script.Contains("NumRestrictions=1;\n\t[RESTRICT]\n\t{\n\t\tUnit0=tank;\n\t\tLimit0=0;\n\t}"));
    EXPECT_TRUE(script.Contains("[ALLYTEAM0]") && script.Contains("[ALLYTEAM1]") && !script.Contains("[ALLYTEAM2]"));

    // The local map takes the place of the host's map, in hash as well as in name.
    battle.SetLocalMap({.name = "Newer.smf", .hash = "99", .info = {}});
    EXPECT_TRUE(Orvel::WriteScriptTxt(battle).Contains("\tMapHash=99;\n\tMapname=Newer.smf;\n"));

    battle.Add("Evil;\n[x]", "", 0, Spectator());
    battle.Add("Bot", "", 0, Bot("Zoe", 9, 3));
    // Zoe is not a member, so there is no number to write for the bot's owner. Giving the bot to
    // Cai makes the script possible again.
    EXPECT_THROW(Orvel::WriteScriptTxt(battle), assert_exception) << "its owner has left";
    battle.GetUser("Bot").BattleStatus().owner = "Cai";
    EXPECT_TRUE(Orvel::WriteScriptTxt(battle).Contains("\t\tName=Evil [x];\n"));

    // Without players there are no team and no ally sections, only the blank lines around them.
    RoomBattle audience("Ann");
    audience.Add("Ann", "", 0, Spectator());
    script = Orvel::WriteScriptTxt(audience);
    EXPECT_TRUE(script.Contains("Rank=0;\n\t}\n\n\n}\n")) << script;
}

TEST_F(StartScriptTest, TheEngineAcceptsWhateverABattleCanBe)
{
    folder.AddEngine();
    // The fixed seed makes a failing round come back on the next run.
    std::mt19937 random(20);
    const auto up_to = [&](int most) { return std::uniform_int_distribution(0, most)(random); };
    for (int round = 0; round < 20; ++round)
    {
        RoomBattle battle("Ann");
        battle.SetHostPort(FindFreeUdpPort());
        // up_to(3) is 0 in one of four cases, and then Ann only watches.
        battle.Add("Ann", "DE", 7, up_to(3) ? Player(up_to(15), up_to(15)) : Spectator());
        for (int i = up_to(30); i > 0; --i)
        {
            // The counter at the end keeps nicks apart even when the letter repeats, as in "K7"
            // and "K6".
            const wxString nick = wxString::Format("%c%d", 'A' + up_to(25), i);
            const int kind = up_to(2);
            battle.Add(nick, "", up_to(7),
                       kind == 0   ? Spectator()
                       : kind == 1 ? Bot("Ann", up_to(15), up_to(15))
                                   : Player(up_to(15), up_to(15)));
        }
        battle.GetOptionsWrapper().SetSingleOption("startpostype", wxString() << up_to(3), ScopeEngine);
        // Runs down to 0, so there is at least one box. Left and top lie in 0 to 100, right and
        // bottom in 100 to 200, so a box is never turned inside out.
        for (int ally = up_to(15); ally >= 0; --ally)
            battle.AddStartRect(ally, up_to(100), up_to(100), 100 + up_to(100), 100 + up_to(100));

        const std::string script(Orvel::WriteScriptTxt(battle).utf8_str());
        folder.Write("script.txt", script);
        const std::string command = "cd " + std::string(folder.GetPath().utf8_str()) +
                                    " && ORVEL_SECONDS=0 ./orvel.exe script.txt >output.txt 2>&1";
        // The result is 0 only if both cd and the engine succeed. Otherwise the engine's output
        // and the script are printed, and the first bad round ends the test.
        ASSERT_EQ(system(command.c_str()), 0) << folder.Read("output.txt") << script;
    }
}

class OldLibraryScriptTest : public StartScriptTest
{
protected:
    OldLibraryScriptTest() : StartScriptTest("garvik_old.so") {}
};

// With this library an AI is an AIDLL line in its team's section and has no [AI…] section. A path
// is reduced to its file name and put under AI/Bot-libs, so "/elsewhere/x.so" becomes
// "AI/Bot-libs/x.so". Plain names, paths that already point there and LuaAI names stay as they
// are, even with a slash in them.
TEST_F(OldLibraryScriptTest, NamesAIsInTheirTeams)
{
    RoomBattle battle("Ann");
    battle.Add("Ann", "", 0, Player(0, 0));
    int team = 1;
    for (const char* ai : {"KAI", "ai/Bot-libs/KAI.so", "/elsewhere/x.so", "maps\\x.sdz", "LuaAI:a/b"})
    {
        UserBattleStatus bot = Bot("Ann", team, 1);
        bot.ai_name = ai;
        // The number is raised after its use, so Bot1 is in team 1 and Bot5 in team 5.
        battle.Add(wxString("Bot") << team++, "", 0, bot);
    }
    const wxString script = Orvel::WriteScriptTxt(battle);
    EXPECT_FALSE(script.Contains("[AI1]"));
    EXPECT_TRUE(script.Contains("[TEAM1]\n\t{\n\t\tAIDLL=KAI;\n\t\tTeamLeader=0;\n"));
    for (const char* library : {"ai/Bot-libs/KAI.so", "AI/Bot-libs/x.so", "AI/Bot-libs/x.sdz", "LuaAI:a/b"})
        EXPECT_TRUE(script.Contains(wxString("\tAIDLL=") + library + ";")) << library << script;
}
