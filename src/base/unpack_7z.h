#pragma once

#include <wx/string.h>

#include <cstddef>
#include <string>

/// Unpacks the bytes of a 7z archive into a folder that is missing or empty. Files keep their executable bit.
/// False, with the reason in the log and nothing left in the folder, when a file can't be written, or when the archive
/// is damaged, holds more than `size_limit` bytes, a name that leads out, or anything but files and folders.
bool Unpack7z(const std::string& archive, const wxString& folder, std::size_t size_limit = 512 << 20);
