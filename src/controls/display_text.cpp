#include "controls/display_text.h"

#include "base/checks.h"

wxString ShortenModName(const wxString&)
{
    NotBuilt();
}

wxString MakeMapDisplayName(const wxString&)
{
    NotBuilt();
}

wxString RtfToText(const wxString&)
{
    NotBuilt();
}
