/*
 * Checks that a start script fits what is installed and agrees with itself, and throws at the
 * first fault. The map and the game come first, then players, AIs and teams, and at last the
 * number of players. References between sections are looked up in sets of the numbers that the
 * section names carry. A missing team is the one fault that can end as a warning through the
 * callback instead.
 */
#include "script_check.h"

#include "platform/garvik/garvik.h"

#include <cstdint>
#include <set>
#include <stdexcept>

namespace
{
void Require(bool condition, const std::string& fault)
{
    if (!condition)
        throw std::runtime_error(fault);
}

/// Scripts have a checksum as a signed number or as eight hexadecimal digits. Some have none.
bool IsChecksum(const std::string* text, std::uint32_t checksum)
{
    // No checksum means nothing to compare, so it passes.
    if (!text || text->empty())
        return true;
    // The checksum 4294967295 matches both "-1" and "ffffffff". Digits such as "12345678" can be
    // read in both ways, and one match is enough. A text that doesn't parse gives an empty
    // optional, which equals no checksum.
    const std::optional<std::int32_t> number = ReadNumber<std::int32_t>(*text);
    return (number && static_cast<std::uint32_t>(*number) == checksum) ||
           ReadNumber<std::uint32_t>(*text, 16) == checksum;
}

void CheckContent(const Section& game)
{
    const std::string map = game.Text("Mapname");
    const std::uint32_t map_checksum = Garvik::GetMapChecksumFromName(map.c_str());
    // Zero stands for a map that Garvik can't provide, so this has to be settled before MapHash is
    // compared.
    Require(map_checksum != 0, "the map \"" + map + "\" isn't installed or can't be used");
    Require(IsChecksum(game.Find("MapHash"), map_checksum),
            "MapHash: the installed map \"" + map + "\" is another one");

    const std::string type = game.Text("GameType");
    const int index = Garvik::GetPrimaryModIndex(type.c_str());
    // Has to come before the next check, which uses the index to get the checksum.
    Require(index >= 0, "the game \"" + type + "\" isn't installed");
    Require(IsChecksum(game.Find("ModHash"), Garvik::GetPrimaryModChecksum(index)),
            "ModHash: the installed game \"" + type + "\" is another one");
}

std::set<int> GetNumbers(const std::vector<Section::Numbered>& sections)
{
    std::set<int> numbers;
    for (const auto& [number, section] : sections)
        numbers.insert(number);
    return numbers;
}

void CheckStartRectangle(const Section& ally_team)
{
    for (const char* edge : {"StartRectLeft", "StartRectTop", "StartRectRight", "StartRectBottom"})
    {
        const std::string* text = ally_team.Find(edge);
        // An edge may be missing; only one that is given is checked.
        if (!text)
            continue;
        // A text that is no number becomes -1 and so fails the range check with the same message.
        // "nan" does parse, but fails both comparisons.
        const double value = ReadNumber<double>(*text).value_or(-1);
        Require(value >= 0 && value <= 1, ally_team.name + ": " + edge + " has to lie between 0 and 1");
    }
}

void CheckTeams(const Section& game, const std::set<int>& player_numbers)
{
    const std::vector<Section::Numbered> ally_teams = game.FindNumbered("ALLYTEAM");
    const std::set<int> ally_numbers = GetNumbers(ally_teams);
    for (const auto& [number, team] : game.FindNumbered("TEAM"))
    {
        // Number throws by itself when the entry is missing, so a team needs both TeamLeader and
        // AllyTeam.
        Require(player_numbers.contains(team->Number("TeamLeader")), team->name + ": TeamLeader is no player");
        Require(ally_numbers.contains(team->Number("AllyTeam")), team->name + ": there is no such AllyTeam");
    }
    for (const auto& [number, ally_team] : ally_teams)
        CheckStartRectangle(*ally_team);
}
} // namespace

void CheckScript(const Section& game, const std::function<void(const std::string&)>& warn)
{
    CheckContent(game);

    const std::vector<Section::Numbered> players = game.FindNumbered("PLAYER");
    const std::vector<Section::Numbered> ais = game.FindNumbered("AI");
    const std::set<int> player_numbers = GetNumbers(players);
    const std::set<int> team_numbers = GetNumbers(game.FindNumbered("TEAM"));
    Require(!players.empty(), "there are no players");

    // The older lobby's single-player scripts skip team numbers.
    const bool may_miss_teams = game.Find("MyPlayerNum") && game.Number("IsHost") == 1;
    // The warning replaces the exception only when the script has MyPlayerNum and IsHost is 1. An
    // entry Team has to be there in either case.
    const auto check_team = [&](const Section& member)
    {
        const int team = member.Number("Team");
        if (!team_numbers.contains(team) && may_miss_teams)
            warn(member.name + ": there is no TEAM" + std::to_string(team));
        else
            Require(team_numbers.contains(team), member.name + ": there is no TEAM" + std::to_string(team));
    };

    std::set<std::string> names;
    for (const auto& [number, player] : players)
    {
        const std::string name = player->Text("Name");
        // insert reports false for a name that is already in the set. Names have to be unique
        // because AnswerPlayer tells the joining players apart by name alone. Case counts here:
        // "Ann" and "ann" are two names.
        Require(names.insert(name).second, player->name + ": the name \"" + name + "\" is taken");
        // Spectators need no team, but each player needs the entry Spectator, as there is no
        // fallback.
        if (player->Number("Spectator") == 0)
            check_team(*player);
    }
    // Read before the branch, so a script without MyPlayerName throws even if it has MyPlayerNum.
    const std::string me = game.Text("MyPlayerName");
    // The older lobby gives a number, and another name in its single-player scripts.
    if (game.Find("MyPlayerNum"))
        Require(player_numbers.contains(game.Number("MyPlayerNum")), "MyPlayerNum is no player");
    else
        Require(names.contains(me), "MyPlayerName: \"" + me + "\" is no player");

    // Who watches a replay together is numbered after its players, without regard to its AIs.
    const bool is_replay = game.Find("Demofile");
    for (const auto& [number, ai] : ais)
    {
        Require(is_replay || !player_numbers.contains(number), ai->name + ": a player has this number");
        // Called only because it throws when ShortName is missing or empty.
        ai->Text("ShortName");
        check_team(*ai);
        Require(player_numbers.contains(ai->Number("Host")), ai->name + ": Host is no player");
    }
    CheckTeams(game, player_numbers);

    // Spectators are among these players, AIs are not.
    Require(game.Number("NumPlayers") == static_cast<int>(players.size()), "NumPlayers: there are others");
}
