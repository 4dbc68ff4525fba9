#include "moxwell/users/name_filter.h"

#include "moxwell/misc/text.h"

#include <wx/log.h>

#include <algorithm>

NameFilter::NameFilter(const wxString& text)
{
    if (text.Lower().StartsWith("re="))
    {
        // It is half typed most of the time. Not in lower case: "\D" is not "\d".
        const wxLogNull no_complaints;
        m_expression.Compile(text.Mid(3), wxRE_ICASE);
        return;
    }
    m_keywords = ParseDelimited(text.Lower(), " ");
    if (std::ranges::any_of(m_keywords, &wxString::empty))
        m_keywords.clear();
}

bool NameFilter::Matches(const wxString& lower_case_name) const
{
    if (m_expression.IsValid())
    {
        const wxLogNull no_complaints;
        return m_expression.Matches(lower_case_name);
    }
    return m_keywords.empty() ||
           std::ranges::any_of(m_keywords, [&](const wxString& keyword) { return lower_case_name.Contains(keyword); });
}
