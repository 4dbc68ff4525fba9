#include "common/open_questions.h"

#include "controls/message_box.h"
#include "support/window_test.h"

#include <wx/dirdlg.h>
#include <wx/msgdlg.h>
#include <wx/timer.h>

TEST_F(WindowTest, AProgramThatHasToEndCancelsItsQuestions)
{
    // The desktop's message box complains that it was hidden instead of answered.
    wxDisableAsserts();
    const std::function<void()> asked[] = {
        [] { ShowModalMessageBox(OWNER_LOBBY, "Leave the battle?", "Battle", wxYES_NO); },
        [] { wxMessageBox("Welcome"); },
        [] { EXPECT_EQ(wxDirSelector("Choose a folder"), ""); },
    };
    for (const auto& ask : asked)
    {
        OpenQuestions questions;
        wxTimer end;
        end.Bind(wxEVT_TIMER, [&](wxTimerEvent&) { questions.Cancel(); });
        end.Start(50);
        ask();
        ask(); // the next one doesn't even open
        EXPECT_TRUE(questions.IsEmpty());
    }
}
