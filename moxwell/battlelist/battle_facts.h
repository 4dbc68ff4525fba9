#pragma once

// What the list of battles shows of a battle, and how it orders and chooses them. No window.

#include "moxwell/lobby/records.h"

int CountPlayers(const TBattle& battle);
/// 0 without users.
float AverageRank(const TBattle& battle);
bool IsAboveMyRank(const TBattle& battle);

/// A ladder battle's without its "(ladder 12) ".
wxString ShownTitle(const TBattle& battle);
/// Without its ending.
wxString ShownMap(const TBattle& battle);
/// "3+1/8 (Ann, Bob, Cid, Dan)".
wxString PlayersText(const TBattle& battle);
/// Whether it can be joined, in a sentence or two.
wxString StateText(const TBattle& battle);

/// -1, 0 or 1 in ascending order.
int CompareBattles(const TBattle& a, const TBattle& b, int style);
/// Equal ones keep their order, in both directions.
void SortBattles(std::span<BattlePtr> battles, int style, bool ascending);

/// The battle that is nearest to its start among those that can be joined without a question; none when nobody plays.
BattlePtr ChooseQuickJoin(const std::vector<BattlePtr>& battles, bool as_spectator);
