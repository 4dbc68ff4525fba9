/*
 * Times sorting and filtering of battles that exist only in memory, without a window or a server.
 * MakeBattles draws the values from a generator with a fixed seed, so repeated runs of one build
 * work on the same battles.
 */
#include "moxwell/battlelist/battle_facts.h"
#include "moxwell/battlelist/battle_filters.h"
#include "moxwell/preferences/preferences.h"

#include <benchmark/benchmark.h>

#include <random>

namespace
{

/// In no order, with texts that differ only late, as titles and file names do.
std::vector<BattlePtr> MakeBattles(int count)
{
    std::mt19937 random(1);
    // Gives 0 up to limit - 1, so limit must be positive.
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    std::vector<BattlePtr> battles;
    for (int id = 0; id < count; ++id)
    {
        TBattle& battle = *battles.emplace_back(std::make_shared<TBattle>());
        battle.Id = id;
        // Numbers can repeat, so some battles have equal descriptions; the others differ only
        // after a long common beginning.
        battle.Description = wxString::Format("Evening game for everybody, table %d", below(count));
        battle.Map = wxString::Format("Twin_Rivers_v%d.smf", below(200));
        battle.ModName = wxString::Format("Iron Dawn 1.%d", below(10));
        battle.MaxPlayers = 2 + below(15);
        // The start value is drawn once, which gives a battle one to eight clients.
        for (int users = 1 + below(8); users > 0; --users)
            battle.Clients.push_back(
                std::make_shared<TClient>(wxString::Format("Player%d", below(100000)), below(32), "de", 3000));
    }
    return battles;
}

/// A click on a column's header.
void SortTheBattles(benchmark::State& state)
{
    const std::vector<BattlePtr> battles = MakeBattles(state.range(0));
    for (auto _ : state)
    {
        // Sorting works in place. Without a new copy, rounds after the first would get a list that
        // is in order already. Only pointers are copied, and that is part of the time.
        std::vector<BattlePtr> sorted = battles;
        SortBattles(sorted, state.range(1), true);
        benchmark::DoNotOptimize(sorted);
    }
}
// Runs each of the two sizes with each style from the first constant to the last, both included.
BENCHMARK(SortTheBattles)
    ->ArgNames({"battles", "style"})
    ->ArgsProduct({{100, 1000}, benchmark::CreateDenseRange(BattlesByState, BattlesByDescription, 1)})
    ->Unit(benchmark::kMillisecond);

/// Nearly every battle has to pass every test.
void FilterTheBattles(benchmark::State& state)
{
    const std::vector<BattlePtr> battles = MakeBattles(state.range(0));
    TBattleFilters filters;
    filters.Locked = filters.Passworded = filters.Replays = filters.NatTraversal = false;
    filters.Players.Enabled = filters.MaxPlayers.Enabled = true;
    // Apart from case, every map contains RIVERS and every mod dawn, and no player is called
    // Nobody. Of the table numbers 0 to 99, eleven fit the last text: 7 and 70 to 79.
    filters.TextFilters = {{TFilterText::Host, false, "Nobody"},
                           {TFilterText::Map, true, "RIVERS"},
                           {TFilterText::Mod, true, "dawn"},
                           {TFilterText::Description, false, "table 7"}};
    for (auto _ : state)
        benchmark::DoNotOptimize(
            std::ranges::count_if(battles, [&](const BattlePtr& battle) { return filters.Shows(*battle); }));
}
BENCHMARK(FilterTheBattles)->ArgName("battles")->Arg(100)->Arg(1000)->Unit(benchmark::kMillisecond);

} // namespace
