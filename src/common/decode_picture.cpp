// These files are downloaded, and the libraries trust their headers: sizes are checked here first. DevIL gets only what
// wxWidgets can't read, and DDS only behind a header of our own.

#include "common/decode_picture.h"

#include <IL/il.h>
#include <gdk-pixbuf/gdk-pixbuf.h>

#include <wx/bitmap.h>
#include <wx/log.h>
#include <wx/mstream.h>

#include <array>
#include <cstdint>
#include <cstring>
#include <memory>
#include <mutex>

namespace
{
constexpr int longest_side = 1024;
/// Of the formats that the web has.
constexpr int longest_web_side = 4096;

/// A little-endian number; what lies behind the file's end counts as 0.
std::uint32_t NumberAt(const std::string& bytes, std::size_t place, std::size_t length)
{
    std::uint32_t number = 0;
    if (place + length <= bytes.size())
        std::memcpy(&number, bytes.data() + place, length);
    return number;
}

std::uint32_t BigEndianNumberAt(const std::string& bytes, std::size_t place, std::size_t length)
{
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < length; ++i)
        number = number << 8 | NumberAt(bytes, place + i, 1);
    return number;
}

bool IsSaneSize(std::int64_t width, std::int64_t height, int longest = longest_side)
{
    return std::min(width, height) > 0 && std::max(width, height) <= longest;
}

wxImage DecodeWithDevIL(ILenum type, const std::string& bytes)
{
    // The bound image and the settings are the library's, not the thread's.
    static std::mutex in_use;
    const std::lock_guard lock(in_use);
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

wxImage DecodeWithWxWidgets(wxBitmapType type, const std::string& bytes)
{
    const wxLogNull quiet;
    wxMemoryInputStream stream(bytes.data(), bytes.size());
    wxImage picture;
    return picture.LoadFile(stream, type) ? picture : wxImage();
}

wxImage DecodePng(const std::string& bytes)
{
    return bytes.substr(0, 16).ends_with("IHDR") &&
                   IsSaneSize(BigEndianNumberAt(bytes, 16, 4), BigEndianNumberAt(bytes, 20, 4), longest_web_side)
               ? DecodeWithWxWidgets(wxBITMAP_TYPE_PNG, bytes)
               : wxImage();
}

/// Where the first frame header begins, behind its marker; finds it as the JPEG library does.
std::size_t FindJpegFrame(const std::string& bytes)
{
    std::size_t place = 2;
    for (;;)
    {
        place = bytes.find_first_not_of('\xFF', bytes.find('\xFF', place));
        if (place == bytes.npos)
            return place;
        const std::uint32_t marker = NumberAt(bytes, place++, 1);
        const bool is_frame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (is_frame)
            return place;
        const bool stands_alone = marker <= 0x01 || (marker >= 0xD0 && marker <= 0xD7);
        if (!stands_alone)
            place += BigEndianNumberAt(bytes, place, 2);
    }
}

wxImage DecodeJpeg(const std::string& bytes)
{
    const std::size_t frame = FindJpegFrame(bytes);
    return frame != bytes.npos && IsSaneSize(BigEndianNumberAt(bytes, frame + 5, 2),
                                             BigEndianNumberAt(bytes, frame + 3, 2), longest_web_side)
               ? DecodeWithWxWidgets(wxBITMAP_TYPE_JPEG, bytes)
               : wxImage();
}

/// The first picture of an animation. By GdkPixbuf: the reader of wxWidgets writes behind its tables
/// when a file is damaged, and unpacks all pictures.
wxImage DecodeGif(const std::string& bytes)
{
    if (!IsSaneSize(NumberAt(bytes, 6, 2), NumberAt(bytes, 8, 2), longest_web_side))
        return {};
    const std::unique_ptr<GdkPixbufLoader, decltype(&g_object_unref)> reader(
        gdk_pixbuf_loader_new_with_type("gif", nullptr), &g_object_unref);
    if (!reader)
        return {};
    const auto* const data = reinterpret_cast<const guchar*>(bytes.data());
    const bool is_whole = gdk_pixbuf_loader_write(reader.get(), data, bytes.size(), nullptr);
    GdkPixbuf* picture = gdk_pixbuf_loader_close(reader.get(), nullptr) && is_whole
                             ? gdk_pixbuf_loader_get_pixbuf(reader.get())
                             : nullptr;
    return picture ? wxBitmap(g_object_ref(picture)).ConvertToImage() : wxImage();
}

wxImage DecodeBmp(const std::string& bytes)
{
    // Negative for one that is stored from the top down.
    const std::int64_t height = static_cast<std::int32_t>(NumberAt(bytes, 22, 4));
    return IsSaneSize(NumberAt(bytes, 18, 4), std::abs(height)) ? DecodeWithWxWidgets(wxBITMAP_TYPE_BMP, bytes)
                                                                : wxImage();
}

wxImage DecodeTga(const std::string& bytes)
{
    return IsSaneSize(NumberAt(bytes, 12, 2), NumberAt(bytes, 14, 2)) && NumberAt(bytes, 8, 4) == 0
               ? DecodeWithWxWidgets(wxBITMAP_TYPE_TGA, bytes)
               : wxImage();
}

wxImage DecodePcx(const std::string& bytes)
{
    const auto word_at = [&](std::size_t place) { return std::int64_t{NumberAt(bytes, place, 2)}; };
    const std::int64_t width = word_at(8) - word_at(4) + 1;
    const std::int64_t height = word_at(10) - word_at(6) + 1;
    const std::int64_t line_bytes = word_at(66);
    const std::uint32_t bits = NumberAt(bytes, 3, 1);
    const std::uint32_t planes = NumberAt(bytes, 65, 1);
    if (!IsSaneSize(width, height) || line_bytes > longest_side || line_bytes * 8 < width * bits)
        return {};

    if (bits == 8)
        return DecodeWithWxWidgets(wxBITMAP_TYPE_PCX, bytes);
    return bits == 1 && (planes == 1 || planes == 4) ? DecodeWithDevIL(IL_PCX, bytes) : wxImage();
}
} // namespace

wxImage DecodePicture(const std::string& bytes)
{
    if (bytes.starts_with("\x89PNG"))
        return DecodePng(bytes);
    if (bytes.starts_with("\xFF\xD8"))
        return DecodeJpeg(bytes);
    if (bytes.starts_with("GIF8"))
        return DecodeGif(bytes);
    if (bytes.starts_with("BM"))
        return DecodeBmp(bytes);
    if (bytes.starts_with("DDS "))
        return DecodeDds(bytes);
    // A TGA file has no mark, and may begin like a PCX file; but its third byte is 1 only when its second is.
    const bool is_pcx = bytes.starts_with('\x0A') && NumberAt(bytes, 1, 1) != 1 && NumberAt(bytes, 2, 1) == 1;
    return is_pcx ? DecodePcx(bytes) : DecodeTga(bytes);
}
