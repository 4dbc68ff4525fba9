#pragma once

#include "torrent/torrent_status.h"

#include <wx/scrolwin.h>

class ColorButton;
class TorrentListCtrl;
class Ui;
class wxButton;
class wxStaticText;

/// The page "Downloads": what the torrent system transfers, and the state of its link to the tracker.
class MainTorrentTab : public wxScrolledWindow
{
public:
    MainTorrentTab(wxWindow* parent, Ui& ui);

    /// Shows how things are now.
    void OnUpdate();

private:
    wxSizer* CreateInfo();
    wxSizer* CreateButtons();
    /// True when the text has changed.
    bool ShowConnectionState();
    void ShowTransfers();
    void AppendTransferRow(TorrentStatusRecord& record);
    void FillTransferRow(long row, TorrentStatusRecord& record);

    void OnCancelDownload(wxCommandEvent& event);
    void OnSearchFile(wxCommandEvent& event);

    wxStaticText* m_incoming_label;
    wxStaticText* m_outgoing_label;
    wxStaticText* m_status_label;
    wxButton* m_cancel_button;
    wxButton* m_publish_button;
    wxButton* m_search_button;
    ColorButton* m_status_swatch;
    TorrentListCtrl* m_transfer_list;
    /// What the list shows.
    TorrentStatusMap m_records;
};
