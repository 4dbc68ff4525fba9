#pragma once

#include <wx/string.h>
#include <wx/thread.h>

#include <cstdint>
#include <memory>
#include <string>

class iNetClass;
class PingThread;
class SocketEvents;
class wxSocketClient;

enum SockState
{
    SS_Closed = 0,
    SS_Connecting = 1,
    SS_Open = 2,
};

/// A TCP connection that carries lines of text.
///
/// The event-driven kind never waits: it tells its receiver what happened. The blocking kind has no events and waits
/// for each step, with a limit; it belongs on a worker thread.
class Socket
{
public:
    Socket(iNetClass& receiver, bool blocking);
    ~Socket();
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    void Connect(const wxString& host, uint16_t port);
    void Disconnect();
    SockState State();

    /// Queues the text and writes what the budget allows; the rest follows with the ticks.
    /// False when nothing could be written now.
    bool Send(const wxString& text);
    /// The lines that have arrived, each with its line feed. The beginning of a line waits for its rest.
    wxString Receive();

    /// Gives back the budget of the elapsed time and writes what waits.
    void OnTimer(int milliseconds);
    /// In bytes per second; 0 or less means no limit.
    void SetSendRateLimit(int bytes_per_second);
    void SetTimeout(int seconds);

    /// Sends the message now and then once in each interval, from a thread of its own; an empty one ends that.
    void SetPingInfo(const wxString& message, int interval_milliseconds);
    int GetPingInterval() const;
    bool GetPingEnabled() const;
    void Ping();

    /// Dotted; empty without a connection.
    wxString GetLocalAddress() const;
    /// The hardware address of the machine's first network adapter, its bytes in decimal with ":" between them.
    static wxString GetMacAddress();
};
