// The menu of a user in a channel's nick list.

#include "base/checks.h"
#include "battlelist/battle_list_tab.h"
#include "chat/chat_panel.h"
#include "chat/chat_panel_ids.h"
#include "chat/menu_entries.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "lobby/user_actions.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_window.h"
#include "ui/ui.h"

#include <wx/intl.h>

#include <cstdlib>

/// Each time before the menu is shown: the player may have become a moderator since.
void ChatPanel::FillNickListMenu()
{
    wxMenu& menu = *m_user_menu;
    // The menu's own entries stand first and stay; what was added last time goes. Positions count
    // from zero, so own_items is the place of the first added entry, and the next one moves up
    // into it after each removal. With 2 own entries among 10, the entry at position 2 is
    // destroyed eight times. Destroy deletes submenus as well.
    while (menu.GetMenuItemCount() > QN_GENERIC::UserGroupMenu::own_items)
        menu.Destroy(menu.FindItemByPosition(QN_GENERIC::UserGroupMenu::own_items));
    AppendEntries(menu, {{ID_USER_OPEN_CHAT, wxTRANSLATE("Open Chat")},
                         {ID_USER_JOIN_SAME, wxTRANSLATE("Join same battle")},
                         menu_separator});
    // Moderators get the tools of the lobby, everybody else gets the slap in their place.
    if (GetMe().GetStatus().moderator)
    {
        AppendEntries(menu, {{ID_MODERATOR_INGAME, wxTRANSLATE("Ingame time")},
                             {ID_MODERATOR_GET_IP, wxTRANSLATE("Retrieve IP and Smurfs")},
                             menu_separator});
        menu.AppendSubMenu(MakeMenu({{ID_MODERATOR_MUTE, wxTRANSLATE("Mute...")},
                                     {ID_MODERATOR_MUTE_5, wxTRANSLATE("Mute for 5 minutes")},
                                     {ID_MODERATOR_MUTE_10, wxTRANSLATE("Mute for 10 minutes")},
                                     {ID_MODERATOR_MUTE_30, wxTRANSLATE("Mute for 30 minutes")},
                                     {ID_MODERATOR_MUTE_120, wxTRANSLATE("Mute for 2 hours")},
                                     {ID_MODERATOR_MUTE_DAY, wxTRANSLATE("Mute for 1 day")},
                                     menu_separator,
                                     {ID_MODERATOR_UNMUTE, wxTRANSLATE("Unmute")}}),
                           _("Mute"));
        AppendEntries(menu, {{ID_MODERATOR_KICK, wxTRANSLATE("Kick...")},
                             menu_separator,
                             {ID_MODERATOR_BAN, wxTRANSLATE("Ban...")},
                             {ID_MODERATOR_UNBAN, wxTRANSLATE("Unban")},
                             menu_separator,
                             {ID_MODERATOR_RING, wxTRANSLATE("Ring")}});
    }
    else
        menu.Append(ID_USER_SLAP, _("Slap!"));
    menu.AppendSeparator();
    // Offered to everybody, whatever his rights in the channel. The handlers only check that
    // ChanServ is there; the answer to the command is up to him.
    menu.AppendSubMenu(MakeMenu({{ID_USER_MUTE, wxTRANSLATE("Mute...")},
                                 {ID_USER_UNMUTE, wxTRANSLATE("Unmute")},
                                 menu_separator,
                                 {ID_USER_KICK, wxTRANSLATE("Kick...")},
                                 menu_separator,
                                 {ID_USER_OP, wxTRANSLATE("Op")},
                                 {ID_USER_DEOP, wxTRANSLATE("DeOp")}}),
                       "ChanServ");
}

// An empty string stands for "nobody selected". Handlers keep the nick and not the User, as a nick
// held in a local string outlasts any dialog, even if the user goes offline.
wxString ChatPanel::GetSelectedNick() const
{
    const User* user = GetSelectedUser();
    return user ? user->GetNick() : wxString();
}

void ChatPanel::OnUserMenuCreateGroup(wxCommandEvent&)
{
    QN_GENERIC::CreateGroupForUser(GetSelectedNick());
}

void ChatPanel::OnUserMenuDeleteFromGroup(wxCommandEvent&)
{
    if (const wxString nick = GetSelectedNick(); !nick.empty())
        useractions().RemoveUser(nick);
}

void ChatPanel::OnUserMenuAddToGroup(wxCommandEvent& event)
{
    // The groups' entries have consecutive ids, and the menu looks a group up by its distance from
    // the first: ID_FIRST_GROUP + 2 asks for 2.
    const wxString group = m_user_menu->GetGroupByEvtID(event.GetId() - m_user_menu->ID_FIRST_GROUP);
    if (const wxString nick = GetSelectedNick(); !nick.empty())
        useractions().AddUserToGroup(group, nick);
}

void ChatPanel::OnUserMenuOpenChat(wxCommandEvent&)
{
    if (const wxString nick = GetSelectedNick(); !nick.empty())
        m_ui.GetMainWindow().OpenPrivateChat(m_ui.GetServer().GetUser(nick), true);
}

void ChatPanel::OnUserMenuJoinSame(wxCommandEvent&)
{
    const User* user = GetSelectedUser();
    // Null when nobody is selected and also when the user is in no battle; in both cases nothing
    // happens.
    if (Battle* battle = user ? user->GetBattle() : nullptr)
        m_ui.GetMainWindow().GetJoinTab().GetBattleListTab().TryJoinBattle(*battle);
}

void ChatPanel::OnUserMenuSlap(wxCommandEvent&)
{
    const wxString nick = GetSelectedNick();
    // Sent to the channel as an action, so it needs a channel and a nick.
    if (m_channel && !nick.empty())
        m_channel->DoAction("Slaps " + nick + " around with a large Vorpling!");
}

// Moderators of the lobby.

void ChatPanel::OnUserMenuModeratorIngame(wxCommandEvent&)
{
    if (const wxString nick = GetSelectedNick(); !nick.empty())
        m_ui.GetServer().RequestInGameTime(nick);
}

void ChatPanel::OnUserMenuModeratorGetIP(wxCommandEvent&)
{
    if (const wxString nick = GetSelectedNick(); !nick.empty())
        m_ui.GetServer().ModeratorGetIP(nick);
}

// All entries that mute for the lobby end here, with the time in minutes. The channel and the nick
// are tested in this one place, so the handlers may pass an empty nick.
void ChatPanel::ModeratorMute(const wxString& nick, int minutes)
{
    if (m_channel && !nick.empty())
        m_ui.GetServer().ModeratorMute(m_channel->GetName(), nick, minutes, true);
}

void ChatPanel::OnUserMenuModeratorMute(wxCommandEvent&)
{
    // Taken before the question, so that the mute hits the user for whom the menu was opened, even
    // if the selection changes meanwhile.
    const wxString nick = GetSelectedNick();
    // Base 0 lets the prefix choose the number system: "15" is 15 and "0x10" is 16. Reading stops
    // at the first character that doesn't fit, so "15 min" gives 15, and text without a number
    // gives 0.
    if (const std::optional<wxString> duration = AskText(_("Mute user"), _("Duration:")))
        ModeratorMute(nick, static_cast<int>(std::strtol(duration->utf8_str(), nullptr, 0)));
}

void ChatPanel::OnUserMenuModeratorMute5(wxCommandEvent&)
{
    ModeratorMute(GetSelectedNick(), 5);
}

void ChatPanel::OnUserMenuModeratorMute10(wxCommandEvent&)
{
    ModeratorMute(GetSelectedNick(), 10);
}

void ChatPanel::OnUserMenuModeratorMute30(wxCommandEvent&)
{
    ModeratorMute(GetSelectedNick(), 30);
}

void ChatPanel::OnUserMenuModeratorMute120(wxCommandEvent&)
{
    ModeratorMute(GetSelectedNick(), 120);
}

void ChatPanel::OnUserMenuModeratorMuteDay(wxCommandEvent&)
{
    // 24 * 60 makes 1440 minutes.
    ModeratorMute(GetSelectedNick(), 24 * 60);
}

void ChatPanel::OnUserMenuModeratorUnmute(wxCommandEvent&)
{
    const wxString nick = GetSelectedNick();
    // Like muting, this is done for one channel, so its name goes along with the nick.
    if (m_channel && !nick.empty())
        m_ui.GetServer().ModeratorUnmute(m_channel->GetName(), nick);
}

void ChatPanel::OnUserMenuModeratorKick(wxCommandEvent&)
{
    const wxString nick = GetSelectedNick();
    // Tested before the question: nobody is asked for a reason when there is no one to kick.
    if (nick.empty())
        return;
    const std::optional<wxString> reason = AskText(_("Kick user"), _("Reason:"));
    // The order counts. Without a reason the page may be gone and m_ui with it, so the reason is
    // tested first. The connection may have ended during the dialog, so the server is tested
    // before it is used.
    if (reason && m_ui.HasServer())
        m_ui.GetServer().ModeratorKick(nick, *reason);
}

void ChatPanel::OnUserMenuModeratorBan(wxCommandEvent&)
{
    m_ui.ShowMessage(_("Error"), _("Not Implemented"));
}

void ChatPanel::OnUserMenuModeratorUnban(wxCommandEvent&)
{
    m_ui.ShowMessage(_("Error"), _("Not Implemented"));
}

void ChatPanel::OnUserMenuModeratorRing(wxCommandEvent&)
{
    if (const wxString nick = GetSelectedNick(); !nick.empty())
        m_ui.GetServer().Ring(nick);
}

// What ChanServ does for a channel's operators.

void ChatPanel::OnUserMenuMute(wxCommandEvent&)
{
    // Read first, because both the message about a missing ChanServ and the question can let the
    // selection change.
    const wxString nick = GetSelectedNick();
    if (!IsChanServThere())
        return;
    // Five minutes are offered. The answer is passed on as typed, without turning it into a
    // number: for bob the command becomes "!MUTE #main bob 5".
    const std::optional<wxString> minutes =
        AskText(_("Mute User"), _("For how many minutes should the user be muted?"), "5");
    if (minutes && !nick.empty())
        TellChanServ("!MUTE", nick + " " + *minutes);
}

void ChatPanel::OnUserMenuUnmute(wxCommandEvent&)
{
    // ChanServ is looked for before the nick is tested, so the player hears that he is missing
    // even with nobody selected.
    if (const wxString nick = GetSelectedNick(); IsChanServThere() && !nick.empty())
        TellChanServ("!UNMUTE", nick);
}

void ChatPanel::OnUserMenuKick(wxCommandEvent&)
{
    const wxString nick = GetSelectedNick();
    if (!IsChanServThere() || nick.empty())
        return;
    // An empty reason is allowed and leaves no blank at the end: "!KICK #main bob", or with a
    // reason "!KICK #main bob spam".
    if (const std::optional<wxString> reason = AskText(_("Kick User"), _("Reason:")))
        TellChanServ("!KICK", reason->empty() ? nick : nick + " " + *reason);
}

void ChatPanel::OnUserMenuOp(wxCommandEvent&)
{
    // No question is asked, as the command needs only the nick: "!OP #main bob".
    if (const wxString nick = GetSelectedNick(); IsChanServThere() && !nick.empty())
        TellChanServ("!OP", nick);
}

void ChatPanel::OnUserMenuDeop(wxCommandEvent&)
{
    // The counterpart of "!OP", with the same checks in the same order.
    if (const wxString nick = GetSelectedNick(); IsChanServThere() && !nick.empty())
        TellChanServ("!DEOP", nick);
}
