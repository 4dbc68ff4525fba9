/*
 * Deals players into teams of similar strength and, on request, keeps clans together.
 * AutoSortTeams deals the users to teams, shuffles these and then deals each team to its
 * commanders, both times through DivideClientsIntoGroups. That function sorts the players by rank
 * and gives them one at a time to the hand whose turn it is. Dealing draws from one shared
 * generator, while the order of the teams depends on the TRandomizer that the caller passes, with
 * its own pool of bytes.
 */
#include "moxwell/battle/team_dealer.h"

#include "moxwell/lobby/records.h"
#include "moxwell/misc/text.h"

#include <algorithm>
#include <functional>
#include <random>
#include <set>

namespace
{
std::mt19937& Generator()
{
    static std::mt19937 generator{std::random_device()()};
    return generator;
}

// The limit must be at least 1, since 0 - 1 would wrap around to the largest value.
std::size_t RandomBelow(std::size_t limit)
{
    return std::uniform_int_distribution<std::size_t>(0, limit - 1)(Generator());
}

// A group while it is dealt, with running totals that Take keeps in step. Clan tags are compared
// in lower case; an empty one isn't stored, so a player without a clan matches no hand.
struct Hand
{
    bool HasClanOf(const DealtPlayer& player) const { return clans.contains(player.ClanTag.Lower()); }

    void Take(const DealtPlayer& player)
    {
        players.push_back(player);
        rank_sum += player.Rank;
        if (!player.ClanTag.empty())
            clans.insert(player.ClanTag.Lower());
    }

    PlayerGroup players;
    int rank_sum = 0;
    std::set<wxString> clans;
};

/// The strongest first, and equals in any order.
PlayerGroup PlayersByRank(PlayerGroup users)
{
    std::erase_if(users, std::mem_fn(&DealtPlayer::Spectator));
    // Must come before the sort, which is stable and so keeps the random order among equal ranks.
    std::ranges::shuffle(users, Generator());
    std::ranges::stable_sort(users, std::greater(), &DealtPlayer::Rank);
    return users;
}

/// Any of the fitting players who are as strong as the strongest, or else the first who fits.
std::optional<std::size_t> PickAmong(const PlayerGroup& waiting, const std::function<bool(const DealtPlayer&)>& fits)
{
    std::vector<std::size_t> candidates;
    // Relies on the order by rank. If ranks are 7, 7, 5, 5 and all fit, one of the first two is
    // drawn; if just the last two fit, the first 5 is taken.
    for (std::size_t i = 0; i < waiting.size(); ++i)
        if (fits(waiting[i]) && (candidates.empty() || waiting[i].Rank == waiting.front().Rank))
            candidates.push_back(i);
    return candidates.empty() ? std::nullopt : std::optional(candidates[RandomBelow(candidates.size())]);
}

std::size_t PickByClan(const PlayerGroup& waiting, const Hand& target, const std::vector<Hand>& hands)
{
    // In order of preference: a clan mate of this hand, then someone whose clan is in no hand yet,
    // then a player without a clan. If none is found, the strongest is taken, even if that splits
    // a clan.
    const std::function<bool(const DealtPlayer&)> wishes[] = {
        [&](const DealtPlayer& player) { return target.HasClanOf(player); },
        [&](const DealtPlayer& player)
        {
            return !player.ClanTag.empty() &&
                   std::ranges::none_of(hands, [&](const Hand& hand) { return hand.HasClanOf(player); });
        },
        [](const DealtPlayer& player) { return player.ClanTag.empty(); }};
    for (const auto& wish : wishes)
        if (const std::optional<std::size_t> picked = PickAmong(waiting, wish))
            return *picked;
    return 0;
}
} // namespace

void TRandomizer::RecreateSeed(int size)
{
    // At least one byte, because NextByte divides by the pool's size.
    m_pool.resize(std::max(size, 1));
    std::ranges::generate(m_pool, [] { return static_cast<std::uint8_t>(RandomBelow(256)); });
    ResetPos();
}

std::uint8_t TRandomizer::NextByte()
{
    // Gives the byte at the old position and moves on, back to the start after the last.
    return m_pool[std::exchange(m_position, (m_position + 1) % m_pool.size())];
}

std::uint8_t TRandomizer::NextByteInRange(std::uint8_t low, std::uint8_t high)
{
    // From 3 to 5 there are three values, so a byte of 10 gives 3 + 1 = 4. If high is below low,
    // the result is low.
    return low + NextByte() % std::max(high - low + 1, 1);
}

wxString GetClanTag(const TClient& user)
{
    // The ending keeps it apart from a clan of the same name.
    if (user.GroupHas(&TClientGroup::BalanceInSameTeam))
        return user.GetGroup()->Name + "64qss87";
    // "[ABC]Bob" gives "ABC". The first piece with any text decides: without a closing bracket in
    // it, there is no tag.
    for (const wxString& piece : ParseDelimited(user.Name.AfterFirst('['), "["))
        if (!piece.empty())
            return piece.Contains("]") ? piece.BeforeFirst(']') : wxString();
    return {};
}

// A count of 0 or less gives no groups, and spectators are left out. Without clans, ranks 7, 5, 3,
// 1 in two groups become 7 + 1 and 5 + 3: in the second round the group with the lower sum draws
// first.
std::vector<PlayerGroup> DivideClientsIntoGroups(const PlayerGroup& users, int count, bool keep_clans)
{
    std::vector<Hand> hands(std::max(count, 0));
    PlayerGroup waiting = PlayersByRank(users);
    while (!waiting.empty() && !hands.empty())
    {
        // Round by round, and in each round the weakest first.
        Hand& target = *std::ranges::min_element(
            hands, {}, [](const Hand& hand) { return std::pair(hand.players.size(), hand.rank_sum); });
        const auto chosen = waiting.begin() + static_cast<int>(keep_clans ? PickByClan(waiting, target, hands) : 0);
        // Takes a copy before the erasure, which ends the life of the chosen element.
        target.Take(*chosen);
        waiting.erase(chosen);
    }

    std::vector<PlayerGroup> groups;
    for (Hand& hand : hands)
        groups.push_back(std::move(hand.players));
    return groups;
}

TeamsProposal AutoSortTeams(const PlayerGroup& users, int players_per_commander, int number_of_teams, bool keep_clans,
                            TRandomizer& randomizer)
{
    std::vector<PlayerGroup> teams =
        DivideClientsIntoGroups(users, std::min<int>(number_of_teams, users.size()), keep_clans);
    // Dealing gives the strongest player to the first team, so without this the order would betray
    // the strength.
    randomizer.RandomlyPermuteList(teams);

    TeamsProposal proposal;
    for (const PlayerGroup& team : teams)
    {
        // Rounds up, so that no one is left over: 5 players with 2 for each commander need 3
        // commanders. players_per_commander must be positive.
        const int commanders = (static_cast<int>(team.size()) + players_per_commander - 1) / players_per_commander;
        proposal.push_back(DivideClientsIntoGroups(team, commanders, keep_clans));
    }
    return proposal;
}
