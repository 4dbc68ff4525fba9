/*
 * Describes archives for download and keeps the list of them. Add has the content library identify
 * the archive, then makes its info file, and takes the lock just for the list, so that other
 * threads needn't wait for the hashing. List and Find return copies, which a later Add doesn't
 * touch.
 */
#include "webd/shelf.h"

#include "garvik/content.h"
#include "webd/info_file.h"
#include "webd/web_server.h"

#include <algorithm>
#include <cstdio>

namespace fs = std::filesystem;

namespace
{
template <typename Kind>
void Identify(OfferedArchive& archive)
{
    // Folder and file name have to be set before GetArchive is called.
    Kind item{};
    item.root = archive.file.parent_path();
    item.archive_name = archive.file.filename();
    const std::optional<std::string> description = item.GetArchive().ReadFile("item.lua");
    if (!description)
        throw std::runtime_error(archive.file.string() + " has no item.lua");
    ReadItem(*description, item);
    archive.name = item.name;
    // As a signed number, 4294967279 becomes "-17".
    archive.hash = std::to_string(static_cast<int32_t>(item.GetChecksum()));
}

/// Each byte as two digits, behind that prefix.
std::string Hexadecimal(std::string_view bytes, const char* prefix)
{
    std::string text;
    for (const unsigned char byte : bytes)
    {
        // Two digits and the terminating zero.
        char digits[3];
        std::snprintf(digits, sizeof digits, "%02x", byte);
        text.append(prefix).append(digits);
    }
    return text;
}

// Works byte by byte: "Salt Flats.zip" becomes "Salt%20Flats.zip".
std::string EncodeForUrl(const std::string& name)
{
    std::string encoded;
    for (const char& letter : name)
        encoded += std::isalnum(static_cast<unsigned char>(letter)) || letter == '.' || letter == '_' || letter == '-'
                       ? std::string(1, letter)
                       : Hexadecimal({&letter, 1}, "%");
    return encoded;
}
} // namespace

std::string OfferedArchive::InfoHashText() const
{
    return Hexadecimal(info_hash, "");
}

OfferedArchive Shelf::Add(const fs::path& file, ArchiveSource source)
{
    OfferedArchive archive;
    // Made absolute first, so that a bare file name has a parent folder too. A folder with any
    // name but "mods" means a map.
    archive.file = fs::absolute(file);
    archive.is_game = archive.file.parent_path().filename() == "mods";
    archive.is_game ? Identify<Game>(archive) : Identify<Map>(archive);
    if (source != ArchiveSource::Players)
        archive.web_seed = m_web.Url("/files/" + EncodeForUrl(file.filename()));

    // For WebByTracker the address stays in the archive's web_seed, but is left out of the info
    // file.
    InfoFile info =
        MakeInfoFile(archive.file, m_web.Url("/announce"), source == ArchiveSource::Web ? archive.web_seed : "");
    archive.info_file = std::move(info.bytes);
    archive.info_hash = std::move(info.info_hash);

    std::lock_guard guard(m_lock);
    // An archive with the same checksum is replaced, so a hash is in the list once.
    std::erase_if(m_archives, [&](const OfferedArchive& older) { return older.hash == archive.hash; });
    return m_archives.emplace_back(std::move(archive));
}

std::vector<OfferedArchive> Shelf::List() const
{
    std::lock_guard guard(m_lock);
    return m_archives;
}

// The key is a pointer to a member, so one search serves for hash, info hash or name. The first
// match counts.
std::optional<OfferedArchive> Shelf::Find(std::string OfferedArchive::*key, const std::string& value) const
{
    std::lock_guard guard(m_lock);
    const auto found = std::ranges::find(m_archives, value, key);
    return found == m_archives.end() ? std::nullopt : std::optional(*found);
}
