/*
 * Times how the program takes in a whole login, or the names in a crowded channel, with up to
 * 50000 users. Measure begins a new login in each round, sends the preparing lines with the clock
 * stopped and then the measured ones.
 */
#include "../login_burst.h"
#include "moxwell/mainwindow/main_form.h"
#include "running_moxwell.h"

#include <benchmark/benchmark.h>

namespace
{
constexpr int users_per_battle = 5;

/// The time for the measured lines, after the others, until both lists are in order.
void Measure(benchmark::State& state, const std::string& before, const std::string& measured)
{
    RunningMoxwell& program = RunningMoxwell::Get();
    for (auto _ : state)
    {
        state.PauseTiming();
        program.BeginLogin();
        program.Receive(before);
        state.ResumeTiming();
        program.Receive(measured);
        // More clients than announced are accepted, but battles have to match exactly: 5000 users
        // with five to a battle make 1000.
        if (std::ssize(MainForm->ShownClients()) < state.range(0) ||
            std::ssize(MainForm->ShownBattles()) != state.range(0) / users_per_battle)
            state.SkipWithError("the lists are not complete");
    }
    // Leaves neither a connection nor the channel's tab to the next benchmark.
    MainForm->TryToDisconnect();
    MainForm->OnCloseTabMessage(MainForm->GetTabWindowPageIndex("#main"));
}

void MoxwellLogsIn(benchmark::State& state)
{
    Measure(state, "", LoginBurst(state.range(0), users_per_battle));
}

/// A channel where everybody is.
void MoxwellJoinsChannel(benchmark::State& state)
{
    std::string lines = "JOIN main";
    // Puts fifty names on a line: users 0, 50, 100 and so on begin a new CLIENTS line, the others
    // follow after a space.
    for (int user = 0; user < state.range(0); ++user)
        lines += (user % 50 ? " " : "\nCLIENTS main ") + Nick(user);
    Measure(state, LoginBurst(state.range(0), users_per_battle), lines + "\n");
}

BENCHMARK(MoxwellLogsIn)->Arg(500)->Arg(5000)->Arg(50000)->Iterations(3)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(MoxwellJoinsChannel)->Arg(5000)->Arg(50000)->Iterations(3)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
