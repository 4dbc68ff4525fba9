#pragma once

// The kinds of icons that scripts give to users. hooks.h has what the lists draw.

#include <wx/string.h>

#include <optional>

/// Its index in a user's `CustomIconIds`.
std::optional<int> FindPlayerIconType(const wxString& name);

/// Pictures must not outlive the toolkit.
void ForgetPlayerIconTypes();
