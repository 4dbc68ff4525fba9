#pragma once

#include "base/secret_box.h"

/// Seals the passwords that Moxwell stores and needs back in the clear. Its key is "~/.moxwell/secret.key".
SecretBox MoxwellSecrets();
