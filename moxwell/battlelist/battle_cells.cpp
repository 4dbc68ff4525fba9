/*
 * Gives the list of battles its columns: their titles and widths, the drawing of one cell, the
 * hint of a cell, and the translation between a column and the order it sorts by. DrawBattleCell
 * picks by the cell's column and hands the harder cells to helpers. These take their pictures from
 * MainForm, so the form must exist before a cell is drawn. What the cells say is mostly worked out
 * by the functions of battle_facts; here it is placed and coloured.
 */
#include "moxwell/battlelist/battle_cells.h"

#include "moxwell/battlelist/battle_facts.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

#include <cmath>

namespace
{

constexpr int no_column = -1;

/// By `BattleOrder`.
constexpr int columns_by_order[] = {no_column, StateColumn, ModColumn,  PlayersColumn,
                                    MapColumn, HostColumn,  RankColumn, DescriptionColumn};
// A new order needs its entry in the table. Without this check, BattleSortStyleToColumn could read
// past the end.
static_assert(std::size(columns_by_order) == BattleOrderCount);

constexpr const char* rank_hint = "The average players rank tells you how experienced the players are in the battle.";

void DrawJoinButton(ListCell& cell)
{
    // While the image list is empty there is no picture 0 to take, so a button is drawn instead.
    if (MainForm->ButtonImageList.Count() > 0)
        cell.DrawPicture(MainForm->ButtonImageList.Get(0));
    else
        cell.DrawButton("Join");
}

void DrawContentName(ListCell& cell, const wxString& text, bool is_installed)
{
    // The colour has to be set before the text is drawn, and it applies only when the preference
    // asks for the warning.
    if (CurrentPreferences.MarkUnknownMapsNMods && !is_installed)
        cell.SetTextColour(ToColour(Colors.MapModUnavailable));
    cell.DrawText(text);
}

void DrawState(ListCell& cell, const TBattle& battle)
{
    const PictureList& pictures = MainForm->BattleStatusImageList;
    // Drawing a picture moves cell.x on, so the starting place is kept for the lock.
    const int left = cell.x;
    cell.DrawPicture(pictures.Get(battle.GetState()));
    if (battle.Locked)
    {
        // Going back puts the lock over the state picture instead of beside it. The pictures that
        // follow still go to the right.
        cell.x = left;
        cell.DrawPicture(pictures.Get(BattlePictureLock));
    }
    // A limit of 0 demands nothing, so it gets no picture.
    if (battle.RankLimit > 0)
        cell.DrawPicture(MainForm->RanksImageList.Get(battle.RankLimit));
    if (CurrentPreferences.WarnIfUsingNATTraversing && battle.NATType > 0)
        cell.DrawPicture(pictures.Get(BattlePictureNat));
}

void DrawRank(ListCell& cell, const TBattle& battle)
{
    const float average = AverageRank(battle);
    cell.DrawPicture(MainForm->RanksImageList.Get(std::lrint(average)));
    cell.DrawText(wxString::FromCDouble(average + 1, 2));
}

} // namespace

std::vector<VirtualDrawTree::Column> BattleColumns()
{
    return {
        {"Join", 54, false, "Click on that column to join the Battle. You can also double click to join it."},
        {"Description", 220, false, "Battle description entered by the hoster."},
        {"Host", 120, false, "Player hosting the battle."},
        {"Map", 150, false,
         "Current map of the battle. It can be changed at any moment before the game start. To download the battle "
         "map, right click on the battle and click on 'Download map'. You can also use the 'Search files' button in "
         "the main toolbar."},
        {"State", 76, false,
         "Show the current state of the battle : Red = ingame, Yellow = full (the game should start soon), Green = Not "
         "ingame and not full (opened battle most of the time). A lock means the  battle has been locked by the "
         "hoster, you can't join it. A 'P' means you need a password to join it. A 'L' means this is a Ladder Battle "
         "(read the Help F1 for further information)."},
        {"Mod", 160, false,
         "Battle Mod. You can't join a battle without its mod. To download the mod just right click on the battle and "
         "click on 'Download mod' or use the 'Search files' button in the main toolbar."},
        {"Avg Players rank", 140, false, rank_hint},
        {"Players", 130, true,
         "x+y/z , x = players , y = spectators , z = max players . Then comes the list of players in that battle."},
    };
}

void DrawBattleCell(ListCell& cell, const TBattle& battle)
{
    switch (cell.column)
    {
    case JoinColumn:
        return DrawJoinButton(cell);
    case DescriptionColumn:
        // The picture is drawn first, so the text follows it. It tells of the ladder in place of
        // the mark that ShownTitle cuts off.
        if (battle.IsLadderBattle())
            cell.DrawPicture(MainForm->BattleStatusImageList.Get(BattlePictureLadder));
        return cell.DrawText(ShownTitle(battle));
    case HostColumn:
        return cell.DrawText(battle.GetFounderName());
    case MapColumn:
        // The lookup needs the name with its ending, while the cell shows it without.
        return DrawContentName(cell, ShownMap(battle), MapList.Contains(battle.Map));
    case StateColumn:
        return DrawState(cell, battle);
    case ModColumn:
        return DrawContentName(cell, battle.ModName, ModList.Contains(battle.ModName));
    case RankColumn:
        return DrawRank(cell, battle);
    case PlayersColumn:
        return cell.DrawText(PlayersText(battle));
    }
}

// Gives in full what the cell shortens: the map with its ending, the description with its ladder
// mark, the state in words. The Join column has no hint.
wxString BattleHint(const TBattle& battle, int column)
{
    switch (column)
    {
    case DescriptionColumn:
        return battle.Description;
    case HostColumn:
        return battle.GetFounderName();
    case MapColumn:
        return battle.Map;
    case StateColumn:
        return StateText(battle);
    case ModColumn:
        return battle.ModName;
    case RankColumn:
        return rank_hint;
    case PlayersColumn:
        return battle.ClientsToString();
    default:
        return {};
    }
}

int BattleSortStyleToColumn(int style)
{
    // The style comes from the preferences, so its range is tested before it is used as an index.
    return style >= 0 && style < BattleOrderCount ? columns_by_order[style] : no_column;
}

int ColumnToBattleSortStyle(int column)
{
    // The place in the table is the order itself. JoinColumn isn't in the table, so the search
    // runs to the end and gives BattlesUnsorted.
    const auto* found = std::ranges::find(columns_by_order, column);
    return found == std::end(columns_by_order) ? BattlesUnsorted : static_cast<int>(found - columns_by_order);
}
