#pragma once

#include <wx/datetime.h>
#include <wx/string.h>

#include <algorithm>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class TScript;

/// Somebody who took part in a recorded game.
struct TReplayPlayer
{
    wxString UserName;
    int Rank = 0;
    wxString CountryCode;
    int Id = 0;   ///< team number + 1; 0 for a spectator
    int Team = 0; ///< ally number + 1; 0 for a spectator
    int Color = 0;
    bool Spectator = false;

    int MousePixels = 0;
    int MouseClicks = 0;
    int KeyPresses = 0;
    int NumCommands = 0;
    int UnitCommands = 0;
};

/// How a recorded game was set up. Nothing stands for a value that its script lacks.
struct ReplaySettings
{
    std::optional<int> StartPosType;
    std::optional<int> GameMode;
    std::optional<int> StartMetal;
    std::optional<int> StartEnergy;
    std::optional<int> MaxUnits;
    std::optional<bool> LimitDGun;
    std::optional<bool> GhostedBuildings;
    std::optional<bool> DiminishingMMs;
};

/// The file of a recorded game, with all that lists and filters ask about it.
struct TReplay
{
    /// The values of `Version`.
    enum Layout
    {
        OlderLayout = 0,
        HeadedLayout = 1,
    };

    int GetSpectatorCount() const
    {
        return static_cast<int>(std::ranges::count(Users, true, &TReplayPlayer::Spectator));
    }
    int GetPlayerCount() const { return static_cast<int>(Users.size()) - GetSpectatorCount(); }
    /// In seconds; the older layout doesn't say.
    int GetLength() const { return Version == HeadedLayout ? GameLength : 0; }

    /// Parsed at each call: kept that way, a script takes thirty times the memory.
    TScript Script() const;

    int Grade = 0;
    int Version = OlderLayout;
    wxString OrvelVersion;
    wxString FileName; ///< without its folder
    wxString FullFileName;
    uint64_t FileSize = 0;
    wxDateTime Date; ///< the start of the game
    std::vector<TReplayPlayer> Users;

    // From the header.
    uint64_t UnixTime = 0;
    int GameLength = 0;
    int WallclockLength = 0;
    int MaxPlayers = 0;
    int WinningTeam = -1;

    // From the start script.
    std::string ScriptBytes;
    wxString HostName;
    wxString MapName;
    wxString ModName;
    ReplaySettings Settings;
    std::vector<wxString> DisabledUnits;
};

using ReplayPtr = std::shared_ptr<TReplay>;
