/*
 * Plays through joining, leaving and hosting from the list of battles and checks which lines reach
 * the server. Answers stands in for the player at each dialog, and its "meanwhile" lets the server
 * or the connection change while a question is open. SentBy runs an action and returns the battle
 * lines it caused. Stored choices are configured before Enter, which starts the session with its
 * four battles.
 */
#include "battlelist/battle_list_test.h"

#include "chat/chat_panel.h"
#include "support/answers.h"

#include <wx/aui/auibook.h>
#include <wx/radiobut.h>
#include <wx/textctrl.h>
#include <wx/uiaction.h>

namespace
{
using Titles = std::vector<wxString>;

class BattleListFlowsTest : public BattleListPageTest
{
protected:
    /// What the program says about entering and leaving battles.
    Lines SentBy(const std::function<void()>& action)
    {
        // Everything received up to here is cut off below, so only what the action caused is
        // returned.
        const size_t before = server->Lines().size();
        action();
        // Some actions end the connection, and then there is nobody left to catch up with.
        if (ui().IsConnected())
            server->CatchUp();
        Lines lines = server->Lines();
        lines.erase(lines.begin(), lines.begin() + before);
        // Other traffic is dropped, so tests can compare whole lists without knowing about it.
        std::erase_if(
            lines, [](const std::string& line)
            { return !line.starts_with("JOINB") && !line.starts_with("OPENB") && !line.starts_with("LEAVEB"); });
        return lines;
    }

    Lines SentBy(const wxString& button)
    {
        return SentBy([&] { Press(Page(), button); });
    }

    Lines Join(const wxString& host)
    {
        Select(host);
        return SentBy("Join");
    }

    // Plays the server's side alone: ann is in bob's battle afterwards without having pressed
    // "Join".
    void EnterRoomOfBob() { Receive({"JOINBATTLE 1 " + ModHash(), "JOINEDBATTLE 1 ann"}); }

    /// Presses "Host" in the host dialog after the edit; gives up when that leaves it open. "Yes" to all else.
    static Answers::Rule Hosting(std::function<void(wxDialog&)> edit = [](wxDialog&) {})
    {
        return [edit](wxDialog& dialog)
        {
            if (dialog.GetTitle() != "Host new battle")
                return wxID_YES;
            // The dialog is not running yet when the rule is asked. The edit is therefore queued
            // for its event loop, and wxID_NONE leaves the dialog without an answer until then.
            dialog.CallAfter(
                [edit, &dialog]
                {
                    edit(dialog);
                    Press(dialog, "Host");
                    // Still modal means that hosting was refused. Cancelling lets ShowModal
                    // return, otherwise the test would hang.
                    if (dialog.IsModal())
                        Press(dialog, "Cancel");
                });
            return wxID_NONE;
        };
    }
};

TEST_F(BattleListFlowsTest, JoiningAsksWhatItHasTo)
{
    Enter();
    EXPECT_EQ(SentBy("Join"), Lines{}) << "nothing is selected";
    // Each case gives the host, the player's answers, the titles he should see and the lines that
    // should follow. A missing map is only a question, and eve's battle is joined all the same,
    // but a missing game stops fay's. The blank after the number remains when there is no
    // password. With nothing to type, the password dialog ends without a join.
    const struct
    {
        const char* host;
        Answers::Rule player;
        Titles questions;
        Lines sent;
    } cases[] = {
        {"bob", Answers::Typing({}), {}, {"JOINBATTLE 1 "}},
        {"dan", Answers::Typing({"sesame"}), {"Enter password"}, {"JOINBATTLE 2 sesame"}},
        {"dan", Answers::Typing({}), {"Enter password"}, {}},
        {"eve", Answers::Typing({}), {"Map not available"}, {"JOINBATTLE 3 "}},
        {"fay", Answers::Typing({}), {"Mod not available"}, {}},
    };
    for (const auto& [host, player, questions, sent] : cases)
    {
        const Answers answers(player);
        EXPECT_EQ(Join(host), sent) << host;
        EXPECT_EQ(answers.titles, questions) << host;
    }
}

TEST_F(BattleListFlowsTest, ABoxSaysWhyTheServerRefuses)
{
    Enter();
    Receive({"JOINBATTLEFAILED Wrong password", "OPENBATTLEFAILED Bad port"});
    // Both boxes are open together; the window name, made of title and message, tells them apart.
    for (const wxString text :
         {"Failed to join battle. Wrong password", "Failed to host new battle on server. Bad port"})
        EXPECT_TRUE(wxWindow::FindWindowByName("Server Message\n" + text)) << text;
}

TEST_F(BattleListFlowsTest, ThePlayerLeavesHisRoomOnlyIfHeAgrees)
{
    Enter();
    EnterRoomOfBob();
    {
        const Answers no(wxID_NO);
        EXPECT_EQ(Join("dan"), Lines{});
        EXPECT_EQ(SentBy("Host new..."), Lines{});
        // Titles(2, …) is the same title twice: one question for joining and one for hosting.
        EXPECT_EQ(no.titles, Titles(2, "Already in a battle"));
    }
    {
        Answers yes(wxID_YES);
        // The battle closes while the question is open. Not even LEAVEBATTLE may be sent then, or
        // ann would lose her room for nothing.
        yes.meanwhile = [&] { Receive({"BATTLECLOSED 3"}); };
        EXPECT_EQ(Join("eve"), Lines{}) << "nor for a battle that has closed";
    }
    // The first answer goes to the question about leaving, the second to the password. The room is
    // left before the other battle is joined.
    const Answers yes(Answers::Typing({"yes", "sesame"}));
    EXPECT_EQ(Join("dan"), (Lines{"LEAVEBATTLE", "JOINBATTLE 2 sesame"}));
}

// A selected battle would be joined again by the Return key if the keyboard went to the list after
// the kick. So the test types real keys into the chat across the kick and expects no line and no
// selection.
TEST_F(BattleListFlowsTest, WhoIsKickedWhileHeWritesDoesNotJoinAgain)
{
    Enter();
    dynamic_cast<wxAuiNotebook&>(*wxWindow::FindWindowById(MainWindow::NotebookId)).SetSelection(1);
    EXPECT_EQ(Join("bob"), Lines{"JOINBATTLE 1 "});
    EnterRoomOfBob();
    EXPECT_NE(List().GetSelectedIndex(), -1) << "his battle";
    // Simulated keys go to whatever has the focus, so the chat must have it first.
    ASSERT_TRUE(WaitForKeyboard(*ui().GetActiveChatPanel()));
    wxUIActionSimulator().Text("well");
    Receive({"FORCEQUITBATTLE", "LEFTBATTLE 1 ann"});
    ASSERT_TRUE(Shows("You were kicked from the battle!"));
    const auto write = []
    {
        // The first blank closes the notice.
        wxUIActionSimulator().Text(" played all");
        wxUIActionSimulator().Char(WXK_RETURN);
        // The keys arrive through the event loop and have to be handled before SentBy looks at the
        // lines.
        LetEventsRun(100);
    };
    EXPECT_EQ(SentBy(write), Lines{});
    EXPECT_EQ(List().GetSelectedIndex(), -1);
    EXPECT_TRUE(Shows("0 / 0"));
}

TEST_F(BattleListFlowsTest, NothingIsSentForWhatEndsBehindAQuestion)
{
    Enter();
    Answers answers(wxID_OK);
    answers.meanwhile = [&] { Receive({"REMOVEUSER dan"}); };
    EXPECT_EQ(Join("dan"), Lines{});

    // Comes last because the server is gone afterwards. The titles collected at the end cover both
    // questions.
    answers.meanwhile = [&]
    {
        LoseConnection();
        ui().Disconnect();
    };
    EXPECT_EQ(Join("eve"), Lines{});
    EXPECT_EQ(answers.titles, (Titles{"Enter password", "Map not available"}));
}

// The stored game is found although its case differs, 99 players are cut to 32, and the missing
// description is sent as "(none)". Being in bob's room costs a question, which Hosting answers
// with yes, and LEAVEBATTLE comes first.
TEST_F(BattleListFlowsTest, HostingSendsTheChoicesOfTheDialog)
{
    Configure("/Hosting/LastMod", "iron dawn 1.2");
    Configure("/Hosting/LastMap", "Twin_Rivers.smf");
    Configure("/Hosting/LastPort", "9000");
    Configure("/Hosting/LastPlayerNum", "99");
    Enter();
    EnterRoomOfBob();
    const Answers answers(Hosting(
        [](wxDialog& dialog)
        {
            Named<wxTextCtrl>(dialog, "password").SetValue("sesame");
            Click(*FindControls<wxRadioButton>(dialog).at(1));
        }));
    EXPECT_EQ(SentBy("Host new..."), (Lines{"LEAVEBATTLE", "OPENBATTLE 0 0 sesame 9000 32 " + ModHash() + " 1 " +
                                                               MapHash() + " Twin_Rivers.smf\t(none)\tIron Dawn 1.2"}));
}

// The first Return tries to host with the stored password, which is refused for its blank, and the
// focus moves to that field. What is typed replaces the old text in both fields, so neither "the
// last one" nor "two words" is left in the line.
TEST_F(BattleListFlowsTest, TheHostDialogIsFilledInWithTheKeyboardAlone)
{
    Configure("/Hosting/LastDescription", "the last one");
    Configure("/Hosting/LastPassword", "two words");
    Enter();
    const auto write = [](const char* text)
    {
        wxUIActionSimulator().Text(text);
        wxUIActionSimulator().Char(WXK_RETURN);
    };
    const Answers answers(
        [&](wxDialog& dialog)
        {
            if (dialog.GetTitle() == "Invalid password")
                return wxID_OK;
            dialog.CallAfter(
                [&]
                {
                    EXPECT_TRUE(WaitForKeyboard(dialog));
                    write("my game");
                    // Typing earlier would send the password into another field.
                    EXPECT_TRUE(WaitUntil([&] { return Named<wxTextCtrl>(dialog, "password").HasFocus(); }));
                    write("sesame");
                });
            return wxID_NONE;
        });
    const Lines sent = SentBy("Host new...");
    EXPECT_EQ(answers.titles, (Titles{"Host new battle", "Invalid password"}));
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_TRUE(sent[0].starts_with("OPENBATTLE 0 0 sesame ")) << sent[0];
    EXPECT_NE(sent[0].find("\tmy game\t"), std::string::npos) << sent[0];
}

TEST_F(BattleListFlowsTest, TheFirstBattleNeedsNoChoiceOfAGameAndAPortThatExists)
{
    // 84520 is above 65535, the highest port, so 8452 is offered instead. No game is stored, so
    // the first of the list is taken, and "*" is sent where there is no password.
    Configure("/Hosting/LastPort", "84520");
    Enter();
    const Answers answers(Hosting());
    const Lines sent = SentBy("Host new...");
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_TRUE(sent[0].ends_with("\t" + garvik().GetModList()[0].ToStdString())) << sent[0];
    EXPECT_TRUE(sent[0].starts_with("OPENBATTLE 0 0 * 8452 ")) << sent[0];
}

TEST_F(BattleListFlowsTest, HostingStopsAtWhatIsWrong)
{
    Configure("/Hosting/LastMod", "Deleted 1.0");
    Enter();
    Answers answers(Hosting());
    EXPECT_EQ(SentBy("Host new..."), Lines{});
    EXPECT_EQ(answers.titles.back(), "No mod selected.");

    settings().SetLastHostMod("Iron Dawn 1.2");
    // The fields of OPENBATTLE are separated by blanks, so a password with a blank would shift
    // those after it, and "*" already means that there is none.
    for (const char* password : {"two words", "*"})
    {
        settings().SetLastHostPassword(password);
        EXPECT_EQ(SentBy("Host new..."), Lines{});
        EXPECT_EQ(answers.titles.back(), "Invalid password");
        answers.titles.clear();
    }

    settings().SetLastHostPassword("");
    // The maps vanish while the dialog is open, so the check has to come after it closes.
    answers.meanwhile = [&]
    {
        std::filesystem::remove_all(content.GetPath().ToStdString() + "/maps");
        ui().ReloadGarvik();
    };
    EXPECT_EQ(SentBy("Host new..."), Lines{});
    EXPECT_TRUE(Shows("Couldn't find any maps"));

    answers.meanwhile = [&]
    {
        LoseConnection();
        ui().Disconnect();
    };
    // Here the connection is lost behind the open dialog; the next press finds the program offline
    // from the start.
    EXPECT_EQ(SentBy("Host new..."), Lines{});
    Press(Page(), "Host new...");
    EXPECT_TRUE(Shows("You cannot host a game while being offline.") && Shows("Connect to lobby server"));
}

// The test page answers, but the port in use by the lobby server fails its test, so nothing is
// sent. Once the page is gone the result is unknown, and the battle is opened with only a message.
// The stored map no longer exists, so the first one takes its place.
TEST_F(BattleListFlowsTest, HostingStopsOnlyForAPortThatFailsItsTest)
{
    auto test_page = std::make_unique<ScriptedServer>("HTTP/1.0 200 OK\r\nContent-Length: 0\r\n\r");
    const std::string taken_port = std::to_string(server->Port());
    Configure("/Hosting/LastMod", "Iron Dawn 1.2");
    Configure("/Hosting/LastMap", "Deleted.smf");
    Configure("/Hosting/TestHostPort", "1");
    Configure("/Hosting/LastPort", taken_port);
    Configure("/Endpoints/PortTest", "localhost:" + std::to_string(test_page->Port()));
    Enter();
    const Answers answers([host = Hosting()](wxDialog& dialog)
                          { return dialog.GetTitle() == "Host new battle" ? host(dialog) : wxID_NONE; });
    EXPECT_EQ(SentBy("Host new..."), Lines{});
    EXPECT_TRUE(Shows("the port you selected (" + taken_port + ") is unable"));

    test_page.reset();
    const Lines sent = SentBy("Host new...");
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_NE(sent[0].find(garvik().GetMap(0).name + "\t"), std::string::npos) << sent[0];
    EXPECT_TRUE(Shows("The server used for testing your port " + taken_port + " is unreachable."));
}
} // namespace
