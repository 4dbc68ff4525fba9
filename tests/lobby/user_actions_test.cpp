/*
 * Asks which actions apply to a nick by way of the groups that list it, and follows changes back
 * into the settings. The fixture writes two groups straight to the settings, with Zoe in both, and
 * the tests then go through useractions(). What they change there is read again from either side.
 */
#include "lobby/user_actions.h"

#include "settings/settings.h"
#include "support/window_test.h"

namespace
{
class UserActionsTest : public WindowTest
{
protected:
    UserActionsTest()
    {
        AddGroup("Pals", ActionNone | ActionHighlight, {"Bob", "Zoe"});
        AddGroup("Rude", ActionIgnoreChat | ActionAutokick, {"Eve", "Zoe"});
    }

    static void AddGroup(const wxString& group, int actions, std::initializer_list<const char*> nicks)
    {
        wxArrayString members;
        for (const char* nick : nicks)
            members.Add(nick);
        settings().AddGroup(group);
        settings().SetGroupActions(group, actions);
        settings().SetGroupMembers(group, members);
    }
};
} // namespace

TEST_F(UserActionsTest, AMemberHasTheActionsOfItsGroup)
{
    // Nicks are compared with their case. A mask of two actions is not matched even when the group
    // has both, so callers ask for one action at a time.
    const struct
    {
        const char* nick;
        int action;
        bool has;
    } cases[] = {
        {"Bob", ActionHighlight, true},      {"Bob", ActionNone, false},
        {"Bob", ActionAutokick, false},      {"bob", ActionHighlight, false},
        {"Eve", ActionIgnoreChat, true},     {"Eve", ActionIgnoreChat | ActionAutokick, false},
        {"Zoe", ActionHighlight, true},      {"Zoe", ActionAutokick, true},
        {"Unknown", ActionHighlight, false},
    };
    for (const auto& [nick, action, has] : cases)
        EXPECT_EQ(useractions().UserHasAction(action, nick), has) << nick << " " << action;
    // Zoe has the actions of both her groups, but only one group can be named.
    EXPECT_EQ(useractions().GetGroupOfUser("Zoe"), "Rude");
    EXPECT_EQ(useractions().GetGroupOfUser("Unknown"), "");
    EXPECT_EQ(useractions().GetGroupAction("Unknown"), 0);
}

TEST_F(UserActionsTest, ChangesReachTheSettings)
{
    // Only the given bit is switched; ActionNone, which the group was made with, stays.
    useractions().ChangeAction("Pals", ActionNotifyLogin, true);
    useractions().ChangeAction("Pals", ActionHighlight, false);
    EXPECT_EQ(settings().GetGroupActions("Pals"), ActionNone | ActionNotifyLogin);
    EXPECT_TRUE(useractions().UserHasAction(ActionNotifyLogin, "Bob"));

    useractions().RemoveUser("Bob");
    // Removing a nick that is in no group has no effect: Zoe is still left in "Pals" below.
    useractions().RemoveUser("Unknown");
    EXPECT_FALSE(useractions().IsKnown("Bob"));
    EXPECT_EQ(settings().GetGroupMembers("Pals").size(), 1u);

    useractions().AddGroup("New");
    useractions().DeleteGroup("Rude");
    // The names come sorted, not in the order of their creation.
    EXPECT_EQ(wxJoin(useractions().GetGroupNames(), ','), "New,Pals");
    EXPECT_FALSE(useractions().IsKnown("Eve"));
}
