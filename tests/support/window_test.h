#pragma once

#include <wx/evtloop.h>
#include <wx/frame.h>

#include <gtest/gtest.h>

#include <functional>
#include <memory>

/// Handles events for so long; clicks and keys sent by `wxUIActionSimulator` arrive meanwhile.
void LetEventsRun(int milliseconds);

/// Handles events until the condition holds, and says whether it did within the time.
bool WaitUntil(const std::function<bool()>& condition, int milliseconds = 15000);

/// Handles events until the player's keys reach this window or a control in it, and says whether they do. `HasFocus`
/// alone is true before the desktop has given the keyboard to the dialog, and a key that comes too early is lost.
bool WaitForKeyboard(wxWindow& window);

/// For `wxSetAssertHandler`.
void FailOnAssert(const wxString& file, int line, const wxString& function, const wxString& condition,
                  const wxString& message);

/// An exception that ends an event handler fails the test, unless one of these lives that names it.
class ExpectedException
{
public:
    explicit ExpectedException(const wxString& part_of_reason);
    ~ExpectedException();

    /// How often it has come.
    int count = 0;

private:
    std::function<void(const wxString&)> m_watcher_before;
};

/// The toolkit running with an empty frame on a display of the test's own. An assert of the toolkit fails the test.
class WindowTest : public testing::Test
{
protected:
    WindowTest();
    ~WindowTest() override;

    wxFrame* frame;

private:
    // The toolkit takes it for granted that one is active.
    std::unique_ptr<wxGUIEventLoop> m_loop;
    std::unique_ptr<wxEventLoopActivator> m_loop_is_active;
};
