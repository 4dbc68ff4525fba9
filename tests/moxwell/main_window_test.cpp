/*
 * Drives the main window through its controls and checks three things: the lines that reach the
 * server, what the window shows and what is left on disk. Most tests log in first; Receive then
 * plays the server's part, while SentBy gathers the lines that one action caused. Answers objects
 * stand in for the player at the dialogs for as long as they live, and their `meanwhile` makes
 * something happen while a question is open. Much of the file is about that: the tab, user or
 * battle that an action began with may be gone when it goes on.
 */
#include "common/steady_app.h"
#include "moxwell/app/saving.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battlelist/battle_cells.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/registry.h"
#include "moxwell/moxwell_test.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/users/away_message_form.h"
#include "moxwell/users/manage_groups_form.h"
#include "moxwell/users/user_list_view.h"
#include "moxwell/users/user_order.h"
#include "moxwell/windows/desktop_alert.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/perform_form.h"
#include "support/answers.h"
#include "support/controls.h"

#include <wx/filename.h>
#include <wx/uiaction.h>

namespace
{

using Lines = std::vector<std::string>;

class MainWindowTest : public MoxwellTest
{
protected:
    /// With ann and cid in "#dev".
    void LogInToChannel() { LogIn({"ADDUSER cid FR 1", "ADDUSER ann DE 1", "JOIN dev", "CLIENTS dev cid bob ann"}); }

    // The title may hold blanks because tabs part the last three fields. Opened(2, "cid",
    // "Secret", true, 3) puts "1 3" after the 4, for the password and the rank.
    static std::string Opened(int id, const std::string& host, const std::string& title, bool password = false,
                              int rank = 0)
    {
        return "BATTLEOPENED " + std::to_string(id) + " 0 0 " + host + " 10.0.0.1 8452 4 " + (password ? "1 " : "0 ") +
               std::to_string(rank) + " 1 Twin_Rivers.smf\t" + title + "\tIron Dawn 1.2";
    }

    static void PressKey(int code, bool control = false) { PressKey(code, *MainForm->ActiveTab().InputEdit, control); }

    // The event goes straight to the window, which therefore needs no keyboard focus.
    static void PressKey(int code, wxWindow& window, bool control = false)
    {
        wxKeyEvent key(wxEVT_KEY_DOWN);
        key.m_keyCode = code;
        key.SetControlDown(control);
        window.ProcessWindowEvent(key);
    }

    Lines SentByTyping(const wxString& text)
    {
        // Replaces what stood in the line before.
        MainForm->ActiveTab().InputEdit->SetValue(text);
        return SentBy([] { PressKey(WXK_RETURN); });
    }

    Lines SentByPressing(const wxString& name)
    {
        return SentBy([&] { Press("MainForm." + name); });
    }

    static wxString ShownUsers()
    {
        wxString names;
        for (const ClientPtr& client : MainForm->ShownClients())
            names += client->Name + " ";
        return names.Trim();
    }

    static wxString ShownBattles()
    {
        // The ids are written without a gap, so "21" means battle 2 above battle 1; the tests keep
        // to ids of one digit.
        wxString ids;
        for (const BattlePtr& battle : MainForm->ShownBattles())
            ids << battle->Id;
        return ids;
    }

    // Fills the menu for this user without showing it; its items can then be pressed by name. The
    // user must be online.
    static void OpenMenuOf(const wxString& name) { MainForm->ClientPopupMenuInitPopup(*MainForm->GetClient(name)); }
};

/// Every change of a filter selects this row, so the player clicks on one that is selected already.
void ClickOnDefaultPreset()
{
    const wxString file = ProgramFile("lobby/var/filters/default.ini");
    // Keeps the present filters, so that the click has something to bring back after the checkbox
    // has been changed.
    MainForm->SaveFiltersToFile(file);
    auto& filter = Find<wxCheckBox>("MainForm.PasswordedFilter");
    const bool usual = filter.GetValue();
    Press("MainForm.PasswordedFilter");
    MainForm->FiltersTabs->SetSelection(1);
    LetEventsRun(50);
    auto& presets = Find<wxListBox>("MainForm.PresetListbox");
    wxMouseEvent click(wxEVT_LEFT_DOWN);
    click.SetEventObject(&presets);
    click.SetPosition({5, 5});
    presets.ProcessWindowEvent(click);
    LetEventsRun(20);
    EXPECT_EQ(filter.GetValue(), usual);
    // The callers expect no file for this row until the filters are saved at the end.
    wxRemoveFile(file);
}
} // namespace

TEST_F(MainWindowTest, WhatIsTypedGoesWhereTheTabSays)
{
    LogInToChannel();
    // The command goes out ahead of the lines around it, and the empty line is sent as well.
    EXPECT_EQ(SentByTyping(L"grüß dich\n\n/uptime\nbye"),
              (Lines{"UPTIME", "SAY dev grüß dich", "SAY dev ", "SAY dev bye"}));
    // Of the two password lines one becomes a CHANGEPASSWORD, and neither is said to the channel
    // in spite of the blank in front and the tab inside. " /me" with nothing behind it is plain
    // text.
    EXPECT_EQ(SentByTyping(" /me\n /password old new\n /password\told new"),
              (Lines{"CHANGEPASSWORD FJYD5sA1FjYqjaI/Yk25RQ== Iq9kXRhZy1ym2gxITx836g==", "SAY dev  /me"}));
    // A dot begins a command as a slash does, as ".uptime" shows below, but not before another
    // dot, a digit or the end of the line.
    EXPECT_EQ(SentByTyping("...and then we won\n.5\n."),
              (Lines{"SAY dev ...and then we won", "SAY dev .5", "SAY dev ."}));
    {
        const Answers no(wxID_NO);
        // The No holds back the ten lines of chat; the command isn't part of the question.
        EXPECT_EQ(SentByTyping("1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n.uptime"), Lines{"UPTIME"});
    }
    {
        Answers yes(wxID_YES);
        // The tab is closed while the question is open. In spite of the Yes nothing may be said,
        // as the channel has been left.
        yes.meanwhile = [] { MainForm->TryToCloseTab(*MainForm->FindTab("#dev")); };
        EXPECT_EQ(SentByTyping("1\n2\n3\n4\n5\n6\n7\n8\n9\n10\n11"), Lines{"LEAVE dev"});
    }
    // The tab now in front belongs to no chat, so its lines are commands without a slash. The
    // empty line is skipped and the blank at the end cut off.
    EXPECT_EQ(SentByTyping("uptime\n\njoin  #x "), (Lines{"UPTIME", "JOIN  #x"}));

    MainForm->OpenPrivateChat("ann");
    wxTextCtrl& input = *MainForm->ActiveTab().InputEdit;
    EXPECT_EQ(SentByTyping("one"), Lines{"SAYPRIVATE ann one"});
    Receive({"REMOVEUSER ann"});
    EXPECT_EQ(SentByTyping("two"), Lines{});
    EXPECT_TRUE(MainForm->ActiveTab().RichEdit->GetLines().back().Contains("User <ann> not found!"));
    // A line that couldn't be delivered is remembered too. Both ends of the list hold fast: a
    // third Up stays at "one" and a second Down at "two".
    for (const auto& [key, text] : {std::pair{WXK_UP, "two"},
                                    {WXK_UP, "one"},
                                    {WXK_UP, "one"},
                                    {WXK_DOWN, "two"},
                                    {WXK_DOWN, "two"},
                                    {WXK_ESCAPE, ""}})
    {
        PressKey(key);
        EXPECT_EQ(input.GetValue(), text);
    }
    SentByTyping("three");
    // An unfinished line isn't lost by looking through the old ones; Down past the newest brings
    // it back.
    input.SetValue("half a l");
    for (const auto& [key, text] : {std::pair{WXK_DOWN, "half a l"}, {WXK_UP, "three"}, {WXK_DOWN, "half a l"}})
    {
        PressKey(key);
        EXPECT_EQ(input.GetValue(), text);
    }
    input.Clear();

    Receive({"ADDUSER Acid DE 1"});
    input.WriteText("hi CI");
    // "cid" begins with the letters and so comes before "Acid", which merely contains them; then
    // it starts again.
    for (const char* text : {"hi cid", "hi Acid", "hi cid"})
    {
        MainForm->TryToAutoCompleteClientName(input, AllClients.Items());
        EXPECT_EQ(input.GetValue(), text);
    }

    // The first press closes the private chat, which sends no LEAVE; the second finds the last
    // tab, which stays.
    for (int presses = 0; presses < 2; ++presses)
        EXPECT_EQ(SentBy([] { PressKey('W', true); }), Lines{});
    EXPECT_EQ(MainForm->TabCount(), 1);
}

TEST_F(MainWindowTest, TheFirstChannelOfALoginStaysInFront)
{
    Configure("JoinMainChannel", 1);
    Start();
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    // Both channels are joined without the player's doing, so the second one is marked and left in
    // the background.
    Receive({"ACCEPTED bob", "ADDUSER bob DE 1", "LOGININFOEND", "JOIN main", "JOIN newbies"});
    EXPECT_EQ(MainForm->ActiveTab().Caption, "#main");
    EXPECT_TRUE(MainForm->FindTab("#newbies")->Highlighted);
}

TEST_F(MainWindowTest, WhatIsWrittenBelongsToTheChatWhateverWasClickedBefore)
{
    LogInToChannel();
    Receive({Opened(1, "ann", "Open")});
    // The filters must be open, as three of the places below lie among them.
    MainForm->FiltersButtonClick();
    LetEventsRun(100);
    const auto on = [](const wxString& name) { return MiddleOf(Find<wxWindow>("MainForm." + name)); };
    const auto on_row = [](VirtualDrawTree& list)
    {
        const wxRect cell = list.GetCellRect(0, 0);
        return cell.GetPosition() + cell.GetSize() / 2;
    };
    const std::pair<const char*, wxPoint> places[] = {
        {"battle", on_row(*MainForm->VDTBattles)},
        {"player", on_row(*MainForm->ClientsListBox)},
        {"Play now", on("btPlayNow")},
        {"Spectate now", on("btSpecatateNow")},
        {"Enable filters", on("EnableFilters")},
        {"a filter", on("FullFilter")},
        {"list of filters", on("FilterList")},
        {"said before", MiddleOf(*MainForm->ActiveTab().RichEdit)},
    };
    wxTextCtrl& line = *MainForm->ActiveTab().InputEdit;
    for (const auto& [what, point] : places)
    {
        // The click may send something itself, such as the joining by "Play now"; that isn't what
        // is tested, so the result is dropped.
        SentBy([&] { ClickAt(point), LetEventsRun(50); });
        const auto write = [&]
        {
            // Real key strokes go to whatever has the keyboard, which is the point here; setting
            // the text would hide a wrong focus.
            wxUIActionSimulator().Text("anyone there");
            WaitUntil([&] { return line.GetValue() == "anyone there"; }, 2000);
        };
        EXPECT_EQ(SentBy(write), Lines{}) << what;
        EXPECT_EQ(line.GetValue(), "anyone there") << what;
        line.Clear();
    }
    // The click on the player opened no private chat.
    EXPECT_EQ(MainForm->TabCount(), 2);
}

TEST_F(MainWindowTest, WhatHasBegunIsNotLedToAnotherTab)
{
    LogInToChannel();
    TMyTabSheet& dev = MainForm->ActiveTab();
    // Nothing has been typed yet, so ann's page may come to the front.
    Receive({"SAIDPRIVATE ann psst", Opened(7, "ann", "come in")});
    EXPECT_EQ(MainForm->ActiveTab().Caption, "ann");

    MainForm->ChangeActivePageAndUpdate(MainForm->GetTabWindowPageIndex("#dev"));
    // Half a password: if the page turned now, the rest would be typed into someone else's chat.
    dev.InputEdit->SetValue("/password old");
    ASSERT_TRUE(WaitForKeyboard(*dev.InputEdit));
    std::vector<wxString> windows_in_the_way;
    const Answers watch(
        [&](wxDialog& dialog)
        {
            windows_in_the_way.push_back(dialog.GetTitle());
            // The dialog is noted and gets no answer.
            return wxID_NONE;
        });
    // A message, a channel joined twice and a battle joined: the pages and the battle window open,
    // but the tab in front and the keyboard stay with his line.
    Receive({"SAIDPRIVATE cid psst", "JOIN x", "JOIN x", "JOINBATTLE 7 0"});
    EXPECT_EQ(windows_in_the_way, std::vector<wxString>{});
    EXPECT_TRUE(MainForm->FindTab("cid") && MainForm->FindTab("#x") && BattleForm->IsShown());
    EXPECT_EQ(&MainForm->ActiveTab(), &dev);
    EXPECT_TRUE(WaitForKeyboard(*dev.InputEdit));

    // Between two of his lines a stranger's page would get the next one.
    wxUIActionSimulator().Char(WXK_ESCAPE);
    ASSERT_TRUE(WaitUntil([&] { return dev.InputEdit->IsEmpty(); }));
    Receive({"SAIDPRIVATE eve psst"});
    EXPECT_EQ(&MainForm->ActiveTab(), &dev);
    EXPECT_TRUE(MainForm->FindTab("eve")->Highlighted);

    // With the line empty a joined channel comes to the front, although eve's message just before
    // did not.
    Receive({"JOIN x"});
    EXPECT_EQ(MainForm->ActiveTab().Caption, "#x");
}

TEST_F(MainWindowTest, WhatThePlayerHasAskedForComesAboveHisHalfWrittenLine)
{
    LogInToChannel();
    Receive({Opened(7, "ann", "come in")});
    wxTextCtrl& input = *MainForm->ActiveTab().InputEdit;
    for (const bool goes_on : {true, false})
    {
        MainForm->Present();
        input.SetFocus();
        input.SetValue("I am");
        ASSERT_TRUE(WaitUntil([] { return MainForm->IsActive(); }));
        // The click asks for battle 7 while a line is half written.
        MainForm->NotificationClick(7);
        // Writing on after the click shows that he is busy here again, so the battle window must
        // not take over when the server agrees.
        if (goes_on)
            input.AppendText(" here");
        else
            wxTheApp->SetActive(false, nullptr); // the alert lay over another program
        Receive({"JOINBATTLE 7 0"});
        EXPECT_TRUE(WaitUntil([&] { return goes_on ? MainForm->IsActive() : BattleForm->IsActive(); }));
        // He leaves the battle, so that the second pass can join it again.
        if (goes_on)
            Press("BattleForm.DisconnectButton");
    }

    // The command comes from the battle room, and its answer brings the main window to the front.
    MainForm->ProcessCommand("join #x", true);
    Receive({"JOIN x"});
    EXPECT_EQ(MainForm->ActiveTab().Caption, "#x");
    EXPECT_TRUE(WaitUntil([&] { return MainForm->IsActive(); }));
}

TEST_F(MainWindowTest, TabsHaveNamesMarksAndLogs)
{
    // Without times the lines can be compared whole.
    Configure("TimeStamps", 0);
    LogInToChannel();
    Receive({"JOIN Dev", "JOIN ../[a].b", "SAID dev ann hello", "JOINED Dev ann"});
    // The channels dev and Dev differ in case alone and have a tab each; the number at the end of
    // the name tells them apart.
    EXPECT_EQ(&Find<wxTextCtrl>("MainForm.PageControl1.TabSheet_Channel_Dev_1.InputEdit"),
              MainForm->FindTab("#Dev")->InputEdit);
    // In a component's name a dot becomes "_", and the square brackets become "_OB_" and "_EB_".
    EXPECT_TRUE(FindComponentByPath("MainForm.PageControl1.TabSheet_Channel___/_OB_a_EB__b_0.RichEdit"));
    // The "../" in the channel's name doesn't lead the log out of its folder.
    EXPECT_EQ(wxFileName(MainForm->ActiveTab().LogFileName).GetPath(), ProgramFile("lobby/logs"));
    EXPECT_TRUE(MainForm->FindTab("#dev")->Highlighted);
    MainForm->ChangeActivePageAndUpdate(1);
    EXPECT_FALSE(MainForm->FindTab("#dev")->Highlighted);

    MainForm->RichEditPopupMenuPopup();
    // The item is a switch: the second press takes the command out again.
    Press("MainForm.AutoJoin1");
    EXPECT_NE(PerformForm->CommandsListBox->FindString("/j #dev"), wxNOT_FOUND);
    Press("MainForm.AutoJoin1");
    EXPECT_EQ(PerformForm->CommandsListBox->FindString("/j #dev"), wxNOT_FOUND);

    const wxString log = MainForm->ActiveTab().LogFileName;
    // The log may be written a little later than the line is shown.
    EXPECT_TRUE(WaitUntil([&] { return ReadFile2(log).find("\r\n<ann> hello\r\n") != std::string::npos; }));
    MainForm->OnCloseTabMessage(1);
    EXPECT_EQ(MainForm->ActiveTab().Caption, "#Dev");
    // A tab in front of the active one is closed, which moves the active one from place 2 to 1. It
    // must stay in front by itself, not by its number.
    MainForm->ChangeActivePageAndUpdate(2);
    MainForm->OnCloseTabMessage(1);
    EXPECT_EQ(MainForm->ActiveTab().Caption, "#../[a].b") << "his next line would go to somebody else";

    // Who is busy elsewhere hears only of what is said now.
    HighlightingForm->KeywordEdit->SetValue("hello");
    HighlightingForm->AddButtonClick();
    wxTheApp->SetActive(false, nullptr);
    Receive({"JOIN dev"});
    // The old line comes back from the log. It holds the keyword, but it raises no alert.
    EXPECT_EQ(std::ranges::count(MainForm->ActiveTab().RichEdit->GetLines(), "<ann> hello"), 1);
    EXPECT_EQ(MainForm->OpenAlerts.size(), 0);
    Receive({"SAID dev ann hello again"});
    EXPECT_EQ(MainForm->OpenAlerts.size(), 1);

    // A folder in the log's place makes the file impossible to open. The chat goes on, and the
    // error is shown in the first tab.
    wxMkdir(ProgramFile("lobby/logs/#stuck.log"));
    Receive({"JOIN stuck", "SAID stuck ann still works"});
    EXPECT_EQ(MainForm->ActiveTab().RichEdit->GetLines().back(), "<ann> still works");
    EXPECT_EQ(MainForm->TabAt(0).RichEdit->GetLines().back(),
              "Error: unable to access file: " + ProgramFile("lobby/logs/#stuck.log"));

    // The page turns while the menu is open.
    MainForm->RichEditPopupMenuPopup();
    Receive({"SAIDPRIVATE cid psst"});
    // The menu was opened on #stuck, so that page is cleared and not the one that has come to the
    // front since.
    Press("MainForm.Clearwindow1");
    EXPECT_EQ(MainForm->FindTab("#stuck")->RichEdit->CountLines(), 0);
    EXPECT_GT(MainForm->FindTab("cid")->RichEdit->CountLines(), 0);
}

TEST_F(MainWindowTest, APrivateMessageDoesNotTakeTheKeyboardFromAnotherWindow)
{
    LogInToChannel();
    ManageGroupsForm->Present();
    ASSERT_TRUE(WaitUntil([] { return ManageGroupsForm->IsActive(); }));
    Receive({"SAIDPRIVATE ann psst"});
    EXPECT_EQ(MainForm->ActiveTab().Caption, "ann");
    // The page turned inside the window, but the window must not become the active one; the wait
    // gives it time to do so wrongly.
    EXPECT_FALSE(WaitUntil([] { return MainForm->IsActive(); }, 1000));

    MainForm->Raise();
    EXPECT_TRUE(WaitForKeyboard(*MainForm->ActiveTab().InputEdit));
}

TEST_F(MainWindowTest, TheUserListIsSortedFilteredAndSearched)
{
    LogInToChannel();
    EXPECT_EQ(ShownUsers(), "ann bob cid");
    Press("MainForm.mnuSortByRank");
    // The status 8 is rank 2 above the two lowest bits, so dan moves to the top; the others stay
    // in order of name.
    Receive({"ADDUSER dan XX 1", "JOINED dev dan", "CLIENTSTATUS dan 8"});
    EXPECT_EQ(ShownUsers(), "dan ann bob cid");
    EXPECT_EQ(UserHint(*MainForm->GetClient("dan")), "dan, Unknown country");

    // Either word is enough: "D" finds dan and cid, "b" finds bob.
    MainForm->PlayerFiltersTextbox->SetValue("D b");
    EXPECT_EQ(ShownUsers(), "dan bob cid");
    EXPECT_EQ(Find<wxStaticText>("MainForm.PlayersLabel").GetLabel(), "Players (3):");
    Find<wxTextCtrl>("SearchPlayerForm.KeywordsEdit").SetValue("D");
    Press("SearchPlayerForm.GoButton");
    EXPECT_EQ(MainForm->ClientsListBox->GetFocusedRow(), 0);
    wxKeyEvent key;
    key.m_keyCode = WXK_F3;
    MainForm->ClientsListBox->OnKeyDown(key);
    // F3 goes on from row 0 and skips bob in row 1, whose name has no "d".
    EXPECT_EQ(MainForm->ClientsListBox->GetFocusedRow(), 2);
    MainForm->ClientsListBox->OnDblClick(2, 0);
    EXPECT_EQ(MainForm->ActiveTab().Caption, "cid");

    // Each has its picture, or that of the unknown country.
    for (char first = 'a'; first <= 'z'; ++first)
        for (char second = 'a'; second <= 'z'; ++second)
            ASSERT_TRUE(MainForm->GetFlagBitmap(std::string{first, second}).IsOk());
}

TEST_F(MainWindowTest, TheUserMenu)
{
    LogInToChannel();
    OpenMenuOf("ann");
    EXPECT_FALSE(IsVisible(ItemOf(MainForm->ModerationSubmenuItem)));
    // The status is that of bob, the player himself: it decides whether he sees the items for
    // moderators.
    Receive({"CLIENTSTATUS bob 32"});
    OpenMenuOf("ann");
    EXPECT_TRUE(IsVisible(ItemOf(MainForm->ModerationSubmenuItem)));

    // The page turns while the menu is open.
    Receive({"SAIDPRIVATE cid psst"});
    // The items still mean ann and the channel dev, for which the menu was opened. The address
    // isn't known yet, so mnuFindIP has to ask for it first.
    for (const auto& [item, line] : {std::pair{"mnuKick", "KICKUSER ann"},
                                     {"mnuMute1Day", "MUTE dev ann 1440 ip"},
                                     {"mnuUnmute", "UNMUTE dev ann"},
                                     {"mnuFindIP", "GETIP ann"}})
        EXPECT_EQ(SentByPressing(item), Lines{line});
    Receive({"SERVERMSG ann's IP is 10.0.0.7"});
    // Now that the server has told the address, the same item searches for it directly.
    EXPECT_EQ(SentByPressing("mnuFindIP"), Lines{"FINDIP 10.0.0.7"});
    {
        const Answers cancel(wxID_CANCEL);
        EXPECT_EQ(SentByPressing("mnuMuteCustom"), Lines{});
    }
    Press("MainForm.mnuIgnore");
    EXPECT_TRUE(CurrentPreferences.UseIgnoreList && IgnoreListForm->IgnoringUser("ann"));
    Press("MainForm.mnuIgnore");
    EXPECT_FALSE(IgnoreListForm->IgnoringUser("ann"));

    Answers reasons(Answers::Typing({"spam", "late"}));
    EXPECT_EQ(SentByPressing("mnuKickReason"), Lines{"KICKUSER ann spam"});
    // She leaves while he types the second reason, so nobody is left to kick.
    reasons.meanwhile = [this] { Receive({"REMOVEUSER ann"}); };
    EXPECT_EQ(SentByPressing("mnuKickReason"), Lines{});

    OpenMenuOf("cid");
    // The private chat with cid is in front, and there is no channel to unmute him in.
    EXPECT_FALSE(IsVisible(&Find<wxMenuItem>("MainForm.mnuUnmute")));

    // An open menu doesn't hold up the program's end.
    MainForm->CallAfter(&SteadyApp::AskToEnd);
    MainForm->ShowClientPopupMenu(*MainForm->GetClient("cid"), *MainForm);
    EXPECT_TRUE(SteadyApp::IsAskedToEnd());
}

TEST_F(MainWindowTest, GroupsAreMadeChangedAndRemoved)
{
    // Written before the login, so that the groups are there when the program starts.
    content.Write("lobby/var/groups.ini",
                  "[0]\nName=Old & gold\nClients=ann zoe yan\nHighlightBattles=-1\nColor=255\n");
    LogInToChannel();
    Receive({Opened(1, "ann", "Game")});
    ShownBattles();
    MainForm->HighlighBattlesTimerTimer();
    // In the file red is the lowest byte of a colour, so 255 is pure red.
    EXPECT_EQ(MainForm->VDTBattles->OnGetRowColour(0), *wxRED);

    OpenMenuOf("ann");
    {
        const Answers cancel(wxID_CANCEL);
        Press("MainForm.mnuNewGroup");
        // The group's name was asked for and refused, so she stays in the old one.
        EXPECT_EQ(UserHint(*MainForm->GetClient("ann")), "ann, GERMANY, Old & gold");
    }
    {
        const Answers ok(wxID_OK);
        Press("MainForm.mnuNewGroup");
    }
    // A user belongs to one group at a time; the new one has taken her from the old.
    EXPECT_EQ(Groups.at(0)->Clients, (std::vector<wxString>{"zoe", "yan"}));
    EXPECT_EQ(MainForm->GetClient("ann")->GetGroup()->Name, "New group 2");
    EXPECT_EQ(std::ranges::count(TeamColorTable, MainForm->GetClient("ann")->GetGroup()->Color), 0)
        << "another colour for the group would be the team's, too";
    OpenMenuOf("ann");
    EXPECT_EQ(Find<wxMenu>("MainForm.mnuAddToGroup").GetMenuItemCount(), 4);

    ManageGroupsForm->Show();
    EXPECT_EQ(ManageGroupsForm->cmbGroups->GetSelection(), 1);
    ManageGroupsForm->txtName->SetValue("Pals");
    Press("ManageGroupsForm.AutoSpecCheckBox");
    EXPECT_TRUE(Groups[1]->Name == "Pals" && Groups[1]->AutoSpec && !Groups[0]->AutoSpec);

    const Answers answers(Answers::Typing({"ann", "yes", "yes"}));
    SetItemIndex(ManageGroupsForm->cmbGroups, 0);
    Press("ManageGroupsForm.btAddPlayer");
    // Adding her to the first group has taken her out of "Pals".
    EXPECT_TRUE(Groups[1]->Clients.empty());
    // The list now holds zoe, yan and ann; two are removed at one go, and the file is written at
    // once.
    ManageGroupsForm->lstClients->Check(0);
    ManageGroupsForm->lstClients->Check(1);
    Press("ManageGroupsForm.btRemove");
    EXPECT_NE(ReadFile2(ProgramFile("lobby/var/groups.ini")).find("Clients=ann\r\n"), std::string::npos);

    Press("ManageGroupsForm.btRemoveGroup");
    EXPECT_FALSE(MainForm->GetClient("ann")->GetGroup());
    // The window goes on to the group that is left, and closes when the last one has been removed.
    EXPECT_EQ(ManageGroupsForm->txtName->GetValue(), "Pals");
    Press("ManageGroupsForm.btRemoveGroup");
    EXPECT_FALSE(ManageGroupsForm->IsShown());
}

TEST_F(MainWindowTest, AwayMessages)
{
    content.Write("lobby/var/away_messages.ini", "[0]\nTitle=Tea\nMessage=Having tea\n");
    LogInToChannel();
    MainForm->ConnectionPopupMenuPopup();
    EXPECT_EQ(SentByPressing("mnuAway"), Lines{"MYSTATUS 2"});

    AwayMessageForm->TitleEdit->SetValue("Dog");
    AwayMessageForm->MessageEdit->SetValue("out");
    {
        const Answers warned(wxID_OK);
        Press("AwayMessageForm.UseButton");
        EXPECT_EQ(warned.titles.size(), 1);
    }
    AwayMessageForm->MessageEdit->SetValue("Walking\nthe dog");
    // He is away already, so the new message sends no status.
    EXPECT_EQ(SentBy([] { Press("AwayMessageForm.SaveAndUseButton"); }), Lines{});
    // The line break in the message becomes a blank, since the answer must be one line.
    EXPECT_EQ(SentBy([this] { Receive({"SAIDPRIVATE ann hi"}); }),
              Lines{"SAYPRIVATE ann <AUTO-REPLY> : Walking the dog"});
    // Reads the file again: the message was saved, next to the one that was there.
    MainForm->LoadAwayMessages();
    ASSERT_EQ(MainForm->AwayMessages.size(), 2);

    MainForm->ConnectionPopupMenuPopup();
    Click(Find<wxMenu>("MainForm.mnuDeleteAwayMsg").FindItemByPosition(0));
    MainForm->ConnectionPopupMenuPopup();
    const wxMenuItem& last = *MainForm->ConnectionPopupMenu->GetMenuItems().back();
    // Tea stood above it. The mark has to follow the message and not its place in the menu.
    EXPECT_TRUE(last.GetItemLabel() == "Dog" && last.IsChecked());
    MainForm->LoadAwayMessages();
    EXPECT_EQ(MainForm->AwayMessages.size(), 1) << "the next start doesn't bring it back";
    EXPECT_EQ(SentByPressing("mnuBack"), Lines{"MYSTATUS 0"});
}

TEST_F(MainWindowTest, BattlesAreSortedAndFilteredAndPresetsKept)
{
    LogInToChannel();
    Receive({Opened(1, "cid", "b"), Opened(2, "ann", "a", true)});
    // The first click sorts by host, ann before cid, and each further click turns the order round.
    for (const char* order : {"21", "12", "21"})
    {
        MainForm->VDTBattles->OnHeaderClick(HostColumn);
        EXPECT_EQ(ShownBattles(), order);
    }
    OpenMenuOf("cid");
    Press("MainForm.mnuSelectBattle");
    EXPECT_EQ(MainForm->VDTBattles->GetFocusedRow(), 1);

    MainForm->BattleListPopupMenuInitPopup(MainForm->GetBattle(1));
    EXPECT_FALSE(Find<wxMenuItem>("MainForm.mnuBattleDlMap").IsEnabled());
    // Adds a text filter against the host cid, which is the first row of the filter list used
    // below.
    Press("MainForm.mnuHideEveryHost");
    EXPECT_EQ(ShownBattles(), "2");
    Find<wxTextCtrl>("MainForm.PresetNameTextbox").SetValue("No cid");
    Press("MainForm.btSavePreset");
    auto& presets = Find<wxListBox>("MainForm.PresetListbox");
    // None of these adds a row to the two there are: one differs from "No cid" in case alone, one
    // is the name of the fixed row, one would leave the folder, and one is empty.
    for (const Answers warned(wxID_OK); const char* name : {"no CID", "Default", "../x", ""})
    {
        Find<wxTextCtrl>("MainForm.PresetNameTextbox").SetValue(name);
        Press("MainForm.btSavePreset");
        EXPECT_EQ(presets.GetCount(), 2) << name;
    }

    Press("MainForm.PasswordedFilter");
    // Battle 2 has a password and battle 1 is cid's, so nothing is left. The change also moves the
    // selection from the preset to the first row.
    EXPECT_EQ(ShownBattles(), "");
    EXPECT_EQ(presets.GetSelection(), 0);
    auto& text_filters = Find<VirtualDrawTree>("MainForm.FilterList");
    // A click on the first cell switches the text filter off, and the space bar below switches it
    // on again.
    text_filters.OnCellClick(0, 0, 0);
    EXPECT_EQ(ShownBattles(), "1");
    text_filters.SetFocusedRow(0);
    PressKey(WXK_SPACE, *text_filters.GetChildren().GetLast()->GetData());
    EXPECT_EQ(ShownBattles(), "");
    // The preset was saved while battles with a password were shown, so choosing it brings battle
    // 2 back.
    SetItemIndex(&presets, 1);
    EXPECT_EQ(ShownBattles(), "2");
    Press("MainForm.EnableFilters");
    EXPECT_EQ(ShownBattles(), "21");
    Press("MainForm.btClearPreset");
    EXPECT_FALSE(wxFileExists(ProgramFile("lobby/var/filters/No cid.ini")));

    const int chat_height = GetDockedExtent(MainForm->ChatPanel);
    Press("MainForm.FiltersButton");
    EXPECT_LT(GetDockedExtent(MainForm->ChatPanel), chat_height);
    ClickOnDefaultPreset();
    Press("MainForm.FiltersButton");
    EXPECT_EQ(GetDockedExtent(MainForm->ChatPanel), chat_height);

    // The row "default" brings back what the last evening ended with, until this one ends.
    SaveChanges();
    EXPECT_FALSE(wxFileExists(ProgramFile("lobby/var/filters/default.ini")));

    // The next start has the filters folded away.
    Press("MainForm.FiltersButton");
    Quit();
    // The filters are open when the program ends, yet the height saved is that of the chat with
    // them closed.
    EXPECT_EQ(GetRegistryData(RegistryRoot::CurrentUser, "\\Software\\Moxwell\\Forms\\MainForm", "Splitter2"),
              RegistryValue(chat_height));
    EXPECT_NE(ReadFile2(content.GetPath() + "/lobby/var/filters/default.ini").find("Value=cid"), std::string::npos);
}

TEST_F(MainWindowTest, JoiningAsksWhatItMustAndSurvivesTheBattlesEnd)
{
    LogInToChannel();
    Receive({"ADDUSER dan DE 1", "ADDUSER eve DE 1", Opened(1, "ann", "Open"), Opened(2, "cid", "Secret", true, 3),
             Opened(3, "dan", "(ladder 1) Duel", true), Opened(4, "eve", "Shut"),
             "UPDATEBATTLEINFO 4 0 1 1 Twin_Rivers.smf"});
    // The line can be empty for two reasons, a refused question or no question at all; the number
    // of titles at the end tells them apart.
    const auto sent_by_joining = [this](int id) { return SentBy([=] { MainForm->JoinBattle(id, false); }); };

    EXPECT_EQ(SentByPressing("btSpecatateNow"), Lines{"JOINBATTLE 1"});
    EXPECT_TRUE(JoinAsSpectator);
    // The program fills in the password of a ladder battle itself, and the wish to watch from the
    // button before doesn't carry over.
    EXPECT_EQ(sent_by_joining(3), Lines{"JOINBATTLE 3 fenmorquib5"});
    EXPECT_TRUE(JoiningLadderBattle && !JoinAsSpectator);
    // ann alone now fills the battle.
    Battles.Find(1)->MaxPlayers = 1;
    EXPECT_EQ(sent_by_joining(1), Lines{"JOINBATTLE 1"});
    EXPECT_TRUE(JoinAsSpectator) << "it is full";

    // While a script joins, nobody is asked; battles that would need an answer are left alone.
    ScriptJoining = true;
    EXPECT_EQ(sent_by_joining(2), Lines{});
    EXPECT_EQ(sent_by_joining(4), Lines{});
    ScriptJoining = false;

    // Battle 2 takes two answers, for its rank limit and its password, and battle 4 takes one. The
    // third time battle 2 closes during the first question, so "too late" is never typed. That
    // makes the four titles counted below.
    Answers answers(Answers::Typing({"yes", "sesame", "ok", "yes", "too late"}));
    EXPECT_EQ(sent_by_joining(2), Lines{"JOINBATTLE 2 sesame"});
    EXPECT_EQ(sent_by_joining(4), Lines{});
    answers.meanwhile = [this] { Receive({"BATTLECLOSED 2"}); };
    EXPECT_EQ(sent_by_joining(2), Lines{});

    // Who is there already isn't asked to leave.
    ASSERT_TRUE(BattleForm->JoinBattle(1));
    EXPECT_EQ(sent_by_joining(1), Lines{});
    EXPECT_TRUE(TBattleForm::IsBattleActive() && BattleForm->IsShown());
    EXPECT_EQ(answers.titles.size(), 4);

    // Answers as the Return key would: No where the question has No as its default. A dialog of
    // another kind would make the cast throw.
    const Answers return_key(
        [](wxDialog& question)
        {
            const long style = dynamic_cast<wxMessageDialog&>(question).GetMessageDialogStyle();
            return style & wxNO_DEFAULT ? wxID_NO : wxID_YES;
        });
    EXPECT_EQ(sent_by_joining(3), Lines{}) << "he was writing in his battle";
}

TEST_F(MainWindowTest, AlertsStackUpJoinAndGo)
{
    LogInToChannel();
    Receive({Opened(1, "ann", "Open")});
    // Nine alerts, of which eight may be open: "0", the oldest, has gone, and the newest takes
    // place 0.
    for (int number = 0; number < 9; ++number)
        MainForm->AddNotification(std::to_string(number), "text", 1, true, 600000);
    ASSERT_EQ(MainForm->OpenAlerts.size(), 8);
    EXPECT_EQ(MainForm->OpenAlerts.front()->HeaderText, "1");
    EXPECT_EQ(MainForm->OpenAlerts.back()->Place(), 0);

    const auto click = []
    {
        wxMouseEvent release(wxEVT_LEFT_UP);
        release.SetPosition({40, 40});
        MainForm->OpenAlerts.back()->ProcessWindowEvent(release);
    };
    EXPECT_EQ(SentBy(click), Lines{"JOINBATTLE 1"});
    // The new battle has the same number, but the alert was about the old one, so the click joins
    // nothing.
    Receive({"BATTLECLOSED 1", Opened(1, "cid", "Another one")});
    EXPECT_EQ(SentBy(click), Lines{});

    MainForm->AddNotification("Short", "text", -1, false, 1);
    // Two alerts went with their clicks, which leaves six; the short one goes by itself.
    EXPECT_TRUE(WaitUntil([] { return MainForm->OpenAlerts.size() == 6; }));
    MainForm->ConnectionPopupMenuPopup();
    Press("MainForm.mnuDisableNotifications");
    MainForm->AddNotification("Unwanted", "text", -1, false, 600000);
    EXPECT_EQ(MainForm->OpenAlerts.size(), 6);
}

TEST_F(MainWindowTest, OwnPicturesComeAllOrNotAtAll)
{
    Start();
    wxMkdir(ProgramFile("Graphics"));
    const wxString names = "battlestate1 battlestate2 battlestate3 battlestate4 battlestate5 battlestate6 connect1 "
                           "connect2 connect3 empty join1 join2 join3 join4 NoMap ready1 ready2 side_arm(small) "
                           "side_core(small) state1 state2 state3 sync1 sync2 sync3";
    for (const wxString& name : wxSplit(names, ' '))
    {
        // Tried before each picture is added, so one missing file out of the 25 is enough to keep
        // the built-in set.
        EXPECT_FALSE(MainForm->LoadImagesDynamically());
        EXPECT_EQ(MainForm->BattleStatusImageList.Width(), 16);
        wxImage(name == "sync2" ? 7 : 9, 9).SaveFile(ProgramFile("Graphics/" + name + ".bmp"));
    }
    EXPECT_TRUE(MainForm->LoadImagesDynamically());
    EXPECT_EQ(MainForm->BattleStatusImageList.Width(), 9);
    // No file above is meant for the lock, which keeps its own size.
    EXPECT_EQ(MainForm->BattleStatusImageList.Get(BattlePictureLock).GetWidth(), 16);
    // The list takes the 7 of sync2, although its two neighbours are 9 wide.
    EXPECT_EQ(MainForm->SyncImageList.Width(), 7);
}
