#pragma once

#include <filesystem>
#include <string>

/// What a ".torrent" file holds.
struct InfoFile
{
    std::string bytes;
    std::string info_hash; ///< 20 bytes
};

/// Describes one file for BitTorrent; `web_seed` may be "". Throws when the file can't be read.
InfoFile MakeInfoFile(const std::filesystem::path& file, const std::string& announce_url, const std::string& web_seed);
