#pragma once

#include "moxwell/lobby/records.h"

struct TLadder;

/// What has to be known of a game when it is over: its battle may have ended before it.
struct LaunchedGame
{
    BattlePtr battle;
    /// None for a battle without a ladder.
    std::shared_ptr<TLadder> ladder;
    bool was_host = false;
    bool was_player = false;
};

/// The one that the battle room has started last.
inline LaunchedGame LastGame;
