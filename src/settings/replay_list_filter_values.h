#pragma once

#include <wx/string.h>

/// What the fields of the replay list's filter panel hold.
struct ReplayListFilterValues
{
    bool map_show = false;
    bool mod_show = false;
    wxString map;
    wxString mod;
    wxString filesize;
    wxString duration;
    wxString player_num;
    wxString player_mode;
    wxString filesize_mode;
    wxString duration_mode;
};
