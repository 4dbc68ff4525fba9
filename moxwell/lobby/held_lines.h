#pragma once

/// For as long as one of these lives, the server's lines are not handled: they wait, in their order.
class HeldLines
{
public:
    HeldLines() { ++m_holders; }
    ~HeldLines() { --m_holders; }
    HeldLines(const HeldLines&) = delete;
    HeldLines& operator=(const HeldLines&) = delete;

    static bool AreHeld() { return m_holders > 0; }

private:
    static inline int m_holders = 0;
};
