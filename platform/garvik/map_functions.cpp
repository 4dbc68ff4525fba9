/*
 * Answers a caller's questions about the maps in `library`, which are chosen by index or by name,
 * and hands the answers out as plain structs, buffers, texts and numbers. Pictures are read anew
 * from the map's archive at each call and then scaled or narrowed to the form asked for. Two
 * results stay in `library`: the minimap, which the next one overwrites, and the list of archives,
 * which GetMapArchiveCount has to fill before GetMapArchiveName can read from it.
 */
#include "call.h"
#include "names.h"
#include "picture.h"

#include <algorithm>
#include <cstring>

namespace
{
/// A picture of a map's archive. Nothing when the map has none.
std::optional<Picture> ReadMapPicture(const Map& map, const std::string& file)
{
    const std::optional<std::string> bytes = map.GetArchive().ReadFile(file);
    if (!bytes)
        return std::nullopt;
    return ReadPicture(*bytes);
}

std::optional<Picture> ReadInfoMap(const char* map_name, const std::string& kind)
{
    // The kind becomes part of a file name, so nothing but these two words, in lower case, gets
    // through.
    if (kind != "height" && kind != "metal")
        throw std::runtime_error("there are only maps of height and metal");
    return ReadMapPicture(library.GetMap(map_name), kind + ".pgm");
}

/// Five bits of red, six of green and five of blue; grey pictures count as well.
std::uint16_t ReadPixel(const Picture& picture, int x, int y)
{
    // Half the maximum is added to round to the nearest step, and a missing channel is taken from
    // the last one there is. Grey 128 of 255 gives 16, 32 and 16, together 33808.
    const auto channel = [&](int index, int most) {
        return (picture.At(x, y, std::min(index, picture.channels - 1)) * most + picture.maximum / 2) / picture.maximum;
    };
    return static_cast<std::uint16_t>(channel(0, 31) << 11 | channel(1, 63) << 5 | channel(2, 31));
}

/// Each pixel of the picture is converted once, however often it is repeated.
void ScaleMinimap(const Picture& picture, int size, std::vector<std::uint16_t>& minimap)
{
    minimap.resize(size * size);
    // Two neighbours are the same when they fall on the same source pixel: with a length of 3 and
    // a size of 8, the places 0 to 7 read 0, 0, 0, 1, 1, 1, 2, 2. Place 0 has no neighbour before
    // it, so the first row never copies from outside the buffer.
    const auto is_repeated = [size](int at, int length)
    { return at > 0 && at * length / size == (at - 1) * length / size; };
    for (int y = 0; y < size; ++y)
    {
        std::uint16_t* const row = &minimap[y * size];
        if (is_repeated(y, picture.height))
            std::copy_n(row - size, size, row);
        else
            for (int x = 0; x < size; ++x)
                row[x] = is_repeated(x, picture.width)
                             ? row[x - 1]
                             : ReadPixel(picture, x * picture.width / size, y * picture.height / size);
    }
}

void CopyText(const std::string& text, char* out)
{
    // `copy` returns the number of characters written, so the zero lands right behind the text.
    // One place is kept for it, and longer text is cut. `out` needs room for GarvikTextSize
    // characters.
    out[text.copy(out, GarvikTextSize - 1)] = '\0';
}

int FillMapInfo(const Map& map, GarvikMapInfo& info)
{
    CopyText(map.description, info.description);
    info.tidalStrength = map.tidalStrength;
    info.gravity = map.gravity;
    info.maxMetal = map.maxMetal;
    info.extractorRadius = map.extractorRadius;
    info.minWind = map.wind[0];
    info.maxWind = map.wind[1];
    info.width = map.size[0];
    info.height = map.size[1];
    // Start positions beyond the array are dropped, and posCount tells how many entries are
    // filled.
    info.posCount = std::min<int>(Count(map.start_positions), std::size(info.positions));
    for (int i = 0; i < info.posCount; ++i)
        info.positions[i] = {map.start_positions[i].x, map.start_positions[i].y};
    return 1;
}
} // namespace

int Garvik::GetMapCount()
{
    return Call(__func__, [] { return Count(library.maps); });
}

unsigned int Garvik::GetMapChecksum(int map)
{
    return Call({__func__, map}, [&] { return ElementAt(library.maps, map).GetChecksum(); });
}

const char* Garvik::GetMapName(int map)
{
    return Call({__func__, map}, [&] { return ElementAt(library.maps, map).name; });
}

int Garvik::GetMapInfoEx(const char* map_name, GarvikMapInfo* info, int version)
{
    const auto fill = [&]
    {
        if (version != 0 && version != 1)
            throw std::runtime_error("there are only the versions 0 and 1");
        const Map& map = library.GetMap(map_name);
        // The author is written only for version 1; with 0 the field stays as the caller left it.
        if (version == 1)
            CopyText(map.author, info->author);
        return FillMapInfo(map, *info);
    };
    return Call({__func__, map_name, version}, fill);
}

int Garvik::GetMapInfo(const char* map_name, GarvikMapInfo* info)
{
    return Call({__func__, map_name}, [&] { return FillMapInfo(library.GetMap(map_name), *info); });
}

unsigned short* Garvik::GetMinimap(const char* map_name, int mip_level)
{
    const auto scale = [&]() -> unsigned short*
    {
        // The level is checked before the shift, because shifting by a negative number is
        // undefined.
        const int size = mip_level < 0 || mip_level > 10 ? 0 : GarvikMinimapSize >> mip_level;
        if (size == 0)
            throw std::runtime_error("there is no such level");
        const std::optional<Picture> picture = ReadMapPicture(library.GetMap(map_name), "minimap.ppm");
        if (!picture)
            return nullptr;

        ScaleMinimap(*picture, size, library.minimap);
        return library.minimap.data();
    };
    return Call({__func__, map_name, mip_level}, scale);
}

// Without a picture it returns 0 and leaves width and height alone.
int Garvik::GetInfoMapSize(const char* map_name, const char* kind, int* width, int* height)
{
    const auto get_size = [&]
    {
        const std::optional<Picture> picture = ReadInfoMap(map_name, TextOrEmpty(kind));
        if (!picture)
            return 0;
        *width = picture->width;
        *height = picture->height;
        return 1;
    };
    return Call({__func__, map_name, kind}, get_size);
}

int Garvik::GetInfoMap(const char* map_name, const char* kind, void* data, int bytes_per_value)
{
    const auto copy = [&]
    {
        const bool is_height = TextOrEmpty(kind) == std::string("height");
        // Heights come in one or two bytes, metal only in one.
        if (bytes_per_value != 1 && !(is_height && bytes_per_value == 2))
            throw std::runtime_error("a value has no such size");
        const std::optional<Picture> picture = ReadInfoMap(map_name, TextOrEmpty(kind));
        if (!picture)
            return 0;

        // Two bytes go out in the machine's own order. In one byte the height 0x1234 becomes 0x12,
        // and a metal value of 200 stays 200.
        if (bytes_per_value == 2)
            std::memcpy(data, picture->values.data(), picture->values.size() * 2);
        else // of a height of two bytes the upper one
            std::ranges::transform(picture->values, static_cast<unsigned char*>(data),
                                   [&](std::uint16_t value)
                                   { return static_cast<unsigned char>(is_height ? value >> 8 : value); });
        return 1;
    };
    return Call({__func__, map_name, kind, bytes_per_value}, copy);
}

int Garvik::GetMapArchiveCount(const char* map_name)
{
    const auto list = [&]
    {
        library.map_archives = library.GetMap(map_name).GetArchiveList();
        return Count(library.map_archives);
    };
    return Call({__func__, map_name}, list);
}

const char* Garvik::GetMapArchiveName(int archive)
{
    return Call({__func__, archive}, [&] { return ElementAt(library.map_archives, archive); });
}

unsigned int Garvik::GetMapChecksumFromName(const char* map_name)
{
    return Call({__func__, map_name}, [&] { return library.GetMap(map_name).GetChecksum(); });
}
