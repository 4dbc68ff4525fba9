#pragma once

#include <functional>

/// For as long as one of these lives, the server's lines are not handled: they wait, in their order.
class HeldLines
{
public:
    HeldLines() { ++m_holders; }
    ~HeldLines();
    HeldLines(const HeldLines&) = delete;
    HeldLines& operator=(const HeldLines&) = delete;

    static bool AreHeld() { return m_holders > 0; }
    /// For what lets the player wait, while lines are held. The steps run one after the other.
    static void RunAfterwards(std::function<void()> step);

private:
    static inline int m_holders = 0;
};
