/*
 * Shows users as rows of a virtual list: m_data holds mere pointers, and the control asks for a
 * row's text, icons and attributes when it draws it. Changes to the list call MarkDirtySort
 * instead of sorting on the spot, and CompareUsers is handed to the base class as the order to
 * sort by. As sorting moves rows, a row number is turned into its user through GetDataFromIndex
 * each time and not kept.
 */
#include "chat/nick_list_ctrl.h"

#include "base/checks.h"
#include "controls/art/country_table.h"
#include "controls/art/icon_image_list.h"
#include "controls/user_menu.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "mainwindow/main_window.h"
#include "settings/group_actions.h"
#include "ui/ui.h"

#include <wx/intl.h>
#include <wx/settings.h>

#include <algorithm>

namespace
{
// The values are the control's column numbers. ColumnNick has to stay last, since OnResize adds up
// the widths of all columns before it.
enum Column
{
    ColumnStatus,
    ColumnCountry,
    ColumnRank,
    ColumnNick,
};

/// Bots and moderators stand apart from the players, and who plays behind who doesn't.
int StatusScore(const User& user)
{
    const UserStatus status = user.GetStatus();
    // The weights keep the flags from outweighing each other: a bot in a game scores 990, a
    // moderator 100 or in a game 90, a player 0 or in a game -10.
    return 1000 * status.bot + 100 * status.moderator - 10 * status.in_game;
}

wxString DescribeStatus(const UserStatus& status)
{
    // A bot that is also a moderator is called a bot, and being in a game hides being away.
    const wxString who = status.bot ? "bot " : status.moderator ? "moderator " : "player ";
    return "This " + who + (status.in_game ? "is ingame" : status.away ? "is away" : "is available");
}
} // namespace

NickListCtrl::NickListCtrl(wxWindow* parent, bool show_header, QN_GENERIC::UserMenu<ChatPanel>* popup,
                           bool single_selection, const wxString& name, bool highlight)
    : CustomVirtListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                         wxLC_REPORT | wxBORDER_THEME | (show_header ? 0 : wxLC_NO_HEADER) |
                             (single_selection ? wxLC_SINGLE_SEL : 0),
                         name, 4, 3, &NickListCtrl::CompareUsers, highlight, ActionHighlight),
      m_popup(popup)
{
    SetName(name);
    AddColumn(ColumnStatus, 20, _("s"), _("Status"));
    AddColumn(ColumnCountry, 20, _("c"), _("Country"));
    AddColumn(ColumnRank, 20, _("r"), _("Rank"));
    AddColumn(ColumnNick, 120, _("Nickname"), _("Nickname"));
    // Used only when no order is there yet. Status decides first, then nick, rank and country.
    if (m_sort_order.empty())
        m_sort_order = {{0, {ColumnStatus, -1}}, {1, {ColumnNick, 1}}, {2, {ColumnRank, 1}}, {3, {ColumnCountry, 1}}};

    Bind(wxEVT_SIZE, &NickListCtrl::OnResize, this);
    Bind(wxEVT_LIST_ITEM_ACTIVATED, &NickListCtrl::OnRowActivated, this);
    Bind(wxEVT_CONTEXT_MENU, &NickListCtrl::OnShowMenu, this);
}

// Status compares a with b, the other columns b with a. The default order gives status -1 and the
// rest 1, so in effect all of them compare b with a: for "Ann" and "Bob" the nick column yields a
// positive number.
int NickListCtrl::CompareUsers(const User* const& a, const User* const& b, int column, int direction)
{
    switch (column)
    {
    case ColumnStatus:
        return direction * CompareValues(StatusScore(*a), StatusScore(*b));
    case ColumnCountry:
        return direction * b->GetCountry().CmpNoCase(a->GetCountry());
    case ColumnRank:
        return direction * CompareValues(b->GetRank(), a->GetRank());
    case ColumnNick:
        return direction * b->GetNick().CmpNoCase(a->GetNick());
    default:
        return 0;
    }
}

void NickListCtrl::AddUser(const User& user)
{
    LOG_ENTRY();
    // Only the address is stored and duplicates aren't looked for, so the user must outlive the
    // row.
    m_data.push_back(&user);
    // The count has to grow first, because the control doesn't know the new row until then.
    SetItemCount(m_data.size());
    RefreshItem(m_data.size() - 1);
    MarkDirtySort();
}

void NickListCtrl::RemoveUser(const User& user)
{
    const long row = GetIndexFromData(&user);
    if (row == -1)
    {
        wxLogError("Didn't find the user to remove.");
        return;
    }
    RemoveRow(row);
    RefreshVisibleItems();
}

void NickListCtrl::UserUpdated(const User& user)
{
    // Needed even for a row out of sight, as the change may move it.
    MarkDirtySort();
    // In a channel of thousands somebody changes all the time, mostly out of sight.
    const long top = GetTopItem();
    // The extra row is one that may be cut off at the bottom edge. With top 10, 20 rows to a page
    // and 25 users, the smaller of 31 and 25 ends the loop after row 24.
    const long bottom = std::min<long>(top + GetCountPerPage() + 1, GetItemCount());
    for (long row = top; row < bottom; ++row)
        if (m_data[row] == &user)
            RefreshItem(row);
}

void NickListCtrl::ClearUsers()
{
    Clear();
}

long NickListCtrl::GetIndexFromData(const User* const& user) const
{
    // A server has one object for each nick, and a look at the addresses is quick in a channel of thousands.
    auto found = std::ranges::find(m_data, user);
    // Another object for the same user is still matched, at the price of a second pass. This one
    // reads the user, so the pointer must not be null.
    if (found == m_data.end())
        found = std::ranges::find_if(m_data, [&](const User* other) { return other->Equals(*user); });
    if (found != m_data.end())
        return found - m_data.begin();
    wxLogError("didn't find the user.");
    return -1;
}

wxString NickListCtrl::GetWholeText(long row, long column) const
{
    const User* user = GetDataFromIndex(row);
    // The other columns have icons only, so their text is empty.
    return user && column == ColumnNick ? user->GetNick() : wxString();
}

int NickListCtrl::OnGetItemImage(long) const
{
    // Icons are given for each column by OnGetItemColumnImage instead.
    return -1;
}

int NickListCtrl::OnGetItemColumnImage(long row, long column) const
{
    const User* user = GetDataFromIndex(row);
    if (!user)
        return -1;
    switch (column)
    {
    case ColumnStatus:
        return user->GetStatusIconIndex();
    case ColumnCountry:
        return user->GetFlagIconIndex();
    case ColumnRank:
        return user->GetRankIconIndex();
    default:
        return -1;
    }
}

wxItemAttr* NickListCtrl::OnGetItemAttr(long row) const
{
    const User* user = GetDataFromIndex(row);
    return user ? HighlightItemUser(row, user->GetNick()) : nullptr;
}

void NickListCtrl::SetTipText(long row, const wxPoint& position)
{
    const User* user = GetDataFromIndex(row);
    const int column = GetColumnFromPosition(position.x);
    // Cleared before the early return, so that no old tip lingers where there is no row or column.
    m_tip_text.clear();
    if (!user || column < 0)
        return;
    switch (column)
    {
    case ColumnStatus:
        m_tip_text = DescribeStatus(user->GetStatus());
        break;
    case ColumnCountry:
        m_tip_text = CountryTable::GetCountryName(user->GetCountry().Upper());
        break;
    case ColumnRank:
        m_tip_text = User::GetRankName(user->GetRank());
        break;
    case ColumnNick:
        m_tip_text = user->GetNick();
        break;
    }
}

void NickListCtrl::OnResize(wxSizeEvent& event)
{
    event.Skip();
    // Nicks can be long: their column takes the room that the others leave.
    int room = GetClientSize().x - wxSystemSettings::GetMetric(wxSYS_VSCROLL_X, this);
    for (int column = 0; column < ColumnNick; ++column)
        room -= GetColumnWidth(column);
    // The stored width is the lower limit. With 300 pixels, a scroll bar of 16 and three columns
    // of 20, the nicks get 224; with 150 only 74 are left, and a stored 120 wins.
    wxListCtrl::SetColumnWidth(ColumnNick, std::max(room, settings().GetColumnWidth(m_settings_name, ColumnNick)));
}

void NickListCtrl::OnRowActivated(wxListEvent& event)
{
    if (event.GetIndex() == -1)
        return;
    SetSelectedIndex(event.GetIndex());
    // The list holds const users, so the chat gets the server's object, looked up by nick.
    if (const User* user = GetDataFromIndex(event.GetIndex()))
        ui().GetMainWindow().OpenPrivateChat(ui().GetServer().GetUser(user->GetNick()), true);
}

void NickListCtrl::OnShowMenu(wxContextMenuEvent&)
{
    LOG_ENTRY();
    const User* user = GetSelectedData();
    if (!m_popup || !user)
        return;
    // The same menu serves every row, so it is set up for the selected user before each showing.
    m_popup->EnableItems(true, user->GetNick());
    PopupMenu(m_popup);
}
