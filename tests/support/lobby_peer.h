#pragma once

#include "lobbyd/scripted_server.h"
#include "support/window_test.h"

/// A scripted lobby server for a test with windows: events are handled while it waits for the client.
class LobbyPeer : public ScriptedServer
{
public:
    explicit LobbyPeer(std::string greeting = "ZarnServer 0.35 * 8201 0") : ScriptedServer(std::move(greeting))
    {
        while_waiting = LetSomeEventsRun;
    }

    /// One that answers by itself, as the practice world does.
    explicit LobbyPeer(const WorldOptions& world) : ScriptedServer(world) { while_waiting = LetSomeEventsRun; }

    /// Returns when the client has handled all that was sent to it, and all that it has sent so far has arrived.
    void CatchUp()
    {
        Send("ACQUIREUSERID");
        EXPECT_TRUE(WaitForLine("USERID"));
        // What the client does once these lines are handled comes right behind them.
        while_waiting();
    }

    /// Whether the client has sent such a line by now. For showing that it has not.
    bool HasGot(std::string_view beginning)
    {
        CatchUp();
        return WaitForLine(beginning, Milliseconds(0)).has_value();
    }

    /// What the client sends while it does this.
    std::vector<std::string> SentBy(const std::function<void()>& action)
    {
        CatchUp();
        const size_t before = Lines().size();
        action();
        CatchUp();
        std::vector<std::string> lines = Lines();
        lines.erase(lines.begin(), lines.begin() + before);
        std::erase_if(lines, [](const std::string& line) { return line == "PING" || line.starts_with("USERID "); });
        return lines;
    }

private:
    static void LetSomeEventsRun() { LetEventsRun(5); }
};
