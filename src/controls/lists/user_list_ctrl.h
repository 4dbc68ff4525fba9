/*
 * Pairs a sortable list of two columns with a map of its users, which callers can read as a whole,
 * by nick or by selection. The map and the rows change together, so the map is handed out as
 * const.
 */
#pragma once

#include "controls/lists/custom_list_ctrl.h"

#include <map>

/// A plain list of users: flag and nick. Nicks are told apart by their case.
class UserListctrl : public CustomListCtrl
{
public:
    struct UserData
    {
        wxString nick;
        wxString country;
    };
    using UserDataMap = std::map<int, UserData>;

    UserListctrl(wxWindow* parent, const wxString& name, bool highlight = true, wxWindowID id = 2312);

    void AddUser(const UserData& user);
    void AddUsers(const UserDataMap& users);
    void RemoveUsers(const UserDataMap& users);
    void Clear();

    bool UserExists(const UserData& user) const;
    // Null when the nick is unknown. The pointer leads into the map: Clear and RemoveUsers make it
    // invalid, adding users does not.
    const UserData* FindData(const wxString& nick) const;
    const UserDataMap& GetUserData() const { return m_userdata; }
    UserDataMap GetSelectedUserData() const;
    wxArrayString GetUserNicks() const;

    void SetTipText(long row, const wxPoint& position) override;
    void HighlightItem(long row) override;
    virtual void Sort();

private:
    void OnColClick(wxListEvent& event);

    /// By item data.
    UserDataMap m_userdata;

    wxDECLARE_EVENT_TABLE();
};
