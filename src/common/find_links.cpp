/*
 * Finds the words in a line that begin like a web, FTP or mail address, and returns them as byte
 * ranges, in order and without overlap. FindLinks tries each word start, cuts the candidate at a
 * blank, quote or angle bracket, and has its trailing punctuation removed before testing it once
 * more.
 */
#include "common/find_links.h"

#include <algorithm>
#include <cctype>

namespace
{
constexpr std::string_view beginnings[] = {"http://", "https://", "ftp://", "mailto:", "www.", "ftp."};

bool BeginsLink(std::string_view text)
{
    return std::ranges::any_of(
        beginnings,
        [&](std::string_view beginning)
        {
            return text.size() > beginning.size() &&
                   std::ranges::equal(beginning, text.substr(0, beginning.size()),
                                      [](char a, char b) { return a == std::tolower(static_cast<unsigned char>(b)); });
        });
}

/// A sentence goes on after a link: its full stop and a bracket that was opened before are not part of it.
std::string_view WithoutPunctuation(std::string_view link)
{
    while (!link.empty())
    {
        const char last = link.back();
        // A "(" anywhere in the link keeps its last ")": "x_(y)." loses only the full stop, "x)."
        // loses both.
        const bool unopened = last == ')' && link.find('(') == std::string_view::npos;
        if (!unopened && std::string_view(".,;:!?'").find(last) == std::string_view::npos)
            break;
        link.remove_suffix(1);
    }
    return link;
}
} // namespace

std::vector<TextSpan> FindLinks(std::string_view text)
{
    std::vector<TextSpan> links;
    // Nearly all lines end here.
    if (text.find("://") == text.npos && text.find('.') == text.npos && text.find(':') == text.npos)
        return links;

    constexpr std::string_view around_links = " \t\"<>()[]{}'";
    for (size_t start = 0; start < text.size(); ++start)
    {
        const bool word_begins = start == 0 || around_links.find(text[start - 1]) != text.npos;
        if (!word_begins || !BeginsLink(text.substr(start)))
            continue;
        const size_t end = std::min(text.find_first_of(" \t\"<>", start), text.size());
        const std::string_view link = WithoutPunctuation(text.substr(start, end - start));
        if (BeginsLink(link))
            links.push_back({start, link.size()});
        start = end;
    }
    return links;
}
