#pragma once

#include <wx/string.h>

#include <array>
#include <list>

class IniFile;
class TBattle;

/// Hides the battles that have a text in one of their fields, or those that haven't.
struct TFilterText
{
    enum Field
    {
        Host,
        Map,
        Mod,
        Description
    };
    static constexpr std::array FieldNames = {"Host", "Map", "Mod", "Description"};

    /// What a battle has in a field; of the map, the name without its ending.
    static wxString FieldOf(const TBattle& battle, Field field);

    Field Type = Host;
    bool Contains = true;
    wxString Value;
    bool Enabled = true;

    bool operator==(const TFilterText&) const = default;
};

/// Shows only the battles in which a number is above, below or equal to a value.
struct TFilterNumber
{
    enum Comparison
    {
        Above,
        Below,
        Equal
    };
    static constexpr int HighestValue = 16;

    bool Enabled = false;
    Comparison Sign = Above;
    int Value = 0;

    bool operator==(const TFilterNumber&) const = default;
};

/// Which battles the player wants to see. A flag that is set lets that kind of battle be shown.
struct TBattleFilters
{
    bool Full = true;
    bool InProgress = true;
    bool Ladder = true;
    bool Locked = true;
    bool Passworded = true;
    bool NatTraversal = true;
    bool RankLimitSupEqMine = true;
    bool MapNotAvailable = true;
    bool ModNotAvailable = true;
    bool Replays = true;
    TFilterNumber Players;
    TFilterNumber MaxPlayers{.Value = 1};
    std::list<TFilterText> TextFilters;

    bool Shows(const TBattle& battle) const;

    /// An empty file gives the defaults. Text filters of no known type are left out, and counted.
    static TBattleFilters Read(const IniFile& file, int& damaged_filters);
    IniFile ToFile() const;

    bool operator==(const TBattleFilters&) const = default;
};
