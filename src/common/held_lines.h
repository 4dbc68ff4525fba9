#pragma once

#include <functional>

/// For as long as one of these lives, no line that was received is handled: they wait, in their order.
class HeldLines
{
public:
    HeldLines() { ++m_holders; }
    ~HeldLines();
    HeldLines(const HeldLines&) = delete;
    HeldLines& operator=(const HeldLines&) = delete;

    static bool AreHeld() { return m_holders > 0; }

    /// Runs the step now, or when nobody holds the lines any more. For a window that opens by itself and waits for the
    /// player: he would be cut off from the lobby until he has answered. The steps run one after the other.
    static void WhenFree(std::function<void()> step);
    /// Those that still wait, unless the lines are held.
    static void RunWaitingSteps();

private:
    static inline int m_holders = 0;
};
