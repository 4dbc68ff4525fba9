/*
 * Times `SplitAtChar` on one chat line of thirteen words, keeping the result from being optimised
 * away.
 */
#include "moxwell/misc/split.h"

#include <benchmark/benchmark.h>

/// Every received line is split once.
static void SplitALine(benchmark::State& state)
{
    const wxString line = "SAID main ann Who is up for a game on Twin Rivers tonight?";
    for (auto _ : state)
        benchmark::DoNotOptimize(SplitAtChar(line, ' '));
}
BENCHMARK(SplitALine);
