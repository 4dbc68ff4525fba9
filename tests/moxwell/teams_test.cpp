/*
 * Checks the order in which players and bots are listed, the dealing of players into teams, the
 * finding of clan tags and the changing of colours that look alike. User builds the clients, and
 * Order and Dealt turn results into short strings such as "CAB" or "ab cd", so that one comparison
 * covers who is there and in what order.
 */
#include "moxwell/battle/client_order.h"
#include "moxwell/battle/host_tools.h"
#include "moxwell/battle/team_dealer.h"
#include "moxwell/misc/color_math.h"

#include <gtest/gtest.h>

namespace
{
constexpr int spectator = -1;

ClientPtr User(const wxString& name, int number = 0)
{
    const auto user = std::make_shared<TClient>(name, 0, "de", 0);
    user->SetMode(number == spectator ? SpectatorMode : PlayerMode);
    // A spectator's -1 becomes 0 here, so only the mode tells him from a player with number 0.
    user->SetTeamNo(std::max(number, 0));
    user->SetAllyNo(std::max(number, 0));
    return user;
}

template <typename Member, typename Compare>
wxString Order(const std::vector<Member>& joined, int column, bool descending, Compare compare)
{
    std::vector<Member> sorted;
    KeepInOrder(sorted, joined, column, descending, compare);
    wxString names;
    for (const Member& member : sorted)
        names += member->Name;
    return names;
}

/// "ab cd": the names of each group in the order of the alphabet, and the groups too.
wxString Dealt(const PlayerGroup& players, bool keep_clans)
{
    std::set<wxString> groups;
    for (PlayerGroup& group : DivideClientsIntoGroups(players, 2, keep_clans))
    {
        std::ranges::sort(group, {}, &DealtPlayer::Name);
        wxString names;
        for (const DealtPlayer& player : group)
            names += player.Name;
        groups.insert(names);
    }
    // With two groups, the first and the last of the set are both of them, whichever was dealt
    // first.
    return *groups.begin() + " " + *groups.rbegin();
}
} // namespace

TEST(ClientOrder, DependsOnTheOrderOfJoining)
{
    const std::vector users = {User("A", 2), User("B", spectator), User("C", 1)};
    // The spectator comes after the numbered players, and descending reverses him too: CAB becomes
    // BAC.
    EXPECT_EQ(Order(users, IdColumn, false, CompareClients), "CAB");
    EXPECT_EQ(Order(users, IdColumn, true, CompareClients), "BAC");
    EXPECT_EQ(Order(users, OrderColumn, true, CompareClients), "CBA");
    EXPECT_EQ(Order(std::vector{User("b"), User("a"), User("B")}, NameColumn, false, CompareClients), "aBb");

    const std::vector bots = {std::make_shared<TBot>("x", "", ""), std::make_shared<TBot>("y", "", "")};
    // Bots that are equal in this column come out last joined first, and descending turns that
    // round as well.
    EXPECT_EQ(Order(bots, CpuColumn, false, CompareBots), "yx");
    EXPECT_EQ(Order(bots, CpuColumn, true, CompareBots), "xy");
}

TEST(ClientOrder, CountsThePlayersOfEachTeam)
{
    TBattle battle;
    battle.MaxPlayers = 8;
    battle.Clients = {User("a", 1), User("b", 0), User("c", 1), User("d", 1), User("e", 0)};
    // Numbers count from 0 but are shown from 1: b and e have 0 and appear as | 1 | = 2.
    EXPECT_EQ(TeamCountersText(battle), "| 1 | = 2\n| 2 | = 3\n\n5/8");
    battle.Clients.push_back(User("f", spectator));
    EXPECT_EQ(TeamCountersText(battle), "| 1 | = 2\n| 2 | = 3\n\n5+1/8");
}

TEST(TeamDealer, FindsClanTags)
{
    for (const auto& [name, tag] :
         {std::pair("[ABC]Bob", "ABC"), {"x[[a]b]", "a"}, {"Bob", ""}, {"x[", ""}, {"[a[b]", ""}})
        EXPECT_EQ(GetClanTag(*User(name)), tag) << name;

    const auto group = std::make_shared<TClientGroup>("Friends", 0);
    group->BalanceInSameTeam = true;
    const ClientPtr user = User("[ABC]Bob");
    user->SetGroup(group);
    // The group comes before the tag in the name, so ABC is not used.
    EXPECT_EQ(GetClanTag(*user), "Friends64qss87");
}

TEST(TeamDealer, EvensOutRanksAndKeepsClansTogether)
{
    const PlayerGroup players = {{"d", 0}, {"a", 3, "X"}, {"s", 7, "", true}, {"c", 1}, {"b", 2, "x"}};
    TRandomizer randomizer;
    for (int round = 0; round < 20; ++round)
    {
        // Both sides add up to 3, as 3 + 0 and 2 + 1; the spectator s isn't dealt.
        EXPECT_EQ(Dealt(players, false), "ad bc");
        // X and x are one clan, so a and b stay together although that makes 5 against 1.
        EXPECT_EQ(Dealt(players, true), "ab cd");
    }
    EXPECT_EQ(AutoSortTeams(players, 1, 16, true, randomizer).size(), 5u) << "the spectator counts";

    const TeamsProposal one_team = AutoSortTeams(PlayerGroup(5), 2, 1, true, randomizer);
    ASSERT_EQ(one_team.at(0).size(), 3u);
    // Five players in three groups give the product 4 only as 2, 2 and 1, in whatever order; 3, 1
    // and 1 would give 3.
    EXPECT_EQ(one_team[0][0].size() * one_team[0][1].size() * one_team[0][2].size(), 4u);
}

TEST(FixColors, ChangesOnlyTheEarlierOfTwoThatLookAlike)
{
    const std::vector far_apart = {0x0000FF, 0x00FF00, 0xFF0000};
    EXPECT_EQ(FixColors(far_apart), far_apart);
    EXPECT_EQ(FixColors({0x000000, 0x000000}), (std::vector{0xFAFAFA, 0x000000}));
    // The colours of the second list are compared with, but neither changed nor returned.
    EXPECT_EQ(FixColors({0x000000}, {0x000000, 0x000000}), std::vector{0xFAFAFA}) << "a bot's colour is taken";
}
