#include "moxwell/filters/text_filter_list.h"

namespace
{
enum FilterColumn
{
    check_column,
    field_column,
    contains_column,
    value_column
};

wxString TextIn(int column, const TFilterText& filter)
{
    if (column == field_column)
        return TFilterText::FieldNames[filter.Type];
    if (column == contains_column)
        return filter.Contains ? "with" : "without";
    return filter.Value;
}

bool ComesBefore(int column, const TFilterText& a, const TFilterText& b)
{
    if (column == check_column)
        return a.Enabled < b.Enabled;
    return wxDictionaryStringSortAscending(TextIn(column, a), TextIn(column, b)) < 0;
}
} // namespace

TextFilterList::TextFilterList(wxWindow* page, const wxString& name, std::vector<Column> columns,
                               std::list<TFilterText>& filters, Handler on_change)
    : VirtualDrawTree(page, name, std::move(columns), multiple_selection),
      m_filters(filters),
      m_on_change(std::move(on_change)),
      m_sort_column(field_column)
{
    SetEmptyText("No text filters");
    OnDrawCell = [this](ListCell& cell)
    {
        if (cell.column == check_column)
            cell.DrawCheck(m_sorted[cell.row]->Enabled);
        else
            cell.DrawText(TextIn(cell.column, *m_sorted[cell.row]));
    };
    SetCheckColumn(check_column, [this](int row) { Toggle(row); });
    OnHeaderClick = [this](int column) { SortBy(column); };
}

void TextFilterList::Reload()
{
    SetRowCount(0); // a new filter may have the address of one that was selected
    ShowSorted();
}

void TextFilterList::Add(const TFilterText& filter)
{
    m_filters.push_back(filter);
    ShowSorted();
    m_on_change();
}

void TextFilterList::RemoveSelected()
{
    for (const int row : GetSelectedRows())
        m_filters.remove_if([&](const TFilterText& filter) { return &filter == m_sorted[row]; });
    ShowSorted();
    m_on_change();
}

void TextFilterList::RemoveAll()
{
    m_filters.clear();
    ShowSorted();
    m_on_change();
}

void TextFilterList::Toggle(int row)
{
    m_sorted[row]->Enabled = !m_sorted[row]->Enabled;
    RefreshRow(row);
    m_on_change();
}

void TextFilterList::SortBy(int column)
{
    m_is_ascending = column != m_sort_column || !m_is_ascending;
    m_sort_column = column;
    ShowSorted();
}

void TextFilterList::ShowSorted()
{
    m_sorted.clear();
    for (TFilterText& filter : m_filters)
        m_sorted.push_back(&filter);
    std::ranges::stable_sort(m_sorted,
                             [this](const TFilterText* a, const TFilterText* b)
                             {
                                 if (!m_is_ascending)
                                     std::swap(a, b);
                                 return ComesBefore(m_sort_column, *a, *b);
                             });
    SetRows(m_sorted);
    SetSortColumn(m_sort_column, m_is_ascending);
}
