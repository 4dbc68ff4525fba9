/*
 * Runs FindLinks over sample lines and cuts the spans it returns out of the text to compare them
 * with the expected links.
 */
#include "common/find_links.h"

#include <gtest/gtest.h>

#include <string>

TEST(ChatLinks, AreFoundWithoutThePunctuationAroundThem)
{
    const std::pair<std::string, std::vector<std::string>> cases[] = {
        {"hello. (you: there)", {}},
        {"see http://a.org/x?y=1, please", {"http://a.org/x?y=1"}},
        {"(HTTPS://a.org/b_(c)) www.b.org.", {"HTTPS://a.org/b_(c))", "www.b.org"}},
        {"<http://a.org> mailto:ann@a.org!", {"http://a.org", "mailto:ann@a.org"}},
        {"file:///etc/passwd telnet://a.org javascript:alert(1)", {}},
        {"xhttp://a.org www. http://", {}},
    };
    for (const auto& [text, links] : cases)
    {
        std::vector<std::string> found;
        for (const TextSpan& link : FindLinks(text))
            found.push_back(text.substr(link.start, link.length));
        EXPECT_EQ(found, links) << text;
    }
}
