#pragma once

#include <wx/string.h>

/// One of the player's engines: its program, and the folder with its maps, games and replays.
struct EngineProfile
{
    wxString binary;
    wxString data_folder;
};

/// The engine that he plays with.
EngineProfile GetCurrentUsedProfile();
