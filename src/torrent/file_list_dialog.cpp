#include "torrent/file_list_dialog.h"

#include "common/window_utils.h"
#include "torrent/file_list_ctrl.h"
#include "torrent/file_list_filter.h"
#include "torrent/torrent_wrapper.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

FileListDialog::FileListDialog(wxWindow* parent)
    : wxDialog(parent, wxID_ANY, _("Search and download files"), wxDefaultPosition, wxDefaultSize,
               wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
      m_rows(torrent().GetTable().ByHashIndex())
{
    m_list = new FileListCtrl(this, *this);
    m_filter = new FileListFilter(this, *this);
    auto* download = new wxButton(this, wxID_ANY, _("Download selected"));
    download->Bind(wxEVT_BUTTON, &FileListDialog::OnDownload, this);
    m_count_label = new wxStaticText(this, wxID_ANY, _("Files displayed"));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_list, wxSizerFlags(1).Expand().Border(wxALL, 5));
    sizer->Add(m_filter, wxSizerFlags().Expand().Border(wxALL, 5));
    sizer->Add(download, wxSizerFlags().Border(wxALL, 5));
    sizer->Add(m_count_label, wxSizerFlags().Expand().Border(wxALL, 5));
    SetSizer(sizer);
    SetMinClientSize(sizer->GetMinSize());
    SetFirstSize(*this, FromDIP(wxSize(800, 600)));
    RefreshList();

    CentreWhenShown(*this);
    CloseOnEscape(*this);
    DestroyWhenHidden(*this);
}

void FileListDialog::RefreshList()
{
    m_list->DeleteAllItems();
    unsigned count = 0;
    for (const auto& [hash, row] : m_rows)
    {
        torrent().CheckStoredLocally(row);
        count += AddRow(row);
    }
    m_count_label->SetLabel(wxString::Format(_("%u files displayed"), count));
    m_list->FitColumns();
}

bool FileListDialog::AddRow(const TorrentTable::RowPtr& row)
{
    if (!m_filter->Accepts(row))
        return false;
    m_list->AppendRow(*row);
    return true;
}

TorrentTable::RowPtr FileListDialog::FindRowByHash(const wxString& hash) const
{
    const auto entry = m_rows.find(hash);
    return entry == m_rows.end() ? TorrentTable::RowPtr() : entry->second;
}

void FileListDialog::OnDownload(wxCommandEvent&)
{
    // The link may have gone since the dialog opened, or a game begun: then the request waits.
    for (const wxString& hash : m_list->GetSelectedHashes())
        if (const TorrentTable::RowPtr row = FindRowByHash(hash); row.ok())
            ui().DownloadArchive(hash, row->name);
}
