#pragma once

#include "controls/lists/custom_list_ctrl.h"
#include "torrent/torrent_status.h"

class Ui;

/// The transfers on the page of the downloads. The page fills the rows; their item data are the keys of its records.
class TorrentListCtrl : public CustomListCtrl
{
public:
    enum Column
    {
        Name,
        Copies,
        Downloaded,
        Uploaded,
        Status,
        Progress,
        UploadRate,
        DownloadRate,
        RemainingTime,
        FileSize,
        ColumnCount,
    };

    TorrentListCtrl(wxWindow* parent, Ui& ui);

    /// What the rows are sorted by. It has to live as long as the list.
    void SetRecordMap(const TorrentStatusMap* records) { m_records = records; }
    void SortRows();

    void SetTipText(long, const wxPoint&) override { m_tip_text.clear(); }
    void HighlightItem(long) override {}

private:
    int MeasureColumn(int column) const;
    void FitColumns();
    void OnSize(wxSizeEvent& event);
    void OnColumnClick(wxListEvent& event) override;

    const TorrentStatusMap* m_records = nullptr;
};
