/*
 * Keeps the members of a skirmish and turns them into the engine's start script. `AddBot` and
 * `RemoveBot` take ids from a queue and give them back, while `GenerateScript` hands the set-up
 * and the battle room's content to a `ScriptWriter`. That writes the general keys, then a section
 * for each team, then the restrictions and options. Teams are numbered by place in `Members`, so
 * the order of that list decides the numbers in the script.
 */
#include "moxwell/singleplayer/skirmish.h"

#include "moxwell/content/map_info.h"
#include "moxwell/misc/color_math.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include <random>

namespace
{
/// In standard RGB.
constexpr std::array<int, Skirmish::most_teams> palette = {0x0000FF, 0x000000, 0xFFFFFF, 0x008000, 0x808080, 0xFFFF00,
                                                           0xFF0000, 0x800080, 0x800000, 0x00BAFF, 0xE3BBFF, 0x00008C,
                                                           0xADFF70, 0x61006A, 0x971500, 0x737300};

/// The engine's number for places that the script gives.
constexpr int positions_in_script = 3;

// "LuaAI:X" stays as it is, while "X" becomes "AI/Bot-libs/X". A bare "LuaAI:" names no AI and is
// treated like a library.
wxString PathOfAI(const wxString& ai)
{
    wxString name;
    return ai.StartsWith("LuaAI:", &name) && !name.empty() ? ai : "AI/Bot-libs/" + ai;
}

// Holds references, so the skirmish and the content must outlive it. `WriteTeam` gathers the ally
// teams that `WriteMembers` needs at its end.
class ScriptWriter
{
public:
    ScriptWriter(const Skirmish& skirmish, const SkirmishContent& content) : m_skirmish(skirmish), m_content(content)
    {
        // Shuffles a copy of the palette, from which each team takes the colour at its number. No
        // two teams share one.
        std::ranges::shuffle(m_colors, std::mt19937(std::random_device()()));
    }

    void WriteGame(int team_count, int ally_team_count)
    {
        Set("Mapname", m_content.map_name);
        Set("GameType", m_content.mod_name);
        Set("ModHash", m_content.mod_hash);
        if (m_content.has_game_end)
            Set("modoptions/gamemode", m_skirmish.GameEnd);
        // Chosen places are 0 in the set-up but 3 in the script. Other values of `StartPosType`
        // pass through unchanged.
        Set("startpostype", HasPositions() ? positions_in_script : m_skirmish.StartPosType);
        if (m_content.has_max_units)
            Set("modoptions/maxunits", m_skirmish.MaxUnits);
        if (m_content.has_start_energy)
            Set("modoptions/startenergy", m_skirmish.StartEnergy);
        if (m_content.has_start_metal)
            Set("modoptions/startmetal", m_skirmish.StartMetal);
        Set("HostIP", "localhost");
        Set("HostPort", 8452);
        Set("MyPlayerNum", 0);
        Set("MyPlayerName", "Me");
        Set("IsHost", 1);
        Set("NumPlayers", 1);
        Set("NumTeams", team_count);
        Set("NumAllyTeams", ally_team_count);
    }

    /// Teams are numbered by their members' places, whatever their ids. A bot with the player's id plays beside him.
    void WriteMembers()
    {
        Set("PLAYER0/name", "Player");
        Set("PLAYER0/Spectator", 0);
        Set("PLAYER0/team", 0);
        const std::vector<TAIItem>& members = m_skirmish.Members;
        WriteTeam(0, members[0]);
        for (int place = 1; place < std::ssize(members); ++place)
        {
            // With a player of id 0 and bots of ids 1 and 0, the first bot gets TEAM1, and the
            // second adds its AI to TEAM0 without writing that team again.
            const int team = members[place].Id == members[0].Id ? 0 : place;
            if (team != 0)
                WriteTeam(team, members[place]);
            Set(wxString::Format("TEAM%d/AIDLL", team), PathOfAI(members[place].AI));
        }
        // Must follow the teams, which fill the set. A set gives one section to an ally team with
        // several members.
        for (const int ally_team : m_ally_teams)
            Set(wxString::Format("ALLYTEAM%d/NumAllies", ally_team), 0);
    }

    void WriteRules()
    {
        // Restrictions belong to one game, so those set for another are left out.
        // `NumRestrictions` is written even when it is 0.
        const auto found = m_skirmish.Restrictions.find(m_content.mod_name);
        const auto units = found == m_skirmish.Restrictions.end() ? std::vector<wxString>() : found->second;
        Set("NumRestrictions", std::ssize(units));
        for (int i = 0; i < std::ssize(units); ++i)
        {
            Set(wxString::Format("RESTRICT/Unit%d", i), units[i]);
            Set(wxString::Format("RESTRICT/Limit%d", i), 0);
        }
        // These paths are used as they stand, without the "GAME/" that `Set` puts in front. They
        // come last, so an option with the path of an earlier key changes its value.
        for (const auto& [path, value] : m_content.options)
            script.AddOrChangeKeyValue(path, value);
    }

    TScript script;

private:
    void WriteTeam(int number, const TAIItem& member)
    {
        const wxString team = wxString::Format("TEAM%d/", number);
        Set(team + "TeamLeader", 0);
        Set(team + "AllyTeam", member.Team);
        Set(team + "RGBColor", ColorToScriptString(StandardRGBToColor(m_colors.at(number))));
        // A side that the loaded game doesn't have becomes an empty name instead of reading past
        // the list.
        Set(team + "Side", member.Side < std::ssize(m_content.sides) ? m_content.sides[member.Side] : wxString());
        Set(team + "Handicap", member.Handicap);
        if (HasPositions())
        {
            // The member's place is a fraction, so the size in squares is first turned into map
            // units. A `StartX` of 0.5 is half the width.
            const wxSize size = m_content.map_size * TMapInfo::UnitsPerSquare;
            Set(team + "StartPosX", std::lrint(size.x * member.StartX));
            Set(team + "StartPosZ", std::lrint(size.y * member.StartZ));
        }
        m_ally_teams.insert(member.Team);
    }

    bool HasPositions() const { return m_skirmish.StartPosType == Skirmish::chosen_positions; }
    void Set(const wxString& key, const wxString& value) { script.AddOrChangeKeyValue("GAME/" + key, value); }
    void Set(const wxString& key, long value) { Set(key, std::to_string(value)); }

    const Skirmish& m_skirmish;
    const SkirmishContent& m_content;
    std::array<int, Skirmish::most_teams> m_colors = palette;
    std::set<int> m_ally_teams;
};
} // namespace

void Skirmish::ResetMembers()
{
    // Reads the old first member before the list is replaced, so `Members` must never be empty
    // here.
    Members = {{.AI = {}, .StartX = Members[0].StartX, .StartZ = Members[0].StartZ}};
    m_next_unique_id = 1;
    // Ids 1 to 15 are free, as the player has 0.
    m_free_ids.resize(most_teams - 1);
    std::iota(m_free_ids.begin(), m_free_ids.end(), 1);
}

// The first bot gets id 1, team 1, the name "T2" and unique id 1. Freed ids go to the end of the
// queue, so one just given back is the last to be used again.
bool Skirmish::AddBot(const wxString& ai)
{
    if (m_free_ids.empty())
        return false;
    Members.push_back({.AI = ai,
                       .Id = m_free_ids.front(),
                       .Team = static_cast<int>(Members.size()),
                       .Name = wxString::Format("T%d", m_next_unique_id + 1),
                       .UniqueId = m_next_unique_id});
    m_free_ids.pop_front();
    ++m_next_unique_id;
    return true;
}

void Skirmish::RemoveBot(int member)
{
    // `member` must be a bot's place, from 1 on. `at` throws for a place beyond the end before
    // anything has changed.
    m_free_ids.push_back(Members.at(member).Id);
    Members.erase(Members.begin() + member);
}

bool Skirmish::HasTooManySharedIds() const
{
    // One shared id is allowed. Of four members, ids 0, 1, 1, 2 make three distinct ones and pass,
    // while 0, 1, 1, 1 make two, which is fewer than three.
    return Distinct(&TAIItem::Id).size() < Members.size() - 1;
}

TScript Skirmish::GenerateScript(const SkirmishContent& content) const
{
    ScriptWriter writer(*this, content);
    writer.WriteGame(std::ssize(Distinct(&TAIItem::Id)), std::ssize(Distinct(&TAIItem::Team)));
    writer.WriteMembers();
    writer.WriteRules();
    return writer.script;
}

// Takes a pointer to the field, so that the same loop serves ids and teams.
std::set<int> Skirmish::Distinct(int TAIItem::*number) const
{
    std::set<int> numbers;
    for (const TAIItem& member : Members)
        numbers.insert(member.*number);
    return numbers;
}
