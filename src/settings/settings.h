/*
 * Hands the program typed getters and setters, mostly bound to a fixed path such as
 * /Hosting/LastPort, over one QN_WinConf in memory. The short getters go through ReadFlag,
 * ReadNumber or ReadText, which record a default on a miss; a few peek instead and leave the store
 * alone. Passwords pass through m_secrets on their way. Nothing set here reaches the disk before
 * SaveSettings, which merges the changes into the file as it is by then. The paths are part of the
 * file's format: a renamed one loses what players have stored under the old name.
 */
#pragma once

#include "base/endpoints.h"
#include "base/secret_box.h"
#include "settings/battle_list_filter_values.h"
#include "settings/channel_join_entry.h"
#include "settings/replay_list_filter_values.h"
#include "settings/sort_order.h"

#include <wx/arrstr.h>
#include <wx/colour.h>
#include <wx/filefn.h>
#include <wx/filename.h>
#include <wx/font.h>
#include <wx/gdicmn.h>
#include <wx/string.h>

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// A forward declaration is enough for the unique_ptr below, provided that the destructor is
// defined where QN_WinConf is complete, in settings.cpp. Code that uses the settings needn't
// include qn_win_conf.h.
class QN_WinConf;
class wxColourData;

/// Every setting that outlives the program, over the text file "quennet.conf".
///
/// Setters change memory only; `SaveSettings` writes the file. A getter that misses its key records the
/// default, so that the file shows every setting there is. Belongs to the GUI thread.
class Settings
{
public:
    /// The layouts that this build writes. The start-up brings older ones up to date.
    static constexpr int settings_version = 12;
    // To be raised when the layout of the cache changes. SaveSettings stamps both numbers on the
    // store, so an older one can be seen only until the first saving.
    static constexpr int cache_version = 9;

    // Settles between the user's file and the one beside the program, creates the user's one if
    // neither can be used, and loads it. A file that can't be read gives an empty store, which
    // then answers with defaults.
    Settings();
    ~Settings();
    // Two stores in one program would each save from a snapshot of their own and miss what the
    // other has in memory.
    Settings(const Settings&) = delete;
    Settings& operator=(const Settings&) = delete;

    /// False, with the reason in the log, when the file is left as it was.
    bool SaveSettings();

    /// The file beside the program is in use, and everything stays in the engine's folder.
    bool IsPortableMode() const;

    // Both lists hold the direct children of the path, as bare names in name order, so 10 comes
    // before 2. A missing path gives an empty list.
    wxArrayString GetEntryList(const wxString& path);
    wxArrayString GetGroupList(const wxString& path);
    // Counts direct sub-groups only; 0 for a path that isn't there.
    unsigned int GetGroupCount(const wxString& path);

    /// @name General
    /// @{
    bool IsFirstRun() { return ReadFlag("/General/firstrun", true); }
    /// While it does, a start that is broken off is followed by another first one.
    void SetFirstRunGoesOn(bool goes_on) { m_first_run_goes_on = goes_on; }
    // A file without the entry counts as version 0, older than any layout with a number. Ask
    // before the first SaveSettings, which writes 12 here whatever was there.
    int GetSettingsVersion() { return ReadNumber("/General/SettingsVersion", 0); }
    void SetSettingsVersion() { WriteNumber("/General/SettingsVersion", settings_version); }
    int GetCacheVersion() { return ReadNumber("/General/CacheVersion", 0); }
    void SetCacheVersion() { WriteNumber("/General/CacheVersion", cache_version); }
    // A crash loses the number unless SaveSettings is called after it, since this changes memory
    // alone.
    void SetLastModCachingThreadIndex(int index) { WriteNumber("/General/LastModCachingThreadIndex", index); }
    void SetLastMapCachingThreadIndex(int index) { WriteNumber("/General/LastMapCachingThreadIndex", index); }
    // Goes through ReadNumber, so an id beyond the range of int comes back as the nearest int,
    // although the type is long.
    long GetLanguageID() { return ReadNumber("/General/LanguageID", 0); }
    void SetLanguageID(long id) { WriteNumber("/General/LanguageID", id); }
    // Modes and methods come back as they stand in the file, limited to int alone; an entry edited
    // by hand can be outside the values that the caller knows.
    int GetCompletionMethod() { return ReadNumber("/General/CompletionMethod", 2); }
    void SetCompletionMethod(int method) { WriteNumber("/General/CompletionMethod", method); }
    bool GetAutoUpdate() { return ReadFlag("/General/AutoUpdate", true); }
    void SetAutoUpdate(bool on) { WriteFlag("/General/AutoUpdate", on); }
    /// The publisher's Ed25519 key in Base64. Without one no update is installed.
    wxString GetUpdatePublicKey();
    bool GetReportStats() { return ReadFlag("/General/reportstats", true); }
    void SetReportStats(bool on) { WriteFlag("/General/reportstats", on); }
    bool GetWebBrowserUseDefault() { return ReadFlag("/General/WebBrowserUseDefault", true); }
    void SetWebBrowserUseDefault(bool on) { WriteFlag("/General/WebBrowserUseDefault", on); }
    // Empty until one is chosen. The path is kept while the default browser is in use, because the
    // two settings have separate entries.
    wxString GetWebBrowserPath() { return ReadText("/General/WebBrowserPath"); }
    void SetWebBrowserPath(const wxString& path) { WriteText("/General/WebBrowserPath", path); }
    // There is no setter: the first call records 0 in the store, and after a saving the player can
    // find the entry in the file and edit it. The same goes for ClientPort below.
    bool GetShowIPAddresses() { return ReadFlag("/General/ShowIP", false); }
    int GetClientPort() { return ReadNumber("/General/ClientPort", 0); }
    /// @}

    /// @name Interface
    /// @{
    bool GetUseTabIcons() { return ReadFlag("/GUI/UseTabIcons", true); }
    void SetUseTabIcons(bool on) { WriteFlag("/GUI/UseTabIcons", on); }
    bool GetShowTooltips() { return ReadFlag("/GUI/ShowTooltips", true); }
    void SetShowTooltips(bool on) { WriteFlag("/GUI/ShowTooltips", on); }
    int GetMapSelectorFilterRadio() { return ReadNumber("/GUI/MapSelector/FilterRadio", 0); }
    void SetMapSelectorFilterRadio(int button) { WriteNumber("/GUI/MapSelector/FilterRadio", button); }
    // Index and order are separate entries, so a new sort key leaves the direction as it was.
    int GetMapSelectorVerticalSortkeyIndex() { return ReadNumber("/GUI/MapSelector/VerticalSortkeyIndex", 0); }
    void SetMapSelectorVerticalSortkeyIndex(int index) { WriteNumber("/GUI/MapSelector/VerticalSortkeyIndex", index); }
    int GetMapSelectorHorizontalSortkeyIndex() { return ReadNumber("/GUI/MapSelector/HorizontalSortkeyIndex", 0); }
    void SetMapSelectorHorizontalSortkeyIndex(int index)
    {
        WriteNumber("/GUI/MapSelector/HorizontalSortkeyIndex", index);
    }
    bool GetMapSelectorVerticalSortorder() { return ReadFlag("/GUI/MapSelector/VerticalSortorder", false); }
    void SetMapSelectorVerticalSortorder(bool order) { WriteFlag("/GUI/MapSelector/VerticalSortorder", order); }
    bool GetMapSelectorHorizontalSortorder() { return ReadFlag("/GUI/MapSelector/HorizontalSortorder", false); }
    void SetMapSelectorHorizontalSortorder(bool order) { WriteFlag("/GUI/MapSelector/HorizontalSortorder", order); }
    // No setter goes with this one either; a change comes from the file.
    bool GetMapSelectorSelectionFollowsMouse() { return ReadFlag("/GUI/MapSelector/SelectionFollowsMouse", false); }
    /// @}

    /// @name Engine settings editor
    /// @{
    int GetTaviskMode() { return ReadNumber("/Tavisk/mode", 5001); }
    void SetTaviskMode(int mode) { WriteNumber("/Tavisk/mode", mode); }
    // Phrased as a negative, so the default of false leaves the warning on.
    bool GetTaviskDisableWarning() { return ReadFlag("/Tavisk/disableWarning", false); }
    void SetTaviskDisableWarning(bool disabled) { WriteFlag("/Tavisk/disableWarning", disabled); }
    // Peeked, not read: "medium" comes back while nothing is stored, and the entry appears in the
    // file only after a value has been set. The same holds for quality and resolution.
    wxString GetTaviskSimpleDetail() { return PeekText("/Tavisk/SimpleDetail", "medium"); }
    void SetTaviskSimpleDetail(const wxString& detail) { WriteText("/Tavisk/SimpleDetail", detail); }
    wxString GetTaviskSimpleQuality() { return PeekText("/Tavisk/SimpleQuality", "medium"); }
    void SetTaviskSimpleQuality(const wxString& quality) { WriteText("/Tavisk/SimpleQuality", quality); }
    // One text for width and height, with spaces around the x; code that compares or parses it has
    // to keep to that form.
    wxString GetTaviskSimpleRes() { return PeekText("/Tavisk/SimpleRes", "1024 x 768"); }
    void SetTaviskSimpleRes(const wxString& resolution) { WriteText("/Tavisk/SimpleRes", resolution); }
    /// @}

    /// @name Torrent system (rates in KB/s, -1 for no limit)
    /// @{
    int GetTorrentAutoStartMode() { return ReadNumber("/Torrent/AutoStartMode", 0); }
    void SetTorrentAutoStartMode(int mode) { WriteNumber("/Torrent/AutoStartMode", mode); }
    int GetTorrentSuspendMode() { return ReadNumber("/Torrent/SuspendMode", 0); }
    void SetTorrentSuspendMode(int mode) { WriteNumber("/Torrent/SuspendMode", mode); }
    // Throttled and normal rates are separate entries, so throttling needn't overwrite the normal
    // ones. These start at 0, the normal ones at -1.
    int GetTorrentThrottledUploadRate() { return ReadNumber("/Torrent/ThrottledUploadRate", 0); }
    void SetTorrentThrottledUploadRate(int rate) { WriteNumber("/Torrent/ThrottledUploadRate", rate); }
    int GetTorrentThrottledDownloadRate() { return ReadNumber("/Torrent/ThrottledDownloadRate", 0); }
    void SetTorrentThrottledDownloadRate(int rate) { WriteNumber("/Torrent/ThrottledDownloadRate", rate); }
    int GetTorrentUploadRate() { return ReadNumber("/Torrent/UploadRate", -1); }
    void SetTorrentUploadRate(int rate) { WriteNumber("/Torrent/UploadRate", rate); }
    int GetTorrentDownloadRate() { return ReadNumber("/Torrent/DownloadRate", -1); }
    void SetTorrentDownloadRate(int rate) { WriteNumber("/Torrent/DownloadRate", rate); }
    int GetTorrentMaxConnections() { return ReadNumber("/Torrent/MaxConnections", 250); }
    void SetTorrentMaxConnections(int count) { WriteNumber("/Torrent/MaxConnections", count); }
    // Differs from the default host port 8452, so the two don't collide as long as neither is
    // changed. No range is checked here beyond that of int.
    int GetTorrentPort() { return ReadNumber("/Torrent/Port", 8453); }
    void SetTorrentPort(int port) { WriteNumber("/Torrent/Port", port); }
    /// The downloads that the player still waits for: their hashes, or names where the hash isn't known.
    wxArrayString GetTorrentResumeList() { return ReadList("/Torrent/ResumeList"); }
    // Replaces the stored list as a whole, with entries 0, 1, 2 and so on. Two windows' lists
    // aren't mixed: of those that changed it, the one that saves last wins. An empty list removes
    // the group.
    void SetTorrentResumeList(const wxArrayString& names) { WriteList("/Torrent/ResumeList", names); }
    /// @}

    /// @name Chat
    /// @{
    wxString GetHighlightedWords() { return ReadText("/Chat/HighlightedWords"); }
    void SetHighlightedWords(const wxString& words) { WriteText("/Chat/HighlightedWords", words); }
    bool GetReqAttOnHighlight() { return ReadFlag("/Chat/ReqAttOnHighlight", false); }
    void SetReqAttOnHighlight(bool on) { WriteFlag("/Chat/ReqAttOnHighlight", on); }
    bool GetSmartScrollEnabled() { return ReadFlag("/Chat/SmartScrollEnabled", true); }
    void SetSmartScrollEnabled(bool on) { WriteFlag("/Chat/SmartScrollEnabled", on); }
    bool GetChatPMSound() { return ReadFlag("/Chat/PMSound", true); }
    void SetChatPMSound(bool on) { WriteFlag("/Chat/PMSound", on); }
    /// Below 1 there is no limit.
    int GetChatHistoryLength() { return PeekNumber("/Chat/HistoryLinesLenght/", 1000); }
    // Lies in a group of its own, ChatLog; code that copies or deletes the group Chat doesn't
    // reach it.
    bool GetChatLogEnable() { return ReadFlag("/ChatLog/chatlog_enable", false); }
    void SetChatLogEnable(bool on) { WriteFlag("/ChatLog/chatlog_enable", on); }

    /// Until the player chooses chat colours, they are the defaults for the kind of desktop that he has now.
    void FitChatColoursToDesktop(bool is_dark);
    // ReadChatColour gets only the last part of the key, while the setters spell out the path
    // /Chat/Colour/; a renamed colour has to be changed in both.
    wxColour GetChatColourNormal() { return ReadChatColour("Normal"); }
    // Stored in CSS form, such as rgb(255, 0, 0), which wxColour can parse again.
    void SetChatColourNormal(const wxColour& colour) { WriteCssColour("/Chat/Colour/Normal", colour); }
    wxColour GetChatColourBackground() { return ReadChatColour("Background"); }
    void SetChatColourBackground(const wxColour& colour) { WriteCssColour("/Chat/Colour/Background", colour); }
    wxColour GetChatColourHighlight() { return ReadChatColour("Highlight"); }
    void SetChatColourHighlight(const wxColour& colour) { WriteCssColour("/Chat/Colour/Highlight", colour); }
    wxColour GetChatColourMine() { return ReadChatColour("Mine"); }
    void SetChatColourMine(const wxColour& colour) { WriteCssColour("/Chat/Colour/Mine", colour); }
    wxColour GetChatColourNotification() { return ReadChatColour("Notification"); }
    void SetChatColourNotification(const wxColour& colour) { WriteCssColour("/Chat/Colour/Notification", colour); }
    wxColour GetChatColourServer() { return ReadChatColour("Server"); }
    void SetChatColourServer(const wxColour& colour) { WriteCssColour("/Chat/Colour/Server", colour); }
    wxColour GetChatColourClient() { return ReadChatColour("Client"); }
    void SetChatColourClient(const wxColour& colour) { WriteCssColour("/Chat/Colour/Client", colour); }
    wxColour GetChatColourJoinPart() { return ReadChatColour("JoinPart"); }
    void SetChatColourJoinPart(const wxColour& colour) { WriteCssColour("/Chat/Colour/JoinPart", colour); }
    wxColour GetChatColourError() { return ReadChatColour("Error"); }
    void SetChatColourError(const wxColour& colour) { WriteCssColour("/Chat/Colour/Error", colour); }
    wxColour GetChatColourTime() { return ReadChatColour("Time"); }
    void SetChatColourTime(const wxColour& colour) { WriteCssColour("/Chat/Colour/Time", colour); }
    wxColour GetChatColourAction() { return ReadChatColour("Action"); }
    void SetChatColourAction(const wxColour& colour) { WriteCssColour("/Chat/Colour/Action", colour); }
    wxFont GetChatFont();
    void SetChatFont(const wxFont& font);
    /// @}

    /// @name Hosting: the last choices of the dialogs and of the battle room
    /// @{
    wxString GetLastHostDescription() { return ReadText("/Hosting/LastDescription"); }
    void SetLastHostDescription(const wxString& description) { WriteText("/Hosting/LastDescription", description); }
    wxString GetLastHostMod() { return ReadText("/Hosting/LastMod"); }
    void SetLastHostMod(const wxString& mod) { WriteText("/Hosting/LastMod", mod); }
    // The entry holds the sealed form, which is opened on each call. A missing one is recorded as
    // empty first.
    wxString GetLastHostPassword() { return ReadSecret("/Hosting/LastPassword"); }
    // When the password can't be sealed, the old entry stays rather than being emptied. An empty
    // password may be stored.
    void SetLastHostPassword(const wxString& password) { WriteSecret("/Hosting/LastPassword", password); }
    int GetLastHostPort() { return ReadNumber("/Hosting/LastPort", 8452); }
    void SetLastHostPort(int port) { WriteNumber("/Hosting/LastPort", port); }
    bool GetTestHostPort() { return ReadFlag("/Hosting/TestHostPort", false); }
    void SetTestHostPort(bool on) { WriteFlag("/Hosting/TestHostPort", on); }
    int GetLastPlayerNum() { return ReadNumber("/Hosting/LastPlayerNum", 4); }
    void SetLastPlayerNum(int count) { WriteNumber("/Hosting/LastPlayerNum", count); }
    int GetLastNATSetting() { return ReadNumber("/Hosting/LastNATSetting", 0); }
    void SetLastNATSetting(int setting) { WriteNumber("/Hosting/LastNATSetting", setting); }
    int GetLastRank() { return ReadNumber("/Hosting/LastRank", 0); }
    void SetLastRank(int rank) { WriteNumber("/Hosting/LastRank", rank); }
    bool GetLastRelayedMode() { return ReadFlag("/Hosting/LastRelayedMode", false); }
    void SetLastRelayedMode(bool on) { WriteFlag("/Hosting/LastRelayedMode", on); }
    // Empty until one has been set. Only the name is kept, so the map itself may have been deleted
    // since.
    wxString GetLastHostMap() { return ReadText("/Hosting/LastMap"); }
    void SetLastHostMap(const wxString& map) { WriteText("/Hosting/LastMap", map); }
    bool GetLastAutoLock() { return ReadFlag("/Hosting/LastAutoLock", true); }
    void SetLastAutoLock(bool on) { WriteFlag("/Hosting/LastAutoLock", on); }
    // Balancing and the fixing of IDs below have the same four settings, method, clans, strong
    // clans and grouping size, under keys of their own: a change to one leaves the other as it is.
    int GetBalanceMethod() { return ReadNumber("/Hosting/BalanceMethod", 1); }
    void SetBalanceMethod(int method) { WriteNumber("/Hosting/BalanceMethod", method); }
    bool GetBalanceClans() { return ReadFlag("/Hosting/BalanceClans", true); }
    void SetBalanceClans(bool on) { WriteFlag("/Hosting/BalanceClans", on); }
    bool GetBalanceStrongClans() { return ReadFlag("/Hosting/BalanceStrongClans", false); }
    void SetBalanceStrongClans(bool on) { WriteFlag("/Hosting/BalanceStrongClans", on); }
    int GetBalanceGroupingSize() { return ReadNumber("/Hosting/BalanceGroupingSize", 0); }
    void SetBalanceGroupingSize(int size) { WriteNumber("/Hosting/BalanceGroupingSize", size); }
    int GetFixIDMethod() { return ReadNumber("/Hosting/FixIDMethod", 1); }
    void SetFixIDMethod(int method) { WriteNumber("/Hosting/FixIDMethod", method); }
    bool GetFixIDClans() { return ReadFlag("/Hosting/FixIDClans", true); }
    void SetFixIDClans(bool on) { WriteFlag("/Hosting/FixIDClans", on); }
    bool GetFixIDStrongClans() { return ReadFlag("/Hosting/FixIDStrongClans", false); }
    void SetFixIDStrongClans(bool on) { WriteFlag("/Hosting/FixIDStrongClans", on); }
    int GetFixIDGroupingSize() { return ReadNumber("/Hosting/FixIDGroupingSize", 0); }
    void SetFixIDGroupingSize(int size) { WriteNumber("/Hosting/FixIDGroupingSize", size); }
    // Falls back to yellow, red 255, green 255 and blue 0, when the entry is missing or isn't a
    // colour.
    wxColour GetMyLastColour() { return ReadColour("/Hosting/MyLastColour", "#FFFF00"); }
    // Written as #RRGGBB, the form of the default above, unlike the chat colours.
    void SetMyLastColour(const wxColour& colour) { WriteHexColour("/Hosting/MyLastColour", colour); }
    // Kept in the group SinglePlayer, although it is listed among the hosting choices.
    wxString GetLastAI() { return ReadText("/SinglePlayer/LastAI"); }
    void SetLastAI(const wxString& ai) { WriteText("/SinglePlayer/LastAI", ai); }
    /// @}

    /// @name Presets of battle options, and the preset that a game loads by default
    /// @{
    wxArrayString GetPresetList();
    // Preset and section together name one set of options, so reading needs the same section
    // number as writing. The map is sorted by key, whatever order the options were in.
    std::map<wxString, wxString> GetHostingPreset(const wxString& preset, int section);
    void SetHostingPreset(const wxString& preset, int section, const std::map<wxString, wxString>& options);
    void DeletePreset(const wxString& preset);
    wxString GetModDefaultPresetName(const wxString& mod);
    void SetModDefaultPresetName(const wxString& mod, const wxString& preset);
    /// @}

    /// @name Lobby servers and the account on each
    /// @{
    wxString GetDefaultServer() { return ReadText("/Server/Default", "Official server"); }
    void SetDefaultServer(const wxString& server) { WriteText("/Server/Default", server); }
    // One flag for the whole program, not one for each server.
    bool GetAutoconnect() { return ReadFlag("/Server/Autoconnect", false); }
    void SetAutoconnect(bool on) { WriteFlag("/Server/Autoconnect", on); }
    wxArrayString GetServers();
    bool ServerExists(const wxString& server);
    // Takes the address alone. Nick, password and the choice to save it have setters of their own,
    // to be called with the same server name.
    void SetServer(const wxString& server, const wxString& host, int port);
    void DeleteServer(const wxString& server);
    wxString GetServerHost(const wxString& server);
    int GetServerPort(const wxString& server);
    wxString GetServerAccountNick(const wxString& server);
    void SetServerAccountNick(const wxString& server, const wxString& nick);
    wxString GetServerAccountPass(const wxString& server);
    void SetServerAccountPass(const wxString& server, const wxString& password);
    bool GetServerAccountSavePass(const wxString& server);
    void SetServerAccountSavePass(const wxString& server, bool save);
    bool ShouldAddDefaultServerSettings();
    void SetDefaultServerSettings();
    /// Where a service that the program knows by itself is to be found, for this player.
    HostAndPort GetEndpoint(const Endpoint& endpoint);
    /// @}

    /// @name Channels
    /// @{
    std::vector<ChannelJoinEntry> GetChannelsJoin();
    void AddChannelJoin(const wxString& channel, const wxString& password);
    void RemoveChannelJoin(const wxString& channel);
    int GetChannelJoinIndex(const wxString& channel);
    void RemoveAllChannelsJoin();
    int GetNumChannelsJoin();
    bool ShouldAddDefaultChannelSettings();
    bool GetDisplayJoinLeave(const wxString& channel);
    // The flag comes first and the channel second, the other way round than in
    // SetServerAccountSavePass.
    void SetDisplayJoinLeave(bool display, const wxString& channel);
    /// @}

    /// @name User groups
    /// @{
    wxArrayString GetGroups();
    void AddGroup(const wxString& group);
    // Takes the name of a user group, whereas DeleteGroup of QN_WinConf takes a path in the file.
    void DeleteGroup(const wxString& group);
    bool ShouldAddDefaultGroupSettings();
    wxArrayString GetGroupMembers(const wxString& group);
    void SetGroupMembers(const wxString& group, const wxArrayString& nicks);
    /// A mask of `GroupAction` bits.
    int GetGroupActions(const wxString& group);
    // The mask is the sum of its bits: highlight, 2, and ignore pm, 16, give 18.
    void SetGroupActions(const wxString& group, int actions);
    wxColour GetGroupHLColor(const wxString& group);
    // Here, too, the value comes before the name.
    void SetGroupHLColor(const wxColour& colour, const wxString& group);
    /// @}

    /// @name Windows and lists
    /// @{
    wxPoint GetWindowPos(const wxString& window, const wxPoint& missing);
    void SetWindowPos(const wxString& window, const wxPoint& position);
    wxSize GetWindowSize(const wxString& window, const wxSize& missing);
    void SetWindowSize(const wxString& window, const wxSize& size);
    // Left, top, width and height can each be set alone, for callers that know only one of them.
    void SetWindowLeft(const wxString& window, int left);
    void SetWindowTop(const wxString& window, int top);
    void SetWindowWidth(const wxString& window, int width);
    void SetWindowHeight(const wxString& window, int height);
    /// 0 when none is stored.
    int GetColumnWidth(const wxString& list, int column);
    // Since the getter's 0 stands for no stored width, a column that is really 0 wide can't be
    // told from a new one.
    void SetColumnWidth(const wxString& list, int column, int width);
    SortOrder GetSortOrder(const wxString& list);
    void SetSortOrder(const wxString& list, const SortOrder& order);
    wxArrayString GetLayoutList();
    wxString GetLayout(const wxString& layout);
    void SetLayout(const wxString& layout, const wxString& perspective);
    // Empty until a layout is chosen as the default. It is a name, so the layout itself is fetched
    // with GetLayout.
    wxString GetDefaultLayout() { return ReadText("/GUI/DefaultLayout"); }
    void SetDefaultLayout(const wxString& layout) { WriteText("/GUI/DefaultLayout", layout); }
    wxColourData GetCustomColours(const wxString& palette);
    void SaveCustomColours(const wxColourData& colours, const wxString& palette);
    /// @}

    /// @name Filters of the battle list and the replay list
    /// @{
    bool GetBattleFilterActive() { return ReadFlag("/BattleFilter/Active", false); }
    void SetBattleFilterActive(bool on) { WriteFlag("/BattleFilter/Active", on); }
    // No setter goes with it, so this stays "default" unless the file says otherwise. The two
    // methods below take such a name.
    wxString GetLastBattleFilterProfileName() { return ReadText("/BattleFilter/lastprofile", "default"); }
    BattleListFilterValues GetBattleFilterProfile(const wxString& profile);
    void SetBattleFilterProfile(const BattleListFilterValues& values, const wxString& profile);
    // Kept apart from the profile name of the battle list, in the group ReplayFilter.
    wxString GetLastReplayFilterProfileName() { return ReadText("/ReplayFilter/lastprofile", "default"); }
    ReplayListFilterValues GetReplayFilterProfile(const wxString& profile);
    void SetReplayFilterProfile(const ReplayListFilterValues& values, const wxString& profile);
    /// @}

    /// @name Engine installations, each under a name of its own: its index
    /// @{
    bool GetUseOldOrvelLaunchMethod() { return ReadFlag("/Orvel/UseOldLaunchMethod", false); }
    void SetUseOldOrvelLaunchMethod(bool on) { WriteFlag("/Orvel/UseOldLaunchMethod", on); }
    bool GetDisableOrvelVersionCheck() { return ReadFlag("/Orvel/DisableVersionCheck", false); }
    // A name and not a number, in spite of the word index: "default" until another one is set.
    // GetOrvelBinary and GetGarvik take it as their argument.
    wxString GetOrvelCurrentIndex() { return ReadText("/Orvel/CurrentIndex", "default"); }
    void SetOrvelCurrentIndex(const wxString& index) { WriteText("/Orvel/CurrentIndex", index); }
    wxString GetOrvelBinary(const wxString& index);
    void SetOrvelBinary(const wxString& index, const wxString& path);
    wxString GetGarvik(const wxString& index);
    void SetGarvikLib(const wxString& index, const wxString& path);
    // GetCurrentUsedProfile pairs this program with the folder from GetCurrentUsedDataDir, so both
    // have to speak of the same installation.
    wxString GetCurrentUsedOrvelBinary();
    wxString GetCurrentUsedGarvik();
    void DeleteOrvelVersion(const wxString& index);
    /// The version that each index's library reports; loads the libraries one after another.
    std::map<wxString, wxString> GetOrvelVersionList();
    wxString GetCurrentUsedDataDir();
    wxString GetCurrentUsedTaviskConfigFilename();
    wxString GetOrvelConfigFilePath();
    /// Adds the standard folders to the given ones, then each folder's usual sub-folders.
    wxPathList GetDataPathCandidates(wxPathList& folders);
    wxString AutoFindGarvik();
    wxString AutoFindOrvelBin();
    /// @}

    /// @name Quennet's own folders in the engine's data folder. Empty when one can't be created.
    /// @{
    wxString GetLobbyWriteDir();
    // A wxFileName, so a caller tests it with IsOk() where the wxString folders are tested with
    // empty().
    wxFileName GetTorrentDownloadDir();
    wxFileName GetTorrentDataDir();
    wxString GetChatLogDir();
    wxString GetCacheDir();
    /// @}

    /// @name Older layouts of the settings
    /// @{
    void ConvertOldOrvelDirsOptions();
    // Conversions have to run before SaveSettings, which marks the store with the current version
    // whether its entries have been converted or not.
    void ConvertOldServerSettings();
    void ConvertOldColourSettings();
    void ConvertOldChannelSettings();
    /// Copies what this store lacks.
    void MergeGlobalConfig(QN_WinConf& defaults);
    /// @}

private:
    // Stored as a number: true is 1, false is 0, and any number but 0 reads as true.
    bool ReadFlag(const wxString& key, bool missing);
    // A number outside the range of int is limited to it. Text that isn't a number is overwritten
    // with the default.
    int ReadNumber(const wxString& key, int missing);
    // An entry that is there but empty is returned as empty; the default is for a missing key
    // alone. Without a second argument, a miss records an empty entry.
    wxString ReadText(const wxString& key, const wxString& missing = wxString());
    wxString ReadSecret(const wxString& key);
    wxColour ReadChatColour(const wxString& name);
    wxColour ReadColour(const wxString& key, const wxString& missing);
    /// Records nothing.
    wxString PeekText(const wxString& key, const wxString& missing);
    // For places where a mere look mustn't add an entry to the file.
    int PeekNumber(const wxString& key, int missing);

    void WriteFlag(const wxString& key, bool value);
    void WriteNumber(const wxString& key, long value);
    void WriteText(const wxString& key, const wxString& value);
    // Writes nothing when the same secret is stored already, or when sealing fails.
    void WriteSecret(const wxString& key, const wxString& value);
    void WriteCssColour(const wxString& key, const wxColour& value);
    void WriteHexColour(const wxString& key, const wxColour& value);

    // True for a group as well as for an entry. Unlike the Read methods, it leaves no trace in the
    // store.
    bool Exists(const wxString& path) const;
    /// As `GetGroupList`, for groups that are named after something that the player or others named.
    wxArrayString GetNameList(const wxString& path);
    wxArrayString GetChannelJoinKeys();
    wxArrayString ReadList(const wxString& path);
    // The keys are the positions, counted from 0. Older entries beyond the new length go: five
    // texts followed by two leave 0 and 1.
    void WriteList(const wxString& path, const wxArrayString& texts);

    /// Nothing when a file that can't be read can't be kept as a copy either.
    std::optional<std::string> GetTextToSave();

    // Settled once in the constructor; the key file of m_secrets is taken from the same folder.
    wxString m_file;
    bool m_portable = false;
    // Goes to /General/firstrun with each saving. As it starts false, the first saving ends the
    // first run unless SetFirstRunGoesOn(true) came before.
    bool m_first_run_goes_on = false;
    // Null until the constructor's last statement, so nothing that reads or writes a setting may
    // be called before that.
    std::unique_ptr<QN_WinConf> m_config;
    SecretBox m_secrets;
};

// Each call returns the same object, so a value set in one place is seen at once in the others,
// saved or not.
Settings& settings();

/// What a distributor has put beside the program; null when there is nothing.
std::unique_ptr<QN_WinConf> ReadSiteDefaults();

/// Three decimal numbers, red first, as the settings once held them.
wxColour ColourFromOldString(wxString text);
