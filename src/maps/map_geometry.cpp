/*
 * Converts between the scales in use: pixels of the control, box units from 0 to 200 across the
 * image, and map coordinates. The conversions go through Rescale, which guards against zero
 * lengths and overflow; box edges are rounded, while positions are cut. Other functions find what
 * lies under the pointer and keep drawn and resized boxes at a minimum size. MetalSums builds its
 * table once, so that the share of a box takes a few look-ups however large the box is.
 */
#include "maps/map_geometry.h"

#include "base/checks.h"
#include "base/make_fit.h"

#include <wx/image.h>

#include <algorithm>
#include <cmath>

namespace
{
constexpr int box_units = 200;
// In pixels of the control, not in box units.
constexpr int smallest_box = 40;
/// The mark as it is drawn, and the gap between it and the corner.
const wxSize remove_area(16, 13);
constexpr int snap_pixels = 10;

// Offsets from the corner of the box, laid out for the expanded size of 75 by 70. In the small box
// of 20 by 20 only HA_MoveHandle lies within reach.
const struct
{
    HitArea area;
    wxRect rect;
} user_box_parts[] = {{HA_BotRemove, {59, 4, 14, 14}}, {HA_Side, {37, 20, 16, 16}},   {HA_AllyUp, {61, 35, 12, 8}},
                      {HA_AllyDown, {61, 43, 12, 8}},  {HA_BonusUp, {61, 52, 12, 8}}, {HA_BonusDown, {61, 60, 12, 8}},
                      {HA_MoveHandle, {0, 0, 16, 16}}};

/// The same share of another length, cut to a whole number. Servers and replays may name places far off the map.
int Rescale(int value, int from_length, int to_length, double rounding = 0)
{
    // The clamp comes before the cast, as casting a double beyond the range of int is undefined.
    // 1e8 also leaves room to add the offset of the image.
    constexpr double far_away = 1e8;
    if (from_length <= 0)
        return 0;
    return static_cast<int>(std::clamp(1.0 * value * to_length / from_length + rounding, -far_away, far_away));
}

int RescaleRounded(int value, int from_length, int to_length)
{
    // Adding 0.5 before the cut gives the nearest number from zero up: 150 of 200 units on 333
    // pixels are 249.75, which becomes 250 and not 249.
    return Rescale(value, from_length, to_length, 0.5);
}
} // namespace

wxSize MapPictureSize(const MapInfo& map, const wxSize& bounds)
{
    const bool has_size = map.width > 0 && map.height > 0;
    wxSize size = MakeFit(has_size ? wxSize(map.width, map.height) : wxSize(1, 1), bounds);
    // Keeps each side at one pixel or more, should a very narrow map be scaled down to none.
    size.IncTo(wxSize(1, 1));
    return size;
}

wxImage PictureOrBlack(const wxImage& picture, const MapInfo& map, const wxSize& bounds)
{
    // A picture of 1 by 1 counts as missing. The new image is black because wxImage clears its
    // pixels by default.
    return picture.IsOk() && picture.GetSize() != wxSize(1, 1) ? picture : wxImage(MapPictureSize(map, bounds));
}

wxPoint FitRectInside(const wxRect& rect, const wxRect& container)
{
    ASSERT_LOGIC(container.width >= rect.width && container.height >= rect.height,
                 "Can't fit rect inside target container");
    // The result is a shift, 0 for a rectangle that already lies inside. Left 180 and width 75 in
    // a container from 0 to 199 give clamp(0, -180, -55) = -55. The assertion keeps the lower
    // bound from exceeding the upper one, which std::clamp does not allow.
    return {std::clamp(0, container.GetLeft() - rect.GetLeft(), container.GetRight() - rect.GetRight()),
            std::clamp(0, container.GetTop() - rect.GetTop(), container.GetBottom() - rect.GetBottom())};
}

wxRect BoxToPixels(const BattleStartRect& box, const wxRect& image)
{
    if (!box.IsOk())
        return {};
    // Each edge is rounded by itself and the size is their difference, so boxes with a common edge
    // meet: on 333 pixels unit 67 is pixel 112 for both.
    const int left = RescaleRounded(box.left, box_units, image.width);
    const int top = RescaleRounded(box.top, box_units, image.height);
    return {image.x + left, image.y + top, RescaleRounded(box.right, box_units, image.width) - left,
            RescaleRounded(box.bottom, box_units, image.height) - top};
}

BattleStartRect PixelsToBox(const wxRect& pixels, int ally, const wxRect& image)
{
    // Cuts off what lies outside the image, so a box wholly beyond an edge comes out with no width
    // or no height. AddDrawnBox tests for that.
    const auto units = [](int offset, int length)
    { return std::clamp(RescaleRounded(offset, length, box_units), 0, box_units); };
    return {.to_resize = true,
            .exists = true,
            .ally = ally,
            .top = units(pixels.y - image.y, image.height),
            .left = units(pixels.x - image.x, image.width),
            .right = units(pixels.x + pixels.width - image.x, image.width),
            .bottom = units(pixels.y + pixels.height - image.y, image.height)};
}

wxRect RectBetween(const wxPoint& corner, const wxPoint& opposite_corner)
{
    // std::minmax returns references, so its arguments must be named values and not temporaries.
    const auto [left, right] = std::minmax(corner.x, opposite_corner.x);
    const auto [top, bottom] = std::minmax(corner.y, opposite_corner.y);
    return {left, top, right - left, bottom - top};
}

wxRect DrawnBox(const wxPoint& press, const wxPoint& release)
{
    const wxRect box = RectBetween(press, release);
    const bool is_large_enough = box.width >= smallest_box && box.height >= smallest_box;
    // One short side is enough: a drag of 100 by 20 gives 40 by 40, from the press point to the
    // right and down.
    return is_large_enough ? box : wxRect(press, wxSize(smallest_box, smallest_box));
}

wxRect ResizedBox(const wxRect& box, HitArea handle, const wxPoint& pointer)
{
    // The opposite corner stays put and the pointer cannot pass it: a box at (50, 50) with the
    // pointer at (60, 200) becomes 40 by 150.
    if (handle == HA_BoxBottomRight)
        return RectBetween(box.GetPosition(),
                           {std::max(pointer.x, box.x + smallest_box), std::max(pointer.y, box.y + smallest_box)});
    const wxPoint end = box.GetPosition() + box.GetSize();
    return RectBetween({std::min(pointer.x, end.x - smallest_box), std::min(pointer.y, end.y - smallest_box)}, end);
}

HitArea GetBoxArea(const wxRect& box, const wxPoint& pointer)
{
    const wxSize handle(box_handle_size, box_handle_size);
    const wxPoint end = box.GetPosition() + box.GetSize();
    // Tested first, so the remove mark wins where a small box makes the areas overlap.
    if (wxRect({end.x - remove_area.x, box.y + 1}, remove_area).Contains(pointer))
        return HA_BoxRemove;
    if (wxRect(box.GetPosition(), handle).Contains(pointer))
        return HA_BoxTopLeft;
    return wxRect(end - handle, handle).Contains(pointer) ? HA_BoxBottomRight : HA_None;
}

MetalSums::MetalSums(const wxImage& metal_map)
{
    if (!metal_map.IsOk())
        return;
    m_size = metal_map.GetSize();
    m_sums.reserve(static_cast<size_t>(m_size.x) * m_size.y);
    const unsigned char* pixel = metal_map.GetData();
    for (int y = 0; y < m_size.y; ++y)
    {
        // Each entry holds the sum of the pixels up to and including its column and row: the
        // values 1, 2 over 3, 4 give the entries 1, 3 over 4, 10. It takes 64 bits, as 1700 by
        // 1700 white pixels already exceed a signed 32-bit number.
        std::int64_t in_row = 0;
        for (int x = 0; x < m_size.x; ++x, pixel += 3)
        {
            in_row += pixel[0] + pixel[1] + pixel[2];
            m_sums.push_back(in_row + (y > 0 ? At(x, y - 1) : 0));
        }
    }
}

double MetalSums::GetShare(const BattleStartRect& box) const
{
    // An empty table has no last entry, and a total of 0 cannot be divided by.
    if (!box.IsOk() || m_sums.empty() || m_sums.back() == 0)
        return 0;
    const auto cell = [](int units, int cells)
    { return std::clamp(RescaleRounded(units, box_units, cells), 0, cells - 1); };
    const int left = cell(box.left, m_size.x);
    const int right = cell(box.right, m_size.x);
    const int top = cell(box.top, m_size.y);
    const int bottom = cell(box.bottom, m_size.y);
    // Counts the columns after left up to right and the rows after top up to bottom, so boxes with
    // a common edge share no cell. On 100 columns the units 50 to 100 give the columns 26 to 50.
    return static_cast<double>(At(right, bottom) + At(left, top) - At(right, top) - At(left, bottom)) / m_sums.back();
}

wxPoint PositionToPixels(const StartPos& position, const MapInfo& map, const wxRect& image)
{
    return {image.x + Rescale(position.x, map.width, image.width),
            image.y + Rescale(position.y, map.height, image.height)};
}

StartPos PixelsToPosition(const wxPoint& pointer, const MapInfo& map, const wxRect& image)
{
    // A pointer dragged off the image stays at its edge.
    const auto units = [](int offset, int pixels, int length)
    { return Rescale(std::clamp(offset, 0, pixels), pixels, length); };
    const StartPos place = {units(pointer.x - image.x, image.width, map.width),
                            units(pointer.y - image.y, image.height, map.height)};
    const auto nearest = FindNearestStartPosition(place, map);
    // The snap distance is scaled by the width: 10 pixels on an image 400 wide are 204 on a map
    // 8192 wide.
    return nearest && nearest->distance < Rescale(snap_pixels, image.width, map.width) ? nearest->position : place;
}

std::optional<NearestStartPosition> FindNearestStartPosition(const StartPos& place, const MapInfo& map)
{
    std::optional<NearestStartPosition> nearest;
    for (int i = 0; i < map.posCount; ++i)
    {
        const StartPos& position = map.positions[i];
        const double exact = std::hypot(1.0 * place.x - position.x, 1.0 * place.y - position.y);
        // Capped while still a double, since the cast of a larger value is undefined. On a tie the
        // earlier position stays.
        const int distance = static_cast<int>(std::min<double>(exact, INT_MAX));
        if (!nearest || distance < nearest->distance)
            nearest = {position, distance};
    }
    return nearest;
}

wxRect GetUserBoxPart(const wxRect& box, HitArea part)
{
    for (const auto& [area, rect] : user_box_parts)
        if (area == part)
            return {box.GetPosition() + rect.GetPosition(), rect.GetSize()};
    // An area that is not part of a user box gives an empty rectangle.
    return {};
}

HitArea GetUserBoxArea(const wxRect& box, const wxPoint& pointer)
{
    for (const auto& [area, rect] : user_box_parts)
        if (rect.Contains(pointer - box.GetPosition()))
            return area;
    return HA_None;
}
