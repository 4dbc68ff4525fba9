#include "bench_window.h"
#include "content/igarvik.h"
#include "replay/replay_list_filter.h"
#include "replay/replay_tab.h"
#include "support/content_folder.h"
#include "support/replay_file.h"
#include "ui/ui.h"

#include <benchmark/benchmark.h>

#include <wx/app.h>
#include <wx/checkbox.h>
#include <wx/log.h>
#include <wx/textctrl.h>

namespace
{
/// The page in a window, showing so many replays of eight players on a hundred maps.
class Replays
{
public:
    explicit Replays(size_t count) : m_count(count)
    {
        wxFrame& window = OpenWindow();
        wxInitAllImageHandlers();
        m_folder.AddSamples();
        for (size_t file = 0; file < count; ++file)
        {
            const std::string map = "Map_" + std::to_string(100 + file % 100);
            m_folder.Write("demos/day_" + std::to_string(file) + "_" + map + "_1.0.sdf",
                           ReplayFile{ScriptOfGame(map + ".smf", "Iron Dawn 1.2", 8)}.Bytes());
        }
        garvik().LoadGarvikLib(m_folder.GetLibrary());
        page = new ReplayTab(&window, ui());
        window.SendSizeEvent();
        ReadAll();
    }

    ~Replays() { page->Destroy(); }

    /// Without the pauses between the batches.
    void ReadAll() const
    {
        ReplayList& replays = page->GetReplays();
        replays.RefreshList();
        wxTimer timer;
        for (wxTimerEvent tick(timer); replays.GetReplaysMap().size() < m_count;)
            replays.OnTimer(tick);
        wxTheApp->Yield();
    }

    ReplayTab* page;

private:
    const wxLogNull m_quiet;
    const ContentFolder m_folder;
    const size_t m_count;
};

/// Ten times the replays may take twelve times as long.
void ReadReplays(benchmark::State& state)
{
    const Replays replays(state.range(0));
    for (auto _ : state)
        replays.ReadAll();
}
BENCHMARK(ReadReplays)->Arg(500)->Arg(5000)->Unit(benchmark::kMillisecond);

/// At most 50 ms. With each key one row in a hundred comes or goes.
void TypeIntoReplayFilter(benchmark::State& state)
{
    const Replays replays(state.range(0));
    wxCommandEvent activate(wxEVT_CHECKBOX, ReplayTab::REPLAY_FILTER_ACTIVE);
    activate.SetInt(true);
    replays.page->ProcessWindowEvent(activate);
    // From inside the filter: the list has the same id as this field.
    const wxWindow* filter = replays.page->FindWindow(ReplayListFilter::OwnMapsId)->GetParent();
    auto& field = dynamic_cast<wxTextCtrl&>(*filter->FindWindow(ReplayListFilter::MapId));

    bool all = false;
    for (auto _ : state)
    {
        field.SetValue(std::exchange(all, !all) ? "[1-9].*[0-9]" : "[1-9].*[1-9]");
        wxTheApp->Yield();
    }
}
BENCHMARK(TypeIntoReplayFilter)->Arg(5000)->Unit(benchmark::kMillisecond);
} // namespace
