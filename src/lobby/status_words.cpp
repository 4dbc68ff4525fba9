/*
 * Packs statuses and colours into integers and unpacks them again. Each Bits constant gives a
 * field's place once, and both directions use it, so a changed position can't make reading and
 * writing disagree.
 */
#include "lobby/status_words.h"

#include "base/checks.h"

namespace
{

/// Where a field lies in a word.
struct Bits
{
    int first;
    int count;

    // A count of 3 gives (1 << 3) - 1 = 7. The count must stay below 32, the width of the shifted
    // value.
    uint32_t Mask() const { return (1u << count) - 1; }
    int In(uint32_t word) const { return static_cast<int>(word >> first & Mask()); }
    // Masks before shifting, so a value that is too big loses its high bits and can't spill into
    // the next field: team 17 is written as 1.
    uint32_t Of(int value) const { return (static_cast<uint32_t>(value) & Mask()) << first; }
};

constexpr Bits in_game{0, 1}, away{1, 1}, rank{2, 3}, moderator{5, 1}, bot{6, 1};

constexpr Bits ready{1, 1}, team{2, 4}, ally{6, 4}, player{10, 1}, handicap{11, 7}, sync_state{22, 2}, side{24, 4};

constexpr Bits red{0, 8}, green{8, 8}, blue{16, 8};

} // namespace

UserStatus UserStatusFromInt(uint32_t word)
{
    UserStatus status;
    status.in_game = in_game.In(word);
    status.away = away.In(word);
    status.rank = rank.In(word);
    status.moderator = moderator.In(word);
    status.bot = bot.In(word);
    return status;
}

uint32_t UserStatusToInt(const UserStatus& status)
{
    return in_game.Of(status.in_game) | away.Of(status.away) | rank.Of(status.rank) | moderator.Of(status.moderator) |
           bot.Of(status.bot);
}

UserBattleStatus BattleStatusFromInt(uint32_t word)
{
    UserBattleStatus status;
    status.ready = ready.In(word);
    status.team = team.In(word);
    status.ally = ally.In(word);
    // The bit marks a player, so the sense is turned round: a word of 0 means a spectator.
    status.spectator = !player.In(word);
    status.handicap = handicap.In(word);
    status.sync = sync_state.In(word);
    status.side = side.In(word);
    return status;
}

uint32_t BattleStatusToInt(const UserBattleStatus& status)
{
    return ready.Of(status.ready) | team.Of(status.team) | ally.Of(status.ally) | player.Of(!status.spectator) |
           handicap.Of(status.handicap) | sync_state.Of(status.sync) | side.Of(status.side);
}

wxColour ColourFromInt(uint32_t word)
{
    return wxColour(red.In(word), green.In(word), blue.In(word));
}

int ColourToInt(const wxColour& colour)
{
    // Red is the lowest byte: red 255, green 128, blue 0 gives 255 + 128 * 256 = 33023. The top
    // byte stays 0, so the result is never negative.
    return static_cast<int>(red.Of(colour.Red()) | green.Of(colour.Green()) | blue.Of(colour.Blue()));
}

NatType NatTypeFromInt(int number)
{
    ASSERT_EXCEPTION(number >= NAT_None && number <= NAT_Fixed_source_ports, "invalid value");
    return static_cast<NatType>(number);
}
