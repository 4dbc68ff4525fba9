/*
 * Shows battles as the rows of a virtual list. One table gives for each column the heading, the
 * width and the functions that make text, icon, sort key and tip from a battle, and the drawing,
 * sorting and tip methods look things up there. The rows are pointers in `m_data`, and `m_ids`
 * holds the ids of the same battles, so whatever adds or removes a row has to change both. Adding,
 * updating and exchanging rows doesn't sort them; `Sort` puts the order right later.
 */
#include "battlelist/battle_list_ctrl.h"

#include "base/convert.h"
#include "battle/ibattle.h"
#include "controls/art/country_table.h"
#include "controls/art/icon_image_list.h"
#include "controls/aui_manager.h"
#include "controls/display_text.h"
#include "settings/group_actions.h"
#include "ui/ui.h"

#include <wx/intl.h>
#include <wx/menu.h>

#include <string_view>
#include <variant>

namespace
{
using SortKey = std::variant<long long, std::wstring>;

SortKey TextKey(const wxString& text)
{
    return text.Lower().ToStdWstring();
}

// The variant compares the kind of key first and the value only if the kinds agree; within one
// column they do. The two tests turn the ordering into 1, 0 or -1, which a caller can multiply by
// a direction.
int CompareKeys(const SortKey& a, const SortKey& b)
{
    const auto order = a <=> b;
    return (order > 0) - (order < 0);
}

/// The harder it is to join, the higher.
int StatusScore(const IBattle& battle)
{
    // Each weight exceeds the sum of those after it (100 > 50 + 25), so a heavier state outranks
    // all lighter ones together. A locked and full battle scores 125, a started one at least 1000,
    // an open one 0.
    return 1000 * battle.GetInGame() + 100 * battle.IsLocked() + 50 * battle.IsPassworded() + 25 * battle.IsFull();
}

wxString HostNick(const IBattle& battle)
{
    return battle.GetBattleOptions().founder;
}

wxString HostCountry(const IBattle& battle)
{
    // The founder may not be found. The country is then empty, and so is the sort key, which puts
    // the row first in ascending order.
    const User* host = battle.FindFounder();
    return host ? host->GetCountry() : wxString();
}

int PresenceIcon(bool exists)
{
    return exists ? icons().ICON_EXISTS : icons().ICON_NEXISTS;
}

wxString ListMembers(wxString text, const IBattle& battle, bool spectators)
{
    for (const User& user : battle)
        if (user.GetBattleStatus().spectator == spectators)
            text += "\n" + user.GetNick();
    return text;
}

/// A column has no text or no icon where the function for it is missing. Without a tip for its cells it shows its own.
struct Column
{
    // Kept untranslated, as the table is made at compile time. The constructor translates it for
    // display, and `ColumnOf` finds columns by it, so a changed heading needs a changed lookup.
    const char* heading;
    const char* tooltip;
    int width = wxLIST_AUTOSIZE_USEHEADER;
    wxString (*text)(const IBattle&) = nullptr;
    int (*icon)(const IBattle&) = nullptr;
    // Without a default, since `KeyOf` calls it untested: each column has to have one.
    SortKey (*key)(const IBattle&);
    wxString (*tip)(const IBattle&) = nullptr;
};

/// Widths and sort orders are stored by number: new columns go to the end.
constexpr Column columns[] = {
    {.heading = "s",
     .tooltip = "Status",
     .icon = [](const IBattle& battle) { return icons().GetBattleStatusIcon(battle); },
     .key = [](const IBattle& battle) { return SortKey(StatusScore(battle)); },
     .tip = [](const IBattle& battle) { return icons().GetBattleStatusText(battle); }},
    {.heading = "c",
     .tooltip = "Country",
     .icon = [](const IBattle& battle) { return battle.FindFounder() ? icons().GetFlagIcon(HostCountry(battle)) : -1; },
     .key = [](const IBattle& battle) { return TextKey(HostCountry(battle)); },
     .tip = [](const IBattle& battle) { return CountryTable::GetCountryName(HostCountry(battle).Upper()); }},
    {.heading = "r",
     .tooltip = wxTRANSLATE("Minimum rank to join"),
     .icon = [](const IBattle& battle) { return icons().GetRankIcon(battle.GetRankNeeded(), false); },
     .key = [](const IBattle& battle) { return SortKey(battle.GetRankNeeded()); }},
    {.heading = wxTRANSLATE("Description"),
     .tooltip = "Game description",
     .width = 170,
     .text = [](const IBattle& battle) { return battle.GetDescription(); },
     .key = [](const IBattle& battle) { return TextKey(battle.GetDescription()); },
     .tip = [](const IBattle& battle) { return battle.GetDescription(); }},
    {.heading = wxTRANSLATE("Map"),
     .tooltip = "Mapname",
     .width = 180,
     .text = [](const IBattle& battle) { return battle.GetHostMapName(); },
     .icon = [](const IBattle& battle) { return PresenceIcon(battle.MapExists()); },
     .key = [](const IBattle& battle) { return TextKey(MakeMapDisplayName(battle.GetHostMapName())); },
     .tip = [](const IBattle& battle) { return MakeMapDisplayName(battle.GetHostMapName()); }},
    {.heading = wxTRANSLATE("Mod"),
     .tooltip = "Modname",
     .width = 155,
     .text = [](const IBattle& battle) { return battle.GetHostModName(); },
     .icon = [](const IBattle& battle) { return PresenceIcon(battle.ModExists()); },
     .key = [](const IBattle& battle) { return TextKey(ShortenModName(battle.GetHostModName())); },
     .tip = [](const IBattle& battle) { return ShortenModName(battle.GetHostModName()); }},
    {.heading = wxTRANSLATE("Host"),
     .tooltip = "Name of the Host",
     .width = 110,
     .text = HostNick,
     .key = [](const IBattle& battle) { return TextKey(HostNick(battle)); },
     .tip = HostNick},
    {.heading = wxTRANSLATE("a"),
     .tooltip = "Number of Spectators",
     .text = [](const IBattle& battle) { return IntToWxString(battle.GetSpectators()); },
     .key = [](const IBattle& battle) { return SortKey(battle.GetSpectators()); },
     .tip = [](const IBattle& battle) { return ListMembers(_("Spectators:"), battle, true); }},
    {.heading = wxTRANSLATE("p"),
     .tooltip = "Number of Players joined",
     .text = [](const IBattle& battle) { return IntToWxString(battle.GetNumActivePlayers()); },
     .key = [](const IBattle& battle) { return SortKey(battle.GetNumActivePlayers()); },
     .tip = [](const IBattle& battle) { return ListMembers(_("Active Players:"), battle, false); }},
    {.heading = wxTRANSLATE("m"),
     .tooltip = wxTRANSLATE("Maximum number of Players that can join"),
     .text = [](const IBattle& battle) { return IntToWxString(battle.GetMaxPlayers()); },
     .key = [](const IBattle& battle) { return SortKey(static_cast<unsigned>(battle.GetMaxPlayers())); }},
};
constexpr int column_count = std::size(columns);

/// A heading that no column has doesn't compile.
consteval int ColumnOf(std::string_view heading)
{
    // Counts up from the first column: "s" gives 0, "Map" gives 4. Past the end the read is no
    // constant expression, which stops the compiler.
    int column = 0;
    while (columns[column].heading != heading)
        ++column;
    return column;
}
constexpr int status_column = ColumnOf("s"), map_column = ColumnOf("Map"), mod_column = ColumnOf("Mod");
constexpr int max_players_column = ColumnOf("m");

/// The stored sort order may name any column.
SortKey KeyOf(const IBattle& battle, int column)
{
    // A number outside the table gives each battle the same default key, so that sort level
    // changes nothing.
    return column >= 0 && column < column_count ? columns[column].key(battle) : SortKey();
}
} // namespace

BattleListCtrl::BattleListCtrl(wxWindow* parent, Ui& ui)
    : CustomVirtListCtrl(parent, ListId, wxDefaultPosition, wxDefaultSize,
                         wxLC_REPORT | wxLC_SINGLE_SEL | wxBORDER_THEME, "BattleListCtrl", column_count, 4,
                         &BattleListCtrl::CompareBattles, true, ActionHighlight),
      m_ui(ui)
{
    RegisterPane(*this, "battlelistctrl");
    // Added in the order of the table, so that a column's number in the list is also its index in
    // `columns`; the methods below rely on that.
    for (const Column& column : columns)
        AddColumn(GetColumnCount(), column.width, wxGetTranslation(column.heading), wxGetTranslation(column.tooltip));
    // Only without a stored order. Level 0 weighs most: open battles come first, then those of
    // equal status go by mod, maximum of players and map, all ascending.
    if (m_sort_order.empty())
        m_sort_order = {
            {0, {status_column, 1}}, {1, {mod_column, 1}}, {2, {max_players_column, 1}}, {3, {map_column, 1}}};

    Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, &BattleListCtrl::OnItemRightClick, this);
    Bind(wxEVT_MENU, &BattleListCtrl::OnDownloadMap, this, DownloadMapId);
    Bind(wxEVT_MENU, &BattleListCtrl::OnDownloadMod, this, DownloadModId);
}

void BattleListCtrl::AddBattle(IBattle& battle)
{
    if (!m_ids.insert(battle.GetBattleId()).second)
    {
        wxLogWarning("Battle already in list.");
        return;
    }
    m_data.push_back(&battle);
    SetItemCount(m_data.size());
    RefreshItem(m_data.size() - 1);
}

void BattleListCtrl::RemoveBattle(IBattle& battle)
{
    const long row = GetIndexFromData(&battle);
    if (row == -1)
    {
        wxLogError("Didn't find the battle to remove.");
        return;
    }
    // The id goes with the row. If it stayed, `AddBattle` would refuse this battle later on.
    m_ids.erase(battle.GetBattleId());
    RemoveRow(row);
    RefreshVisibleItems();
}

void BattleListCtrl::UpdateBattle(IBattle& battle)
{
    MarkDirtySort();
    if (const long row = GetIndexFromData(&battle); row != -1)
        RefreshItem(row);
}

void BattleListCtrl::SetBattles(const std::vector<IBattle*>& battles)
{
    std::unordered_set<int> ids(battles.size());
    for (const IBattle* battle : battles)
        ids.insert(battle->GetBattleId());
    const auto goes = [&](const IBattle* battle) { return !ids.contains(battle->GetBattleId()); };

    // Done before `SaveSelection`, so that no battle is remembered that has lost its row when the
    // selection is restored.
    if (const IBattle* selected = GetSelectedData(); selected && goes(selected))
        SelectNone();
    SaveSelection();
    // Rows A, B, C and new battles A, C, D give A, C, D: B is erased, and D is appended because
    // the old `m_ids` doesn't have it. So `m_ids` must not be replaced before the copy.
    std::erase_if(m_data, goes);
    std::ranges::copy_if(battles, std::back_inserter(m_data),
                         [&](const IBattle* battle) { return !m_ids.contains(battle->GetBattleId()); });
    m_ids = std::move(ids);
    SetItemCount(m_data.size());
    RestoreSelection();
    MarkDirtySort();
    Refresh();
}

void BattleListCtrl::Clear()
{
    // Leftover ids would keep the same battles from being added again.
    m_ids.clear();
    CustomVirtListCtrl::Clear();
}

long BattleListCtrl::GetIndexFromData(IBattle* const& battle) const
{
    // A server has one object for each battle, and a look at the addresses is quick among thousands.
    auto found = std::ranges::find(m_data, battle);
    // Another object may stand for the same battle, so the comparison by `IsSameBattle` follows
    // when the address is not found.
    if (found == m_data.end())
        found = std::ranges::find_if(m_data, [&](const IBattle* other) { return other->IsSameBattle(*battle); });
    if (found != m_data.end())
        return found - m_data.begin();
    wxLogError("didn't find the battle.");
    return -1;
}

int BattleListCtrl::CompareBattles(IBattle* const& a, IBattle* const& b, int column, int direction)
{
    return direction * CompareKeys(KeyOf(*a, column), KeyOf(*b, column));
}

/// Gives the order of `CompareBattles`, fifty times as fast: the key of a battle is made once for each level.
void BattleListCtrl::Sort()
{
    SaveSelection();
    // Filled anew for each level with the keys of that level's column. `lower_bound` leaves out
    // the levels numbered `m_comparator.levels` and up: with 2 of them, level 1 is sorted first
    // and then level 0.
    std::vector<std::pair<SortKey, IBattle*>> rows(m_data.size());
    // From the last level to the first: each pass leaves equal rows in the order of the one before.
    for (auto level = std::make_reverse_iterator(m_sort_order.lower_bound(m_comparator.levels));
         level != m_sort_order.rend(); ++level)
    {
        const auto& by = level->second;
        std::ranges::transform(m_data, rows.begin(),
                               [&](IBattle* battle) { return std::pair(KeyOf(*battle, by.column), battle); });
        // Only a stable sort works here: with status as level 0 and map as level 1, the pass by
        // status keeps battles of equal status in the map order that the pass before gave them.
        std::ranges::stable_sort(rows, [&](const auto& a, const auto& b)
                                 { return by.direction * CompareKeys(a.first, b.first) < 0; });
        std::ranges::transform(rows, m_data.begin(), [](const auto& row) { return row.second; });
    }
    RestoreSelection();
}

wxString BattleListCtrl::GetWholeText(long row, long column) const
{
    const IBattle* battle = GetDataFromIndex(row);
    return battle && columns[column].text ? columns[column].text(*battle) : wxString();
}

int BattleListCtrl::OnGetItemImage(long row) const
{
    return OnGetItemColumnImage(row, status_column);
}

int BattleListCtrl::OnGetItemColumnImage(long row, long column) const
{
    const IBattle* battle = GetDataFromIndex(row);
    return battle && columns[column].icon ? columns[column].icon(*battle) : -1;
}

// Asks for the host first and then for the users, up to the first match. One highlighted user is
// enough to colour the row, while the filter for highlighted battles wants all of them. Null gives
// the row no colour of its own.
wxItemAttr* BattleListCtrl::OnGetItemAttr(long row) const
{
    const IBattle* battle = GetDataFromIndex(row);
    if (!battle)
        return nullptr;
    wxItemAttr* colour = HighlightItemUser(row, HostNick(*battle));
    for (unsigned i = 0; !colour && i < battle->GetNumUsers(); ++i)
        colour = HighlightItemUser(row, battle->GetUserAt(i).GetNick());
    return colour;
}

void BattleListCtrl::SetTipText(long row, const wxPoint& position)
{
    const IBattle* battle = GetDataFromIndex(row);
    const int column = GetColumnFromPosition(position.x);
    // Cleared first, so that no old tip remains where there is no battle or no column.
    m_tip_text.clear();
    if (battle && column != -1)
        m_tip_text = columns[column].tip ? columns[column].tip(*battle) : m_columns[column].tooltip;
}

/// The click has selected its row.
void BattleListCtrl::OnItemRightClick(wxListEvent& event)
{
    const IBattle* battle = GetDataFromIndex(event.GetIndex());
    if (!battle)
        return;
    // `PopupMenu` returns only when the menu is closed, so it can live on the stack. The commands
    // reach the two download handlers, which take the selected battle and not the clicked row.
    wxMenu menu;
    if (!battle->MapExists())
        menu.Append(DownloadMapId, _("Download &map"));
    if (!battle->ModExists())
        menu.Append(DownloadModId, _("Download m&od"));
    if (menu.GetMenuItemCount() > 0)
        PopupMenu(&menu);
}

void BattleListCtrl::OnDownloadMap(wxCommandEvent&)
{
    if (const IBattle* battle = GetSelectedData())
        m_ui.DownloadMap(battle->GetHostMapHash(), battle->GetHostMapName());
}

void BattleListCtrl::OnDownloadMod(wxCommandEvent&)
{
    if (const IBattle* battle = GetSelectedData())
        m_ui.DownloadMod(battle->GetHostModHash(), battle->GetHostModName());
}
