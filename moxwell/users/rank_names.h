#pragma once

#include <wx/string.h>

#include <algorithm>
#include <array>

inline constexpr std::array RankNames = {"Newbie",      "Beginner",           "Average", "Above average",
                                         "Experienced", "Highly experienced", "Veteran"};

/// The server knows higher ranks than there are names.
inline wxString RankName(int rank)
{
    return RankNames[std::clamp<int>(rank, 0, RankNames.size() - 1)];
}
