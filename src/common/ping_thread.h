#pragma once

#include "base/thread.h"

class Socket;

/// Keeps a connection alive, also while the main thread is busy.
class PingThread : public Thread
{
public:
    explicit PingThread(Socket& socket);
    ~PingThread() override;

protected:
    void* Entry() override;

private:
    Socket& m_socket;
};
