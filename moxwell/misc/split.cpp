/*
 * Cuts a text by searching for the next separator behind the last one.
 */
#include "moxwell/misc/split.h"

std::vector<wxString> SplitAtText(const wxString& text, const wxString& separator)
{
    std::vector<wxString> fields;
    for (size_t start = 0; start < text.length();)
    {
        // An empty separator gives the whole text as one field. For "a,,b," the fields are "a", ""
        // and "b".
        const size_t end = separator.empty() ? wxString::npos : text.find(separator, start);
        fields.push_back(text.substr(start, end - start));
        if (end == wxString::npos)
            break;
        start = end + separator.length();
    }
    return fields;
}

std::vector<wxString> SplitAtChar(const wxString& text, wxUniChar separator)
{
    return SplitAtText(text, wxString(separator));
}
