/*
 * Gives the member functions of ServerEvents bodies whose single statement is a call to
 * NotBuilt(). The constructor differs: it fills m_serv and returns normally, so an object can be
 * created and passed around, and NotBuilt() is reached when an event is delivered. The handlers
 * don't read their arguments, use m_serv or call one another. Nothing is remembered between calls,
 * so the order in which events arrive makes no difference here.
 */
#include "base/checks.h"
#include "lobby/server_events.h"

// The server comes by reference, so a caller must have one before it can create this object; there
// is no null case to handle.
ServerEvents::ServerEvents(Server& server) : m_serv(server) {}
// The parameters stay unnamed because the body doesn't use them, which avoids warnings about
// unused arguments. Their types must still match the declaration in the class exactly, or the
// definition won't compile.
void ServerEvents::OnConnected(const wxString&, const wxString&, bool, const wxString&, bool)
{
    NotBuilt();
}
void ServerEvents::OnDisconnected()
{
    NotBuilt();
}
void ServerEvents::OnLogin()
{
    NotBuilt();
}
void ServerEvents::OnLoginInfoComplete()
{
    NotBuilt();
}
void ServerEvents::OnAcceptAgreement(const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnRedirect(const wxString&, int, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnMotd(const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnPong(int)
{
    NotBuilt();
}
void ServerEvents::OnNewUser(const wxString&, const wxString&, int)
{
    NotBuilt();
}
void ServerEvents::OnUserStatus(const wxString&, const UserStatus&)
{
    NotBuilt();
}
void ServerEvents::OnUserQuit(const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnServerMessage(const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnServerMessageBox(const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnUnknownCommand(const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnJoinChannelResult(bool, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnChannelJoin(const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnUserJoinChannel(const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnChannelPart(const wxString&, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnChannelTopic(const wxString&, const wxString&, const wxString&, int)
{
    NotBuilt();
}
void ServerEvents::OnChannelSaid(const wxString&, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnChannelAction(const wxString&, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnChannelMessage(const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnChannelList(const wxString&, int, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnPrivateMessage(const wxString&, const wxString&, bool)
{
    NotBuilt();
}
void ServerEvents::OnRing(const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnMutelistBegin(const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnMutelistItem(const wxString&, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnMutelistEnd(const wxString&)
{
    NotBuilt();
}
// Neighbouring parameters share a type, so the compiler can't notice two swapped numbers or texts;
// callers must go by position. NatType is the exception: an int doesn't convert to it by itself,
// so a raw number needs a step such as NatTypeFromInt(), which rejects values outside the enum.
void ServerEvents::OnBattleOpened(int, bool, NatType, const wxString&, const wxString&, int, int, bool, int,
                                  const wxString&, const wxString&, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnBattleClosed(int)
{
    NotBuilt();
}
// The two overloads are told apart by their arguments: a call with only an id picks the one below,
// a call with five values picks this one.
void ServerEvents::OnBattleInfoUpdated(int, int, bool, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnBattleInfoUpdated(int)
{
    NotBuilt();
}
void ServerEvents::OnSetBattleInfo(int, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnUserJoinedBattle(int, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnUserLeftBattle(int, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnJoinedBattle(int, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnHostedBattle(int)
{
    NotBuilt();
}
void ServerEvents::OnStartHostedBattle(int)
{
    NotBuilt();
}
void ServerEvents::OnKickedFromBattle()
{
    NotBuilt();
}
void ServerEvents::OnBattleStartRectAdd(int, int, int, int, int, int)
{
    NotBuilt();
}
void ServerEvents::OnBattleStartRectRemove(int, int)
{
    NotBuilt();
}
void ServerEvents::OnBattleEnableAllUnits(int)
{
    NotBuilt();
}
void ServerEvents::OnBattleEnableUnit(int, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnBattleDisableUnit(int, const wxString&, int)
{
    NotBuilt();
}
// Takes the status by value, while the bot handlers below take a const reference; either way the
// caller's object stays unchanged.
void ServerEvents::OnClientBattleStatus(int, const wxString&, UserBattleStatus)
{
    NotBuilt();
}
void ServerEvents::OnBattleAddBot(int, const wxString&, const UserBattleStatus&)
{
    NotBuilt();
}
void ServerEvents::OnBattleUpdateBot(int, const wxString&, const UserBattleStatus&)
{
    NotBuilt();
}
void ServerEvents::OnBattleRemoveBot(int, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnSaidBattle(int, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnBattleAction(int, const wxString&, const wxString&)
{
    NotBuilt();
}
void ServerEvents::OnRequestBattleStatus(int)
{
    NotBuilt();
}
void ServerEvents::OnHostExternalUdpPort(int)
{
    NotBuilt();
}
void ServerEvents::OnMyExternalUdpSourcePort(int)
{
    NotBuilt();
}
void ServerEvents::OnMyInternalUdpSourcePort(int)
{
    NotBuilt();
}
void ServerEvents::OnClientIPPort(const wxString&, const wxString&, int)
{
    NotBuilt();
}
// Wants the objects themselves, where the handlers above get ids and nicks, so the caller must
// have looked up both beforehand.
void ServerEvents::AutoKickCheck(Battle&, User&)
{
    NotBuilt();
}
