/*
 * Saves the options, map, start rectangles and unit limits of a battle under a name and brings
 * them back. Options are stored per scope as key and value; the rest goes into the ScopeLobby
 * values as text, written by SavePreset and SaveStartRects and read by the Load helpers that
 * LoadPreset calls. Names match without regard to case through FindPreset, and m_preset_name holds
 * the stored spelling of the preset last saved or loaded. Loading has to go from the map to the
 * options, since a new map resets its own.
 */
#include "battle/ibattle.h"

#include "base/convert.h"
#include "content/igarvik.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/app.h>
#include <wx/log.h>
#include <wx/tokenzr.h>

namespace
{

/// The settings that a preset stores beside the options, by key.
using Values = std::map<wxString, wxString>;

/// With positions chosen in the game, the start rectangles matter.
constexpr int choose_in_game = 2;

wxString RectKey(int index, const wxString& field)
{
    return wxString::Format("rect_%d_%s", index, field);
}

// A missing key reads as 0, so a preset without "numrects" has no rectangles, and an absent "ally"
// is skipped by LoadStartRects.
int GetNumber(const Values& values, const wxString& key)
{
    const auto value = values.find(key);
    return value == values.end() ? 0 : StringToLong(value->second);
}

/// A map that the player doesn't want is taken out of the preset.
void OfferMissingMap(const wxString& preset, const wxString& map)
{
    if (!ui().HasMainWindow() || ui().OnPresetRequiringMap(map))
        return;
    // Read anew, as the preset may have been saved with another map since the call was queued. An
    // emptied name makes LoadPresetMap keep the current map.
    Values values = settings().GetHostingPreset(preset, ScopeLobby);
    if (values["mapname"] != map)
        return;
    values["mapname"].clear();
    settings().SetHostingPreset(preset, ScopeLobby, values);
}

} // namespace

wxArrayString IBattle::GetPresetList() const
{
    return settings().GetPresetList();
}

wxString IBattle::FindPreset(const wxString& name) const
{
    for (const wxString& preset : GetPresetList())
        if (preset.IsSameAs(name, false))
            return preset;
    return "";
}

void IBattle::SavePreset(const wxString& name)
{
    // Saving "duel" when "Duel" exists overwrites "Duel" instead of adding a second preset.
    const wxString stored_name = FindPreset(name);
    m_preset_name = stored_name.empty() ? name : stored_name;

    for (int scope : {ScopeGame, ScopeMap, ScopeEngine})
        settings().SetHostingPreset(m_preset_name, scope, m_options_wrapper.GetOptionsMap(scope));

    Values values;
    values["mapname"] = GetHostMapName();
    SaveStartRects(values);
    wxString& restrictions = values["restrictions"];
    // Each limit becomes text like "unit=3" and a tab; LoadRestrictions splits at the tabs and
    // then at the last '=', and skips the empty piece after the final tab.
    for (const auto& [unit, limit] : m_restrictions)
        restrictions += wxString::Format("%s=%d\t", unit, limit);
    settings().SetHostingPreset(m_preset_name, ScopeLobby, values);

    Ui::SaveOptions();
    ui().ReloadPresetList();
}

void IBattle::SaveStartRects(std::map<wxString, wxString>& values) const
{
    // The keys are numbered by count, not by ally: rectangles of allies 0 and 2 become rect_0_ally
    // = 1 and rect_1_ally = 3. With another start position type numrects is 0, so loading the
    // preset brings no rectangles.
    int count = 0;
    if (StringToLong(m_options_wrapper.GetSingleValue("startpostype", ScopeEngine)) == choose_in_game)
    {
        for (const BattleStartRect& rect : m_start_rects)
        {
            if (!rect.IsOk())
                continue;
            // 0 means that there is no rectangle.
            values[RectKey(count, "ally")] = IntToWxString(rect.ally + 1);
            values[RectKey(count, "left")] = IntToWxString(rect.left);
            values[RectKey(count, "top")] = IntToWxString(rect.top);
            values[RectKey(count, "right")] = IntToWxString(rect.right);
            values[RectKey(count, "bottom")] = IntToWxString(rect.bottom);
            ++count;
        }
    }
    values["numrects"] = IntToWxString(count);
}

bool IBattle::LoadPreset(const wxString& name)
{
    const wxString preset = FindPreset(name);
    if (preset.empty())
        return false;
    m_preset_name = preset;

    // The map comes first: it brings its own options, at their defaults.
    const Values values = settings().GetHostingPreset(preset, ScopeLobby);
    if (const auto map = values.find("mapname"); map != values.end())
        LoadPresetMap(map->second);

    for (int scope : {ScopeGame, ScopeMap, ScopeEngine})
        for (const auto& [key, value] : settings().GetHostingPreset(preset, scope))
        {
            wxLogWarning("%s ::: %s", key, value);
            m_options_wrapper.SetSingleOption(key, value, scope);
        }

    LoadStartRects(values);
    // The map, its options and its rectangles are others now.
    Update(OptionTag(ScopeLobby, "mapname"));
    LoadRestrictions(values);
    SendHostInfo(HI_AllOptions);
    ui().ReloadPresetList();
    return true;
}

void IBattle::LoadPresetMap(const wxString& name)
{
    if (name.empty())
        return;
    if (!garvik().MapExists(name))
    {
        // Later: a preset is also loaded below the server's lines and while a page is built, where no question may be.
        wxTheApp->CallAfter([preset = m_preset_name, name] { OfferMissingMap(preset, name); });
        return;
    }

    const GarvikMap map = garvik().GetMapEx(name);
    // SetHostMap clears the loaded mark and SetLocalMap sets it for a new record, so the other
    // order would have the map read again.
    SetHostMap(map.name, map.hash);
    SetLocalMap(map);
    m_options_wrapper.LoadMapOptions(map.name);
    SendHostInfo(HI_Map);
}

void IBattle::LoadStartRects(const std::map<wxString, wxString>& values)
{
    // The removals go out first: AddStartRect replaces the whole entry, so for an ally with a
    // rectangle before and after, the mark for removal would be lost unsent.
    for (BattleStartRect& rect : m_start_rects)
        rect.to_remove = rect.exists;
    SendHostInfo(HI_StartRects);

    for (int i = 0; i < GetNumber(values, "numrects"); ++i)
    {
        const auto edge = [&](const wxString& field) { return GetNumber(values, RectKey(i, field)); };
        if (const int ally = edge("ally"); ally > 0)
            AddStartRect(ally - 1, edge("left"), edge("top"), edge("right"), edge("bottom"));
    }
    SendHostInfo(HI_StartRects);
}

void IBattle::LoadRestrictions(const std::map<wxString, wxString>& values)
{
    // Cleared first, so that limits which the preset lacks don't remain.
    ClearRestrictions();
    if (const auto restrictions = values.find("restrictions"); restrictions != values.end())
        for (const wxString& unit_and_limit : wxStringTokenize(restrictions->second, "\t", wxTOKEN_STRTOK))
            SetRestriction(unit_and_limit.BeforeLast('='), StringToLong(unit_and_limit.AfterLast('=')));
    SendHostInfo(HI_Restrictions);
    Update(OptionTag(ScopeLobby, "restrictions"));
}

void IBattle::DeletePreset(const wxString& name)
{
    const wxString preset = FindPreset(name);
    if (!preset.empty())
    {
        if (m_preset_name == preset)
            m_preset_name.clear();
        settings().DeletePreset(preset);
    }
    ui().ReloadPresetList();
}
