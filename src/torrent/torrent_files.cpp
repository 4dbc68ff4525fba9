#include "torrent/torrent_files.h"

#include "base/checks.h"
#include "settings/settings.h"
#include "torrent/log_failure.h"

#include <fstream>
#include <sstream>

namespace
{
/// Nothing when the library doesn't list it.
std::optional<wxString> FindArchiveName(const TorrentTable::Row& row)
{
    const bool is_map = row.type == IGarvik::MT_MAP;
    const int index = is_map ? garvik().GetMapIndex(row.name) : garvik().GetModIndex(row.name);
    if (index == -1)
        return std::nullopt;
    return is_map ? garvik().GetMapArchive(index) : garvik().GetModArchive(index);
}
} // namespace

bool IsPlainHash(const wxString& hash)
{
    const auto is_plain = [](wxUniChar letter)
    { return letter.IsAscii() && (wxIsalnum(letter) || letter == '-' || letter == '_'); };
    return !hash.empty() && std::all_of(hash.begin(), hash.end(), is_plain);
}

wxFileName GetTorrentInfoFilePath(const wxString& name)
{
    wxFileName path = settings().GetTorrentDataDir();
    if (path.IsOk())
        path.SetFullName(name + ".torrent");
    return path;
}

std::optional<TorrentInfo> LoadTorrentInfo(const wxString& hash)
{
    const wxString path = GetTorrentInfoFilePath(hash).GetFullPath();
    const std::ifstream file(path.fn_str(), std::ios::binary);
    if (!file)
        return std::nullopt;
    try
    {
        return TorrentInfo((std::ostringstream() << file.rdbuf()).str());
    }
    catch (const std::exception&)
    {
        wxLogMessage("torrent has invalid encoding");
        wxRemoveFile(path);
        return std::nullopt;
    }
}

wxString GetMediaTypeDir(IGarvik::MediaType type)
{
    ASSERT_EXCEPTION(type == IGarvik::MT_MAP || type == IGarvik::MT_MOD, "Unhandled IGarvik::MediaType value");
    return type == IGarvik::MT_MAP ? "maps" : "mods";
}

bool IsInstalled(const TorrentTable::Row& row)
{
    return row.type == IGarvik::MT_MAP ? garvik().MapExists(row.name, row.hash)
                                       : garvik().ModExists(row.name, row.hash);
}

std::optional<wxFileName> FindInstalledArchive(const TorrentTable::Row& row)
{
    try
    {
        const std::optional<wxString> name = IsInstalled(row) ? FindArchiveName(row) : std::nullopt;
        if (!name)
            return std::nullopt;
        wxLogMessage("seeding from archive name: %s", *name);
        const wxFileName place(garvik().GetArchivePath(*name));
        const wxFileName archive(name->Contains(place.GetFullPath()) ? *name : place.GetPathWithSep() + *name);
        wxLogMessage("seeding from local filename: %s", archive.GetFullPath());
        return archive;
    }
    catch (const std::exception& error)
    {
        LogFailure(error);
        wxLogMessage("Local filepath couldn't be determined");
        return std::nullopt;
    }
}

wxArrayString GetNeededArchives(const TorrentTable::Row& row)
{
    if (!IsInstalled(row))
        return {};
    return row.type == IGarvik::MT_MAP ? garvik().GetMapArchiveList(row.name) : garvik().GetModArchiveList(row.name);
}
