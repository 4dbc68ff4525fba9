/*
 * Runs long loading tasks behind a small modal window, and reloads the archive scanner with its
 * help. `Run` shows the window, or does the work without it; once shown, the step timer leads to
 * `StartTask`. Most tasks then run in one go, while minimaps are loaded one per timer event and
 * the UDP port is awaited by sending datagrams. `InitWaitBusy` tells whether the task has begun,
 * and `FormHide` resets it with the timers for the next run.
 */
#include "moxwell/windows/init_wait_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/battle_state.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_item.h"
#include "moxwell/maps/map_scan.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/replays/replays_form.h"

namespace
{
using namespace std::chrono_literals;

constexpr int DatagramMilliseconds = 500;
constexpr auto UdpTimeLimit = 5s;
/// The task starts when the window has been painted, or after this time: a minimised program is never painted.
constexpr int MaxMillisecondsToAppear = 200;

/// These take turns with the event loop, and can be cancelled.
bool TakesSteps(WaitTask task)
{
    return task == WaitTask::AcquireUdpPort || task == WaitTask::LoadMinimaps;
}

void LoadContent(WaitTask task, const wxString& mod_name)
{
    switch (task)
    {
    case WaitTask::ChangeMod:
        return BattleForm->ChangeCurrentMod(mod_name);
    case WaitTask::ReloadUnits:
        return ReloadUnitList();
    case WaitTask::ReInitLib:
        ReInitLib();
        return;
    case WaitTask::RefreshReplays:
        ReplaysForm->InitVDTForRefresh();
        ReplaysForm->EnumerateReplayList();
        return ReplaysForm->TerminateVDTRefresh();
    case WaitTask::ReloadMaps:
        return ReloadMapList(false);
    // These need the event loop between their steps, so there is nothing to do in one go.
    case WaitTask::AcquireUdpPort:
    case WaitTask::LoadMinimaps:
        return;
    }
}
} // namespace

TInitWaitForm::TInitWaitForm() : Form("InitWaitForm", "Loading ...", {380, 90}, wxCAPTION)
{
    InfoLabel = NewLabel(this, "InfoLabel", "Loading ...", wxALIGN_CENTRE_HORIZONTAL);
    SetContent(this, Column({Spring(), InfoLabel, Spring()}));
    GetUDPPortTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { GetUDPPortTimerTimer(); });
    m_step_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { TakeStep(); });
    Bind(wxEVT_PAINT,
         [this](wxPaintEvent& event)
         {
             event.Skip();
             // The first painting cuts the wait short to 1 ms. Once the task has begun, painting
             // must leave the timer alone.
             if (!InitWaitBusy && m_step_timer.IsRunning())
                 m_step_timer.StartOnce(1);
         });
}

bool TInitWaitForm::Run(WaitTask task, const wxString& caption, const wxString& mod_name)
{
    // A window would disturb somebody who is busy elsewhere, so tasks that run in one go do
    // without it. Those that take steps get it even then, as they depend on its timers.
    const bool is_player_busy = StaysUnseen || !wxTheApp->IsActive();
    if (IsShown() || (is_player_busy && !TakesSteps(task)))
        return RunUnseen(task, mod_name);
    InitWaitTask = task;
    ModName = mod_name;
    ChangeCaption(caption);
    return ShowModal() == wxID_OK;
}

bool TInitWaitForm::RunUnseen(WaitTask task, const wxString& mod_name)
{
    const HeldLines held;
    LoadContent(task, mod_name);
    // For a task that takes steps nothing has been done, and false tells the caller so.
    return !TakesSteps(task);
}

void TInitWaitForm::ChangeCaption(const wxString& text)
{
    SetCaption(InfoLabel, text);
    FitContents();
}

void TInitWaitForm::CloseInitWaitForm(int result)
{
    CloseWith(result);
}

void TInitWaitForm::FormShow()
{
    if (InitWaitTask != WaitTask::AcquireUdpPort)
        m_held_lines.emplace();
    m_step_timer.StartOnce(MaxMillisecondsToAppear);
}

void TInitWaitForm::FormHide()
{
    InitWaitBusy = false;
    m_step_timer.Stop();
    GetUDPPortTimer.Stop();
    m_held_lines.reset();
}

bool TInitWaitForm::FormCloseQuery()
{
    // The user may close the window only during tasks that can stop between steps.
    return TakesSteps(InitWaitTask);
}

void TInitWaitForm::TakeStep()
{
    try
    {
        // The first call starts the task. Later ones come only from the minimaps, which alone set
        // this timer again.
        if (std::exchange(InitWaitBusy, true))
            WMLoadNextMinimap();
        else
            StartTask();
    }
    catch (...)
    {
        // Closed before the error travels on, or the modal window would stay open with no task
        // behind it.
        CloseInitWaitForm(wxID_CANCEL);
        throw;
    }
}

void TInitWaitForm::StartTask()
{
    if (InitWaitTask == WaitTask::AcquireUdpPort)
    {
        MyUdpSourcePort = 0;
        m_udp_start = std::chrono::steady_clock::now();
        // The first datagram goes out after 500 ms, so about nine are sent before the limit of 5
        // s.
        GetUDPPortTimer.Start(DatagramMilliseconds);
    }
    else if (InitWaitTask == WaitTask::LoadMinimaps)
    {
        m_next_map = 0;
        WMLoadNextMinimap();
    }
    else
    {
        LoadContent(InitWaitTask, ModName);
        // The player may be in another program by now. This one hears of it only after this handler.
        CallAfter(&TInitWaitForm::CloseInitWaitForm, wxID_OK);
    }
}

void TInitWaitForm::GetUDPPortTimerTimer()
{
    if (!MainForm->AreWeLoggedIn() || std::chrono::steady_clock::now() - m_udp_start > UdpTimeLimit)
        return CloseInitWaitForm(wxID_CANCEL);
    try
    {
        SendUDPStrEx(MainForm->Connection->GetPeerAddress(), MainForm->ServerUdpPort, MyUdpSourcePort,
                     MainForm->MyUsername);
    }
    catch (const std::runtime_error& error)
    {
        MainForm->AddMainLog("Error: " + wxString::FromUTF8(error.what()), Colors.Error);
        CloseInitWaitForm(wxID_CANCEL);
    }
}

void TInitWaitForm::OnUDPPortAcquiredMessage(int port)
{
    // An answer may arrive when the window has gone or is busy with another task; it is ignored
    // then.
    if (!InitWaitBusy || InitWaitTask != WaitTask::AcquireUdpPort)
        return;
    // Stored before closing, so the port is there when `Run` returns true.
    AcquiredUdpPort = port;
    CloseInitWaitForm(wxID_OK);
}

/// Each map is tried once: one whose minimap can't be read must not keep the window open.
void TInitWaitForm::WMLoadNextMinimap()
{
    while (m_next_map < MapItems.size() && MapItems[m_next_map]->MinimapLoaded)
        ++m_next_map;
    if (m_next_map >= MapItems.size())
        return CloseInitWaitForm(wxID_OK);
    // The index moves on before the loading, so even a map that throws isn't tried again. The
    // copied pointer keeps the map alive should `MapItems` change meanwhile.
    const std::shared_ptr<TMapItem> map = MapItems[m_next_map++];
    ChangeCaption("Loading minimap for " + map->MapName + " ...");
    // Paints the new caption now; otherwise it would wait until the loading is over.
    Update();
    map->LoadMinimap(false);
    // False if the window was closed during the loading; the timer must then stay off.
    if (InitWaitBusy)
        m_step_timer.StartOnce(1);
}

// Reloads the scanner and then the mod that was loaded before, if the reload left none and the mod
// is in the list again. The result of `Run` isn't needed, as `IsLibReady` tells how it went.
bool ReInitLibWithDialog()
{
    // Also one that the last reload didn't find: it may be back.
    static wxString archive;
    if (!GetLoadedMod().empty())
        archive = GetLoadedMod();
    InitWaitForm->Run(WaitTask::ReInitLib, "Initializing archive scanner ...");
    if (!IsLibReady)
    {
        ShowLibraryError();
        return false;
    }
    if (GetLoadedMod().empty() && ModArchiveList.Contains(archive))
        LoadMod(archive);
    return true;
}
