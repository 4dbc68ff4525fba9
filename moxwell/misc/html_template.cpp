/*
 * Fills values into the text of a page. FillTemplate hands the page to Fill once for each
 * placeholder, and Fill builds a new text from the places that FindPlaceholder gives it.
 */
#include "moxwell/misc/html_template.h"

namespace
{
void Fill(wxString& page, const Placeholder& placeholder)
{
    const wxString pattern = '[' + placeholder.name + ']';
    wxString filled;
    std::size_t begin = 0;
    // The search goes on behind the placeholder in the old text, so a value that holds its own
    // placeholder isn't filled again without end.
    for (std::size_t at; (at = FindPlaceholder(page, pattern, begin)) != wxString::npos; begin = at + pattern.size())
    {
        const wxString found = page.substr(at, pattern.size());
        filled.append(page, begin, at - begin);
        filled.append(placeholder.exact_case && found != pattern ? found : placeholder.value);
    }
    // Still 0 when nothing was found; the page then stays as it is.
    if (begin != 0)
        page.swap(filled.append(page, begin, wxString::npos));
}
} // namespace

wxString FillTemplate(wxString page, const std::vector<Placeholder>& placeholders)
{
    for (const Placeholder& placeholder : placeholders)
        Fill(page, placeholder);
    return page;
}

std::size_t FindPlaceholder(const wxString& page, const wxString& beginning, std::size_t from)
{
    std::size_t at = page.find('[', from);
    while (at != wxString::npos && wcsncasecmp(page.wx_str() + at, beginning.wx_str(), beginning.size()) != 0)
        at = page.find('[', at + 1);
    return at;
}

std::string PageBytes(const wxString& page)
{
    return "\xEF\xBB\xBF" + page.utf8_string();
}
