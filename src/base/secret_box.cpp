#include "base/secret_box.h"

#include "base/base64.h"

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

bool ReadKey(const std::string& file, Key& key)
{
    const int descriptor = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (descriptor < 0)
        return false;
    const bool complete = read(descriptor, key.bytes.data(), key.bytes.size()) == ssize_t(key.bytes.size());
    close(descriptor);
    return complete;
}

/// Puts a whole key in place or none, and never over the key of another program that was quicker.
void MakeKey(const std::string& file)
{
    std::string temporary = file + ".XXXXXX";
    const int descriptor = mkostemp(temporary.data(), O_CLOEXEC);
    if (descriptor < 0)
        return;
    Key key;
    randombytes_buf(key.bytes.data(), key.bytes.size());
    const bool written =
        write(descriptor, key.bytes.data(), key.bytes.size()) == ssize_t(key.bytes.size()) && fsync(descriptor) == 0;
    close(descriptor);
    // A memory stick may know no links, a network drive no renaming that replaces nothing.
    if (written && link(temporary.c_str(), file.c_str()) != 0)
        renameat2(AT_FDCWD, temporary.c_str(), AT_FDCWD, file.c_str(), RENAME_NOREPLACE);
    unlink(temporary.c_str());
}

bool FindKey(const wxString& key_file, Key& key)
{
    const std::string file = key_file.utf8_string();
    if (sodium_init() < 0)
        return false;
    if (ReadKey(file, key))
        return true;
    MakeKey(file);
    if (ReadKey(file, key))
        return true;
    wxLogWarning("no key for passwords in %s: %s", key_file, std::strerror(errno));
    return false;
}
} // namespace

wxString SecretBox::Protect(const wxString& secret) const
{
    Key key;
    if (secret.empty() || !FindKey(m_key_file, key))
        return "";
    const std::string clear = secret.utf8_string();
    std::string box(crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES + clear.size(), '\0');
    auto* nonce = reinterpret_cast<unsigned char*>(box.data());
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
    if (box.size() < crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES || !FindKey(m_key_file, key))
        return "";
    const auto* nonce = reinterpret_cast<const unsigned char*>(box.data());
    std::string clear(box.size() - crypto_secretbox_NONCEBYTES - crypto_secretbox_MACBYTES, '\0');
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
    return !secret.empty() && secret == Reveal(other);
}
