#include "moxwell/forms/controls.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/replays/recording.h"
#include "moxwell/replays/replay_file.h"
#include "moxwell/replays/replay_filters.h"
#include "moxwell/replays/replays_form.h"
#include "running_moxwell.h"

#include <benchmark/benchmark.h>

namespace
{
/// Games of sixteen players on a hundred maps, in no order.
void WriteReplays(const ContentFolder& folder, int count)
{
    Recording recording{.players = std::vector<std::string>(16)};
    for (int file = 0; file < count; ++file)
    {
        const int shuffled = file * 7919 % count;
        for (int place = 0; std::string & name : recording.players)
            name = "Player" + std::to_string(shuffled + place++);
        recording.map = "Map_" + std::to_string(shuffled % 100) + ".smf";
        recording.start_time = 1'242'594'249 + 600 * shuffled;
        folder.Write("demos/game_" + std::to_string(file) + ".sdf", recording.Bytes());
    }
}

/// The open window with so many replays. Their files are gone: it must not need them.
TReplaysForm& ShowReplays(int count)
{
    RunningMoxwell::Get();
    while (ReplaysForm->IsLoading())
        wxTheApp->Yield();
    const ContentFolder folder;
    WriteReplays(folder, count);
    ReplaysForm->ReplayList = ReadReplays(FindReplayFiles(folder.GetPath() + "/demos"));
    ReplaysForm->FilterReplayList();
    ReplaysForm->Show();
    wxTheApp->Yield();
    return *ReplaysForm;
}

/// Ten times the replays may take twelve times as long.
void ReadReplayFiles(benchmark::State& state)
{
    const ContentFolder folder;
    WriteReplays(folder, state.range(0));
    for (auto _ : state)
        if (std::ssize(ReadReplays(FindReplayFiles(folder.GetPath() + "/demos"))) != state.range(0))
            state.SkipWithError("not all were read");
}
BENCHMARK(ReadReplayFiles)->Arg(200)->Arg(2000)->Unit(benchmark::kMillisecond);

/// At most 50 ms, with sorting, the details of the first row, and painting.
void FilterReplays(benchmark::State& state)
{
    TReplaysForm& window = ShowReplays(state.range(0));
    window.EnableFilters->SetValue(true);
    ReplayFilterSettings = {.Metal = {TFilterNumber::Above, 500, true},
                            .TextFilters = {{TFilterText::Players, true, "player"}, {TFilterText::Map, false, "_17"}}};
    for (auto _ : state)
    {
        window.FilterReplayList();
        window.Update();
    }
    window.EnableFilters->SetValue(false);
    window.Hide();
}
BENCHMARK(FilterReplays)->Arg(2000)->Unit(benchmark::kMillisecond);

/// At most 50 ms, with painting. Each column in turn.
void SortReplaysByColumn(benchmark::State& state)
{
    TReplaysForm& window = ShowReplays(state.range(0));
    int column = 0;
    for (auto _ : state)
    {
        window.VDTReplays->OnHeaderClick(column++ % window.VDTReplays->GetColumnCount());
        window.Update();
    }
    window.Hide();
}
BENCHMARK(SortReplaysByColumn)->Arg(2000)->Unit(benchmark::kMillisecond);
} // namespace
