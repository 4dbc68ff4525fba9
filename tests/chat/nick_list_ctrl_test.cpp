/*
 * Fills a nick list with nine users of different status, then reads its rows back to check the
 * sorted order and that a selection follows its user. The fixture owns the users in a std::list,
 * because the control hands back their addresses and a list never moves its elements while it
 * grows. Both tests call SortList before they look at row numbers.
 */
#include "chat/nick_list_ctrl.h"
#include "lobby/user.h"
#include "support/window_test.h"

#include <list>

namespace
{
class NickList : public WindowTest
{
protected:
    NickList()
    {
        const struct
        {
            const char* nick;
            UserStatus status;
        } people[] = {
            {"alpha", {}},
            {"away", {.away = true}},
            {"Bravo", {}},
            {"busy_bot", {.in_game = true, .bot = true}},
            {"charlie", {}},
            {"judge", {.moderator = true}},
            {"playing", {.in_game = true}},
            {"ChanServ", {.bot = true}},
            {"busy_judge", {.in_game = true, .away = true, .moderator = true}},
        };
        for (const auto& [nick, status] : people)
        {
            users.emplace_back(nick).SetStatus(status);
            list.AddUser(users.back());
        }
    }

    // The control isn't deleted here, so it outlives the users member and has to let go of them
    // first.
    ~NickList() override { list.ClearUsers(); }

    std::vector<wxString> Nicks() const
    {
        std::vector<wxString> nicks;
        for (long row = 0; row < list.GetItemCount(); ++row)
            nicks.push_back(list.GetItemText(row, 3));
        return nicks;
    }

    std::list<User> users;
    NickListCtrl& list = *new NickListCtrl(frame, true, nullptr, true, "NickListCtrl", true);
};
} // namespace

TEST_F(NickList, ShowsBotsThenModeratorsThenPlayers)
{
    list.SortList();
    EXPECT_EQ(Nicks(), (std::vector<wxString>{"ChanServ", "busy_bot", "judge", "busy_judge", "charlie", "Bravo", "away",
                                              "alpha", "playing"}));
}

TEST_F(NickList, KeepsTheSelectionOnThePersonWhoMoves)
{
    list.SortList();
    // Row 5 is Bravo in the order checked above.
    list.SetItemState(5, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
    LetEventsRun(20);
    User& bravo = *std::ranges::find_if(users, [](const User& user) { return user.GetNick() == "Bravo"; });
    ASSERT_EQ(list.GetSelectedData(), &bravo);

    bravo.SetStatus({.moderator = true});
    list.UserUpdated(bravo);
    // This is alpha, which stood below Bravo, so Bravo moves from row 5 to 3 only by becoming a
    // moderator, between judge and busy_judge.
    list.RemoveUser(users.front());
    list.SortList();
    EXPECT_EQ(Nicks()[3], "Bravo");
    EXPECT_EQ(list.GetSelectedData(), &bravo);
    EXPECT_EQ(list.GetSelectedRows(), std::vector<long>{3});
}
