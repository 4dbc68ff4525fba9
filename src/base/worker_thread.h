#pragma once

#include "base/thread.h"
#include "base/work_item.h"

/// Runs work items, those of the highest priority first.
class WorkerThread : public Thread
{
public:
    ~WorkerThread() override;

    void DoWork(WorkItem* item, int priority = 0, bool delete_when_done = true);

protected:
    ExitCode Entry() override;

private:
    void RunQueuedItems();

    WorkItemQueue m_queue;
};
