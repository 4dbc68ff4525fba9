#include "controls/display_text.h"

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

/// Takes out the tables of an RTF text, and only the braces of all other groups: they hold words of the text.
wxString FlattenGroups(const wxString& text)
{
    wxString flat;
    int table_depth = 0;
    for (size_t i = 0; i < text.length(); ++i)
    {
        if (text[i] == '{')
            table_depth += table_depth > 0 || BeginsTable(text.Mid(i + 1, 12));
        else if (text[i] == '}' && table_depth > 0)
            --table_depth;
        else if (text[i] == '}')
            flat += flat.AfterLast('\\').Contains(" ") ? "" : " "; // ends a control word
        else if (table_depth == 0)
            flat += text[i];
    }
    return flat;
}

} // namespace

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

    text = FlattenGroups(text);

    wxString plain;
    while (text.Contains("\\"))
    {
        plain += text.BeforeFirst('\\');
        text = text.AfterFirst('\\').AfterFirst(' ');
    }
    return plain + text;
}
