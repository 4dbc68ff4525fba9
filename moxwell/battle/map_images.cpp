/*
 * Turns a map's metal and height data into images, and paints a placeholder for a map that isn't
 * there. Both readers go through ReadInfoMap, whose result has positive sides and enough cells;
 * ToImage relies on that when it walks them. MissingMapImage needs no map data, just a background
 * and the name that MissingMapTitle cuts down.
 */
#include "moxwell/battle/map_images.h"

#include "common/shorten.h"
#include "moxwell/content/utility.h"

#include <wx/dcmemory.h>
#include <wx/settings.h>

namespace
{
constexpr int empty_map_side = 64;
/// About the size at which the picture is shown, so that its texts stay sharp.
constexpr int missing_map_side = 280;

// Sides of zero or less, or fewer cells than the sides call for, give the empty map of 64 * 64 =
// 4096 cells instead. More cells than needed are accepted.
InfoMap ReadInfoMap(decltype(getMetalMap)& read, const wxString& map_name)
{
    InfoMap map;
    read(map_name, map.Width, map.Height, map.Cells);
    // The cast comes before the multiplication, so that large sides can't overflow an int.
    if (map.Width > 0 && map.Height > 0 && map.Cells.size() >= static_cast<size_t>(map.Width) * map.Height)
        return map;
    return {empty_map_side, empty_map_side, TMapData(empty_map_side * empty_map_side)};
}

wxImage ToImage(const InfoMap& map, bool only_green)
{
    wxImage image(map.Width, map.Height);
    // wxImage keeps red, green and blue bytes in turn, row after row: a cell of 200 gives (0, 200,
    // 0) or (200, 200, 200).
    unsigned char* pixel = image.GetData();
    for (int cell = 0; cell < map.Width * map.Height; ++cell, pixel += 3)
    {
        pixel[1] = map.Cells[cell];
        pixel[0] = pixel[2] = only_green ? 0 : pixel[1];
    }
    return image;
}

wxFont FontOfSize(int points)
{
    wxFont font = wxSystemSettings::GetFont(wxSYS_DEFAULT_GUI_FONT);
    font.SetPointSize(points);
    return font;
}
} // namespace

InfoMap ReadMetalMap(const wxString& map_name)
{
    return ReadInfoMap(getMetalMap, map_name);
}

InfoMap ReadHeightMap(const wxString& map_name)
{
    return ReadInfoMap(getHeightMap, map_name);
}

wxImage MetalImage(const InfoMap& metal)
{
    return ToImage(metal, true);
}

wxImage HeightImage(const InfoMap& height)
{
    return ToImage(height, false);
}

wxString MissingMapTitle(const wxString& map_name)
{
    // Only the last ending goes: "Map.v2.smf" is passed on as "Map.v2". A name that ends in a dot
    // is passed on whole.
    const bool has_ending = map_name.length() > 1 && map_name.Contains(".") && !map_name.EndsWith(".");
    return Shorten(has_ending ? map_name.BeforeLast('.') : map_name);
}

wxImage MissingMapImage(const wxBitmap& background, const wxString& map_name)
{
    constexpr int title_points = 16;
    constexpr int text_points = 11;
    const wxRect whole(0, 0, missing_map_side, missing_map_side);
    wxBitmap picture(whole.GetSize(), 24);
    {
        // The texts' colours need a light ground, also on a dark desktop.
        wxMemoryDC dc(picture);
        dc.SetBackground(*wxWHITE_BRUSH);
        dc.Clear();
        dc.DrawBitmap(background.ConvertToImage().Scale(whole.width, whole.height, wxIMAGE_QUALITY_HIGH), 0, 0);

        const wxString title = MissingMapTitle(map_name);
        // Tries 16, 15, 14 ... points until the title fits the width, and stops at 1 point even if
        // it is still too wide.
        int points = title_points;
        do
            dc.SetFont(FontOfSize(points).Bold());
        while (dc.GetTextExtent(title).x > whole.width && --points > 0);
        dc.SetTextForeground(wxColour(238, 17, 17));
        dc.DrawLabel(title, whole, wxALIGN_CENTER);

        dc.SetFont(FontOfSize(text_points));
        dc.SetTextForeground(*wxBLACK);
        dc.DrawText("Map not found:", 5, 5);

        const wxString advice = "(click to get it)";
        // Measured after the font is set, since the extent depends on it. A text 100 wide starts
        // at (280 - 100) / 2 = 90.
        const wxSize size = dc.GetTextExtent(advice);
        dc.SetTextForeground(*wxGREEN);
        dc.SetTextBackground(*wxBLACK);
        // Without the solid mode the black text background would not be drawn.
        dc.SetBackgroundMode(wxBRUSHSTYLE_SOLID);
        dc.DrawText(advice, (whole.width - size.x) / 2, whole.height - 20 - size.y);
    }
    // The block above has ended the DC, which had the bitmap selected, before the bitmap is read.
    return picture.ConvertToImage();
}
