/*
 * Measures the map dialog from its opening until the visible maps have their pictures, and then
 * one change of the filter text. The maps have names of their own, so the cache holds no pictures
 * for them. A second round would find those of the first, hence the single iteration.
 */
#include "bench_window.h"
#include "content/igarvik.h"
#include "many_maps.h"
#include "maps/map_grid_ctrl.h"
#include "maps/map_select_dialog.h"
#include "ui/ui.h"

#include <wx/evtloop.h>
#include <wx/log.h>
#include <wx/stopwatch.h>
#include <wx/textctrl.h>
#include <wx/timer.h>

#include <benchmark/benchmark.h>

#include <algorithm>

namespace
{
/// Runs the event loop until every map in the window has its picture.
void WaitForFullScreen(const MapGridCtrl& grid)
{
    wxGUIEventLoop loop;
    wxTimer timer;
    timer.Bind(wxEVT_TIMER,
               [&](wxTimerEvent&)
               {
                   const auto cells = grid.GetVisibleCells();
                   // The test for all cells is true for an empty grid too, so at least one cell
                   // has to be visible.
                   if (!cells.empty() &&
                       std::ranges::all_of(cells, [](const auto& cell) { return cell.entry->state == MINIMAP_READY; }))
                       loop.Exit();
               });
    // The state is looked at every 5 ms, so the measured end can come about that much late.
    timer.Start(5);
    loop.Run();
}

/// From opening the dialog, with nothing in the cache.
void FirstScreenOfMapGrid(benchmark::State& state)
{
    wxFrame& window = OpenWindow();
    const wxLogLevel log_level = wxLog::GetLogLevel();
    wxLog::SetLogLevel(wxLOG_Error);
    wxInitAllImageHandlers();
    const ContentFolder folder;
    WriteManyMaps(folder, "Grid_");
    Ui& coordinator = ui();
    garvik().LoadGarvikLib(folder.GetLibrary());

    // Lives outside the loop because the filter is typed into the same dialog afterwards.
    std::optional<MapSelectDialog> dialog;
    for (auto _ : state)
    {
        const wxStopWatch opening;
        dialog.emplace(&window, coordinator);
        dialog->Show();
        auto& grid = dynamic_cast<MapGridCtrl&>(*dialog->FindWindow("ID_MAPGRID"));
        // Skip lets other handlers of the event run too; the time counts from before the dialog
        // was made.
        grid.Bind(MapGridCtrl::AllInfoLoadedEvt,
                  [&](wxCommandEvent& event)
                  {
                      state.counters["descriptions_ms"] = opening.Time();
                      event.Skip();
                  });
        WaitForFullScreen(grid);
        state.counters["pictures"] = static_cast<double>(grid.GetVisibleCells().size());
    }

    // Runs after the loop, so it appears only in its own counter and not in the benchmark's time.
    const wxStopWatch typing;
    dynamic_cast<wxTextCtrl&>(*dialog->FindWindow("ID_FILTER_TEXT")).SetValue("g");
    state.counters["keystroke_ms"] = typing.TimeInMicro().ToDouble() / 1000;
    // The dialog has to go before the library that it shows maps from is freed.
    dialog.reset();
    garvik().FreeGarvikLib();
    wxLog::SetLogLevel(log_level);
}
// The CPU time of the whole process includes other threads, which the main thread's time would
// leave out.
BENCHMARK(FirstScreenOfMapGrid)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime()->Iterations(1);
} // namespace
