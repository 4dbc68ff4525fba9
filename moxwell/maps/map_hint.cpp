/*
 * Measures and paints the hint for a map, which both functions look up by name. MapHintSize loads
 * the map's info if that hasn't happened yet; DrawMapHint loads nothing and shows what the item
 * holds at that moment, so the size is to be asked for first. An unknown name gives an empty size
 * and paints nothing.
 */
#include "moxwell/maps/map_hint.h"

#include "moxwell/content/utility.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/maps/map_item.h"

namespace
{
constexpr wxCoord map_text_left = TMapItem::MinimapSize + 10;
constexpr wxCoord map_text_width = 260;

std::vector<wxString> MapFigures(const TMapInfo& info)
{
    // The metal is rounded to three decimals before it becomes text: 0.0123 gives 12.3, then 12,
    // then 0.012.
    return {wxString::Format("Map size: %dx%d", info.ShownSize().x, info.ShownSize().y),
            "Max. metal: " + wxString::FromCDouble(std::round(info.MaxMetal * 1000.0) / 1000),
            wxString::Format("Wind (min/max): %d-%d", info.MinWind, info.MaxWind)};
}
} // namespace

wxSize MapHintSize(wxDC& dc, const wxString& map_name)
{
    const auto map = GetMapItem(MapList.IndexOf(map_name));
    if (!map)
        return {};
    if (!map->InfoLoaded)
        map->LoadMapInfo();
    constexpr int lines = 7; // the name, the figures, and three of the description
    return {map_text_left + map_text_width, std::max(TMapItem::MinimapSize, lines * dc.GetCharHeight())};
}

void DrawMapHint(wxDC& dc, const wxRect& rect, const wxString& map_name)
{
    const auto map = GetMapItem(MapList.IndexOf(map_name));
    if (!map)
        return;
    if (map->Minimap.IsOk())
        dc.DrawBitmap(map->Minimap, rect.GetTopLeft());

    wxRect rest(rect.x + map_text_left, rect.y, map_text_width, rect.height);
    const auto add_line = [&](const wxString& text)
    {
        dc.DrawText(text, rest.GetTopLeft());
        rest.y += dc.GetCharHeight();
        // What is left of the rectangle after the single lines is the room for the description.
        rest.height -= dc.GetCharHeight();
    };
    {
        const wxDCFontChanger bold(dc, dc.GetFont().Bold());
        add_line(map->MapName);
    }
    std::ranges::for_each(MapFigures(map->MapInfo), add_line);
    DrawMultilineText(map->MapInfo.Description, dc, rest);
}
