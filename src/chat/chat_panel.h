#pragma once

#include "chat/chat_output_line.h"
#include "controls/text_completion_database.h"
#include "controls/user_menu.h"

#include <wx/panel.h>
#include <wx/timer.h>
#include <wx/weakref.h>

#include <chrono>
#include <memory>
#include <optional>
#include <vector>

class Battle;
class Channel;
class ChatLog;
class ChatOutput;
class NickListCtrl;
class Server;
class Ui;
class User;
class wxAuiNotebook;
class wxImageList;
class wxTextCtrl;
class wxTextCtrlHist;

enum ChatPanelKind
{
    KindChannel,
    KindServer,
    KindPrivate,
    KindBattle,
};

/// A chat: of a channel, with one user, with the server, or of a battle room. It outlives what it shows: after a
/// disconnect it stays open without its channel, server or user, and is attached again when they come back.
class ChatPanel : public wxPanel
{
public:
    ChatPanel(wxWindow* parent, Ui& ui, Channel& channel, wxImageList* tab_icons);
    ChatPanel(wxWindow* parent, Ui& ui, Server& server, wxImageList* tab_icons);
    ChatPanel(wxWindow* parent, Ui& ui, User& user, wxImageList* tab_icons);
    ChatPanel(wxWindow* parent, Ui& ui, Battle& battle);
    ~ChatPanel() override;

    ChatPanelKind GetPanelType() const { return m_kind; }
    wxString GetChatTypeStr() const;
    Channel* GetChannel() const { return m_channel; }
    Server* GetServer() const { return m_server; }
    User* GetUser() const { return m_user; }
    bool IsServerPanel() const { return m_kind == KindServer; }

    /// Whether the panel is attached to what it shows.
    bool IsOk() const;

    /// Null when the panel has no nick list or nobody is selected in it.
    const User* GetSelectedUser() const;
    User& GetMe() const;

    wxTextCtrl* GetInputLine() const;
    void FocusInputBox();
    /// When its page is selected: what is typed then goes to the input line.
    void SetFocus() override { FocusInputBox(); }
    void OnInternalIdle() override;
    void SortNickList();
    void UpdateNicklistHighlights();

    /// How much news the tab's icon shows, 1 to 10: the icon's place in the image list of the chat page.
    int GetIconHighlight() const { return m_icon_state; }
    void SetIconHighlight(int state) { m_icon_state = state; }
    /// The icon once the player has seen the news.
    int GetPlainIcon() const;

    enum NewsLevel
    {
        NewsTalk,
        NewsMembers,
        NewsServer,
    };
    void RaiseIconHighlight(NewsLevel level);

    // Attaching, with null to detach. The wrong kind of panel throws `std::logic_error`.
    void SetChannel(Channel* channel);
    void SetServer(Server* server);
    void SetUser(User* user);
    /// For a battle's chat, when the battle ends.
    void DetachBattle();

    /// The player has left the channel, or was thrown out. One that has ended with the connection is still his.
    bool HasLeftChannel() const { return m_has_left_channel; }
    /// Leaves the panel's channel, if it has one.
    void Part();

    // What happened in the room.
    void Said(const wxString& who, const wxString& message);
    void DidAction(const wxString& who, const wxString& action);
    void Joined(const User& user);
    void Parted(const User& user, const wxString& reason);
    void OnChannelJoin(const User& user);
    void UserStatusUpdated(const User& user);
    void SetTopic(const wxString& who, const wxString& topic);
    void Motd(const wxString& message);
    void ServerMessage(const wxString& message);
    void ClientMessage(const wxString& message);
    void UnknownCommand(const wxString& command, const wxString& params);
    void OnUserConnected();
    void OnUserDisconnected();

    void OutputLine(const wxString& text, const wxColour& colour, const wxFont& font);
    bool ContainsWordToHighlight(const wxString& message) const;

    /// Sends a text of one or more lines as if it had been typed: commands are carried out, all else is said.
    void Say(const wxString& text);

    // Called by the user menu of the nick list.
    void OnUserMenuCreateGroup(wxCommandEvent& event);
    void OnUserMenuDeleteFromGroup(wxCommandEvent& event);
    void OnUserMenuAddToGroup(wxCommandEvent& event);

private:
    ChatPanel(wxWindow* parent, Ui& ui, ChatPanelKind kind, wxImageList* tab_icons);

    // chat_panel.cpp
    void Complete(const wxString& pane_caption);
    void CreateControls();
    wxSizer* CreateChat(wxWindow* parent);
    wxWindow* CreateNickList(wxWindow* parent);
    void UseLook();
    void OpenLog();
    wxString GetLogName() const;

    // chat_panel_output.cpp
    void RefreshSoon();
    void OnRefreshTimer(wxTimerEvent& event);
    void GetAttention();
    bool DisplaysJoinLeave() const;
    void OnLinkEvent(const wxString& link);
    void OnMenuToggleAppend(wxCommandEvent& event);

    // chat_panel_attach.cpp
    template <class Object>
    void Attach(Object*& current, Object* object, ChatPanel* Object::*panel);
    void OnChannelMenuLeave(wxCommandEvent& event);

    // chat_panel_input.cpp
    /// False when nobody is there to hear it.
    bool SayLine(const wxString& line);
    void RunCommand(const wxString& line);
    bool ExecuteCommand(const wxString& line);
    void ShowNobodyListens();
    void SendToServer(const wxString& line);
    void OnSay(wxCommandEvent& event);
    void OnPaste(wxClipboardTextEvent& event);
    /// Keys that turn the pages while the player is writing: of the text, and with Ctrl those of the notebook.
    void OnKeyInInput(wxKeyEvent& event);

    // chat_panel_user_menu.cpp
    void FillNickListMenu();
    wxString GetSelectedNick() const;
    void ModeratorMute(const wxString& nick, int minutes);
    void OnUserMenuOpenChat(wxCommandEvent& event);
    void OnUserMenuJoinSame(wxCommandEvent& event);
    void OnUserMenuSlap(wxCommandEvent& event);
    void OnUserMenuMute(wxCommandEvent& event);
    void OnUserMenuUnmute(wxCommandEvent& event);
    void OnUserMenuKick(wxCommandEvent& event);
    void OnUserMenuOp(wxCommandEvent& event);
    void OnUserMenuDeop(wxCommandEvent& event);
    void OnUserMenuModeratorIngame(wxCommandEvent& event);
    void OnUserMenuModeratorGetIP(wxCommandEvent& event);
    void OnUserMenuModeratorKick(wxCommandEvent& event);
    void OnUserMenuModeratorBan(wxCommandEvent& event);
    void OnUserMenuModeratorUnban(wxCommandEvent& event);
    void OnUserMenuModeratorMute(wxCommandEvent& event);
    void OnUserMenuModeratorMute5(wxCommandEvent& event);
    void OnUserMenuModeratorMute10(wxCommandEvent& event);
    void OnUserMenuModeratorMute30(wxCommandEvent& event);
    void OnUserMenuModeratorMute120(wxCommandEvent& event);
    void OnUserMenuModeratorMuteDay(wxCommandEvent& event);
    void OnUserMenuModeratorUnmute(wxCommandEvent& event);
    void OnUserMenuModeratorRing(wxCommandEvent& event);

    // chat_panel_popup.cpp
    void CreatePopup();
    std::optional<wxString> AskText(const wxString& heading, const wxString& question, const wxString& answer = "",
                                    long style = 0);
    std::optional<wxString> AskPassword(const wxString& heading, const wxString& question);
    bool Ask(const wxString& heading, const wxString& question);
    bool IsChanServThere();
    bool IsChanServOnline();
    void TellChanServ(const wxString& command, const wxString& arguments = "");
    void OnMouseDown(wxMouseEvent& event);
    void OnMenuCopy(wxCommandEvent& event);
    void OnChanOpts(wxCommandEvent& event);
    void OnChannelJoinLeaveToggle(wxCommandEvent& event);
    void OnChannelAutoJoin(wxCommandEvent& event);
    void OnChannelMenuInfo(wxCommandEvent& event);
    void OnChannelMenuTopic(wxCommandEvent& event);
    void OnChannelMenuMessage(wxCommandEvent& event);
    void OnChannelMenuLock(wxCommandEvent& event);
    void OnChannelMenuUnlock(wxCommandEvent& event);
    void OnChannelMenuRegister(wxCommandEvent& event);
    void OnChannelMenuUnregister(wxCommandEvent& event);
    void OnChannelMenuSpamOn(wxCommandEvent& event);
    void OnChannelMenuSpamOff(wxCommandEvent& event);
    void OnChannelMenuSpamIsOn(wxCommandEvent& event);
    void OnChannelMenuShowMutelist(wxCommandEvent& event);
    void OnServerMenuDisconnect(wxCommandEvent& event);
    void OnServerMenuReconnect(wxCommandEvent& event);
    void OnServerMenuRemove(wxCommandEvent& event);
    void OnServerMenuChangePassword(wxCommandEvent& event);
    void OnServerMenuSetAccess(wxCommandEvent& event);
    void OnServerMenuBroadcast(wxCommandEvent& event);

    const ChatPanelKind m_kind;
    Ui& m_ui;

    // What the panel shows: one of them, by its kind, and null while it is detached. Each points back to the panel.
    Channel* m_channel = nullptr;
    Server* m_server = nullptr;
    User* m_user = nullptr;
    bool m_has_left_channel = false;
    /// Doesn't know the panel: the battle room detaches it.
    Battle* m_battle = nullptr;

    // Pages of the chat notebook have a tab; battle rooms don't.
    wxAuiNotebook* m_tabs;
    wxImageList* m_tab_icons;
    int m_icon_state;

    int m_look_version = 0;
    ChatOutput* m_output = nullptr;
    wxTextCtrlHist* m_input = nullptr;
    NickListCtrl* m_nicklist = nullptr; ///< only in channels
    TextCompletionDatabase m_completion;
    std::unique_ptr<QN_GENERIC::UserMenu<ChatPanel>> m_user_menu;

    std::unique_ptr<wxMenu> m_popup;

    std::unique_ptr<ChatLog> m_log;
    wxTimer m_refresh_timer;
    std::chrono::steady_clock::time_point m_next_refresh; ///< none comes sooner
    bool m_append_disabled = false;
    std::vector<ChatOutputLine> m_held_lines;

    wxDECLARE_EVENT_TABLE();
};
