#pragma once

#include <wx/string.h>

#include <optional>
#include <set>
#include <string>
#include <vector>

struct NewsItem
{
    wxString title;
    wxString link;
    /// HTML.
    wxString description;
};

/// The items of an RSS feed; nothing when the bytes are no XML.
std::optional<std::vector<NewsItem>> ParseNewsFeed(const std::string& feed);

/// Makes the page of the news band. What has come since its first page has a look of its own.
class NewsStrip
{
public:
    struct Templates
    {
        wxString page;
        wxString item;
        wxString new_item;
    };

    wxString MakePage(const std::vector<NewsItem>& items, const Templates& templates);

private:
    std::set<wxString> m_first_titles;
};
