#include "base/thread.h"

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
    m_wakeups.Post();
}

bool Thread::Sleep(int milliseconds)
{
    return m_wakeups.WaitTimeout(milliseconds) == wxSEMA_TIMEOUT;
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
