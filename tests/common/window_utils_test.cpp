#include "common/window_utils.h"

#include "common/gtk.h"
#include "support/window_test.h"

#include <wx/button.h>
#include <wx/timer.h>
#include <wx/uiaction.h>

TEST_F(WindowTest, AsksForAttentionUntilThePlayerComes)
{
    const auto is_marked = [this] { return CallGtk<int>("gtk_window_get_urgency_hint", frame->GetHandle()) != 0; };
    AskForAttention(*frame);
    EXPECT_FALSE(is_marked()) << "he is there";

    auto* another = new wxFrame(nullptr, wxID_ANY, "another");
    another->Show();
    ASSERT_TRUE(WaitUntil([&] { return another->IsActive(); }));
    wxTimer due;
    due.StartOnce(1);
    wxMilliSleep(10);
    AskForAttention(*frame);
    EXPECT_TRUE(is_marked());
    EXPECT_TRUE(due.IsRunning()) << "no other event is handled meanwhile";

    another->Destroy();
    frame->Raise();
    EXPECT_TRUE(WaitUntil([&] { return frame->IsActive() && !is_marked(); }));
}

TEST_F(WindowTest, ADoubleClickPressesAButtonOnceThatTakesItForOne)
{
    auto* start = new wxButton(frame, wxID_ANY, "Start", {100, 100});
    TakeDoubleClickForOne(*start);
    int presses = 0;
    frame->Bind(wxEVT_BUTTON, [&](wxCommandEvent&) { ++presses; });
    wxUIActionSimulator player;
    player.MouseMove(start->GetScreenRect().GetPosition() + wxSize(5, 5));
    player.MouseDblClick();
    player.MouseClick();
    LetEventsRun(100);
    EXPECT_EQ(presses, 1) << "however often";
    player.Char(WXK_SPACE);
    EXPECT_TRUE(WaitUntil([&] { return presses == 2; })) << "a key is another matter";
    LetEventsRun(600); // the next click is one of its own
    player.MouseClick();
    EXPECT_TRUE(WaitUntil([&] { return presses == 3; }));
}
