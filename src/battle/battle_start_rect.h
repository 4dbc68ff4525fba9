#pragma once

/// Where an ally team may start: a rectangle in two-hundredths of the map, with the marks of what the host has not
/// announced yet.
struct BattleStartRect
{
    bool to_add = false;
    bool to_remove = false;
    bool to_resize = false;
    bool exists = false;

    int ally = 0;
    int top = 0;
    int left = 0;
    int right = 0;
    int bottom = 0;

    bool IsOk() const { return exists && !to_remove; }
};
