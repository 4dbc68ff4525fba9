#include "torrent/main_torrent_tab.h"

#include "base/convert.h"
#include "controls/aui_manager.h"
#include "controls/color_button.h"
#include "torrent/file_list_dialog.h"
#include "torrent/torrent_list_ctrl.h"
#include "torrent/torrent_wrapper.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace
{
constexpr double kilobyte = 1024;
constexpr double megabyte = 1024 * 1024;

std::pair<wxColour, wxString> Describe(TorrentWrapper::ConnectionState state)
{
    switch (state)
    {
    case TorrentWrapper::ConnectionState::not_connected:
        return {{255, 0, 0}, _("Status: not connected")};
    case TorrentWrapper::ConnectionState::connected:
        return {{0, 255, 0}, _("Status: connected")};
    case TorrentWrapper::ConnectionState::in_game:
        return {{0, 0, 255}, _("Status: throttled or paused (ingame)")};
    }
    return {{255, 255, 255}, _("Status: unknown")};
}

wxString Describe(RowStatus status)
{
    switch (status)
    {
    case RowStatus::seeding:
        return _("seeding");
    case RowStatus::leeching:
        return _("leeching");
    case RowStatus::queued:
        return _("queued");
    default:
        return "";
    }
}

/// True when the label has said something else.
bool ShowText(wxStaticText& label, const wxString& text)
{
    if (label.GetLabel() == text)
        return false;
    label.SetLabel(text);
    return true;
}

/// In seconds; -1 when there is no telling.
int EstimateRemainingTime(const TorrentStatusRecord& record)
{
    if (!(record.progress > 0 && record.download_rate > 0))
        return -1;
    // A download that was resumed has more than it has downloaded since.
    const double present = std::max<double>(record.downloaded, double{record.progress} * record.filesize);
    const double seconds = std::max(0.0, record.filesize - present) / record.download_rate;
    return seconds <= std::numeric_limits<int>::max() ? static_cast<int>(seconds) : -1;
}
} // namespace

MainTorrentTab::MainTorrentTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent)
{
    RegisterPane(*this, "maintorrenttab");

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(new wxStaticText(this, wxID_ANY, _("Transfers in progress: ")), wxSizerFlags().Border(wxALL, 5));
    m_transfer_list = new TorrentListCtrl(this, ui);
    m_transfer_list->SetRecordMap(&m_records);
    sizer->Add(m_transfer_list, wxSizerFlags(1).Expand().Border(wxALL, 5));
    sizer->Add(CreateInfo(), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, 5));
    sizer->Add(CreateButtons());
    SetSizer(sizer);
    SetScrollRate(3, 3);
    OnUpdate();
}

wxSizer* MainTorrentTab::CreateInfo()
{
    m_outgoing_label = new wxStaticText(this, wxID_ANY, _("Total Outgoing: "));
    m_incoming_label = new wxStaticText(this, wxID_ANY, _("Total Incoming: "));
    m_status_swatch = new ColorButton(this, wxID_ANY, *wxWHITE, wxDefaultPosition, wxDefaultSize, wxBORDER_NONE);
    m_status_swatch->DisableFocusFromKeyboard();
    m_status_label = new wxStaticText(this, wxID_ANY, _("unknown"));

    const wxSizerFlags centred = wxSizerFlags().CentreVertical();
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_outgoing_label, centred);
    row->AddSpacer(20);
    row->Add(m_incoming_label, centred);
    row->AddStretchSpacer();
    row->Add(m_status_swatch, centred);
    row->AddSpacer(5);
    row->Add(m_status_label, centred);
    return row;
}

wxSizer* MainTorrentTab::CreateButtons()
{
    m_cancel_button = new wxButton(this, wxID_ANY, _("Cancel Download"));
    m_publish_button = new wxButton(this, wxID_ANY, _("Publish new file"));
    m_search_button = new wxButton(this, wxID_ANY, _("Search file"));
    m_cancel_button->Bind(wxEVT_BUTTON, &MainTorrentTab::OnCancelDownload, this);
    m_search_button->Bind(wxEVT_BUTTON, &MainTorrentTab::OnSearchFile, this);

    auto* row = new wxGridSizer(3);
    for (wxButton* button : {m_cancel_button, m_publish_button, m_search_button})
        row->Add(button, wxSizerFlags().Expand().Border(wxALL, 5));
    return row;
}

void MainTorrentTab::OnUpdate()
{
    bool is_news = ShowConnectionState();
    ShowTransfers();
    const TorrentStatusRecord& totals = m_records.at(torrent_totals_key);
    is_news |=
        ShowText(*m_outgoing_label, wxString::Format(_("Total Outgoing: %.2f KB/s"), totals.upload_rate / kilobyte));
    is_news |=
        ShowText(*m_incoming_label, wxString::Format(_("Total Incoming: %.2f KB/s"), totals.download_rate / kilobyte));
    if (is_news)
        Layout();
}

bool MainTorrentTab::ShowConnectionState()
{
    for (wxButton* button : {m_cancel_button, m_publish_button, m_search_button})
        button->Enable(torrent().IsConnectedToTracker());
    const auto [colour, text] = Describe(torrent().GetConnectionState());
    if (colour != m_status_swatch->GetColor())
        m_status_swatch->SetColor(colour);
    return ShowText(*m_status_label, text);
}

void MainTorrentTab::ShowTransfers()
{
    TorrentStatusMap records = torrent().GetTransferStatus();
    const bool has_transfers = records.size() > 1;
    // Most of the time.
    if (!has_transfers && m_transfer_list->GetItemCount() == 0)
    {
        m_records = std::move(records);
        return;
    }

    m_transfer_list->SaveSelection();
    m_transfer_list->DeleteAllItems();
    m_records = std::move(records);
    for (auto& [key, record] : m_records)
        if (key != torrent_totals_key)
            AppendTransferRow(record);
    m_transfer_list->SortRows();
    m_transfer_list->RestoreSelection();
    if (m_transfer_list->GetSelectedItemCount() == 0)
        m_transfer_list->ResetSelection();
}

void MainTorrentTab::AppendTransferRow(TorrentStatusRecord& record)
{
    const long row = m_transfer_list->InsertItem(m_transfer_list->GetItemCount(), record.name, -1);
    m_transfer_list->SetItemData(row, StringToLong(record.hash));
    FillTransferRow(row, record);
}

void MainTorrentTab::FillTransferRow(long row, TorrentStatusRecord& record)
{
    record.eta = EstimateRemainingTime(record);
    const wxString cells[TorrentListCtrl::ColumnCount] = {
        record.name,
        record.numcopies > 0 ? FloatToWxString(record.numcopies) : _("not available"),
        FloatToWxString(record.downloaded / megabyte),
        FloatToWxString(record.uploaded / megabyte),
        Describe(record.status),
        FloatToWxString(record.progress * 100),
        FloatToWxString(record.upload_rate / kilobyte),
        FloatToWxString(record.download_rate / kilobyte),
        (record.eta >= 0 ? IntToWxString(record.eta) : "inf.") + " s",
        wxString::FromCDouble(record.filesize / megabyte, 3),
    };
    for (int column = 0; column < TorrentListCtrl::ColumnCount; ++column)
        m_transfer_list->SetItem(row, column, cells[column]);
}

void MainTorrentTab::OnCancelDownload(wxCommandEvent&)
{
    // -1 is a hash like any other.
    if (m_transfer_list->GetSelectedItemCount() == 0)
        return;
    torrent().RemoveTorrentByHash(m_records.at(static_cast<int32_t>(m_transfer_list->GetSelectedData())).hash);
    OnUpdate();
}

void MainTorrentTab::OnSearchFile(wxCommandEvent&)
{
    (new FileListDialog(this))->Show();
}
