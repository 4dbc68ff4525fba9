#include "base/rtf.h"

#include <algorithm>
#include <iterator>

namespace
{

bool BeginsTable(const wxString& group)
{
    const char* const tables[] = {"\\*", "\\fonttbl", "\\colortbl", "\\stylesheet", "\\info", "\\pict"};
    return std::any_of(std::begin(tables), std::end(tables), [&](const char* word) { return group.StartsWith(word); });
}

} // namespace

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
