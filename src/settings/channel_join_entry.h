#pragma once

#include <wx/string.h>

/// A channel that is joined after every login.
struct ChannelJoinEntry
{
    wxString name;
    wxString password;
};
