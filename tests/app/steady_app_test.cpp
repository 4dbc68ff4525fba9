/*
 * Posts calls to the event loop to check that one which throws does not keep the next from
 * running, and converts a text with an umlaut to std::string and back to its bytes.
 */
#include "support/window_test.h"

#include <stdexcept>

TEST_F(WindowTest, AnExceptionInAPostedCallEndsOnlyThatCall)
{
    bool later_call_ran = false;
    frame->CallAfter([] { throw std::runtime_error("no such battle"); });
    frame->CallAfter([&] { later_call_ran = true; });
    LetEventsRun(50);
    EXPECT_TRUE(later_call_ran);
}

TEST_F(WindowTest, TextKeepsForeignLetters)
{
    EXPECT_EQ(wxString::FromUTF8("Jürgen").ToStdString(), "Jürgen");
}
