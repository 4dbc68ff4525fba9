/*
 * Builds the paths of the folders that the lobby writes to and creates them on the way, anew at
 * each call.
 */
#include "settings/settings.h"

#include "base/system_util.h"

namespace
{
/// A folder below another, made when missing. Nothing lies below a folder that there isn't.
wxString SubFolder(const wxString& parent, const wxString& name)
{
    const wxString folder = WithSeparator(parent) + name;
    // The parent is tested first, so an empty one keeps EnsureDirectoryExists from running at all.
    return !parent.empty() && EnsureDirectoryExists(folder, 0755) ? folder : wxString();
}

wxFileName AsFileName(const wxString& folder)
{
    // A default wxFileName isn't IsOk, so callers can tell the failure.
    return folder.empty() ? wxFileName() : wxFileName::DirName(folder);
}
} // namespace

wxString Settings::GetLobbyWriteDir()
{
    return WithSeparator(SubFolder(SubFolder(GetCurrentUsedDataDir(), "lobby"), "Quennet"));
}

wxFileName Settings::GetTorrentDownloadDir()
{
    return AsFileName(SubFolder(GetLobbyWriteDir(), "downloads"));
}

wxFileName Settings::GetTorrentDataDir()
{
    return AsFileName(SubFolder(GetLobbyWriteDir(), "torrents"));
}

wxString Settings::GetChatLogDir()
{
    return SubFolder(GetLobbyWriteDir(), "chatlog");
}

wxString Settings::GetCacheDir()
{
    return WithSeparator(SubFolder(GetLobbyWriteDir(), "cache"));
}
