/*
 * Exercises the grid of maps without a window: its shape, its requests, its filter and its
 * sorting. The model asks for descriptions and minimaps through two callbacks, which here just
 * write to a string. Tests play the part of the answering side, and the model sends further
 * requests only when it is pumped after an answer.
 */
#include "maps/map_grid_model.h"

#include "base/checks.h"

#include <gtest/gtest.h>

#include <utility>

namespace
{
using enum MapGridModel::SortKey;

class MapGridModelTest : public testing::Test
{
protected:
    void Add(const wxString& name, int width = 1, int height = 1)
    {
        GarvikMap map;
        map.name = name;
        map.info.width = width;
        map.info.height = height;
        grid.InsertLoadedMap(map);
    }

    // An empty name stands for a failed request: no map is inserted, but the answer still counts
    // and makes room for the next request.
    void AnswerInfo(const wxString& name)
    {
        if (!name.empty())
            Add(name);
        grid.OnInfoAnswered();
        grid.PumpRequests();
    }

    /// "ab/c": row by row.
    wxString Cells() const
    {
        wxString cells;
        for (int row = 0; row < grid.GetShape().y; ++row)
        {
            cells += row > 0 ? "/" : "";
            // GetCell() gives null beyond the last map of a row, which ends the loop even in a row
            // that isn't full.
            for (int column = 0; grid.GetCell(column, row); ++column)
                cells += grid.GetCell(column, row)->map.name;
        }
        return cells;
    }

    // Empties the string too, so each check sees only what was asked for since the one before.
    wxString TakeRequests() { return std::exchange(requests, ""); }

    /// Descriptions by their names, minimaps in brackets.
    wxString requests;
    MapGridModel grid{[this](const wxString& name) { requests += name; },
                      [this](const wxString& name) { requests += "[" + name + "]"; }};
};

TEST_F(MapGridModelTest, IsNearlyASquare)
{
    const std::map<int, wxSize> shapes = {{0, {0, 0}}, {1, {1, 1}}, {2, {1, 2}},  {3, {2, 2}},
                                          {6, {2, 3}}, {7, {3, 3}}, {10, {3, 4}}, {13, {4, 4}}};
    // The names are "a", "aa" and so on, because a name that is already there would add no map.
    for (int count = 0; count <= 13; Add(wxString('a', ++count)))
    {
        if (!shapes.contains(count))
            continue;
        EXPECT_EQ(grid.GetShape(), shapes.at(count)) << count;
    }
}

TEST_F(MapGridModelTest, AsksForFiveDescriptionsAtOnceAndForMinimapsAfterThem)
{
    for (const wxUniChar name : wxString("abcdefg"))
        grid.ShowMap(name);
    EXPECT_EQ(TakeRequests(), "abcde");
    // "b" fails. The first two answers make room for the maps that had to wait, and the one asked
    // for last goes first: "g", then "f".
    for (const char* answer : {"a", "", "c", "d", "e", "g"})
        AnswerInfo(answer);
    // This has to wait, since the description of "f" is still to come.
    grid.RequestMinimap(*grid.GetCell(0, 0));
    EXPECT_EQ(TakeRequests(), "gf");

    AnswerInfo("f");
    EXPECT_FALSE(grid.IsWaitingForInfo());
    grid.RequestMinimap(*grid.GetCell(1, 2));
    grid.RequestMinimap(*grid.GetCell(0, 2));
    // Two minimaps are under way at a time, and the third is asked for only after both have been
    // answered.
    EXPECT_EQ(TakeRequests(), "[a][f]");

    // Both fail, and aren't asked for again.
    grid.OnMinimapAnswered();
    grid.PumpRequests();
    EXPECT_EQ(TakeRequests(), "");
    grid.OnMinimapAnswered();
    grid.PumpRequests();
    EXPECT_EQ(TakeRequests(), "[c]");
}

TEST_F(MapGridModelTest, KeepsWhatItHasThroughFiltersAndSources)
{
    for (const char* name : {"c", "a", "b", "a"})
        Add(name);
    EXPECT_EQ(grid.ApplyFilter([](const GarvikMap& map) { return map.name == "b"; }), 1);
    // "a" is hidden by the filter at this moment, yet its minimap is kept.
    grid.StoreMinimap("a", wxBitmap());
    EXPECT_EQ(grid.ApplyFilter([](const GarvikMap&) { return true; }), 3);
    EXPECT_EQ(Cells(), "ab/c");

    grid.ApplyFilter([](const GarvikMap& map) { return map.name == "b"; });
    grid.RemoveAllMaps();
    // The model still knows the description and the minimap from before, so it asks for neither,
    // and naming the map twice gives one cell.
    grid.ShowMap("a");
    grid.ShowMap("a");
    grid.ApplyFilter([](const GarvikMap&) { return true; });
    EXPECT_EQ(Cells(), "a");
    EXPECT_EQ(grid.GetCell(0, 0)->state, MINIMAP_READY);
    EXPECT_EQ(TakeRequests(), "");
}

TEST_F(MapGridModelTest, SortsAllMapsByOneKeyAndEachRowByTheOther)
{
    Add("e", 0, 512);
    Add("D", 4, 1);
    Add("c", 2, 2);
    // The area is 5000000000, more than 32 bits can hold.
    Add("B", 100000, 50000);
    Add("a", 3, 1);
    const struct
    {
        MapGridModel::SortKey vertical, horizontal;
        bool vertical_descending, horizontal_descending;
        const char* cells;
    } cases[] = {{SORT_BY_NAME, SORT_BY_NAME, false, false, "aB/cD/e"},
                 {SORT_BY_NAME, SORT_BY_NAME, true, false, "De/Bc/a"},
                 {SORT_BY_AREA, SORT_BY_AREA, false, false, "ea/cD/B"},
                 {SORT_BY_AREA, SORT_BY_GRAVITY, true, true, "Bc/Da/e"},
                 {SORT_BY_ASPECT_RATIO, SORT_BY_AREA, false, true, "Bc/Da/e"},
                 {SORT_BY_GRAVITY, SORT_BY_ASPECT_RATIO, true, true, "aB/Dc/e"}};
    for (const auto& [vertical, horizontal, vertical_descending, horizontal_descending, cells] : cases)
    {
        grid.Sort(vertical, horizontal, vertical_descending, horizontal_descending);
        EXPECT_EQ(Cells(), cells);
    }
    EXPECT_THROW(grid.Sort(static_cast<MapGridModel::SortKey>(11), SORT_BY_NAME, false, false), assert_exception);
}
} // namespace
