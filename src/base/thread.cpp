#include "base/thread.h"

#include <chrono>
#include <utility>

Thread::Thread() : wxThread(wxTHREAD_JOINABLE) {}

Thread::~Thread()
{
    Stop();
}

bool Thread::Start()
{
    m_started = Run() == wxTHREAD_NO_ERROR;
    return m_started;
}

void Thread::Wakeup()
{
    const std::lock_guard lock(m_mutex);
    m_is_woken = true;
    m_wakeup.notify_one();
}

bool Thread::Sleep(int milliseconds)
{
    // wxWidgets' semaphores and conditions wait for a time of the wall clock, which may be set back.
    std::unique_lock lock(m_mutex);
    m_wakeup.wait_for(lock, std::chrono::milliseconds(milliseconds), [this] { return m_is_woken; });
    return !std::exchange(m_is_woken, false);
}

bool Thread::TestDestroy()
{
    return m_stop.stop_requested() || wxThread::TestDestroy();
}

void Thread::Stop()
{
    if (!m_started)
        return;
    m_stop.request_stop();
    Wakeup();
    Wait();
    m_started = false;
}
