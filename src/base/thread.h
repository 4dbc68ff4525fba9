#pragma once

#include <wx/thread.h>

#include <condition_variable>
#include <mutex>
#include <stop_token>

/// A thread that can sleep until it is woken, and be asked to end.
///
/// Each subclass calls `Stop` in its own destructor: here its `Entry` would already be gone.
class Thread : public wxThread
{
public:
    Thread();
    ~Thread() override;

    bool Start();

    /// Ends the current sleep, or the next one when the thread is awake.
    void Wakeup();

    /// True when the time ran out, false when `Wakeup` ended it.
    bool Sleep(int milliseconds);

    /// Whether the thread was asked to end.
    bool TestDestroy() override;
    /// The same for a function that waits, like `HttpSend`.
    std::stop_token StopToken() const { return m_stop.get_token(); }

    /// Asks the thread to end and waits until it has. Without effect on one that doesn't run.
    void Stop();

private:
    std::mutex m_mutex;
    std::condition_variable m_wakeup;
    bool m_is_woken = false;
    std::stop_source m_stop;
    bool m_started = false;
};
