#pragma once

// The columns of the list of battles: their titles, cells and hints.

#include "moxwell/forms/virtual_draw_tree.h"

class TBattle;

/// They keep these numbers wherever they are dragged. Widths and places are stored by number, so new columns go to the
/// end.
enum BattleColumn
{
    JoinColumn,
    DescriptionColumn,
    HostColumn,
    MapColumn,
    StateColumn,
    ModColumn,
    RankColumn,
    PlayersColumn,
};

/// In the order of `BattleColumn`.
std::vector<VirtualDrawTree::Column> BattleColumns();
void DrawBattleCell(ListCell& cell, const TBattle& battle);
wxString BattleHint(const TBattle& battle, int column);

/// The column by which a `BattleOrder` sorts the list; -1 for none.
int BattleSortStyleToColumn(int style);
/// `BattlesUnsorted` for a column that can't be sorted by.
int ColumnToBattleSortStyle(int column);
