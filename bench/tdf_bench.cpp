/*
 * Times parsing and writing of TDF text with a thousand, ten thousand and a hundred thousand
 * entries. Both benchmarks build their input with `Text`; the writing one parses it once
 * beforehand and saves the same tree in each pass.
 */
#include "base/locale.h"
#include "tdf/tdf_reader.h"
#include "tdf/tdf_writer.h"

#include <benchmark/benchmark.h>

#include <sstream>

namespace
{
/// Sections of a hundred entries each, as a start script has them.
std::string Text(int entries)
{
    std::string text;
    for (int i = 0; i < entries; ++i)
    {
        // Entry 0 opens "[PLAYER0]"; entry 100 first closes that section, then opens
        // "[PLAYER100]". The last one is closed on return.
        if (i % 100 == 0)
            text += (i ? "}\n[PLAYER" : "[PLAYER") + std::to_string(i) + "]\n{\n";
        text += "\tStartMetal" + std::to_string(i) + "=J\xc3\xbcrgen " + std::to_string(i) + ";\n";
    }
    return text + "}\n";
}

RefPtr<DataList> Read(const std::string& text)
{
    std::istringstream stream(text);
    return ParseTDF(stream);
}

void ReadTdf(benchmark::State& state)
{
    UseProgramLocale();
    const std::string text = Text(state.range(0));
    for (auto _ : state)
        benchmark::DoNotOptimize(Read(text));
}

void WriteTdf(benchmark::State& state)
{
    UseProgramLocale();
    const RefPtr<DataList> root = Read(Text(state.range(0)));
    for (auto _ : state)
    {
        wxString text;
        TDFWriter writer(text);
        root->Save(writer);
        benchmark::DoNotOptimize(text);
    }
}

BENCHMARK(ReadTdf)->RangeMultiplier(10)->Range(1'000, 100'000)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteTdf)->RangeMultiplier(10)->Range(1'000, 100'000)->Unit(benchmark::kMillisecond);
} // namespace
