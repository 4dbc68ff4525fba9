/*
 * Tests the arithmetic between pixels, start boxes in two hundredths of the map and positions in
 * map units. Most cases share one image rectangle that doesn't begin at x = 0, so a forgotten
 * origin shows up as a wrong result. The cases sit on the edges where rounding, clamping or
 * snapping changes the answer.
 */
#include "maps/map_geometry.h"

#include <wx/image.h>

#include <gtest/gtest.h>

namespace
{
// One unit of a box is 2 pixels wide and 1.5 high here.
const wxRect image(50, 0, 400, 300);

BattleStartRect Box(int left, int top, int right, int bottom)
{
    return {.exists = true, .top = top, .left = left, .right = right, .bottom = bottom};
}

std::array<int, 4> Edges(const BattleStartRect& box)
{
    return {box.left, box.top, box.right, box.bottom};
}

TEST(MapGeometryTest, BoxesGoBetweenPixelsAndTwoHundredths)
{
    EXPECT_EQ(BoxToPixels(Box(0, 0, 200, 200), image), image);
    // The top, 1.5, is rounded to 2 and the bottom, 4.5, to 5, which leaves a height of 3. On the
    // way back 2 / 1.5 gives 1 and 5 / 1.5 gives 3.
    EXPECT_EQ(BoxToPixels(Box(1, 1, 100, 3), image), wxRect(52, 2, 198, 3));
    EXPECT_EQ(Edges(PixelsToBox({52, 2, 198, 3}, 0, image)), Edges(Box(1, 1, 100, 3)));
    EXPECT_EQ(Edges(PixelsToBox({-20, -20, 900, 900}, 0, image)), Edges(Box(0, 0, 200, 200)));

    BattleStartRect removed = Box(0, 0, 50, 50);
    removed.to_remove = true;
    EXPECT_TRUE(BoxToPixels(removed, image).IsEmpty());
    // A server may say anything, and there may be no picture.
    EXPECT_TRUE(BoxToPixels(Box(INT_MIN, INT_MIN, INT_MAX, INT_MAX), image).Contains(image));
    EXPECT_EQ(Edges(PixelsToBox({1, 2, 3, 4}, 0, wxRect())), Edges(Box(0, 0, 0, 0)));
}

TEST(MapGeometryTest, ABoxIsNeverMadeSmallerThanFortyPixels)
{
    EXPECT_EQ(DrawnBox({200, 150}, {120, 60}), wxRect(120, 60, 80, 90));
    // The drag is 100 wide but only 30 high; one side that is too short makes both 40.
    EXPECT_EQ(DrawnBox({200, 150}, {300, 180}), wxRect(200, 150, 40, 40));
    const wxRect box(100, 100, 80, 60);
    // When resizing, each side is limited by itself and the opposite corner stays: below, the
    // right edge at 180 holds the left one at 140.
    EXPECT_EQ(ResizedBox(box, HA_BoxBottomRight, {300, 0}), wxRect(100, 100, 200, 40));
    EXPECT_EQ(ResizedBox(box, HA_BoxTopLeft, {300, 0}), wxRect(140, 0, 40, 160));
}

TEST(MapGeometryTest, KnowsThePartsOfBoxes)
{
    const wxRect box(100, 100, 75, 70);
    const struct
    {
        wxPoint offset;
        HitArea of_start_box;
        HitArea of_user_box;
    } cases[] = {{{0, 0}, HA_BoxTopLeft, HA_MoveHandle},
                 {{8, 7}, HA_None, HA_MoveHandle},
                 {{16, 0}, HA_None, HA_None},
                 {{59, 1}, HA_BoxRemove, HA_None},
                 {{59, 14}, HA_None, HA_BotRemove},
                 {{37, 35}, HA_None, HA_Side},
                 {{61, 42}, HA_None, HA_AllyUp},
                 {{61, 43}, HA_None, HA_AllyDown},
                 {{72, 59}, HA_None, HA_BonusUp},
                 {{67, 62}, HA_BoxBottomRight, HA_BonusDown}};
    for (const auto& [offset, of_start_box, of_user_box] : cases)
    {
        EXPECT_EQ(GetBoxArea(box, box.GetPosition() + offset), of_start_box) << offset.x << ", " << offset.y;
        EXPECT_EQ(GetUserBoxArea(box, box.GetPosition() + offset), of_user_box) << offset.x << ", " << offset.y;
    }
}

TEST(MapGeometryTest, ShiftsARectangleInsideAnother)
{
    EXPECT_EQ(FitRectInside({60, 10, 20, 20}, image), wxPoint(0, 0));
    // The result is a shift, not a position: 5 to the right from 45 to 50, and 10 up because 290 +
    // 20 ends at 310.
    EXPECT_EQ(FitRectInside({45, 290, 20, 20}, image), wxPoint(5, -10));
    EXPECT_THROW(FitRectInside({0, 0, 20, 301}, image), std::logic_error);
}

TEST(MapGeometryTest, APositionStaysOnTheMapAndSnapsToStartPositions)
{
    // One pixel is 10 map units. posCount is 2, so the third position is not a start position.
    const MapInfo map = {.description = {},
                         .width = 4000,
                         .height = 3000,
                         .posCount = 2,
                         .positions = {{{1000, 1000}, {1100, 1000}, {2000, 2000}}},
                         .author = {}};
    // x = 141 means 910, near enough to 1000 to snap, while 900 isn't. 1050 is as far from 1000 as
    // from 1100 and takes the first. 2010 stays, since nothing counts at 2000.
    const std::pair<wxPoint, wxPoint> cases[] = {{{141, 100}, {1000, 1000}}, {{140, 100}, {900, 1000}},
                                                 {{155, 100}, {1000, 1000}}, {{156, 100}, {1100, 1000}},
                                                 {{251, 200}, {2010, 2000}}, {{-5, 900}, {0, 3000}}};
    for (const auto& [pointer, expected] : cases)
    {
        const auto [x, y] = PixelsToPosition(pointer, map, image);
        EXPECT_EQ(wxPoint(x, y), expected) << pointer.x;
    }
    // Fractions are cut off: 1009 / 10 gives 100, plus the 50 of the image.
    EXPECT_EQ(PositionToPixels({1009, 2999}, map, image), wxPoint(150, 299));
    EXPECT_EQ(PositionToPixels({5, 5}, MapInfo(), image), image.GetPosition());
}

TEST(MapGeometryTest, SharesTheMetalOfARichMap)
{
    wxImage metal(1000, 1000);
    // A map without metal gives a share of 0 instead of a division by zero.
    EXPECT_EQ(MetalSums(metal).GetShare(Box(0, 0, 200, 200)), 0);
    metal.SetRGB(wxRect(600, 100, 400, 900), 0, 255, 0);
    const MetalSums sums(metal);
    EXPECT_EQ(sums.GetShare(Box(0, 0, 200, 200)), 1);
    EXPECT_EQ(sums.GetShare(Box(0, 0, 100, 200)), 0);
    // A unit is 5 pixels here, so the box covers x 700 to 800 and y 200 to 650, all of it metal:
    // 45000 of 360000 pixels, or an eighth.
    EXPECT_DOUBLE_EQ(sums.GetShare(Box(140, 40, 160, 130)), 100.0 * 450 / (400 * 900));
    EXPECT_EQ(MetalSums().GetShare(Box(0, 0, 200, 200)), 0);
}
} // namespace
