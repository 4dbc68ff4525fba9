/*
 * Tests how settings and accounts travel between the forms, the record `CurrentPreferences` and
 * the registry. Tests store values before the start, work the forms by the paths of their controls
 * and then compare the record, the registry or the lines that the server got. `PreferencesTest`
 * covers the options, the window layout and the colours. `LogonTest` covers which name and
 * password are sent, asked for again, forgotten or stored as servers accept, refuse, redirect or
 * drop the player. A typed password is hashed and a remembered one is a hash already, so many
 * checks compare with `GetMD5Hash` of the typed word.
 */
#include "moxwell/preferences/preferences_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/colors/color_picker_form.h"
#include "moxwell/colors/colors_preference.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/logon/agreement_form.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/logon/new_account_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/system.h"
#include "platform/registry/reg_key.h"

#include "moxwell/boxes_of.h"
#include "moxwell/moxwell_test.h"

#include <gtk/gtk.h>

namespace
{
const char* const illegal_characters = "Your username and/or password consists of illegal characters!";

RegKey Key(const wxString& path)
{
    return RegKey("HKEY_CURRENT_USER\\Software\\Moxwell\\" + path);
}

long StoredNumber(const wxString& path, const wxString& name)
{
    // Starts from a number that no test here expects, so that a missing value isn't mistaken for a
    // stored 0.
    long number = 12345;
    Key(path).QueryValue(name, &number);
    return number;
}

wxString StoredText(const wxString& path, const wxString& name)
{
    wxString text;
    Key(path).QueryValue(name, text);
    return text;
}

void Type(const wxString& path, const wxString& text)
{
    SetText(&Find<wxTextCtrl>(path), text);
}

// Gives the text of the boxes that came up, so an empty result means that the form had no
// complaint. After a complaint the form stays open, and a test can correct a field and apply
// again.
wxString Apply()
{
    return BoxesOf([] { Press("PreferencesForm.ApplyAndCloseButton"); });
}

class PreferencesTest : public MoxwellTest
{
};

class LogonTest : public MoxwellTest
{
protected:
    LogonTest()
    {
        // Overwrites what the base constructor has stored. That works because the program starts
        // later, in the test body.
        Configure("UseLogonForm", 1);
        Configure("ConnectOnStartup", 0);
    }

    void StartWithLogonWindow()
    {
        Start();
        // A failed ASSERT leaves only this helper, and the test body goes on.
        ASSERT_TRUE(WaitUntil([] { return LogonForm->IsShown(); }));
    }

    static wxString Login()
    {
        return BoxesOf([] { Press("LogonForm.btLogin"); });
    }

    void RegisterCarl() { RegisterCarl(*server); }

    static void RegisterCarl(LobbyPeer& at)
    {
        // The hook fills in the form and answers OK in its place. The register button isn't
        // pressed, so its checks of the fields don't run here; the test of the agreement goes
        // through them.
        const Answers player(
            [](wxDialog&)
            {
                Type("NewAccountForm.UsernameEdit", "carl");
                Type("NewAccountForm.PasswordEdit", "new");
                return wxID_OK;
            });
        Press("LogonForm.btRegister");
        EXPECT_TRUE(at.WaitForLine("REGISTER carl"));
    }

    void Refuse(const char* reason)
    {
        // The wait is part of the action, so the box has to come while `BoxesOf` still listens. A
        // refusal must also end the connection.
        EXPECT_EQ(BoxesOf(
                      [&]
                      {
                          server->Send(std::string("DENIED ") + reason);
                          EXPECT_TRUE(WaitUntil(IsDisconnected));
                      }),
                  wxString("Error logging to server: ") + reason);
    }

    static bool IsDisconnected() { return MainForm->ConnectionState == TConnectionState::Disconnected; }

    /// What a program would find that starts now.
    static wxString StoredLogin()
    {
        TPreferencesForm::WriteRecordToRegistry();
        return StoredText("Preferences", "Username") + "/" + StoredText("Preferences", "Password") + "@" +
               StoredText("Preferences", "ServerIP");
    }
};
} // namespace

TEST_F(PreferencesTest, OnlyApplyChangesTheRecordAndOnlyTypedPasswordsAreHashed)
{
    LogIn();
    const TPreferences before = CurrentPreferences;
    PreferencesForm->Show();
    // Nothing was typed, so the record must stay equal. If the form hashed the password that it
    // shows, the stored hash would be hashed a second time here.
    EXPECT_EQ(Apply(), "");
    EXPECT_EQ(CurrentPreferences, before);

    PreferencesForm->Show();
    Press("PreferencesForm.CheckBox1");
    Type("PreferencesForm.PasswordEdit", "two words");
    // The space makes the password illegal. The form stays open with the typed text, and the empty
    // name gets its own message next.
    EXPECT_EQ(Apply(), illegal_characters);
    Type("PreferencesForm.UsernameEdit", "");
    EXPECT_EQ(Apply(), "\"Username\" field should not be left empty!");
    Press("PreferencesForm.CancelAndCloseButton");
    EXPECT_EQ(CurrentPreferences, before);
    // Cancelling also puts the control back, so the form doesn't come up later with a change that
    // was dropped.
    EXPECT_TRUE(Find<wxCheckBox>("PreferencesForm.CheckBox1").GetValue());

    // Set after `before` was copied. The expected record is built from `before`, so this password
    // must not survive the change of the account.
    CurrentPreferences.LadderPassword = "climber";
    PreferencesForm->Show();
    Press("PreferencesForm.DisplayQuickJoinPanelCheckBox");
    Press("PreferencesForm.RadioButton6");
    SetPosition(&Find<wxSlider>("PreferencesForm.ChatLogsLimitTracker"), 1200);
    // The label follows the slider at once, before anything is applied.
    EXPECT_EQ(Find<wxCheckBox>("PreferencesForm.ChatLogsLimitCheckBox").GetLabel(), "Limit chat logs to 1200 lines");
    Type("PreferencesForm.UsernameEdit", "robert");
    Type("PreferencesForm.PasswordEdit", "fresh");
    EXPECT_EQ(Apply(), "");

    // Comparing the whole record catches a control that changes a field which isn't its own.
    TPreferences expected = before;
    expected.DisplayQuickJoinPanel = false;
    expected.TabStyle = TabStyleFlatButtons;
    expected.ChatLogsLimit = 1200;
    expected.Username = "robert";
    expected.Password = GetMD5Hash("fresh");
    EXPECT_EQ(CurrentPreferences, expected);
    EXPECT_EQ(StoredText("Preferences", "Username"), "robert") << "a program that is killed now has lost it";
    // The logon window takes over the hash, not the word that was typed into the options.
    EXPECT_EQ(LogonForm->txtPassword->GetValue(), expected.Password);
    EXPECT_FALSE(MainForm->QuickJoinPanel->IsShown());
    // A new name and password end the session that was open under the old ones.
    EXPECT_FALSE(MainForm->AreWeLoggedIn());
}

TEST_F(PreferencesTest, EachCheckBoxChangesAStoredValueOfItsOwn)
{
    Start();
    // Gives the stored values a starting point, so that a value written for the first time isn't
    // counted as the work of the first box.
    TPreferencesForm::WriteRecordToRegistry();
    // All that has been stored so far. A box that shares its value with another one brings nothing new.
    std::set<std::pair<wxString, long>> seen;
    // Adds the pairs of name and number as they are now and returns how many different ones have
    // been seen. If "A" went from 0 to 1 and a second box turned it back, the pair ("A", 0) would
    // be known already and the count would stand still.
    const auto look = [&seen]
    {
        for (const wxString& name : Key("Preferences").GetValueNames())
            seen.emplace(name, StoredNumber("Preferences", name));
        return seen.size();
    };
    for (const Component* box : FindComponentByPath("PreferencesForm")->owned)
    {
        // The form also owns components that are no check boxes.
        if (!dynamic_cast<wxCheckBox*>(box->object))
            continue;
        const size_t before = look();
        PreferencesForm->Show();
        // The boxes stay turned. Each round adds its own change to the earlier ones, and exactly
        // one new pair is allowed.
        Press(ComponentPath(box));
        EXPECT_EQ(Apply(), "");
        EXPECT_EQ(look(), before + 1) << box->Name;
    }
}

TEST_F(PreferencesTest, WindowsAreAsTheyWereLeft)
{
    const std::tuple<const char*, const char*, long> values[] = {
        {"Forms\\MainForm", "Left", 40},
        {"Forms\\MainForm", "Top", 50},
        {"Forms\\MainForm", "Width", 1000},
        {"Forms\\MainForm", "Height", 640},
        {"Forms\\MainForm", "Splitter1", 233},
        {"Forms\\MainForm", "Column2", 177},
        {"Forms\\MainForm", "ColumnPosition1", 3},
        {"Forms\\MainForm", "ColumnPosition2", 1},
        {"Forms\\MainForm", "ColumnPosition3", 2},
        {"Forms\\BattleForm", "Left", 33},
        {"Forms\\BattleForm", "WindowState", 2},
        {"Forms\\HostBattleForm", "NATTechnique", 1},
        {"Forms\\NotificationsForm", "CheckBox1", 0},
        {"Forms\\ReplaysForm", "FiltersEnabled", -1},
        {"TeamColors", "Color19", 0x123456},
        {"Preferences\\ChatColors", "MOTD", 0x654321},
    };
    // Stored before the start, as if an earlier run had left them. The same table is checked again
    // after the end.
    for (const auto& [path, name, number] : values)
        Key(path).SetValue(name, number);
    Key("Forms\\HostBattleForm").SetValue("Password", "letmein");
    Configure("ServerIP", "stored.invalid");

    // The argument replaces the stored server for this run. The login below shows that it was
    // used, and the last check shows that "stored.invalid" wasn't overwritten by it.
    Start({"-server", wxString::Format("127.0.0.1:%d", server->Port())});
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    // The window manager places the window in its own time, hence the wait.
    EXPECT_TRUE(WaitUntil([] { return MainForm->GetRect() == wxRect(40, 50, 1000, 640); }));
    EXPECT_EQ(GetDockedExtent(MainForm->UsersPanel), 233);
    // Column 1 was stored for place 3, column 2 for place 1 and column 3 for place 2. Read by
    // place, that is 0, 2, 3, 1, and the rest keep their order.
    EXPECT_EQ(MainForm->VDTBattles->GetColumnOrder(), (std::vector{0, 2, 3, 1, 4, 5, 6, 7}));
    EXPECT_EQ(Find<wxTextCtrl>("HostBattleForm.PasswordEdit").GetValue(), "letmein");

    // A place is noted once the window has rested there. The size that it has maximised is not the one to come back to.
    LetEventsRun(500);
    MainForm->Maximize();
    // The state may be reported before the new size has arrived, so both are waited for.
    ASSERT_TRUE(WaitUntil([] { return MainForm->IsMaximized() && MainForm->GetSize().x > 1000; }));
    // Removes all that was stored, so the values found after the end were written by this run and
    // aren't left from the set-up.
    Key("").DeleteSelf();
    Quit();
    for (const auto& [path, name, number] : values)
        EXPECT_EQ(StoredNumber(path, name), number) << path << " " << name;
    // The window was maximised at the end, while the table still expects its normal place and
    // size.
    EXPECT_EQ(StoredNumber("Forms\\MainForm", "WindowState"), 2);
    // The plain "letmein" has 7 characters and was read correctly above. What is stored now is
    // longer than 20, so it isn't the plain text any more.
    EXPECT_GT(StoredText("Forms\\HostBattleForm", "Password").length(), 20u);
    EXPECT_EQ(StoredText("Preferences", "ServerIP"), "stored.invalid");
}

TEST_F(PreferencesTest, BattleDefaultsAreKeptUntilTheReset)
{
    Start();
    // Neither 3 nor 99 is taken over blindly: the tracker shows 10 for the stored 3, and loading
    // has to get past the other one too.
    Key("Forms\\BattleForm\\Default").SetValue("MaxUnits", 3);
    Key("Forms\\BattleForm\\Default").SetValue("StartPos", 99);
    TPreferencesForm::LoadDefaultBattlePreferencesFromRegistry();
    EXPECT_EQ(BattleForm->UnitsTracker->GetValue(), 10);
    BattleForm->MetalTracker->SetValue(4321);
    TPreferencesForm::SaveDefaultBattlePreferencesToRegistry();
    EXPECT_EQ(StoredNumber("Forms\\BattleForm\\Default", "StartMetal"), 4321);
    // Another window has stored its own since.
    Key("Forms\\BattleForm\\Default").SetValue("StartMetal", 1000);
    // The value in the form is the same as at the last save. It must be written all the same, or
    // the 1000 would stay.
    TPreferencesForm::SaveDefaultBattlePreferencesToRegistry();
    EXPECT_EQ(StoredNumber("Forms\\BattleForm\\Default", "StartMetal"), 4321);

    BoxesOf([] { Press("PreferencesForm.ResetRegistryButton"); }, wxID_NO);
    EXPECT_TRUE(Key("").Exists());
    // After "Yes" nothing may be left, even once the program has quit: the writing at the end must
    // not bring the key back.
    BoxesOf([] { Press("PreferencesForm.ResetRegistryButton"); }, wxID_YES);
    Quit();
    EXPECT_FALSE(Key("").Exists());
}

TEST_F(PreferencesTest, ColorsArePickedByHueSaturationAndValue)
{
    Start();
    // Joins the fields in the order of the table: hue, saturation, value, red, green, blue and the
    // hex code.
    const auto fields = []
    {
        wxString text;
        for (const char* name : {"H", "S", "L", "R", "G", "B", "ColorHex"})
            text << Find<wxTextCtrl>(wxString("ColorPickerForm.txt") + name).GetValue() << " ";
        return text.Trim();
    };
    // Each row starts from what the row before has left. The typed field keeps its text, and the
    // colour uses the nearest sense of it: "x" changes nothing, 999 counts as 255 and -5 as 0.
    // Hues go round: 480 - 360 = 120 is green here, and -120 + 360 = 240 is red.
    const std::tuple<const char*, const char*, const char*> typed[] = {
        {"R", "255", "240 100 100 255 0 0 FF0000"},   {"G", "x", "240 100 100 255 x 0 FF0000"},
        {"G", "999", "180 100 100 255 999 0 FFFF00"}, {"H", "480", "480 100 100 0 255 0 00FF00"},
        {"H", "-120", "-120 100 100 255 0 0 FF0000"}, {"L", "-5", "-120 100 -5 0 0 0 000000"},
    };
    ColorPickerForm->SetPickerColor(0);
    for (const auto& [field, text, expected] : typed)
    {
        Type(wxString("ColorPickerForm.txt") + field, text);
        EXPECT_EQ(fields(), expected);
    }
    // Typing in the picker alone must not touch the team colours.
    EXPECT_EQ(TeamColorTable, DefaultTeamColors);

    // "Error" is as red as the last team colour, which therefore follows.
    const Answers player(
        [](wxDialog&)
        {
            Type("ColorPickerForm.txtH", "0");
            return wxID_OK;
        });
    const int blue = PackColor(0, 0, 255);
    // Cancel comes first. The check at the top of the second round then shows that the picked
    // colour was dropped, before the same steps end with OK.
    for (const char* button : {"ColorsPreference.btCancel", "ColorsPreference.btOk"})
    {
        EXPECT_EQ(Colors, TColors());
        ColorsPreference->Show();
        Press("ColorsPreference.ErrorButton");
        Press(button);
    }
    EXPECT_EQ(Colors.Error, blue);
    EXPECT_EQ(TeamColorTable.back(), blue);

    ChatFont = {"Serif", 15};
    TColorsPreference::AssignChatFont();
    EXPECT_EQ(BattleForm->InputEdit->GetFont().GetPointSize(), 15);
    Press("ColorsPreference.btReset");
    Press("ColorsPreference.btOk");
    EXPECT_EQ(Colors, TColors());
    // The reset covers the chat font too: the battle form's input line goes from 15 points back to
    // 10.
    EXPECT_EQ(BattleForm->InputEdit->GetFont().GetPointSize(), 10);
}

TEST_F(LogonTest, ATypedPasswordIsHashedExactlyOnce)
{
    StartWithLogonWindow();
    Type("LogonForm.txtPassword", "");
    EXPECT_EQ(Login(), "\"Username\" and \"Password\" fields should not be left empty!");
    Type("LogonForm.txtPassword", "no good");
    EXPECT_EQ(Login(), illegal_characters);

    // It is still the typed one when the window comes back.
    Type("LogonForm.txtPassword", "fresh");
    // Closing and showing the window must not turn the typed word into a remembered hash, or the
    // plain text would be sent.
    LogonForm->Close();
    LogonForm->Show();
    EXPECT_EQ(Login(), "");
    EXPECT_FALSE(LogonForm->IsShown());
    ASSERT_TRUE(server->WaitForLine("LOGIN bob " + GetMD5Hash("fresh").utf8_string()));
    Receive({"ACCEPTED bob", "ADDUSER bob DE 3000", "LOGININFOEND"});

    LogonForm->Show();
    // Already logged in with this very account, so nothing has to be sent.
    EXPECT_EQ(SentBy(Login), std::vector<std::string>());
    EXPECT_EQ(BoxesOf([] { Press("LogonForm.btRegister"); }),
              "You are not allowed to register new account while being logged-in!");

    // Only the name is new. The password field was left alone and holds the hash by now, so it has
    // to be sent as it is, without a second hashing.
    Type("LogonForm.txtLogin", "robert");
    Login();
    EXPECT_TRUE(server->WaitForLine("LOGIN robert " + GetMD5Hash("fresh").utf8_string()));
}

TEST_F(LogonTest, ARememberedPasswordIsForItsOwnServer)
{
    StartWithLogonWindow();
    const wxString password = CurrentPreferences.Password;
    Type("LogonForm.beServer", "elsewhere.invalid");
    // Another address may be somebody else's server, so the remembered password is taken out of
    // the field.
    EXPECT_EQ(LogonForm->txtPassword->GetValue(), "");

    PreferencesForm->Show();
    Type("PreferencesForm.ServerPortEdit", "1");
    // The options follow the same rule, and a changed port is enough for it.
    EXPECT_EQ(PreferencesForm->PasswordEdit->GetValue(), "");
    Press("PreferencesForm.CancelAndCloseButton");
    EXPECT_EQ(LogonForm->beServer->GetValue(), "elsewhere.invalid") << "closing the options undoes nothing here";

    // Servers in this list share their accounts, so the remembered password may go to each of
    // them.
    PreferencesForm->ServerList = {{"Official", "127.0.0.1", CurrentPreferences.ServerPort},
                                   {"Backup", "backup.invalid", CurrentPreferences.ServerPort}};
    // The spaces around the second address must not make it a different server. Both addresses
    // bring the password back after the field was emptied.
    for (const char* server_with_account : {"backup.invalid", " 127.0.0.1 "})
    {
        Type("LogonForm.beServer", server_with_account);
        EXPECT_EQ(LogonForm->txtPassword->GetValue(), password);
    }
    Type("LogonForm.txtPassword", "fresh");
    Type("LogonForm.beServer", "localhost");
    // A password typed by the player isn't bound to a server and stays in the field when the
    // address changes.
    EXPECT_EQ(LogonForm->txtPassword->GetValue(), "fresh");
}

TEST_F(LogonTest, OnlyAnAcceptedAccountTakesThePlaceOfTheRememberedOne)
{
    StartWithLogonWindow();
    const TPreferences before = CurrentPreferences;
    // Three attempts follow: one is denied, one is cut off before an answer, and one is accepted
    // but cut off during the login. Only the last may change the account.
    RegisterCarl();
    EXPECT_EQ(BoxesOf(
                  [this]
                  {
                      server->Send("REGISTRATIONDENIED That name is taken");
                      EXPECT_TRUE(WaitUntil(IsDisconnected));
                  }),
              "Registration failed: That name is taken");
    EXPECT_EQ(CurrentPreferences, before);
    EXPECT_EQ(LogonForm->txtLogin->GetValue(), "bob");

    RegisterCarl();
    // The options are opened while the registration is pending. Applying them afterwards must not
    // carry the unconfirmed "carl" into the record.
    PreferencesForm->Show();
    server->Cut();
    ASSERT_TRUE(WaitUntil(IsDisconnected));
    EXPECT_EQ(Apply(), "");
    EXPECT_EQ(CurrentPreferences, before);

    RegisterCarl();
    // The other way round: the form was opened before the acceptance, and applying it must not
    // bring "bob" back.
    PreferencesForm->Show();
    server->Send("REGISTRATIONACCEPTED");
    ASSERT_TRUE(server->WaitForLine("LOGIN carl"));
    server->Cut();
    // The login itself was lost. The account exists nevertheless, so it stays in the record.
    ASSERT_TRUE(WaitUntil(IsDisconnected));
    EXPECT_EQ(Apply(), "");
    EXPECT_EQ(CurrentPreferences.Username + CurrentPreferences.Password, "carl" + GetMD5Hash("new"));
}

TEST_F(LogonTest, ARegistrationOutlivesARedirectionAndLeavesTheEarlierAccountAtHome)
{
    StartWithLogonWindow();
    // A second server besides the fixture's one, at a port of its own.
    LobbyPeer other;
    Type("LogonForm.beServer", "localhost");
    Type("LogonForm.txtPort", std::to_string(other.Port()));
    RegisterCarl(other);
    // No port is given, so the new address is tried at the same port, where `other` is listening
    // too. The registration has to be sent again there, with the same password.
    other.Send("REDIRECT 127.0.0.1");
    other.Close();
    ASSERT_TRUE(other.WaitForLine("REGISTER carl " + GetMD5Hash("new").utf8_string()));
    // Still unconfirmed, so the record keeps the earlier account.
    EXPECT_EQ(CurrentPreferences.Username, "bob");
    other.Send("REGISTRATIONACCEPTED");
    ASSERT_TRUE(other.WaitForLine("LOGIN carl"));
    // The earlier account must not be sent to this server at any point of the redirection.
    EXPECT_FALSE(other.HasGot("LOGIN bob"));
    // The server that the player typed is remembered, not the address it has redirected to.
    EXPECT_EQ(CurrentPreferences.Username + "@" + CurrentPreferences.ServerIP, "carl@localhost");
}

TEST_F(LogonTest, AsksForAForgottenPasswordAndRemembersWhatTheServerHasAccepted)
{
    Configure("ConnectOnStartup", 1);
    Configure("UseLogonForm", 0);
    Configure("Password", "");
    // The logon window comes although it is switched off, because the password is missing. No
    // connection may be open at that moment.
    StartWithLogonWindow();
    EXPECT_TRUE(IsDisconnected());
    Type("LogonForm.txtPassword", "secret");
    EXPECT_EQ(Login(), "");
    ASSERT_TRUE(server->WaitForLine("LOGIN bob " + GetMD5Hash("secret").utf8_string()));

    Receive({"ACCEPTED bob", "ADDUSER bob DE 3000", "LOGININFOEND"});
    // The first command names a wrong old password, so "other" must not be remembered. The second
    // one starts from "secret", which is right, and its "fresh" is what the next login has to
    // send.
    MainForm->ProcessCommand("password wrong other", false);
    MainForm->ProcessCommand("password secret fresh", false);
    // The new name is picked out of the message between the angle brackets.
    Receive({"SERVERMSG Your account has been renamed to <rob>. Log in again with that name."});
    server->Cut();
    ASSERT_TRUE(WaitUntil(IsDisconnected));
    MainForm->TryToConnect();
    EXPECT_TRUE(server->WaitForLine("LOGIN rob " + GetMD5Hash("fresh").utf8_string()));
    EXPECT_EQ(StoredText("Preferences", "Username"), "rob");
}

TEST_F(LogonTest, ARefusedPasswordIsAskedForAgainAndNotStored)
{
    Configure("UseLogonForm", 0);
    Start();
    // Presses the connect button and tells whether the program went ahead without showing the
    // logon window.
    const auto connects_unasked = []
    {
        Press("MainForm.ConnectButton");
        return !LogonForm->IsShown();
    };
    const wxString remembered = "bob/" + CurrentPreferences.Password + "@127.0.0.1";
    EXPECT_TRUE(connects_unasked());
    ASSERT_TRUE(server->WaitForLine("LOGIN bob"));
    // The password may be right after this reason, so the stored account stays. The next attempt
    // asks nevertheless.
    Refuse("bob is logged in already");
    EXPECT_EQ(StoredLogin(), remembered);

    EXPECT_FALSE(connects_unasked());
    LogonForm->Close();
    // Closing the window is no answer, so the question stays open for the next attempt.
    EXPECT_FALSE(connects_unasked()) << "he has only closed the window";
    Type("LogonForm.txtPassword", "mistyped");
    EXPECT_EQ(Login(), "");
    ASSERT_TRUE(server->WaitForLine("LOGIN bob " + GetMD5Hash("mistyped").utf8_string()));
    Refuse("Wrong password");
    // The mistyped password was for the same name. The stored one is still the last that is known
    // to be good, and it remains.
    EXPECT_EQ(StoredLogin(), remembered);

    EXPECT_FALSE(connects_unasked());
    Type("LogonForm.txtLogin", "carl");
    EXPECT_EQ(Login(), "");
    ASSERT_TRUE(server->WaitForLine("LOGIN carl"));
    Refuse("Wrong password");
    // For a new name there is no good password to fall back on. The name is kept and the password
    // stored empty, so neither the refused one nor that of "bob" stands beside "carl".
    EXPECT_EQ(StoredLogin(), "carl/@127.0.0.1");

    EXPECT_FALSE(connects_unasked());
    Type("LogonForm.txtPassword", "right");
    EXPECT_EQ(Login(), "");
    ASSERT_TRUE(server->WaitForLine("LOGIN carl " + GetMD5Hash("right").utf8_string()));
    Receive({"ACCEPTED carl", "LOGININFOEND"});
    // Acceptance is what lets the typed password be stored.
    EXPECT_EQ(StoredLogin(), "carl/" + GetMD5Hash("right") + "@127.0.0.1");
    server->Cut();
    ASSERT_TRUE(WaitUntil(IsDisconnected));
    // Losing the connection after an accepted login is no refusal, so the next attempt goes ahead
    // without a question.
    EXPECT_TRUE(connects_unasked());
}

TEST_F(LogonTest, AServerForOneRunLeavesTheStoredAccountWhateverBecomesOfItThere)
{
    Configure("UseLogonForm", 0);
    Configure("ServerIP", "home.invalid");
    // The server from the argument is for this run only. The account stored for "home.invalid"
    // must stay as it is, whatever happens here.
    Start({"-server", wxString::Format("127.0.0.1:%d", server->Port())});
    const wxString stored = "bob/" + CurrentPreferences.Password + "@home.invalid";
    const auto log_in = [&](const wxString& password)
    {
        LogonForm->Present();
        Type("LogonForm.txtPassword", password);
        EXPECT_EQ(Login(), "");
        EXPECT_TRUE(server->WaitForLine("LOGIN bob " + GetMD5Hash(password).utf8_string()));
    };
    log_in("mistyped");
    Refuse("Wrong password");
    EXPECT_EQ(StoredLogin(), stored);
    log_in("other");
    Receive({"ACCEPTED bob", "ADDUSER bob DE 3000", "LOGININFOEND"});
    EXPECT_EQ(StoredLogin(), stored);
    MainForm->ProcessCommand("password other fresh", false);
    Receive({"SERVERMSG Your account has been renamed to <rob>. Log in again with that name."});
    // The run itself uses the new name and password, while the stored account below is unchanged.
    EXPECT_EQ(CurrentPreferences.Username + CurrentPreferences.Password, "rob" + GetMD5Hash("fresh"));
    EXPECT_EQ(StoredLogin(), stored);

    PreferencesForm->Show();
    Type("PreferencesForm.UsernameEdit", "carl");
    // Applying the options is a choice of the player. It stores the account together with the
    // server of this run, which until now was kept out of the registry.
    EXPECT_EQ(Apply(), "");
    EXPECT_EQ(StoredLogin(), "carl/" + GetMD5Hash("fresh") + "@127.0.0.1") << "he has chosen this one";
}

TEST_F(LogonTest, ABackupServerOutsideOfTheListsAccountsHasToBeLoggedInTo)
{
    Configure("UseLogonForm", 0);
    Configure("ReconnectToBackup", 1);
    Start();
    // The list holds the test's server as a backup. The player's own server gets port 1 below,
    // which isn't in the list, so the two don't share accounts.
    PreferencesForm->ServerList = {{"Official", "127.0.0.1", std::to_string(server->Port())}};
    CurrentPreferences.ServerPort = "1";
    const TPreferences own = CurrentPreferences;
    Press("MainForm.ConnectButton");
    ASSERT_TRUE(WaitUntil([] { return LogonForm->IsShown(); }));
    // The backup was found, but it must not hear the name or the password before the player
    // agrees.
    EXPECT_TRUE(server->Lines().empty());
    EXPECT_TRUE(IsDisconnected());
    // The window offers the backup's port with an empty password, while the record still names the
    // player's own server.
    EXPECT_EQ(LogonForm->txtPort->GetValue(), std::to_string(server->Port()));
    EXPECT_EQ(LogonForm->txtPassword->GetValue(), "");
    LogonForm->Close();
    // Closing the window turns the offer down and puts the own port back.
    EXPECT_EQ(LogonForm->txtPort->GetValue(), "1");
    EXPECT_EQ(CurrentPreferences, own);

    // He tries once more.
    for (int tries = 0; tries < 2; ++tries)
    {
        LogonForm->Present();
        LetEventsRun(500);
        // The window has to get a real width each time it is shown, the second time as well as the
        // first.
        EXPECT_GT(gtk_widget_get_allocated_width(LogonForm->GetHandle()), 300);
        LogonForm->Close();
        LetEventsRun(500);
    }

    // A password that is missing is asked for before anybody hears the name.
    PreferencesForm->Show();
    // Moving to the backup's port makes it the own server, and the remembered password doesn't go
    // along. That leaves it missing, so connecting asks first.
    Type("PreferencesForm.ServerPortEdit", std::to_string(server->Port()));
    EXPECT_EQ(Apply(), "");
    Press("MainForm.ConnectButton");
    EXPECT_TRUE(LogonForm->IsShown());
    EXPECT_TRUE(IsDisconnected());
    Type("LogonForm.txtPassword", "secret");
    EXPECT_EQ(Login(), "");
    EXPECT_TRUE(server->WaitForLine("LOGIN bob " + GetMD5Hash("secret").utf8_string()));
}

TEST_F(LogonTest, RegistersAndAcceptsTheAgreement)
{
    StartWithLogonWindow();
    // Plays the player in the registration form: three refused tries with their messages, then one
    // that is accepted without a box.
    const auto fill_in = [](wxDialog&)
    {
        const std::tuple<const char*, const char*, const char*, const char*> tries[] = {
            {"carl", "", "", "Username/password should not be blank!"},
            {"carl jr", "a", "a", illegal_characters},
            {"carl", "a", "b", "Passwords differ! Please retype your password."},
            {"carl", "[new_1]", "[new_1]", ""},
        };
        for (const auto& [name, password, again, warning] : tries)
        {
            Type("NewAccountForm.UsernameEdit", name);
            Type("NewAccountForm.PasswordEdit", password);
            Type("NewAccountForm.ConfirmPasswordEdit", again);
            EXPECT_EQ(BoxesOf([] { Press("NewAccountForm.RegisterButton"); }), warning);
        }
        // The accepted try has set this code when its button was pressed. Handing it on gives the
        // caller the same result as a form that was really shown.
        return NewAccountForm->GetReturnCode();
    };
    {
        // The block ends the life of the hook, so dialogs that come later aren't answered by it.
        const Answers player(fill_in);
        Press("LogonForm.btRegister");
    }
    const std::string account = "carl " + GetMD5Hash("[new_1]").utf8_string();
    ASSERT_TRUE(server->WaitForLine("REGISTER " + account));

    AgreementForm->SetAgreement("{\\rtf1 Be \\b nice.}");
    AgreementForm->Show();
    // The formatting codes are read as formatting and don't show up in the text.
    EXPECT_EQ(AgreementForm->RichEdit1->GetValue(), "Be nice.");
    Press("AgreementForm.RadioButton1");
    const std::vector<std::string> sent = SentBy([] { Press("AgreementForm.Button1"); });
    // One press confirms the agreement and then logs in with the account just registered. The
    // order matters, so both lines are checked by position.
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[0], "CONFIRMAGREEMENT");
    EXPECT_TRUE(sent[1].starts_with("LOGIN " + account));
    Receive({"ACCEPTED carl"});
    EXPECT_EQ(StoredLogin(), "carl/" + GetMD5Hash("[new_1]") + "@127.0.0.1");

    ASSERT_TRUE(AgreementForm->Show());
    // The second choice is marked again when the form comes back, so an earlier consent isn't
    // carried over. Pressing the button as it stands ends the connection.
    EXPECT_TRUE(AgreementForm->RadioButton2->GetValue());
    Press("AgreementForm.Button1");
    EXPECT_EQ(MainForm->ConnectionState, TConnectionState::Disconnected);
}
