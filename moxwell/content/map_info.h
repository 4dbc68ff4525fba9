#pragma once

#include <wx/gdicmn.h>
#include <wx/string.h>

#include <algorithm>
#include <cmath>
#include <vector>

/// What the content library knows about a map.
struct TMapInfo
{
    static constexpr int UnitsPerSquare = 8;
    static constexpr int SquaresPerSize = 64;
    static constexpr int MostStartPositions = 16;

    wxString Description;
    int TidalStrength = 0;
    int Gravity = 0;
    float MaxMetal = 0;
    int ExtractorRadius = 0;
    int MinWind = 0;
    int MaxWind = 0;
    int Width = 0; ///< in squares
    int Height = 0;
    std::vector<wxPoint> StartPositions; ///< in map units

    /// The size as players name it: 8 x 12.
    wxSize ShownSize() const { return {Width / SquaresPerSize, Height / SquaresPerSize}; }

    /// Of a picture in the map's proportions; a square for a map without a size.
    wxSize PictureSize(int longer_side) const
    {
        if (Width <= 0 || Height <= 0)
            return {longer_side, longer_side};
        const double ratio = static_cast<double>(std::min(Width, Height)) / std::max(Width, Height);
        const int shorter_side = std::max(1, static_cast<int>(std::lrint(longer_side * ratio)));
        return Height < Width ? wxSize(longer_side, shorter_side) : wxSize(shorter_side, longer_side);
    }
};

/// A metal map or a height map: one byte for each cell, row by row.
using TMapData = std::vector<unsigned char>;
