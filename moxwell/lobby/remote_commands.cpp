// What every line of the server passes through on its way to its handler.

#include "moxwell/lobby/remote_commands.h"

#include "common/lobby_commands.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"

#include <wx/scopeguard.h>

#include <unordered_map>

namespace
{
// Dispatch looks up the handler here, and WithoutRepeatedSecrets uses the same table to tell known
// commands from unknown ones. The match is exact, including case. A new command needs an entry
// here and a declaration in the header; if its line can repeat what the player said to a bot, it
// must also be excepted in WithoutRepeatedSecrets, as SAYPRIVATE is.
const std::unordered_map<wxString, void (*)(const Line&)> handlers = {
    {"ZARNSERVER", Remote::OnZarnServer},
    {"REDIRECT", Remote::OnRedirect},
    {"AGREEMENT", Remote::OnAgreement},
    {"AGREEMENTEND", Remote::OnAgreementEnd},
    {"DENIED", Remote::OnDenied},
    {"ACCEPTED", Remote::OnAccepted},
    {"MOTD", Remote::OnMotd},
    {"LOGININFOEND", Remote::OnLoginInfoEnd},
    {"REGISTRATIONACCEPTED", Remote::OnRegistrationAccepted},
    {"REGISTRATIONDENIED", Remote::OnRegistrationDenied},
    {"OFFERFILE", Remote::OnOfferFile},
    {"PONG", Remote::OnPong},
    {"ACQUIREUSERID", Remote::OnAcquireUserId},

    {"ADDUSER", Remote::OnAddUser},
    {"REMOVEUSER", Remote::OnRemoveUser},
    {"JOIN", Remote::OnJoin},
    {"JOINFAILED", Remote::OnJoinFailed},
    {"CLIENTS", Remote::OnClients},
    {"CHANNEL", Remote::OnChannel},
    {"ENDOFCHANNELS", Remote::OnEndOfChannels},
    {"JOINED", Remote::OnJoined},
    {"LEFT", Remote::OnLeft},
    {"FORCELEAVECHANNEL", Remote::OnForceLeaveChannel},
    {"CHANNELTOPIC", Remote::OnChannelTopic},
    {"MUTELISTBEGIN", Remote::OnMuteListBegin},
    {"MUTELIST", Remote::OnMuteList},
    {"MUTELISTEND", Remote::OnMuteListEnd},

    {"SAID", Remote::OnSaid},
    {"SAIDEX", Remote::OnSaidEx},
    {"CHANNELMESSAGE", Remote::OnChannelMessage},
    {"SAIDPRIVATE", Remote::OnSaidPrivate},
    {"SAYPRIVATE", Remote::OnSayPrivate},
    {"RING", Remote::OnRing},
    {"BROADCAST", Remote::OnBroadcast},
    {"SERVERMSG", Remote::OnServerMsg},
    {"SERVERMSGBOX", Remote::OnServerMsgBox},

    {"BATTLEOPENED", Remote::OnBattleOpened},
    {"BATTLECLOSED", Remote::OnBattleClosed},
    {"JOINEDBATTLE", Remote::OnJoinedBattle},
    {"LEFTBATTLE", Remote::OnLeftBattle},
    {"UPDATEBATTLEINFO", Remote::OnUpdateBattleInfo},
    {"CLIENTSTATUS", Remote::OnClientStatus},

    {"OPENBATTLE", Remote::OnOpenBattle},
    {"OPENBATTLEFAILED", Remote::OnOpenBattleFailed},
    {"JOINBATTLE", Remote::OnJoinBattle},
    {"JOINBATTLEFAILED", Remote::OnJoinBattleFailed},
    {"REQUESTBATTLESTATUS", Remote::OnRequestBattleStatus},
    {"UDPSOURCEPORT", Remote::OnUdpSourcePort},
    {"CLIENTIPPORT", Remote::OnClientIpPort},
    {"HOSTPORT", Remote::OnHostPort},

    {"ADDBOT", Remote::OnAddBot},
    {"REMOVEBOT", Remote::OnRemoveBot},
    {"UPDATEBOT", Remote::OnUpdateBot},
    {"ADDSTARTRECT", Remote::OnAddStartRect},
    {"REMOVESTARTRECT", Remote::OnRemoveStartRect},
    {"CLIENTBATTLESTATUS", Remote::OnClientBattleStatus},
    {"UPDATEBATTLEDETAILS", Remote::OnUpdateBattleDetails},
    {"SETSCRIPTTAGS", Remote::OnSetScriptTags},
    {"REMOVESCRIPTTAGS", Remote::OnRemoveScriptTags},
    {"DISABLEUNITS", Remote::OnDisableUnits},
    {"ENABLEUNITS", Remote::OnEnableUnits},
    {"ENABLEALLUNITS", Remote::OnEnableAllUnits},
    {"FORCEQUITBATTLE", Remote::OnForceQuitBattle},
    {"SAIDBATTLE", Remote::OnSaidBattle},
    {"SAIDBATTLEEX", Remote::OnSaidBattleEx},
    {"SCRIPTSTART", Remote::OnScriptStart},
    {"SCRIPT", Remote::OnScript},
    {"SCRIPTEND", Remote::OnScriptEnd},

    {"MAPGRADES", Remote::OnMapGrades},
    {"MAPGRADESFAILED", Remote::OnMapGradesFailed},
};

bool IsEchoed(const wxString& text)
{
    // The whole line is compared, so the filter catches a bare "PONG" but not one with a message
    // ID in front.
    if (!MainForm->DebugMode || (MainForm->FilterPingPong && text == "PONG"))
        return false;
    return text != "ACQUIREUSERID" || (MyClient && MyClient->GetAccess());
}

/// What a server says itself holds no password. But it repeats what was said to a bot, and perhaps what it can't read.
wxString WithoutRepeatedSecrets(const wxString& text)
{
    const Line line(text);
    // With a message ID the command is the second word: in "#12 SAID main Bob hello" it is word 1,
    // not word 0.
    const wxString word = line.Word(line.Word(0).StartsWith("#") ? 1 : 0);
    // Known commands are logged unchanged. SAYPRIVATE and whatever isn't in the table go through
    // LineForLog first.
    return handlers.contains(word) && word != "SAYPRIVATE" ? text : LineForLog(text);
}

// Runs the handler for one line, with the message ID already split off. An Ambiguous thrown by the
// handler ends here as a message in the main log, so one bad line doesn't stop the following ones.
// Other exceptions pass through to the caller.
void Dispatch(const Line& line)
{
    // Returns before the guard is made, so an empty line leaves LastCommand as it was.
    if (line.Count() == 0)
        return;
    // Afterwards, and whatever the handler does: it may ask for the command before its own.
    const auto remember_command = wxMakeGuard([&line] { MainForm->LastCommand = line.Word(0); });

    // The guard already exists at this point, so an unknown command becomes the LastCommand too.
    const auto handler = handlers.find(line.Word(0));
    if (handler == handlers.end())
        return MainForm->AddMainLog("Error: Server sent unknown or invalid command!", Colors.Error);
    try
    {
        handler->second(line);
    }
    catch (const Ambiguous& failure)
    {
        ReportAmbiguous(failure.check);
    }
}
} // namespace

// Dispatch calls this for a handler that threw. A handler that still has to answer the server,
// such as OnOpenBattle with its LEAVEBATTLE, calls it directly, because throwing would skip the
// rest. The number is added to the message only if the failed check has one.
void ReportAmbiguous(int check)
{
    const wxString message = "Error: Server sent ambiguous command!";
    if (check == Ambiguous::unnumbered)
        MainForm->AddMainLog(message, Colors.Error);
    else
        MainForm->AddMainLog(message, Colors.Error, check);
}

// Takes a line through the script hook, the debug echo and the splitting off of the message ID,
// then hands it to Dispatch.
void TMainForm::ProcessRemoteCommand(const wxString& line)
{
    // Both values are needed: the state alone would look unchanged if the script dropped the
    // connection and a new one had reached the same state.
    const auto before = std::pair(ConnectionState, Connection->Serial());
    // From here on the script's result counts, not the line received: the echo and the handler
    // both get the text as the script returned it.
    const wxString text = ScriptHandleIn(line);
    // The script has ended the connection that the line belongs to.
    if (before != std::pair(ConnectionState, Connection->Serial()))
        return;
    if (IsEchoed(text))
        AddMainLog("Server: \"" + WithoutRepeatedSecrets(text) + "\"", Colors.Data);
    if (!text.StartsWith("#"))
        return Dispatch(Line(text));

    wxString rest;
    // "#12 SAID main Bob hello" gives the ID 12 and leaves "SAID main Bob hello" in rest. If there
    // is no space, rest stays empty and Dispatch has nothing to do. "#x" is no whole number, so
    // the line is dropped with an error.
    const std::optional<int> message_id = WholeInteger(text.BeforeFirst(' ', &rest).Mid(1));
    if (!message_id)
        return AddMainLog("Error: invalid message ID. Ignoring command ...", Colors.Error);
    Dispatch(Line(rest, *message_id));
}
