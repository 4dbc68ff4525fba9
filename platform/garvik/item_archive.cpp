/*
 * Reads the files of a folder or of a packed archive through one interface. VisitFiles picks the
 * way by what lies at the path and hands each file to a visitor, together with a function that
 * reads its content on demand. Listing, reading one file and the checksum are visitors on top of
 * that. The read function is meant for use during the visit only, as it depends on the current
 * entry.
 */
#include "item_archive.h"

#include "names.h"

#include <archive.h>
#include <archive_entry.h>

#include <boost/crc.hpp>

#include <fstream>
#include <map>
#include <memory>
#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
constexpr std::uint64_t largest_file = 512 << 20;

// Both visits call this before the visitor, so that no content is read, and no memory set aside
// for it, beyond the limit of 536870912 bytes.
void CheckSize(const ItemArchive::File& file)
{
    if (file.size > largest_file)
        throw std::runtime_error(file.name + " is too large");
}

std::uint32_t Crc(const std::string& bytes)
{
    boost::crc_32_type crc;
    crc.process_bytes(bytes.data(), bytes.size());
    return crc.checksum();
}
} // namespace

std::string ReadWholeFile(const fs::path& path)
{
    // Opening a folder as a stream can succeed on Linux, hence the second test.
    std::ifstream stream(path, std::ios::binary);
    if (!stream || fs::is_directory(path))
        throw std::runtime_error("can't read " + path.string());
    return {std::istreambuf_iterator<char>(stream), {}};
}

// Never calls the reader, so no contents are unpacked into memory for a list.
std::vector<ItemArchive::File> ItemArchive::ListFiles() const
{
    std::vector<File> files;
    VisitFiles(
        [&](const File& file, const Reader&)
        {
            files.push_back(file);
            return true;
        });
    return files;
}

std::optional<std::string> ItemArchive::ReadFile(std::string_view name) const
{
    std::optional<std::string> content;
    VisitFiles(
        [&](const File& file, const Reader& read)
        {
            if (SameName(file.name, name))
                content = read();
            // Ends the visit at the first match. An empty file counts as found too, because the
            // optional then holds an empty text.
            return !content;
        });
    return content;
}

std::uint32_t ItemArchive::Checksum() const
{
    // Sorted by name in small letters, so neither the order in which files are stored nor the case
    // of their names changes the result.
    std::map<std::string, std::uint32_t> contents;
    VisitFiles(
        [&](const File& file, const Reader& read)
        {
            contents[LowerCase(file.name)] = Crc(read());
            return true;
        });

    std::string all;
    for (const auto& [name, checksum] : contents)
        all += name + ' ' + std::to_string(checksum) + '\n';
    // Turns a sum of 0 into 1.
    return std::max(Crc(all), 1u);
}

void ItemArchive::VisitFiles(const Visitor& visit) const
{
    if (fs::is_directory(m_path))
        VisitFolder(visit);
    else
        VisitPacked(visit);
}

void ItemArchive::VisitFolder(const Visitor& visit) const
{
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(m_path))
    {
        if (!entry.is_regular_file())
            continue;
        const File file{entry.path().lexically_relative(m_path).generic_string(), entry.file_size()};
        CheckSize(file);
        if (!visit(file, [&] { return ReadWholeFile(entry.path()); }))
            return;
    }
}

void ItemArchive::VisitPacked(const Visitor& visit) const
{
    // The pointer frees the reader on each way out, exceptions included.
    const std::unique_ptr<archive, decltype(&archive_read_free)> packed(archive_read_new(), archive_read_free);
    // Warnings pass; only results below ARCHIVE_WARN, which are failures, throw.
    const auto check = [&](int result)
    {
        if (result < ARCHIVE_WARN)
            throw std::runtime_error(archive_error_string(packed.get()));
    };

    const bool is_7z = SameName(m_path.extension().string(), ".sd7");
    check(is_7z ? archive_read_support_format_7zip(packed.get()) : archive_read_support_format_zip(packed.get()));
    check(archive_read_open_filename(packed.get(), m_path.c_str(), 1 << 16));

    archive_entry* entry;
    for (int result; (result = archive_read_next_header(packed.get(), &entry)) != ARCHIVE_EOF;)
    {
        check(result);
        const char* path = archive_entry_pathname_utf8(entry);
        // An entry whose name can't be had as UTF-8 is treated as "..", which leads outside. Names
        // are tested before the type, so this holds for folders and links as well.
        const std::optional<std::string> name = RelativeName(path ? path : "..");
        if (!name)
            throw std::runtime_error("a file would lie outside the archive");
        if (archive_entry_filetype(entry) != AE_IFREG)
            continue;

        const File file{*name, static_cast<std::uint64_t>(archive_entry_size(entry))};
        CheckSize(file);
        const auto read = [&]
        {
            // Reads on from the current header, so it works once for each entry and not after the
            // visit has moved on.
            std::string content(file.size, '\0');
            const la_ssize_t length = archive_read_data(packed.get(), content.data(), content.size());
            // A negative length is an error code. Anything else becomes 0 before the cast: 700
            // passes as 0, while -30 stays and throws.
            check(static_cast<int>(std::min<la_ssize_t>(length, 0)));
            content.resize(length);
            return content;
        };
        if (!visit(file, read))
            return;
    }
}
