/*
 * Makes the ".torrent" of a single file: the file is laid out in pieces, each piece is hashed, and
 * the result is encoded.
 */
#include "webd/info_file.h"

#include <libtorrent/bencode.hpp>
#include <libtorrent/create_torrent.hpp>
#include <libtorrent/hasher.hpp>

#include <fstream>

namespace
{
// By hand: the library's own way starts a disk thread, and maps the whole file into memory.
void HashPieces(const std::filesystem::path& file, lt::create_torrent& torrent)
{
    std::ifstream stream(file, std::ios::binary);
    for (const lt::piece_index_t index : torrent.files().piece_range())
    {
        // The last piece is often shorter, and its hash must cover just the bytes there are: 40000
        // bytes in pieces of 16384 leave 7232.
        std::vector<char> piece(torrent.piece_size(index));
        if (!stream.read(piece.data(), piece.size()))
            throw std::runtime_error("can't read " + file.string());
        torrent.set_hash(index, lt::hasher(piece).final());
    }
}

std::string Encode(const lt::entry& entry)
{
    std::string bytes;
    lt::bencode(std::back_inserter(bytes), entry);
    return bytes;
}
} // namespace

InfoFile MakeInfoFile(const std::filesystem::path& file, const std::string& announce_url, const std::string& web_seed)
{
    lt::file_storage files;
    files.add_file(file.filename().string(), std::filesystem::file_size(file));
    // With 0 the library chooses the piece size.
    lt::create_torrent torrent(files, 0, lt::create_torrent::v1_only);
    torrent.add_tracker(announce_url);
    if (!web_seed.empty())
        torrent.add_url_seed(web_seed);
    HashPieces(file, torrent);

    const lt::entry whole = torrent.generate();
    // The info hash covers the "info" part alone, so another tracker or web seed leaves it
    // unchanged.
    return {Encode(whole), lt::hasher(Encode(whole["info"])).final().to_string()};
}
