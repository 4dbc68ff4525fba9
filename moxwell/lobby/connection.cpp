/*
 * Joins a socket and a line queue: received bytes go into the queue, and the events given at
 * construction tell the owner of it. `Open` begins with `Close`, so one object serves one
 * connection after another. When the connection is lost, the queue is ended first and the loss is
 * reported last.
 */
#include "moxwell/lobby/connection.h"

#include "moxwell/lobby/line.h"
#include "moxwell/misc/system.h"

#include <utility>

LobbyConnection::LobbyConnection(Events events) : m_events(std::move(events)) {}

LobbyConnection::~LobbyConnection()
{
    Close();
}

bool LobbyConnection::Open(const wxString& host, const wxString& port)
{
    Close();
    m_host = host;
    m_port = port;
    const int port_number = WholeInteger(port).value_or(0);
    // Zero stands for "0" and for text that is no number; 70000 is a number but fits no port. The
    // old connection is closed by then.
    if (host.empty() || port_number == 0 || !std::in_range<uint16_t>(port_number))
        return false;
    m_is_open = true;
    m_socket.Connect(host, static_cast<uint16_t>(port_number));
    return true;
}

void LobbyConnection::Close()
{
    Flush();
    // Cleared before the socket disconnects: an `OnDisconnected` that came of it would return at
    // once and report no loss.
    m_is_open = false;
    m_socket.Disconnect();
    m_lines.Clear();
    ++m_serial;
}

bool LobbyConnection::Send(const wxString& text)
{
    if (!m_is_open)
        return false;
    m_socket.Send(text); // what can't be written now waits for `Flush`
    return true;
}

void LobbyConnection::Flush()
{
    m_socket.OnTimer(0);
}

void LobbyConnection::AfterWaitingLines(std::function<void()> step)
{
    m_lines.AfterWaitingLines([this] { return m_is_open ? m_socket.Receive() : wxString(); }, std::move(step));
}

wxString LobbyConnection::GetLocalIP()
{
    return ::GetLocalIP(&m_socket);
}

void LobbyConnection::OnConnected(Socket*)
{
    m_socket.SendWithoutDelay();
    m_events.connected();
}

void LobbyConnection::OnDisconnected(Socket*)
{
    if (!std::exchange(m_is_open, false))
        return;
    m_lines.End(
        [this]
        {
            Close();
            m_events.lost();
        });
}

void LobbyConnection::OnDataReceived(Socket*)
{
    m_events.received();
    m_lines.Add(m_socket.Receive());
}
