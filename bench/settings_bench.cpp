/*
 * Times opening, reading and saving `Settings` with a thousand and with ten thousand keys. Each
 * benchmark first makes a `Home`, which points HOME to a new temporary folder and saves a filled
 * settings object, and only then creates the `Settings` it measures. The folder is removed when
 * the benchmark function returns.
 */
#include "bench_window.h"
#include "settings/settings.h"

#include <wx/log.h>

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

namespace
{
/// A home of its own, and settings with so many keys in it: column widths of lists of ten columns.
class Home
{
public:
    explicit Home(int keys) : m_keys(keys)
    {
        OpenWindow();
        std::string folder = std::filesystem::temp_directory_path() / "quennet-bench.XXXXXX";
        // `mkdtemp` writes the final name over the six X, so it needs the string's own buffer.
        m_folder = mkdtemp(folder.data());
        setenv("HOME", m_folder.c_str(), true);
        Settings settings;
        Write(settings);
        settings.SaveSettings();
    }
    ~Home() { std::filesystem::remove_all(m_folder); }

    void Write(Settings& settings) const
    {
        // With i = 37 this is column 7 of "list3", 37 wide; `Read` asks for the same keys.
        for (int i = 0; i < m_keys; ++i)
            settings.SetColumnWidth("list" + std::to_string(i / 10), i % 10, i);
    }

    void Read(Settings& settings) const
    {
        for (int i = 0; i < m_keys; ++i)
            benchmark::DoNotOptimize(settings.GetColumnWidth("list" + std::to_string(i / 10), i % 10));
    }

private:
    int m_keys;
    std::filesystem::path m_folder;
};

void OpenSettings(benchmark::State& state)
{
    const Home home(state.range(0));
    for (auto _ : state)
        Settings settings;
}

void ReadSettings(benchmark::State& state)
{
    const Home home(state.range(0));
    Settings settings;
    for (auto _ : state)
        home.Read(settings);
}

void WriteAndSaveSettings(benchmark::State& state)
{
    const Home home(state.range(0));
    Settings settings;
    for (auto _ : state)
    {
        home.Write(settings);
        settings.SaveSettings();
    }
}

BENCHMARK(OpenSettings)->Arg(1'000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadSettings)->Arg(1'000)->Arg(10'000)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteAndSaveSettings)->Arg(1'000)->Arg(10'000)->Unit(benchmark::kMillisecond);
} // namespace
