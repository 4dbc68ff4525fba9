#pragma once

#include "controls/lists/column_list_ctrl.h"

#include <functional>

/// The base of the lists that keep their rows in the control. A row is told apart by its item data.
class CustomListCtrl : public ColumnListCtrl
{
public:
    CustomListCtrl(wxWindow* parent, wxWindowID id, const wxPoint& position, const wxSize& size, long style,
                   const wxString& settings_name, unsigned column_count, bool highlight, int highlight_action);

    /// Colours one row, usually with `HighlightItemUser`.
    virtual void HighlightItem(long row) = 0;
    void HighlightItemUser(long row, const wxString& nick);
    void UpdateHighlights();

    // Columns are inserted from left to right.
    void InsertColumn(long column, const wxString& heading, int format, int width, const wxString& tooltip,
                      bool resizable = true);
    void InsertColumn(long column, const wxListItem& item, const wxString& tooltip, bool resizable = true);

    /// The item data of the selected row; -1 without one.
    long GetSelectedData() const { return m_selected_data; }
    long GetIndexFromData(long data) const;

    // Around everything that moves rows, so that the same row is selected afterwards.
    void SaveSelection();
    void RestoreSelection();
    void ResetSelection();

    void SelectAll();
    void InvertSelection();

protected:
    /// Compares the item data of two rows in one column: negative when a comes first in ascending order.
    using CompareFunction = std::function<int(long a, long b, int column)>;

    /// Sorts the rows by `m_sortorder`. Equal rows keep their places, selected ones stay selected.
    void SortRows(const CompareFunction& compare);

    void OnItemSelected(wxListEvent& event) override;
    void OnItemDeselected(wxListEvent& event) override;

    /// For the lists that can be sorted: a direction above 0 is ascending.
    SortOrder m_sortorder;

private:
    long m_selected_data = -1;
    long m_saved_data = -1;
    long m_saved_index = -1;
    const wxColour m_background_colour;
};
