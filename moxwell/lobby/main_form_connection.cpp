// The main window opens and closes the connection, and follows what happens to it.

#include "common/guarded.h"
#include "moxwell/app/version.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/own_changes.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/records.h"
#include "moxwell/logon/login_progress_form.h"
#include "moxwell/logon/new_account_form.h"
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
/// The one that was tried last. A redirection doesn't change it: when its target fails, this server has failed.
TServerListItem chosen_server;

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

    form.Registering = form.LoggedIn = form.LoginInProgress = form.AutoAway = false;
    NewAccountForm->WithdrawAccount();
    form.AwayMessageIndex = TMainForm::NotAway;
    MyClient = nullptr;
    OwnChanges = {};
    LoginProgressForm->Hide();
    if (!CurrentPreferences.DisableAllSounds)
        PlayResSound("disconnect");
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
    TryToConnect(CurrentPreferences.ServerIP, CurrentPreferences.ServerPort, false);
}

void TMainForm::TryToConnect(const wxString& host, const wxString& port, bool no_fallback)
{
    if (ConnectionState != TConnectionState::Disconnected)
        TryToDisconnect();
    chosen_server = {{}, host, port};
    if (Connection->Open(host, port))
        return SocketChangeState(TConnectionState::Connecting);

    AddMainLog("Error: cannot connect! (" + host + ":" + port + ")", Colors.Error);
    if (!no_fallback)
        FallBackToNextHost();
    Registering = false;
    NewAccountForm->WithdrawAccount();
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
    const TServerListItem redirecting = chosen_server;
    TryToConnect(CurrentPreferences.RedirectAddress, CurrentPreferences.ServerPort, false);
    chosen_server = redirecting;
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
