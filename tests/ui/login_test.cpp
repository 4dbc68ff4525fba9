/*
 * Fills in the connect window as a player would and plays the lobby server at the other end, then
 * compares the window, the saved settings and the connection. TryToLogIn and TryToRegister type
 * the data and press Ok, and the tests answer through server or another LobbyPeer. Typed data has
 * to reach the saved accounts when a login is accepted and not before, while the window itself
 * remembers it earlier. A registration blocks until it is answered, so its answer has to be queued
 * beforehand.
 */
#include "lobby/server.h"
#include "mainwindow/main_window.h"
#include "settings/settings.h"
#include "support/answers.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "ui/ui.h"

#include <wx/app.h>
#include <wx/bookctrl.h>
#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/dialog.h>
#include <wx/textentry.h>

#include <fstream>

namespace
{
/// The settings hold ann's account. Somebody else sits down and uses the connect window.
class LoginTest : public ProgramTest
{
protected:
    LoginTest()
    {
        Configure("/Server/Autoconnect", "0");
        Start();
    }

    // Looks inside the connect window, by name first and by label if no name fits. The window has
    // to have been created, and one of its controls has to match, since a reference can't be
    // empty.
    static wxWindow& Find(const wxString& name)
    {
        wxWindow* window = wxFindWindowByLabel("Connect to lobby server");
        wxWindow* found = wxWindow::FindWindowByName(name, window);
        return *(found ? found : wxWindow::FindWindowByLabel(name, window));
    }
    // wxTextEntry is the part that text fields and combo boxes share, so one cast serves both.
    // Another kind of control throws std::bad_cast.
    static wxTextEntry& Field(const wxString& name) { return dynamic_cast<wxTextEntry&>(Find(name)); }

    static void TryToLogIn(const wxString& address, bool remember)
    {
        ui().ShowConnectWindow();
        // The address goes first, because changing it can replace the password shown.
        Field("Server").SetValue(address);
        Field("Nickname").SetValue("eve");
        Field("Password").SetValue("secret");
        dynamic_cast<wxCheckBox&>(Find("Remember password")).SetValue(remember);
        dynamic_cast<wxCheckBox&>(Find("Autoconnect next time")).SetValue(remember);
        wxCommandEvent click(wxEVT_BUTTON, wxID_OK);
        Find("Ok").GetParent()->ProcessWindowEvent(click);
    }

    /// Returns when the answer has been read.
    static void TryToRegister(const LobbyPeer& lobby, const wxString& nick)
    {
        ui().ShowConnectWindow();
        Field("Server").SetValue(wxString::Format("127.0.0.1:%d", lobby.Port()));
        wxWindow* page = Find("Nick").GetParent();
        dynamic_cast<wxBookCtrlBase&>(*page->GetParent()).SetSelection(1);
        // Searched for on this page alone, as the login page has a Password field too.
        for (const char* field : {"Nick", "Password", "Retype password"})
            dynamic_cast<wxTextEntry&>(*wxWindow::FindWindowByName(field, page)).SetValue(nick);
        wxCommandEvent click(wxEVT_BUTTON, wxID_OK);
        Find("Ok").GetParent()->ProcessWindowEvent(click);
    }

    wxString Address() const { return wxString::Format("127.0.0.1:%d", server->Port()); }

    /// What the file says about servers and accounts once everything is saved.
    static std::string Remembered()
    {
        settings().SaveSettings();
        std::ifstream file(wxGetHomeDir().utf8_string() + "/.quennet/quennet.conf");
        std::string text;
        bool about_servers = false;
        for (std::string line; std::getline(file, line);)
        {
            // Each section header switches the copying on or off: [Server] and [Servers/x] would
            // be kept, [GUI] skipped.
            if (line.starts_with("["))
                about_servers = line.starts_with("[Server");
            if (about_servers)
                text += line + "\n";
        }
        return text;
    }
};
} // namespace

TEST_F(LoginTest, AConnectionIsAskedForAgainOnlyWhenItHasFailed)
{
    const auto is_asked = [] { return wxFindWindowByLabel("Connect to lobby server")->IsShown(); };
    // The window must exist before is_asked can look at it.
    ASSERT_TRUE(WaitUntil([] { return wxFindWindowByLabel("Connect to lobby server") != nullptr; }));
    ui().GetMainWindow().ShowOptionsPage(OptionsPage::Engine);
    TryToLogIn("127.0.0.1:1", false);
    // A call while the first attempt is still running must not bring up the window; the one after
    // the failure must.
    ui().Connect();
    EXPECT_FALSE(is_asked());

    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("Disconnected from server"); }));
    ui().Connect();
    EXPECT_TRUE(is_asked());
}

TEST_F(LoginTest, OnlyAnAcceptedLoginIsRemembered)
{
    LobbyPeer other;
    Answers nobody(wxID_CANCEL);
    const struct
    {
        const char* failure;
        wxString address;
        std::function<void()> answer;
    } table[] = {
        {"nobody there", "127.0.0.1:1", [] {}},
        {"refused", Address(), [&] { server->Send("DENIED Wrong password"); }},
        {"refused, on a saved server", "Test", [&] { server->Send("DENIED Wrong password"); }},
        {"cut off", Address(), [&] { server->Cut(); }},
        {"agreement not accepted", Address(),
         [&]
         {
             server->Send("AGREEMENT Be nice");
             server->Send("AGREEMENTEND");
             // The agreement has to be turned down before the server closes, or the case would be
             // a plain loss of connection.
             EXPECT_TRUE(WaitUntil([&] { return !nobody.titles.empty(); }));
             server->Close();
         }},
        {"refused by another server", Address(),
         [&]
         {
             server->Send("REDIRECT 127.0.0.1 " + std::to_string(other.Port()));
             EXPECT_TRUE(other.WaitForLine("LOGIN eve"));
             other.Send("DENIED Wrong password");
         }},
    };
    const std::string before = Remembered();
    // Without ann's account in it, finding the text unchanged after each failure would prove
    // little.
    ASSERT_TRUE(before.find("Nick=ann") != std::string::npos);
    for (const auto& [failure, address, answer] : table)
    {
        SCOPED_TRACE(failure);
        TryToLogIn(address, true);
        // On port 1 nobody can read a login, so the wait is skipped there.
        EXPECT_TRUE(address.EndsWith(":1") || server->WaitForLine("LOGIN eve"));
        answer();
        EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("Disconnected from server"); }));
        EXPECT_TRUE(WaitUntil([] { return !ui().IsConnected(); }));
        EXPECT_EQ(Remembered(), before);

        ui().ShowConnectWindow();
        EXPECT_EQ(Field("Server").GetValue(), address);
        EXPECT_EQ(Field("Nickname").GetValue(), "eve");
    }

    // true comes first, so that the second round has a stored password and autoconnect to take
    // away.
    for (const bool remember : {true, false})
    {
        SCOPED_TRACE(remember);
        TryToLogIn(Address(), remember);
        EXPECT_TRUE(server->WaitForLine("LOGIN eve"));
        server->Send("REDIRECT 127.0.0.1 " + std::to_string(other.Port()));
        EXPECT_TRUE(other.WaitForLine("LOGIN eve"));
        other.Send("ACCEPTED eve");
        // The setting changes in both rounds, from 0 to true and from true to false, so reaching
        // the new value shows that ACCEPTED was handled.
        EXPECT_TRUE(WaitUntil([&] { return settings().GetAutoconnect() == remember; }));
        // The account belongs to the address that was typed, not to the one the server passed the
        // login on to.
        EXPECT_EQ(settings().GetDefaultServer(), Address());
        EXPECT_EQ(settings().GetServerHost(Address()), "127.0.0.1");
        EXPECT_EQ(settings().GetServerPort(Address()), server->Port());
        EXPECT_EQ(settings().GetServerAccountNick(Address()), "eve");
        EXPECT_EQ(settings().GetServerAccountSavePass(Address()), remember);
        EXPECT_EQ(settings().GetServerAccountPass(Address()), remember ? "Xr4ilOzQ4PCOq3aQ0qbuaQ==" : "");
        EXPECT_TRUE(settings().ServerExists(wxString::Format("127.0.0.1:%d", other.Port())));
        EXPECT_EQ(settings().GetServerAccountNick("Test"), "ann");
    }
}

TEST_F(LoginTest, AutoconnectWithoutAnAccountAsksForOne)
{
    settings().SetAutoconnect(true);
    const std::function<void()> gaps[] = {
        [] { settings().SetDefaultServer("Gone"); },
        [] { settings().SetServerAccountNick("Test", ""); },
        [] { settings().SetServerAccountPass("Test", ""); },
    };
    for (const auto& leave_gap : gaps)
    {
        // Each round starts from a complete account, so that just one thing is lacking.
        settings().SetDefaultServer("Test");
        settings().SetServerAccountNick("Test", "ann");
        settings().SetServerAccountPass("Test", "secret");
        leave_gap();
        ui().ShowConnectWindow();
        // Hidden first, so that finding it shown below is the work of Connect.
        Find("Ok").GetParent()->Hide();
        ui().Connect();
        EXPECT_TRUE(Find("Ok").GetParent()->IsShown());
        EXPECT_FALSE(ui().HasServer());
    }
}

TEST_F(LoginTest, TheWindowKnowsTheAccountAsItIsNow)
{
    const auto log_in = [&](bool remember)
    {
        TryToLogIn(Address(), remember);
        EXPECT_TRUE(server->WaitForLine("LOGIN eve"));
        server->Send("ACCEPTED eve");
        server->CatchUp();
    };
    const auto lose_connection = [&]
    {
        server->Cut();
        EXPECT_TRUE(WaitUntil([] { return !ui().IsConnected(); }));
        ui().ShowConnectWindow();
    };
    // Without remember the password isn't saved, but the window keeps it together with its
    // address: other:8200 empties the field, and the old address brings it back.
    log_in(false);
    lose_connection();
    EXPECT_EQ(Field("Password").GetValue(), "secret") << "nobody remembers it, but it was typed today";
    Field("Server").SetValue("other:8200");
    EXPECT_EQ(Field("Password").GetValue(), "") << "for its server only";
    Field("Server").SetValue(Address());
    EXPECT_EQ(Field("Password").GetValue(), "secret");

    log_in(true);
    // After this the window has to hold the hash of the new password, not its text.
    ui().GetServer().ExecuteSayCommand("/changepassword secret better");
    const wxString better = ui().GetServer().GetPasswordHash("better");
    lose_connection();
    EXPECT_EQ(Field("Password").GetValue(), better);

    log_in(true);
    // The command alone must not change the name, which follows the server's confirmation: the
    // refusal leaves eve, and the later message with <adam> gives adam.
    ui().GetServer().ExecuteSayCommand("/rename adam");
    server->Send("SERVERMSG RENAMEACCOUNT: the name adam is taken");
    lose_connection();
    EXPECT_EQ(Field("Nickname").GetValue(), "eve");

    log_in(true);
    ui().GetServer().ExecuteSayCommand("/rename adam");
    server->Send("SERVERMSG Your account has been renamed to <adam>. Log in again with that name.");
    lose_connection();
    EXPECT_EQ(Field("Nickname").GetValue(), "adam");
}

TEST_F(LoginTest, ARenamedAccountLeavesARegistrationInPeace)
{
    TryToLogIn(Address(), true);
    EXPECT_TRUE(server->WaitForLine("LOGIN eve"));
    server->Send("ACCEPTED eve");
    server->CatchUp();

    LobbyPeer other;
    // TryToRegister returns after the answer, so the answering code is queued before it and runs
    // inside its wait.
    wxTheApp->CallAfter(
        [&]
        {
            EXPECT_TRUE(other.WaitForLine("REGISTER berta"));
            server->Send("SERVERMSG Your account has been renamed to <adam>. Log in again with that name.");
            EXPECT_TRUE(WaitUntil([&] { return settings().GetServerAccountNick(Address()) == "adam"; }));
            // Gives the rename time to disturb the waiting registration before that is answered.
            LetEventsRun(50);
            other.Send("REGISTRATIONACCEPTED");
        });
    // wxID_NONE leaves a dialog open: those titled Quennet stay, the others get Ok.
    Answers player([](wxDialog& dialog) { return dialog.GetTitle() == "Quennet" ? wxID_NONE : wxID_OK; });
    TryToRegister(other, "berta");
    EXPECT_EQ(player.titles.back(), "Registration successful");
}

TEST_F(LoginTest, AfterARegistrationTheWindowHasTheFocus)
{
    Answers player(
        [](wxDialog& dialog)
        {
            if (dialog.GetTitle() != "Quennet")
                dialog.CallAfter(
                    [&dialog]
                    {
                        // The dialog must really have been active, or the window could pass the
                        // check without having got the focus back.
                        EXPECT_TRUE(WaitUntil([&] { return dialog.IsActive(); }));
                        dialog.EndModal(wxID_OK);
                    });
            return wxID_NONE;
        });
    for (const char* answer : {"REGISTRATIONDENIED taken", "REGISTRATIONACCEPTED"})
    {
        wxTheApp->CallAfter(
            [this, answer]
            {
                EXPECT_TRUE(server->WaitForLine("REGISTER berta"));
                server->Send(answer);
            });
        TryToRegister(*server, "berta");
        // A focus change that comes late would otherwise be missed.
        LetEventsRun(200);
        EXPECT_TRUE(WaitForKeyboard(*Find("Ok").GetParent())) << answer;
    }
    EXPECT_EQ(Field("Nickname").GetValue(), "berta") << "Return logs in";
}

TEST_F(LoginTest, ReconnectRepeatsWhatHasFailed)
{
    TryToLogIn(Address(), true);
    EXPECT_TRUE(server->WaitForLine("LOGIN eve"));
    server->Cut();
    EXPECT_TRUE(WaitUntil([] { return !ui().IsConnected(); }));
    // The failed login was not saved, so eve has to come from the attempt itself.
    ui().Reconnect();
    EXPECT_TRUE(server->WaitForLine("LOGIN eve"));
    server->Send("ACCEPTED eve");
    // Cut any earlier, the second reconnect might again follow a login that was not accepted.
    EXPECT_TRUE(WaitUntil([&] { return settings().GetServerAccountNick(Address()) == "eve"; }));
    server->Cut();
    EXPECT_TRUE(WaitUntil([] { return !ui().IsConnected(); }));
    ui().Reconnect();
    EXPECT_TRUE(server->WaitForLine("LOGIN eve"));
}
