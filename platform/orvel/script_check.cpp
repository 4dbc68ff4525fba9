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
    if (!text || text->empty())
        return true;
    const std::optional<std::int32_t> number = ReadNumber<std::int32_t>(*text);
    return (number && static_cast<std::uint32_t>(*number) == checksum) ||
           ReadNumber<std::uint32_t>(*text, 16) == checksum;
}

void CheckContent(const Section& game)
{
    const std::string map = game.Text("Mapname");
    const std::uint32_t mapChecksum = Garvik::GetMapChecksumFromName(map.c_str());
    Require(mapChecksum != 0, "the map \"" + map + "\" isn't installed or can't be used");
    Require(IsChecksum(game.Find("MapHash"), mapChecksum), "MapHash: the installed map \"" + map + "\" is another one");

    const std::string type = game.Text("GameType");
    const int index = Garvik::GetPrimaryModIndex(type.c_str());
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

void CheckStartRectangle(const Section& allyTeam)
{
    for (const char* edge : {"StartRectLeft", "StartRectTop", "StartRectRight", "StartRectBottom"})
    {
        const std::string* text = allyTeam.Find(edge);
        if (!text)
            continue;
        const double value = ReadNumber<double>(*text).value_or(-1);
        Require(value >= 0 && value <= 1, allyTeam.name + ": " + edge + " has to lie between 0 and 1");
    }
}
} // namespace

void CheckScript(const Section& game, const std::function<void(const std::string&)>& warn)
{
    CheckContent(game);

    const std::vector<Section::Numbered> players = game.FindNumbered("PLAYER");
    const std::vector<Section::Numbered> ais = game.FindNumbered("AI");
    const std::vector<Section::Numbered> teams = game.FindNumbered("TEAM");
    const std::set<int> playerNumbers = GetNumbers(players);
    const std::set<int> teamNumbers = GetNumbers(teams);
    const std::set<int> allyNumbers = GetNumbers(game.FindNumbered("ALLYTEAM"));
    Require(!players.empty(), "there are no players");

    // The older lobby's single-player scripts skip team numbers.
    const bool mayMissTeams = game.Find("MyPlayerNum") && game.Number("IsHost") == 1;
    const auto checkTeam = [&](const Section& member)
    {
        const int team = member.Number("Team");
        if (!teamNumbers.contains(team) && mayMissTeams)
            warn(member.name + ": there is no TEAM" + std::to_string(team));
        else
            Require(teamNumbers.contains(team), member.name + ": there is no TEAM" + std::to_string(team));
    };

    std::set<std::string> names;
    for (const auto& [number, player] : players)
    {
        const std::string name = player->Text("Name");
        Require(names.insert(name).second, player->name + ": the name \"" + name + "\" is taken");
        if (player->Number("Spectator") == 0)
            checkTeam(*player);
    }
    const std::string me = game.Text("MyPlayerName");
    // The older lobby gives a number, and another name in its single-player scripts.
    if (game.Find("MyPlayerNum"))
        Require(playerNumbers.contains(game.Number("MyPlayerNum")), "MyPlayerNum is no player");
    else
        Require(names.contains(me), "MyPlayerName: \"" + me + "\" is no player");

    // Who watches a replay together is numbered after its players, without regard to its AIs.
    const bool isReplay = game.Find("Demofile");
    for (const auto& [number, ai] : ais)
    {
        Require(isReplay || !playerNumbers.contains(number), ai->name + ": a player has this number");
        ai->Text("ShortName");
        checkTeam(*ai);
        Require(playerNumbers.contains(ai->Number("Host")), ai->name + ": Host is no player");
    }
    for (const auto& [number, team] : teams)
    {
        Require(playerNumbers.contains(team->Number("TeamLeader")), team->name + ": TeamLeader is no player");
        Require(allyNumbers.contains(team->Number("AllyTeam")), team->name + ": there is no such AllyTeam");
    }
    for (const auto& [number, allyTeam] : game.FindNumbered("ALLYTEAM"))
        CheckStartRectangle(*allyTeam);

    Require(game.Number("NumPlayers") == static_cast<int>(players.size()), "NumPlayers: there are others");
}
