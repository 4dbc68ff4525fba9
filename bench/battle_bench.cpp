/*
 * Times balancing, team numbering and colour fixing on a battle of 250 members that is built in
 * memory. The battle is filled once before the loop, so a later round starts from the state that
 * the round before it left.
 */
#include "base/locale.h"
#include "battle/battle.h"
#include "lobby/zarn_server.h"

#include <wx/log.h>

#include <benchmark/benchmark.h>

#include <deque>

namespace
{
/// A battle that this client has founded, half of it bots. Nothing is sent: there is no connection.
class LargeBattle
{
public:
    explicit LargeBattle(int members)
    {
        server.SetUsername("Host");
        battle.SetFounder("Host");
        battle.IBattle::OnUserAdded(server._AddUser("Host"));
        UserBattleStatus bot;
        bot.ai_name = "Dozer";
        bot.owner = "Host";
        // The host is the first member already, so 250 members mean 125 bots with odd numbers and
        // 124 players with even ones.
        for (int i = 1; i < members; ++i)
        {
            if (i % 2)
                battle.OnBotAdded(wxString::Format("Bot%d", i), bot);
            else
                battle.IBattle::OnUserAdded(players.emplace_back(wxString::Format("[Clan%d]Player%d", i % 20, i)));
        }
    }

    ZarnServer server;
    Battle battle{server, 1};
    // A deque leaves its elements in place when it grows at the end, so references given to the
    // battle stay valid.
    std::deque<User> players;
};

void BalanceBattle(benchmark::State& state)
{
    UseProgramLocale();
    const wxLogNull quiet;
    LargeBattle large(state.range(0));
    for (auto _ : state)
    {
        large.battle.Autobalance(0, true, false, 2);
        large.battle.FixTeamIDs(0, true, false, 16);
        large.battle.FixColours();
    }
}

BENCHMARK(BalanceBattle)->Arg(250)->Unit(benchmark::kMillisecond);
} // namespace
