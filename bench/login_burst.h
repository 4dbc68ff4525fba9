#pragma once

#include <string>

inline std::string Nick(int number)
{
    return "[Clan" + std::to_string(number % 50) + "]Player" + std::to_string(number);
}

/// What a server with so many users sends after a login: everybody, a battle for every tenth or so, with some of the
/// others in it, and what everybody is doing.
inline std::string LoginBurst(int users, int users_per_battle = 10)
{
    std::string lines;
    for (int i = 0; i < users; ++i)
        lines += "ADDUSER " + Nick(i) + " DE 3000\n";
    for (int i = 0; i < users; i += users_per_battle)
    {
        const std::string battle = std::to_string(i / users_per_battle);
        lines += "BATTLEOPENED " + battle + " 0 0 " + Nick(i) + " 10.0.0.1 8452 16 0 0 1234 Map " +
                 std::to_string(i % 300) + "\tsome title\tGame One\n";
        for (int member = i + 1; member <= i + users_per_battle / 2; ++member)
            lines += "JOINEDBATTLE " + battle + " " + Nick(member) + "\n";
    }
    for (int i = 0; i < users; ++i)
        lines += "CLIENTSTATUS " + Nick(i) + " " + std::to_string(4 * (i % 7)) + "\n";
    return lines + "LOGININFOEND\n";
}
