#include "base/md5.h"

#include <sodium/utils.h>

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

Md5::Md5(std::istream& stream) : Md5()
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
    sodium_memzero(&m_context, sizeof m_context);
}

void Md5::Update(const void* bytes, std::size_t length)
{
    if (!m_finished)
        MD5Update(&m_context, static_cast<const std::uint8_t*>(bytes), length);
}

const Md5Digest& Md5::Final()
{
    if (m_finished)
        return m_digest;

    Md5Digest::Bytes digest;
    MD5Final(digest.data(), &m_context);
    m_digest = Md5Digest(digest);
    m_finished = true;
    return m_digest;
}
