/*
 * Times how long pages of the menu take to load in its web engine, with few or many maps
 * installed. OpenMenu prepares the content, shows the menu and selects the first game; each round
 * then follows one link and waits until the menu is idle.
 */
#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/content/utility.h"
#include "moxwell/maps/map_scan.h"
#include "moxwell/singleplayer/menu_form.h"
#include "running_moxwell.h"

#include <benchmark/benchmark.h>

namespace
{
void WaitForPage()
{
    // Waits at most 1 ms for an event before looking again. An event loop has to be active
    // already.
    while (!MenuForm->IsIdle())
        wxEventLoopBase::GetActive()->DispatchTimeout(1);
}

void Follow(const wxString& link)
{
    MenuForm->htmlBrowserControlBeforeNavigate2(link);
    WaitForPage();
}

/// The menu with its web engine running, and the first game loaded.
void OpenMenu(int more_maps)
{
    const ContentFolder& content = RunningMoxwell::Get().content;
    // The maps stay after a benchmark. Numbers start at 0, so 500 after 50 rewrites the first
    // fifty and adds 450.
    for (int map = 0; map < more_maps; ++map)
    {
        const std::string name = "Field_" + std::to_string(map);
        content.Write("maps/" + name + "/item.lua",
                      "return { name = '" + name + ".smf', size = { 8, 8 }, description = 'Flat, green and open.' }");
    }
    // An empty result counts as no file. Creating the link throws if the name is taken, so it
    // happens just once; both folders have to be on one file system.
    if (content.Read("moxwell_browser.so").empty())
    {
        std::filesystem::create_hard_link(PROGRAMS_FOLDER "/moxwell_browser.so",
                                          content.GetPath().utf8_string() + "/moxwell_browser.so");
    }
    ReInitLib();
    ReloadMapList(false);
    MenuForm->Present();
    WaitForPage();
    Follow("lobby:selectmod:0");
}

/// From the click until the page has loaded and its script has run.
void MenuShowsPage(benchmark::State& state, const char* link)
{
    OpenMenu(state.range(0));
    for (auto _ : state)
        Follow(link);
    // Without this check, a page that failed to load would look like a fast one.
    if (MenuForm->htmlBrowser->Evaluate("document.title").empty())
        state.SkipWithError("there is no page");
    state.counters["maps"] = MapList.Count();
    MenuForm->Hide();
}

void TenTimes(benchmark::internal::Benchmark* measurement)
{
    measurement->Iterations(10)->Unit(benchmark::kMillisecond)->UseRealTime();
}

BENCHMARK_CAPTURE(MenuShowsPage, Campaigns, "lobby:campaigns")->Arg(0)->Apply(TenTimes);
BENCHMARK_CAPTURE(MenuShowsPage, Skirmish, "lobby:skirmish")->Arg(0)->Arg(50)->Arg(500)->Apply(TenTimes);
} // namespace
