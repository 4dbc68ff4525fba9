#include "moxwell/scripts/script_requests.h"

#include "common/guarded.h"

#include <deque>
#include <mutex>

namespace
{

constexpr size_t pile = 1000;

struct Queue
{
    std::mutex mutex;
    std::deque<std::packaged_task<void()>> requests;
    bool closed = false;
};

/// Never destroyed: a script's thread may outlive `main`.
Queue& queue = *new Queue;

size_t WaitingCount()
{
    const std::lock_guard lock(queue.mutex);
    return queue.requests.size();
}

void RunFirst()
{
    std::unique_lock lock(queue.mutex);
    if (queue.requests.empty())
        return;
    auto request = std::move(queue.requests.front());
    queue.requests.pop_front();
    lock.unlock();
    request();
}

} // namespace

std::future<void> SendScriptRequest(std::function<void()> request)
{
    std::packaged_task<void()> task(std::move(request));
    auto done = task.get_future();

    const std::lock_guard lock(queue.mutex);
    if (!queue.closed)
    {
        queue.requests.push_back(std::move(task));
        wxTheApp->CallAfter([] { RunFirst(); });
    }
    return done;
}

void PostScriptRequest(std::function<void()> request)
{
    SendScriptRequest([request = std::move(request)] { Guarded(request); });
}

bool ScriptRequestsPileUp()
{
    return WaitingCount() >= pile;
}

void RunScriptRequests()
{
    for (size_t count = WaitingCount(); count > 0; --count)
        RunFirst();
}

void CloseScriptRequests()
{
    std::deque<std::packaged_task<void()>> dropped;
    const std::lock_guard lock(queue.mutex);
    queue.closed = true;
    dropped.swap(queue.requests);
}
