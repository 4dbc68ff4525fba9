#pragma once

// What is installed, as the content library tells it: maps, games, and the units, sides and AIs of the loaded game.
// Main thread only.

#include "moxwell/content/map_info.h"
#include "moxwell/content/name_list.h"

#include <wx/bitmap.h>
#include <wx/image.h>

#include <cstdint>
#include <string>
#include <vector>

// The library

inline bool IsLibReady = true;

bool InitLib();
/// Looks at the disk again and reloads the list of games. No game is loaded afterwards.
bool ReInitLib();
void ShowLibraryError();
void DeInitLib();
/// Works before `InitLib`.
wxString AcquireOrvelVersion();

// Maps. A map has the same index in these three lists and in `MapItems`.

inline NameList MapList{NameList::Case::Ignored};
inline NameList MapChecksums; ///< eight upper-case hexadecimal digits
inline NameList MapArchives;  ///< full paths

/// A checksum as `MapChecksums` and the names of files have it.
wxString MapHashText(std::int32_t checksum);
/// The checksum as the protocol has it; 0 for an index that is no map's.
std::int32_t GetMapHash(int index);
/// Starts at the program's folder: "maps/twin_rivers.zip". May be a folder.
wxString GetMapArchive(const wxString& map_name);
void AcquireMapInfo(const wxString& map_name, TMapInfo& info);
/// 1024 x 1024 pixels. False, after an error box, when the map has none.
bool LoadMinimap(const wxString& map_name, wxImage& minimap);
/// For a map that has none the size is 0, and the data stays as it was.
void getMetalMap(const wxString& map_name, int& width, int& height, TMapData& data);
void getHeightMap(const wxString& map_name, int& width, int& height, TMapData& data);

// Games

inline NameList ModList;
inline NameList ModArchiveList; ///< "mods/iron_dawn.zip"

void ReloadModList();
/// 0 for a game that is not installed.
std::int32_t GetModHash(const wxString& mod_name);
/// The index of the game that a start script names: by its name, its archive, or the archive's last part. Else -1.
int FindMod(const wxString& game_type);
void LoadMod(const wxString& archive);
/// The archive of the loaded game; empty while there is none.
const wxString& GetLoadedMod();

// The loaded game

inline NameList ValidMaps; ///< empty: all
inline NameList UnitNames; ///< the code names
inline NameList UnitFullNames;
inline NameList SideList{NameList::Case::Ignored};

std::vector<wxString> GetModValidMapList();
/// Each begins with "LuaAI:".
std::vector<wxString> GetLuaAIList();
wxString GetModShortName();

void ReloadUnitList();
/// Not `IsOk` when the unit has no picture that can be read.
wxBitmap GetUnitBitmap(const wxString& unit_name);
/// The same by index, read only once.
wxBitmap UnitPicture(int index);

inline constexpr int SidePictureSize = 16;
void ReloadSides();
/// Appends the picture for a side that brings none.
void LoadDefaultSideImage(const wxString& upper_case_side);
/// An index beyond the last side gives that side's picture. Not `IsOk` while there are no sides.
wxBitmap SidePicture(int index);

// Files of the loaded game

/// What stands behind the last separator of either kind.
wxString VFSFileName(const wxString& path);
/// The whole file; empty when it is missing.
wxString ReadVFSFile(const wxString& name);
std::string ReadVFSBytes(const wxString& name);
/// The paths that match a pattern like "unitpics\\*.*".
std::vector<wxString> FindVFSFiles(const wxString& pattern);
/// The paths of the folders in a folder; each ends in "/".
std::vector<wxString> ListVFSFolders(const wxString& folder);
/// Copies a folder with all below it to the disk. False when the game has no such folder.
bool ExtractVFSDir(const wxString& folder, const wxString& local_folder);
