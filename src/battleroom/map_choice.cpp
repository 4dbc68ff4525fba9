/*
 * Turns a pick among the installed maps into a change of the battle or a suggestion to it. `Fill`
 * keeps the real names beside the shown texts, in the same order, so that a place in the list
 * leads back to the map. It has to run before `ShowMap` or `GetSelectedMap` can find one.
 */
#include "battleroom/map_choice.h"

#include "base/checks.h"
#include "battle/battle.h"
#include "content/igarvik.h"
#include "controls/display_text.h"
#include "mainwindow/main_window.h"
#include "maps/map_select_dialog.h"
#include "ui/ui.h"

namespace
{
// The start boxes are removed one by one, but sent only once, after the loop.
void SetMap(Battle& battle, int index)
{
    battle.SetLocalMap(garvik().GetMapEx(index));
    battle.SendHostInfo(HI_Map);
    for (unsigned ally = 0; ally < battle.GetNumRects(); ++ally)
        if (battle.GetStartRect(ally).exists)
            battle.RemoveStartRect(ally);
    battle.SendHostInfo(HI_StartRects);
}
} // namespace

void MapChoice::Fill()
{
    m_names = garvik().GetMapList();
    wxArrayString texts;
    for (const wxString& name : m_names)
        texts.push_back(MakeMapDisplayName(name));
    SetEntries(texts);
}

void MapChoice::ShowMap(const wxString& name)
{
    ShowEntry(m_names.Index(name), MakeMapDisplayName(name));
}

wxString MapChoice::GetSelectedMap() const
{
    // No selection is -1, which as a `size_t` is larger than any index, so one comparison covers
    // both cases.
    const size_t index = GetSelection();
    return index < m_names.size() ? m_names[index] : wxString();
}

void MapChoice::SetOrSuggestSelectedMap(Battle& battle)
{
    SetOrSuggestMap(battle, GetSelectedMap());
    if (!battle.IsFounderMe())
        ShowMap(battle.GetHostMapName());
}

std::optional<wxString> BrowseForMap(Ui& ui)
{
    TraceEntry("OnMapBrowse");
    MapSelectDialog dialog(&ui.GetMainWindow(), ui);
    const GarvikMap* map = dialog.ShowModal() == wxID_OK ? dialog.GetSelectedMap() : nullptr;
    if (!map)
        return std::nullopt;
    TraceEntry("OnMapBrowse", map->name);
    return map->name;
}

void SetOrSuggestMap(Battle& battle, const wxString& name)
{
    const int index = garvik().GetMapIndex(name);
    if (index < 0)
        return;
    // An exception from the battle ends in the log, so the caller doesn't learn of it.
    try
    {
        if (battle.IsFounderMe())
            SetMap(battle, index);
        else
            battle.DoAction("suggests " + name);
    }
    catch (const std::exception& error)
    {
        wxLogMessage("can't take the map %s: %s", name, error.what());
    }
}
