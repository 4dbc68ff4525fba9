/*
 * Runs the engine as a program of its own in a folder with sample content, and judges it by its
 * exit code, its output, its log and the replays it leaves. The scripts below are valid as they
 * stand; tests write them to the folder, mostly with one piece replaced, and then call Run. Exit
 * code 0 stands for a game that was played, 1 for a script or replay that is refused and 2 for a
 * wrong argument. Environment variables set how long a game lasts and how it ends.
 */
#include "support/content_folder.h"
#include "support/free_port.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <cstring>
#include <fstream>

#include <stdlib.h>
#include <sys/wait.h>

namespace
{
// Has to stand before the scripts, which are put together from it when the program starts: globals
// of one file are initialised in the order they are written.
const std::string host_port = std::to_string(FindFreeUdpPort());

/// As this system's lobby writes it, with a gap in the numbers.
const std::string host_script = "[GAME]\n{\n\tHostPort=" + host_port + R"(;
	HostIP=localhost;
	IsHost=1;
	MyPlayerName=Ann;
	Mapname=Twin_Rivers.smf;
	GameType=Iron Dawn 1.2;
	NumPlayers=2;
	NumUsers=3;
	[AI0]
	{
		Name=Bot;
		ShortName=Dozer;
		Version=1.0;
		Team=5;
		Host=1;
	}
	[PLAYER1]
	{
		Name=Ann;
		Spectator=0;
		Team=0;
	}
	[PLAYER2]
	{
		Name=Cai;
		Spectator=1;
	}
	[TEAM5]
	{
		TeamLeader=1;
		AllyTeam=1;
	}
	[TEAM0]
	{
		TeamLeader=1;
		AllyTeam=0;
	}
	[ALLYTEAM0]
	{
		NumAllies=0;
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
)";

/// As the older lobby writes it for a single player: he has two names, and a bot's team has no section.
const std::string skirmish_script = "[GAME]\r\n{\r\n\tMapname=Salt_Flats.smf;\r\n\tGameType=Paper Fleet 0.3;\r\n"
                                    "\tHostPort=8452;\r\n\tMyPlayerNum=0;\r\n\tMyPlayerName=Me;\r\n\tIsHost=1;\r\n"
                                    "\tNumPlayers=1;\r\n\t[PLAYER0]\r\n\t{\r\n\t\tname=Player;\r\n\t\tSpectator=0;\r\n"
                                    "\t\tteam=0;\r\n\t}\r\n\t[TEAM0]\r\n\t{\r\n\t\tTeamLeader=0;\r\n\t\tAllyTeam=1;\r\n"
                                    "\t\tAIDLL=LuaAI:Sleeper;\r\n\t}\r\n\t[ALLYTEAM1]\r\n\t{\r\n\t\tNumAllies=0;\r\n"
                                    "\t}\r\n}\r\n";

/// As the older lobby writes it for several players.
const std::string old_host_script =
    "[GAME]\r\n{\r\nMapname=Delta.smf;\r\nMaphash=FFFFFFFE;\r\nGameType=Paper Fleet 0.3;\r\nHostIP=localhost;\r\n"
    "HostPort=" +
    host_port +
    ";\r\nMyPlayerNum=0;\r\nMyPlayerName=Ann;\r\nIsHost=-1;\r\nNumPlayers=2;\r\nNumTeams=1;\r\nNumAllyTeams=1;\r\n"
    "[PLAYER0]\r\n{\r\nName=Ann;\r\nSpectator=0;\r\nteam=0;\r\n}\r\n"
    "[PLAYER1]\r\n{\r\nName=Cai;\r\nSpectator=1;\r\n}\r\n"
    "[TEAM0]\r\n{\r\nTeamLeader=0;\r\nAllyTeam=0;\r\nAIDLL=AI/Bot-libs/Dozer;\r\n}\r\n"
    "[ALLYTEAM0]\r\n{\r\nNumAllies=0;\r\nStartRectLeft=0.5;\r\n}\r\n}\r\n";

// Changes only the first place where old is found, and the callers count on that. If there is
// none, the test fails and replace throws std::out_of_range, so a typing error can't pass as an
// unchanged script.
std::string Replaced(std::string text, const std::string& old, const std::string& changed)
{
    const size_t start = text.find(old);
    EXPECT_NE(start, text.npos) << old;
    return text.replace(start, old.size(), changed);
}

// Each test has its own object of this class and so its own folder, which keeps replays and logs
// of other tests out.
class OrvelTest : public testing::Test
{
protected:
    OrvelTest()
    {
        folder.AddSamples();
        folder.AddEngine();
    }

    /// Starts the engine in the folder, and gives its exit code. What it says lies in "output.txt".
    int Run(const std::string& arguments, const std::string& variables = "ORVEL_SECONDS=0") const
    {
        const std::string path(folder.GetPath().utf8_str());
        // The brackets make one group of all that arguments may bring along, even further
        // commands, so that "output.txt" gets everything and the exit code is that of the group.
        // The variables apply just to the first engine. Each call overwrites the output of the one
        // before.
        const std::string command =
            "cd " + path + "; (" + variables + " ./orvel.exe " + arguments + ") >output.txt 2>&1";
        return WEXITSTATUS(system(command.c_str()));
    }

    // Gives the first entry of the folder, and the order of entries isn't fixed, so it is meant
    // for tests that have made a single replay. The path is relative to the content folder, for
    // example "demos/x.sdf". Without a "demos" folder directory_iterator throws.
    std::string GetReplay() const
    {
        for (const auto& entry :
             std::filesystem::directory_iterator(std::string(folder.GetPath().utf8_str()) + "/demos"))
            return "demos/" + entry.path().filename().string();
        return "";
    }

    const ContentFolder folder;
};
} // namespace

TEST_F(OrvelTest, TellsItsVersionAndRefusesUnknownArguments)
{
    EXPECT_EQ(Run("/V"), 0);
    EXPECT_EQ(folder.Read("output.txt"), "Orvel 0.1\n");
    // Unknown arguments give 2, so that they can be told from a bad script, which gives 1.
    EXPECT_EQ(Run("/fast script.txt"), 2);
    EXPECT_EQ(folder.Read("output.txt"), "orvel: unknown argument \"/fast\"\n");
}

TEST_F(OrvelTest, PlaysScriptsOfBothLobbies)
{
    // One checksum in three spellings: 4294967294 is FFFFFFFE in hexadecimal and -2 as a signed
    // 32-bit number. The engine has to accept the last two in scripts for this map.
    folder.Write("maps/delta/item.lua", "return { name = 'Delta.smf', checksum = 4294967294 }");
    // The scripts differ in more than their line ends: host_script numbers its players from 1,
    // skirmish_script names a player "Me" who is found only by MyPlayerNum, and old_host_script
    // writes IsHost as -1.
    for (const std::string& script :
         {host_script, skirmish_script, old_host_script, Replaced(old_host_script, "FFFFFFFE", "-2")})
    {
        folder.Write("script.txt", script);
        EXPECT_EQ(Run("/minimise /quit 1000000000 script.txt"), 0) << folder.Read("output.txt");
    }
    // Plays the script left by the last round of the loop; the exit code asked for has to come
    // through.
    EXPECT_EQ(Run("script.txt", "ORVEL_SECONDS=0 ORVEL_EXIT=7"), 7);
}

TEST_F(OrvelTest, FindsTheFirstFaultOfAScript)
{
    const struct
    {
        const char* old;
        const char* changed;
        const char* fault;
    } faults[] = {
        {"Mapname=Twin_Rivers.smf;", "", "GAME: Mapname is missing"},
        {"Twin_Rivers", "Nowhere", "the map \"Nowhere.smf\" isn't installed or can't be used"},
        {"Twin_Rivers", "Broken_Ridge", "the map \"Broken_Ridge.smf\" isn't installed or can't be used"},
        {"IsHost=1;", "IsHost=1;MapHash=-17;", "MapHash: the installed map \"Twin_Rivers.smf\" is another one"},
        {"Iron Dawn 1.2", "Iron Dawn 1.3", "the game \"Iron Dawn 1.3\" isn't installed"},
        {"Team=5;", "Team=4;", "AI0: there is no TEAM4"},
        {"TeamLeader=1;", "TeamLeader=4294967295;", "TEAM5: TeamLeader is no whole number"},
        {"TeamLeader=1;", "TeamLeader=0;", "TEAM5: TeamLeader is no player"},
        {"AllyTeam=1;", "AllyTeam=2;", "TEAM5: there is no such AllyTeam"},
        {"Host=1;\n\t}", "Host=0;\n\t}", "AI0: Host is no player"},
        {"0.700", "1.400", "ALLYTEAM1: StartRectLeft has to lie between 0 and 1"},
        {"MyPlayerName=Ann", "MyPlayerName=Eve", "MyPlayerName: \"Eve\" is no player"},
        {"NumPlayers=2", "NumPlayers=3", "NumPlayers: there are others"},
        {"\tName=Ann;", "\tName=Ann", "line 21: ';' expected"},
    };
    for (const auto& [old, changed, fault] : faults)
    {
        folder.Write("script.txt", Replaced(host_script, old, changed));
        EXPECT_EQ(Run("script.txt"), 1) << fault;
        // Compares the whole output, so a second message after the first fault would fail too.
        EXPECT_EQ(folder.Read("output.txt"), "orvel: script.txt: " + std::string(fault) + "\n");
        EXPECT_NE(folder.Read("infolog.txt").find(fault), std::string::npos);
    }
    // A refused script must not even leave the folder for replays behind.
    EXPECT_FALSE(std::filesystem::exists(std::string(folder.GetPath().utf8_str()) + "/demos"));
}

TEST_F(OrvelTest, LeavesAReplayThatReadersOfAllKindsUnderstand)
{
    folder.Write("script.txt", host_script);
    ASSERT_EQ(Run("script.txt", "ORVEL_SECONDS=0 ORVEL_WINNER=1"), 0);
    const std::string name = GetReplay();
    EXPECT_TRUE(name.ends_with("_Twin_Rivers_0.1.sdf")) << name;

    const std::string replay = folder.Read(name);
    // Reads a 32-bit number from any offset of the header, in this machine's byte order. memcpy is
    // used because the bytes in a string needn't be aligned for an int32_t.
    const auto number = [&](size_t offset)
    {
        std::int32_t value = 0;
        std::memcpy(&value, replay.data() + offset, sizeof value);
        return value;
    };
    // These comparisons stop at the first zero byte, so they also check that the texts in the
    // header are ended by one.
    EXPECT_STREQ(replay.c_str(), "orvel demofile");
    EXPECT_EQ(number(20), 120);
    EXPECT_STREQ(replay.c_str() + 24, "0.1");
    EXPECT_EQ(number(80), 2);
    EXPECT_EQ(number(112), 1);
    // The file has to add up without a gap: the header of 120 bytes, the script with its length at
    // 64, the part with its length at 68, and two blocks of 20 bytes.
    EXPECT_EQ(replay.size(), 120u + number(64) + number(68) + 2 * 20);

    const std::string script = replay.substr(120, number(64));
    // The replay numbers anew what had a gap: players 1 and 2 become 0 and 1, and the bot follows
    // them as AI2. Whatever points to a player has to move along, so Host and TeamLeader change
    // from 1 to 0. Teams keep their numbers, as TEAM5 shows.
    for (const char* line :
         {"[PLAYER0]\n\t{\n\t\tName=Ann;", "[PLAYER1]\n\t{\n\t\tName=Cai;", "[AI2]\n\t{\n\t\tName=Bot;", "Host=0;",
          "[TEAM5]\n\t{\n\t\tTeamLeader=0;", "GameVersion=0.1;"})
        EXPECT_NE(script.find(line), std::string::npos) << line;

    EXPECT_EQ(Run(name.substr(name.find('/') + 1)), 0) << "replays are also found without their folder";
    // 200 bytes hold the whole header and 80 bytes of the script, so the loss can only be noticed
    // by comparing the lengths in the header with the size of the file.
    folder.Write("cut.sdf", replay.substr(0, 200));
    EXPECT_EQ(Run("cut.sdf"), 1);
    EXPECT_EQ(folder.Read("output.txt"), "orvel: cut.sdf: the replay is cut off\n");
}

TEST_F(OrvelTest, ShowsAReplayToSeveral)
{
    folder.Write("script.txt", host_script);
    ASSERT_EQ(Run("script.txt"), 0);
    const std::string name = GetReplay();
    const std::string replay = folder.Read(name);
    // Takes the script from behind the header up to its last bracket, but without that bracket, so
    // GAME is still open. A third player can then be added; of the two brackets at the end of his
    // section the first closes PLAYER2 and the second GAME.
    std::string script = replay.substr(120, replay.rfind('}') - 120);
    // substr(6) cuts off "demos/", as Demofile gets the bare file name.
    script = Replaced(script, "NumPlayers=2;", "NumPlayers=3;MyPlayerNum=2;Demofile=" + name.substr(6) + ";");
    folder.Write("script.txt", script + "[PLAYER2]{NAME=Dee;Spectator=1;}}");
    EXPECT_EQ(Run("script.txt"), 0) << folder.Read("output.txt");
    EXPECT_EQ(folder.Read("infolog.txt").find("Replay: "), std::string::npos) << "it makes no new one";

    // The "no" in front of the name makes it a file that doesn't exist.
    folder.Write("script.txt", Replaced(script, "Demofile=", "Demofile=no") + "[PLAYER2]{NAME=Dee;Spectator=1;}}");
    EXPECT_EQ(Run("script.txt"), 1);
}

TEST_F(OrvelTest, TheHostGivesItsScriptToThePlayers)
{
    folder.Write("script.txt", host_script);
    // Cai is a player in host_script and Eve isn't. She has to come last, since the output checked
    // at the end is that of the last round.
    for (const auto& [name, result] : {std::pair("Cai", 0), std::pair("Eve", 1)})
    {
        // Names neither map nor game nor players: all of that has to come from the host.
        folder.Write("joined.txt", "[GAME]{HostIP=127.0.0.1;HostPort=" + host_port +
                                       ";SourcePort=" + std::to_string(FindFreeUdpPort()) +
                                       ";IsHost=0;MyPlayerName=" + std::string(name) + ";}");
        // The host runs in the background for up to 20 seconds while the second engine joins. The
        // joining engine's code is saved at once, because kill and wait would replace it. wait
        // lets the host end, so that its port is free for the next round.
        EXPECT_EQ(
            Run("script.txt & ORVEL_SECONDS=0 ./orvel.exe joined.txt; result=$?; kill -TERM $!; wait; exit $result",
                "ORVEL_SECONDS=20"),
            result);
    }
    EXPECT_EQ(folder.Read("output.txt"), "orvel: joined.txt: the host refuses: \"Eve\" is no player of this game\n");
}

TEST_F(OrvelTest, ReportsMissionsToTheMenu)
{
    folder.Write("mods/trail/item.lua", "return { name = 'Trail 1' }");
    // The mission's file in the game has the path of ReturnPath, but without "default" and with
    // ".return.lua" at the end.
    folder.Write("mods/trail/Campaign/TR/north/Ford.return.lua",
                 "return { nextmissionlist = { warmap = 'two.html' } }");
    folder.Write("Campaign/default/TR/north/progress.lua", "return { 'Camp' }");
    const std::string script = Replaced(skirmish_script, "Paper Fleet 0.3", "Trail 1");
    const std::string paths =
        "ReturnPath=Campaign/default/TR/north/Ford;ProgressPath=Campaign/default/TR/north/progress.lua;";
    folder.Write("script.txt", Replaced(script, "IsHost=1;", "IsHost=1;" + paths));
    EXPECT_EQ(Run("script.txt"), 0) << folder.Read("output.txt");
    // The last part of ReturnPath, Ford, is added to the missions already listed, and the list is
    // written anew with double quotes. The file from the game, in contrast, is copied to
    // Ford/return.lua letter by letter.
    EXPECT_EQ(folder.Read("Campaign/default/TR/north/progress.lua"), "return { \"Camp\", \"Ford\", }\n");
    EXPECT_EQ(folder.Read("Campaign/default/TR/north/Ford/return.lua"),
              "return { nextmissionlist = { warmap = 'two.html' } }");

    // A script may come from elsewhere, so a path that climbs out with ".." has to be refused
    // before anything is written.
    folder.Write("script.txt", Replaced(script, "IsHost=1;", "IsHost=1;ReturnPath=../Ford;ProgressPath=p.lua;"));
    EXPECT_EQ(Run("script.txt"), 1);
    EXPECT_EQ(folder.Read("output.txt"), "orvel: script.txt: ReturnPath leaves the working folder\n");
}
