#pragma once

#include <wx/scrolwin.h>

class Channel;
class ChatPanel;
class Server;
class Ui;
class User;

/// The main window's "Chat" page: a tab for the server, for each channel and for each private chat.
class MainChatTab : public wxScrolledWindow
{
public:
    MainChatTab(wxWindow* parent, Ui& ui);
    ~MainChatTab() override;

    // Finds the tab of this person, server or channel and attaches it again, or opens a new one.
    ChatPanel* AddChatPanel(User& user);
    ChatPanel* AddChatPanel(Server& server, const wxString& name);
    ChatPanel* AddChatPanel(Channel& channel);

    // Null when there is none. Names are compared without regard to case.
    ChatPanel* GetActiveChatPanel() const;
    ChatPanel* GetChannelChatPanel(const wxString& channel) const;
    ChatPanel* GetUserChatPanel(const wxString& nick) const;

    /// Closes the tab without leaving its channel; false when no tab holds the panel.
    bool RemoveChatPanel(ChatPanel* panel);

    void OnUserConnected(User& user);
    void OnUserDisconnected(User& user);

    /// Joins the open channels again and finds the people of the private chats.
    void OnLoggedIn();

    void UpdateNicklistHighlights();

    /// Sorts the nick lists, too.
    void Update() override;
};
