#pragma once

// What the engine is told about a battle. Knows no window.

#include "moxwell/battle/start_rects.h"
#include "moxwell/content/start_script.h"
#include "moxwell/lobby/records.h"

#include <stdexcept>

/// The first source port of the technique "fixed source ports": a user's is higher by his place in the battle.
inline constexpr int FixedSourcePortBase = 8299;

/// Who this program is in the game.
struct OwnSeat
{
    wxString name;
    bool is_host = false;
    /// For hole punching.
    int udp_source_port = 0;
};

/// What the battle room has to add to the battle's record.
struct GameSetup
{
    /// Paths and values.
    using Tags = std::vector<std::pair<wxString, wxString>>;

    wxString map_hash;
    std::int32_t mod_hash = 0;
    std::vector<wxString> sides;
    /// Those that the game has.
    Tags resources;
    int start_position = 0;
    std::optional<int> game_end;
    /// None unless the players choose their places in the game.
    decltype(StartRects) start_rects;
    std::vector<wxString> disabled_units;
    Tags options;
    /// Received, and owned by no option. They may replace any entry but those of the own connection and those that name
    /// files.
    Tags other_tags;
};

struct BotOwnerMissing : std::runtime_error
{
    BotOwnerMissing() : runtime_error("Error: bot owner not found in client list. Generating script file failed!") {}
};

/// Teams and allies are numbered anew, without gaps. Throws `BotOwnerMissing`.
TScript MakeNormalScript(const TBattle& battle, const OwnSeat& seat, const GameSetup& setup);

/// The script of a recording, with the battle's users as further spectators. Throws `CorruptedScript`.
TScript MakeReplayScript(const TBattle& battle, const OwnSeat& seat, const wxString& recorded_script,
                         int recorded_players, const wxString& replay_file_name);

/// "orvel0.76b1.exe" for a recording of that version; "orvel.exe" when it names none that could be part of a name.
wxString EngineNameForRecording(const wxString& recorded_script);
