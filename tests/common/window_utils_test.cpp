/*
 * Checks that a frame is marked as urgent while another window is active, and that the mark goes
 * once the frame is raised. A timer already overdue shows that the call runs no event loop, which
 * would have fired it.
 */
#include "common/window_utils.h"

#include "support/window_test.h"

#include <gtk/gtk.h>
#include <wx/timer.h>

TEST_F(WindowTest, AsksForAttentionUntilThePlayerComes)
{
    const auto is_marked = [this] { return gtk_window_get_urgency_hint(GTK_WINDOW(frame->GetHandle())); };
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
