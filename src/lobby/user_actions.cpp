/*
 * Keeps the settings' player groups in two maps: m_groups by group name, and m_members by nick,
 * derived from it for quick questions about one user. Changes are written to the settings first;
 * then Reload() rebuilds both maps and has the window repainted. A change made only in the maps
 * would be lost at the next Init().
 */
#include "lobby/user_actions.h"

#include "base/global_object_holder.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/intl.h>

#include <bit>
#include <set>

UserActions& useractions()
{
    // With constinit the holder needs no initialisation at run time, so it can't be reached before
    // it is set up.
    static constinit GlobalObjectHolder<UserActions> holder;
    return holder;
}

UserActions::UserActions()
{
    Init();
}

void UserActions::Init()
{
    m_groups.clear();
    m_members.clear();
    for (const wxString& name : settings().GetGroups())
        m_groups[name] = {settings().GetGroupMembers(name), settings().GetGroupActions(name)};

    // A settings file may list a nick in two groups: it has the actions of both, and the colour of the later one.
    for (const auto& [name, group] : m_groups)
    {
        for (const wxString& nick : group.members)
        {
            // A nick seen for the first time gets an entry with actions 0, so the masks add up
            // from nothing: groups with 1 and 4 give 5.
            Member& member = m_members[nick];
            member.group = name;
            member.actions |= group.actions;
        }
    }
}

bool UserActions::UserHasAction(int action, const wxString& nick) const
{
    const auto member = m_members.find(nick);
    // A combined mask is refused, because the & below would accept a member who has just one of
    // its bits.
    const bool is_one_action = std::has_single_bit(static_cast<unsigned int>(action)) && action != ActionNone;
    return member != m_members.end() && is_one_action && (member->second.actions & action);
}

bool UserActions::IsKnown(const wxString& nick, bool warn) const
{
    const bool known = m_members.contains(nick);
    if (known && warn)
        Ui::ShowNotice(_("Cannot add user to group"),
                       _("To prevent logical inconsistencies, adding a user to more than one group is not allowed"));
    return known;
}

wxString UserActions::GetGroupOfUser(const wxString& nick) const
{
    const auto member = m_members.find(nick);
    return member == m_members.end() ? wxString() : member->second.group;
}

int UserActions::GetGroupAction(const wxString& group) const
{
    const auto found = m_groups.find(group);
    return found == m_groups.end() ? 0 : found->second.actions;
}

wxArrayString UserActions::GetGroupNames() const
{
    wxArrayString names;
    for (const auto& [name, group] : m_groups)
        names.Add(name);
    return names;
}

wxColour UserActions::GetGroupColor(const wxString& group) const
{
    return settings().GetGroupHLColor(group);
}

void UserActions::AddGroup(const wxString& group)
{
    settings().AddGroup(group);
    Reload();
}

void UserActions::DeleteGroup(const wxString& group)
{
    settings().DeleteGroup(group);
    Reload();
}

void UserActions::SetGroupColor(const wxString& group, const wxColour& colour)
{
    settings().SetGroupHLColor(colour, group);
    Reload();
}

void UserActions::ChangeAction(const wxString& group, int actions, bool set)
{
    const int before = GetGroupAction(group);
    // With a mask of 6 and actions 2, setting leaves 6 and clearing gives 4; the other bits are
    // kept.
    settings().SetGroupActions(group, set ? before | actions : before & ~actions);
    Reload();
}

void UserActions::AddUserToGroup(const wxString& group, const wxString& nick)
{
    AddUsersToGroup(group, wxArrayString(1, &nick));
}

void UserActions::AddUsersToGroup(const wxString& group, const wxArrayString& nicks)
{
    wxArrayString members = settings().GetGroupMembers(group);
    const size_t before = members.size();
    // Nicks that are already in a group, this one or another, and the player's own nick are passed
    // over without a notice.
    for (const wxString& nick : nicks)
        if (!IsKnown(nick) && !ui().IsOwnNick(nick))
            members.Add(nick);
    // When no nick was accepted, the settings aren't written and nothing is repainted.
    if (members.size() == before)
        return;
    settings().SetGroupMembers(group, members);
    Reload();
}

void UserActions::RemoveUser(const wxString& nick)
{
    RemoveUsers(wxArrayString(1, &nick));
}

void UserActions::RemoveUsers(const wxArrayString& nicks)
{
    // Collects the groups that lost somebody, so each is written once however many of its members
    // go.
    std::set<wxString> changed_groups;
    for (const wxString& nick : nicks)
    {
        if (!IsKnown(nick))
            continue;
        const wxString group = GetGroupOfUser(nick);
        // Edits the list in m_groups, which the loop below writes to the settings. Reload() must
        // wait until then, as it would read the old members back.
        m_groups.at(group).members.Remove(nick);
        changed_groups.insert(group);
    }
    for (const wxString& group : changed_groups)
        settings().SetGroupMembers(group, m_groups.at(group).members);
    if (!changed_groups.empty())
        Reload();
}

void UserActions::Reload()
{
    // The maps come first, since a repaint may ask for the new groups.
    Init();
    UpdateUI();
}

void UserActions::UpdateUI()
{
    // In Reload() the change is already saved and loaded, so a failed repaint must not reach the
    // caller.
    try
    {
        ui().OnGroupsChanged();
    }
    catch (const std::exception&)
    {
        // The window is not there yet, or no longer.
    }
}
