/*
 * Rebuilds the list of installed maps from the content library. ReloadMapList saves pending
 * changes, lets a MapScan read one map after another into lists of its own, and then publishes
 * them together in place of the global ones. Afterwards the map window is sorted, the battle room
 * is reset and the script hook is called, so these find the new lists complete.
 */
#include "moxwell/maps/map_scan.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/content/garvik_library.h"
#include "moxwell/content/utility.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/report.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/splash_screen_form.h"

#include <wx/evtloop.h>

#include <chrono>

namespace
{
using namespace std::chrono_literals;

/// The lists of a reload. They are built aside: whatever runs meanwhile still finds the old ones whole.
class MapScan
{
public:
    explicit MapScan(bool show_progress) : m_show_progress(show_progress) {}

    void Read(int library_index)
    {
        const wxString name = LibraryText(garvik().GetMapName(library_index));
        // A name seen before, in whatever case, is passed over silently, before its checksum is
        // asked for.
        if (m_names.Contains(name))
            return;
        const unsigned int checksum = garvik().GetMapChecksum(library_index);
        // The hash text is made from the signed value: a checksum of 4294967295 is written as -1.
        const wxString hash = MapHashText(static_cast<std::int32_t>(checksum));
        if (checksum == 0)
            ReportError("Skipping map file: " + name + " (bad checksum)");
        else if (m_hashes.Contains(hash))
            ReportError("Skipping map file: \"" + name + "\", duplicate checksum of file \"" +
                        VFSFileName(m_archives[m_hashes.IndexOf(hash)]) + "\"");
        else
            Add(name, hash);
    }

    void Publish()
    {
        // Clearing comes first, as it saves and drops the old items. The names, checksums and
        // archives are in place before the items follow in the same order.
        MapListForm->ClearMapList();
        MapList = std::move(m_names);
        MapChecksums = std::move(m_hashes);
        MapArchives = std::move(m_archives);
        for (const std::shared_ptr<TMapItem>& item : m_items)
            MapListForm->AddMap(item);
    }

private:
    void Add(const wxString& name, const wxString& hash)
    {
        // The count before the name is added is the new map's index, 0 for the first. The names,
        // hashes, archives and items have to grow together, since one index serves them all.
        const auto& item = m_items.emplace_back(std::make_shared<TMapItem>(m_names.Count(), name, hash));
        m_names.Add(name);
        m_hashes.Add(hash);
        const wxString archive = GetMapArchive(name);
        m_archives.Add(wxIsAbsolutePath(archive) ? archive : ProgramFolder() + archive);
        item->LoadMapInfo();
        // From the cache only; asking the library for each missing picture would hold up the scan.
        item->LoadMinimap(true);
        LetWindowsPaint(name);
    }

    /// Not for every map: painting would take longer than reading them.
    void LetWindowsPaint(const wxString& map_name)
    {
        if (std::chrono::steady_clock::now() < m_next_paint)
            return;
        if (m_show_progress && SplashScreenForm)
            SplashScreenForm->UpdateText("loading map (" + map_name + ")");
        // Yielding inside another yield isn't allowed, hence the check. Only events of the user
        // interface are handled here.
        if (wxEventLoopBase* loop = wxEventLoopBase::GetActive(); loop && !loop->IsYielding())
            loop->YieldFor(wxEVT_CATEGORY_UI);
        // Counted from the end of the painting, so slow painting still leaves 50 ms for reading.
        m_next_paint = std::chrono::steady_clock::now() + 50ms;
    }

    const bool m_show_progress;
    std::chrono::steady_clock::time_point m_next_paint;
    NameList m_names{NameList::Case::Ignored};
    NameList m_hashes;
    NameList m_archives;
    std::vector<std::shared_ptr<TMapItem>> m_items;
};
} // namespace

void ReloadMapList(bool show_progress)
{
    // The new items take grades and comments from the caches.
    MapListForm->SaveChanges();
    MapScan scan(show_progress);
    for (int i = 0, count = garvik().GetMapCount(); i < count; ++i)
        scan.Read(i);
    scan.Publish();

    // AddMap shows nothing by itself; this sorts the new items and brings them to the cards.
    MapListForm->SortStylePopupMenuItemClick(CurrentPreferences.MapSortStyle);
    if (BattleForm)
    {
        BattleForm->ChangeMapToNoMap("NoMap");
        BattleForm->PopulatePopupMenuMapList();
    }
    CallScriptHook(ScriptHook::OnMapsReloaded);
}
