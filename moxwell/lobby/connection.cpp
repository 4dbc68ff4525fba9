#include "moxwell/lobby/connection.h"

#include "common/guarded.h"
#include "moxwell/lobby/line.h"
#include "moxwell/misc/held_lines.h"
#include "moxwell/misc/system.h"

#include <chrono>
#include <utility>

namespace
{
constexpr std::chrono::milliseconds longest_turn(20);
constexpr int milliseconds_between_turns = 1;
constexpr int milliseconds_between_looks_while_held = 20;
} // namespace

LobbyConnection::LobbyConnection(Events events) : m_events(std::move(events))
{
    m_turn_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { TakeTurn(); });
}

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
    if (host.empty() || port_number == 0 || !std::in_range<uint16_t>(port_number))
        return false;
    m_phase = Phase::Open;
    m_socket.Connect(host, static_cast<uint16_t>(port_number));
    return true;
}

void LobbyConnection::Close()
{
    Flush();
    m_phase = Phase::Closed;
    m_socket.Disconnect();
    m_lines.clear();
    m_turn_timer.Stop();
    ++m_serial;
}

bool LobbyConnection::Send(const wxString& text)
{
    if (m_phase != Phase::Open)
        return false;
    m_socket.Send(text); // what can't be written now waits for `Flush`
    return true;
}

void LobbyConnection::Flush()
{
    m_socket.OnTimer(0);
}

wxString LobbyConnection::Dequeue()
{
    if (m_lines.empty())
        return {};
    wxString line = std::move(m_lines.front());
    m_lines.pop_front();
    return line;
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
    if (m_phase != Phase::Open)
        return;
    m_phase = Phase::Lost;
    AskForTurn();
}

void LobbyConnection::OnDataReceived(Socket*)
{
    m_events.received();
    const wxString text = m_socket.Receive();
    for (size_t begin = 0, end; (end = text.find('\n', begin)) != wxString::npos; begin = end + 1)
        m_lines.emplace_back(text, begin, end - begin);
    if (!m_turn_timer.IsRunning())
        AskForTurn();
}

void LobbyConnection::AskForTurn()
{
    if (!m_lines.empty() || m_phase == Phase::Lost)
        m_turn_timer.StartOnce(HeldLines::AreHeld() ? milliseconds_between_looks_while_held
                                                    : milliseconds_between_turns);
}

void LobbyConnection::TakeTurn()
{
    // First: a handler may not return before its dialog is closed.
    AskForTurn();

    const auto end_of_turn = std::chrono::steady_clock::now() + longest_turn;
    while (!m_lines.empty() && !HeldLines::AreHeld() && std::chrono::steady_clock::now() < end_of_turn)
        Guarded(m_events.line_waits);

    if (m_lines.empty() && m_phase == Phase::Lost && !HeldLines::AreHeld())
    {
        Close();
        return m_events.lost();
    }
    // Anew: a timer that is always due would keep the windows from being painted.
    m_turn_timer.Stop();
    AskForTurn();
}
