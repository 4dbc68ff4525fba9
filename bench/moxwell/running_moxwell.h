#pragma once

#include "lobbyd/scripted_server.h"
#include "support/content_folder.h"

#include <wx/evtloop.h>

/// The whole program with the sample content and the player's usual preferences, started once for all measurements.
class RunningMoxwell
{
public:
    static RunningMoxwell& Get();
    ~RunningMoxwell();

    /// On a new connection, as "me". The login's first lists have not ended yet.
    void BeginLogin();
    /// Returns when the program has handled the lines.
    void Receive(const std::string& lines);

    ContentFolder content;

private:
    RunningMoxwell();
    void Configure();

    ScriptedServer m_server;
    std::unique_ptr<wxEventLoop> m_loop;
    std::unique_ptr<wxEventLoopActivator> m_loop_is_active;
};
