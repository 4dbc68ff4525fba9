#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

/// The CRC-32 of IEEE 802.3, as zip files use it.
class Crc32
{
public:
    void ResetCRC() { m_value = 0; }
    void UpdateData(const void* bytes, std::size_t length);
    void UpdateData(const std::string& bytes) { UpdateData(bytes.data(), bytes.size()); }

    /// False, with the value unchanged, when the file can't be opened.
    bool UpdateFile(const std::string& path);

    std::uint32_t GetCRC() const { return m_value; }

private:
    std::uint32_t m_value = 0;
};
