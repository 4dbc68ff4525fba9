#pragma once

class Socket;

/// Who is told what happens on a `Socket`; always in the program's main thread.
class iNetClass
{
public:
    virtual ~iNetClass() = default;

    virtual void OnConnected(Socket* socket) = 0;
    /// Lost, refused, closed by the owner, or destroyed: may come more than once.
    virtual void OnDisconnected(Socket* socket) = 0;
    /// Text waits for `Socket::Receive`.
    virtual void OnDataReceived(Socket* socket) = 0;
};
