/*
 * Owns the connection to the lobby server, made of a server model and its socket, and joins it to
 * the main window. Connect and Reconnect find a login and hand it to DoConnect; OpenConnection
 * then replaces the old pair with a new one, also when a server sends the player on. The server
 * reports back through the methods that begin with "On", and a login is saved only after it has
 * been accepted. Work that must not run inside the server's own call is put off with CallAfter,
 * and m_connection tells such late work whether its connection is still the current one.
 */
#include "ui/ui.h"

#include "base/checks.h"
#include "base/global_object_holder.h"
#include "battle/orvel.h"
#include "battlelist/battle_list_tab.h"
#include "chat/chat_panel.h"
#include "chat/main_chat_tab.h"
#include "common/guarded.h"
#include "common/player_writing.h"
#include "common/socket.h"
#include "common/steady_app.h"
#include "controls/display_text.h"
#include "controls/message_box.h"
#include "controls/server_message_box.h"
#include "lobby/channel.h"
#include "lobby/user.h"
#include "lobby/zarn_server.h"
#include "mainwindow/connect_window.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"
#include "settings/settings.h"

#include <wx/recguard.h>
#include <wx/textdlg.h>

namespace
{
constexpr unsigned int ticks_between_multiplayer_updates = 50;
// Both updates run at tick 0. As 50 and 47 have no common factor, they next fall on the same tick
// at 50 * 47 = 2350, so their work is mostly spread out.
constexpr unsigned int ticks_between_chat_updates = 47;

/// Servers may send the player on in a circle.
constexpr size_t most_redirects = 10;

/// Not 0 while `Ui::OpenConnection` runs.
wxRecursionGuardFlag opening_connection = 0;

/// Reading comes after the check: it would leave traces of a server that isn't there.
ServerLogin GetSavedLogin(const wxString& server)
{
    ASSERT_LOGIC(settings().ServerExists(server), "Server does not exist in settings");
    return {.server = server,
            .address = {settings().GetServerHost(server), settings().GetServerPort(server)},
            .nick = settings().GetServerAccountNick(server),
            .password = settings().GetServerAccountPass(server),
            .save_password = settings().GetServerAccountSavePass(server),
            .autoconnect = settings().GetAutoconnect()};
}

/// Without a nick and a password there is nothing to log in with.
bool IsAccountRemembered(const wxString& server)
{
    // SaveLogin stores an empty password when the player doesn't want it saved, so such an account
    // isn't remembered, and Connect shows the window instead.
    return settings().ServerExists(server) && !settings().GetServerAccountNick(server).empty() &&
           !settings().GetServerAccountPass(server).empty();
}

void SaveLogin(const ServerLogin& login, const Server& server)
{
    settings().SetServer(login.server, login.address.host, login.address.port);
    settings().SetServerAccountNick(login.server, login.nick);
    settings().SetServerAccountSavePass(login.server, login.save_password);
    // What goes into the settings is the hash made by the server's model, not the text as it was
    // typed. The empty string also overwrites a password saved earlier.
    settings().SetServerAccountPass(login.server, login.save_password ? server.GetPasswordHash(login.password) : "");
    settings().SetDefaultServer(login.server);
    settings().SetAutoconnect(login.autoconnect);
}

// Host "lobby" and port 8200 give "lobby:8200". Servers reached by being sent on are shown and
// saved under such a name, as they have no other.
wxString NameOf(const HostAndPort& address)
{
    return address.host + ":" + std::to_string(address.port);
}

/// Nobody can be reached any more, although the server's model lives on until the next connection.
void CloseChats(Server& server)
{
    for (int i = 0; i < server.GetNumChannels(); ++i)
        Ui::DetachChatPanel(server.GetChannelAt(i));
    for (User& user : server.GetUserList())
        Ui::DetachChatPanel(user);
}
} // namespace

Ui::Ui()
{
    m_main_window = new MainWindow(*this);
    SetLobbyMessageBoxParent(m_main_window);
    m_orvel = std::make_unique<Orvel>(*this);
}

Ui::~Ui()
{
    // The program has ended the windows before its globals: theirs ask for settings when they go.
    try
    {
        // An exception that left a destructor would end the program, so it is caught and logged
        // here.
        Disconnect();
    }
    catch (const std::exception& error)
    {
        wxLogMessage("end of the connection: %s", error.what());
    }
}

MainWindow& Ui::GetMainWindow() const
{
    // The window can go before this object does. Whatever may run after that tests m_main_window
    // itself instead of coming here.
    ASSERT_LOGIC(m_main_window, "m_main_win = 0");
    return *m_main_window;
}

Server& Ui::GetServer() const
{
    ASSERT_LOGIC(m_server, "m_serv NULL!");
    return *m_server;
}

bool Ui::HasMainWindow() const
{
    return m_main_window != nullptr;
}

bool Ui::HasServer() const
{
    return m_server != nullptr;
}

bool Ui::IsConnected() const
{
    return m_server && m_server->IsConnected();
}

void Ui::ShowMainWindow()
{
    GetMainWindow().Show();
}

void Ui::OnMainWindowDestruct()
{
    // Cleared before the server is disconnected: OnDisconnected sees that there is no window and
    // returns before it touches any page.
    m_main_window = nullptr;
    SetLobbyMessageBoxParent(nullptr);
    if (m_server)
        m_server->Disconnect();
}

void Ui::Connect()
{
    // The server's new page takes the focus. That brings the chat forward, which asks for a connection.
    if (opening_connection || (m_socket && m_socket->State() == SS_Connecting))
        return;
    if (!settings().GetAutoconnect() || !IsAccountRemembered(settings().GetDefaultServer()))
        return ShowConnectWindow();
    ForgetTypedLogin();
    // The page that wants it may have been turned by the last server's own work, which goes with its battles.
    GetMainWindow().CallAfter(
        [this]
        {
            // Asked again, because this runs later, and another connection may have been opened in
            // the meantime.
            if (!m_socket || m_socket->State() == SS_Closed)
                DoConnect(GetSavedLogin(settings().GetDefaultServer()));
        });
}

void Ui::ForgetTypedLogin()
{
    // The server may bring this about while the window makes an account.
    if (m_connect_window)
        SteadyApp::DestroyAfterHandlers(*m_connect_window);
    // From here on ShowConnectWindow makes a new window, although the old one may live until its
    // handlers have returned.
    m_connect_window = nullptr;
}

void Ui::ShowConnectWindow()
{
    // A window that is already there is used again, with what has been typed into it.
    if (!m_connect_window)
        m_connect_window = new ConnectWindow(&GetMainWindow(), *this);
    m_connect_window->CentreOnParent();
    m_connect_window->Show();
    m_connect_window->Raise();
}

void Ui::DoConnect(const ServerLogin& login)
{
    // Kept until the server accepts it: OpenConnection takes nick and password from here each time
    // the server sends the player on.
    m_login = login;
    // Cleared here and not in OpenConnection, which OnRedirect also calls and which would then
    // lose count of the redirects.
    m_redirects.clear();
    OpenConnection(login.server, login.address);
}

void Ui::OpenConnection(const wxString& name, const HostAndPort& address)
{
    // Raises the flag until this method is left, by an exception too. Connect tests it and does
    // nothing meanwhile.
    const wxRecursionGuard opening(opening_connection);
    Disconnect();
    if (m_obstacle_box)
        SteadyApp::DestroyAfterHandlers(*m_obstacle_box);

    // Must follow Disconnect. The old connection's notice is queued with the old number, say 4;
    // with 5 as the current one it is dropped, and the player doesn't read of a loss that only
    // made room for this connection.
    ++m_connection;
    // The socket is given a reference to the server, so the server is made first, and it learns of
    // its socket afterwards.
    m_server = std::make_unique<ZarnServer>();
    m_socket = std::make_unique<Socket>(*m_server, false);
    m_server->SetSocket(m_socket.get());
    m_server->SetUsername(m_login->nick);
    m_server->SetPassword(m_login->password);

    MainWindow& window = GetMainWindow();
    // The new page doesn't take the focus while the player is writing something.
    m_server->server_panel = window.GetChatTab().AddChatPanel(*m_server, name, !IsPlayerWriting(window));
    m_server->server_panel->ServerMessage("Connecting to server " + name + "...");
    // Set before the attempt, so that the reason is there if it fails at once. OnConnected clears
    // it.
    m_obstacle = _("The server can't be reached.");
    m_server->Connect(address.host, address.port);
}

void Ui::Reconnect()
{
    // A login that hasn't been accepted yet is tried again as it was typed; otherwise the saved
    // one is used.
    ServerLogin login = m_login ? *m_login : GetSavedLogin(settings().GetDefaultServer());
    const bool is_remembered = login.save_password && !login.password.empty();
    // The player is asked when the password is empty or isn't to be saved. If he cancels, the
    // present connection is left as it is.
    if (is_remembered || AskPassword(_("Server password"), _("Password"), login.password))
        DoConnect(login);
}

void Ui::Disconnect()
{
    if (!m_server)
        return;
    // The order matters. The server ends the connection while it still has its socket, then
    // forgets the pointer before the socket is deleted, and goes last because the socket refers to
    // it.
    m_server->Disconnect();
    m_server->SetSocket(nullptr);
    m_socket.reset();
    m_server.reset();
}

bool Ui::DoRegister(const HostAndPort& address, const wxString& user_name, const wxString& password, wxString& reason)
{
    // The registration has a server and a socket of its own, so a connection that is open stays
    // untouched.
    ZarnServer server;
    Socket socket(server, true);
    server.SetSocket(&socket);
    const bool registered = server.Register(address.host, address.port, user_name, password, reason);
    if (!registered && reason.empty())
        reason = _("The server can't be reached.");
    // Local objects go in reverse order, the socket first. The server must not keep a pointer to
    // it until its own end.
    server.SetSocket(nullptr);
    return registered;
}

wxString Ui::GetServerName() const
{
    // Once the login is accepted m_login is empty, but SaveLogin has made the same server the
    // default, so the name stays the same.
    return m_login ? m_login->server : settings().GetDefaultServer();
}

void Ui::SaveOptions()
{
    if (!settings().SaveSettings())
        ShowNotice(_("Error"), _("The settings could not be saved. Is the disk full, or write-protected?"),
                   wxICON_ERROR);
}

void Ui::Quit()
{
    settings().SaveSettings();
    GetMainWindow().Close();
}

void Ui::OnConnected(Server& server, const wxString& server_name, const wxString&, bool)
{
    LOG_ENTRY();
    // From now on a lost connection must not be explained with a server that can't be reached.
    m_obstacle.clear();
    // Called for what it does: it may switch to a fitting engine, or tell the player that there is
    // none. The connection goes on either way.
    IsOrvelCompatible();
    if (server.server_panel)
        server.server_panel->ServerMessage("Connected to " + server_name + ".");
    if (m_main_window)
        m_main_window->GetJoinTab().OnConnected();
}

void Ui::OnRedirect(const HostAndPort& address)
{
    // Connecting deletes the server whose line is being handled now.
    GetMainWindow().CallAfter(
        [this, address, connection = m_connection]
        {
            // The redirect is out of date if another connection has been opened since, or if the
            // login has been accepted and there is nothing left to log in with.
            if (connection != m_connection || !m_login)
                return;
            // Ten redirects are followed for one login; the eleventh ends the connection.
            if (m_redirects.size() == most_redirects)
            {
                // Before Disconnect, as OnDisconnected puts this text into its message.
                m_obstacle = _("The server has sent you on to another one too often.");
                return Disconnect();
            }
            m_redirects.push_back(address);
            OpenConnection(NameOf(address), address);
        });
}

void Ui::OnLoginAccepted()
{
    if (!m_login)
        return;
    // Not earlier: a mistyped password would otherwise replace a good one in the settings.
    SaveLogin(*m_login, GetServer());
    // The servers on the way are saved too, each under its "host:port" name, while the default
    // stays the one the player chose.
    for (const HostAndPort& address : m_redirects)
        settings().SetServer(NameOf(address), address.host, address.port);
    settings().SaveSettings();
    if (m_connect_window)
        m_connect_window->OnLoginAccepted(*m_login);
    // The typed password isn't kept any longer than needed. A later Reconnect reads the settings,
    // and asks if no password was saved.
    m_login.reset();
}

void Ui::OnLoggedIn()
{
    m_obstacle.clear();
    if (m_main_window)
        m_main_window->GetChatTab().OnLoggedIn();
    // The game may have begun before this login, and the new connection knows nothing of it yet.
    if (m_is_in_online_game)
        TellWhetherInGame(true);
    FollowTorrentStartMode(true);
}

void Ui::OnDisconnected(Server& server)
{
    if (!m_main_window)
        return;
    LOG_ENTRY();
    FollowTorrentStartMode(false);
    m_main_window->GetJoinTab().LeaveCurrentBattle();
    GetBattleListTab().RemoveAllBattles();
    if (server.server_panel)
    {
        server.server_panel->ServerMessage("Disconnected from server.");
        // The page stays open after the server's model is deleted, so it must not keep a pointer
        // to it.
        server.server_panel->SetServer(nullptr);
    }
    CloseChats(server);

    wxString message = _("Disconnected from server");
    if (!m_obstacle.empty())
        message += "\n" + m_obstacle;
    // The text is put together now, since m_obstacle may have changed by the time the box is
    // shown.
    m_main_window->CallAfter(
        [this, message, connection = m_connection]
        {
            // Unless this connection only made room for the next one.
            if (connection == m_connection)
                m_obstacle_box = ShowMessageBox(OWNER_LOBBY, message, _("Not online"), wxOK | wxICON_EXCLAMATION);
        });
}

void Ui::OnUpdate(int milliseconds)
{
    if (m_server)
        Guarded([&] { m_server->Update(milliseconds); });
    if (m_ticks % ticks_between_multiplayer_updates == 0 && m_main_window)
        Guarded([this] { m_main_window->GetJoinTab().Update(); });
    if (m_ticks % ticks_between_chat_updates == 0 && m_main_window)
        Guarded([this] { m_main_window->GetChatTab().Update(); });
    Guarded([&] { UpdateDownloads(milliseconds); });
    ++m_ticks;
}

void Ui::UseEngine(const wxString& profile, const wxString& version)
{
    wxLogMessage("server enforce usage of version: %s, switching to profile: %s", version, profile);
    settings().SetOrvelCurrentIndex(profile);
    ReloadGarvik();
}

// Tells whether the player's engine fits the server, and switches to another installed profile if
// only that one fits. The cases that need no list of versions come first. A server that has named
// no version gives false without a message; the other two failures show one.
bool Ui::IsOrvelCompatible()
{
    if (settings().GetDisableOrvelVersionCheck())
        return true;
    const wxString required = GetServer().GetRequiredOrvel();
    if (required == "*")
        return true;
    if (required.empty())
        return false;

    const std::map<wxString, wxString> versions = settings().GetOrvelVersionList();
    if (versions.empty())
    {
        wxLogWarning("can't get orvel version from any garvik");
        ShowMessageBox(OWNER_LOBBY,
                       _("Couldn't get your orvel versions from any garvik library.\n\nOnline play is currently "
                         "disabled."),
                       _("Orvel error"), wxOK | wxICON_EXCLAMATION);
        return false;
    }

    // The player may have several profiles for one engine.
    const auto chosen = versions.find(settings().GetOrvelCurrentIndex());
    // The chosen profile is kept if it fits. With profiles A and B both on the required version
    // and B chosen, the loop below would switch to A without need.
    if (chosen != versions.end() && chosen->second == required)
        return true;
    for (const auto& [profile, version] : versions)
    {
        // The map is sorted by profile name, so the first fitting name is taken if there are
        // several.
        if (version == required)
        {
            UseEngine(profile, version);
            return true;
        }
    }

    wxLogWarning("no orvel version supported by the server found");
    ShowMessageBox(OWNER_LOBBY,
                   wxString::Format(_("No compatible installed orvel version has been found, this server requires "
                                      "version: %s\n"),
                                    required) +
                       DescribeInstalledEngines(versions) + "\n" + _("Online play is currently disabled."),
                   _("Orvel error"), wxOK | wxICON_EXCLAMATION);
    return false;
}

int Ui::TestHostPort(unsigned int port)
{
    return GetServer().TestOpenPort(port);
}

bool Ui::Ask(const wxString& heading, const wxString& question)
{
    return ShowModalMessageBox(OWNER_LOBBY, question, heading, wxYES_NO) == wxYES;
}

bool Ui::AskText(const wxString& heading, const wxString& question, wxString& answer, long style)
{
    wxTextEntryDialog dialog(&GetMainWindow(), question, heading, answer, style);
    const int button = dialog.ShowModal();
    // The answer is overwritten even when the player cancels, so callers must go by the result and
    // not by the text.
    answer = dialog.GetValue();
    return button == wxID_OK;
}

bool Ui::AskPassword(const wxString& heading, const wxString& question, wxString& answer)
{
    wxPasswordEntryDialog dialog(&GetMainWindow(), question, heading, answer, wxOK | wxCANCEL | wxCENTRE);
    const int button = dialog.ShowModal();
    answer = dialog.GetValue();
    return button == wxID_OK;
}

void Ui::ShowMessage(const wxString& heading, const wxString& message)
{
    // Without a window the message is dropped: there is nothing left to show it on.
    if (m_main_window)
        ShowServerMessageBox(OWNER_LOBBY, message, heading, wxOK);
}

bool Ui::IsOwnNick(const wxString& nick) const
{
    // Before the login is complete no nick counts as the player's own, not even the one he is
    // logging in with.
    return m_server && m_server->IsOnline() && m_server->GetUsername() == nick;
}

bool Ui::IsOwnUser(const User& user) const
{
    return IsOwnNick(user.GetNick());
}

Ui& ui()
{
    // With constinit the holder needs no code to run for its start, so ui() doesn't depend on the
    // order in which other globals are set up.
    static constinit GlobalObjectHolder<Ui> holder;
    return holder;
}
