#pragma once

#include "recipes.h"

/// The land that a recipe makes. It is the same each time.
class Terrain
{
public:
    explicit Terrain(const Recipe& recipe);

    /// In pairs of opposite ones, so that the first two players face each other.
    const std::vector<Place>& GetStarts() const { return m_starts; }
    float GetHeight(Place place) const;
    /// From 0 to 1.
    float GetMetal(Place place) const;
    /// As seen from above, with the sun in the north-west. The slope is by how much the ground rises in a square,
    /// to the east and to the south.
    Colour GetColour(Place place, float height, Place slope) const;

private:
    /// Clouds around 0, of which the largest are about 1 across; each further layer is half as coarse.
    float Noise(Place place, int layers) const;
    /// The same at opposite places.
    float FairNoise(Place place, int layers) const;
    void ScatterMetal();

    const Recipe& m_recipe;
    unsigned m_seed = 0;
    std::vector<Place> m_starts;
    std::vector<Place> m_metal_spots;
};
