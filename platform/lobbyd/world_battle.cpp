/*
 * Keeps the battles: opening, joining and leaving, the status of members and bots, the host's
 * settings, and the UDP ports that players need to reach each other. A handler reads its
 * arguments, changes the stored battle and sends the change on, to everybody online when it
 * concerns the list of battles and otherwise to the members. What is stored is also what
 * ShowBattle and ShowBattleRoom repeat to whoever comes later, so a change that is only sent would
 * be missing for them. Run has already made sure that player.battle is set for commands of members
 * and hosts.
 */
#include "lobbyd/world.h"

#include "lobbyd/battle_status_bits.h"

#include <boost/algorithm/string/case_conv.hpp>

#include <algorithm>

using namespace StatusBits;

namespace
{
// Begins with a space so that it can follow a name directly: status 5 and colour 255 give " 5
// 255".
std::string Numbers(int status, int colour)
{
    return " " + std::to_string(status) + " " + std::to_string(colour);
}
} // namespace

// Looks among the people only, not the bots. Some callers need just the exception, as a test
// whether somebody is in the battle.
World::BattleStatus& World::StatusIn(Battle& battle, const std::string& nick)
{
    const auto member =
        std::ranges::find_if(battle.members, [&](const auto& entry) { return entry.first->nick == nick; });
    if (member == battle.members.end())
        throw Refusal(nick + " is not in this battle");
    return member->second;
}

void World::OpenBattle(Player& player, Arguments& arguments)
{
    // Built on the side and stored only when every argument has been read, so a refused command
    // leaves no half-made battle and uses up no number.
    Battle battle;
    battle.founder = &player;
    battle.type = arguments.Number("battle type", 0, 1);
    battle.nat_type = arguments.Number("NAT type", 0, 2);
    battle.password = arguments.Word("password");
    battle.port = arguments.Number("port", 1, 65535);
    battle.max_players = arguments.Number("number of players", 1, 255);
    battle.game_hash = arguments.Number("hash of the game");
    battle.rank_needed = arguments.Number("rank", 0, 7);
    battle.map_hash = arguments.Number("hash of the map");
    battle.map = arguments.Sentence("map");
    battle.title = arguments.Sentence("description");
    battle.game = arguments.Sentence("game");
    if (player.battle)
        throw Refusal("you are in a battle already");

    battle.id = ++m_last_battle;
    battle.members = {{&player, {}}};
    // The pointer for the player is taken from the element in the map, which stays where it is
    // when other battles come and go; the local one is gone after this call.
    Battle& opened = m_battles[battle.id] = std::move(battle);
    player.battle = &opened;
    // Everybody, the host included, hears of the battle before the host is told that it is his, so
    // the number in OPENBATTLE is already known to him.
    for (const auto& [nick, other] : m_online)
        ShowBattle(*other, opened);
    Send(player, "OPENBATTLE " + std::to_string(opened.id));
    Send(player, "REQUESTBATTLESTATUS");
}

void World::ShowBattle(Player& player, const Battle& battle)
{
    const std::string id = std::to_string(battle.id);
    // Map, title and game may contain spaces, so tabs divide them, while the fields before them
    // are divided by spaces. The flag after the number of players is "0" for the password "*" and
    // "1" for anything else.
    Send(player, "BATTLEOPENED " + id + " " + std::to_string(battle.type) + " " + std::to_string(battle.nat_type) +
                     " " + battle.founder->nick + " " + battle.founder->address + " " + std::to_string(battle.port) +
                     " " + std::to_string(battle.max_players) + " " + (battle.password == "*" ? "0" : "1") + " " +
                     std::to_string(battle.rank_needed) + " " + std::to_string(battle.map_hash) + " " + battle.map +
                     "\t" + battle.title + "\t" + battle.game);
    // The founder is left out because BATTLEOPENED has named him already.
    for (const auto& [member, status] : battle.members)
        if (member != battle.founder)
            Send(player, "JOINEDBATTLE " + id + " " + member->nick);
    // BATTLEOPENED has no field for spectators or the lock, so they follow here. The lock is
    // written as 0 or 1.
    Send(player, "UPDATEBATTLEINFO " + id + " " + std::to_string(battle.spectators) + " " +
                     std::to_string(battle.locked) + " " + std::to_string(battle.map_hash) + " " + battle.map);
}

void World::JoinBattle(Player& player, Arguments& arguments)
{
    // The number is only looked up here; both arguments are read before the first refusal.
    const auto found = m_battles.find(arguments.Number("battle"));
    const std::string password = arguments.Rest();
    if (found == m_battles.end())
        throw Refusal("There is no such battle");
    Battle& battle = found->second;
    if (player.battle)
        throw Refusal("You are in a battle already");
    if (battle.locked)
        throw Refusal("The battle is locked");
    // A battle without a password lets in whoever sends one anyway; the comparison is exact,
    // including upper and lower case.
    if (battle.password != "*" && battle.password != password)
        throw Refusal("Wrong password");

    battle.members.push_back({&player, {}});
    player.battle = &battle;
    // The joiner hears that he is in before everybody, himself included, hears of the new member.
    // The game's hash is sent only here, as the list of battles does not carry it.
    Send(player, "JOINBATTLE " + std::to_string(battle.id) + " " + std::to_string(battle.game_hash));
    SendToAll("JOINEDBATTLE " + std::to_string(battle.id) + " " + player.nick);
    // Both need the membership set above: the first finds the host through player.battle, the
    // second sends to the members, now with the new one among them.
    TellClientPort(player);
    TellHostPort(battle);
    ShowBattleRoom(player, battle);
    Send(player, "REQUESTBATTLESTATUS");
}

void World::ShowBattleRoom(Player& player, const Battle& battle)
{
    // In the order in which a host says it: the tags bring the limits of these units.
    if (!battle.disabled_units.empty())
    {
        std::string units;
        for (const std::string& unit : battle.disabled_units)
            units += " " + unit;
        Send(player, "DISABLEUNITS" + units);
    }
    if (!battle.script_tags.empty())
    {
        std::string tags;
        // Tags are divided by tabs and have none in front: a=1 and b=2 become "a=1", a tab and
        // "b=2".
        for (const auto& [key, value] : battle.script_tags)
            tags += (tags.empty() ? "" : "\t") + key + "=" + value;
        Send(player, "SETSCRIPTTAGS " + tags);
    }
    if (!battle.details.empty())
        Send(player, "UPDATEBATTLEDETAILS " + battle.details);
    // The joiner's own status is left out: it is still 0, and REQUESTBATTLESTATUS asks him for it
    // next.
    for (const auto& [member, status] : battle.members)
        if (member != &player)
            Send(player, "CLIENTBATTLESTATUS " + member->nick + Numbers(status.status, status.colour));
    for (const auto& [nick, bot] : battle.bots)
        Send(player, "ADDBOT " + std::to_string(battle.id) + " " + nick + " " + bot.owner +
                         Numbers(bot.status, bot.colour) + " " + bot.ai);
    for (const auto& [ally_team, edges] : battle.start_rects)
        Send(player, "ADDSTARTRECT " + std::to_string(ally_team) + " " + edges);
    if (!battle.replay_script.empty())
    {
        Send(player, "SCRIPTSTART");
        for (const std::string& line : battle.replay_script)
            Send(player, "SCRIPT " + line);
        Send(player, "SCRIPTEND");
    }
}

void World::LeaveBattle(Player& player, Arguments&)
{
    TakeOutOfBattle(player);
}

// The one way out of a battle, shared by LEAVEBATTLE and being kicked. Does nothing for a player
// in no battle. If the founder goes, the battle ends for everybody; if a member goes, his bots go
// with him.
void World::TakeOutOfBattle(Player& player)
{
    if (!player.battle)
        return;
    Battle& battle = *player.battle;
    // Copied as text first, because the battle is erased below while the number is still in use.
    const std::string id = std::to_string(battle.id);
    if (battle.founder == &player)
    {
        // The members' pointers are cleared before the erasure; otherwise they would lead to a
        // battle that no longer exists. No LEFTBATTLE is sent for them, BATTLECLOSED covers them
        // all.
        for (const auto& [member, status] : battle.members)
            member->battle = nullptr;
        SendToAll("BATTLECLOSED " + id);
        m_battles.erase(battle.id);
        return;
    }
    player.battle = nullptr;
    // The bots go before their owner, so the others never see a bot whose owner has left. The
    // player is still in `members` at this point and has to be left out by hand.
    for (auto bot = battle.bots.begin(); bot != battle.bots.end();)
    {
        if (bot->second.owner == player.nick)
        {
            SendToBattle(battle, "REMOVEBOT " + id + " " + bot->first, &player);
            // Erasing ends the life of the iterator, so the loop goes on with the one that erase
            // returns. The name was needed for the message and is gone after this.
            bot = battle.bots.erase(bot);
        }
        else
            ++bot;
    }
    std::erase_if(battle.members, [&](const auto& entry) { return entry.first == &player; });
    SendToAll("LEFTBATTLE " + id + " " + player.nick);
}

void World::SetBattleStatus(Player& player, Arguments& arguments)
{
    BattleStatus& current = StatusIn(*player.battle, player.nick);
    // Kept aside until the colour has been read too: if that fails, neither of the two has
    // changed.
    const int status = arguments.Number("battle status");
    current.colour = arguments.Number("colour");
    // Takes the new status but puts the old handicap back in: who has 20 and sends a status with
    // 50 stays at 20. SetHandicap is how the host changes it.
    current.status = handicap.In(status, handicap.Of(current.status)); // only the host grants a bonus
    SendToBattle(*player.battle, "CLIENTBATTLESTATUS " + player.nick + Numbers(current.status, current.colour));
}

void World::SayInBattle(Player& player, Arguments& arguments)
{
    // Goes to the speaker as well, who thus sees his words in the same order as the others do.
    SendToBattle(*player.battle, "SAIDBATTLE " + player.nick + " " + arguments.Text());
}

void World::SayActionInBattle(Player& player, Arguments& arguments)
{
    SendToBattle(*player.battle, "SAIDBATTLEEX " + player.nick + " " + arguments.Text());
}

void World::UpdateBattleInfo(Player& player, Arguments& arguments)
{
    Battle& battle = *player.battle;
    battle.spectators = arguments.Number("number of spectators", 0, 255);
    battle.locked = arguments.Number("lock", 0, 1);
    battle.map_hash = arguments.Number("hash of the map");
    battle.map = arguments.Sentence("map");
    // Sent to everybody online and not only to the members, since the list of battles shows these
    // values.
    SendToAll("UPDATEBATTLEINFO " + std::to_string(battle.id) + " " + std::to_string(battle.spectators) + " " +
              std::to_string(battle.locked) + " " + std::to_string(battle.map_hash) + " " + battle.map);
}

void World::UpdateBattleDetails(Player& player, Arguments& arguments)
{
    player.battle->details = arguments.Rest();
    SendToBattle(*player.battle, "UPDATEBATTLEDETAILS " + player.battle->details, &player);
}

void World::KickFromBattle(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // Called only for its refusal when nobody of that name is in the battle; bots are refused this
    // way too.
    StatusIn(*player.battle, nick);
    // Taking out the founder would close the whole battle, so the host can't do that by kicking
    // himself.
    if (nick == player.nick)
        throw Refusal("a host leaves with LEAVEBATTLE");
    Player& victim = Online(nick);
    // Sent before he is taken out, so he learns that he was removed before the LEFTBATTLE that
    // everybody gets.
    Send(victim, "FORCEQUITBATTLE");
    TakeOutOfBattle(victim);
}

// The common path of the host's commands for one member: find the status, let the caller change it
// in place, and tell the whole battle, the host and the member included. Throws before any change
// if the name is not a member's.
void World::Force(Player& host, const std::string& nick, const std::function<void(BattleStatus&)>& change)
{
    BattleStatus& status = StatusIn(*host.battle, nick);
    change(status);
    SendToBattle(*host.battle, "CLIENTBATTLESTATUS " + nick + Numbers(status.status, status.colour));
}

void World::SetHandicap(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    const int percent = arguments.Number("bonus", 0, 100);
    // Replaces only the handicap within the packed number; team, ally team and the rest stay as
    // the member set them.
    Force(player, nick, [&](BattleStatus& status) { status.status = handicap.In(status.status, percent); });
}

void World::ForceTeam(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    const int number = arguments.Number("team", 0, 15);
    Force(player, nick, [&](BattleStatus& status) { status.status = team.In(status.status, number); });
}

void World::ForceAlly(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    const int number = arguments.Number("ally team", 0, 15);
    Force(player, nick, [&](BattleStatus& status) { status.status = ally.In(status.status, number); });
}

void World::ForceColour(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    const int colour = arguments.Number("colour");
    Force(player, nick, [&](BattleStatus& status) { status.colour = colour; });
}

void World::ForceSpectator(Player& player, Arguments& arguments)
{
    // Only sets the mode to 0. The spectator count is left alone, as the host reports that himself
    // with UPDATEBATTLEINFO.
    Force(player, arguments.Word("name"),
          [&](BattleStatus& status) { status.status = player_mode.In(status.status, 0); });
}

void World::AddBot(Player& player, Arguments& arguments)
{
    BattleBot bot;
    const std::string nick = arguments.Word("name");
    bot.owner = player.nick;
    bot.status = arguments.Number("battle status");
    bot.colour = arguments.Number("colour");
    bot.ai = arguments.Sentence("AI");
    // A bot may not have the name of anybody online, in this battle or not, nor of another bot in
    // this battle; emplace leaves an existing bot untouched and reports it. The same name in two
    // battles is allowed.
    if (m_online.contains(nick) || !player.battle->bots.emplace(nick, bot).second)
        throw Refusal("the name " + nick + " is taken");
    SendToBattle(*player.battle, "ADDBOT " + std::to_string(player.battle->id) + " " + nick + " " + bot.owner +
                                     Numbers(bot.status, bot.colour) + " " + bot.ai);
}

// Finds a bot that this player may change: his own, or any in the battle if he is its host. Others
// are refused with the owner's name.
World::BattleBot& World::BotOf(Player& player, const std::string& nick)
{
    const auto bot = player.battle->bots.find(nick);
    if (bot == player.battle->bots.end())
        throw Refusal("there is no bot " + nick);
    if (bot->second.owner != player.nick && player.battle->founder != &player)
        throw Refusal(nick + " belongs to " + bot->second.owner);
    return bot->second;
}

void World::UpdateBot(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    BattleBot& bot = BotOf(player, nick);
    bot.status = arguments.Number("battle status");
    bot.colour = arguments.Number("colour");
    SendToBattle(*player.battle,
                 "UPDATEBOT " + std::to_string(player.battle->id) + " " + nick + Numbers(bot.status, bot.colour));
}

void World::RemoveBot(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // Called for its checks alone; without it, any member could remove somebody else's bot.
    BotOf(player, nick);
    player.battle->bots.erase(nick);
    SendToBattle(*player.battle, "REMOVEBOT " + std::to_string(player.battle->id) + " " + nick);
}

// The host has drawn his own rectangles and chosen his own units: only the others hear of them.

void World::AddStartRect(Player& player, Arguments& arguments)
{
    const int ally_team = arguments.Number("ally team", 0, 15);
    std::string edges;
    // Reads the edges in the order of the protocol and joins them with spaces: 0, 0, 200 and 40
    // become "0 0 200 40", a strip along the top.
    for (const char* edge : {"left edge", "top edge", "right edge", "bottom edge"})
        edges += (edges.empty() ? "" : " ") + std::to_string(arguments.Number(edge, 0, 200));
    // An existing rectangle is not overwritten: the host has to remove it before he can set
    // another for the same ally team.
    if (!player.battle->start_rects.emplace(ally_team, edges).second)
        throw Refusal("ally team " + std::to_string(ally_team) + " has a start rectangle already");
    SendToBattle(*player.battle, "ADDSTARTRECT " + std::to_string(ally_team) + " " + edges, &player);
}

void World::RemoveStartRect(Player& player, Arguments& arguments)
{
    const int ally_team = arguments.Number("ally team", 0, 15);
    if (!player.battle->start_rects.erase(ally_team))
        throw Refusal("ally team " + std::to_string(ally_team) + " has no start rectangle");
    SendToBattle(*player.battle, "REMOVESTARTRECT " + std::to_string(ally_team), &player);
}

void World::DisableUnits(Player& player, Arguments& arguments)
{
    std::string units;
    while (!arguments.AtEnd())
    {
        const std::string unit = arguments.Word("unit");
        // A set, so a unit that is disabled twice is stored once, though the message repeats it as
        // it came.
        player.battle->disabled_units.insert(unit);
        units += " " + unit;
    }
    SendToBattle(*player.battle, "DISABLEUNITS" + units, &player);
}

void World::EnableUnits(Player& player, Arguments& arguments)
{
    std::string units;
    while (!arguments.AtEnd())
    {
        const std::string unit = arguments.Word("unit");
        player.battle->disabled_units.erase(unit);
        // A limit for the unit goes too, or those who join later would still be told of it. Stored
        // keys are in small letters, so "Tank" has to be looked up as "game/restrict/tank", while
        // disabled_units has the name as it was written.
        player.battle->script_tags.erase("game/restrict/" + boost::algorithm::to_lower_copy(unit));
        units += " " + unit;
    }
    SendToBattle(*player.battle, "ENABLEUNITS" + units, &player);
}

void World::EnableAllUnits(Player& player, Arguments&)
{
    player.battle->disabled_units.clear();
    // Whoever comes later would take a unit with a limit for a restricted one.
    std::erase_if(player.battle->script_tags, [](const auto& tag) { return tag.first.starts_with("game/restrict/"); });
    SendToBattle(*player.battle, "ENABLEALLUNITS", &player);
}

void World::SetScriptTags(Player& player, Arguments& arguments)
{
    std::string tags;
    while (!arguments.AtEnd())
    {
        const std::string tag = arguments.Sentence("tag");
        // Only the first sign divides: "a=b=c" has the key "a" and the value "b=c". A tag that
        // ends with the sign has an empty value, which is allowed.
        const size_t equals = tag.find('=');
        if (equals == std::string::npos)
            throw Refusal("the tag '" + tag + "' has no value");
        std::string key = tag.substr(0, equals);
        // Makes "Game/Speed" and "game/speed" one entry, so the later one replaces the earlier.
        // The message to the members keeps the host's spelling.
        boost::algorithm::to_lower(key);
        player.battle->script_tags[key] = tag.substr(equals + 1);
        tags += (tags.empty() ? "" : "\t") + tag;
    }
    if (!tags.empty())
        SendToBattle(*player.battle, "SETSCRIPTTAGS " + tags);
}

void World::RemoveScriptTags(Player& player, Arguments& arguments)
{
    std::string keys;
    while (!arguments.AtEnd())
    {
        std::string key = arguments.Word("tag");
        boost::algorithm::to_lower(key);
        // Only keys that were really there are passed on, in small letters. If none was, nobody
        // hears anything.
        if (player.battle->script_tags.erase(key))
            keys += " " + key;
    }
    if (!keys.empty())
        SendToBattle(*player.battle, "REMOVESCRIPTTAGS" + keys);
}

void World::StartReplayScript(Player& player, Arguments&)
{
    // A new script replaces the old one. Nothing is sent yet; the lines gather here until
    // SCRIPTEND.
    player.battle->replay_script.clear();
}

void World::AddReplayScriptLine(Player& player, Arguments& arguments)
{
    player.battle->replay_script.push_back(arguments.Rest());
}

void World::EndReplayScript(Player& player, Arguments&)
{
    // The members get the script in one go, in the order in which the host sent the lines, and the
    // host himself is left out. It stays stored, so ShowBattleRoom can give it to later joiners.
    SendToBattle(*player.battle, "SCRIPTSTART", &player);
    for (const std::string& line : player.battle->replay_script)
        SendToBattle(*player.battle, "SCRIPT " + line, &player);
    SendToBattle(*player.battle, "SCRIPTEND", &player);
}

void World::TellHostPort(const Battle& battle)
{
    // With fixed source ports the engine listens on the battle's own port, not on the one that the pings come from.
    constexpr int hole_punching = 1;
    // A port of 0 means that no ping of the host has arrived yet; OnUdpPing calls this again when
    // one does.
    if (battle.nat_type == hole_punching && battle.founder->udp_port != 0)
        SendToBattle(battle, "HOSTPORT " + std::to_string(battle.founder->udp_port), battle.founder);
}

// Tells the host where a member's packets come from, for either kind of NAT traversal. The port
// may still be 0 if he joined before his first ping; OnUdpPing then sends the line again. The
// player has to be in a battle.
void World::TellClientPort(const Player& player)
{
    if (player.battle->nat_type != 0)
        Send(*player.battle->founder,
             "CLIENTIPPORT " + player.nick + " " + player.address + " " + std::to_string(player.udp_port));
}

void World::OnUdpPing(const std::string& nick, const std::string& address, uint16_t port)
{
    const auto found = m_online.find(nick);
    // A ping carries just a name, so it counts only if it comes from the address of that player's
    // connection.
    if (found == m_online.end() || found->second->address != address)
        return; // somebody else's name
    Player& player = *found->second;
    // exchange stores the new port and returns the old one: a first ping from 5000 compares 0 with
    // 5000 and is new, the next from 5000 is not. Each ping is confirmed to its sender, but the
    // battle hears only of a change.
    const bool is_new = std::exchange(player.udp_port, port) != port;
    Send(player, "UDPSOURCEPORT " + std::to_string(port));
    if (!player.battle || !is_new)
        return;
    // The port of the host concerns all the others, the port of a member only the host.
    if (player.battle->founder == &player)
        TellHostPort(*player.battle);
    else
        TellClientPort(player);
}
