// The list of maps, and their facts and pictures

#include "moxwell/content/utility.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/content/garvik_library.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/misc/color_math.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/text.h"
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
        if (m_names.Contains(name))
            return;
        const unsigned int checksum = garvik().GetMapChecksum(library_index);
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
        const auto& item = m_items.emplace_back(std::make_shared<TMapItem>(m_names.Count(), name, hash));
        m_names.Add(name);
        m_hashes.Add(hash);
        const wxString archive = GetMapArchive(name);
        m_archives.Add(wxIsAbsolutePath(archive) ? archive : ProgramFolder() + archive);
        item->LoadMapInfo();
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
        if (wxEventLoopBase* loop = wxEventLoopBase::GetActive(); loop && !loop->IsYielding())
            loop->YieldFor(wxEVT_CATEGORY_UI);
        m_next_paint = std::chrono::steady_clock::now() + 50ms;
    }

    const bool m_show_progress;
    std::chrono::steady_clock::time_point m_next_paint;
    NameList m_names{NameList::Case::Ignored};
    NameList m_hashes;
    NameList m_archives;
    std::vector<std::shared_ptr<TMapItem>> m_items;
};

std::uint16_t MeanOf(std::uint16_t a, std::uint16_t b)
{
    return RGB16BitsToColor((Color16BitsToR(a) + Color16BitsToR(b)) / 2, (Color16BitsToG(a) + Color16BitsToG(b)) / 2,
                            (Color16BitsToB(a) + Color16BitsToB(b)) / 2);
}

void GetInfoMap(const wxString& map_name, const char* kind, int& width, int& height, TMapData& data)
{
    constexpr int one_byte_each = 1;
    width = height = 0;
    if (garvik().GetInfoMapSize(map_name.utf8_str(), kind, &width, &height) != 1 || width <= 0 || height <= 0)
    {
        width = height = 0;
        return;
    }
    data.assign(static_cast<std::size_t>(width) * height, 0);
    garvik().GetInfoMap(map_name.utf8_str(), kind, data.data(), one_byte_each);
}
} // namespace

void ReloadMapList(bool show_progress)
{
    // The new items take grades and comments from the caches.
    MapListForm->SaveChanges();
    MapScan scan(show_progress);
    for (int i = 0, count = garvik().GetMapCount(); i < count; ++i)
        scan.Read(i);
    scan.Publish();

    MapListForm->SortStylePopupMenuItemClick(CurrentPreferences.MapSortStyle);
    if (BattleForm)
    {
        BattleForm->ChangeMapToNoMap("NoMap");
        BattleForm->PopulatePopupMenuMapList();
    }
    CallScriptHook(ScriptHook::OnMapsReloaded);
}

wxString MapHashText(std::int32_t checksum)
{
    return wxString::Format("%08X", static_cast<std::uint32_t>(checksum));
}

std::int32_t GetMapHash(int index)
{
    return MapChecksums.HasIndex(index) ? HexToInt(MapChecksums[index]) : 0;
}

wxString GetMapArchive(const wxString& map_name)
{
    return garvik().GetMapArchiveCount(map_name.utf8_str()) > 0 ? LibraryText(garvik().GetMapArchiveName(0)) : "";
}

void AcquireMapInfo(const wxString& map_name, TMapInfo& info)
{
    char description[GarvikTextSize + 1] = {};
    GarvikMapInfo facts{};
    facts.description = description;
    garvik().GetMapInfo(map_name.utf8_str(), &facts);

    info = {.Description = LibraryText(description),
            .TidalStrength = facts.tidalStrength,
            .Gravity = facts.gravity,
            .MaxMetal = facts.maxMetal,
            .ExtractorRadius = facts.extractorRadius,
            .MinWind = facts.minWind,
            .MaxWind = facts.maxWind,
            .Width = facts.width / TMapInfo::UnitsPerSquare,
            .Height = facts.height / TMapInfo::UnitsPerSquare,
            .StartPositions = {}};
    for (int i = 0; i < std::min(facts.posCount, TMapInfo::MostStartPositions); ++i)
        info.StartPositions.emplace_back(facts.positions[i].x, facts.positions[i].y);
}

bool LoadMinimap(const wxString& map_name, wxImage& minimap)
{
    const std::uint16_t* pixel = garvik().GetMinimap(map_name.utf8_str(), 0);
    if (!pixel)
    {
        MessageDlg("Loading " + map_name + " minimap failed !", MessageKind::Error);
        return false;
    }

    constexpr int size = GarvikMinimapSize;
    minimap.Create(size, size, false);
    unsigned char* channel = minimap.GetData();
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x, ++pixel)
        {
            // Minimaps are packed in blocks of four pixels, whose edges would show as stripes.
            const bool is_block_edge = x % 4 == 3 && x != size - 1;
            const std::uint16_t color = is_block_edge ? MeanOf(pixel[-1], pixel[1]) : *pixel;
            *channel++ = Color16BitsToR(color) * 255 / 31;
            *channel++ = Color16BitsToG(color) * 255 / 63;
            *channel++ = Color16BitsToB(color) * 255 / 31;
        }
    return true;
}

void getMetalMap(const wxString& map_name, int& width, int& height, TMapData& data)
{
    GetInfoMap(map_name, "metal", width, height, data);
}

void getHeightMap(const wxString& map_name, int& width, int& height, TMapData& data)
{
    GetInfoMap(map_name, "height", width, height, data);
}
