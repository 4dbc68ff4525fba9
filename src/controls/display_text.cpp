#include "controls/display_text.h"

#include <utility>

wxString ShortenModName(const wxString& name)
{
    // "Public Alpha" before "Public": the order matters.
    static const std::pair<const char*, const char*> shortForms[] = {
        {"Iron Dawn", "ID"},     {"Paper Fleet", "PF"}, {"Glass Harbour", "GH"}, {"Copper Siege", "CS"},
        {"Silent Tundra", "ST"}, {"Lantern War", "LW"}, {"BETA", "b"},           {"Public Alpha", "pa"},
        {"Public Beta", "pb"},   {"Public", "p"},       {"Alpha", "a"},          {"Beta", "b"},
    };
    wxString shortened = name;
    for (const auto& [text, short_form] : shortForms)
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

    // The inner groups hold tables of fonts and colours.
    const size_t first = text.find('{');
    const size_t last = text.rfind('}');
    if (first != wxString::npos && last != wxString::npos && first < last)
        text.erase(first, last - first + 1);

    wxString plain;
    while (text.Contains("\\"))
    {
        plain += text.BeforeFirst('\\');
        text = text.AfterFirst('\\').AfterFirst(' ');
    }
    return plain + text;
}
