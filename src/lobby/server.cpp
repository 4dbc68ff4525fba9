/*
 * Owns the users, channels and battles of one connection. The add methods create a record only
 * when its key is new; the remove methods take it off its list, deal with what still refers to it,
 * and delete it last. The lists only hold references, so a record has to leave its list before it
 * is deleted.
 */
#include "lobby/server.h"

#include "base/checks.h"
#include "battle/battle.h"
#include "lobby/channel.h"
#include "lobby/user.h"
#include "ui/ui.h"

// Members are initialised in the order of their declaration, so `m_battles` isn't constructed yet
// here and only its address may be used.
Server::Server() : battles_iter(new BattleList_Iter(&m_battles)) {}

/// The windows are told nothing: the connection has ended before.
Server::~Server()
{
    for (battles_iter->IteratorBegin(); Battle* battle = battles_iter->GetNextBattle();)
    {
        m_battles.RemoveBattle(battle->GetBattleId());
        delete battle;
    }
    while (m_users.GetNumUsers() > 0)
    {
        // Each pass takes whichever user is first now, so no index goes stale while the list
        // shrinks.
        User& user = m_users.GetUserAt(0);
        m_users.RemoveUser(user.GetNick());
        delete &user;
    }
    while (m_channels.GetNumChannels() > 0)
    {
        Channel& channel = m_channels.GetChannelByIndex(0);
        m_channels.RemoveChannel(channel.GetName());
        delete &channel;
    }
    delete battles_iter;
    Ui::DetachChatPanel(*this);
}

void Server::SetSocket(Socket* socket)
{
    ASSERT_LOGIC(!socket || !IsConnected(), "Not connected");
    m_sock = socket;
}

User& Server::_AddUser(const wxString& nick)
{
    if (!UserExists(nick))
        m_users.AddUser(*new User(nick, *this));
    return GetUser(nick);
}

void Server::_RemoveUser(const wxString& nick)
{
    // An unknown nick is ignored here, whereas `_RemoveChannel` throws on an unknown name.
    if (!UserExists(nick))
        return;
    User& user = GetUser(nick);
    m_users.RemoveUser(nick);
    for (unsigned i = 0; i < m_channels.GetNumChannels(); ++i)
    {
        Channel& channel = m_channels.GetChannelByIndex(i);
        if (channel.UserExists(nick))
            channel.Left(user, "server idiocy");
    }
    if (Battle* battle = user.GetBattle())
        battle->RemoveUser(nick);
    // This comes last, because the channels hand the user on to the `Ui` and his battle is found
    // through him.
    delete &user;
}

Channel& Server::GetChannel(const wxString& name) const
{
    return m_channels.GetChannel(name);
}

bool Server::ChannelExists(const wxString& name) const
{
    return m_channels.ChannelExists(name);
}

int Server::GetNumChannels() const
{
    return static_cast<int>(m_channels.GetNumChannels());
}

Channel& Server::GetChannelAt(int index)
{
    return m_channels.GetChannelByIndex(index);
}

Channel& Server::_AddChannel(const wxString& name)
{
    if (!ChannelExists(name))
    {
        auto* channel = new Channel(*this, ui());
        // The list takes its key from `GetName`, so the name has to be set before the channel is
        // added.
        channel->SetName(name);
        m_channels.AddChannel(*channel);
    }
    return GetChannel(name);
}

void Server::_RemoveChannel(const wxString& name)
{
    Channel& channel = GetChannel(name);
    m_channels.RemoveChannel(name);
    delete &channel;
}

Battle& Server::GetBattle(int battle_id) const
{
    return battles_iter->GetBattle(battle_id);
}

bool Server::BattleExists(int battle_id) const
{
    return battles_iter->BattleExists(battle_id);
}

Battle& Server::_AddBattle(int battle_id)
{
    if (!BattleExists(battle_id))
        m_battles.AddBattle(*new Battle(*this, battle_id));
    return GetBattle(battle_id);
}

void Server::_RemoveBattle(int battle_id)
{
    Battle& battle = GetBattle(battle_id);
    // Otherwise the users would keep a pointer to the deleted battle, which `_RemoveUser` would
    // follow.
    for (User& user : battle)
        user.SetBattle(nullptr);
    m_battles.RemoveBattle(battle_id);
    delete &battle;
}

wxString Server::GetChannelKey(const wxString& channel) const
{
    const auto found = m_channel_keys.find(channel);
    return found == m_channel_keys.end() ? wxString() : found->second;
}
