#pragma once

#include <wx/string.h>

#include <string>

/// Unpacks the bytes of a zip archive into a folder. False, with the reason in the log, when a file can't be written,
/// or when the archive is damaged or leads out of the folder: of such an archive nothing is written.
bool Unzip(const std::string& archive, const wxString& folder);
