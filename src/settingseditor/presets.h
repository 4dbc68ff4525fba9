/*
 * Gives the numbers that one simple choice sets for many keys. The position of a level's name is
 * the column to read in each row: "medium" is column 2 of `quality_levels`, where `Shadows` is 0.
 * Keys are plain text here, so the compiler won't notice one that no table of controls has.
 */
#pragma once

#include <wx/translation.h>

#include <array>

// What the choices of the simple mode stand for.

/// The value of one key at each level of a choice.
template <typename Value, size_t level_count>
struct level_preset
{
    const char* key;
    // Too many values stop the build, but missing ones at the end silently become 0. After adding
    // a level, extend every row.
    std::array<Value, level_count> values;
};

inline constexpr std::array detail_levels = {wxTRANSLATE("low"), wxTRANSLATE("medium"), wxTRANSLATE("high")};
inline constexpr std::array quality_levels = {wxTRANSLATE("very low"), wxTRANSLATE("low"), wxTRANSLATE("medium"),
                                              wxTRANSLATE("high"), wxTRANSLATE("very high")};

// clang-format off
inline constexpr level_preset<int, detail_levels.size()> detail_presets[] = {
    {"ShadowMapSize", {1024, 4096,  8192}},
    {"TreeRadius",    { 600, 1900,  3000}},
    {"GroundDetail",  {  20,   70,   120}},
    {"UnitLodDist",   { 100,  350,   600}},
    {"GrassDetail",   {   0,    5,    10}},
    {"GroundDecals",  {   0,    0,     1}},
    {"UnitIconDist",  { 100,  550,  1000}},
    {"MaxParticles",  { 100, 9950, 20000}},
};

// `FSAA` and `FSAALevel` belong together: the switch is 1 just where the level is above 0.
inline constexpr level_preset<int, quality_levels.size()> quality_presets[] = {
    {"DepthBufferBits", {16, 16, 16, 24, 24}},
    {"ReflectiveWater", { 0,  0,  1,  3,  2}}, // in the order of `water_renderer_choices`
    {"Shadows",         { 0,  0,  0,  0,  1}},
    {"3DTrees",         { 0,  1,  1,  1,  1}},
    {"AdvSky",          { 0,  0,  0,  0,  1}},
    {"DynamicSky",      { 0,  0,  0,  0,  1}},
    {"SmoothPoints",    { 0,  1,  1,  1,  1}},
    {"SmoothLines",     { 0,  0,  1,  1,  1}},
    {"FSAA",            { 0,  0,  0,  0,  1}},
    {"FSAALevel",       { 0,  0,  0,  0,  1}},
    {"AdvUnitShading",  { 0,  0,  0,  1,  1}},
};

// The texture size is 0 at the two levels where `BumpWaterReflection` is 0 as well.
inline constexpr level_preset<int, quality_levels.size()> water_presets[] = {
    {"BumpWaterReflection",        {0, 0,   1,   1,   1}},
    {"BumpWaterRefraction",        {0, 1,   1,   1,   2}},
    {"BumpWaterShoreWaves",        {0, 0,   0,   1,   1}},
    {"BumpWaterUseDepthTexture",   {0, 1,   1,   1,   1}},
    {"BumpWaterTexSizeReflection", {0, 0, 128, 256, 512}},
    {"BumpWaterBlurReflection",    {0, 0,   0,   0,   1}},
};
// clang-format on

inline constexpr level_preset<float, quality_levels.size()> water_anisotropy_preset = {"BumpWaterAnisotropy",
                                                                                       {0, 0, 2, 4, 6}};

struct Resolution
{
    const char* text;
    int width;
    int height;
    // 1 for the sizes that span two screens side by side, otherwise 0: 2048 x 768 is twice 1024 x
    // 768.
    int dual_screen;
};

inline constexpr Resolution resolution_choices[] = {
    {"800 x 600", 800, 600, 0},
    {"1024 x 768", 1024, 768, 0},
    {"1152 x 864", 1152, 864, 0},
    {"1280 x 960", 1280, 960, 0},
    {"1280 x 1024", 1280, 1024, 0},
    {"1600 x 1200", 1600, 1200, 0},
    {"1280 x 800 (widescreen)", 1280, 800, 0},
    {"1440 x 900 (widescreen)", 1440, 900, 0},
    {"1680 x 1050 (widescreen)", 1680, 1050, 0},
    {"1920 x 1200 (widescreen)", 1920, 1200, 0},
    {"2048 x 768 (dual-screen)", 2048, 768, 1},
    {"2560 x 1024 (dual-screen)", 2560, 1024, 1},
    {"3200 x 1200 (dual-screen)", 3200, 1200, 1},
};
