#pragma once

#include <wx/event.h>

#include <memory>
#include <thread>

/// Work that waits for the network, on a thread of its own; its result arrives in the main loop.
///
///     m_task.Start([url](std::stop_token stop) { return HttpGet(url, 10, limit, stop); },
///                  [this](const HttpResponse& response) { ... });
///
/// Whoever holds the task needs no other care: when it goes, the thread is stopped and joined, and a result that
/// hasn't arrived never does. So the work uses only what it has captured by value, and throws nothing.
class BackgroundTask
{
public:
    /// Takes the place of a task that still runs. `done` may start the next one, or destroy this object.
    template <typename Work, typename Done>
    void Start(Work work, Done done)
    {
        Stop();
        m_mailbox = std::make_unique<wxEvtHandler>();
        m_thread = std::jthread(
            [this, mailbox = m_mailbox.get(), work, done](std::stop_token stop)
            {
                // Shared, because wxWidgets copies what it is to call.
                auto result = std::make_shared<decltype(work(stop))>(work(stop));
                mailbox->CallAfter(
                    [this, result, done]
                    {
                        m_thread.join();
                        done(*result);
                    });
            });
    }

    void Stop()
    {
        m_thread = {};
        m_mailbox.reset();
    }

    /// True from `Start` until the result arrives.
    bool IsRunning() const { return m_thread.joinable(); }

private:
    std::unique_ptr<wxEvtHandler> m_mailbox;
    /// After the mailbox: it ends first.
    std::jthread m_thread;
};
