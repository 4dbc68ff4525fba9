#pragma once

// The skirmish as pages and scripts get it. Its game, map, ranges and options are those of the hidden battle room.

#include "moxwell/singleplayer/page_builder.h"
#include "moxwell/singleplayer/skirmish.h"

#include <wx/bitmap.h>

/// In pages the player has this number, and the bots those that follow.
inline constexpr int first_player_id = 1;

std::vector<Placeholder> SkirmishPlaceholders(const Skirmish& skirmish, PageTemplates& templates);

/// The map in its proportions with its start positions, or the picture for no map.
wxBitmap DrawSkirmishMinimap(int marker_size);

SkirmishContent GetSkirmishContent();
