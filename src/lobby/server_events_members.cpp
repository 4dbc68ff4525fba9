// The members of battles: statuses, bots, chat, addresses.

#include "base/checks.h"
#include "battle/battle.h"
#include "lobby/server.h"
#include "lobby/server_events.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/intl.h>

// Applies what the server says about the people and bots in a battle. A status, of a person or a
// bot, passes the flood check if the player is the host, is merged with what only this client
// knows, and then goes to the battle, which updates itself. Chat is shown and handed to the
// autohost. The lines about ports and addresses name no battle, so they apply to the current one
// and are dropped when there is none.
void ServerEvents::OnClientBattleStatus(int battle_id, const wxString& nick, UserBattleStatus status)
{
    Battle& battle = m_serv.GetBattle(battle_id);
    User& user = battle.GetUser(nick);
    if (battle.IsFounderMe())
        AutoKickCheck(battle, user);
    // The local user has changed it again since. Only the bonus is not his own.
    if (&user == &m_serv.GetMe() && echoes.TakeOvertaken(EchoFilter::own_status, EchoFilter::Status(status)))
    {
        // The local choice wins except for the handicap. If the line says team 1 with handicap 10
        // while the player has moved on to team 2 with handicap 0, the result is team 2 with
        // handicap 10.
        const int handicap = status.handicap;
        status = user.GetBattleStatus();
        status.handicap = handicap;
    }
    // The index is taken over from the user's present status, or this line would overwrite it.
    status.spare_index = user.GetBattleStatus().spare_index;
    battle.OnUserBattleStatusUpdated(user, status);
}

void ServerEvents::AutoKickCheck(Battle& battle, User& user)
{
    constexpr int most_in_one_second = 7;
    // The host hears his own changes, too; kicking himself would close the battle.
    if (&user == &m_serv.GetMe())
        return;

    SpamCheckEntry& entry = m_spam_check[user.GetNick()];
    const time_t now = time(nullptr);
    // The first status in a second counts 0, so the eighth reaches 7 and leads to the kick. A new
    // entry has second 0, which differs from now, and starts at 0 as well. The comparison must
    // come before the next line stores the new second.
    entry.further_statuses = entry.second == now ? entry.further_statuses + 1 : 0;
    entry.second = now;
    // Tests for the exact number, so a ninth status in the same second does not kick him again.
    if (entry.further_statuses != most_in_one_second)
        return;
    battle.DoAction("is autokicking " + user.GetNick() + " due to command spam.");
    battle.KickPlayer(user);
}

void ServerEvents::OnBattleAddBot(int battle_id, const wxString& nick, const UserBattleStatus& status)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    battle.OnBotAdded(nick, status);
    // The battle creates the bot from nick and status, so it can be looked up there only after it
    // was added.
    ui().OnUserJoinedBattle(battle, battle.GetUser(nick));
}

void ServerEvents::OnBattleUpdateBot(int battle_id, const wxString& nick, const UserBattleStatus& status)
{
    OnClientBattleStatus(battle_id, nick, status);
}

void ServerEvents::OnBattleRemoveBot(int battle_id, const wxString& nick)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    User& bot = battle.GetUser(nick);
    // The battle deletes its bots: the windows come first.
    ui().OnUserLeftBattle(battle, bot);
    // The reference to the bot must not be used after this line.
    battle.OnUserRemoved(bot);
    ui().OnBattleInfoUpdated(battle);
}

void ServerEvents::OnSaidBattle(int battle_id, const wxString& nick, const wxString& message)
{
    Battle& battle = m_serv.GetBattle(battle_id);
    // Shown first, so that whatever the autohost does about the message follows it.
    ui().OnSaidBattle(battle, nick, message);
    battle.GetAutoHost().HandleBattleChat(nick, message);
}

void ServerEvents::OnBattleAction(int battle_id, const wxString& nick, const wxString& text)
{
    ui().OnBattleAction(m_serv.GetBattle(battle_id), nick, text);
}

/// The answer holds a free team. Others may have taken theirs while this client was loading the game.
void ServerEvents::OnRequestBattleStatus(int battle_id)
{
    // Keeps the id and not a reference, since one of the lines handled in between may close the
    // battle.
    m_serv.AfterWaitingLines(
        [this, battle_id]
        {
            if (m_serv.BattleExists(battle_id))
                ui().OnRequestBattleStatus(m_serv.GetBattle(battle_id));
        });
}

void ServerEvents::OnHostExternalUdpPort(int port)
{
    Battle* battle = m_serv.GetCurrentBattle();
    // Without NAT traversal the port from the opening of the battle stays valid.
    if (battle && battle->GetNatType() != NAT_None)
        battle->SetHostPort(port);
}

void ServerEvents::OnMyExternalUdpSourcePort(int port)
{
    if (Battle* battle = m_serv.GetCurrentBattle())
        battle->SetExternalUdpSourcePort(port);
}

void ServerEvents::OnMyInternalUdpSourcePort(int port)
{
    if (Battle* battle = m_serv.GetCurrentBattle())
        battle->SetMyInternalUdpSourcePort(port);
}

void ServerEvents::OnClientIPPort(const wxString& nick, const wxString& ip, int port)
try
{
    wxLogMessage("OnClientIPPort(%s,%s,%d)", nick, ip, port);
    Battle* battle = m_serv.GetCurrentBattle();
    if (!battle)
    {
        wxLogMessage("GetCurrentBattle() returned null");
        return;
    }
    // From here on a runtime_error, wherever it is thrown, ends in the log entry at the bottom.
    User& user = battle->GetUser(nick);
    user.BattleStatus().ip = ip;
    user.BattleStatus().udp_port = port;
    wxLogMessage("set to %s %d ", ip, port);

    if (settings().GetShowIPAddresses())
        ui().OnBattleAction(*battle, nick, wxString::Format(_(" has ip=%s"), ip));
    // Port 0 means that there is no source port to work with, which matters only if the battle
    // uses NAT traversal.
    if (battle->GetNatType() != NAT_None && port == 0)
        ui().OnBattleAction(*battle, nick, _(" does not really support nat traversal"));
    // Comes last, when the address is already stored in the user's status.
    battle->CheckBan(user);
}
catch (const std::runtime_error&)
{
    wxLogMessage("runtime_error inside OnClientIPPort()");
}
