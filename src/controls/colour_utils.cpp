/*
 * Each colour function here is a single call to NotBuilt(), reads no argument and has no return
 * statement.
 */
#include "controls/colour_utils.h"

#include "base/checks.h"

bool AreColoursSimilar(const wxColour&, const wxColour&, int)
{
    NotBuilt();
}

wxColour ColourDelta(const wxColour&, int)
{
    NotBuilt();
}

wxColour ColourFromFloatString(const wxString&)
{
    NotBuilt();
}

wxColour GetColourFromUser(wxWindow*, const wxColour&, const wxString&, const wxString&)
{
    NotBuilt();
}
