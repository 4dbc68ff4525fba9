// The way through the players' routers.

#include "base/http.h"
#include "base/network.h"
#include "battle/battle.h"
#include "common/socket.h"
#include "lobby/server_events.h"
#include "lobby/zarn_server.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/intl.h>
#include <wx/log.h>
#include <wx/socket.h>

#include <poll.h>

namespace
{

constexpr int port_test_timeout = 10; // seconds
constexpr int longest_port_test_page = 1 << 16;

/// The first player's engine uses this port, the next one the port after it.
constexpr int first_fixed_port = 8300;

/// Waits for a connection that the port-test page makes. Runs on a worker thread.
int TestPort(unsigned port, const wxString& page, const std::stop_token& stop)
{
    wxIPV4address any;
    any.AnyAddress();
    any.Service(static_cast<unsigned short>(port));
    // Before the page is asked, so that its connection finds an open door. Blocking, for the socket of a worker
    // thread must stay out of the main loop.
    wxSocketServer door(any, wxSOCKET_BLOCK);

    // What the page answers says nothing: only its visit counts.
    const HttpRequest visit{.url = page, .timeout_seconds = port_test_timeout, .maximum_size = longest_port_test_page};
    if (!HttpSend(visit, stop).was_connected)
        return 5;
    if (!door.IsOk())
    {
        wxLogMessage("socket's IsOk() is false, no UDP packets can be checked");
        return 3;
    }
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(port_test_timeout);
    if (!WaitForDescriptor(static_cast<int>(door.GetSocket()), POLLIN, deadline, stop))
        return 2;
    if (door.Error())
    {
        wxLogMessage("Error=%d", static_cast<int>(door.LastError()));
        return 4;
    }
    return 1;
}

} // namespace

int ZarnServer::TestOpenPort(unsigned port)
{
    const HostAndPort service = settings().GetEndpoint(Endpoints::PortTest);
    const wxString page = wxString::Format("http://%s:%d/porttest.php?port=%u", service.host, service.port, port);
    int result = 5;
    Ui::WaitFor(_("Testing whether other players can reach you..."),
                [&](const std::stop_token& stop) { result = TestPort(port, page, stop); });
    return result;
}

int ZarnServer::UdpPing(int source_port, const wxString& address, int port, const wxString& message)
{
    wxLogMessage("UdpPing src_port=%d , target='%s' , target_port=%d , message='%s'", source_port, address, port,
                 message);
    // A name would have to be looked up, and the windows would wait for that.
    if (!IsIPv4Address(address))
        return 0;
    const auto [used_port, error] = SendDatagram(address, port, source_port, message.utf8_string());
    if (used_port == 0)
        wxLogMessage("socket's IsOk() is false, no UDP ping done.");
    if (error)
        wxLogWarning("wxDatagramSocket Error=%d", error.value());
    return used_port;
}

void ZarnServer::UdpPingTheServer(const wxString& message)
{
    const wxString address = m_sock ? m_sock->GetPeerAddress() : wxString();
    const int port = UdpPing(m_udp_source_port, address, m_nat_helper_port, message);
    if (port == 0)
        return;
    m_udp_source_port = port;
    if (GetJoinedBattle())
        m_se->OnMyInternalUdpSourcePort(port);
}

void ZarnServer::UdpPingAllClients()
{
    const Battle* battle = GetJoinedBattle();
    if (!battle || !battle->IsFounderMe())
        return;
    wxLogMessage("UdpPingAllClients()");
    int fixed_port = first_fixed_port;
    for (const User& user : *battle)
    {
        if (&user == &battle->GetMe())
            continue;
        const UserBattleStatus& status = user.GetBattleStatus();
        const int port = battle->GetNatType() == NAT_Fixed_source_ports ? fixed_port++ : status.udp_port;
        wxLogMessage(" pinging nick=%s , ip=%s , port=%d", user.GetNick(), status.ip, port);
        if (port != 0 && !status.ip.empty())
            UdpPing(m_udp_source_port, status.ip, port, "hai!");
    }
}

void ZarnServer::KeepRouterOpen()
{
    const Battle* battle = GetJoinedBattle();
    if (!battle || battle->GetNatType() == NAT_None || battle->GetInGame())
        return;
    UdpPingTheServer(m_user);
    UdpPingAllClients();
}

/// The current battle's id stays when the battle closes or is left: null, without a word, in these cases.
Battle* ZarnServer::GetJoinedBattle() const
{
    if (m_battle_id == -1 || !BattleExists(m_battle_id) || !GetBattle(m_battle_id).UserExists(m_user))
        return nullptr;
    return &GetBattle(m_battle_id);
}
