/*
 * Computes the height, metal and colour of any place from the recipe alone; no grid is stored. The
 * constructor must set the seed and the starts before it scatters the metal, since ScatterMetal
 * asks GetHeight, which needs both. After that the object doesn't change. Height and metal are the
 * same at opposite places, because noise, landforms, starts and spots enter them together with
 * their twins; the fine grain of the colours isn't mirrored.
 */
#include "terrain.h"

#include <algorithm>
#include <cmath>

namespace
{
/// From 0 to 1, and always the same for the same three numbers.
float Random(unsigned x, unsigned y, unsigned seed)
{
    unsigned bits = x * 374761393u + y * 668265263u + seed * 2246822519u;
    bits = (bits ^ bits >> 13) * 1274126177u;
    return static_cast<float>((bits ^ bits >> 16) & 0xffff) / 0xffff;
}

/// Goes smoothly from 0 to 1 while the value goes from `from` to `to`.
float Ramp(float value, float from, float to)
{
    // The first bound may be the larger one, and then the ramp falls: from 0.7 to 0.5 it gives 1
    // up to 0.5 and 0 from 0.7 on. Equal bounds would divide by zero.
    const float part = std::clamp((value - from) / (to - from), 0.f, 1.f);
    return part * part * (3 - 2 * part);
}

/// 1 at no distance, and nearly 0 at twice the width.
float Bell(float distance, float width)
{
    return distance > 3 * width ? 0 : std::exp(-distance * distance / (width * width));
}

float Length(Place way)
{
    return std::sqrt(std::norm(way));
}

float Dot(Place a, Place b)
{
    return a.real() * b.real() + a.imag() * b.imag();
}

float DistanceToNearest(Place place, const std::vector<Place>& others)
{
    // An empty list gives the root of this, 1000 squares, which is farther than any map reaches.
    float square = 1e6;
    for (const Place other : others)
        square = std::min(square, std::norm(place - other));
    return std::sqrt(square);
}

float DistanceToLine(Place place, Place from, Place to)
{
    // How far along the line the nearest point lies, held between its ends. A line without length
    // would divide by zero.
    const float along = from == to ? 0 : std::clamp(Dot(place - from, to - from) / std::norm(to - from), 0.f, 1.f);
    return Length(place - from - (to - from) * along);
}

Colour Mix(const Colour& a, const Colour& b, float part)
{
    return {std::lerp(a[0], b[0], part), std::lerp(a[1], b[1], part), std::lerp(a[2], b[2], part)};
}

Colour LandColour(const Climate& climate, float height)
{
    constexpr std::array heights = {0.02f, 0.12f, 0.45f, 0.7f, 1.f};
    Colour colour = climate.land[0];
    for (size_t i = 1; i < heights.size(); ++i)
        colour = Mix(colour, climate.land[i], Ramp(height, heights[i - 1], heights[i]));
    return colour;
}
} // namespace

// Keeps a reference, so the recipe must outlive the terrain.
Terrain::Terrain(const Recipe& recipe) : m_recipe(recipe)
{
    for (const char letter : recipe.name)
        m_seed = m_seed * 31 + letter;
    for (const Place start : recipe.starts)
        m_starts.insert(m_starts.end(), {start, -start});
    ScatterMetal();
}

float Terrain::Noise(Place place, int layers) const
{
    float sum = 0;
    float strength = 1;
    for (int layer = 0; layer < layers; ++layer)
    {
        // Turned each time, so that the squares of the lattice don't show.
        place = place * (layer == 0 ? Place(0.8f, 0.6f) : Place(1.6f, 1.2f)) + Place(17.3f, 5.7f);
        // A plain cast would round towards 0 and put -0.5 and 0.5 into the same cell.
        const int x = static_cast<int>(std::floor(place.real()));
        const int y = static_cast<int>(std::floor(place.imag()));
        const float east = Ramp(place.real() - x, 0, 1);
        const auto along = [&](int row)
        { return Random(x, row, m_seed) * (1 - east) + Random(x + 1, row, m_seed) * east; };
        const float south = Ramp(place.imag() - y, 0, 1);
        sum += strength * (along(y) * (1 - south) + along(y + 1) * south - 0.5f);
        strength /= 2;
    }
    return sum;
}

float Terrain::FairNoise(Place place, int layers) const
{
    // Swapping the two places changes nothing, which makes it fair. Two unrelated clouds add up to
    // about 1.4 times the spread of one, and 0.7 takes that back.
    return 0.7f * (Noise(place, layers) + Noise(-place, layers));
}

float Terrain::GetHeight(Place place) const
{
    // Nothing in nature is straight or round.
    const auto drift = [this](Place at) { return Place(Noise(at / 2.f, 3), Noise(at / 2.f + 40.f, 3)); };
    // The difference of the drifts changes its sign at the opposite place, so the bent place there
    // is the opposite one too.
    const Place bent = place + (drift(place) - drift(-place)) * (1.5f * m_recipe.roughness);

    // The order counts: the noise grows with the height that the landforms have made, the terraces
    // level the sum, and the starts come last, so that nothing roughens them again.
    float height = m_recipe.ground;
    // A landform and its twin count once, through the nearer one, so that one in the middle isn't
    // doubled.
    for (const auto& [lift, width, from, to, distance] : m_recipe.landforms)
        height +=
            lift *
            Bell(std::abs(std::min(DistanceToLine(bent, from, to), DistanceToLine(-bent, from, to)) - distance), width);
    height += m_recipe.roughness * FairNoise(place / 2.2f, 6) * (0.7f + std::max(height, 0.f));
    // Mountains have sharp crests.
    height += 0.3f * Ramp(height, 0.45f, 0.9f) * (0.25f - std::abs(FairNoise(place * 1.1f, 4)));
    // With 5 terraces 0.44 is level 2.2, which flattens to 2 / 5 = 0.4, and 0.8 of the way there
    // is 0.408. Without terraces the level is 0, and the division is skipped.
    if (const float level = height * m_recipe.terraces; level > 0)
        height = std::lerp(
            height, (std::floor(level) + Ramp(level - std::floor(level), 0.35f, 0.65f)) / m_recipe.terraces, 0.8f);

    // Every player begins on a dry plain.
    const float plain = std::max(m_recipe.ground, 0.22f);
    return std::lerp(height, plain, 0.85f * Bell(DistanceToNearest(place, m_starts), 0.9f));
}

/// Three spots around each start position, and more wherever the land is dry and flat.
void Terrain::ScatterMetal()
{
    const auto add = [this](Place spot) { m_metal_spots.insert(m_metal_spots.end(), {spot, -spot}); };
    for (const Place start : m_recipe.starts)
        for (const float angle : {0.5f, 2.6f, 4.7f})
            add(start + std::polar(0.5f, angle));
    for (int attempt = 0; attempt < m_recipe.width * m_recipe.height / 3; ++attempt)
    {
        const Place spot((Random(attempt, 1, m_seed) - 0.5f) * (m_recipe.width - 1),
                         (Random(attempt, 2, m_seed) - 0.5f) * (m_recipe.height - 1));
        const float height = GetHeight(spot);
        // Measured over a tenth of a square, so the limit of 0.04 below means 0.4 in a whole one.
        const Place rise(GetHeight(spot + 0.1f) - height, GetHeight(spot + Place(0, 0.1f)) - height);
        if (height > 0.05f && Length(rise) < 0.04f && DistanceToNearest(spot, m_metal_spots) > 1.1f)
            add(spot);
    }
}

float Terrain::GetMetal(Place place) const
{
    // Grows with the map. 12 squares give 0.11: full metal up to 0.066 from a spot, and none from
    // 0.143 on.
    const float radius = 0.05f + 0.005f * std::max(m_recipe.width, m_recipe.height);
    return Ramp(DistanceToNearest(place, m_metal_spots), 1.3f * radius, 0.6f * radius);
}

Colour Terrain::GetColour(Place place, float height, Place slope) const
{
    const Climate& climate = m_recipe.climate;
    const float grain = Noise(place * 9.f, 3);

    Colour land = LandColour(climate, height + 0.05f * grain);
    const float growth = Ramp(FairNoise(place / 1.3f, 2) + 0.6f * Noise(place * 2.f, 3) + 0.25f * grain, 0.08f, 0.24f) *
                         Ramp(height, 0.06f, 0.14f) * Ramp(height, 0.7f, 0.5f) *
                         Ramp(DistanceToNearest(place, m_starts), 0.6f, 1.2f);
    land = Mix(land, climate.growth, 0.8f * growth);
    land = Mix(land, climate.rock, 0.8f * Ramp(Length(slope), 0.45f, 1.1f));
    land = Mix(land, {190, 196, 204}, 0.55f * Ramp(GetMetal(place), 0.7f, 1));
    // Ground that rises to the south-east faces the sun and gets brighter. Light above 1 is fine,
    // as Mix then goes beyond the colour and Byte clamps the result.
    const float light = 1 + 0.45f * std::tanh(Dot(slope, {0.9f, 0.9f})) + (0.07f + 0.25f * growth) * grain;
    land = Mix({0, 0, 0}, land, light);

    const Colour water = Mix(climate.water[0], climate.water[1], std::tanh(std::max(-height, 0.f) * 3.5f));
    return Mix(water, land, Ramp(height, -0.015f, 0.005f));
}
