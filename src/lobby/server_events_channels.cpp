// Channels and chat.

#include "base/checks.h"
#include "base/convert.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/server_events.h"
#include "lobby/user.h"
#include "lobby/user_actions.h"
#include "ui/ui.h"

#include <wx/intl.h>

// Keeps the channels in step with the server and passes on what is said in them. A successful join
// creates the channel and empties it; then OnChannelJoin fills in those present one by one, and
// OnChannelUsersComplete tells the windows that the list is whole. Later arrivals and departures
// go through OnUserJoinChannel and OnChannelPart. Talk in channels must first get past
// IsChatIgnored, while private messages have an ignore action of their own. The mute list touches
// no channel and goes straight to the windows.
void ServerEvents::OnJoinChannelResult(bool success, const wxString& channel, const wxString& reason)
{
    LOG_ENTRY();
    if (!success)
        return ui().OnJoinChannelFailed(channel, reason);
    Channel& joined = m_serv._AddChannel(channel);
    // After a second join the server tells anew who is there.
    while (joined.GetNumUsers() > 0)
        joined.RemoveUser(joined.GetUserAt(0).GetNick());
    joined.SetPassword(m_serv.GetChannelKey(channel));
    ui().OnJoinedChannelSuccessful(joined);
}

// Meant for those who were there before the player. They are entered with Channel::OnChannelJoin,
// whereas somebody who arrives later goes through Channel::Joined.
void ServerEvents::OnChannelJoin(const wxString& channel, const wxString& nick)
{
    LOG_ENTRY();
    Channel& joined = m_serv.GetChannel(channel);
    // One unknown nick in the list of those present is no reason to leave out the others.
    if (m_serv.UserExists(nick) && !joined.UserExists(nick))
        joined.OnChannelJoin(m_serv.GetUser(nick));
}

void ServerEvents::OnChannelUsersComplete(const wxString& channel)
{
    ui().OnChannelUsersComplete(m_serv.GetChannel(channel));
}

void ServerEvents::OnUserJoinChannel(const wxString& channel, const wxString& nick)
{
    LOG_ENTRY();
    User& user = m_serv.GetUser(nick);
    Channel& joined = m_serv.GetChannel(channel);
    // The page would show him twice, and one of the two for ever.
    if (!joined.UserExists(nick))
        joined.Joined(user);
}

void ServerEvents::OnChannelPart(const wxString& channel, const wxString& nick, const wxString& reason)
{
    LOG_ENTRY();
    // The channel needs the user himself, so he must still be known to the server object when his
    // departure is handled.
    User& user = m_serv.GetUser(nick);
    m_serv.GetChannel(channel).Left(user, reason);
}

void ServerEvents::OnChannelTopic(const wxString& channel, const wxString& nick, const wxString& topic, int)
{
    LOG_ENTRY();
    m_serv.GetChannel(channel).SetTopic(topic, nick);
}

bool ServerEvents::IsChatIgnored(const wxString& nick) const
{
    // The player always sees his own lines, even if his nick is in a group whose chat is ignored.
    return nick != m_serv.GetMe().GetNick() && useractions().UserHasAction(ActionIgnoreChat, nick);
}

void ServerEvents::OnChannelSaid(const wxString& channel, const wxString& nick, const wxString& message)
{
    LOG_ENTRY();
    // Checked ahead of the lookups, so an ignored line touches neither the user nor the channel.
    if (IsChatIgnored(nick))
        return;
    User& user = m_serv.GetUser(nick);
    m_serv.GetChannel(channel).Said(user, message);
}

void ServerEvents::OnChannelAction(const wxString& channel, const wxString& nick, const wxString& text)
{
    LOG_ENTRY();
    if (IsChatIgnored(nick))
        return;
    User& user = m_serv.GetUser(nick);
    m_serv.GetChannel(channel).DidAction(user, text);
}

void ServerEvents::OnChannelMessage(const wxString& channel, const wxString& text)
{
    ui().OnChannelMessage(channel, text);
}

void ServerEvents::OnChannelList(const wxString& channel, int users, const wxString& topic)
{
    ui().OnChannelList(channel, users, topic);
}

void ServerEvents::OnPrivateMessage(const wxString& nick, const wxString& message, bool from_me)
{
    LOG_ENTRY();
    User& user = m_serv.GetUser(nick);
    // What the player has written himself is shown even if the other one's messages are ignored.
    // ActionIgnorePm is separate from ActionIgnoreChat: ignoring somebody in channels does not
    // silence his private messages.
    if (from_me || !useractions().UserHasAction(ActionIgnorePm, nick))
        ui().OnUserSaid(user, message, from_me);
}

void ServerEvents::OnRing(const wxString& nick)
{
    ui().OnRing(nick);
}

void ServerEvents::OnMutelistBegin(const wxString& channel)
{
    Ui::ShowMutelistLine(channel + _(" mutelist"), _("Begin mutelist for ") + channel);
}

void ServerEvents::OnMutelistItem(const wxString&, const wxString& nick, const wxString& remaining)
{
    // The server sends seconds or the word "indefinite". The division drops the remainder and one
    // is added, so a mute about to end does not show 0 minutes: 59 gives 1, 60 gives 2 and 150
    // gives 3.
    const wxString time =
        remaining == "indefinite"
            ? _(" indefinite time remaining")
            : wxString::Format(_(" %d minutes remaining"), static_cast<int>(StringToLong(remaining) / 60 + 1));
    Ui::ShowMutelistLine("Mutelist", nick + time);
}

void ServerEvents::OnMutelistEnd(const wxString& channel)
{
    Ui::ShowMutelistLine("Mutelist", _("End mutelist for ") + channel);
}
