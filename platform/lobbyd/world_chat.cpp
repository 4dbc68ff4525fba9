/*
 * Carries out the players' chat commands: joining, leaving and listing channels, talking in them
 * or in private, topics, keys and mutes. Channels live in m_channels by name, and each holds its
 * members by nick. A command takes its words from Arguments and answers with Send or
 * SendToChannel; a thrown Refusal ends it early. JoinChannel puts m_chan_serv into an empty
 * channel ahead of the first player, so Leave takes a channel with one member left as deserted.
 * Lines from Say and SayAction must pass MaySpeak, which applies mutes and spam protection.
 */
#include "lobbyd/world.h"

#include <algorithm>

// An unknown channel and one the player is not in get the same refusal. The lookup uses find, so a
// mistyped name creates no entry.
World::Channel& World::ChannelOf(Player& player, const std::string& name)
{
    const auto found = m_channels.find(name);
    if (found == m_channels.end() || !found->second.members.contains(player.nick))
        throw Refusal("you are not in the channel " + name);
    return found->second;
}

// A moderator counts as operator in every channel, a founder or a listed operator only in this
// one. player.account must be set.
bool World::IsOperator(const Player& player, const Channel& channel) const
{
    return player.account->moderator || player.nick == channel.founder || channel.operators.contains(player.nick);
}

void World::JoinChannel(Player& player, Arguments& arguments)
{
    const std::string name = arguments.Word("channel");
    const std::string key = arguments.Rest();
    const auto refuse = [&](const std::string& reason) { Send(player, "JOINFAILED " + name + " " + reason); };
    if (name.find_first_of("#\t") != std::string::npos)
        return refuse("A channel's name has no # and no tab");

    // The index creates a missing channel. A new entry has neither members nor key, so the two
    // refusals below cannot hit it.
    Channel& channel = m_channels[name];
    if (channel.members.contains(player.nick))
        return refuse("You are in it already");
    if (!channel.key.empty() && channel.key != key && !IsOperator(player, channel))
        return refuse("Wrong key");

    // This holds for a new channel and for a registered one that Leave has emptied. The latter
    // still has its founder, so the newcomer does not become its operator.
    if (channel.members.empty())
    {
        channel.name = name;
        channel.members[m_chan_serv.nick] = &m_chan_serv;
        // Whoever opens a channel that is not registered looks after it.
        if (channel.founder.empty())
            channel.operators = {player.nick};
    }
    // Sent before the player is added, so the others read JOINED while the newcomer gets JOIN
    // instead.
    SendToChannel(channel, "JOINED " + name + " " + player.nick);
    channel.members[player.nick] = &player;
    Send(player, "JOIN " + name);

    constexpr int nicks_in_line = 50;
    std::string nicks;
    int count = 0;
    for (const auto& [nick, member] : channel.members)
    {
        nicks += " " + nick;
        // A line goes out at every 50th nick and at the last one: with 120 members after 50, 100
        // and 120, with exactly 100 without an empty third line. The exchange empties nicks for
        // the next line.
        if (++count % nicks_in_line == 0 || count == static_cast<int>(channel.members.size()))
            Send(player, "CLIENTS " + name + std::exchange(nicks, ""));
    }
    if (!channel.topic.empty())
        Send(player, TopicLine(channel));
}

std::string World::TopicLine(const Channel& channel)
{
    return "CHANNELTOPIC " + channel.name + " " + channel.topic_author + " " + std::to_string(channel.topic_time) +
           " " + channel.topic;
}

void World::LeaveChannel(Player& player, Arguments& arguments)
{
    Leave(player, ChannelOf(player, arguments.Word("channel")), "left");
}

void World::Leave(Player& player, Channel& channel, const std::string& reason)
{
    // Erased first, so the LEFT line goes only to those who stay.
    channel.members.erase(player.nick);
    SendToChannel(channel, "LEFT " + channel.name + " " + player.nick + " " + reason);
    if (channel.members.size() > 1)
        return;
    channel.members.clear();
    // Without a founder the topic, key, operators and mutes are dropped too. The entry itself
    // stays in m_channels, which lets End call this while it loops over the map.
    if (channel.founder.empty())
        channel = Channel();
}

void World::ListChannels(Player& player, Arguments&)
{
    // Deserted channels keep their entries, so they have to be skipped here.
    for (const auto& [name, channel] : m_channels)
        if (!channel.members.empty())
            Send(player, "CHANNEL " + name + " " + std::to_string(channel.members.size()) + " " + channel.topic);
    Send(player, "ENDOFCHANNELS");
}

// Besides answering, this records the line and may mute the speaker, so it must run once for each
// line said.
bool World::MaySpeak(Player& player, Channel& channel)
{
    const std::time_t now = std::time(nullptr);
    auto muted = channel.muted_until.find(player.nick);
    // A mute without a time does not run out. One whose time has come is removed here, when the
    // player next speaks.
    if (muted != channel.muted_until.end() && muted->second && *muted->second <= now)
    {
        channel.muted_until.erase(muted);
        muted = channel.muted_until.end();
    }
    if (muted != channel.muted_until.end())
    {
        Send(player, "CHANNELMESSAGE " + channel.name + " You are muted.");
        return false;
    }

    constexpr int lines_allowed = 6;
    constexpr std::time_t within_seconds = 5;
    std::vector<std::time_t>& recent = channel.recent_lines[player.nick];
    // Lines five or more seconds old no longer count. Six lines at 100 and a seventh at 104 make
    // seven, so the player is muted until 164; a seventh at 105 finds the list empty and passes.
    std::erase_if(recent, [&](std::time_t time) { return time + within_seconds <= now; });
    recent.push_back(now);
    if (!channel.spam_protection || IsOperator(player, channel) || recent.size() <= lines_allowed)
        return true;
    channel.muted_until[player.nick] = now + 60;
    SendToChannel(channel, "CHANNELMESSAGE " + channel.name + " " + player.nick + " is muted for a minute: spam.");
    return false;
}

void World::Say(Player& player, Arguments& arguments)
{
    Channel& channel = ChannelOf(player, arguments.Word("channel"));
    const std::string text = arguments.Text();
    if (MaySpeak(player, channel))
        SendToChannel(channel, "SAID " + channel.name + " " + player.nick + " " + text);
}

void World::SayAction(Player& player, Arguments& arguments)
{
    Channel& channel = ChannelOf(player, arguments.Word("channel"));
    const std::string text = arguments.Text();
    if (MaySpeak(player, channel))
        SendToChannel(channel, "SAIDEX " + channel.name + " " + player.nick + " " + text);
}

void World::SayTo(Player& player, const std::string& nick, const std::string& text)
{
    Player& other = Online(nick);
    Send(player, "SAYPRIVATE " + nick + " " + text);
    // The service is recognised by its address. It gets the text as a request, after the sender
    // has seen the usual echo.
    if (&other == &m_chan_serv)
        return AskService(player, text);
    Send(other, "SAIDPRIVATE " + player.nick + " " + text);
}

void World::SayPrivate(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    SayTo(player, nick, arguments.Text());
}

void World::SayPrivateAction(Player& player, Arguments& arguments)
{
    // The clients know no answer for a private action.
    const std::string nick = arguments.Word("name");
    // It goes out as an ordinary private message instead: "waves" from Ann arrives as "SAIDPRIVATE
    // Ann * Ann waves".
    SayTo(player, nick, "* " + player.nick + " " + arguments.Text());
}

void World::SetTopic(Player& player, Arguments& arguments)
{
    Channel& channel = ChannelOf(player, arguments.Word("channel"));
    if (!IsOperator(player, channel))
        throw Refusal("only an operator of " + channel.name + " may do that");
    ServiceTopic(player, channel, arguments);
}

void World::SetChannelKey(Player& player, Arguments& arguments)
{
    Channel& channel = ChannelOf(player, arguments.Word("channel"));
    const std::string key = arguments.Rest();
    if (!IsOperator(player, channel))
        throw Refusal("only an operator of " + channel.name + " may do that");
    // "*" removes the key, so it cannot serve as one itself.
    channel.key = key == "*" ? "" : key;
    Tell(player, channel.name + (channel.key.empty() ? " is open to all." : " has a key now."));
}

void World::SendChannelMessage(Player& player, Arguments& arguments)
{
    const std::string name = arguments.Word("channel");
    // Looked up directly and not through ChannelOf, so the sender need not be a member.
    const auto found = m_channels.find(name);
    if (found == m_channels.end())
        throw Refusal("there is no channel " + name);
    ServiceMessage(player, found->second, arguments);
}

void World::Mute(Player& player, Arguments& arguments)
{
    // ChannelOf takes the channel's name off the arguments first; ServiceMute reads what follows
    // it.
    ServiceMute(player, ChannelOf(player, arguments.Word("channel")), arguments);
}

void World::Unmute(Player& player, Arguments& arguments)
{
    ServiceUnmute(player, ChannelOf(player, arguments.Word("channel")), arguments);
}

void World::ListMutes(Player& player, Arguments& arguments)
{
    const Channel& channel = ChannelOf(player, arguments.Word("channel"));
    Send(player, "MUTELISTBEGIN " + channel.name);
    // Mutes that have run out stay listed until the player speaks again. Their negative rest is
    // shown as 0: with an end at 160 and the time at 170, the line says 0 and not -10.
    for (const auto& [nick, until] : channel.muted_until)
        Send(player,
             "MUTELIST " + nick + " " +
                 (until ? std::to_string(std::max<std::time_t>(0, *until - std::time(nullptr))) : "indefinite"));
    Send(player, "MUTELISTEND");
}

void World::Ring(Player& player, Arguments& arguments)
{
    Send(Online(arguments.Word("name")), "RING " + player.nick);
}
