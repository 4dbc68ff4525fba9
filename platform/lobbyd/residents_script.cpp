// The start script with which a resident hosts his game.

#include "lobbyd/residents.h"

#include "lobbyd/battle_status_bits.h"

#include <algorithm>
#include <sstream>

using namespace StatusBits;
using std::to_string;

namespace
{
/// No resident changes them. Who hosts the replay needs them, too.
constexpr const char* unchanged_options = "startmetal=1000;\nstartenergy=1000;\nmaxunits=500;\ngamemode=0;\n";

/// What guests have chosen can't begin an entry or a section.
std::string Entry(const std::string& key, std::string value)
{
    // These characters end an entry or delimit a section. A value such as "a;b}" is written as
    // "ab".
    std::erase_if(value, [](char letter) { return letter == ';' || letter == '{' || letter == '}'; });
    return key + "=" + value + ";\n";
}

std::string Entry(const std::string& key, int value)
{
    return Entry(key, to_string(value));
}

std::string Section(const std::string& name, const std::string& entries)
{
    // The entries go in unchanged, because they may contain whole sections, as GAME does. Their
    // values have been through Entry before.
    return "[" + name + "]\n{\n" + entries + "}\n";
}

std::string TeamEntries(int leader, int status, int colour)
{
    // The shift binds more tightly than the &, so this takes one byte, with red in the lowest.
    // 0xD06020 gives 32, 96 and 208, written as 0.125490, 0.376471 and 0.815686.
    const auto part = [colour](int shift) { return to_string((colour >> shift & 255) / 255.0); };
    return Entry("TeamLeader", leader) + Entry("AllyTeam", ally.Of(status)) +
           Entry("RGBColor", part(0) + " " + part(8) + " " + part(16)) + Entry("Handicap", handicap.Of(status));
}

std::string StartRectEntries(const std::string& edges)
{
    // The edges run from 0 to 200 and the script wants fractions: "140 130 200 200" becomes 0.7,
    // 0.65, 1 and 1. After the first number that can't be read, the remaining keys are left out.
    std::istringstream numbers(edges);
    std::string entries;
    for (const char* key : {"StartRectLeft", "StartRectTop", "StartRectRight", "StartRectBottom"})
        if (int edge = 0; numbers >> edge)
            entries += Entry(key, to_string(edge / 200.0));
    return entries;
}
} // namespace

std::string World::Residents::WriteStartScript(const Battle& battle) const
{
    // at() throws if the tag is missing. Open sets it for each resident's battle, and StartGame
    // catches what is thrown here.
    std::string game = Entry("HostIP", "localhost") + Entry("HostPort", battle.port) + Entry("IsHost", 1) +
                       Entry("MyPlayerName", battle.founder->nick) + Entry("Mapname", battle.map) +
                       Entry("MapHash", battle.map_hash) + Entry("GameType", battle.game) +
                       Entry("ModHash", battle.game_hash) +
                       Entry("StartPosType", battle.script_tags.at("game/startpostype")) +
                       Entry("NumPlayers", std::ssize(battle.members)) +
                       Entry("NumUsers", std::ssize(battle.members) + std::ssize(battle.bots)) +
                       Section("modoptions", unchanged_options);

    std::map<int, std::string> teams;
    std::set<int> allies;
    const auto add_team = [&](int leader, const BattleStatus& place)
    {
        // emplace keeps the first entry for a team. When players 0 and 2 share team 1, player 0
        // leads it, and a bot, added later, doesn't replace a member.
        teams.emplace(team.Of(place.status), TeamEntries(leader, place.status, place.colour) +
                                                 Entry("Side", m_engine.SideName(battle.game, side.Of(place.status))));
        allies.insert(ally.Of(place.status));
    };

    // By nick, so that the bots below find the number of their owner.
    std::map<std::string, int> numbers;
    int number = 0;
    for (const auto& [member, place] : battle.members)
    {
        // A spectator gets a number and a PLAYER section, but creates neither a team nor an ally.
        const bool plays = player_mode.Of(place.status);
        if (plays)
            add_team(number, place);
        // Must come before the section below, which counts the number up.
        numbers[member->nick] = number;
        game +=
            Section("PLAYER" + to_string(number++),
                    Entry("Name", member->nick) + Entry("CountryCode", member->country) + Entry("Spectator", !plays) +
                        Entry("Rank", member->account->Rank()) + Entry("Team", plays ? team.Of(place.status) : 0));
    }
    for (const auto& [nick, bot] : battle.bots)
    {
        // The owner has to be a member of the battle, or at() throws.
        add_team(numbers.at(bot.owner), bot);
        // The count goes on from the players: after two members the first bot is AI2. Of its ai,
        // the part before '|' is used, or all of it if there is none.
        game += Section("AI" + to_string(number++),
                        Entry("Name", nick) + Entry("ShortName", bot.ai.substr(0, bot.ai.find('|'))) +
                            Entry("Team", team.Of(bot.status)) + Entry("Host", numbers.at(bot.owner)));
    }

    // Written last, since the teams are complete only after members and bots have been through.
    for (const auto& [team_number, entries] : teams)
        game += Section("TEAM" + to_string(team_number), entries);
    for (const int ally_number : allies)
    {
        // An ally without a start box gets a section all the same, just without edges.
        const auto rect = battle.start_rects.find(ally_number);
        game +=
            Section("ALLYTEAM" + to_string(ally_number),
                    Entry("NumAllies", 0) + (rect == battle.start_rects.end() ? "" : StartRectEntries(rect->second)));
    }
    return Section("GAME", game);
}
