#pragma once

#include "controls/filter_controls.h"

#include <optional>

class IBattle;

/// Which battles the player wants to see. As it is made, it lets all of them pass.
struct BattleFilterRule
{
    struct CountTest
    {
        bool Accepts(int count) const { return !limit || Compare(count, comparison, *limit); }

        Comparison comparison = Comparison::Equal;
        std::optional<int> limit = {};
    };

    bool Accepts(const IBattle& battle) const;

    // A battle is hidden as soon as one of its states is not to be shown.
    bool show_started = true;
    bool show_locked = true;
    bool show_passworded = true;
    bool show_full = true;
    /// Open is a battle in none of the other states.
    bool show_open = true;

    /// The founder and all members are in groups that are highlighted.
    bool highlighted_only = false;
    bool installed_maps_only = false;
    bool installed_mods_only = false;

    CountTest rank = {};
    CountTest players = {};
    CountTest max_players = {};
    CountTest spectators = {};

    TextFilter description = {};
    TextFilter host = {};
    TextFilter map = {};
    TextFilter mod = {};
};
