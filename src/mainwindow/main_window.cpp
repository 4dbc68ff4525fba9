#include "mainwindow/main_window.h"

#include "base/checks.h"

MainChatTab& MainWindow::GetChatTab() const
{
    NotBuilt();
}

MainOptionsTab& MainWindow::GetOptionsTab() const
{
    NotBuilt();
}

void MainWindow::OpenPrivateChat(User&, bool)
{
    NotBuilt();
}

void MainWindow::OpenChannelChat(Channel&)
{
    NotBuilt();
}

ChatPanel* MainWindow::GetActiveChatPanel() const
{
    NotBuilt();
}

ChatPanel* MainWindow::GetChannelChatPanel(const wxString&) const
{
    NotBuilt();
}

void MainWindow::ShowChannelChooser()
{
    NotBuilt();
}

void MainWindow::OnChannelList(const wxString&, int, const wxString&)
{
    NotBuilt();
}

void MainWindow::OnAutojoinChannels()
{
    NotBuilt();
}

void MainWindow::ShowOptionsPage(OptionsPage)
{
    NotBuilt();
}

void MainWindow::OnGarvikReloaded()
{
    NotBuilt();
}

void MainWindow::SetTabIcons()
{
    NotBuilt();
}
