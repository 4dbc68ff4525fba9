// The library's start and end, the list of games, and the units, sides and AIs of the loaded one

#include "moxwell/content/utility.h"

#include "common/decode_picture.h"
#include "common/resource_pictures.h"
#include "moxwell/content/garvik_library.h"
#include "moxwell/content/tdf_parser.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/misc/report.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"

#include <map>
#include <optional>

namespace
{
using PathsByName = std::map<wxString, wxString>;

// Set by LoadMod and emptied when the library is closed.
wxString loaded_archive;
/// The library reads the whole archive for each checksum, and all its names for each listing.
std::map<int, std::int32_t> mod_hashes;
// No value means that the files haven't been listed yet; an empty map means that there are none.
std::optional<PathsByName> unit_picture_files;

// By the index in UnitNames, so it has to be emptied whenever that list is refilled.
std::map<int, wxBitmap> unit_pictures;
// In the order of SideList, one for each side once ReloadSides is through.
std::vector<wxBitmap> side_pictures;

std::vector<wxString> ReadTexts(int count, const char* (*text_at)(int))
{
    std::vector<wxString> texts;
    // A null text becomes an empty name instead of being skipped, so the indexes stay those of the
    // library.
    for (int i = 0; i < count; ++i)
        texts.push_back(LibraryText(text_at(i)));
    return texts;
}

void Refill(NameList& list, const std::vector<wxString>& names)
{
    list.Clear();
    for (const wxString& name : names)
        list.Add(name);
}

/// The matching files by their names in upper case, without folder and ending. Any other format wins over PCX.
PathsByName FindPictures(const wxString& pattern)
{
    PathsByName pictures;
    for (const wxString& path : FindVFSFiles(pattern))
    {
        // "unitpics/tank.pcx" and "unitpics/tank.dds" share the key "TANK". The DDS replaces the
        // PCX, but a PCX that comes later doesn't replace the DDS.
        wxString& chosen = pictures[VFSFileName(path).BeforeLast('.').Upper()];
        if (chosen.empty() || chosen.Lower().Trim().EndsWith(".pcx"))
            chosen = path;
    }
    return pictures;
}

// Appends a picture only when it returns true; after false the caller has to append another, or
// the later sides would get the wrong ones.
bool LoadSidePicture(const wxString& path)
{
    const std::string bytes = ReadVFSBytes(path);
    if (bytes.empty())
    {
        ReportError("Error: Unable to open archive file: " + path);
        return false;
    }
    wxImage picture = DecodePicture(bytes);
    if (!picture.IsOk())
        return false;
    // White becomes transparent in the bitmap.
    picture.SetMaskColour(255, 255, 255);
    side_pictures.emplace_back(picture.Scale(SidePictureSize, SidePictureSize));
    return true;
}

void CloseLibrary()
{
    garvik().UnInit();
    loaded_archive.clear();
    unit_picture_files.reset();
}
} // namespace

bool InitLib()
{
    // When the library is missing, the stub for Init gives 0, which counts as a failure like any
    // other result but 1.
    IsLibReady = garvik().Init(false, 0) == 1;
    return IsLibReady;
}

bool ReInitLib()
{
    CloseLibrary();
    if (!InitLib())
        return false;
    ReloadModList();
    return true;
}

void ShowLibraryError()
{
    MessageDlg("Error initializing Garvik!", MessageKind::Error);
}

void DeInitLib()
{
    CloseLibrary();
    // Bitmaps must not outlive the toolkit.
    unit_pictures.clear();
    side_pictures.clear();
}

wxString AcquireOrvelVersion()
{
    return LibraryText(garvik().GetOrvelVersion());
}

void ReloadModList()
{
    // One count serves both lists, so a game has the same index in each.
    const int count = garvik().GetPrimaryModCount();
    Refill(ModList, ReadTexts(count, garvik().GetPrimaryModName));
    Refill(ModArchiveList, ReadTexts(count, garvik().GetPrimaryModArchive));
    // The checksums are kept by index, and an index may now mean another game.
    mod_hashes.clear();
    // Comes last, so that a script sees the new lists.
    CallScriptHook(ScriptHook::OnModsReloaded);
}

std::int32_t GetModHash(const wxString& mod_name)
{
    const int index = ModList.IndexOf(mod_name);
    if (index < 0)
        return 0;
    ReportDebug("Hashing file: " + mod_name, Colors.MinorInfo);
    // The library is asked only when the index is new; a checksum of 0 is remembered like any
    // other.
    const auto [hash, is_new] = mod_hashes.try_emplace(index);
    if (is_new)
        hash->second = static_cast<std::int32_t>(garvik().GetPrimaryModChecksum(index));
    return hash->second;
}

int FindMod(const wxString& game_type)
{
    // An exact name wins over any archive. After that only the last parts count, in any case of
    // letters: "Iron_Dawn.zip" finds "mods/iron_dawn.zip".
    if (ModList.Contains(game_type))
        return ModList.IndexOf(game_type);
    for (int index = 0; index < ModArchiveList.Count(); ++index)
        if (VFSFileName(ModArchiveList[index]).IsSameAs(VFSFileName(game_type), false))
            return index;
    return wxNOT_FOUND;
}

void LoadMod(const wxString& archive)
{
    // The archives come first, for the valid maps below are asked of the new game. Units and sides
    // are not reloaded here: UnitNames and SideList keep the former game's until ReloadUnitList
    // and ReloadSides are called.
    garvik().AddAllArchives(archive.utf8_str());
    loaded_archive = archive;
    unit_picture_files.reset();
    unit_pictures.clear();
    Refill(ValidMaps, GetModValidMapList());
}

const wxString& GetLoadedMod()
{
    return loaded_archive;
}

std::vector<wxString> GetModValidMapList()
{
    return ReadTexts(garvik().GetModValidMapCount(), garvik().GetModValidMap);
}

std::vector<wxString> GetLuaAIList()
{
    std::vector<wxString> ais = ReadTexts(garvik().GetLuaAICount(), garvik().GetLuaAIName);
    for (wxString& ai : ais)
        ai.Prepend("LuaAI:");
    return ais;
}

wxString GetModShortName()
{
    // Without the file the parser gets an empty text, and the name is empty too.
    return TTDFParser(ReadVFSFile("modinfo.tdf")).ReadKeyValue("mod/shortname");
}

void ReloadUnitList()
{
    // The library works through the units in steps until it returns 0. The names are asked for
    // only after that.
    while (garvik().ProcessUnitsNoChecksum() != 0)
        continue;
    const int count = garvik().GetUnitCount();
    Refill(UnitFullNames, ReadTexts(count, garvik().GetFullUnitName));
    Refill(UnitNames, ReadTexts(count, garvik().GetUnitName));
    unit_pictures.clear();
}

wxBitmap GetUnitBitmap(const wxString& unit_name)
{
    if (!unit_picture_files)
        unit_picture_files = FindPictures("unitpics\\*.*");
    // The keys are in upper case, so the unit's name has to be as well.
    const auto file = unit_picture_files->find(unit_name.Upper());
    if (file == unit_picture_files->end())
        return {};
    const wxImage picture = DecodePicture(ReadVFSBytes(file->second));
    return picture.IsOk() ? wxBitmap(picture) : wxBitmap();
}

wxBitmap UnitPicture(int index)
{
    if (!UnitNames.HasIndex(index))
        return {};
    // A unit without a picture gets an entry too, a bitmap that is not `IsOk`, so its file isn't
    // looked for again at each call.
    const auto [picture, is_new] = unit_pictures.try_emplace(index);
    if (is_new)
        picture->second = GetUnitBitmap(UnitNames[index]);
    return picture->second;
}

void ReloadSides()
{
    const std::vector<wxString> sides = ReadTexts(garvik().GetSideCount(), garvik().GetSideName);
    // The list is never left empty: Arm and Core stand in, and the loop below finds pictures for
    // them in the same way.
    Refill(SideList, sides.empty() ? std::vector<wxString>{"Arm", "Core"} : sides);

    const PathsByName files = FindPictures("SidePics\\*.bmp");
    if (files.empty())
        ReportDebug("No side pictures found! Skipping ...", Colors.Error);
    side_pictures.clear();
    // Each side adds exactly one picture, its own or the default, so that the places agree with
    // SideList.
    for (const wxString& side : SideList)
        if (const auto file = files.find(side.Upper()); file == files.end() || !LoadSidePicture(file->second))
            LoadDefaultSideImage(side.Upper());

    // Last, for the windows are painted while the box is open.
    if (sides.empty())
        MessageDlg("This mod doesn't have any sides defined. Using default sides (Arm/Core) ...", MessageKind::Warning);
}

void LoadDefaultSideImage(const wxString& upper_case_side)
{
    // Any side but these two gets the plain "side.png"; "ARM" gets "side_arm.png". The comparison
    // needs the name in upper case.
    const std::string own = upper_case_side == "ARM" ? "_arm" : upper_case_side == "CORE" ? "_core" : "";
    side_pictures.push_back(ResourceBitmap("moxwell/icons/side" + own + ".png"));
}

wxBitmap SidePicture(int index)
{
    const int count = std::min(SideList.Count(), static_cast<int>(side_pictures.size()));
    // With two sides, index 5 gives picture 1 and index -1 gives picture 0. The test for 0 comes
    // first because clamp must not get an upper bound below its lower one.
    return count == 0 ? wxBitmap() : side_pictures[std::clamp(index, 0, count - 1)];
}
