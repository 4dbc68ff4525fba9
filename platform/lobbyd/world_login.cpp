/*
 * Handles accounts and sessions: registering, logging in and out, status, passwords, map grades
 * and the moderators' commands on accounts. Login first ties player.account to the connection, and
 * only once the agreement is settled does it set player.nick and enter the player in m_online; a
 * filled nick therefore marks a player as logged in. ShowWorld then describes the server to the
 * newcomer and the newcomer to the others, and End undoes all this. Known finds an account whether
 * its owner is online or not, while Online finds a connected player.
 */
#include "lobbyd/world.h"

#include <algorithm>
#include <sstream>

namespace
{
// Left-over seconds are dropped: 7384 gives "2 hours and 3 minutes".
std::string Duration(long long seconds)
{
    return std::to_string(seconds / 3600) + " hours and " + std::to_string(seconds / 60 % 60) + " minutes";
}

void CheckNick(const std::string& nick)
{
    // There is no space among these, so a nick stays one word in the space-separated lines sent to
    // clients.
    static const std::string allowed = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789_[]";
    if (nick.size() > 32 || nick.find_first_not_of(allowed) != std::string::npos)
        throw Refusal("A name has at most 32 letters, digits, _ [ and ]");
}

void CheckPassword(const std::string& password)
{
    // This is the shape of 16 bytes in Base64: 24 characters, the last two padding. Only the shape
    // is tested here; Accounts::IsPassword does the comparing.
    if (password.size() != 24 || !password.ends_with("=="))
        throw Refusal("The password is missing");
}
} // namespace

// Packs the status into bits: 0 in game, 1 away, 2 to 4 rank, 5 moderator, 6 bot. A moderator of
// rank 3 who is in a game gets 1 + 12 + 32 = 45. A rank above 7 would spill into the moderator
// bit.
int World::StatusOf(const Player& player)
{
    return player.in_game | player.away << 1 | player.account->Rank() << 2 | player.account->moderator << 5 |
           player.account->bot << 6;
}

void World::Register(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    const std::string password = arguments.Word("password");
    CheckNick(nick);
    CheckPassword(password);
    // m_online is asked too, because a name can be in use without an account: after RenameAccount
    // the player stays online under the old one until End runs.
    if (m_online.contains(nick) || !m_accounts.Add(nick, password))
        throw Refusal("The name " + nick + " is taken");
    Send(player, "REGISTRATIONACCEPTED");
}

void World::Login(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    const std::string password = arguments.Word("password");
    const int cpu = arguments.Number("processor speed");
    // Read only to step over it, so that the check below looks at the program's name.
    arguments.Word("local address");
    if (arguments.AtEnd())
        throw Refusal("The program's name is missing");
    if (!player.nick.empty())
        throw Refusal("You are logged in as " + player.nick);
    CheckNick(nick);
    CheckPassword(password);
    if (m_online.contains(nick))
        throw Refusal(nick + " is logged in already");

    Account* account = m_accounts.Find(nick);
    // A first login with an unknown name creates the account, so Register is not required
    // beforehand.
    if (!account)
        account = m_accounts.Add(nick, password);
    if (!account)
        throw Refusal("The name " + nick + " is taken");
    if (!Accounts::IsPassword(*account, password))
        throw Refusal("Wrong password");
    if (account->banned)
        throw Refusal("You are banned from this server");

    // Set before the agreement goes out, because ConfirmAgreement needs it. The nick is still
    // empty then, so the client can send its login again after confirming, and this time gets past
    // here.
    player.account = account;
    if (!account->agreed && !m_options.agreement.empty())
    {
        std::istringstream agreement(m_options.agreement);
        for (std::string line; std::getline(agreement, line);)
            Send(player, "AGREEMENT " + line);
        return Send(player, "AGREEMENTEND");
    }

    // The options can grant this right but not take it away: a nick struck from them keeps the
    // flag saved in its account.
    account->moderator |= m_options.moderators.contains(nick);
    account->last_login = std::time(nullptr);
    account->last_address = player.address;
    m_accounts.Save();
    player.nick = nick;
    player.cpu = cpu;
    // Entered before ShowWorld, so the player's own ADDUSER is among those it sends.
    m_online[nick] = &player;
    ShowWorld(player);
}

// Only records the consent. The player is not online until another Login.
void World::ConfirmAgreement(Player& player, Arguments&)
{
    if (!player.account)
        throw Refusal("log in first");
    player.account->agreed = true;
    m_accounts.Save();
}

void World::ShowWorld(Player& player)
{
    const auto introduction = [](const Player& other)
    { return "ADDUSER " + other.nick + " " + other.country + " " + std::to_string(other.cpu); };
    const auto status = [](const Player& other)
    { return "CLIENTSTATUS " + other.nick + " " + std::to_string(StatusOf(other)); };

    Send(player, "ACCEPTED " + player.nick);
    Send(player, "MOTD " + m_options.motd);
    // Users come before battles and statuses, so a CLIENTSTATUS line names somebody the client has
    // already met. Statuses of 0 are left out, here and for the others below.
    for (const auto& [nick, other] : m_online)
        Send(player, introduction(*other));
    for (const auto& [id, battle] : m_battles)
        ShowBattle(player, battle);
    for (const auto& [nick, other] : m_online)
        if (StatusOf(*other) != 0)
            Send(player, status(*other));
    Send(player, "LOGININFOEND");

    // The player is passed along as the one to leave out, having had the same line in the loop
    // above.
    SendToAll(introduction(player), &player);
    if (StatusOf(player) != 0)
        SendToAll(status(player), &player);
}

// Adds the time since the last count and moves the mark to now, so no stretch is counted twice. It
// must run before in_game changes, since the old value decides whether the past stretch counts.
void World::CountTimeInGame(Player& player)
{
    const auto now = std::chrono::steady_clock::now();
    if (player.in_game)
        player.account->seconds_in_game +=
            std::chrono::duration_cast<std::chrono::seconds>(now - player.in_game_since).count();
    player.in_game_since = now;
}

// Needs a logged-in player. The steps up to REMOVEUSER look the player up by nick or name it, so
// the nick is cleared last; the time in game is added before Save so that it gets written.
void World::End(Player& player, const std::string& farewell)
{
    TakeOutOfBattle(player);
    for (auto& [name, channel] : m_channels)
        if (channel.members.contains(player.nick))
            Leave(player, channel, farewell);
    CountTimeInGame(player);
    m_accounts.Save();
    m_online.erase(player.nick);
    SendToAll("REMOVEUSER " + player.nick);
    player.nick.clear();
}

void World::Ping(Player& player, Arguments&)
{
    Send(player, "PONG");
}

void World::Exit(Player& player, Arguments&)
{
    m_server.Close(player.client);
}

void World::TakeUserId(Player&, Arguments& arguments)
{
    // Servers look for second accounts with it; here it only has to be there.
    arguments.Word("user id");
}

// A client decides only the two lowest bits; rank, moderator and bot come from the account. If it
// sends 35, which is 32 + 2 + 1, it is in game and away, and the 32 is ignored. That is why
// StatusOf is sent on and not the number received.
void World::SetStatus(Player& player, Arguments& arguments)
{
    const int status = arguments.Number("status", 0, 127);
    CountTimeInGame(player);
    player.in_game = status & 1;
    player.away = status & 2;
    // When the founder of a battle goes in game, the battle is told the port to connect to.
    if (player.in_game && player.battle && player.battle->founder == &player)
        TellHostPort(*player.battle);
    SendToAll("CLIENTSTATUS " + player.nick + " " + std::to_string(StatusOf(player)));
}

void World::ChangePassword(Player& player, Arguments& arguments)
{
    const std::string old_password = arguments.Word("old password");
    const std::string new_password = arguments.Word("new password");
    CheckPassword(new_password);
    if (!Accounts::IsPassword(*player.account, old_password))
        throw Refusal("the old password is wrong");
    Accounts::SetPassword(*player.account, new_password);
    m_accounts.Save();
    Tell(player, "Your password has been changed.");
}

void World::RenameAccount(Player& player, Arguments& arguments)
{
    const std::string name = arguments.Word("new name");
    CheckNick(name);
    const std::string old_name = player.nick;
    // The player's own present name is refused as well, being online. Only the account changes:
    // player.nick and m_online keep the old name, hence the new login.
    if (m_online.contains(name) || !m_accounts.Rename(old_name, name))
        throw Refusal("the name " + name + " is taken");
    Tell(player, "Your account has been renamed to <" + name + ">. Log in again with that name.");
    m_server.Close(player.client);
}

void World::TellTimeInGame(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.AtEnd() ? player.nick : arguments.Word("name");
    // The total grows only in CountTimeInGame, so a game still running is missing from it until
    // the next status or the logout.
    Tell(player, nick + " has played for " + Duration(Known(nick).seconds_in_game) + ".");
}

void World::TellUptime(Player& player, Arguments&)
{
    const auto up = std::chrono::steady_clock::now() - m_start;
    Tell(player, "The server runs for " + Duration(std::chrono::duration_cast<std::chrono::seconds>(up).count()) + ".");
}

void World::RefuseUpdate(Player&, Arguments&)
{
    throw Refusal("this server has no updates");
}

void World::ExchangeMapGrades(Player& player, Arguments& arguments)
{
    std::vector<std::pair<std::string, int>> grades;
    // All pairs are read before any is stored, so a refused argument leaves the grades untouched.
    while (!arguments.AtEnd())
    {
        const std::string hash = arguments.Word("map hash");
        grades.emplace_back(hash, arguments.Number("grade", 0, 10));
    }

    std::ostringstream answer;
    answer << "MAPGRADES";
    for (const auto& [hash, grade] : grades)
    {
        // Grade 0 withdraws the player's vote. The change comes before the count, so the answer
        // already reflects it.
        if (grade == 0)
            player.account->map_grades.erase(hash);
        else
            player.account->map_grades[hash] = grade;

        double sum = 0;
        int votes = 0;
        for (const auto& [nick, account] : m_accounts.All())
            if (const auto given = account.map_grades.find(hash); given != account.map_grades.end())
            {
                sum += given->second;
                ++votes;
            }
        // Gives the average and the number of votes: grades 8 and 5 yield "6.5 2". Without votes
        // the divisor is 1, and the answer is "0 0".
        answer << ' ' << hash << ' ' << sum / std::max(votes, 1) << ' ' << votes;
    }
    Send(player, answer.str());
}

void World::KickUser(Player& player, Arguments& arguments)
{
    Player& victim = Online(arguments.Word("name"));
    const std::string reason = arguments.Rest();
    if (victim.client == 0)
        throw Refusal(victim.nick + " stays");
    // The reason has to go out while the connection is still open.
    Tell(victim, "You were kicked by <" + player.nick + "> " + reason);
    m_server.Close(victim.client);
}

void World::Ban(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // The flag is set and saved before the connection is closed, so a quick new login already
    // meets the refusal in Login. It works for players who are offline too.
    Known(nick).banned = true;
    m_accounts.Save();
    Tell(player, nick + " is banned.");
    if (m_online.contains(nick))
        m_server.Close(Online(nick).client);
}

void World::Unban(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    Known(nick).banned = false;
    m_accounts.Save();
    Tell(player, nick + " may come back.");
}

void World::ListBans(Player& player, Arguments&)
{
    for (const auto& [nick, account] : m_accounts.All())
        if (account.banned)
            Tell(player, nick + " is banned.");
    Tell(player, "End of the ban list.");
}

void World::TellAddress(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    Tell(player, nick + "'s IP is " + Known(nick).last_address);
}

void World::FindAddress(Player& player, Arguments& arguments)
{
    const std::string address = arguments.Word("address");
    std::string nicks;
    // An account remembers only the address of its latest login, so earlier ones are not found.
    for (const auto& [nick, account] : m_accounts.All())
        if (account.last_address == address)
            nicks += " " + nick;
    Tell(player, nicks.empty() ? "Nobody came from " + address : "From " + address + " came:" + nicks);
}

void World::TellLastLogin(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    char time[32];
    const std::time_t login = Known(nick).last_login;
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M", std::localtime(&login));
    Tell(player, nick + " logged in last at " + time);
}

void World::SetBotMode(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    Known(nick).bot = arguments.Number("bot mode", 0, 1);
    m_accounts.Save();
    // The bot flag is part of the status, so everyone has to hear of it if the player is online.
    if (const auto found = m_online.find(nick); found != m_online.end())
        SendToAll("CLIENTSTATUS " + nick + " " + std::to_string(StatusOf(*found->second)));
    Tell(player, nick + (Known(nick).bot ? " is a bot now." : " is no bot now."));
}

void World::ChangeAccountPassword(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    // The word is put through PasswordDigest here, whereas ChangePassword stores what the client
    // sent as it is.
    Accounts::SetPassword(Known(nick), PasswordDigest(arguments.Word("password")));
    m_accounts.Save();
    Tell(player, "The password of " + nick + " has been changed.");
}

void World::RemoveAccount(Player& player, Arguments& arguments)
{
    const std::string nick = arguments.Word("name");
    const Account& account = Known(nick);
    if (m_online.contains(nick))
        throw Refusal(nick + " is online");
    // Somebody may be reading the agreement with it.
    for (auto& [client, other] : m_players)
        if (other.account == &account)
            other.account = nullptr;
    // This comes last: the loop compares with the address of the account, and a pointer left
    // behind would outlive it. Whoever was reading the agreement is told by ConfirmAgreement to
    // log in first.
    m_accounts.Remove(nick);
    Tell(player, "The account " + nick + " has been removed.");
}

void World::Broadcast(Player&, Arguments& arguments)
{
    SendToAll("BROADCAST " + arguments.Text());
}
