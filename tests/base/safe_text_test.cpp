/*
 * Checks two ways to make any text fit for one part of a path. SafeFileName replaces what does not
 * fit, which cannot be undone, while SettingsKeyPart escapes it so that SettingsKeyName gives the
 * name back.
 */
#include "base/safe_text.h"

#include <gtest/gtest.h>

TEST(SafeText, AFileNameStaysInItsFolder)
{
    // The last name is given with its length, as its null character would otherwise end it after
    // the first letter.
    const std::pair<wxString, const char*> cases[] = {
        {"[clan]Bob", "[clan]Bob"},    {"../../.bashrc", ".._.._.bashrc"}, {"a\\b", "a_b"}, {"..", "__"},
        {wxString("a\0\n", 3), "a__"},
    };
    for (const auto& [name, file] : cases)
        EXPECT_EQ(SafeFileName(name), file);
}

TEST(SafeText, ASettingsKeyIsOnePartAndComesBack)
{
    // A percent sign is escaped only where it would read as an escape: 100% stays, but %2F becomes
    // %252F and so does not come back as a slash.
    const std::pair<const char*, const char*> cases[] = {{"Official server", "Official server"},
                                                         {"localhost:8200", "localhost:8200"},
                                                         {"v1.2", "v1.2"},
                                                         {"100%", "100%"},
                                                         {"a/b", "a%2Fb"},
                                                         {"..", "%2E%2E"},
                                                         {"", "%00"},
                                                         {"%2F", "%252F"},
                                                         {"%252F", "%25252F"}};
    for (const auto& [name, part] : cases)
    {
        EXPECT_EQ(SettingsKeyPart(name), part);
        EXPECT_EQ(SettingsKeyName(part), name);
    }
}
