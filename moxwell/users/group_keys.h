/*
 * Ties the names under which a group's values are stored to the members that hold them. ReadGroup
 * and WriteGroups both walk this table, so one new row makes a value both read and written.
 */
#pragma once

#include "moxwell/lobby/records.h"

#include <variant>

/// What a group keeps beside its name and its members.
struct GroupKey
{
    const char* name;
    // The type held picks, through std::visit, the overload that reads or stores the value.
    std::variant<int TClientGroup::*, bool TClientGroup::*> member;
    bool is_for_scripts = true;
};

// In the order of the groups' file.
inline constexpr GroupKey group_keys[] = {
    {"Color", &TClientGroup::Color},
    {"AutoKick", &TClientGroup::AutoKick},
    {"AutoSpec", &TClientGroup::AutoSpec},
    {"NotifyOnHost", &TClientGroup::NotifyOnHost},
    {"NotifyOnJoin", &TClientGroup::NotifyOnJoin},
    {"NotifyOnBattleEnd", &TClientGroup::NotifyOnBattleEnd},
    {"NotifyOnConnect", &TClientGroup::NotifyOnConnect},
    {"HighlightBattles", &TClientGroup::HighlightBattles},
    {"EnableChatColor", &TClientGroup::EnableChatColor, false},
    {"ChatColor", &TClientGroup::ChatColor},
    {"ReplaceRank", &TClientGroup::ReplaceRank},
    {"Rank", &TClientGroup::Rank},
    {"BalanceInSameTeam", &TClientGroup::BalanceInSameTeam},
    {"Ignore", &TClientGroup::Ignore},
};
