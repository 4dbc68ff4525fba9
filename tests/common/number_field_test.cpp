/*
 * Types into the toolkit's number dialog as a player would who is still writing a chat line, and
 * checks which value the dialog returns.
 */
#include "support/window_test.h"

#include <wx/numdlg.h>
#include <wx/uiaction.h>

TEST_F(WindowTest, ALineThatIsWrittenIntoANumberLeavesItAlone)
{
    wxNumberEntryDialog dialog(frame, "Start metal", {}, "Custom value", 916, 0, 10000);
    // ShowModal doesn't return until the dialog closes, so the typing is queued first and runs
    // inside it.
    dialog.CallAfter(
        [&]
        {
            EXPECT_TRUE(WaitForKeyboard(dialog));
            wxUIActionSimulator().Text("we are 15 today");
            wxUIActionSimulator().Char(WXK_RETURN);
            LetEventsRun(200);
            // The Return right behind the sentence must not close the dialog. After the pause it
            // does, and neither 15 nor 6 has replaced 916.
            EXPECT_TRUE(dialog.IsModal());
            wxUIActionSimulator().Text("6 of us today");
            LetEventsRun(1100); // he has looked up
            wxUIActionSimulator().Char(WXK_RETURN);
        });
    EXPECT_EQ(dialog.ShowModal(), wxID_OK);
    EXPECT_EQ(dialog.GetValue(), 916);
}

TEST_F(WindowTest, ANumberIsTakenAlsoWithItsSignOrALineRightBehind)
{
    // Both must give 50 instead of the initial 15. In the second case the words come after a
    // pause, when the number is already complete.
    const std::pair<wxString, wxString> typed[] = {{"50%", ""}, {"50", "is enough"}};
    for (const auto& [number, line] : typed)
    {
        wxNumberEntryDialog dialog(frame, "Resource bonus", {}, "Custom value", 15, 0, 100);
        dialog.CallAfter(
            [&]
            {
                EXPECT_TRUE(WaitForKeyboard(dialog));
                wxUIActionSimulator().Text(number);
                if (!line.empty())
                {
                    LetEventsRun(1100);
                    wxUIActionSimulator().Text(line);
                    LetEventsRun(1100);
                }
                wxUIActionSimulator().Char(WXK_RETURN);
            });
        EXPECT_EQ(dialog.ShowModal(), wxID_OK);
        EXPECT_EQ(dialog.GetValue(), 50) << number << line;
    }
}
