// A chat and what it shows find each other, and part.

#include "base/checks.h"
#include "chat/chat_log.h"
#include "chat/chat_panel.h"
#include "chat/nick_list_ctrl.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "ui/ui.h"

#include <wx/intl.h>

// Ties a page to the channel, server or user it shows, with a pointer on each side, and unties
// them again. The public setters check the page's kind and hand their own pair of pointers to one
// template, which cuts the old tie before it makes the new one. A null object only detaches, and
// the log is opened anew for each object.
template <class Object>
void ChatPanel::Attach(Object*& current, Object* object, ChatPanel* Object::*panel)
{
    // Said while the old log is still open, so that it gets this line too.
    if (!object && current)
        ServerMessage(_("Chat closed."));
    if (current && current->*panel == this)
        current->*panel = nullptr;
    current = object;
    m_log.reset();
    if (!object)
        return;
    object->*panel = this;
    OpenLog();
}

void ChatPanel::SetChannel(Channel* channel)
{
    ASSERT_LOGIC(m_kind == KindChannel, "Not of type channel");
    // After a join the server tells anew who is there.
    m_nicklist->ClearUsers();
    m_has_left_channel = !channel && m_ui.HasServer() && m_ui.GetServer().IsOnline();
    Attach(m_channel, channel, &Channel::panel);
}

void ChatPanel::SetServer(Server* server)
{
    ASSERT_LOGIC(m_kind == KindServer, "Not of type server");
    Attach(m_server, server, &Server::server_panel);
}

void ChatPanel::SetUser(User* user)
{
    ASSERT_LOGIC(m_kind == KindPrivate, "Not of type user");
    Attach(m_user, user, &User::chat_panel);
}

void ChatPanel::DetachBattle()
{
    m_battle = nullptr;
    m_log.reset();
}

void ChatPanel::Part()
{
    LOG_ENTRY();
    if (!m_channel)
        return;
    m_channel->Leave();
    m_channel->panel = nullptr;
}

void ChatPanel::OnChannelMenuLeave(wxCommandEvent&)
{
    if (!m_channel)
        return;
    Part();
    SetChannel(nullptr);
}
