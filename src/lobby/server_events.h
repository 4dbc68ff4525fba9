#pragma once

#include "lobby/echo_filter.h"
#include "lobby/status_words.h"
#include "settings/group_actions.h"

#include <wx/string.h>

#include <ctime>
#include <map>

class Battle;
class Server;
class User;

/// What to do about each event that the server reports: bring the model up to date, then tell the windows.
///
/// A line about a user, channel or battle that is not there changes nothing.
class ServerEvents
{
public:
    explicit ServerEvents(Server& server);

    /// What the player has announced as the founder of his battle.
    EchoFilter echoes;

    // Connection, login and users
    void OnConnected(const wxString& server_name, const wxString& server_version, bool supported,
                     const wxString& required_orvel_version, bool lan_mode);
    void OnDisconnected();
    void OnLogin();
    void OnLoginInfoComplete();
    void OnAcceptAgreement(const wxString& agreement);
    void OnRedirect(const wxString& address, int port);
    void OnMotd(const wxString& text);
    /// The seconds that an answer took; -1 when none came.
    void OnPong(int seconds);
    void OnNewUser(const wxString& nick, const wxString& country, int cpu);
    void OnUserStatus(const wxString& nick, const UserStatus& status);
    void OnUserQuit(const wxString& nick);
    void OnServerMessage(const wxString& text);
    /// The next login needs the new nick.
    void OnAccountRenamed(const wxString& nick);
    void OnServerMessageBox(const wxString& text);
    /// The server lets the player neither join nor host a battle, and says why.
    void OnBattleRefused(const wxString& text);
    void OnUnknownCommand(const wxString& command, const wxString& parameters);

    // Channels and chat
    void OnJoinChannelResult(bool success, const wxString& channel, const wxString& reason);
    void OnChannelJoin(const wxString& channel, const wxString& nick);
    void OnChannelUsersComplete(const wxString& channel);
    void OnUserJoinChannel(const wxString& channel, const wxString& nick);
    void OnChannelPart(const wxString& channel, const wxString& nick, const wxString& reason);
    void OnChannelTopic(const wxString& channel, const wxString& nick, const wxString& topic, int seconds);
    void OnChannelSaid(const wxString& channel, const wxString& nick, const wxString& message);
    void OnChannelAction(const wxString& channel, const wxString& nick, const wxString& text);
    void OnChannelMessage(const wxString& channel, const wxString& text);
    void OnChannelList(const wxString& channel, int users, const wxString& topic);
    void OnPrivateMessage(const wxString& nick, const wxString& message, bool from_me);
    void OnRing(const wxString& nick);
    void OnMutelistBegin(const wxString& channel);
    void OnMutelistItem(const wxString& channel, const wxString& nick, const wxString& remaining);
    void OnMutelistEnd(const wxString& channel);

    // Battles
    void OnBattleOpened(int battle_id, bool replay, NatType nat_type, const wxString& founder, const wxString& host,
                        int port, int max_players, bool passworded, int rank_needed, const wxString& map_hash,
                        const wxString& map, const wxString& title, const wxString& mod);
    void OnBattleClosed(int battle_id);
    void OnBattleInfoUpdated(int battle_id, int spectators, bool locked, const wxString& map_hash, const wxString& map);
    void OnBattleInfoUpdated(int battle_id);
    void OnSetBattleInfo(int battle_id, const wxString& key, const wxString& value);
    void OnUserJoinedBattle(int battle_id, const wxString& nick);
    void OnUserLeftBattle(int battle_id, const wxString& nick);
    void OnJoinedBattle(int battle_id, const wxString& mod_hash);
    void OnHostedBattle(int battle_id);
    void OnStartHostedBattle(int battle_id);
    void OnKickedFromBattle();
    void OnBattleStartRectAdd(int battle_id, int ally, int left, int top, int right, int bottom);
    void OnBattleStartRectRemove(int battle_id, int ally);
    void OnBattleEnableAllUnits(int battle_id);
    void OnBattleEnableUnit(int battle_id, const wxString& unit);
    void OnBattleDisableUnit(int battle_id, const wxString& unit, int count);

    // Members of battles
    void OnClientBattleStatus(int battle_id, const wxString& nick, UserBattleStatus status);
    void OnBattleAddBot(int battle_id, const wxString& nick, const UserBattleStatus& status);
    void OnBattleUpdateBot(int battle_id, const wxString& nick, const UserBattleStatus& status);
    void OnBattleRemoveBot(int battle_id, const wxString& nick);
    void OnSaidBattle(int battle_id, const wxString& nick, const wxString& message);
    void OnBattleAction(int battle_id, const wxString& nick, const wxString& text);
    void OnRequestBattleStatus(int battle_id);
    /// Tells whether the player has the map that the host has chosen since the last call. Once for many: answers to
    /// each would take up for minutes what may be sent.
    void AnswerNewMap();
    void OnHostExternalUdpPort(int port);
    void OnMyExternalUdpSourcePort(int port);
    void OnMyInternalUdpSourcePort(int port);
    void OnClientIPPort(const wxString& nick, const wxString& ip, int port);

private:
    struct SpamCheckEntry
    {
        time_t second = 0;
        int further_statuses = 0; ///< within that second
    };

    void Notify(GroupAction action, const wxString& nick, const char* what, const wxString& detail = {}) const;
    bool IsChatIgnored(const wxString& nick) const;

    static bool IsFounder(const Battle& battle, const User& user);
    bool TakeNews(const Battle& battle, const wxString& subject, const wxString& value);
    void ForgetEchoes(const Battle& battle);
    void EnterBattle(Battle& battle, User& user);
    void NoteRunningGame(Battle& battle, const User& founder);
    void LoadContentOptions(Battle& battle);
    void SetMap(Battle& battle, const wxString& map, const wxString& hash);
    void AnnounceMapOptions(Battle& battle) const;
    void SetStartPosition(Battle& battle, int team, const wxString& key, int value);

    void FollowHostIntoGame();

    /// The host kicks a member who floods the battle with changes of his status.
    void AutoKickCheck(Battle& battle, User& user);

    Server& m_serv;
    std::map<wxString, SpamCheckEntry> m_spam_check;
    int m_battle_with_new_map = -1;
    int m_battle_to_play = -1; ///< its host has started the game
};
