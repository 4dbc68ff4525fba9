#pragma once

#include "base/endpoints.h"

/// How the player logs in to a lobby server.
struct ServerLogin
{
    wxString server; ///< its name in the settings
    HostAndPort address;
    wxString nick;
    wxString password; ///< or its hash
    bool save_password = false;
    bool autoconnect = false;
};
