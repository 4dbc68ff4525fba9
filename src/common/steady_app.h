#pragma once

#include <wx/app.h>
#include <wx/timer.h>
#include <wx/weakref.h>

#include <functional>
#include <memory>
#include <vector>

class OpenQuestions;

/// An application that outlives an exception in any event handler: the operation ends, the program goes on.
class SteadyApp : public wxApp
{
public:
    SteadyApp();
    ~SteadyApp() override;

    /// Told what ended an operation, beside the log. For the tests: a program that carries on hides its faults.
    static inline std::function<void(const wxString& reason)> exception_watcher;

    bool Initialize(int& count, wxChar** arguments) override;
    bool OnExceptionInMainLoop() override;

    // wxWidgets guards clicks, timers and painting by itself, but not these two: socket events,
    // CallAfter, posted events and idle handlers.
    void ProcessPendingEvents() override;
    bool ProcessIdle() override;

    /// wxWidgets calls this when an event loop begins, and when the one above it has ended.
    void OnEventLoopEnter(wxEventLoopBase* loop) override;

    int FilterEvent(wxEvent& event) override;
    void CallEventHandler(wxEvtHandler* handler, wxEventFunctor& functor, wxEvent& event) const override;

    static OpenQuestions& Questions();

    /// For a window that has to go while one of its handlers may be waiting for a dialog or a popup menu: it is hidden
    /// at once, and destroyed when no handler is running. Until then no control or menu item reaches a handler in it.
    static void DestroyAfterHandlers(wxWindow& window);

    /// Debian's wxWidgets checks its callers, and would ask the player what to do.
    void OnAssertFailure(const wxChar* file, int line, const wxChar* function, const wxChar* condition,
                         const wxChar* message) override;

    /// Ends the program as a signal does: within a moment, and from below any dialog.
    static void AskToEnd();
    /// A signal has come, and nobody is there to answer a question.
    static bool IsAskedToEnd();

protected:
    /// From now on SIGTERM, SIGINT and SIGHUP cancel the open questions and end the main loop.
    void ListenForTheEnd();

private:
    void EndWhenAsked();
    bool IsInWaitingWindow(wxEvtHandler* handler) const;
    void DestroyWaitingWindows();

    mutable int m_running_handlers = 0;
    std::vector<wxWeakRef<wxWindow>> m_waiting_windows;
    std::unique_ptr<OpenQuestions> m_questions;
    wxTimer m_end_timer; ///< runs once the program is asked to end
};
