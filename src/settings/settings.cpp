#include "settings/settings.h"
#include "base/checks.h"
#include <wx/colourdata.h>

Settings::Settings() {}
Settings::~Settings() = default;
void Settings::SaveSettings()
{
    NotBuilt();
}
bool Settings::IsPortableMode() const
{
    NotBuilt();
}
wxArrayString Settings::GetEntryList(const wxString&)
{
    NotBuilt();
}
wxArrayString Settings::GetGroupList(const wxString&)
{
    NotBuilt();
}
unsigned int Settings::GetGroupCount(const wxString&)
{
    NotBuilt();
}
bool Settings::IsFirstRun()
{
    NotBuilt();
}
int Settings::GetSettingsVersion()
{
    NotBuilt();
}
void Settings::SetSettingsVersion()
{
    NotBuilt();
}
int Settings::GetCacheVersion()
{
    NotBuilt();
}
void Settings::SetCacheVersion()
{
    NotBuilt();
}
void Settings::SetLastModCachingThreadIndex(int)
{
    NotBuilt();
}
void Settings::SetLastMapCachingThreadIndex(int)
{
    NotBuilt();
}
long Settings::GetLanguageID()
{
    NotBuilt();
}
void Settings::SetLanguageID(long)
{
    NotBuilt();
}
int Settings::GetCompletionMethod()
{
    NotBuilt();
}
void Settings::SetCompletionMethod(int)
{
    NotBuilt();
}
bool Settings::GetAutoUpdate()
{
    NotBuilt();
}
void Settings::SetAutoUpdate(bool)
{
    NotBuilt();
}
bool Settings::GetReportStats()
{
    NotBuilt();
}
void Settings::SetReportStats(bool)
{
    NotBuilt();
}
bool Settings::GetWebBrowserUseDefault()
{
    NotBuilt();
}
void Settings::SetWebBrowserUseDefault(bool)
{
    NotBuilt();
}
wxString Settings::GetWebBrowserPath()
{
    NotBuilt();
}
void Settings::SetWebBrowserPath(const wxString&)
{
    NotBuilt();
}
bool Settings::GetShowIPAddresses()
{
    NotBuilt();
}
int Settings::GetClientPort()
{
    NotBuilt();
}
bool Settings::GetUseTabIcons()
{
    NotBuilt();
}
void Settings::SetUseTabIcons(bool)
{
    NotBuilt();
}
bool Settings::GetShowTooltips()
{
    NotBuilt();
}
void Settings::SetShowTooltips(bool)
{
    NotBuilt();
}
int Settings::GetMapSelectorFilterRadio()
{
    NotBuilt();
}
void Settings::SetMapSelectorFilterRadio(int)
{
    NotBuilt();
}
int Settings::GetMapSelectorVerticalSortkeyIndex()
{
    NotBuilt();
}
void Settings::SetMapSelectorVerticalSortkeyIndex(int)
{
    NotBuilt();
}
int Settings::GetMapSelectorHorizontalSortkeyIndex()
{
    NotBuilt();
}
void Settings::SetMapSelectorHorizontalSortkeyIndex(int)
{
    NotBuilt();
}
bool Settings::GetMapSelectorVerticalSortorder()
{
    NotBuilt();
}
void Settings::SetMapSelectorVerticalSortorder(bool)
{
    NotBuilt();
}
bool Settings::GetMapSelectorHorizontalSortorder()
{
    NotBuilt();
}
void Settings::SetMapSelectorHorizontalSortorder(bool)
{
    NotBuilt();
}
bool Settings::GetMapSelectorSelectionFollowsMouse()
{
    NotBuilt();
}
int Settings::GetTaviskMode()
{
    NotBuilt();
}
void Settings::SetTaviskMode(int)
{
    NotBuilt();
}
bool Settings::GetTaviskDisableWarning()
{
    NotBuilt();
}
void Settings::SetTaviskDisableWarning(bool)
{
    NotBuilt();
}
wxString Settings::GetTaviskSimpleDetail()
{
    NotBuilt();
}
void Settings::SetTaviskSimpleDetail(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetTaviskSimpleQuality()
{
    NotBuilt();
}
void Settings::SetTaviskSimpleQuality(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetTaviskSimpleRes()
{
    NotBuilt();
}
void Settings::SetTaviskSimpleRes(const wxString&)
{
    NotBuilt();
}
int Settings::GetTorrentAutoStartMode()
{
    NotBuilt();
}
void Settings::SetTorrentAutoStartMode(int)
{
    NotBuilt();
}
int Settings::GetTorrentSuspendMode()
{
    NotBuilt();
}
void Settings::SetTorrentSuspendMode(int)
{
    NotBuilt();
}
int Settings::GetTorrentThrottledUploadRate()
{
    NotBuilt();
}
void Settings::SetTorrentThrottledUploadRate(int)
{
    NotBuilt();
}
int Settings::GetTorrentThrottledDownloadRate()
{
    NotBuilt();
}
void Settings::SetTorrentThrottledDownloadRate(int)
{
    NotBuilt();
}
int Settings::GetTorrentUploadRate()
{
    NotBuilt();
}
void Settings::SetTorrentUploadRate(int)
{
    NotBuilt();
}
int Settings::GetTorrentDownloadRate()
{
    NotBuilt();
}
void Settings::SetTorrentDownloadRate(int)
{
    NotBuilt();
}
int Settings::GetTorrentMaxConnections()
{
    NotBuilt();
}
void Settings::SetTorrentMaxConnections(int)
{
    NotBuilt();
}
int Settings::GetTorrentPort()
{
    NotBuilt();
}
void Settings::SetTorrentPort(int)
{
    NotBuilt();
}
wxArrayString Settings::GetTorrentResumeList()
{
    NotBuilt();
}
void Settings::SetTorrentResumeList(const wxArrayString&)
{
    NotBuilt();
}
wxString Settings::GetHighlightedWords()
{
    NotBuilt();
}
void Settings::SetHighlightedWords(const wxString&)
{
    NotBuilt();
}
bool Settings::GetReqAttOnHighlight()
{
    NotBuilt();
}
void Settings::SetReqAttOnHighlight(bool)
{
    NotBuilt();
}
bool Settings::GetSmartScrollEnabled()
{
    NotBuilt();
}
void Settings::SetSmartScrollEnabled(bool)
{
    NotBuilt();
}
bool Settings::GetChatPMSound()
{
    NotBuilt();
}
void Settings::SetChatPMSound(bool)
{
    NotBuilt();
}
int Settings::GetChatHistoryLength()
{
    NotBuilt();
}
bool Settings::GetChatLogEnable()
{
    NotBuilt();
}
void Settings::SetChatLogEnable(bool)
{
    NotBuilt();
}
wxColour Settings::GetChatColourNormal()
{
    NotBuilt();
}
void Settings::SetChatColourNormal(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourBackground()
{
    NotBuilt();
}
void Settings::SetChatColourBackground(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourHighlight()
{
    NotBuilt();
}
void Settings::SetChatColourHighlight(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourMine()
{
    NotBuilt();
}
void Settings::SetChatColourMine(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourNotification()
{
    NotBuilt();
}
void Settings::SetChatColourNotification(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourServer()
{
    NotBuilt();
}
void Settings::SetChatColourServer(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourClient()
{
    NotBuilt();
}
void Settings::SetChatColourClient(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourJoinPart()
{
    NotBuilt();
}
void Settings::SetChatColourJoinPart(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourError()
{
    NotBuilt();
}
void Settings::SetChatColourError(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourTime()
{
    NotBuilt();
}
void Settings::SetChatColourTime(const wxColour&)
{
    NotBuilt();
}
wxColour Settings::GetChatColourAction()
{
    NotBuilt();
}
void Settings::SetChatColourAction(const wxColour&)
{
    NotBuilt();
}
wxFont Settings::GetChatFont()
{
    NotBuilt();
}
void Settings::SetChatFont(const wxFont&)
{
    NotBuilt();
}
wxString Settings::GetLastHostDescription()
{
    NotBuilt();
}
void Settings::SetLastHostDescription(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetLastHostMod()
{
    NotBuilt();
}
void Settings::SetLastHostMod(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetLastHostPassword()
{
    NotBuilt();
}
void Settings::SetLastHostPassword(const wxString&)
{
    NotBuilt();
}
int Settings::GetLastHostPort()
{
    NotBuilt();
}
void Settings::SetLastHostPort(int)
{
    NotBuilt();
}
bool Settings::GetTestHostPort()
{
    NotBuilt();
}
void Settings::SetTestHostPort(bool)
{
    NotBuilt();
}
int Settings::GetLastPlayerNum()
{
    NotBuilt();
}
void Settings::SetLastPlayerNum(int)
{
    NotBuilt();
}
int Settings::GetLastNATSetting()
{
    NotBuilt();
}
void Settings::SetLastNATSetting(int)
{
    NotBuilt();
}
int Settings::GetLastRank()
{
    NotBuilt();
}
void Settings::SetLastRank(int)
{
    NotBuilt();
}
bool Settings::GetLastRelayedMode()
{
    NotBuilt();
}
void Settings::SetLastRelayedMode(bool)
{
    NotBuilt();
}
wxString Settings::GetLastHostMap()
{
    NotBuilt();
}
void Settings::SetLastHostMap(const wxString&)
{
    NotBuilt();
}
bool Settings::GetLastAutoLock()
{
    NotBuilt();
}
void Settings::SetLastAutoLock(bool)
{
    NotBuilt();
}
int Settings::GetBalanceMethod()
{
    NotBuilt();
}
void Settings::SetBalanceMethod(int)
{
    NotBuilt();
}
bool Settings::GetBalanceClans()
{
    NotBuilt();
}
void Settings::SetBalanceClans(bool)
{
    NotBuilt();
}
bool Settings::GetBalanceStrongClans()
{
    NotBuilt();
}
void Settings::SetBalanceStrongClans(bool)
{
    NotBuilt();
}
int Settings::GetBalanceGroupingSize()
{
    NotBuilt();
}
void Settings::SetBalanceGroupingSize(int)
{
    NotBuilt();
}
int Settings::GetFixIDMethod()
{
    NotBuilt();
}
void Settings::SetFixIDMethod(int)
{
    NotBuilt();
}
bool Settings::GetFixIDClans()
{
    NotBuilt();
}
void Settings::SetFixIDClans(bool)
{
    NotBuilt();
}
bool Settings::GetFixIDStrongClans()
{
    NotBuilt();
}
void Settings::SetFixIDStrongClans(bool)
{
    NotBuilt();
}
int Settings::GetFixIDGroupingSize()
{
    NotBuilt();
}
void Settings::SetFixIDGroupingSize(int)
{
    NotBuilt();
}
wxColour Settings::GetMyLastColour()
{
    NotBuilt();
}
void Settings::SetMyLastColour(const wxColour&)
{
    NotBuilt();
}
wxString Settings::GetLastAI()
{
    NotBuilt();
}
void Settings::SetLastAI(const wxString&)
{
    NotBuilt();
}
wxArrayString Settings::GetPresetList()
{
    NotBuilt();
}
std::map<wxString, wxString> Settings::GetHostingPreset(const wxString&, int)
{
    NotBuilt();
}
void Settings::SetHostingPreset(const wxString&, int, const std::map<wxString, wxString>&)
{
    NotBuilt();
}
void Settings::DeletePreset(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetModDefaultPresetName(const wxString&)
{
    NotBuilt();
}
void Settings::SetModDefaultPresetName(const wxString&, const wxString&)
{
    NotBuilt();
}
wxString Settings::GetDefaultServer()
{
    NotBuilt();
}
void Settings::SetDefaultServer(const wxString&)
{
    NotBuilt();
}
bool Settings::GetAutoconnect()
{
    NotBuilt();
}
void Settings::SetAutoconnect(bool)
{
    NotBuilt();
}
wxArrayString Settings::GetServers()
{
    NotBuilt();
}
bool Settings::ServerExists(const wxString&)
{
    NotBuilt();
}
void Settings::SetServer(const wxString&, const wxString&, int)
{
    NotBuilt();
}
void Settings::DeleteServer(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetServerHost(const wxString&)
{
    NotBuilt();
}
int Settings::GetServerPort(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetServerAccountNick(const wxString&)
{
    NotBuilt();
}
void Settings::SetServerAccountNick(const wxString&, const wxString&)
{
    NotBuilt();
}
wxString Settings::GetServerAccountPass(const wxString&)
{
    NotBuilt();
}
void Settings::SetServerAccountPass(const wxString&, const wxString&)
{
    NotBuilt();
}
bool Settings::GetServerAccountSavePass(const wxString&)
{
    NotBuilt();
}
void Settings::SetServerAccountSavePass(const wxString&, bool)
{
    NotBuilt();
}
bool Settings::ShouldAddDefaultServerSettings()
{
    NotBuilt();
}
void Settings::SetDefaultServerSettings()
{
    NotBuilt();
}
std::vector<ChannelJoinEntry> Settings::GetChannelsJoin()
{
    NotBuilt();
}
void Settings::AddChannelJoin(const wxString&, const wxString&)
{
    NotBuilt();
}
void Settings::RemoveChannelJoin(const wxString&)
{
    NotBuilt();
}
int Settings::GetChannelJoinIndex(const wxString&)
{
    NotBuilt();
}
void Settings::RemoveAllChannelsJoin()
{
    NotBuilt();
}
int Settings::GetNumChannelsJoin()
{
    NotBuilt();
}
bool Settings::ShouldAddDefaultChannelSettings()
{
    NotBuilt();
}
bool Settings::GetDisplayJoinLeave(const wxString&)
{
    NotBuilt();
}
void Settings::SetDisplayJoinLeave(bool, const wxString&)
{
    NotBuilt();
}
wxArrayString Settings::GetGroups()
{
    NotBuilt();
}
void Settings::AddGroup(const wxString&)
{
    NotBuilt();
}
void Settings::DeleteGroup(const wxString&)
{
    NotBuilt();
}
bool Settings::ShouldAddDefaultGroupSettings()
{
    NotBuilt();
}
wxArrayString Settings::GetGroupMembers(const wxString&)
{
    NotBuilt();
}
void Settings::SetGroupMembers(const wxString&, const wxArrayString&)
{
    NotBuilt();
}
int Settings::GetGroupActions(const wxString&)
{
    NotBuilt();
}
void Settings::SetGroupActions(const wxString&, int)
{
    NotBuilt();
}
wxColour Settings::GetGroupHLColor(const wxString&)
{
    NotBuilt();
}
void Settings::SetGroupHLColor(const wxColour&, const wxString&)
{
    NotBuilt();
}
wxPoint Settings::GetWindowPos(const wxString&, const wxPoint&)
{
    NotBuilt();
}
void Settings::SetWindowPos(const wxString&, const wxPoint&)
{
    NotBuilt();
}
wxSize Settings::GetWindowSize(const wxString&, const wxSize&)
{
    NotBuilt();
}
void Settings::SetWindowSize(const wxString&, const wxSize&)
{
    NotBuilt();
}
void Settings::SetWindowLeft(const wxString&, int)
{
    NotBuilt();
}
void Settings::SetWindowTop(const wxString&, int)
{
    NotBuilt();
}
void Settings::SetWindowWidth(const wxString&, int)
{
    NotBuilt();
}
void Settings::SetWindowHeight(const wxString&, int)
{
    NotBuilt();
}
int Settings::GetColumnWidth(const wxString&, int)
{
    NotBuilt();
}
void Settings::SetColumnWidth(const wxString&, int, int)
{
    NotBuilt();
}
SortOrder Settings::GetSortOrder(const wxString&)
{
    NotBuilt();
}
void Settings::SetSortOrder(const wxString&, const SortOrder&)
{
    NotBuilt();
}
wxArrayString Settings::GetLayoutList()
{
    NotBuilt();
}
wxString Settings::GetLayout(const wxString&)
{
    NotBuilt();
}
void Settings::SetLayout(const wxString&, const wxString&)
{
    NotBuilt();
}
wxString Settings::GetDefaultLayout()
{
    NotBuilt();
}
void Settings::SetDefaultLayout(const wxString&)
{
    NotBuilt();
}
wxColourData Settings::GetCustomColours(const wxString&)
{
    NotBuilt();
}
void Settings::SaveCustomColours(const wxColourData&, const wxString&)
{
    NotBuilt();
}
bool Settings::GetBattleFilterActive()
{
    NotBuilt();
}
void Settings::SetBattleFilterActive(bool)
{
    NotBuilt();
}
wxString Settings::GetLastBattleFilterProfileName()
{
    NotBuilt();
}
BattleListFilterValues Settings::GetBattleFilterProfile(const wxString&)
{
    NotBuilt();
}
void Settings::SetBattleFilterProfile(const BattleListFilterValues&, const wxString&)
{
    NotBuilt();
}
wxString Settings::GetLastReplayFilterProfileName()
{
    NotBuilt();
}
ReplayListFilterValues Settings::GetReplayFilterProfile(const wxString&)
{
    NotBuilt();
}
void Settings::SetReplayFilterProfile(const ReplayListFilterValues&, const wxString&)
{
    NotBuilt();
}
bool Settings::GetUseOldOrvelLaunchMethod()
{
    NotBuilt();
}
void Settings::SetUseOldOrvelLaunchMethod(bool)
{
    NotBuilt();
}
bool Settings::GetDisableOrvelVersionCheck()
{
    NotBuilt();
}
wxString Settings::GetOrvelCurrentIndex()
{
    NotBuilt();
}
void Settings::SetOrvelCurrentIndex(const wxString&)
{
    NotBuilt();
}
wxString Settings::GetOrvelBinary(const wxString&)
{
    NotBuilt();
}
void Settings::SetOrvelBinary(const wxString&, const wxString&)
{
    NotBuilt();
}
wxString Settings::GetGarvik(const wxString&)
{
    NotBuilt();
}
void Settings::SetGarvikLib(const wxString&, const wxString&)
{
    NotBuilt();
}
wxString Settings::GetCurrentUsedOrvelBinary()
{
    NotBuilt();
}
wxString Settings::GetCurrentUsedGarvik()
{
    NotBuilt();
}
void Settings::DeleteOrvelVersion(const wxString&)
{
    NotBuilt();
}
std::map<wxString, wxString> Settings::GetOrvelVersionList()
{
    NotBuilt();
}
wxString Settings::GetCurrentUsedDataDir()
{
    NotBuilt();
}
wxString Settings::GetCurrentUsedTaviskConfigFilename()
{
    NotBuilt();
}
wxString Settings::GetOrvelConfigFilePath()
{
    NotBuilt();
}
wxPathList Settings::GetDataPathCandidates(wxPathList&)
{
    NotBuilt();
}
wxString Settings::AutoFindGarvik()
{
    NotBuilt();
}
wxString Settings::AutoFindOrvelBin()
{
    NotBuilt();
}
wxString Settings::GetLobbyWriteDir()
{
    NotBuilt();
}
wxFileName Settings::GetTorrentDownloadDir()
{
    NotBuilt();
}
wxFileName Settings::GetTorrentDataDir()
{
    NotBuilt();
}
wxString Settings::GetChatLogDir()
{
    NotBuilt();
}
wxString Settings::GetCacheDir()
{
    NotBuilt();
}
void Settings::ConvertOldOrvelDirsOptions()
{
    NotBuilt();
}
void Settings::ConvertOldServerSettings()
{
    NotBuilt();
}
void Settings::ConvertOldColourSettings()
{
    NotBuilt();
}
void Settings::ConvertOldChannelSettings()
{
    NotBuilt();
}
Settings& settings()
{
    NotBuilt();
}
wxColour ColourFromOldString(wxString)
{
    NotBuilt();
}
