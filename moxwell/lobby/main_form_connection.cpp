// The main window opens and closes the connection, and follows what happens to it.

#include "common/guarded.h"
#include "common/held_lines.h"
#include "moxwell/app/version.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/hosting/host_request.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/sent_pings.h"
#include "moxwell/logon/login_progress_form.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/on_main.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/scripts/hooks.h"

#include <algorithm>
#include <utility>

namespace
{
/// The one that was tried last. A redirection doesn't change it: its target stands for this server, gets the account
/// that belongs here, and when it fails, this server has failed.
TServerListItem chosen_server;
/// Then it gets the account wherever that belongs: the script sees the login, and may put another one in.
bool is_chosen_by_script = false;
/// As it was sent: until the answer comes, the player may have chosen another.
std::optional<TLogin> unanswered_login;

/// Not for a registration: the account is wanted on the server that the player has chosen.
void FallBackToNextHost()
{
    if (CurrentPreferences.ReconnectToBackup && !MainForm->Registering)
        PostToMain([] { MainForm->OnConnectToNextHostMessage(); });
}

auto IsServer(const TServerListItem& one)
{
    return [&one](const TServerListItem& other) { return other.Address == one.Address && other.Port == one.Port; };
}

/// A server that stood twice in the list would follow itself for ever.
std::vector<TServerListItem> DistinctServers()
{
    std::vector<TServerListItem> servers;
    for (const TServerListItem& server : PreferencesForm->ServerList)
        if (std::ranges::none_of(servers, IsServer(server)))
            servers.push_back(server);
    return servers;
}

void ForgetBattles()
{
    if (TBattleForm::IsBattleActive())
        Guarded([] { BattleForm->ResetBattleScreen(); });
    Battles.Clear();
    MainForm->RefreshBattleList();
}

void TellChannelsOfLoss()
{
    for (TMyTabSheet* tab : MainForm->Tabs())
        if (tab->IsChannel() && !tab->Clients.IsEmpty())
            MainForm->AddTextToChatWindow(*tab, "* Disconnected", Colors.Info, true);
}

void EnterDisconnectedState()
{
    TMainForm& form = *MainForm;
    const bool was_connecting =
        std::exchange(form.ConnectionState, TConnectionState::Disconnected) == TConnectionState::Connecting;
    ForgetBattles();
    form.ShowConnectionPicture(TConnectionState::Disconnected);
    form.SetTitle(MoxwellTitle);
    form.AddMainLog(was_connecting ? "Cannot connect to server!" : "Connection to server closed!", Colors.Info);
    if (form.LoggedIn)
        TellChannelsOfLoss();
    form.ClearClientsLists();

    form.EndRegistration(/*accepted*/ false);
    form.LoggedIn = form.LoginInProgress = form.AutoAway = false;
    form.AwayMessageIndex = TMainForm::NotAway;
    MyClient = nullptr;
    OwnChanges = {};
    HostRequest = {};
    SentPings = {};
    LoginProgressForm->Hide();
    if (!CurrentPreferences.DisableAllSounds)
        PlayResSound("disconnect");
}

void Open(const wxString& host, const wxString& port)
{
    if (MainForm->Connection->Open(host, port))
        return MainForm->SocketChangeState(TConnectionState::Connecting);
    MainForm->AddMainLog("Error: cannot connect! (" + host + ":" + port + ")", Colors.Error);
    if (!is_chosen_by_script)
        FallBackToNextHost();
    MainForm->EndRegistration(/*accepted*/ false);
}

/// Not after the player's own disconnecting: who gives up on one server hasn't asked for the next.
void OnConnectionLost()
{
    if (MainForm->ConnectionState == TConnectionState::Connecting)
        FallBackToNextHost();
    MainForm->SocketChangeState(TConnectionState::Disconnected);
}
} // namespace

std::shared_ptr<LobbyConnection> MakeMainConnection()
{
    return std::make_shared<LobbyConnection>(
        LobbyConnection::Events{.connected = [] { MainForm->SocketSessionConnected(); },
                                .received = [] { MainForm->LastReceiveTick = TMainForm::Clock::now(); },
                                .line_waits = [] { MainForm->OnDataHasArrivedMessage(); },
                                .lost = OnConnectionLost});
}

void TMainForm::TryToConnect()
{
    if (!TPreferencesForm::CanLogInUnasked())
        return LogonForm->Present();
    TryToConnect(CurrentPreferences.ServerIP, CurrentPreferences.ServerPort, false);
}

void TMainForm::TryToConnect(const wxString& host, const wxString& port, bool no_fallback)
{
    if (ConnectionState != TConnectionState::Disconnected)
        TryToDisconnect();
    chosen_server = {{}, host, port};
    is_chosen_by_script = no_fallback;
    Open(host, port);
}

void TMainForm::TryToDisconnect()
{
    CallScriptHook(ScriptHook::OnDisconnect);
    try
    {
        Connection->Close();
        SocketChangeState(TConnectionState::Disconnected);
    }
    catch (const std::exception&)
    {
        AddMainLog("Error while trying to disconnect!", Colors.Error);
    }
}

void TMainForm::OnDoRegisterMessage(const TAccount& account)
{
    if (ConnectionState != TConnectionState::Disconnected)
        return;
    Registering = account;
    TryToConnect(account.ServerIP, account.ServerPort, /*no_fallback*/ false);
}

void TMainForm::EndRegistration(bool accepted)
{
    const std::optional<TAccount> account = std::exchange(Registering, {});
    if (!account || !accepted)
        return;
    static_cast<TAccount&>(CurrentPreferences) = *account;
    PreferencesForm->FollowAccount();
}

bool TMainForm::IsAtAccountsServer()
{
    return PreferencesForm->HasAccountAt(chosen_server.Address, chosen_server.Port);
}

void TMainForm::LogIn()
{
    if (Registering || is_chosen_by_script || IsAtAccountsServer())
    {
        // A copy: the scripts hear of the login, and may end the registration.
        const TLogin login = Registering ? *Registering : CurrentPreferences;
        // What a script's server says tells nothing of the account's own.
        unanswered_login = is_chosen_by_script ? std::nullopt : std::optional(login);
        return TryToLogin(login.Username, login.Password);
    }
    const TServerListItem server = chosen_server;
    AddMainLog("Your account belongs to another server. Log in to " + server.Address + " with one of its own.",
               Colors.Info);
    TryToDisconnect();
    HeldLines::WhenFree([server] { LogonForm->AskForAccountAt(server.Address, server.Port); });
}

void TMainForm::OnLoginAnswered(bool accepted)
{
    if (const std::optional<TLogin> login = std::exchange(unanswered_login, {}))
        TPreferencesForm::NoteLogin(*login, accepted);
    // A server that first wants its terms accepted says nothing else of the new account.
    if (accepted)
        EndRegistration(/*accepted*/ true);
}

void TMainForm::OnConnectToNextHostMessage()
{
    if (ConnectionState != TConnectionState::Disconnected)
        return;
    const std::vector<TServerListItem> servers = DistinctServers();
    const auto failed = std::ranges::find_if(servers, IsServer(chosen_server));
    const auto next = failed == servers.end() ? servers.begin() : failed + 1;
    if (next == servers.end())
        return;
    AddMainLog("Trying next host in the list ...", Colors.Info);
    TryToConnect(next->Address, next->Port, false);
}

void TMainForm::OnForceReconnectMessage()
{
    const std::optional<TAccount> registering = std::exchange(Registering, {});
    if (ConnectionState != TConnectionState::Disconnected)
        TryToDisconnect();
    Registering = registering;
    Open(CurrentPreferences.RedirectAddress, (Registering ? *Registering : CurrentPreferences).ServerPort);
}

void TMainForm::OnDataHasArrivedMessage()
{
    const wxString line = Connection->Dequeue();
    // The server isn't silent when it is this program that lags behind.
    LastReceiveTick = Clock::now();
    if (line.empty())
        return;
    ReceivedTotal += line.length();
    ProcessRemoteCommand(line);
}

void TMainForm::SocketChangeState(TConnectionState new_state)
{
    if (new_state == TConnectionState::Connecting)
    {
        ConnectionState = new_state;
        ShowConnectionPicture(new_state);
        AddMainLog("Connecting to " + Connection->Host() + " ...", Colors.Info);
    }
    else if (new_state == TConnectionState::Disconnected && ConnectionState != new_state)
        EnterDisconnectedState();
}

void TMainForm::SocketSessionConnected()
{
    ConnectionState = TConnectionState::Connected;
    // A script carries the lines itself, and has only told us so: to the player's server, as far as we know.
    if (!Connection->IsOpen())
    {
        chosen_server = {{}, CurrentPreferences.ServerIP, CurrentPreferences.ServerPort};
        is_chosen_by_script = true;
    }
    LoggedIn = LoginInProgress = BattleLoading = false;
    MyRank = 0;
    LastReceiveTick = LastSendTick = Clock::now();
    SentTotal = ReceivedTotal = 0;
    CallScriptHook(ScriptHook::OnConnected);
    AddMainLog("Connection established to " + Connection->Host(), Colors.Info);
}

void TMainForm::ResetAutoKickMsgSentCounters()
{
    for (const ClientPtr& client : AllClients)
        client->AutoKickMsgSent = 0;
}

void TMainForm::ResetAutoSpecMsgSentCounters()
{
    for (const ClientPtr& client : AllClients)
        client->AutoSpecMsgSent = 0;
}
