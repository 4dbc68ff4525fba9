#include "moxwell/preferences/record_keys.h"

#include "moxwell/misc/system.h"
#include "moxwell/preferences/color_table.h"

#include <algorithm>

namespace
{
constexpr size_t PasswordHashLength = 24;

StoredValue ShortText(const wxString& name, wxString& text)
{
    return StoredText(
        name, [&text] { return text; }, [&text](const wxString& stored) { text = stored.Left(MaxShortText); });
}

StoredValue Byte(const wxString& name, int& number)
{
    return StoredNumber(
        name, [&number] { return number; }, [&number](int stored) { number = stored & 0xFF; });
}

/// Early versions stored it in the clear, and had no "RememberPasswords": which is why that is read afterwards.
StoredValue LobbyPassword(TPreferences& record)
{
    return StoredText(
        "Password", [&record] { return record.Password; },
        [&record](const wxString& stored)
        {
            const bool is_clear = !stored.empty() && stored.length() != PasswordHashLength;
            record.Password = is_clear ? GetMD5Hash(stored.Left(MaxShortText)) : stored;
            record.RememberPasswords = !stored.empty();
        });
}

/// Another window may log in elsewhere: the name of one account must not meet the password of another.
StoredKey AccountKey(TPreferences& record)
{
    return {.path = "Preferences",
            .values = {ShortText("ServerIP", record.ServerIP), ShortText("ServerPort", record.ServerPort),
                       ShortText("Username", record.Username), LobbyPassword(record),
                       StoredSecret("LadderPassword", record.LadderPassword),
                       StoredFlag("RememberPasswords", TrueIs::One, record.RememberPasswords)},
            .is_one_value = true};
}

StoredKey PreferencesKey(TPreferences& record)
{
    using enum TrueIs;
    return {"Preferences",
            {
                Byte("TabStyle", record.TabStyle),
                StoredFlag("TimeStamps", One, record.TimeStamps),
                StoredFlag("UseLogonForm", One, record.UseLogonForm),
                StoredFlag("ConnectOnStartup", One, record.ConnectOnStartup),
                Byte("SortStyle", record.SortStyle),
                Byte("BattleSortStyle", record.BattleSortStyle),
                Byte("BattleSortDirection", record.BattleSortDirection),
                Byte("BattleClientSortStyle", record.BattleClientSortStyle),
                StoredFlag("BattleClientSortDirection", AllBits, record.BattleClientSortDirection),
                StoredFlag("FilterJoinLeftMessages", One, record.FilterJoinLeftMessages),
                StoredFlag("FilterBattleJoinLeftMessages", One, record.FilterBattleJoinLeftMessages),
                StoredFlag("AutoCompletionFromCurrentChannel", One, record.AutoCompletionFromCurrentChannel),
                StoredFlag("ShowFlags", One, record.ShowFlags),
                StoredFlag("DisplayUnitsIconsAndNames", One, record.DisplayUnitsIconsAndNames),
                StoredFlag("MarkUnknownMapsNMods", One, record.MarkUnknownMapsNMods),
                StoredFlag("TaskbarButtons", One, record.TaskbarButtons),
                StoredFlag("JoinMainChannel", One, record.JoinMainChannel),
                StoredFlag("ReconnectToBackup", One, record.ReconnectToBackup),
                StoredFlag("SaveLogs", One, record.SaveLogs),
                StoredFlag("UseSoundNotifications", One, record.UseSoundNotifications),
                StoredFlag("UseProxy", One, record.UseProxy),
                StoredText("ProxyAddress", record.ProxyAddress),
                StoredNumber("ProxyPort", record.ProxyPort),
                StoredText("ProxyUsername", record.ProxyUsername),
                StoredSecret("ProxyPassword", record.ProxyPassword),
                StoredText("HighlightColor", record.HighlightColor),
                StoredFlag("UseNotificationsForHighlights", AllBits, record.UseNotificationsForHighlights),
                StoredFlag("CheckForNewVersion", One, record.CheckForNewVersion),
                StoredFlag("EnableOrvelDownloader", One, record.EnableOrvelDownloader),
                StoredFlag("UseIgnoreList", AllBits, record.UseIgnoreList),
                StoredFlag("WarnIfUsingNATTraversing", AllBits, record.WarnIfUsingNATTraversing),
                StoredFlag("AutoFocusOnPM", AllBits, record.AutoFocusOnPM),
                StoredText("LastOpenMap", record.LastOpenMap),
                Byte("MapSortStyle", record.MapSortStyle),
                Byte("ThemeType", record.ThemeType),
                StoredText("Theme", record.Theme),
                StoredFlag("DisableAllSounds", AllBits, record.DisableAllSounds),
                StoredFlag("SortLocal", AllBits, record.SortLocal),
                StoredFlag("AskUploadReplay", AllBits, record.AskUploadReplay),
                StoredText("FontName", ChatFont.Name),
                StoredNumber("FontSize", ChatFont.Size),
                StoredFlag("DisplayQuickJoinPanel", AllBits, record.DisplayQuickJoinPanel),
                StoredFlag("ScriptsEnabled2", AllBits, record.ScriptsEnabled2),
                StoredFlag("ScriptWarningMsgShown", AllBits, record.ScriptWarningMsgShown),
                StoredFlag("LimitChatLogs", AllBits, record.LimitChatLogs),
                StoredNumber("ChatLogsLimit", record.ChatLogsLimit),
                StoredText("SPTheme", record.SPTheme),
            }};
}

StoredKey ColorsKey(const wxString& name, ColorSetting::Group group)
{
    StoredKey key{"Preferences\\" + name, {}};
    for (const ColorSetting& setting : ColorSettings)
    {
        if (setting.group == group)
            key.values.push_back(StoredNumber(setting.name, Colors.*setting.member));
    }
    return key;
}

std::vector<StoredKey> RecordKeys(TPreferences& record)
{
    return {AccountKey(record), PreferencesKey(record), ColorsKey("ChatColors", ColorSetting::Chat),
            ColorsKey("OtherColors", ColorSetting::Other)};
}
} // namespace

void ReadRecordKeys(TPreferences& record)
{
    std::ranges::for_each(RecordKeys(record), &StoredKey::Read);
    for (wxString* part : {&record.ServerIP, &record.ServerPort})
        *part = part->Strip(wxString::both);
    record.ScriptsDisabled = !record.ScriptsEnabled2;
    record.ChatLogsLimit = std::clamp(record.ChatLogsLimit, MinChatLogsLimit, MaxChatLogsLimit);
    if (record.BattleSortStyle >= BattleOrderCount)
        record.BattleSortStyle = BattlesUnsorted;
}

bool WriteRecordKeys(TPreferences record)
{
    if (!record.RememberPasswords)
    {
        record.Password.clear();
        record.LadderPassword.clear();
    }
    return std::ranges::all_of(RecordKeys(record), &StoredKey::Write);
}

StoredKey TeamColorsKey()
{
    StoredKey key{"TeamColors", {}};
    for (int index = 0; index < TeamColorCount; ++index)
        key.values.push_back(StoredNumber(wxString("Color") << index, TeamColorTable[index]));
    return key;
}
