#pragma once

#include <filesystem>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

class WebServer;

/// Where the bytes of an archive come from.
enum class ArchiveSource
{
    Players,      ///< only from those who have it
    Web,          ///< from the web server too: the info file and the tracker name it
    WebByTracker, ///< the same, but only the tracker names it
};

/// A map or game that can be downloaded.
struct OfferedArchive
{
    std::filesystem::path file;
    std::string name; ///< as the content library gives it
    std::string hash; ///< its checksum, signed and decimal
    bool is_game = false;
    std::string web_seed;  ///< its address; "" when only players have it
    std::string info_file; ///< the bytes of its ".torrent"
    std::string info_hash; ///< 20 bytes

    std::string InfoHashText() const;
};

/// The archives on offer. Any thread may use it.
class Shelf
{
public:
    /// The info files name that server for announcing, and as web seed.
    explicit Shelf(const WebServer& web) : m_web(web) {}

    /// Takes a zip file that lies in a folder "maps" or "mods", and stays there. What can't be read throws.
    OfferedArchive Add(const std::filesystem::path& file, ArchiveSource source);

    std::vector<OfferedArchive> List() const;

    /// `Find(&OfferedArchive::hash, "-17")`
    std::optional<OfferedArchive> Find(std::string OfferedArchive::*key, const std::string& value) const;

private:
    const WebServer& m_web;
    mutable std::mutex m_lock;
    std::vector<OfferedArchive> m_archives;
};
