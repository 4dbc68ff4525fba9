#pragma once

#include <wx/string.h>

/// Copies a file or a folder: whole or not at all, also when the program is killed, and never over one that is there.
/// Returns false, with the reason in the log, when it isn't copied. A file may only get a second name.
bool CopyWhole(const wxString& source, const wxString& target);
