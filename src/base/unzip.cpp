/*
 * Unpacks a zip archive in three passes: it reads all entries into memory, checks all names, and
 * only then writes. So damage in the last entry is found before the first file reaches the disk.
 * The price is that the whole unpacked content is in memory at once.
 */
#include "base/unzip.h"

#include "base/replace_file.h"
#include "base/system_util.h"

#include <wx/filename.h>
#include <wx/log.h>
#include <wx/mstream.h>
#include <wx/tokenzr.h>
#include <wx/zipstrm.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <vector>

namespace
{
struct Entry
{
    /// With "/" between its parts, and none at its beginning.
    wxString name;
    bool is_folder;
    std::string content;
};

bool LeadsOut(const wxString& name)
{
    // Splits at both kinds of slash and looks for a whole part "..", so "a/..b" passes and
    // "a\..\b" doesn't.
    return wxStringTokenize(name, "/\\").Index("..") != wxNOT_FOUND;
}

std::string ReadToEnd(wxInputStream& stream)
{
    std::string bytes;
    char piece[1 << 16];
    // The last read brings no bytes and leaves the stream in the state that the caller examines.
    while (stream.IsOk() && stream.Read(piece, sizeof piece).LastRead() > 0)
        bytes.append(piece, stream.LastRead());
    return bytes;
}

std::optional<std::vector<Entry>> ReadEntries(const std::string& archive)
{
    wxMemoryInputStream bytes(archive.data(), archive.size());
    wxZipInputStream zip(bytes);
    std::vector<Entry> entries;
    while (const std::unique_ptr<wxZipEntry> entry{zip.GetNextEntry()})
    {
        entries.push_back({entry->GetInternalName(), entry->IsDir(), ReadToEnd(zip)});
        // A wrong checksum shows only here, and the next entry would wipe it out.
        if (zip.GetLastError() != wxSTREAM_EOF)
            return std::nullopt;
    }
    // The loop also ends when the next entry can't be read; only the end-of-file state tells a
    // complete archive from a broken one.
    return zip.GetLastError() == wxSTREAM_EOF ? std::optional(std::move(entries)) : std::nullopt;
}

bool Write(const Entry& entry, const wxString& folder)
{
    const wxString path = WithSeparator(folder) + entry.name;
    const wxString its_folder = entry.is_folder ? path : wxPathOnly(path);
    // Missing parents are made as well, because an archive needn't list its folders, or not before
    // their files.
    if (!EnsureDirectoryExists(its_folder, 0775, wxPATH_MKDIR_FULL))
        return false;
    if (!entry.is_folder)
        return ReplaceFile(path, entry.content);
    wxLogWarning("%s", its_folder);
    return true;
}
} // namespace

bool Unzip(const std::string& archive, const wxString& folder)
{
    const std::optional<std::vector<Entry>> entries = ReadEntries(archive);
    if (!entries)
    {
        wxLogError("the archive for %s is damaged", folder);
        return false;
    }
    if (std::ranges::any_of(*entries, LeadsOut, &Entry::name))
    {
        wxLogError("the archive for %s leads out of that folder", folder);
        return false;
    }
    // Stops at the first entry that can't be written; those written before it stay.
    return std::ranges::all_of(*entries, [&](const Entry& entry) { return Write(entry, folder); });
}
