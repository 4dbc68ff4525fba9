/*
 * Turns internal names into the texts that lists and messages show. Each function works on a copy,
 * so the caller's string stays as it was.
 */
#include "controls/display_text.h"

#include "common/shorten.h"

#include <wx/intl.h>

#include <utility>

wxString ShortenModName(const wxString& name)
{
    // "Public Alpha" before "Public": the order matters.
    static const std::pair<const char*, const char*> short_forms[] = {
        {"Iron Dawn", "ID"},     {"Paper Fleet", "PF"}, {"Glass Harbour", "GH"}, {"Copper Siege", "CS"},
        {"Silent Tundra", "ST"}, {"Lantern War", "LW"}, {"BETA", "b"},           {"Public Alpha", "pa"},
        {"Public Beta", "pb"},   {"Public", "p"},       {"Alpha", "a"},          {"Beta", "b"},
    };
    wxString shortened = name;
    // Each pair works on the result of the pairs before it: "Iron Dawn Public Alpha" becomes "ID
    // Public Alpha", then "ID pa".
    for (const auto& [text, short_form] : short_forms)
        shortened.Replace(text, short_form);
    return shortened;
}

wxString MakeMapDisplayName(const wxString& name)
{
    wxString text = Shorten(name.BeforeLast('.'));
    text.Replace("_", " ");
    text.Replace("-", " ");
    return text;
}

wxString DescribeInstalledEngines(const std::map<wxString, wxString>& versions)
{
    wxString text = _("Your current installed versions are:");
    // The versions come in the order of their profiles, the keys of the map.
    for (const auto& [profile, version] : versions)
        text += " " + version;
    return text;
}
