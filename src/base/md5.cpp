#include "base/md5.h"

#include <sodium/utils.h>

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

namespace
{
constexpr std::array<std::array<int, 4>, 4> shifts{{{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}}};

/// 2^32 times the sines of 1 to 64.
const std::array<std::uint32_t, 64> sines = []
{
    std::array<std::uint32_t, 64> table{};
    for (int i = 0; i < 64; ++i)
        table[i] = static_cast<std::uint32_t>(std::abs(std::sin(i + 1.0)) * 4294967296.0);
    return table;
}();
} // namespace

Md5Digest Md5Digest::FromHex(const std::string& hex)
{
    Bytes bytes;
    std::size_t length = 0;
    const bool is_hex =
        sodium_hex2bin(bytes.data(), bytes.size(), hex.data(), hex.size(), nullptr, &length, nullptr) == 0;
    return is_hex && length == bytes.size() ? Md5Digest(bytes) : Md5Digest();
}

std::string Md5Digest::GetHex() const
{
    char hex[2 * sizeof(Bytes) + 1];
    return sodium_bin2hex(hex, sizeof hex, m_bytes.data(), m_bytes.size());
}

Md5::Md5(std::istream& stream)
{
    char bytes[1024];
    while (stream)
    {
        stream.read(bytes, sizeof bytes);
        Update(bytes, stream.gcount());
    }
}

Md5::~Md5()
{
    // It may hold a password.
    sodium_memzero(m_block.data(), m_block.size());
}

void Md5::Update(const void* bytes, std::size_t length)
{
    auto* input = static_cast<const std::uint8_t*>(bytes);
    while (length > 0)
    {
        const std::size_t used = m_length % m_block.size();
        const std::size_t portion = std::min(length, m_block.size() - used);
        std::memcpy(m_block.data() + used, input, portion);
        m_length += portion;
        input += portion;
        length -= portion;
        if (m_length % m_block.size() == 0)
            ProcessBlock(m_block.data());
    }
}

const Md5Digest& Md5::Final()
{
    if (m_finished)
        return m_digest;

    const std::uint64_t bits = m_length * 8;
    const std::uint8_t padding[64] = {0x80};
    Update(padding, 1 + (119 - m_length % 64) % 64);
    std::uint8_t bit_bytes[8];
    for (int i = 0; i < 8; ++i)
        bit_bytes[i] = bits >> 8 * i;
    Update(bit_bytes, 8);

    Md5Digest::Bytes digest;
    for (std::size_t i = 0; i < digest.size(); ++i)
        digest[i] = m_state[i / 4] >> 8 * (i % 4);
    m_digest = Md5Digest(digest);
    m_finished = true;
    return m_digest;
}

void Md5::ProcessBlock(const std::uint8_t* block)
{
    std::array<std::uint32_t, 16> words;
    for (int i = 0; i < 16; ++i)
        words[i] =
            block[4 * i] | block[4 * i + 1] << 8 | block[4 * i + 2] << 16 | std::uint32_t(block[4 * i + 3]) << 24;

    auto [a, b, c, d] = m_state;
    for (int step = 0; step < 64; ++step)
    {
        std::uint32_t mixed = 0;
        int word = 0;
        switch (step / 16)
        {
        case 0:
            mixed = (b & c) | (~b & d);
            word = step;
            break;
        case 1:
            mixed = (b & d) | (c & ~d);
            word = 5 * step + 1;
            break;
        case 2:
            mixed = b ^ c ^ d;
            word = 3 * step + 5;
            break;
        default:
            mixed = c ^ (b | ~d);
            word = 7 * step;
        }
        const std::uint32_t turned = std::rotl(a + mixed + sines[step] + words[word % 16], shifts[step / 16][step % 4]);
        a = d;
        d = c;
        c = b;
        b += turned;
    }
    m_state[0] += a;
    m_state[1] += b;
    m_state[2] += c;
    m_state[3] += d;
    sodium_memzero(words.data(), sizeof words);
}
