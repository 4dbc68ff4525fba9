/*
 * Runs queued work on a thread of its own. Callers push an item and wake the thread, which empties
 * the queue by priority and sleeps again. Exceptions from items are caught and logged, so they
 * don't end the thread.
 */
#include "base/worker_thread.h"

#include <wx/log.h>

namespace
{
constexpr int sleep_milliseconds = 3600000;

void Discard(WorkItem* item)
{
    try
    {
        delete item;
    }
    catch (...)
    {
        wxLogMessage("WorkerThread caught exception thrown by WorkItem::~WorkItem");
    }
}
} // namespace

WorkerThread::~WorkerThread()
{
    // The queue is destroyed after this body, so the thread that uses it has to be over by then.
    Stop();
}

void WorkerThread::DoWork(WorkItem* item, int priority, bool delete_when_done)
{
    wxLogMessage("scheduling WorkItem %p, prio = %d", item, priority);
    if (!item)
        return;
    // Both are set before the push, since the worker may take the item at once.
    item->m_priority = priority;
    item->m_delete_when_done = delete_when_done;
    m_queue.Push(item);
    Wakeup();
}

wxThread::ExitCode WorkerThread::Entry()
{
    wxLogMessage("WorkerThread started");
    while (!TestDestroy())
    {
        // A wakeup during the work is remembered and ends this sleep immediately, so an item
        // pushed just after the queue was found empty doesn't wait.
        Sleep(sleep_milliseconds);
        RunQueuedItems();
    }
    // What is left after the request to end is not run, only deleted where the thread was given
    // that task.
    while (WorkItem* item = m_queue.Pop())
    {
        if (item->m_delete_when_done)
            Discard(item);
    }
    wxLogMessage("WorkerThread stopped");
    return nullptr;
}

void WorkerThread::RunQueuedItems()
{
    while (!TestDestroy())
    {
        WorkItem* item = m_queue.Pop();
        if (!item)
            return;
        // Read before: an item that stays with its owner may be gone once it has run.
        const bool delete_when_done = item->m_delete_when_done;
        wxLogMessage("running WorkItem %p, prio = %d", item, item->m_priority);
        try
        {
            item->Run();
        }
        catch (...)
        {
            wxLogMessage("WorkerThread caught exception thrown by WorkItem::Run");
        }
        if (delete_when_done)
            Discard(item);
        wxThread::Yield();
    }
}
