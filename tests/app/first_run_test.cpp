/*
 * Starts the whole program with the firstrun setting at 1 and answers its dialogs from a script.
 * One test checks what such a start sets up in channels, groups, highlighted words and key
 * bindings. The other ends the session in the middle of it and reads the settings file. Both watch
 * when the first-run mark goes away.
 */
#include "base/read_file.h"
#include "common/steady_app.h"
#include "controls/message_box.h"
#include "settings/settings.h"
#include "support/answers.h"
#include "support/program_test.h"
#include "support/shown_text.h"
#include "support/window_test.h"

#include <wx/utils.h>

#include <fstream>

TEST_F(ProgramTest, TheFirstStartPreparesWhatAGameNeeds)
{
    // Tests run in the folder of their program.
    std::ofstream("quennet.global.conf") << "[Chat]\nHighlightedWords=clan\n";
    std::ofstream((wxGetHomeDir() + "/uikeys.txt").utf8_string()) << "bind a attack\n";
    Configure("/General/firstrun", "1");
    Answers player(wxID_OK);
    Start();

    ASSERT_TRUE(WaitUntil([] { return ShownText().Contains("reports some statistics"); }));
    // Without a focused window the cast gives null, so the wait goes on until the notice has the
    // focus.
    EXPECT_TRUE(WaitUntil([] { return dynamic_cast<CustomMessageBox*>(wxGetTopLevelParent(wxWindow::FindFocus())); }))
        << "Enter closes the notice";
    EXPECT_EQ(settings().GetNumChannelsJoin(), 2);
    EXPECT_EQ(settings().GetGroups().size(), 1u);
    EXPECT_EQ(settings().GetHighlightedWords(), "clan");
    EXPECT_TRUE(wxFileExists(settings().GetCurrentUsedDataDir() + "/uikeys.txt"));
    // The start alone leaves the mark standing; it is SaveSettings that takes it away.
    EXPECT_TRUE(settings().IsFirstRun());
    settings().SaveSettings();
    EXPECT_FALSE(settings().IsFirstRun());
}

TEST_F(ProgramTest, AFirstStartThatTheDesktopEndsIsRepeated)
{
    Configure("/General/firstrun", "1");
    const Answers end_of_session(
        [](wxDialog&)
        {
            // The end is asked for while the dialog is still open, and only then is the dialog
            // cancelled.
            SteadyApp::AskToEnd();
            return wxID_CANCEL;
        });
    Start();
    ASSERT_TRUE(WaitUntil([&] { return !end_of_session.titles.empty(); }));
    Quit();
    EXPECT_NE(ReadFileBytes(wxGetHomeDir() + "/.quennet/quennet.conf").value().find("firstrun=1"), std::string::npos);
}
