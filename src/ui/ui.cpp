#include "ui/ui.h"

#include "base/checks.h"

MainWindow& Ui::GetMainWindow() const
{
    NotBuilt();
}

Server& Ui::GetServer() const
{
    NotBuilt();
}

bool Ui::HasMainWindow() const
{
    NotBuilt();
}

bool Ui::HasServer() const
{
    NotBuilt();
}

bool Ui::IsConnected() const
{
    NotBuilt();
}

void Ui::ShowMainWindow()
{
    NotBuilt();
}

void Ui::OnMainWindowDestruct()
{
    NotBuilt();
}

void Ui::Connect()
{
    NotBuilt();
}

void Ui::ShowConnectWindow()
{
    NotBuilt();
}

void Ui::DoConnect(const wxString&, const wxString&, const wxString&)
{
    NotBuilt();
}

void Ui::Reconnect()
{
    NotBuilt();
}

void Ui::Disconnect()
{
    NotBuilt();
}

bool Ui::DoRegister(const wxString&, const wxString&, const wxString&, wxString&)
{
    NotBuilt();
}

void Ui::Quit()
{
    NotBuilt();
}

void Ui::OnUpdate(int)
{
    NotBuilt();
}

void Ui::OnConnected(Server&, const wxString&, const wxString&, bool)
{
    NotBuilt();
}

void Ui::OnLoggedIn()
{
    NotBuilt();
}

void Ui::OnDisconnected(Server&)
{
    NotBuilt();
}

bool Ui::IsOrvelCompatible()
{
    NotBuilt();
}

int Ui::TestHostPort(unsigned int)
{
    NotBuilt();
}

bool Ui::Ask(const wxString&, const wxString&)
{
    NotBuilt();
}

bool Ui::AskText(const wxString&, const wxString&, wxString&, long)
{
    NotBuilt();
}

bool Ui::AskText(const wxString&, const wxString&, wxString&)
{
    NotBuilt();
}

bool Ui::AskPassword(const wxString&, const wxString&, wxString&)
{
    NotBuilt();
}

void Ui::ShowMessage(const wxString&, const wxString&)
{
    NotBuilt();
}

bool Ui::IsOwnNick(const wxString&) const
{
    NotBuilt();
}

bool Ui::IsOwnUser(const User&) const
{
    NotBuilt();
}

void Ui::JoinChannel(const wxString&, const wxString&)
{
    NotBuilt();
}

void Ui::OnJoinedChannelSuccessful(Channel&)
{
    NotBuilt();
}

void Ui::OnChannelSaid(Channel&, const User&, const wxString&)
{
    NotBuilt();
}

void Ui::OnChannelDidAction(Channel&, const User&, const wxString&)
{
    NotBuilt();
}

void Ui::OnChannelTopic(Channel&, const wxString&, const wxString&)
{
    NotBuilt();
}

void Ui::OnChannelMessage(const wxString&, const wxString&)
{
    NotBuilt();
}

void Ui::OnUserJoinedChannel(Channel&, const User&)
{
    NotBuilt();
}

void Ui::OnChannelJoin(Channel&, const User&)
{
    NotBuilt();
}

void Ui::OnUserLeftChannel(Channel&, const User&, const wxString&)
{
    NotBuilt();
}

void Ui::OnUserOnline(User&)
{
    NotBuilt();
}

void Ui::OnUserOffline(User&)
{
    NotBuilt();
}

void Ui::OnUserStatusChanged(const User&)
{
    NotBuilt();
}

void Ui::OnUserSaid(User&, const wxString&, bool)
{
    NotBuilt();
}

void Ui::OnMotd(Server&, const wxString&)
{
    NotBuilt();
}

void Ui::OnUnknownCommand(Server&, const wxString&, const wxString&)
{
    NotBuilt();
}

void Ui::OnServerMessage(Server&, const wxString&)
{
    NotBuilt();
}

void Ui::OnRing(const wxString&)
{
    NotBuilt();
}

void Ui::OnAcceptAgreement(const wxString&)
{
    NotBuilt();
}

ChatPanel* Ui::GetChannelChatPanel(const wxString&) const
{
    NotBuilt();
}

ChatPanel* Ui::GetActiveChatPanel() const
{
    NotBuilt();
}

bool Ui::ExecuteSayCommand(const wxString&)
{
    NotBuilt();
}

void Ui::ConsoleHelp(const wxString&)
{
    NotBuilt();
}

void Ui::OnBattleOpened(IBattle&)
{
    NotBuilt();
}

void Ui::OnBattleClosed(IBattle&)
{
    NotBuilt();
}

void Ui::OnJoinedBattle(Battle&)
{
    NotBuilt();
}

void Ui::OnHostedBattle(Battle&)
{
    NotBuilt();
}

void Ui::OnUserJoinedBattle(IBattle&, const User&)
{
    NotBuilt();
}

void Ui::OnUserLeftBattle(IBattle&, const User&)
{
    NotBuilt();
}

void Ui::OnBattleInfoUpdated(IBattle&)
{
    NotBuilt();
}

void Ui::OnBattleInfoUpdatedKey(IBattle&, const wxString&)
{
    NotBuilt();
}

void Ui::OnUserBattleStatus(IBattle&, const User&)
{
    NotBuilt();
}

void Ui::OnRequestBattleStatus(IBattle&)
{
    NotBuilt();
}

void Ui::OnSaidBattle(IBattle&, const wxString&, const wxString&)
{
    NotBuilt();
}

void Ui::OnBattleAction(IBattle&, const wxString&, const wxString&)
{
    NotBuilt();
}

void Ui::OnBattleStarted(Battle&)
{
    NotBuilt();
}

void Ui::StartHostedBattle()
{
    NotBuilt();
}

bool Ui::StartSinglePlayerGame(SinglePlayerBattle&)
{
    NotBuilt();
}

bool Ui::WatchReplay(const wxString&)
{
    NotBuilt();
}

bool Ui::IsOrvelRunning() const
{
    NotBuilt();
}

void Ui::OnOrvelStarting()
{
    NotBuilt();
}

void Ui::OnOrvelTerminated(bool)
{
    NotBuilt();
}

void Ui::ReloadGarvik()
{
    NotBuilt();
}

void Ui::ReloadPresetList()
{
    NotBuilt();
}

void Ui::OpenWebBrowser(const wxString&)
{
    NotBuilt();
}

Ui& ui()
{
    NotBuilt();
}
