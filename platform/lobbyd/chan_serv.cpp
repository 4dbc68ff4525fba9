/*
 * Lets players manage channels by writing to ChanServ. `AskService` looks the first word up in
 * `service_commands`, finds the channel named by the second, checks the rights and runs the
 * handler with the arguments that are left. Handlers change the `Channel` and then answer the
 * asking player or tell the whole channel. They refuse by throwing a `Refusal`, which `AskService`
 * turns into an answer; nothing is rolled back, so a handler must check before it changes
 * anything.
 */
#include "lobbyd/world.h"

#include <algorithm>
#include <chrono>

// ChanServ: a private message to him is a command, "!KICK #main bob too loud".

const std::map<std::string, World::ServiceCommand, std::less<>> World::service_commands = {
    {"!INFO", {false, &World::ServiceInfo}},
    {"!REGISTER", {false, &World::ServiceRegister}},
    {"!UNREGISTER", {true, &World::ServiceUnregister}},
    {"!KICK", {true, &World::ServiceKick}},
    {"!MUTE", {true, &World::ServiceMute}},
    {"!UNMUTE", {true, &World::ServiceUnmute}},
    {"!OP", {true, &World::ServiceOp}},
    {"!DEOP", {true, &World::ServiceDeop}},
    {"!TOPIC", {true, &World::ServiceTopic}},
    {"!CHANMSG", {true, &World::ServiceMessage}},
    {"!LOCK", {true, &World::ServiceLock}},
    {"!UNLOCK", {true, &World::ServiceUnlock}},
    {"!SPAMPROTECTION", {true, &World::ServiceSpamProtection}},
};

void World::Answer(const Player& player, const std::string& text)
{
    Send(player, "SAIDPRIVATE ChanServ " + text);
}

void World::AskService(Player& player, const std::string& text)
{
    Arguments arguments(text);
    std::string word = arguments.OptionalWord();
    // "!kick" works like "!KICK", and the answers show the upper case form. The letters are taken
    // as unsigned because `std::toupper` is undefined for negative values.
    std::ranges::transform(word, word.begin(), [](unsigned char letter) { return std::toupper(letter); });
    // The keys include the "!", so a message without it is answered as an unknown command.
    const auto command = service_commands.find(word);
    if (command == service_commands.end())
        return Answer(player, "I know no " + word + ".");
    try
    {
        const std::string name = arguments.Word("channel");
        // `starts_with` counts as 0 or 1 here, so "#main" and "main" both look for "main".
        const auto channel = m_channels.find(name.substr(name.starts_with('#')));
        // An entry whose channel has no name counts as no channel.
        if (channel == m_channels.end() || channel->second.name.empty())
            throw Refusal("there is no channel " + name);
        // `!INFO` and `!REGISTER` pass without this test; `ServiceRegister` does its own.
        if (command->second.for_operators && !IsOperator(player, channel->second))
            throw Refusal("only an operator of " + name + " may do that");
        (this->*command->second.run)(player, channel->second, arguments);
    }
    catch (const Refusal& refusal)
    {
        Answer(player, word + ": " + refusal.what());
    }
}

void World::ServiceInfo(Player& player, Channel& channel, Arguments&)
{
    // Every nick brings its own blank in front, so the list can follow "operators:" directly.
    std::string operators;
    for (const std::string& nick : channel.operators)
        operators += " " + nick;
    // Of the key only "locked" is shown, since players who are no operators may ask as well.
    Answer(player, "#" + channel.name + ": " + std::to_string(channel.members.size()) + " users, " +
                       (channel.founder.empty() ? "not registered" : "founded by " + channel.founder) +
                       (operators.empty() ? "" : ", operators:" + operators) + (channel.key.empty() ? "" : ", locked") +
                       (channel.spam_protection ? ", spam protection is on" : ""));
}

void World::ServiceRegister(Player& player, Channel& channel, Arguments& arguments)
{
    const std::string founder = arguments.AtEnd() ? player.nick : arguments.Word("founder");
    // Comes before the operator test, so someone who isn't an operator still learns whom the
    // channel belongs to. That is why the table doesn't ask for an operator here.
    if (!channel.founder.empty())
        throw Refusal("#" + channel.name + " belongs to " + channel.founder);
    if (!IsOperator(player, channel))
        throw Refusal("only an operator of #" + channel.name + " may do that");
    // Stands before the change, so a refusal from it leaves the channel unregistered.
    Known(founder);
    channel.founder = founder;
    Answer(player, "#" + channel.name + " is registered to " + founder + ".");
}

void World::ServiceUnregister(Player& player, Channel& channel, Arguments&)
{
    if (channel.founder.empty())
        throw Refusal("#" + channel.name + " is not registered");
    // An empty founder is what marks a channel as not registered. The operators stay.
    channel.founder.clear();
    Answer(player, "#" + channel.name + " is no longer registered.");
}

void World::ServiceKick(Player& player, Channel& channel, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // The rest of the line is the reason, blanks included, and may be empty: "bob too loud" gives
    // "bob" and "too loud".
    const std::string reason = arguments.Rest();
    const auto member = channel.members.find(nick);
    // ChanServ can be a member himself, but asking to kick him is answered as if he weren't there.
    if (member == channel.members.end() || member->second == &m_chan_serv)
        throw Refusal(nick + " is not in #" + channel.name);
    Player& victim = *member->second;
    // The victim gets this line before `Leave` is called.
    Send(victim, "FORCELEAVECHANNEL " + channel.name + " " + player.nick + " " + reason);
    Leave(victim, channel, "kicked by <" + player.nick + "> " + reason);
}

void World::ServiceMute(Player& player, Channel& channel, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // The upper limit is 1048576 minutes, about two years; times 60 that still fits an int.
    const int minutes = arguments.AtEnd() ? 0 : arguments.Number("number of minutes", 0, 1 << 20);
    Online(nick);
    // 5 minutes end 300 seconds from now. No number, or 0, is kept as a mute without an end time.
    // Muting again replaces the earlier end and doesn't add to it.
    channel.muted_until[nick] = minutes ? std::optional(std::time(nullptr) + minutes * 60) : std::nullopt;
    SendToChannel(channel, "CHANNELMESSAGE " + channel.name + " <" + player.nick + "> has muted <" + nick + ">");
}

void World::ServiceUnmute(Player& player, Channel& channel, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // `erase` gives the number of entries removed; with 0 there was no mute, and the channel hears
    // nothing.
    if (!channel.muted_until.erase(nick))
        throw Refusal(nick + " is not muted");
    SendToChannel(channel, "CHANNELMESSAGE " + channel.name + " <" + player.nick + "> has unmuted <" + nick + ">");
}

void World::ServiceOp(Player& player, Channel& channel, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    Known(nick);
    channel.operators.insert(nick);
    Answer(player, nick + " is an operator of #" + channel.name + ".");
}

void World::ServiceDeop(Player& player, Channel& channel, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // Touches the list of operators only; `channel.founder` is kept apart and stays.
    if (!channel.operators.erase(nick))
        throw Refusal(nick + " is no operator");
    Answer(player, nick + " is no longer an operator of #" + channel.name + ".");
}

void World::ServiceTopic(Player& player, Channel& channel, Arguments& arguments)
{
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    // With nothing behind the channel's name the topic becomes empty, and the author and time are
    // set all the same.
    channel.topic = arguments.Rest();
    channel.topic_author = player.nick;
    // Milliseconds, unlike the ends of mutes, which count in seconds.
    channel.topic_time = std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
    SendToChannel(channel, TopicLine(channel));
}

void World::ServiceMessage(Player&, Channel& channel, Arguments& arguments)
{
    // `Text` throws when nothing is left, so no empty message goes out. The line doesn't say which
    // player asked for it.
    SendToChannel(channel, "CHANNELMESSAGE " + channel.name + " " + arguments.Text());
}

void World::ServiceLock(Player& player, Channel& channel, Arguments& arguments)
{
    // An empty key means an open channel, so it matters that `Word` refuses an empty one. The key
    // ends at the first blank.
    channel.key = arguments.Word("key");
    Answer(player, "#" + channel.name + " is locked.");
}

void World::ServiceUnlock(Player& player, Channel& channel, Arguments&)
{
    channel.key.clear();
    Answer(player, "#" + channel.name + " is open to all.");
}

void World::ServiceSpamProtection(Player& player, Channel& channel, Arguments& arguments)
{
    // Without a word the command just tells the present state. The word must be in small letters:
    // "ON" is refused, although the command itself may be written either way.
    const std::string state = arguments.OptionalWord();
    if (state == "on" || state == "off")
        channel.spam_protection = state == "on";
    else if (!state.empty())
        throw Refusal("it is on or off, not " + state);
    Answer(player, "Spam protection of #" + channel.name + " is " + (channel.spam_protection ? "on." : "off."));
}
