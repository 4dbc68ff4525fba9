#pragma once

#include <wx/thread.h>

#include <atomic>
#include <vector>

class WorkItemQueue;

/// A piece of work for a `WorkerThread`.
class WorkItem
{
public:
    WorkItem() = default;
    WorkItem(const WorkItem&) = delete;
    virtual ~WorkItem() = default;

    virtual void Run() = 0;

    /// Takes the item out of its queue, back to its owner. False when the worker already has it.
    bool Cancel();

private:
    friend class WorkItemQueue;
    friend class WorkerThread;

    int m_priority = 0;
    bool m_delete_when_done = true;
    std::atomic<WorkItemQueue*> m_queue = nullptr;
};

/// Hands out the item with the highest priority first. It doesn't own them.
class WorkItemQueue
{
public:
    void Push(WorkItem* item);

    /// Null when the queue is empty.
    WorkItem* Pop();

    bool Remove(WorkItem* item);

private:
    static bool RanksBelow(const WorkItem* a, const WorkItem* b);

    wxCriticalSection m_lock;
    std::vector<WorkItem*> m_heap;
};
