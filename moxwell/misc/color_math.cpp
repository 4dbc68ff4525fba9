/*
 * Converts colours between packed window colours, single channels, CIE L*a*b* and hue, saturation
 * and lightness, and measures how far two colours lie apart. Nothing here keeps state. Both
 * distance functions take window colours, while the conversions take or give separate channels, so
 * a packed number must be split first. Rounding comes last in each result, by way of Round.
 */
#include "moxwell/misc/color_math.h"

#include <charconv>
#include <cmath>

namespace
{
/// Halves go to the even number.
int Round(double value)
{
    return static_cast<int>(std::lrint(value));
}

// Undoes the gamma of a channel from 0 to 255. Dark channels take the straight part of the curve:
// 10 / 255 is 0.039 and is divided, 11 / 255 is 0.043 and goes through the power.
double LinearLight(int channel)
{
    const double part = channel / 255.0;
    return part <= 0.04045 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
}

// The straight part gives 16 / 116 for 0, which makes the lightness of black 116 * 16 / 116 - 16 =
// 0.
double LabCurve(double part)
{
    return part > 0.008856 ? std::cbrt(part) : (903.3 * part + 16) / 116;
}

LabColor ColorToLab(int color)
{
    return RGBToLab(ColorToR(color), ColorToG(color), ColorToB(color));
}

/// A sixth of the colour circle, in which one channel rises or falls between the two others.
struct HueSector
{
    // The degree at which the sector ends. The three below are values of channels, not their
    // positions.
    int end;
    bool is_rising;
    int highest, middle, lowest;
};

// The order of the tests settles ties: a grey meets the first one, and pure red passes all five
// and gets the last sector.
HueSector SectorOf(int red, int green, int blue)
{
    if (red <= blue && green <= red)
        return {300, true, blue, red, green};
    if (green < blue && red <= green)
        return {240, false, blue, green, red};
    if (blue <= green && red < blue)
        return {180, true, green, blue, red};
    if (red < green && blue <= red)
        return {120, false, green, red, blue};
    if (green <= red && blue < green)
        return {60, true, red, green, blue};
    return {360, false, red, blue, green};
}
} // namespace

int PackRGB(double red, double green, double blue)
{
    // Whole numbers choose the other overload, which puts its first argument into the highest
    // byte; a window colour has blue there. Red 1, green 0.2 and blue 0 give 0x000033FF.
    return PackRGB(Round(blue * 255), Round(green * 255), Round(red * 255));
}

wxString ColorToScriptString(int color)
{
    wxString text;
    for (const int channel : {ColorToR(color), ColorToG(color), ColorToB(color)})
    {
        char digits[32];
        // Fifteen digits turn 51 / 255 into "0.2", and to_chars writes a point in any locale.
        const auto end = std::to_chars(digits, std::end(digits), channel / 255.0, std::chars_format::general, 15).ptr;
        text << wxString(digits, end) << ' ';
    }
    return text;
}

LabColor RGBToLab(int red, int green, int blue)
{
    const double r = LinearLight(red), g = LinearLight(green), b = LinearLight(blue);
    const double x = LabCurve((0.436052025 * r + 0.385081593 * g + 0.143087414 * b) / 0.964221);
    const double y = LabCurve(0.222491598 * r + 0.71688606 * g + 0.060621486 * b);
    const double z = LabCurve((0.013929122 * r + 0.097097002 * g + 0.71418547 * b) / 0.825211);
    return {Round(116 * y - 16), Round(500 * (x - y)), Round(200 * (y - z))};
}

int ColorDistance(int first, int second)
{
    const LabColor one = ColorToLab(first), other = ColorToLab(second);
    return Round(std::hypot(one.l - other.l, one.a - other.a, one.b - other.b));
}

int ColorDistance2(int first, int second)
{
    const int mean_red = Round((ColorToR(first) + ColorToR(second)) / 2.0);
    const int red = ColorToR(first) - ColorToR(second);
    const int green = ColorToG(first) - ColorToG(second);
    const int blue = ColorToB(first) - ColorToB(second);
    // Red weighs more the redder the two colours are on average, and blue less. No root is taken,
    // so results compare only with each other, not with those of ColorDistance.
    return ((512 + mean_red) * red * red >> 8) + 4 * green * green + ((767 - mean_red) * blue * blue >> 8);
}

RgbColor HSLtoRGB(int hue, int saturation, int lightness)
{
    // At 0 degrees this is the top value, at 60 the bottom one. Hue 90 with 100 and 100 is 30
    // degrees into its sector: 255 - 127.5 is rounded to 128, which gives 128, 255, 0.
    const auto faded_by = [&](int degrees)
    { return Round(lightness * (255 - degrees * saturation * 255 / 6000.0) / 100); };
    const int top = Round(lightness * 255 / 100.0);
    const int bottom = Round(lightness * ((100 - saturation) * 255 / 100.0) / 100);
    const int falling = faded_by(hue % 60);
    const int rising = faded_by(60 - hue % 60);

    const RgbColor sectors[] = {{top, rising, bottom},  {falling, top, bottom}, {bottom, top, rising},
                                {bottom, falling, top}, {rising, bottom, top},  {top, bottom, falling}};
    return sectors[hue >= 0 && hue < 300 ? hue / 60 : 5];
}

int HSL(int hue, int saturation, int lightness)
{
    const auto [red, green, blue] = HSLtoRGB(hue, saturation, lightness);
    return PackRGB(red, green, blue);
}

HslColor RGBtoHSL(int red, int green, int blue)
{
    // Black would divide by a highest channel of 0 below. White gets hue 0 here, while other greys
    // come out with hue 300.
    if (red == green && green == blue && (red == 0 || red == 255))
        return {0, 0, red == 0 ? 0 : 100};

    const HueSector sector = SectorOf(red, green, blue);
    const double lightness = sector.highest * 100 / 255.0;
    const double saturation = 100 - sector.lowest * 100.0 / sector.highest;
    const double lightened = sector.middle * 100 / lightness;
    // Takes lightness and saturation out of the middle channel, so that 0 to 255 spans the sector.
    // For 255, 128, 0 it stays 128, which is 30.1 degrees and hue 30. A grey has no saturation to
    // divide by.
    const double saturated = saturation == 0 ? lightened : (100 * lightened - 255 * (100 - saturation)) / saturation;
    const double degrees = saturated * 60 / 255;
    return {Round(sector.is_rising ? sector.end - 60 + degrees : sector.end - degrees), Round(saturation),
            Round(lightness)};
}
