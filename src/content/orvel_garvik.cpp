/*
 * Answers questions about maps, games, units and AIs from a fixed snapshot of names and hashes,
 * from caches, or from the library behind `garviklib()`. `LoadGarvikLib` builds the snapshot with
 * `ReadContent` and swaps it in; readers fetch it through `CurrentContent` and then need no lock.
 * Questions to the library often take two steps, a count and then reads by index, because the
 * count call builds the list. Several methods turn a `garvik_assert` into an empty answer, while
 * others let it through.
 */
#include "content/orvel_garvik.h"

#include "base/checks.h"
#include "base/convert.h"
#include "base/global_object_holder.h"
#include "content/cache_files.h"
#include "content/orvel_garvik_lib.h"
#include "settings/settings.h"

#include <wx/dynlib.h>

#include <algorithm>

IGarvik& garvik()
{
    static constinit GlobalObjectHolder<OrvelGarvik> holder;
    return holder.GetInstance();
}

// `m_content` starts as an empty snapshot, not as null, and is later replaced only by what
// `ReadContent` made, so callers of `CurrentContent` dereference it without a check.
OrvelGarvik::OrvelGarvik()
    : m_content(std::make_shared<const Content>()), m_sides(1000), m_images(3), m_thumbnails(200), m_map_infos(1000000)
{
}

OrvelGarvik::~OrvelGarvik()
{
    // No exception may leave a destructor, and `garviklib()` can throw when its own global went
    // first. The worker is gone by then, as `FreeGarvikLib` resets it before touching the library.
    try
    {
        FreeGarvikLib();
    }
    catch (const GlobalDestroyedError&)
    {
        // At the program's exit the binding ends by itself.
    }
}

void OrvelGarvik::Table::Add(const wxString& name, const wxString& hash)
{
    // A name that comes twice stays twice in the list: the library's indexes are positions in it.
    const int index = static_cast<int>(names.size());
    // `try_emplace` keeps an existing item, so a repeated name keeps its first index and takes the
    // latest hash. Adding A with hash 1, B with 2 and A with 3 gives the names A, B, A, with A at
    // index 0 and hash 3.
    const auto [item, is_new] = items.try_emplace(name, Item{hash, index});
    if (!is_new)
        item->second.hash = hash;
    names.push_back(name);
}

wxString OrvelGarvik::Table::HashOf(const wxString& name) const
{
    const auto item = items.find(name);
    return item == items.end() ? wxString() : item->second.hash;
}

int OrvelGarvik::Table::IndexOf(const wxString& name) const
{
    const auto item = items.find(name);
    return item == items.end() ? -1 : item->second.index;
}

namespace
{
/// Reads items by their indexes. A library that lacks a function for them has none to offer, but the rest is of use.
template <typename Read>
void ReadItems(int count, const Read& read)
{
    // The caller works out the count outside this `try`, so a library that can't count fails the
    // whole load, while a failing item only ends the list. With a count of 5 and a failure at
    // index 3, items 0 to 2 stay.
    try
    {
        for (int index = 0; index < count; ++index)
            read(index);
    }
    catch (const garvik_assert&)
    {
        // It is logged.
    }
}
} // namespace

std::shared_ptr<const OrvelGarvik::Content> OrvelGarvik::ReadContent()
{
    OrvelGarvikLib& library = garviklib();
    auto content = std::make_shared<Content>();
    ReadItems(library.GetMapCount(),
              [&](int map) { content->maps.Add(library.GetMapName(map), library.GetMapChecksum(map)); });
    ReadItems(library.GetPrimaryModCount(),
              [&](int mod) {
                  content->mods.Add(library.GetPrimaryModName(mod), IntToWxString(library.GetPrimaryModChecksum(mod)));
              });
    content->cache_dir = settings().GetCacheDir();
    return content;
}

std::shared_ptr<const OrvelGarvik::Content> OrvelGarvik::CurrentContent()
{
    // The lock covers just the copy of the pointer. That copy keeps its snapshot alive even when a
    // load replaces `m_content` a moment later.
    wxCriticalSectionLocker locker(m_content_lock);
    return m_content;
}

bool OrvelGarvik::LoadGarvikLib(const wxString& path)
{
    wxCriticalSectionLocker locker(m_lock);
    LOG_ENTRY();
    try
    {
        garviklib().Load(path, settings().GetCurrentUsedTaviskConfigFilename());
        // Read before `m_content_lock` is taken, so that other threads go on answering from the
        // former snapshot until the swap.
        const auto content = ReadContent();
        wxCriticalSectionLocker content_locker(m_content_lock);
        m_content = content;
    }
    catch (const std::exception&)
    {
        // A library that can't list its content is of no use either.
        garviklib().Unload();
        // The former snapshot and the caches stay as they were: `GetMapList` still gives the names
        // of the last successful load, while `IsLoaded` says no.
        return false;
    }
    // Sides are kept by the name of the game alone, so an old entry would answer for the same game
    // in the new library.
    m_sides.Clear();
    m_images.Clear();
    m_thumbnails.Clear();
    m_map_infos.Clear();
    return true;
}

bool OrvelGarvik::ReloadGarvikLib()
{
    return LoadGarvikLib(settings().GetCurrentUsedGarvik());
}

void OrvelGarvik::FreeGarvikLib()
{
    // The work still waiting has lost its source, and none may be under way when the binding is destroyed.
    m_worker.reset();
    wxCriticalSectionLocker locker(m_lock);
    LOG_ENTRY();
    garviklib().Unload();
}

bool OrvelGarvik::IsLoaded()
{
    return garviklib().IsLoaded();
}

int OrvelGarvik::GetNumMods()
{
    LOG_ENTRY();
    return static_cast<int>(CurrentContent()->mods.names.size());
}

wxArrayString OrvelGarvik::GetModList()
{
    return CurrentContent()->mods.names;
}

bool OrvelGarvik::ModExists(const wxString& modname)
{
    return CurrentContent()->mods.Has(modname);
}

bool OrvelGarvik::ModExists(const wxString& modname, const wxString& hash)
{
    // One snapshot serves both questions, so a load in between can't mix them. `Has` comes first
    // because an unknown name has an empty hash, which would match an empty `hash`.
    const auto content = CurrentContent();
    return content->mods.Has(modname) && content->mods.HashOf(modname) == hash;
}

bool OrvelGarvik::ModExistsCheckHash(const wxString& hash)
{
    const auto content = CurrentContent();
    return std::any_of(content->mods.items.begin(), content->mods.items.end(),
                       [&](const auto& mod) { return mod.second.hash == hash; });
}

GarvikMod OrvelGarvik::GetMod(const wxString& modname)
{
    LOG_ENTRY("modname = \"" + modname + "\"");
    return {modname, CurrentContent()->mods.HashOf(modname)};
}

GarvikMod OrvelGarvik::GetMod(int index)
{
    LOG_ENTRY();
    // The result isn't needed: the call makes the library build the list that the reads by index
    // use.
    garviklib().GetPrimaryModCount();
    return {garviklib().GetPrimaryModName(index), IntToWxString(garviklib().GetPrimaryModChecksum(index))};
}

int OrvelGarvik::GetModIndex(const wxString& modname)
{
    LOG_ENTRY("name = \"" + modname + "\"");
    try
    {
        return garviklib().GetPrimaryModIndex(modname);
    }
    catch (const std::exception&)
    {
        return -1;
    }
}

wxString OrvelGarvik::GetModArchive(int index)
{
    LOG_ENTRY();
    return garviklib().GetPrimaryModArchive(index);
}

wxArrayString OrvelGarvik::GetModArchiveList(const wxString& modname)
{
    try
    {
        return garviklib().GetModArchiveList(GetModIndex(modname));
    }
    catch (const garvik_assert&)
    {
        return {};
    }
}

int OrvelGarvik::GetNumMaps()
{
    LOG_ENTRY();
    return static_cast<int>(CurrentContent()->maps.names.size());
}

wxArrayString OrvelGarvik::GetMapList()
{
    return CurrentContent()->maps.names;
}

wxArrayString OrvelGarvik::GetModValidMapList(const wxString& modname)
{
    wxArrayString maps;
    try
    {
        // The count call prepares the library for the game and builds the list, so it runs first,
        // and only once.
        for (int map = 0, count = garviklib().GetModValidMapCount(modname); map < count; ++map)
            maps.push_back(garviklib().GetModValidMap(map));
    }
    catch (const garvik_assert&)
    {
        // The names so far are the answer.
    }
    return maps;
}

bool OrvelGarvik::MapExists(const wxString& mapname)
{
    return CurrentContent()->maps.Has(mapname);
}

bool OrvelGarvik::MapExists(const wxString& mapname, const wxString& hash)
{
    const auto content = CurrentContent();
    return content->maps.Has(mapname) && content->maps.HashOf(mapname) == hash;
}

GarvikMap OrvelGarvik::GetMap(const wxString& mapname)
{
    LOG_ENTRY();
    return {mapname, CurrentContent()->maps.HashOf(mapname), {}};
}

GarvikMap OrvelGarvik::GetMap(int index)
{
    LOG_ENTRY();
    const auto content = CurrentContent();
    if (index < 0 || index >= static_cast<int>(content->maps.names.size()))
        return {};
    const wxString name = content->maps.names[index];
    return {name, content->maps.HashOf(name), {}};
}

int OrvelGarvik::GetMapIndex(const wxString& mapname)
{
    return CurrentContent()->maps.IndexOf(mapname);
}

wxString OrvelGarvik::GetMapArchive(int index)
{
    LOG_ENTRY();
    // The 0 is a position among the archives of the map just counted, not a map, so the count has
    // to run first. Without archives the answer is empty.
    return garviklib().GetMapArchiveCount(index) > 0 ? garviklib().GetMapArchiveName(0) : wxString();
}

wxArrayString OrvelGarvik::GetMapArchiveList(const wxString& mapname)
{
    try
    {
        return garviklib().GetMapArchiveList(GetMapIndex(mapname));
    }
    catch (const garvik_assert&)
    {
        return {};
    }
}

wxArrayString OrvelGarvik::GetSides(const wxString& modname)
{
    wxArrayString sides;
    if (m_sides.TryGet(modname, sides))
        return sides;
    try
    {
        sides = garviklib().GetSides(modname);
    }
    catch (const garvik_assert&)
    {
        return {};
    }
    // Reached only when the library has answered: a failure isn't remembered, and the next call
    // asks again.
    m_sides.Add(modname, sides);
    return sides;
}

int OrvelGarvik::GetNumUnits(const wxString& modname)
{
    LOG_ENTRY();
    garviklib().SetCurrentMod(modname);
    // The condition does the work: it is called until it gives 0, and only then are the units
    // counted.
    while (garviklib().ProcessUnitsNoChecksum())
        ;
    return garviklib().GetUnitCount();
}

wxArrayString OrvelGarvik::GetUnitsList(const wxString& modname)
{
    LOG_ENTRY(modname);
    const wxString path = GetFileCachePath(modname, true, ".units");
    try
    {
        return GetCacheFile(path);
    }
    catch (const assert_exception&)
    {
        // Then from the library.
    }

    wxArrayString units;
    // `GetNumUnits` runs once and leaves the library set to this game for the reads by index. A
    // unit with the full name Tank and the name tnk becomes "Tank (tnk)".
    for (int unit = 0, count = GetNumUnits(modname); unit < count; ++unit)
        units.push_back(garviklib().GetFullUnitName(unit) + " (" + garviklib().GetUnitName(unit) + ")");
    SetCacheFile(path, units);
    return units;
}

wxString OrvelGarvik::GetDefaultNick()
{
    return garviklib().GetOrvelConfigString("name", "");
}

void OrvelGarvik::SetDefaultNick(const wxString& nick)
{
    garviklib().SetOrvelConfigString("name", nick);
}

void OrvelGarvik::SetOrvelDataPath(const wxString& path)
{
    garviklib().SetOrvelConfigString("OrvelData", path);
}

wxString OrvelGarvik::GetOrvelVersion()
{
    LOG_ENTRY();
    try
    {
        return garviklib().GetOrvelVersion();
    }
    catch (const std::exception&)
    {
        return "";
    }
}

bool OrvelGarvik::SupportsFeature(GarvikFeature feature)
{
    return garviklib().SupportsFeature(feature);
}

bool OrvelGarvik::FileExists(const wxString& name)
{
    const int file = garviklib().OpenFileVFS(name);
    if (!file)
        return false;
    garviklib().CloseFileVFS(file);
    return true;
}

wxString OrvelGarvik::GetArchivePath(const wxString& name)
{
    LOG_ENTRY(name);
    return garviklib().GetArchivePath(name);
}

namespace
{
template <typename Take>
void FindFiles(const wxString& pattern, const Take& take)
{
    wxString name;
    // Each call takes the handle that the one before gave and overwrites `name`. The handle is
    // tested before `take` runs, so the name from the call that gives 0 is dropped.
    for (int search = garviklib().FindFilesVFS(garviklib().InitFindVFS(pattern), name); search;
         search = garviklib().FindFilesVFS(search, name))
        take(name);
}

/// What is known under the key, behind the prefix; nothing when there is no such key.
wxString InfoValue(const wxArrayString& infos, const wxString& key, const wxString& prefix)
{
    // The value is the item right after its key, and a key in the last place has none. From
    // shortName, Bot, version, 1.2 `SkirmishAIs` makes "Bot 1.2"; without a version it makes
    // "Bot", with no space left over.
    const int index = infos.Index(key);
    return index != wxNOT_FOUND && index + 1 < static_cast<int>(infos.size()) ? prefix + infos[index + 1] : wxString();
}

wxArrayString SkirmishAIs(const wxString& modname)
{
    wxArrayString ais;
    for (int ai = 0, count = garviklib().GetSkirmishAICount(modname); ai < count; ++ai)
    {
        const wxArrayString infos = garviklib().GetAIInfo(ai);
        ais.push_back(InfoValue(infos, "shortName", "") + InfoValue(infos, "version", " "));
    }
    return ais;
}

/// For engines that know their AIs only as files.
wxArrayString AIFiles(const wxString& modname)
{
    wxArrayString ais;
    const auto add = [&](const wxString& name)
    {
        if (ais.Index(name.BeforeLast('/')) == wxNOT_FOUND)
            ais.push_back(name);
    };
    // The ending comes from the platform, such as `.dll` on Windows and `.so` on Linux.
    FindFiles(wxDynamicLibrary::CanonicalizeName("AI/Bot-libs/*", wxDL_MODULE), add);
    FindFiles("AI/Bot-libs/*.jar", add);
    try
    {
        for (int ai = 0, count = garviklib().GetLuaAICount(modname); ai < count; ++ai)
            ais.push_back("LuaAI:" + garviklib().GetLuaAIName(ai));
    }
    catch (const std::exception&)
    {
        // Engines without them are fine.
    }
    return ais;
}
} // namespace

wxArrayString OrvelGarvik::GetAIList(const wxString& modname)
{
    LOG_ENTRY();
    return SupportsFeature(GF_SKIRMISH_AIS) ? SkirmishAIs(modname) : AIFiles(modname);
}

wxArrayString OrvelGarvik::GetAIInfos(int index)
{
    try
    {
        return garviklib().GetAIInfo(index);
    }
    catch (const garvik_assert&)
    {
        return {};
    }
}

void OrvelGarvik::GetReplayList(std::vector<wxString>& replays)
{
    replays.clear();
    if (!IsLoaded())
        return;
    FindFiles("demos/*.sdf", [&](const wxString& name) { replays.push_back(name); });
    std::sort(replays.begin(), replays.end());
    // `unique` drops only equal neighbours, so the sort has to come first.
    replays.erase(std::unique(replays.begin(), replays.end()), replays.end());
}
