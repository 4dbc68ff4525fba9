#include "battleroom/map_choice.h"

#include "base/checks.h"
#include "battle/battle.h"
#include "content/igarvik.h"
#include "controls/display_text.h"
#include "mainwindow/main_window.h"
#include "maps/map_select_dialog.h"
#include "ui/ui.h"

#include <wx/dc.h>

namespace
{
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

MapChoice::MapChoice(wxWindow* parent, wxWindowID id)
    : wxOwnerDrawnComboBox(parent, id, "", wxDefaultPosition, wxDefaultSize, wxArrayString(), wxCB_READONLY)
{
    // Otherwise the toolkit measures every name.
    SetMinSize(wxSize(FromDIP(120), GetBestSize().y));
}

void MapChoice::Fill()
{
    m_names = garvik().GetMapList();
    wxArrayString texts;
    for (const wxString& name : m_names)
        texts.push_back(MakeMapDisplayName(name));
    Set(texts);
}

void MapChoice::ShowMap(const wxString& name)
{
    const int index = m_names.Index(name);
    SetSelection(index);
    if (index == wxNOT_FOUND)
        SetText(MakeMapDisplayName(name));
}

wxString MapChoice::GetSelectedMap() const
{
    const size_t index = GetSelection();
    return index < m_names.size() ? m_names[index] : wxString();
}

void MapChoice::SetOrSuggestSelectedMap(Battle& battle)
{
    SetOrSuggestMap(battle, GetSelectedMap());
    if (!battle.IsFounderMe())
        ShowMap(battle.GetHostMapName());
}

wxCoord MapChoice::OnMeasureItem(size_t) const
{
    return GetCharHeight() + FromDIP(8);
}

void MapChoice::OnDrawItem(wxDC& dc, const wxRect& rect, int item, int) const
{
    dc.DrawText(GetString(item), rect.x + FromDIP(6), rect.y + (rect.height - dc.GetCharHeight()) / 2);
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
