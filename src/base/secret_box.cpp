/*
 * Seals texts with libsodium's secret box under a random key that lies in a file. `Protect` and
 * `Reveal` both get the key through `FindKey`, which has `MakeKey` write one when the file holds
 * no whole key. A stored text is the mark, then nonce, authentication tag and ciphertext in
 * Base64; a text without the mark counts as clear.
 */
#include "base/secret_box.h"

#include "base/base64.h"
#include "base/replace_file.h"

#include <sodium.h>
#include <wx/log.h>

#include <array>
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <optional>
#include <string>
#include <unistd.h>

namespace
{
const wxString mark = "sealed:";

/// Wiped when it goes.
struct Key
{
    ~Key() { sodium_memzero(bytes.data(), bytes.size()); }

    std::array<unsigned char, crypto_secretbox_KEYBYTES> bytes;
};

/// How many bytes of a key the file holds; -1 when there is no telling.
ssize_t ReadKey(const wxString& file, Key& key)
{
    const int descriptor = open(file.utf8_string().c_str(), O_RDONLY | O_CLOEXEC);
    // Only a missing file counts as empty. After any other error a key may still be there, so
    // `MakeKey` must not write.
    if (descriptor < 0)
        return errno == ENOENT ? 0 : -1;
    const ssize_t length = read(descriptor, key.bytes.data(), key.bytes.size());
    close(descriptor);
    return length;
}

bool IsWhole(ssize_t length)
{
    return length == ssize_t(crypto_secretbox_KEYBYTES);
}

/// Where there is none, or only the rest of one: never over the key of another program that was quicker.
void MakeKey(const wxString& file)
{
    const auto new_key = [&]() -> std::optional<std::string>
    {
        Key key;
        // `ChangeFile` calls this under its folder lock, so no other caller of it can write
        // between this look and the replacement.
        if (const ssize_t length = ReadKey(file, key); length < 0 || IsWhole(length))
            return std::nullopt;
        randombytes_buf(key.bytes.data(), key.bytes.size());
        return std::string(key.bytes.begin(), key.bytes.end());
    };
    constexpr int only_for_the_user = 0600;
    ChangeFile(file, new_key, only_for_the_user);
}

bool FindKey(const wxString& file, Key& key)
{
    // Has to come before the random bytes and the sealing; further calls do no harm.
    if (sodium_init() < 0)
        return false;
    if (IsWhole(ReadKey(file, key)))
        return true;
    MakeKey(file);
    // Read back from the file, because the key that counts is the one there, whoever made it.
    if (IsWhole(ReadKey(file, key)))
        return true;
    wxLogWarning("no key for passwords in %s: %s", file, std::strerror(errno));
    return false;
}
} // namespace

wxString SecretBox::Protect(const wxString& secret) const
{
    Key key;
    if (secret.empty() || !FindKey(m_key_file, key))
        return "";
    const std::string clear = secret.utf8_string();
    // A secret of 8 bytes takes 24 + 16 + 8 = 48 bytes, which are 64 characters in Base64.
    std::string box(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + clear.size(), '\0');
    auto* nonce = reinterpret_cast<unsigned char*>(box.data());
    // A nonce must not serve twice under one key. It also makes equal secrets look different when
    // stored.
    randombytes_buf(nonce, crypto_secretbox_NONCEBYTES);
    crypto_secretbox_easy(nonce + crypto_secretbox_NONCEBYTES, reinterpret_cast<const unsigned char*>(clear.data()),
                          clear.size(), nonce, key.bytes.data());
    return mark + Base64Encode(box.data(), box.size());
}

wxString SecretBox::Reveal(const wxString& stored) const
{
    wxString sealed;
    if (!stored.StartsWith(mark, &sealed))
        return stored;
    const std::string box = Base64Decode(sealed);
    Key key;
    // The length is tested first, so that the subtractions below can't wrap around.
    if (box.size() < crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES || !FindKey(m_key_file, key))
        return "";
    const auto* nonce = reinterpret_cast<const unsigned char*>(box.data());
    std::string clear(box.size() - crypto_secretbox_NONCEBYTES - crypto_secretbox_MACBYTES, '\0');
    // Fails when the tag doesn't match: another key, or altered bytes.
    if (crypto_secretbox_open_easy(reinterpret_cast<unsigned char*>(clear.data()), nonce + crypto_secretbox_NONCEBYTES,
                                   box.size() - crypto_secretbox_NONCEBYTES, nonce, key.bytes.data()) != 0)
        return "";
    return wxString::FromUTF8(clear);
}

bool SecretBox::HoldSameSecret(const wxString& stored, const wxString& other) const
{
    if (!stored.StartsWith(mark) || !other.StartsWith(mark))
        return false;
    const wxString secret = Reveal(stored);
    // Two texts that can't be opened both give an empty secret, and that doesn't make them equal.
    return !secret.empty() && secret == Reveal(other);
}
