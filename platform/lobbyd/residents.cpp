/*
 * Fills the world with simulated players who open battles, visit those of others and host games.
 * The constructor moves them in, and from then on LookAround runs once a second: the visitor looks
 * for a battle, hosts look after theirs, and the others follow their host. Each step compares the
 * world with what a resident has already said, and sends a command where they differ. The commands
 * are lines of text that go through World::Run.
 */
#include "lobbyd/residents.h"

#include "lobbyd/battle_status_bits.h"

#include <algorithm>

using namespace StatusBits;
using std::to_string;

struct World::Residents::Person
{
    std::string nick;
    std::string country;
    int hours_in_game; ///< These make the rank.
};

/// A resident's battle.
struct World::Residents::Plan
{
    Person host;
    std::vector<Person> guests = {};
    std::string title;
    std::string map;
    std::string game = "Iron Dawn 1.2";
    int max_players = 4;
    int rank_needed = 0;
    // "*" stands for a battle without a password; Visit tests for it, too.
    std::string password = "*";
    bool start_boxes = false;
    bool locked = false;
    /// For ever, and without an engine.
    bool running = false;
};

namespace
{
// Port 0 lets the system choose. The temporary socket closes on return, which leaves the port to
// the engine that will host there.
int FindFreeUdpPort(const boost::asio::any_io_executor& executor)
{
    using boost::asio::ip::udp;
    return udp::socket(executor, udp::endpoint(boost::asio::ip::address_v4::loopback(), 0)).local_endpoint().port();
}

/// By team, as they travel: blue, green, red.
constexpr int colours[] = {0xD06020, 0x3030D8, 0x40B030, 0xB040A0, 0x2090F0, 0xC0C020};
} // namespace

// MoveIn already uses m_world and m_residents here, so both must be declared before m_visitor. The
// pointer stays valid because a list doesn't move its elements.
World::Residents::Residents(boost::asio::io_context& context, World& world, const std::filesystem::path& engine_folder)
    : m_world(world), m_engine(engine_folder), m_timer(context), m_visitor(&MoveIn({"Pip", "NL", 8}))
{
    const Plan plans[] = {
        {.host = {"Mira", "FI", 150},
         .guests = {{"Tobo", "JP", 20}},
         .title = "Newcomers welcome",
         .map = "Greenwater_Valley.smf",
         .start_boxes = true},
        {.host = {"[Owl]Ines", "PT", 400},
         .guests = {{"[Owl]Radek", "CZ", 350}},
         .title = "The password is owl",
         .map = "Red_Mesa.smf",
         .max_players = 6,
         .password = "owl"},
        {.host = {"Gunnar", "SE", 1200},
         .title = "Cup final, locked",
         .map = "Frostfang_Pass.smf",
         .rank_needed = 4,
         .locked = true},
        {.host = {"Yara", "BR", 40},
         .guests = {{"Lucien", "FR", 60}},
         .title = "Duel, come and watch",
         .map = "Duel_Glade.smf",
         .max_players = 2},
        {.host = {"Kestrel", "AU", 1500},
         .guests = {{"Noor", "EG", 120}, {"Wim", "BE", 2}},
         .title = "Boats all night",
         .map = "Coral_Atoll.smf",
         .game = "Paper Fleet 0.3",
         .max_players = 8,
         .rank_needed = 1,
         .running = true},
        {.host = {"Ronja", "DK", 200},
         .title = "(ladder 1) Dawn Duel",
         .map = "Twin_Rivers.smf",
         .max_players = 2,
         .password = "fenmorquib5",
         .start_boxes = true},
        // The site offers this map and this game.
        {.host = {"Dario", "IT", 10}, .title = "Trying a new map", .map = "Amber_Coast.smf"},
        {.host = {"Halina", "PL", 90},
         .title = "Trying a new game",
         .map = "Pale_Basin.smf",
         .game = "Clay Legions 2.1"},
    };
    // Without a hash other than 0 for both map and game the battle is left out, and its host and
    // guests don't move in either.
    for (const Plan& plan : plans)
        if (m_engine.MapHash(plan.map) != 0 && m_engine.GameHash(plan.game) != 0)
            Open(plan);
    LookAround();
}

World::Residents::Resident& World::Residents::MoveIn(const Person& person)
{
    // The world keeps a pointer to this player, and the player one to his account, so the element
    // must not change its address. A vector would move it when it grows.
    Resident& resident = m_residents.emplace_back();
    // The account counts in seconds: 8 hours become 28800.
    resident.account.seconds_in_game = person.hours_in_game * 3600;
    resident.player.account = &resident.account;
    resident.player.nick = person.nick;
    resident.player.country = person.country;
    resident.player.address = "127.0.0.1";
    resident.player.cpu = 3000;
    m_world.m_online[person.nick] = &resident.player;
    Do(resident, "JOIN main");
    return resident;
}

void World::Residents::Open(const Plan& plan)
{
    Resident& host = MoveIn(plan.host);
    const std::string map = to_string(m_engine.MapHash(plan.map)) + " " + plan.map;
    // Tabs separate map, title and game, because these may contain spaces, as "Newcomers welcome"
    // does.
    Do(host, "OPENBATTLE 0 0 " + plan.password + " " + to_string(FindFreeUdpPort(m_timer.get_executor())) + " " +
                 to_string(plan.max_players) + " " + to_string(m_engine.GameHash(plan.game)) + " " +
                 to_string(plan.rank_needed) + " " + map + "\t" + plan.title + "\t" + plan.game);
    // Before the guests join, so that the host finds the battle empty and takes team 0.
    GetReady(host);
    for (const Person& guest : plan.guests)
        Join(MoveIn(guest), *host.player.battle);

    Do(host, std::string("SETSCRIPTTAGS game/startpostype=") + (plan.start_boxes ? "2" : "0"));
    if (plan.start_boxes)
        for (const char* box : {"0 0 0 60 70", "1 140 130 200 200", "2 140 0 200 70", "3 0 130 60 200"})
            Do(host, std::string("ADDSTARTRECT ") + box);
    // The first number is the count of spectators, which Host corrects later. The flag travels as
    // 0 or 1.
    Do(host, "UPDATEBATTLEINFO 0 " + to_string(plan.locked) + " " + map);
    // For a plan that is running, the host is in game but has no EngineRun. Host therefore neither
    // ends his game nor starts another.
    Do(host, "MYSTATUS " + to_string(plan.running));
}

void World::Residents::Join(Resident& resident, const Battle& battle)
{
    Do(resident, "JOINBATTLE " + to_string(battle.id) + " " + battle.password);
    GetReady(resident);
}

/// Takes a team of his own at first; from then on he only says whether he has the map and the game.
void World::Residents::GetReady(Resident& resident)
{
    // The resident must be in a battle already.
    Battle& battle = *resident.player.battle;
    const BattleStatus before = StatusIn(battle, resident.player.nick);
    BattleStatus now = before;
    // Without the ready bit he has no place yet. Later calls keep his team and colour.
    if (!ready.Of(before.status))
    {
        // Holds team and ally numbers together, because the newcomer uses one number for both. If
        // somebody plays in team 0 for ally 1, both are taken and he gets 2.
        std::set<int> taken;
        const auto take = [&](const BattleStatus& place) {
            taken.insert({team.Of(place.status), ally.Of(place.status)});
        };
        // Spectators have a team number in their status as well, but it doesn't occupy a place.
        for (const auto& [member, place] : battle.members)
            if (player_mode.Of(place.status))
                take(place);
        for (const auto& [nick, bot] : battle.bots)
            take(bot);
        int number = 0;
        while (taken.contains(number))
            ++number;
        // Built from 0, from the inside out: ally, team, player, ready. The colours repeat after
        // six, so team 6 looks like team 0.
        now = {ready.In(player_mode.In(team.In(ally.In(0, number), number), 1), 1),
               colours[number % std::size(colours)]};
    }
    // Comparing hashes, not names, also notices a map or game of the same name with other content.
    const bool has_content =
        m_engine.MapHash(battle.map) == battle.map_hash && m_engine.GameHash(battle.game) == battle.game_hash;
    now.status = sync_state.In(now.status, has_content ? synced : unsynced);
    // Visit comes here every second while the visitor is in a battle, so an unchanged status isn't
    // sent again.
    if (now.status != before.status)
        Do(resident, "MYBATTLESTATUS " + to_string(now.status) + " " + to_string(now.colour));
}

void World::Residents::Do(Resident& resident, const std::string& line)
{
    // Word takes the command off the front, and Run gets the rest. Callers read the result
    // straight afterwards, as Open does with player.battle, so the command has to be carried out
    // before this returns.
    Arguments arguments(line);
    const std::string word = arguments.Word("command");
    m_world.Run(resident.player, word, arguments);
}

void World::Residents::LookAround()
{
    Visit();
    for (Resident& resident : m_residents)
    {
        if (resident.player.battle && resident.player.battle->founder == &resident.player)
            Host(resident);
        else
            FollowHost(resident);
    }

    // Set after the work, so a slow round delays the next one and rounds don't overlap.
    m_timer.expires_after(std::chrono::seconds(1));
    m_timer.async_wait(
        [this](const boost::system::error_code& cancelled)
        {
            // A cancelled wait may mean that the residents are being destroyed, so `this` is left
            // alone.
            if (!cancelled)
                LookAround();
        });
}

void World::Residents::Host(Resident& host)
{
    Greet(host);
    // The end of one game and the start of the next fall into different rounds, which gives the
    // others time to see the host out of game.
    if (host.game && host.game->IsOver())
    {
        host.game.reset();
        Do(host, "MYSTATUS 0");
        Do(host, "SAYBATTLE Good game! Get ready again for another one.");
    }
    else if (!host.player.in_game && AreGuestsReady(*host.player.battle))
        StartGame(host);

    // Only the host tells the lobby how many watch.
    const Battle& battle = *host.player.battle;
    // A sync state of 0 means that the member hasn't sent a status yet; he isn't counted as a
    // spectator until he has.
    const auto watches = [](const auto& member)
    { return sync_state.Of(member.second.status) != 0 && !player_mode.Of(member.second.status); };
    // The command carries locked, hash and map as well, so their present values are repeated.
    if (const int spectators = std::ranges::count_if(battle.members, watches); spectators != battle.spectators)
        Do(host, "UPDATEBATTLEINFO " + to_string(spectators) + " " + to_string(battle.locked) + " " +
                     to_string(battle.map_hash) + " " + battle.map);
}

void World::Residents::Greet(Resident& host)
{
    std::set<std::string> guests;
    for (const auto& [member, place] : host.player.battle->members)
        if (!IsResident(*member))
            guests.insert(member->nick);
    for (const std::string& nick : guests)
        if (!host.greeted.contains(nick))
            Do(host, "SAYBATTLE Hello " + nick +
                         (host.player.in_game ? "! We are in the middle of a game." : "! I start when you are ready."));
    // Replaced, not extended: a guest who leaves is forgotten, and is greeted again when he
    // returns.
    host.greeted = guests;
}

/// Whether there are guests, and none of them keeps the others waiting. Nobody plays for spectators alone.
bool World::Residents::AreGuestsReady(const Battle& battle)
{
    bool is_anybody_ready = false;
    for (const auto& [member, place] : battle.members)
    {
        if (IsResident(*member))
            continue;
        const bool is_ready = ready.Of(place.status);
        // A spectator needn't be ready, but he too holds up the start while he is in another game
        // or lacks the content.
        if (member->in_game || sync_state.Of(place.status) != synced || (player_mode.Of(place.status) && !is_ready))
            return false;
        is_anybody_ready |= is_ready;
    }
    return is_anybody_ready;
}

void World::Residents::StartGame(Resident& host)
{
    try
    {
        const Battle& battle = *host.player.battle;
        // Battle 7 gets "script7.txt", so hosts don't overwrite each other's scripts. The status
        // changes after this line, so nobody sees the host in game if the engine fails to start.
        host.game.emplace(m_engine, "script" + to_string(battle.id) + ".txt", WriteStartScript(battle));
        Do(host, "MYSTATUS 1");
        Do(host, "SAYBATTLE We play! This engine has no picture: it is over in a few seconds.");
    }
    catch (const std::exception& error)
    {
        Do(host, std::string("SAYBATTLE I have to close, my engine doesn't start: ") + error.what());
        Do(host, "LEAVEBATTLE");
    }
}

void World::Residents::Visit()
{
    // Once he is in a battle he looks for no other. He just renews his status, in case the map or
    // the game has changed.
    if (m_visitor->player.battle)
        return GetReady(*m_visitor);
    for (const auto& [id, battle] : m_world.m_battles)
    {
        // Spectators take no place: 4 members, one of whom watches, leave room in a battle for 4.
        const bool has_room = std::ssize(battle.members) - battle.spectators < battle.max_players;
        // Ladder battles count as open despite their password, because Join sends the battle's
        // own.
        const bool is_open = battle.password == "*" || battle.title.starts_with("(ladder ");
        // Before the host has a status, his team would seem free.
        const bool is_inviting = has_room && !battle.locked && is_open && !battle.founder->in_game &&
                                 battle.members.front().second.status != 0;
        // The insert stands last, so an id is remembered only when he really joins. A battle that
        // is full or locked now gets another chance in a later round.
        if (IsResident(*battle.founder) || !is_inviting || !m_visited.insert(id).second)
            continue;
        Join(*m_visitor, battle);
        // Returning ends the loop: he visits one battle at a time.
        return Do(*m_visitor, "SAYBATTLE Hello " + battle.founder->nick + "! I am ready, start when you like.");
    }
}

void World::Residents::FollowHost(Resident& resident)
{
    // Without a battle this is false, so a resident whose host has closed leaves the game as well.
    const bool in_game = resident.player.battle && resident.player.battle->founder->in_game;
    if (in_game != resident.player.in_game)
        Do(resident, "MYSTATUS " + to_string(in_game));
}
