#pragma once

#include <string>

// Ed25519: what is downloaded to be run has to come from its publisher. Keys and signatures are raw bytes.

bool IsPublicKey(const std::string& key);

/// False too when the signature or the key is none.
bool IsSignedBy(const std::string& bytes, const std::string& signature, const std::string& key);
