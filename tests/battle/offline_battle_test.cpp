/*
 * Checks that copying or assigning an OfflineBattle gives the new one players of its own, which
 * outlive the original and replace whoever was there before.
 */
#include "battle/offline_battle.h"

#include <gtest/gtest.h>

#include <optional>

TEST(OfflineBattle, IsCopiedWithItsPlayers)
{
    std::optional<OfflineBattle> original(std::in_place);
    User ann("Ann", "de");
    original->AddUserCopy(User("Ann", "at"));
    // The second Ann replaces the first, so one user from "de" is left.
    original->AddUserCopy(ann);
    original->AddStartRect(0, 10, 20, 110, 120);

    const OfflineBattle copy = *original;
    OfflineBattle assigned;
    assigned.AddUserCopy(User("Bob"));
    assigned = *original;
    original.reset();

    for (const OfflineBattle& battle : {copy, assigned})
    {
        EXPECT_EQ(battle.GetNumUsers(), 1u);
        EXPECT_EQ(battle.GetUser("Ann").GetCountry(), "de");
        EXPECT_NE(&battle.GetUser("Ann"), &ann);
    }
    EXPECT_TRUE(assigned.GetStartRect(0).IsOk());
}
