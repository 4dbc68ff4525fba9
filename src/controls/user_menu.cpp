/*
 * Builds the menu items that put a user into a group or take him out, and keeps them in step with
 * the existing groups. The constructor binds the fixed commands to the owner window. EnableItems,
 * called before the menu is shown, sets which items can be used and rebuilds the group items. A
 * click runs the owner's handler, and GetGroupByEvtID turns the item's number back into a group
 * name.
 */
#include "controls/user_menu.h"

#include "controls/message_box.h"
#include "lobby/user_actions.h"
#include "ui/ui.h"

#include <algorithm>

namespace QN_GENERIC
{

UserGroupMenu::UserGroupMenu(wxEvtHandler& owner, const wxString& title, long style, const Handler& create_group,
                             const Handler& remove_from_group, const Handler& add_to_group)
    : wxMenu(title, style), m_owner(owner), m_add_to_group(add_to_group), m_groups_menu(new wxMenu)
{
    m_create_item = m_groups_menu->Append(ID_CREATE_GROUP, _("Create new group..."));
    m_groups_menu->AppendSeparator();
    m_add_item = AppendSubMenu(m_groups_menu, _("Add to group..."));
    m_remove_item = Append(ID_REMOVE_FROM_GROUP, _("Remove from group"));

    m_owner.Bind(wxEVT_MENU, create_group, ID_CREATE_GROUP);
    m_owner.Bind(wxEVT_MENU, remove_from_group, ID_REMOVE_FROM_GROUP);
}

void UserGroupMenu::EnableItems(bool enable, const wxString& nick)
{
    const bool other_user = enable && !ui().IsOwnNick(nick);
    // A known user can only be removed and an unknown one only added; for one's own nick all three
    // items are off.
    const bool grouped = other_user && useractions().IsKnown(nick);
    m_add_item->Enable(other_user && !grouped);
    m_create_item->Enable(other_user && !grouped);
    m_remove_item->Enable(grouped);
    if (enable)
        RebuildGroupItems();
}

void UserGroupMenu::RebuildGroupItems()
{
    const wxArrayString groups = useractions().GetGroupNames();
    for (size_t number = 0; number < m_groups.size(); ++number)
    {
        if (m_groups[number].empty() || groups.Index(m_groups[number]) != wxNOT_FOUND)
            continue;
        m_groups_menu->Destroy(ID_FIRST_GROUP + number);
        m_groups[number].clear();
    }

    for (const wxString& group : groups)
    {
        // A deleted group has an empty slot, so one created again under the same name is not found
        // here and gets a new number.
        if (std::ranges::find(m_groups, group) != m_groups.end())
            continue;
        // The id is the slot number behind the first id: the third group gets 24567 + 2 = 24569,
        // and GetGroupByEvtID(2) names it.
        const int id = ID_FIRST_GROUP + m_groups.size();
        m_groups_menu->Append(id, wxControl::EscapeMnemonics(group));
        m_owner.Bind(wxEVT_MENU, m_add_to_group, id);
        m_groups.push_back(group);
    }
}

wxString UserGroupMenu::GetGroupByEvtID(unsigned number) const
{
    return number < m_groups.size() ? m_groups[number] : wxString();
}

void CreateGroupForUser(const wxString& nick)
{
    wxString group;
    if (!ui().AskText(_("Enter name"),
                      _("Please enter the name for the new group.\nAfter clicking ok you will be taken to adjust its "
                        "settings."),
                      group) ||
        group.empty())
        return;
    if (nick.empty())
    {
        ShowMessageBox(OWNER_LOBBY, _("couldn't add user"), _("Error"), wxOK | wxICON_INFORMATION);
        return;
    }
    // First, for the page to see the new group come.
    ui().ShowGroupOptions();
    useractions().AddGroup(group);
    useractions().AddUserToGroup(group, nick);
}

} // namespace QN_GENERIC
