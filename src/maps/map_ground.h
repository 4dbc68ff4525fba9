#pragma once

#include <wx/colour.h>
#include <wx/gdicmn.h>
#include <wx/settings.h>

/// What shows around and between maps. On a dark desktop it is still light enough for a black map to stand out.
inline wxColour MapGroundColour()
{
    if (!wxSystemSettings::GetAppearance().IsDark())
        return *wxLIGHT_GREY;
    return wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE).ChangeLightness(110);
}
