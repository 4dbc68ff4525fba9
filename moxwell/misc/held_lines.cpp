/*
 * Counts its living holders, and posts the waiting steps to the main thread when the last one
 * goes.
 */
#include "moxwell/misc/held_lines.h"

#include "common/guarded.h"
#include "moxwell/misc/on_main.h"

#include <utility>
#include <vector>

namespace
{
std::vector<std::function<void()>> waiting_steps;
} // namespace

HeldLines::~HeldLines()
{
    if (--m_holders > 0 || waiting_steps.empty())
        return;
    PostToMain(
        [steps = std::exchange(waiting_steps, {})]
        {
            // Guarded one by one, so each has its own guard.
            for (const auto& step : steps)
                Guarded(step);
        });
}

void HeldLines::RunAfterwards(std::function<void()> step)
{
    waiting_steps.push_back(std::move(step));
}
