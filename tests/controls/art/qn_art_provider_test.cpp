#include "controls/art/qn_art_provider.h"

#include "support/window_test.h"

#include <wx/app.h>
#include <wx/dcmemory.h>
#include <wx/panel.h>
#include <wx/uiaction.h>

namespace
{
class TabArt : public WindowTest
{
};
} // namespace

TEST_F(TabArt, SharesTheWidthAmongTheTabs)
{
    struct Case
    {
        int strip, tabs, width;
    };
    const Case cases[] = {{1000, 3, 220}, {1000, 10, 100}, {150, 1, 70}, {609, 4, 150}};

    QNArtProvider art;
    art.SetFlags(wxAUI_NB_TAB_FIXED_WIDTH);
    wxBitmap bitmap(10, 10);
    wxMemoryDC dc(bitmap);
    for (const auto& [strip, tabs, width] : cases)
    {
        art.SetSizingInfo(wxSize(strip, 30), tabs);
        int x_extent;
        art.GetTabSize(dc, frame, "a", wxBitmapBundle(), false, wxAUI_BUTTON_STATE_HIDDEN, &x_extent);
        EXPECT_EQ(x_extent, width) << strip << " " << tabs;
    }
}

TEST_F(TabArt, ListOfPagesOpensTheChosenOne)
{
    auto* notebook = new wxAuiNotebook(frame, wxID_ANY, wxPoint(0, 0), wxSize(400, 200),
                                       wxAUI_NB_TOP | wxAUI_NB_WINDOWLIST_BUTTON | wxAUI_NB_SCROLL_BUTTONS);
    notebook->SetArtProvider(new QNArtProvider);
    for (const char* caption : {"First", "", "Tom & Jerry"})
        notebook->AddPage(new wxPanel(notebook), caption);
    LetEventsRun(200);
    ASSERT_EQ(notebook->GetSelection(), 0);

    // The menu runs its own event loop until an entry is chosen.
    const auto choose_the_third = []
    {
        LetEventsRun(100);
        for (const int key : {WXK_DOWN, WXK_DOWN, WXK_DOWN, WXK_RETURN})
            wxUIActionSimulator().Char(key);
    };
    wxTheApp->Bind(wxEVT_MENU_OPEN, [&](wxMenuEvent&) { wxTheApp->CallAfter(choose_the_third); });
    wxUIActionSimulator mouse;
    mouse.MouseMove(notebook->ClientToScreen(wxPoint(390, 20)));
    LetEventsRun(50);
    mouse.MouseClick();
    EXPECT_TRUE(WaitUntil([&] { return notebook->GetSelection() == 2; }));
}
