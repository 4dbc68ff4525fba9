/*
 * Keeps pointers to work items in a heap under one lock. Pushing an item notes the queue in it,
 * popping or removing clears that note, and cancelling follows it back to the queue.
 */
#include "base/work_item.h"

#include <wx/log.h>

#include <algorithm>

bool WorkItem::Cancel()
{
    wxLogMessage("cancelling WorkItem %p", this);
    // Read once: the worker may pop the item meanwhile, and then Remove finds nothing and returns
    // false.
    WorkItemQueue* queue = m_queue;
    return queue && queue->Remove(this);
}

bool WorkItemQueue::RanksBelow(const WorkItem* a, const WorkItem* b)
{
    return a->m_priority < b->m_priority;
}

void WorkItemQueue::Push(WorkItem* item)
{
    if (!item)
        return;
    wxCriticalSectionLocker lock(m_lock);
    m_heap.push_back(item);
    std::push_heap(m_heap.begin(), m_heap.end(), RanksBelow);
    item->m_queue = this;
}

WorkItem* WorkItemQueue::Pop()
{
    wxCriticalSectionLocker lock(m_lock);
    if (m_heap.empty())
        return nullptr;
    std::pop_heap(m_heap.begin(), m_heap.end(), RanksBelow);
    WorkItem* item = m_heap.back();
    m_heap.pop_back();
    item->m_queue = nullptr;
    return item;
}

bool WorkItemQueue::Remove(WorkItem* item)
{
    wxCriticalSectionLocker lock(m_lock);
    if (std::erase(m_heap, item) == 0)
        return false;
    // Erasing from the middle breaks the heap order that Pop relies on.
    std::make_heap(m_heap.begin(), m_heap.end(), RanksBelow);
    item->m_queue = nullptr;
    return true;
}
