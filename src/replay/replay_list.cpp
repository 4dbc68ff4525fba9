#include "replay/replay_list.h"

#include "content/igarvik.h"
#include "replay/replay_tab.h"
#include "settings/settings.h"

#include <wx/filefn.h>
#include <wx/log.h>
#include <wx/stopwatch.h>

#include <filesystem>
#include <set>

namespace
{
constexpr size_t fewest_for_batches = 300;
constexpr size_t batch_size = 50;
constexpr int milliseconds_between_batches = 300;
constexpr long longest_batch = 200; // milliseconds

/// Whole paths: the working folder changes with the first game.
std::vector<wxString> ListReplayFiles()
{
    std::vector<wxString> paths;
    garvik().GetReplayList(paths);
    const wxString data_folder = settings().GetCurrentUsedDataDir() + wxFILE_SEP_PATH;
    for (wxString& path : paths)
        if (!wxIsAbsolutePath(path))
            path.Prepend(data_folder);
    return paths;
}

/// It may have been read while the engine was still writing it.
bool HasChanged(const Replay& replay)
{
    std::error_code error;
    return std::filesystem::file_size(replay.filename.utf8_string(), error) != static_cast<uintmax_t>(replay.size);
}

/// A file that the player has made read-only stays, although the system would delete it.
bool DeleteUnlessReadOnly(const wxString& name)
{
    namespace fs = std::filesystem;
    const fs::path path = name.utf8_string();
    std::error_code error;
    return (fs::status(path, error).permissions() & fs::perms::owner_write) != fs::perms::none &&
           fs::remove(path, error);
}
} // namespace

ReplayList::ReplayList(ReplayTab& parent) : m_parent(parent)
{
    Bind(wxEVT_TIMER, &ReplayList::OnTimer, this);
}

void ReplayList::RefreshList()
{
    if (!garvik().IsLoaded())
        return;
    ForgetReplays();
    LoadNewFiles();
}

void ReplayList::CatchUp()
{
    if (!garvik().IsLoaded())
        return;
    std::vector<unsigned> changed;
    for (const auto& [id, replay] : m_replay_map)
        if (HasChanged(replay))
            changed.push_back(id);
    for (const unsigned id : changed)
        ForgetReplay(id);
    ForgetUnreadableFiles();
    LoadNewFiles();
}

void ReplayList::LoadNewFiles()
{
    const std::set<wxString> known(m_filenames.begin(), m_filenames.end());
    for (const wxString& path : ListReplayFiles())
        if (!known.contains(path))
            m_filenames.push_back(path);
    // A batch will come to them.
    if (m_timer.IsRunning())
        return;

    const size_t count = m_filenames.size() - m_batch_start;
    LoadBatch(count < fewest_for_batches ? count : batch_size, std::numeric_limits<long>::max());
}

/// The window paints only between the batches: a slow disk makes them smaller, and no pause shorter.
void ReplayList::LoadBatch(size_t size, long most_milliseconds)
{
    LoadReplays(m_batch_start, std::min(m_batch_start + size, m_filenames.size()), most_milliseconds);
    if (m_batch_start < m_filenames.size())
        m_timer.StartOnce(milliseconds_between_batches);
}

void ReplayList::RemoveAll()
{
    ForgetReplays();
    m_next_id = 0;
}

void ReplayList::ForgetReplays()
{
    m_timer.Stop();
    // First the page: it points into the records.
    m_parent.RemoveAllReplays();
    m_replay_map.clear();
    m_filenames.clear();
    m_batch_start = 0;
}

void ReplayList::ForgetReplay(unsigned id)
{
    const Replay& replay = GetReplay(id);
    // It has been read, so it stood before the next batch.
    m_batch_start -= std::erase(m_filenames, replay.filename);
    m_parent.RemoveReplay(replay);
    m_replay_map.erase(id);
}

/// One of them may be a game that was still being played.
void ReplayList::ForgetUnreadableFiles()
{
    std::set<wxString> readable;
    for (const auto& [id, replay] : m_replay_map)
        readable.insert(replay.filename);
    const auto next_batch = m_filenames.begin() + m_batch_start;
    const auto unreadable = std::stable_partition(m_filenames.begin(), next_batch,
                                                  [&](const wxString& name) { return readable.contains(name); });
    m_batch_start = unreadable - m_filenames.begin();
    m_filenames.erase(unreadable, next_batch);
}

void ReplayList::OnTimer(wxTimerEvent&)
{
    LoadBatch(batch_size, longest_batch);
}

void ReplayList::LoadReplays(size_t from, size_t to, long most_milliseconds)
{
    static int calls = 0;
    wxLogMessage("ReplayList::LoadReplays(%zu,%zu) call #%d", from, to, calls);
    const wxStopWatch clock;
    for (size_t place = from; place < to && clock.Time() < most_milliseconds; ++place)
    {
        m_batch_start = place + 1;
        Replay& replay = m_replay_map[m_next_id];
        if (!ReadReplay(m_filenames[place], replay))
        {
            m_replay_map.erase(m_next_id);
            continue;
        }
        replay.id = m_next_id++;
        m_parent.AddReplay(replay);
    }
    wxLogMessage("done ReplayList::LoadReplays(%zu,%zu) %d", from, to, calls);
    ++calls;
}

Replay& ReplayList::GetReplay(unsigned id)
{
    const auto found = m_replay_map.find(id);
    if (found == m_replay_map.end())
        throw std::runtime_error("ReplayList_Iter::GetReplay(): no such replay");
    return found->second;
}

bool ReplayList::DeleteReplay(unsigned id)
{
    if (!ReplayExists(id) || !DeleteUnlessReadOnly(GetReplay(id).filename))
        return false;
    ForgetReplay(id);
    return true;
}
