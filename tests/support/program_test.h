#pragma once

#include "support/content_folder.h"
#include "support/lobby_peer.h"

#include <wx/evtloop.h>
#include <wx/string.h>

#include <gtest/gtest.h>

#include <map>

/// The real program inside the test: with a home of its own, the sample content, and a lobby server that says what the
/// test wants. `Start` opens the main window; the program then logs in by itself as "ann", password "secret".
class ProgramTest : public testing::Test
{
protected:
    explicit ProgramTest(std::unique_ptr<LobbyPeer> peer = std::make_unique<LobbyPeer>());
    ~ProgramTest() override;

    /// An entry of "quennet.conf": `Configure("/Chat/HighlightedWords", "ann")`. Only before the start.
    void Configure(const wxString& key, const wxString& value) { m_settings[key] = value; }

    void Start();

    /// Starts and waits for the login; answers it as a server does where nobody else is. Further lines follow.
    void LogIn(const std::vector<std::string>& lines = {});

    /// Ends the program as its player does. Without it, the end of the test does that.
    void Quit();

    ContentFolder content;
    const std::unique_ptr<LobbyPeer> server;

private:
    /// Some calls of the toolkit want a running loop, as the program has it.
    std::unique_ptr<wxGUIEventLoop> m_loop;
    std::unique_ptr<wxEventLoopActivator> m_loop_is_active;
    std::map<wxString, wxString> m_settings;
    bool m_running = false;
};
