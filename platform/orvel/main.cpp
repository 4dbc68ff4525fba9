/// The engine as far as its neighbours see it: it checks a start script, lets the others join, runs for a while and
/// leaves a replay.
///
/// ORVEL_SECONDS (5 by default), ORVEL_EXIT and ORVEL_WINNER say how long a game takes, with which code the engine ends
/// and which ally team wins; ORVEL_GUESTS, for how many players a host waits. ORVEL_PRETEND_SECONDS and
/// ORVEL_PRETEND_HOURS_AGO give the replay another length and date.

#include "arguments.h"
#include "handover.h"
#include "infolog.h"
#include "mission.h"
#include "replay.h"
#include "script_check.h"

#include "platform/garvik/garvik.h"

#include <algorithm>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <iterator>
#include <optional>
#include <set>
#include <stdexcept>

#include <poll.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace
{
constexpr std::chrono::seconds longest_wait_for_guests(60);
volatile std::sig_atomic_t is_stopped = 0;

int GetNumber(const char* variable, int default_value)
{
    const char* text = std::getenv(variable);
    return text ? std::atoi(text) : default_value;
}

std::string ReadFile(const fs::path& path)
{
    std::ifstream stream(path, std::ios::binary);
    if (!stream || fs::is_directory(path))
        throw std::runtime_error("can't read " + path.string());
    return {std::istreambuf_iterator<char>(stream), {}};
}

/// Waits until the game is over. The host answers the others meanwhile, and may have to wait for them first.
int Play(const Arguments& arguments, const UdpPort* port, const Section& game)
{
    using Clock = std::chrono::steady_clock;
    const auto start = Clock::now();
    const std::chrono::seconds length(
        std::min(GetNumber("ORVEL_SECONDS", 5), arguments.most_seconds.value_or(1'000'000)));
    const size_t guests = port ? GetNumber("ORVEL_GUESTS", 0) : 0;
    std::set<std::string> joined;
    auto end = start + (guests > 0 ? longest_wait_for_guests : length);
    while (!is_stopped && Clock::now() < end)
    {
        const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - Clock::now()).count() + 1;
        pollfd event{port ? port->GetHandle() : -1, POLLIN, 0};
        if (poll(&event, 1, static_cast<int>(std::min<long>(left, 1000))) <= 0)
            continue;
        const std::string player = AnswerPlayer(*port, game);
        if (!player.empty() && joined.insert(player).second && joined.size() == guests)
            end = Clock::now() + length;
    }
    return static_cast<int>(std::chrono::duration_cast<std::chrono::seconds>(Clock::now() - start).count());
}

/// The script of a replay; without a folder it's found among those that the engine has written.
Section FindReplay(const fs::path& file)
{
    return ReadReplay(fs::exists(file) ? file : "demos" / file);
}

void PlayReplay(const Arguments& arguments, Infolog& infolog)
{
    const Section game = FindReplay(arguments.file);
    infolog.Write("Replay of " + game.Text("Mapname"));
    Play(arguments, nullptr, game);
}

void PlayScript(const Arguments& arguments, Infolog& infolog)
{
    Section game = ReadScript(ReadFile(arguments.file));
    const bool is_host = game.Number("IsHost") != 0;
    if (!is_host)
    {
        infolog.Write("Asking the host at " + game.Text("HostIP") + " port " + game.Text("HostPort"));
        game = ReadScript(AskHost(game, [] { return is_stopped != 0; }));
    }
    CheckScript(game, [&](const std::string& warning) { infolog.Write("Warning: " + warning); });
    const std::string* replay = game.Find("Demofile");
    if (replay && is_host)
        FindReplay(*replay);
    std::optional<UdpPort> port;
    if (is_host && game.FindNumbered("PLAYER").size() > 1)
        port.emplace("127.0.0.1", game.Number("HostPort"));

    infolog.Write("Playing " + game.Text("GameType") + " on " + game.Text("Mapname"));
    const std::time_t start = std::time(nullptr);
    const int seconds = Play(arguments, port ? &*port : nullptr, game);
    ReportMission(game);
    if (!replay)
    {
        const int length = GetNumber("ORVEL_PRETEND_SECONDS", seconds);
        const std::time_t date = start - (length - seconds) - GetNumber("ORVEL_PRETEND_HOURS_AGO", 0) * 3600L;
        const Recording recording{game, Garvik::GetOrvelVersion(), date, length, GetNumber("ORVEL_WINNER", -1)};
        infolog.Write("Replay: " + WriteReplay(recording, "demos").string());
    }
}

void Run(const Arguments& arguments, Infolog& infolog)
{
    if (arguments.config_file && !fs::exists(*arguments.config_file))
        throw std::runtime_error("/C: there is no file " + *arguments.config_file);
    Garvik::Init(1, 1);
    if (fs::path(arguments.file).extension() == ".sdf")
        PlayReplay(arguments, infolog);
    else
        PlayScript(arguments, infolog);
    Garvik::UnInit();
}
} // namespace

int main(int count, char** words)
{
    const std::vector<std::string> given(words + 1, words + count);
    Arguments arguments;
    try
    {
        arguments = ReadArguments(given);
    }
    catch (const std::exception& error)
    {
        std::cerr << "orvel: " << error.what() << '\n';
        return 2;
    }
    if (arguments.wants_version)
    {
        std::cout << "Orvel " << Garvik::GetOrvelVersion() << std::endl;
        return 0;
    }

    std::signal(SIGTERM, [](int) { is_stopped = 1; });
    Infolog infolog;
    for (const std::string& word : given)
        infolog.Write(word);
    infolog.Write(fs::current_path());
    infolog.Write("Process " + std::to_string(getpid()));
    try
    {
        Run(arguments, infolog);
    }
    catch (const std::exception& error)
    {
        const std::string text = arguments.file + ": " + error.what();
        infolog.Write("Error: " + text);
        std::cerr << "orvel: " << text << '\n';
        return 1;
    }
    infolog.Write("The game is over.");
    return GetNumber("ORVEL_EXIT", 0);
}
