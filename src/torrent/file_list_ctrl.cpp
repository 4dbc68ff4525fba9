#include "torrent/file_list_ctrl.h"

#include "base/algorithms.h"
#include "base/convert.h"
#include "base/safe_text.h"
#include "controls/art/icon_image_list.h"
#include "torrent/file_list_dialog.h"

namespace
{
enum Column
{
    NameColumn,
    TypeColumn,
    HashColumn,
    ColumnCount,
};

const char* const headings[ColumnCount] = {wxTRANSLATE("Name"), wxTRANSLATE("Type"), wxTRANSLATE("Hash")};

wxString GetTypeText(const TorrentTable::Row& file)
{
    return file.type == IGarvik::MT_MAP ? _("Map") : _("Mod");
}
} // namespace

FileListCtrl::FileListCtrl(wxWindow* parent, FileListDialog& dialog)
    : CustomListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                     wxLC_REPORT | wxLC_ALIGN_LEFT | wxSUNKEN_BORDER, "FileListCtrl", ColumnCount, false, 0),
      m_dialog(dialog)
{
    for (int column = 0; column < ColumnCount; ++column)
    {
        wxListItem heading;
        heading.SetText(wxGetTranslation(headings[column]));
        heading.SetImage(icons().ICON_EMPTY);
        InsertColumn(column, heading, heading.GetText());
        m_sortorder[column] = {column, 1};
    }
}

void FileListCtrl::AppendRow(const TorrentTable::Row& file)
{
    const long row = InsertItem(GetItemCount(), OneLine(file.name), -1);
    SetItemData(row, StringToLong(file.hash));
    SetItem(row, TypeColumn, GetTypeText(file));
    SetItem(row, HashColumn, OneLine(file.hash));
}

void FileListCtrl::SortList()
{
    // Looked up once for each row, not for each comparison.
    std::map<int32_t, std::array<wxString, HashColumn>> texts;
    for (long row = 0; row < GetItemCount(); ++row)
    {
        const auto hash = static_cast<int32_t>(GetItemData(row));
        if (const TorrentTable::RowPtr file = m_dialog.FindRowByHash(IntToWxString(hash)); file.ok())
            texts[hash] = {file->name.Upper(), GetTypeText(*file)};
    }
    SortRows([&](int32_t a, int32_t b, int column)
             { return column == HashColumn ? CompareValues(a, b) : texts[a][column].Cmp(texts[b][column]); });
}

void FileListCtrl::FitColumns()
{
    // A type is narrower than its heading with the arrow, and so is an empty column.
    for (int column = 0; column < ColumnCount; ++column)
        if (column == TypeColumn || !IsEmpty())
            SetColumnWidth(column, column == TypeColumn ? wxLIST_AUTOSIZE_USEHEADER : wxLIST_AUTOSIZE);
}

wxArrayString FileListCtrl::GetSelectedHashes() const
{
    wxArrayString hashes;
    for (const long row : GetSelectedRows())
        hashes.Add(GetItemText(row, HashColumn));
    return hashes;
}

void FileListCtrl::OnColumnClick(wxListEvent& event)
{
    if (event.GetColumn() == -1)
        return;
    MoveToFront(m_sortorder, event.GetColumn(), 2);
    SortList();
}
