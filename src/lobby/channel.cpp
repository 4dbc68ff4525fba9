/*
 * Passes the player's words for one channel on to the server, and turns what is reported about the
 * channel into changes of its user list or topic, followed by a call to the `Ui`. The ban rules
 * live here on the client: each user who is added is checked against a set of nicks and a pattern,
 * and a kick is a private message to ChanServ. Typed lines enter through `ExecuteSayCommand`,
 * which finds most commands in a table.
 */
#include "lobby/channel.h"

#include "base/checks.h"
#include "base/version.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "ui/ui.h"

namespace
{
/// The server's channel service.
const wxString chan_serv = "ChanServ";
} // namespace

Channel::Channel(Server& server, Ui& ui) : m_serv(server), m_ui(ui) {}

Channel::~Channel()
{
    Ui::DetachChatPanel(*this);
}

User& Channel::GetMe() const
{
    return m_serv.GetMe();
}

void Channel::Say(const wxString& text)
{
    LOG_ENTRY();
    m_serv.SayChannel(m_name, text);
}

void Channel::DoAction(const wxString& text)
{
    LOG_ENTRY();
    m_serv.DoActionChannel(m_name, text);
}

void Channel::Leave()
{
    m_serv.PartChannel(m_name);
}

void Channel::AddUser(User& user)
{
    UserList::AddUser(user);
    CheckBanned(user.GetNick());
}

void Channel::OnChannelJoin(User& user)
{
    AddUser(user);
    m_ui.OnChannelJoin(*this, user);
}

void Channel::Joined(User& user)
{
    AddUser(user);
    m_ui.OnUserJoinedChannel(*this, user);
}

// This only takes the user off the list. The object must still live for the call to the `Ui`, so
// `Server::_RemoveUser` deletes it afterwards.
void Channel::Left(User& user, const wxString& reason)
{
    RemoveUser(user.GetNick());
    m_ui.OnUserLeftChannel(*this, user, reason);
}

void Channel::SetTopic(const wxString& topic, const wxString& nick)
{
    m_topic = topic;
    m_topic_nick = nick;
    m_ui.OnChannelTopic(*this, nick, topic);
}

void Channel::Said(User& user, const wxString& text)
{
    m_ui.OnChannelSaid(*this, user, text);
}

void Channel::DidAction(User& user, const wxString& text)
{
    m_ui.OnChannelDidAction(*this, user, text);
}

// The unban pattern wins: with ban "^a" and unban "^ab", "ace" is banned and "abe" is not.
// `IsValid` is asked before `Matches`, because a pattern that failed to compile stays switched on.
bool Channel::IsBannedByPattern(const wxString& nick) const
{
    const bool banned = m_do_ban_regex && m_ban_regex.IsValid() && m_ban_regex.Matches(nick);
    return banned && !(m_do_unban_regex && m_unban_regex.IsValid() && m_unban_regex.Matches(nick));
}

bool Channel::IsBanned(const wxString& nick) const
{
    return nick != chan_serv && (m_banned_users.count(nick) > 0 || IsBannedByPattern(nick));
}

// The '#' is added here: for channel "main" and nick "bob", ChanServ gets "!kick #main bob".
void Channel::Kick(const wxString& nick)
{
    m_serv.SayPrivate(chan_serv, "!kick #" + m_name + " " + nick);
}

void Channel::CheckBanned(const wxString& nick)
{
    if (nick == chan_serv)
        return;
    if (m_banned_users.count(nick) > 0)
        Kick(nick);
    // Only the pattern has a message; a nick that is merely in the set gets the kick alone.
    if (!IsBannedByPattern(nick))
        return;
    Kick(nick);
    if (!m_ban_regex_msg.empty())
        m_serv.SayPrivate(nick, m_ban_regex_msg);
}

void Channel::Echo(const wxString& text)
{
    m_ui.OnChannelMessage(m_name, text);
}

void Channel::UsePattern(wxRegEx& regex, bool& in_use, const wxString& pattern)
{
    // An empty pattern switches the rule off; the old expression stays compiled but is not asked.
    in_use = !pattern.empty();
    // A pattern that is none is the player's mistake, not the program's.
    const wxLogNull silence;
    if (in_use && !regex.Compile(pattern, wxRE_ADVANCED))
        Echo("Invalid regular expression");
}

/// What the player may type into a channel's page, beside "/part".
struct Channel::Command
{
    const char* word;
    // False compares the exact letters: "/ME" is no command, while "/UserBan" is one.
    bool any_case;
    void (*run)(Channel& channel, const wxString& argument);

    static const Command all[];
};

const Channel::Command Channel::Command::all[] = {
    {"/me", false, [](Channel& channel, const wxString& action) { channel.DoAction(action); }},
    {"/sayver", false,
     [](Channel& channel, const wxString&) { channel.DoAction("is using Quennet v" + GetQuennetVersion()); }},
    {"/userban", true,
     [](Channel& channel, const wxString& nick)
     {
         channel.m_banned_users.insert(nick);
         channel.Kick(nick);
     }},
    {"/userunban", true, [](Channel& channel, const wxString& nick) { channel.m_banned_users.erase(nick); }},
    {"/banregex", true,
     [](Channel& channel, const wxString& pattern)
     {
         channel.Echo("/banregex " + pattern);
         // Setting a pattern kicks nobody by itself; it is tried when a user is added.
         channel.UsePattern(channel.m_ban_regex, channel.m_do_ban_regex, pattern);
     }},
    {"/unbanregex", true,
     [](Channel& channel, const wxString& pattern)
     {
         channel.Echo("/unbanregex " + pattern);
         channel.UsePattern(channel.m_unban_regex, channel.m_do_unban_regex, pattern);
     }},
    {"/checkban", true,
     [](Channel& channel, const wxString& nick)
     { channel.Echo(nick + (channel.IsBanned(nick) ? " is banned" : " is not banned")); }},
    {"/banregexmsg", true,
     [](Channel& channel, const wxString& message)
     {
         channel.Echo("/banregexmsg " + message);
         channel.m_ban_regex_msg = message;
     }},
};

bool Channel::ExecuteSayCommand(const wxString& line)
{
    // An empty line counts as carried out, though nothing is sent.
    if (line.empty())
        return true;
    if (line == "/part" || line == "/p")
    {
        Leave();
        Ui::DetachChatPanel(*this);
        return true;
    }
    wxString argument;
    // Without a space the whole line is the word and `argument` is empty, so a bare "/banregex"
    // switches that rule off.
    const wxString word = line.BeforeFirst(' ', &argument);
    for (const Command& command : Command::all)
    {
        if (word.IsSameAs(command.word, !command.any_case))
        {
            command.run(*this, argument);
            return true;
        }
    }
    return false;
}
