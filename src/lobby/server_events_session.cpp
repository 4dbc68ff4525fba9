// Connection, login, users and messages of the server.

#include "base/checks.h"
#include "base/convert.h"
#include "base/globals_manager.h"
#include "battle/battle.h"
#include "lobby/server.h"
#include "lobby/server_events.h"
#include "lobby/user.h"
#include "lobby/user_actions.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/intl.h>

#include <utility>

// Follows a session from the connection to its end, and the users for as long as they are online.
// OnConnected starts the login, and OnLoginInfoComplete joins the player's channels. OnNewUser
// creates a user, OnUserStatus keeps him current, and OnUserQuit takes him out of his battle
// before removing him. A founder's status also says whether his game runs: OnUserStatus notes the
// battle in m_battle_to_play, and FollowHostIntoGame picks it up once the waiting lines are done.
ServerEvents::ServerEvents(Server& server) : m_serv(server) {}

/// Tells the player about a user, when he wants to hear such things of the user's group.
void ServerEvents::Notify(GroupAction action, const wxString& nick, const char* what, const wxString& detail) const
{
    // Callers only mark their text with wxTRANSLATE; the translation happens here. Nick and detail
    // are put around it unchanged.
    if (useractions().UserHasAction(action, nick))
        Ui::ShowUserAction(nick + wxGetTranslation(what) + detail);
}

void ServerEvents::OnConnected(const wxString& server_name, const wxString& server_version, bool supported,
                               const wxString& required_orvel_version, bool)
{
    LOG_ENTRY(server_version + " " + required_orvel_version);
    m_serv.SetRequiredOrvelVersion(required_orvel_version);
    ui().OnConnected(m_serv, server_name, server_version, supported);
    // Last, so that the windows already know the server when the answers to the login arrive.
    m_serv.Login();
}

void ServerEvents::OnDisconnected()
{
    LOG_ENTRY();
    // The version belongs to the connection that has ended.
    m_serv.SetRequiredOrvelVersion("");
    try
    {
        ui().OnDisconnected(m_serv);
    }
    catch (const GlobalDestroyedError&)
    {
        // The program ends while it is connected: there is nobody left to tell.
    }
}

void ServerEvents::OnLogin()
{
    ui().OnLoginAccepted();
}

void ServerEvents::OnLoginInfoComplete()
{
    LOG_ENTRY();
    for (const ChannelJoinEntry& channel : settings().GetChannelsJoin())
        m_serv.JoinChannel(channel.name, channel.password);
    ui().OnLoggedIn();
}

void ServerEvents::OnAcceptAgreement(const wxString& agreement)
{
    ui().OnAcceptAgreement(agreement);
}

void ServerEvents::OnRedirect(const wxString& address, int port)
{
    ui().OnRedirect({address, port});
}

void ServerEvents::OnMotd(const wxString& text)
{
    LOG_ENTRY();
    ui().OnMotd(m_serv, text);
}

void ServerEvents::OnPong(int seconds)
{
    // Any other value means that an answer came, and then there is nothing to do.
    if (seconds != -1)
        return;
    wxLogWarning("Ping Timeout!");
    // The connection may have ended before the timeout was noticed.
    if (m_serv.IsConnected())
        m_serv.Disconnect();
}

void ServerEvents::OnNewUser(const wxString& nick, const wxString& country, int cpu)
{
    LOG_ENTRY();
    ASSERT_LOGIC(!m_serv.UserExists(nick), "New user from server, but already exists!");
    User& user = m_serv._AddUser(nick);
    Notify(ActionNotifyLogin, nick, wxTRANSLATE(" is online"));
    user.SetCountry(country);
    user.SetCpu(cpu);
    // The windows come last and find country and processor already set.
    ui().OnUserOnline(user);
}

void ServerEvents::OnUserStatus(const wxString& nick, const UserStatus& status)
{
    LOG_ENTRY();
    // An exception from any step ends in a warning. Steps already taken stay, so the status may be
    // new while the battle was not updated.
    try
    {
        wxLogMessage("calling m_serv.GetUser( nick ) ");
        User& user = m_serv.GetUser(nick);
        wxLogMessage("calling user.SetStatus( status ) ");
        // Has to be a copy: SetStatus replaces the status, and DescribeChange needs the old one to
        // compare. When it has nothing to tell, the player gets no notice.
        const UserStatus previous = user.GetStatus();
        user.SetStatus(status);
        if (const wxString change = status.DescribeChange(previous); !change.empty())
            Notify(ActionNotifyStatus, nick, wxTRANSLATE(" is now "), change);
        wxLogMessage("calling ui().OnUserStatusChanged( user ) ");
        ui().OnUserStatusChanged(user);

        wxLogMessage("updating battles ");
        // This is how the members of a battle learn that its host has started the game.
        Battle* battle = user.GetBattle();
        if (!battle || !IsFounder(*battle, user) || battle->GetInGame() == status.in_game)
            return;
        // Reached only if the founder's game has started or ended. His other changes of status
        // stop at the check above.
        battle->SetInGame(status.in_game);
        ui().OnBattleInfoUpdated(*battle);
        // The host himself only hears the echo of his own start.
        if (!status.in_game || &user == &m_serv.GetMe() || ui().GetRoomBattleId() != battle->GetBattleId())
            return;
        m_battle_to_play = battle->GetBattleId();
        // Put off until the waiting lines are handled. If they hold both the start and the end of
        // a game, the flag is false again by then and no game is launched.
        m_serv.AfterWaitingLines([this] { FollowHostIntoGame(); });
    }
    catch (const std::exception&)
    {
        wxLogWarning(_("OnUserStatus() failed ! (exception)"));
    }
}

/// Who was asleep hears of whole games at once: only one that still goes on is his.
void ServerEvents::FollowHostIntoGame()
{
    // Clears the note as well: if two starts were noted in one go, the first call deals with the
    // later battle and the second finds -1.
    const int battle_id = std::exchange(m_battle_to_play, -1);
    if (!m_serv.BattleExists(battle_id))
        return;
    Battle& battle = m_serv.GetBattle(battle_id);
    if (battle.GetInGame())
        ui().OnBattleStarted(battle);
}

// Works from the inside out: the user leaves his battle, the windows drop him, and only then is he
// removed, because the steps before still use him.
void ServerEvents::OnUserQuit(const wxString& nick)
{
    LOG_ENTRY();
    User& user = m_serv.GetUser(nick);
    if (const Battle* battle = user.GetBattle())
    {
        const int battle_id = battle->GetBattleId();
        if (IsFounder(*battle, user))
        {
            // The nicks are copied first, since OnUserLeftBattle changes the very list that is
            // being walked. Bots are in it, too, and are passed on to OnBattleRemoveBot there.
            std::vector<wxString> members;
            for (const User& member : *battle)
                members.push_back(member.GetNick());
            for (const wxString& member : members)
                OnUserLeftBattle(battle_id, member);
            // The founder's battle ends with him, after it has been emptied, so no member still
            // points to it.
            OnBattleClosed(battle_id);
        }
        else
            OnUserLeftBattle(battle_id, nick);
    }
    ui().OnUserOffline(user);
    m_serv._RemoveUser(nick);
    // Needs only the nick, so it can follow the removal.
    Notify(ActionNotifyLogin, nick, wxTRANSLATE(" just went offline"));
}

void ServerEvents::OnServerMessage(const wxString& text)
{
    ui().OnServerMessage(m_serv, text);
}

void ServerEvents::OnAccountRenamed(const wxString& nick)
{
    // The nick is stored for the default server.
    settings().SetServerAccountNick(settings().GetDefaultServer(), nick);
    ui().ForgetTypedLogin();
}

void ServerEvents::OnServerMessageBox(const wxString& text)
{
    ui().ShowMessage(_("Server Message"), text);
}

void ServerEvents::OnBattleRefused(const wxString& text)
{
    // The player has just asked for the battle: he looks at the list, not at the server's page.
    ui().ShowNotice(_("Server Message"), text);
    // The server's page gets the text as well, provided that there is one.
    if (m_serv.server_panel)
        OnServerMessage(text);
}

void ServerEvents::OnUnknownCommand(const wxString& command, const wxString& parameters)
{
    LOG_ENTRY();
    ui().OnUnknownCommand(m_serv, command, parameters);
}
