#pragma once

#include <wx/string.h>

#include <array>

/// In map units, as the size of the map.
struct StartPos
{
    int x = 0;
    int y = 0;
};

/// What the content library tells about a map, under the names that it uses itself.
struct MapInfo
{
    wxString description;
    int tidalStrength = 0;
    int gravity = 0;
    float maxMetal = 0;
    int extractorRadius = 0;
    int minWind = 0;
    int maxWind = 0;
    int width = 0; ///< in map units: players read it divided by 512
    int height = 0;
    int posCount = 0; ///< how many of the positions count, at most all
    std::array<StartPos, 16> positions;
    wxString author;
};

struct GarvikMap
{
    wxString name;
    wxString hash;
    MapInfo info; ///< filled by `IGarvik::GetMapEx` only
};

struct GarvikMod
{
    wxString name;
    wxString hash;
};
