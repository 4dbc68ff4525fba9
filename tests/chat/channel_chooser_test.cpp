/*
 * Drives the channel chooser with simulated mouse and keyboard input and checks its list after
 * each step. The fixture fills the dialog with four channels before the test body runs. The test
 * then filters, selects, sorts, scrolls and dismisses the dialog in one go, so each step builds on
 * the state the earlier ones left behind.
 */
#include "chat/channel_chooser_dialog.h"

#include "chat/channel_list_ctrl.h"

#include "support/window_test.h"

#include <wx/textctrl.h>
#include <wx/uiaction.h>

namespace
{

// Searches depth first: a child is tested before its own children, and the first match wins. The
// result is null when nothing below the parent has the type.
template <class Window>
Window* FindChild(wxWindow* parent)
{
    for (wxWindow* child : parent->GetChildren())
    {
        if (auto* found = dynamic_cast<Window*>(child))
            return found;
        if (auto* found = FindChild<Window>(child))
            return found;
    }
    return nullptr;
}

class ChannelChooser : public WindowTest
{
protected:
    ChannelChooser()
    {
        dialog->ClearChannels();
        dialog->Show();
        dialog->AddChannel("main", 9, "Hello");
        dialog->AddChannel("mainhelp", 10, "");
        dialog->AddChannel("Main", 1, "Not the other one");
        dialog->AddChannel("a domain", 3, "");
        LetEventsRun(200);
    }

    // Joins the first column from top to bottom, so one comparison checks both which rows there
    // are and their order.
    wxString Rows() const
    {
        wxString rows;
        for (int row = 0; row < list->GetItemCount(); ++row)
            rows += list->GetItemText(row) + ";";
        return rows;
    }

    void Click(int x, int y)
    {
        wxUIActionSimulator mouse;
        // The point is in the list's client coordinates, but the simulator wants screen
        // coordinates. The move is handled before the button goes down.
        mouse.MouseMove(list->ClientToScreen(wxPoint(x, y)));
        LetEventsRun(30);
        mouse.MouseClick();
        LetEventsRun(80);
    }

    // The two lookups below search this dialog, so it has to be declared, and thereby created,
    // before them.
    ChannelChooserDialog* dialog = new ChannelChooserDialog(frame, wxID_ANY, "Channels");
    ChannelListctrl* list = FindChild<ChannelListctrl>(dialog);
    wxTextCtrl* find_box = FindChild<wxTextCtrl>(dialog);
};

} // namespace

TEST_F(ChannelChooser, FindsSortsAndKeepsTheSelection)
{
    EXPECT_EQ(Rows(), "a domain;Main;main;mainhelp;") << "sorted as they arrive";
    ASSERT_TRUE(WaitForKeyboard(*find_box));
    // "a domain" stays because "do-main" contains the text; "Main" goes, so the filter heeds case.
    wxUIActionSimulator().Text("main");
    ASSERT_TRUE(WaitUntil([&] { return Rows() == "a domain;main;mainhelp;"; })) << Rows();
    EXPECT_EQ(list->GetInfo(), "Displaying 3 out of 4 channels");

    wxRect row;
    list->GetItemRect(2, row);
    Click(20, row.y + row.height / 2);
    EXPECT_EQ(list->GetSelectedData().name, "mainhelp");

    // Ten pixels into the second column, at the height of the headings. The first click sorts 10,
    // 9, 3 and the next one 3, 9, 10. The selected "mainhelp" moves from row 2 to row 0 and back,
    // so the selection has to follow the channel, not the row.
    const int users = list->GetColumnWidth(0) + 10;
    Click(users, 8);
    EXPECT_EQ(Rows(), "mainhelp;main;a domain;") << "10 is more than 9";
    EXPECT_EQ(list->GetSelectedData().name, "mainhelp");
    Click(users + 10, 8);
    EXPECT_EQ(Rows(), "a domain;main;mainhelp;");
    EXPECT_EQ(list->GetSelectedRows(), std::vector<long>{2});

    // The qualified call goes straight to the base class, past an override. A column this wide
    // gives the list something to scroll.
    list->wxListCtrl::SetColumnWidth(1, 1000);
    LetEventsRun(50);
    EXPECT_EQ(list->GetColumnFromPosition(5), 0);
    list->Scroll(1000, 0);
    EXPECT_EQ(list->GetColumnFromPosition(5), 1) << "scrolled sideways";

    // Holds the scroll position at the latest painting of the headings. If they weren't painted
    // again after the scroll, it would differ from the list's final position.
    int drawn_at = -1;
    wxWindow* headings = wxWindow::FindWindowByName("wxlistctrlcolumntitles", list);
    headings->Bind(wxEVT_PAINT,
                   [&](wxPaintEvent& event)
                   {
                       drawn_at = list->GetViewStart().x;
                       event.Skip();
                   });
    wxScrollWinEvent back(wxEVT_SCROLLWIN_PAGEUP, 0, wxHORIZONTAL);
    list->ProcessWindowEvent(back);
    LetEventsRun(100);
    EXPECT_EQ(drawn_at, list->GetViewStart().x) << "the headings keep to their columns";

    wxUIActionSimulator().Char(WXK_ESCAPE);
    EXPECT_TRUE(WaitUntil([&] { return !dialog->IsShown(); }));
    // Clearing empties the search box too, or the old filter would hide channels added later.
    dialog->ClearChannels();
    EXPECT_EQ(list->GetInfo(), "Displaying 0 out of 0 channels");
    EXPECT_EQ(find_box->GetValue(), "");
}
