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

private:
    static void LetSomeEventsRun() { LetEventsRun(5); }
};
