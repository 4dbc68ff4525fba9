/*
 * Covers how a user takes in a new battle status, how clan and status changes are read, and how a
 * list orders its users. A battle status is merged into the one before it, while the list refers
 * to User objects that live outside it and must outlast it.
 */
#include "lobby/user.h"

#include "base/checks.h"
#include "lobby/user_list.h"

#include <gtest/gtest.h>

TEST(User, KeepsWhatAStatusLeavesOpen)
{
    User bot("robo");
    UserBattleStatus status;
    status.ai_name = "Brain";
    status.owner = "ann";
    status.ip = "10.0.0.1";
    status.udp_port = 8300;
    status.pos = {7, 8};
    bot.UpdateBattleStatus(status);

    // A coordinate of -1 means "not given", so y stays 8 while x becomes 5. The owner, address and
    // port that are left at their defaults don't wipe out the bot's own.
    UserBattleStatus news;
    news.team = 3;
    news.pos = {5, -1};
    bot.UpdateBattleStatus(news);
    EXPECT_EQ(bot.GetBattleStatus().team, 3);
    EXPECT_EQ(bot.GetBattleStatus().pos.x, 5);
    EXPECT_EQ(bot.GetBattleStatus().pos.y, 8);
    EXPECT_TRUE(bot.GetBattleStatus().IsBot());
    EXPECT_EQ(bot.GetBattleStatus().owner, "ann");
    EXPECT_EQ(bot.GetBattleStatus().ip, "10.0.0.1");
    EXPECT_EQ(bot.GetBattleStatus().udp_port, 8300);
}

TEST(User, ClanStandsBetweenTheFirstBrackets)
{
    // Without a closing bracket there is no clan, just as with an empty pair.
    const std::pair<const char*, const char*> table[] = {
        {"[ABC]player", "ABC"}, {"pl[AB]ayer", "AB"}, {"[]player", ""}, {"[ABCplayer", ""}, {"player", ""},
    };
    for (const auto& [nick, clan] : table)
        EXPECT_EQ(User(nick).GetClan(), clan) << nick;
}

TEST(UserStatus, DescribesTheChangeThatMattersMost)
{
    // The argument is the earlier status. A change of away is named before a change of in_game,
    // and a new rank alone gives no text.
    const UserStatus idle, away{false, true}, playing{true, false}, both{true, true};
    EXPECT_EQ(both.DescribeChange(idle), "away");
    EXPECT_EQ(idle.DescribeChange(away), "back");
    EXPECT_EQ(playing.DescribeChange(idle), "ingame");
    EXPECT_EQ(idle.DescribeChange(playing), "back from game");
    EXPECT_EQ((UserStatus{false, false, 5}).DescribeChange(idle), "");
}

TEST(UserList, FindsUsersByNickAndByPlace)
{
    User ann("ann"), bob("bob"), eve("Eve"), other_bob("bob");
    UserList list;
    for (User* user : {&bob, &ann, &eve})
        list.AddUser(*user);
    // Places follow the nicks with capitals first: Eve, ann, bob.
    EXPECT_EQ(&list.GetUserAt(2), &bob);
    EXPECT_EQ(&list.GetUserAt(0), &eve);

    // The copy has its own entries but points to the same users. Adding a second "bob" replaces
    // the first in the list and leaves the copy as it was.
    const UserList copy = list;
    list.AddUser(other_bob);
    list.RemoveUser("Eve");
    EXPECT_EQ(list.GetNumUsers(), 2u);
    EXPECT_EQ(&list.GetUserAt(1), &other_bob);
    EXPECT_EQ(&copy.GetUserAt(2), &bob);
    EXPECT_THROW(list.GetUser("Eve"), assert_exception);
    EXPECT_THROW(list.GetUserAt(2), assert_exception);
}
