/*
 * Checks the small helpers for text, numbers and containers that other code builds on. Words and
 * fields are taken off the front of a line, numbers are converted with a point and with 32-bit
 * limits, names are compared and nicknames judged. The cases lean towards the edges: empty texts,
 * overflow, values that are not finite, and swapped bounds.
 */
#include "base/algorithms.h"
#include "base/convert.h"
#include "base/locale.h"
#include "base/text_util.h"

#include <gtest/gtest.h>

#include <cfloat>
#include <clocale>
#include <cmath>

TEST(Text, WordsAreTakenOffTheFront)
{
    struct
    {
        const char *text, *word, *rest;
    } cases[] = {{"SAID main hello world", "SAID", "main hello world"}, {"single", "single", ""}, {" x", "", "x"}};
    for (const auto& [text, word, rest] : cases)
    {
        wxString remaining = text;
        // Shortens its argument by the word and the space behind it. A space at the front
        // therefore gives an empty word, not the next one.
        EXPECT_EQ(TakeWord(remaining), word);
        EXPECT_EQ(remaining, rest);
    }

    wxString line = "12 7 0 a title\tthe rest";
    EXPECT_EQ(TakeIntWord(line), 12);
    EXPECT_TRUE(TakeBoolWord(line));
    EXPECT_FALSE(TakeBoolWord(line));
    // Reads up to the tab, so the field may hold spaces.
    EXPECT_EQ(TakeTabField(line), "a title");
    EXPECT_EQ(line, "the rest");
}

TEST(Text, NumbersHaveAPointAndThirtyTwoBits)
{
    EXPECT_EQ(ConvertToWxString(0.1), "0.1");
    EXPECT_EQ(ConvertToWxString(true), "1");
    EXPECT_EQ(ConvertToWxString("Jürgen"), wxString::FromUTF8("Jürgen"));
    EXPECT_EQ(IntToWxString(-1), "-1");
    // Taken as unsigned with 32 bits, -1 is 2^32 - 1.
    EXPECT_EQ(UIntToWxString(-1), "4294967295");
    EXPECT_EQ(StringToDouble("0.5"), 0.5);
    EXPECT_EQ(StringToDouble("what"), 0);
    EXPECT_EQ(StringToLong("what"), 0);
    EXPECT_EQ(StringToLong(" 12 players"), 12);
    // This is 2^32, which fits a 64-bit long but is still held to the largest 32-bit value.
    EXPECT_EQ(StringToLong("4294967296"), 2147483647);
    EXPECT_EQ(StringToLong("99999999999999999999"), 2147483647);
    EXPECT_EQ(StringToLong("-99999999999"), -2147483648);
}

TEST(Text, AFloatComesBackFromItsExactText)
{
    // Minus zero loses its sign, and infinity and NaN, which have no plain number text, become 0.
    const std::pair<float, const char*> cases[] = {
        {1000000, "1000000"}, {1234567, "1234567"}, {0.1f, "0.1"},   {-0.0f, "0"},
        {1e-5f, "0.00001"},   {-2.5f, "-2.5"},      {INFINITY, "0"}, {NAN, "0"},
    };
    for (const auto& [number, text] : cases)
        EXPECT_EQ(ExactFloatToWxString(number), text);
    // The ends of the range, a fraction without an exact decimal form and 2^24 - 1 must come back
    // bit for bit.
    for (const float number : {FLT_MAX, -FLT_MIN, FLT_TRUE_MIN, 1 / 3.f, 16777215.f})
        EXPECT_EQ(static_cast<float>(StringToDouble(ExactFloatToWxString(number))), number);
}

TEST(Text, DistanceIsAShareOfTheLongerText)
{
    // Case does not count: dropping the f and adding an n makes two steps, and 2 of 4 letters is
    // 0.5.
    EXPECT_EQ(LevenshteinDistance("Flaw", "LAWN"), 0.5);
    EXPECT_EQ(LevenshteinDistance("abc", ""), 1.0);
    EXPECT_EQ(LevenshteinDistance(wxString('a', 300), ""), 1.0);
    // Two empty texts give 0 divided by 0, so callers have to expect NaN.
    EXPECT_TRUE(std::isnan(LevenshteinDistance("", "")));

    double distance = 0;
    wxArrayString names;
    EXPECT_EQ(GetBestMatch(names, "arena2", &distance), "");
    EXPECT_EQ(distance, 1.0);
    names.Add("Canyon");
    names.Add("Arena");
    EXPECT_EQ(GetBestMatch(names, "arena2", &distance), "Arena");
    // One letter has to be added to "Arena", and the longer text has six.
    EXPECT_DOUBLE_EQ(distance, 1.0 / 6);
}

TEST(Text, NicknamesFollowTheServersRules)
{
    for (const char* valid : {"[tag]name", "Über", "a_b", "x1"})
        EXPECT_TRUE(IsValidNickname(wxString::FromUTF8(valid))) << valid;
    for (const char* invalid : {"", "[]", "a b", "a-b", "x.y", "über", "a\nb", "<b>", "§1"})
        EXPECT_FALSE(IsValidNickname(wxString::FromUTF8(invalid))) << invalid;
}

TEST(Algorithms, ClampSortAndDelete)
{
    // With the bounds swapped the lower one, given second, wins.
    EXPECT_EQ(Clamp(5, 10, 0), 10);
    EXPECT_EQ(Clamp(5, 0, 3), 3);
    // Compares by character code, where capital letters come before small ones.
    EXPECT_EQ(CompareValues<wxString>("B", "a"), -1);

    std::vector<std::string> rows{"b1", "a1", "b2", "a2"};
    // Looks at the first letter alone. Equal rows come out in reverse: b1 stood before b2 and ends
    // behind it.
    InsertionSort(rows, [](const std::string& a, const std::string& b) { return a[0] < b[0]; });
    EXPECT_EQ(rows, (std::vector<std::string>{"a2", "a1", "b2", "b1"}));

    std::map<wxString, int*> objects{{"map", new int}, {"map_size", nullptr}, {"mod", new int}};
    // The prefix fits "map" itself as well as "map_size", whose pointer is null.
    DeleteMapEntriesWithPrefix(objects, "map");
    EXPECT_EQ(objects.size(), 1);
    // The map holds plain pointers, so the entry that remains has to be deleted by hand.
    delete objects["mod"];
}
