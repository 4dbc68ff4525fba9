// The menu of a chat's text, with what ChanServ and a server's administrators can do.

#include "base/checks.h"
#include "chat/chat_look.h"
#include "chat/chat_output.h"
#include "chat/chat_panel.h"
#include "chat/chat_panel_ids.h"
#include "chat/menu_entries.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/intl.h>
#include <wx/textdlg.h>

namespace
{
// The caller owns the menu until AppendSubMenu hands it to a parent, which then deletes it.
// wxTRANSLATE only marks a text for the translators and doesn't translate it on the spot.
wxMenu* MakeChanServMenu()
{
    wxMenu* menu = MakeMenu({{ID_CHANNEL_INFO, wxTRANSLATE("Channel info")},
                             menu_separator,
                             {ID_CHANNEL_TOPIC, wxTRANSLATE("Set topic...")},
                             {ID_CHANNEL_MESSAGE, wxTRANSLATE("Channel message...")},
                             menu_separator,
                             {ID_CHANNEL_LOCK, wxTRANSLATE("Lock...")},
                             {ID_CHANNEL_UNLOCK, wxTRANSLATE("Unlock")},
                             menu_separator,
                             {ID_CHANNEL_REGISTER, wxTRANSLATE("Register...")},
                             {ID_CHANNEL_UNREGISTER, wxTRANSLATE("Unregister")},
                             menu_separator});
    // The list above ends with a separator, which sets this submenu apart from the entries that
    // act at once.
    menu->AppendSubMenu(MakeMenu({{ID_CHANNEL_SPAM_ON, wxTRANSLATE("On")},
                                  {ID_CHANNEL_SPAM_OFF, wxTRANSLATE("Off")},
                                  menu_separator,
                                  {ID_CHANNEL_SPAM_IS_ON, wxTRANSLATE("Is on?")}}),
                        _("Spam protection"));
    return menu;
}

wxMenu* MakeAdminMenu()
{
    auto* menu = new wxMenu;
    menu->AppendSubMenu(MakeMenu({{ID_SERVER_REMOVE, wxTRANSLATE("Remove...")},
                                  {ID_SERVER_CHANGE_PASSWORD, wxTRANSLATE("Change password...")},
                                  {ID_SERVER_SET_ACCESS, wxTRANSLATE("Set access...")}}),
                        _("Accounts"));
    AppendEntries(*menu, {menu_separator, {ID_SERVER_BROADCAST, wxTRANSLATE("Broadcast...")}});
    return menu;
}
} // namespace

// Builds the menu afresh each time it is opened, so that its entries and check marks fit the
// page's present state. The menu before it is deleted by the assignment.
void ChatPanel::CreatePopup()
{
    LOG_ENTRY();
    m_popup = std::make_unique<wxMenu>();
    m_popup->AppendCheckItem(ID_TOGGLE_APPEND, _("Disable text appending (workaround for autoscroll)"));
    m_popup->Check(ID_TOGGLE_APPEND, m_append_disabled);
    m_popup->Append(wxID_COPY, _("Copy"));

    if (m_kind == KindChannel)
    {
        m_popup->AppendCheckItem(ID_CHANNEL_AUTO_JOIN, _("Auto join this channel"));
        m_popup->Append(ID_CHANNEL_LEAVE, _("Leave"));
        // A page without a channel still offers auto join, unchecked, but not the switch for joins
        // and leaves, which is kept under the channel's name.
        if (m_channel)
        {
            const wxString name = m_channel->GetName();
            // A negative index means that the channel isn't in the list of those to join.
            m_popup->Check(ID_CHANNEL_AUTO_JOIN, settings().GetChannelJoinIndex(name) >= 0);
            m_popup->AppendCheckItem(ID_CHANNEL_JOIN_LEAVE, _("Display Join/Leave Messages"));
            m_popup->Check(ID_CHANNEL_JOIN_LEAVE, chatlook().DisplaysJoinLeave(name));
        }
        m_popup->Append(ID_CHANNEL_MUTELIST, _("Show mute list"));
        m_popup->AppendSeparator();
        m_popup->AppendSubMenu(MakeChanServMenu(), "ChanServ");
    }
    else if (m_kind == KindServer)
    {
        AppendEntries(*m_popup, {{ID_SERVER_DISCONNECT, wxTRANSLATE("Disconnect")},
                                 {ID_SERVER_RECONNECT, wxTRANSLATE("Reconnect")},
                                 menu_separator});
        m_popup->AppendSubMenu(MakeAdminMenu(), _("Admin"));
    }
}

void ChatPanel::OnMouseDown(wxMouseEvent&)
{
    LOG_ENTRY();
    CreatePopup();
    // PopupMenu doesn't take the menu over: m_popup keeps it until the next one is built or the
    // page goes.
    PopupMenu(m_popup.get());
}

void ChatPanel::OnChanOpts(wxCommandEvent&)
{
    CreatePopup();
    // Must come before PopupMenu, which returns only when the menu has been closed.
    FocusInputBox(); // the button has taken the keyboard
    PopupMenu(m_popup.get());
}

void ChatPanel::OnMenuCopy(wxCommandEvent&)
{
    m_output->Copy();
}

// Questions. The page may be closed meanwhile, then nobody asks any more: without an answer, touch no member.

std::optional<wxString> ChatPanel::AskText(const wxString& heading, const wxString& question, const wxString& answer,
                                           long style)
{
    // Becomes null when the page is destroyed, which can happen while the dialog handles events.
    const wxWeakRef<ChatPanel> self(this);
    wxString text = answer;
    // The caller's style is added to the usual buttons; the topic, for one, asks for several
    // lines.
    const bool answered = m_ui.AskText(heading, question, text, wxOK | wxCANCEL | wxCENTRE | style);
    // Cancelling and a closed page look the same to the caller: no value. A confirmed empty text
    // is a value, so callers test the optional and not the string.
    return answered && self ? std::optional(text) : std::nullopt;
}

// Works as AskText does, but starts with an empty field, so no old password is ever offered.
std::optional<wxString> ChatPanel::AskPassword(const wxString& heading, const wxString& question)
{
    const wxWeakRef<ChatPanel> self(this);
    wxString text;
    const bool answered = m_ui.AskPassword(heading, question, text);
    return answered && self ? std::optional(text) : std::nullopt;
}

bool ChatPanel::Ask(const wxString& heading, const wxString& question)
{
    const wxWeakRef<ChatPanel> self(this);
    // The order matters: self has to be read after the dialog has returned, or a page closed
    // meanwhile would count as present.
    return m_ui.Ask(heading, question) && self;
}

// The channel's own switches.

void ChatPanel::OnChannelAutoJoin(wxCommandEvent& event)
{
    if (!m_channel)
        return;
    const wxString name = m_channel->GetName();
    // The event carries the new state of the check mark. Switching on adds the channel only if it
    // isn't listed yet, so there are no duplicates, and keeps its password for the next join.
    if (!event.IsChecked())
        settings().RemoveChannelJoin(name);
    else if (settings().GetChannelJoinIndex(name) < 0)
        settings().AddChannelJoin(name, m_channel->GetPassword());
}

void ChatPanel::OnChannelJoinLeaveToggle(wxCommandEvent& event)
{
    if (m_channel)
        chatlook().SetDisplaysJoinLeave(event.IsChecked(), m_channel->GetName());
}

void ChatPanel::OnChannelMenuShowMutelist(wxCommandEvent&)
{
    if (m_channel)
        m_channel->GetServer().SendRaw("MUTELIST " + m_channel->GetName());
}

// ChanServ takes private messages: "!KICK #main bob".

bool ChatPanel::IsChanServThere()
{
    // True also promises that m_channel is set, so a handler may use it right away. That holds
    // only until its next question, which can outlast the channel.
    if (!m_channel)
        return false;
    if (m_channel->UserExists("ChanServ"))
        return true;
    m_ui.ShowMessage(_("ChanServ error"), _("ChanServ is not in this channel."));
    return false;
}

bool ChatPanel::IsChanServOnline()
{
    if (!m_channel)
        return false;
    // Asks for ChanServ on the whole server, not in the channel. Registering and unregistering use
    // this one, so they work where ChanServ hasn't joined.
    if (m_channel->GetServer().UserExists("ChanServ"))
        return true;
    m_ui.ShowMessage(_("ChanServ error"), _("ChanServ is not on this server."));
    return false;
}

void ChatPanel::TellChanServ(const wxString& command, const wxString& arguments)
{
    // A question came before some commands: the channel may be gone.
    if (!m_channel)
        return;
    // TellChanServ("!LOCK", "key") on channel main sends "!LOCK #main key". Without arguments no
    // blank is left at the end: "!UNLOCK #main".
    const wxString message = command + " #" + m_channel->GetName();
    m_channel->GetServer().SayPrivate("ChanServ", arguments.empty() ? message : message + " " + arguments);
}

void ChatPanel::OnChannelMenuInfo(wxCommandEvent&)
{
    if (IsChanServThere())
        TellChanServ("!INFO");
}

void ChatPanel::OnChannelMenuTopic(wxCommandEvent&)
{
    if (!IsChanServThere())
        return;
    // The present topic is offered for editing. It is read before the dialog opens, while the
    // channel is known to be there.
    std::optional<wxString> topic =
        AskText(_("Set topic..."), _("What should be the new topic?"), m_channel->GetTopic(), wxTE_MULTILINE);
    if (!topic)
        return;
    // Each line break becomes a backslash and an "n", so the command stays on one line.
    topic->Replace("\n", "\\n");
    TellChanServ("!TOPIC", *topic);
}

void ChatPanel::OnChannelMenuMessage(wxCommandEvent&)
{
    if (!IsChanServThere())
        return;
    // The optional lives only inside the condition: after cancelling, or with the page gone, no
    // member is touched.
    if (const std::optional<wxString> message = AskText(_("Channel message..."), _("Message:")))
        TellChanServ("!CHANMSG", *message);
}

void ChatPanel::OnChannelMenuLock(wxCommandEvent&)
{
    if (!IsChanServThere())
        return;
    if (const std::optional<wxString> key = AskText(_("Lock channel..."), _("What should the new password be?")))
        TellChanServ("!LOCK", *key);
}

void ChatPanel::OnChannelMenuUnlock(wxCommandEvent&)
{
    // ChanServ is looked for first, so the player isn't asked about something that can't be done.
    // If the page closes during the question, Ask is false and TellChanServ isn't called.
    if (IsChanServThere() && Ask(_("Unlock Channel"), _("Are you sure you want to unlock this channel?")))
        TellChanServ("!UNLOCK");
}

void ChatPanel::OnChannelMenuRegister(wxCommandEvent&)
{
    if (!IsChanServOnline())
        return;
    // The player's own nick is offered as founder. It is read from the channel before the
    // question, as the channel may go meanwhile.
    const std::optional<wxString> founder = AskText(
        _("Register Channel"), _("Who should be appointed founder of this channel?"), m_channel->GetMe().GetNick());
    if (founder)
        TellChanServ("!REGISTER", *founder);
}

void ChatPanel::OnChannelMenuUnregister(wxCommandEvent&)
{
    if (IsChanServOnline() && Ask(_("Unregister Channel"), _("Are you sure you want to unregister this channel?")))
        TellChanServ("!UNREGISTER");
}

void ChatPanel::OnChannelMenuSpamOn(wxCommandEvent&)
{
    if (IsChanServThere())
        TellChanServ("!SPAMPROTECTION", "on");
}

void ChatPanel::OnChannelMenuSpamOff(wxCommandEvent&)
{
    if (IsChanServThere())
        TellChanServ("!SPAMPROTECTION", "off");
}

void ChatPanel::OnChannelMenuSpamIsOn(wxCommandEvent&)
{
    // The same command as for switching, but without "on" or "off": this asks for the state and
    // leaves it alone.
    if (IsChanServThere())
        TellChanServ("!SPAMPROTECTION");
}

// The server's page.

void ChatPanel::OnServerMenuDisconnect(wxCommandEvent&)
{
    m_ui.Disconnect();
}

void ChatPanel::OnServerMenuReconnect(wxCommandEvent&)
{
    m_ui.Reconnect();
}

void ChatPanel::OnServerMenuSetAccess(wxCommandEvent&)
{
    m_ui.ShowMessage(_("Error"), _("Not Implemented"));
}

void ChatPanel::OnServerMenuBroadcast(wxCommandEvent&)
{
    // Goes through Say like a typed line, so the server's page sends it and shows what it has
    // sent.
    if (const std::optional<wxString> message = AskText(_("Broadcast Message"), _("Message to be broadcasted:")))
        Say("broadcast " + *message);
}

void ChatPanel::OnServerMenuRemove(wxCommandEvent&)
{
    const std::optional<wxString> account =
        AskText(_("Remove User Acount"), _("What user account do you want to remove today?"));
    // Two steps guard the account: its name, then a confirmation that repeats it. Cancelling
    // either sends nothing, and the second question isn't asked without an answer to the first.
    if (account && Ask(_("Remove Account"), _("Are you sure you want to remove the account ") + *account + _("?")))
        Say("removeaccount " + *account);
}

void ChatPanel::OnServerMenuChangePassword(wxCommandEvent&)
{
    const std::optional<wxString> account =
        AskText(_("Change User Acount Password"), _("What user account do you want to change the password for?"));
    // Without a value the page may be gone, so the second dialog, which needs m_ui, must not be
    // opened.
    if (!account)
        return;
    const std::optional<wxString> password =
        AskPassword(_("Change User Acount Password"), _("What would be the new password?"));
    // Straight to the server and not through Say, which would also make a log entry and an echo on
    // the page. The server is tested again because it may have been detached during the questions.
    if (password && m_server)
        m_server->SendRaw("changeaccountpass " + *account + " " + *password);
}
