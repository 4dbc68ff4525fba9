#pragma once

#include <wx/string.h>

#include <optional>
#include <string>

/// All bytes of a file. Nothing, with the reason in the log, when it can't be read to its end.
std::optional<std::string> ReadFileBytes(const wxString& path);
