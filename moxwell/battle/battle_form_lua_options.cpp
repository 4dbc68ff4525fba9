/*
 * Builds the room's mod and map option lists, shows them on their pages and keeps their values in
 * step with the host's script tags and the saved defaults. ReloadOptions rebuilds one list, has
 * DisplayLuaOptions create its controls, and then fills in values. An incoming tag goes through
 * ApplyScriptTag to whatever owns its key, or else into the parallel lists ScriptTagKeys and
 * ScriptTagValues. It is also remembered in m_received_tags, from which a list that is built later
 * gets its values. While a tag is being applied, BattleDetailsSendEnabled is off, so that it
 * doesn't go out again.
 */
#include "moxwell/battle/battle_form.h"

#include "base/safe_text.h"
#include "moxwell/battle/flag_guard.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/lobby/own_changes.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"

namespace
{
constexpr const char* mod_section = "ModOptions";
constexpr const char* map_section = "MapOptions";

wxString ModDefaultsFile(const wxString& mod_name)
{
    return ProgramFile("lobby\\cache\\mods\\" + SafeFileName(mod_name) + ".ini");
}

// The checksum names the file, so saved values are found again only while the map's checksum stays
// the same. The index must be valid: callers ask MapList.HasIndex first.
wxString MapDefaultsFile(int map_index)
{
    return ProgramFile("lobby\\cache\\maps\\" + MapChecksums[map_index] + ".options");
}

void SaveDefaults(const LuaOptionList& options, const wxString& path, const wxString& section)
{
    // Starts empty instead of reading the file at the path, so only keys of the current list are
    // written.
    IniFile file;
    for (const auto& option : options)
        file.WriteString(section, option->Key, option->toString());
    file.Save(path);
}

/// An option that can't take its value gets its default.
void SetValues(const LuaOptionList& options, const std::function<wxString(const TLuaOption&)>& value_of)
{
    for (const auto& option : options)
    {
        // The try is inside the loop, so one unusable value costs only its own option and the rest
        // are still set.
        try
        {
            option->SetValue(value_of(*option));
        }
        catch (const std::invalid_argument&)
        {
            option->setToDefault();
        }
    }
}

void LoadDefaults(const LuaOptionList& options, const wxString& path, const wxString& section)
{
    const IniFile file(path);
    // Without the section the options keep the values they have. With it, every option in the list
    // is set, and a key the file lacks gives the option's DefaultValue.
    if (file.SectionExists(section))
        SetValues(options,
                  [&](const TLuaOption& option) { return file.ReadString(section, option.Key, option.DefaultValue); });
}

std::optional<Resource> ResourceOfTag(const wxString& key)
{
    for (const Resource resource : AllResources)
        if (key.IsSameAs(ResourceTag(resource), false))
            return resource;
    return std::nullopt;
}
} // namespace

void TBattleForm::ReloadModOptions()
{
    ReloadOptions(true);
}

void TBattleForm::ReloadMapOptions()
{
    ReloadOptions(false);
}

// Where the values come from depends on the room. A joined room takes the host's tags and never
// reads saved defaults. Otherwise mod options come from the mod's file, and map options from the
// values kept over a map list reload if the hash still fits, or else from the map's file.
void TBattleForm::ReloadOptions(bool for_mod)
{
    LuaOptionList& options = for_mod ? ModOptionList : MapOptionList;
    const OptionsPage& page = for_mod ? ModPage : MapPage;
    // Without a mod or a map nothing is loaded, but the display still runs, so the page doesn't go
    // on showing the previous options.
    const bool has_owner = for_mod ? !CurrentModName.empty() : MapList.HasIndex(CurrentMapIndex);
    UnLoadLuaOptions(options);
    if (has_owner)
        LoadLuaOptions(for_mod, MapList[CurrentMapIndex]);
    DisplayLuaOptions(options, *page.ScrollBox);

    // Tags may have arrived before this list was built, so they are replayed now that their
    // options exist.
    if (BattleState == RoomState::Joined)
        ApplyReceivedTags(for_mod ? ModOptionPrefix : MapOptionPrefix);
    else if (has_owner && for_mod)
        LoadDefaults(options, ModDefaultsFile(CurrentModName), mod_section);
    else if (has_owner && m_kept_map_options && m_kept_map_options->map_hash == MapChecksums[CurrentMapIndex])
        SetValues(options,
                  [&values = m_kept_map_options->values](const TLuaOption& option)
                  {
                      // An option that is new since the values were kept isn't in the map and
                      // starts with its default.
                      const auto kept = values.find(option.Key);
                      return kept == values.end() ? option.DefaultValue : kept->second;
                  });
    else if (has_owner)
        LoadDefaults(options, MapDefaultsFile(CurrentMapIndex), map_section);
    RefreshQuickLookText();
}

// Must run before the map list is reloaded, while index and options still belong together. The
// hash is kept instead of the index, because a reload may give the map another index.
void TBattleForm::KeepMapOptions()
{
    if (!MapList.HasIndex(CurrentMapIndex))
        return;
    m_kept_map_options = {MapChecksums[CurrentMapIndex], {}};
    for (const auto& option : MapOptionList)
        m_kept_map_options->values[option->Key] = option->toString();
}

void TBattleForm::UnloadOptions()
{
    UnLoadLuaOptions(ModOptionList);
    UnLoadLuaOptions(MapOptionList);
    DisplayLuaOptions(ModOptionList, *ModPage.ScrollBox);
    DisplayLuaOptions(MapOptionList, *MapPage.ScrollBox);
}

void TBattleForm::DisplayLuaOptions(LuaOptionList& options, wxWindow& scroll_box)
{
    // All components are made before any box is judged, because a section's rows become its
    // children. A box with just its title has 1 child and is hidden; with one row it has 2 and is
    // shown. Only a component without an alignment is docked, so a repeated display leaves docked
    // ones alone.
    for (const auto& option : options)
    {
        wxWindow& component = option->GetComponent(scroll_box, options);
        if (AlignSizer::Of(*component.GetParent()).GetAlign(component) == Align::None)
            Dock(&component, Align::Top);
    }
    // Besides its rows a box has its title.
    for (const auto& option : options)
        if (wxWindow& box = option->GetComponent(scroll_box, options); option->IsSection())
            box.Show(box.GetChildren().size() > 1);

    // The scroll box alone decides which tab and panel change, so it must belong to the list that
    // is passed.
    const bool is_mod_page = &scroll_box == ModPage.ScrollBox;
    (is_mod_page ? ModPage : MapPage).DefaultsPanel->Show(!options.empty());
    // Sections are headings and don't count: two sections with five options between them give
    // "(5)".
    const auto count = std::ranges::count(options, false, [](const auto& option) { return option->IsSection(); });
    SetOptionsTabCaption(is_mod_page ? *ModTab : *MapTab,
                         wxString::Format("%s options (%td)", is_mod_page ? "Mod" : "Map", count));
    UpdateEnabledControls();
    Relayout(&scroll_box);
}

// The list keeps ownership, so the pointer must not outlive the next unload. It is null if no key
// matches.
TLuaOption* TBattleForm::GetLuaOption(const LuaOptionList& options, const wxString& key)
{
    const auto found =
        std::ranges::find_if(options, [&](const auto& option) { return option->Key.IsSameAs(key, false); });
    return found == options.end() ? nullptr : found->get();
}

TLuaOption* TBattleForm::FindOptionOfTag(const wxString& key) const
{
    // StartsWith minds case, so the key is raised to match the upper-case prefixes. The rest of
    // the key stays upper case, which GetLuaOption ignores.
    const wxString upper_case = key.Upper();
    wxString option_key;
    if (upper_case.StartsWith(ModOptionPrefix, &option_key))
        return GetLuaOption(ModOptionList, option_key);
    if (upper_case.StartsWith(MapOptionPrefix, &option_key))
        return GetLuaOption(MapOptionList, option_key);
    return nullptr;
}

// Asks the same questions as GiveTagToItsOwner. A new kind of owned tag has to be added to both.
bool TBattleForm::OwnsScriptTag(const wxString& key) const
{
    return FindOptionOfTag(key) || ResourceOfTag(key) || key.IsSameAs(StartPosTag, false) ||
           key.IsSameAs(GameEndTag, false);
}

/// An option comes first: a game may declare "maxunits" as a list.
bool TBattleForm::GiveTagToItsOwner(const wxString& key, const wxString& value)
{
    // The guard puts the flag back on every way out, also when SetValue throws for a value the
    // option can't take.
    const FlagGuard quiet(BattleDetailsSendEnabled, false);
    if (TLuaOption* option = FindOptionOfTag(key))
        option->SetValue(value);
    else if (const std::optional<Resource> resource = ResourceOfTag(key))
        ApplyResourceValue(*resource, value);
    else if (key.IsSameAs(StartPosTag, false))
        ApplyStartPosValue(value);
    else if (key.IsSameAs(GameEndTag, false))
        ApplyGameEndValue(value);
    else
        return false;
    return true;
}

void TBattleForm::ApplyScriptTag(const wxString& key, const wxString& value)
{
    // A host's own change. He may have made the next one since, or be in the middle of it.
    if (!OwnChanges.TakeNews(key, value))
    {
        if (TLuaOption* option = FindOptionOfTag(key))
            option->NoteValue(value);
        return;
    }
    try
    {
        if (!GiveTagToItsOwner(key, value))
            ChangeScriptTagValue(key, value);
    }
    catch (const std::invalid_argument&)
    {
        // A host sends the next map's options before its name, and there the key may stand for another kind.
        if (!key.Upper().StartsWith(MapOptionPrefix))
            throw;
    }
    // Reached even if a map option refused the value, so ReloadOptions can try it on the next
    // map's list. Lower-case keys make a later value replace the earlier one, however the key was
    // written.
    m_received_tags[key.Lower()] = value;
}

void TBattleForm::ApplyReceivedTags(const wxString& prefix)
{
    for (const auto& [key, value] : m_received_tags)
    {
        // One tag that doesn't fit must not keep the others from their options.
        try
        {
            if (key.StartsWith(prefix.Lower()))
                GiveTagToItsOwner(key, value);
        }
        catch (const std::invalid_argument&)
        {
            // It was meant for the option of that key on another map.
        }
    }
}

void TBattleForm::ChangeScriptTagValue(const wxString& key, const wxString& value)
{
    // A key and its value share one index in the two lists, so both must grow and shrink together.
    const int index = ScriptTagKeys.Index(key.Lower());
    if (index != wxNOT_FOUND)
    {
        ScriptTagValues[index] = value;
        return;
    }
    ScriptTagKeys.push_back(key.Lower());
    ScriptTagValues.push_back(value);
}

bool TBattleForm::RemoveScriptTag(const wxString& key)
{
    const int index = ScriptTagKeys.Index(key.Lower());
    if (index == wxNOT_FOUND)
        return false;
    ScriptTagKeys.RemoveAt(index);
    ScriptTagValues.RemoveAt(index);
    // An option tag that found no owner is in the lists as well as here. If it stayed here, the
    // next ReloadOptions could bring it back.
    m_received_tags.erase(key.Lower());
    return true;
}

// Hosting and the send flag are asked again before each option, so sending stops as soon as either
// ends. Callers needn't check them first.
void TBattleForm::SendOptions(const LuaOptionList& options)
{
    // By index: a lobby script sees each line, and may change the map.
    for (size_t i = 0; i < options.size() && IsHosting() && BattleDetailsSendEnabled; ++i)
        if (!options[i]->IsSection())
            options[i]->OnChange();
}

void TBattleForm::SendLuaOptionsDetailsToServer()
{
    SendOptions(ModOptionList);
    SendOptions(MapOptionList);
}

void TBattleForm::SaveModOptionsAsDefault()
{
    SaveDefaults(ModOptionList, ModDefaultsFile(CurrentModName), mod_section);
}

void TBattleForm::LoadModOptionsDefault(const wxString& mod_name)
{
    // The name only picks the file. The values go into the list that is loaded now.
    LoadDefaults(ModOptionList, ModDefaultsFile(mod_name), mod_section);
    SendLuaOptionsDetailsToServer();
}

void TBattleForm::SaveMapOptionsAsDefault()
{
    if (MapList.HasIndex(CurrentMapIndex))
        SaveDefaults(MapOptionList, MapDefaultsFile(CurrentMapIndex), map_section);
}

void TBattleForm::LoadMapOptionsDefault()
{
    if (!MapList.HasIndex(CurrentMapIndex))
        return;
    LoadDefaults(MapOptionList, MapDefaultsFile(CurrentMapIndex), map_section);
    SendLuaOptionsDetailsToServer();
}

// Goes back to the options' own defaults and not to the saved ones, whose file stays as it is.
void TBattleForm::btLoadModsDefaultMDOClick()
{
    for (const auto& option : ModOptionList)
        option->setToDefault();
    SendLuaOptionsDetailsToServer();
}

void TBattleForm::btLoadMapsDefaultMPOClick()
{
    for (const auto& option : MapOptionList)
        option->setToDefault();
    SendLuaOptionsDetailsToServer();
}
