/*
 * Keeps groups of nicknames in the configuration, each below /Groups with its members, highlight
 * colour and actions. In memory the actions are one bit mask; in the file each set bit is a flag
 * named after its row in group_action_texts. Reading the actions also moves an entry of the older
 * form, a single number, into that list.
 */
#include "settings/settings.h"

#include "base/safe_text.h"
#include "settings/group_actions.h"
#include "settings/qn_win_conf.h"

#include <wx/log.h>

namespace
{
wxString GroupKey(const wxString& group)
{
    return "/Groups/" + SettingsKeyPart(group);
}
} // namespace

wxArrayString Settings::GetGroups()
{
    return GetNameList("/Groups");
}

void Settings::AddGroup(const wxString& group)
{
    if (Exists(GroupKey(group)))
        return;
    // SetGroupActions writes set bits only, so it is the colour that gives a new group an entry in
    // any case.
    SetGroupActions(group, ActionNone);
    SetGroupHLColor(*wxRED, group);
}

void Settings::DeleteGroup(const wxString& group)
{
    m_config->DeleteGroup(GroupKey(group));
}

bool Settings::ShouldAddDefaultGroupSettings()
{
    return !Exists("/Groups");
}

wxArrayString Settings::GetGroupMembers(const wxString& group)
{
    return ReadList(GroupKey(group) + "/Members");
}

void Settings::SetGroupMembers(const wxString& group, const wxArrayString& nicks)
{
    WriteList(GroupKey(group) + "/Members", nicks);
}

int Settings::GetGroupActions(const wxString& group)
{
    const wxString old_mask = GroupKey(group) + "/Opts/Actions";
    // The number is read before its entry is deleted, and later calls find the list instead.
    if (m_config->HasEntry(old_mask))
    {
        wxLogMessage("loading deprecated group actions and updating config");
        const int actions = ReadNumber(old_mask, ActionNone);
        m_config->DeleteEntry(old_mask);
        SetGroupActions(group, actions);
        return actions;
    }

    const wxString list = GroupKey(group) + "/Opts/ActionsList";
    if (!Exists(list))
        return ActionNone;
    int actions = 0;
    for (size_t bit = 0; bit < group_action_texts.size(); ++bit)
    {
        // The row is the bit: flags in rows 0 and 2 give 1 | 4 = 5.
        if (ReadFlag(list + "/" + group_action_texts[bit].config_name, false))
            actions |= 1 << bit;
    }
    return actions ? actions : ActionNone;
}

void Settings::SetGroupActions(const wxString& group, int actions)
{
    const wxString list = GroupKey(group) + "/Opts/ActionsList";
    // Only set bits are written below, so without this an action that was switched off would stay
    // in the file.
    m_config->DeleteGroup(list);
    for (size_t bit = 0; bit < group_action_texts.size(); ++bit)
    {
        if (actions & (1 << bit))
            WriteFlag(list + "/" + group_action_texts[bit].config_name, true);
    }
}

wxColour Settings::GetGroupHLColor(const wxString& group)
{
    return ReadColour(GroupKey(group) + "/Opts/HLColor", "#64648C");
}

void Settings::SetGroupHLColor(const wxColour& colour, const wxString& group)
{
    WriteHexColour(GroupKey(group) + "/Opts/HLColor", colour);
}
