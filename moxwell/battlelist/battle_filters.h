#pragma once

#include "moxwell/filters/records.h"

class TBattle;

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
    // Each starts with its lowest value.
    TFilterNumber Players;
    TFilterNumber MaxPlayers{.Value = 1};
    static constexpr int HighestNumber = 16;
    std::list<TFilterText> TextFilters;

    bool Shows(const TBattle& battle) const;

    /// An empty file gives the defaults.
    static TBattleFilters Read(const IniFile& file);
    IniFile ToFile() const;

    bool operator==(const TBattleFilters&) const = default;
};

/// What a text filter searches. Of the map, the name without its ending.
wxString FilteredText(const TBattle& battle, TFilterText::Field field);
