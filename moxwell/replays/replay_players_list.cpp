/*
 * Shows the players of one replay in a table with their activity rates, sorted by a click on a
 * header. `ShowReplay` collects pointers to the players, and `Sort` orders them and hands them to
 * the base list, which asks back by row number through the callbacks set in the constructor. Row
 * numbers are therefore indexes into `m_players`, and a change to it must end in `Sort`.
 * `NumberIn` serves both the cells and the sorting, so the order agrees with what is shown.
 */
#include "moxwell/replays/replay_players_list.h"

#include "moxwell/forms/drawing.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

#include <cmath>

namespace
{
enum
{
    name_column,
    id_column,
    team_column,
    first_rate_column,
    command_size_column = first_rate_column + 4
};

// The enum above holds the indexes into this, so both must change together.
const std::vector<VirtualDrawTree::Column> columns = {
    {.title = "Player", .width = 180, .stretches = true},
    {.title = "Id", .width = 60},
    {.title = "Team", .width = 70},
    {.title = "MP/M", .width = 80, .hint = "Mouse movement in pixel per minute"},
    {.title = "MC/M", .width = 80, .hint = "Mouse clicks per minute"},
    {.title = "KP/M", .width = 80, .hint = "Keyboard presses per minute"},
    {.title = "Cmds/M", .width = 80, .hint = "Commands per minute"},
    {.title = "ACS", .width = 80, .hint = "Averange commands size (units affected per command)"},
};

// In the order of the rate columns: `NumberIn` subtracts `first_rate_column`, so column 5, "KP/M",
// takes index 2, `KeyPresses`.
constexpr int TReplayPlayer::*rated_statistics[] = {&TReplayPlayer::MousePixels, &TReplayPlayer::MouseClicks,
                                                    &TReplayPlayer::KeyPresses, &TReplayPlayer::NumCommands};

/// What any column but the first shows of a player.
std::optional<double> NumberIn(int column, const TReplayPlayer& player, int seconds)
{
    if (column == id_column || column == team_column)
        return player.Spectator ? std::nullopt : std::optional(column == id_column ? player.Id : player.Team);
    if (column == command_size_column)
    {
        if (player.NumCommands <= 0)
            return std::nullopt;
        // Rounded to two decimals: 100 units in 3 commands give 33.33.
        return std::round(100.0 * player.UnitCommands / player.NumCommands) / 100;
    }
    const int count = player.*rated_statistics[column - first_rate_column];
    // Rounded up, so that slight activity doesn't show as 0: 5 clicks in 1800 seconds are 0.17 per
    // minute and show as 1.
    return count > 0 && seconds > 0 ? std::optional(std::ceil(count * 60.0 / seconds)) : std::nullopt;
}
} // namespace

ReplayPlayersList::ReplayPlayersList(wxWindow* parent)
    : VirtualDrawTree(parent, "VDTPlayers", columns), m_sort_column(team_column)
{
    OnDrawCell = [this](ListCell& cell) { DrawCell(cell); };
    OnHeaderClick = [this](int column) { SortBy(column); };
    OnGetRowColour = [this](int row) { return IsWinner(row) ? std::optional(wxColour(185, 224, 184)) : std::nullopt; };
    Sort();
}

void ReplayPlayersList::ShowReplay(const ReplayPtr& replay)
{
    // `m_players` points into the `Users` of this replay, which must not be refilled while it is
    // shown.
    m_replay = replay;
    m_players.clear();
    if (replay)
        for (const TReplayPlayer& player : replay->Users)
            m_players.push_back(&player);
    Sort();
}

wxString ReplayPlayersList::GetCellText(int row, int column) const
{
    if (column == name_column)
        return m_players[row]->UserName;
    const std::optional<double> number = NumberIn(column, *m_players[row], m_replay->WallclockLength);
    return number ? wxString::FromCDouble(*number, column == command_size_column ? 2 : 0) : wxString();
}

void ReplayPlayersList::SortBy(int column)
{
    m_is_ascending = column != m_sort_column || !m_is_ascending;
    m_sort_column = column;
    Sort();
}

void ReplayPlayersList::Sort()
{
    const auto comes_before = [this](const TReplayPlayer* a, const TReplayPlayer* b)
    {
        // Stands before the swap below, so that spectators stay last in both directions.
        if ((m_sort_column == id_column || m_sort_column == team_column) && a->Spectator != b->Spectator)
            return b->Spectator;
        if (!m_is_ascending)
            std::swap(a, b);
        if (m_sort_column == name_column)
            return a->UserName < b->UserName;
        const int seconds = m_replay->WallclockLength;
        // An empty optional is less than any number, so players without a value come first in
        // ascending order.
        return NumberIn(m_sort_column, *a, seconds) < NumberIn(m_sort_column, *b, seconds);
    };
    std::ranges::stable_sort(m_players, comes_before);
    SetSortColumn(m_sort_column, m_is_ascending);
    SetRows(m_players);
}

void ReplayPlayersList::DrawCell(ListCell& cell) const
{
    const TReplayPlayer& player = *m_players[cell.row];
    if (cell.column == name_column)
    {
        if (CurrentPreferences.ShowFlags)
            cell.DrawPicture(MainForm->GetFlagBitmap(player.CountryCode.Lower()));
        cell.DrawPicture(MainForm->RanksImageList.Get(player.Rank));
    }
    if (cell.column == id_column && !player.Spectator)
        cell.DrawSwatch(ToColour(player.Color));
    cell.DrawText(GetCellText(cell.row, cell.column));
}

bool ReplayPlayersList::IsWinner(int row) const
{
    // `Team` counts from 1 and `WinningTeam` from 0; a negative `WinningTeam` leaves no row green.
    return !m_players[row]->Spectator && m_players[row]->Team - 1 == m_replay->WinningTeam &&
           m_replay->WinningTeam >= 0;
}
