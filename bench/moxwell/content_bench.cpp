/*
 * Measures how loading and showing content grows with the number of maps or units. ManyMaps
 * replaces the sample maps with generated ones for as long as a benchmark holds it, and
 * UnitListIsThere adds a mod for its own duration. Both change the folder of the one running
 * program, so they restore it before the next benchmark. After a change on disk the library is
 * started again first, and then the lists are read from it.
 */
#include "moxwell/battle/disable_units_form.h"
#include "moxwell/content/garvik_library.h"
#include "moxwell/content/start_script.h"
#include "moxwell/content/utility.h"
#include "moxwell/maps/map_cards.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/maps/map_scan.h"
#include "moxwell/misc/files.h"
#include "running_moxwell.h"

#include <wx/mstream.h>

#include <benchmark/benchmark.h>

namespace
{
using Clock = std::chrono::steady_clock;

/// Installed and cached, minimaps too, for as long as this lives; they take the place of the sample maps.
class ManyMaps
{
public:
    explicit ManyMaps(int count)
    {
        const ContentFolder& content = RunningMoxwell::Get().content;
        // Moves the samples aside, so that the maps folder written next holds generated maps
        // alone.
        wxRenameFile(ProgramFile("maps"), ProgramFile("sample_maps"));
        // Names are in another order than folders, and none repeats unless count is a multiple of
        // the prime 7919: of 50 maps, folder 1 holds Map19 and folder 2 holds Map38.
        for (int map = 0; map < count; ++map)
            content.Write("maps/" + std::to_string(map) + "/item.lua",
                          "return { name = 'Map" + std::to_string(map * 7919 % count) + ".smf', size = { 8, 8 } }");
        ReInitLib();
        // The first reload creates the items, which know the names of their cache files. The
        // second one below then finds the minimaps there.
        ReloadMapList(false);
        const wxImage minimap(TMapItem::MinimapSize, TMapItem::MinimapSize);
        for (const std::shared_ptr<TMapItem>& item : MapItems)
            minimap.SaveFile(item->MinimapCacheFile(), wxBITMAP_TYPE_BMP);
        ReloadMapList(false);
    }

    ~ManyMaps()
    {
        // The window is hidden before its maps disappear. The generated folder has to be deleted
        // before the samples can have their name back.
        MapListForm->Hide();
        DelTree(ProgramFile("maps"));
        wxRenameFile(ProgramFile("sample_maps"), ProgramFile("maps"));
        ReInitLib();
        ReloadMapList(false);
    }
};

/// What no list of maps can be faster than.
void LibraryAndCachedMinimaps(benchmark::State& state)
{
    const ManyMaps maps(state.range(0));
    for (auto _ : state)
    {
        ReInitLib();
        // The items are from the reload in ManyMaps, but their indexes are used with the library
        // just started again, so its order of maps has to stay the same.
        for (const std::shared_ptr<TMapItem>& item : MapItems)
        {
            garvik().GetMapName(item->Index);
            garvik().GetMapChecksum(item->Index);
            GetMapArchive(item->MapName);
            const std::string bytes = ReadFile2(item->MinimapCacheFile());
            // The stream reads from the string without copying it, so the string has to live as
            // long as the stream.
            wxMemoryInputStream stream(bytes.data(), bytes.size());
            benchmark::DoNotOptimize(wxImage(stream, wxBITMAP_TYPE_BMP));
        }
    }
}

/// From the library's scan to the painted window.
void MapListIsThere(benchmark::State& state)
{
    const ManyMaps maps(state.range(0));
    for (auto _ : state)
    {
        ReInitLib();
        ReloadMapList(false);
        MapListForm->Show();
        wxYield();
        // Paints immediately, so that the round doesn't end with a window that is still to be
        // drawn.
        MapListForm->Update();
        // Hidden again, as otherwise the next round would find the window already shown.
        MapListForm->Hide();
    }
}

/// Page by page through 500 maps.
void MapListScrolls(benchmark::State& state)
{
    const ManyMaps maps(500);
    MapListForm->Show();
    MapCards& cards = *MapListForm->ScrollBox;
    // A full second of events first, so that work left over from showing the window isn't counted
    // as scrolling.
    for (const auto shown = Clock::now() + std::chrono::seconds(1); Clock::now() < shown;)
        wxYield();
    Clock::duration longest_pause{};
    for (auto _ : state)
    {
        const Clock::time_point start = Clock::now();
        // Both values are in scroll units and not in pixels: from 40, with a page of 8, it goes to
        // 48.
        cards.Scroll(0, cards.GetViewStart().y + cards.GetScrollPageSize(wxVERTICAL));
        cards.Refresh();
        cards.Update();
        wxYield();
        // An average would hide a single slow page, so the worst round is kept and reported
        // separately.
        longest_pause = std::max(longest_pause, Clock::now() - start);
    }
    state.counters["longest_ms"] = std::chrono::duration<double, std::milli>(longest_pause).count();
}

/// From the loaded game to the painted dialog; every unit has a picture.
void UnitListIsThere(benchmark::State& state)
{
    const ContentFolder& content = RunningMoxwell::Get().content;
    // One picture from a sample mod serves for all units, under a file name for each.
    const std::string picture = content.Read("mods/paper_fleet/SidePics/KITES.bmp");
    std::string units;
    for (int unit = 0; unit < state.range(0); ++unit)
    {
        const std::string name = "unit" + std::to_string(unit);
        units += "{ '" + name + "' }, ";
        content.Write("mods/many/unitpics/" + name + ".bmp", picture);
    }
    content.Write("mods/many/item.lua", "return { name = 'Many', units = { " + units + " } }");
    ReInitLib();
    for (auto _ : state)
    {
        // Loading the mod is inside the loop, so its cost is part of the result.
        LoadMod("mods/many");
        ReloadUnitList();
        DisableUnitsForm->PopulateUnitList();
        DisableUnitsForm->Show();
        wxYield();
        DisableUnitsForm->Update();
        DisableUnitsForm->Hide();
    }
    // Later benchmarks must not find this mod, neither on disk nor in the library.
    DelTree(ProgramFile("mods/many"));
    ReInitLib();
}

// Builds a script key by key, turns it into text and reads the restricted units back from a second
// script parsed from that text.
void StartScriptIsWrittenAndRead(benchmark::State& state)
{
    for (auto _ : state)
    {
        TScript script;
        for (int unit = 0; unit < state.range(0); ++unit)
            script.AddOrChangeKeyValue(wxString::Format("GAME/RESTRICT/Unit%d", unit), "name");
        benchmark::DoNotOptimize(TScript(script.GetScript()).ReadDisabledUnits());
    }
}

// Two sizes show how the cost grows: ten times the time is linear, about a hundred times is
// quadratic.
void Tenfold(benchmark::internal::Benchmark* measurement)
{
    measurement->Arg(50)->Arg(500)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();
}

BENCHMARK(LibraryAndCachedMinimaps)->Apply(Tenfold);
BENCHMARK(MapListIsThere)->Apply(Tenfold);
BENCHMARK(MapListScrolls)->Iterations(50)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(UnitListIsThere)->Apply(Tenfold);
BENCHMARK(StartScriptIsWrittenAndRead)->Apply(Tenfold);
} // namespace
