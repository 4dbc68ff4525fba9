#include "support/window_test.h"

#include <stdexcept>

TEST_F(WindowTest, AnExceptionInAPostedCallEndsOnlyThatCall)
{
    bool laterCallRan = false;
    frame->CallAfter([] { throw std::runtime_error("no such battle"); });
    frame->CallAfter([&] { laterCallRan = true; });
    LetEventsRun(50);
    EXPECT_TRUE(laterCallRan);
}

TEST_F(WindowTest, TextKeepsForeignLetters)
{
    EXPECT_EQ(wxString::FromUTF8("Jürgen").ToStdString(), "Jürgen");
}
