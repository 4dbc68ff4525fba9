/*
 * Stores each hosting preset as a group, with a numbered group for each section and an entry for
 * each option. Beside them, one entry for each mod names its default preset. Deleting a preset
 * also removes the entries that name it.
 */
#include "settings/settings.h"

#include "base/safe_text.h"
#include "settings/qn_win_conf.h"

namespace
{
const char* const default_presets = "/Hosting/ModDefaultPreset";

wxString PresetKey(const wxString& preset)
{
    return "/Hosting/Preset/" + SettingsKeyPart(preset);
}

wxString SectionKey(const wxString& preset, int section)
{
    return PresetKey(preset) + "/" + std::to_string(section);
}

wxString DefaultPresetKey(const wxString& mod)
{
    return wxString(default_presets) + "/" + SettingsKeyPart(mod);
}
} // namespace

wxArrayString Settings::GetPresetList()
{
    return GetNameList("/Hosting/Preset");
}

std::map<wxString, wxString> Settings::GetHostingPreset(const wxString& preset, int section)
{
    std::map<wxString, wxString> options;
    // The entry's name is used for reading as it stands; only the map gets the name turned back by
    // SettingsKeyName.
    for (const wxString& option : GetEntryList(SectionKey(preset, section)))
        options[SettingsKeyName(option)] = ReadText(SectionKey(preset, section) + "/" + option);
    return options;
}

void Settings::SetHostingPreset(const wxString& preset, int section, const std::map<wxString, wxString>& options)
{
    // Options that the new map lacks must not survive from the last save.
    m_config->DeleteGroup(SectionKey(preset, section));
    for (const auto& [option, value] : options)
        WriteText(SectionKey(preset, section) + "/" + SettingsKeyPart(option), value);
}

void Settings::DeletePreset(const wxString& preset)
{
    m_config->DeleteGroup(PresetKey(preset));
    for (const wxString& mod : GetEntryList(default_presets))
    {
        // The mod's name is in key form already, so DefaultPresetKey, which would convert it
        // again, isn't used.
        const wxString key = wxString(default_presets) + "/" + mod;
        if (ReadText(key) == preset)
            m_config->DeleteEntry(key);
    }
}

wxString Settings::GetModDefaultPresetName(const wxString& mod)
{
    return ReadText(DefaultPresetKey(mod));
}

void Settings::SetModDefaultPresetName(const wxString& mod, const wxString& preset)
{
    WriteText(DefaultPresetKey(mod), preset);
}
