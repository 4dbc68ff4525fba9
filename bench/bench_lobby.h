#pragma once

#include "bench_window.h"
#include "common/socket.h"
#include "lobby/server.h"
#include "lobbyd/scripted_server.h"
#include "login_burst.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/app.h>
#include <wx/evtloop.h>
#include <wx/log.h>

/// The whole program, connected to a server that sends what it is told.
class Lobby
{
public:
    Lobby()
    {
        OpenWindow();
        m_peer.while_waiting = [] { wxYield(); };
        ui().ShowMainWindow();
        ui().DoConnect({"bench", {"localhost", m_peer.Port()}, "me", "secret"});
        ui().GetServer().GetSocket()->SetSendRateLimit(-1);
        m_peer.WaitForLine("LOGIN");
        Receive("ACCEPTED me\nADDUSER me DE 3000\n");
    }
    ~Lobby() { ui().Disconnect(); }

    /// Returns when the program has handled the lines: it answers the last one.
    void Receive(const std::string& lines)
    {
        m_peer.SendBytes(lines + "ACQUIREUSERID\n");
        if (!m_peer.WaitForLine("USERID", std::chrono::minutes(5)))
            std::abort();
    }

private:
    const wxLogNull m_quiet;
    wxEventLoop m_loop;
    wxEventLoopActivator m_active{&m_loop};
    ScriptedServer m_peer;
};
