/*
 * Tests a dialog that offers the installed maps in a grid, with a text filter, a choice of source
 * and two sort keys. The fixture starts the program, opens the dialog and reads the visible cells
 * back as a string of first letters, so "BNST" stands for four maps in that order. Controls are
 * worked by events sent by hand or by simulated keys, and Mouse feeds the grid directly. Start or
 * LogIn has to come before Open, because the dialog is built on the running ui().
 */
#include "maps/map_select_dialog.h"

#include "maps/map_grid_ctrl.h"
#include "maps/mouse.h"
#include "settings/settings.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "support/window_test.h"
#include "ui/ui.h"

#include <wx/choice.h>
#include <wx/radiobut.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

namespace
{
class MapSelectDialogTest : public ProgramTest
{
protected:
    ~MapSelectDialogTest() override { dialog.reset(); }

    void Open()
    {
        // emplace destroys a dialog that is still there before it builds the next, so a second
        // Open shows what the first one has stored.
        dialog.emplace(nullptr, ui());
        dialog->Show();
    }

    template <typename Control>
    Control& Find(const wxString& name)
    {
        return dynamic_cast<Control&>(*dialog->FindWindow(name));
    }

    MapGridCtrl& Grid() { return Find<MapGridCtrl>("ID_MAPGRID"); }

    void Operate(const wxString& name, wxEventType type)
    {
        // An event sent by hand does not switch the button, so its state is set first; SetValue
        // itself sends no event.
        if (type == wxEVT_RADIOBUTTON)
            Find<wxRadioButton>(name).SetValue(true);
        wxCommandEvent event(type);
        Find<wxWindow>(name).ProcessWindowEvent(event);
    }

    /// Waits for these maps with their pictures, each by the first letter of its name.
    testing::AssertionResult Shows(const wxString& expected)
    {
        wxString shown;
        const auto is_there = [&]
        {
            shown.clear();
            // A map whose picture is not ready counts as "?", which keeps the wait going.
            for (const auto& [entry, rect] : Grid().GetVisibleCells())
                shown += entry->state == MINIMAP_READY ? entry->map.name.Left(1) : "?";
            return shown == expected;
        };
        return WaitUntil(is_there) ? testing::AssertionSuccess() : testing::AssertionFailure() << shown;
    }

    wxPoint Cell(int index) { return Grid().GetVisibleCells().at(index).rect.GetPosition() + wxSize(50, 50); }

    std::optional<MapSelectDialog> dialog;
};

TEST_F(MapSelectDialogTest, AClickShowsAMapAndADoubleClickChoosesIt)
{
    Start();
    Open();
    ASSERT_TRUE(Shows("BNST"));
    Mouse mouse(Grid());
    mouse.DoubleClick({1, 1});
    // A release (2, 3) away from the press is a drag and selects nothing, while (3, 0) further
    // down still counts as a click.
    mouse.Drag(Cell(2), Cell(2) + wxSize(2, 3));
    EXPECT_TRUE(dialog->IsShown());
    EXPECT_EQ(dialog->GetSelectedMap(), nullptr);

    mouse.Drag(Cell(2), Cell(2) + wxSize(3, 0));
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("Salt Flats\n\nAs flat as a table."); }));
    EXPECT_EQ(Find<wxWindow>("ID_MAP_NAME").GetToolTipText(),
              wxString("Salt Flats\n\nAs flat as a table. Nowhere to hide."));
    for (const char* figure : {"12x6", "10-30", "0.800"})
        EXPECT_TRUE(ShownText().Contains(figure)) << figure;

    // The selection lasts as long as its map passes the filter: "salt" keeps Salt_Flats, "river"
    // clears it.
    Find<wxTextCtrl>("ID_FILTER_TEXT").SetValue("salt");
    ASSERT_TRUE(dialog->GetSelectedMap()) << "it is still there";
    EXPECT_EQ(dialog->GetSelectedMap()->name, "Salt_Flats.smf");
    Find<wxTextCtrl>("ID_FILTER_TEXT").SetValue("river");
    EXPECT_EQ(dialog->GetSelectedMap(), nullptr);
    Find<wxTextCtrl>("ID_FILTER_TEXT").SetValue("");

    dialog->Hide();
    // ShowModal blocks until the dialog closes, so the double click is queued beforehand and runs
    // inside its event loop.
    dialog->CallAfter([&] { mouse.DoubleClick(Cell(3)); });
    ASSERT_EQ(dialog->ShowModal(), wxID_OK);
    EXPECT_EQ(dialog->GetSelectedMap()->name, "Twin_Rivers.smf");
}

TEST_F(MapSelectDialogTest, EnterTakesTheOnlyMapThatAFilterLeaves)
{
    Start();
    // Return ends the dialog with OK in both cases, but "a" takes no map, while "river" leaves a
    // single one and takes it.
    const std::pair<const char*, const char*> cases[] = {{"a", ""}, {"river", "Twin_Rivers.smf"}};
    for (const auto& [typed, taken] : cases)
    {
        dialog.emplace(nullptr, ui());
        dialog->CallAfter(
            [&, typed]
            {
                EXPECT_TRUE(WaitForKeyboard(Find<wxTextCtrl>("ID_FILTER_TEXT")));
                EXPECT_TRUE(Shows("BNST"));
                wxUIActionSimulator().Text(typed);
                wxUIActionSimulator().Char(WXK_RETURN);
            });
        EXPECT_EQ(dialog->ShowModal(), wxID_OK);
        const GarvikMap* map = dialog->GetSelectedMap();
        EXPECT_EQ(map ? map->name : wxString(), taken);
    }
}

TEST_F(MapSelectDialogTest, SourceFilterAndSortWorkTogetherAndAreRemembered)
{
    // Night_MoorX is not installed, so the recent maps are T and S. Unknown.smf drops out of the
    // popular ones in the same way.
    content.Write("demos/20090101_120000_Salt_Flats_0.78.sdf", "");
    content.Write("demos/20090102_120000_Night_MoorX_0.78.sdf", "");
    content.Write("demos/20090103_120000_Twin_Rivers_0.78.sdf", "");
    LogIn({"ADDUSER bob GB 2500", "ADDUSER cy GB 2500", "ADDUSER di GB 2500",
           "BATTLEOPENED 1 0 0 bob 10.0.0.1 8452 8 0 0 1 Night_Moor.smf\tone\tGame",
           "BATTLEOPENED 2 0 0 cy 10.0.0.1 8452 8 0 0 1 Night_Moor.smf\ttwo\tGame",
           "BATTLEOPENED 3 0 0 di 10.0.0.1 8452 8 0 0 1 Unknown.smf\tthree\tGame"});
    Open();
    ASSERT_TRUE(Shows("BNST"));
    Operate("ID_FILTER_POPULAR", wxEVT_RADIOBUTTON);
    EXPECT_TRUE(Shows("N"));

    // Case does not matter, and the file name is not the only text searched: Salt_Flats.smf passes
    // too.
    Find<wxTextCtrl>("ID_FILTER_TEXT").SetValue("BRANDVIK");
    Operate("ID_FILTER_ALL", wxEVT_RADIOBUTTON);
    EXPECT_TRUE(Shows("BS"));
    Find<wxTextCtrl>("ID_FILTER_TEXT").SetValue("");
    Find<wxChoice>("ID_VERTICAL_CHOICE").SetSelection(MapGridModel::SORT_BY_AREA);
    Operate("ID_VERTICAL_CHOICE", wxEVT_CHOICE);
    EXPECT_TRUE(Shows("BTNS"));
    // The button mirrors the rows of two: BT over NS becomes TB over SN.
    Operate("ID_HORIZONTAL_DIRECTION", wxEVT_BUTTON);
    EXPECT_TRUE(Shows("TBSN"));

    Operate("ID_FILTER_RECENT", wxEVT_RADIOBUTTON);
    EXPECT_TRUE(Shows("TS"));
    Open();
    EXPECT_TRUE(Shows("TS"));
    EXPECT_EQ(Find<wxWindow>("ID_HORIZONTAL_DIRECTION").GetLabel(), "<");
}

TEST_F(MapSelectDialogTest, WhatCanNotBeShownFallsBackToAllMapsByName)
{
    // Sort keys that the dialog does not know must lead to the order by name.
    Configure("/GUI/MapSelector/VerticalSortkeyIndex", "11");
    Configure("/GUI/MapSelector/HorizontalSortkeyIndex", "-1");
    LogIn();
    ui().Disconnect();
    for (const int source : {1, 2, 7})
    {
        // The old dialog goes first, so that nothing it stores can replace the value under test.
        dialog.reset();
        settings().SetMapSelectorFilterRadio(source);
        Open();
        EXPECT_TRUE(Shows("BNST")) << source;
        EXPECT_FALSE(Find<wxWindow>("ID_FILTER_RECENT").IsEnabled());
        EXPECT_FALSE(Find<wxWindow>("ID_FILTER_POPULAR").IsEnabled());
    }
}

TEST_F(MapSelectDialogTest, ALargeGridIsDraggedAsFarAsItsEdgesAndClosesWhileItFills)
{
    for (int map = 0; map < 140; ++map)
        content.Write("maps/" + std::to_string(map) + "/item.lua",
                      "return { name = 'Map" + std::to_string(map) + ".smf', size = { 8, 8 } }");
    Start();
    Open();
    bool is_loaded = false;
    Grid().Bind(MapGridCtrl::AllInfoLoadedEvt, [&](wxCommandEvent& event) { is_loaded = true, event.Skip(); });
    ASSERT_TRUE(WaitUntil([&] { return is_loaded; }));

    Mouse mouse(Grid());
    mouse.Drag({5000, 5000}, {0, 0});
    EXPECT_EQ(Grid().GetVisibleCells().back().entry->map.name, "Twin_Rivers.smf");
    // GetBottomRight is the last pixel inside the cell, so adding 2 means a border of one pixel:
    // in a client area 400 wide the cell ends at 398 and 399 stays free.
    EXPECT_EQ(Grid().GetVisibleCells().back().rect.GetBottomRight() + wxSize(2, 2), wxPoint() + Grid().GetClientSize());
    mouse.Drag({0, 0}, {5000, 5000});
    EXPECT_EQ(Grid().GetVisibleCells().front().rect.GetPosition(), wxPoint(1, 1));
    // The fixture destroys this new dialog at once, while its grid has just begun to load.
    Open();
}
} // namespace
