// The torrent system's life, its settings, the time of a game, and what it shows.

#include "torrent/torrent_wrapper.h"

#include "base/convert.h"
#include "base/global_object_holder.h"
#include "common/socket.h"
#include "settings/settings.h"
#include "torrent/log_failure.h"

namespace
{
// Multiplied in 64 bits, as 3000000 kilobytes are 3072000000 bytes, more than an int holds; such a
// result is cut to the largest int. Negative values end at -1, which the session takes as no
// limit, like 0.
int ToBytes(int kilobytes)
{
    return std::clamp<int64_t>(kilobytes * int64_t{1024}, -1, std::numeric_limits<int>::max());
}

bool PausesInGame()
{
    return settings().GetTorrentSuspendMode() == 0;
}

TorrentStatusRecord MakeRecord(const Traffic& traffic)
{
    TorrentStatusRecord record;
    record.downloaded = traffic.downloaded;
    record.uploaded = traffic.uploaded;
    record.download_rate = traffic.download_rate;
    record.upload_rate = traffic.upload_rate;
    return record;
}

// A queued row comes with an empty TransferStatus, so its name is taken from the row. A hash whose
// number is 0 is left out, because that key belongs to the totals.
void AddRecord(TorrentStatusMap& records, const TorrentTable::Row& row, const TransferStatus& transfer)
{
    TorrentStatusRecord record = MakeRecord(transfer.payload);
    record.numcopies = transfer.copies;
    record.name = transfer.name.empty() ? row.name : transfer.name.BeforeFirst('|');
    record.status = row.status;
    record.progress = transfer.progress;
    record.filesize = transfer.size;
    record.hash = row.hash;
    if (const int32_t key = StringToLong(row.hash); key != torrent_totals_key)
        records[key] = record;
}
} // namespace

TorrentWrapper::TorrentWrapper() : m_socket(std::make_unique<Socket>(*this, false))
{
    wxLogMessage("TorrentWrapper::TorrentWrapper()");
    // These requests carry no name to answer with, so the player isn't told when one of the files
    // isn't offered.
    for (const wxString& file : settings().GetTorrentResumeList())
        m_waiting_requests.push_back({file});
}

TorrentWrapper::~TorrentWrapper()
{
    wxLogMessage("TorrentWrapper::~TorrentWrapper()");
    // It reports its end, which needs the rest.
    m_socket->SetTimeout(1);
    m_socket.reset();
}

TorrentSession::Options TorrentWrapper::ReadSessionOptions()
{
    Settings& stored = settings();
    if (const int port = stored.GetTorrentPort(); port >= 1 && port <= 65535)
        m_port = port;
    else
        wxLogError("torrent: %d is no port, staying with %d", port, m_port);

    // When a game pauses the transfers, the usual limits stay in force, since there is nothing to
    // throttle.
    const bool throttled = m_is_ingame && !PausesInGame();
    return {
        .upload_limit = ToBytes(throttled ? stored.GetTorrentThrottledUploadRate() : stored.GetTorrentUploadRate()),
        .download_limit =
            ToBytes(throttled ? stored.GetTorrentThrottledDownloadRate() : stored.GetTorrentDownloadRate()),
        .connection_limit = stored.GetTorrentMaxConnections(),
        .port = m_port,
        .dht = IsAtWork(),
        .use_local_network = m_tracker_is_remote,
    };
}

void TorrentWrapper::ApplySettings()
{
    if (!m_session)
        return;
    // Apart from the pausing below, so that settings which fail don't keep the transfers running
    // during a game.
    Attempt([&] { m_session->Apply(ReadSessionOptions()); });
    const bool has_to_pause = m_is_ingame && PausesInGame();
    Attempt([&] { has_to_pause ? m_session->PauseAll() : m_session->ResumeAll(); });
}

void TorrentWrapper::SetIngameStatus(bool is_ingame)
{
    if (std::exchange(m_is_ingame, is_ingame) != is_ingame)
        ApplySettings();
}

TorrentWrapper::ConnectionState TorrentWrapper::GetConnectionState() const
{
    // Comes before the game: without a link the state is not_connected, even while one runs.
    if (!m_link_is_up)
        return ConnectionState::not_connected;
    return m_is_ingame ? ConnectionState::in_game : ConnectionState::connected;
}

TorrentStatusMap TorrentWrapper::GetTransferStatus() const
{
    // The totals are in the map in any case, all zero before there is a session.
    TorrentStatusMap records{{torrent_totals_key, MakeRecord(m_session ? m_session->GetTotals() : Traffic())}};
    if (!IsAtWork())
        return records;

    // Each transfer has its own attempt, so one that fails is left out and the others still
    // appear.
    for (const auto& [handle, row] : m_torrent_table.ByHandleIndex())
        Attempt([&] { AddRecord(records, *row, m_session->GetStatus(handle)); });
    // With 4 downloads running, the queued files aren't shown.
    if (m_torrent_table.GetLeechingCount() < most_downloads)
        for (const RowPtr& row : m_torrent_table.QueuedTorrents())
            AddRecord(records, *row, {});
    return records;
}

TorrentWrapper& torrent()
{
    static constinit GlobalObjectHolder<TorrentWrapper> holder;
    return holder;
}
