#pragma once

#include "content/igarvik.h"
#include "tdf/refcounted.h"
#include "torrent/torrent_session.h"
#include "torrent/torrent_status.h"

#include <map>
#include <set>
#include <vector>

/// The maps and games that the tracker has announced since the link came up, and what is being done with each.
///
/// Lists are handed out as copies: whoever walks one may change the table. A null row is ignored.
class TorrentTable
{
public:
    struct Row : RefcountedContainer
    {
        bool IsStoredLocally() const { return status == RowStatus::on_disk || status == RowStatus::seeding; }
        /// Only ever takes the file away. Not for a running seed: see `TorrentWrapper::CheckStoredLocally`.
        void UpdateStoredLocally(bool is_stored);

        wxString hash;
        wxString name;
        TorrentHandle handle = TorrentHandle::none;
        IGarvik::MediaType type = IGarvik::MT_MAP;
        wxString infohash;
        RowStatus status = RowStatus::absent;
    };
    using RowPtr = RefPtr<Row>;

    struct SeedActivity
    {
        unsigned idle_passes = 0;
        int64_t uploaded = 0;
    };

    /// Refuses a row that shares only its hash or only its name with another.
    void AddRow(const RowPtr& row);
    /// A transfer that runs is still found by its handle: it has to be brought to its end.
    void DropRow(const RowPtr& row);

    RowPtr FindByHash(const wxString& hash) const;
    RowPtr FindByName(const wxString& name) const;
    RowPtr FindByHandle(TorrentHandle handle) const;
    /// Also a row that was dropped, as long as its transfer runs.
    RowPtr FindByHashOrTransfer(const wxString& hash) const;
    std::map<wxString, RowPtr> ByHashIndex() const { return m_rows_by_hash; }
    std::map<TorrentHandle, RowPtr> ByHandleIndex() const { return m_rows_by_handle; }

    /// Keeps the counts, the queue and the handle in step.
    void ChangeRowStatus(const RowPtr& row, RowStatus status);
    void BindHandle(const RowPtr& row, TorrentHandle handle);
    void UnbindHandle(const RowPtr& row);
    unsigned GetSeedingCount() const { return m_seeding_count; }
    unsigned GetLeechingCount() const { return m_leeching_count; }
    /// In the order of their requests.
    std::vector<RowPtr> QueuedTorrents() const { return m_queue; }

    // What the tracker wants this client to seed
    std::set<RowPtr> SeedRequests() const { return m_seed_requests; }
    bool IsSeedRequest(const RowPtr& row) const { return m_seed_requests.contains(row); }
    void AddSeedRequest(const RowPtr& row);
    void RemoveSeedRequest(const RowPtr& row) { m_seed_requests.erase(row); }
    std::map<RowPtr, SeedActivity> SeedWatch() const { return m_seed_watch; }
    void SetSeedWatch(const RowPtr& row, unsigned idle_passes, int64_t uploaded);

    // What has arrived, and may need further archives
    std::set<RowPtr> DependencyChecks() const { return m_dependency_checks; }
    void AddDependencyCheck(const RowPtr& row);
    void RemoveDependencyCheck(const RowPtr& row) { m_dependency_checks.erase(row); }

private:
    std::set<RowPtr> m_rows;
    std::map<wxString, RowPtr> m_rows_by_hash;
    std::map<wxString, RowPtr> m_rows_by_name;
    std::map<TorrentHandle, RowPtr> m_rows_by_handle;
    std::set<RowPtr> m_seed_requests;
    std::vector<RowPtr> m_queue;
    std::map<RowPtr, SeedActivity> m_seed_watch;
    std::set<RowPtr> m_dependency_checks;
    unsigned m_seeding_count = 0;
    unsigned m_leeching_count = 0;
};
