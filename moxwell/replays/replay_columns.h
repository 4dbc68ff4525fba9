#pragma once

// The columns of the list of replays: what each shows, in its cell and in its hint, and how it sorts.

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

/// The hint of a map that is installed shows its picture and its figures; for any other the size is empty.
wxSize MapHintSize(wxDC& dc, const wxString& map_name);
void DrawMapHint(wxDC& dc, const wxRect& rect, const wxString& map_name);
