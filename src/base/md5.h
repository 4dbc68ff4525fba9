#pragma once

#include <md5.h>

#include <array>
#include <cstddef>
#include <cstdint>
#include <istream>
#include <string>

/// The 16 bytes of an MD5 digest.
class Md5Digest
{
public:
    using Bytes = std::array<std::uint8_t, 16>;

    Md5Digest() = default;
    explicit Md5Digest(const Bytes& bytes) : m_bytes(bytes) {}

    /// Reads 32 hexadecimal digits; anything else gives the empty digest, all zeros.
    static Md5Digest FromHex(const std::string& hex);

    const Bytes& GetBytes() const { return m_bytes; }
    /// 32 digits in lower case.
    std::string GetHex() const;

    bool operator==(const Md5Digest&) const = default;

private:
    Bytes m_bytes{};
};

/// The MD5 digest of bytes that come in any portions.
class Md5
{
public:
    Md5() { MD5Init(&m_context); }
    explicit Md5(const std::string& text) : Md5() { Update(text); }
    explicit Md5(std::istream& stream);
    ~Md5();

    void Update(const void* bytes, std::size_t length);
    void Update(const std::string& text) { Update(text.data(), text.size()); }

    /// The digest of all that came in. More input afterwards has no effect.
    const Md5Digest& Final();

private:
    MD5_CTX m_context;
    bool m_finished = false;
    Md5Digest m_digest;
};
