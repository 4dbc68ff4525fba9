#pragma once

#include "common/held_lines.h"
#include "moxwell/forms/form.h"

#include <wx/timer.h>

#include <chrono>
#include <optional>

enum class WaitTask
{
    /// Switches the battle room to the mod `ModName`.
    ChangeMod,
    ReloadUnits,
    /// Learns `AcquiredUdpPort`; fails when the server doesn't tell it within five seconds.
    AcquireUdpPort,
    ReInitLib,
    RefreshReplays,
    ReloadMaps,
    LoadMinimaps,
};

/// The modal window that runs one long task and says what it is doing.
class TInitWaitForm : public Form<wxDialog>
{
public:
    TInitWaitForm();

    /// Sets text and task and shows the window modally. True when the task was done. The server's lines wait while
    /// content is loaded. A task that another one asks for is done under the window that is there.
    bool Run(WaitTask task, const wxString& caption, const wxString& mod_name = "");
    /// Meanwhile content is loaded without the window, which would swallow what the player is typing. So it is, too,
    /// while he is in another program.
    bool StaysUnseen = false;

    void ChangeCaption(const wxString& text);
    /// `wxID_OK` or `wxID_CANCEL`.
    void CloseInitWaitForm(int result);
    void OnUDPPortAcquiredMessage(int port);

    WaitTask InitWaitTask = WaitTask::ChangeMod;
    wxString ModName;
    wxStaticText* InfoLabel = nullptr;

private:
    /// False for a task that needs the window.
    static bool RunUnseen(WaitTask task, const wxString& mod_name);
    void FormShow() override;
    void FormHide() override;
    bool FormCloseQuery() override;
    void TakeStep();
    void StartTask();
    void GetUDPPortTimerTimer();
    void WMLoadNextMinimap();

    wxTimer GetUDPPortTimer;
    /// Lets the window be painted before each step.
    wxTimer m_step_timer;
    std::chrono::steady_clock::time_point m_udp_start;
    size_t m_next_map = 0;
    std::optional<HeldLines> m_held_lines;
};

/// `ReInitLib` behind this window; the game that was loaded is loaded again. False, after an error box, on failure.
bool ReInitLibWithDialog();

inline TInitWaitForm* InitWaitForm = nullptr;
/// A task is running.
inline bool InitWaitBusy = false;
