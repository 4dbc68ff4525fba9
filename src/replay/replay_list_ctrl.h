#pragma once

#include "controls/lists/custom_list_ctrl.h"

#include <wx/menu.h>

class ReplayList;
class Ui;
struct Replay;

/// A row for each replay that its page gives it, with the replay's id as item data. Only a click on a heading sorts.
class ReplayListCtrl : public CustomListCtrl
{
public:
    enum Column
    {
        ColumnDate,
        ColumnMod,
        ColumnMap,
        ColumnPlayers,
        ColumnDuration,
        ColumnVersion,
        ColumnSize,
        ColumnFile,
        ColumnCount
    };

    enum Id
    {
        ListId,
        DownloadModId,
        DownloadMapId
    };

    ReplayListCtrl(wxWindow* parent, ReplayList& replays, Ui& ui);

    void InsertAtTop(const Replay& replay);
    /// Takes out the rows of the replays that aren't accepted. The others keep their order, and the selection.
    void KeepOnly(const std::function<bool(const Replay&)>& accepts);
    void ClearSortIcon();

    void SetTipText(long row, const wxPoint& position) override;
    /// A replay belongs to no group of users.
    void HighlightItem(long) override {}

private:
    const Replay& GetReplayAt(long row) const;
    /// Null when no row is selected.
    const Replay* GetSelectedReplay() const;
    void FillReplayRow(long row, const Replay& replay);
    void Refill(const std::vector<const Replay*>& replays);
    void Sort();
    void OnColumnClick(wxListEvent& event) override;
    void OnListRightClick(wxListEvent& event);
    void OnDLMap(wxCommandEvent& event);
    void OnDLMod(wxCommandEvent& event);

    ReplayList& m_replaylist;
    Ui& m_ui;
    wxMenu m_popup;
};
