#pragma once

#include "moxwell/forms/form.h"

#include <wx/timer.h>

#include <chrono>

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

    /// Sets text and task and shows the window modally. True when the task was done; false at once while another runs.
    /// What the task throws is thrown on from here.
    bool Run(WaitTask task, const wxString& caption, const wxString& mod_name = "");

    /// While this is so, the server's lines must wait: they would act on content that is half loaded.
    bool IsLoadingContent() const;

    void ChangeCaption(const wxString& text);
    /// `wxID_OK` or `wxID_CANCEL`.
    void CloseInitWaitForm(int result);
    void OnUDPPortAcquiredMessage(int port);

    WaitTask InitWaitTask = WaitTask::ChangeMod;
    wxString ModName;
    wxStaticText* InfoLabel = nullptr;

private:
    void FormShow() override;
    void FormHide() override;
    void RunStep(void (TInitWaitForm::*step)());
    void StartTask();
    void GetUDPPortTimerTimer();
    void WMLoadNextMinimap();

    wxTimer GetUDPPortTimer;
    wxTimer m_step_timer;
    std::chrono::steady_clock::time_point m_udp_start;
    size_t m_next_map = 0;
    std::exception_ptr m_failure;
};

inline TInitWaitForm* InitWaitForm = nullptr;
/// A task is running.
inline bool InitWaitBusy = false;
