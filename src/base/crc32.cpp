#include "base/crc32.h"

#include <array>
#include <fstream>
#include <vector>

namespace
{
constexpr std::array<std::uint32_t, 256> table = []
{
    std::array<std::uint32_t, 256> entries{};
    for (std::uint32_t i = 0; i < 256; ++i)
    {
        entries[i] = i;
        for (int bit = 0; bit < 8; ++bit)
            entries[i] = entries[i] >> 1 ^ (entries[i] & 1 ? 0xedb88320 : 0);
    }
    return entries;
}();
} // namespace

void Crc32::UpdateData(const void* bytes, std::size_t length)
{
    const auto* input = static_cast<const std::uint8_t*>(bytes);
    for (std::size_t i = 0; i < length; ++i)
        m_value = m_value >> 8 ^ table[(m_value ^ input[i]) & 0xff];
}

bool Crc32::UpdateFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return false;
    std::vector<char> portion(100000);
    while (file)
    {
        file.read(portion.data(), portion.size());
        UpdateData(portion.data(), file.gcount());
    }
    return true;
}
