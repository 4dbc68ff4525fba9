#pragma once

#include <map>

/// One level of a list's sorting.
struct SortOrderItem
{
    int column = 0;
    int direction = 1;

    bool operator==(const SortOrderItem&) const = default;
};

/// Level 0 is the first key.
using SortOrder = std::map<int, SortOrderItem>;
