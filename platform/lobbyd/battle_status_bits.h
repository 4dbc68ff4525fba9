#pragma once

/// A part of a battle status, which travels as one number.
struct Bits
{
    int shift;
    int mask;

    int In(int status, int value) const { return (status & ~(mask << shift)) | (value & mask) << shift; }
    int Of(int status) const { return status >> shift & mask; }
};

namespace StatusBits
{
constexpr Bits ready{1, 1};
constexpr Bits team{2, 15};
constexpr Bits ally{6, 15};
constexpr Bits player_mode{10, 1}; ///< 0 for a spectator
constexpr Bits handicap{11, 127};
constexpr Bits sync_state{22, 3};
constexpr Bits side{24, 15};

constexpr int synced = 1;
constexpr int unsynced = 2;
} // namespace StatusBits
