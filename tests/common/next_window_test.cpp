/*
 * Presses a key in a dialog that hides itself on that key, then gives GTK the same event again and
 * checks that the letter arrives in the frame's text line.
 */
#include "common/next_window.h"

#include "common/gtk_event.h"
#include "support/controls.h"
#include "support/window_test.h"

#include <wx/dialog.h>
#include <wx/panel.h>
#include <wx/textctrl.h>

TEST_F(WindowTest, AKeyForAWindowThatHasJustClosedGoesToTheNextOne)
{
    auto* line = new wxTextCtrl(frame, wxID_ANY);
    line->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*line));
    wxDialog picture(frame, wxID_ANY, "Map");
    picture.Bind(wxEVT_CHAR_HOOK,
                 [&](wxKeyEvent&)
                 {
                     // The event is current only while it is being handled, so it is taken before
                     // the dialog hides and sent on once writing has moved to the frame.
                     const GtkEvent next_key = GetCurrentGtkEvent();
                     picture.Hide();
                     GoOnWritingIn(*frame);
                     CallGtk("gtk_main_do_event", next_key.get());
                 });
    picture.Show();
    auto* content = new wxPanel(&picture);
    content->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(picture));
    wxUIActionSimulator().Text("a");
    EXPECT_TRUE(WaitUntil([&] { return line->GetValue() == "a"; }));
}
