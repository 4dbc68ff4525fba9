#pragma once

#include "battle/battle_start_rect.h"
#include "content/map_info.h"

#include <wx/gdicmn.h>

#include <cstdint>
#include <optional>
#include <vector>

class wxImage;

// Where things lie on the picture of a map. There are three units: pixels of the window, of which `image` is the part
// that shows the map; two-hundredths of the map for start boxes; and the map's own for start positions.

/// What the pointer can be on.
enum HitArea
{
    HA_None,
    HA_BoxTopLeft,
    HA_BoxRemove,
    HA_BoxBottomRight,
    HA_Refresh,
    HA_Download,
    HA_AllyUp,
    HA_AllyDown,
    HA_Side,
    HA_BonusUp,
    HA_BonusDown,
    HA_BotRemove,
    HA_MoveHandle
};

/// The largest picture of this map that fits into the bounds. A map that doesn't tell its size counts as a square.
wxSize MapPictureSize(const MapInfo& map, const wxSize& bounds);
/// The content layer gives one pixel for a picture that can't be had: that becomes a black one of the map's shape.
wxImage PictureOrBlack(const wxImage& picture, const MapInfo& map, const wxSize& bounds);

/// The shift that moves the rectangle inside the container, which must be large enough.
wxPoint FitRectInside(const wxRect& rect, const wxRect& container);

// Start boxes

constexpr int box_handle_size = 8;

/// Empty for a box that doesn't exist or is being removed.
wxRect BoxToPixels(const BattleStartRect& box, const wxRect& image);
/// What reaches beyond the map ends at its edge.
BattleStartRect PixelsToBox(const wxRect& pixels, int ally, const wxRect& image);
wxRect RectBetween(const wxPoint& corner, const wxPoint& opposite_corner);
/// The box that a drag makes. One too short for that makes the smallest box, beginning at the press.
wxRect DrawnBox(const wxPoint& press, const wxPoint& release);
/// The box with the handle of one corner at the pointer, as far as it stays large enough.
wxRect ResizedBox(const wxRect& box, HitArea handle, const wxPoint& pointer);
HitArea GetBoxArea(const wxRect& box, const wxPoint& pointer);

/// Says in constant time how much of a map's metal lies in a box.
class MetalSums
{
public:
    MetalSums() = default;
    explicit MetalSums(const wxImage& metal_map);

    /// From 0 to 1; 0 for a map without metal.
    double GetShare(const BattleStartRect& box) const;

private:
    std::int64_t At(int x, int y) const { return m_sums[static_cast<size_t>(y) * m_size.x + x]; }

    wxSize m_size;
    /// For each cell its own metal and that of all cells that are neither below it nor right of it.
    std::vector<std::int64_t> m_sums;
};

// Start positions

wxPoint PositionToPixels(const StartPos& position, const MapInfo& map, const wxRect& image);
/// The place on the map that is nearest to the pointer, or one of the map's start positions if that is close by.
StartPos PixelsToPosition(const wxPoint& pointer, const MapInfo& map, const wxRect& image);

struct NearestStartPosition
{
    StartPos position;
    int distance;
};

/// The first of equally near ones; nothing when the map has none.
std::optional<NearestStartPosition> FindNearestStartPosition(const StartPos& place, const MapInfo& map);

/// Where a part of a user's expanded box lies.
wxRect GetUserBoxPart(const wxRect& box, HitArea part);
HitArea GetUserBoxArea(const wxRect& box, const wxPoint& pointer);
