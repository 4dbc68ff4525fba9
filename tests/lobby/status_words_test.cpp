/*
 * Converts statuses, colours and NAT types to and from plain integers and compares the results
 * with known values. The status tables are read in both directions, so one row holds the encoder
 * and the decoder to the same layout. Fields() flattens a status into a tuple, and only the
 * members named there count in a comparison.
 */
#include "lobby/status_words.h"

#include "base/checks.h"

#include <wx/gdicmn.h>

#include <gtest/gtest.h>

#include <tuple>

namespace
{

constexpr uint32_t Bits(std::initializer_list<int> bits)
{
    uint32_t word = 0;
    for (const int bit : bits)
        word |= 1u << bit;
    return word;
}

auto Fields(const UserStatus& status)
{
    return std::tuple(status.in_game, status.away, status.rank, status.moderator, status.bot);
}

auto Fields(const UserBattleStatus& status)
{
    return std::tuple(status.ready, status.team, status.ally, status.spectator, status.handicap, status.sync,
                      status.side);
}

} // namespace

TEST(StatusWords, CarryAUsersStatus)
{
    // 45 is 1 + 4 + 8 + 32: in_game is bit 0, rank 3 stands in bits 2 to 4, and moderator is bit
    // 5.
    const std::pair<uint32_t, UserStatus> table[] = {
        {45, {true, false, 3, true, false}},
        {66, {false, true, 0, false, true}},
        {127, {true, true, 7, true, true}},
        {0, {}},
    };
    for (const auto& [word, status] : table)
    {
        EXPECT_EQ(Fields(UserStatusFromInt(word)), Fields(status)) << word;
        EXPECT_EQ(UserStatusToInt(status), word);
    }
    // Higher bits mean nothing.
    EXPECT_EQ(Fields(UserStatusFromInt(0x1ff80)), Fields(UserStatus{}));
}

TEST(StatusWords, CarryABattleStatus)
{
    UserBattleStatus player;
    player.ready = true;
    player.team = 3;
    player.ally = player.sync = player.side = 1;
    UserBattleStatus spectator;
    spectator.spectator = true;
    spectator.handicap = 100;
    spectator.sync = 2;

    // Bit 10 is set for a player and clear for a spectator. Handicap begins at bit 11, so 100 = 4
    // + 32 + 64 sets bits 13, 16 and 17.
    const std::pair<uint32_t, UserBattleStatus> table[] = {
        {Bits({1, 2, 3, 6, 10, 22, 24}), player},
        {Bits({13, 16, 17, 23}), spectator},
    };
    for (const auto& [word, status] : table)
    {
        EXPECT_EQ(BattleStatusToInt(status), word);
        EXPECT_EQ(Fields(BattleStatusFromInt(word)), Fields(status));
    }
    // Team has four bits and handicap seven: 16 comes back as 0, and 200 as 200 - 128 = 72.
    player.team = 16;
    player.handicap = 200;
    EXPECT_EQ(BattleStatusFromInt(BattleStatusToInt(player)).team, 0);
    EXPECT_EQ(BattleStatusFromInt(BattleStatusToInt(player)).handicap, 72);
}

TEST(StatusWords, CarryColoursAndNatTypes)
{
    EXPECT_EQ(ColourToInt(wxColour(255, 128, 0)), 33023);
    EXPECT_EQ(ColourToInt(*wxWHITE), 16777215);
    // The byte above blue is dropped.
    EXPECT_EQ(ColourFromInt(0xff000000 + 16 + 32 * 256 + 64 * 65536), wxColour(16, 32, 64));
    EXPECT_EQ(NatTypeFromInt(2), NAT_Fixed_source_ports);
    EXPECT_THROW(NatTypeFromInt(3), assert_exception);
    EXPECT_THROW(NatTypeFromInt(-1), assert_exception);
}
