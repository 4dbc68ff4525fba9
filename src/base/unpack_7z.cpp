/*
 * Writes a 7z archive that lies in memory to disk, one entry after the other, with libarchive. The
 * public function prepares the folder and hands over to a class that reads each header, checks the
 * name and copies the data in pieces. Entries and bytes draw on one shared allowance. The helpers
 * report trouble by throwing, and the public function turns that into a log line, a removed folder
 * and false.
 */
#include "base/unpack_7z.h"

#include <archive.h>
#include <archive_entry.h>
#include <wx/log.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace fs = std::filesystem;

namespace
{
/// What an entry takes of the limit besides its bytes: empty files fill a disk, too.
constexpr std::size_t cost_of_entry = 4096;

/// Throws whatever goes wrong.
class Unpacker
{
public:
    // The reader doesn't copy the bytes, so they have to outlive this object.
    Unpacker(const std::string& bytes, const fs::path& folder, std::size_t size_limit)
        : m_folder(folder), m_room(size_limit)
    {
        archive_read_support_format_7zip(m_reader.get());
        if (archive_read_open_memory(m_reader.get(), bytes.data(), bytes.size()) != ARCHIVE_OK)
            ThrowDamaged();
    }

    void UnpackAll()
    {
        archive_entry* entry = nullptr;
        // Anything but a clean result ends the unpacking, even a mere warning of libarchive.
        for (int result; (result = archive_read_next_header(m_reader.get(), &entry)) != ARCHIVE_EOF;)
        {
            if (result != ARCHIVE_OK)
                ThrowDamaged();
            Unpack(entry);
        }
    }

private:
    void Unpack(archive_entry* entry)
    {
        // Paid before anything is created. With the default limit of 536870912 bytes, at most
        // 131072 empty entries fit.
        TakeRoom(cost_of_entry);
        const fs::path path = m_folder / CheckedName(entry);
        if (archive_entry_filetype(entry) == AE_IFDIR)
        {
            fs::create_directories(path);
            return;
        }
        if (archive_entry_filetype(entry) != AE_IFREG)
            throw std::runtime_error("it holds something that is neither file nor folder");
        // An archive may hold a file without an entry for its folder, or list the folder later.
        fs::create_directories(path.parent_path());
        WriteData(path);
        // Only the owner's executable bit counts: 0744 becomes 0755, and 0640 becomes 0644. Other
        // stored bits are dropped.
        fs::permissions(path, static_cast<fs::perms>(archive_entry_perm(entry) & 0100 ? 0755 : 0644));
    }

    static fs::path CheckedName(archive_entry* entry)
    {
        const char* const stored = archive_entry_pathname_utf8(entry);
        std::string text = stored ? stored : "";
        // With this, "..\x" falls under the same check as "../x".
        std::ranges::replace(text, '\\', '/');
        const fs::path name = text;
        // Whole parts are compared: "a..b" passes, while "a/../b" is refused although it would
        // stay inside.
        if (name.empty() || name.is_absolute() || std::find(name.begin(), name.end(), "..") != name.end())
            throw std::runtime_error("a name leads out of the folder");
        return name;
    }

    void WriteData(const fs::path& path)
    {
        std::ofstream file(path, std::ios::binary);
        char piece[1 << 16];
        for (la_ssize_t count; (count = archive_read_data(m_reader.get(), piece, sizeof piece)) != 0;)
        {
            if (count < 0)
                ThrowDamaged();
            // Counted from the data as it comes out, not from a size in the header, and before the
            // piece is written.
            TakeRoom(count);
            file.write(piece, count);
        }
        // Closing writes out what is still buffered, so a full disk may show only now. The stream
        // also remembers an earlier failure to open or write.
        file.close();
        if (!file)
            throw std::runtime_error("can't write " + path.string());
    }

    void TakeRoom(std::size_t bytes)
    {
        // Compared before subtracting, because the unsigned room would wrap around to a huge
        // number.
        if (bytes > m_room)
            throw std::runtime_error("it is too large");
        m_room -= bytes;
    }

    [[noreturn]] void ThrowDamaged() const
    {
        const char* const reason = archive_error_string(m_reader.get());
        throw std::runtime_error(reason ? reason : "it is damaged");
    }

    const std::unique_ptr<archive, decltype(&archive_read_free)> m_reader{archive_read_new(), archive_read_free};
    const fs::path m_folder;
    std::size_t m_room;
};
} // namespace

bool Unpack7z(const std::string& archive, const wxString& folder, std::size_t size_limit)
{
    const fs::path path = folder.utf8_string();
    // In an empty folder there is no link that could lead a file elsewhere.
    std::error_code error;
    fs::create_directories(path, error);
    if (error || !fs::is_empty(path, error))
    {
        wxLogError("can't unpack into %s: it is no empty folder", folder);
        return false;
    }
    try
    {
        Unpacker(archive, path, size_limit).UnpackAll();
        return true;
    }
    catch (const std::runtime_error& failure)
    {
        // Errors of std::filesystem arrive here too, since they derive from std::runtime_error.
        wxLogError("can't unpack the archive for %s: %s", folder, wxString::FromUTF8(failure.what()));
        fs::remove_all(path, error);
        return false;
    }
}
