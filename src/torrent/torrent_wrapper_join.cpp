// From a row of the table to a transfer of the session.

#include "torrent/torrent_wrapper.h"

#include "base/endpoints.h"
#include "base/http.h"
#include "base/replace_file.h"
#include "base/safe_text.h"
#include "settings/settings.h"
#include "torrent/log_failure.h"
#include "torrent/torrent_files.h"

namespace
{
constexpr int info_timeout = 10; // seconds
// 10 << 20 is 10 * 1,048,576, or 10,485,760 bytes.
constexpr size_t largest_info_file = 10 << 20;

// A row that is already leeching or seeding fits neither case, so JoinTorrent can't begin a second
// transfer for it.
bool FitsStatus(RowStatus status, bool is_seed)
{
    return is_seed ? status == RowStatus::on_disk : status == RowStatus::absent || status == RowStatus::queued;
}

std::optional<wxFileName> MakeDownloadFolder(IGarvik::MediaType type)
{
    // This is a local copy, so appending the folder of the media type leaves the setting as it is.
    // Without a valid setting there is no folder, and JoinTorrent fails.
    wxFileName folder = settings().GetTorrentDownloadDir();
    if (!folder.IsOk())
        return std::nullopt;
    folder.AppendDir(GetMediaTypeDir(type));
    if (!folder.DirExists())
        folder.Mkdir(0755);
    wxLogMessage("downloading to path: =%s", folder.GetFullPath());
    return folder;
}

/// An archive may be seeded under another name, but not as another kind of archive.
bool CanStandFor(const wxFileName& archive, const wxFileName& requested)
{
    if (archive.GetFullName() == requested.GetFullName())
        return true;
    wxLogMessage("filename differs from torrent, renaming file in torrent info");
    // Only the extension decides, and its case counts: "a.sdz" can stand for "b.sdz", but neither
    // for "b.sd7" nor for "b.SDZ".
    if (archive.GetExt() != requested.GetExt())
    {
        wxLogMessage("file extension locally differs, not joining torrent");
        return false;
    }
    wxLogMessage("New filename in torrent: %s", archive.GetFullName());
    return true;
}

wxString GetTrackerHost(unsigned index)
{
    return settings().GetEndpoint(Endpoints::Trackers[index]).host;
}

wxString GetInfoAddress(unsigned tracker_index, const wxString& hash)
{
    // The web server may have an address of its own. When its host is left empty, the info files
    // are fetched from the host of the tracker in use, but still at the web server's port.
    const HostAndPort web = settings().GetEndpoint(Endpoints::TrackerWeb);
    return wxString::Format("http://%s:%d/torrents/%s.torrent",
                            web.host.empty() ? GetTrackerHost(tracker_index) : web.host, web.port, hash);
}

/// Runs on a worker thread. Returns what went wrong; only an info file that can be decoded is stored.
wxString FetchInfoFile(const wxString& address, const wxString& path, std::stop_token stop)
{
    const HttpResponse response = HttpGet(address, info_timeout, largest_info_file, stop);
    if (!response.Succeeded())
        return response.error;
    try
    {
        // Built only to see whether it throws, and thrown away at once. The check comes before
        // ReplaceFile, so a broken answer doesn't replace an info file that is already there.
        const TorrentInfo info(response.body);
    }
    catch (const std::exception&)
    {
        return "torrent has invalid encoding";
    }
    // An empty string stands for success; OnTorrentInfoFetched tests for just that.
    return ReplaceFile(path, response.body) ? wxString() : "can't write " + path;
}
} // namespace

// Works in up to two rounds. If the info file isn't there, its download is started and the answer
// is "waiting"; once it has arrived, OnTorrentInfoFetched goes through the seeds and the queue
// again, and the next call finds it. "Waiting" leaves the row's status alone so that it can be
// tried again, while callers give up the request on "failed".
TorrentWrapper::JoinResult TorrentWrapper::JoinTorrent(const RowPtr& row, bool is_seed)
{
    if (!row.ok())
        return JoinResult::failed;
    wxLogMessage("(1) Joining torrent, name=%s", OneLine(row->name));
    if (m_is_ingame)
        return JoinResult::failed;
    wxLogMessage("(2) Joining torrent. IsSeed: %d status: %d", is_seed, static_cast<int>(row->status));
    if (!FitsStatus(row->status, is_seed))
        return JoinResult::failed;
    // The hash comes from the tracker and becomes part of a web address and of a file's path, so
    // it is checked before either is made.
    if (!IsPlainHash(row->hash))
    {
        wxLogError("torrent: \"%s\" is no hash", OneLine(row->hash));
        return JoinResult::failed;
    }
    const std::optional<wxFileName> place = is_seed ? FindInstalledArchive(*row) : MakeDownloadFolder(row->type);
    if (!place)
        return JoinResult::failed;

    wxLogMessage("(3) Joining torrent: downloading info file");
    if (const std::optional<TorrentInfo> info = LoadTorrentInfo(row->hash))
    {
        // Two transfers writing to one path would spoil each other's data. The later one stays
        // queued and is tried again until the first is no longer leeching.
        if (!is_seed && IsBeingWritten(place->GetPathWithSep() + info->GetFilePath()))
            return JoinResult::waiting;
        return AddTransfer(row, *info, *place, is_seed) ? JoinResult::joined : JoinResult::failed;
    }
    if (DownloadTorrentInfo(row->hash))
        return JoinResult::waiting;
    wxLogError("(3) info file download failed");
    return JoinResult::failed;
}

/// Maps and games of different makers may have archives of one name.
bool TorrentWrapper::IsBeingWritten(const wxString& path) const
{
    return std::ranges::any_of(m_torrent_table.ByHandleIndex(),
                               [&](const auto& transfer) {
                                   // The status is tested first, so the session is asked only
                                   // about downloads. Seeds read their file and don't count.
                                   return transfer.second->status == RowStatus::leeching &&
                                          m_session->GetStatus(transfer.first).path == path;
                               });
}

/// The place of a seed is its archive, that of a download its folder.
bool TorrentWrapper::AddTransfer(const RowPtr& row, const TorrentInfo& info, const wxFileName& place, bool is_seed)
{
    // The code around it deals with one path for each transfer: when it looks for a file being
    // written, renames a seed, or moves a finished download.
    if (info.GetFileCount() != 1)
    {
        wxLogMessage("torrent contains an invalid number of files");
        return false;
    }
    wxLogMessage("requested filename: %s", OneLine(info.GetFilePath()));
    if (is_seed && !CanStandFor(place, info.GetFilePath()))
        return false;

    const wxString folder = place.GetPath();
    wxLogMessage("(4) Joining torrent: add_torrent(%s,[%s],%s,[%s])", GetTrackerHost(m_tracker_index), row->infohash,
                 OneLine(row->name), folder);
    const auto add = [&]
    {
        // A seed is added under the name its archive has on this disk, which may differ from the
        // one in the torrent. A download keeps the torrent's own name.
        m_torrent_table.BindHandle(row, is_seed ? m_session->AddSeed(info, folder, place.GetFullName())
                                                : m_session->AddDownload(info, folder));
    };
    if (!Attempt(add))
        return false;

    // Reached only when the session has taken the transfer and its handle is bound. After a
    // failure the row keeps its old status.
    m_torrent_table.ChangeRowStatus(row, is_seed ? RowStatus::seeding : RowStatus::leeching);
    // The tracker is told about downloads only. RemoveTorrentByRow sends the matching "N-" if the
    // file hasn't been stored by then.
    if (!is_seed)
        SendToTracker("N+|" + row->hash);
    wxLogMessage("(5) Joining torrent: done");
    return true;
}

/// Only starts it. False when there is no folder for the file.
bool TorrentWrapper::DownloadTorrentInfo(const wxString& hash)
{
    const wxFileName file = GetTorrentInfoFilePath(hash);
    if (!file.IsOk())
        return false;
    wxLogMessage("torrent system downloading torrent info %s", hash);
    // Address and path are worked out here and copied into the task, so the worker thread touches
    // neither the settings nor this object. The second function, which handles the result, does
    // use this object.
    m_info_fetches[hash].Start([address = GetInfoAddress(m_tracker_index, hash), path = file.GetFullPath()](
                                   std::stop_token stop) { return FetchInfoFile(address, path, stop); },
                               [this, hash](const wxString& error) { OnTorrentInfoFetched(hash, error); });
    return true;
}

void TorrentWrapper::OnTorrentInfoFetched(const wxString& hash, const wxString& error)
{
    m_info_fetches.erase(hash);
    wxLogMessage("torrent system downloading torrent info %s %s", hash, error.empty() ? "successful" : "failed");
    if (!error.empty())
    {
        wxLogMessage("%s", OneLine(error));
        wxLogError("(3) info file download failed");
        const RowPtr row = m_torrent_table.FindByHash(hash);
        m_torrent_table.RemoveSeedRequest(row);
        // The row may have gone since the fetch began, or the file may have been wanted only as a
        // seed. A seed just loses its request; the player is told only about a download that was
        // waiting for it.
        if (row.ok() && row->status == RowStatus::queued)
            GiveUpDownload(row, wxString::Format(_("Its torrent file can't be fetched: %s"), OneLine(error)));
    }

    // Whoever has waited for it needn't wait for the next pass, too.
    if (!IsAtWork())
        return;
    StartSeedRequests();
    ProcessDownloadQueue();
}
