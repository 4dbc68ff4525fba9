/*
 * Gathers lines under one mutex until a reader takes them all at once, which also makes the next
 * line notify again.
 */
#include "moxwell/scripts/console.h"

#include <mutex>
#include <utility>

namespace
{

struct Queue
{
    std::mutex mutex;
    wxString lines;
    std::function<void()> notify;
};

/// Never destroyed: a script's thread may outlive `main`.
Queue& queue = *new Queue;

} // namespace

void ConsoleWrite(const wxString& line)
{
    const std::lock_guard lock(queue.mutex);
    // Runs with the mutex held, so `notify` must not call these functions itself; a reader that it
    // wakes waits until the line is in.
    if (queue.lines.empty() && queue.notify)
        queue.notify();
    queue.lines << line << "\r\n";
}

wxString TakeConsoleLines()
{
    const std::lock_guard lock(queue.mutex);
    return std::exchange(queue.lines, {});
}

void WatchConsole(std::function<void()> notify)
{
    const std::lock_guard lock(queue.mutex);
    queue.notify = std::move(notify);
}
