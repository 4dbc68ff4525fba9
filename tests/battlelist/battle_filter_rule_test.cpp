/*
 * Checks which battles a BattleFilterRule accepts. A default rule accepts the battle of the
 * fixture, so the tests change one field at a time and see what that condition alone does. The
 * last test also depends on the groups kept by useractions().
 */
#include "battlelist/battle_filter_rule.h"

#include "battle/room.h"
#include "lobby/user_actions.h"
#include "support/window_test.h"

namespace
{
using Rule = BattleFilterRule;
using enum Comparison;

/// An open battle of rank 3 with three members, one of them a spectator, and room for eight.
class BattleFilterRuleTest : public WindowTest
{
protected:
    BattleFilterRuleTest()
    {
        for (User* user : {&battle.me, &bob, &founder})
            battle.AddUser(*user);
        // One spectator among three members leaves two players; the rules on players count only
        // those.
        battle.SetSpectators(1);
        battle.SetMaxPlayers(8);
        battle.SetRankNeeded(3);
        battle.SetDescription(L"Schöne [2v2");
        battle.SetHostMap("my_map.smf", "");
        battle.SetHostMod("Iron Dawn 1.2", "");
    }

    // Declared before the battle, so these users outlive it.
    User bob{"Bob"}, founder{"xABy"};
    Room battle{"xABy"};
};

TEST_F(BattleFilterRuleTest, ComparesCountsAndTexts)
{
    const auto text = [](const wxString& typed) { return TextFilter(typed); };
    // "[2" is no valid pattern and is searched as plain text, while "[3" shows that such text does
    // not simply match everything. Maps are compared by their shown name, so "my map" finds
    // my_map.smf but "my_map" does not. For a game an anchored pattern meets the short form, which
    // starts with "ID".
    const std::pair<Rule, bool> cases[] = {
        {{}, true},
        {{.installed_maps_only = true}, false},
        {{.installed_mods_only = true}, false},
        {{.rank = {Equal, 3}}, true},
        {{.rank = {Less, 3}}, false},
        {{.rank = {Greater, 2}}, true},
        {{.players = {Equal, 2}}, true},
        {{.players = {Greater, 2}}, false},
        {{.max_players = {Less, 9}}, true},
        {{.max_players = {Equal, 2}}, false},
        {{.spectators = {Equal, 1}}, true},
        {{.spectators = {Equal, 0}}, false},
        {{.description = text(L"SCHÖN")}, true},
        {{.description = text("[2")}, true},
        {{.description = text("[3")}, false},
        {{.host = text("ab")}, true},
        {{.host = text("^xab")}, true},
        {{.host = text("^ab")}, false},
        {{.map = text("my map")}, true},
        {{.map = text("my.map$")}, true},
        {{.map = text("my_map")}, false},
        {{.mod = text("iron")}, true},
        {{.mod = text("id 1")}, true},
        {{.mod = text("^ID")}, true},
        {{.mod = text("^Iron")}, false},
    };
    // The distance from the start of the array gives the index of the failing case.
    for (const auto& entry : cases)
        EXPECT_EQ(entry.first.Accepts(battle), entry.second) << "case " << &entry - cases;
}

TEST_F(BattleFilterRuleTest, HidesABattleForAnyOfItsStates)
{
    // The order has to match the bits below: 1 started, 2 locked, 4 with password, 8 full. States
    // 5, for instance, is hidden by boxes 0 and 2. The last box has no bit, since open means none
    // of the four.
    bool Rule::*const boxes[] = {&Rule::show_started, &Rule::show_locked, &Rule::show_passworded, &Rule::show_full,
                                 &Rule::show_open};
    for (int states = 0; states < 16; ++states)
    {
        battle.SetInGame(states & 1);
        battle.SetIsLocked(states & 2);
        battle.SetIsPassworded(states & 4);
        // Two members play, so a limit of 2 makes the battle full and a limit of 8 does not.
        battle.SetMaxPlayers(states & 8 ? 2 : 8);
        for (int box = 0; box < 5; ++box)
        {
            Rule rule;
            rule.*boxes[box] = false;
            const bool is_in_state = box == 4 ? states == 0 : states >> box & 1;
            EXPECT_EQ(rule.Accepts(battle), !is_in_state) << "states " << states << ", box " << box;
        }
    }
}

TEST_F(BattleFilterRuleTest, HighlightedOnlyAsksForEverybody)
{
    useractions().AddGroup("Friends");
    useractions().ChangeAction("Friends", ActionHighlight, true);
    for (const char* nick : {"xABy", "Ann", "Bob"})
    {
        // Asked before this nick is added, so the rule must refuse while even one member is
        // missing from the group.
        EXPECT_FALSE(Rule{.highlighted_only = true}.Accepts(battle)) << nick;
        useractions().AddUserToGroup("Friends", nick);
    }
    EXPECT_TRUE(Rule{.highlighted_only = true}.Accepts(battle));
}
} // namespace
