#include "base/checks.h"
#include "lobby/server_events.h"
#include "lobby/zarn_server.h"

ZarnServer::ZarnServer() : m_se(new ServerEvents(*this)) {}
ZarnServer::~ZarnServer() = default;
void ZarnServer::OnConnected(Socket*)
{
    NotBuilt();
}
void ZarnServer::OnDisconnected(Socket*)
{
    NotBuilt();
}
void ZarnServer::OnDataReceived(Socket*)
{
    NotBuilt();
}
bool ZarnServer::ExecuteSayCommand(const wxString&)
{
    NotBuilt();
}
void ZarnServer::SetSocket(Socket*)
{
    NotBuilt();
}
bool ZarnServer::Register(const wxString&, int, const wxString&, const wxString&, wxString&)
{
    NotBuilt();
}
void ZarnServer::AcceptAgreement()
{
    NotBuilt();
}
void ZarnServer::Connect(const wxString&, int)
{
    NotBuilt();
}
void ZarnServer::Disconnect()
{
    NotBuilt();
}
bool ZarnServer::IsConnected()
{
    NotBuilt();
}
void ZarnServer::Login()
{
    NotBuilt();
}
void ZarnServer::Logout()
{
    NotBuilt();
}
bool ZarnServer::IsOnline() const
{
    NotBuilt();
}
void ZarnServer::Update(int)
{
    NotBuilt();
}
void ZarnServer::JoinChannel(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::PartChannel(const wxString&)
{
    NotBuilt();
}
void ZarnServer::DoActionChannel(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::SayChannel(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::SayPrivate(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::DoActionPrivate(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::SayBattle(int, const wxString&)
{
    NotBuilt();
}
void ZarnServer::DoActionBattle(int, const wxString&)
{
    NotBuilt();
}
void ZarnServer::Ring(const wxString&)
{
    NotBuilt();
}
void ZarnServer::SetChannelTopic(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::SetChannelKey(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::ModeratorMute(const wxString&, const wxString&, int, bool)
{
    NotBuilt();
}
void ZarnServer::ModeratorUnmute(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::ModeratorKick(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::ModeratorGetIP(const wxString&)
{
    NotBuilt();
}
void ZarnServer::ModeratorGetLastLogin(const wxString&)
{
    NotBuilt();
}
void ZarnServer::ModeratorGetLastIP(const wxString&)
{
    NotBuilt();
}
void ZarnServer::ModeratorFindByIP(const wxString&)
{
    NotBuilt();
}
void ZarnServer::AdminSetBotMode(const wxString&, bool)
{
    NotBuilt();
}
void ZarnServer::HostBattle(const BattleOptions&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::JoinBattle(int, const wxString&)
{
    NotBuilt();
}
void ZarnServer::LeaveBattle(int)
{
    NotBuilt();
}
void ZarnServer::StartHostedBattle()
{
    NotBuilt();
}
void ZarnServer::ForceSide(int, User&, int)
{
    NotBuilt();
}
void ZarnServer::ForceTeam(int, User&, int)
{
    NotBuilt();
}
void ZarnServer::ForceAlly(int, User&, int)
{
    NotBuilt();
}
void ZarnServer::ForceColour(int, User&, const wxColour&)
{
    NotBuilt();
}
void ZarnServer::ForceSpectator(int, User&, bool)
{
    NotBuilt();
}
void ZarnServer::BattleKickPlayer(int, User&)
{
    NotBuilt();
}
void ZarnServer::SetHandicap(int, User&, int)
{
    NotBuilt();
}
void ZarnServer::AddBot(int, const wxString&, const UserBattleStatus&)
{
    NotBuilt();
}
void ZarnServer::RemoveBot(int, User&)
{
    NotBuilt();
}
void ZarnServer::UpdateBot(int, User&, const UserBattleStatus&)
{
    NotBuilt();
}
void ZarnServer::SendHostInfo(int)
{
    NotBuilt();
}
void ZarnServer::SendHostInfo(const wxString&)
{
    NotBuilt();
}
void ZarnServer::SendRaw(const wxString&)
{
    NotBuilt();
}
void ZarnServer::SendUserPosition(User&)
{
    NotBuilt();
}
void ZarnServer::RequestInGameTime(const wxString&)
{
    NotBuilt();
}
Battle* ZarnServer::GetCurrentBattle()
{
    NotBuilt();
}
void ZarnServer::RequestChannels()
{
    NotBuilt();
}
void ZarnServer::SendMyBattleStatus(const UserBattleStatus&)
{
    NotBuilt();
}
void ZarnServer::SendMyUserStatus()
{
    NotBuilt();
}
bool ZarnServer::IsPasswordHash(const wxString&) const
{
    NotBuilt();
}
wxString ZarnServer::GetPasswordHash(const wxString&) const
{
    NotBuilt();
}
void ZarnServer::Ping()
{
    NotBuilt();
}
User& ZarnServer::GetMe()
{
    NotBuilt();
}
int ZarnServer::TestOpenPort(unsigned)
{
    NotBuilt();
}
void ZarnServer::SendScriptToProxy(const wxString&)
{
    NotBuilt();
}
void ZarnServer::SendCmd(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::RelayCmd(const wxString&, const wxString&)
{
    NotBuilt();
}
void ZarnServer::FinalizeJoinBattle()
{
    NotBuilt();
}
void ZarnServer::ParseLine(const wxString&)
{
    NotBuilt();
}
void ZarnServer::ExecuteCommand(const wxString&, const wxString&, long)
{
    NotBuilt();
}
void ZarnServer::MatchPong(int)
{
    NotBuilt();
}
void ZarnServer::CheckPingTimeouts()
{
    NotBuilt();
}
int ZarnServer::UdpPing(int, const wxString&, int, const wxString&)
{
    NotBuilt();
}
void ZarnServer::UdpPingTheServer(const wxString&)
{
    NotBuilt();
}
void ZarnServer::UdpPingAllClients()
{
    NotBuilt();
}
