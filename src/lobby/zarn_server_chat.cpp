// What the client says, and what moderators order.

#include "base/checks.h"
#include "base/convert.h"
#include "lobby/status_words.h"
#include "lobby/user.h"
#include "lobby/zarn_server.h"

// Turns chat, moderation and status requests into protocol lines: each method joins its arguments
// with blanks and hands the command word and that text to SendCmd. Free text such as a message or
// a reason goes last, because the blanks in it could not be told from separators. No method here
// looks at an answer; what the server replies comes in later as commands of its own. JoinChannel
// is the one that also keeps something, the channel's key.
void ZarnServer::SayChannel(const wxString& channel, const wxString& text)
{
    LOG_ENTRY();
    SendCmd("SAY", channel + " " + text);
}

void ZarnServer::DoActionChannel(const wxString& channel, const wxString& text)
{
    LOG_ENTRY();
    SendCmd("SAYEX", channel + " " + text);
}

void ZarnServer::SayPrivate(const wxString& nick, const wxString& text)
{
    LOG_ENTRY();
    SendCmd("SAYPRIVATE", nick + " " + text);
}

void ZarnServer::DoActionPrivate(const wxString& nick, const wxString& text)
{
    LOG_ENTRY();
    SendCmd("SAYPRIVATEEX", nick + " " + text);
}

// The id is not used: the command names no battle, so the text goes to the one the client is in.
void ZarnServer::SayBattle(int, const wxString& text)
{
    LOG_ENTRY();
    SendCmd("SAYBATTLE", text);
}

void ZarnServer::DoActionBattle(int, const wxString& text)
{
    LOG_ENTRY();
    SendCmd("SAYBATTLEEX", text);
}

void ZarnServer::Ring(const wxString& nick)
{
    LOG_ENTRY();
    SendCmd("RING", nick);
}

void ZarnServer::JoinChannel(const wxString& channel, const wxString& key)
{
    LOG_ENTRY(channel);
    // Joining again replaces the key kept for this channel.
    m_channel_keys[channel] = key;
    SendCmd("JOIN", channel + " " + key);
}

void ZarnServer::PartChannel(const wxString& channel)
{
    LOG_ENTRY(channel);
    SendCmd("LEAVE", channel);
}

void ZarnServer::SetChannelTopic(const wxString& channel, const wxString& topic)
{
    wxString line = topic;
    line.Replace("\n", "\\n");
    SendCmd("CHANNELTOPIC", channel + " " + line);
}

void ZarnServer::SetChannelKey(const wxString& channel, const wxString& key)
{
    SendCmd("SETCHANNELKEY", channel + " " + key);
}

void ZarnServer::RequestChannels()
{
    SendCmd("CHANNELS");
}

void ZarnServer::ModeratorKick(const wxString& nick, const wxString& reason)
{
    SendCmd("KICKUSER", nick + " " + reason);
}

void ZarnServer::ModeratorMute(const wxString& channel, const wxString& nick, int minutes, bool by_address)
{
    // With 5 minutes and by_address set, the parameters read "channel nick 5 ip".
    SendCmd("MUTE", channel + " " + nick + " " + IntToWxString(minutes) + (by_address ? " ip" : ""));
}

void ZarnServer::ModeratorUnmute(const wxString& channel, const wxString& nick)
{
    SendCmd("UNMUTE", channel + " " + nick);
}

void ZarnServer::ModeratorGetIP(const wxString& nick)
{
    SendCmd("GETIP", nick);
}

void ZarnServer::ModeratorGetLastLogin(const wxString& nick)
{
    SendCmd("GETLASTLOGINTIME", nick);
}

void ZarnServer::ModeratorGetLastIP(const wxString& nick)
{
    SendCmd("GETLASTIP", nick);
}

void ZarnServer::ModeratorFindByIP(const wxString& address)
{
    SendCmd("FINDIP", address);
}

void ZarnServer::AdminSetBotMode(const wxString& nick, bool bot)
{
    SendCmd("SETBOTMODE", nick + (bot ? " 1" : " 0"));
}

void ZarnServer::RequestInGameTime(const wxString& nick)
{
    SendCmd("GETINGAMETIME", nick);
}

void ZarnServer::AcceptAgreement()
{
    SendCmd("CONFIRMAGREEMENT");
}

void ZarnServer::SendRaw(const wxString& text)
{
    // The whole text takes the command's place, parameters included.
    SendCmd(text);
}

void ZarnServer::SendMyUserStatus()
{
    LOG_ENTRY();
    SendCmd("MYSTATUS", ConvertToWxString(UserStatusToInt(GetMe().GetStatus())));
}
