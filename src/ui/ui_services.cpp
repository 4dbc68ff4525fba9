// What the model needs of the windows whether there is a main window or not.

#include "ui/ui.h"

#include "chat/chat_panel.h"
#include "controls/art/icon_image_list.h"
#include "controls/message_box.h"
#include "controls/server_message_box.h"
#include "controls/waiting_dialog.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"

#include <wx/log.h>

namespace
{
// Serves servers, channels and users alike: the setter passed in decides which link of the page is
// cut, and Subject follows from it.
template <typename Subject>
void Detach(ChatPanel* panel, void (ChatPanel::*set_subject)(Subject*))
{
    try
    {
        if (panel)
            (panel->*set_subject)(nullptr);
    }
    catch (const std::exception& error)
    {
        // The failure ends here, so that whoever is letting go of the server, channel or user can
        // carry on.
        wxLogWarning("leaving a chat page: %s", error.what());
    }
}
} // namespace

void Ui::ShowNotice(const wxString& heading, const wxString& message, long icon)
{
    // `icon` is combined with wxOK, so the box keeps its single button.
    ShowMessageBox(OWNER_LOBBY, message, heading, wxOK | icon);
}

void Ui::ShowMutelistLine(const wxString& heading, const wxString& line)
{
    // The order changes here: the window takes the line before the heading.
    ShowMutelistWindow(line, heading, wxOK | wxICON_INFORMATION);
}

void Ui::ShowUserAction(const wxString& message)
{
    ShowActionNotification(OWNER_LOBBY, message, "User action notification", wxOK | wxICON_INFORMATION);
}

// The "::" below is needed: without it the method would call itself.
void Ui::WaitFor(const wxString& message, const std::function<void(const std::stop_token&)>& work)
{
    ::WaitFor(message, work);
}

// Only the page's side of the link is cut; server_panel keeps its value, and so do the pointers in
// the two overloads below.
void Ui::DetachChatPanel(Server& server)
{
    Detach(server.server_panel, &ChatPanel::SetServer);
}

void Ui::DetachChatPanel(Channel& channel)
{
    Detach(channel.panel, &ChatPanel::SetChannel);
}

void Ui::DetachChatPanel(User& user)
{
    Detach(user.chat_panel, &ChatPanel::SetUser);
}

int Ui::GetFlagIcon(const wxString& country)
{
    return icons().GetFlagIcon(country);
}

int Ui::GetRankIcon(int rank)
{
    return icons().GetRankIcon(rank);
}

int Ui::GetUserStateIcon(const UserStatus& status, bool in_battle)
{
    return icons().GetUserStateIcon(status, in_battle);
}
