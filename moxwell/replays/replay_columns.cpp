#include "moxwell/replays/replay_columns.h"

#include "moxwell/content/utility.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_item.h"
#include "moxwell/misc/text.h"

namespace
{
wxString LengthText(const TReplay& replay)
{
    if (replay.Version == TReplay::OlderLayout)
        return "n/a";
    const int seconds = std::max(replay.GameLength, 0);
    return wxString::Format("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

wxString PlayersText(const TReplay& replay)
{
    wxString text;
    text << replay.GetPlayerCount() << '+' << replay.GetSpectatorCount() << '/'
         << (replay.Version == TReplay::OlderLayout ? "??" : std::to_string(replay.MaxPlayers)) << "  ";
    for (const TReplayPlayer& player : replay.Users)
        text << ' ' << player.UserName;
    return text;
}

template <auto member>
wxString TextOf(const TReplay& replay)
{
    return std::invoke(member, replay);
}

template <auto member>
bool ComesBefore(const TReplay& a, const TReplay& b)
{
    return std::invoke(member, a) < std::invoke(member, b);
}

/// In the order of `ReplayColumn`.
const struct
{
    VirtualDrawTree::Column look;
    wxString (*text_of)(const TReplay&);
    bool (*comes_before)(const TReplay&, const TReplay&);
} columns[] = {
    {{"Grade", 56}, [](const TReplay&) { return wxString(); }, ComesBefore<&TReplay::Grade>},
    {{"Date", 130},
     [](const TReplay& replay) { return replay.Date.Format("%x %H:%M"); },
     [](const TReplay& a, const TReplay& b) { return a.Date > b.Date; }},
    {{"Host", 100}, TextOf<&TReplay::GetHostName>, ComesBefore<&TReplay::GetHostName>},
    {{"Mod", 120}, TextOf<&TReplay::ModName>, ComesBefore<&TReplay::ModName>},
    {{"Map", 130}, TextOf<&TReplay::MapName>, ComesBefore<&TReplay::MapName>},
    {{"Size", 90},
     [](const TReplay& replay) { return FormatFileSize(replay.FileSize) + " KB"; },
     ComesBefore<&TReplay::FileSize>},
    {{"Length", 76}, LengthText, ComesBefore<&TReplay::GetLength>},
    {{"Orvel Version", 104}, TextOf<&TReplay::OrvelVersion>, ComesBefore<&TReplay::OrvelVersion>},
    {{"Players", 110, true}, PlayersText, ComesBefore<&TReplay::GetPlayerCount>},
    {{"File Name", 200}, TextOf<&TReplay::FileName>, ComesBefore<&TReplay::FileName>},
};

constexpr wxCoord map_text_left = TMapItem::MinimapSize + 10;
constexpr wxCoord map_text_width = 260;

std::vector<wxString> MapFigures(const TMapInfo& info)
{
    return {wxString::Format("Map size: %dx%d", info.ShownSize().x, info.ShownSize().y),
            "Max. metal: " + wxString::FromCDouble(std::round(info.MaxMetal * 1000.0) / 1000),
            wxString::Format("Wind (min/max): %d-%d", info.MinWind, info.MaxWind)};
}
} // namespace

std::vector<VirtualDrawTree::Column> ReplayColumns()
{
    std::vector<VirtualDrawTree::Column> looks;
    for (const auto& column : columns)
        looks.push_back(column.look);
    return looks;
}

wxString ReplayCellText(const TReplay& replay, int column)
{
    return columns[column].text_of(replay);
}

void DrawReplayCell(ListCell& cell, const TReplay& replay)
{
    if (cell.column == ReplayGradeColumn)
        cell.DrawPicture(MainForm->GradesImageList.Get(replay.Grade));
    else
        cell.DrawText(ReplayCellText(replay, cell.column),
                      cell.column == ReplaySizeColumn ? wxALIGN_RIGHT : wxALIGN_LEFT);
}

void SortReplays(std::vector<ReplayPtr>& replays, int column, bool ascending)
{
    const auto comes_before = columns[column].comes_before;
    std::ranges::stable_sort(replays, [=](const ReplayPtr& a, const ReplayPtr& b)
                             { return ascending ? comes_before(*a, *b) : comes_before(*b, *a); });
}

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
        rest.height -= dc.GetCharHeight();
    };
    {
        const wxDCFontChanger bold(dc, dc.GetFont().Bold());
        add_line(map->MapName);
    }
    std::ranges::for_each(MapFigures(map->MapInfo), add_line);
    DrawMultilineText(map->MapInfo.Description, dc, rest);
}
