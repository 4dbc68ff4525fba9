/*
 * Checks that a false condition throws the exception type of its macro and a true one nothing.
 */
#include "base/checks.h"

#include <gtest/gtest.h>

TEST(Checks, FailedOnesThrowTheirMessage)
{
    EXPECT_THROW(ASSERT_EXCEPTION(false, "m_replay_tab = 0"), assert_exception);
    EXPECT_THROW(ASSERT_LOGIC(false, "m_main_win = 0"), std::logic_error);
    EXPECT_NO_THROW(ASSERT_EXCEPTION(true, ""));
}
