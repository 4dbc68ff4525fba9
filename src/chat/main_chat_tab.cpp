#include "chat/main_chat_tab.h"

#include "base/checks.h"

MainChatTab::MainChatTab(wxWindow*, Ui&)
{
    NotBuilt();
}

MainChatTab::~MainChatTab() = default;

ChatPanel* MainChatTab::AddChatPanel(User&)
{
    NotBuilt();
}

ChatPanel* MainChatTab::AddChatPanel(Server&, const wxString&)
{
    NotBuilt();
}

ChatPanel* MainChatTab::AddChatPanel(Channel&)
{
    NotBuilt();
}

ChatPanel* MainChatTab::GetActiveChatPanel() const
{
    NotBuilt();
}

ChatPanel* MainChatTab::GetChannelChatPanel(const wxString&) const
{
    NotBuilt();
}

ChatPanel* MainChatTab::GetUserChatPanel(const wxString&) const
{
    NotBuilt();
}

bool MainChatTab::RemoveChatPanel(ChatPanel*)
{
    NotBuilt();
}

void MainChatTab::OnUserConnected(User&)
{
    NotBuilt();
}

void MainChatTab::OnUserDisconnected(User&)
{
    NotBuilt();
}

void MainChatTab::OnLoggedIn()
{
    NotBuilt();
}

void MainChatTab::UpdateNicklistHighlights()
{
    NotBuilt();
}

void MainChatTab::Update()
{
    wxScrolledWindow::Update();
}
