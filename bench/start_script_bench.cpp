/*
 * Times how long `Orvel::WriteScriptTxt` needs for a battle of 16 and of 250 members. `FullBattle`
 * fills itself with made-up users in its constructor. The content library is loaded from the
 * folder of the executable before the battle is built, and freed after the last pass.
 */
#include "battle/ibattle.h"
#include "battle/orvel.h"
#include "bench_window.h"
#include "content/igarvik.h"

#include <wx/log.h>
#include <wx/stdpaths.h>

#include <benchmark/benchmark.h>

#include <deque>

namespace
{
/// A hosted battle with so many members; every fourth is a bot.
class FullBattle : public IBattle
{
public:
    explicit FullBattle(int members)
    {
        SetFounder("Player0");
        SetHostMap("Twin_Rivers.smf", "");
        SetHostMod("Iron Dawn 1.2", "");
        for (int i = 0; i < members; ++i)
        {
            UserBattleStatus status;
            // Teams wrap at sixteen: member 17 is in team 1 and ally 1, as member 1 is.
            status.team = status.ally = i % 16;
            if (i % 4 == 3)
            {
                status.ai_name = "Dozer";
                status.owner = "Player0";
            }
            User& user = m_users.emplace_back("Player" + std::to_string(i), "DE");
            user.BattleStatus() = status;
            AddUser(user);
        }
    }

    User& GetMe() const override { return GetUser("Player0"); }

private:
    // A deque doesn't move its elements when it grows at the end, so references to earlier users
    // stay valid.
    std::deque<User> m_users;
};

void WriteStartScript(benchmark::State& state)
{
    OpenWindow();
    const wxLogNull silence;
    garvik().LoadGarvikLib(wxPathOnly(wxStandardPaths::Get().GetExecutablePath()) + "/garvik.so");
    FullBattle battle(state.range(0));
    for (auto _ : state)
        benchmark::DoNotOptimize(Orvel::WriteScriptTxt(battle));
    garvik().FreeGarvikLib();
}
// The window stands still meanwhile: 250 members have 16 ms, one frame.
BENCHMARK(WriteStartScript)->Arg(16)->Arg(250)->Unit(benchmark::kMillisecond);
} // namespace
