/*
 * Times lines on their way into a chat output: appending them, writing them out and handling the
 * events that follow.
 */
#include "bench_window.h"
#include "chat/chat_look.h"
#include "chat/chat_output.h"

#include <benchmark/benchmark.h>

namespace
{
/// Lines that arrive together, in a chat whose history is full, until they are on the screen.
void ShowChatLines(benchmark::State& state)
{
    wxFrame& window = OpenWindow();
    auto* output = new ChatOutput(&window, wxID_ANY);
    // Makes the frame lay out its new child, which would otherwise keep its first size.
    window.SendSizeEvent();
    const ChatLook& look = chatlook();
    const auto show = [&](int count)
    {
        for (int i = 0; i < count; ++i)
            output->Append(
                {wxString::Format(" <player%d> line %d of a plain chat message with some words in it", i % 99, i),
                 "[20:15:00]",
                 {look.time, look.font},
                 {look.normal, look.font}});
        output->WriteWaiting();
        wxYield();
    };
    // Fills the history before the clock starts, so the rounds measure a chat at its limit and not
    // a growing one.
    show(look.history_length);
    for (auto _ : state)
        show(state.range(0));
    // Lets the result be read as lines per second, which makes the three sizes comparable.
    state.SetItemsProcessed(state.iterations() * state.range(0));
    output->Destroy();
}
BENCHMARK(ShowChatLines)->Arg(5)->Arg(500)->Arg(50000)->Unit(benchmark::kMillisecond);
} // namespace
