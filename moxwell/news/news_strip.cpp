/*
 * Reads feed items and fills page templates with them. MakePage remembers the titles of the first
 * list that has items and gives the new-item template to titles outside it.
 */
#include "moxwell/news/news_strip.h"

#include "moxwell/misc/html_template.h"
#include "moxwell/misc/text.h"

#include <pugixml.hpp>

std::optional<std::vector<NewsItem>> ParseNewsFeed(const std::string& feed)
{
    pugi::xml_document document;
    if (!document.load_buffer(feed.data(), feed.size()))
        return std::nullopt;

    std::vector<NewsItem> items;
    // Takes the items below the first child of the root, the channel in RSS. Missing nodes give
    // empty texts.
    for (const pugi::xml_node item : document.document_element().first_child().children("item"))
    {
        const auto text_of = [&](const char* name) { return DecodeText(item.child(name).text().get()); };
        items.push_back({text_of("title"), text_of("link"), text_of("description")});
    }
    return items;
}

wxString NewsStrip::MakePage(const std::vector<NewsItem>& items, const Templates& templates)
{
    // Fixed before the loop, because the first insertion fills the set. After an empty list the
    // next one still counts as first.
    const bool is_first = m_first_titles.empty();
    wxString lines;
    for (const NewsItem& item : items)
    {
        if (is_first)
            m_first_titles.insert(item.title);
        lines += FillTemplate(
            m_first_titles.contains(item.title) ? templates.item : templates.new_item,
            {{"title", EscapeHtml(item.title)}, {"url", EscapeHtml(item.link)}, {"description", item.description}});
        lines += "\r\n";
    }
    return FillTemplate(templates.page, {{"newsItems", lines}});
}
