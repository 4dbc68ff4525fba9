#include "moxwell/misc/on_main.h"

#include <wx/app.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>

namespace
{
constexpr std::chrono::milliseconds time_between_looks(20);

/// Lives on the stack of the thread that waits for it.
struct Call
{
    std::function<void()> step;
    bool is_done = false;
};

std::mutex calls_lock;
std::condition_variable call_done;
std::deque<Call*> waiting_calls;
bool is_closed = false;

/// False when none waits.
bool RunOldestCall()
{
    std::unique_lock guard(calls_lock);
    if (waiting_calls.empty())
        return false;
    Call& call = *waiting_calls.front();
    waiting_calls.pop_front();

    guard.unlock();
    call.step();
    guard.lock();
    call.is_done = true;
    call_done.notify_all();
    return true;
}

bool IsCallerAskedToEnd()
{
    wxThread* const thread = wxThread::This();
    return thread && thread->TestDestroy();
}
} // namespace

void WaitForMainThread(std::function<void()> step)
{
    Call call{std::move(step)};
    std::unique_lock guard(calls_lock);
    if (is_closed)
        throw MainThreadGone();
    waiting_calls.push_back(&call);
    wxTheApp->CallAfter([] { RunOldestCall(); });

    // The main thread may be waiting for this one to end. A call that it has not begun can be taken back.
    while (!call_done.wait_for(guard, time_between_looks, [&call] { return call.is_done; }))
        if (IsCallerAskedToEnd() && std::erase(waiting_calls, &call) > 0)
            throw MainThreadGone();
}

void PostToMain(std::function<void()> step)
{
    const std::lock_guard guard(calls_lock);
    if (is_closed)
        return;
    wxTheApp->CallAfter(
        [step = std::move(step)]
        {
            if (!is_closed)
                step();
        });
}

void CloseOnMain()
{
    {
        const std::lock_guard guard(calls_lock);
        is_closed = true;
    }
    while (RunOldestCall())
    {
    }
}
