/*
 * Walks a list of battles with range loops and with BattleList_Iter, and checks that both follow
 * the ids rather than the order of insertion, and that a walk survives removals.
 */
#include "battle/battle.h"
#include "battle/battle_list.h"
#include "lobby/zarn_server.h"
#include "support/window_test.h"

using BattleListTest = WindowTest;

TEST_F(BattleListTest, IsWalkedInTheOrderOfItsIds)
{
    ZarnServer server;
    Battle battles[] = {{server, 7}, {server, 2}, {server, 300}};
    BattleList list;
    BattleList_Iter walker(&list);
    EXPECT_EQ(walker.GetNextBattle(), nullptr);
    for (Battle& battle : battles)
        list.AddBattle(battle);

    std::vector<int> visited;
    for (const Battle& outer : list)
        for (const Battle& inner : list)
            visited.push_back(outer.GetBattleId() + inner.GetBattleId());
    // Sums of the ids 2, 7 and 300. A nested loop that shared its position with the outer one
    // would cut the list short.
    EXPECT_EQ(visited, (std::vector<int>{4, 9, 302, 9, 14, 307, 302, 307, 600}));

    // Removing the battle that was visited last does not disturb the walk.
    visited.clear();
    walker.IteratorBegin();
    while (const Battle* battle = walker.GetNextBattle())
    {
        visited.push_back(battle->GetBattleId());
        // Returns how many battles were removed, hence 0 for the second attempt at 7 below.
        EXPECT_EQ(list.RemoveBattle(battle->GetBattleId()), 1);
    }
    EXPECT_EQ(visited, (std::vector<int>{2, 7, 300}));
    EXPECT_TRUE(walker.EOL());
    EXPECT_EQ(list.RemoveBattle(7), 0);
    EXPECT_THROW(walker.GetBattle(7), std::runtime_error);

    const BattleList_Iter lost(nullptr);
    EXPECT_EQ(lost.GetNumBattles(), 0);
    EXPECT_TRUE(lost.EOL());
    // Without a list, counting gives 0 but a lookup throws.
    EXPECT_THROW(lost.BattleExists(7), std::logic_error);
}
