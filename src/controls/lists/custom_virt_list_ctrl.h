#pragma once

#include "base/globals_manager.h"
#include "controls/art/colour_utils.h"
#include "controls/lists/column_list_ctrl.h"
#include "settings/settings.h"

#include <wx/wupdlock.h>

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

/// The base of the large lists: the rows are elements of `m_data`, and only what is visible is ever drawn.
/// A subclass fills `m_data`, sets the item count and answers `GetWholeText`, `OnGetItemImage` and the like.
template <class T>
class CustomVirtListCtrl : public ColumnListCtrl
{
public:
    /// Negative when a comes before b in this column; already multiplied by the direction.
    using CompareFunction = std::function<int(const T& a, const T& b, int column, int direction)>;

    /// Places a before b when the first of the sort levels that tells them apart does.
    struct ItemComparator
    {
        bool operator()(const T& a, const T& b) const;

        SortOrder& order;
        CompareFunction compare;
        int levels;
    };

    CustomVirtListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, long style,
                       const wxString& settings_name, unsigned column_count, unsigned sort_criteria_count,
                       CompareFunction compare, bool highlight, int highlight_action);
    ~CustomVirtListCtrl() override;

    void AddColumn(long column, int width, const wxString& heading, const wxString& tooltip, bool resizable = true);

    /// Sorts when forced or when `MarkDirtySort` was called.
    void SortList(bool force = false);
    void RefreshVisibleItems();
    virtual void Clear();

    /// The row of an element; -1 when it isn't in the list.
    virtual long GetIndexFromData(const T& data) const = 0;
    /// An empty element (null for pointers) without a selected row.
    T GetSelectedData() const { return GetDataFromIndex(m_selected_index); }
    virtual T GetDataFromIndex(long row) const;

    // Around everything that moves rows, so that the same elements are selected afterwards.
    void SaveSelection();
    void RestoreSelection();
    void ResetSelection() { m_saved_selection.clear(); }

protected:
    /// Sorts `m_data` with `m_comparator`; equal elements keep their places, the selected ones stay selected.
    virtual void Sort();

    /// Takes one element out; the selection stays with the others.
    void RemoveRow(long row);

    /// For `OnGetItemAttr`: the colour of the user's group, or null.
    wxItemAttr* HighlightItemUser(long row, const wxString& nick) const;

    static int CompareValues(int a, int b) { return (a > b) - (a < b); }
    static int CompareValuesUnsigned(unsigned a, unsigned b) { return (a > b) - (a < b); }

    void OnColumnClick(wxListEvent& event) override;

    std::vector<T> m_data;

    /// Shared by all lists of this kind; empty when the settings hold none: then fill in the default levels.
    static inline SortOrder m_sort_order;
    ItemComparator m_comparator;

private:
    std::vector<T> m_saved_selection;
    int m_sort_criteria_count;
};

template <class T>
bool CustomVirtListCtrl<T>::ItemComparator::operator()(const T& a, const T& b) const
{
    for (const auto& [level, key] : order)
    {
        if (level >= levels)
            break;
        if (const int result = compare(a, b, key.column, key.direction))
            return result < 0;
    }
    return false;
}

template <class T>
CustomVirtListCtrl<T>::CustomVirtListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size,
                                          long style, const wxString& settings_name, unsigned,
                                          unsigned sort_criteria_count, CompareFunction compare, bool highlight,
                                          int highlight_action)
    : ColumnListCtrl(parent, id, position, size, style | wxLC_VIRTUAL, settings_name, highlight, highlight_action),
      m_comparator{m_sort_order, std::move(compare), 3},
      m_sort_criteria_count(sort_criteria_count)
{
    m_sort_order = settings().GetSortOrder(m_settings_name);
}

template <class T>
CustomVirtListCtrl<T>::~CustomVirtListCtrl()
{
    try
    {
        settings().SetSortOrder(m_settings_name, m_sort_order);
    }
    catch (const GlobalDestroyedError&)
    {
        // The settings were saved before.
    }
}

template <class T>
void CustomVirtListCtrl<T>::AddColumn(long column, int width, const wxString& heading, const wxString& tooltip,
                                      bool resizable)
{
    InsertColumn(column, heading, wxLIST_FORMAT_LEFT, width);
    m_columns.push_back({tooltip, resizable});
    SetColumnWidth(column, width);
}

template <class T>
void CustomVirtListCtrl<T>::SortList(bool force)
{
    if (!m_sort_needed && !force)
        return;
    {
        const wxWindowUpdateLocker locker(this);
        Sort();
    }
    m_sort_needed = false;
    RefreshVisibleItems();
}

template <class T>
void CustomVirtListCtrl<T>::Sort()
{
    SaveSelection();
    // Most rows stand where they did, and the new ones at the end.
    const auto first_new = std::is_sorted_until(m_data.begin(), m_data.end(), m_comparator);
    std::stable_sort(first_new, m_data.end(), m_comparator);
    std::inplace_merge(m_data.begin(), first_new, m_data.end(), m_comparator);
    RestoreSelection();
}

template <class T>
void CustomVirtListCtrl<T>::RefreshVisibleItems()
{
    if (GetItemCount() == 0)
        return;
    const long top = GetTopItem();
    RefreshItems(top, std::min<long>(top + GetCountPerPage(), GetItemCount() - 1));
}

template <class T>
void CustomVirtListCtrl<T>::Clear()
{
    m_data.clear();
    SetItemCount(0);
    m_selected_index = -1;
    ResetSelection();
    Refresh();
}

template <class T>
T CustomVirtListCtrl<T>::GetDataFromIndex(long row) const
{
    return row >= 0 && row < static_cast<long>(m_data.size()) ? m_data[row] : T();
}

template <class T>
void CustomVirtListCtrl<T>::SaveSelection()
{
    m_saved_selection.clear();
    for (const long row : GetSelectedRows())
        m_saved_selection.push_back(GetDataFromIndex(row));
}

template <class T>
void CustomVirtListCtrl<T>::RestoreSelection()
{
    // For whoever follows the selection nothing has changed.
    const wxEventBlocker blocker(this, wxEVT_LIST_ITEM_SELECTED);
    SetItemState(-1, 0, wxLIST_STATE_SELECTED);
    m_selected_index = -1;
    for (const T& data : std::exchange(m_saved_selection, {}))
    {
        const long row = GetIndexFromData(data);
        if (row == -1)
            continue;
        // With the focus, so that the arrow keys go on from there.
        SetItemState(row, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED, wxLIST_STATE_SELECTED | wxLIST_STATE_FOCUSED);
        m_selected_index = row;
    }
}

template <class T>
void CustomVirtListCtrl<T>::RemoveRow(long row)
{
    DeleteItem(row);
    m_data.erase(m_data.begin() + row);
}

template <class T>
wxItemAttr* CustomVirtListCtrl<T>::HighlightItemUser(long, const wxString& nick) const
{
    // The control draws one row at a time, so that one object is enough.
    static wxItemAttr attribute;
    const auto colour = GetHighlightColour(nick);
    if (!colour)
        return nullptr;
    attribute.SetBackgroundColour(*colour);
    attribute.SetTextColour(TextColourOn(*colour));
    return &attribute;
}

template <class T>
void CustomVirtListCtrl<T>::OnColumnClick(wxListEvent& event)
{
    if (event.GetColumn() == -1)
        return;
    MoveToFront(m_sort_order, event.GetColumn(), m_sort_criteria_count);
    SortList(true);
}
