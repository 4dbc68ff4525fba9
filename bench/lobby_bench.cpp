/*
 * Times how the program handles a login and, later, a thousand status lines in a crowded channel.
 * The clock includes the way through the socket and back, since Receive waits for the program's
 * answer.
 */
#include "bench_lobby.h"

#include <benchmark/benchmark.h>

namespace
{

void LogIn(benchmark::State& state)
{
    const std::string burst = LoginBurst(state.range(0));
    for (auto _ : state)
    {
        // A login needs a new connection each time; making and destroying it is not measured.
        state.PauseTiming();
        auto lobby = std::make_unique<Lobby>();
        state.ResumeTiming();
        lobby->Receive(burst);
        state.PauseTiming();
        lobby.reset();
        state.ResumeTiming();
    }
}

/// A thousand changes of status by a hundred users, in a channel where everybody is.
void ChangeStatus(benchmark::State& state)
{
    const int users = state.range(0);
    Lobby lobby;
    std::string nicks;
    for (int i = 0; i < users; ++i)
        nicks += " " + Nick(i);
    lobby.Receive(LoginBurst(users) + "JOIN main\nCLIENTS main" + nicks + "\n");

    int round = 0;
    for (auto _ : state)
    {
        std::string lines;
        ++round;
        // With 10000 users the hundred senders are 0, 100 and so on to 9900, each named ten times.
        // Their status alternates between 2 and 0 from round to round.
        for (int i = 0; i < 1000; ++i)
            lines += "CLIENTSTATUS " + Nick(i % 100 * (users / 100)) + (round % 2 ? " 2\n" : " 0\n");
        lobby.Receive(lines);
    }
}

BENCHMARK(LogIn)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(ChangeStatus)->Arg(100)->Arg(10000)->Unit(benchmark::kMillisecond)->UseRealTime();

} // namespace
