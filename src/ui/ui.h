#pragma once

#include "common/player_writing.h"
#include "settings/server_login.h"

#include <wx/string.h>
#include <wx/weakref.h>

#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <vector>

class Battle;
class BattleListTab;
class BattleRoomTab;
class Channel;
class ChatPanel;
class ConnectWindow;
class IBattle;
class MainWindow;
class Orvel;
class Server;
class SinglePlayerBattle;
class Socket;
class User;
class wxWindow;
struct EngineProfile;
struct UserStatus;

/// The one door between what the program knows and what it shows: the protocol client, the battles and the
/// engine report here, and it tells the windows. It owns the main window, the connection and the engine launcher.
class Ui
{
public:
    Ui();
    ~Ui();
    Ui(const Ui&) = delete;

    MainWindow& GetMainWindow() const;
    Server& GetServer() const;
    bool HasMainWindow() const;
    bool HasServer() const;
    bool IsConnected() const;
    void ShowMainWindow();
    void OnMainWindowDestruct();

    // Connection
    /// Connects to the default server, or asks where to connect to: as the player has chosen.
    void Connect();
    void ShowConnectWindow();
    /// The next connect window is made anew, from the settings: what was typed into this one is out of date.
    void ForgetTypedLogin();
    /// The settings remember a login once the server has accepted it, and no sooner: a typing error would replace an
    /// account that works.
    void DoConnect(const ServerLogin& login);
    /// Repeats a login that was never accepted; otherwise uses the remembered one.
    void Reconnect();
    void Disconnect();
    /// Makes an account, and waits for the answer. When there is none, `reason` says why.
    bool DoRegister(const HostAndPort& address, const wxString& user_name, const wxString& password, wxString& reason);
    /// The name of the server that the player is on or tries to reach; otherwise of the last one.
    wxString GetServerName() const;
    /// Saves the settings at the player's wish: he hears of a failure.
    static void SaveOptions();
    void Quit();
    /// The program's timer, ten times a second.
    void OnUpdate(int milliseconds);

    void OnConnected(Server& server, const wxString& server_name, const wxString& server_version, bool supported);
    /// The server sends the player on to another one.
    void OnRedirect(const HostAndPort& address);
    void OnLoginAccepted();
    void OnLoggedIn();
    void OnDisconnected(Server& server);

    /// Whether one of the installed engines is the one that the server plays with; takes that one into use.
    bool IsOrvelCompatible();
    /// Waits for the answer of `Server::TestOpenPort`: 1 when the port can be reached from outside.
    int TestHostPort(unsigned int port);

    // Questions
    bool Ask(const wxString& heading, const wxString& question);
    bool AskText(const wxString& heading, const wxString& question, wxString& answer,
                 long style = wxOK | wxCANCEL | wxCENTRE);
    bool AskPassword(const wxString& heading, const wxString& question, wxString& answer);
    void ShowMessage(const wxString& heading, const wxString& message);

    // What the model needs of the windows whether there is a main window or not
    /// A box that doesn't wait for the player.
    static void ShowNotice(const wxString& heading, const wxString& message, long icon = wxICON_INFORMATION);
    static void ShowMutelistLine(const wxString& heading, const wxString& line);
    /// What a member of one of the player's groups has done.
    static void ShowUserAction(const wxString& message);
    /// Does the work on a thread, behind a small dialog.
    static void WaitFor(const wxString& message, const std::function<void(const std::stop_token&)>& work);
    // The chat page, if there is one, lets go of what it shows. For destructors: they never throw.
    static void DetachChatPanel(Server& server);
    static void DetachChatPanel(Channel& channel);
    static void DetachChatPanel(User& user);
    // Places in the list of `icons()`.
    static int GetFlagIcon(const wxString& country);
    static int GetRankIcon(int rank);
    static int GetUserStateIcon(const UserStatus& status, bool in_battle);

    bool IsOwnNick(const wxString& nick) const;
    bool IsOwnUser(const User& user) const;

    // Channels
    /// At the player's wish.
    void JoinChannel(const wxString& name, const wxString& password);
    void OnJoinedChannelSuccessful(Channel& channel);
    /// The player hears of it in a notice when he has asked for the channel himself.
    void OnJoinChannelFailed(const wxString& channel, const wxString& reason);
    void OnChannelSaid(Channel& channel, const User& user, const wxString& message);
    void OnChannelDidAction(Channel& channel, const User& user, const wxString& action);
    void OnChannelTopic(Channel& channel, const wxString& user, const wxString& topic);
    void OnChannelMessage(const wxString& channel_name, const wxString& message);
    /// One channel of the server's list.
    void OnChannelList(const wxString& channel_name, int user_count, const wxString& topic);
    /// A user came in.
    void OnUserJoinedChannel(Channel& channel, const User& user);
    /// A user was already there when we came in.
    void OnChannelJoin(Channel& channel, const User& user);
    /// That was the last of them.
    void OnChannelUsersComplete(Channel& channel);
    void OnUserLeftChannel(Channel& channel, const User& user, const wxString& reason);

    // Users
    void OnUserOnline(User& user);
    void OnUserOffline(User& user);
    void OnUserStatusChanged(const User& user);
    void OnUserSaid(User& user, const wxString& message, bool from_me);
    /// The members, colour or actions of one of the player's groups have changed.
    void OnGroupsChanged();
    void ShowGroupOptions();

    // Notices of the server
    void OnMotd(Server& server, const wxString& line);
    void OnUnknownCommand(Server& server, const wxString& command, const wxString& parameters);
    void OnServerMessage(Server& server, const wxString& message);
    void OnRing(const wxString& nick);
    void OnAcceptAgreement(const wxString& agreement);

    ChatPanel* GetChannelChatPanel(const wxString& name) const;
    /// The chat that the player is looking at, or null.
    ChatPanel* GetActiveChatPanel() const;

    // Slash commands that work in every chat
    /// False when the line is none of them.
    bool ExecuteSayCommand(const wxString& line);
    void ConsoleHelp(const wxString& topic);

    // Battles
    void OnBattleOpened(IBattle& battle);
    void OnBattleClosed(IBattle& battle);
    void OnJoinedBattle(Battle& battle);
    void OnHostedBattle(Battle& battle);
    void OnUserJoinedBattle(IBattle& battle, User& user);
    void OnUserLeftBattle(IBattle& battle, const User& user);
    void OnKickedFromBattle();
    void OnRequestBattleStatus(Battle& battle);
    void OnBattleStarted(Battle& battle);
    void StartHostedBattle();
    void OnBattleInfoUpdated(IBattle& battle);
    void OnBattleInfoUpdatedKey(IBattle& battle, const wxString& key);
    void OnUserBattleStatus(IBattle& battle, const User& user);
    void OnSaidBattle(IBattle& battle, const wxString& nick, const wxString& message);
    void OnBattleAction(IBattle& battle, const wxString& nick, const wxString& action);
    void ReloadPresetList();
    /// The id of the battle that the player is in, as the windows show it.
    std::optional<int> GetRoomBattleId() const;

    // Engine
    bool StartSinglePlayerGame(SinglePlayerBattle& battle);
    bool WatchReplay(const wxString& file_name, const EngineProfile& engine);
    bool IsOrvelRunning() const;
    void OnOrvelStarting();
    /// The engine is about to run this online battle, whose script is saved.
    void OnScriptWritten(const IBattle& battle);
    void OnOrvelTerminated(bool success);

    // Downloads. Without a hash the file is looked for by its name.
    void DownloadArchive(const wxString& hash, const wxString& name);
    void DownloadMap(const wxString& hash, const wxString& name) { DownloadArchive(hash, name); }
    void DownloadMod(const wxString& hash, const wxString& name) { DownloadArchive(hash, name); }
    /// Offers to download the map. False when the player doesn't want it.
    bool OnPresetRequiringMap(const wxString& map_name);

    /// Loads the content library anew.
    void ReloadGarvik();
    void OpenWebBrowser(const wxString& url);

private:
    void OpenConnection(const wxString& name, const HostAndPort& address);
    void UseEngine(const wxString& profile, const wxString& version);
    bool TakeWantedChannel(const wxString& name);
    void RefreshInChannels(const User& user);
    BattleListTab& GetBattleListTab() const;
    /// Null while the player is in no battle.
    BattleRoomTab* FindBattleRoom() const;
    bool IsRoomBattle(const IBattle& battle) const;
    /// Connects or disconnects the torrent system, as far as the player has left that to the program.
    void FollowTorrentStartMode(bool logged_in);
    void UpdateDownloads(int milliseconds);
    void TellWhetherInGame(bool in_game);

    std::unique_ptr<Orvel> m_orvel;
    std::unique_ptr<Server> m_server;
    std::unique_ptr<Socket> m_socket;
    /// What the player tries to log in with; nothing once the server has accepted it.
    std::optional<ServerLogin> m_login;
    /// Where that login was sent on to.
    std::vector<HostAndPort> m_redirects;
    /// Counts the connections, so that an answer to a question finds out whether it is still the same one.
    int m_connection = 0;
    /// What keeps the player from being logged in, as far as it is known.
    wxString m_obstacle;
    /// The box that tells the player about it.
    wxWeakRef<wxWindow> m_obstacle_box;
    /// The channel that the player has asked for last, until the server answers.
    wxString m_wanted_channel;
    PlayersWish m_channel_wish;
    MainWindow* m_main_window = nullptr;
    wxWeakRef<ConnectWindow> m_connect_window;
    /// The engine runs, and not for a replay or a game alone. The game may outlast its connection.
    bool m_is_in_online_game = false;
    unsigned int m_ticks = 0;
};

/// The one `Ui`. What is built by its constructor uses the `Ui&` that it is given instead.
Ui& ui();
