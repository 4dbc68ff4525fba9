/*
 * Checks that the program keeps going when something odd happens around its windows: an exception
 * in a posted call, a window hidden too early, a click on empty ground, a Wayland desktop beside
 * the X server. Posted calls and clicks pass through the real event loop, and the tests wait for
 * their effects. For the last case a socket plays the desktop's door, opened before the window
 * fixture and watched by a thread of its own.
 */
#include "support/controls.h"
#include "support/window_manager.h"
#include "support/window_test.h"

#include <wx/filefn.h>
#include <wx/textctrl.h>
#include <wx/utils.h>

#include <boost/asio/local/stream_protocol.hpp>
#include <gtest/gtest-spi.h>

#include <atomic>
#include <stdexcept>
#include <thread>

TEST_F(WindowTest, AnExceptionInAPostedCallEndsOnlyThatCall)
{
    const ExpectedException failure("no such battle");
    bool later_call_ran = false;
    frame->CallAfter([] { throw std::runtime_error("no such battle"); });
    frame->CallAfter([&] { later_call_ran = true; });
    EXPECT_TRUE(WaitUntil([&] { return later_call_ran; }));
    EXPECT_EQ(failure.count, 1);
}

TEST_F(WindowTest, AnExceptionThatNobodyExpectsFailsTheTest)
{
    frame->CallAfter([] { throw std::runtime_error("no such battle"); });
    // The pending call is run inside the macro, because it catches failures of its own statement
    // and not later ones.
    EXPECT_NONFATAL_FAILURE(wxTheApp->ProcessPendingEvents(), "no such battle");
}

TEST_F(WindowTest, AWindowThatIsHiddenBeforeTheDesktopHasShownItCanBeShownAgain)
{
    wxDialog brief(frame, wxID_ANY, "Brief");
    for (int turn = 0; turn < 3; ++turn)
    {
        ASSERT_TRUE(brief.Show());
        // The desktop's answer arrives, but is not looked at yet.
        wxGetMousePosition();
        // Each question for the mouse position waits for the X server's answer and thereby reads
        // in the events sent before it, without handling them.
        WaitForWindowManager();
        wxGetMousePosition();
        brief.Hide();
        LetEventsRun(50);
        ASSERT_FALSE(brief.IsShown());
    }
}

TEST_F(WindowTest, AClickBetweenTheControlsLeavesTheKeyboardWhereItIs)
{
    auto* page = new wxPanel(frame, wxID_ANY, {0, 0}, {300, 300});
    auto* path = new wxTextCtrl(page, wxID_ANY, "/games/orvel.exe", {10, 10});
    auto* name = new wxTextCtrl(frame, wxID_ANY, "", {350, 10});
    LetEventsRun(50);
    name->SetFocus();
    ASSERT_TRUE(WaitForKeyboard(*name));
    wxString written;
    // The first place lies on the panel, which is 300 wide, the second on the bare frame. The
    // letter after each click still has to reach the name: "ab", then "abab".
    for (const wxPoint& place : {wxPoint(150, 200), wxPoint(450, 200)})
    {
        wxUIActionSimulator().Text("a");
        ClickAt(frame->ClientToScreen(place));
        wxUIActionSimulator().Text("b");
        written += "ab";
        EXPECT_TRUE(WaitUntil([&] { return name->GetValue() == written; })) << name->GetValue();
        EXPECT_EQ(path->GetValue(), "/games/orvel.exe");
    }
}

TEST_F(WindowTest, TextKeepsForeignLetters)
{
    EXPECT_EQ(wxString::FromUTF8("Jürgen").ToStdString(), "Jürgen");
}

/// A door to a Wayland desktop, as each player's session has one.
class WaylandDoor
{
    using Protocol = boost::asio::local::stream_protocol;

public:
    WaylandDoor()
    {
        // A Wayland client looks in this folder for "wayland-0" unless told another name. The
        // acceptor below already listens there when this body runs.
        wxSetEnv("XDG_RUNTIME_DIR", wxGetCwd());
        m_door.async_accept([this](boost::system::error_code, const Protocol::socket&) { has_visitor = true; });
        m_porter = std::jthread([this] { m_context.run(); });
    }
    // Without a visitor the thread would stay in run, and joining it would never end. The thread
    // is the last member, so it is joined while the context and the door still exist.
    ~WaylandDoor() { m_context.stop(); }

    std::atomic<bool> has_visitor = false;

private:
    boost::asio::io_context m_context;
    Protocol::acceptor m_door{m_context, std::string(wxGetCwd() + "/wayland-0")};
    std::jthread m_porter;
};

// The door is the first base, so it stands before the window fixture is built.
class WaylandSessionTest : public WaylandDoor, public WindowTest
{
};

TEST_F(WaylandSessionTest, WindowsOpenOnTheXServer)
{
    EXPECT_FALSE(has_visitor);
}
