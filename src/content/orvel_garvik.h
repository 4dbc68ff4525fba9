#pragma once

#include "base/worker_thread.h"
#include "content/igarvik.h"
#include "content/map_work_items.h"
#include "content/most_recently_used_cache.h"

#include <map>
#include <memory>

class OrvelGarvikLib;

/// The content of the engine as `OrvelGarvikLib` reads it, with what it takes to answer quickly: tables of all maps
/// and games, caches in memory and on disk, and a worker thread that fills them.
///
/// What is asked for often is answered without the library. The names and hashes are read once for each load. Facts
/// and pictures of a map are looked for in memory, then in the files of the cache folder, then in the library.
class OrvelGarvik : public IGarvik
{
public:
    OrvelGarvik();
    ~OrvelGarvik() override;

    int GetNumMods() override;
    wxArrayString GetModList() override;
    bool ModExists(const wxString& modname) override;
    bool ModExists(const wxString& modname, const wxString& hash) override;
    bool ModExistsCheckHash(const wxString& hash) override;
    GarvikMod GetMod(const wxString& modname) override;
    GarvikMod GetMod(int index) override;
    int GetModIndex(const wxString& modname) override;
    wxString GetModArchive(int index) override;
    OptionSet GetModOptions(const wxString& modname) override;
    wxArrayString GetModArchiveList(const wxString& modname) override;

    int GetNumMaps() override;
    wxArrayString GetMapList() override;
    wxArrayString GetModValidMapList(const wxString& modname) override;
    bool MapExists(const wxString& mapname) override;
    bool MapExists(const wxString& mapname, const wxString& hash) override;
    GarvikMap GetMap(const wxString& mapname) override;
    GarvikMap GetMap(int index) override;
    GarvikMap GetMapEx(const wxString& mapname) override;
    GarvikMap GetMapEx(int index) override;
    wxString GetMapArchive(int index) override;
    OptionSet GetMapOptions(const wxString& mapname) override;
    wxArrayString GetMapArchiveList(const wxString& mapname) override;
    int GetMapIndex(const wxString& mapname) override;

    wxImage GetMinimap(const wxString& mapname) override;
    wxImage GetMinimap(const wxString& mapname, int width, int height) override;
    wxImage GetMetalmap(const wxString& mapname) override;
    wxImage GetMetalmap(const wxString& mapname, int width, int height) override;
    wxImage GetHeightmap(const wxString& mapname) override;
    wxImage GetHeightmap(const wxString& mapname, int width, int height) override;

    wxArrayString GetSides(const wxString& modname) override;
    wxImage GetSidePicture(const wxString& modname, const wxString& side_name) override;
    int GetNumUnits(const wxString& modname) override;
    wxArrayString GetUnitsList(const wxString& modname) override;

    bool LoadGarvikLib(const wxString& path) override;
    void FreeGarvikLib() override;
    bool IsLoaded() override;

    wxString GetDefaultNick() override;
    void SetDefaultNick(const wxString& nick) override;
    wxString GetOrvelVersion() override;
    bool SupportsFeature(GarvikFeature feature) override;

    wxArrayString GetAIList(const wxString& modname) override;
    wxArrayString GetAIInfos(int index) override;

    bool ReloadGarvikLib() override;

    void GetReplayList(std::vector<wxString>& replays) override;
    void SetOrvelDataPath(const wxString& path) override;
    bool FileExists(const wxString& name) override;
    wxString GetArchivePath(const wxString& name) override;

    void PrefetchMap(const wxString& mapname) override;
    int RegisterEvtHandler(wxEvtHandler* handler) override;
    void UnregisterEvtHandler(int receiver) override;
    void GetMinimapAsync(const wxString& mapname, int receiver) override;
    void GetMinimapAsync(const wxString& mapname, int width, int height, int receiver) override;
    void GetMetalmapAsync(const wxString& mapname, int receiver) override;
    void GetMetalmapAsync(const wxString& mapname, int width, int height, int receiver) override;
    void GetHeightmapAsync(const wxString& mapname, int receiver) override;
    void GetHeightmapAsync(const wxString& mapname, int width, int height, int receiver) override;
    void GetMapExAsync(const wxString& mapname, int receiver) override;

private:
    /// The names of all maps or games, in the order of the library, with their hashes.
    struct Table
    {
        struct Item
        {
            wxString hash;
            int index;
        };

        void Add(const wxString& name, const wxString& hash);
        bool Has(const wxString& name) const { return items.count(name); }
        wxString HashOf(const wxString& name) const;
        int IndexOf(const wxString& name) const;

        std::map<wxString, Item> items;
        wxArrayString names;
    };

    /// What one load found. It never changes, so any thread reads it while the next load is under way. What leaves it
    /// are copies: a text that is converted for the system keeps the result in itself.
    struct Content
    {
        Table maps;
        Table mods;
        wxString cache_dir;
    };

    using ImageReader = wxImage (OrvelGarvikLib::*)(const wxString& mapname);

    static std::shared_ptr<const Content> ReadContent();
    std::shared_ptr<const Content> CurrentContent();

    wxString GetFileCachePath(const wxString& name, bool is_mod, const wxString& suffix);
    MapInfo GetCachedMapInfo(const wxString& mapname);
    wxImage GetCachedImage(const wxString& mapname, const wxString& suffix, ImageReader reader);
    wxImage GetScaledImage(const wxString& mapname, MapImageGetter getter, int width, int height);

    WorkerThread& Worker();
    void QueueMapImageRequest(const wxString& mapname, MapImageGetter getter, int receiver);

    std::shared_ptr<const Content> m_content;
    wxCriticalSection m_content_lock; ///< of the pointer
    wxCriticalSection m_lock;         ///< held while the library is loaded or freed
    AsyncReceiverRegistry m_receivers;
    std::unique_ptr<WorkerThread> m_worker; ///< from the first request until the library is freed
    MostRecentlyUsedCache<wxArrayString> m_sides;
    MostRecentlyUsedCache<wxImage> m_images; ///< in full size
    MostRecentlyUsedCache<wxImage> m_thumbnails;
    MostRecentlyUsedCache<MapInfo> m_map_infos;
};
