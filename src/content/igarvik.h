#pragma once

#include "content/garvik_feature.h"
#include "content/map_info.h"
#include "content/option_records.h"

#include <wx/image.h>

#include <vector>

class wxEvtHandler;

/// What is installed for the engine: maps, games (called mods), their options and pictures, AIs and replays.
///
/// Counts, lists and questions for presence are answered from memory and never fail. Unless it says otherwise, a
/// call that needs the library lets the failure of the binding (`garvik_assert`, `assert_exception`) through.
class IGarvik
{
public:
    enum MediaType
    {
        MT_MAP = 0,
        MT_MOD = 1
    };

    virtual ~IGarvik() = default;

    virtual int GetNumMods() = 0;
    virtual wxArrayString GetModList() = 0;
    virtual bool ModExists(const wxString& modname) = 0;
    virtual bool ModExists(const wxString& modname, const wxString& hash) = 0;
    virtual bool ModExistsCheckHash(const wxString& hash) = 0;
    virtual GarvikMod GetMod(const wxString& modname) = 0;
    virtual GarvikMod GetMod(int index) = 0;
    /// -1 when there is no such game or no library.
    virtual int GetModIndex(const wxString& modname) = 0;
    virtual wxString GetModArchive(int index) = 0;
    virtual OptionSet GetModOptions(const wxString& modname) = 0;
    /// Empty when the library fails.
    virtual wxArrayString GetModArchiveList(const wxString& modname) = 0;

    virtual int GetNumMaps() = 0;
    virtual wxArrayString GetMapList() = 0;
    /// Empty when the library fails.
    virtual wxArrayString GetModValidMapList(const wxString& modname) = 0;
    virtual bool MapExists(const wxString& mapname) = 0;
    virtual bool MapExists(const wxString& mapname, const wxString& hash) = 0;
    virtual GarvikMap GetMap(const wxString& mapname) = 0;
    virtual GarvikMap GetMap(int index) = 0;
    /// With its `MapInfo`. A map that is not installed is a logic error.
    virtual GarvikMap GetMapEx(const wxString& mapname) = 0;
    /// With its `MapInfo`; an empty record when there is no such index.
    virtual GarvikMap GetMapEx(int index) = 0;
    virtual wxString GetMapArchive(int index) = 0;
    virtual OptionSet GetMapOptions(const wxString& mapname) = 0;
    /// The map's own archive comes first. Empty when the library fails.
    virtual wxArrayString GetMapArchiveList(const wxString& mapname) = 0;
    /// -1 when there is no such map.
    virtual int GetMapIndex(const wxString& mapname) = 0;

    /// The pictures of a map never fail: one black pixel stands for what can't be read.
    /// With a size they are fitted into it and keep their proportions.
    virtual wxImage GetMinimap(const wxString& mapname) = 0;
    virtual wxImage GetMinimap(const wxString& mapname, int width, int height) = 0;
    virtual wxImage GetMetalmap(const wxString& mapname) = 0;
    virtual wxImage GetMetalmap(const wxString& mapname, int width, int height) = 0;
    virtual wxImage GetHeightmap(const wxString& mapname) = 0;
    virtual wxImage GetHeightmap(const wxString& mapname, int width, int height) = 0;

    /// Empty when the library fails.
    virtual wxArrayString GetSides(const wxString& modname) = 0;
    virtual wxImage GetSidePicture(const wxString& modname, const wxString& side_name) = 0;
    virtual int GetNumUnits(const wxString& modname) = 0;
    /// Texts of the form "full name (short name)".
    virtual wxArrayString GetUnitsList(const wxString& modname) = 0;

    /// False when the library can't be used; the program goes on without it.
    virtual bool LoadGarvikLib(const wxString& path) = 0;
    virtual void FreeGarvikLib() = 0;
    virtual bool IsLoaded() = 0;

    virtual wxString GetDefaultNick() = 0;
    virtual void SetDefaultNick(const wxString& nick) = 0;
    /// Empty when the library fails.
    virtual wxString GetOrvelVersion() = 0;
    virtual bool SupportsFeature(GarvikFeature feature) = 0;

    virtual wxArrayString GetAIList(const wxString& modname) = 0;
    /// Key, value and description of each thing known about the AI. Empty when the library fails.
    virtual wxArrayString GetAIInfos(int index) = 0;

    /// Loads the library that the settings name.
    virtual bool ReloadGarvikLib() = 0;

    virtual void GetReplayList(std::vector<wxString>& replays) = 0;
    virtual void SetOrvelDataPath(const wxString& path) = 0;
    virtual bool FileExists(const wxString& name) = 0;
    virtual wxString GetArchivePath(const wxString& name) = 0;

    /// Makes the pictures of a map ready before anybody asks for them.
    virtual void PrefetchMap(const wxString& mapname) = 0;

    /// Gives the id under which the handler gets a `GarvikAsyncOperationCompletedEvt` for each request below.
    /// A handler unregisters before it is destroyed.
    virtual int RegisterEvtHandler(wxEvtHandler* handler) = 0;
    virtual void UnregisterEvtHandler(int receiver) = 0;

    /// These return at once. When the event comes, the call of the same name without "Async" answers from memory.
    virtual void GetMinimapAsync(const wxString& mapname, int receiver) = 0;
    virtual void GetMinimapAsync(const wxString& mapname, int width, int height, int receiver) = 0;
    virtual void GetMetalmapAsync(const wxString& mapname, int receiver) = 0;
    virtual void GetMetalmapAsync(const wxString& mapname, int width, int height, int receiver) = 0;
    virtual void GetHeightmapAsync(const wxString& mapname, int receiver) = 0;
    virtual void GetHeightmapAsync(const wxString& mapname, int width, int height, int receiver) = 0;
    virtual void GetMapExAsync(const wxString& mapname, int receiver) = 0;
};

IGarvik& garvik();
