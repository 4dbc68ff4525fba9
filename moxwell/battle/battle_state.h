#pragma once

#include <wx/arrstr.h>
#include <wx/string.h>

#include <memory>
#include <vector>

// What the battle room knows of its battle, for all who need no window. The battle itself is `CurrentBattle`.

class TClient;

enum class RoomState
{
    NoBattle,
    Hosting,
    Joined
};

inline RoomState BattleState = RoomState::NoBattle;

/// Ids, teams and start rectangles are numbered from 0 below this.
inline constexpr int MaxTeams = 16;
inline constexpr int MaxSides = 16;

// The own status

/// An index into `TeamColorTable`.
inline int MyColorIndex = 0;
inline bool MySynced = false;
/// The engine that the room has started is running.
inline bool InGame = false;

// What may be sent

inline bool BattleStatusRequested = false;
/// The game of a joined battle is being read: the own status isn't known yet.
inline bool BattleLoading = false;
inline bool BattleStatusSendEnabled = true;
/// Cleared while the program, not the player, sets the battle's options.
inline bool BattleDetailsSendEnabled = true;

// What the way into the battle leaves for the room

inline bool JoinAsSpectator = false;
inline bool JoiningLadderBattle = false;
/// An index into `LadderList`; -1 for a battle without a ladder.
inline int BattleLadderIndex = -1;
/// The local port of our datagrams to the server.
inline int MyUdpSourcePort = 0;
/// That port as the server has seen it.
inline int AcquiredUdpPort = 0;

// The host's rules

inline wxArrayString DisabledUnits;
/// Names that are kicked on sight, whatever their case.
inline wxArrayString BannedList;
inline bool AutoKickByRank = false;
inline bool AutoSpecByRank = false;
inline bool AutoSendDescription = false;

// A lobby script presses the start button

/// While it is set, the button opens no box.
inline bool ScriptStarting = false;
/// The button has set the start of the game going.
inline bool StartPosted = false;

// Replay battles

/// The lines of the replay's start script.
inline wxArrayString HostReplayScript;
/// Below "demos"; only the host knows it.
inline wxString HostReplayFileName;
/// The lines that have come since "SCRIPTSTART".
inline wxArrayString ReceivedReplayScript;
/// The players of the recording.
inline std::vector<std::shared_ptr<TClient>> ReplayClients;
