#pragma once

#include "lobby/user_status.h"

#include <cstdint>

/// The integers in which statuses and colours travel.

UserStatus UserStatusFromInt(uint32_t word);
uint32_t UserStatusToInt(const UserStatus& status);

/// The colour travels beside the word; a status read from a word is black.
UserBattleStatus BattleStatusFromInt(uint32_t word);
uint32_t BattleStatusToInt(const UserBattleStatus& status);

wxColour ColourFromInt(uint32_t word);
int ColourToInt(const wxColour& colour);

/// How the players of a battle get through their routers.
enum NatType
{
    NAT_None = 0,
    NAT_Hole_punching = 1,
    NAT_Fixed_source_ports = 2,
};

/// Throws `assert_exception` for a number that is no type.
NatType NatTypeFromInt(int number);
