#include "common/socket.h"

#include "base/network.h"
#include "common/net_class.h"
#include "common/ping_thread.h"

#include <wx/log.h>
#include <wx/socket.h>
#include <wx/strconv.h>

#include <algorithm>
#include <arpa/inet.h>
#include <array>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace
{

/// A peer that sends so much without a line feed speaks no protocol of ours.
constexpr size_t longest_line = 1 << 20;

/// One event reads no more than this, so that the windows are painted during a flood.
constexpr size_t read_at_once = 64 << 10;

constexpr int connect_timeout = 10;

wxString DecodeLine(const char* bytes, size_t length)
{
    const wxMBConv* const encodings[] = {&wxConvUTF8, wxConvCurrent, &wxConvISO8859_1};
    for (const wxMBConv* encoding : encodings)
    {
        const wxString text(bytes, *encoding, length);
        if (!text.empty())
            return text;
    }
    return "";
}

/// One line in another encoding leaves the rest readable.
wxString DecodeLines(const std::string& bytes)
{
    const wxString text = wxString::FromUTF8(bytes.data(), bytes.size());
    if (!text.empty())
        return text;

    wxString lines;
    for (size_t begin = 0, end; begin < bytes.size(); begin = end)
    {
        end = bytes.find('\n', begin) + 1;
        lines += DecodeLine(bytes.data() + begin, end - begin);
    }
    return lines;
}

/// Otherwise a connection whose other side has vanished without a word, like one over a pulled cable, would pass for
/// open as long as the system goes on trying: a quarter of an hour.
void LimitSilence(int descriptor, int seconds)
{
    const unsigned int milliseconds = seconds * 1000;
    setsockopt(descriptor, IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds, sizeof milliseconds);
}

using AddressReader = int (*)(int, sockaddr*, socklen_t*);

wxString ReadAddress(AddressReader reader, int descriptor)
{
    sockaddr_in address{};
    socklen_t length = sizeof address;
    char text[INET_ADDRSTRLEN] = "";
    if (reader(descriptor, reinterpret_cast<sockaddr*>(&address), &length) == 0)
        inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    return text;
}

} // namespace

/// Passes wxWidgets' socket events on to the receiver.
class SocketEvents : public wxEvtHandler
{
public:
    explicit SocketEvents(Socket& socket) : m_socket(socket) { Bind(wxEVT_SOCKET, &SocketEvents::OnSocketEvent, this); }

private:
    void OnSocketEvent(wxSocketEvent& event)
    {
        // One of a connection that has been replaced meanwhile.
        if (event.GetSocket() != m_socket.m_client)
            return;
        iNetClass& receiver = m_socket.m_receiver;
        switch (event.GetSocketEvent())
        {
        case wxSOCKET_INPUT:
            // The first bytes may be reported before the connection is.
            m_socket.AnnounceConnection();
            if (event.GetSocket() == m_socket.m_client)
                receiver.OnDataReceived(&m_socket);
            return;
        case wxSOCKET_LOST:
            return m_socket.AnnounceLoss();
        case wxSOCKET_CONNECTION:
            return m_socket.AnnounceConnection();
        default:
            wxLogError("Unknown socket event.");
        }
    }

    Socket& m_socket;
};

Socket::Socket(iNetClass& receiver, bool blocking) : m_receiver(receiver), m_blocking(blocking) {}

Socket::~Socket()
{
    Disconnect();
}

void Socket::Connect(const wxString& host, uint16_t port)
{
    StopPingThread();
    CloseConnection();
    {
        // Half a line for the old connection is none for the new one.
        const std::lock_guard guard(m_lock);
        m_send_buffer.clear();
    }
    m_connecting = true;

    if (m_blocking)
    {
        const int descriptor = ConnectToHost(host, port, connect_timeout, m_stop);
        const std::lock_guard guard(m_lock);
        m_descriptor = descriptor;
        return;
    }
    m_look_up =
        std::make_unique<HostLookUp>(host, [this, port](const wxString& address) { OpenConnection(address, port); });
}

void Socket::OpenConnection(const wxString& address, uint16_t port)
{
    m_look_up.reset();
    wxIPV4address target;
    if (address.empty() || !target.Hostname(address) || !target.Service(port))
    {
        wxLogMessage("The host has no address.");
        return Disconnect();
    }

    if (!m_events)
        m_events = std::make_unique<SocketEvents>(*this);
    m_client = new wxSocketClient(wxSOCKET_NOWAIT);
    m_client->SetEventHandler(*m_events);
    m_client->SetNotify(wxSOCKET_INPUT_FLAG | wxSOCKET_CONNECTION_FLAG | wxSOCKET_LOST_FLAG);
    m_client->Notify(true);
    const bool connected = m_client->Connect(target, false);
    const bool refused = !connected && m_client->LastError() != wxSOCKET_WOULDBLOCK;
    {
        // One of its own: wxWidgets closes its descriptor as soon as the connection is lost, and the next file or
        // socket that the program opens gets the same number.
        const std::lock_guard guard(m_lock);
        const int wx_descriptor = static_cast<int>(m_client->GetSocket());
        m_descriptor = fcntl(wx_descriptor, F_DUPFD_CLOEXEC, 0);
        // Programs that are started meanwhile would keep the connection open.
        fcntl(wx_descriptor, F_SETFD, FD_CLOEXEC);
        LimitSilence(m_descriptor, m_timeout);
    }

    // No event follows what is decided at once.
    if (connected)
        AnnounceConnection();
    else if (refused)
        AnnounceLoss();
}

void Socket::AnnounceConnection()
{
    if (!std::exchange(m_is_announced, true))
        m_receiver.OnConnected(this);
}

void Socket::AnnounceLoss()
{
    m_connecting = false;
    m_receiver.OnDisconnected(this);
}

void Socket::Disconnect()
{
    m_receiver.OnDisconnected(this);
    StopPingThread();
    CloseConnection();
}

void Socket::CloseConnection()
{
    m_look_up.reset();
    m_connecting = false;
    m_is_announced = false;
    m_received.clear();

    if (m_client)
        std::exchange(m_client, nullptr)->Destroy();
    const std::lock_guard guard(m_lock);
    if (m_descriptor >= 0)
        close(std::exchange(m_descriptor, -1));
}

SockState Socket::State()
{
    const bool connected = m_client ? m_client->IsConnected() : m_descriptor >= 0;
    if (connected)
    {
        m_connecting = false;
        return SS_Open;
    }
    return m_connecting ? SS_Connecting : SS_Closed;
}

bool Socket::Send(const wxString& text)
{
    const std::lock_guard guard(m_lock);
    if (m_descriptor < 0 && !m_connecting)
    {
        wxLogError("Socket NULL");
        return false;
    }
    m_send_buffer += text.utf8_string();
    return WriteWithinBudget();
}

/// The caller holds the lock.
bool Socket::WriteWithinBudget()
{
    size_t length = m_send_buffer.size();
    if (m_send_rate_limit > 0)
        length = std::min<size_t>(length, std::max(0, m_send_rate_limit - m_sent));
    if (m_descriptor < 0 || length == 0)
        return false;

    // Not through wxWidgets: its socket belongs to the main thread.
    const ssize_t written = send(m_descriptor, m_send_buffer.data(), length, MSG_NOSIGNAL | MSG_DONTWAIT);
    if (written <= 0)
        return false;
    m_send_buffer.erase(0, written);
    m_sent += static_cast<int>(written);
    return true;
}

void Socket::OnTimer(int milliseconds)
{
    const std::lock_guard guard(m_lock);
    const int regained = m_send_rate_limit > 0 ? static_cast<int>(milliseconds / 1000.0 * m_send_rate_limit) : m_sent;
    m_sent = std::max(0, m_sent - regained);
    if (!m_send_buffer.empty())
        WriteWithinBudget();
}

wxString Socket::Receive()
{
    if (!m_client && m_descriptor < 0)
    {
        wxLogError("Socket NULL");
        return "";
    }

    const auto deadline = Clock::now() + std::chrono::seconds(m_timeout);
    size_t complete = 0;
    do
    {
        const std::string bytes = ReadAvailable(deadline);
        if (bytes.empty())
            break;
        if (const size_t last = bytes.rfind('\n'); last != std::string::npos)
            complete = m_received.size() + last + 1;
        m_received += bytes;
    } while (m_blocking && complete == 0 && m_received.size() <= longest_line);

    const std::string lines = m_received.substr(0, complete);
    m_received.erase(0, complete);
    if (m_received.size() > longest_line)
    {
        wxLogWarning("The server sends no lines: disconnected.");
        Disconnect();
        return "";
    }
    return DecodeLines(lines);
}

/// Empty when nothing came; the blocking kind waits for something.
std::string Socket::ReadAvailable(Clock::time_point deadline)
{
    std::array<char, read_at_once> buffer;
    if (m_client)
        return {buffer.data(), m_client->Read(buffer.data(), buffer.size()).LastReadCount()};

    if (!WaitForDescriptor(m_descriptor, POLLIN, deadline, m_stop))
        return "";
    const ssize_t length = recv(m_descriptor, buffer.data(), buffer.size(), 0);
    return {buffer.data(), static_cast<size_t>(std::max<ssize_t>(0, length))};
}

void Socket::SetTimeout(int seconds)
{
    m_timeout = seconds;
    if (m_client)
        LimitSilence(m_descriptor, seconds);
}

void Socket::SendWithoutDelay()
{
    const std::lock_guard guard(m_lock);
    const int on = 1;
    setsockopt(m_descriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
}

void Socket::SetSendRateLimit(int bytes_per_second)
{
    const std::lock_guard guard(m_lock);
    m_send_rate_limit = bytes_per_second;
}

void Socket::SetPingInfo(const wxString& message, int interval_milliseconds)
{
    if (message.empty())
        return StopPingThread();
    {
        const std::lock_guard guard(m_lock);
        m_ping_message = message;
        m_ping_interval = interval_milliseconds;
    }
    if (m_ping_thread)
        return;
    m_ping_thread = std::make_unique<PingThread>(*this);
    m_ping_thread->Start();
}

/// The thread may be waiting for the lock, so the caller must not hold it.
void Socket::StopPingThread()
{
    {
        const std::lock_guard guard(m_lock);
        m_ping_message.clear();
        m_ping_interval = 0;
    }
    m_ping_thread.reset();
}

int Socket::GetPingInterval() const
{
    const std::lock_guard guard(m_lock);
    return m_ping_interval;
}

bool Socket::GetPingEnabled() const
{
    const std::lock_guard guard(m_lock);
    return !m_ping_message.empty();
}

void Socket::Ping()
{
    wxString message;
    {
        const std::lock_guard guard(m_lock);
        message = m_ping_message;
    }
    if (!message.empty())
        Send(message);
}

wxString Socket::GetLocalAddress()
{
    return State() == SS_Open ? ReadAddress(getsockname, m_descriptor) : wxString();
}

wxString Socket::GetPeerAddress()
{
    return State() == SS_Open ? ReadAddress(getpeername, m_descriptor) : wxString();
}

wxString Socket::GetMacAddress()
{
    constexpr size_t longest_address = 6;
    const std::vector<uint8_t> bytes = GetAdapterAddress();
    wxString text;
    for (size_t i = 0; i < std::min(bytes.size(), longest_address); ++i)
        text << static_cast<int>(bytes[i]) << (i + 1 < longest_address ? ":" : "");
    return text;
}
