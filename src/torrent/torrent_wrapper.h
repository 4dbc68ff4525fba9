#pragma once

#include "base/background_task.h"
#include "common/net_class.h"
#include "torrent/torrent_table.h"

#include <wx/filename.h>

#include <memory>
#include <optional>

/// When the program connects to the tracker by itself, as the settings store it.
enum TorrentStartMode
{
    TorrentStartsWithLogin = 0,
    TorrentStartsWithProgram = 1,
    TorrentStartsManually = 2,
};

enum class FileRequestStatus
{
    request_done = 0,
    tracker_offline = 1,
    engine_running = 2,
    already_active = 3,
    no_row = 4,
    join_failed = 5,
    queued_for_download = 6,
    no_such_file = 7,
};

/// The torrent system: downloads the maps and games that the player lacks, and seeds those that the tracker asks for.
///
/// The tracker's lines fill the table, a request only queues a row of it, and a pass every two seconds does the rest.
/// Table and transfers last as long as the link to the tracker. Whatever the player still waits for also stands in the
/// settings' resume list, so that neither a lost link nor a crash forgets it. Only for the main thread. What fails is
/// logged, never thrown.
class TorrentWrapper : public iNetClass
{
public:
    using RowPtr = TorrentTable::RowPtr;

    enum class ConnectionState
    {
        not_connected = 0,
        connected = 1,
        in_game = 2,
    };

    TorrentWrapper();
    ~TorrentWrapper() override;

    /// Hands the limits and the port to the session, and pauses it for a game if the player wants that.
    void ApplySettings();
    /// During a game the transfers are paused or throttled, and no new one starts.
    void SetIngameStatus(bool is_ingame);
    /// The program's timer, ten times a second.
    void UpdateFromTimer(int milliseconds);

    TorrentTable& GetTable() { return m_torrent_table; }
    ConnectionState GetConnectionState() const;
    TorrentStatusMap GetTransferStatus() const;

    // The tracker (torrent_wrapper_tracker.cpp)
    /// Tries the hosts from this one on, the next with each pass. That none answers is told once, not every time.
    bool ConnectToTracker(unsigned index);
    /// The player has asked for it: he is told in any case when no host answers.
    void ConnectForPlayer();
    void DisconnectFromTracker();
    bool IsConnectedToTracker() const { return m_link_is_up; }
    /// One line without its end; dropped while there is no link.
    void SendToTracker(const wxString& message);
    void OnConnected(Socket* socket) override;
    void OnDisconnected(Socket* socket) override;
    void OnDataReceived(Socket* socket) override;

    // Requests (torrent_wrapper_requests.cpp)
    /// By its hash, or without one by its name. While there is no link, the tracker still tells what it has, or a game
    /// runs, the request waits.
    void RequestArchive(const wxString& hash, const wxString& name);
    FileRequestStatus RequestFileByName(const wxString& name);
    FileRequestStatus RequestFileByHash(const wxString& hash);
    FileRequestStatus RequestFileByRow(const RowPtr& row);
    /// Takes the file off the queue or ends its transfer. What has arrived of it stays for another try.
    bool RemoveTorrentByHash(const wxString& hash);
    bool RemoveTorrentByRow(const RowPtr& row);
    /// Notices what has been installed or deleted since the file was announced.
    void CheckStoredLocally(const RowPtr& row);

private:
    enum class JoinResult
    {
        joined,
        /// For its info file, or until another download no longer writes to the same path. It is tried again then.
        waiting,
        failed,
    };
    using Fields = wxArrayString;

    /// What was asked for, and waits for the tracker to announce it.
    struct WaitingRequest
    {
        /// The file's hash, or its name when the hash isn't known.
        wxString file;
        /// While the player waits for an answer, too: what he calls the file. He hears once when it isn't offered.
        std::optional<wxString> unanswered_name = {};
    };

    static constexpr unsigned most_downloads = 4;
    static constexpr unsigned most_seeds = 10;

    TorrentSession::Options ReadSessionOptions();
    bool IsAtWork() const { return m_link_is_up && !m_is_ingame; }

    // torrent_wrapper_tracker.cpp
    void HandleTrackerLine(const wxString& line);
    void OnFileAnnounced(const Fields& fields);
    void OnFileWithdrawn(const RowPtr& row);
    void OnWebSeeds(const RowPtr& row, const Fields& fields);
    std::vector<WaitingRequest> GetUnfinishedRequests() const;

    // torrent_wrapper_requests.cpp
    void ProcessDownloadQueue();
    void GiveUpDownload(const RowPtr& row, const wxString& reason);
    void NoticeInstalled(const RowPtr& row);
    void WaitForAnnouncement(const WaitingRequest& request);
    void RetryResumeList();
    void AnswerWhatIsNotOffered();
    bool KnowsWhatIsOffered() const;
    void StoreResumeList() const;

    // torrent_wrapper_join.cpp
    JoinResult JoinTorrent(const RowPtr& row, bool is_seed);
    bool AddTransfer(const RowPtr& row, const TorrentInfo& info, const wxFileName& place, bool is_seed);
    bool IsBeingWritten(const wxString& path) const;
    bool DownloadTorrentInfo(const wxString& hash);
    void OnTorrentInfoFetched(const wxString& hash, const wxString& error);
    bool IsWaitingForInfo(const RowPtr& row) const { return m_info_fetches.contains(row->hash); }

    // torrent_wrapper_housekeeping.cpp
    void StartSeedRequests();
    void HandleCompletedTransfers();
    void WatchSeed(const RowPtr& row, int64_t uploaded);
    void FinishDownload(const RowPtr& row, const TransferStatus& transfer);
    void RequestDependencies();

    bool m_is_ingame = false;
    unsigned m_timer_count = 0;
    TorrentTable m_torrent_table;
    std::vector<WaitingRequest> m_waiting_requests;
    unsigned m_passes_with_link = 0;
    /// By hash.
    std::map<wxString, BackgroundTask> m_info_fetches;

    /// Made when the link first comes up: most evenings need none before.
    std::unique_ptr<TorrentSession> m_session;
    /// The last one of the settings that was a port.
    int m_port = 8453;

    std::unique_ptr<Socket> m_socket;
    unsigned m_tracker_index = 0;
    bool m_connecting = false;
    bool m_link_is_up = false;
    bool m_tracker_is_remote = false;
    bool m_tell_of_failure = true;
};

TorrentWrapper& torrent();
