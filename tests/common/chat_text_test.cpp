/*
 * Drives a real chat view with simulated mouse moves and page turns. View makes the writing steps
 * reachable: Show puts one line through BeginLine, Collect and WriteCollected, and GetPlaceOf
 * tells where a character is on the screen.
 */
#include "common/chat_text.h"

#include "support/window_test.h"

#include <wx/uiaction.h>

namespace
{
class View : public ChatText
{
public:
    explicit View(wxWindow* parent) : ChatText(parent, wxID_ANY) {}

    void Show(const wxString& line)
    {
        BeginLine();
        Collect(line, *wxBLACK, *wxNORMAL_FONT);
        WriteCollected();
    }

    using ChatText::OutdateLine;

    // The position is a character's top left corner, so the offset moves the mouse into the
    // character. The simulator needs screen coordinates.
    wxPoint GetPlaceOf(int character) { return ClientToScreen(PointFromPosition(character) + wxPoint(1, 5)); }
};
} // namespace

TEST_F(WindowTest, ALinkIsOpenedWithAClickButNotWhenItIsSelected)
{
    auto* view = new View(frame);
    frame->SendSizeEvent();
    const wxString link = "http://localhost/map";
    view->Show(link + " is new");
    std::vector<wxString> opened;
    view->OnURLClick = [&](const wxString& url) { opened.push_back(url); };
    LetEventsRun(50);

    wxUIActionSimulator player;
    // The drag starts right behind the last character of the link and goes back to 0, so the
    // selection is exactly the link. The button is released on the link, which must not count as a
    // click.
    player.MouseMove(view->GetPlaceOf(link.length()));
    player.MouseDown();
    player.MouseMove(view->GetPlaceOf(3));
    player.MouseMove(view->GetPlaceOf(0));
    player.MouseUp();
    ASSERT_TRUE(WaitUntil([&] { return view->GetSelectedText() == link; })) << view->GetSelectedText();
    LetEventsRun(50);
    EXPECT_EQ(opened, std::vector<wxString>{});

    player.MouseMove(view->GetPlaceOf(5));
    player.MouseClick();
    EXPECT_TRUE(WaitUntil([&] { return opened == std::vector{link}; }));
}

TEST_F(WindowTest, WhoReadsBackInAFullChatGoesOnReading)
{
    auto* view = new View(frame);
    frame->SendSizeEvent();
    for (int number = 0; number < 200; ++number)
        view->Show(wxString::Format("%d is so long that it wraps", number) + wxString(200, '.'));
    LetEventsRun(50);
    view->TurnPage(-1);
    // The text is compared instead of the line number, as the number may change when lines are
    // outdated.
    const auto first_line = [&] { return view->GetLine(view->DocLineFromVisible(view->GetFirstVisibleLine())); };
    const wxString read = first_line();

    for (int number = 0; number < 20; ++number)
        view->OutdateLine();
    view->Show("a new line");
    LetEventsRun(50);
    EXPECT_EQ(first_line(), read);
}
