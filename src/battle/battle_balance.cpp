/*
 * Spreads the players of a battle over alliances and control teams, and settles clashes of team
 * numbers and colours. Autobalance and FixTeamIDs collect the players who may be moved, make
 * numbered groups, let PlaceIntoGroups fill them, and then write the numbers back through
 * ForceAlly and ForceTeam. Autobalance moves control teams as units; FixTeamIDs can form them anew
 * and then overwrites the alliances too, so alliances are balanced after it. The groups hold bare
 * pointers to members, who must stay in the battle until the numbers are written.
 */
#include "base/convert.h"
#include "battle/battle.h"

#include <wx/log.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <random>
#include <set>

namespace
{

/// Teams and allies are numbered below this: their numbers travel in four bits.
constexpr int max_teams = 16;

/// Players who end up together, and the number that they get.
struct PlayerGroup
{
    explicit PlayerGroup(int number = 0) : number(number) {}

    void AddPlayer(User& player)
    {
        players.push_back(&player);
        rank_sum += player.GetBalanceRank();
    }

    void AddGroup(const PlayerGroup& other)
    {
        for (User* player : other.players)
            AddPlayer(*player);
    }

    std::vector<User*> players;
    float rank_sum = 0;
    int number;
};

struct BalanceRules
{
    bool random;       ///< else the strongest are placed first
    bool clans;        ///< keeps clans together where that is fair
    bool strong_clans; ///< keeps them together however large they are
    const char* what;  ///< what the groups are, for the log
};

/// The type that the players choose for a random order.
constexpr int random_order = 1;

// Gives 0 to limit - 1, both included, so the limit must be at least 1. The generator is seeded
// once, on the first call.
int RandomBelow(int limit)
{
    static std::mt19937 generator(std::random_device{}());
    return std::uniform_int_distribution(0, limit - 1)(generator);
}

/// One of the weakest groups.
PlayerGroup& ChooseLowestGroup(std::vector<PlayerGroup>& groups, const char* what)
{
    // The sort reorders the caller's vector, so a reference from an earlier call may now name
    // another group; use the result before calling again. There must be at least one group.
    std::sort(groups.begin(), groups.end(),
              [](const PlayerGroup& a, const PlayerGroup& b) { return a.rank_sum < b.rank_sum; });

    const auto differs = [&](const PlayerGroup& group)
    { return std::abs(group.rank_sum - groups.front().rank_sum) > 0.01f; };
    // After the sort the ties stand in front, so the index of the first group that differs is
    // their number. Sums of 3, 3.005 and 5 give 2, and the choice falls on index 0 or 1.
    const int lowest = std::find_if(groups.begin(), groups.end(), differs) - groups.begin();
    wxLogMessage("number of lowestrank %s with same rank=%d", what, lowest);
    return groups[RandomBelow(lowest)];
}

void PlaceIntoGroups(std::vector<User*> players, std::vector<PlayerGroup>& groups, const BalanceRules& rules)
{
    const int count = players.size();
    // Each place draws from those not yet placed, itself included. The ranked order profits too:
    // players of equal rank reach the sort in a varying order.
    for (int i = 0; i < count; ++i)
        std::swap(players[i], players[i + RandomBelow(count - i)]);

    std::map<wxString, PlayerGroup> clans;
    if (rules.clans)
        for (User* player : players)
            if (const wxString clan = player->GetClan(); !clan.empty())
                clans[clan].AddPlayer(*player);

    // Strongest first into the lowest sum evens out the groups: ranks 5, 4, 3, 2 over two groups
    // give 5, then 4, then 4 + 3, then 5 + 2, so 7 each.
    if (!rules.random)
        std::sort(players.begin(), players.end(),
                  [](const User* a, const User* b) { return a->GetBalanceRank() > b->GetBalanceRank(); });

    // Rounded up: 7 players over 3 groups give (7 + 2) / 3 = 3, so a clan of 4 is broken up unless
    // strong_clans is set. Without groups this would divide by zero; both callers make sure of at
    // least one.
    const size_t fair_share = (players.size() + groups.size() - 1) / groups.size();
    for (auto clan = clans.begin(); clan != clans.end();)
    {
        const size_t members = clan->second.players.size();
        if (members < 2 || (!rules.strong_clans && members > fair_share))
        {
            wxLogMessage("removing clan %s", clan->first);
            // The members of an erased clan go in one by one below. The erase yields the next
            // entry, hence no increment on this path.
            clan = clans.erase(clan);
            continue;
        }
        wxLogMessage("Inserting clan %s", clan->first);
        ChooseLowestGroup(groups, rules.what).AddGroup(clan->second);
        ++clan;
    }

    for (User* player : players)
    {
        // By now the map has only the clans placed as a whole. Players without a clan are never
        // found, since the empty name is not a key.
        if (clans.count(player->GetClan()))
            wxLogMessage("clanner already added, nick=%s", player->GetNick());
        else
            ChooseLowestGroup(groups, rules.what).AddPlayer(*player);
    }
}

/// Who takes part in the game and may be moved: no spectators and no bots.
std::vector<User*> GetPlayers(const IBattle& battle)
{
    std::vector<User*> players;
    for (User& user : battle)
    {
        if (!user.GetBattleStatus().IsBot() && !user.GetBattleStatus().spectator)
            players.push_back(&user);
    }
    return players;
}

/// So many groups with the lowest free numbers, or as many as there are.
std::vector<PlayerGroup> MakeGroups(int count, const std::set<int>& taken = {})
{
    std::vector<PlayerGroup> groups;
    // Taken numbers are skipped, not counted: 3 groups with 0 and 2 taken become 1, 3 and 4.
    for (int number = 0; number < max_teams && static_cast<int>(groups.size()) < count; ++number)
        if (!taken.count(number))
            groups.emplace_back(number);
    return groups;
}

/// One for each start rectangle, and two at least.
std::vector<PlayerGroup> MakeGroupsForRects(const IBattle& battle)
{
    std::vector<PlayerGroup> groups;
    for (int ally = 0; ally < max_teams; ++ally)
        if (battle.GetStartRect(ally).IsOk())
            groups.emplace_back(ally);
    // Without rectangles the groups are 0 and 1; with a single one for ally 15 the second group
    // wraps round to 0.
    while (groups.size() < 2)
        groups.emplace_back(groups.empty() ? 0 : (groups.back().number + 1) % max_teams);
    return groups;
}

std::set<int> GetBotTeams(const IBattle& battle)
{
    std::set<int> teams;
    for (const User& user : battle)
        if (const UserBattleStatus& status = user.GetBattleStatus(); status.IsBot())
            teams.insert(status.team);
    return teams;
}

} // namespace

void Battle::Autobalance(int type, bool clans, bool strong_clans, int num_alliances)
{
    wxLogMessage("Autobalancing alliances, type=%d, clans=%d, strong_clans=%d, numallyteams=%d", type, clans,
                 strong_clans, num_alliances);
    DoAction("is auto-balancing alliances ...");

    std::vector<PlayerGroup> alliances = num_alliances > 0 ? MakeGroups(num_alliances) : MakeGroupsForRects(*this);
    wxLogMessage("number of alliances: %u", static_cast<unsigned>(alliances.size()));

    // A control team is placed as a whole, and weighs as much as its last member.
    std::map<int, User*> team_members;
    for (User* player : GetPlayers(*this))
        team_members[player->GetBattleStatus().team] = player;
    std::vector<User*> representatives;
    for (const auto& [team, player] : team_members)
        representatives.push_back(player);
    PlaceIntoGroups(representatives, alliances, {type == random_order, clans, strong_clans, "alliances"});

    std::map<int, int> ally_of_team;
    for (const PlayerGroup& alliance : alliances)
        for (const User* player : alliance.players)
        {
            const int team = player->GetBattleStatus().team;
            wxLogMessage("setting team %d to alliance %d", team, alliance.number);
            ally_of_team[team] = alliance.number;
        }

    // Only one member of each team went through the placing, so the others find their alliance by
    // team number. That takes in spectators with such a number; bots keep their alliance.
    for (User& user : *this)
    {
        const auto ally = ally_of_team.find(user.GetBattleStatus().team);
        if (ally != ally_of_team.end() && !user.GetBattleStatus().IsBot())
            ForceAlly(user, ally->second);
    }
}

void Battle::FixTeamIDs(int type, bool clans, bool strong_clans, int num_control_teams)
{
    wxLogMessage("Autobalancing teams, type=%d, clans=%d, strong_clans=%d, numcontrolteams=%d", type, clans,
                 strong_clans, num_control_teams);

    const std::vector<User*> players = GetPlayers(*this);
    const std::set<int> bot_teams = GetBotTeams(*this);

    int count = num_control_teams > 0 ? num_control_teams : GetNumPlayers();
    // Bots need start positions as well: 8 positions and bots on 2 teams leave 6 teams for the
    // players, though never less than 1.
    if (StringToLong(GetOptionsWrapper().GetSingleValue("startpostype", ScopeEngine)) <= 1 && MapExists())
        if (const int positions = LoadMap().info.posCount; positions > 0)
            count = std::min(count, std::max(1, positions - static_cast<int>(bot_teams.size())));
    // Bots' numbers are not given to players, so the count falls to 0 when bots hold all 16; the
    // return on empty teams below covers that.
    count = std::min(count, max_teams - static_cast<int>(bot_teams.size()));

    if (static_cast<int>(players.size()) <= count)
    {
        DoAction("is making control teams unique...");
        MakeTeamsUnique(players, bot_teams);
        return;
    }

    DoAction("is auto-balancing control teams ...");
    std::vector<PlayerGroup> teams = MakeGroups(count, bot_teams);
    wxLogMessage("number of teams: %u", static_cast<unsigned>(teams.size()));
    if (teams.empty())
        return;

    PlaceIntoGroups(players, teams, {type == random_order, clans, strong_clans, "teams"});
    for (const PlayerGroup& team : teams)
        for (User* player : team.players)
        {
            wxLogMessage("setting player %s to team and ally %d", player->GetNick(), team.number);
            ForceTeam(*player, team.number);
            ForceAlly(*player, team.number);
        }
}

/// Gives a free number to each player whose team somebody before him has, or a bot.
void Battle::MakeTeamsUnique(const std::vector<User*>& players, const std::set<int>& bot_teams)
{
    // Holds the later players' numbers as well, so that a new number does not clash with one that
    // its owner keeps. With a bot on 0 and players on 1, 1 and 2, the second player gets 3 and the
    // third keeps 2.
    std::set<int> taken = bot_teams;
    for (const User* player : players)
        taken.insert(player->GetBattleStatus().team);

    std::set<int> assigned = bot_teams;
    int next = 0;
    for (User* player : players)
    {
        if (assigned.insert(player->GetBattleStatus().team).second)
            continue;
        while (taken.count(next))
            ++next;
        if (next >= max_teams)
            return;
        ForceTeam(*player, next);
        taken.insert(next);
    }
}

void Battle::FixColours()
{
    if (!IsFounderMe())
        return;

    // Each member takes the palette's nearest free colour, whether his own is changed to it or not. Who keeps his own
    // in any case comes first.
    const auto& palette = GetFixColoursPalette();
    std::vector<int> used(palette.size());
    const auto take = [&](const User& user, int& difference)
    {
        const int index = GetClosestFixColour(user.GetBattleStatus().colour, used, difference);
        ++used[index];
        return index;
    };

    int difference = 0;
    std::vector<User*> players;
    for (User& user : *this)
    {
        if (&user == &GetMe() || user.GetBattleStatus().IsBot())
            take(user, difference);
        else
            players.push_back(&user);
    }

    for (User* player : players)
    {
        if (std::count(used.begin(), used.end(), 0) == 0)
            return;
        const int index = take(*player, difference);
        // Up to 60 counts as near enough to keep the own colour. The palette entry stays used, so
        // nobody later is forced to it.
        if (difference <= 60)
            continue;
        ForceColour(*player, palette[index]);
        wxLogMessage("Forcing colour on fix. diff=%d", difference);
    }
}
