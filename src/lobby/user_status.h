#pragma once

#include <wx/colour.h>
#include <wx/string.h>

/// What a user is doing in the lobby.
struct UserStatus
{
    bool in_game = false;
    bool away = false;
    int rank = 0; ///< 0 to 7
    bool moderator = false;
    bool bot = false;

    /// Says in a word or two what became of the user since the previous status; empty when nothing worth a notice.
    wxString DescribeChange(const UserStatus& previous) const;
};

/// A start position in the map's units; -1, -1 when none is chosen.
struct UserPosition
{
    int x = -1;
    int y = -1;

    bool IsChosen() const { return x >= 0 && y >= 0; }
    bool operator==(const UserPosition&) const = default;
};

/// How a user or a bot takes part in a battle.
struct UserBattleStatus
{
    int team = 0;
    int ally = 0;
    wxColour colour = wxColour(0, 0, 0);
    int spare_index = -1; ///< not on the wire
    int handicap = 0;     ///< resource bonus in percent
    int side = 0;
    int sync = 0; ///< 0 unknown, 1 has the battle's map and game, 2 has not
    bool spectator = false;
    bool ready = false;
    UserPosition pos;

    wxString owner; ///< of a bot: who added it
    wxString ai_name;
    wxString ai_version;

    wxString ip; ///< as the server saw it, for NAT traversal
    int udp_port = 0;

    bool IsBot() const { return !ai_name.empty(); }
};
