#pragma once

#include "battle/battle.h"
#include "common/socket.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "settings/settings.h"
#include "support/lobby_peer.h"
#include "ui/ui.h"

#include <wx/evtloop.h>

/// The program with its main window, and a scripted server that it can connect to as "me".
class ServerTest : public WindowTest
{
protected:
    ServerTest()
    {
        // Or every login would reach for the tracker of a practice world.
        settings().SetTorrentAutoStartMode(2);
        ui().ShowMainWindow();
    }
    ~ServerTest() override { ui().Disconnect(); }

    void Connect()
    {
        ui().DoConnect({"scripted", {"localhost", peer.Port()}, "me", "secret"});
        ui().GetServer().GetSocket()->SetSendRateLimit(-1);
        EXPECT_TRUE(peer.WaitForLine("PING"));
    }

    Server& GetServer() { return ui().GetServer(); }

    /// Sends the lines and returns when the program has handled them.
    void Receive(const std::vector<std::string>& lines)
    {
        for (const std::string& line : lines)
            peer.Send(line);
        peer.CatchUp();
    }

    std::vector<std::string> SentBy(const std::function<void()>& action) { return peer.SentBy(action); }

    LobbyPeer peer;

private:
    // Some of the toolkit's functions ask for the running loop.
    wxEventLoop m_loop;
    wxEventLoopActivator m_active{&m_loop};
};

/// Logged in, with "ann" and "bob" online.
class LobbyTest : public ServerTest
{
protected:
    LobbyTest()
    {
        Connect();
        EXPECT_TRUE(peer.WaitForLine("LOGIN me "));
        Receive({"ACCEPTED me", "ADDUSER me DE 3000", "ADDUSER ann FR 2000", "ADDUSER bob GB 2500"});
    }

    /// Battle 1 is ann's, with bob in it; battle 2 is opened in the name of the local user.
    void OpenBattles()
    {
        Receive({"BATTLEOPENED 1 0 0 ann 10.0.0.1 8452 8 0 0 123 Map One\tann's game\tGame One", "JOINEDBATTLE 1 bob",
                 "BATTLEOPENED 2 0 0 me 10.0.0.2 8452 8 0 0 123 Map One\tmy game\tGame One"});
    }
};
