/*
 * Shows users as rows of flag and nick, with their data in a map beside the rows. The item data of
 * a row is its key in that map, so the link holds when sorting moves the rows. Bulk adding and the
 * rebuild after a removal both go through AddUser, which drops a nick that is already there and
 * sorts after each new row.
 */
#include "controls/lists/user_list_ctrl.h"

#include "controls/art/icon_image_list.h"
#include "settings/group_actions.h"

#include <algorithm>
#include <vector>

namespace
{
// The header's default id is the same number and must stay so: the event table listens for this id
// alone.
const wxWindowID sortable_list_id = 2312;
}

wxBEGIN_EVENT_TABLE(UserListctrl, CustomListCtrl)
    EVT_LIST_COL_CLICK(sortable_list_id, UserListctrl::OnColClick)
wxEND_EVENT_TABLE()

UserListctrl::UserListctrl(wxWindow* parent, const wxString& name, bool highlight, wxWindowID id)
    : CustomListCtrl(parent, id, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxBORDER_SUNKEN, name, 2, highlight,
                     ActionHighlight)
{
    InsertColumn(0, wxEmptyString, wxLIST_FORMAT_LEFT, wxLIST_AUTOSIZE_USEHEADER, _("Country"));
    InsertColumn(1, _("Nickname"), wxLIST_FORMAT_LEFT, 160, _("Nickname"));
    SetColumnWidth(0, wxLIST_AUTOSIZE_USEHEADER);
    SetColumnWidth(1, 160);
    m_sortorder = {{0, {0, -1}}, {1, {1, 1}}};
}

void UserListctrl::AddUser(const UserData& user)
{
    SaveSelection();
    if (UserExists(user))
        return;
    const long row = InsertItem(GetItemCount(), icons().GetFlagIcon(user.country));
    SetItem(row, 1, user.nick);
    HighlightItemUser(row, user.nick);
    // The key is the row count before the insertion: with keys 0 to 2 in use, the next user gets
    // 3. Sort looks users up by item data, so the map entry and the item data must both be set
    // before it runs.
    m_userdata[row] = user;
    SetItemData(row, row);
    Sort();
    RestoreSelection();
}

void UserListctrl::AddUsers(const UserDataMap& users)
{
    for (const auto& [row, user] : users)
        AddUser(user);
}

// Goes by nick and ignores the keys of the argument. The rebuild closes gaps: when 1 goes from 0,
// 1, 2, the rest become 0 and 1. With a gap left, the row count 2 would be handed out as a key
// still in use.
void UserListctrl::RemoveUsers(const UserDataMap& users)
{
    UserDataMap left = m_userdata;
    for (const auto& [row, user] : users)
        std::erase_if(left, [&nick = user.nick](const auto& entry) { return entry.second.nick == nick; });
    Clear();
    AddUsers(left);
    SelectNone();
}

void UserListctrl::Clear()
{
    DeleteAllItems();
    m_userdata.clear();
    ResetSelection();
}

bool UserListctrl::UserExists(const UserData& user) const
{
    return FindData(user.nick) != nullptr;
}

const UserListctrl::UserData* UserListctrl::FindData(const wxString& nick) const
{
    const auto entry = std::ranges::find_if(m_userdata, [&](const auto& entry) { return entry.second.nick == nick; });
    return entry == m_userdata.end() ? nullptr : &entry->second;
}

UserListctrl::UserDataMap UserListctrl::GetSelectedUserData() const
{
    // Keyed by the current row, not by item data: after sorting, the user with key 2 may be
    // returned under 0.
    UserDataMap selected;
    for (const long row : GetSelectedRows())
        selected[row] = m_userdata.at(GetItemData(row));
    return selected;
}

wxArrayString UserListctrl::GetUserNicks() const
{
    wxArrayString nicks;
    for (const auto& [row, user] : m_userdata)
        nicks.Add(user.nick);
    return nicks;
}

// No tips: the rows say everything.
void UserListctrl::SetTipText(long, const wxPoint&) {}

void UserListctrl::HighlightItem(long) {}

void UserListctrl::Sort()
{
    // As in the other lists of users, an arrow upwards stands for Z to A.
    SortRows(
        [this](long a, long b, int column)
        {
            // The operands are swapped: "anna" against "Bert" gives a positive number, the reverse
            // of the alphabet. Case doesn't count here, though it does in FindData.
            const UserData& first = m_userdata.at(a);
            const UserData& second = m_userdata.at(b);
            return column == 0 ? second.country.CmpNoCase(first.country) : second.nick.CmpNoCase(first.nick);
        });
}

void UserListctrl::OnColClick(wxListEvent& event)
{
    // wxWidgets reports -1 for a click beside the columns, where there is nothing to sort by.
    if (event.GetColumn() == -1)
        return;
    MoveToFront(m_sortorder, event.GetColumn(), 1);
    Sort();
}
