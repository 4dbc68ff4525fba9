#pragma once

#include "replay/replay.h"

#include <wx/timer.h>

#include <map>
#include <string>
#include <vector>

class ReplayTab;

/// The engine's replays by id. It hands each one to its page as it is read; many are read in batches, so that the
/// window keeps answering.
class ReplayList : public wxEvtHandler
{
public:
    explicit ReplayList(ReplayTab& parent);

    /// Reads the replays that the content library lists. Without a library nothing changes.
    void RefreshList();
    /// Reads what has come or changed since, such as the game that has just been played.
    void CatchUp();
    void RemoveAll();

    /// Throws when there is none with this id.
    Replay& GetReplay(unsigned id);
    bool ReplayExists(unsigned id) const { return m_replay_map.contains(id); }
    const std::map<unsigned, Replay>& GetReplaysMap() const { return m_replay_map; }

    /// Deletes the file, and forgets it. False when it can't or mustn't be deleted.
    bool DeleteReplay(unsigned id);

    void OnTimer(wxTimerEvent& event);

    // replay_reader.cpp
    /// False when the file has no script. The file may be anything.
    static bool ReadReplay(const wxString& path, Replay& replay);
    /// Finds out whether map and game are installed now, and which of the game's sides the players had. It makes the
    /// content library open the game, so it waits until a replay is looked at.
    static void MatchWithContent(OfflineBattle& battle);

private:
    void LoadNewFiles();
    void LoadBatch(size_t size, long most_milliseconds);
    void LoadReplays(size_t from, size_t to, long most_milliseconds);
    void ForgetReplays();
    void ForgetReplay(unsigned id);
    void ForgetUnreadableFiles();

    // replay_reader.cpp
    /// UTF-8; empty when there is none.
    static std::string ReadScript(std::istream& file, int64_t file_size);
    static void ReadHeader(std::istream& file, Replay& replay);
    static void ParseScript(const std::string& script, OfflineBattle& battle);

    std::map<unsigned, Replay> m_replay_map;
    wxTimer m_timer{this};
    ReplayTab& m_parent;
    std::vector<wxString> m_filenames;
    size_t m_batch_start = 0; ///< a place in `m_filenames`
    unsigned m_next_id = 0;
};
