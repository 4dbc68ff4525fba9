#include "common/decode_gif.h"

#include <cstdint>
#include <vector>

namespace
{
/// Reads a file from any place. What lies behind its end counts as 0.
class Bytes
{
public:
    explicit Bytes(const std::string& bytes) : m_bytes(bytes) {}

    unsigned At(std::size_t place) const
    {
        return place < m_bytes.size() ? static_cast<unsigned char>(m_bytes[place]) : 0;
    }
    int WordAt(std::size_t place) const { return static_cast<int>(At(place) | At(place + 1) << 8); }

    /// In bytes; 0 when the flags say that there is none.
    std::size_t ColorTableSize(std::size_t flags_place) const
    {
        const unsigned flags = At(flags_place);
        return flags & 0x80 ? 6U << (flags & 7) : 0;
    }

private:
    const std::string& m_bytes;
};

/// Codes of growing length, one behind the other, in blocks that begin with their size.
class CodeReader
{
public:
    CodeReader(const Bytes& file, std::size_t place) : m_file(file), m_place(place) {}

    /// Gives `end_code` behind the last block.
    unsigned Read(unsigned length, unsigned end_code)
    {
        for (; m_bit_count < length; m_bit_count += 8)
        {
            if (m_left_in_block == 0 && (m_left_in_block = m_file.At(m_place++)) == 0)
                return end_code;
            m_bits |= m_file.At(m_place++) << m_bit_count;
            --m_left_in_block;
        }
        const unsigned code = m_bits & ((1U << length) - 1);
        m_bits >>= length;
        m_bit_count -= length;
        return code;
    }

private:
    const Bytes& m_file;
    std::size_t m_place;
    unsigned m_left_in_block = 0;
    std::uint32_t m_bits = 0;
    unsigned m_bit_count = 0;
};

/// The places of the pixels in the colour table. A code stands for one pixel, or for a run that came before: each run
/// is the one before it with the pixel that followed.
std::vector<unsigned char> Unpack(const Bytes& file, std::size_t place, std::size_t pixel_count)
{
    constexpr unsigned longest_code = 12;
    struct Run
    {
        std::size_t start;
        std::size_t length;
    };

    const unsigned color_bits = file.At(place);
    if (color_bits < 1 || color_bits > 8)
        return {};
    const unsigned clear_code = 1U << color_bits;
    const unsigned end_code = clear_code + 1;
    const unsigned first_run = clear_code + 2;

    CodeReader codes(file, place + 1);
    std::vector<unsigned char> pixels;
    std::vector<Run> runs;
    unsigned length = color_bits + 1;
    std::size_t previous = 0;
    bool has_previous = false;
    while (pixels.size() < pixel_count)
    {
        const unsigned code = codes.Read(length, end_code);
        if (code == end_code)
            break;
        if (code == clear_code)
        {
            runs.clear();
            length = color_bits + 1;
            has_previous = false;
            continue;
        }

        const std::size_t start = pixels.size();
        if (has_previous && first_run + runs.size() < 1U << longest_code)
            runs.push_back({previous, start - previous + 1});
        if (code < clear_code)
            pixels.push_back(static_cast<unsigned char>(code));
        else if (code - first_run < runs.size())
            // One by one: the newest run ends with the first pixel that it writes.
            for (const Run run = runs[code - first_run]; pixels.size() < start + run.length;)
                pixels.push_back(pixels[run.start + pixels.size() - start]);
        else
            return {};
        if (first_run + runs.size() == 1U << length && length < longest_code)
            ++length;
        previous = start;
        has_previous = true;
    }
    pixels.resize(pixel_count);
    return pixels;
}

/// The rows in the order in which the file has them.
std::vector<int> RowOrder(int height, bool is_interlaced)
{
    struct Pass
    {
        int first;
        int step;
    };
    std::vector<int> rows;
    for (const auto [first, step] :
         is_interlaced ? std::vector<Pass>{{0, 8}, {4, 8}, {2, 4}, {1, 2}} : std::vector<Pass>{{0, 1}})
        for (int row = first; row < height; row += step)
            rows.push_back(row);
    return rows;
}
} // namespace

wxImage DecodeGif(const std::string& bytes, int longest_side)
{
    const Bytes file(bytes);
    std::size_t color_table = 13;
    std::size_t place = color_table + file.ColorTableSize(10);
    while (file.At(place) == '!') // an extension
    {
        for (place += 2; file.At(place) != 0;)
            place += 1 + file.At(place);
        ++place;
    }

    const int width = file.WordAt(place + 5);
    const int height = file.WordAt(place + 7);
    if (file.At(place) != ',' || std::min(width, height) < 1 || std::max(width, height) > longest_side)
        return {};
    const bool is_interlaced = file.At(place + 9) & 0x40;
    const std::size_t own_color_table_size = file.ColorTableSize(place + 9);
    if (own_color_table_size > 0)
        color_table = place + 10;

    const std::size_t pixel_count = std::size_t{1} * width * height;
    const std::vector<unsigned char> pixels = Unpack(file, place + 10 + own_color_table_size, pixel_count);
    if (pixels.empty())
        return {};
    wxImage picture(width, height, false);
    auto pixel = pixels.begin();
    for (const int row : RowOrder(height, is_interlaced))
    {
        unsigned char* part = picture.GetData() + std::size_t{3} * row * width;
        for (int column = 0; column < width; ++column, ++pixel)
            for (int color = 0; color < 3; ++color)
                *part++ = static_cast<unsigned char>(file.At(color_table + 3 * *pixel + color));
    }
    return picture;
}
