/// bmp_from_ppm FROM.ppm TO.bmp
///
/// Games have the pictures of their sides and units as BMP, while the sources hold text only.

#include "../picture.h"

#include <cstdint>
#include <fstream>
#include <iostream>
#include <iterator>
#include <stdexcept>

namespace
{
// Gives the lowest byte first, whatever the byte order of the machine: 1000 in 4 bytes is 232, 3,
// 0, 0.
std::string LittleEndian(std::uint32_t number, int bytes)
{
    std::string text;
    for (int i = 0; i < bytes; ++i)
        text += static_cast<char>(number >> 8 * i);
    return text;
}

std::string WriteBmp(const Picture& picture)
{
    std::string pixels;
    // A BMP with a positive height starts with its bottom row, so y runs from height - 1 down to
    // 0. Within a pixel the order is blue, green, red.
    for (int y = picture.height; y-- > 0;)
    {
        for (int x = 0; x < picture.width; ++x)
            for (int channel = 2; channel >= 0; --channel)
                pixels += static_cast<char>(picture.At(x, y, channel));
        // BMP rows fill up to a multiple of 4 bytes: 3 pixels are 9 bytes and become 12. Rounding
        // the whole string works because the earlier rows are multiples of 4 already.
        pixels.resize((pixels.size() + 3) / 4 * 4);
    }

    // 14 bytes of file header and 40 of picture header.
    constexpr int header_size = 54;
    const std::string size = LittleEndian(picture.width, 4) + LittleEndian(picture.height, 4);
    return "BM" + LittleEndian(header_size + pixels.size(), 4) + LittleEndian(0, 4) + LittleEndian(header_size, 4) +
           LittleEndian(40, 4) + size + LittleEndian(1, 2) + LittleEndian(24, 2) + std::string(24, '\0') + pixels;
}
} // namespace

int main(int count, char** arguments)
try
{
    if (count != 3)
        throw std::runtime_error("expects two file names");
    std::ifstream from(arguments[1], std::ios::binary);
    // A file that can't be opened gives no bytes, and `ReadPicture` throws.
    const Picture picture = ReadPicture({std::istreambuf_iterator<char>(from), {}});
    // Opened after the reading has succeeded, so bad input leaves an existing target as it was.
    std::ofstream(arguments[2], std::ios::binary) << WriteBmp(picture);
    return 0;
}
catch (const std::exception& error)
{
    std::cerr << arguments[0] << ": " << error.what() << '\n';
    return 1;
}
