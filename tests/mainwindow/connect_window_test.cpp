/*
 * Fills in the connect window, presses OK and looks at the message boxes, the focus and the
 * settings that result. Page 0 of the notebook logs in and page 1 registers, and OK acts on the
 * page that is selected. Field() selects the page of the field it returns, so the last call before
 * PressOk() decides what is tried. The tests rely on the default servers and on an account that is
 * stored before the window is made.
 */
#include "support/window_test.h"

#include "lobby/server.h"
#include "mainwindow/connect_window.h"
#include "settings/settings.h"
#include "support/answers.h"
#include "ui/ui.h"

#include <wx/checkbox.h>
#include <wx/combobox.h>
#include <wx/notebook.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

#include <memory>

namespace
{
struct ConnectWindowTest : WindowTest
{
    ConnectWindowTest()
    {
        // The account has to be in the settings before the window is created, since the tests
        // expect it to open with "Bob" and the password filled in.
        settings().SetDefaultServerSettings();
        settings().SetServerAccountNick("Official server", "Bob");
        settings().SetServerAccountPass("Official server", "remembered");
        // Refuses every connection at once.
        settings().SetServer("Closed", "127.0.0.1", 1);
        window = new ConnectWindow(frame, ui());
        window->Show();
    }

    // Both text controls and combo boxes are text entries, so tests needn't know which one a field
    // is. SetValue() on the result sends a text event, and the window reacts as it does to typing.
    wxTextEntry& Field(int page, const char* name)
    {
        auto* pages = wxDynamicCast(window->FindWindow("notebook"), wxNotebook);
        pages->SetSelection(page);
        return dynamic_cast<wxTextEntry&>(*pages->GetPage(page)->FindWindow(name));
    }

    // The event is handled before the call returns, so its effects can be checked at once. It
    // needs no visible button, which lets a test go on after the window has hidden itself.
    void PressOk()
    {
        wxCommandEvent click(wxEVT_BUTTON, wxID_OK);
        window->ProcessWindowEvent(click);
    }

    Answers boxes{wxID_OK};
    ConnectWindow* window;
};
} // namespace

TEST_F(ConnectWindowTest, ARefusedServerChangesNothing)
{
    // A port is made of digits alone and lies between 1 and 65535. Further colons or nothing
    // before the colon make the host invalid.
    const std::pair<const char*, const char*> cases[] = {
        {"host:80x", "Invalid port"},   {"host:", "Invalid port"}, {"host:0", "Invalid port"},
        {"host:65536", "Invalid port"}, {"a:b:c", "Invalid host"}, {":8200", "Invalid host"},
    };
    const wxArrayString servers = settings().GetServers();
    Field(0, "Nickname").SetValue("Eve");
    for (const auto& [server, title] : cases)
    {
        Field(0, "Server").SetValue(server);
        PressOk();
        // Exactly one box may appear for each server, hence the comparison with the whole list and
        // the clearing after it.
        ASSERT_EQ(boxes.titles, std::vector<wxString>{title}) << server;
        boxes.titles.clear();
        EXPECT_FALSE(window->IsShown());
    }
    EXPECT_EQ(settings().GetServers(), servers);
    EXPECT_EQ(settings().GetDefaultServer(), "Official server");
    EXPECT_EQ(settings().GetServerAccountNick("Official server"), "Bob");
}

TEST_F(ConnectWindowTest, ANameThatWouldShiftThePasswordIsNotSent)
{
    Field(0, "Server").SetValue("Closed");
    // "Closed" would refuse the connection, so a box about the nickname shows that the name is
    // checked first. The window stays open to let it be corrected.
    for (const char* nick : {"Bob the Builder", " "})
    {
        Field(0, "Nickname").SetValue(nick);
        PressOk();
        EXPECT_EQ(boxes.titles.back(), "Invalid nickname");
        EXPECT_TRUE(window->IsShown());
        EXPECT_FALSE(ui().HasServer());
    }
}

TEST_F(ConnectWindowTest, ATypedServerShowsItsAccount)
{
    settings().SetServerAccountNick("Closed", "Eve");
    wxTextEntry& server = Field(0, "Server");
    wxTextEntry& nick = Field(0, "Nickname");
    // No account is stored for "localhost:8200", so the nick of the server before it remains.
    const std::pair<const char*, const char*> cases[] = {
        {"Closed", "Eve"}, {"localhost:8200", "Eve"}, {"Official server", "Bob"}};
    for (const auto& [name, expected] : cases)
    {
        server.SetValue(name);
        EXPECT_EQ(nick.GetValue(), expected) << name;
    }
    // A nick that was typed is no longer replaced, although "Closed" has "Eve" on record.
    nick.SetValue("Mallory");
    server.SetValue("Closed");
    EXPECT_EQ(nick.GetValue(), "Mallory") << "what was typed stays";
}

TEST_F(ConnectWindowTest, ARememberedPasswordIsForItsServerOnly)
{
    wxTextEntry& server = Field(0, "Server");
    wxTextEntry& password = Field(0, "Password");
    // Going back to the official server in each round fills the password in again, so each of
    // these names has something to clear.
    for (const char* other : {"Closed", "localhost", "localhost:8200", "Test server"})
    {
        server.SetValue("Official server");
        EXPECT_EQ(password.GetValue(), "remembered");
        server.SetValue(other);
        EXPECT_EQ(password.GetValue(), "") << other;
    }
    // Only a remembered password is cleared; a typed one goes along to the next server.
    password.SetValue("typed");
    server.SetValue("Closed");
    EXPECT_EQ(password.GetValue(), "typed");
}

TEST_F(ConnectWindowTest, TheTabKeyGoesFromFieldToField)
{
    auto& server = dynamic_cast<wxWindow&>(Field(0, "Server"));
    auto& nick = dynamic_cast<wxWindow&>(Field(0, "Nickname"));
    server.SetFocus();
    // The simulated key goes to whatever has the focus, so it must not be sent before the field
    // has it.
    ASSERT_TRUE(WaitForKeyboard(server));
    wxUIActionSimulator().Char(WXK_TAB);
    EXPECT_TRUE(WaitForKeyboard(nick));
    wxUIActionSimulator().Char(WXK_TAB, wxMOD_SHIFT);
    EXPECT_TRUE(WaitForKeyboard(server));
}

TEST_F(ConnectWindowTest, OpensWhereThePlayerGoesOn)
{
    // Page 1 is asked for first, so that page 0 is the selected one when the cases begin.
    auto& new_nick = dynamic_cast<wxTextCtrl&>(Field(1, "Nick"));
    auto& new_password = dynamic_cast<wxTextCtrl&>(Field(1, "Password"));
    auto& nick = dynamic_cast<wxTextCtrl&>(Field(0, "Nickname"));
    auto& password = dynamic_cast<wxTextCtrl&>(Field(0, "Password"));
    // The cases build on each other and can't be reordered: "no nick" still has the typed
    // password, for example. From "a new account" on, the call of Field(1, ...) also switches to
    // the registration page.
    const std::tuple<const char*, std::function<void()>, wxWindow&> cases[] = {
        {"all is remembered", [] {}, *window->FindWindow(wxID_OK)},
        {"no password", [] { settings().SetServerAccountPass("Official server", ""); }, password},
        {"a typed password", [&] { password.SetValue("typed"); }, password},
        {"no nick", [&] { nick.SetValue(""); }, nick},
        {"a new account", [&] { Field(1, "Nick").SetValue("Eve"); }, new_password},
        {"two passwords", [&] { new_password.SetValue("secret"); }, new_password},
        {"a nick that was refused", [&] { Field(1, "Retype password").SetValue("secret"); }, new_nick},
    };
    for (const auto& [state, prepare, focused] : cases)
    {
        prepare();
        // The focus is chosen when the window is shown, so each state needs a fresh Show(). The
        // pause lets the hiding take effect first.
        window->Hide();
        LetEventsRun(50);
        window->Show();
        EXPECT_TRUE(WaitForKeyboard(focused)) << state;
    }
}

TEST_F(ConnectWindowTest, ARefusedRegistrationSaysWhy)
{
    struct
    {
        const char *server, *nick, *password, *again, *title;
    } cases[] = {
        {"Closed", "not valid", "secret", "secret", "Invalid nickname"},
        {"Closed", "Eve", "secret", "other", "Registration failed."},
        {"Closed", "Eve", "", "", "Registration failed."},
        {"Closed", "Eve", "secret", "secret", "Registration failed."},
        {"127.0.0.1:0", "Eve", "secret", "secret", "Invalid port"},
        {"127.0.0.1:1", "Eve", "secret", "secret", "Registration failed."},
    };
    for (const auto& [server, nick, password, again, title] : cases)
    {
        Field(0, "Server").SetValue(server);
        // The fields of page 1 come after the server, which leaves the registration page selected
        // for PressOk().
        Field(1, "Nick").SetValue(nick);
        Field(1, "Password").SetValue(password);
        Field(1, "Retype password").SetValue(again);
        PressOk();
        EXPECT_EQ(boxes.titles.back(), title) << server << nick << password;
        // Unlike a login with an invalid port, a failed registration leaves the window open,
        // whatever the reason.
        EXPECT_TRUE(window->IsShown());
    }
}
