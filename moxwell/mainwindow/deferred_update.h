#pragma once

#include <wx/timer.h>

#include <functional>

/// Work that many lines of the server ask for, done once for all of them: within a tenth of a second.
class DeferredUpdate : private wxTimer
{
public:
    explicit DeferredUpdate(std::function<void()> work) : m_work(std::move(work)) {}

    void Request()
    {
        if (!std::exchange(m_is_wanted, true))
            StartOnce(delay);
    }

    /// Does it now, if it is wanted.
    void Flush()
    {
        Stop();
        if (std::exchange(m_is_wanted, false))
            m_work();
    }

private:
    static constexpr int delay = 100; ///< milliseconds

    void Notify() override { Flush(); }

    const std::function<void()> m_work;
    bool m_is_wanted = false;
};
