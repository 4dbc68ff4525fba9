#pragma once

#include "support/content_folder.h"

constexpr int map_count = 1000;

/// Installs that many maps with a minimap each. Maps of other names have other files in the cache.
inline void WriteManyMaps(const ContentFolder& folder, const std::string& name)
{
    std::string minimap = "P6 96 96 255\n";
    for (int i = 0; i < 96 * 96 * 3; ++i)
        minimap += static_cast<char>(i * i / 61);
    for (int map = 0; map < map_count; ++map)
    {
        const std::string number = std::to_string(map);
        folder.Write("maps/" + number + "/item.lua", "return { name = '" + name + number + ".smf', size = { 8, 8 } }");
        folder.Write("maps/" + number + "/minimap.ppm", minimap);
    }
}
