#pragma once

#include "chat/chat_panel.h"

#include <wx/imaglist.h>
#include <wx/scrolwin.h>

#include <map>
#include <utility>
#include <vector>

class Channel;
class Server;
class Ui;
class User;
class wxAuiNotebook;
class wxAuiNotebookEvent;

/// The main window's "Chat" page: a tab for the server, for each channel and for each private chat.
class MainChatTab : public wxScrolledWindow
{
public:
    MainChatTab(wxWindow* parent, Ui& ui);

    // Finds the tab of this person, server or channel and attaches it again, or opens a new one. Connected anew, the
    // player stays in the chat that he is in: the server's tab is only selected when it is new.
    ChatPanel* AddChatPanel(User& user, bool select);
    ChatPanel* AddChatPanel(Server& server, const wxString& name, bool select);
    ChatPanel* AddChatPanel(Channel& channel, bool select);

    // Null when there is none. Names are compared without regard to case.
    ChatPanel* GetActiveChatPanel() const;
    ChatPanel* GetChannelChatPanel(const wxString& channel) const;
    ChatPanel* GetUserChatPanel(const wxString& nick) const;

    void SelectChatPanel(ChatPanel* panel);

    /// The player sees the selected chat: its tab's icon has no news to show any more.
    void ClearNews();

    /// Closes the tab without leaving its channel; false when no tab holds the panel.
    bool RemoveChatPanel(ChatPanel* panel);

    void OnUserConnected(User& user);
    void OnUserDisconnected(User& user);

    /// Joins the open channels again and finds the people of the private chats.
    void OnLoggedIn();

    void UpdateNicklistHighlights();

    /// Sorts the nick lists, too.
    void Update() override;

    void SetFocus() override;

private:
    ChatPanel* FindPanel(ChatPanelKind kind, const wxString& name, bool case_sensitive) const;
    std::vector<ChatPanel*> GetPanels() const;
    ChatPanel* InsertPanel(ChatPanel* panel, const wxString& name, bool select);
    void OnTabsChanged(wxAuiNotebookEvent& event);
    void OnTabClose(wxAuiNotebookEvent& event);

    Ui& m_ui;
    /// By the state of a panel's tab, see `ChatPanel::GetIconHighlight`.
    wxImageList m_icons;
    wxAuiNotebook* m_tabs;
    /// Of the channels that were joined, by the names of server and channel.
    std::map<std::pair<wxString, wxString>, wxString> m_channel_keys;
};
