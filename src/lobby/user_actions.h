#pragma once

#include "settings/group_actions.h"

#include <wx/arrstr.h>
#include <wx/colour.h>
#include <wx/hashmap.h>
#include <wx/string.h>

#include <map>
#include <unordered_map>

/// The player's groups of other players, and what the lobby does with the members of each.
///
/// A nick belongs to one group at most. Nicks and group names are compared with their case.
class UserActions
{
public:
    UserActions();

    /// Reads everything from the settings, which hold the master copy.
    void Init();

    /// Whether the nick's group has this one `GroupAction`; never true for `ActionNone`.
    bool UserHasAction(int action, const wxString& nick) const;
    /// Whether the nick is in any group. With `warn`, the player is told that it can't join another.
    bool IsKnown(const wxString& nick, bool warn = false) const;
    wxString GetGroupOfUser(const wxString& nick) const;
    /// The group's mask of `GroupAction` bits, 0 for a group that there isn't.
    int GetGroupAction(const wxString& group) const;
    wxArrayString GetGroupNames() const;
    wxColour GetGroupColor(const wxString& group) const;

    /// @name Changes: each is written to the settings and shown at once
    /// @{
    void AddGroup(const wxString& group);
    void DeleteGroup(const wxString& group);
    void SetGroupColor(const wxString& group, const wxColour& colour);
    void ChangeAction(const wxString& group, int actions, bool set);
    void AddUserToGroup(const wxString& group, const wxString& nick);
    void AddUsersToGroup(const wxString& group, const wxArrayString& nicks);
    void RemoveUser(const wxString& nick);
    void RemoveUsers(const wxArrayString& nicks);
    /// @}

    /// Repaints whatever shows the colours of groups.
    void UpdateUI();

private:
    struct Group
    {
        wxArrayString members;
        int actions;
    };
    struct Member
    {
        wxString group;
        int actions = 0;
    };

    void Reload();

    std::map<wxString, Group> m_groups;
    /// Asked for every line of a user and every painted row.
    std::unordered_map<wxString, Member, wxStringHash, wxStringEqual> m_members;
};

UserActions& useractions();
