#pragma once

#include <wx/string.h>

// The countries of ISO 3166-1 as lobby servers know them, by their two lower-case letters.

/// In resources/flags.
bool CountryHasFlag(const wxString& code);
wxString CountryName(const wxString& code);
