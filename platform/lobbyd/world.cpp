/*
 * Turns the lines of the clients into calls of the world's handlers and carries the answers back.
 * OnLine strips an optional message number and splits off the command word; Run looks the word up
 * in one table, checks whether this player may use it now, and calls the handler. A handler
 * refuses by throwing, and Run alone turns that into an answer. The send helpers below reach one
 * player, a channel, a battle or everybody online.
 */
#include "lobbyd/world.h"

#include "lobbyd/residents.h"

#include <algorithm>

// Each entry has who may use the command, its handler and, for some, the word that begins a
// refusal. The keys are in capitals because OnLine converts the word before the lookup. The
// handlers rely on the first column: those for Members and Hosts use player.battle without a check
// of their own.
const std::map<std::string, World::Command, std::less<>> World::commands = {
    {"LOGIN", {Who::Anybody, &World::Login, "DENIED"}},
    {"REGISTER", {Who::Anybody, &World::Register, "REGISTRATIONDENIED"}},
    {"CONFIRMAGREEMENT", {Who::Anybody, &World::ConfirmAgreement}},
    {"PING", {Who::Anybody, &World::Ping}},
    {"EXIT", {Who::Anybody, &World::Exit}},
    {"REQUESTUPDATEFILE", {Who::Anybody, &World::RefuseUpdate}},

    {"USERID", {Who::Players, &World::TakeUserId}},
    {"MYSTATUS", {Who::Players, &World::SetStatus}},
    {"CHANGEPASSWORD", {Who::Players, &World::ChangePassword}},
    {"RENAMEACCOUNT", {Who::Players, &World::RenameAccount}},
    {"GETINGAMETIME", {Who::Players, &World::TellTimeInGame}},
    {"UPTIME", {Who::Players, &World::TellUptime}},
    {"MAPGRADES", {Who::Players, &World::ExchangeMapGrades, "MAPGRADESFAILED"}},
    {"RING", {Who::Players, &World::Ring}},

    {"JOIN", {Who::Players, &World::JoinChannel}},
    {"LEAVE", {Who::Players, &World::LeaveChannel}},
    {"CHANNELS", {Who::Players, &World::ListChannels}},
    {"SAY", {Who::Players, &World::Say}},
    {"SAYEX", {Who::Players, &World::SayAction}},
    {"SAYPRIVATE", {Who::Players, &World::SayPrivate}},
    {"SAYPRIVATEEX", {Who::Players, &World::SayPrivateAction}},
    {"CHANNELTOPIC", {Who::Players, &World::SetTopic}},
    {"SETCHANNELKEY", {Who::Players, &World::SetChannelKey}},
    {"MUTELIST", {Who::Players, &World::ListMutes}},

    {"KICKUSER", {Who::Moderators, &World::KickUser}},
    {"BAN", {Who::Moderators, &World::Ban}},
    {"UNBAN", {Who::Moderators, &World::Unban}},
    {"BANLIST", {Who::Moderators, &World::ListBans}},
    {"MUTE", {Who::Moderators, &World::Mute}},
    {"UNMUTE", {Who::Moderators, &World::Unmute}},
    {"CHANNELMESSAGE", {Who::Moderators, &World::SendChannelMessage}},
    {"BROADCAST", {Who::Moderators, &World::Broadcast}},
    {"GETIP", {Who::Moderators, &World::TellAddress}},
    {"GETLASTIP", {Who::Moderators, &World::TellAddress}},
    {"FINDIP", {Who::Moderators, &World::FindAddress}},
    {"GETLASTLOGINTIME", {Who::Moderators, &World::TellLastLogin}},
    {"SETBOTMODE", {Who::Moderators, &World::SetBotMode}},
    {"CHANGEACCOUNTPASS", {Who::Moderators, &World::ChangeAccountPassword}},
    {"REMOVEACCOUNT", {Who::Moderators, &World::RemoveAccount}},

    {"OPENBATTLE", {Who::Players, &World::OpenBattle, "OPENBATTLEFAILED"}},
    {"JOINBATTLE", {Who::Players, &World::JoinBattle, "JOINBATTLEFAILED"}},
    {"LEAVEBATTLE", {Who::Members, &World::LeaveBattle}},
    {"MYBATTLESTATUS", {Who::Members, &World::SetBattleStatus}},
    {"SAYBATTLE", {Who::Members, &World::SayInBattle}},
    {"SAYBATTLEEX", {Who::Members, &World::SayActionInBattle}},
    {"ADDBOT", {Who::Members, &World::AddBot}},
    {"UPDATEBOT", {Who::Members, &World::UpdateBot}},
    {"REMOVEBOT", {Who::Members, &World::RemoveBot}},

    {"UPDATEBATTLEINFO", {Who::Hosts, &World::UpdateBattleInfo}},
    {"UPDATEBATTLEDETAILS", {Who::Hosts, &World::UpdateBattleDetails}},
    {"KICKFROMBATTLE", {Who::Hosts, &World::KickFromBattle}},
    {"HANDICAP", {Who::Hosts, &World::SetHandicap}},
    {"FORCETEAMNO", {Who::Hosts, &World::ForceTeam}},
    {"FORCEALLYNO", {Who::Hosts, &World::ForceAlly}},
    {"FORCETEAMCOLOR", {Who::Hosts, &World::ForceColour}},
    {"FORCESPECTATORMODE", {Who::Hosts, &World::ForceSpectator}},
    {"ADDSTARTRECT", {Who::Hosts, &World::AddStartRect}},
    {"REMOVESTARTRECT", {Who::Hosts, &World::RemoveStartRect}},
    {"DISABLEUNITS", {Who::Hosts, &World::DisableUnits}},
    {"ENABLEUNITS", {Who::Hosts, &World::EnableUnits}},
    {"ENABLEALLUNITS", {Who::Hosts, &World::EnableAllUnits}},
    {"SETSCRIPTTAGS", {Who::Hosts, &World::SetScriptTags}},
    {"REMOVESCRIPTTAGS", {Who::Hosts, &World::RemoveScriptTags}},
    {"SCRIPTSTART", {Who::Hosts, &World::StartReplayScript}},
    {"SCRIPT", {Who::Hosts, &World::AddReplayScriptLine}},
    {"SCRIPTEND", {Who::Hosts, &World::EndReplayScript}},
};

World::World(boost::asio::io_context& context, LineServer& server, const std::string& address, uint16_t udp_port,
             WorldOptions options)
    : m_options(std::move(options)),
      m_server(server),
      m_accounts(m_options.accounts_file),
      m_nat_helper(context, address, udp_port,
                   [this](const std::string& nick, const std::string& from, uint16_t port)
                   { OnUdpPing(nick, from, port); })
{
    // The service is a player without a connection: it is online under its name but has no entry
    // in m_players, and its client number stays 0.
    m_chan_serv_account.bot = true;
    m_chan_serv.nick = "ChanServ";
    m_chan_serv.account = &m_chan_serv_account;
    m_chan_serv.country = m_options.country;
    m_online[m_chan_serv.nick] = &m_chan_serv;
    // Comes last because the residents are handed this world and should find it complete.
    if (!m_options.residents_folder.empty())
        m_residents = std::make_unique<Residents>(context, *this, m_options.residents_folder);
}

// Defined here, where Residents is a complete type, as the unique_ptr needs it for the deletion.
World::~World() = default;

void World::OnConnected(int client, const std::string& address)
{
    // A map keeps its elements in place, so other records may point to this player until
    // OnDisconnected erases it.
    Player& player = m_players[client];
    player.client = client;
    player.address = address;
    player.country = m_options.country;
    Send(player, "ZarnServer 0.35 " + m_options.engine_version + " " + std::to_string(m_nat_helper.Port()) + " 0");
}

void World::OnDisconnected(int client)
{
    const auto found = m_players.find(client);
    if (found == m_players.end())
        return;
    // Comes before the erasure because m_online and the battles refer to players by pointer.
    // Without a nick there was no login, and the record is simply dropped.
    if (!found->second.nick.empty())
        End(found->second, "left the server");
    m_players.erase(client);
}

void World::OnLine(int client, const std::string& line)
{
    const auto found = m_players.find(client);
    if (found == m_players.end() || line.empty())
        return;
    Player& player = found->second;

    std::string_view rest = line;
    // Drops the message number and its space: in "#12 PING" the space is at 3, so 4 characters go
    // and "PING" is left. Without a space, as in "#12", the minimum is the last index and the
    // whole text goes, which then counts as an unknown command.
    if (rest.starts_with('#'))
        rest.remove_prefix(std::min(rest.find(' '), rest.size() - 1) + 1);
    Arguments arguments(rest);
    std::string word = arguments.OptionalWord();
    // Commands are accepted in any case, so "login" finds LOGIN. The letter is taken as unsigned
    // char because toupper is undefined for negative values.
    std::ranges::transform(word, word.begin(), [](unsigned char letter) { return std::toupper(letter); });

    // Only a ping wants its number back.
    if (word == "PING" && line.starts_with('#'))
        return Send(player, line.substr(0, line.find(' ') + 1) + "PONG");
    Run(player, word, arguments);
}

void World::Run(Player& player, const std::string& word, Arguments arguments)
{
    const auto found = commands.find(word);
    if (found == commands.end())
        return Tell(player, "Unknown command: " + word);
    const Command& command = found->second;
    try
    {
        // This check has to be the first: until the login `account` is null, and the check for
        // moderators below reads it.
        if (command.who != Who::Anybody && player.nick.empty())
            throw Refusal("log in first");
        if (command.who == Who::Moderators && !player.account->moderator)
            throw Refusal("only a moderator may do that");
        if (command.who == Who::Members && !player.battle)
            throw Refusal("you are in no battle");
        // The battle is tested before its founder is read, since a player outside a battle has a
        // null pointer here.
        if (command.who == Who::Hosts && (!player.battle || player.battle->founder != &player))
            throw Refusal("only the host of a battle may do that");
        (this->*command.run)(player, arguments);
    }
    catch (const std::exception& refusal) // or what the machine refuses
    {
        // Without a login, OPENBATTLE is answered with "OPENBATTLEFAILED log in first", while
        // JOIN, which has no word of its own, gets "SERVERMSG JOIN: log in first". Whatever a
        // handler changed before it threw stays changed.
        if (command.refusal)
            Send(player, std::string(command.refusal) + " " + refusal.what());
        else
            Tell(player, word + ": " + refusal.what());
    }
}

void World::Send(const Player& player, const std::string& line)
{
    m_server.Send(player.client, line + "\n");
}

void World::SendToAll(const std::string& line, const Player* except)
{
    // Goes by m_online and not by m_players, so clients that are connected but not logged in hear
    // nothing.
    for (const auto& [nick, player] : m_online)
        if (player != except)
            Send(*player, line);
}

void World::SendToChannel(const Channel& channel, const std::string& line, const Player* except)
{
    for (const auto& [nick, player] : channel.members)
        if (player != except)
            Send(*player, line);
}

void World::SendToBattle(const Battle& battle, const std::string& line, const Player* except)
{
    for (const auto& [player, status] : battle.members)
        if (player != except)
            Send(*player, line);
}

void World::Tell(const Player& player, const std::string& text)
{
    Send(player, "SERVERMSG " + text);
}

// Throws instead of returning null, so a handler can use the result directly and leave the answer
// to Run. The reference is good only while that player stays connected.
World::Player& World::Online(const std::string& nick)
{
    const auto found = m_online.find(nick);
    if (found == m_online.end())
        throw Refusal(nick + " is not online");
    return *found->second;
}

// Finds accounts whether or not their owner is online, and throws like Online when there is none.
Account& World::Known(const std::string& nick)
{
    Account* account = m_accounts.Find(nick);
    if (!account)
        throw Refusal("there is no account " + nick);
    return *account;
}
