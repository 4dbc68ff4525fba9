/*
 * Sends the socket's ping, then sleeps for the interval, until the thread is to end or pings are
 * switched off.
 */
#include "common/ping_thread.h"

#include "common/socket.h"

PingThread::PingThread(Socket& socket) : m_socket(socket) {}

PingThread::~PingThread()
{
    Stop();
}

void* PingThread::Entry()
{
    const int interval = m_socket.GetPingInterval();
    while (!TestDestroy() && m_socket.GetPingEnabled())
    {
        m_socket.Ping();
        if (!Sleep(interval))
            break;
    }
    return nullptr;
}
