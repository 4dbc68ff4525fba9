/*
 * Feeds answers of the ladder service, as plain text, to the two functions that read the rules of
 * one ladder or of several, and checks limits, defaults and faulty input.
 */
#include "moxwell/ladder/ladder_reply.h"

#include <gtest/gtest.h>

TEST(LadderReply, TheRulesOfOneLadder)
{
    TLadder ladder(4, "");
    ASSERT_TRUE(
        ReadLadderDetails("mod Iron Dawn\nstartpos any\n\nmetal 100 20000\nenergy any\nunits 5 6000\ncolour red\n"
                          "max_players_per_allyteam 3\nrestricted owl,hawk\nrules Be fair.\nmetal 1 2\n",
                          ladder));
    // Amounts are cut to their limits, so 20000 becomes 10000 and 5 becomes 10, and "any" is 255
    // or -1. Everything after "rules" is text, so its second metal line changes nothing.
    EXPECT_EQ(ladder.Mod, "Iron Dawn");
    EXPECT_EQ(std::tuple(ladder.StartPos, ladder.GameMode, ladder.MaxPlayersPerAllyTeam), std::tuple(255, 0, 3));
    EXPECT_EQ(std::tuple(ladder.MetalMin, ladder.MetalMax, ladder.EnergyMin), std::tuple(100, 10000, -1));
    EXPECT_EQ(std::tuple(ladder.UnitsMin, ladder.UnitsMax), std::tuple(10, 5000));
    EXPECT_EQ(ladder.Restricted, std::vector<wxString>({"owl", "hawk"}));
    EXPECT_EQ(ladder.Rules, "Be fair.metal 1 2");

    EXPECT_TRUE(ReadLadderDetails("restricted none\n", ladder));
    EXPECT_TRUE(ladder.Restricted.empty());
    EXPECT_EQ(ladder.Rules, "No rules set for this ladder.");
    // One amount is missing, yet the game mode read before the error stays.
    EXPECT_FALSE(ReadLadderDetails("gamemode 2\nmetal 100\n", ladder));
    EXPECT_EQ(ladder.GameMode, 2);
}

TEST(LadderReply, TheRulesOfAll)
{
    // Here "rules 3" claims three lines, so "ladder 9 b" is text. Ladder 2 has no rules line and
    // is dropped.
    const auto ladders = ReadAllLadderDetails(
        "ladder 1 Dawn Duel\nrules 3 a \nladder 9 b\nc\nladder 2 Unfinished\nladder 3 Last\nrules 1\n");
    ASSERT_TRUE(ladders);
    ASSERT_EQ(ladders->size(), 2U);
    EXPECT_EQ(ladders->front()->Name, "Dawn Duel");
    EXPECT_EQ(ladders->front()->Rules, "a ladder 9 bc");
    EXPECT_EQ(ladders->back()->Id, 3);
    EXPECT_EQ(ladders->back()->Rules, "No rules set for this ladder.");

    for (const char* faulty : {"mod x\n", "ladder one\n", "ladder 1 A\nrules 3 a\nb\n", "ladder 1 A\nrules many\n",
                               "ladder 1 A\nstartpos 99999999999\n", "<html>\n"})
        EXPECT_FALSE(ReadAllLadderDetails(faulty)) << faulty;
}
