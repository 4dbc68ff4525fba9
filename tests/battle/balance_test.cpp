/*
 * Exercises how a battle spreads its players over ally teams and renumbers their control teams.
 * The fixture puts users straight into the model, each with a known team and the ally number 15,
 * then a test calls Autobalance() or FixTeamIDs() and reads the numbers back. Bots belong to the
 * battle and are not among the fixture's players, so the counts leave them out.
 */
#include "battle/battle.h"
#include "lobby/zarn_server.h"
#include "support/window_test.h"

#include <deque>

namespace
{

/// A battle that Ann, this client, has founded. The lobby server is not connected: the model alone changes.
class Balance : public WindowTest
{
protected:
    Balance()
    {
        server.SetUsername("Ann");
        server._AddUser("Ann");
        battle.SetFounder("Ann");
        // Positions are chosen in the game: any number of teams may play.
        battle.GetOptionsWrapper().SetSingleOption("startpostype", "2", ScopeEngine);
    }

    User& AddPlayer(const wxString& nick, int team, int rank = 0)
    {
        // Growing a deque at its end leaves references to its elements valid, so those handed out
        // earlier can still be used.
        User& player = players.emplace_back(nick);
        player.Status().rank = rank;
        // The qualified name runs the version of the base class, without virtual dispatch. Team
        // and ally are set afterwards, so they replace whatever it has assigned.
        battle.IBattle::OnUserAdded(player);
        player.BattleStatus().team = team;
        player.BattleStatus().ally = 15;
        return player;
    }

    User& AddBot(const wxString& nick, int team)
    {
        UserBattleStatus status;
        status.ai_name = "Dozer";
        User& bot = battle.OnBotAdded(nick, status);
        bot.BattleStatus().team = team;
        bot.BattleStatus().ally = 15;
        return bot;
    }

    /// How many players each ally team has.
    std::map<int, int> CountByAlly() const
    {
        // An ally team without players gets no entry, so comparing the maps also checks which
        // numbers are in use.
        std::map<int, int> count;
        for (const User& player : players)
            ++count[player.GetBattleStatus().ally];
        return count;
    }

    int AllyOf(const wxString& nick) const { return battle.GetUser(nick).GetBattleStatus().ally; }

    std::vector<int> Teams() const
    {
        std::vector<int> teams;
        for (const User& player : players)
            teams.push_back(player.GetBattleStatus().team);
        return teams;
    }

    ZarnServer server;
    Battle battle{server, 1};
    std::deque<User> players;
};

using Counts = std::map<int, int>;

} // namespace

TEST_F(Balance, SpreadsTeamsEvenlyOverTheAlliances)
{
    for (int i = 0; i < 8; ++i)
        AddPlayer(wxString::Format("Player%d", i), i, i % 8);
    const User& bot = AddBot("Robot", 3);

    struct Case
    {
        int alliances;
        Counts players;
    };
    // Without start boxes, 0 and negative numbers of alliances come out as two: eight players give
    // four and four.
    const Case cases[] = {
        {1, {{0, 8}}},         {2, {{0, 4}, {1, 4}}},  {4, {{0, 2}, {1, 2}, {2, 2}, {3, 2}}},
        {0, {{0, 4}, {1, 4}}}, {-3, {{0, 4}, {1, 4}}},
    };
    for (int type : {0, 1})
        for (const Case& c : cases)
        {
            battle.Autobalance(type, false, false, c.alliances);
            EXPECT_EQ(CountByAlly(), c.players) << c.alliances << " alliances";
        }

    // With 0 alliances asked for, the boxes decide: allies 2 and 5 get four players each, and 0
    // and 1 stay empty.
    battle.AddStartRect(2, 0, 0, 50, 50);
    battle.AddStartRect(5, 150, 150, 200, 200);
    battle.Autobalance(1, false, false, 0);
    EXPECT_EQ(CountByAlly(), (Counts{{2, 4}, {5, 4}}));
    // Still the number from AddBot(), after eleven rounds of balancing.
    EXPECT_EQ(bot.GetBattleStatus().ally, 15);
}

TEST_F(Balance, MovesAControlTeamAsAWhole)
{
    AddPlayer("Bob", 0);
    AddPlayer("Cai", 1);
    AddPlayer("Dan", 0);
    // She watches, yet she shares team 1 with Cai and has to follow him to his side.
    AddPlayer("Eve", 1).BattleStatus().spectator = true;
    battle.Autobalance(1, false, false, 2);
    EXPECT_EQ(AllyOf("Bob"), AllyOf("Dan"));
    EXPECT_EQ(AllyOf("Cai"), AllyOf("Eve"));
    EXPECT_NE(AllyOf("Bob"), AllyOf("Cai"));
}

TEST_F(Balance, KeepsClansTogetherWhereThatIsFair)
{
    const wxString nicks[] = {"[A]1", "[A]2", "[A]3", "[A]4", "[A]5", "Bob", "Cai", "Dan"};
    for (int i = 0; i < 8; ++i)
        AddPlayer(nicks[i], i);

    const auto is_together = [this](int members)
    {
        for (int i = 1; i < members; ++i)
            if (players[i].GetBattleStatus().ally != players[0].GetBattleStatus().ally)
                return false;
        return true;
    };
    // Repeated, so that a result that varies from call to call would show up.
    for (int i = 0; i < 20; ++i)
    {
        battle.Autobalance(1, true, false, 2);
        EXPECT_FALSE(is_together(5)) << "five of eight are too many for one side";
        battle.Autobalance(1, true, true, 2);
        EXPECT_TRUE(is_together(5));
    }
}

TEST_F(Balance, MakesTeamNumbersUnique)
{
    const wxString nicks[] = {"Bob", "Cai", "Dan", "Eve", "Fay", "Gus"};
    const int teams[] = {0, 0, 1, 1, 2, 5};
    for (int i = 0; i < 6; ++i)
        AddPlayer(nicks[i], teams[i]);
    battle.FixTeamIDs(0, false, false, 0);
    // The first holder keeps a number and later ones take the lowest free one: 0, 1, 2 and 5 are
    // in use, so Cai moves from 0 to 3 and Eve from 1 to 4.
    EXPECT_EQ(Teams(), (std::vector<int>{0, 3, 1, 4, 2, 5}));

    AddBot("Robot", 1);
    battle.FixTeamIDs(0, false, false, 0);
    // The bot keeps 1, so this time Dan has to give way; 0 to 5 are taken and he gets 6.
    EXPECT_EQ(Teams(), (std::vector<int>{0, 3, 6, 4, 2, 5}));
}

TEST_F(Balance, SharesFewControlTeamsAmongThePlayers)
{
    for (int i = 0; i < 6; ++i)
        AddPlayer(wxString::Format("Player%d", i), i);
    AddBot("Robot", 0);
    battle.FixTeamIDs(0, false, false, 3);
    // Six players share three teams in pairs. Number 0 belongs to the bot, so theirs start at 1,
    // and each ally number equals the team number.
    EXPECT_EQ(CountByAlly(), (Counts{{1, 2}, {2, 2}, {3, 2}}));
    for (const User& player : players)
        EXPECT_EQ(player.GetBattleStatus().team, player.GetBattleStatus().ally);
}
