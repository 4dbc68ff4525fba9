#include "bench_window.h"
#include "content/orvel_garvik_lib.h"
#include "settings/settings.h"
#include "settingseditor/settings_frame.h"
#include "support/content_folder.h"

#include <benchmark/benchmark.h>

#include <wx/app.h>

namespace
{
/// All that Tavisk does after the toolkit has started, in the expert mode (5000) and in the simple one.
void OpenSettingsEditor(benchmark::State& state)
{
    OpenWindow();
    const ContentFolder content;
    content.AddSamples();
    settings().SetGarvikLib("default", content.GetLibrary());
    settings().SetTaviskMode(state.range(0));
    for (auto _ : state)
    {
        garviklib().Unload();
        settings_frame editor(nullptr);
        editor.Show();
        wxYield();
    }
    garviklib().Unload();
}
BENCHMARK(OpenSettingsEditor)->Arg(5000)->Arg(5001)->Unit(benchmark::kMillisecond);
} // namespace
