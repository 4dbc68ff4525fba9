/*
 * Checks how a worker thread that was never started sleeps and wakes, with a replaced
 * gettimeofday() that runs ahead by clock_error.
 */
#include "base/worker_thread.h"

#include <gtest/gtest.h>
#include <sys/time.h>
#include <wx/init.h>

#include <atomic>
#include <chrono>
#include <future>

namespace
{
using namespace std::chrono_literals;

std::atomic<std::chrono::seconds> clock_error = 0s;
} // namespace

/// The toolkit reads the wall clock with it.
extern "C" int gettimeofday(timeval* time, void*) noexcept
{
    timespec now{};
    // Calling gettimeofday() here would recurse into this function.
    clock_gettime(CLOCK_REALTIME, &now);
    *time = {now.tv_sec + clock_error.load().count(), now.tv_nsec / 1000};
    return 0;
}

TEST(Thread, SleepsUntilItIsWoken)
{
    wxInitializer toolkit;
    WorkerThread never_started;
    EXPECT_TRUE(never_started.Sleep(1));
    never_started.Wakeup();
    // The wakeup came before this sleep and still ends it; it is used up then, so the next sleep
    // times out.
    EXPECT_FALSE(never_started.Sleep(60000));
    EXPECT_TRUE(never_started.Sleep(1));
}

TEST(Thread, SleepsNoLongerWhenTheClockIsSetBack)
{
    wxInitializer toolkit;
    WorkerThread never_started;
    clock_error = 1h;
    auto sleep = std::async(std::launch::async, [&] { return never_started.Sleep(10); });
    EXPECT_EQ(sleep.wait_for(5s), std::future_status::ready);
    // Ends a sleep that is still going: the destructor of the future would wait for it.
    never_started.Wakeup();
    clock_error = 0s;
}
