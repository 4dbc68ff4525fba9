#include "lobby/status_words.h"

#include "base/checks.h"

namespace
{

/// Where a field lies in a word.
struct Bits
{
    int first;
    int count;

    uint32_t Mask() const { return (1u << count) - 1; }
    int In(uint32_t word) const { return static_cast<int>(word >> first & Mask()); }
    uint32_t Of(int value) const { return (static_cast<uint32_t>(value) & Mask()) << first; }
};

constexpr Bits InGame{0, 1}, Away{1, 1}, Rank{2, 3}, Moderator{5, 1}, Bot{6, 1};

constexpr Bits Ready{1, 1}, Team{2, 4}, Ally{6, 4}, Player{10, 1}, Handicap{11, 7}, Sync{22, 2}, Side{24, 4};

constexpr Bits Red{0, 8}, Green{8, 8}, Blue{16, 8};

} // namespace

UserStatus UserStatusFromInt(uint32_t word)
{
    UserStatus status;
    status.in_game = InGame.In(word);
    status.away = Away.In(word);
    status.rank = Rank.In(word);
    status.moderator = Moderator.In(word);
    status.bot = Bot.In(word);
    return status;
}

uint32_t UserStatusToInt(const UserStatus& status)
{
    return InGame.Of(status.in_game) | Away.Of(status.away) | Rank.Of(status.rank) | Moderator.Of(status.moderator) |
           Bot.Of(status.bot);
}

UserBattleStatus BattleStatusFromInt(uint32_t word)
{
    UserBattleStatus status;
    status.ready = Ready.In(word);
    status.team = Team.In(word);
    status.ally = Ally.In(word);
    status.spectator = !Player.In(word);
    status.handicap = Handicap.In(word);
    status.sync = Sync.In(word);
    status.side = Side.In(word);
    return status;
}

uint32_t BattleStatusToInt(const UserBattleStatus& status)
{
    return Ready.Of(status.ready) | Team.Of(status.team) | Ally.Of(status.ally) | Player.Of(!status.spectator) |
           Handicap.Of(status.handicap) | Sync.Of(status.sync) | Side.Of(status.side);
}

wxColour ColourFromInt(uint32_t word)
{
    return wxColour(Red.In(word), Green.In(word), Blue.In(word));
}

int ColourToInt(const wxColour& colour)
{
    return static_cast<int>(Red.Of(colour.Red()) | Green.Of(colour.Green()) | Blue.Of(colour.Blue()));
}

NatType NatTypeFromInt(int number)
{
    ASSERT_EXCEPTION(number >= NAT_None && number <= NAT_Fixed_source_ports, "invalid value");
    return static_cast<NatType>(number);
}
