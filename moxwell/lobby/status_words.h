#pragma once

#include <cstdint>

/// Some neighbouring bits of a status word.
struct BitField
{
    int first_bit;
    int width;

    constexpr uint32_t Mask() const { return ((1u << width) - 1) << first_bit; }
    constexpr int Read(uint32_t word) const { return static_cast<int>((word & Mask()) >> first_bit); }
    /// The word with another value in this field; all other bits stay.
    constexpr uint32_t With(uint32_t word, int value) const
    {
        return (word & ~Mask()) | ((static_cast<uint32_t>(value) << first_bit) & Mask());
    }
};

/// The word of "CLIENTSTATUS" and "MYSTATUS".
namespace StatusBits
{
inline constexpr BitField InGame{0, 1};
inline constexpr BitField Away{1, 1};
inline constexpr BitField Rank{2, 3};
inline constexpr BitField Access{5, 1};
inline constexpr BitField Bot{6, 1};
} // namespace StatusBits

/// The word of "CLIENTBATTLESTATUS", "MYBATTLESTATUS", "ADDBOT" and "UPDATEBOT".
namespace BattleStatusBits
{
inline constexpr BitField Ready{1, 1};
inline constexpr BitField Team{2, 4};
inline constexpr BitField Ally{6, 4};
inline constexpr BitField Mode{10, 1};
inline constexpr BitField Handicap{11, 7};
inline constexpr BitField Sync{22, 2};
inline constexpr BitField Side{24, 4};
} // namespace BattleStatusBits

/// The values of `BattleStatusBits::Mode`.
enum PlayMode
{
    SpectatorMode = 0,
    PlayerMode = 1,
};

/// The values of `BattleStatusBits::Sync`.
enum SyncState
{
    SyncUnknown = 0,
    Synced = 1,
    Unsynced = 2,
};
