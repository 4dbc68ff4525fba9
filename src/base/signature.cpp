/*
 * Checks detached Ed25519 signatures with libsodium. Both sizes are tested first, because the
 * verification gets bare pointers and reads a fixed number of bytes from key and signature.
 */
#include "base/signature.h"

#include <sodium.h>

bool IsPublicKey(const std::string& key)
{
    return key.size() == crypto_sign_PUBLICKEYBYTES;
}

bool IsSignedBy(const std::string& bytes, const std::string& signature, const std::string& key)
{
    const auto raw = [](const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); };
    return sodium_init() >= 0 && IsPublicKey(key) && signature.size() == crypto_sign_BYTES &&
           crypto_sign_verify_detached(raw(signature), raw(bytes), bytes.size(), raw(key)) == 0;
}
