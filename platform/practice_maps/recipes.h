#pragma once

#include <array>
#include <complex>
#include <string>
#include <vector>

/// On a map, in the squares in which players count its size: east and south of its middle.
using Place = std::complex<float>;

/// Red, green and blue from 0 to 255.
using Colour = std::array<float, 3>;

struct Climate
{
    std::array<Colour, 2> water; ///< shallow, deep
    std::array<Colour, 5> land;  ///< from the shore to the peaks
    Colour rock;                 ///< of steep slopes
    Colour growth;               ///< of woods, or whatever else covers patches of flat land
};

/// Lifts the ground near a line, or at a distance around it: a hill, a ridge, a river, the rim of a crater.
struct Landform
{
    float lift;
    float width;
    Place from;
    Place to = from;
    float distance = 0;
};

/// All that a map is made from. Heights go from the water at 0 to the peaks at 1. Maps are fair: each landform and
/// start position has a twin opposite the middle.
struct Recipe
{
    std::string name;
    std::string author;
    std::string description;
    int width;
    int height;
    std::string figures; ///< the rest of its `item.lua`
    Climate climate;
    float ground;    ///< the height of the plain
    float roughness; ///< how far it goes up and down
    std::vector<Landform> landforms;
    std::vector<Place> starts;
    int terraces = 0;
};

extern const std::vector<Recipe> recipes;
