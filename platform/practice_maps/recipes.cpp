/*
 * Holds the data of the practice maps and no logic. The climates are palettes that recipes can
 * share; each recipe gets a copy, so they must be defined above the list. Terrain turns the rest
 * into land: it lays the landforms over the plain, adds noise, and gives each landform and start a
 * twin opposite the middle, so only one of each pair stands here.
 */
#include "recipes.h"

// clang-format off
namespace
{
// LandColour reaches the five land colours at heights of 0.02, 0.12, 0.45, 0.7 and 1. At 0.285,
// halfway from 0.12 to 0.45, a meadow is an even mix of the second and the third, 114, 141, 70,
// before woods, rock and light are added.
const Climate meadow = {{{{72, 140, 158}, {22, 58, 104}}},
    {{{186, 176, 128}, {104, 142, 66}, {124, 140, 74}, {134, 122, 92}, {206, 204, 196}}}, {112, 102, 88}, {44, 84, 42}};
// Water nears its deep colour along a tanh curve: at a height of -0.2 the red is 84 - 70 * 0.6 =
// 42.
const Climate tropics = {{{{84, 204, 200}, {14, 66, 132}}},
    {{{236, 222, 172}, {128, 166, 74}, {76, 132, 58}, {92, 116, 64}, {140, 128, 104}}}, {118, 106, 86}, {32, 92, 44}};
const Climate marsh = {{{{84, 116, 104}, {34, 62, 72}}},
    {{{112, 110, 70}, {108, 128, 62}, {132, 140, 76}, {128, 120, 84}, {150, 142, 120}}}, {98, 92, 72}, {52, 78, 44}};
// The shore is green and the next colour is sand, so the green shows just around water and is gone
// at a height of 0.12.
const Climate desert = {{{{70, 164, 156}, {26, 92, 122}}},
    {{{104, 136, 70}, {214, 178, 116}, {226, 186, 120}, {196, 146, 92}, {168, 120, 84}}}, {150, 104, 70}, {190, 150, 96}};
const Climate badlands = {{{{96, 136, 124}, {44, 84, 96}}},
    {{{150, 138, 88}, {190, 134, 88}, {182, 104, 64}, {204, 134, 86}, {220, 170, 122}}}, {116, 58, 42}, {128, 110, 62}};
const Climate ice = {{{{150, 192, 212}, {44, 88, 132}}},
    {{{196, 212, 222}, {214, 222, 230}, {226, 232, 238}, {200, 208, 220}, {244, 247, 252}}}, {92, 98, 112}, {62, 92, 86}};
// What is water elsewhere glows here, and the deep colour is the brighter one, so a crater shines
// most where it is deepest.
const Climate lava = {{{{214, 64, 16}, {255, 196, 60}}},
    {{{56, 32, 28}, {78, 68, 66}, {98, 86, 80}, {116, 96, 84}, {156, 140, 126}}}, {52, 44, 46}, {104, 66, 50}};
// Grey instead of blue, so that a hollow that sinks below 0 doesn't look like a lake.
const Climate moon = {{{{70, 72, 82}, {44, 46, 56}}},
    {{{84, 86, 96}, {122, 122, 128}, {150, 149, 150}, {178, 176, 172}, {214, 212, 206}}}, {132, 130, 132}, {108, 108, 118}};
} // namespace

// A landform is lift, width, from, to, distance. Without a second place it is round, with a
// distance it is a ring. In Coral_Atoll the plain at -0.45 is sea, 0.85 in the middle lifts an
// island to 0.4, and two cuts of -0.5 open four channels with their twins. Starts must lie within
// half the size: within 6 on a map 12 wide. A new name changes the land too, since it seeds the
// noise. The texts go into item.lua as they stand, so a quote would end them early, and the
// figures need no last comma.
const std::vector<Recipe> recipes = {
    {"Amber_Dunes", "Teo Brandvik", "Open sand around one oasis. Good for tanks.", 12, 12,
     "gravity = 110, maxmetal = 1.2, extractor = 100, wind = { 12, 28 }", desert, 0.38f, 0.3f,
     {{-0.55f, 1.2f, {0, 0}}, {0.5f, 0.6f, {-4.5f, 0.3f}, {-2.5f, 1}}, {0.45f, 0.6f, {0, -5}, {0.8f, -3}}},
     {{-4.3f, -4.3f}, {4.3f, -4.3f}}},
    {"Cinder_Crater", "Ilse Quandt", "The volcano is awake. Fight on its slopes.", 10, 10,
     "gravity = 140, maxmetal = 2.2, extractor = 80, wind = { 0, 6 }", lava, 0.3f, 0.3f,
     {{0.6f, 0.8f, {0, 0}, {0, 0}, 1.9f}, {-0.75f, 1.2f, {0, 0}}, {-0.45f, 0.25f, {1.8f, 1.6f}, {5, 4}}},
     {{-3.9f, -0.5f}, {-1.2f, -3.9f}, {3.2f, -3.2f}}},
    {"Coral_Atoll", "Marit Oss", "A ring of islands around a lagoon. Bring ships.", 16, 16,
     "tidal = 25, gravity = 120, maxmetal = 1.4, extractor = 90, wind = { 8, 20 }", tropics, -0.45f, 0.45f,
     {{0.62f, 1.4f, {0, 0}, {0, 0}, 5.3f}, {0.85f, 1.3f, {0, 0}}, {-0.5f, 0.6f, {4, 0}, {8, 0}}, {-0.5f, 0.6f, {0, 4}, {0, 8}}},
     {{-4.8f, -2.3f}, {-2.3f, -4.8f}, {2.3f, -4.8f}, {4.8f, -2.3f}}},
    {"Duel_Glade", "Marit Oss", "Small and quick, for two.", 6, 6,
     "tidal = 8, gravity = 130, maxmetal = 1.8, extractor = 60, wind = { 4, 14 }", meadow, 0.28f, 0.25f,
     {{-0.5f, 0.7f, {1.8f, -1.8f}}, {0.45f, 0.45f, {-0.2f, -1.6f}, {-0.4f, -0.9f}}},
     {{-2.1f, -2.1f}}},
    {"Eight_Crowns", "Runa Halvik", "A whole continent: room for eight against eight.", 24, 24,
     "tidal = 15, gravity = 120, maxmetal = 1, extractor = 110, wind = { 5, 22 }", meadow, 0.27f, 0.5f,
     {{-0.7f, 2.8f, {0, 0}}, {-0.8f, 3, {0, -13}}, {0.6f, 1.1f, {-5, -7}, {-4.5f, -2}}, {0.55f, 1.2f, {-5.5f, 3}, {-4, 8}}},
     {{-10, -9}, {-10, -3}, {-10, 3}, {-10, 9}, {-7.2f, -10.3f}, {-7.6f, -5.6f}, {-7.4f, 0.2f}, {-7.6f, 6.4f}}},
    {"Frostfang_Pass", "Runa Halvik", "Two valleys, one pass. Whoever holds it wins.", 8, 16,
     "tidal = 3, gravity = 130, maxmetal = 1.6, extractor = 80, wind = { 15, 30 }", ice, 0.25f, 0.35f,
     {{0.75f, 1.1f, {-4.5f, -1}, {-1.9f, -0.2f}}, {-0.55f, 1, {2.4f, -3.4f}}, {0.5f, 0.8f, {-4, -4.5f}}},
     {{-2, -6.6f}, {2, -6.6f}}},
    {"Greenwater_Valley", "Marit Oss", "A slow river between wooded hills, with two fords.", 16, 12,
     "tidal = 12, gravity = 120, maxmetal = 1.3, extractor = 90, wind = { 5, 18 }", meadow, 0.3f, 0.32f,
     {{-0.55f, 0.7f, {0, 0}, {1.8f, -6.5f}}, {0.3f, 0.45f, {0.2f, -3}, {1.6f, -3}}, {0.55f, 1, {-3.6f, -5}, {-3.2f, -2}}, {0.4f, 0.9f, {-4, 3.5f}}},
     {{-6.6f, -4.5f}, {-6.6f, -1.5f}, {-6.6f, 1.5f}, {-6.6f, 4.5f}}},
    {"Heron_Marsh", "Ilse Quandt", "Pools and reeds. Hovercraft feel at home.", 10, 10,
     "tidal = 6, gravity = 120, maxmetal = 0.9, extractor = 120, wind = { 2, 10 }", marsh, 0.04f, 0.42f,
     {{0.3f, 1.3f, {-4.5f, -4.5f}}, {0.3f, 1.3f, {4.5f, -4.5f}}},
     {{-3.6f, -3.6f}, {3.6f, -3.6f}}},
    {"Long_Shore", "Teo Brandvik", "A land bridge between two seas. The way is long.", 24, 8,
     "tidal = 22, gravity = 110, maxmetal = 1.1, extractor = 100, wind = { 10, 24 }", tropics, 0.3f, 0.4f,
     {{-0.9f, 2.4f, {-5, -4.6f}, {2, -5}}, {0.5f, 1, {-7, 2.5f}, {-5.8f, 0.5f}}},
     {{-10.6f, -2.6f}, {-10, 0}, {-10.6f, 2.6f}}},
    {"Pale_Basin", "Runa Halvik", "No air, no wind, and shells that fly far.", 12, 12,
     "gravity = 50, maxmetal = 2.5, extractor = 70, wind = { 0, 0 }", moon, 0.45f, 0.16f,
     {{0.35f, 0.4f, {0, 0}, {0, 0}, 2.4f}, {-0.35f, 2, {0, 0}}, {0.3f, 0.2f, {-4, 0.8f}, {-4, 0.8f}, 0.9f}, {-0.3f, 0.7f, {-4, 0.8f}},
      {0.25f, 0.16f, {-1, -4.4f}, {-1, -4.4f}, 0.6f}, {-0.25f, 0.5f, {-1, -4.4f}}},
     {{-4.4f, -4.4f}, {4.4f, -4.4f}}},
    {"Red_Mesa", "Teo Brandvik", "Table mountains above a deep canyon.", 14, 10,
     "gravity = 130, maxmetal = 1.7, extractor = 85, wind = { 6, 16 }", badlands, 0.45f, 0.45f,
     {{-0.45f, 0.8f, {0, 0}, {-2.5f, -5.5f}}, {0.4f, 1.3f, {2.4f, -2.4f}}},
     {{-5.8f, -3.4f}, {-5.6f, 0}, {-5.8f, 3.4f}}, 5},
    {"Sister_Isles", "Ilse Quandt", "Two islands, and nothing but water between them.", 16, 8,
     "tidal = 30, gravity = 120, maxmetal = 1.5, extractor = 90, wind = { 14, 26 }", meadow, -0.55f, 0.4f,
     {{1, 2.6f, {-5, -0.9f}, {-4.2f, 0.9f}}, {0.35f, 0.7f, {-3.8f, 0}}, {0.7f, 0.8f, {0, -2.6f}}},
     {{-5.6f, -1.6f}, {-5.2f, 1.6f}}},
};
// clang-format on
