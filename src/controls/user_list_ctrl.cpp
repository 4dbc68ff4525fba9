/*
 * Gives the methods of a user list, built on CustomListCtrl, bodies that do nothing but call
 * NotBuilt. Those with a result have no return statement after it, so they depend on that call not
 * coming back.
 */
#include "controls/user_list_ctrl.h"

#include "base/checks.h"

wxBEGIN_EVENT_TABLE(UserListctrl, CustomListCtrl) wxEND_EVENT_TABLE()

    UserListctrl::UserListctrl(wxWindow*, const wxString&, bool, wxWindowID)
    : CustomListCtrl(nullptr, 0, {}, {}, 0, {}, 0, false, 0)
{
    // The base class is constructed before this call, with a null parent whatever the caller
    // passed.
    NotBuilt();
}

void UserListctrl::AddUser(const UserData&)
{
    NotBuilt();
}

void UserListctrl::AddUsers(const UserDataMap&)
{
    NotBuilt();
}

void UserListctrl::RemoveUsers(const UserDataMap&)
{
    NotBuilt();
}

void UserListctrl::Clear()
{
    NotBuilt();
}

bool UserListctrl::UserExists(const UserData&) const
{
    NotBuilt();
}

const UserListctrl::UserData* UserListctrl::FindData(const wxString&) const
{
    NotBuilt();
}

UserListctrl::UserDataMap UserListctrl::GetSelectedUserData() const
{
    NotBuilt();
}

wxArrayString UserListctrl::GetUserNicks() const
{
    NotBuilt();
}

void UserListctrl::SetTipText(long, const wxPoint&)
{
    NotBuilt();
}

void UserListctrl::HighlightItem(long)
{
    NotBuilt();
}

void UserListctrl::Sort()
{
    NotBuilt();
}

void UserListctrl::OnColClick(wxListEvent&)
{
    NotBuilt();
}

void UserListctrl::SetColumnWidths()
{
    NotBuilt();
}
