#include "moxwell/misc/system.h"
#include "moxwell/preferences/record_keys.h"
#include "moxwell/preferences/stored_place.h"
#include "platform/registry/reg_key.h"

#include <gtest/gtest.h>

namespace
{
class StoredPreferences : public testing::Test
{
protected:
    static TPreferences Read()
    {
        TPreferences record;
        ReadRecordKeys(record);
        return record;
    }

    long Number(const wxString& name) const
    {
        long number = 12345;
        key.QueryValue(name, &number);
        return number;
    }

    wxString Text(const wxString& name) const
    {
        wxString text = "no text";
        key.QueryValue(name, text);
        return text;
    }

    RegKey key{"HKEY_CURRENT_USER\\Software\\Moxwell\\Preferences"};
};
} // namespace

TEST_F(StoredPreferences, EveryFlagComesBackInItsOwnEncoding)
{
    const std::vector<const char*> zero_or_one = {"TimeStamps",
                                                  "RememberPasswords",
                                                  "ConnectOnStartup",
                                                  "FilterJoinLeftMessages",
                                                  "FilterBattleJoinLeftMessages",
                                                  "ShowFlags",
                                                  "MarkUnknownMapsNMods",
                                                  "TaskbarButtons",
                                                  "JoinMainChannel",
                                                  "ReconnectToBackup",
                                                  "SaveLogs",
                                                  "UseSoundNotifications",
                                                  "AutoCompletionFromCurrentChannel",
                                                  "CheckForNewVersion",
                                                  "DisplayUnitsIconsAndNames",
                                                  "UseProxy",
                                                  "EnableOrvelDownloader",
                                                  "UseLogonForm"};
    const std::vector<const char*> all_bits = {"BattleClientSortDirection",
                                               "UseNotificationsForHighlights",
                                               "UseIgnoreList",
                                               "WarnIfUsingNATTraversing",
                                               "AutoFocusOnPM",
                                               "DisableAllSounds",
                                               "AskUploadReplay",
                                               "SortLocal",
                                               "DisplayQuickJoinPanel",
                                               "LimitChatLogs",
                                               "ScriptsEnabled2",
                                               "ScriptWarningMsgShown"};
    EXPECT_EQ(Read(), DefaultPreferences);

    for (const auto& [names, truth] : {std::pair(zero_or_one, 1), std::pair(all_bits, -1)})
    {
        for (const char* name : names)
        {
            for (const long stored : {0, 7})
            {
                key.SetValue(name, stored);
                ASSERT_TRUE(WriteRecordKeys(Read()));
                EXPECT_EQ(Number(name), stored ? truth : 0) << name;
            }
        }
    }
}

TEST_F(StoredPreferences, AnOddValueCostsOnlyItself)
{
    key.SetValue("TabStyle", 258);
    key.SetValue("ChatLogsLimit", 20);
    key.SetValue("BattleSortStyle", 8);
    key.SetValue("ServerPort", 8300);
    key.SetValue("Username", wxString('n', 300));
    key.SetValue("ShowFlags", "False");
    key.SetValue("TimeStamps", "perhaps");
    key.SetValue("ProxyPort", "80x");
    key.SetValue("SortStyle", "3");
    key.SetValue("ScriptsEnabled2", 0L);

    TPreferences expected;
    expected.TabStyle = 2;
    expected.ChatLogsLimit = 50;
    expected.BattleSortStyle = 0;
    expected.ServerPort = "8300";
    expected.Username = wxString('n', 255);
    expected.ShowFlags = false;
    expected.SortStyle = 3;
    expected.ScriptsEnabled2 = false;
    expected.ScriptsDisabled = true;
    EXPECT_EQ(Read(), expected);
}

TEST_F(StoredPreferences, PasswordsOfOldVersionsAreNoLongerStoredInTheClear)
{
    key.SetValue("Password", "opensesame");
    key.SetValue("LadderPassword", "climber");
    key.SetValue("ProxyPassword", "gateway");
    TPreferences record = Read();
    EXPECT_TRUE(record.RememberPasswords);

    ASSERT_TRUE(WriteRecordKeys(record));
    EXPECT_EQ(Text("Password"), GetMD5Hash("opensesame"));
    EXPECT_FALSE(Text("LadderPassword").Contains("climber") || Text("ProxyPassword").Contains("gateway"));
    EXPECT_EQ(Read(), record);
    EXPECT_EQ(record.LadderPassword + record.ProxyPassword, "climbergateway");

    record.RememberPasswords = false;
    ASSERT_TRUE(WriteRecordKeys(record));
    EXPECT_EQ(Text("Password") + Text("LadderPassword"), "");
    EXPECT_EQ(Read().ProxyPassword, "gateway");
}

TEST_F(StoredPreferences, TwoWindowsKeepEachOthersChoices)
{
    key.SetValue("Username", "Ann");
    key.SetValue("Password", GetMD5Hash("of Ann"));
    key.SetValue("ProxyPassword", "old");
    ASSERT_TRUE(WriteRecordKeys(Read()));
    key.DeleteValue("SaveLogs");
    TPreferences record = Read();

    // Another window stores its own.
    key.SetValue("Username", "Bob");
    key.SetValue("Password", GetMD5Hash("of Bob"));
    key.SetValue("ProxyPassword", "new");
    key.SetValue("SaveLogs", 1L);
    record.TabStyle = 2;
    ASSERT_TRUE(WriteRecordKeys(record));

    EXPECT_EQ(Text("Username"), "Bob");
    EXPECT_EQ(Text("ProxyPassword"), "new");
    EXPECT_EQ(Number("SaveLogs"), 1);
    EXPECT_EQ(Number("TabStyle"), 2);

    // Here the player goes to another server. An account stays whole.
    record.ServerPort = "8300";
    ASSERT_TRUE(WriteRecordKeys(record));
    EXPECT_EQ(Text("ServerPort"), "8300");
    EXPECT_EQ(Text("Username"), "Ann");
    EXPECT_EQ(Text("Password"), GetMD5Hash("of Ann"));
}

TEST(StoredPlace, WindowsComeBackOnTheScreen)
{
    const std::pair<wxRect, wxRect> cases[] = {
        {{20, -40, 600, 400}, {20, 10, 600, 400}}, {{-500, 0, 600, 400}, {-500, 0, 600, 400}},
        {{-501, 0, 600, 400}, {10, 0, 600, 400}},  {{0, 0, 3000, 3000}, {0, 0, 1280, 800}},
        {{0, 0, -5, 0}, {10, 0, 50, 50}},
    };
    for (const auto& [stored, fixed] : cases)
        EXPECT_EQ(FixFormBounds(stored, {1280, 800}), fixed) << stored.x;
}
