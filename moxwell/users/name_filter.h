#pragma once

#include <wx/regex.h>
#include <wx/string.h>

#include <vector>

/// What is typed above the list of users: words of which a name must have one, or "re=" and a regular expression.
class NameFilter
{
public:
    explicit NameFilter(const wxString& text);

    bool Matches(const wxString& lower_case_name) const;

private:
    wxRegEx m_expression;
    /// None lets everybody through.
    std::vector<wxString> m_keywords;
};
