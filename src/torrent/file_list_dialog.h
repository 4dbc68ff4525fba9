#pragma once

#include "torrent/torrent_table.h"

#include <wx/dialog.h>

class FileListCtrl;
class FileListFilter;
class wxStaticText;

/// Lets the player search the maps and games that the tracker had when the dialog opened, and download some.
/// It isn't modal, and destroys itself when it is closed.
class FileListDialog : public wxDialog
{
public:
    explicit FileListDialog(wxWindow* parent);

    /// Shows what the filter accepts, in the order of the hashes.
    void RefreshList();
    TorrentTable::RowPtr FindRowByHash(const wxString& hash) const;

private:
    bool AddRow(const TorrentTable::RowPtr& row);
    void OnDownload(wxCommandEvent& event);

    /// The table's own rows: their status is the current one.
    const std::map<wxString, TorrentTable::RowPtr> m_rows;
    FileListCtrl* m_list;
    FileListFilter* m_filter;
    wxStaticText* m_count_label;
};
