/*
 * Shows replays as rows of a report list, one cell for each column. A row carries just the id of
 * its replay, and whatever needs the record, be it a tooltip, a comparison or a download, looks it
 * up in the ReplayList by that id. GetCellText makes the texts for the cells, the tooltips and the
 * comparison of text columns, so these agree with each other except for the tooltip of a map. New
 * rows enter at the top through InsertAtTop, and the page filters through KeepOnly, which either
 * deletes single rows or fills the list anew. A click on a heading changes the order of the sort
 * keys and then sorts the rows.
 */
#include "replay/replay_list_ctrl.h"

#include "base/algorithms.h"
#include "base/checks.h"
#include "controls/art/icon_image_list.h"
#include "replay/replay_list.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

namespace
{
// The two are negatives of each other, so a minus sign turns a direction round.
constexpr int ascending = 1;
constexpr int descending = -1;

// The heading is merely marked for translation here. The constructor translates it, when the
// language is known.
struct ColumnLook
{
    const char* heading;
    const char* tip;
    // Negative, so the constructor can tell it from a width in pixels.
    int width = wxLIST_AUTOSIZE_USEHEADER;
};

// Indexed by Column, so the entries must stand in the order of that enum.
const ColumnLook columns[ReplayListCtrl::ColumnCount] = {
    {wxTRANSLATE("Date"), "Date of recording", 160},
    {wxTRANSLATE("Mod"), "Modname", 140},
    {wxTRANSLATE("Map"), "Mapname", 140},
    {wxTRANSLATE("Players"), "Number of players"},
    {wxTRANSLATE("Duration"), "Duration"},
    {wxTRANSLATE("Orvel Version"), "Orvel Version"},
    {wxTRANSLATE("Filesize"), "Filesize in kilobyte"},
    {wxTRANSLATE("File"), "Filename", 180},
};

wxString GetCellText(const Replay& replay, int column)
{
    switch (column)
    {
    case ReplayListCtrl::ColumnDate:
        return replay.date;
    case ReplayListCtrl::ColumnMod:
        return replay.mod_name;
    case ReplayListCtrl::ColumnMap:
        return replay.battle.GetHostMapName();
    case ReplayListCtrl::ColumnPlayers:
        return std::to_string(replay.CountPlayers());
    case ReplayListCtrl::ColumnDuration:
        // 3725 seconds give 1 hour, 125 / 60 = 2 minutes and 5 seconds: "01:02:05".
        return wxString::Format("%02d:%02d:%02d", replay.duration / 3600, replay.duration % 3600 / 60,
                                replay.duration % 60);
    case ReplayListCtrl::ColumnVersion:
        return replay.orvel_version;
    case ReplayListCtrl::ColumnSize:
        // Rounds down: 2047 bytes are "1 KB", and anything below 1024 is "0 KB".
        return std::to_string(replay.size / 1024) + " KB";
    case ReplayListCtrl::ColumnFile:
        return replay.filename.AfterLast(wxFILE_SEP_PATH);
    default:
        return {};
    }
}

// Numbers are compared as numbers, because as text "10 KB" would come before "9 KB". The other
// columns compare what their cells show. That suits the date too, as it is written with the year
// first.
int CompareItems(const Replay& a, const Replay& b, int column)
{
    switch (column)
    {
    case ReplayListCtrl::ColumnPlayers:
        return CompareValues(a.CountPlayers(), b.CountPlayers());
    case ReplayListCtrl::ColumnDuration:
        return CompareValues(a.duration, b.duration);
    case ReplayListCtrl::ColumnSize:
        return CompareValues(a.size, b.size);
    default:
        return CompareValues(GetCellText(a, column), GetCellText(b, column));
    }
}
} // namespace

ReplayListCtrl::ReplayListCtrl(wxWindow* parent, ReplayList& replays, Ui& ui)
    : CustomListCtrl(parent, ListId, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_SINGLE_SEL | wxBORDER_THEME,
                     "replaylistctrl", ColumnCount, false, 0),
      m_replaylist(replays),
      m_ui(ui)
{
    for (int column = 0; column < ColumnCount; ++column)
    {
        const auto& [text, tip, width] = columns[column];
        wxListItem heading;
        heading.SetText(wxGetTranslation(text));
        // Keeps the place of the arrow.
        heading.SetImage(icons().ICON_EMPTY);
        InsertColumn(column, heading, tip);
        // Real widths are scaled to the resolution of the screen. The negative ones are special
        // values of wxWidgets and must arrive unchanged.
        SetColumnWidth(column, width > 0 ? FromDIP(width) : width);
    }
    // Level 0 is the leading key. As the date already stands there, descending, a first click on
    // its heading gives ascending order.
    m_sortorder = {{0, {ColumnDate, descending}},
                   {1, {ColumnMod, ascending}},
                   {2, {ColumnMap, ascending}},
                   {3, {ColumnPlayers, ascending}}};

    m_popup.Append(DownloadMapId, _("Download &map"));
    m_popup.Append(DownloadModId, _("Download m&od"));
    // The commands of a popup menu go to the window that opened it, so the list itself handles
    // them.
    Bind(wxEVT_MENU, &ReplayListCtrl::OnDLMap, this, DownloadMapId);
    Bind(wxEVT_MENU, &ReplayListCtrl::OnDLMod, this, DownloadModId);
    Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, &ReplayListCtrl::OnListRightClick, this);
}

// Sorting and inserting change the number of a row but not its id, so go through here rather than
// keep row numbers. The row must exist.
const Replay& ReplayListCtrl::GetReplayAt(long row) const
{
    return m_replaylist.GetReplay(GetItemData(row));
}

// Also null when the selected id is no longer in the ReplayList, so the callers need just one
// test.
const Replay* ReplayListCtrl::GetSelectedReplay() const
{
    const long id = GetSelectedData();
    return id != -1 && m_replaylist.ReplayExists(id) ? &m_replaylist.GetReplay(id) : nullptr;
}

// InsertItem writes the date into the first column and returns the new row, which FillReplayRow
// completes.
void ReplayListCtrl::InsertAtTop(const Replay& replay)
{
    FillReplayRow(InsertItem(0, replay.date, -1), replay);
    // The rows below have moved down by one, and the selected row with them.
    if (m_selected_index != -1)
        ++m_selected_index;
}

void ReplayListCtrl::FillReplayRow(long row, const Replay& replay)
{
    ASSERT_LOGIC(row != -1, "index = -1");
    SetItemData(row, replay.id);
    // Begins after the date, which InsertAtTop has already written.
    for (int column = ColumnDate + 1; column < ColumnCount; ++column)
        SetItem(row, column, GetCellText(replay, column));
}

// Asks the predicate exactly once for each row. ReplayTab::UpdateList relies on this, as its
// predicate changes a set when it is asked.
void ReplayListCtrl::KeepOnly(const std::function<bool(const Replay&)>& accepts)
{
    // Both from the bottom upwards.
    std::vector<const Replay*> staying;
    std::vector<long> leaving;
    for (long row = GetItemCount() - 1; row >= 0; --row)
    {
        const Replay& replay = GetReplayAt(row);
        accepts(replay) ? staying.push_back(&replay) : leaving.push_back(row);
    }

    // A row costs as much to delete as to insert, but all of them go at once.
    if (leaving.size() > staying.size())
        return Refill(staying);
    // The higher rows go first, so the remaining numbers stay right: when rows 1 and 4 leave,
    // deleting 4 doesn't move row 1.
    for (const long row : leaving)
        DeleteItem(row);
}

// Expects the replays from the bottom row upwards. As each one is put on top of the one before,
// the old order comes back.
void ReplayListCtrl::Refill(const std::vector<const Replay*>& replays)
{
    // Remembered by id, since the row will have another number afterwards.
    const long selected = GetSelectedData();
    // The pointers in the vector lead to records of the ReplayList, not to rows, so they outlive
    // this.
    DeleteAllItems();
    ResetSelection();
    for (const Replay* replay : replays)
        InsertAtTop(*replay);
    // No row is found when the selected replay was among those that left.
    if (const long row = GetIndexFromData(selected); row != -1)
        SetItemState(row, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED);
}

// The cell of a map shows the name from the start script, while its tooltip shows the one from the
// file name.
void ReplayListCtrl::SetTipText(long row, const wxPoint& position)
{
    const Replay& replay = GetReplayAt(row);
    const int column = GetColumnFromPosition(position.x);
    const wxString text = column == ColumnMap ? replay.map_name : GetCellText(replay, column);
    m_tip_text = TooltipIfEnabled(text.wc_str());
}

// The sort keys stay as they are, so a later click on the same heading still reverses its
// direction.
void ReplayListCtrl::ClearSortIcon()
{
    SetColumnImage(m_sortorder[0].column, icons().ICON_EMPTY);
}

void ReplayListCtrl::OnColumnClick(wxListEvent& event)
{
    const int column = event.GetColumn();
    wxLogMessage("click col: %d", column);
    // A click beside the last heading belongs to no column.
    if (column == -1)
        return;

    // A second click on the leading column reverses it, and another column begins descending. This
    // must be worked out before MoveToFront changes what stands at level 0.
    const int direction = column == m_sortorder[0].column ? -m_sortorder[0].direction : descending;
    MoveToFront(m_sortorder, column, m_sortorder.size() - 1);
    m_sortorder[0].direction = direction;
    SetColumnImage(column, direction == ascending ? icons().ICON_SORT_UP : icons().ICON_SORT_DOWN);
    // The direction is logged as 1 for ascending and 0 for descending.
    for (const auto& [level, key] : m_sortorder)
        wxLogMessage("sorting level%d by %d direction %d", level, key.column, key.direction == ascending);
    Sort();
}

void ReplayListCtrl::Sort()
{
    // The comparison gets item data, which are ids and not row numbers. It knows nothing of the
    // direction, which stands in m_sortorder.
    SortRows([this](long a, long b, int column)
             { return CompareItems(m_replaylist.GetReplay(a), m_replaylist.GetReplay(b), column); });
}

void ReplayListCtrl::OnListRightClick(wxListEvent& event)
{
    // A list that never had the focus reports the click twice, first without a row.
    if (event.GetIndex() != -1)
        PopupMenu(&m_popup);
}

void ReplayListCtrl::OnDLMap(wxCommandEvent&)
{
    // The replay is looked up when the command arrives, not when the menu opens. Without a
    // selection nothing happens.
    if (const Replay* replay = GetSelectedReplay())
        m_ui.DownloadMap(replay->battle.GetHostMapHash(), replay->battle.GetHostMapName());
}

void ReplayListCtrl::OnDLMod(wxCommandEvent&)
{
    if (const Replay* replay = GetSelectedReplay())
        m_ui.DownloadMod(replay->battle.GetHostModHash(), replay->battle.GetHostModName());
}
