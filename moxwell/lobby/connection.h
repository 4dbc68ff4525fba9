#pragma once

#include "common/line_queue.h"
#include "common/net_class.h"
#include "common/socket.h"

#include <functional>
#include <memory>

/// The socket to the lobby server, and the queue in which its lines wait until they are handled.
class LobbyConnection : private iNetClass
{
public:
    struct Events
    {
        std::function<void()> connected;
        /// Bytes have come, if only a part of a line.
        std::function<void()> received;
        /// Takes one line with `Dequeue`.
        std::function<void()> line_waits;
        /// The server has refused or ended the connection, and all of its lines were handed over.
        std::function<void()> lost;
    };

    explicit LobbyConnection(Events events);
    ~LobbyConnection() override;

    /// False when that is no host or no port. Whatever comes of it is told later.
    bool Open(const wxString& host, const wxString& port);
    /// Drops the lines that wait. No event follows.
    void Close();
    /// Or about to be.
    bool IsOpen() const { return m_is_open; }
    /// False when there is nobody to take it.
    bool Send(const wxString& text);
    /// Writes what the system had no room for.
    void Flush();
    wxString Dequeue() { return m_lines.Dequeue(); }
    /// Does the step when all that the server has said by now is handled. Whatever it says later doesn't put that off.
    void AfterWaitingLines(std::function<void()> step);

    /// As `Open` got them last.
    const wxString& Host() const { return m_host; }
    const wxString& Port() const { return m_port; }
    /// Changes when a connection ends: a handler that has waited for a dialog compares it.
    int Serial() const { return m_serial; }
    /// This machine's address as the server should know it; empty without a network.
    wxString GetLocalIP();
    /// Dotted; empty without a connection.
    wxString GetPeerAddress() { return m_socket.GetPeerAddress(); }

private:
    void OnConnected(Socket* socket) override;
    void OnDisconnected(Socket* socket) override;
    void OnDataReceived(Socket* socket) override;

    const Events m_events;
    bool m_is_open = false; ///< as far as this side knows
    wxString m_host;
    wxString m_port;
    int m_serial = 0;
    LineQueue m_lines{m_events.line_waits};
    Socket m_socket{*this, false};
};

/// One whose events go to the main window.
std::shared_ptr<LobbyConnection> MakeMainConnection();
