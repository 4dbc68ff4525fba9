/*
 * Sends server messages that carry a text of 100,000 letters in different places, such as chat,
 * topics, channel names and battle titles. After each message the longest line on show must stay
 * near longest_chat_line. A last message checks that a channel with a shortened name is still
 * found by its full one.
 */
#include "common/shorten.h"
#include "mainwindow/main_window.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "ui/ui.h"

#include <wx/tokenzr.h>

namespace
{
class LongTextsTest : public ProgramTest
{
};

size_t LongestShownLine()
{
    size_t longest = 0;
    for (const wxString& line : wxStringTokenize(ShownText(), "\n"))
        longest = std::max(longest, line.length());
    return longest;
}
} // namespace

TEST_F(LongTextsTest, OnlyTheirBeginningIsShown)
{
    LogIn({"ADDUSER bob DE 1", "JOIN main", "CLIENTS main ann bob"});
    const std::string text(100000, 'x');
    const std::string battle = "BATTLEOPENED 7 0 0 bob 127.0.0.1 8452 8 0 0 123 ";
    const std::string lines[] = {
        "SAID main bob " + text,
        "SERVERMSG " + text,
        "SERVERMSGBOX " + text,
        "JOINBATTLEFAILED " + text,
        "CHANNELTOPIC main bob 0 " + text,
        "JOIN " + text,
        battle + text + ".smf\t" + text + "\t" + text,
        "JOINBATTLE 7 0\nJOINEDBATTLE 7 ann\nSAIDBATTLE bob " + text,
    };
    for (const std::string& line : lines)
    {
        server->Send(line);
        server->CatchUp();
        LetEventsRun(20);
        // Allows 50 characters for what stands beside the text on its line. A failure shows 30
        // letters of the message, enough to tell its command.
        EXPECT_LE(LongestShownLine(), longest_chat_line + 50) << line.substr(0, 30);
    }
    // What is said there still finds its page.
    server->Send("SAID " + text + " bob hello in there");
    EXPECT_TRUE(WaitUntil([] { return ShownText().Contains("hello in there"); }));
}
