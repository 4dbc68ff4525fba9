#pragma once

#include "moxwell/lobby/records.h"

/// "NAME STATUS COLOUR", with which "ADDBOT" and "UPDATEBOT" begin. The status says that the bot plays: other programs
/// would take it for a spectator, and start the game without its team.
inline wxString BotParameters(const TBot& bot)
{
    const auto status = static_cast<int>(BattleStatusBits::Mode.With(bot.BattleStatus, PlayerMode));
    return wxString::Format("%s %d %d", bot.Name, status, bot.TeamColor);
}
