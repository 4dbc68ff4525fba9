#pragma once

#include "moxwell/forms/component.h"
#include "support/content_folder.h"
#include "support/lobby_peer.h"

#include <wx/evtloop.h>

#include <gtest/gtest.h>

/// The real Moxwell inside the test: with a home and a program folder of its own, the sample content, and a lobby
/// server that says what the test wants. It shows no logon window, tips or news and starts no scripts or downloader,
/// unless the test configures that. It logs in by itself as "bob", password "secret". A message box that no `Answers`
/// takes fails the test.
class MoxwellTest : public testing::Test
{
protected:
    explicit MoxwellTest(std::unique_ptr<LobbyPeer> peer = std::make_unique<LobbyPeer>());
    ~MoxwellTest() override;

    /// A stored preference: `Configure("SaveLogs", 1)`. Only before the start.
    void Configure(const wxString& name, const wxString& value);
    void Configure(const wxString& name, int value);
    /// Where one of the hosts is: `SetEndpoint("Ladder", "localhost:1234")`. All web sites are at a closed port at
    /// first.
    void SetEndpoint(const wxString& name, const wxString& address);
    /// All web sites at once.
    void SetWebPort(int port);

    /// Returns when the start-up is over.
    void Start(const std::vector<wxString>& arguments = {});

    /// Starts and waits for the login; answers it as a server does where nobody else is. Further lines follow.
    void LogIn(const std::vector<std::string>& lines = {});

    /// Sends the lines, and returns when Moxwell has handled them.
    void Receive(const std::vector<std::string>& lines);

    std::vector<std::string> SentBy(const std::function<void()>& action) { return server->SentBy(action); }

    /// Ends the program as its player does. Without it, the end of the test does that.
    void Quit();

    /// The program folder.
    ContentFolder content;
    const std::unique_ptr<LobbyPeer> server;

private:
    struct Run;
    std::unique_ptr<Run> m_run;
};

/// `Find<wxButton>("LogonForm.btLogin")`. Throws when there is none of this type.
template <typename Object>
Object& Find(const wxString& path)
{
    const Component* component = FindComponentByPath(path);
    auto* object = component ? dynamic_cast<Object*>(component->object) : nullptr;
    if (!object)
        throw std::runtime_error("No such component: " + path.utf8_string());
    return *object;
}

/// Clicks a button or a menu item, or turns a check box, as the player does. One that is disabled fails the test.
void Press(const wxString& path);
