#pragma once

// The order of the battle room's list of players. It is no strict ordering, and is meant to be: spectators, and bots in
// a column that says nothing about them, come out in or against the order of their joining.

#include "moxwell/lobby/records.h"

#include <algorithm>

enum ClientColumn
{
    NameColumn,
    IdColumn,
    TeamColumn,
    ReadyColumn,
    SyncColumn,
    CpuColumn,
    BonusColumn,
    LadderRankColumn,
    LadderRatingColumn,
    OrderColumn
};

/// -1 when `a` comes first in ascending order, 0 or 1. `joined` has both, in the order of their joining.
int CompareClients(const ClientPtr& a, const ClientPtr& b, int column, const std::vector<ClientPtr>& joined);
int CompareBots(const BotPtr& a, const BotPtr& b, int column, const std::vector<BotPtr>& joined);

/// Takes those who have gone out of `sorted`, and puts each newcomer behind its first entries that come before him.
template <typename Member, typename Compare>
void KeepInOrder(std::vector<Member>& sorted, const std::vector<Member>& joined, int column, bool descending,
                 Compare compare)
{
    std::erase_if(sorted, [&](const Member& member) { return std::ranges::find(joined, member) == joined.end(); });
    for (const Member& newcomer : joined)
    {
        const auto comes_before = [&](const Member& member)
        { return compare(member, newcomer, column, joined) == (descending ? 1 : -1); };
        if (std::ranges::find(sorted, newcomer) == sorted.end())
            sorted.insert(std::ranges::find_if_not(sorted, comes_before), newcomer);
    }
}

/// How many players each team has, and how full the battle is: "| 1 | = 2", an empty line, "2+1/8".
wxString TeamCountersText(const TBattle& battle);
