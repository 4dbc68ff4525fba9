/*
 * Runs the whole program inside the benchmark process, next to a scripted server it can log in to.
 * The first call to `Get` prepares content and preferences, starts wxWidgets by hand and yields
 * until the main window has finished its start. After that `BeginLogin` opens a connection and
 * `Receive` passes lines through it.
 */
#include "running_moxwell.h"

#include "moxwell/app/moxwell_app.h"
#include "moxwell/mainwindow/main_form.h"
#include "platform/registry/reg_key.h"
#include "support/own_display.h"

#include <wx/modalhook.h>

namespace
{
struct NoQuestions : wxModalDialogHook
{
    NoQuestions() { Register(); }
    int Enter(wxDialog*) override { return wxID_NO; }
};
} // namespace

RunningMoxwell& RunningMoxwell::Get()
{
    static RunningMoxwell program;
    return program;
}

RunningMoxwell::RunningMoxwell()
{
    NeedDisplay();
    Configure();
    wxApp::SetInstance(new MoxwellApp(content.GetPath()));
    int count = 0;
    wxEntryStart(count, static_cast<char**>(nullptr));
    m_loop = std::make_unique<wxEventLoop>();
    m_loop_is_active = std::make_unique<wxEventLoopActivator>(m_loop.get());
    m_server.while_waiting = [] { wxYield(); };

    // Answers No to modal dialogs during the start, which would otherwise wait for a player; it
    // lasts until the constructor returns.
    const NoQuestions no_questions;
    wxTheApp->CallOnInit();
    wxLog::EnableLogging(false);
    while (!MainForm->AfterCreateDone)
        wxYield();
}

RunningMoxwell::~RunningMoxwell()
{
    wxTheApp->OnExit();
    // The activator points to the loop, so it goes first.
    m_loop_is_active.reset();
    m_loop.reset();
    wxEntryCleanup();
}

void RunningMoxwell::Configure()
{
    content.AddSamples();
    std::filesystem::copy(PROGRAMS_FOLDER "/lobby", content.GetPath().utf8_string() + "/lobby",
                          std::filesystem::copy_options::recursive);
    RegKey preferences("HKEY_CURRENT_USER\\Software\\Moxwell\\Preferences");
    preferences.SetValue("Username", wxString("me"));
    for (const char* on : {"ScriptWarningMsgShown", "DisableAllSounds"})
        preferences.SetValue(on, 1L);
    for (const char* off : {"UseLogonForm", "EnableOrvelDownloader"})
        preferences.SetValue(off, 0L);
    RegKey("HKEY_CURRENT_USER\\Software\\Moxwell\\Forms\\TipsForm").SetValue("ShowTips", 0L);
}

void RunningMoxwell::BeginLogin()
{
    MainForm->TryToConnect("127.0.0.1", wxString() << m_server.Port(), true);
    m_server.WaitForLine("LOGIN");
    Receive("ACCEPTED me\nADDUSER me DE 3000\n");
}

void RunningMoxwell::Receive(const std::string& lines)
{
    // The program answers the added request after the lines before it, so its USERID shows that
    // they are handled.
    m_server.SendBytes(lines + "ACQUIREUSERID\n");
    if (!m_server.WaitForLine("USERID", std::chrono::minutes(5)))
        std::abort();
}
