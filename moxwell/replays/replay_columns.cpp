#include "moxwell/replays/replay_columns.h"

#include "moxwell/mainwindow/main_form.h"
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
    {{"Host", 100}, TextOf<&TReplay::HostName>, ComesBefore<&TReplay::HostName>},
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
