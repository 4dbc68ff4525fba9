#pragma once

#include "moxwell/lobby/line.h"

/// One handler for each command of the server, named after it; the table is in remote_commands.cpp.
///
/// A handler drops its line by throwing `Ambiguous`. One that opens a dialog lets later lines through: afterwards
/// its user, battle or connection may be gone.
namespace Remote
{
// remote_login.cpp
void OnZarnServer(const Line& line);
void OnRedirect(const Line& line);
void OnAgreement(const Line& line);
void OnAgreementEnd(const Line& line);
void OnDenied(const Line& line);
void OnAccepted(const Line& line);
void OnMotd(const Line& line);
void OnLoginInfoEnd(const Line& line);
void OnRegistrationAccepted(const Line& line);
void OnRegistrationDenied(const Line& line);
void OnOfferFile(const Line& line);
void OnPong(const Line& line);
void OnAcquireUserId(const Line& line);

// remote_users.cpp
void OnAddUser(const Line& line);
void OnRemoveUser(const Line& line);
void OnJoin(const Line& line);
void OnJoinFailed(const Line& line);
void OnClients(const Line& line);
void OnChannel(const Line& line);
void OnEndOfChannels(const Line& line);
void OnJoined(const Line& line);
void OnLeft(const Line& line);
void OnForceLeaveChannel(const Line& line);
void OnChannelTopic(const Line& line);
void OnMuteListBegin(const Line& line);
void OnMuteList(const Line& line);
void OnMuteListEnd(const Line& line);

// remote_chat.cpp
void OnSaid(const Line& line);
void OnSaidEx(const Line& line);
void OnChannelMessage(const Line& line);
void OnSaidPrivate(const Line& line);
void OnSayPrivate(const Line& line);
void OnRing(const Line& line);
void OnBroadcast(const Line& line);
void OnServerMsg(const Line& line);
void OnServerMsgBox(const Line& line);

// remote_battles.cpp
void OnBattleOpened(const Line& line);
void OnBattleClosed(const Line& line);
void OnJoinedBattle(const Line& line);
void OnLeftBattle(const Line& line);
void OnUpdateBattleInfo(const Line& line);
void OnClientStatus(const Line& line);

// remote_joining.cpp
void OnOpenBattle(const Line& line);
void OnOpenBattleFailed(const Line& line);
void OnJoinBattle(const Line& line);
void OnJoinBattleFailed(const Line& line);
void OnRequestBattleStatus(const Line& line);
void OnUdpSourcePort(const Line& line);
void OnClientIpPort(const Line& line);
void OnHostPort(const Line& line);

// remote_battle_room.cpp
void OnAddBot(const Line& line);
void OnRemoveBot(const Line& line);
void OnUpdateBot(const Line& line);
void OnAddStartRect(const Line& line);
void OnRemoveStartRect(const Line& line);
void OnClientBattleStatus(const Line& line);
void OnUpdateBattleDetails(const Line& line);
void OnSetScriptTags(const Line& line);
void OnRemoveScriptTags(const Line& line);
void OnDisableUnits(const Line& line);
void OnEnableUnits(const Line& line);
void OnEnableAllUnits(const Line& line);
void OnForceQuitBattle(const Line& line);
void OnSaidBattle(const Line& line);
void OnSaidBattleEx(const Line& line);
void OnScriptStart(const Line& line);
void OnScript(const Line& line);
void OnScriptEnd(const Line& line);

// remote_grades.cpp
void OnMapGrades(const Line& line);
void OnMapGradesFailed(const Line& line);
} // namespace Remote

/// Writes the failure message, for a handler that has more to do afterwards.
void ReportAmbiguous(int check = Ambiguous::unnumbered);
