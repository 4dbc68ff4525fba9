/*
 * Feeds memory or files into a running checksum, so that data in portions gives the same value as
 * in one piece.
 */
#include "base/crc32.h"

#include <zlib.h>

#include <fstream>
#include <vector>

void Crc32::UpdateData(const void* bytes, std::size_t length)
{
    // Without bytes the library would start anew.
    if (length > 0)
        m_value = crc32_z(m_value, static_cast<const Bytef*>(bytes), length);
}

bool Crc32::UpdateFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return false;
    std::vector<char> portion(100000);
    while (file)
    {
        // The last read may come short, so only gcount bytes are valid: 250000 bytes arrive as
        // 100000, 100000 and 50000.
        file.read(portion.data(), portion.size());
        UpdateData(portion.data(), file.gcount());
    }
    return true;
}
