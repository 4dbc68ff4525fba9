#pragma once

#include <wx/string.h>

#include <cstdint>

// Colours as numbers. A window colour is 0x00BBGGRR, as in `wxColour::GetRGB`; standard RGB is 0x00RRGGBB.

/// Standard RGB, when given red, green and blue.
constexpr int PackRGB(int high, int middle, int low)
{
    return (high & 0xFF) << 16 | (middle & 0xFF) << 8 | (low & 0xFF);
}
/// The window colour of three parts between 0 and 1.
int PackRGB(double red, double green, double blue);

constexpr int ColorToR(int color)
{
    return color & 0xFF;
}
constexpr int ColorToG(int color)
{
    return color >> 8 & 0xFF;
}
constexpr int ColorToB(int color)
{
    return color >> 16 & 0xFF;
}
constexpr int ColorToStandardRGB(int color)
{
    return PackRGB(ColorToR(color), ColorToG(color), ColorToB(color));
}
constexpr int StandardRGBToColor(int rgb)
{
    return ColorToStandardRGB(rgb);
}

/// As a start script has it: "1 0.2 0 ".
wxString ColorToScriptString(int color);

// The pixels of minimaps have 5 bits of red, 6 of green and 5 of blue.
constexpr int Color16BitsToR(std::uint16_t pixel)
{
    return pixel >> 11;
}
constexpr int Color16BitsToG(std::uint16_t pixel)
{
    return pixel >> 5 & 0x3F;
}
constexpr int Color16BitsToB(std::uint16_t pixel)
{
    return pixel & 0x1F;
}
constexpr std::uint16_t RGB16BitsToColor(int red, int green, int blue)
{
    return static_cast<std::uint16_t>(red * 2048 + green * 32 + blue);
}

/// CIE L*a*b*, relative to the white D50.
struct LabColor
{
    int l, a, b;
};
LabColor RGBToLab(int red, int green, int blue);

/// How different two window colours look: their distance in L*a*b*.
int ColorDistance(int first, int second);
/// The same as a weighted sum of squares; from black to white it is 584970.
int ColorDistance2(int first, int second);

struct RgbColor
{
    int red, green, blue;
    bool operator==(const RgbColor&) const = default;
};

/// The hue in degrees, the others in per cent. The lightness is that of the brightest channel.
struct HslColor
{
    int hue, saturation, lightness;
    bool operator==(const HslColor&) const = default;
};

RgbColor HSLtoRGB(int hue, int saturation, int lightness);
/// The same as standard RGB.
int HSL(int hue, int saturation, int lightness);
HslColor RGBtoHSL(int red, int green, int blue);
