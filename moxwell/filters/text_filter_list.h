#pragma once

#include "moxwell/filters/records.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/virtual_draw_tree.h"

/// Shows the text filters of a panel. The player ticks, sorts and selects them here.
class TextFilterList : public VirtualDrawTree
{
public:
    /// The columns are a check box, the field, "with" or "without", and the value. `on_change` runs after each change
    /// but `Reload`.
    TextFilterList(wxWindow* page, const wxString& name, std::vector<Column> columns, std::list<TFilterText>& filters,
                   Handler on_change);

    /// After all filters have been replaced.
    void Reload();
    void Add(const TFilterText& filter);
    void RemoveSelected();
    void RemoveAll();

private:
    void Toggle(int row);
    void SortBy(int column);
    void ShowSorted();

    std::list<TFilterText>& m_filters;
    const Handler m_on_change;
    std::vector<TFilterText*> m_sorted;
    int m_sort_column;
    bool m_is_ascending = true;
};
