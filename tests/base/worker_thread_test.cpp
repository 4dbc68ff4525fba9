/*
 * Runs a real worker thread on items that log their run and their deletion in a shared Record,
 * which the test's thread waits on and compares. Occupy() holds the worker inside a first item, so
 * that what is queued afterwards stays queued until the mutex is released.
 */
#include "base/worker_thread.h"

#include <gtest/gtest.h>
#include <wx/init.h>

#include <chrono>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace
{
/// What the items did, as the test's thread sees it.
class Record
{
public:
    void Add(const std::string& event)
    {
        std::lock_guard lock(m_mutex);
        m_events.push_back(event);
        m_changed.notify_all();
    }

    /// Waits for so many events and returns all.
    std::vector<std::string> WaitFor(std::size_t count)
    {
        std::unique_lock lock(m_mutex);
        // Gives up after ten seconds and returns what there is, so a missing event fails the
        // comparison instead of hanging the test.
        m_changed.wait_for(lock, std::chrono::seconds(10), [&] { return m_events.size() >= count; });
        return m_events;
    }

private:
    std::mutex m_mutex;
    std::condition_variable m_changed;
    std::vector<std::string> m_events;
};

class Item : public WorkItem
{
public:
    Item(
        Record& record, const std::string& name, std::function<void()> work = [] {})
        : m_record(record), m_name(name), m_work(std::move(work))
    {
    }
    ~Item() override { m_record.Add(m_name + " deleted"); }

    void Run() override
    {
        m_record.Add(m_name);
        m_work();
    }

private:
    Record& m_record;
    std::string m_name;
    std::function<void()> m_work;
};

struct WorkerThreadTest : testing::Test
{
    WorkerThreadTest() { worker.Start(); }

    /// Keeps the worker busy until `free` is unlocked.
    void Occupy()
    {
        free.lock();
        worker.DoWork(new Item(record, "busy", [this] { std::lock_guard wait(free); }), 1000);
        // Run() logs the name before it does the work, so after this wait the worker has taken the
        // item from the queue.
        record.WaitFor(1);
    }

    wxInitializer toolkit;
    std::mutex free;
    // Declared before the worker and so destroyed after it, because items write here even from
    // their destructors.
    Record record;
    WorkerThread worker;
};
} // namespace

TEST_F(WorkerThreadTest, RunsTheHighestPriorityFirstAndOutlivesExceptions)
{
    Occupy();
    worker.DoWork(new Item(record, "low"), 100);
    // Throws an int, so a handler for std::exception alone would not catch it.
    worker.DoWork(new Item(record, "high", [] { throw 5; }), 200);
    worker.DoWork(nullptr);
    free.unlock();
    EXPECT_EQ(record.WaitFor(6),
              (std::vector<std::string>{"busy", "busy deleted", "high", "high deleted", "low", "low deleted"}));
}

TEST_F(WorkerThreadTest, ACancelledItemBelongsToItsOwnerAgain)
{
    Occupy();
    // Lives on the stack: the worker must never get to delete it, hence the Cancel() before the
    // mutex is released.
    Item item(record, "cancelled");
    EXPECT_FALSE(item.Cancel());
    worker.DoWork(&item, 1);
    EXPECT_TRUE(item.Cancel());
    EXPECT_FALSE(item.Cancel());
    free.unlock();
    worker.Stop();
    EXPECT_EQ(record.WaitFor(2), (std::vector<std::string>{"busy", "busy deleted"}));
}

TEST_F(WorkerThreadTest, StoppingDropsWhatIsQueued)
{
    const auto until_asked_to_end = [this]
    {
        // Keeps the worker in this item until Stop() asks it to end, so the second item is still
        // waiting at that moment.
        while (!worker.TestDestroy())
            std::this_thread::yield();
    };
    worker.DoWork(new Item(record, "busy", until_asked_to_end), 1000);
    record.WaitFor(1);
    worker.DoWork(new Item(record, "queued"));
    worker.Stop();
    EXPECT_EQ(record.WaitFor(3), (std::vector<std::string>{"busy", "busy deleted", "queued deleted"}));
}
