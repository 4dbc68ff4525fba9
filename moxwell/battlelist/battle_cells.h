#pragma once

// The columns of the list of battles: their titles, cells and hints.

#include "moxwell/forms/virtual_draw_tree.h"

class TBattle;

/// They keep these numbers wherever they are dragged.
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

std::vector<VirtualDrawTree::Column> BattleColumns();
void DrawBattleCell(ListCell& cell, const TBattle& battle);
wxString BattleHint(const TBattle& battle, int column);
