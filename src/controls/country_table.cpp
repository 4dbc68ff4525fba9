/*
 * Each country function is one call to NotBuilt() without a return statement.
 */
#include "controls/country_table.h"

#include "base/checks.h"

wxString CountryTable::GetCountryName(const wxString&)
{
    NotBuilt();
}

int CountryTable::GetFlagIndex(const wxString&)
{
    NotBuilt();
}

int CountryTable::AddFlagImages(wxImageList&)
{
    NotBuilt();
}
