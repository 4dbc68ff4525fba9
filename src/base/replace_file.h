#pragma once

#include <wx/string.h>

#include <string>

/// Writes the whole file, or leaves the old one as it was: after a crash and on a full disk, too.
/// Returns false, with the reason in the log, when it could not be written.
bool ReplaceFile(const wxString& path, const std::string& content, int permissions = 0644);
