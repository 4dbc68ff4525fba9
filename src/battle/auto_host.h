#pragma once

#include <wx/string.h>

#include <chrono>

class Battle;
class User;

/// Lets the players run a battle that the local user hosts, through chat lines such as "!start" or "!balance".
class AutoHost
{
public:
    explicit AutoHost(Battle& battle);

    void SetEnabled(bool enabled) { m_enabled = enabled; }
    bool GetEnabled() const { return m_enabled; }

    /// Carries out the command in a plain chat line of the battle, at most one every five seconds.
    void HandleBattleChat(const wxString& nick, const wxString& message);
    void OnUserAdded(const User& user);
    /// The leaver is still in the battle's list.
    void OnUserRemoved(const User& user);

private:
    Battle& m_battle;
    bool m_enabled = false;
    std::chrono::steady_clock::time_point m_last_command_time;
};
