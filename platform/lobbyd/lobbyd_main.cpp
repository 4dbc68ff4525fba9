/*
 * Builds the lobby server from the command line and runs it until SIGINT or SIGTERM. The options
 * overwrite the defaults in Options; PracticeServer then ties a LineServer to a World and passes
 * on what happens to the connections. Both share one io_context, which the main thread runs.
 */
#include "lobbyd/line_server.h"
#include "lobbyd/program_options.h"
#include "lobbyd/world.h"

#include <boost/asio/signal_set.hpp>

#include <fstream>
#include <iostream>
#include <iterator>

namespace
{
constexpr const char* usage = R"(usage: lobbyd [OPTION VALUE]...
A lobby server for a practice world on this machine. It runs until it is stopped.
  --port NUMBER        where it listens; the UDP port for NAT traversal is the next one (8200)
  --listen ADDRESS     who may come: 0.0.0.0 is everybody (127.0.0.1)
  --accounts FILE      who may log in; an account is made by its first login (accounts.txt)
  --moderator NICK     has a moderator's rights; may be given more than once
  --agreement FILE     RTF that every new account has to accept
  --engine VERSION     the engine that clients must have (any)
  --country CODE       where everybody comes from (DE)
  --residents FOLDER   players who live here host battles, with the engine, maps and games of this folder (none)
)";

constexpr const char* practice_agreement = "{\\rtf1\\ansi The practice world\\par "
                                           "This server runs on your own machine. Nobody else can hear you.\\par "
                                           "Do you promise to try everything out?}";

struct Options
{
    int port = 8200;
    std::string address = "127.0.0.1";
    WorldOptions world{.accounts_file = "accounts.txt", .agreement = practice_agreement};
};

std::string ReadFile(const std::string& path)
{
    std::ifstream file(path);
    if (!file)
        throw std::runtime_error("can't read " + path);
    // Stream buffer iterators keep white space and line ends as they are. The empty braces make
    // the iterator that marks the end.
    return {std::istreambuf_iterator<char>(file), {}};
}

Options ReadOptions(int count, char** arguments)
{
    Options options;
    // The functions write into `options` by reference, in the order of the command line: a
    // repeated option replaces the earlier value, except that moderators add up. The port ends at
    // 65534 because the next one is needed too: 8200 takes 8201 as well.
    const ProgramOptions known = {
        {"--port", [&](const std::string& value) { options.port = Arguments(value).Number("port", 1, 65534); }},
        {"--listen", [&](const std::string& value) { options.address = value; }},
        {"--accounts", [&](const std::string& value) { options.world.accounts_file = value; }},
        {"--moderator", [&](const std::string& value) { options.world.moderators.insert(value); }},
        {"--agreement", [&](const std::string& value) { options.world.agreement = ReadFile(value); }},
        {"--engine", [&](const std::string& value) { options.world.engine_version = value; }},
        {"--country", [&](const std::string& value) { options.world.country = value; }},
        {"--residents", [&](const std::string& value) { options.world.residents_folder = value; }},
    };
    ReadProgramOptions(count, arguments, known);
    return options;
}

/// The world needs the server to answer, the server needs the world to hear.
struct PracticeServer : LineServer::Events
{
    // The server gets `*this` before the world exists. That works because its constructor just
    // stores the reference, and events come once the context runs.
    PracticeServer(boost::asio::io_context& context, const Options& options)
        : server(context, options.address, options.port, *this),
          world(context, server, options.address, options.port + 1, options.world)
    {
    }

    void OnConnected(int client, const std::string& address) override { world.OnConnected(client, address); }
    void OnLine(int client, const std::string& line) override { world.OnLine(client, line); }
    void OnDisconnected(int client) override { world.OnDisconnected(client); }

    // Must stay above the world, which is given a reference to it: members are built in this order
    // and destroyed in reverse.
    LineServer server;
    World world;
};

void Serve(int count, char** arguments)
{
    const Options options = ReadOptions(count, arguments);
    // Declared first, so that it outlives the server and the signals that use it. The 1 tells asio
    // that a single thread will run it.
    boost::asio::io_context context(1);
    PracticeServer server(context, options);
    boost::asio::signal_set signals(context, SIGINT, SIGTERM);
    // Makes run() return without waiting for pending work; the objects here are then destroyed in
    // reverse order.
    signals.async_wait([&](const boost::system::error_code&, int) { context.stop(); });
    std::cout << "lobbyd listens on " << options.address << ":" << options.port << std::endl;
    context.run();
}
} // namespace

int main(int count, char** arguments)
{
    // What Serve throws, for example when the port is taken, becomes a message and exit code 2.
    return RunServer("lobbyd", usage, count, arguments, Serve);
}
