#pragma once

// What the windows keep in the registry, below "Forms".

#include "moxwell/preferences/stored_values.h"

/// In the order in which they are written.
std::vector<StoredKey> WindowKeys();
/// Puts the windows where the keys that were read say. The main window's state waits.
void ApplyWindowPlaces();

/// The options with which the player opens a battle.
StoredKey BattleDefaultsKey();
