#pragma once

#include <wx/string.h>

#include <cstdint>

/// What "OPENBATTLE" tells the server.
struct BattleToOpen
{
    bool is_replay = false;
    int nat_type = 0;
    wxString password;
    int port = 0;
    int max_players = 0;
    std::int32_t mod_hash = 0;
    int rank_limit = 0;
    std::int32_t map_hash = 0;
    wxString map;
    wxString title;
    wxString mod;
};

/// The line without its command word. No text can shift its fields.
wxString OpenBattleParameters(const BattleToOpen& battle);

/// Keeps those programs out of ladder battles that know nothing of ladders. Host and guests use it unasked.
wxString LadderBattlePassword();
