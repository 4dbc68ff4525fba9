/*
 * Starts and ends the program on the main thread and passes keys, clicks, activation and errors to
 * the code that handles them. Start-up goes from locale, logging and preferences to the splash
 * screen, the folders, the content library and at last the windows, since each stage uses the ones
 * before. Shutdown saves first, then stops the workers, and only then deletes windows, library and
 * globals. Until the windows exist, and again once the end is asked for, the event handlers here
 * leave MainForm alone.
 */
#include "moxwell/app/moxwell_app.h"

#include "base/globals_manager.h"
#include "base/locale.h"
#include "base/logging.h"
#include "common/guarded.h"
#include "common/open_questions.h"
#include "moxwell/app/command_line.h"
#include "moxwell/app/create_windows.h"
#include "moxwell/app/moxwell_thread.h"
#include "moxwell/app/version.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/update_installer.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/windows/exception_dialog.h"
#include "moxwell/windows/splash_screen_form.h"

#include <wx/image.h>
#include <wx/log.h>
#include <wx/socket.h>

namespace
{
const char* const data_folders[] = {
    "lobby/cache/online", "lobby/cache/maps",  "lobby/cache/mods",
    "lobby/logs",         "lobby/var/filters", "lobby/var/replayFilters",
};

CommandLine ReadCommandLine(wxArrayString arguments)
{
    // By convention the first argument is the program itself, not an option. RemoveAt needs an
    // existing element, hence the check.
    if (!arguments.empty())
        arguments.RemoveAt(0);
    const CommandLine options = CommandLine::Parse(arguments);
    if (options.has_wrong_server)
        MessageDlg("Wrong -server usage : -server localhost:8200", MessageKind::Warning);
    // These are static members because MainForm doesn't exist yet. The debug and log options are
    // stored in the object, so OnInit sets them after CreateWindows.
    TMainForm::WineMode = options.wine;
    TMainForm::MenuMode = options.menu;
    TMainForm::MenuDevMode = options.menu_development;
    TMainForm::ServerOverrideHost = options.server_host;
    TMainForm::ServerOverridePort = options.server_port;
    return options;
}

bool MakeDataFolders()
{
    try
    {
        for (const char* folder : data_folders)
            MakePath(ProgramFile(folder));
        return true;
    }
    catch (const std::runtime_error&)
    {
        MessageDlgAndWait("Unable to create directory. Program will now exit ...", MessageKind::Error);
        return false;
    }
}

bool StartContentLibrary()
{
    ShowStartStep("initializing garvik.dll ...");
    TMainForm::OrvelVersion = AcquireOrvelVersion();
    if (InitLib())
        return true;
    MessageDlgAndWait("Error initializing garvik.dll!", MessageKind::Error);
    return false;
}
} // namespace

MoxwellApp::MoxwellApp(const wxString& program_folder) : m_program_folder(program_folder)
{
    SetAppName("moxwell");
    SetAppDisplayName("Moxwell");
    // Deleting the last top-level window then doesn't end the main loop by itself.
    SetExitOnFrameDelete(false);
}

bool MoxwellApp::OnInit()
{
    UseProgramLocale();
    InitializeLoggingTargets();
    wxSocketBase::Initialize();
    wxInitAllImageHandlers();
    ListenForTheEnd();
    if (!m_program_folder.empty())
        SetProgramFolder(m_program_folder);

    TPreferencesForm::ReadPreferencesRecordFromRegistry(CurrentPreferences);
    const CommandLine options = ReadCommandLine(argv.GetArguments());
    SplashScreenForm = new TSplashScreenForm;
    SplashScreenForm->FadeIn(MoxwellVersion);
    // The second step runs only if the first succeeded, and each has told the user about its
    // failure. After false the toolkit neither enters the main loop nor calls OnExit, which would
    // need MainForm.
    if (!MakeDataFolders() || !StartContentLibrary())
        return false;

    ShowStartStep("creating forms ...");
    CreateWindows();
    SetTopWindow(MainForm);
    MainForm->DebugMode = options.debug;
    MainForm->LogToFile = options.log;
    Bind(wxEVT_ACTIVATE_APP, &MoxwellApp::OnActivate, this);

    ShowStartStep("Initializing ...");
    PostToMain([] { MainForm->WMAfterCreate(); });
    return true;
}

int MoxwellApp::OnExit()
{
    AskToEnd();
    Questions().Cancel();
    // Guarded, so that a failure while closing doesn't keep the steps below from running.
    Guarded([] { MainForm->FormClose(); });
    // Has to come before StopAllThreads: the main thread waits there and can't serve OnMain, so a
    // worker waiting for an answer would never end. TMoxwellThread::Entry catches the
    // MainThreadGone that releases it.
    CloseOnMain();
    StopAllThreads();
    Guarded(StopLobbyScripts);

    CloseSplash();
    DeletePendingObjects();
    MainForm->FormDestroy();
    DeleteWindows();
    DeleteAllTLWs();
    DeletePendingObjects();
    DeInitLib();
    DestroyGlobals();
    StartAgainIfUpdated();
    // What other threads have logged last: without the application the toolkit would put it into a box.
    wxLog::FlushActive();
    return 0;
}

bool MoxwellApp::OnExceptionInMainLoop()
{
    ReportException({});
    // True keeps the main loop running after the report.
    return true;
}

void MoxwellApp::ReportException(const wxString& thread)
{
    // The qualified call reaches the base class. Without it the override above would call this
    // method again, without end. Both lines need an exception that is still being handled, so call
    // this only from within a catch block.
    SteadyApp::OnExceptionInMainLoop();
    ReportCrash(std::current_exception(), thread);
}

int MoxwellApp::FilterEvent(wxEvent& event)
{
    const wxEventType type = event.GetEventType();
    const bool is_key = type == wxEVT_CHAR_HOOK;
    const bool is_mouse =
        type == wxEVT_LEFT_DOWN || type == wxEVT_RIGHT_DOWN || type == wxEVT_MIDDLE_DOWN || type == wxEVT_MOUSEWHEEL;
    if (!(is_key || is_mouse) || !MainForm || !MainForm->AfterCreateDone || IsAskedToEnd())
        return SteadyApp::FilterEvent(event);

    // A key that was a shortcut stops here; Event_Skip lets any other go on to its window. Mouse
    // events are only shown to the main form and then take the usual way.
    if (is_key)
        return MainForm->ApplicationEvents1ShortCut(static_cast<wxKeyEvent&>(event)) ? Event_Processed : Event_Skip;
    MainForm->ApplicationEvents1Message(static_cast<wxMouseEvent&>(event));
    return SteadyApp::FilterEvent(event);
}

void MoxwellApp::OnActivate(wxActivateEvent& event)
{
    event.Skip();
    if (!MainForm || IsAskedToEnd())
        return;
    if (event.GetActive())
        MainForm->ApplicationEvents1Activate();
    else
        MainForm->ApplicationEvents1Deactivate();
}
