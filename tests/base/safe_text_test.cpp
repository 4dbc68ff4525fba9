#include "base/safe_text.h"

#include <gtest/gtest.h>

TEST(SafeText, AFileNameStaysInItsFolder)
{
    const std::pair<wxString, const char*> cases[] = {
        {"[clan]Bob", "[clan]Bob"},    {"../../.bashrc", ".._.._.bashrc"}, {"a\\b", "a_b"}, {"..", "__"},
        {wxString("a\0\n", 3), "a__"},
    };
    for (const auto& [name, file] : cases)
        EXPECT_EQ(SafeFileName(name), file);
}

TEST(SafeText, ASettingsKeyIsOnePartAndComesBack)
{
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

TEST(SafeText, TheLogHoldsNoPasswords)
{
    const std::pair<const char*, const char*> cases[] = {
        {"LOGIN bob Xr4ilOzQ4PCOq3aQ0qbuaQ== 2400", "LOGIN"},
        {"#12 login bob secret", "#12 login"},
        {", bob secret", ","},
        {"#3 < main key", "#3 <"},
        {"changeaccountpass bob secret", "changeaccountpass"},
        {"/join main key", "/join"},
        {"/changepassword old new", "/changepassword"},
        {"SAYPRIVATE relay !openbattle 0 0 secret", "SAYPRIVATE relay !openbattle"},
        {"O relay !openbattle 0 0 secret", "O relay !openbattle"},
        {"/msg ChanServ !LOCK #main key", "/msg ChanServ !LOCK"},
        {"SAY main LOGIN is a word", "SAY main LOGIN is a word"},
        {"SAYPRIVATE bob join us", "SAYPRIVATE bob join us"},
        {"JOINED main bob", "JOINED main bob"},
        {"PING", "PING"},
        {"", ""},
    };
    for (const auto& [line, logged] : cases)
        EXPECT_EQ(LineForLog(line), logged);
}
