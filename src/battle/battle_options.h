#pragma once

#include "lobby/status_words.h"

#include <wx/string.h>

/// What the host of a battle announces, or what changed in it: a bit set.
enum HostInfo
{
    HI_Map = 1,
    HI_Locked = 2,
    HI_Spectators = 4,
    HI_StartType = 32,
    HI_StartRects = 256,
    HI_Restrictions = 512,
    HI_MapChanged = 1024,
    HI_ModChanged = 2048,
    HI_AllOptions = 8192
};

/// What the founder does with a member whose rank is below the rank needed.
enum class RankLimitAction : unsigned char
{
    Spectate = 1,
    Kick = 2
};

/// The lobby's settings of a battle.
struct BattleOptions
{
    int battle_id = -1;
    bool locked = false;
    bool replay = false;
    bool passworded = false;
    int rank_needed = 0;
    /// A relay host runs the battle for this client.
    bool proxy = false;
    /// The founder takes back the team and ally changes that members make themselves.
    bool lock_external_balance_changes = false;
    RankLimitAction rank_limit_action = RankLimitAction::Spectate;

    wxString founder;

    NatType nat_type = NAT_None;
    int host_port = 8452;
    wxString host_ip;
    /// This client's UDP source port as the lobby server saw it.
    int external_udp_source_port = 16941;
    /// The local port of this client's last UDP ping to the lobby server.
    int my_internal_udp_source_port = 16941;

    /// Spectators are not counted.
    int max_players = 0;
    int spectators = 0;
    wxString description;

    /// The content to open a battle with. An open battle holds its map and game itself.
    wxString map_name;
    wxString map_hash;
    wxString mod_name;
    wxString mod_hash;

    /// The battle has a row in the battle list.
    bool in_battle_list = false;
};
