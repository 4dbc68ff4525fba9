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
    const wxString oldMask = GroupKey(group) + "/Opts/Actions";
    if (m_config->HasEntry(oldMask))
    {
        wxLogMessage("loading deprecated group actions and updating config");
        const int actions = ReadNumber(oldMask, ActionNone);
        m_config->DeleteEntry(oldMask);
        SetGroupActions(group, actions);
        return actions;
    }

    const wxString list = GroupKey(group) + "/Opts/ActionsList";
    if (!Exists(list))
        return ActionNone;
    int actions = 0;
    for (size_t bit = 0; bit < groupActionTexts.size(); ++bit)
    {
        if (ReadFlag(list + "/" + groupActionTexts[bit].config_name, false))
            actions |= 1 << bit;
    }
    return actions ? actions : ActionNone;
}

void Settings::SetGroupActions(const wxString& group, int actions)
{
    const wxString list = GroupKey(group) + "/Opts/ActionsList";
    m_config->DeleteGroup(list);
    for (size_t bit = 0; bit < groupActionTexts.size(); ++bit)
    {
        if (actions & (1 << bit))
            WriteFlag(list + "/" + groupActionTexts[bit].config_name, true);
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
