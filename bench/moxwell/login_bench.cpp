#include "../login_burst.h"
#include "moxwell/mainwindow/main_form.h"
#include "running_moxwell.h"

#include <benchmark/benchmark.h>

namespace
{
/// So many users, a battle for every fifth, and everybody in "#main"; until both lists are in order.
void MoxwellLogsIn(benchmark::State& state)
{
    const int users = state.range(0);
    std::string burst = LoginBurst(users, 5) + "JOIN main";
    for (int user = 0; user < users; ++user)
        burst += (user % 50 ? " " : "\nCLIENTS main ") + Nick(user);

    RunningMoxwell& program = RunningMoxwell::Get();
    for (auto _ : state)
    {
        state.PauseTiming();
        program.BeginLogin();
        state.ResumeTiming();
        program.Receive(burst + "\n");
        if (std::ssize(MainForm->ShownClients()) != users || std::ssize(MainForm->ShownBattles()) != users / 5)
            state.SkipWithError("the lists are not complete");
    }
    MainForm->TryToDisconnect();
}

BENCHMARK(MoxwellLogsIn)->Arg(500)->Arg(5000)->Arg(50000)->Iterations(3)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
