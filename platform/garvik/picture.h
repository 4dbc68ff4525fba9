#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// A picture in one of the plain formats of the PNM family (PGM, PPM), as text or as bytes.
struct Picture
{
    int width;
    int height;
    int channels; ///< 1: grey, 3: red, green, blue
    int maximum;  ///< the value of full brightness
    std::vector<std::uint16_t> values;

    std::uint16_t At(int x, int y, int channel) const { return values[(y * width + x) * channels + channel]; }
};

/// Throws when these bytes are no such picture.
Picture ReadPicture(const std::string& bytes);
