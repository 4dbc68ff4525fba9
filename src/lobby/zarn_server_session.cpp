// Connection, login, registration and the periodic work.

#include "base/checks.h"
#include "base/convert.h"
#include "base/crc32.h"
#include "base/password_hash.h"
#include "base/system_util.h"
#include "base/version.h"
#include "battle/battle.h"
#include "common/socket.h"
#include "lobby/server_events.h"
#include "lobby/zarn_server.h"
#include "ui/ui.h"

#include <wx/intl.h>

namespace
{

/// In bytes per second. The server disconnects who floods it.
constexpr int send_rate_limit = 800;

constexpr int ping_interval = 10000; // milliseconds
constexpr std::chrono::seconds ping_timeout(30);

/// How long a join waits for the way through the router.
constexpr std::chrono::seconds join_timeout(10);

/// For each step of a registration, in seconds.
constexpr int register_timeout = 10;

/// The machine's mark at this server; 0 when the machine has no network adapter.
uint32_t ComputeUserId(const wxString& host)
{
    Crc32 crc;
    const wxString adapter = Socket::GetMacAddress();
    if (!adapter.empty())
        crc.UpdateData((adapter + host).utf8_string());
    return crc.GetCRC();
}

} // namespace

ZarnServer::ZarnServer() : m_se(std::make_unique<ServerEvents>(*this)) {}

ZarnServer::~ZarnServer() = default;

void ZarnServer::SetSocket(Socket* socket)
{
    Server::SetSocket(socket);
    if (socket)
        socket->SetSendRateLimit(send_rate_limit);
}

void ZarnServer::Connect(const wxString& host, int port)
{
    if (!HasSocket())
        return;
    m_connecting = true;
    m_sock->Connect(host, port);
    m_sock->SetPingInfo("PING\n", ping_interval);
    m_online = false;
    m_agreement.clear();
    m_user_id = ComputeUserId(host);
}

void ZarnServer::Disconnect()
{
    if (!m_sock || !m_connected)
        return;
    SendCmd("EXIT");
    m_lines.Clear();
    m_sock->Disconnect();
    m_connected = false;
}

bool ZarnServer::IsConnected()
{
    return m_sock && m_sock->State() == SS_Open;
}

bool ZarnServer::IsOnline() const
{
    return m_connected && m_online;
}

void ZarnServer::OnConnected(Socket*)
{
    LOG_ENTRY();
    m_last_keepalive = Clock::now();
    m_connecting = false;
    m_connected = true;
    ResetConnectionState();
}

void ZarnServer::OnDisconnected(Socket* socket)
{
    LOG_ENTRY(m_connected ? "1" : "0");
    // The socket of an attempt that is given up has been taken away before.
    const auto end = [this, is_given_up = socket != m_sock] { OnConnectionEnded(is_given_up); };
    if (m_lines.IsEmpty())
        end();
    else
        m_lines.End(end);
}

void ZarnServer::OnConnectionEnded(bool is_given_up)
{
    // An attempt that fails is worth a notice, too.
    const bool notify = m_connected || (m_connecting && !is_given_up);
    m_connecting = false;
    m_connected = false;
    ResetConnectionState();
    if (notify)
        m_se->OnDisconnected();
}

void ZarnServer::ResetConnectionState()
{
    m_online = false;
    m_compressed = false;
    m_relay_managers.clear();
    // After a disconnection, what still waits would open pages for nobody.
    m_lines.Clear();
}

void ZarnServer::Login()
{
    LOG_ENTRY();
    wxString address = m_sock ? m_sock->GetLocalAddress() : wxString();
    if (address.empty())
        address = "*";
    SendCmd("LOGIN", m_user + " " + GetPasswordHash(m_pass) + " " + GetCPUSpeedMHz() + " " + address + " Quennet " +
                         GetQuennetVersion() + "\t" + UserIdText());
}

void ZarnServer::Logout()
{
    LOG_ENTRY();
    Disconnect();
}

wxString ZarnServer::UserIdText() const
{
    return ConvertToWxString(m_user_id);
}

bool ZarnServer::IsPasswordHash(const wxString& text) const
{
    return text.length() == 24 && text.EndsWith("==");
}

wxString ZarnServer::GetPasswordHash(const wxString& password) const
{
    return IsPasswordHash(password) ? password : HashPassword(password);
}

bool ZarnServer::Register(const wxString& host, int port, const wxString& nick, const wxString& password,
                          wxString& reason)
{
    LOG_ENTRY();
    if (!HasSocket())
        return false;

    bool accepted = false;
    Ui::WaitFor(_("Creating the account..."),
                [&](const std::stop_token& stop)
                {
                    m_sock->SetStopToken(stop);
                    m_sock->SetTimeout(register_timeout);
                    m_sock->Connect(host, port);
                    accepted = IsConnected() && ExchangeRegistration(nick, password, reason);
                });
    return accepted;
}

/// Runs on a worker thread, on a blocking socket.
bool ZarnServer::ExchangeRegistration(const wxString& nick, const wxString& password, wxString& reason)
{
    wxString greeting = m_sock->Receive().BeforeLast('\n');
    if (!TakeWord(greeting).IsSameAs("ZarnServer", false))
        return false;

    SendCmd("REGISTER", nick + " " + GetPasswordHash(password));
    wxString answer = m_sock->Receive().BeforeLast('\n');
    if (answer.empty())
    {
        reason = _("Connection timed out");
        return false;
    }
    const wxString word = TakeWord(answer);
    if (word == "REGISTRATIONACCEPTED")
        return true;
    reason = word == "REGISTRATIONDENIED" ? answer : _("Unknown answer from server");
    return false;
}

void ZarnServer::Update(int milliseconds)
{
    if (!HasSocket())
        return;
    m_sock->OnTimer(milliseconds);

    if (!m_connected || !IsConnected())
        return;

    m_se->AnswerNewMap();
    const Clock::time_point now = Clock::now();
    if (IsJoinWaiting() && m_last_keepalive + join_timeout < now)
    {
        Ui::ShowNotice(
            _("Error"),
            _("Failed to punch through NAT, playing this battle might not work for you or for other players."),
            wxICON_ERROR);
        FinalizeJoinBattle();
    }
    if (m_last_keepalive + std::chrono::seconds(GetKeepaliveInterval()) < now)
    {
        m_last_keepalive = now;
        KeepRouterOpen();
    }
    CheckPingTimeouts();
}

void ZarnServer::Ping()
{
    ++m_ping_id;
    SendCmd("PING", m_ser_ver > 0 ? wxString() : IntToWxString(m_ping_id));
    m_pinglist.push_back({m_ping_id, Clock::now()});
}

void ZarnServer::CheckPingTimeouts()
{
    const Clock::time_point now = Clock::now();
    while (!m_pinglist.empty() && m_pinglist.front().time + ping_timeout < now)
    {
        m_pinglist.pop_front();
        m_se->OnPong(-1);
    }
}

void ZarnServer::MatchPong(int reply_id)
{
    if (m_pinglist.empty())
        return m_se->OnPong(-2);
    auto answered =
        std::find_if(m_pinglist.begin(), m_pinglist.end(), [&](const SentPing& ping) { return ping.id == reply_id; });
    // Newer servers answer without an id.
    if (answered == m_pinglist.end())
        answered = m_pinglist.begin();
    const auto delay = std::chrono::floor<std::chrono::seconds>(Clock::now() - answered->time);
    m_pinglist.erase(answered);
    m_se->OnPong(static_cast<int>(delay.count()));
}
