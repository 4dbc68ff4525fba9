/*
 * Keeps the announced files under several keys: hash, name and, while a transfer runs, its handle.
 * ChangeRowStatus moves the queue and the counts along with a status, and drops the handle when a
 * transfer ends. It doesn't set one, so a started transfer also needs BindHandle.
 */
#include "torrent/torrent_table.h"

#include <wx/log.h>

namespace
{
using RowPtr = TorrentTable::RowPtr;

template <typename Key>
RowPtr Find(const std::map<Key, RowPtr>& index, const Key& key)
{
    const auto entry = index.find(key);
    return entry == index.end() ? RowPtr() : entry->second;
}

bool HasTransfer(RowStatus status)
{
    return status == RowStatus::leeching || status == RowStatus::seeding;
}
} // namespace

// Writes the status past ChangeRowStatus. For on_disk that is enough, because such a row is
// neither counted nor queued.
void TorrentTable::Row::UpdateStoredLocally(bool is_stored)
{
    if (!is_stored && IsStoredLocally())
        status = RowStatus::absent;
}

void TorrentTable::AddRow(const RowPtr& row)
{
    if (!row.ok())
        return;
    if (!m_rows.insert(row).second)
        wxLogWarning("TorrentTable: inserting the row twice!");

    const bool hash_is_taken = m_rows_by_hash.contains(row->hash);
    const bool name_is_taken = m_rows_by_name.contains(row->name);
    if (hash_is_taken)
        wxLogWarning("TorrentTable: inserting row with duplicate hash!");
    if (name_is_taken)
        wxLogWarning("TorrentTable: inserting row with duplicate name!");
    // If both are taken, the row replaces an earlier one. If only the hash were, it would lead to
    // the new row, and the old name still to the old row.
    if (hash_is_taken != name_is_taken)
    {
        wxLogWarning("TorrentTable: insert would cause inconsistency, not all keys are duplicated!");
        wxLogWarning("TorrentTable: insert not done!");
        return;
    }

    if (m_rows_by_handle.contains(row->handle))
        wxLogMessage("TorrentTable: inserting row with duplicate handle.");
    m_rows_by_hash[row->hash] = row;
    m_rows_by_name[row->name] = row;
    BindHandle(row, row->handle);
}

// Leaves the status and with it the counts alone; ChangeRowStatus settles them when the transfer
// ends.
void TorrentTable::DropRow(const RowPtr& row)
{
    if (!row.ok())
        return;
    m_rows_by_hash.erase(row->hash);
    m_rows_by_name.erase(row->name);
    m_seed_requests.erase(row);
    std::erase(m_queue, row);
}

RowPtr TorrentTable::FindByHash(const wxString& hash) const
{
    return Find(m_rows_by_hash, hash);
}

RowPtr TorrentTable::FindByName(const wxString& name) const
{
    return Find(m_rows_by_name, name);
}

RowPtr TorrentTable::FindByHandle(TorrentHandle handle) const
{
    return Find(m_rows_by_handle, handle);
}

RowPtr TorrentTable::FindByHashOrTransfer(const wxString& hash) const
{
    // Transfers come first: if a dropped file is announced again while its old transfer runs, the
    // hash leads to the row with the handle.
    for (const auto& [handle, row] : m_rows_by_handle)
        if (row->hash == hash)
            return row;
    return FindByHash(hash);
}

void TorrentTable::ChangeRowStatus(const RowPtr& row, RowStatus status)
{
    if (!row.ok() || row->status == status)
        return;
    const RowStatus old = std::exchange(row->status, status);
    // From leeching to seeding, the first count changes by 1 - 0 and the second by 0 - 1.
    m_seeding_count += (status == RowStatus::seeding) - (old == RowStatus::seeding);
    m_leeching_count += (status == RowStatus::leeching) - (old == RowStatus::leeching);
    if (status == RowStatus::queued)
        m_queue.push_back(row);
    if (old == RowStatus::queued)
        std::erase(m_queue, row);
    // From leeching to seeding the handle stays bound.
    if (HasTransfer(old) && !HasTransfer(status))
        UnbindHandle(row);
}

void TorrentTable::BindHandle(const RowPtr& row, TorrentHandle handle)
{
    // The old handle goes first, or it would still lead to this row. Erasing none does nothing, as
    // it is never a key.
    m_rows_by_handle.erase(std::exchange(row->handle, handle));
    if (handle != TorrentHandle::none)
        m_rows_by_handle[handle] = row;
}

void TorrentTable::UnbindHandle(const RowPtr& row)
{
    if (row.ok())
        BindHandle(row, TorrentHandle::none);
}

void TorrentTable::AddSeedRequest(const RowPtr& row)
{
    if (row.ok())
        m_seed_requests.insert(row);
}

void TorrentTable::SetSeedWatch(const RowPtr& row, unsigned idle_passes, int64_t uploaded)
{
    if (row.ok())
        m_seed_watch[row] = {idle_passes, uploaded};
}

void TorrentTable::AddDependencyCheck(const RowPtr& row)
{
    if (row.ok())
        m_dependency_checks.insert(row);
}
