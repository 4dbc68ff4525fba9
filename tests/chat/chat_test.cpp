/*
 * Runs the client against a lobby server played by the test and checks what the chat shows, sends
 * and brings to the front. A test typically logs in, sends protocol lines as the server, waits
 * until they have arrived, and then compares page text, tab state or the lines the client sent
 * back. Input is either handed straight to a page or simulated with keys and clicks, which first
 * need the keyboard to be in the right window. The last fixture uses a server that answers by
 * itself and a second client.
 */
#include "chat/channel_list_ctrl.h"
#include "chat/chat_look.h"
#include "chat/chat_output.h"
#include "chat/chat_panel.h"
#include "chat/chat_panel_ids.h"
#include "chat/main_chat_tab.h"
#include "chat/nick_list_ctrl.h"
#include "content/igarvik.h"
#include "controls/message_box.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "lobbyd/world.h"
#include "mainwindow/main_options_tab.h"
#include "mainwindow/main_window.h"
#include "settings/settings.h"
#include "support/answers.h"
#include "support/controls.h"
#include "support/line_client.h"
#include "support/log_text.h"
#include "support/menu_user.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "ui/ui.h"

#include <gtk/gtk.h>
#include <wx/aui/auibook.h>
#include <wx/regex.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/textdlg.h>
#include <wx/uiaction.h>

#include <fstream>
#include <iterator>

namespace
{
/// A person in front of the chat: he reads, types and uses the menus.
class ChatTest : public ProgramTest
{
protected:
    using ProgramTest::ProgramTest;

    // The CLIENTS line names three people, and they are the three rows that later tests count in
    // the nick list.
    void EnterMain()
    {
        LogIn({"ADDUSER bob DE 3000", "ADDUSER ChanServ DE 0", "CLIENTSTATUS ChanServ 64", "JOIN main",
               "CLIENTS main ChanServ ann bob"});
    }

    // The pointer is followed unchecked, so the channel's page has to be open, as it is after
    // EnterMain. A test that wants to know whether the page exists has to ask for the pointer
    // itself.
    static ChatPanel& Main() { return *ui().GetChannelChatPanel("main"); }

    // Each page has an output with this same id, so the search is confined to the given panel.
    static ChatOutput& OutputOf(const ChatPanel& panel)
    {
        return *static_cast<ChatOutput*>(wxWindow::FindWindowById(ID_OUTPUT, &panel));
    }

    /// What the page shows, without the times.
    static wxString Shown(const ChatPanel& panel = Main())
    {
        // Lines that still wait to be written would otherwise be missing from the text.
        OutputOf(panel).WriteWaiting();
        wxString text = OutputOf(panel).GetText();
        // Cuts stamps such as "[12:34:56] " wherever they occur, so "[12:34:56] <bob> hi" becomes
        // "<bob> hi".
        wxRegEx("\\[[0-9:]*\\] ").ReplaceAll(&text, "");
        return text;
    }

    /// The same, once all that the server has sent has arrived.
    wxString Read(const ChatPanel& panel = Main())
    {
        server->CatchUp();
        return Shown(panel);
    }

    // Returns what has been added since the previous call. After "<bob> hi", a page with "<bob>
    // hi\n<bob> yo" gives "<bob> yo": the known beginning is cut, then the white space in front,
    // while blanks at the end are kept. If the text no longer begins with the old one, all of it
    // is returned. The remembered text is static and shared by all panels and tests in the
    // process.
    wxString ReadNew(const ChatPanel& panel = Main())
    {
        static wxString before;
        const wxString text = Read(panel);
        wxString rest;
        const bool grew = text.StartsWith(before, &rest);
        before = text;
        return grew ? rest.Trim(false) : text;
    }

    // Handles the menu choice before it returns, including the questions it asks, so an Answers
    // object has to exist already. The int of the event carries the check mark, as it does for a
    // real menu entry.
    static void Choose(int menu_id, bool checked = false, ChatPanel& panel = Main())
    {
        wxCommandEvent event(wxEVT_MENU, menu_id);
        event.SetInt(checked);
        panel.ProcessWindowEvent(event);
    }

    // Column 3 holds the nick. If bob isn't in the list, nothing is selected and nothing fails
    // here, so the channel has to be entered first.
    static void SelectBob()
    {
        auto& nicks = *static_cast<NickListCtrl*>(wxWindow::FindWindowByName("NickListCtrl", &Main()));
        nicks.SortList(true);
        for (long row = 0; row < nicks.GetItemCount(); ++row)
            if (nicks.GetItemText(row, 3) == "bob")
                nicks.SetItemState(row, wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
        LetEventsRun(20);
    }

    // A file that doesn't exist yet reads as an empty string, so callers can poll until the text
    // they want is there.
    static std::string FileText(const wxString& path)
    {
        std::ifstream file(path.utf8_string());
        return {std::istreambuf_iterator<char>(file), {}};
    }
};
} // namespace

TEST_F(ChatTest, AChannelComesToTheFrontBesideAHalfWrittenLineOnlyWhenItIsAskedFor)
{
    EnterMain();
    Main().FocusInputBox();
    wxTextCtrl& line = FindControl<wxTextCtrl>(Main());
    ASSERT_TRUE(WaitForKeyboard(line));
    wxUIActionSimulator().Text("half");
    ASSERT_TRUE(WaitUntil([&] { return line.GetValue() == "half"; }));

    // Asks for a channel through the main window's menu. The name is typed into the question that
    // opens while the event is handled, so the answers have to be set up before it. Waiting for
    // the JOIN line makes sure the request is out before the server replies.
    const auto join = [this](const std::string& channel)
    {
        const Answers typing(Answers::Typing({channel}));
        wxCommandEvent choice(wxEVT_MENU, MainWindow::JoinChannelId);
        ui().GetMainWindow().ProcessWindowEvent(choice);
        EXPECT_TRUE(server->WaitForLine("JOIN " + channel));
    };
    // Lets the server report the channel as joined and tells whether its page is then in front.
    const auto enter = [this](const std::string& channel)
    {
        server->Send("JOIN " + channel);
        server->CatchUp();
        return ui().GetActiveChatPanel() == ui().GetChannelChatPanel(channel);
    };
    // Nobody has asked for this one, and "half" is still in the input line, so the page has to
    // open behind.
    EXPECT_FALSE(enter("clan"));
    join("closed");
    // The refusal has to use up the request for "closed". If it stayed pending, "news", which
    // comes unasked, would take the front.
    server->Send("JOINFAILED closed Wrong key");
    server->Send("JOINFAILED other No such channel");
    EXPECT_FALSE(enter("news"));
    EXPECT_TRUE(ShownText().Contains("Could not join channel closed because: Wrong key"));
    EXPECT_FALSE(ShownText().Contains("Could not join channel other")) << "he hasn't asked for it";
    join("dev");
    EXPECT_TRUE(enter("dev"));
    EXPECT_EQ(line.GetValue(), "half");

    // Leaving keeps the tab, so the later join has to bring an existing page forward instead of
    // opening a new one.
    ui().GetChannelChatPanel("clan")->Say("/part");
    ASSERT_TRUE(WaitForKeyboard(*ui().GetChannelChatPanel("dev")));
    wxUIActionSimulator().Text("/join clan");
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_TRUE(server->WaitForLine("JOIN clan"));
    EXPECT_TRUE(enter("clan")) << "its tab is still there";
}

TEST_F(ChatTest, WhatThePlayerAsksForComesToTheFront)
{
    EnterMain();
    MainWindow& window = ui().GetMainWindow();
    auto& nicks = FindControl<NickListCtrl>(Main());
    std::vector<wxString> questions;
    {
        // "Bob" is no user, since nicks heed case, so the question comes a second time with
        // another label, and "bob" settles it. The label is noted before the answer is typed,
        // because the dialog closes with the answer.
        const Answers answers(
            [&, type = Answers::Typing({"Bob", "bob"})](wxDialog& dialog)
            {
                questions.push_back(FindControl<wxStaticText>(dialog).GetLabel());
                return type(dialog);
            });
        wxCommandEvent choice(wxEVT_MENU, MainWindow::PrivateChatId);
        window.ProcessWindowEvent(choice);
    }
    EXPECT_EQ(questions, (std::vector<wxString>{"Name of user", "User is offline."}));
    EXPECT_EQ(ui().GetActiveChatPanel(), window.GetChatTab().GetUserChatPanel("bob"));

    // The "#" isn't part of the channel's name. As the channel is already open, the command only
    // turns to its page and sends nothing.
    ui().GetActiveChatPanel()->Say("/join #main");
    EXPECT_EQ(ui().GetActiveChatPanel(), &Main());
    EXPECT_FALSE(server->HasGot("JOIN main")) << "he is there";
    EXPECT_EQ(nicks.GetItemCount(), 3);

    // Without a text the command opens the private chat but sends no message.
    Main().Say("/msg bob");
    EXPECT_EQ(ui().GetActiveChatPanel(), window.GetChatTab().GetUserChatPanel("bob"));
    EXPECT_FALSE(server->HasGot("SAYPRIVATE"));
}

TEST_F(ChatTest, ShowsWhatIsSaidAndSendsWhatIsTyped)
{
    Configure("/Chat/HighlightedWords", "ann;game");
    EnterMain();

    // Each case gives a line from the server, the text it adds, and the colour of that text.
    // Highlighting heeds case, so "Annabel" doesn't match "ann". A player's own line and an action
    // keep their colours even when they contain a listed word. Control characters turn into
    // blanks, and the "\\n" of a topic into line breaks, with empty lines dropped. Text that
    // Harlbot relays is shown under the name in its angle brackets, and its "game" isn't
    // highlighted.
    const struct
    {
        const char* line;
        const char* shown;
        wxColour colour;
    } cases[] = {
        {"SAID main bob hi there", "<bob> hi there", chatlook().normal},
        {"SAID main bob a game?", "<bob> a game?", chatlook().highlight},
        {"SAID main bob Annabel", "<bob> Annabel", chatlook().normal},
        {"SAID main ann a game!", "<ann> a game!", chatlook().mine},
        {"SAIDEX main bob waves at ann", "* bob waves at ann", chatlook().action},
        {"SAID main bob a\rb\x1b", "<bob> a b ", chatlook().normal},
        {"CHANNELTOPIC main bob 1000 Be kind\\n\\nalways  ", "** Channel topic:\nBe kind\nalways\n** Set by bob",
         chatlook().server},
        {"CHANNELMESSAGE main quiet", "** Server ** quiet", chatlook().server},
        {"ADDUSER Harlbot DE 0", "", {}},
        {"JOINED main Harlbot", "** Harlbot joined the channel.", chatlook().join_part},
        {"SAID main Harlbot <eve> a>b", "<eve@IRC>  a>b", chatlook().normal},
        {"SAID main Harlbot <ANN> game", "<ANN@IRC>  game", chatlook().normal},
        {"LEFT main Harlbot bye", "** Harlbot left the channel( bye ).", chatlook().join_part},
    };
    for (const auto& [line, shown, colour] : cases)
    {
        server->Send(line);
        // The client answers this request, and it handles lines in order, so the answer proves
        // that the line before has been dealt with.
        server->Send("ACQUIREUSERID");
        ASSERT_TRUE(server->WaitForLine("USERID"));
        EXPECT_EQ(ReadNew(), shown);
        ChatOutput& output = OutputOf(Main());
        // A case that adds no text has no last character whose colour could be checked.
        if (*shown)
        {
            // The style is taken from the last character of the page, which belongs to the newest
            // line.
            EXPECT_EQ(output.StyleGetForeground(output.GetStyleAt(output.GetLength() - 1)), colour) << shown;
        }
    }

    Main().FocusInputBox();
    ASSERT_TRUE(WaitForKeyboard(Main()));
    wxUIActionSimulator().Text("hello bob");
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_EQ(server->WaitForLine("SAY"), "SAY main hello bob");
}

TEST_F(ChatTest, HighlightsTheWordsOfTheList)
{
    EnterMain();
    // The list is split at semicolons and the blanks around each word are dropped: " bob " as it
    // stands isn't in "oh hibob", but "bob" is. Words match inside longer ones and heed case.
    // Empty parts have to be ignored, because an empty word is contained in every text.
    const std::pair<const char*, bool> cases[] = {
        {"", false},     {"bob", true}, {"Bob", false}, {"eve;bob", true}, {"eve; bob ; ", true},
        {"eve;", false}, {";", false},  {" ;", false},  {"eve;;", false},  {"eve; tank; ", false},
    };
    for (const auto& [words, highlighted] : cases)
    {
        settings().SetHighlightedWords(words);
        // The look keeps its own copy of the words, so a changed setting has no effect on pages
        // until it is reloaded.
        chatlook().Reload();
        EXPECT_EQ(Main().ContainsWordToHighlight("oh hibob"), highlighted) << words;
    }
}

TEST_F(ChatTest, ShowsNewColoursAtOnce)
{
    EnterMain();
    // The line is written before the colours change, so the check at the end shows that old text
    // is recoloured, not just new text.
    server->Send("SAID main bob hi");
    ASSERT_TRUE(WaitUntil([] { return Shown().EndsWith("hi"); }));
    settings().SetChatColourNormal("#E6E6E6");
    settings().SetChatColourBackground("#101010");
    chatlook().Reload();
    LetEventsRun(50);
    const ChatOutput& output = OutputOf(Main());
    const int style = output.GetStyleAt(output.GetLength() - 1);
    EXPECT_EQ(output.StyleGetForeground(style), wxColour("#E6E6E6"));
    EXPECT_EQ(output.StyleGetBackground(style), wxColour("#101010"));
}

TEST_F(ChatTest, TheInputLineIsEquallyHighOnAllPages)
{
    EnterMain();
    LetEventsRun(50);
    const auto height = [](const ChatPanel& page) { return FindControl<wxTextCtrl>(page).GetSize().y; };
    EXPECT_EQ(height(*ui().GetServer().server_panel), height(Main()));
    // A large font needs a higher line. The height is waited for, because the new layout may come
    // only after the reload has returned.
    settings().SetChatFont(wxFontInfo(24));
    chatlook().Reload();
    EXPECT_TRUE(WaitUntil([&] { return height(Main()) > FindControl<wxTextCtrl>(Main()).GetCharHeight() + 5; }));
}

TEST_F(ChatTest, TakesWhatIsTypedBesideTheInputLine)
{
    EnterMain();
    // With a row selected and the keyboard in the nick list, letters could be taken as a search in
    // that list. They have to land in the input line instead.
    SelectBob();
    wxWindow& nicks = *wxWindow::FindWindowByName("NickListCtrl", &Main());
    nicks.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(nicks));
    wxUIActionSimulator().Text("hi all");
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_EQ(server->WaitForLine("SAY"), "SAY main hi all");

    const wxWindow& pages = *wxWindow::FindWindowById(MainWindow::NotebookId);
    // The point lies on a tab of the outer notebook. After the click the keyboard is outside the
    // chat page, yet typing still has to reach its input line.
    ClickAt(pages.ClientToScreen({20, 10}));
    LetEventsRun(100);
    wxUIActionSimulator().Text("go left now");
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_EQ(server->WaitForLine("SAY"), "SAY main go left now") << "the tab of the open page";
}

TEST_F(ChatTest, CarriesOutCommands)
{
    EnterMain();
    // Each case gives the typed text, the lines the server should get, and what the page adds.
    // Several lines are said one by one without the empty ones, but text after a command line is
    // dropped, so "lost" isn't sent. A leading blank turns " /me" into plain speech, while "
    // /changepassword" is still carried out, so that a slip doesn't say the passwords aloud; they
    // go out encoded, not as typed.
    const struct
    {
        const char* typed;
        std::vector<std::string> sent;
        const char* shown;
    } cases[] = {
        {"one\n\ntwo\n", {"SAY main one", "SAY main two"}, ""},
        {"first\n/me waves\nlost", {"SAY main first", "SAYEX main waves"}, ""},
        {" /me", {"SAY main  /me"}, ""},
        {" /changepassword old new", {"CHANGEPASSWORD FJYD5sA1FjYqjaI/Yk25RQ== Iq9kXRhZy1ym2gxITx836g=="}, ""},
        {"/ME waves", {}, "Error: Command (/ME) does not exist, use /help for a list of available commands."},
        {"/userban bob", {"SAYPRIVATE ChanServ !kick #main bob"}, ""},
        {"/checkban ChanServ", {}, "** Server ** ChanServ is not banned"},
        {"/banregex [", {}, "** Server ** /banregex [\n** Server ** Invalid regular expression"},
        {"/topic main a\nb", {"CHANNELTOPIC main a"}, ""},
        {"/kick bob too loud", {"KICKUSER bob too loud"}, ""},
    };
    // Drops what is on the page so far, so the first case is compared with its own text only.
    ReadNew();
    for (const auto& [typed, sent, shown] : cases)
    {
        Main().Say(typed);
        // WaitForLine also accepts just the beginning of a line and returns the whole of it.
        // Comparing the result therefore catches anything extra at the end.
        for (const std::string& line : sent)
            EXPECT_EQ(server->WaitForLine(line), line) << typed;
        // What is sent isn't shown by itself: the page waits for the server to repeat it, and this
        // server stays silent. Hence the empty texts.
        EXPECT_EQ(ReadNew(), shown) << typed;
    }
    EXPECT_FALSE(server->HasGot("SAY main lost"));
}

TEST_F(ChatTest, AMistypedCommandGivesNoPasswordAway)
{
    EnterMain();
    const LogText log;
    // Four near misses: wrong case, one argument too many, tabs for blanks, and a misspelt name.
    // None may be said in the channel, and the error must name the command without its arguments.
    for (const char* typed : {"/ChangePassword old s3cret", " /changepassword old s3cret x",
                              " /changepassword\told\ts3cret", "/changepasword\ts3cret"})
    {
        Main().Say(typed);
        const wxString shown = ReadNew();
        EXPECT_TRUE(shown.Contains("does not exist") && !shown.Contains("s3cret")) << shown;
    }
    // The log is a second place where a typed line could end up, so it is searched as well.
    EXPECT_FALSE(log.text.Contains("s3cret"));
}

TEST_F(ChatTest, AHighlightMarksAMinimisedWindow)
{
    Configure("/Chat/HighlightedWords", "ann");
    Configure("/Chat/ReqAttOnHighlight", "1");
    EnterMain();
    MainWindow& window = ui().GetMainWindow();
    window.Iconize();
    // Minimising is up to the window manager and takes a while. A message that came earlier would
    // find the window still open.
    ASSERT_TRUE(WaitUntil([&] { return window.IsIconized(); }));
    server->Send("SAID main bob hello ann");
    // wxWidgets has no way to ask for this mark, so it is read from the GTK window underneath.
    EXPECT_TRUE(WaitUntil([&] { return gtk_window_get_urgency_hint(GTK_WINDOW(window.GetHandle())); }));
}

TEST_F(ChatTest, TheToolkitHasNoComplaintAboutTheStart)
{
    // GTK writes its complaints to stderr, so capturing starts before the login and covers the
    // creation of the windows.
    testing::internal::CaptureStderr();
    EnterMain();
    const std::string complaints = testing::internal::GetCapturedStderr();
    EXPECT_EQ(complaints.find("Gtk-CRITICAL"), std::string::npos) << complaints;
}

TEST_F(ChatTest, APrivateChatKeepsItsPerson)
{
    LogIn({"ADDUSER bob DE 1", "SAIDPRIVATE bob hi", "ADDUSER BOB DE 1", "SAIDPRIVATE BOB ho"});
    const auto page_of = [](const char* nick) { return ui().GetServer().GetUser(nick).chat_panel; };
    ChatPanel* const page = page_of("bob");
    // Nicks that differ only in case are two people, and each has a page of his own.
    ASSERT_TRUE(page && page != page_of("BOB"));
    page->Say("psst");
    EXPECT_EQ(server->WaitForLine("SAYPRIVATE"), "SAYPRIVATE bob psst");

    // Bob's user object goes away and a new one comes. The page has to be tied to the new one
    // instead of being opened a second time.
    server->Send("REMOVEUSER BOB\nREMOVEUSER bob\nADDUSER bob DE 1");
    server->CatchUp();
    EXPECT_EQ(page_of("bob"), page);
    server->Cut();
    ASSERT_TRUE(WaitUntil([] { return !ui().IsConnected(); }));
    ui().Reconnect();
    ASSERT_TRUE(server->WaitForLine("LOGIN"));
    // After a lost connection the users are made anew as well, and both open pages have to find
    // their people again by exact name.
    server->Send("ACCEPTED ann\nADDUSER ann DE 1\nADDUSER bob DE 1\nADDUSER BOB DE 1\nLOGININFOEND");
    server->CatchUp();
    EXPECT_EQ(page_of("bob"), page);
    EXPECT_TRUE(page_of("BOB"));
}

TEST_F(ChatTest, SaysWhichFolderForItsLogsCantBeMade)
{
    Configure("/ChatLog/chatlog_enable", "1");
    // A plain file now stands where the folder should be, so creating the folder is bound to fail.
    content.Write("lobby/Quennet/chatlog", "in the way");
    EnterMain();
    EXPECT_TRUE(ShownText().Contains("lobby/Quennet/chatlog\nLog function")) << ShownText();
}

TEST_F(ChatTest, ALeftChannelForgetsItsUsersAndTakesThemBackOnce)
{
    EnterMain();
    ChatPanel& page = Main();
    auto& nicks = *static_cast<NickListCtrl*>(wxWindow::FindWindowByName("NickListCtrl", &page));
    // Both spellings of the command go through the same round. The second round also shows that
    // the page works fully after the channel was left and joined again.
    for (const char* command : {"/part", "/p"})
    {
        EXPECT_EQ(nicks.GetItemCount(), 3);
        EXPECT_EQ(nicks.GetItemText(2, 3), "ann") << "sorted as soon as all are there";
        page.Say(command);
        EXPECT_EQ(server->WaitForLine("LEAVE"), "LEAVE main");
        // The list has to be empty at once, without a reply from the server, because the users it
        // showed may be deleted from now on.
        EXPECT_EQ(nicks.GetItemCount(), 0);
        EXPECT_TRUE(Read().EndsWith("** Server ** Chat closed."));
        // Bob is deleted with the page still open.
        server->Send("REMOVEUSER bob");
        page.Say("anybody?");
        EXPECT_TRUE(Read().EndsWith("You are not in channel or channel does not exist."));
        for (const char* line : {"ADDUSER bob DE 3000", "JOIN main", "CLIENTS main ChanServ ann bob"})
            server->Send(line);
        // Exactly three: rows left over from before, or added twice on the return, would give
        // more.
        ASSERT_TRUE(WaitUntil([&] { return nicks.GetItemCount() == 3; }));
    }

    // Being kicked has to clean up in the same way as leaving by command.
    server->Send("FORCELEAVECHANNEL main bob too loud");
    EXPECT_TRUE(WaitUntil([&] { return nicks.GetItemCount() == 0; }));
    EXPECT_TRUE(Read().EndsWith("** Server ** Kicked by <bob> too loud\n** Server ** Chat closed."));
    EXPECT_EQ(&Main(), &page) << "the page stays";
}

TEST_F(ChatTest, JoinsAgainWhatTheConnectionHasTaken)
{
    /// What is joined after a login there.
    const auto log_in = [](const char* name, LobbyPeer& peer)
    {
        ui().DoConnect({name, {"localhost", peer.Port()}, "ann", "secret"});
        EXPECT_TRUE(peer.WaitForLine("LOGIN"));
        peer.Send("ACCEPTED ann");
        peer.Send("ADDUSER ann DE 3000");
        // Collects what the client sends in response to the end of the login, which is when it
        // joins its channels again. Other lines are then thrown out.
        std::vector<std::string> joins = peer.SentBy([&] { peer.Send("LOGININFOEND"); });
        std::erase_if(joins, [](const std::string& line) { return !line.starts_with("JOIN "); });
        // The server confirms a join by the name alone. In "JOIN clan key" the search from
        // position 5 finds the blank at 9, so "JOIN clan" is sent back without the key; "JOIN main
        // " loses just its last blank.
        for (const std::string& join : joins)
            peer.Send(join.substr(0, join.find(' ', 5)));
        peer.CatchUp();
        return joins;
    };
    using Lines = std::vector<std::string>;
    LobbyPeer other;
    LogIn();
    ui().JoinChannel("clan", "key");
    for (const char* line : {"JOIN main", "JOIN clan"})
        server->Send(line);
    server->CatchUp();
    // The page in front is chosen explicitly, so the check after the new login can tell whether it
    // was kept.
    ui().GetMainWindow().GetChatTab().SelectChatPanel(&Main());

    server->Cut();
    // A channel without a key is joined with a blank at the end, which is why "JOIN main " has
    // one.
    EXPECT_EQ(log_in("Test", *server), (Lines{"JOIN main ", "JOIN clan key"}));
    EXPECT_EQ(ui().GetActiveChatPanel(), &Main()) << "where he was";
    // The channels are carried over to the other server, but a key belongs to the server it was
    // given for. It isn't forgotten either: the next login to "Test" sends it again.
    EXPECT_EQ(log_in("Other", other), (Lines{"JOIN main ", "JOIN clan "})) << "the key is not for this server";
    EXPECT_EQ(log_in("Test", *server), (Lines{"JOIN main ", "JOIN clan key"}));

    // A channel that was left on purpose has to drop out of the list for the next login.
    ui().GetChannelChatPanel("clan")->Say("/part");
    EXPECT_EQ(log_in("Test", *server), Lines{"JOIN main "});
}

TEST_F(ChatTest, SurvivesTheEndOfTheConnectionAtAnyQuestion)
{
    EnterMain();
    // Six lines at once are enough to bring up the question about flooding.
    const wxString flood = "1\n2\n3\n4\n5\n6";
    for (const int button : {wxID_NO, wxID_CANCEL})
    {
        Answers no(button);
        Main().Say(flood);
        EXPECT_EQ(no.titles, std::vector<wxString>{"Flood warning"});
        EXPECT_FALSE(server->HasGot("SAY"));
    }

    // Each action opens a question and would send something after a yes. They look the page up
    // anew by calling Main, so they hold no pointer from an earlier connection.
    const std::function<void()> actions[] = {
        [&] { Main().Say(flood); },
        [] { Choose(ID_CHANNEL_TOPIC); },
        [] { Choose(ID_CHANNEL_REGISTER); },
        [] { Choose(ID_CHANNEL_UNLOCK); },
    };
    int connections = 1;
    for (const auto& action : actions)
    {
        {
            Answers answers(wxID_YES);
            // Runs while the question is open. The connection ends there, and the yes that follows
            // meets a client without a server.
            answers.meanwhile = [&]
            {
                // An action may ask more than once, and by the second question the connection has
                // already been cut.
                if (!server->IsConnected())
                    return;
                server->Cut();
                EXPECT_TRUE(WaitUntil([] { return !ui().IsConnected(); }));
            };
            action();
        }
        ui().Reconnect();
        // The login at the start was the first connection, so the counter is raised before each
        // wait.
        ASSERT_TRUE(server->WaitForClients(++connections));
        ASSERT_TRUE(server->WaitForLine("LOGIN"));
        for (const char* line : {"ACCEPTED ann", "ADDUSER ann DE 3000", "ADDUSER ChanServ DE 0", "LOGININFOEND"})
            server->Send(line);
        EXPECT_EQ(server->WaitForLine("JOIN"), "JOIN main ") << "open channels are joined again";
        // The server has to confirm the join and list ChanServ again, or the next action would
        // start from a channel that isn't joined.
        server->Send("JOIN main");
        server->Send("CLIENTS main ann ChanServ");
        ASSERT_TRUE(WaitUntil([] { return Main().IsOk(); }));
        LetEventsRun(50);
    }

    // A page that is closed under its own question.
    Answers answers(wxID_YES);
    // The page whose handler is still waiting for the answer is removed, so the handler mustn't
    // touch it when the question returns.
    answers.meanwhile = [] { ui().GetMainWindow().GetChatTab().RemoveChatPanel(&Main()); };
    Choose(ID_CHANNEL_MESSAGE);
    LetEventsRun(50);
    EXPECT_FALSE(ui().GetChannelChatPanel("main"));
}

TEST_F(ChatTest, AChannelThatGoesOutlivesTheRefusalOfItsPage)
{
    LogIn();
    // A local object, so its destructor runs as soon as the body ends, straight after the
    // assignment below.
    Channel channel(ui().GetServer(), ui());
    // It throws: it is no channel's page.
    channel.panel = ui().GetServer().server_panel;
}

TEST_F(ChatTest, AsksChanServForWhatTheMenusSay)
{
    EnterMain();
    // The entries for a user act on the selected row, so bob has to be selected before the cases
    // run.
    SelectBob();
    // Each case gives a menu entry, the texts typed into its questions, and the line sent. A line
    // break in a topic travels as a backslash and an "n". An empty reason for a kick is left out,
    // a time of "0x10" is read as 16, and a day is 24 * 60 = 1440 minutes.
    const struct
    {
        int entry;
        std::vector<wxString> answers;
        const char* sent;
    } cases[] = {
        {ID_CHANNEL_INFO, {}, "SAYPRIVATE ChanServ !INFO #main"},
        {ID_CHANNEL_TOPIC, {"Be kind\nalways"}, "SAYPRIVATE ChanServ !TOPIC #main Be kind\\nalways"},
        {ID_CHANNEL_LOCK, {"key"}, "SAYPRIVATE ChanServ !LOCK #main key"},
        {ID_CHANNEL_UNREGISTER, {"yes"}, "SAYPRIVATE ChanServ !UNREGISTER #main"},
        {ID_CHANNEL_SPAM_ON, {}, "SAYPRIVATE ChanServ !SPAMPROTECTION #main on"},
        {ID_CHANNEL_MUTELIST, {}, "MUTELIST main"},
        {ID_USER_KICK, {""}, "SAYPRIVATE ChanServ !KICK #main bob"},
        {ID_USER_KICK, {"spam"}, "SAYPRIVATE ChanServ !KICK #main bob spam"},
        {ID_USER_MUTE, {"5"}, "SAYPRIVATE ChanServ !MUTE #main bob 5"},
        {ID_USER_SLAP, {}, "SAYEX main Slaps bob around with a large Vorpling!"},
        {ID_MODERATOR_MUTE, {"0x10"}, "MUTE main bob 16 ip"},
        {ID_MODERATOR_MUTE_DAY, {}, "MUTE main bob 1440 ip"},
    };
    for (const auto& [entry, texts, sent] : cases)
    {
        Answers answers(Answers::Typing(texts));
        Choose(entry);
        EXPECT_EQ(server->WaitForLine(sent), sent);
    }

    // The server repeats the player's own request to ChanServ. The page may show that a channel
    // was locked, but has to cut off everything behind the command.
    server->Send("SAYPRIVATE ChanServ !LOCK #main key");
    MainChatTab& chats = ui().GetMainWindow().GetChatTab();
    ASSERT_TRUE(WaitUntil([&] { return chats.GetUserChatPanel("ChanServ"); }));
    EXPECT_EQ(Read(*chats.GetUserChatPanel("ChanServ")), "<ann> !LOCK") << "the key is a secret";

    Answers no(wxID_NO);
    Choose(ID_CHANNEL_UNREGISTER);
    // Refusing the question cancels the kick. That differs from the case above, where an empty
    // reason was confirmed and the kick was sent.
    Choose(ID_USER_KICK);
    EXPECT_FALSE(server->HasGot("SAYPRIVATE"));
}

TEST_F(ChatTest, LetsThePlayerGoOnWritingWhenSomebodySpeaksToHim)
{
    EnterMain();
    wxWindow* input = wxWindow::FindWindowById(ID_INPUT, &Main());
    Main().FocusInputBox();
    ASSERT_TRUE(WaitForKeyboard(*input));
    server->Send("SAIDPRIVATE bob psst");
    MainChatTab& chats = ui().GetMainWindow().GetChatTab();
    ASSERT_TRUE(WaitUntil([&] { return chats.GetUserChatPanel("bob"); }));
    // The wait gives a late change of focus time to happen. Without it the checks could pass too
    // early.
    LetEventsRun(100);
    EXPECT_EQ(chats.GetActiveChatPanel(), &Main());
    EXPECT_EQ(wxWindow::FindFocus(), input);

    // The same has to hold outside the chat, where a text field on an options page has the
    // keyboard.
    ui().GetMainWindow().ShowOptionsPage(OptionsPage::Engine);
    auto& path = FindControl<wxTextCtrl>(ui().GetMainWindow().GetOptionsTab());
    path.SetValue("/opt");
    path.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(path));
    server->Send("SAIDPRIVATE ChanServ psst");
    ASSERT_TRUE(WaitUntil([&] { return chats.GetUserChatPanel("ChanServ"); }));
    LetEventsRun(100);
    EXPECT_TRUE(path.HasFocus());
}

TEST_F(ChatTest, WhoClosesAChatIsInTheOneLeftOfIt)
{
    EnterMain();
    server->Send("JOIN clan");
    server->Send("SAIDPRIVATE bob psst");
    server->CatchUp();
    MainChatTab& chats = ui().GetMainWindow().GetChatTab();
    // Closes a tab as a player would, with a middle click on its centre. The rectangle is relative
    // to the row of tabs and so has to be turned into screen coordinates.
    const auto close = [](const ChatPanel& panel)
    {
        auto& tabs = dynamic_cast<wxAuiNotebook&>(*panel.GetParent());
        const size_t count = tabs.GetPageCount();
        wxAuiTabCtrl& row = *tabs.GetActiveTabCtrl();
        const wxRect tab = row.GetPage(row.GetIdxFromWindow(&panel)).rect;
        wxUIActionSimulator player;
        player.MouseMove(row.ClientToScreen(tab.GetPosition() + tab.GetSize() / 2));
        player.MouseClick(wxMOUSE_BTN_MIDDLE);
        // The panel may be gone once the count has dropped, so callers don't use their reference
        // after this.
        EXPECT_TRUE(WaitUntil([&] { return tabs.GetPageCount() < count; }));
    };
    ChatPanel& clan = *chats.GetChannelChatPanel("clan");
    chats.SelectChatPanel(&clan);
    LetEventsRun(50);
    // Closes a page that isn't in front, and the one in front has to stay there.
    close(Main());
    EXPECT_EQ(ui().GetActiveChatPanel(), &clan) << "that one was behind it";
    ChatPanel& bob = *chats.GetUserChatPanel("bob");
    chats.SelectChatPanel(&bob);
    LetEventsRun(50);
    // Now the page in front is closed, and the choice falls on the channel to its left.
    close(bob);
    EXPECT_EQ(ui().GetActiveChatPanel(), &clan) << "the server would take his next line for a command";
}

TEST_F(ChatTest, AStrangersFirstMessageTurnsNoPageWhileThePlayerIsAtWork)
{
    EnterMain();
    MainWindow& window = ui().GetMainWindow();
    auto& pages = static_cast<wxAuiNotebook&>(*window.FindWindow(MainWindow::NotebookId));
    // Turns to the second page of the main window, away from the chat, before a person who has no
    // page yet speaks.
    const auto hear = [&](const std::string& nick)
    {
        pages.SetSelection(1);
        server->Send("SAIDPRIVATE " + nick + " psst");
        server->CatchUp();
        return window.GetChatTab().GetUserChatPanel(nick);
    };
    const ChatPanel* const bob = hear("bob");
    EXPECT_EQ(ui().GetActiveChatPanel(), bob) << "he has touched nothing yet";

    ASSERT_TRUE(WaitUntil([&] { return window.IsActive(); }));
    // Shift types nothing, but it counts as the player's first input. From here on the client has
    // to leave the page alone.
    wxUIActionSimulator().Char(WXK_SHIFT);
    LetEventsRun(50);
    const ChatPanel* const service = hear("ChanServ");
    EXPECT_EQ(pages.GetSelection(), 1) << "his next click would be for something else";
    // The star is the only sign of the waiting message, and it has to go once the chat is opened.
    EXPECT_EQ(pages.GetPageText(0), "Chat *");
    pages.SetSelection(0);
    EXPECT_EQ(ui().GetActiveChatPanel(), service) << "his answer would be said in another chat";
    EXPECT_EQ(pages.GetPageText(0), "Chat");
}

TEST_F(ChatTest, NothingThatComesByItselfTakesTheKeyboardFromWhoWrites)
{
    EnterMain();
    server->Send("BATTLEOPENED 7 0 0 bob 127.0.0.1 8452 4 0 0 99 Delta_Siege.smf\tcome in\tIron Dawn 1.2");
    MainChatTab& chats = ui().GetMainWindow().GetChatTab();
    // Sends what might steal the keyboard: a new channel, a private chat, and a battle that is
    // entered and left. The result says whether both pages exist, so a check of the focus can't
    // pass just because nothing has arrived.
    const auto receive_all = [&](const std::string& name)
    {
        server->Send("JOIN " + name);
        server->Send("ADDUSER " + name + " DE 1");
        server->Send("SAIDPRIVATE " + name + " psst");
        for (const char* line : {"JOINBATTLE 7 99", "JOINEDBATTLE 7 ann", "LEFTBATTLE 7 ann"})
            server->Send(line);
        server->CatchUp();
        LetEventsRun(100);
        return chats.GetUserChatPanel(name) && chats.GetChannelChatPanel(name);
    };

    auto* const input = static_cast<wxTextCtrl*>(wxWindow::FindWindowById(ID_INPUT, &Main()));
    // Unfinished text in the input line is what keeps the new channel's page in the background.
    input->SetValue("/changepassword old");
    Main().FocusInputBox();
    ASSERT_TRUE(WaitForKeyboard(*input));
    EXPECT_TRUE(receive_all("one"));
    EXPECT_TRUE(input->HasFocus());

    // The sentence goes on when the notice has been read.
    Ui::ShowNotice("Notice", "Read me");
    // The notice takes the keyboard away from the input line. The unfinished text still has to
    // count, though the line no longer has the focus.
    ASSERT_TRUE(WaitUntil([&] { return !input->HasFocus(); }));
    EXPECT_TRUE(receive_all("two"));
    EXPECT_EQ(chats.GetActiveChatPanel(), &Main());
    CloseAllMessageBoxes();
    // The input line is emptied for the last part, where a new channel may come to the front.
    input->Clear();

    ui().ShowConnectWindow();
    wxWindow* const connect_window = wxFindWindowByLabel("Connect to lobby server");
    auto& password = dynamic_cast<wxTextCtrl&>(*wxWindow::FindWindowByName("Password", connect_window));
    password.Clear();
    password.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(password));
    EXPECT_TRUE(receive_all("three"));
    EXPECT_TRUE(password.HasFocus());
    connect_window->Hide();

    Main().FocusInputBox();
    ASSERT_TRUE(WaitForKeyboard(*input));
    EXPECT_TRUE(receive_all("four"));
    // Nothing is half written now, so the channel comes forward even though nobody asked for it.
    EXPECT_EQ(chats.GetActiveChatPanel(), chats.GetChannelChatPanel("four"));
}

TEST_F(ChatTest, TheChannelListKeepsTheKeyboardWhenOneIsJoined)
{
    EnterMain();
    MainWindow& window = ui().GetMainWindow();
    window.ShowChannelChooser();
    // Gives the list a row for the channel that is joined next.
    server->Send("CHANNEL clan 5 for members only");
    server->CatchUp();
    auto& list = FindControl<ChannelListctrl>(window);
    list.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(list));
    server->Send("JOIN clan");
    ASSERT_TRUE(WaitUntil([] { return ui().GetActiveChatPanel() == ui().GetChannelChatPanel("clan"); }));
    // The page of the channel has come to the front behind the chooser, and a late grab for the
    // keyboard would happen in this pause.
    LetEventsRun(100);
    // Escape closes the chooser only if the keyboard is still there, so this checks the focus as
    // well.
    wxUIActionSimulator().Char(WXK_ESCAPE);
    EXPECT_TRUE(WaitUntil([&] { return !wxGetTopLevelParent(&list)->IsShown(); }));

    // With the chooser gone, the keyboard has to pass to the page that was joined meanwhile.
    ASSERT_TRUE(WaitForKeyboard(*ui().GetChannelChatPanel("clan")));
    wxUIActionSimulator().Text("hi");
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_EQ(server->WaitForLine("SAY"), "SAY clan hi");
}

TEST_F(ChatTest, FollowsAPersonIntoHisBattle)
{
    EnterMain();
    SelectBob();
    // Bob isn't in a battle yet, so there is nothing to follow him into. The later check that no
    // JOINBATTLE was sent covers this choice too.
    Choose(ID_USER_JOIN_SAME);
    // The hash is taken from the client's own copy of the map, so the battle's map matches the one
    // at hand.
    server->Send("BATTLEOPENED 7 0 0 bob 127.0.0.1 8452 4 1 0 " +
                 garvik().GetMap("Twin_Rivers.smf").hash.utf8_string() + " Twin_Rivers.smf\tcome in\tIron Dawn 1.2");
    server->CatchUp();
    const Answers answers(Answers::Typing({"yes", "open sesame"}));
    // The version doesn't fit, so the "yes" goes to the error question and nothing is joined.
    // "open sesame" is left for the password question further down.
    ui().GetServer().SetRequiredOrvelVersion("of another world");
    Choose(ID_USER_JOIN_SAME);
    EXPECT_EQ(answers.titles, std::vector<wxString>{"Orvel error"});
    EXPECT_FALSE(server->HasGot("JOINBATTLE"));

    // With "*" the version is no obstacle, and the next question is the one for the password.
    ui().GetServer().SetRequiredOrvelVersion("*");
    Choose(ID_USER_JOIN_SAME);
    EXPECT_EQ(server->WaitForLine("JOINBATTLE"), "JOINBATTLE 7 open sesame");
}

TEST_F(ChatTest, TheMenusShowHowThingsAre)
{
    EnterMain();
    SelectBob();
    std::vector<bool> states;
    // Handles an event that opens a menu, and notes what the look finds in it. The MenuUser has to
    // exist before the event is sent, as the menu is open only while the event is handled. The
    // event is an rvalue reference so that callers can pass a temporary.
    const auto open = [&](const std::function<bool(wxMenu&)>& look, wxWindow& window, wxEvent&& event)
    {
        const MenuUser user([&](wxMenu& menu) { states.push_back(look(menu)); });
        window.ProcessWindowEvent(event);
    };
    // Notes two states per call: the check mark for joining automatically, then whether the
    // moderator's entry exists. Two calls give the four values compared at the end.
    const auto open_both = [&]
    {
        open([](wxMenu& menu) { return menu.IsChecked(ID_CHANNEL_AUTO_JOIN); }, Main(),
             wxCommandEvent(wxEVT_BUTTON, ID_CHANNEL_OPTIONS));
        open([](wxMenu& menu) { return menu.FindItem(ID_MODERATOR_KICK) != nullptr; },
             *wxWindow::FindWindowByName("NickListCtrl", &Main()), wxContextMenuEvent(wxEVT_CONTEXT_MENU));
    };
    open_both();
    // Both changes are made between the two rounds, so the menus have to look at the current state
    // each time they open.
    settings().AddChannelJoin("main", "");
    server->Send("CLIENTSTATUS ann 32");
    server->CatchUp();
    open_both();
    EXPECT_EQ(states, (std::vector{false, false, true, true}));
}

TEST_F(ChatTest, KeepsTheNewestLinesOfTenThousand)
{
    EnterMain();
    chatlook().history_length = 100;
    std::string lines;
    for (int i = 1; i <= 10000; ++i)
        lines += "SAID main bob line " + std::to_string(i) + "\n";
    // All lines go out in one piece with the request last, so its answer means that all ten
    // thousand have been handled.
    server->SendBytes(lines + "ACQUIREUSERID\n");
    ASSERT_TRUE(server->WaitForLine("USERID", std::chrono::seconds(30)));

    ChatOutput& output = OutputOf(Main());
    EXPECT_TRUE(Read().EndsWith("<bob> line 10000"));
    EXPECT_LE(output.GetLineCount(), 100);
    // Old lines may be dropped in batches, so the page may hold somewhat fewer than the limit, but
    // never more.
    EXPECT_GE(output.GetLineCount(), 80);
    // With 100 lines and 20 on the screen, the end is in view once the first visible line is 80,
    // since 80 + 20 >= 100.
    const auto last_is_shown = [&]
    { return output.GetFirstVisibleLine() + output.LinesOnScreen() >= output.GetLineCount(); };
    EXPECT_TRUE(last_is_shown());

    // Who reads older lines is left in peace; who comes back sees the newest again.
    output.SetFocus();
    ASSERT_TRUE(WaitForKeyboard(output));
    // Scrolls to the top. The next message has to be added without moving the view.
    wxUIActionSimulator().Char(WXK_HOME, wxMOD_CONTROL);
    LetEventsRun(50);
    server->Send("SAID main bob later");
    EXPECT_TRUE(Read().EndsWith("later"));
    EXPECT_FALSE(last_is_shown());
    wxUIActionSimulator().Char(WXK_END, wxMOD_CONTROL);
    LetEventsRun(50);
    server->Send("SAID main bob much later");
    // Called for its effect: it waits for the line and writes it, so that the view can follow.
    Read();
    EXPECT_TRUE(last_is_shown());

    // From the input line, too; and whoever says something wants to see what comes of it.
    Main().FocusInputBox();
    ASSERT_TRUE(WaitForKeyboard(FindControl<wxTextCtrl>(Main())));
    wxUIActionSimulator().Char(WXK_PAGEUP);
    LetEventsRun(50);
    EXPECT_FALSE(last_is_shown());
    wxUIActionSimulator().Text("hm");
    wxUIActionSimulator().Char(WXK_RETURN);
    // The server hasn't repeated the text, so sending it is itself what brings the view back to
    // the end.
    EXPECT_TRUE(WaitUntil(last_is_shown));

    // While the entry is checked, new lines are held back even when the page is told to write what
    // is waiting. Unchecking it writes them in the order they came.
    Choose(ID_TOGGLE_APPEND, true);
    server->Send("SAID main bob held 1");
    server->Send("SAID main bob held 2");
    EXPECT_TRUE(Read().EndsWith("much later"));
    Choose(ID_TOGGLE_APPEND, false);
    EXPECT_TRUE(Read().EndsWith("held 1\n<bob> held 2"));
}

TEST_F(ChatTest, LogsEachRoomInAFileOfItsOwn)
{
    Configure("/ChatLog/chatlog_enable", "1");
    EnterMain();
    // Logs lie in a folder named after the server, with one file per room.
    const wxString folder = settings().GetChatLogDir() + "/Test/";
    server->Send("SAID main bob grüß dich");
    // The text goes beyond ASCII, so this also checks that the file is written as UTF-8. Until the
    // file exists, the helper returns an empty string and the wait goes on.
    ASSERT_TRUE(WaitUntil([&] { return FileText(folder + "channel_main.txt").ends_with("<bob> grüß dich\n"); }));
    EXPECT_TRUE(FileText(folder + "channel_main.txt").starts_with("### Session Start at ["));

    // A channel's name is other people's text.
    server->Send("JOIN ../../evil");
    ASSERT_TRUE(WaitUntil([] { return ui().GetChannelChatPanel("../../evil"); }));
    ui().GetChannelChatPanel("../../evil")->ClientMessage("hello");
    // Slashes become underscores, so "../../evil" gives "channel_.._.._evil.txt", a plain name
    // that stays inside the folder.
    EXPECT_TRUE(WaitUntil([&] { return wxFileExists(folder + "channel_.._.._evil.txt"); }));

    Main().Say("/part");
    // Leaving has to write the end of the session before the command returns, as there is no wait
    // here.
    EXPECT_TRUE(FileText(folder + "channel_main.txt").ends_with("] \n \n \n"));
}

TEST_F(ChatTest, ShowsNewsOnTheTabs)
{
    EnterMain();
    // The new channel comes to the front, which leaves the main page behind it to collect news.
    server->Send("JOIN other");
    server->Send("CLIENTS other ann");
    ASSERT_TRUE(WaitUntil([] { return ui().GetChannelChatPanel("other"); }));
    LetEventsRun(20);

    // The mark can only rise while the page is unseen: somebody leaving gives 4, a message 6, and
    // a later join doesn't bring it back to 4.
    const std::pair<const char*, int> news[] = {
        {"LEFT main bob bye", 4},
        {"SAID main ChanServ hello", 6},
        {"JOINED main bob", 6},
        {"SAID main ann mine", 6},
    };
    for (const auto& [line, icon] : news)
    {
        server->Send(line);
        server->CatchUp();
        EXPECT_EQ(Main().GetIconHighlight(), icon) << line;
    }
    ui().GetMainWindow().GetChatTab().SelectChatPanel(&Main());
    // Turning to the page resets its mark, and a message that arrives while it is in view leaves
    // the mark as it is.
    EXPECT_EQ(Main().GetIconHighlight(), 2);
    server->Send("SAID main bob seen at once");
    server->CatchUp();
    EXPECT_EQ(Main().GetIconHighlight(), 2);

    // The page is still the active chat, but the options cover it, so a new message counts as
    // unseen.
    ui().GetMainWindow().ShowOptionsPage(OptionsPage::Chat);
    server->Send("SAID main bob unseen");
    server->CatchUp();
    EXPECT_EQ(Main().GetIconHighlight(), 6);
    auto& pages = dynamic_cast<wxAuiNotebook&>(*wxWindow::FindWindowById(MainWindow::NotebookId));
    // The outer notebook alone is switched here. The chat page inside it has to notice that it is
    // visible again.
    pages.SetSelection(pages.GetPageIndex(&ui().GetMainWindow().GetChatTab()));
    EXPECT_EQ(Main().GetIconHighlight(), 2);

    ASSERT_TRUE(WaitForKeyboard(Main()));
    wxUIActionSimulator().Text("and answered");
    wxUIActionSimulator().Char(WXK_RETURN);
    EXPECT_EQ(server->WaitForLine("SAY"), "SAY main and answered");
    // Control with page down goes to the next tab, and control, shift and tab go back. Both are
    // pressed from the input line, which mustn't swallow them.
    wxUIActionSimulator().Char(WXK_PAGEDOWN, wxMOD_CONTROL);
    EXPECT_TRUE(WaitUntil([] { return ui().GetActiveChatPanel() == ui().GetChannelChatPanel("other"); }));
    wxUIActionSimulator().Char(WXK_TAB, wxMOD_CONTROL | wxMOD_SHIFT);
    EXPECT_TRUE(WaitUntil([] { return ui().GetActiveChatPanel() == &Main(); }));

    ChatPanel& other = *ui().GetChannelChatPanel("other");
    server->Send("SAID other bob unseen");
    server->CatchUp();
    EXPECT_EQ(other.GetIconHighlight(), 6);
    // Removing the page in front brings the other one into view, and that has to clear its mark
    // just as a click on its tab would.
    ui().GetMainWindow().GetChatTab().RemoveChatPanel(&Main());
    EXPECT_EQ(ui().GetActiveChatPanel(), &other);
    EXPECT_EQ(other.GetIconHighlight(), 2);
}

/// With a server that answers by itself, and another person on it.
class TwoPeople : public ChatTest
{
protected:
    TwoPeople() : ChatTest(std::make_unique<LobbyPeer>(WorldOptions{})) {}
};

TEST_F(TwoPeople, MeetTalkAndPart)
{
    // The channel has to be in the settings before the client starts, since no line from the test
    // makes it join.
    Configure("/Channels/AutoJoin/Channel0/Name", "main");
    Start();
    ASSERT_TRUE(
        WaitUntil([] { return ui().HasServer() && ui().GetServer().IsOnline() && ui().GetChannelChatPanel("main"); }));

    // The second person is a bare connection that speaks the protocol directly, so his lines show
    // exactly what the server passes on.
    LineClient bob(server->Port());
    bob.Send("LOGIN bob Xr4ilOzQ4PCOq3aQ0qbuaQ== 3000 * Test 1");
    bob.Send("JOIN main");
    // The list of users is the server's reply to the join, so from here on bob may speak in the
    // channel.
    EXPECT_TRUE(bob.WaitForLine("CLIENTS"));
    bob.Send("SAY main hi");
    EXPECT_TRUE(WaitUntil([] { return Shown().EndsWith("<bob> hi"); }));

    bob.Send("SAYPRIVATE ann psst");
    MainChatTab& chats = ui().GetMainWindow().GetChatTab();
    ASSERT_TRUE(WaitUntil([&] { return chats.GetUserChatPanel("bob"); }));
    EXPECT_EQ(Shown(*chats.GetUserChatPanel("bob")), "<bob> psst");
    chats.GetUserChatPanel("bob")->Say("what?");
    EXPECT_EQ(bob.WaitForLine("SAIDPRIVATE"), "SAIDPRIVATE ann what?");

    Main().Say("/topic main Hello");
    EXPECT_TRUE(bob.WaitForLine("CHANNELTOPIC main ann"));
    Main().Say("/userban bob");
    // The command goes to ChanServ, and the server itself then removes bob. No reason was given,
    // which leaves the blank at the end.
    EXPECT_EQ(bob.WaitForLine("FORCELEAVECHANNEL"), "FORCELEAVECHANNEL main ann ");
    EXPECT_TRUE(WaitUntil([] { return Shown().Contains("** bob left the channel"); }));
    Main().Say("/userunban bob");
    bob.Send("JOIN main");
    // The server gives the list only to those it lets in, so this shows that the ban has been
    // lifted.
    EXPECT_TRUE(bob.WaitForLine("CLIENTS"));

    bob.Send("EXIT");
    // Waits for the last line of the farewell, so the one about being offline is already there for
    // the next check.
    EXPECT_TRUE(WaitUntil([&] { return Shown(*chats.GetUserChatPanel("bob")).EndsWith("** Server ** Chat closed."); }));
    EXPECT_TRUE(Shown(*chats.GetUserChatPanel("bob")).Contains("** User is now offline."));
}
