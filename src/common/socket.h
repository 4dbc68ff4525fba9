#pragma once

#include <wx/string.h>

#include <atomic>
#include <chrono>
#include <cstdint>
#include <memory>
#include <mutex>
#include <stop_token>
#include <string>

class HostLookUp;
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
/// for each step, with a limit; it belongs on a worker thread. Only `Ping` may be called from another thread.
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
    /// How long the blocking kind waits for a line, and how long the other side of an event-driven one may leave
    /// unanswered what was sent: after that the connection is lost.
    void SetTimeout(int seconds);
    /// A request to stop ends whatever the blocking kind waits for.
    void SetStopToken(std::stop_token stop) { m_stop = std::move(stop); }
    /// The open connection no longer waits for more text to fill a packet.
    void SendWithoutDelay();

    /// Sends the message now and then once in each interval, from a thread of its own; an empty one ends that.
    void SetPingInfo(const wxString& message, int interval_milliseconds);
    int GetPingInterval() const;
    bool GetPingEnabled() const;
    void Ping();

    /// Dotted; empty without a connection.
    wxString GetLocalAddress();
    /// The same of the other side.
    wxString GetPeerAddress();
    /// The hardware address of the machine's first network adapter, its bytes in decimal with ":" between them.
    static wxString GetMacAddress();

private:
    friend class SocketEvents;
    using Clock = std::chrono::steady_clock;

    void OpenConnection(const wxString& address, uint16_t port);
    void AnnounceConnection();
    void AnnounceLoss();
    void CloseConnection();
    bool WriteWithinBudget();
    std::string ReadAvailable(Clock::time_point deadline);
    void StopPingThread();

    iNetClass& m_receiver;
    const bool m_blocking;

    // While the host's name is looked up there is no connection yet.
    std::unique_ptr<HostLookUp> m_look_up;
    std::unique_ptr<SocketEvents> m_events;
    wxSocketClient* m_client = nullptr; ///< of the event-driven kind; wxWidgets deletes it
    std::atomic<bool> m_connecting = false;
    bool m_is_announced = false; ///< the receiver knows of the connection
    int m_timeout = 40;          ///< seconds
    std::stop_token m_stop;

    std::string m_received; ///< not yet a whole line

    std::unique_ptr<PingThread> m_ping_thread;

    /// Guards what follows: the ping thread writes, too.
    mutable std::mutex m_lock;
    int m_descriptor = -1;
    std::string m_send_buffer;
    int m_send_rate_limit = -1;
    int m_sent = 0; ///< bytes of the budget that are used up
    wxString m_ping_message;
    int m_ping_interval = 0;
};
