// The rows of a battle's members: what they show, their tips and their order.

#include "battleroom/battleroom_list_ctrl.h"

#include "base/algorithms.h"
#include "base/checks.h"
#include "base/convert.h"
#include "battle/ibattle.h"
#include "battleroom/ai_name.h"
#include "content/igarvik.h"
#include "controls/art/country_table.h"
#include "controls/art/icon_image_list.h"
#include "controls/aui_manager.h"
#include "settings/group_actions.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <array>

namespace
{
struct ColumnTexts
{
    wxString heading;
    wxString tip;
    // Fits the heading, for the columns that name no width of their own.
    int width = wxLIST_AUTOSIZE_USEHEADER;
};

// An entry's position is its column number, so the order has to match the Column values used
// throughout this class. The texts are translated at each call, not once at program start.
std::array<ColumnTexts, BattleroomListCtrl::ColumnCount> GetColumnTexts()
{
    return {{
        {"r", "Player/Bot"},
        {"s", "Faction icon"},
        {"c", "Teamcolour"},
        {"f", "Country"},
        {"r", "Rank"},
        {_("Nickname"), "Ingame name", 170},
        {wxGETTEXT_IN_CONTEXT("team", "t"), "Team number"},
        {wxGETTEXT_IN_CONTEXT("ally", "a"), "Ally number"},
        {_("cpu"), "CPU speed (might not be accurate)", 80},
        {_("Resource Bonus"), "Resource Bonus", 130},
    }};
}

/// The program has one swatch for each team number. Those of a recorded game must not repaint the battle room's.
constexpr int first_read_only_swatch = 1000;

/// In place of a number that a member doesn't have: he comes last.
constexpr int behind_all = 1000;

// The field is chosen by the caller, so one function serves side, team, ally and handicap. A
// player of team 3 gives 3, a spectator 1000.
int PlayersNumber(const User& user, int UserBattleStatus::*field)
{
    return user.GetBattleStatus().spectator ? behind_all : user.GetBattleStatus().*field;
}

// The mean of the three channels, 0 to 255: red 255, green 128 and blue 0 give 127. The -1 of
// spectators keeps them apart from a player in black, who has 0.
int Brightness(const User& user)
{
    const UserBattleStatus& status = user.GetBattleStatus();
    return status.spectator ? -1 : (status.colour.Red() + status.colour.Green() + status.colour.Blue()) / 3;
}

int Rank(const User& user)
{
    return user.GetBattleStatus().IsBot() ? behind_all : user.GetRank();
}

wxString NameAndVersion(const UserBattleStatus& bot)
{
    return bot.ai_version.empty() ? bot.ai_name : bot.ai_name + " " + bot.ai_version;
}

/// People by their processors, then bots by their AIs.
std::tuple<bool, int, wxString> Brain(const User& user)
{
    // Tuples compare from the left, so the flag parts people from bots before anything else
    // counts. Bots then tie on 0 and are ordered by name, regardless of case.
    if (user.GetBattleStatus().IsBot())
        return {true, 0, NameAndVersion(user.GetBattleStatus()).Upper()};
    return {false, user.GetCpu(), ""};
}

/// Empty when the game has no such side, or isn't installed.
wxString GetSideName(const IBattle& battle, int side)
{
    const wxArrayString sides = garvik().GetSides(battle.GetHostModName());
    // Negative numbers and those past the last side both give the empty name, on which ShowSide
    // relies.
    return side >= 0 && side < std::ssize(sides) ? sides[side] : wxString();
}
} // namespace

BattleroomListCtrl::BattleroomListCtrl(wxWindow* parent, IBattle* battle, Ui& ui, bool read_only)
    : CustomListCtrl(parent, BRLIST_LIST, wxDefaultPosition, wxDefaultSize,
                     wxLC_REPORT | wxLC_SINGLE_SEL | wxBORDER_THEME, "BattleroomListCtrl", ColumnCount, true,
                     ActionHighlight),
      m_battle(battle),
      m_ui(ui),
      m_ro(read_only)
{
    RegisterPane(*this, "battleroomlistctrl");
    for (const auto& [heading, tip, width] : GetColumnTexts())
    {
        // The count before inserting is the number of the new column.
        const int column = GetColumnCount();
        InsertColumn(column, heading, wxLIST_FORMAT_LEFT, wxLIST_AUTOSIZE, tip);
        SetColumnWidth(column, width);
    }
    // By team, within a team by ally number, then by nick. OnColumnClick changes this order.
    m_sortorder = {{0, {ColumnTeam, 1}}, {1, {ColumnAlly, 1}}, {2, {ColumnNick, 1}}};
    if (!m_ro)
        CreateMenu();
}

// Refuses once Clear has dropped the battle. Methods that may run without one test m_battle
// themselves.
IBattle& BattleroomListCtrl::GetBattle() const
{
    ASSERT_EXCEPTION(m_battle, "m_battle == 0");
    return *m_battle;
}

void BattleroomListCtrl::Clear()
{
    m_battle = nullptr;
    m_sel_user = nullptr;
    m_data.clear();
    DeleteAllItems();
    ResetSelection();
}

// A row's item data is an index into m_data, so users are still found after the rows have been
// sorted. A row out of range, such as the -1 of a failed search, gives null.
User* BattleroomListCtrl::GetUserAt(long row) const
{
    return row >= 0 && row < GetItemCount() ? m_data[GetItemData(row)] : nullptr;
}

// Compares addresses, not nicks. A user who isn't listed is logged as an error and gives -1, which
// callers have to expect.
long BattleroomListCtrl::GetUserIndex(const User& user) const
{
    for (long row = 0; row < GetItemCount(); ++row)
        if (GetUserAt(row) == &user)
            return row;
    wxLogError("GetUserIndex didn't find the user in this battle.");
    return -1;
}

// Unlike GetUserIndex it logs nothing, since finding nobody is an ordinary answer here.
const User* BattleroomListCtrl::FindUser(const wxString& nick) const
{
    for (long row = 0; row < GetItemCount(); ++row)
        if (GetUserAt(row)->GetNick() == nick)
            return GetUserAt(row);
    return nullptr;
}

void BattleroomListCtrl::AddUser(User& user)
{
    const long row = InsertItem(GetItemCount(), icons().ICON_NREADY);
    wxLogMessage("BattleroomListCtrl::AddUser index=%ld name=%s", row, user.GetNick());
    // The index that the user gets in the next line. RemoveUser leaves its slot in m_data, so
    // indices are not reused: after three users have been added and one removed, the next has row
    // 2 but index 3.
    SetItemData(row, m_data.size());
    m_data.push_back(&user);
    UpdateUser(row);
}

void BattleroomListCtrl::RemoveUser(const User& user)
{
    if (m_sel_user == &user)
        m_sel_user = nullptr;
    if (const long row = GetUserIndex(user); row != -1)
    {
        // Before the row is deleted, because the team is read from its cell.
        ReturnSwatch(row, user);
        DeleteItem(row);
    }
}

void BattleroomListCtrl::UpdateUser(const User& user)
{
    UpdateUser(GetUserIndex(user));
}

void BattleroomListCtrl::UpdateUser(long row)
{
    // Only logged here; GetUserAt then gives null for -1 and the method returns.
    if (row == -1)
        wxLogError("logic error ( %s:%d ): %s", __FILE__, __LINE__, "index = -1");
    const User* user = GetUserAt(row);
    if (!user)
        return;
    // Has to come before ShowPart, which overwrites the team number that the row has shown so far.
    ReturnSwatch(row, *user);
    ShowPerson(row, *user);
    ShowPart(row, *user);
    HighlightItem(row);
    // Rows aren't moved here, so a caller may go through them by number while updating. SortList
    // does the sorting later.
    MarkDirtySort();
}

// Writes text and picture together, so that nothing of the cell's former content stays beside the
// new one.
void BattleroomListCtrl::SetCell(long row, Column column, const wxString& text, int image)
{
    SetItem(row, column, text);
    SetItemColumnImage(row, column, image);
}

/// Who a member is.
void BattleroomListCtrl::ShowPerson(long row, const User& user)
{
    const UserBattleStatus& status = user.GetBattleStatus();
    if (status.IsBot())
    {
        SetCell(row, ColumnStatus, "", icons().ICON_BOT);
        SetCell(row, ColumnCountry, "", icons().ICON_EMPTY);
        SetCell(row, ColumnRank, "", icons().ICON_EMPTY);
        // A bot's row names its owner as well, but sorting and tips use the bare nick.
        SetCell(row, ColumnNick, user.GetNick() + " (" + status.owner + ")");
        SetCell(row, ColumnCpu, ShortenAIName(NameAndVersion(status)));
        return;
    }
    // The host's icon depends only on whether he is a spectator; his readiness isn't shown.
    SetCell(row, ColumnStatus, "",
            IsFounder(user) ? icons().GetHostIcon(status.spectator)
                            : icons().GetReadyIcon(status.spectator, status.ready, status.sync, false));
    SetCell(row, ColumnCountry, "", user.GetFlagIconIndex());
    SetCell(row, ColumnRank, "", icons().GetRankIcon(user.GetRank()));
    SetCell(row, ColumnNick, user.GetNick());
    // A value of 3400 reads "3.4 GHz". FromCDouble writes a point in every language.
    SetCell(row, ColumnCpu, wxString::FromCDouble(user.GetCpu() / 1000.0, 1) + " GHz");
}

/// How a member takes part in the game.
void BattleroomListCtrl::ShowPart(long row, const User& user)
{
    const UserBattleStatus& status = user.GetBattleStatus();
    if (status.spectator)
    {
        // Each cell is emptied, since the member may have been a player until now.
        for (const Column column : {ColumnSide, ColumnColour, ColumnTeam, ColumnAlly, ColumnHandicap})
            SetCell(row, column, "");
        return;
    }
    // Only carries the number of the swatch to GetColourIcon; nothing else is set in it.
    UserBattleStatus swatch;
    // In a read-only list each row has a swatch of its own, numbered by its item data: index 4
    // takes swatch 1004, whatever the team.
    swatch.team = m_ro ? first_read_only_swatch + static_cast<int>(GetItemData(row)) : status.team;
    icons().SetColourIcon(swatch.team, status.colour);
    SetCell(row, ColumnColour, "", icons().GetColourIcon(swatch));
    // The numbers of a replay may be anything.
    SetCell(row, ColumnTeam, ConvertToWxString(status.team + 1LL));
    SetCell(row, ColumnAlly, ConvertToWxString(status.ally + 1LL));
    SetCell(row, ColumnHandicap, wxString::Format("%d%%", status.handicap));
    ShowSide(row, status.side);
}

/// A team has one swatch. That of the team which the row has shown so far gets the colour of somebody who stays in it.
void BattleroomListCtrl::ReturnSwatch(long row, const User& user)
{
    // Read-only rows share no swatches, so there is nothing to give back.
    if (m_ro || !m_battle)
        return;
    // Undoes the 1 that ShowPart added: a cell with "3" means team 2. The user's status can't be
    // asked, as it may hold his new team already.
    const long team = StringToLong(GetItemText(row, ColumnTeam)) - 1;
    for (const User& other : *m_battle)
    {
        const UserBattleStatus& status = other.GetBattleStatus();
        // The first other player of that team decides the colour. If there is none, the swatch
        // stays as it is.
        if (&other != &user && !status.spectator && status.team == team)
        {
            icons().SetColourIcon(status.team, status.colour);
            // Rows that use this swatch aren't written again, so the whole list has to be
            // repainted.
            return Refresh();
        }
    }
}

void BattleroomListCtrl::ShowSide(long row, int side)
{
    // An unknown side and a dropped battle both end in the catch, which shows the bare number:
    // side 2 becomes "s3".
    try
    {
        const wxString name = GetSideName(GetBattle(), side);
        ASSERT_EXCEPTION(!name.empty(), "Side index too high");
        const int icon = icons().GetSideIcon(GetBattle().GetHostModName(), side);
        // Without an icon the name is written in its place.
        SetCell(row, ColumnSide, icon < 0 ? name : wxString(), icon);
    }
    catch (const std::exception&)
    {
        SetCell(row, ColumnSide, wxString::Format("s%d", side + 1));
    }
}

bool BattleroomListCtrl::IsFounder(const User& user) const
{
    return m_battle && m_battle->FindFounder() == &user;
}

void BattleroomListCtrl::HighlightItem(long row)
{
    if (const User* user = GetUserAt(row))
        HighlightItemUser(row, user->GetNick());
}

void BattleroomListCtrl::SetTipText(long row, const wxPoint& position)
{
    // Emptied first, so that no tip of another cell remains when there is no user or column under
    // the pointer.
    m_tip_text.clear();
    const User* user = GetUserAt(row);
    const int column = GetColumnFromPosition(position.x);
    if (user && column != -1)
        m_tip_text = wxString(TooltipIfEnabled(DescribeCell(*user, column).wc_str()));
}

wxString BattleroomListCtrl::DescribeCell(const User& user, int column) const
{
    const UserBattleStatus& status = user.GetBattleStatus();
    const bool bot = status.IsBot();
    switch (column)
    {
    case ColumnStatus:
        return bot ? "This is an AI controlled Player (bot)" : status.spectator ? "Spectator" : "Human Player";
    case ColumnSide:
        return status.spectator ? wxString("Spectators have no side") : GetSideName(GetBattle(), status.side);
    case ColumnCountry:
        return bot ? wxString("This bot is from nowhere particluar")
                   : CountryTable::GetCountryName(user.GetCountry().Upper());
    case ColumnRank:
        return bot ? wxString("This bot has no rank") : User::GetRankName(user.GetRank());
    case ColumnNick:
        return user.GetNick();
    case ColumnCpu:
        // For people the column's own tip is shown, which warns that the speed may be inaccurate.
        return bot ? NameAndVersion(status) : m_columns[column].tooltip;
    default:
        return m_columns[column].tooltip;
    }
}

int BattleroomListCtrl::GetStatusScore(const User& user) const
{
    const UserBattleStatus& status = user.GetBattleStatus();
    if (status.IsBot())
        return 9;
    // The flags count as 0 or 1, and low scores come first in ascending order. A host who isn't
    // ready, with sync 0, has 0 and any other such player 1. Ready alone makes 6, a nonzero sync
    // alone 8, both 13, so the 9 of bots falls in between. Spectators get 10 more.
    return !IsFounder(user) + 5 * status.ready + 7 * (status.sync != 0) + 10 * status.spectator;
}

int BattleroomListCtrl::CompareUsers(const User& a, const User& b, int column) const
{
    // Applies the same key function, with the same extra arguments, to both users and compares the
    // results.
    const auto by = [&](auto key, auto... more) { return CompareValues(key(a, more...), key(b, more...)); };
    switch (column)
    {
    case ColumnStatus:
        return CompareValues(GetStatusScore(a), GetStatusScore(b));
    case ColumnSide:
        return by(PlayersNumber, &UserBattleStatus::side);
    case ColumnColour:
        return by(Brightness);
    case ColumnCountry:
        return CompareValues(a.GetCountry().Upper(), b.GetCountry().Upper());
    case ColumnRank:
        return by(Rank);
    case ColumnNick:
        return CompareValues(a.GetNick().Upper(), b.GetNick().Upper());
    case ColumnTeam:
        return by(PlayersNumber, &UserBattleStatus::team);
    case ColumnAlly:
        return by(PlayersNumber, &UserBattleStatus::ally);
    case ColumnCpu:
        return by(Brain);
    case ColumnHandicap:
        return by(PlayersNumber, &UserBattleStatus::handicap);
    default:
        // Equal as far as this column goes.
        return 0;
    }
}

// Clears the mark as it reads it, so calls without a change in between cost next to nothing.
void BattleroomListCtrl::SortList()
{
    if (std::exchange(m_sort_needed, false))
        Sort();
}

void BattleroomListCtrl::Sort()
{
    // The numbers handed over are item data, thus indices into m_data and not rows.
    SortRows([this](long a, long b, int column) { return CompareUsers(*m_data[a], *m_data[b], column); });
}

void BattleroomListCtrl::OnColumnClick(wxListEvent& event)
{
    const int column = event.GetColumn();
    // The click hit no column.
    if (column == -1)
        return;
    // Has to be read before the next line puts the clicked column in front.
    const int before = m_sortorder[0].column;
    MoveToFront(m_sortorder, column, 2);
    // Most headings have no room for an arrow.
    for (const int heading : {before, column})
        SetColumnImage(heading, -1);
    // Sorted at once: SortList would do nothing here unless a row had changed as well.
    Sort();
}
