/*
 * Counts the living holders and queues steps while there are any; the last destructor has the
 * application run the queue later, outside the destructor.
 */
#include "common/held_lines.h"

#include "common/guarded.h"

#include <wx/app.h>

#include <deque>
#include <utility>

namespace
{
std::deque<std::function<void()>> waiting_steps;
} // namespace

HeldLines::~HeldLines()
{
    if (--m_holders == 0 && !waiting_steps.empty())
        wxTheApp->CallAfter(&HeldLines::RunWaitingSteps);
}

void HeldLines::WhenFree(std::function<void()> step)
{
    if (AreHeld())
        waiting_steps.push_back(std::move(step));
    else
        step();
}

void HeldLines::RunWaitingSteps()
{
    // The next holder may have come first, also during a step.
    while (!AreHeld() && !waiting_steps.empty())
    {
        const std::function<void()> step = std::move(waiting_steps.front());
        // Taken out before it runs, as a step may lead back into this function.
        waiting_steps.pop_front();
        Guarded(step);
    }
}
