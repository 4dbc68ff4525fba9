#pragma once

// Where the teams start when their players choose their places in the game.

#include "moxwell/battle/battle_state.h"
#include "moxwell/content/map_info.h"
#include "moxwell/forms/drawing.h"

#include <array>
#include <optional>

/// The whole map, in the per cent that the rectangles are kept in.
inline constexpr TRect WholeMap{0, 0, 100, 100};

/// One slot for each team. Changed only by the battle room: `AddStartRect`, `RemoveStartRect`.
inline std::array<std::optional<TRect>, MaxTeams> StartRects;

/// False also for a slot that doesn't exist.
bool HasStartRect(int slot);
int CountStartRects();
/// `MaxTeams` when all are taken.
int GetFirstMissingStartRect();
/// The last that holds the point, or -1.
int GetStartRectAtPos(const wxPoint& per_cent);

/// "ADDSTARTRECT" for the rectangle in this slot.
void SendStartRect(int slot);
void SendRemoveStartRect(int slot);

/// A metal map or a height map.
struct InfoMap
{
    int Width = 0;
    int Height = 0;
    TMapData Cells;
};

/// Of the map that the battle room shows.
inline InfoMap ShownMetalMap;

/// The slot's number from 1, and its share of the metal: "2/M=12.5%".
wxString StartRectLabel(int slot, const InfoMap& metal);
