#pragma once

#include "base/endpoints.h"

#include <wx/font.h>
#include <wx/string.h>

#include <array>

/// The values of `TPreferences::TabStyle`.
enum TTabStyle
{
    TabStyleTabs,
    TabStyleButtons,
    TabStyleFlatButtons,
};

/// The values of `TPreferences::ThemeType`. Only the last makes use of `Theme`.
enum TThemeType
{
    ThemeTypeNone,
    ThemeTypeSystem,
    ThemeTypeChosen,
};

/// The values of `TPreferences::BattleSortStyle`. They are stored: new ones go to the end.
enum BattleOrder
{
    BattlesUnsorted,
    BattlesByState,
    BattlesByMod,
    BattlesByPlayers,
    BattlesByMap,
    BattlesByHost,
    BattlesByRank,
    BattlesByDescription,
    BattleOrderCount
};

/// Name and password with the server that they belong to: who has the hash can log in there.
struct TLogin
{
    wxString ServerIP = Endpoints::OfficialServer.host;
    wxString ServerPort = "8200";
    wxString Username;
    /// Hashed, as the protocol wants it; empty when there is none.
    wxString Password;

    bool BelongsTo(const wxString& host, const wxString& port) const;
    /// Whatever its password.
    bool IsSameAccount(const TLogin& other) const;

    bool operator==(const TLogin&) const = default;
};

struct TAccount : TLogin
{
    /// As it was typed.
    wxString LadderPassword;

    bool operator==(const TAccount&) const = default;
};

/// What the player has chosen. A field has the name of its registry value, and starts as its default.
struct TPreferences : TAccount
{
    /// Where the server has sent us instead. Not stored.
    wxString RedirectAddress;
    int TabStyle = TabStyleTabs;
    bool TimeStamps = true;
    bool RememberPasswords = false;
    bool ConnectOnStartup = false;
    /// The order of the users: 0 none, 1 name, 2 status, 3 rank, 4 country, 5 group.
    int SortStyle = 1;
    int BattleSortStyle = BattlesByState;
    /// 0 is ascending, anything else descending.
    int BattleSortDirection = 0;
    int BattleClientSortStyle = 2;
    bool BattleClientSortDirection = false;
    bool FilterJoinLeftMessages = false;
    bool FilterBattleJoinLeftMessages = false;
    bool ShowFlags = true;
    bool MarkUnknownMapsNMods = false;
    /// Every window has a button of its own in the task bar. Read when a window is created.
    bool TaskbarButtons = true;
    bool JoinMainChannel = true;
    bool ReconnectToBackup = true;
    bool SaveLogs = true;
    bool UseSoundNotifications = true;
    bool AutoCompletionFromCurrentChannel = false;
    bool CheckForNewVersion = false;
    bool DisplayUnitsIconsAndNames = false;
    bool UseProxy = false;
    wxString ProxyAddress;
    int ProxyPort = 0;
    wxString ProxyUsername;
    wxString ProxyPassword;
    /// The name of a colour in the highlights window.
    wxString HighlightColor = "Green";
    bool UseNotificationsForHighlights = true;
    bool UseIgnoreList = false;
    bool WarnIfUsingNATTraversing = true;
    bool AutoFocusOnPM = true;
    wxString LastOpenMap;
    /// The order of the maps: 0 none, 1 name, 2 size, 3 my grade, 4 global grade.
    int MapSortStyle = 1;
    int ThemeType = ThemeTypeChosen;
    wxString Theme = "Miranda";
    bool DisableAllSounds = false;
    bool AskUploadReplay = false;
    bool SortLocal = false;
    bool DisplayQuickJoinPanel = true;
    bool LimitChatLogs = false;
    /// In lines, from `MinChatLogsLimit` to `MaxChatLogsLimit`.
    int ChatLogsLimit = 800;
    /// The skin file of the single-player menu.
    wxString SPTheme = "default.ssk";
    /// Scripts are off for this run: switched off at the start, or they failed to start. Not stored.
    bool ScriptsDisabled = false;
    /// Scripts run from the next start on.
    bool ScriptsEnabled2 = true;
    bool ScriptWarningMsgShown = false;
    bool EnableOrvelDownloader = true;
    bool UseLogonForm = true;

    bool operator==(const TPreferences&) const = default;
};

inline constexpr int MinChatLogsLimit = 50;
inline constexpr int MaxChatLogsLimit = 3000;

inline const TPreferences DefaultPreferences;
/// Read and changed directly, on the main thread only.
inline TPreferences CurrentPreferences;

/// Cleared once the player has removed the stored preferences, so that they don't come back when the program ends.
inline bool SavePreferencesOnExit = true;

/// A colour as it is stored and passed around: 0x00BBGGRR, which is what `wxColour::GetRGB` gives.
constexpr int PackColor(int red, int green, int blue)
{
    return red | green << 8 | blue << 16;
}

/// The colours of the chat's lines, and three of the lists.
struct TColors
{
    int Normal = PackColor(0, 0, 0);
    int MyText = PackColor(110, 114, 146);
    int AdminText = PackColor(163, 102, 3);
    int Data = PackColor(0, 128, 0);
    int Error = PackColor(255, 0, 0);
    int Info = PackColor(0, 0, 255);
    int MinorInfo = PackColor(0, 0, 128);
    int ChanJoin = PackColor(0, 128, 0);
    int ChanLeft = PackColor(0, 0, 128);
    int MOTD = PackColor(128, 0, 0);
    int SayEx = PackColor(128, 0, 128);
    int Topic = PackColor(128, 0, 0);
    int OldMsgs = PackColor(195, 195, 195);

    int ClientAway = PackColor(159, 159, 159);
    int MapModUnavailable = PackColor(213, 0, 237);
    int BotText = PackColor(128, 128, 128);

    bool operator==(const TColors&) const = default;
};

inline TColors Colors;

/// The one font of all chat views, their input lines and the user list.
struct TChatFont
{
    /// "Fixedsys" stands for the desktop's font of fixed width.
    wxString Name = "Fixedsys";
    /// In points.
    int Size = 8;

    wxFont ToFont() const;
    bool operator==(const TChatFont&) const = default;
};

inline TChatFont ChatFont;

inline constexpr int TeamColorCount = 20;
using TTeamColors = std::array<int, TeamColorCount>;

inline constexpr TTeamColors DefaultTeamColors = {
    PackColor(90, 90, 255),   PackColor(200, 0, 0),     PackColor(255, 255, 255), PackColor(38, 155, 32),
    PackColor(7, 31, 125),    PackColor(150, 10, 180),  PackColor(255, 255, 0),   PackColor(50, 50, 50),
    PackColor(152, 200, 220), PackColor(170, 170, 170), PackColor(102, 102, 102), PackColor(26, 255, 0),
    PackColor(244, 214, 255), PackColor(255, 166, 0),   PackColor(0, 238, 255),   PackColor(227, 105, 255),
    PackColor(0, 189, 129),   PackColor(115, 0, 13),    PackColor(145, 145, 0),   PackColor(255, 0, 0),
};

/// The colours that a team can be given with one click.
inline TTeamColors TeamColorTable = DefaultTeamColors;
