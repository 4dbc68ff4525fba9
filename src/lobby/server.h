#pragma once

#include "battle/battle_list.h"
#include "common/net_class.h"
#include "lobby/channel_list.h"
#include "lobby/user_list.h"

#include <wx/string.h>

#include <functional>
#include <map>

class Battle;
class Channel;
class ChatPanel;
class Socket;
class User;
class wxColour;
struct BattleOptions;
struct UserBattleStatus;

/// A lobby server as the windows see it: what can be asked of it, and the users, channels and battles on it.
///
/// There is a new one for each connection, and the whole model goes with it. Everything here belongs to the main
/// thread. Commands return at once; what comes of them arrives as an event.
class Server : public iNetClass
{
public:
    Server();
    ~Server() override;
    Server(const Server&) = delete;
    Server& operator=(const Server&) = delete;

    /// Handles a command that was typed into a chat page; false when it is none of the server's.
    virtual bool ExecuteSayCommand(const wxString& text) = 0;

    /// The server never deletes its socket. A connected one can only be taken away, not exchanged.
    virtual void SetSocket(Socket* socket);
    Socket* GetSocket() const { return m_sock; }

    // Connection and login

    /// Creates an account and waits for the answer; the reason says why there is none.
    virtual bool Register(const wxString& host, int port, const wxString& nick, const wxString& password,
                          wxString& reason) = 0;
    virtual void AcceptAgreement() = 0;
    virtual void Connect(const wxString& host, int port) = 0;
    virtual void Disconnect() = 0;
    virtual bool IsConnected() = 0;
    virtual void Login() = 0;
    virtual void Logout() = 0;
    /// Connected and logged in.
    virtual bool IsOnline() const = 0;
    /// The periodic work.
    virtual void Update(int milliseconds) = 0;

    // Chat and channels

    virtual void JoinChannel(const wxString& channel, const wxString& key) = 0;
    virtual void PartChannel(const wxString& channel) = 0;
    virtual void DoActionChannel(const wxString& channel, const wxString& text) = 0;
    virtual void SayChannel(const wxString& channel, const wxString& text) = 0;
    virtual void SayPrivate(const wxString& nick, const wxString& text) = 0;
    virtual void DoActionPrivate(const wxString& nick, const wxString& text) = 0;
    virtual void SayBattle(int battle_id, const wxString& text) = 0;
    virtual void DoActionBattle(int battle_id, const wxString& text) = 0;
    virtual void Ring(const wxString& nick) = 0;
    virtual void SetChannelTopic(const wxString& channel, const wxString& topic) = 0;
    virtual void SetChannelKey(const wxString& channel, const wxString& key) = 0;

    // Moderators

    virtual void ModeratorMute(const wxString& channel, const wxString& nick, int minutes, bool by_address) = 0;
    virtual void ModeratorUnmute(const wxString& channel, const wxString& nick) = 0;
    virtual void ModeratorKick(const wxString& nick, const wxString& reason) = 0;
    virtual void ModeratorGetIP(const wxString& nick) = 0;
    virtual void ModeratorGetLastLogin(const wxString& nick) = 0;
    virtual void ModeratorGetLastIP(const wxString& nick) = 0;
    virtual void ModeratorFindByIP(const wxString& address) = 0;
    virtual void AdminSetBotMode(const wxString& nick, bool bot) = 0;

    // Battles

    virtual void HostBattle(const BattleOptions& options, const wxString& password) = 0;
    virtual void JoinBattle(int battle_id, const wxString& password) = 0;
    virtual void LeaveBattle(int battle_id) = 0;
    virtual void StartHostedBattle() = 0;

    // Each changes a bot or the local user himself, gives the order as host, or else only suggests it to the others.
    virtual void ForceSide(int battle_id, User& user, int side) = 0;
    virtual void ForceTeam(int battle_id, User& user, int team) = 0;
    virtual void ForceAlly(int battle_id, User& user, int ally) = 0;
    virtual void ForceColour(int battle_id, User& user, const wxColour& colour) = 0;
    virtual void ForceSpectator(int battle_id, User& user, bool spectator) = 0;
    virtual void BattleKickPlayer(int battle_id, User& user) = 0;
    virtual void SetHandicap(int battle_id, User& user, int handicap) = 0;

    virtual void AddBot(int battle_id, const wxString& nick, const UserBattleStatus& status) = 0;
    virtual void RemoveBot(int battle_id, User& bot) = 0;
    virtual void UpdateBot(int battle_id, User& bot, const UserBattleStatus& status) = 0;

    /// Announces parts of the hosted battle: a set of `HostInfo` bits.
    virtual void SendHostInfo(int update) = 0;
    /// Announces one option of the hosted battle: its section's number, "_" and its key.
    virtual void SendHostInfo(const wxString& tag) = 0;
    virtual void SendRaw(const wxString& text) = 0;
    virtual void SendUserPosition(const User& user) = 0;
    virtual void RequestInGameTime(const wxString& nick) = 0;
    /// Null when the user is in none.
    virtual Battle* GetCurrentBattle() = 0;
    virtual void RequestChannels() = 0;
    virtual void SendMyBattleStatus(const UserBattleStatus& status) = 0;
    virtual void SendMyUserStatus() = 0;

    /// Does the step once the lines that have arrived by now have been handled. Later ones don't put it off.
    virtual void AfterWaitingLines(std::function<void()> step) = 0;

    /// How often the players behind routers are reached, in seconds.
    void SetKeepaliveInterval(int seconds) { m_keepalive = seconds; }
    int GetKeepaliveInterval() const { return m_keepalive; }

    void SetUsername(const wxString& name) { m_user = name; }
    const wxString& GetUsername() const { return m_user; }
    /// Takes the password or its hash.
    void SetPassword(const wxString& password) { m_pass = password; }
    virtual bool IsPasswordHash(const wxString& text) const = 0;
    virtual wxString GetPasswordHash(const wxString& password) const = 0;

    virtual void Ping() = 0;
    /// Throws `assert_exception` before the server has announced the local user.
    virtual User& GetMe() = 0;

    /// Waits for the answer: 1 reachable, 2 no connection came, 3 the port is taken, 4 the connection failed,
    /// 5 nothing could be tested.
    virtual int TestOpenPort(unsigned port) = 0;
    virtual void SendScriptToProxy(const wxString& script) = 0;
    virtual void SendCmd(const wxString& command, const wxString& parameters = "") = 0;
    /// Sends a command to the bot that hosts the battle for this client.
    virtual void RelayCmd(const wxString& command, const wxString& parameters = "") = 0;

    // The model. Asking for what is not there throws; adding what is there returns it.

    User& GetUser(const wxString& nick) const { return m_users.GetUser(nick); }
    bool UserExists(const wxString& nick) const { return m_users.UserExists(nick); }
    UserList& GetUserList() { return m_users; }
    User& _AddUser(const wxString& nick);
    /// Takes the user out of all channels, too.
    void _RemoveUser(const wxString& nick);

    Channel& GetChannel(const wxString& name) const;
    bool ChannelExists(const wxString& name) const;
    int GetNumChannels() const;
    Channel& GetChannelAt(int index);
    Channel& _AddChannel(const wxString& name);
    void _RemoveChannel(const wxString& name);

    Battle& GetBattle(int battle_id) const;
    bool BattleExists(int battle_id) const;
    const BattleList& GetBattles() const { return m_battles; }
    Battle& _AddBattle(int battle_id);
    void _RemoveBattle(int battle_id);

    /// The one walker over all battles; its position is shared.
    BattleList_Iter* const battles_iter;

    /// The page that shows this server's messages; null when none is open. `ChatPanel` sets and clears it.
    ChatPanel* server_panel = nullptr;

    /// The key last used to join the channel.
    wxString GetChannelKey(const wxString& channel) const;

    /// The engine's version that the server demands; empty before its greeting.
    wxString GetRequiredOrvel() const { return m_required_orvel_version; }
    void SetRequiredOrvelVersion(const wxString& version) { m_required_orvel_version = version; }

protected:
    std::map<wxString, wxString> m_channel_keys;
    Socket* m_sock = nullptr;
    int m_keepalive = 15;
    wxString m_user;
    wxString m_pass;
    wxString m_relay_bot;     ///< hosts the current battle for this client
    wxString m_relay_manager; ///< was asked last for such a bot

private:
    wxString m_required_orvel_version;

    // The records belong to this server, the lists only refer to them.
    ChannelList m_channels;
    UserList m_users;
    BattleList m_battles;
};
