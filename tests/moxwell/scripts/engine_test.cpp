// Python's start and end, the hooks, the console, and scripts that misbehave.

#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/scripts/script_test.h"
#include "support/answers.h"

#include <wx/regex.h>

using Lines = std::vector<std::string>;

namespace
{
// Searches the first tab of the main window line by line, so a text that runs over a line break
// isn't found.
bool MainLogHas(const wxString& text)
{
    return std::ranges::any_of(MainForm->TabAt(0).RichEdit->GetLines(),
                               [&](const wxString& line) { return line.Contains(text); });
}
} // namespace

TEST_F(ScriptTest, SwitchedOffTheyOnlyAnnounceThemselves)
{
    // Scripts are off and the notice about them is still due; the prepared answer closes its box,
    // which would otherwise wait for a user.
    Configure("ScriptsEnabled2", 0);
    Configure("ScriptWarningMsgShown", 0);
    Answers answers(wxID_OK);
    Start();

    EXPECT_TRUE(WaitUntil([] { return CurrentPreferences.ScriptWarningMsgShown; }));
    EXPECT_FALSE(ScriptsRunning);
    Press("PythonScriptDebugForm.btReloadScripts");
    // With no Python running a hook must hand the line back unchanged, or the lobby would lose its
    // connection to the server's lines.
    EXPECT_EQ(ScriptHandleIn("PONG"), "PONG");
    EXPECT_EQ(Console(), "");
}

TEST_F(ScriptTest, BrokenPackageSwitchesThemOff)
{
    // The exit is raised while the script package loads. It must be reported like any other error
    // and switch scripts off, not end the program or stop the login.
    content.Write("lobby/Python/engine/handlers.py", "import sys\ndef load(): sys.exit(3)");
    LogIn();

    EXPECT_TRUE(CurrentPreferences.ScriptsDisabled);
    EXPECT_TRUE(MainLogHas("An error occured when initializing the scripts."));
    EXPECT_TRUE(ConsoleHas("SystemExit: 3"));
    EXPECT_TRUE(MainForm->AreWeLoggedIn());
}

TEST_F(ScriptTest, HooksPassFromScriptToScriptWhateverOneOfThemDoes)
{
    Install("a_unparsed", "def (");
    // This script fails on the very lines that the next one changes, so the test shows that an
    // exit in one script doesn't keep the line from the others.
    Install("b_exits", "import sys\ndef handleIn(line):\n  if 'ann' in line: sys.exit()\ndef onURLClick(url): 1 / 0");
    // An empty string drops a line, None leaves it as it is, and a value of another type is
    // ignored. Of an answer with a line break only the first line may go out: for TWO the server
    // gets ONE but never EXIT, so one call can't send two commands.
    Install("c_rewrites", R"(
def handleIn(line): return "" if "spam" in line else line.replace("ann", "jürgen")
def handleOut(line): return {"DROP": "", "TWO": "ONE\r\nEXIT", "NUMBER": 5}.get(line)
def handleCommand(text): return text == "quit"
def onStartOrvel(arguments): return "-window " + arguments if arguments else None
def onChatDblClick(tab, column, line): return (tab, column, line) == ("#main", 3, "hello")
)");
    // Its handleIn would raise an AssertionError if a dropped line still reached it; the check for
    // that error comes further down.
    Install("d_listens", R"(
heard = []
def onConnected(): heard.append("connected")
def onLogin(): heard.append("login")
def onLoggedIn(): heard.append("logged in")
def onDisconnect(): heard.append("disconnect")
def onClose(): print("closed after", heard)
def handleIn(line): assert "spam" not in line
)");
    // The name would shadow a module of Python's standard library, so the script is refused with a
    // hint.
    Install("json", "");
    LogIn({"ADDUSER ann DE 1", "ADDUSER spam DE 1"});

    EXPECT_TRUE(AllClients.Find(L"jürgen"));
    EXPECT_EQ(AllClients.size(), 2);
    // The words are sent in small letters, yet the hook looks them up in capitals: the command is
    // raised to upper case before the hook sees it. The rest of the line, with its double space,
    // is kept.
    EXPECT_EQ(
        SentBy([] { Python("for line in 'drop', 'two', 'number', 'say main Hi  there': api.SendProtocol(line)"); }),
        Lines({"ONE", "NUMBER", "SAY main Hi  there"}));
    EXPECT_EQ(SentBy([] { MainForm->ProcessCommand("quit", false); }), Lines());
    EXPECT_EQ(ScriptOnStartOrvel("script.txt"), "-window script.txt");
    EXPECT_EQ(ScriptOnStartOrvel(""), "");
    EXPECT_TRUE(ScriptOnChatDblClick("#main", 3, "hello"));
    EXPECT_FALSE(ScriptOnURLClick("http://localhost/"));
    for (const char* complaint : {"SyntaxError", "SystemExit", "ZeroDivisionError", "json.py needs another name"})
        EXPECT_TRUE(ConsoleHas(complaint));
    EXPECT_FALSE(ConsoleHas("AssertionError"));

    // The hook feeds its own line back in and so calls itself. The lobby has to cut this off with
    // a message before the stack runs out.
    Python(R"(
        handleIn = lambda line: api.HandleProtocol(line) or ""
        api.HandleProtocol("LOOP")
        del handleIn
    )");
    EXPECT_TRUE(ConsoleHas("without end"));

    Python("api.Disconnect()");
    Quit();
    // The closing bracket is left out of the searched text, so further events after the disconnect
    // do no harm.
    EXPECT_TRUE(
        content.Read("Moxwell_script_log.txt").find("closed after ['connected', 'login', 'logged in', 'disconnect'") !=
        std::string::npos);
}

TEST_F(ScriptTest, ConsoleLoadsReloadsAndKeepsALog)
{
    // The log starts anew with each run; the pattern at the end is anchored and leaves no room for
    // this text.
    content.Write("Moxwell_script_log.txt", "of the last run");
    Install("first", "print('Grüße', 1, end='!\\n')");
    Start();
    ASSERT_TRUE(WaitUntil([] { return !PythonScriptDebugForm->Output->IsEmpty(); }));

    Install("first", "print('changed')");
    Install("second", "print('new')");
    Press("PythonScriptDebugForm.btLoadNewScripts");
    // Only the new file was loaded. The changed text of first isn't printed until everything is
    // reloaded.
    EXPECT_EQ(Console(), L"Grüße 1!\nnew\n");
    Press("PythonScriptDebugForm.btClear");
    Press("PythonScriptDebugForm.btReloadScripts");
    EXPECT_EQ(Console(), "changed\nnew\n");
    Python("api.ReloadScript('second')");
    EXPECT_EQ(Console(), "changed\nnew\nnew\n");

    // Clearing the console doesn't touch the log, so the first lines are still expected. What one
    // load prints stays together, as changed and new do, and a blank line closes it.
    const wxRegEx log(
        L"^\r\n-{20}\r\n.+ - .+\r\n-{20}\r\n\r\nGrüße 1!\r\n\r\nnew\r\n\r\nchanged\r\nnew\r\n\r\nnew\r\n\r\n$");
    EXPECT_TRUE(log.Matches(wxString::FromUTF8(content.Read("Moxwell_script_log.txt"))));
}

TEST_F(ScriptTest, HookMayWaitForAThreadThatUsesTheLobby)
{
    LogIn();
    const Lines sent = SentBy(
        []
        {
            // The main thread sits in join while the other thread sends lines, asks for users and
            // creates a form. Those calls have to be served during the wait, or both would stand
            // still for good. An error in such a call has to be raised in the thread that made it.
            Python(R"(
                lock = threading.Lock()
                def handleOut(line):
                    with lock:
                        pass
                def work():
                    for number in range(3):
                        api.SendProtocol(f"SAY main {number}")
                    note(list(api.GetUsers()), gui.AddForm("Made", "By a thread", 2))
                    note(raises(ValueError, gui.AddEvent, "Nothing", "OnClick", "probe", "note"))
                thread = threading.Thread(target=work)
                thread.start()
                thread.join()
                same(notes, [(["bob"], True), ("There is no component Nothing",)])
            )");
        });
    EXPECT_EQ(sent, Lines({"SAY main 0", "SAY main 1", "SAY main 2"}));

    // While lines are sent and the lobby is asked, the thread holds what their hook needs; then a hook that waits does.
    Python(R"(
        def send_and_ask():
            for number in range(3):
                api.SendProtocol(f"SAY main {number}")
            note(len(api.GetUsers()))
        def locked(work):
            with lock:
                work()
        def wait_for(work):
            thread = threading.Thread(target=work)
            thread.start()
            thread.join()
    )");
    // In the first case the sending thread holds the lock that handleOut needs; in the second the
    // main thread holds it and waits for the sender. A call that waited for the hook to finish
    // would block in either case.
    for (const char* code :
         {"threading.Thread(target=locked, args=[send_and_ask]).start()", "locked(lambda: wait_for(send_and_ask))"})
    {
        // The condition compares the whole list, so notes from the previous round would spoil it.
        Python("notes.clear()");
        const auto run = [code]
        {
            Python(code);
            EXPECT_TRUE(WaitUntil([] { return Holds("notes == [(1,)]"); }));
        };
        EXPECT_EQ(SentBy(run), sent) << code;
    }

    // An action keeps its place behind what the thread has posted.
    Python(R"(
        def open_and_join():
            api.HandleProtocol("ADDUSER ann FR 1")
            api.HandleProtocol("BATTLEOPENED 7 0 0 ann 10.0.0.1 8452 8 0 0 5 Twin_Rivers.smf\tt\tIron Dawn 1.2")
            note(api.JoinBattle(7, ""))
        wait_for(open_and_join)
        same(notes[-1], (True,))
    )");
}

TEST_F(ScriptTest, ThreadsThatNeverEndDoNotHoldUpTheEnd)
{
    LogIn();
    // Four kinds of endless thread: one asks the lobby, one prints, one only computes and one
    // creates GUI objects. None of them is a daemon thread, so Python by itself would wait for
    // them when it ends.
    Python(R"(
        rounds = [0, 0, 0, 0]
        def for_ever(index, step):
            while True:
                step()
                rounds[index] += 1
        steps = api.GetUsers, lambda: print("busy") or time.sleep(0.001), lambda: None, lobbyscript.GUI
        for index, step in enumerate(steps):
            threading.Thread(target=for_ever, args=(index, step)).start()
    )");
    // Each thread has to get its turn; the lowest of the four counters decides.
    EXPECT_TRUE(WaitUntil([] { return Holds("min(rounds) > 20"); }));
    Receive({"ADDUSER ann DE 1"});
    EXPECT_TRUE(AllClients.Find("ann"));
    // The test passes only if this returns while the threads are still running.
    Quit();
}
