/*
 * Keeps selection, colours and sort order right while rows move, by following the item data of a
 * row instead of its number. The selection handlers record both, SaveSelection and
 * RestoreSelection carry them across a change made by the caller, and SortRows does the same for
 * itself. Item data has to be different for each row, because a lookup stops at the first match.
 */
#include "controls/lists/custom_list_ctrl.h"

#include "controls/art/colour_utils.h"

#include <wx/wupdlock.h>

#include <unordered_map>

namespace
{

/// What the toolkit's sort gets to see of a list.
struct RowOrder
{
    // Gets item data, not row numbers, because that is what the toolkit's sort hands over.
    std::function<int(long, long)> compare;
    // The row of each item data before the sort.
    std::unordered_map<long, int> places;
};

// The toolkit takes a plain function and one integer, so the RowOrder travels as a pointer in that
// integer.
int wxCALLBACK CompareRows(wxIntPtr a, wxIntPtr b, wxIntPtr order)
{
    const auto& rows = *reinterpret_cast<const RowOrder*>(order);
    if (const int result = rows.compare(a, b))
        return result;
    // Keeps equal rows in their former order whatever the sort does with them: places 2 and 5 give
    // -3, so a stays in front.
    return rows.places.at(a) - rows.places.at(b);
}

} // namespace

CustomListCtrl::CustomListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, long style,
                               const wxString& settings_name, unsigned, bool highlight, int highlight_action)
    : ColumnListCtrl(parent, id, position, size, style, settings_name, highlight, highlight_action),
      m_background_colour(GetBackgroundColour())
{
}

void CustomListCtrl::HighlightItemUser(long row, const wxString& nick)
{
    const std::optional<wxColour> colour = GetHighlightColour(nick);
    // Both colours are set even without a highlight, as the row may still wear an earlier one.
    SetItemBackgroundColour(row, colour.value_or(m_background_colour));
    SetItemTextColour(row, colour ? TextColourOn(*colour) : GetTextColour());
}

void CustomListCtrl::UpdateHighlights()
{
    // Holds back the drawing until all rows have their colours.
    const wxWindowUpdateLocker locker(this);
    try
    {
        for (long row = 0; row < GetItemCount(); ++row)
            HighlightItem(row);
    }
    catch (const std::exception&)
    {
        // The other rows keep their colour until the next update.
    }
}

void CustomListCtrl::InsertColumn(long column, const wxString& heading, int format, int width, const wxString& tooltip,
                                  bool resizable)
{
    wxListCtrl::InsertColumn(column, heading, format, width);
    // Goes to the end whatever `column` says. In any other order of insertion, tips and resize
    // flags would belong to the wrong columns.
    m_columns.push_back({tooltip, resizable});
}

void CustomListCtrl::InsertColumn(long column, const wxListItem& item, const wxString& tooltip, bool resizable)
{
    wxListCtrl::InsertColumn(column, item);
    m_columns.push_back({tooltip, resizable});
}

long CustomListCtrl::GetIndexFromData(long data) const
{
    for (long row = 0; row < GetItemCount(); ++row)
        if (static_cast<long>(GetItemData(row)) == data)
            return row;
    return -1;
}

void CustomListCtrl::SaveSelection()
{
    m_saved_data = m_selected_data;
    m_saved_index = m_selected_index;
}

void CustomListCtrl::RestoreSelection()
{
    // Nothing was selected at the time of saving.
    if (m_saved_index < 0)
        return;
    const long row = GetIndexFromData(m_saved_data);
    if (row == -1)
        return;
    SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    m_selected_index = row;
    m_selected_data = m_saved_data;
}

void CustomListCtrl::ResetSelection()
{
    m_selected_data = m_selected_index = m_saved_data = m_saved_index = -1;
}

void CustomListCtrl::SelectAll()
{
    for (long row = 0; row < GetItemCount(); ++row)
        SetItemState(row, wxLIST_STATE_SELECTED, -1);
}

void CustomListCtrl::InvertSelection()
{
    for (long row = 0; row < GetItemCount(); ++row)
        SetItemState(row, GetItemState(row, -1) == 0 ? wxLIST_STATE_SELECTED : 0, -1);
}

void CustomListCtrl::SortRows(const CompareFunction& compare)
{
    RowOrder order;
    // The levels are tried from the lowest up, and the first that tells the rows apart decides. A
    // direction that isn't above 0 turns the sign around.
    order.compare = [&](long a, long b)
    {
        for (const auto& [level, key] : m_sortorder)
            if (const int result = compare(a, b, key.column))
                return key.direction > 0 ? result : -result;
        return 0;
    };
    // Must cover every row before the sort starts, since CompareRows looks places up with at(),
    // which throws for unknown data.
    for (long row = 0; row < GetItemCount(); ++row)
        order.places[GetItemData(row)] = row;
    // Remembered as item data, because the row numbers are worthless after the sort.
    std::vector<long> selected;
    for (const long row : GetSelectedRows())
        selected.push_back(GetItemData(row));

    const long current = GetNextItem(-1, wxLIST_NEXT_ALL, wxLIST_STATE_FOCUSED);
    const long current_data = current == -1 ? -1 : GetItemData(current);

    // The toolkit's sort forgets the selection, and the row that the arrow keys start from. For whoever follows them
    // nothing has changed.
    const wxEventBlocker blocker(this);
    // The sort is over when the call returns, so a pointer to the local order is enough.
    SortItems(CompareRows, reinterpret_cast<wxIntPtr>(&order));
    if (current != -1)
        SetItemState(GetIndexFromData(current_data), wxLIST_STATE_FOCUSED, wxLIST_STATE_FOCUSED);
    for (const long data : selected)
        SetItemState(GetIndexFromData(data), wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    // The blocked events can't update the index, so it is looked up again. The data of the
    // selected row hasn't changed.
    if (m_selected_index != -1)
        m_selected_index = GetIndexFromData(m_selected_data);
}

void CustomListCtrl::OnItemSelected(wxListEvent& event)
{
    ColumnListCtrl::OnItemSelected(event);
    m_selected_data = GetItemData(event.GetIndex());
}

void CustomListCtrl::OnItemDeselected(wxListEvent& event)
{
    // Does without the base's handler, so that index and data are cleared together or not at all.
    if (static_cast<long>(GetItemData(event.GetIndex())) == m_selected_data)
        m_selected_index = m_selected_data = -1;
}
