#pragma once

#include "common/steady_app.h"

/// Moxwell's start and end, and what it hears before any window does: keys, mouse buttons and unhandled errors.
///
/// `OnInit` makes the windows; `TMainForm::WMAfterCreate` fills them once the event loop runs. Closing the main window
/// only asks for the end, as a signal does: `OnExit` stores everything, when no handler is running any more.
class MoxwellApp : public SteadyApp
{
public:
    /// Without a folder it is that of the executable.
    explicit MoxwellApp(const wxString& program_folder = {});

    bool OnInit() override;
    int OnExit() override;
    bool OnExceptionInMainLoop() override;
    int FilterEvent(wxEvent& event) override;

    /// Logs the exception that is being handled, and has the crash dialog show it. The main thread has no name.
    void ReportException(const wxString& thread);

private:
    void OnActivate(wxActivateEvent& event);

    const wxString m_program_folder;
};
