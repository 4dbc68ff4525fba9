/*
 * Checks that splitting keeps empty fields except an empty last one: "a||b" gives three, "|" one
 * and "" none; an empty separator leaves the text whole.
 */
#include "moxwell/misc/split.h"

#include <gtest/gtest.h>

TEST(SplitTest, KeepsEmptyFieldsButTheLast)
{
    const std::pair<wxString, std::vector<wxString>> cases[] = {
        {"a||b", {"a", "", "b"}}, {"|a", {"", "a"}}, {"a|b|", {"a", "b"}}, {"|", {""}}, {"", {}}, {"a", {"a"}},
    };
    for (const auto& [text, fields] : cases)
        EXPECT_EQ(SplitAtChar(text, '|'), fields) << text;

    EXPECT_EQ(SplitAtText("one<>two<>", "<>"), (std::vector<wxString>{"one", "two"}));
    EXPECT_EQ(SplitAtText("one", ""), std::vector<wxString>{"one"});
}
