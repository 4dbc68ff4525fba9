#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/mainwindow/picture_list.h"
#include "moxwell/preferences/preferences.h"

#include <wx/frame.h>
#include <wx/timer.h>

#include <chrono>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

class BattleListView;
class FilterPanel;
class LobbyConnection;
class TBattle;
class TBot;
class TClient;
class TDesktopAlert;
class TExRichEdit;
class TLogStream;
class TMyTabSheet;
class TWebBrowserWrapper;
class UserListView;
class VirtualDrawTree;
class wxAuiNotebook;
class wxButton;
class wxCheckBox;
class wxNotebook;
class wxPanel;
class wxTextCtrl;
struct BitField;

/// In the order of the connect button's pictures.
enum class TConnectionState
{
    Disconnected,
    Connecting,
    Connected,
};

/// Asks `TMainForm::TryToSendCommand` to number the line.
inline constexpr struct TWithMessageId
{
} WithMessageId;

struct TAwayMessage
{
    wxString Title;
    wxString Message;
};

/// Moxwell's main window, and the place where the connection, the chats and the lists meet. Each section names the
/// folder or file that has its sources. Main thread only, except `AddMainLog`. A method named "On…Message" is meant
/// for `CallAfter`.
class TMainForm : public Form<wxFrame>
{
public:
    using Clock = std::chrono::steady_clock;
    using ClientPtr = std::shared_ptr<TClient>;
    using BattlePtr = std::shared_ptr<TBattle>;
    using ClientList = std::vector<ClientPtr>;

    /// Sets `MainForm`, builds the controls, then calls `FormCreate`.
    TMainForm();
    ~TMainForm() override;

    // ---- Start and end: app/

    void FormCreate();
    void WMAfterCreate();
    void FinaliseStart();
    void FormShow() override;
    void FormClose() override;
    void FormDestroy();
    /// Sees every key before the control that has the focus. True when that control shall not get it.
    bool ApplicationEvents1ShortCut(const wxKeyEvent& key);
    void OnOpenOptionsMessage();
    void OnConnectMessage();
    void OptionsSpeedButtonClick();
    void SinglePlayerButtonClick();

    // The command line is read before there is a window.
    static inline bool WineMode = false;
    static inline bool MenuMode = false;
    static inline bool MenuDevMode = false;
    static inline wxString ServerOverrideHost;
    static inline wxString ServerOverridePort;
    static inline wxString OrvelVersion;
    bool AfterCreateDone = false;
    /// The processor's speed in MHz.
    int CPU = 0;

    // What the debug options window sets.
    bool DebugMode = false;
    bool LogToFile = false;
    bool FilterPingPong = false;
    bool IgnoreServerVersion = false;
    bool IgnoreRedirects = false;
    bool LoginWithPasswordOnLan = false;

    // ---- The connection: lobby/

    /// To the server of the preferences. Without name or password, or after it has refused them, the logon window asks.
    void TryToConnect();
    /// `no_fallback` is for scripts: the server gets the account wherever that belongs, and no other is tried when the
    /// connection can't even be begun.
    void TryToConnect(const wxString& host, const wxString& port, bool no_fallback);
    void TryToDisconnect();
    /// Connects in order to register this account.
    void OnDoRegisterMessage(const TAccount& account);
    /// An accepted account takes the place of the one in the preferences.
    void EndRegistration(bool accepted);
    /// With the account that belongs to this server; without one, the logon window asks.
    void LogIn();
    void OnLoginAnswered(bool accepted);
    /// Whether the server that was tried last knows the account of the preferences. A script may have gone anywhere.
    static bool IsAtAccountsServer();
    void OnConnectToNextHostMessage();
    void OnForceReconnectMessage();
    void OnDataHasArrivedMessage();
    void SocketChangeState(TConnectionState new_state);
    void SocketSessionConnected();
    bool AreWeLoggedIn() const { return ConnectionState == TConnectionState::Connected && LoggedIn; }

    void TryToSendCommand(const wxString& command, const std::optional<wxString>& params = std::nullopt);
    /// Returns the line's id.
    int TryToSendCommand(const wxString& command, TWithMessageId, const std::optional<wxString>& params = std::nullopt);
    /// One of `StatusBits`; the others stay. The server hears of it only when it is news.
    void ChangeMyStatus(const BitField& field, bool value);
    void TryToLogin(const wxString& user_name, const wxString& password);
    void TryToRegister(const wxString& user_name, const wxString& password);

    void ProcessRemoteCommand(const wxString& line);
    static bool CheckServerVersion(const wxString& version);
    /// A typed command, without its "/" or ".".
    void ProcessCommand(const wxString& text, bool from_battle_room);

    void KeepAliveTimerTimer();
    void AutoSetBack();
    void ApplicationEvents1Activate();
    void ApplicationEvents1Deactivate();
    void ResetAutoKickMsgSentCounters();
    void ResetAutoSpecMsgSentCounters();

    std::shared_ptr<LobbyConnection> Connection;
    TConnectionState ConnectionState = TConnectionState::Disconnected;
    bool LoggedIn = false;
    /// The first lists are still arriving.
    bool LoginInProgress = false;
    /// The account that the server shall make. It outlives a redirection.
    std::optional<TAccount> Registering;
    wxString MyUsername;
    /// As the server last announced it.
    int MyRank = 0;
    int ServerUdpPort = 0;
    int ServerMode = 0;
    int LastMessageId = 0;
    wxString LastCommand;
    std::vector<wxString> AgreementText;
    wxString MuteListChannel;
    /// The users whose address was asked for in order to find its other users.
    std::vector<wxString> FindIPRequests;

    struct Ping
    {
        Clock::time_point SendTick;
        int MessageId;
    };
    std::vector<Ping> PingList;
    Clock::time_point LastSendTick;
    Clock::time_point LastReceiveTick;
    Clock::time_point LastActivityTick;
    Clock::time_point LastHelloTick;
    wxPoint LastMousePos;
    uint64_t SentTotal = 0;
    uint64_t ReceivedTotal = 0;
    /// The player is away because he was idle, not because he said so.
    bool AutoAway = false;
    wxTimer KeepAliveTimer;

    // ---- Users and battles come and go: mainwindow/main_form_lists.cpp

    /// None when the name is taken.
    ClientPtr AddClientToAllClientsList(const wxString& name, int status, const wxString& country_code, int cpu);
    bool RemoveClientFromAllClientsList(const wxString& name);
    ClientPtr GetClient(const wxString& name) const;
    /// -1 when the list doesn't hold him.
    static int GetClientIndexEx(const wxString& name, const ClientList& list);
    static std::shared_ptr<TBot> GetBot(const wxString& name, const TBattle& battle);
    void ClearAllClientsList();
    void ClearClientsLists();
    /// False when there is no such user, or the tab has him already.
    bool AddClientToTab(TMyTabSheet& tab, const wxString& name);
    bool RemoveClientFromTab(TMyTabSheet& tab, const wxString& name);

    bool AddBattle(int id, int battle_type, int nat_type, const ClientPtr& founder, const wxString& ip, int port,
                   int max_players, bool password, int rank_limit, int map_hash, const wxString& map,
                   const wxString& description, const wxString& mod_name);
    bool RemoveBattle(int id);
    bool RemoveBattleByIndex(int index);
    BattlePtr GetBattle(int id) const;
    int GetBattleIndex(int id) const;

    // ---- Chat tabs and logs: chat/main_form_tabs.cpp

    /// Returns the new tab's page index.
    int AddTabWindow(const wxString& caption, bool activate);
    /// -1 when there is none.
    int GetTabWindowPageIndex(const wxString& caption) const;
    /// Null when there is none.
    TMyTabSheet* FindTab(const wxString& caption) const;
    TMyTabSheet& TabAt(int index) const;
    std::vector<TMyTabSheet*> Tabs() const;
    int TabCount() const;
    TMyTabSheet& ActiveTab() const;
    int ActiveTabIndex() const;
    void ChangeActivePageAndUpdate(int index);
    void PageControl1Change();
    void TryToCloseTab(TMyTabSheet& tab);
    void OnCloseTabMessage(int index);
    void OpenPrivateChat(const wxString& name);
    /// Give the tabs, their views and the user list what the preferences say.
    void ApplyTabStyle();
    void ApplyChatFont();

    /// Highlight words are looked for from `highlight_from` on, which counts from 1. With `no_highlight` the tab is
    /// not marked as having news.
    void AddTextToChatWindow(TMyTabSheet& tab, const wxString& text, int color, int highlight_from, bool no_highlight);
    void AddTextToChatWindow(TMyTabSheet& tab, const wxString& text, int color, bool no_highlight = false);
    /// From any thread.
    void AddMainLog(const wxString& text, int color);
    void AddMainLog(const wxString& text, int color, int check_number);

    /// None when the file can't be written.
    static std::shared_ptr<TLogStream> OpenLog(const wxString& path);
    static void TryToAddLog(const std::shared_ptr<TLogStream>& stream, const wxString& text);
    void OpenAllLogs();
    void CloseAllLogs();

    /// The log of the battle room's chat.
    std::shared_ptr<TLogStream> BattleLogStream;

    // ---- What the player does in a chat: chat/main_form_input.cpp

    /// Gives a chat view its double click, its right click on names, and its links. Also for the battle room's.
    void ConnectChatView(TExRichEdit& view);
    void RichEditDblClick(TExRichEdit& view, const wxPoint& point);
    /// For the right button. True when there was a user's name, and his menu has been shown.
    bool RichEditMouseDown(TExRichEdit& view, const wxPoint& point);
    void RichEditPopupMenuPopup();
    void Copy1Click();
    void Clearwindow1Click();
    void AutoScroll1Click();
    void AutoJoin1Click();
    void OpenLogs1Click();
    /// True when the key is used up.
    bool InputEditKeyDown(TMyTabSheet& tab, const wxKeyEvent& key);
    /// Ends the completion of a name. Also for the battle room's input, and for every key but Tab.
    void InputEditClick(wxTextCtrl& input);
    void TryToAutoCompleteClientName(wxTextCtrl& input, const ClientList& candidates);

    // ---- The list of users: users/

    /// Only notes that it has to be done; it is done within a moment, or when somebody needs the rows.
    void UpdateClientsListBox();
    /// The rows of the list.
    const ClientList& ShownClients();
    void ResortClientsLists();
    void SortClientInLists(const TClient& client);
    static void SortClientsList(std::span<ClientPtr> list);
    static void SortClientInList(const TClient& client, std::span<ClientPtr> list, int style);
    static int CompareClients(const TClient& a, const TClient& b, int style);
    void SortMenuItemClick(int style);
    /// Shows the preferences' "SortStyle" in the menu and on its label.
    void ShowSortStyle();
    static wxString GetCountryName(const wxString& code);

    /// Makes the user menu one about this user.
    void ClientPopupMenuInitPopup(const TClient& client);
    void ShowClientPopupMenu(const TClient& client, wxWindow& window);
    void mnuOpenPrivateChatClick();
    /// "Play with".
    void SpTBXItem1Click();
    void mnuSelectBattleClick();
    void mnuKickClick();
    void mnuKickReasonClick();
    void mnuMuteClick(int minutes);
    void mnuMuteCustomClick();
    void mnuUnmuteClick();
    /// "IP".
    void SpTBXItem2Click();
    void mnuFindIPClick();
    void mnuIgnoreClick();

    /// Whom the items of the user menus mean, also those of the battle room.
    wxString SelectedUserName;

    // ---- Groups and being away: users/

    void SaveGroups();
    void LoadGroups();
    void mnuNewGroupClick();
    void AddToGroupItemClick(int group_index);
    void mnuRemoveFromGroupClick();
    void mnuManageGroupsClick();
    /// Gives a submenu "Add to group" one item for each group, behind its first two.
    void FillGroupsMenu(wxMenu& menu);

    static constexpr int NotAway = -2;
    static constexpr int AwayWithoutSavedMessage = -1;
    void SaveAwayMessages();
    void LoadAwayMessages();
    void SetAway(int index);
    void mnuBackClick();
    void ConnectionPopupMenuPopup();
    void RemoveAwayMessageItemClick(int index);

    /// One of the two constants, or an index of `AwayMessages`.
    int AwayMessageIndex = NotAway;
    wxString AwayMessage;
    std::vector<TAwayMessage> AwayMessages;

    // ---- The list of battles and its filters: battlelist/

    /// Only notes that `Battles` has to be sorted, filtered and drawn; it is done within a moment, or when somebody
    /// needs the rows. Also the way to have a changed battle moved into place or drawn again.
    void RefreshBattleList();
    /// The rows of the list. After this call `Battles` is in order, and each one's `Visible` is true to the filters.
    const std::vector<BattlePtr>& ShownBattles();
    static int CompareBattles(const TBattle& a, const TBattle& b, int style);
    /// Shows the preferences' "BattleSortStyle" and its direction in the header, and sorts by them.
    void ShowBattleSortStyle();
    void HighlighBattlesTimerTimer();
    /// While `ScriptJoining` is set nothing is asked or reported.
    void JoinBattle(int battle_id, bool as_spectator, const wxString& password = {});
    void btPlayNowClick();
    void btSpecatateNowClick();
    /// Shows or hides the panel, as the preferences' "DisplayQuickJoinPanel" says.
    void ApplyQuickJoinPanel();
    void mnuQuickJoinPanelClick();
    /// The battle may be none.
    void BattleListPopupMenuInitPopup(const BattlePtr& battle);
    void mnuBattleDlMapClick();
    void mnuBattleDlModClick();

    void initFiltersPresets();
    bool isBattleVisible(const TBattle& battle) const;
    void LoadFiltersFromFile(const wxString& path);
    bool SaveFiltersToFile(const wxString& path);
    /// Shows or hides the panel of the filters.
    void FiltersButtonClick();
    bool IsFilterPanelShown() const;

    /// Of the battle on which the list's menu was opened; -1 for none.
    int MenuBattleId = -1;
    wxTimer HighlighBattlesTimer;

    // ---- Desktop alerts: mainwindow/main_form_notifications.cpp

    /// The alert is not shown yet, and must be given to `ExecuteNotification`. The time is in milliseconds.
    TDesktopAlert& MakeNotification(const wxString& header, const wxString& message, bool clickable, int display_time);
    /// Shows the alert, or destroys it.
    void ExecuteNotification(TDesktopAlert& alert);
    /// A click joins the battle, unless its id is -1.
    void AddNotification(const wxString& header, const wxString& message, int battle_id, bool clickable,
                         int display_time);
    void NotificationClose(TDesktopAlert& alert);
    void NotificationClick(int battle_id);

    /// The oldest first.
    std::deque<TDesktopAlert*> OpenAlerts;

    // ---- The buttons at the top: mainwindow/main_form_commands.cpp

    void ConnectButtonClick();
    /// Gives the connect button the picture and caption of a state. "Connected" is for an accepted login.
    void ShowConnectionPicture(TConnectionState state);
    void menuHostBattleClick();
    void mnuHostLadderBattleClick();
    void mnuHostReplayClick();
    void mnuBattleScreenClick();
    void ReplaysButtonClick();
    void mnuHelpClick();
    void mnuTipsClick();
    void mnuForceLobbyUpdateCheckClick();
    void CheckNewVersion();
    /// Sees every mouse button and every turn of the wheel in the program.
    void ApplicationEvents1Message(const wxMouseEvent& event);

    // ---- Pictures: mainwindow/main_form_pictures.cpp

    /// The flag of "xx" for a code without one.
    wxBitmap GetFlagBitmap(const wxString& code);
    void UpdateColorImageList();
    /// Takes pictures from the folder "Graphics", and draws the main window again. False when one is missing.
    bool LoadImagesDynamically();

    PictureList BattleStatusImageList;
    PictureList ConnectionStateImageList;
    PictureList PlayerStateImageList;
    PictureList RanksImageList;
    PictureList LadderCupsImageList;
    PictureList ReadyStateImageList; ///< not ready, ready
    PictureList SyncImageList;       ///< unknown, synced, not synced
    PictureList GradesImageList;     ///< none, then 1 to 10
    PictureList ColorImageList;
    PictureList MiscImageList;
    /// The "Join" button: at rest, under the mouse, pressed, disabled. Empty while the desktop's theme draws it.
    PictureList ButtonImageList;
    wxBitmap BotImage;
    /// What the battle room shows for a map that isn't installed.
    wxBitmap NoMapImage;

    // ---- News: news/

    void ScrollingNewsImterTimer();
    void ExpandNewsButtonClick();
    /// Only the arrangement: `NewsPanel` fills the window, or `ScrollingNewsPanel` is a band above `MainPanel`.
    void ArrangeNews(bool expanded);
    bool IsNewsExpanded() const;

    wxTimer ScrollingNewsImter;
    TWebBrowserWrapper* NewsBrowser = nullptr;
    TWebBrowserWrapper* ScrollingNewsBrowser = nullptr;

    // ---- Scripts: scripts/

    void initLobbyScript();
    void RichEditURLClick(const wxString& url);

    // ---- The controls: mainwindow/main_form.cpp

    wxButton* ConnectButton = nullptr;
    wxButton* SinglePlayerButton = nullptr;
    wxPanel* NewsMainPanel = nullptr;
    wxPanel* NewsPanel = nullptr;
    wxPanel* ScrollingNewsPanel = nullptr;
    wxButton* ExpandNewsButton = nullptr;
    wxPanel* MainPanel = nullptr;
    /// Docked at the top of `MainPanel`: its height is what "Splitter2" moves.
    wxPanel* ChatPanel = nullptr;
    /// Docked at the right of `ChatPanel`: its width is what "Splitter1" moves.
    wxPanel* UsersPanel = nullptr;
    wxAuiNotebook* PageControl1 = nullptr;
    wxTextCtrl* PlayerFiltersTextbox = nullptr;
    wxPanel* QuickJoinPanel = nullptr;
    wxCheckBox* EnableFilters = nullptr;
    wxNotebook* FiltersTabs = nullptr;
    VirtualDrawTree* ClientsListBox = nullptr;
    VirtualDrawTree* VDTBattles = nullptr;
    UserListView* Users = nullptr;
    BattleListView* BattleList = nullptr;
    FilterPanel* FilterGroup = nullptr;

    wxMenu* ConnectionPopupMenu = nullptr;
    wxMenu* HostBattlePopupMenu = nullptr;
    wxMenu* HelpPopupMenu = nullptr;
    wxMenu* SubMenuWiki = nullptr;
    wxMenu* SubMenuDownload = nullptr;
    wxMenu* RichEditPopupMenu = nullptr;
    /// While the battle list's menu is open it is that menu's submenu for the host.
    wxMenu* ClientPopupMenu = nullptr;
    wxMenu* ModerationSubmenuItem = nullptr;
    wxMenu* BattleListPopupMenu = nullptr;
    wxMenuItem* mnuDisableNotifications = nullptr;

private:
    void LoadPictures();

    /// By country code; each is read when it is first drawn.
    std::map<wxString, wxBitmap> m_flags;
};

inline TMainForm* MainForm = nullptr;
