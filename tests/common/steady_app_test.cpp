#include "support/window_test.h"

#include <gtest/gtest-spi.h>

#include <stdexcept>

TEST_F(WindowTest, AnExceptionInAPostedCallEndsOnlyThatCall)
{
    const ExpectedException failure("no such battle");
    bool later_call_ran = false;
    frame->CallAfter([] { throw std::runtime_error("no such battle"); });
    frame->CallAfter([&] { later_call_ran = true; });
    EXPECT_TRUE(WaitUntil([&] { return later_call_ran; }));
    EXPECT_EQ(failure.count, 1);
}

TEST_F(WindowTest, AnExceptionThatNobodyExpectsFailsTheTest)
{
    frame->CallAfter([] { throw std::runtime_error("no such battle"); });
    EXPECT_NONFATAL_FAILURE(wxTheApp->ProcessPendingEvents(), "no such battle");
}

TEST_F(WindowTest, TextKeepsForeignLetters)
{
    EXPECT_EQ(wxString::FromUTF8("Jürgen").ToStdString(), "Jürgen");
}
