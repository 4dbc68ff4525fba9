#pragma once

#include "moxwell/content/start_script.h"

#include <wx/gdicmn.h>

#include <deque>
#include <map>
#include <set>

/// A bot of a skirmish, or with an empty `AI` the player. An "id" is the engine's team, and a "team" its ally team.
struct TAIItem
{
    /// An AI library, or "LuaAI:" and the name of one that the game brings.
    wxString AI;
    int Id = 0;
    int Team = 0;
    int Side = 0;
    /// In fractions of the map's width and height.
    double StartX = 0;
    double StartZ = 0;
    int Handicap = 0;
    wxString Name = "Me";
    /// Stays when bots before it are removed.
    int UniqueId = 0;
};

/// What the battle room adds to a skirmish.
struct SkirmishContent
{
    wxString map_name;
    /// In squares.
    wxSize map_size;
    wxString mod_name;
    int mod_hash = 0;
    std::vector<wxString> sides;
    // Which of these the game lets the player choose.
    bool has_game_end = false;
    bool has_max_units = false;
    bool has_start_energy = false;
    bool has_start_metal = false;
    /// The paths and values of the game's and the map's options.
    std::vector<std::pair<wxString, wxString>> options;
};

/// A game against bots, as the player has set it up.
class Skirmish
{
public:
    static constexpr int most_teams = 16;
    /// The `StartPosType` at which the places of `Members` count.
    static constexpr int chosen_positions = 0;

    Skirmish() { ResetMembers(); }

    /// The player alone again, at his old place.
    void ResetMembers();
    /// False when all ids are taken.
    bool AddBot(const wxString& ai);
    /// By its place in `Members`.
    void RemoveBot(int member);

    bool HasTooManySharedIds() const;
    /// The colours are drawn by lot.
    TScript GenerateScript(const SkirmishContent& content) const;

    /// The player, then the bots.
    std::vector<TAIItem> Members{1};
    int StartMetal = 1000;
    int StartEnergy = 1000;
    int MaxUnits = 5000;
    int StartPosType = chosen_positions;
    int GameEnd = 0;
    /// The code names of the units that can't be built, by game.
    std::map<wxString, std::vector<wxString>> Restrictions;

private:
    std::set<int> Distinct(int TAIItem::*number) const;

    std::deque<int> m_free_ids;
    int m_next_unique_id = 1;
};
