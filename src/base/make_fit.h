#pragma once

#include <wx/gdicmn.h>

/// The largest size with the proportions of `size` that fits into the bounds; `size` is at least 1 x 1.
inline wxSize MakeFit(const wxSize& size, const wxSize& bounds)
{
    if (bounds.x <= 0 || bounds.y <= 0)
        return {0, 0};
    const int width = size.x * bounds.y / size.y;
    return width > bounds.x ? wxSize(bounds.x, size.y * bounds.x / size.x) : wxSize(width, bounds.y);
}
