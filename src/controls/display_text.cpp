#include "controls/display_text.h"

#include <wx/intl.h>

#include <algorithm>
#include <iterator>
#include <utility>

namespace
{

bool BeginsTable(const wxString& group)
{
    const char* const tables[] = {"\\*", "\\fonttbl", "\\colortbl", "\\stylesheet", "\\info", "\\pict"};
    return std::any_of(std::begin(tables), std::end(tables), [&](const char* word) { return group.StartsWith(word); });
}

} // namespace

wxString ShortenModName(const wxString& name)
{
    // "Public Alpha" before "Public": the order matters.
    static const std::pair<const char*, const char*> short_forms[] = {
        {"Iron Dawn", "ID"},     {"Paper Fleet", "PF"}, {"Glass Harbour", "GH"}, {"Copper Siege", "CS"},
        {"Silent Tundra", "ST"}, {"Lantern War", "LW"}, {"BETA", "b"},           {"Public Alpha", "pa"},
        {"Public Beta", "pb"},   {"Public", "p"},       {"Alpha", "a"},          {"Beta", "b"},
    };
    wxString shortened = name;
    for (const auto& [text, short_form] : short_forms)
        shortened.Replace(text, short_form);
    return shortened;
}

wxString MakeMapDisplayName(const wxString& name)
{
    wxString text = name.BeforeLast('.');
    text.Replace("_", " ");
    text.Replace("-", " ");
    return text;
}

wxString RtfToText(const wxString& rtf)
{
    wxString text = rtf.AfterFirst('{').BeforeLast('}');
    text.Replace("\\pard", "");
    text.Replace("\\par", " \n");

    // A control word goes from the backslash to the next blank or brace. Groups hold words of the text, but for tables.
    wxString plain;
    int table_depth = 0;
    bool in_control_word = false;
    for (size_t i = 0; i < text.length(); ++i)
    {
        const wxUniChar character = text[i];
        if (character == '{' || character == '}')
        {
            in_control_word = false;
            if (character == '{')
                table_depth += table_depth > 0 || BeginsTable(text.Mid(i + 1, 12));
            else if (table_depth > 0)
                --table_depth;
        }
        else if (table_depth > 0)
            continue;
        else if (character == '\\')
            in_control_word = true;
        else if (in_control_word)
            in_control_word = character != ' ';
        else
            plain += character;
    }
    return plain;
}

wxString DescribeInstalledEngines(const std::map<wxString, wxString>& versions)
{
    wxString text = _("Your current installed versions are:");
    for (const auto& [profile, version] : versions)
        text += " " + version;
    return text;
}
