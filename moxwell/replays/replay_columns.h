#pragma once

// The columns of the list of replays: what each shows, and how it sorts.

#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/lobby/replay.h"

enum ReplayColumn
{
    ReplayGradeColumn,
    ReplayDateColumn,
    ReplayHostColumn,
    ReplayModColumn,
    ReplayMapColumn,
    ReplaySizeColumn,
    ReplayLengthColumn,
    ReplayVersionColumn,
    ReplayPlayersColumn,
    ReplayFileNameColumn
};

std::vector<VirtualDrawTree::Column> ReplayColumns();

wxString ReplayCellText(const TReplay& replay, int column);
void DrawReplayCell(ListCell& cell, const TReplay& replay);

/// Equal ones keep their order. Ascending by date means the newest first.
void SortReplays(std::vector<ReplayPtr>& replays, int column, bool ascending);
