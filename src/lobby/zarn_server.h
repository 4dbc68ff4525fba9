#pragma once

#include "common/line_queue.h"
#include "lobby/server.h"

#include <wx/arrstr.h>

#include <chrono>
#include <list>
#include <memory>

class ServerEvents;

/// The Zarn protocol: one command per line, its word, a blank, and its parameters.
///
/// A source for each task: `_wire` lines in and out, `_dispatch` what the server sends, `_session` connection and
/// login, `_say` typed commands, `_chat`, `_battle`, `_members`, `_host_info` and `_nat` what the client sends.
class ZarnServer : public Server
{
public:
    ZarnServer();
    ~ZarnServer() override;

    void OnConnected(Socket* socket) override;
    void OnDisconnected(Socket* socket) override;
    void OnDataReceived(Socket* socket) override;

    bool ExecuteSayCommand(const wxString& text) override;
    void SetSocket(Socket* socket) override;

    bool Register(const wxString& host, int port, const wxString& nick, const wxString& password,
                  wxString& reason) override;
    void AcceptAgreement() override;
    void Connect(const wxString& host, int port) override;
    void Disconnect() override;
    bool IsConnected() override;
    void Login() override;
    void Logout() override;
    bool IsOnline() const override;
    void Update(int milliseconds) override;

    void JoinChannel(const wxString& channel, const wxString& key) override;
    void PartChannel(const wxString& channel) override;
    void DoActionChannel(const wxString& channel, const wxString& text) override;
    void SayChannel(const wxString& channel, const wxString& text) override;
    void SayPrivate(const wxString& nick, const wxString& text) override;
    void DoActionPrivate(const wxString& nick, const wxString& text) override;
    void SayBattle(int battle_id, const wxString& text) override;
    void DoActionBattle(int battle_id, const wxString& text) override;
    void Ring(const wxString& nick) override;
    void SetChannelTopic(const wxString& channel, const wxString& topic) override;
    void SetChannelKey(const wxString& channel, const wxString& key) override;

    void ModeratorMute(const wxString& channel, const wxString& nick, int minutes, bool by_address) override;
    void ModeratorUnmute(const wxString& channel, const wxString& nick) override;
    void ModeratorKick(const wxString& nick, const wxString& reason) override;
    void ModeratorGetIP(const wxString& nick) override;
    void ModeratorGetLastLogin(const wxString& nick) override;
    void ModeratorGetLastIP(const wxString& nick) override;
    void ModeratorFindByIP(const wxString& address) override;
    void AdminSetBotMode(const wxString& nick, bool bot) override;

    void HostBattle(const BattleOptions& options, const wxString& password) override;
    void JoinBattle(int battle_id, const wxString& password) override;
    void LeaveBattle(int battle_id) override;
    void StartHostedBattle() override;

    void ForceSide(int battle_id, User& user, int side) override;
    void ForceTeam(int battle_id, User& user, int team) override;
    void ForceAlly(int battle_id, User& user, int ally) override;
    void ForceColour(int battle_id, User& user, const wxColour& colour) override;
    void ForceSpectator(int battle_id, User& user, bool spectator) override;
    void BattleKickPlayer(int battle_id, User& user) override;
    void SetHandicap(int battle_id, User& user, int handicap) override;

    void AddBot(int battle_id, const wxString& nick, const UserBattleStatus& status) override;
    void RemoveBot(int battle_id, User& bot) override;
    void UpdateBot(int battle_id, User& bot, const UserBattleStatus& status) override;

    void SendHostInfo(int update) override;
    void SendHostInfo(const wxString& tag) override;
    void SendRaw(const wxString& text) override;
    void SendUserPosition(const User& user) override;
    void RequestInGameTime(const wxString& nick) override;
    Battle* GetCurrentBattle() override;
    void RequestChannels() override;
    void SendMyBattleStatus(const UserBattleStatus& status) override;
    void SendMyUserStatus() override;

    bool IsPasswordHash(const wxString& text) const override;
    wxString GetPasswordHash(const wxString& password) const override;

    void Ping() override;
    User& GetMe() override;

    int TestOpenPort(unsigned port) override;
    void SendScriptToProxy(const wxString& script) override;
    void SendCmd(const wxString& command, const wxString& parameters = "") override;
    void RelayCmd(const wxString& command, const wxString& parameters = "") override;
    void AfterWaitingLines(std::function<void()> step) override;

    /// Sends the join that waited for the way through the router, if there is one.
    void FinalizeJoinBattle();

private:
    struct Incoming;
    using Clock = std::chrono::steady_clock;

    struct SentPing
    {
        int id;
        Clock::time_point time;
    };

    /// What to do about another member: the host's command, or what anybody else says in the battle's chat.
    struct MemberOrder
    {
        wxString command;
        wxString parameters;
        wxString suggestion;
    };

    void OnConnectionEnded(bool is_given_up);
    void ParseLine(const wxString& line);
    void ExecuteCommand(const wxString& command, const wxString& parameters, long reply_id = 0);
    bool HasSocket() const;

    bool ExchangeRegistration(const wxString& nick, const wxString& password, wxString& reason);
    wxString UserIdText() const;
    void ResetConnectionState();
    void MatchPong(int reply_id);
    void CheckPingTimeouts();

    /// Not for a battle that has closed meanwhile.
    bool IsJoinWaiting() const;
    Battle* CheckCurrentBattle(int battle_id);
    Battle* CheckHostedBattle();
    Battle* GetJoinedBattle() const;
    void SendHostCmd(const Battle& battle, const wxString& command, const wxString& parameters = "");
    void AskForRelayBot(const wxString& open_parameters);

    static wxString BattleStatusText(const UserBattleStatus& status);
    template <typename Value>
    void ForceMember(int battle_id, User& user, Value UserBattleStatus::*field, const Value& value,
                     const MemberOrder& order);
    void OrderOrSuggest(const Battle& battle, const MemberOrder& order);

    void SendBattleInfo(Battle& battle);
    void SendAllOptions(Battle& battle);
    void SendStartRects(Battle& battle);
    void SendRestrictions(Battle& battle);

    /// The local port that was used; 0 when nothing was sent.
    int UdpPing(int source_port, const wxString& address, int port, const wxString& message);
    void UdpPingTheServer(const wxString& message);
    void UdpPingAllClients();
    /// Routers forget a way that is not used.
    void KeepRouterOpen();

    std::unique_ptr<ServerEvents> m_se;

    // The connection
    double m_ser_ver = 0;
    bool m_connecting = false;
    bool m_connected = false;
    bool m_online = false;
    bool m_compressed = false; ///< the server writes commands as codes, so the client does, too
    uint32_t m_user_id = 0;
    LineQueue m_lines{[this] { ParseLine(m_lines.Dequeue()); }};
    wxString m_agreement;
    wxString m_mutelist_channel;

    int m_ping_id = 10000;
    std::list<SentPing> m_pinglist; ///< unanswered, oldest first

    // The battle; its id stays when the battle closes or is left
    int m_battle_id = -1;
    bool m_join_pending = false;
    int m_join_battle_id = -1;
    wxString m_join_battle_password;

    // The way through routers
    Clock::time_point m_last_keepalive;
    int m_udp_source_port = 0;
    int m_nat_helper_port = 0;

    // Battles that a bot hosts for this client
    wxArrayString m_relay_managers;
    wxString m_pending_open;
};
