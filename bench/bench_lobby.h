#pragma once

#include "bench_window.h"
#include "common/socket.h"
#include "lobby/server.h"
#include "lobbyd/scripted_server.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/app.h>
#include <wx/evtloop.h>
#include <wx/log.h>

inline std::string Nick(int number)
{
    return "[Clan" + std::to_string(number % 50) + "]Player" + std::to_string(number);
}

/// What a server with so many users sends after a login: everybody, a battle for every tenth and half of the others
/// in them, and what everybody is doing.
inline std::string LoginBurst(int users)
{
    std::string lines;
    for (int i = 0; i < users; ++i)
        lines += "ADDUSER " + Nick(i) + " DE 3000\n";
    for (int i = 0; i < users; i += 10)
    {
        const std::string battle = std::to_string(i / 10);
        lines += "BATTLEOPENED " + battle + " 0 0 " + Nick(i) + " 10.0.0.1 8452 16 0 0 1234 Map " +
                 std::to_string(i % 300) + "\tsome title\tGame One\n";
        for (int member = i + 1; member < i + 6; ++member)
            lines += "JOINEDBATTLE " + battle + " " + Nick(member) + "\n";
    }
    for (int i = 0; i < users; ++i)
        lines += "CLIENTSTATUS " + Nick(i) + " " + std::to_string(4 * (i % 7)) + "\n";
    return lines + "LOGININFOEND\n";
}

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
