/*
 * Asks the library for the facts and pictures of a map and turns them into MapInfo and wxImage.
 * Height and metal maps share a path: ReadInfoMap asks for the size, creates the picture and reads
 * the values, then Paint gives each value its colour. The minimap comes as packed 16-bit pixels
 * and goes straight to Paint. Failures are reported through ASSERT_EXCEPTION, which leaves it to
 * the caller to choose a substitute.
 */
#include "content/garvik_function.h"

#include "base/checks.h"

#include <algorithm>
#include <array>
#include <vector>

// What the library knows about a map, as records and pictures.

namespace
{
using Colour = std::array<unsigned char, 3>;

/// A text that the library cut to its size may have lost the end of its last character.
wxString FromCutUtf8(std::string text)
{
    // FromUTF8 gives an empty text for invalid bytes. A character has at most 4 bytes, so a cut
    // leaves at most 3 of them to remove: a 3-byte character cut after its second byte takes two
    // rounds. Text that is invalid further to the front comes out empty.
    for (int cut = 0; cut < 3 && !text.empty() && wxString::FromUTF8(text).empty(); ++cut)
        text.pop_back();
    return wxString::FromUTF8(text);
}

MapInfo ConvertMapInfo(const GarvikMapInfo& record)
{
    MapInfo info;
    info.author = FromCutUtf8(record.author);
    info.description = FromCutUtf8(record.description);
    info.tidalStrength = record.tidalStrength;
    info.gravity = record.gravity;
    info.maxMetal = record.maxMetal;
    info.extractorRadius = record.extractorRadius;
    info.minWind = record.minWind;
    info.maxWind = record.maxWind;
    info.width = record.width;
    info.height = record.height;
    // The count comes from the library and bounds the loop below, so it is held between 0 and the
    // room in info.positions.
    info.posCount = std::clamp(record.posCount, 0, static_cast<int>(info.positions.size()));
    for (int i = 0; i < info.posCount; ++i)
        info.positions[i] = {record.positions[i].x, record.positions[i].y};
    return info;
}

/// From the lowest to the highest place of a map: each height lies between two of these.
constexpr std::array<std::array<int, 3>, 6> height_palette = {{
    {0, 0, 0},
    {0, 0, 255},
    {0, 255, 255},
    {0, 255, 0},
    {255, 255, 0},
    {255, 0, 0},
}};

// Needs 0 <= height_above_lowest < range, so that place stays below 5 and lower + 1 is still in
// the palette. With range 10 and height 3, place is 1.5, lower is 1 and share is 128, which gives
// {0, 128, 255}, halfway between blue and cyan.
Colour HeightColour(int height_above_lowest, double range)
{
    const double place = height_above_lowest / (range / 5.0);
    const int lower = static_cast<int>(place);
    const int share = static_cast<int>(256 * (place - lower));
    Colour colour;
    for (int channel = 0; channel < 3; ++channel)
        colour[channel] = static_cast<unsigned char>(
            (height_palette[lower][channel] * (255 - share) + height_palette[lower + 1][channel] * share) / 255);
    return colour;
}

/// Reads what the library knows of the places of a map, row by row, and makes the picture that will show it.
template <typename Value, typename GetSize, typename GetMap>
std::vector<Value> ReadInfoMap(const GetSize& get_size, const GetMap& get_map, const wxString& mapname,
                               const char* kind, wxImage& image)
{
    int width = 0, height = 0;
    // The order matters: the size is filled in by the first call, then tested, and only then used
    // for the picture. The picture isn't cleared, as Paint writes every pixel.
    ASSERT_EXCEPTION(get_size(mapname, kind, &width, &height) && width > 0 && height > 0 &&
                         image.Create(width, height, false),
                     wxString::Format("Get %smap size failed", kind));
    std::vector<Value> values(static_cast<size_t>(width) * height);
    // The library is told the bytes per value: 2 for heights, 1 for metal. The vector can't be
    // empty here, as both sides are above 0.
    ASSERT_EXCEPTION(get_map(mapname, kind, values.data(), static_cast<int>(sizeof(Value))),
                     wxString::Format("Get %smap failed", kind));
    return values;
}

/// Fills the picture with the colour of each value, row by row.
template <typename Value, typename ColourOf>
void Paint(wxImage& image, const Value* values, const ColourOf& colour_of)
{
    unsigned char* pixel = image.GetData();
    const unsigned char* const end = pixel + 3 * static_cast<size_t>(image.GetWidth()) * image.GetHeight();
    for (; pixel != end; pixel += 3, ++values)
    {
        const Colour colour = colour_of(*values);
        std::copy(colour.begin(), colour.end(), pixel);
    }
}

/// All intensities of a colour channel with so many steps, spread over a byte.
template <int steps>
constexpr std::array<unsigned char, steps> ChannelTable()
{
    std::array<unsigned char, steps> table = {};
    // Dividing by steps - 1 makes the last step reach 255. With 32 steps, 16 becomes 131 and 31
    // becomes 255.
    for (int value = 0; value < steps; ++value)
        table[value] = static_cast<unsigned char>(value / (steps - 1.0) * 255.0);
    return table;
}
} // namespace

MapInfo OrvelGarvikLib::GetMapInfoEx(const wxString& mapname, int version)
{
    const auto get_info = Bound(m_garvik->GetMapInfoEx);
    std::array<char, GarvikTextSize> description = {};
    std::array<char, GarvikTextSize> author = {};
    GarvikMapInfo record = {};
    // The library writes the texts into these local arrays through the record, so the record must
    // be converted before the method returns.
    record.description = description.data();
    record.author = author.data();
    ASSERT_EXCEPTION(get_info(mapname, &record, version), "Failed to get map infos");
    // Makes sure that a text filling its whole array still ends before it is read as a C string.
    description.back() = '\0';
    author.back() = '\0';
    return ConvertMapInfo(record);
}

wxImage OrvelGarvikLib::GetHeightmap(const wxString& mapname)
{
    const auto get_size = Bound(m_garvik->GetInfoMapSize);
    const auto get_map = Bound(m_garvik->GetInfoMap);
    wxLogMessage("Heightmap: %s", mapname);

    wxImage image;
    const auto heights = ReadInfoMap<unsigned short>(get_size, get_map, mapname, "height", image);

    const auto [lowest, highest] = std::minmax_element(heights.begin(), heights.end());
    const int lowest_height = *lowest;
    const int range = *highest - lowest_height + 1;
    // A flat map has no range to spread colours over, so it gets a picture of one pixel.
    if (range == 1)
        return wxImage(1, 1);

    // Computes one colour for each height in the range, at most 65536, so that pixels only need a
    // lookup.
    std::vector<Colour> colours(range);
    for (int above_lowest = 0; above_lowest < range; ++above_lowest)
        colours[above_lowest] = HeightColour(above_lowest, range);
    Paint(image, heights.data(), [&](unsigned short value) { return colours[value - lowest_height]; });
    return image;
}

wxImage OrvelGarvikLib::GetMetalmap(const wxString& mapname)
{
    const auto get_size = Bound(m_garvik->GetInfoMapSize);
    const auto get_map = Bound(m_garvik->GetInfoMap);
    wxLogMessage("Metalmap: %s", mapname);

    wxImage image;
    const auto metal = ReadInfoMap<unsigned char>(get_size, get_map, mapname, "metal", image);
    Paint(image, metal.data(), [](unsigned char value) { return Colour{0, value, 0}; });
    return image;
}

wxImage OrvelGarvikLib::GetMinimap(const wxString& mapname)
{
    static constexpr auto five_bits = ChannelTable<32>();
    static constexpr auto six_bits = ChannelTable<64>();

    const auto get_minimap = Bound(m_garvik->GetMinimap);
    wxLogMessage("Minimap: %s", mapname);
    const unsigned short* const pixels = get_minimap(mapname, 0);
    ASSERT_EXCEPTION(pixels, "Get minimap failed");

    wxImage image(GarvikMinimapSize, GarvikMinimapSize, false);
    Paint(image, pixels,
          [](unsigned short value) {
              // A pixel holds 5 bits of red, 6 of green and 5 of blue, from the top. 0xF81F splits
              // into 31, 0 and 31 and becomes {255, 0, 255}.
              return Colour{five_bits[value >> 11], six_bits[(value >> 5) & 63], five_bits[value & 31]};
          });
    return image;
}
