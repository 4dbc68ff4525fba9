#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct WorldOptions;

/// The server's end of the line in a test: it listens on a free port of this machine, sends what the test says, and
/// remembers every byte that arrives. What it is told to send goes to the client that connected last.
class ScriptedServer
{
public:
    using Milliseconds = std::chrono::milliseconds;

    /// What a client that connects hears at once; empty for nothing.
    explicit ScriptedServer(std::string greeting = "ZarnServer 0.35 * 8201 0");

    /// Answers by itself, as the practice world does; the test may still add to it.
    explicit ScriptedServer(const WorldOptions& world);
    ~ScriptedServer();

    uint16_t Port() const;

    /// Sends a line; its end is added.
    void Send(std::string_view line);

    /// Sends bytes as they are, so long after everything sent before.
    void SendBytes(std::string_view bytes, Milliseconds delay = {});

    /// Sends bytes in pieces of that size with a pause before each: a line that is cut by the network.
    void SendInPieces(std::string_view bytes, size_t size, Milliseconds pause);

    /// Ends the connection once everything has been sent.
    void Close();

    /// Ends the connection at once, as a broken line does.
    void Cut();

    /// Waits for a line with that beginning and takes it out of those that were not asked for yet; nothing when none
    /// comes in time. Lines are found in whatever order they are asked for: `Lines` has the order of their arrival.
    std::optional<std::string> WaitForLine(std::string_view beginning, Milliseconds limit = Milliseconds(20000));

    /// Waits until so many clients have connected since the start.
    bool WaitForClients(int count = 1, Milliseconds limit = Milliseconds(20000));

    /// Waits until the client that connected last is gone.
    bool WaitForDisconnect(Milliseconds limit = Milliseconds(20000));

    bool IsConnected() const;

    struct Received
    {
        int client;
        std::chrono::steady_clock::time_point time;
        std::string bytes;
    };
    std::vector<Received> Everything() const;
    std::vector<std::string> Lines() const;

    /// Called over and over while the server waits. A test with windows lets their events run here.
    std::function<void()> while_waiting;

private:
    bool WaitFor(const std::function<bool()>& condition, Milliseconds limit) const;

    struct Room;
    std::unique_ptr<Room> m_room;
};
