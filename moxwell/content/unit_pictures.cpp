// These files are downloaded, and DevIL crashes on damaged ones. So it gets only what the toolkit can't read, and DDS
// only behind a header that is made here.

#include "moxwell/content/unit_pictures.h"

#include "base/late_library.h"

#include <IL/il.h>

#include <wx/log.h>
#include <wx/mstream.h>

#include <array>
#include <cstdint>
#include <cstring>

namespace
{
constexpr int longest_side = 1024;

wxImage DecodeWithDevIL(ILenum type, const std::string& bytes)
{
    static const wxDllType devil = LoadLate("libIL.so.1");
    if (!devil)
        return {};
    LATE_FUNCTION(devil, ilInit);
    LATE_FUNCTION(devil, ilGenImage);
    LATE_FUNCTION(devil, ilBindImage);
    LATE_FUNCTION(devil, ilEnable);
    LATE_FUNCTION(devil, ilOriginFunc);
    LATE_FUNCTION(devil, ilLoadL);
    LATE_FUNCTION(devil, ilGetInteger);
    LATE_FUNCTION(devil, ilCopyPixels);
    LATE_FUNCTION(devil, ilDeleteImage);

    ilInit();
    const ILuint handle = ilGenImage();
    ilBindImage(handle);
    ilEnable(IL_ORIGIN_SET);
    ilOriginFunc(IL_ORIGIN_UPPER_LEFT);
    wxImage picture;
    if (ilLoadL(type, bytes.data(), bytes.size()) &&
        picture.Create(ilGetInteger(IL_IMAGE_WIDTH), ilGetInteger(IL_IMAGE_HEIGHT)))
        ilCopyPixels(0, 0, 0, picture.GetWidth(), picture.GetHeight(), 1, IL_RGB, IL_UNSIGNED_BYTE, picture.GetData());
    ilDeleteImage(handle);
    return picture;
}

/// The header of a DDS file, as 32 little-endian numbers.
struct DdsHeader
{
    std::array<char, 4> magic = {'D', 'D', 'S', ' '};
    std::uint32_t size = 124;
    std::uint32_t flags = 0x81007; ///< has caps, height, width, pixel format and linear size
    std::uint32_t height = 0;
    std::uint32_t width = 0;
    std::uint32_t linear_size = 0;
    std::array<std::uint32_t, 13> depth_levels_and_reserved = {};
    std::uint32_t format_size = 32;
    std::uint32_t format_flags = 4; ///< `packing` says it all
    std::array<char, 4> packing = {};
    std::array<std::uint32_t, 5> bit_masks = {};
    std::array<std::uint32_t, 5> caps = {0x1000}; ///< a plain texture
};
static_assert(sizeof(DdsHeader) == 128);

wxImage DecodeDds(const std::string& bytes)
{
    DdsHeader given;
    if (bytes.size() < sizeof given)
        return {};
    std::memcpy(&given, bytes.data(), sizeof given);
    const std::string_view packing(given.packing.data(), given.packing.size());
    const auto is_sane = [](std::uint32_t side) { return side >= 4 && side <= longest_side; };
    if ((packing != "DXT1" && packing != "DXT3" && packing != "DXT5") || !is_sane(given.width) ||
        !is_sane(given.height))
        return {};

    const std::uint32_t blocks = ((given.width + 3) / 4) * ((given.height + 3) / 4);
    const DdsHeader own{.height = given.height,
                        .width = given.width,
                        .linear_size = blocks * (packing == "DXT1" ? 8 : 16),
                        .packing = given.packing};
    if (bytes.size() < sizeof own + own.linear_size)
        return {};
    std::string file = bytes.substr(0, sizeof own + own.linear_size);
    std::memcpy(file.data(), &own, sizeof own);
    return DecodeWithDevIL(IL_DDS, file);
}

/// The toolkit reads only files of version 5 with a whole byte for each pixel and plane; DevIL those with fewer bits.
bool IsSmallPcx(const std::string& bytes)
{
    constexpr std::size_t header_size = 128;
    if (bytes.size() <= header_size || bytes[0] != '\x0A')
        return false;
    const auto word_at = [&](std::size_t place)
    { return static_cast<std::uint8_t>(bytes[place]) | static_cast<std::uint8_t>(bytes[place + 1]) << 8; };
    const int width = word_at(8) - word_at(4) + 1;
    const int height = word_at(10) - word_at(6) + 1;
    const int bits = bytes[3];
    const int line_bytes = word_at(66);
    return width > 0 && width <= longest_side && height > 0 && height <= longest_side && bits > 0 &&
           line_bytes >= (width * bits + 7) / 8 && line_bytes <= longest_side;
}
} // namespace

wxImage DecodeUnitPicture(const std::string& bytes)
{
    if (bytes.starts_with("DDS "))
        return DecodeDds(bytes);

    const wxLogNull quiet;
    // TGA has no mark at its beginning: it comes last.
    for (const wxBitmapType type :
         {wxBITMAP_TYPE_PNG, wxBITMAP_TYPE_JPEG, wxBITMAP_TYPE_BMP, wxBITMAP_TYPE_PCX, wxBITMAP_TYPE_TGA})
    {
        wxMemoryInputStream stream(bytes.data(), bytes.size());
        if (wxImage picture; picture.LoadFile(stream, type))
            return picture;
    }
    return IsSmallPcx(bytes) ? DecodeWithDevIL(IL_PCX, bytes) : wxImage();
}
