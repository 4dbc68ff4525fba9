#include "torrent/torrent_list_ctrl.h"

#include "base/algorithms.h"
#include "controls/art/icon_image_list.h"

#include <cmath>

namespace
{
using Record = TorrentStatusRecord;

template <auto field>
int CompareBy(const Record& a, const Record& b)
{
    // What is not a number comes last.
    if constexpr (std::is_same_v<decltype(field), float Record::*>)
        if (std::isnan(a.*field) || std::isnan(b.*field))
            return std::isnan(a.*field) - std::isnan(b.*field);
    return CompareValues(a.*field, b.*field);
}

struct ColumnDescription
{
    const char* heading;
    const char* tooltip;
    int width;
    int (*compare)(const Record& a, const Record& b);
};

constexpr int fit_heading = wxLIST_AUTOSIZE_USEHEADER;

const ColumnDescription columns[TorrentListCtrl::ColumnCount] = {
    {wxTRANSLATE("Name"), "Name", 250, CompareBy<&Record::name>},
    {wxTRANSLATE("numcopies"), "complete numcopies", fit_heading, CompareBy<&Record::numcopies>},
    {wxTRANSLATE("MB downloaded"), "MB downloaded", fit_heading, CompareBy<&Record::downloaded>},
    {wxTRANSLATE("MB uploaded"), "MB uploaded", 100, CompareBy<&Record::uploaded>},
    {wxTRANSLATE("status"), "status", 70, CompareBy<&Record::status>},
    // xgettext:no-c-format
    {wxTRANSLATE("% complete"), "% complete", 100, CompareBy<&Record::progress>},
    {wxTRANSLATE("KB/s up"), "KB/s upload", 70, CompareBy<&Record::upload_rate>},
    {wxTRANSLATE("KB/s down"), "KB/s download", 80, CompareBy<&Record::download_rate>},
    {wxTRANSLATE("ETA (s)"), "Estimated time of arrival", fit_heading, CompareBy<&Record::eta>},
    {wxTRANSLATE("Filesize (MB)"), "Filesize", fit_heading, CompareBy<&Record::filesize>},
};
} // namespace

TorrentListCtrl::TorrentListCtrl(wxWindow* parent, Ui&)
    : CustomListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                     wxLC_REPORT | wxLC_ALIGN_LEFT | wxLC_SINGLE_SEL | wxSUNKEN_BORDER, "TorrentListCtrl", ColumnCount,
                     false, 0)
{
    for (int column = 0; column < ColumnCount; ++column)
    {
        wxListItem heading;
        heading.SetText(wxGetTranslation(columns[column].heading));
        heading.SetImage(icons().ICON_EMPTY);
        InsertColumn(column, heading, columns[column].tooltip);
        SetColumnWidth(column, columns[column].width);
    }
    m_sortorder = {{0, {Name, 1}}, {1, {Progress, 1}}, {2, {Downloaded, 1}}, {3, {Name, -1}}};
}

void TorrentListCtrl::SortRows()
{
    CustomListCtrl::SortRows([this](int32_t a, int32_t b, int column)
                             { return columns[column].compare(m_records->at(a), m_records->at(b)); });
}

void TorrentListCtrl::OnColumnClick(wxListEvent& event)
{
    if (event.GetColumn() == -1)
        return;
    MoveToFront(m_sortorder, event.GetColumn(), 3);
    SortRows();
}
