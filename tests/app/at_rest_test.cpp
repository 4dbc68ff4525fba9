/*
 * Checks the running program while nobody touches it. A filter over the wxWidgets events notes
 * which timers fire and which windows get idle events, and the tests count both after a stretch of
 * the event loop. The second test then drives the one timer by hand to reach the next save of the
 * settings.
 */
#include "base/read_file.h"
#include "lobby/user_actions.h"
#include "support/program_test.h"

#include <wx/eventfilter.h>
#include <wx/stdpaths.h>
#include <wx/timer.h>

#include <set>

namespace
{
class AtRestTest : public ProgramTest
{
};

/// Notes what wakes up.
class Wakened : public wxEventFilter
{
public:
    Wakened() { wxEvtHandler::AddFilter(this); }
    ~Wakened() override { wxEvtHandler::RemoveFilter(this); }

    std::set<wxTimer*> timers;
    std::set<const wxObject*> idle_windows;

private:
    int FilterEvent(wxEvent& event) override
    {
        if (event.GetEventType() == wxEVT_TIMER)
            timers.insert(&static_cast<wxTimerEvent&>(event).GetTimer());
        else if (event.GetEventType() == wxEVT_IDLE)
            idle_windows.insert(event.GetEventObject());
        // Lets the event go on to its usual handlers, so that watching it changes nothing.
        return Event_Skip;
    }
};
} // namespace

TEST_F(AtRestTest, OnlyTheProgramsTimerWakesIt)
{
    LogIn({"JOIN main", "CLIENTS main ann"});
    LetEventsRun(3000);
    const Wakened wakened;
    LetEventsRun(3000);
    EXPECT_EQ(wakened.timers.size(), 1u);
    EXPECT_LT(wakened.idle_windows.size(), 20u);
}

TEST_F(AtRestTest, AKilledProgramLosesNoMoreThanAMinute)
{
    LogIn();
    useractions().AddGroup("Rivals");
    LetEventsRun(1000);
    const Wakened wakened;
    LetEventsRun(300);
    ASSERT_EQ(wakened.timers.size(), 1u);
    wxTimer& ticks = **wakened.timers.begin();
    // Adds up the timer's interval instead of waiting for a minute. At 1000 ms, Notify would run
    // 61 times, as 60'000 itself still meets the condition.
    for (int passed = 0; passed <= 60'000; passed += ticks.GetInterval())
        ticks.Notify();
    const auto stored = ReadFileBytes(wxStandardPaths::Get().GetUserDataDir() + "/quennet.conf");
    EXPECT_TRUE(stored && stored->find("Rivals") != stored->npos);
}
