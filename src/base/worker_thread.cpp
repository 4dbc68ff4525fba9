#include "base/worker_thread.h"

#include <wx/log.h>

namespace
{
constexpr int sleepMilliseconds = 3600000;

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
    Stop();
}

void WorkerThread::DoWork(WorkItem* item, int priority, bool deleteWhenDone)
{
    wxLogMessage("scheduling WorkItem %p, prio = %d", item, priority);
    if (!item)
        return;
    item->m_priority = priority;
    item->m_deleteWhenDone = deleteWhenDone;
    m_queue.Push(item);
    Wakeup();
}

wxThread::ExitCode WorkerThread::Entry()
{
    wxLogMessage("WorkerThread started");
    while (!TestDestroy())
    {
        Sleep(sleepMilliseconds);
        RunQueuedItems();
    }
    while (WorkItem* item = m_queue.Pop())
    {
        if (item->m_deleteWhenDone)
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
        const bool deleteWhenDone = item->m_deleteWhenDone;
        wxLogMessage("running WorkItem %p, prio = %d", item, item->m_priority);
        try
        {
            item->Run();
        }
        catch (...)
        {
            wxLogMessage("WorkerThread caught exception thrown by WorkItem::Run");
        }
        if (deleteWhenDone)
            Discard(item);
        wxThread::Yield();
    }
}
