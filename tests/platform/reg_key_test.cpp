/*
 * Checks that registry keys keep text and numbers apart, ignore the case of names and share their
 * contents between objects, even while another thread is writing.
 */
#include "platform/registry/reg_key.h"

#include "base/locale.h"

#include <gtest/gtest.h>

#include <thread>

TEST(RegKey, KeepsTypedValuesForEveryProgram)
{
    UseProgramLocale();
    const wxString name = "HKEY_CURRENT_USER\\Software\\Moxwell\\Preferences";
    RegKey key(name);
    EXPECT_FALSE(key.Exists());
    EXPECT_TRUE(key.SetValue("Username", wxString::FromUTF8("Jürgen\n2")));
    EXPECT_TRUE(key.SetValue("LoginPort", 8200L));

    // A second object with the name in capitals has to see what the first one wrote.
    const RegKey other(name.Upper());
    EXPECT_TRUE(other.Exists());
    wxString text = "unchanged";
    // LoginPort is a number, so asking for text fails and must leave the variable as it was.
    EXPECT_FALSE(other.QueryValue("loginport", text));
    EXPECT_EQ(text, "unchanged");
    EXPECT_TRUE(other.QueryValue("USERNAME", text));
    EXPECT_EQ(text, wxString::FromUTF8("Jürgen\n2"));
    long number = 0;
    EXPECT_FALSE(other.QueryValue("Username", &number));
    EXPECT_TRUE(other.QueryValue("LoginPort", &number));
    EXPECT_EQ(number, 8200);

    EXPECT_TRUE(key.DeleteValue("Username"));
    EXPECT_FALSE(other.HasValue("Username"));
    // Deleting a key takes the keys below it along, so Preferences is gone too.
    EXPECT_TRUE(RegKey("HKEY_CURRENT_USER\\Software").DeleteSelf());
    EXPECT_FALSE(other.Exists());
}

TEST(RegKey, AValueIsNeverMissingWhileItIsWrittenAnew)
{
    RegKey key("HKEY_CURRENT_USER\\Software\\Moxwell\\Preferences");
    ASSERT_TRUE(key.SetValue("Username", "ann"));
    // The thread writes through its own copy of the key. At the end of the test the jthread asks
    // it to stop and waits for it, so the loop needs no other signal.
    std::jthread writer(
        [key](const std::stop_token& stop) mutable
        {
            for (long number = 0; !stop.stop_requested(); ++number)
                key.SetValue("Username", wxString() << number);
        });
    int missing = 0;
    for (int looks = 0; looks < 20'000; ++looks)
        missing += !key.HasValue("Username");
    EXPECT_EQ(missing, 0) << "a program that is killed then has lost it";
}
