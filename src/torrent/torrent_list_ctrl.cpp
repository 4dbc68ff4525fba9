#include "torrent/torrent_list_ctrl.h"

#include "base/algorithms.h"
#include "controls/art/icon_image_list.h"
#include "settings/settings.h"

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
    /// The texts of its cells that may be wider than the heading. Which one is depends on the language.
    std::vector<const char*> wide_cells;
    int (*compare)(const Record& a, const Record& b);
};

constexpr int column_margins = 9;
constexpr int narrowest_name = 100;

const ColumnDescription columns[TorrentListCtrl::ColumnCount] = {
    {wxTRANSLATE("Name"), "Name", {}, CompareBy<&Record::name>},
    {wxTRANSLATE("numcopies"), "complete numcopies", {"not available"}, CompareBy<&Record::numcopies>},
    {wxTRANSLATE("MB downloaded"), "MB downloaded", {}, CompareBy<&Record::downloaded>},
    {wxTRANSLATE("MB uploaded"), "MB uploaded", {}, CompareBy<&Record::uploaded>},
    {wxTRANSLATE("status"), "status", {"seeding", "leeching", "queued"}, CompareBy<&Record::status>},
    // xgettext:no-c-format
    {wxTRANSLATE("% complete"), "% complete", {}, CompareBy<&Record::progress>},
    {wxTRANSLATE("KB/s up"), "KB/s upload", {"1234.56"}, CompareBy<&Record::upload_rate>},
    {wxTRANSLATE("KB/s down"), "KB/s download", {"1234.56"}, CompareBy<&Record::download_rate>},
    {wxTRANSLATE("ETA (s)"), "Estimated time of arrival", {"1234 s"}, CompareBy<&Record::eta>},
    {wxTRANSLATE("Filesize (MB)"), "Filesize", {}, CompareBy<&Record::filesize>},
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
    }
    m_sortorder = {{0, {Name, 1}}, {1, {Progress, 1}}, {2, {Downloaded, 1}}, {3, {Name, -1}}};
    Bind(wxEVT_SIZE, &TorrentListCtrl::OnSize, this);
}

int TorrentListCtrl::MeasureColumn(int column) const
{
    const auto measure = [this](const char* text) { return GetTextExtent(wxGetTranslation(text)).x; };
    const int arrow = column == m_sortorder.at(0).column ? icons().GetSize().x : 0;
    int width = measure(columns[column].heading) + arrow;
    for (const char* text : columns[column].wide_cells)
        width = std::max(width, measure(text));
    return width + FromDIP(column_margins);
}

/// Ten columns fit into a small window only when none is wider than its texts; the name gets the rest.
/// Only the widths that the player has dragged are stored, and they win.
void TorrentListCtrl::FitColumns()
{
    const auto set_width = [this](int column, int width)
    {
        const int stored = settings().GetColumnWidth(m_settings_name, column);
        wxListCtrl::SetColumnWidth(column, stored > 0 ? stored : width);
    };
    int rest = GetClientSize().x;
    for (int column = Name + 1; column < ColumnCount; ++column)
    {
        set_width(column, MeasureColumn(column));
        rest -= GetColumnWidth(column);
    }
    set_width(Name, std::max(rest, FromDIP(narrowest_name)));
}

void TorrentListCtrl::OnSize(wxSizeEvent& event)
{
    FitColumns();
    event.Skip();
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
    FitColumns();
    SortRows();
}
