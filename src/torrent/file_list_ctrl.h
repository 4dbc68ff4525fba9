#pragma once

#include "controls/lists/custom_list_ctrl.h"
#include "torrent/torrent_table.h"

class FileListDialog;

/// The files in the search dialog. The item data of a row is its hash as a number.
class FileListCtrl : public CustomListCtrl
{
public:
    FileListCtrl(wxWindow* parent, FileListDialog& dialog);

    void AppendRow(const TorrentTable::Row& file);
    void SortList();
    void FitColumns();
    /// From top to bottom.
    wxArrayString GetSelectedHashes() const;

    void SetTipText(long, const wxPoint&) override { m_tip_text.clear(); }
    void HighlightItem(long) override {}

private:
    void OnColumnClick(wxListEvent& event) override;

    FileListDialog& m_dialog;
};
