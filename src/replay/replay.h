#pragma once

#include "battle/offline_battle.h"

#include <cstdint>

/// What the file of a recorded game tells without being played.
struct Replay
{
    /// Bots count, spectators don't.
    int CountPlayers() const { return battle.GetNumActivePlayers(); }

    unsigned id = 0;
    int duration = 0;  ///< seconds
    int64_t size = 0;  ///< bytes
    wxString map_name; ///< from the file's name; the battle has the one from the script
    wxString mod_name;
    wxString orvel_version;
    wxString filename; ///< the whole path
    wxString date;     ///< local time: "2009-05-17 21:04:09"
    OfflineBattle battle;
};
