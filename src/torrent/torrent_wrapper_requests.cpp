// Asking for a file, the queue, and taking a request back.

#include "torrent/torrent_wrapper.h"

#include "base/checks.h"
#include "base/safe_text.h"
#include "settings/settings.h"
#include "torrent/log_failure.h"
#include "torrent/torrent_files.h"
#include "ui/ui.h"

using enum FileRequestStatus;

namespace
{
/// Whether a request that had to wait is done with.
bool IsSettled(FileRequestStatus status)
{
    return status == queued_for_download || status == already_active;
}

/// The player waits for the file: he has to hear that it won't come.
void TellOfFailure(const wxString& name, const wxString& reason)
{
    Ui::ShowNotice(_("Download failed"),
                   wxString::Format(_("%s could not be downloaded."), OneLine(name)) + "\n" + reason, wxICON_ERROR);
}

void TellThatItIsNotOffered(const wxString& request, const wxString& name)
{
    if (request != name)
        wxLogError("%s", _("unknown hash ") + request);
    TellOfFailure(name, _("The tracker doesn't offer it."));
}
} // namespace

/// The tracker sends its list line by line, and doesn't say when it has ended.
bool TorrentWrapper::KnowsWhatIsOffered() const
{
    constexpr unsigned enough_passes = 3;
    return m_passes_with_link >= enough_passes;
}

void TorrentWrapper::RequestArchive(const wxString& hash, const wxString& name)
{
    const wxString& request = hash.empty() ? name : hash;
    if (IsAtWork())
    {
        const RowPtr row = hash.empty() ? m_torrent_table.FindByName(name) : m_torrent_table.FindByHash(hash);
        CheckStoredLocally(row);
        if (RequestFileByRow(row) != no_row)
            return;
        if (KnowsWhatIsOffered())
            return TellThatItIsNotOffered(request, name);
    }

    WaitForAnnouncement({request, name});
    StoreResumeList();
    ConnectForPlayer();
}

FileRequestStatus TorrentWrapper::RequestFileByName(const wxString& name)
{
    const RowPtr row = m_torrent_table.FindByName(name);
    return row.ok() ? RequestFileByRow(row) : no_such_file;
}

FileRequestStatus TorrentWrapper::RequestFileByHash(const wxString& hash)
{
    const RowPtr row = m_torrent_table.FindByHash(hash);
    return row.ok() ? RequestFileByRow(row) : no_such_file;
}

FileRequestStatus TorrentWrapper::RequestFileByRow(const RowPtr& row)
{
    NoticeInstalled(row);
    if (m_is_ingame)
        return engine_running;
    if (!m_link_is_up)
        return tracker_offline;
    if (!row.ok())
        return no_row;
    if (row->status != RowStatus::absent)
        return already_active;
    m_torrent_table.ChangeRowStatus(row, RowStatus::queued);
    return queued_for_download;
}

void TorrentWrapper::ProcessDownloadQueue()
{
    const std::vector<RowPtr> queue = m_torrent_table.QueuedTorrents();
    const auto is_waiting = [this](const RowPtr& row) { return IsWaitingForInfo(row); };
    for (const RowPtr& row : queue)
    {
        if (m_torrent_table.GetLeechingCount() + std::ranges::count_if(queue, is_waiting) >= most_downloads)
            return;
        if (!is_waiting(row) && JoinTorrent(row, false) == JoinResult::failed)
            GiveUpDownload(row, _("Its torrent can't be used, or there is no folder to save it in."));
    }
}

void TorrentWrapper::GiveUpDownload(const RowPtr& row, const wxString& reason)
{
    if (!row->IsStoredLocally())
        RemoveTorrentByRow(row);
    TellOfFailure(row->name, reason);
}

void TorrentWrapper::WaitForAnnouncement(const WaitingRequest& request)
{
    const auto known = std::ranges::find(m_waiting_requests, request.file, &WaitingRequest::file);
    if (known == m_waiting_requests.end())
        m_waiting_requests.push_back(request);
    else if (request.unanswered_name)
        *known = request;
}

void TorrentWrapper::RetryResumeList()
{
    std::erase_if(m_waiting_requests, [this](const WaitingRequest& request)
                  { return IsSettled(RequestFileByHash(request.file)) || IsSettled(RequestFileByName(request.file)); });
    if (KnowsWhatIsOffered())
        AnswerWhatIsNotOffered();
}

/// The requests go on waiting: another player may offer the file later.
void TorrentWrapper::AnswerWhatIsNotOffered()
{
    const std::vector<WaitingRequest> requests = m_waiting_requests;
    for (WaitingRequest& request : m_waiting_requests)
        request.unanswered_name.reset();
    for (const WaitingRequest& request : requests)
        if (request.unanswered_name)
            TellThatItIsNotOffered(request.file, *request.unanswered_name);
}

/// On the disk at once: the program may not live to save its settings at the end.
void TorrentWrapper::StoreResumeList() const
{
    wxArrayString requests;
    for (const WaitingRequest& request : GetUnfinishedRequests())
        requests.Add(request.file);
    if (requests == settings().GetTorrentResumeList())
        return;
    settings().SetTorrentResumeList(requests);
    settings().SaveSettings();
}

bool TorrentWrapper::RemoveTorrentByHash(const wxString& hash)
{
    const RowPtr row = m_torrent_table.FindByHashOrTransfer(hash);
    // Or a seed would begin again with the next pass.
    m_torrent_table.RemoveSeedRequest(row);
    return RemoveTorrentByRow(row);
}

bool TorrentWrapper::RemoveTorrentByRow(const RowPtr& row)
{
    if (!row.ok() || !m_session)
        return false;
    LOG_ENTRY(OneLine(row->name));
    if (row->status == RowStatus::queued)
    {
        m_torrent_table.ChangeRowStatus(row, RowStatus::absent);
        return true;
    }
    return Attempt(
        [&]
        {
            // A seed whose file isn't the torrent's never becomes complete, and is the player's all the same.
            const bool is_stored = m_session->GetStatus(row->handle).is_complete || row->IsStoredLocally();
            m_session->Remove(row->handle);
            m_torrent_table.ChangeRowStatus(row, is_stored ? RowStatus::on_disk : RowStatus::absent);
            if (!is_stored)
                SendToTracker("N-|" + row->hash);
        });
}

/// The player may have got it elsewhere. It is safe at any time; that a file is missing isn't: what has just arrived is
/// unknown to the content library until that is loaded anew.
void TorrentWrapper::NoticeInstalled(const RowPtr& row)
{
    if (row.ok() && row->status == RowStatus::absent && IsInstalled(*row))
        m_torrent_table.ChangeRowStatus(row, RowStatus::on_disk);
}

void TorrentWrapper::CheckStoredLocally(const RowPtr& row)
{
    NoticeInstalled(row);
    if (!row.ok() || !row->IsStoredLocally() || IsInstalled(*row))
        return;
    if (row->status == RowStatus::seeding)
        RemoveTorrentByRow(row);
    row->UpdateStoredLocally(false);
}
