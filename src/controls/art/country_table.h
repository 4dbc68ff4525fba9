#pragma once

#include <wx/string.h>

class wxImageList;

/// Names and flags of countries by their two-letter code.
class CountryTable
{
public:
    /// The translated name, or the code and "(Full country name not found)".
    static wxString GetCountryName(const wxString& code);

    /// The place of the flag among those that `AddFlagImages` adds; -1 without one.
    static int GetFlagIndex(const wxString& code);

    /// Returns the index of the first flag.
    static int AddFlagImages(wxImageList& images);
};
