/*
 * Checks how a battle keeps its members, numbers, colours, spectators and start rectangles, with
 * no server involved. A Room stands for the battle, and the tests call the handlers such as
 * OnUserAdded and OnUserBattleStatusUpdated themselves, in the order in which news would arrive.
 * The room works on the very User objects it is given, so a test can read the result from its own
 * variable, or change a status behind the room's back. Unless told otherwise, the founder is
 * room.me, Ann.
 */
#include "base/checks.h"
#include "battle/room.h"

#include <gtest/gtest.h>

TEST(IBattle, GivesEachMemberATeamAndAColourOfHisOwn)
{
    Room room;
    User bob("Bob");
    room.OnUserAdded(room.me);
    const User& bot = room.OnBotAdded("Cai", BotStatus());
    room.OnUserAdded(bob);

    EXPECT_EQ(room.me.GetBattleStatus().team, 0);
    EXPECT_EQ(room.me.GetBattleStatus().colour, wxColour(240, 210, 0));
    EXPECT_NE(bob.GetBattleStatus().team, room.me.GetBattleStatus().team);
    EXPECT_NE(bob.GetBattleStatus().ally, room.me.GetBattleStatus().ally);
    EXPECT_GT(room.ColourDifference(bob.GetBattleStatus().colour, room.me.GetBattleStatus().colour), 10);

    EXPECT_EQ(room.GetNumUsers(), 3u);
    EXPECT_EQ(room.GetNumPlayers(), 2u);
    // The bot counts as a user but not as a player. Although it came second, it is numbered behind
    // both people: 2, counted from 0.
    EXPECT_EQ(room.GetPlayerNum(bot), 2);
    EXPECT_EQ(&room.GetFounder(), &room.me);
    EXPECT_THROW(room.GetPlayerNum(User("Dan")), assert_exception);
}

TEST(IBattle, FindsTheLowestFreeNumber)
{
    struct Case
    {
        std::vector<int> teams; ///< in the order of the list; the first one is mine
        bool without_me;
        int free;
    };
    // The lowest gap counts, whatever the order: 0, 1 and 3 leave 2, and a lone 5 leaves 0.
    // Without me, my own 0 is free again.
    const Case cases[] = {
        {{0, 1, 3}, false, 2},
        {{1, 0}, false, 2},
        {{0, 1}, true, 0},
        {{5}, false, 0},
    };
    for (const Case& c : cases)
    {
        Room room;
        // Two others are enough for lists of up to three teams; a longer case needs more of them.
        std::vector<User> others = {User("Bob"), User("Cai")};
        room.Join(room.me, c.teams[0]);
        for (size_t i = 1; i < c.teams.size(); ++i)
            room.Join(others[i - 1], c.teams[i]);
        EXPECT_EQ(room.GetFreeTeamNum(c.without_me), c.free);
        EXPECT_EQ(room.GetFreeAlly(c.without_me), c.free);
    }
}

TEST(IBattle, GivesAPlayerTheNumberOfASpectatorWhenAllAreTaken)
{
    Room room;
    std::vector<User> users;
    for (int team = 0; team < 16; ++team)
        users.emplace_back(wxString::Format("Player%02d", team));
    // Users join only when the vector is complete, because the room refers to its elements and
    // growth would move them.
    for (int team = 0; team < 16; ++team)
        room.Join(users[team], team);
    // All of 0 to 15 are taken, so the number of the one who merely watches is given out again.
    users[5].BattleStatus().spectator = true;
    EXPECT_EQ(room.GetFreeTeamNum(false), 5);
    EXPECT_EQ(room.GetFreeAlly(false), 5);
}

TEST(IBattle, KeepsCountOfSpectatorsForTheFounderOnly)
{
    for (const wxString founder : {"Ann", "Bob"})
    {
        Room room(founder);
        User bob("Bob");
        room.OnUserAdded(bob);
        // This is a copy: Bob still counts as playing when the update arrives, and the room can
        // see the change.
        UserBattleStatus status = bob.GetBattleStatus();
        status.spectator = true;
        room.OnUserBattleStatusUpdated(bob, status);

        const bool founder_is_me = founder == "Ann";
        EXPECT_TRUE(bob.GetBattleStatus().spectator);
        EXPECT_EQ(room.GetSpectators(), founder_is_me ? 1 : 0);
        // The founder announces the new count once; anyone else leaves both the count and the
        // announcement to the host.
        EXPECT_EQ(room.announced, founder_is_me ? std::vector<int>{HI_Spectators} : std::vector<int>{});

        room.OnUserRemoved(bob);
        EXPECT_EQ(room.GetSpectators(), 0);
        EXPECT_FALSE(room.UserExists("Bob"));

        // With more spectators than members, a plain difference would fall below zero; the result
        // stops at 0.
        room.SetSpectators(5);
        EXPECT_EQ(room.GetNumActivePlayers(), 0) << "the host may count anything";
    }
}

TEST(IBattle, CountsItsFounderWhoWatches)
{
    Room room;
    User bob("Bob");
    room.OnUserAdded(room.me);
    room.OnUserAdded(bob);

    // His own status has changed before the server repeats it.
    room.me.BattleStatus().spectator = true;
    // Old and new status are the same by now, so a count that looked for a difference would miss
    // her.
    room.OnUserBattleStatusUpdated(room.me, room.me.GetBattleStatus());
    EXPECT_EQ(room.GetSpectators(), 1);

    // Whatever stood there before.
    room.SetSpectators(0);
    UserBattleStatus watches;
    watches.spectator = true;
    room.OnUserBattleStatusUpdated(bob, watches);
    EXPECT_EQ(room.GetSpectators(), 2);
}

TEST(IBattle, TakesBackBalanceChangesWhenTheFounderLockedThem)
{
    Room room;
    User bob("Bob");
    room.Join(bob, 3);
    BattleOptions options = room.GetBattleOptions();
    options.lock_external_balance_changes = true;
    room.SetBattleOptions(options);

    UserBattleStatus status = bob.GetBattleStatus();
    status.team = 7;
    status.side = 1;
    room.OnUserBattleStatusUpdated(bob, status);
    // Only the team goes back to 3: the side is no matter of balance, so the same update may still
    // change it.
    EXPECT_EQ(bob.GetBattleStatus().team, 3);
    EXPECT_EQ(bob.GetBattleStatus().side, 1);
}

TEST(IBattle, IsFoundedByWhoControlsItsRelayHost)
{
    Room room("RelayHost");
    EXPECT_FALSE(room.IsFounderMe());
    room.SetIsProxy(true);
    EXPECT_TRUE(room.IsFounderMe());
    // While the script is generated, the relay host itself counts as the founder again, though the
    // proxy flag stays set.
    room.SetScriptGenerating(true);
    EXPECT_FALSE(room.IsFounderMe());
}

TEST(IBattle, OffersMorePlayersThanItHasColoursAColourAllTheSame)
{
    Room room;
    std::vector<User> users;
    for (int i = 0; i < 17; ++i)
        users.emplace_back(wxString::Format("Player%02d", i));
    for (User& user : users)
    {
        room.OnUserAdded(user);
        EXPECT_TRUE(user.GetBattleStatus().colour.IsOk());
    }
    // The seventeenth player gets the first one's colour again rather than an invalid one.
    EXPECT_EQ(users[16].GetBattleStatus().colour, users[0].GetBattleStatus().colour);
}

TEST(IBattle, FindsTheClosestPaletteColour)
{
    const Room room;
    int difference = 0;
    EXPECT_EQ(room.GetClosestFixColour(wxColour("#FE0101"), {}, difference), 0);
    // Each channel is off by 1, and the difference is still 1: the channels are not added up.
    EXPECT_EQ(difference, 1);
    // The list holds a use count for each palette index, so {1} marks colour 0 as taken and the
    // next best is 9.
    EXPECT_EQ(room.GetClosestFixColour(wxColour("#FE0101"), {1}, difference), 9);
    EXPECT_EQ(difference, 92);
    EXPECT_EQ(room.GetFixColour(0), wxColour("#FF0000"));
    EXPECT_EQ(room.GetFixColour(21), wxColour(127, 127, 127));
}

TEST(StartRects, AreRemovedOneByOneAsTheHostAnnouncesIt)
{
    Room room;
    for (unsigned ally : {0, 1})
    {
        room.AddStartRect(ally, 10, 20, 110, 120);
        room.StartRectAdded(ally);
    }

    // Removal takes two steps: RemoveStartRect marks the rectangle, and StartRectRemoved drops it
    // once the host has announced it. Without the mark, the second step does nothing.
    room.StartRectRemoved(0);
    EXPECT_TRUE(room.GetStartRect(0).IsOk()) << "it was not marked";

    for (unsigned ally : {0, 1})
    {
        room.RemoveStartRect(ally);
        EXPECT_FALSE(room.GetStartRect(ally).IsOk());
        // Still 2 in both rounds: rectangle 1 keeps its number when 0 has gone, and both places
        // vanish with the last one.
        EXPECT_EQ(room.GetNumRects(), 2u);
        room.StartRectRemoved(ally);
    }
    EXPECT_EQ(room.GetNumRects(), 0u);
}

TEST(StartRects, MayLeaveAllyTeamsOut)
{
    Room room;
    room.AddStartRect(1, 140, 0, 200, 200);
    EXPECT_EQ(room.GetNumRects(), 2u) << "they are visited by number";
    EXPECT_FALSE(room.GetStartRect(0).exists);
    EXPECT_TRUE(room.GetStartRect(1).IsOk());

    // A number this large is ignored; a list that reached up to it would be enormous.
    room.AddStartRect(4000000000u, 0, 0, 60, 200);
    room.RemoveStartRect(1);
    room.StartRectRemoved(1);
    EXPECT_EQ(room.GetNumRects(), 0u);
}
