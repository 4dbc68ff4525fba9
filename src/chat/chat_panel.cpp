#include "chat/chat_panel.h"

#include "base/checks.h"

ChatPanel::ChatPanel(wxWindow*, Ui&, Channel&, wxImageList*)
{
    NotBuilt();
}

ChatPanel::ChatPanel(wxWindow*, Ui&, Server&, wxImageList*)
{
    NotBuilt();
}

ChatPanel::ChatPanel(wxWindow*, Ui&, User&, wxImageList*)
{
    NotBuilt();
}

ChatPanel::ChatPanel(wxWindow*, Ui&, Battle&)
{
    NotBuilt();
}

ChatPanel::~ChatPanel() = default;

ChatPanelKind ChatPanel::GetPanelType() const
{
    NotBuilt();
}

wxString ChatPanel::GetChatTypeStr() const
{
    NotBuilt();
}

Channel* ChatPanel::GetChannel() const
{
    NotBuilt();
}

Server* ChatPanel::GetServer() const
{
    NotBuilt();
}

User* ChatPanel::GetUser() const
{
    NotBuilt();
}

bool ChatPanel::IsServerPanel() const
{
    NotBuilt();
}

bool ChatPanel::IsOk() const
{
    NotBuilt();
}

const User* ChatPanel::GetSelectedUser() const
{
    NotBuilt();
}

User& ChatPanel::GetMe() const
{
    NotBuilt();
}

void ChatPanel::FocusInputBox()
{
    NotBuilt();
}

void ChatPanel::SortNickList()
{
    NotBuilt();
}

void ChatPanel::UpdateNicklistHighlights()
{
    NotBuilt();
}

int ChatPanel::GetIconHighlight() const
{
    NotBuilt();
}

void ChatPanel::SetIconHighlight(int)
{
    NotBuilt();
}

void ChatPanel::RaiseIconHighlight(int)
{
    NotBuilt();
}

void ChatPanel::SetChannel(Channel*)
{
    NotBuilt();
}

void ChatPanel::SetServer(Server*)
{
    NotBuilt();
}

void ChatPanel::SetUser(User*)
{
    NotBuilt();
}

void ChatPanel::BindChannel(Channel*)
{
    NotBuilt();
}

void ChatPanel::Part()
{
    NotBuilt();
}

void ChatPanel::Said(const wxString&, const wxString&)
{
    NotBuilt();
}

void ChatPanel::DidAction(const wxString&, const wxString&)
{
    NotBuilt();
}

void ChatPanel::Joined(const User&)
{
    NotBuilt();
}

void ChatPanel::Parted(const User&, const wxString&)
{
    NotBuilt();
}

void ChatPanel::OnChannelJoin(const User&)
{
    NotBuilt();
}

void ChatPanel::UserStatusUpdated(const User&)
{
    NotBuilt();
}

void ChatPanel::SetTopic(const wxString&, const wxString&)
{
    NotBuilt();
}

void ChatPanel::Motd(const wxString&)
{
    NotBuilt();
}

void ChatPanel::ServerMessage(const wxString&)
{
    NotBuilt();
}

void ChatPanel::ClientMessage(const wxString&)
{
    NotBuilt();
}

void ChatPanel::UnknownCommand(const wxString&, const wxString&)
{
    NotBuilt();
}

void ChatPanel::OnUserConnected()
{
    NotBuilt();
}

void ChatPanel::OnUserDisconnected()
{
    NotBuilt();
}

void ChatPanel::OutputLine(const wxString&, const wxColour&, const wxFont&)
{
    NotBuilt();
}

bool ChatPanel::ContainsWordToHighlight(const wxString&) const
{
    NotBuilt();
}

void ChatPanel::Say(const wxString&)
{
    NotBuilt();
}

void ChatPanel::OnUserMenuCreateGroup(wxCommandEvent&)
{
    NotBuilt();
}

void ChatPanel::OnUserMenuDeleteFromGroup(wxCommandEvent&)
{
    NotBuilt();
}

void ChatPanel::OnUserMenuAddToGroup(wxCommandEvent&)
{
    NotBuilt();
}
