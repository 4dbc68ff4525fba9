/*
 * Runs a line server on a thread of its own and lets a test drive it from another thread. Whatever
 * arrives is written down under a lock, where the test polls for it. Orders to send or close
 * travel the other way: they are posted to the server's io_context and run on its thread. With
 * world options, a World hears of the same connections and lines and answers them, each line after
 * it has been recorded.
 */
#include "lobbyd/scripted_server.h"

#include "lobbyd/line_server.h"
#include "lobbyd/world.h"

#include <boost/asio/post.hpp>

#include <algorithm>
#include <list>
#include <mutex>
#include <thread>

/// What the test's thread and the server's thread share.
struct ScriptedServer::Room : LineServer::Events
{
    Room(std::string greeting, const WorldOptions* options)
        : greeting(std::move(greeting)), server(context, "127.0.0.1", 0, *this)
    {
        if (options)
            world.emplace(context, server, "127.0.0.1", 0, *options);
        // Started last, when the server and the world are complete, because handlers may run from
        // here on.
        thread = std::thread([this] { context.run(); });
    }

    ~Room() override
    {
        // Handlers use the server and the world, so the thread has to end before these members are
        // destroyed.
        context.stop();
        thread.join();
    }

    void OnConnected(int client, const std::string& address) override
    {
        {
            std::lock_guard guard(lock);
            newest = client;
            connected = true;
        }
        // Empty when there is a world, which greets the client itself.
        if (!greeting.empty())
            server.Send(client, greeting + "\n");
        if (world)
            world->OnConnected(client, address);
    }

    void OnReceived(int client, std::string_view bytes) override
    {
        std::lock_guard guard(lock);
        everything.push_back({client, std::chrono::steady_clock::now(), std::string(bytes)});
    }

    void OnLine(int client, const std::string& line) override
    {
        {
            std::lock_guard guard(lock);
            lines.push_back(line);
            not_asked_for.push_back(line);
        }
        if (world)
            world->OnLine(client, line);
    }

    void OnDisconnected(int client) override
    {
        {
            std::lock_guard guard(lock);
            // An older client that leaves changes nothing: with 1 and 2 connected, the end of 1
            // keeps `connected` true.
            if (client == newest)
                connected = false;
        }
        if (world)
            world->OnDisconnected(client);
    }

    /// Runs on the server's thread, with the client that connected last.
    template <class Action>
    void WithNewest(Action action)
    {
        // `newest` is read when the action runs, not when the test asks, so a client that connects
        // in between is the one that gets the bytes.
        boost::asio::post(context, [this, action = std::move(action)] { action(server, newest); });
    }

    const std::string greeting;
    boost::asio::io_context context{1};
    LineServer server;
    std::optional<World> world;
    std::thread thread;

    mutable std::mutex lock;
    int newest = 0;
    bool connected = false;
    std::vector<Received> everything;
    std::vector<std::string> lines;
    std::list<std::string> not_asked_for;
};

ScriptedServer::ScriptedServer(std::string greeting)
    : while_waiting([] { std::this_thread::sleep_for(Milliseconds(2)); }),
      m_room(std::make_unique<Room>(std::move(greeting), nullptr))
{
}

ScriptedServer::ScriptedServer(const WorldOptions& world)
    : while_waiting([] { std::this_thread::sleep_for(Milliseconds(2)); }), m_room(std::make_unique<Room>("", &world))
{
}

// Defined here because the unique_ptr needs the complete Room to delete it.
ScriptedServer::~ScriptedServer() = default;

uint16_t ScriptedServer::Port() const
{
    return m_room->server.Port();
}

void ScriptedServer::Send(std::string_view line)
{
    SendBytes(std::string(line) + "\n");
}

void ScriptedServer::SendBytes(std::string_view bytes, Milliseconds delay)
{
    m_room->WithNewest([bytes = std::string(bytes), delay](LineServer& server, int client)
                       { server.Send(client, bytes, delay); });
}

void ScriptedServer::SendInPieces(std::string_view bytes, size_t size, Milliseconds pause)
{
    // Ten bytes with a size of 4 go out as 4, 4 and 2, each piece after its own pause. The size
    // must be above zero, or `start` would not advance.
    for (size_t start = 0; start < bytes.size(); start += size)
        SendBytes(bytes.substr(start, size), pause);
}

void ScriptedServer::Close()
{
    m_room->WithNewest([](LineServer& server, int client) { server.Close(client); });
}

void ScriptedServer::Cut()
{
    m_room->WithNewest([](LineServer& server, int client) { server.Cut(client); });
}

bool ScriptedServer::WaitFor(const std::function<bool()>& condition, Milliseconds limit) const
{
    const auto deadline = std::chrono::steady_clock::now() + limit;
    // The condition is tested before the clock, so even a limit of zero gives one try. The
    // conditions release the lock before they return, so `while_waiting` runs without it.
    while (!condition())
    {
        if (std::chrono::steady_clock::now() > deadline)
            return false;
        while_waiting();
    }
    return true;
}

std::optional<std::string> ScriptedServer::WaitForLine(std::string_view beginning, Milliseconds limit)
{
    std::optional<std::string> line;
    WaitFor(
        [&]
        {
            std::lock_guard guard(m_room->lock);
            auto& candidates = m_room->not_asked_for;
            // The search runs in order of arrival, so the oldest match is taken. "SAY" also finds
            // "SAYPRIVATE ..."; a space at the end of the beginning keeps them apart.
            const auto found =
                std::find_if(candidates.begin(), candidates.end(),
                             [&](const std::string& candidate) { return candidate.starts_with(beginning); });
            if (found == candidates.end())
                return false;
            line = *found;
            candidates.erase(found);
            return true;
        },
        limit);
    return line;
}

bool ScriptedServer::WaitForClients(int count, Milliseconds limit)
{
    return WaitFor(
        [&]
        {
            std::lock_guard guard(m_room->lock);
            // The highest client number stands for the count, which relies on the server numbering
            // its clients upwards from 1.
            return m_room->newest >= count;
        },
        limit);
}

bool ScriptedServer::WaitForDisconnect(Milliseconds limit)
{
    return WaitFor([this] { return !IsConnected(); }, limit);
}

bool ScriptedServer::IsConnected() const
{
    std::lock_guard guard(m_room->lock);
    return m_room->connected;
}

std::vector<ScriptedServer::Received> ScriptedServer::Everything() const
{
    std::lock_guard guard(m_room->lock);
    return m_room->everything;
}

std::vector<std::string> ScriptedServer::Lines() const
{
    std::lock_guard guard(m_room->lock);
    return m_room->lines;
}
