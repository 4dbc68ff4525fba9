#pragma once

#include "torrent/torrent_table.h"

#include <wx/filename.h>

#include <optional>

// Where the files of the torrent system lie, and what the content library knows of them.

/// Whether the tracker's text may become part of a path and of an address.
bool IsPlainHash(const wxString& hash);

wxFileName GetTorrentInfoFilePath(const wxString& name);
/// Nothing when it isn't stored. A damaged one is deleted.
std::optional<TorrentInfo> LoadTorrentInfo(const wxString& hash);

/// "maps" or "mods": below the download folder, and below the engine's data folder.
wxString GetMediaTypeDir(IGarvik::MediaType type);

/// Under this name and with this hash.
bool IsInstalled(const TorrentTable::Row& row);
std::optional<wxFileName> FindInstalledArchive(const TorrentTable::Row& row);
/// The names of the archives that a map or game needs; none unless it is installed.
wxArrayString GetNeededArchives(const TorrentTable::Row& row);
