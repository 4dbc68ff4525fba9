/*
 * Runs the service as a program: reads the options, prints what is offered and where it listens,
 * then sleeps until SIGINT or SIGTERM arrives. The signals are blocked before `Webd` starts its
 * threads, and its destructor shuts everything down when `Serve` returns.
 */
#include "lobbyd/arguments.h"
#include "lobbyd/program_options.h"
#include "webd/webd.h"

#include <iostream>

#include <signal.h>

namespace
{
constexpr const char* usage = R"(usage: webd [OPTION VALUE]...
The tracker and the web pages for a practice world on this machine. It runs until it is stopped.
  --tracker-port NUMBER  where the tracker listens; 0 takes a free port (8202)
  --http-port NUMBER     where the web server listens; 0 takes a free port (8080)
  --site FOLDER          latest.txt and windows/ for updates; the zip files to download in web/maps and web/mods,
                         and in players/maps and players/mods those that players get only from each other
)";

WebdOptions ReadOptions(int count, char** arguments)
{
    // These defaults stay for options that aren't given; they repeat the numbers in `usage` and
    // must change with them.
    WebdOptions options{.http_port = 8080, .tracker_port = 8202, .log = &std::cout};
    const auto port = [](const std::string& value) { return Arguments(value).Number("port", 0, 65535); };
    // The entries write into `options` by reference, so they are of use only within this function.
    const ProgramOptions known = {
        {"--tracker-port", [&](const std::string& value) { options.tracker_port = port(value); }},
        {"--http-port", [&](const std::string& value) { options.http_port = port(value); }},
        {"--site", [&](const std::string& value) { options.site = value; }},
    };
    ReadProgramOptions(count, arguments, known);
    return options;
}

/// Before any thread starts, so that each leaves these signals to `sigwait`.
sigset_t BlockEndSignals()
{
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGINT);
    sigaddset(&signals, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    return signals;
}

void Serve(int count, char** arguments)
{
    // Must precede `Webd`: threads inherit the mask of the thread that starts them.
    const sigset_t end_signals = BlockEndSignals();
    const Webd webd(ReadOptions(count, arguments));
    for (const OfferedArchive& archive : webd.shelf.List())
        std::cout << "offers " << archive.hash << " " << archive.name << "\n";
    // Shows the ports really taken, which matters when 0 was given. `std::endl` flushes, so a
    // program that reads this through a pipe gets it at once.
    std::cout << "webd listens on " << webd.web.Url("/") << ", its tracker on port " << webd.tracker.Port()
              << std::endl;
    int received = 0;
    // Returns instead of ending the process, so `webd` is destroyed in the normal way.
    sigwait(&end_signals, &received);
}
} // namespace

int main(int count, char** arguments)
{
    return RunServer("webd", usage, count, arguments, Serve);
}
