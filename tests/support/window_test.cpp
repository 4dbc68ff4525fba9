/*
 * Lets a test drive the toolkit without a main loop: the waiting functions handle events in steps
 * of 5 ms, and the fixture uses them for its own start and end. Handlers set during static
 * initialisation turn asserts and escaped exceptions into test failures. An ExpectedException puts
 * itself before the exception handler and passes on what it doesn't know, so nested ones must end
 * in reverse order.
 */
#include "support/window_test.h"

#include "base/globals_manager.h"
#include "common/steady_app.h"
#include "support/bare_toolkit.h"
#include "support/window_manager.h"

#include <wx/log.h>
#include <wx/utils.h>

void FailOnAssert(const wxString& file, int line, const wxString& function, const wxString& condition,
                  const wxString& message)
{
    ADD_FAILURE() << file << ":" << line << ": " << function << ": " << condition << " " << message;
}

/// From the start: tests without a window use the toolkit, too.
[[maybe_unused]] const auto handler_before = wxSetAssertHandler(FailOnAssert);

[[maybe_unused]] const auto& watcher = SteadyApp::exception_watcher = [](const wxString& reason)
{ ADD_FAILURE() << "an exception ended an event handler: " << reason; };

ExpectedException::ExpectedException(const wxString& part_of_reason) : m_watcher_before(SteadyApp::exception_watcher)
{
    // The handler keeps the address of this object, so the object has to stay where it is.
    SteadyApp::exception_watcher = [this, part_of_reason](const wxString& reason)
    {
        if (reason.Contains(part_of_reason))
            ++count;
        else
            m_watcher_before(reason);
    };
}

ExpectedException::~ExpectedException()
{
    SteadyApp::exception_watcher = m_watcher_before;
}

namespace
{
void HandleEvents()
{
    wxTheApp->ProcessPendingEvents();
    wxYield();
}

void HandleEventsFor(int milliseconds)
{
    for (int passed = 0; passed < milliseconds; passed += 5)
    {
        HandleEvents();
        wxMilliSleep(5);
    }
}

void HandleAnswersOfDesktop()
{
    // Asking for the mouse sends off what the toolkit has collected, and fetches what has come for it.
    wxGetMousePosition();
    WaitForWindowManager();
    wxGetMousePosition();
    HandleEvents();
}
} // namespace

void LetEventsRun(int milliseconds)
{
    HandleAnswersOfDesktop();
    HandleEventsFor(milliseconds);
    HandleAnswersOfDesktop();
}

bool WaitUntil(const std::function<bool()>& condition, int milliseconds)
{
    // Adds up the pauses and not the time that handlers take, so a busy machine gets longer than
    // the number says.
    for (int passed = 0; passed < milliseconds && !condition(); passed += 10)
        HandleEventsFor(10);
    return condition();
}

bool WaitForKeyboard(wxWindow& window)
{
    return WaitUntil(
        [&]
        {
            auto* const top = dynamic_cast<wxTopLevelWindow*>(wxGetTopLevelParent(&window));
            return top && top->IsActive() && window.IsDescendant(wxWindow::FindFocus());
        });
}

WindowTest::WindowTest()
{
    StartBareToolkit();
    m_loop = std::make_unique<wxGUIEventLoop>();
    m_loop_is_active = std::make_unique<wxEventLoopActivator>(m_loop.get());
    frame = new wxFrame(nullptr, wxID_ANY, "test", wxDefaultPosition, wxSize(900, 700));
    frame->Show();
    WaitUntil([this] { return frame->IsActive(); });
    LetEventsRun(100);
}

WindowTest::~WindowTest()
{
    // As a program ends: the windows still use the globals when they go.
    const std::vector<wxWindow*> windows(wxTopLevelWindows.begin(), wxTopLevelWindows.end());
    // Destroying a window can change the toolkit's list, hence the loop over a copy.
    for (wxWindow* window : windows)
        window->Destroy();
    // Destroy() puts off the deletion of a frame until events are handled, so this must come
    // before the globals go.
    LetEventsRun(20);
    DestroyGlobals();
    // The activator puts the former loop back when it ends, and needs its own loop until then.
    m_loop_is_active.reset();
    m_loop.reset();
    wxEntryCleanup();
}
