#pragma once

#include <wx/string.h>

/// Copies a file or a folder, never over one that is there. The target's name stands for a whole copy, also when the
/// program is killed meanwhile: what is unfinished lies beside it until the next try.
/// Returns false, with the reason in the log, when it isn't copied. A file may only get a second name.
bool CopyWhole(const wxString& source, const wxString& target);
