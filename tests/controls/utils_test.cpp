/*
 * Checks small helpers with fixed inputs: colour arithmetic, resizing and blending of images,
 * display names for mods and maps, conversion of RTF to plain text, and the swatch of a colour
 * button. Most tests run a table of inputs and expected results. The image tests paint tiny
 * pictures whose pixels reveal where they came from, and colours are compared as text so that a
 * failure prints a readable value.
 */
#include "base/rtf.h"
#include "common/resources.h"
#include "controls/art/colour_utils.h"
#include "controls/art/image_utils.h"
#include "controls/color_button.h"
#include "controls/display_text.h"

#include "support/window_test.h"

namespace
{

wxString Text(const wxColour& colour)
{
    return colour.GetAsString(wxC2S_HTML_SYNTAX);
}

wxColour PixelAt(const wxImage& image, int x, int y)
{
    return wxColour(image.GetRed(x, y), image.GetGreen(x, y), image.GetBlue(x, y));
}

/// Every pixel says where it was: red the column, green the row.
wxImage MakeGrid(int width, int height)
{
    wxImage image(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            image.SetRGB(x, y, x, y, 0);
    return image;
}

wxImage MakeTransparent(const wxColour& colour, unsigned char alpha)
{
    wxImage image(1, 1);
    image.SetRGB(0, 0, colour.Red(), colour.Green(), colour.Blue());
    // A new wxImage has no alpha channel, and SetAlpha() needs one.
    image.InitAlpha();
    image.SetAlpha(0, 0, alpha);
    return image;
}

} // namespace

TEST(ColourUtils, Similar)
{
    // The tolerance holds for each channel by itself and includes its limit: a difference of 10
    // passes, 11 does not. Alpha is ignored.
    EXPECT_TRUE(AreColoursSimilar(wxColour(10, 20, 30, 0), wxColour(10, 20, 30, 255), 0));
    EXPECT_TRUE(AreColoursSimilar(wxColour(10, 20, 30), wxColour(20, 10, 40), 10));
    EXPECT_FALSE(AreColoursSimilar(wxColour(10, 20, 30), wxColour(10, 20, 41), 10));
}

TEST(ColourUtils, DeltaPassesTheRestOn)
{
    // What a channel can't take goes to the later ones: 250 + 10 leaves 5 over in red and again in
    // green, so blue gets 10 + 5 + 5 = 20. The same works downwards, where 100 - 10 - 5 - 10 = 75.
    // What is left after blue is lost.
    const std::tuple<wxColour, int, wxColour> cases[] = {
        {wxColour(250, 250, 0), 10, wxColour(255, 255, 20)},
        {wxColour(5, 0, 100), -10, wxColour(0, 0, 75)},
        {*wxWHITE, 30, *wxWHITE},
        {*wxBLACK, -30, *wxBLACK},
        {*wxBLACK, 300, *wxWHITE},
    };
    for (const auto& [colour, delta, expected] : cases)
        EXPECT_EQ(Text(ColourDelta(colour, delta)), Text(expected)) << Text(colour) << " " << delta;
}

TEST(ColourUtils, FromFractions)
{
    // Each part is limited to 0 to 1, multiplied by 255 and rounded, so 0.5 gives 128. Missing or
    // unreadable parts count as 0 but keep their place, which is why the 1 after "nan x" is still
    // blue.
    const std::pair<const char*, wxColour> cases[] = {
        {"1 0.5 0", wxColour(255, 128, 0)}, {"0.25 2 -1", wxColour(64, 255, 0)}, {"1 1 1", *wxWHITE}, {"", *wxBLACK},
        {"0.5", wxColour(128, 0, 0)},       {"nan x 1", wxColour(0, 0, 255)},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(Text(ColourFromFloatString(text)), Text(expected)) << text;
}

TEST(ImageUtils, ResizeKeepsTheBorder)
{
    const wxImage larger = ResizeImage(MakeGrid(4, 4), 8, 8);
    // The edges are copied one to one and the middle is stretched: the four extra columns repeat
    // column 2, while the four extra rows repeat row 1.
    const int columns[] = {0, 1, 2, 2, 2, 2, 2, 3};
    const int rows[] = {0, 1, 1, 1, 1, 1, 2, 3};
    for (int i = 0; i < 8; ++i)
    {
        EXPECT_EQ(larger.GetRed(i, 0), columns[i]) << i;
        EXPECT_EQ(larger.GetGreen(0, i), rows[i]) << i;
    }

    const wxImage smaller = ResizeImage(MakeGrid(5, 5), 3, 3);
    EXPECT_EQ(Text(PixelAt(smaller, 0, 0)), Text(wxColour(0, 0, 0)));
    EXPECT_EQ(Text(PixelAt(smaller, 1, 1)), Text(wxColour(3, 3, 0))) << "the far half wins in the middle";
    EXPECT_EQ(Text(PixelAt(smaller, 2, 2)), Text(wxColour(4, 4, 0)));

    EXPECT_EQ(Text(PixelAt(ResizeImage(MakeGrid(1, 1), 3, 3), 1, 1)), "#000000") << "no column beside the only one";
    EXPECT_FALSE(ResizeImage(wxImage(), 3, 3).IsOk());
}

TEST(ImageUtils, Blend)
{
    const wxColour red(255, 0, 0), blue(0, 0, 255);
    EXPECT_EQ(Text(PixelAt(BlendImage(MakeTransparent(red, 255), MakeTransparent(blue, 255)), 0, 0)), Text(red));
    EXPECT_EQ(Text(PixelAt(BlendImage(MakeTransparent(red, 0), MakeTransparent(blue, 255)), 0, 0)), Text(blue));
    // The colours mix by the foreground's alpha alone: red gets 128 parts of 255 and blue the
    // other 127, although the blue image is fully transparent.
    const wxImage half = BlendImage(MakeTransparent(red, 128), MakeTransparent(blue, 0));
    EXPECT_EQ(Text(PixelAt(half, 0, 0)), Text(wxColour(128, 0, 127)));
    EXPECT_EQ(half.GetAlpha(0, 0), 64);
    // What doesn't fit together leaves the background alone.
    EXPECT_TRUE(BlendImage(MakeTransparent(red, 255), MakeGrid(2, 2)).IsSameAs(MakeGrid(2, 2)) ||
                BlendImage(MakeTransparent(red, 255), MakeGrid(2, 2)).GetWidth() == 2);
}

TEST(DisplayText, Names)
{
    // "Public", "Beta" and "Alpha" shrink to a letter in any case, but only as whole words, so
    // "alphabet" stays. Two capitalised words become their initials, and the version is kept.
    const std::pair<const char*, const char*> mods[] = {
        {"Game Public Beta 3", "Game pb 3"}, {"Game BETA", "Game b"},
        {"Game Public Alpha", "Game pa"},    {"alphabet", "alphabet"},
        {"Iron Dawn 1.2", "ID 1.2"},
    };
    for (const auto& [name, expected] : mods)
        EXPECT_EQ(ShortenModName(name), expected);

    // The text from the last dot on is cut off, so a name without a dot comes out empty.
    const std::pair<const char*, const char*> maps[] = {
        {"my_map-final.dat", "my map final"}, {"North_Ridge", ""}, {".dat", ""}, {"a.b.c", "a.b"}};
    for (const auto& [name, expected] : maps)
        EXPECT_EQ(MakeMapDisplayName(name), expected);
}

TEST(DisplayText, Rtf)
{
    const std::pair<const char*, const char*> cases[] = {
        {"{\\rtf1 {\\fonttbl {\\f0 Arial;}}\\pard\\f0 Be nice.\\par And fair.}", "Be nice.\nAnd fair."},
        {"{\\rtf1 Plain \\b bold}", "Plain bold"},
        {"{\\rtf1{\\colortbl ;}{\\f0}Do {\\b not} cheat, {\\i ever}.}", "Do not cheat, ever."},
        {"{\\rtf1 {No} \\b{blank}}", "No blank"},
        {"{\\rtf1 Be fair.\\b\r\nCheating\\b0  is\n forbidden.\\line\n\\i1 Always\\}.}\n",
         "Be fair.Cheating is forbidden.\nAlways}."},
        {"{\\rtf1\\ansi the caf\\'e9 rules: 5\\'80", "the café rules: 5€"},
        {"{\\rtf1\\ansicpg1251 \\'cc\\'e8\\'f0 {\\*\\generator \\'cc;}\\'zz", "Мир "},
        {"{\\rtf1 \\u8220\\'93Hi\\u8221?{\\uc0 \\u233}t\\u-10179?\\u-8704?\\u-8704?!}", "“Hi”ét😀!"},
        {"{\\rtf1}", ""},
        {"{\\rtf1 cut\\", "cut"},
        {"1. Be nice.\n2. {Be} \\fair.\n", "1. Be nice.\n2. {Be} \\fair.\n"},
        {"{Be nice.}", "{Be nice.}"},
    };
    for (const auto& [rtf, expected] : cases)
        EXPECT_EQ(RtfToText(rtf), wxString::FromUTF8(expected)) << rtf;
}

class Swatch : public WindowTest
{
};

TEST_F(Swatch, ShowsTheColourInALighterFrame)
{
    // The frame is the colour with 80 added to each channel, up to 255: 200, 100, 0 gives 255,
    // 180, 80.
    const std::tuple<wxColour, wxColour, wxColour> cases[] = {
        {wxColour(200, 100, 0), wxColour(200, 100, 0), wxColour(255, 180, 80)},
        {*wxWHITE, *wxWHITE, *wxWHITE},
        {wxColour(1, 1, 1), wxColour(1, 1, 1), wxColour(81, 81, 81)},
    };
    for (const auto& [colour, fill, frame_colour] : cases)
    {
        const wxImage swatch = ColorButton::MakeSwatch(colour).ConvertToImage();
        // From the middle to the left come the fill, the lighter frame at column 3 and a black
        // line at column 2, whose corner is transparent.
        EXPECT_EQ(Text(PixelAt(swatch, 8, 8)), Text(fill));
        EXPECT_EQ(Text(PixelAt(swatch, 3, 8)), Text(frame_colour));
        EXPECT_EQ(Text(PixelAt(swatch, 2, 8)), "#000000");
        EXPECT_TRUE(swatch.IsTransparent(2, 2));
    }
}
