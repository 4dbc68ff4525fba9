/*
 * Finds a bot name that is still free by counting up the number at its end.
 */
#include "moxwell/battle/bot_names.h"

#include "moxwell/lobby/line.h"

bool FindDuplicate(const wxString& name, const std::vector<BotPtr>& bots)
{
    return std::ranges::any_of(bots, [&](const BotPtr& bot) { return bot->Name == name; });
}

int GetNumFromEnd(const wxString& text)
{
    return WholeInteger(text.substr(text.find_last_not_of("0123456789") + 1)).value_or(0);
}

wxString FindFreeBotName(const wxString& name, const std::vector<BotPtr>& bots)
{
    std::int64_t number = GetNumFromEnd(name);
    // Only the number's own digits are cut off, so leading zeros stay: "Bot007" has the stem
    // "Bot00" and goes on with "Bot008".
    const wxString stem = number > 0 ? name.Left(name.length() - std::to_string(number).length()) : name;
    number = std::max<std::int64_t>(number, 1);
    wxString free_name = name;
    while (FindDuplicate(free_name, bots))
        free_name = stem + std::to_string(++number);
    return free_name;
}
