/*
 * Turns the battle room's settings into lines for the quick look and resets the values that
 * changes are measured against. Both functions work on the same controls and option lists:
 * SummariseRoom reads them and leaves the room as it is, while ClearChangeMarks takes the present
 * values as the new baseline. After that, a setting stays plain in the next summary until its
 * value differs again.
 */
#include "moxwell/battle/room_summary.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/forms/controls.h"

namespace
{
using Lines = std::vector<QuickLook::Line>;

void AddTitle(Lines& lines, const wxString& title)
{
    lines.push_back({QuickLook::Line::Title, title, {}, title});
}

void AddSetting(Lines& lines, const wxString& name, const wxString& value, const wxString& hint, bool changed)
{
    lines.push_back({changed ? QuickLook::Line::ChangedSetting : QuickLook::Line::Setting, name, value, hint});
}

// A hidden group gives no line. A shown one counts as changed while its selection differs from the
// tag: tag 0 and selection 2 give a ChangedSetting line.
void AddChoice(Lines& lines, const wxString& name, const wxRadioBox& group)
{
    if (group.IsShown())
        AddSetting(lines, name, group.GetStringSelection(), group.GetToolTipText(),
                   group.GetSelection() != ComponentOf(&group).Tag);
}

void AddOptions(Lines& lines, const wxString& title, const LuaOptionList& options)
{
    if (!options.empty())
        AddTitle(lines, title);
    for (const auto& option : options)
        if (!option->IsSection())
            AddSetting(lines, option->Name, option->ShownValue(), option->Description, option->Changed);
}
} // namespace

std::vector<QuickLook::Line> SummariseRoom(const TBattleForm& room)
{
    Lines lines;
    if (!TBattleForm::IsBattleActive())
        return lines;

    AddTitle(lines, "Game options");
    AddChoice(lines, "Start position", *room.StartPosRadioGroup);
    AddChoice(lines, "Game end condition", *room.GameEndRadioGroup);
    for (const Resource resource : AllResources)
        if (const wxSlider& tracker = room.TrackerOf(resource); tracker.IsShown())
            AddSetting(lines, room.LabelOf(resource).GetLabelText(), std::to_string(tracker.GetValue()),
                       tracker.GetToolTipText(), tracker.GetValue() != ComponentOf(&tracker).Tag);

    AddOptions(lines, "Mod options", room.ModOptionList);
    AddOptions(lines, "Map options", room.MapOptionList);

    if (!DisabledUnits.empty())
        AddTitle(lines, "Disabled units");
    for (const wxString& unit : DisabledUnits)
        lines.push_back({QuickLook::Line::Plain, unit});
    return lines;
}

// Hidden controls get a new baseline as well, so one that is shown later is compared with its
// value at this call and not with an older one.
void ClearChangeMarks(TBattleForm& room)
{
    for (const LuaOptionList* options : {&room.ModOptionList, &room.MapOptionList})
        for (const auto& option : *options)
            option->Changed = false;
    for (const wxRadioBox* group : {room.StartPosRadioGroup, room.GameEndRadioGroup})
        ComponentOf(group).Tag = group->GetSelection();
    for (const Resource resource : AllResources)
        ComponentOf(&room.TrackerOf(resource)).Tag = room.TrackerOf(resource).GetValue();
}
