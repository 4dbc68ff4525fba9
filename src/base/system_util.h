#pragma once

#include <wx/string.h>

/// The clock of the fastest processor in MHz, "0" when the system doesn't say.
wxString GetCPUSpeedMHz();

/// As its maker calls it: "AMD Athlon(tm) 64 Processor 3200+". Empty when the system doesn't say.
wxString GetCPUName();

/// The folder as the beginning of the paths below it. An empty text stays empty.
wxString WithSeparator(const wxString& folder);

/// Copies a folder with all below it. Goes on after a failed copy, and then returns false.
/// A file that stays because `overwrite` is off is no failure.
bool CopyDir(const wxString& source, const wxString& target, bool overwrite = true);

bool EnsureDirectoryExists(const wxString& folder, int permissions = 0775, int flags = 0);

/// The folder of the running program, without a separator at its end.
wxString GetExecutableFolder();

/// The ending of loadable libraries with its dot: ".so".
wxString GetLibExtension();
