#include "app/quennet_app.h"

#include "app/first_run.h"
#include "app/qn_global_evt_handler.h"
#include "app/startup_migrations.h"
#include "app/translation_helper.h"
#include "base/checks.h"
#include "base/globals_manager.h"
#include "base/locale.h"
#include "base/logging.h"
#include "base/system_util.h"
#include "chat/main_chat_tab.h"
#include "common/guarded.h"
#include "content/igarvik.h"
#include "mainwindow/main_window.h"
#include "replay/replay_tab.h"
#include "settings/settings.h"
#include "torrent/torrent_wrapper.h"
#include "ui/ui.h"
#include "update/updater.h"

#include <wx/fs_arc.h>
#include <wx/image.h>
#include <wx/msgdlg.h>
#include <wx/socket.h>
#include <wx/utils.h>

#include <utility>

namespace
{
constexpr int timer_id = 101;
constexpr int milliseconds_per_tick = 100;
constexpr int most_ticks_before_greeting = 20;
constexpr int ticks_between_savings = 600;
} // namespace

QuennetApp::QuennetApp()
{
    // The folder of the settings and the catalogue of the texts are named after it.
    SetAppName("quennet");
    SetAppDisplayName("Quennet");
}

QuennetApp::~QuennetApp() = default;

bool QuennetApp::OnInit()
{
    UseProgramLocale();
    InitializeLoggingTargets();
    wxSocketBase::Initialize();
    LOG_ENTRY();
    wxInitAllImageHandlers();
    wxFileSystem::AddHandler(new wxArchiveFSHandler);

    const bool first_run = settings().IsFirstRun();
    settings().SetFirstRunGoesOn(first_run);
    if (first_run)
        MergeSiteDefaults();
    m_translations = std::make_unique<wxTranslationHelper>(*this, GetExecutableFolder() + "/locale");
    m_translations->Load();
    if (!first_run)
    {
        MigrateSettings();
        ResetOutdatedCache();
    }

    // Worker threads post to it: it has to be there before the first of them.
    globalevents();
    ui().ReloadGarvik();
    ui().GetMainWindow().GetChatTab().Bind(wxEVT_PAINT, &QuennetApp::OnMainWindowPainted, this);
    ui().ShowMainWindow();
    if (settings().GetTorrentAutoStartMode() == TorrentStartsWithProgram)
        torrent().ConnectToTracker(0);

    ListenForTheEnd();
    m_timer = std::make_unique<wxTimer>(this, timer_id);
    Bind(wxEVT_TIMER, &QuennetApp::OnTimer, this, timer_id);
    m_timer->Start(milliseconds_per_tick);
    ui().GetMainWindow().GetReplayTab().ReloadList();
    return true;
}

void QuennetApp::OnMainWindowPainted(wxPaintEvent& event)
{
    event.Skip();
    ui().GetMainWindow().GetChatTab().Unbind(wxEVT_PAINT, &QuennetApp::OnMainWindowPainted, this);
    CallAfter(&QuennetApp::Greet);
}

void QuennetApp::Greet()
{
    if (std::exchange(m_has_greeted, true))
        return;
    if (settings().IsFirstRun())
    {
        RunFirstTimeSetup();
        // The desktop may have ended it: then the player hasn't seen all of its questions.
        settings().SetFirstRunGoesOn(IsAskedToEnd());
    }
    else
        ui().Connect();
    // Last: its question would fall among those of a first run.
    updater().CheckAutomatically();
}

void QuennetApp::OnTimer(wxTimerEvent& event)
{
    if (IsAskedToEnd())
        return;
    // A window that is minimised or tiny is never painted.
    if (m_ticks++ == most_ticks_before_greeting)
        CallAfter(&QuennetApp::Greet);
    // A crash or a power cut costs no more than the last minute's changes.
    if (m_ticks % ticks_between_savings == 0)
        settings().SaveSettings();
    ui().OnUpdate(event.GetInterval());
}

int QuennetApp::OnExit()
{
    LOG_ENTRY();
    m_timer->Stop();
    // While everything that they ask is still there. The windows store their look as they go.
    Guarded([] { ui().Disconnect(); });
    Guarded([] { torrent().DisconnectFromTracker(); });
    DeleteAllTLWs();
    DeletePendingObjects();

    m_translations.reset();
    settings().SaveSettings();
    // Ends the content layer's worker too, which must not outlive the binding.
    garvik().FreeGarvikLib();
    DestroyGlobals();
    // What other threads have logged last: without the application the toolkit would put it into a box.
    wxLog::FlushActive();
    return 0;
}

void QuennetApp::OnFatalException()
{
    wxMessageBox(_("The application has generated a fatal error and will be terminated\nGenerating a bug report is not "
                   "possible\n\nplease get a wxWidgets library that supports wxUSE_DEBUGREPORT"),
                 _("Critical error"), wxOK | wxICON_ERROR);
}

bool QuennetApp::SelectLanguage()
{
    wxArrayString names;
    wxArrayLong languages;
    int selection = -1;
    m_translations->GetInstalledLanguages(names, languages, selection);
    if (!m_translations->AskUserForLanguage(names, languages, selection))
        return false;
    m_translations->Save();
    return true;
}
