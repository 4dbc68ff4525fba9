#pragma once

#include <utility>

/// Gives a flag a value for as long as it lives, and then the one that it had.
class FlagGuard
{
public:
    FlagGuard(bool& flag, bool value) : m_flag(flag), m_before(std::exchange(flag, value)) {}
    ~FlagGuard() { m_flag = m_before; }
    FlagGuard(const FlagGuard&) = delete;
    FlagGuard& operator=(const FlagGuard&) = delete;

private:
    bool& m_flag;
    const bool m_before;
};
