/*
 * Pairs the names of dictionary entries with the members of `TClientGroup` that hold them, so that
 * one loop over the table can serve reading and writing alike.
 */
#pragma once

#include "moxwell/lobby/records.h"

#include <variant>

/// A key of a group's dictionary that scripts both read and write.
struct GroupKey
{
    const char* name;
    // Points to a member, not to a value, and so must be applied to a group; the alternative held
    // tells whether that member is an int or a bool.
    std::variant<int TClientGroup::*, bool TClientGroup::*> member;
};

inline constexpr GroupKey group_keys[] = {
    {"Color", &TClientGroup::Color},
    {"AutoKick", &TClientGroup::AutoKick},
    {"AutoSpec", &TClientGroup::AutoSpec},
    {"NotifyOnHost", &TClientGroup::NotifyOnHost},
    {"NotifyOnJoin", &TClientGroup::NotifyOnJoin},
    {"NotifyOnBattleEnd", &TClientGroup::NotifyOnBattleEnd},
    {"NotifyOnConnect", &TClientGroup::NotifyOnConnect},
    {"HighlightBattles", &TClientGroup::HighlightBattles},
    {"ChatColor", &TClientGroup::ChatColor},
    {"ReplaceRank", &TClientGroup::ReplaceRank},
    {"Rank", &TClientGroup::Rank},
    {"BalanceInSameTeam", &TClientGroup::BalanceInSameTeam},
    {"Ignore", &TClientGroup::Ignore},
};
