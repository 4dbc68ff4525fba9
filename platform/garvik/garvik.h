#pragma once

/// The interface of Garvik, the engine's content library: what is installed (maps, games, AIs, replays), and the
/// engine's configuration.
///
/// The library keeps one state for all its callers: the prepared game, the list of the last count, open files, the
/// Lua parser. Only one thread may call it at a time.
///
/// Texts are UTF-8 and end in a NUL. A returned text belongs to the library and holds until the next call.
/// Booleans are 0 and 1. An index or a handle that means nothing gives "", 0 or nothing at all.

/// What the library tells about a map. The caller lends the memory of both texts, `GarvikTextSize` bytes each.
struct GarvikMapInfo
{
    char* description;
    int tidalStrength;
    int gravity;
    float maxMetal;
    int extractorRadius;
    int minWind;
    int maxWind;
    int width; ///< in map units, 512 for each step of a map's size
    int height;
    int posCount;
    struct
    {
        int x;
        int y;
    } positions[16];
    char* author; ///< only `GetMapInfoEx` with version 1 reads and fills it
};

enum
{
    GarvikTextSize = 256,
    GarvikMinimapSize = 1024, ///< width and height of every minimap, in pixels of 16 bits (5 red, 6 green, 5 blue)
};

/// What `GetOptionType` gives.
enum GarvikOptionType
{
    GarvikBoolOption = 1,
    GarvikListOption,
    GarvikNumberOption,
    GarvikStringOption,
    GarvikSectionOption,
};

/// The functions stand in a namespace because some have very plain names; outside C++ they are called `Init`,
/// `GetMapCount` and so on.
#pragma GCC visibility push(default)
namespace Garvik
{
extern "C"
{
#define GARVIK_FUNCTION(result, name, arguments) result name arguments;
#include "garvik_exports.inc"
}
} // namespace Garvik
#pragma GCC visibility pop
