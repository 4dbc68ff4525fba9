// The facts and pictures of maps

#include "moxwell/content/utility.h"

#include "moxwell/content/garvik_library.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/misc/color_math.h"
#include "moxwell/misc/text.h"

namespace
{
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
        // While the player reads it, a host may choose such a map again and again.
        static bool is_told = false;
        if (!std::exchange(is_told, true))
        {
            MessageDlg("Loading " + map_name + " minimap failed !", MessageKind::Error);
            is_told = false;
        }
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
