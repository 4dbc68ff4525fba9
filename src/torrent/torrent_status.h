#pragma once

#include <wx/string.h>

#include <cstdint>
#include <map>

/// What this client has of a file that the tracker knows.
enum class RowStatus
{
    absent = 0,
    queued = 1,
    leeching = 2,
    on_disk = 128,
    seeding = 129,
};

/// One transfer as the player sees it. Sizes are bytes, rates bytes per second.
struct TorrentStatusRecord
{
    /// How often the peers have the file; not known when it isn't above 0.
    float numcopies = 0;
    wxString name;
    int64_t downloaded = 0;
    int64_t uploaded = 0;
    RowStatus status = RowStatus::leeching;
    /// From 0 to 1.
    float progress = 0;
    float download_rate = 0;
    float upload_rate = 0;
    int64_t filesize = 0;
    wxString hash;
    /// In seconds, -1 without an estimate. The page works it out.
    int eta = 0;
};

/// By their hash as a number.
using TorrentStatusMap = std::map<int32_t, TorrentStatusRecord>;

/// The key of the record that is no transfer, but has the traffic of the whole session.
inline constexpr int32_t torrent_totals_key = 0;
