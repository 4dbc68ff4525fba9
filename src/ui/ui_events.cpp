// What the protocol client and the channels report about chat, users and the server.

#include "ui/ui.h"

#include "base/checks.h"
#include "battlelist/battle_list_tab.h"
#include "battleroom/battle_room_tab.h"
#include "chat/chat_panel.h"
#include "chat/main_chat_tab.h"
#include "common/guarded.h"
#include "common/sound_player.h"
#include "controls/message_box.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "mainwindow/agreement_dialog.h"
#include "mainwindow/main_options_tab.h"
#include "mainwindow/main_window.h"
#include "preferences/group_options_panel.h"
#include "settings/settings.h"

namespace
{
// The only result of the agreement dialog that leads on to a login.
constexpr int accepted = 1;

/// Null, with an error logged, when the channel has no page: what happened there is not shown.
ChatPanel* PanelOf(const Channel& channel)
{
    if (!channel.panel)
        wxLogError("ud->panel NULL");
    return channel.panel;
}
} // namespace

// A channel that already has a page is just brought up, without a word to the server. Otherwise
// the wish is noted and the request sent; the answer comes later, through
// OnJoinedChannelSuccessful or OnJoinChannelFailed.
void Ui::JoinChannel(const wxString& name, const wxString& password)
{
    if (!m_server)
        return;
    // People write "#main"; the server says "main".
    wxString known_name = name;
    // The rest is written only when the prefix is there: "#main" becomes "main", and "main" stays
    // as it is.
    known_name.StartsWith("#", &known_name);
    // Knowing the channel isn't enough: one without a page is asked for again.
    if (m_server->ChannelExists(known_name) && m_server->GetChannel(known_name).panel)
        return GetMainWindow().OpenChannelChat(m_server->GetChannel(known_name), true);
    // Noted before the request goes out, since the answer is matched against it. There is room for
    // one wish: asking for "b" while "a" is unanswered forgets "a", whose page then opens as an
    // unasked one and whose refusal isn't shown.
    m_wanted_channel = known_name;
    m_channel_wish.Make(GetMainWindow());
    m_server->JoinChannel(known_name, password);
}

void Ui::OnJoinedChannelSuccessful(Channel& channel)
{
    if (!m_main_window)
        return;
    LOG_ENTRY();
    // The channel may still name a page from an earlier stay, so it is handed to OpenChannelChat
    // without one.
    channel.panel = nullptr;
    // The server also puts him into channels by itself, and again into those of before.
    const bool is_wanted = TakeWantedChannel(channel.GetName()) && m_channel_wish.Fulfil(*m_main_window);
    // TakeWantedChannel has run first and used up the name, even if the window's wish could not be
    // fulfilled after it. A channel nobody asked for still gets its page, but with false here.
    m_main_window->OpenChannelChat(channel, is_wanted);
}

void Ui::OnJoinChannelFailed(const wxString& channel, const wxString& reason)
{
    // A refusal of a channel that isn't the awaited one passes silently, as does a second refusal
    // of the same one.
    if (TakeWantedChannel(channel))
        ShowMessage(_("Join channel failed"), _("Could not join channel ") + channel + _(" because: ") + reason);
}

/// The server has answered. False when the player hasn't asked for this channel, or has heard of it before.
bool Ui::TakeWantedChannel(const wxString& name)
{
    // The comparison is exact, letter case included, with the name that JoinChannel has freed of
    // its "#".
    const bool is_wanted = name == m_wanted_channel;
    // An answer about some other channel leaves the wish standing for its own answer.
    if (is_wanted)
        m_wanted_channel.clear();
    return is_wanted;
}

void Ui::OnChannelSaid(Channel& channel, const User& user, const wxString& message)
{
    LOG_ENTRY();
    if (ChatPanel* panel = PanelOf(channel))
        panel->Said(user.GetNick(), message);
}

void Ui::OnChannelDidAction(Channel& channel, const User& user, const wxString& action)
{
    LOG_ENTRY();
    if (ChatPanel* panel = PanelOf(channel))
        panel->DidAction(user.GetNick(), action);
}

void Ui::OnChannelTopic(Channel& channel, const wxString& user, const wxString& topic)
{
    LOG_ENTRY();
    if (ChatPanel* panel = PanelOf(channel))
        panel->SetTopic(user, topic);
}

void Ui::OnChannelList(const wxString& channel_name, int user_count, const wxString& topic)
{
    GetMainWindow().OnChannelList(channel_name, user_count, topic);
}

void Ui::OnChannelMessage(const wxString& channel_name, const wxString& message)
{
    // Here only a name is known, so the page is looked up through the main window. If there is
    // none the message is dropped, without the error that PanelOf logs.
    if (ChatPanel* panel = GetChannelChatPanel(channel_name))
        panel->ServerMessage(message);
}

void Ui::OnUserJoinedChannel(Channel& channel, const User& user)
{
    if (ChatPanel* panel = PanelOf(channel))
        panel->Joined(user);
}

void Ui::OnChannelJoin(Channel& channel, const User& user)
{
    if (ChatPanel* panel = PanelOf(channel))
        panel->OnChannelJoin(user);
}

void Ui::OnChannelUsersComplete(Channel& channel)
{
    // OnChannelJoin asks for no sorting, so the order of the nicks is settled here, when the users
    // are complete.
    if (ChatPanel* panel = PanelOf(channel))
        panel->SortNickList();
}

void Ui::OnUserLeftChannel(Channel& channel, const User& user, const wxString& reason)
{
    // People who leave the server leave the channels, too, that the player himself has left before.
    if (channel.panel)
        channel.panel->Parted(user, reason);
}

void Ui::OnUserOnline(User& user)
{
    if (m_main_window)
        m_main_window->GetChatTab().OnUserConnected(user);
}

void Ui::OnUserOffline(User& user)
{
    if (!m_main_window)
        return;
    // The chat tab is told while the user still has his page. Only then is the link cut on both
    // sides: the page forgets the user, and the user forgets the page.
    m_main_window->GetChatTab().OnUserDisconnected(user);
    if (user.chat_panel)
        user.chat_panel->SetUser(nullptr);
    user.chat_panel = nullptr;
}

void Ui::OnUserStatusChanged(const User& user)
{
    if (!m_main_window)
        return;
    RefreshInChannels(user);
    GetBattleListTab().UserUpdated(user);
}

void Ui::OnUserSaid(User& user, const wxString& message, bool from_me)
{
    if (!m_main_window)
        return;
    // OpenPrivateChat has to set user.chat_panel, because the next step uses it without another
    // test.
    if (!user.chat_panel)
        m_main_window->OpenPrivateChat(user);
    // The page belongs to the other person whoever speaks. If ann writes to bob, `user` is bob and
    // from_me is true, so bob's page shows the line under "ann".
    user.chat_panel->Said(from_me ? GetServer().GetMe().GetNick() : user.GetNick(), message);
}

void Ui::OnGroupsChanged()
{
    if (!m_main_window)
        return;
    // Each view has a guard of its own, to keep trouble in one from costing the others their
    // update.
    Guarded([this] { GetBattleListTab().UpdateHighlights(); });
    Guarded([this] { m_main_window->GetChatTab().UpdateNicklistHighlights(); });
    if (BattleRoomTab* room = FindBattleRoom())
        Guarded([room] { room->UpdateHighlights(); });
    // The group panel is one of the option pages, so it is asked for only when there are pages.
    if (m_main_window->GetOptionsTab().HasPages())
        Guarded([this] { m_main_window->GetOptionsTab().GetGroupOptionsPanel().Update(); });
}

void Ui::ShowGroupOptions()
{
    GetMainWindow().ShowOptionsPage(OptionsPage::Groups);
}

void Ui::OnMotd(Server& server, const wxString& line)
{
    // Without a server page these lines are dropped, unlike those of OnServerMessage, which then
    // come up in a box.
    if (server.server_panel)
        server.server_panel->Motd(line);
}

void Ui::OnUnknownCommand(Server& server, const wxString& command, const wxString& parameters)
{
    if (server.server_panel)
        server.server_panel->UnknownCommand(command, parameters);
}

void Ui::OnServerMessage(Server& server, const wxString& message)
{
    // What the server says while it isn't online is also kept, in addition to being shown below.
    if (!server.IsOnline())
        m_obstacle = message;
    if (server.server_panel)
        server.server_panel->ServerMessage(message);
    else
        ShowMessage(_("Server message"), message);
}

void Ui::OnRing(const wxString&)
{
    if (!m_main_window)
        return;
    m_main_window->AskForAttention();
    // The setting governs only the sound; the window asks for attention either way.
    if (settings().GetChatPMSound())
        sound().PlayRingSound();
}

// The question is put off, so the text and the number of the connection are copied into the call.
// By comparing that number later, a consent is given only to the connection that asked for it.
void Ui::OnAcceptAgreement(const wxString& agreement)
{
    // Not below the server's own work: while the question is open, the connection may be replaced.
    GetMainWindow().CallAfter(
        [this, agreement, connection = m_connection]
        {
            // The server may ask again while its question is open, and without end.
            static int asking = 0;
            // 0 means that no question is open. On connection 7 the first call swaps 0 for 7 and
            // goes on; a second one finds 7 while the dialog is open and leaves. A question from
            // connection 8 would still be shown.
            if (std::exchange(asking, connection) == connection)
                return;
            AgreementDialog dialog(GetMessageBoxParent(OWNER_LOBBY), agreement);
            const int answer = dialog.ShowModal();
            asking = 0;
            // The dialog has let other events run, so the connection is looked at afresh. This
            // test also comes before m_server is used, which may have changed meanwhile.
            if (answer != accepted || connection != m_connection || !IsConnected())
                return;
            // The consent has to reach the server before the login that depends on it.
            m_server->AcceptAgreement();
            m_server->Login();
        });
}

ChatPanel* Ui::GetChannelChatPanel(const wxString& name) const
{
    return GetMainWindow().GetChannelChatPanel(name);
}

ChatPanel* Ui::GetActiveChatPanel() const
{
    return GetMainWindow().GetActiveChatPanel();
}

void Ui::RefreshInChannels(const User& user)
{
    if (!m_server)
        return;
    // A user can be in several channels, so the loop doesn't stop at the first match.
    for (int i = 0; i < m_server->GetNumChannels(); ++i)
    {
        // The nick only finds a candidate; comparing addresses then tells whether it is the same
        // user object. A battle bot called "ann" thus leaves the entry of the real ann in the
        // channel alone.
        const Channel& channel = m_server->GetChannelAt(i);
        // A battle's bot may bear the nick of somebody in the channel.
        if (channel.panel && channel.UserExists(user.GetNick()) && &channel.GetUser(user.GetNick()) == &user)
            channel.panel->UserStatusUpdated(user);
    }
}
