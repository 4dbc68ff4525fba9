#include "common/steady_app.h"

#include "common/open_questions.h"
#include "common/page_wheel.h"
#include "common/pasted_lines.h"

#include <glib-unix.h>
#include <gtk/gtk.h>
#include <wx/evtloop.h>
#include <wx/log.h>
#include <wx/panel.h>
#include <wx/toplevel.h>
#include <wx/utils.h>

#include <algorithm>
#include <csignal>
#include <exception>
#include <utility>

namespace
{
constexpr int milliseconds_between_tries = 100;

bool is_asked_to_end = false;

/// Counts one more for as long as it lives.
class Counted
{
public:
    explicit Counted(int& count) : m_count(++count) {}
    ~Counted() { --m_count; }

private:
    int& m_count;
};

/// The innermost one. A popup menu waits in a loop of its own, which wxWidgets has no way to end.
void CloseOpenMenu()
{
    GtkWidget* const grabbing = gtk_grab_get_current();
    if (GTK_IS_MENU_SHELL(grabbing))
        gtk_menu_shell_cancel(GTK_MENU_SHELL(grabbing));
}

/// When a window is hidden again before the window manager has reported its showing, wxWidgets takes that report for
/// the truth, and would never show it again.
bool UndoLateShowing(const wxShowEvent& event)
{
    auto* const window = dynamic_cast<wxTopLevelWindow*>(event.GetEventObject());
    if (!event.IsShown() || !window || gtk_widget_get_visible(window->GetHandle()))
        return false;
    window->wxWindowBase::Show(false);
    return true;
}

wxString DescribeCurrentException()
{
    try
    {
        throw;
    }
    catch (const std::exception& error)
    {
        return error.what();
    }
    catch (...)
    {
        return "unknown exception";
    }
}

/// wxWidgets' own pass also visits the windows that are only hidden: in Moxwell some thousand controls, after every
/// line of a chat. What waits in a hidden window for an idle moment is done in the first one after it is shown.
bool SendIdleEventsToShownWindows()
{
    bool needs_more = false;
    wxIdleEvent event;
    for (auto node = wxTopLevelWindows.GetFirst(); node; node = node->GetNext())
    {
        wxWindow* const window = node->GetData();
        if (window->IsShown() && !wxTheApp->IsScheduledForDestruction(window))
            needs_more |= window->SendIdleEvents(event);
    }
    wxUpdateUIEvent::ResetUpdateTime();
    return needs_more;
}

/// A click between the controls. wxWidgets would give the focus to one of the fields there, with all of its text
/// selected: what the player writes next would take its place.
void KeepFocus(wxMouseEvent& click)
{
    const auto* const place = dynamic_cast<wxWindow*>(click.GetEventObject());
    const bool is_between_controls =
        place->IsTopLevel() || (dynamic_cast<const wxPanel*>(place) && !gtk_widget_get_can_focus(place->m_focusWidget));
    click.Skip(!is_between_controls);
}
} // namespace

// The hook that is registered first is asked last: no other one answers what this has noted as open.
SteadyApp::SteadyApp() : m_questions(std::make_unique<OpenQuestions>()) {}

SteadyApp::~SteadyApp() = default;

bool SteadyApp::Initialize(int& count, wxChar** arguments)
{
    // On Wayland no window can choose its place, or open without taking the focus. It serves where there is no X
    // server, and where the player asks for it with GDK_BACKEND.
    gdk_set_allowed_backends("x11,*");
    // On some machines GDK loads a whole OpenGL driver, 50 MB, only to look for visuals that it never uses
    // here.
    wxSetEnv("GDK_GL", "disable");
    // Or each tick of a timer and each line of the server would send two events to each of 1,500 controls. Who needs
    // them asks for them.
    wxIdleEvent::SetMode(wxIDLE_PROCESS_SPECIFIED);
    wxUpdateUIEvent::SetMode(wxUPDATE_UI_PROCESS_SPECIFIED);
    const bool initialised = wxApp::Initialize(count, arguments);
    wxUnsetEnv("GDK_GL"); // not for the browser and the engine
    if (initialised)
    {
        LetControlsPassWheel();
        PasteIntoOneLine();
        Bind(wxEVT_LEFT_DOWN, &KeepFocus);
    }
    return initialised;
}

bool SteadyApp::OnExceptionInMainLoop()
{
    const wxString reason = DescribeCurrentException();
    wxLogMessage("operation ended: %s", reason);
    if (exception_watcher)
        exception_watcher(reason);
    return true;
}

void SteadyApp::ProcessPendingEvents()
{
    try
    {
        // What `CallAfter` calls is no handler to wxWidgets.
        const Counted running(m_running_handlers);
        wxApp::ProcessPendingEvents();
    }
    catch (...)
    {
        OnExceptionInMainLoop();
        WakeUpIdle();
    }
}

bool SteadyApp::ProcessIdle()
{
    try
    {
        m_questions->OnIdle();
        DestroyWaitingWindows();
        const bool needs_more = wxAppConsole::ProcessIdle();
        return SendIdleEventsToShownWindows() || needs_more;
    }
    catch (...)
    {
        OnExceptionInMainLoop();
        WakeUpIdle();
        return false;
    }
}

void SteadyApp::OnEventLoopEnter(wxEventLoopBase* loop)
{
    wxApp::OnEventLoopEnter(loop);
    if (loop)
        m_questions->OnLoopEntered(*loop);
}

int SteadyApp::FilterEvent(wxEvent& event)
{
    const wxEventType type = event.GetEventType();
    const bool is_done = (type == wxEVT_SHOW && UndoLateShowing(dynamic_cast<wxShowEvent&>(event))) ||
                         (type == wxEVT_MOUSEWHEEL && PassWheelToPage(dynamic_cast<wxMouseEvent&>(event)));
    return is_done ? Event_Processed : Event_Skip;
}

void SteadyApp::CallEventHandler(wxEvtHandler* handler, wxEventFunctor& functor, wxEvent& event) const
{
    if (event.IsCommandEvent() && event.GetEventType() != wxEVT_DESTROY && IsInWaitingWindow(handler))
        return;
    const Counted running(m_running_handlers);
    wxApp::CallEventHandler(handler, functor, event);
}

OpenQuestions& SteadyApp::Questions()
{
    return *dynamic_cast<SteadyApp&>(*wxTheApp).m_questions;
}

void SteadyApp::DestroyAfterHandlers(wxWindow& window)
{
    window.Hide();
    dynamic_cast<SteadyApp&>(*wxTheApp).m_waiting_windows.emplace_back(&window);
    wxWakeUpIdle();
}

bool SteadyApp::IsInWaitingWindow(wxEvtHandler* handler) const
{
    return std::ranges::any_of(m_waiting_windows, [handler](const wxWeakRef<wxWindow>& waiting)
                               { return waiting && waiting->IsDescendant(dynamic_cast<wxWindow*>(handler)); });
}

void SteadyApp::DestroyWaitingWindows()
{
    if (m_running_handlers > 0)
        return;
    for (const wxWeakRef<wxWindow>& window : std::exchange(m_waiting_windows, {}))
        if (window)
            window->Destroy();
}

void SteadyApp::OnAssertFailure(const wxChar* file, int line, const wxChar* function, const wxChar* condition,
                                const wxChar* message)
{
    wxLogMessage("wxWidgets assertion ( %s:%d ): %s: %s %s", file, line, function, condition, message ? message : L"");
}

void SteadyApp::AskToEnd()
{
    is_asked_to_end = true;
    // Again and again: below one question there may be another.
    dynamic_cast<SteadyApp&>(*wxTheApp).m_end_timer.Start(milliseconds_between_tries);
}

bool SteadyApp::IsAskedToEnd()
{
    return is_asked_to_end;
}

void SteadyApp::ListenForTheEnd()
{
    const auto on_signal = [](void*) -> gboolean
    {
        AskToEnd();
        return G_SOURCE_CONTINUE;
    };
    for (const int signal : {SIGTERM, SIGINT, SIGHUP})
        g_unix_signal_add(signal, on_signal, nullptr);
    // Whoever reads the messages may go before the program does.
    std::signal(SIGPIPE, [](int) {});

    m_end_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { EndWhenAsked(); });
}

void SteadyApp::EndWhenAsked()
{
    CloseOpenMenu();
    if (m_questions->IsEmpty())
        ExitMainLoop();
    else
        m_questions->Cancel();
}
