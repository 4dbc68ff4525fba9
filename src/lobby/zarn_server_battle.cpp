// Opening, joining, leaving and starting battles.

#include "base/checks.h"
#include "base/convert.h"
#include "base/safe_text.h"
#include "battle/battle.h"
#include "lobby/server_events.h"
#include "lobby/status_words.h"
#include "lobby/zarn_server.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/tokenzr.h>

#include <random>

namespace
{

/// The last three texts end at tabs, so they can't hold any.
wxString OpenBattleParameters(const BattleOptions& options, const wxString& password)
{
    constexpr int normal_battle = 0;
    wxString text;
    text << normal_battle << " " << options.nat_type << " " << (password.empty() ? "*" : password) << " "
         << options.host_port << " " << options.max_players << " " << options.mod_hash << " " << options.rank_needed
         << " " << options.map_hash << " " << OneLine(options.map_name) << "\t" << OneLine(options.description) << "\t"
         << OneLine(options.mod_name);
    return text;
}

} // namespace

User& ZarnServer::GetMe()
{
    return GetUser(m_user);
}

Battle* ZarnServer::GetCurrentBattle()
{
    try
    {
        ASSERT_EXCEPTION(m_battle_id != -1, "invalid m_battle_id value");
        ASSERT_LOGIC(BattleExists(m_battle_id), "battle doesn't exists");
        return &GetBattle(m_battle_id);
    }
    catch (const std::exception&)
    {
        return nullptr;
    }
}

/// The current battle, when it is the given one; null, with a line in the log, when it is not.
Battle* ZarnServer::CheckCurrentBattle(int battle_id)
{
    try
    {
        ASSERT_LOGIC(m_battle_id != -1, "Invalid m_battle_id");
        ASSERT_LOGIC(BattleExists(m_battle_id), "battle doesn't exists");
        ASSERT_LOGIC(battle_id == m_battle_id, "Not current battle");
        return &GetBattle(m_battle_id);
    }
    catch (const std::logic_error&)
    {
        return nullptr;
    }
}

/// A command to whoever hosts the battle on the lobby's side: the server, or the bot that does it for this client.
void ZarnServer::SendHostCmd(const Battle& battle, const wxString& command, const wxString& parameters)
{
    if (battle.IsProxy())
        RelayCmd(command, parameters);
    else
        SendCmd(command, parameters);
}

void ZarnServer::HostBattle(const BattleOptions& options, const wxString& password)
{
    LOG_ENTRY();
    wxLogMessage("hosting with nat type %d", static_cast<int>(options.nat_type));
    // One that still waits for the router would lead out of the own battle.
    m_join_pending = false;
    const wxString parameters = OpenBattleParameters(options, password);
    if (options.proxy)
        AskForRelayBot(parameters);
    else
    {
        SendCmd("OPENBATTLE", parameters);
        m_pending_open.clear();
    }
    if (options.nat_type != NAT_None)
        UdpPingTheServer(m_user);
}

/// Any free manager will do; its answer and the bot's arrival come as events.
void ZarnServer::AskForRelayBot(const wxString& open_parameters)
{
    m_relay_manager.clear();
    m_pending_open.clear();
    const size_t count = m_relay_managers.size();
    const size_t start = std::random_device()();
    for (size_t i = 0; i < count; ++i)
    {
        const wxString manager = m_relay_managers[(start % count + i) % count];
        if (!UserExists(manager) || GetUser(manager).GetStatus().in_game)
            continue;
        m_relay_manager = manager;
        m_pending_open = open_parameters;
        SayPrivate(manager, "!spawn");
        return;
    }
    wxLogWarning("No relay host is free.");
    Ui::ShowNotice(_("Error"),
                   _("No Autohost is free. Please try again later, or host the battle on your own computer."),
                   wxICON_EXCLAMATION);
}

void ZarnServer::JoinBattle(int battle_id, const wxString& password)
{
    LOG_ENTRY();
    m_join_battle_id = battle_id;
    m_join_battle_password = password;
    if (!BattleExists(battle_id))
    {
        wxLogMessage("battle doesnt exist");
        return;
    }

    m_join_pending = true;
    if (GetBattle(battle_id).GetNatType() == NAT_None)
        return FinalizeJoinBattle();

    // The server's answer to one of these sends the join.
    constexpr int pings = 5;
    m_udp_source_port = settings().GetClientPort();
    for (int i = 0; i < pings; ++i)
        UdpPingTheServer(m_user);
    m_last_keepalive = Clock::now();
}

bool ZarnServer::IsJoinWaiting() const
{
    return m_join_pending && BattleExists(m_join_battle_id);
}

void ZarnServer::FinalizeJoinBattle()
{
    if (!IsJoinWaiting())
        return;
    m_join_pending = false;
    SendCmd("JOINBATTLE", IntToWxString(m_join_battle_id) + " " + m_join_battle_password);
}

void ZarnServer::LeaveBattle(int)
{
    LOG_ENTRY();
    m_relay_bot.clear();
    SendCmd("LEAVEBATTLE");
}

void ZarnServer::StartHostedBattle()
{
    LOG_ENTRY();
    const Battle* battle = CheckCurrentBattle(m_battle_id);
    if (!battle)
        return;
    if (battle->GetNatType() != NAT_None)
    {
        constexpr int pings = 5;
        UdpPingTheServer(m_user);
        for (int i = 0; i < pings; ++i)
            UdpPingAllClients();
    }
    m_se->OnStartHostedBattle(m_battle_id);
}

void ZarnServer::SendMyBattleStatus(const UserBattleStatus& status)
{
    LOG_ENTRY();
    GetMe().UpdateBattleStatus(status);
    m_se->echoes.NoteSent(EchoFilter::own_status, EchoFilter::Status(status));
    SendCmd("MYBATTLESTATUS", BattleStatusText(status));
}

void ZarnServer::SendScriptToProxy(const wxString& script)
{
    RelayCmd("CLEANSCRIPT");
    for (const wxString& line : wxStringTokenize(script, "\n", wxTOKEN_STRTOK))
        RelayCmd("APPENDSCRIPTLINE", line);
    RelayCmd("STARTGAME");
}
