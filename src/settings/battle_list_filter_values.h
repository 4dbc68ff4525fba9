/*
 * Plain values that Settings reads and writes by profile name for the battle list. Flags begin as
 * false and texts empty, and the four mode texts belong to rank, player, maximum and spectator
 * counts.
 */
#pragma once

#include <wx/string.h>

/// What the fields of the battle list's filter panel hold.
struct BattleListFilterValues
{
    bool status_locked = false;
    bool status_passworded = false;
    bool status_start = false;
    bool status_full = false;
    bool status_open = false;
    bool map_show = false;
    bool mod_show = false;
    bool highlighted_only = false;
    wxString host;
    wxString description;
    wxString map;
    wxString mod;
    wxString rank;
    wxString player_num;
    wxString maxplayer;
    wxString spectator;
    wxString rank_mode;
    wxString player_mode;
    wxString maxplayer_mode;
    wxString spectator_mode;
};
