/*
 * Runs a libtorrent session and keeps copies of its news, so that questions about a transfer don't
 * wait for the library's thread. A TorrentInfo is parsed first; AddDownload or AddSeed makes a
 * transfer of it and returns the handle that other calls take. Poll drives the rest: it writes the
 * alerts that have come into the copies behind GetStatus and GetTotals, then asks for fresh news,
 * which a later Poll receives. Without regular calls of Poll the copies grow stale.
 */
#include "torrent/torrent_session.h"

#include "base/safe_text.h"

#include <libtorrent/alert_types.hpp>
#include <libtorrent/fingerprint.hpp>
#include <libtorrent/ip_filter.hpp>
#include <libtorrent/load_torrent.hpp>
#include <libtorrent/posix_disk_io.hpp>
#include <libtorrent/session.hpp>
#include <libtorrent/session_stats.hpp>
#include <libtorrent/torrent_info.hpp>
#include <wx/log.h>

#include <chrono>
#include <cmath>
#include <map>
#include <utility>

using namespace std::chrono_literals;

namespace
{
using Pack = lt::settings_pack;

constexpr lt::file_index_t first_file{0};
constexpr auto time_between_totals = 1s;

/// What the library says has the texts of peers and trackers in it.
wxString ToText(const std::string& bytes)
{
    return OneLine(wxString::FromUTF8(bytes));
}

/// The first error is the reason. Those that follow come from it: a full disk leaves a file that is too short.
void NoteError(TransferStatus& status, const lt::error_code& error)
{
    // Nothing empties the text again, so a transfer keeps its first error until it is removed.
    if (status.error.empty())
        status.error = ToText(error.message());
}

// Has only what may change while the session runs. The library leaves settings that aren't in a
// pack as they are, so Apply doesn't touch what MakeParameters adds to this.
Pack ToPack(const TorrentSession::Options& options)
{
    Pack pack;
    // The library takes 0 as no limit, so a limit of -1 becomes 0 here.
    pack.set_int(Pack::upload_rate_limit, std::max(options.upload_limit, 0));
    pack.set_int(Pack::download_rate_limit, std::max(options.download_limit, 0));
    pack.set_int(Pack::connections_limit, options.connection_limit);
    pack.set_str(Pack::listen_interfaces,
                 wxString::Format("0.0.0.0:%d,[::]:%d", options.port, options.port).utf8_string());
    pack.set_bool(Pack::enable_dht, options.dht);
    for (const int service : {Pack::enable_upnp, Pack::enable_natpmp, Pack::enable_lsd})
        pack.set_bool(service, options.use_local_network);
    return pack;
}

lt::session_params MakeParameters(const TorrentSession::Options& options)
{
    Pack pack = ToPack(options);
    pack.set_str(Pack::peer_fingerprint, lt::generate_fingerprint("LT", 0, 13, 0, 0));
    pack.set_int(Pack::alert_mask, lt::alert_category::error | lt::alert_category::status);
    // The library prefers uTP, which is thirty times slower on a fast line.
    pack.set_bool(Pack::enable_outgoing_utp, false);
    pack.set_bool(Pack::enable_incoming_utp, false);
    // Players behind one router have one address.
    pack.set_bool(Pack::allow_multiple_connections_per_ip, true);
    // Or the peers would come back only a minute after a game.
    pack.set_int(Pack::min_reconnect_time, 5);
    // The end of the program waits so many seconds for a tracker.
    pack.set_int(Pack::stop_tracker_timeout, 1);
    // The DHT learns its nodes from our peers, not from a host of the library's choice.
    pack.set_str(Pack::dht_bootstrap_nodes, "");

    lt::session_params parameters(pack);
    // Twice as fast as the default in a tenth of the memory, and a complete file is complete on the disk.
    parameters.disk_io_constructor = lt::posix_disk_io_constructor;
    return parameters;
}

/// The library leaves peers of the local network out of the rate limits.
lt::ip_filter LimitEveryAddress()
{
    // The filter's values are bit masks: bit n puts an address into peer class n. The rate limits
    // of the pack belong to the global class, so this one bit is enough.
    const auto limited = 1U << static_cast<uint32_t>(lt::session::global_peer_class_id);
    lt::ip_filter filter;
    filter.add_rule(lt::address_v4::any(), lt::address_v4::broadcast(), limited);
    filter.add_rule(lt::address_v6::any(), lt::make_address("ffff:ffff:ffff:ffff:ffff:ffff:ffff:ffff"), limited);
    return filter;
}
} // namespace

// Keeps the library's types out of the header. Copies of a TorrentInfo share one const
// description, so whoever needs other parameters copies them first, as AddSeed does.
struct TorrentInfo::Description
{
    lt::add_torrent_params parameters;
};

// The library's loader throws on bytes that it can't parse, so an object that exists has its
// torrent info, and the methods below use it without a check.
TorrentInfo::TorrentInfo(const std::string& bytes)
    : m_description(new Description{lt::load_torrent_buffer(lt::span<const char>(bytes))})
{
}

int TorrentInfo::GetFileCount() const
{
    return m_description->parameters.ti->num_files();
}

wxString TorrentInfo::GetFilePath() const
{
    return wxString::FromUTF8(m_description->parameters.ti->files().file_path(first_file));
}

class TorrentSession::Library
{
public:
    struct Transfer
    {
        lt::torrent_handle handle;
        TransferStatus status;
    };

    explicit Library(const Options& options) : session(MakeParameters(options))
    {
        session.set_peer_class_filter(LimitEveryAddress());
    }

    TorrentHandle Add(lt::add_torrent_params parameters, const wxString& folder, const wxString& file);
    Transfer& Get(TorrentHandle handle);
    void Poll();

    lt::session session;
    std::map<TorrentHandle, Transfer> transfers;
    Traffic totals;

private:
    TransferStatus* FindStatus(const lt::torrent_handle& handle);
    void TakeAlert(const lt::alert* alert);
    void TakeStatus(const lt::torrent_status& news);
    void TakeTotals(const lt::session_stats_alert& news);

    // Counted up before use: the first transfer gets 1, so none stays free, and the number of a
    // removed transfer isn't given out again.
    int m_last_handle = 0;
    lt::time_point m_totals_asked;
    lt::time_point m_totals_taken;
};

// Throws when the library refuses the torrent. The map then stays as it was, since add_torrent
// runs before the entry is made. Name and size are read first, because the parameters are moved
// away.
TorrentHandle TorrentSession::Library::Add(lt::add_torrent_params parameters, const wxString& folder,
                                           const wxString& file)
{
    TransferStatus status;
    status.name = ToText(parameters.ti->name());
    status.path = folder + "/" + file;
    status.size = parameters.ti->total_size();

    parameters.save_path = folder.utf8_string();
    // The library's own queue starts and stops auto-managed torrents, which would undo PauseAll.
    // With both flags cleared a new transfer runs at once, even if PauseAll was called before.
    parameters.flags &= ~(lt::torrent_flags::paused | lt::torrent_flags::auto_managed);
    // Otherwise the library would return the handle of the torrent it already has. Two entries
    // would then stand for one transfer, and removing one would end both.
    parameters.flags |= lt::torrent_flags::duplicate_is_error;
    const auto handle = static_cast<TorrentHandle>(++m_last_handle);
    transfers.emplace(handle, Transfer{session.add_torrent(std::move(parameters)), status});
    return handle;
}

TorrentSession::Library::Transfer& TorrentSession::Library::Get(TorrentHandle handle)
{
    const auto transfer = transfers.find(handle);
    if (transfer == transfers.end())
        throw lt::system_error(lt::errors::invalid_torrent_handle);
    return transfer->second;
}

/// Null for the last words of a transfer that has been removed.
TransferStatus* TorrentSession::Library::FindStatus(const lt::torrent_handle& handle)
{
    for (auto& [id, transfer] : transfers)
        if (transfer.handle == handle)
            return &transfer.status;
    return nullptr;
}

void TorrentSession::Library::Poll()
{
    // The session owns the alerts and may free them at the next pop_alerts, so what is needed of
    // them is copied within this call.
    std::vector<lt::alert*> alerts;
    session.pop_alerts(&alerts);
    for (const lt::alert* alert : alerts)
        TakeAlert(alert);

    // The answer is an alert with the torrents that have changed since the last question. Without
    // the flag the library doesn't work out distributed_copies.
    if (!transfers.empty())
        session.post_torrent_updates(lt::torrent_handle::query_distributed_copies);
    if (const lt::time_point now = lt::clock_type::now(); now - m_totals_asked >= time_between_totals)
    {
        m_totals_asked = now;
        session.post_session_stats();
    }
}

void TorrentSession::Library::TakeAlert(const lt::alert* alert)
{
    if (const auto* update = lt::alert_cast<lt::state_update_alert>(alert))
    {
        for (const lt::torrent_status& news : update->status)
            TakeStatus(news);
    }
    else if (const auto* news = lt::alert_cast<lt::session_stats_alert>(alert))
    {
        TakeTotals(*news);
    }
    else if (const auto* failure = lt::alert_cast<lt::file_error_alert>(alert))
    {
        wxLogError("torrent: %s", ToText(alert->message()));
        if (TransferStatus* status = FindStatus(failure->handle))
            NoteError(*status, failure->error);
    }
    // Not the errors of trackers: they come for every network interface, also when all is well.
    else if (const int type = alert->type(); type == lt::listen_succeeded_alert::alert_type ||
                                             type == lt::listen_failed_alert::alert_type ||
                                             type == lt::url_seed_alert::alert_type)
    {
        wxLogMessage("torrent: %s", ToText(alert->message()));
    }
}

void TorrentSession::Library::TakeStatus(const lt::torrent_status& news)
{
    TransferStatus* status = FindStatus(news.handle);
    if (!status)
        return;
    status->payload = {news.total_payload_download, news.total_payload_upload,
                       static_cast<float>(news.download_payload_rate), static_cast<float>(news.upload_payload_rate)};
    status->progress = news.progress;
    status->copies = news.distributed_copies;
    // Means that all pieces are there; is_finished would already be true when only the wanted ones
    // are.
    status->is_complete = news.is_seeding;
    if (news.errc)
        NoteError(*status, news.errc);
}

void TorrentSession::Library::TakeTotals(const lt::session_stats_alert& news)
{
    static const int received = lt::find_metric_idx("net.recv_bytes");
    static const int sent = lt::find_metric_idx("net.sent_bytes");
    const int64_t downloaded = news.counters()[received];
    const int64_t uploaded = news.counters()[sent];
    // Measured between the alerts, not between the calls of Poll: a late Poll would otherwise
    // distort the rate.
    const std::chrono::duration<float> time = news.timestamp() - std::exchange(m_totals_taken, news.timestamp());
    // Keeps two alerts with the same time from dividing by zero.
    const float seconds = std::max(time.count(), 0.001f);
    // Bytes come in bursts: averaged as the library does for the rates of a transfer.
    const auto average = [seconds](float rate, int64_t bytes) { return std::lerp(rate, bytes / seconds, 0.2f); };
    // The old totals are read before the new ones replace them. With a rate of 1000 and 3000 new
    // bytes in 1.5 seconds, the current rate is 2000, and a fifth of the way from 1000 to 2000
    // gives 1200.
    totals = {downloaded, uploaded, average(totals.download_rate, downloaded - totals.downloaded),
              average(totals.upload_rate, uploaded - totals.uploaded)};
}

TorrentSession::TorrentSession(const Options& options) : m_library(std::make_unique<Library>(options)) {}

TorrentSession::~TorrentSession() = default;

void TorrentSession::Apply(const Options& options)
{
    m_library->session.apply_settings(ToPack(options));
}

void TorrentSession::PauseAll()
{
    for (const auto& [id, transfer] : m_library->transfers)
        transfer.handle.pause();
}

void TorrentSession::ResumeAll()
{
    for (const auto& [id, transfer] : m_library->transfers)
        transfer.handle.resume();
}

TorrentHandle TorrentSession::AddDownload(const TorrentInfo& info, const wxString& folder)
{
    return m_library->Add(info.m_description->parameters, folder, info.GetFilePath());
}

TorrentHandle TorrentSession::AddSeed(const TorrentInfo& info, const wxString& folder, const wxString& file_name)
{
    lt::add_torrent_params parameters = info.m_description->parameters;
    // In upload mode the torrent asks no peer for pieces, so nothing arrives that could be written
    // over the file.
    parameters.flags |= lt::torrent_flags::upload_mode;
    parameters.renamed_files[first_file] = file_name.utf8_string();
    return m_library->Add(std::move(parameters), folder, file_name);
}

void TorrentSession::AddWebSeed(TorrentHandle handle, const wxString& url)
{
    m_library->Get(handle).handle.add_url_seed(url.utf8_string());
}

void TorrentSession::Remove(TorrentHandle handle)
{
    // An unknown handle throws before anything changes. Alerts about the torrent may still be
    // under way; FindStatus then has no entry for them, and they change nothing.
    m_library->session.remove_torrent(m_library->Get(handle).handle);
    m_library->transfers.erase(handle);
}

void TorrentSession::Poll()
{
    m_library->Poll();
}

TransferStatus TorrentSession::GetStatus(TorrentHandle handle) const
{
    return m_library->Get(handle).status;
}

Traffic TorrentSession::GetTotals() const
{
    return m_library->totals;
}
