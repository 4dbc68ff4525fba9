// The pass that starts and ends the transfers.

#include "torrent/torrent_wrapper.h"

#include "app/qn_global_evt_handler.h"
#include "base/checks.h"
#include "base/safe_text.h"
#include "settings/settings.h"
#include "torrent/log_failure.h"
#include "torrent/torrent_files.h"

#include <filesystem>

namespace
{
// UpdateFromTimer counts first and compares afterwards, so every 20th call does the full pass.
constexpr unsigned ticks_between_passes = 20;
constexpr unsigned most_idle_passes = 60;

/// Never over a file that is there.
bool Install(const TransferStatus& transfer, const wxFileName& destination)
{
    // A longer file has the end of an earlier download of that name, which the library leaves. A shorter one isn't what
    // has been downloaded: somebody has replaced it.
    const std::filesystem::path file = transfer.path.utf8_string();
    std::error_code error;
    // If the file can't be read, file_size returns the largest unsigned value, which the cast
    // turns into -1. That is less than a size of 0 or more, so a missing file is refused here too.
    if (static_cast<int64_t>(std::filesystem::file_size(file, error)) < transfer.size)
        return false;
    // A file of 700 bytes for a transfer of 500 is cut to 500; one of exactly 500 stays as it is.
    // An error is kept and looked at only after the folder has been made.
    std::filesystem::resize_file(file, transfer.size, error);
    if (!destination.DirExists())
        destination.Mkdir(0755);
    if (error || destination.Exists())
        return false;

    // The folder may lie on another disk, which can get full in the middle: half a file would keep out the whole one.
    const wxString target = destination.GetFullPath();
    // The first rename may have to copy between disks, and it replaces an old ".unfinished" file.
    // The second stays within one folder, so the target's name appears only with the whole
    // content, and its last argument keeps it from replacing a file that has turned up meanwhile.
    const wxString unfinished = target + ".unfinished";
    if (wxRenameFile(transfer.path, unfinished) && wxRenameFile(unfinished, target, false))
        return true;
    if (wxFileExists(unfinished))
        wxRemoveFile(unfinished);
    return false;
}
} // namespace

void TorrentWrapper::UpdateFromTimer(int)
{
    if (m_session)
        Attempt([&] { m_session->Poll(); });
    if (++m_timer_count < ticks_between_passes)
        return;
    m_timer_count = 0;

    // Still connecting when a pass comes round means that this tracker has had its time. The index
    // may go one past the last tracker, which ConnectToTracker takes as the end of the round.
    if (m_connecting)
        ConnectToTracker(m_tracker_index + 1);
    if (!IsAtWork())
        return;
    // KnowsWhatIsOffered waits for this count to reach 3 before a missing file is called "not
    // offered".
    ++m_passes_with_link;
    StartSeedRequests();
    // Finished downloads are taken out before the queue is processed, so that their places can be
    // filled in the same pass. What the two steps after the queue add to it is joined by a later
    // run of it, and the list is stored last to include all these changes.
    HandleCompletedTransfers();
    ProcessDownloadQueue();
    RetryResumeList();
    RequestDependencies();
    StoreResumeList();
}

void TorrentWrapper::StartSeedRequests()
{
    // A copy of its own, because RemoveSeedRequest changes the table's requests during the loop.
    const std::set<RowPtr> requests = m_torrent_table.SeedRequests();
    const auto is_waiting = [this](const RowPtr& row) { return row->IsStoredLocally() && IsWaitingForInfo(row); };
    // Seeds that still wait for their info file take up places as well: 3 seeding and 2 waiting
    // reach a limit of 5.
    size_t waiting = std::ranges::count_if(requests, is_waiting);
    for (const RowPtr& row : requests)
    {
        if (m_torrent_table.GetSeedingCount() + waiting >= most_seeds)
            return;
        NoticeInstalled(row);
        if (row->status != RowStatus::on_disk || is_waiting(row))
            continue;
        const JoinResult result = JoinTorrent(row, true);
        // Adds 1 for a seed that now waits for its info file. One that has joined isn't added,
        // since its row has become a seeding one and is counted by the table.
        waiting += result == JoinResult::waiting;
        if (result == JoinResult::failed)
            m_torrent_table.RemoveSeedRequest(row);
    }
}

void TorrentWrapper::HandleCompletedTransfers()
{
    bool has_arrived = false;
    const auto look_after = [&](const RowPtr& row)
    {
        const TransferStatus transfer = m_session->GetStatus(row->handle);
        if (transfer.is_complete)
            WatchSeed(row, transfer.payload.uploaded);
        // This must be noted before FinishDownload, which removes the transfer and so changes the
        // row's status from leeching.
        has_arrived |= transfer.is_complete && row->status == RowStatus::leeching;

        // The removal is the second half of the condition and runs only when the request is gone.
        // WatchSeed may have withdrawn it just above, and then the seed ends in this same pass.
        if (row->status == RowStatus::seeding)
            ASSERT_EXCEPTION(m_torrent_table.IsSeedRequest(row) || RemoveTorrentByRow(row),
                             "failed to remove torrent: " + row->hash);
        else if (transfer.is_complete)
            FinishDownload(row, transfer);
        else if (!transfer.error.empty())
            GiveUpDownload(row, wxString::Format(_("It can't be saved as \"%s\": %s"), transfer.path, transfer.error));
    };
    for (const auto& [handle, row] : m_torrent_table.ByHandleIndex())
        Attempt([&] { look_after(row); });
    // Once for all: loading the content holds the window.
    if (has_arrived)
        globalevents().QueueEvent(new wxCommandEvent(ContentReloadEvt));
}

/// A seed that nobody takes from makes room for others.
void TorrentWrapper::WatchSeed(const RowPtr& row, int64_t uploaded)
{
    const TorrentTable::SeedActivity before = m_torrent_table.SeedWatch()[row];
    const unsigned idle_passes = before.idle_passes + (uploaded == before.uploaded);
    m_torrent_table.SetSeedWatch(row, idle_passes, uploaded);
    if (idle_passes > most_idle_passes)
        m_torrent_table.RemoveSeedRequest(row);
}

void TorrentWrapper::FinishDownload(const RowPtr& row, const TransferStatus& transfer)
{
    const wxFileName destination(settings().GetCurrentUsedDataDir() + wxFILE_SEP_PATH + GetMediaTypeDir(row->type),
                                 SafeFileName(wxFileName(transfer.path).GetFullName()));
    const wxString target = destination.GetFullPath();
    // The session has to let go of the file before it is moved. The path and size come from the
    // status the caller took earlier, so they can still be used after the handle is gone.
    ASSERT_EXCEPTION(RemoveTorrentByRow(row), "failed to remove torrent: " + row->hash);

    if (Install(transfer, destination))
    {
        wxLogMessage("torrent: Moved \"%s\" to \"%s\"", transfer.path, target);
    }
    else
    {
        wxLogError("torrent: Failed to move \"%s\" to \"%s\"", transfer.path, target);
        GiveUpDownload(row, wxString::Format(destination.Exists() ? _("There is already another file \"%s\".")
                                                                  : _("It can't be moved to \"%s\"."),
                                             target));
    }
    // Only noted here: the event that reloads the content is queued after all the rows have been
    // looked after, so the new archive can't be read for its needs yet.
    m_torrent_table.AddDependencyCheck(row);
}

void TorrentWrapper::RequestDependencies()
{
    for (const RowPtr& row : m_torrent_table.DependencyChecks())
    {
        // Not before the content library has been reloaded.
        if (!IsInstalled(*row))
            continue;
        for (const wxString& name : GetNeededArchives(*row))
            RequestFileByName(name);
        m_torrent_table.RemoveDependencyCheck(row);
    }
}
