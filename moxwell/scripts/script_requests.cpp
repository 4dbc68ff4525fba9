/*
 * Passes work from any thread to the main thread through one queue under a mutex. Each request is
 * queued together with a wake-up of the event loop that runs one request. A stuck hook may take
 * requests out itself; the wake-ups left over then find the queue empty and do nothing.
 */
#include "moxwell/scripts/script_requests.h"

#include "common/guarded.h"

#include <algorithm>
#include <deque>
#include <mutex>

namespace
{

constexpr size_t pile = 1000;

struct Request
{
    std::packaged_task<void()> task;
    ScriptRequestKind kind;
};

using Requests = std::deque<Request>;

struct Queue
{
    std::mutex mutex;
    Requests requests;
    bool closed = false;
};

/// Never destroyed: a script's thread may outlive `main`.
Queue& queue = *new Queue;

size_t WaitingCount()
{
    const std::lock_guard lock(queue.mutex);
    return queue.requests.size();
}

Requests::iterator First(Requests& requests)
{
    return requests.begin();
}

Requests::iterator NextForAWaitingThread(Requests& requests)
{
    // With Posted, Query, Action waiting, the front is taken until the Action has run. With only
    // Posted, Query, the Query overtakes.
    if (std::ranges::count(requests, ScriptRequestKind::Action, &Request::kind) > 0)
        return requests.begin();
    return std::ranges::find(requests, ScriptRequestKind::Query, &Request::kind);
}

/// False when there is none to choose.
bool RunOne(Requests::iterator (*choose)(Requests&))
{
    std::unique_lock lock(queue.mutex);
    const auto chosen = choose(queue.requests);
    if (chosen == queue.requests.end())
        return false;
    auto task = std::move(chosen->task);
    queue.requests.erase(chosen);
    // The task runs unlocked, since it may send requests itself and the mutex isn't recursive.
    lock.unlock();
    task();
    return true;
}

} // namespace

std::future<void> SendScriptRequest(std::function<void()> request, ScriptRequestKind kind)
{
    std::packaged_task<void()> task(std::move(request));
    auto done = task.get_future();

    const std::lock_guard lock(queue.mutex);
    if (!queue.closed)
    {
        queue.requests.push_back({std::move(task), kind});
        wxTheApp->CallAfter([] { RunOne(First); });
    }
    return done;
}

void PostScriptRequest(std::function<void()> request)
{
    SendScriptRequest([request = std::move(request)] { Guarded(request); }, ScriptRequestKind::Posted);
}

bool ScriptRequestsPileUp()
{
    return WaitingCount() >= pile;
}

void RunAwaitedScriptRequests()
{
    // No more than wait now: a thread that asks without end would keep the hook from going on.
    size_t left = WaitingCount();
    while (left > 0 && RunOne(NextForAWaitingThread))
        --left;
}

void CloseScriptRequests()
{
    // Declared before the lock, so the dropped tasks are destroyed after it is released. Their
    // futures then report a broken promise.
    Requests dropped;
    const std::lock_guard lock(queue.mutex);
    queue.closed = true;
    dropped.swap(queue.requests);
}
