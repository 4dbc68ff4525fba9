#pragma once

#include "chat/chat_output_line.h"

#include <wx/panel.h>

class Battle;
class Channel;
class Server;
class Ui;
class User;
class wxAuiNotebook;
class wxImageList;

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

    ChatPanelKind GetPanelType() const;
    wxString GetChatTypeStr() const;
    Channel* GetChannel() const;
    Server* GetServer() const;
    User* GetUser() const;
    bool IsServerPanel() const;

    /// Whether the panel is attached to what it shows.
    bool IsOk() const;

    /// Null when the panel has no nick list or nobody is selected in it.
    const User* GetSelectedUser() const;
    User& GetMe() const;

    void FocusInputBox();
    void SortNickList();
    void UpdateNicklistHighlights();

    /// How much news the tab's icon shows, 1 to 10: the icon's place in the image list of the chat page.
    int GetIconHighlight() const;
    void SetIconHighlight(int state);
    void RaiseIconHighlight(int level);

    // Attaching, with null to detach. The wrong kind of panel throws `std::logic_error`.
    void SetChannel(Channel* channel);
    void SetServer(Server* server);
    void SetUser(User* user);
    void BindChannel(Channel* channel);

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
};
