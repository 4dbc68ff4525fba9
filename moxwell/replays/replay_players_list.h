#pragma once

#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/lobby/replay.h"

/// The players of a recorded game, with how busy each was. The winners are green.
class ReplayPlayersList : public VirtualDrawTree
{
public:
    explicit ReplayPlayersList(wxWindow* parent);

    /// None empties it.
    void ShowReplay(const ReplayPtr& replay);

    /// Empty where the list shows nothing.
    wxString GetCellText(int row, int column) const;

private:
    void SortBy(int column);
    void Sort();
    void DrawCell(ListCell& cell) const;
    bool IsWinner(int row) const;

    ReplayPtr m_replay;
    std::vector<const TReplayPlayer*> m_players;
    int m_sort_column;
    bool m_is_ascending = true;
};
