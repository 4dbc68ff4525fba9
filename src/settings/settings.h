#pragma once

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
#include <vector>

class QN_WinConf;
class wxColourData;
class wxFileConfig;

/// Every setting that outlives the program, over the text file "quennet.conf".
///
/// Setters change memory only; `SaveSettings` writes the file. A getter that misses its key records the
/// default, so that the file shows every setting there is. Belongs to the GUI thread.
class Settings
{
public:
    Settings();
    ~Settings();
    Settings(const Settings&) = delete;
    Settings& operator=(const Settings&) = delete;

    void SaveSettings();

    /// The file beside the program is in use, and everything stays in the engine's folder.
    bool IsPortableMode() const;

    wxArrayString GetEntryList(const wxString& path);
    wxArrayString GetGroupList(const wxString& path);
    unsigned int GetGroupCount(const wxString& path);

    /// @name General
    /// @{
    bool IsFirstRun();
    int GetSettingsVersion();
    void SetSettingsVersion();
    int GetCacheVersion();
    void SetCacheVersion();
    void SetLastModCachingThreadIndex(int index);
    void SetLastMapCachingThreadIndex(int index);
    long GetLanguageID();
    void SetLanguageID(long id);
    int GetCompletionMethod();
    void SetCompletionMethod(int method);
    bool GetAutoUpdate();
    void SetAutoUpdate(bool on);
    bool GetReportStats();
    void SetReportStats(bool on);
    bool GetWebBrowserUseDefault();
    void SetWebBrowserUseDefault(bool on);
    wxString GetWebBrowserPath();
    void SetWebBrowserPath(const wxString& path);
    bool GetShowIPAddresses();
    int GetClientPort();
    /// @}

    /// @name Interface
    /// @{
    bool GetUseTabIcons();
    void SetUseTabIcons(bool on);
    bool GetShowTooltips();
    void SetShowTooltips(bool on);
    int GetMapSelectorFilterRadio();
    void SetMapSelectorFilterRadio(int button);
    int GetMapSelectorVerticalSortkeyIndex();
    void SetMapSelectorVerticalSortkeyIndex(int index);
    int GetMapSelectorHorizontalSortkeyIndex();
    void SetMapSelectorHorizontalSortkeyIndex(int index);
    bool GetMapSelectorVerticalSortorder();
    void SetMapSelectorVerticalSortorder(bool order);
    bool GetMapSelectorHorizontalSortorder();
    void SetMapSelectorHorizontalSortorder(bool order);
    bool GetMapSelectorSelectionFollowsMouse();
    /// @}

    /// @name Engine settings editor
    /// @{
    int GetTaviskMode();
    void SetTaviskMode(int mode);
    bool GetTaviskDisableWarning();
    void SetTaviskDisableWarning(bool disabled);
    wxString GetTaviskSimpleDetail();
    void SetTaviskSimpleDetail(const wxString& detail);
    wxString GetTaviskSimpleQuality();
    void SetTaviskSimpleQuality(const wxString& quality);
    wxString GetTaviskSimpleRes();
    void SetTaviskSimpleRes(const wxString& resolution);
    /// @}

    /// @name Torrent system (rates in KB/s, -1 for no limit)
    /// @{
    int GetTorrentAutoStartMode();
    void SetTorrentAutoStartMode(int mode);
    int GetTorrentSuspendMode();
    void SetTorrentSuspendMode(int mode);
    int GetTorrentThrottledUploadRate();
    void SetTorrentThrottledUploadRate(int rate);
    int GetTorrentThrottledDownloadRate();
    void SetTorrentThrottledDownloadRate(int rate);
    int GetTorrentUploadRate();
    void SetTorrentUploadRate(int rate);
    int GetTorrentDownloadRate();
    void SetTorrentDownloadRate(int rate);
    int GetTorrentMaxConnections();
    void SetTorrentMaxConnections(int count);
    int GetTorrentPort();
    void SetTorrentPort(int port);
    /// Downloads that were asked for while the torrent system was not connected, in that order.
    wxArrayString GetTorrentResumeList();
    void SetTorrentResumeList(const wxArrayString& names);
    /// @}

    /// @name Chat
    /// @{
    wxString GetHighlightedWords();
    void SetHighlightedWords(const wxString& words);
    bool GetReqAttOnHighlight();
    void SetReqAttOnHighlight(bool on);
    bool GetSmartScrollEnabled();
    void SetSmartScrollEnabled(bool on);
    bool GetChatPMSound();
    void SetChatPMSound(bool on);
    int GetChatHistoryLength();
    bool GetChatLogEnable();
    void SetChatLogEnable(bool on);

    wxColour GetChatColourNormal();
    void SetChatColourNormal(const wxColour& colour);
    wxColour GetChatColourBackground();
    void SetChatColourBackground(const wxColour& colour);
    wxColour GetChatColourHighlight();
    void SetChatColourHighlight(const wxColour& colour);
    wxColour GetChatColourMine();
    void SetChatColourMine(const wxColour& colour);
    wxColour GetChatColourNotification();
    void SetChatColourNotification(const wxColour& colour);
    wxColour GetChatColourServer();
    void SetChatColourServer(const wxColour& colour);
    wxColour GetChatColourClient();
    void SetChatColourClient(const wxColour& colour);
    wxColour GetChatColourJoinPart();
    void SetChatColourJoinPart(const wxColour& colour);
    wxColour GetChatColourError();
    void SetChatColourError(const wxColour& colour);
    wxColour GetChatColourTime();
    void SetChatColourTime(const wxColour& colour);
    wxColour GetChatColourAction();
    void SetChatColourAction(const wxColour& colour);
    wxFont GetChatFont();
    void SetChatFont(const wxFont& font);
    /// @}

    /// @name Hosting: the last choices of the dialogs and of the battle room
    /// @{
    wxString GetLastHostDescription();
    void SetLastHostDescription(const wxString& description);
    wxString GetLastHostMod();
    void SetLastHostMod(const wxString& mod);
    wxString GetLastHostPassword();
    void SetLastHostPassword(const wxString& password);
    int GetLastHostPort();
    void SetLastHostPort(int port);
    bool GetTestHostPort();
    void SetTestHostPort(bool on);
    int GetLastPlayerNum();
    void SetLastPlayerNum(int count);
    int GetLastNATSetting();
    void SetLastNATSetting(int setting);
    int GetLastRank();
    void SetLastRank(int rank);
    bool GetLastRelayedMode();
    void SetLastRelayedMode(bool on);
    wxString GetLastHostMap();
    void SetLastHostMap(const wxString& map);
    bool GetLastAutoLock();
    void SetLastAutoLock(bool on);
    int GetBalanceMethod();
    void SetBalanceMethod(int method);
    bool GetBalanceClans();
    void SetBalanceClans(bool on);
    bool GetBalanceStrongClans();
    void SetBalanceStrongClans(bool on);
    int GetBalanceGroupingSize();
    void SetBalanceGroupingSize(int size);
    int GetFixIDMethod();
    void SetFixIDMethod(int method);
    bool GetFixIDClans();
    void SetFixIDClans(bool on);
    bool GetFixIDStrongClans();
    void SetFixIDStrongClans(bool on);
    int GetFixIDGroupingSize();
    void SetFixIDGroupingSize(int size);
    wxColour GetMyLastColour();
    void SetMyLastColour(const wxColour& colour);
    wxString GetLastAI();
    void SetLastAI(const wxString& ai);
    /// @}

    /// @name Presets of battle options, and the preset that a game loads by default
    /// @{
    wxArrayString GetPresetList();
    std::map<wxString, wxString> GetHostingPreset(const wxString& preset, int section);
    void SetHostingPreset(const wxString& preset, int section, const std::map<wxString, wxString>& options);
    void DeletePreset(const wxString& preset);
    wxString GetModDefaultPresetName(const wxString& mod);
    void SetModDefaultPresetName(const wxString& mod, const wxString& preset);
    /// @}

    /// @name Lobby servers and the account on each
    /// @{
    wxString GetDefaultServer();
    void SetDefaultServer(const wxString& server);
    bool GetAutoconnect();
    void SetAutoconnect(bool on);
    wxArrayString GetServers();
    bool ServerExists(const wxString& server);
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
    void SetDisplayJoinLeave(bool display, const wxString& channel);
    /// @}

    /// @name User groups
    /// @{
    wxArrayString GetGroups();
    void AddGroup(const wxString& group);
    void DeleteGroup(const wxString& group);
    bool ShouldAddDefaultGroupSettings();
    wxArrayString GetGroupMembers(const wxString& group);
    void SetGroupMembers(const wxString& group, const wxArrayString& nicks);
    /// A mask of `GroupAction` bits.
    int GetGroupActions(const wxString& group);
    void SetGroupActions(const wxString& group, int actions);
    wxColour GetGroupHLColor(const wxString& group);
    void SetGroupHLColor(const wxColour& colour, const wxString& group);
    /// @}

    /// @name Windows and lists
    /// @{
    wxPoint GetWindowPos(const wxString& window, const wxPoint& missing);
    void SetWindowPos(const wxString& window, const wxPoint& position);
    wxSize GetWindowSize(const wxString& window, const wxSize& missing);
    void SetWindowSize(const wxString& window, const wxSize& size);
    void SetWindowLeft(const wxString& window, int left);
    void SetWindowTop(const wxString& window, int top);
    void SetWindowWidth(const wxString& window, int width);
    void SetWindowHeight(const wxString& window, int height);
    /// 0 when none is stored.
    int GetColumnWidth(const wxString& list, int column);
    void SetColumnWidth(const wxString& list, int column, int width);
    SortOrder GetSortOrder(const wxString& list);
    void SetSortOrder(const wxString& list, const SortOrder& order);
    wxArrayString GetLayoutList();
    wxString GetLayout(const wxString& layout);
    void SetLayout(const wxString& layout, const wxString& perspective);
    wxString GetDefaultLayout();
    void SetDefaultLayout(const wxString& layout);
    wxColourData GetCustomColours(const wxString& palette);
    void SaveCustomColours(const wxColourData& colours, const wxString& palette);
    /// @}

    /// @name Filters of the battle list and the replay list
    /// @{
    bool GetBattleFilterActive();
    void SetBattleFilterActive(bool on);
    wxString GetLastBattleFilterProfileName();
    BattleListFilterValues GetBattleFilterProfile(const wxString& profile);
    void SetBattleFilterProfile(const BattleListFilterValues& values, const wxString& profile);
    wxString GetLastReplayFilterProfileName();
    ReplayListFilterValues GetReplayFilterProfile(const wxString& profile);
    void SetReplayFilterProfile(const ReplayListFilterValues& values, const wxString& profile);
    /// @}

    /// @name Engine installations, each under a name of its own: its index
    /// @{
    bool GetUseOldOrvelLaunchMethod();
    void SetUseOldOrvelLaunchMethod(bool on);
    bool GetDisableOrvelVersionCheck();
    wxString GetOrvelCurrentIndex();
    void SetOrvelCurrentIndex(const wxString& index);
    wxString GetOrvelBinary(const wxString& index);
    void SetOrvelBinary(const wxString& index, const wxString& path);
    wxString GetGarvik(const wxString& index);
    void SetGarvikLib(const wxString& index, const wxString& path);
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
    wxFileName GetTorrentDownloadDir();
    wxFileName GetTorrentDataDir();
    wxString GetChatLogDir();
    wxString GetCacheDir();
    /// @}

    /// @name Older layouts of the settings
    /// @{
    void ConvertOldOrvelDirsOptions();
    void ConvertOldServerSettings();
    void ConvertOldColourSettings();
    void ConvertOldChannelSettings();
    /// Copies what this store lacks.
    void MergeGlobalConfig(wxFileConfig& defaults);
    /// @}
};

Settings& settings();

/// Three decimal numbers, red first, as the settings once held them.
wxColour ColourFromOldString(wxString text);
