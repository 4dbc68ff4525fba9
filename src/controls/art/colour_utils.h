#pragma once

#include <wx/colour.h>
#include <wx/string.h>

class wxWindow;

bool AreColoursSimilar(const wxColour& a, const wxColour& b, int tolerance);

/// Lightens or darkens; what a channel can't take goes on to the next one.
wxColour ColourDelta(const wxColour& colour, int delta);

/// The same hue, brighter or darker by a factor.
wxColour ScaleBrightness(const wxColour& colour, double factor);

/// Black or white: the one that can be read on this background.
wxColour TextColourOn(const wxColour& background);

/// Reads "red green blue", each a fraction from 0 to 1.
wxColour ColourFromFloatString(const wxString& text);

/// Asks for a colour; an invalid one when cancelled. The palette names a set of stored custom colours.
wxColour GetColourFromUser(wxWindow* parent, const wxColour& initial, const wxString& caption = wxEmptyString,
                           const wxString& palette = "Default");
