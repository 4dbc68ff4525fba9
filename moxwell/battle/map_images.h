#pragma once

// The pictures that the battle room makes for a map.

#include "moxwell/battle/start_rects.h"

#include <wx/bitmap.h>
#include <wx/image.h>

/// 64 by 64 zeros for a map that has none.
InfoMap ReadMetalMap(const wxString& map_name);
InfoMap ReadHeightMap(const wxString& map_name);

/// Green where there is metal.
wxImage MetalImage(const InfoMap& metal);
/// White where it is high.
wxImage HeightImage(const InfoMap& height);

/// "Map" for "Map.smf".
wxString MissingMapTitle(const wxString& map_name);
/// The background with the map's name, and how to get it.
wxImage MissingMapImage(const wxBitmap& background, const wxString& map_name);
