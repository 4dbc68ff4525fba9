/*
 * Compares reading a thousand maps straight from the library with listing them through
 * OrvelGarvik, and times how their thumbnails arrive on request. The benchmarks share one content
 * folder, which the first call of ManyMaps::Get fills. The two registrations of
 * ScrollThroughMinimaps have to keep their order and their single round, since the second relies
 * on the cache that the first has left.
 */
#include "bench_window.h"
#include "content/async_requests.h"
#include "content/orvel_garvik.h"
#include "content/orvel_garvik_lib.h"
#include "many_maps.h"

#include <wx/app.h>
#include <wx/dynlib.h>
#include <wx/log.h>
#include <wx/stopwatch.h>

#include <benchmark/benchmark.h>

#include <algorithm>

#include <stdlib.h>

namespace
{
/// A player with many maps.
class ManyMaps
{
public:
    static ManyMaps& Get()
    {
        static ManyMaps maps;
        return maps;
    }

    const ContentFolder folder;

private:
    ManyMaps()
    {
        // Set before the toolkit starts and before content is loaded, so that paths derived from
        // HOME afterwards lie in this folder.
        setenv("HOME", folder.GetPath().utf8_str(), true);
        OpenWindow();
        wxImage::AddHandler(new wxPNGHandler);
        wxLog::EnableLogging(false);
        WriteManyMaps(folder, "Map_");
    }
};

void LibraryAlone(benchmark::State& state)
{
    // The verbatim flag takes the file name as it is, without adding the platform's ending.
    wxDynamicLibrary library(ManyMaps::Get().folder.GetLibrary(), wxDL_NOW | wxDL_VERBATIM);
    // The compiler can't check these signatures against the library; a wrong one would show only
    // when it is called.
    const auto init = reinterpret_cast<int (*)(int, int)>(library.GetSymbol("Init"));
    const auto count = reinterpret_cast<int (*)()>(library.GetSymbol("GetMapCount"));
    const auto name = reinterpret_cast<const char* (*)(int)>(library.GetSymbol("GetMapName"));
    const auto checksum = reinterpret_cast<unsigned (*)(int)>(library.GetSymbol("GetMapChecksum"));
    const auto end = reinterpret_cast<void (*)()>(library.GetSymbol("UnInit"));
    for (auto _ : state)
    {
        // Starting and ending the library belong to the round, so no round profits from what the
        // one before it loaded.
        init(1, 1);
        for (int map = 0, maps = count(); map < maps; ++map)
        {
            benchmark::DoNotOptimize(name(map));
            benchmark::DoNotOptimize(checksum(map));
        }
        end();
    }
}
BENCHMARK(LibraryAlone)->Unit(benchmark::kMillisecond)->MinTime(3);

void MapList(benchmark::State& state)
{
    const wxString library = ManyMaps::Get().folder.GetLibrary();
    for (auto _ : state)
    {
        // A new object for each round, so that the list is not taken from one that already has it.
        OrvelGarvik content;
        content.LoadGarvikLib(library);
        benchmark::DoNotOptimize(content.GetMapList());
    }
}
BENCHMARK(MapList)->Unit(benchmark::kMillisecond)->MinTime(3);

/// A window asks for the thumbnails of all maps and fetches each one when it hears that it is ready.
/// The first time they come from the library, the second time from the cache folder.
void ScrollThroughMinimaps(benchmark::State& state)
{
    for (auto _ : state)
    {
        OrvelGarvik content;
        content.LoadGarvikLib(ManyMaps::Get().folder.GetLibrary());
        // The result is dropped on purpose: library_calls is to count what the thumbnails cause,
        // not what loading did.
        ManyMaps::Get().folder.TakeCalls();
        wxEvtHandler window;
        int ready = 0;
        window.Bind(GarvikAsyncOperationCompletedEvt,
                    [&](wxCommandEvent& event)
                    {
                        benchmark::DoNotOptimize(content.GetMinimap(event.GetString(), 98, 98));
                        ++ready;
                    });
        const int receiver = content.RegisterEvtHandler(&window);
        for (const wxString& map : content.GetMapList())
            content.GetMinimapAsync(map, 98, 98, receiver);

        wxLongLong longest = 0;
        // No event loop runs here. Pending events are handled by hand, so that a single pass can
        // be timed; the loop ends when as many thumbnails have been reported as there are maps.
        while (ready < map_count)
        {
            const wxStopWatch busy;
            wxTheApp->ProcessPendingEvents();
            // The longest pass is how long a window would not have reacted. The sleep below is
            // outside the stopwatch.
            longest = std::max(longest, busy.TimeInMicro());
            wxMilliSleep(1);
        }
        // The handler is a local variable, so it has to be unregistered before the round ends.
        content.UnregisterEvtHandler(receiver);
        state.counters["longest_ms"] = longest.ToDouble() / 1000;
        state.counters["library_calls"] = static_cast<double>(ManyMaps::Get().folder.TakeCalls().size());
    }
}
BENCHMARK(ScrollThroughMinimaps)->Name("ScrollThroughMinimaps/first")->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK(ScrollThroughMinimaps)->Name("ScrollThroughMinimaps/again")->Unit(benchmark::kMillisecond)->Iterations(1);
} // namespace
