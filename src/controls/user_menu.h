#pragma once

#include <wx/menu.h>

#include <functional>
#include <vector>

namespace QN_GENERIC
{

/// The part of a user's popup menu that deals with user groups.
class UserGroupMenu : public wxMenu
{
public:
    using Handler = std::function<void(wxCommandEvent&)>;

    static constexpr int ID_CREATE_GROUP = 24565;
    static constexpr int ID_REMOVE_FROM_GROUP = 24566;
    static constexpr int ID_FIRST_GROUP = 24567;
    /// They come first; what follows belongs to the window that shows the menu.
    static constexpr size_t own_items = 2;

    /// The owner is the window that shows the menu.
    UserGroupMenu(wxEvtHandler& owner, const wxString& title, long style, const Handler& create_group,
                  const Handler& remove_from_group, const Handler& add_to_group);

    /// To be called with the clicked nick each time before the menu is shown.
    void EnableItems(bool enable, const wxString& nick);

    /// The group of the item `ID_FIRST_GROUP` + number.
    wxString GetGroupByEvtID(unsigned number) const;

private:
    void RebuildGroupItems();

    wxEvtHandler& m_owner;
    const Handler m_add_to_group;
    wxMenu* m_groups_menu;
    wxMenuItem* m_create_item;
    wxMenuItem* m_add_item;
    wxMenuItem* m_remove_item;

    /// By item number; empty for a group that was deleted. Numbers are never used again.
    std::vector<wxString> m_groups;
};

/// The popup menu of a user; its group commands go to the window T that shows it.
template <class T>
class UserMenu : public UserGroupMenu
{
public:
    explicit UserMenu(T* owner, const wxString& title = wxEmptyString, long style = 0)
        : UserGroupMenu(
              *owner, title, style, [owner](wxCommandEvent& event) { owner->OnUserMenuCreateGroup(event); },
              [owner](wxCommandEvent& event) { owner->OnUserMenuDeleteFromGroup(event); },
              [owner](wxCommandEvent& event) { owner->OnUserMenuAddToGroup(event); })
    {
    }
};

/// For `OnUserMenuCreateGroup`: asks for the name of a new group, puts the user into it and opens the groups' page.
void CreateGroupForUser(const wxString& nick);

} // namespace QN_GENERIC
