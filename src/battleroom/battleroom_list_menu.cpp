// The menu of a battle's member. It changes no row: it asks the battle, and the server's answer comes to the room.

#include "base/checks.h"
#include "base/convert.h"
#include "battle/battle.h"
#include "battleroom/battleroom_list_ctrl.h"
#include "content/igarvik.h"
#include "controls/art/colour_utils.h"
#include "lobby/server.h"
#include "lobby/user_actions.h"
#include "mainwindow/main_window.h"
#include "ui/ui.h"

#include <wx/numdlg.h>

namespace
{
/// Teams, allies and sides have four bits each in a member's status.
constexpr int most_numbers = 16;

// The entries show numbers from 1, but their ids count from 0, as the handlers do. With
// `BRLIST_TEAM` as 6000, the entry "3" has the id 6002, and `OnTeamSelect` passes on 2.
wxMenu* MakeNumberMenu(int first_id)
{
    auto* menu = new wxMenu;
    for (int number = 0; number < most_numbers; ++number)
        menu->Append(first_id + number, IntToWxString(number + 1));
    return menu;
}
} // namespace

// Builds what is the same for every row; `OnListRightClick` adapts it before each opening. The
// popup owns its submenus and items, so `m_sides` and `m_spec_item` are valid only as long as it
// lives.
void BattleroomListCtrl::CreateMenu()
{
    m_popup = std::make_unique<QN_GENERIC::UserMenu<BattleroomListCtrl>>(this);
    m_popup->AppendSubMenu(MakeNumberMenu(BRLIST_TEAM), _("Team"));
    m_popup->AppendSubMenu(MakeNumberMenu(BRLIST_ALLY), _("Ally"));
    m_sides = new wxMenu;
    m_popup->AppendSubMenu(m_sides, _("Side"));
    m_popup->AppendSeparator();
    m_popup->Append(BRLIST_COLOUR, _("Set color"));
    m_popup->AppendSeparator();
    m_popup->Append(BRLIST_HANDICAP, _("Set Resource Bonus"));
    m_popup->AppendSeparator();
    m_spec_item = m_popup->AppendCheckItem(BRLIST_SPEC, _("Spectator"));
    m_popup->AppendSeparator();
    m_popup->Append(BRLIST_KICK, _("Kick"));
    m_popup->Append(BRLIST_RING, _("Ring"));

    // None of these events may be skipped: the main window's menu has some of the same ids.
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnTeamSelect, this, BRLIST_TEAM, BRLIST_TEAM + most_numbers - 1);
    // The last id of a range is included: 16 entries from 7000 end at 7015. The ranges have to
    // cover what `MakeNumberMenu` and `FillSideMenu` hand out, or a pick would reach no handler
    // here.
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnAllySelect, this, BRLIST_ALLY, BRLIST_ALLY + most_numbers - 1);
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnSideSelect, this, BRLIST_SIDE, BRLIST_SIDE + most_numbers - 1);
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnColourSelect, this, BRLIST_COLOUR);
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnHandicapSelect, this, BRLIST_HANDICAP);
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnSpecSelect, this, BRLIST_SPEC);
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnKickPlayer, this, BRLIST_KICK);
    Bind(wxEVT_MENU, &BattleroomListCtrl::OnRingPlayer, this, BRLIST_RING);
    Bind(wxEVT_LIST_ITEM_RIGHT_CLICK, &BattleroomListCtrl::OnListRightClick, this);
    Bind(wxEVT_LIST_ITEM_ACTIVATED, &BattleroomListCtrl::OnActivateItem, this);
}

/// Each time anew: the game may have been downloaded meanwhile.
void BattleroomListCtrl::FillSideMenu()
{
    // `Destroy` deletes the entry as well as taking it out, and the next one moves to place 0.
    while (m_sides->GetMenuItemCount() > 0)
        m_sides->Destroy(m_sides->FindItemByPosition(0));
    const wxArrayString sides = garvik().GetSides(GetBattle().GetHostModName());
    // Entries past the sixteenth would have ids that aren't bound. A side without a name shows its
    // number: the one at index 2 reads "3".
    for (int side = 0; side < std::min<int>(sides.size(), most_numbers); ++side)
        m_sides->Append(BRLIST_SIDE + side,
                        sides[side].empty() ? IntToWxString(side + 1) : EscapeMnemonics(sides[side]));
}

/// Only as a `Battle` does it tell the server.
Battle& BattleroomListCtrl::GetOnlineBattle() const
{
    // Throws `std::bad_cast` for a battle of another kind, and `assert_exception` when there is
    // none. So the handlers look at `m_sel_user` first: it is null once the battle has ended.
    return dynamic_cast<Battle&>(GetBattle());
}

void BattleroomListCtrl::OnListRightClick(wxListEvent& event)
{
    LOG_ENTRY();
    User* user = GetUserAt(event.GetIndex());
    if (!user)
        return;
    // The handlers get only an id, so this has to be set before the menu opens. It stays set when
    // the menu closes.
    m_sel_user = user;

    const bool bot = user->GetBattleStatus().IsBot();
    wxLogMessage(bot ? "Bot" : "User");
    FillSideMenu();
    // The item flips itself when it is picked, so it has to start from the present state for
    // `OnSpecSelect` to read the wish: a spectator's tick goes, and `false` is passed on.
    m_spec_item->Check(!bot && user->GetBattleStatus().spectator);
    m_spec_item->Enable(!bot);
    m_popup->Enable(BRLIST_RING, !bot);
    // The entry is enabled for every bot, and for everybody but the player himself.
    m_popup->Enable(BRLIST_KICK, bot || !m_ui.IsOwnUser(*user));

    wxLogMessage("Popup");
    m_popup->EnableItems(!bot, user->GetNick());
    PopupMenu(m_popup.get());
    wxLogMessage("Done");
}

// A bot has nobody to answer, so only a person's row opens a chat.
void BattleroomListCtrl::OnActivateItem(wxListEvent& event)
{
    User* user = GetUserAt(event.GetIndex());
    if (!user || user->GetBattleStatus().IsBot())
        return;
    m_ui.GetMainWindow().OpenPrivateChat(*user, true);
}

void BattleroomListCtrl::OnTeamSelect(wxCommandEvent& event)
{
    LOG_ENTRY();
    if (m_sel_user)
        GetOnlineBattle().ForceTeam(*m_sel_user, event.GetId() - BRLIST_TEAM);
}

void BattleroomListCtrl::OnAllySelect(wxCommandEvent& event)
{
    LOG_ENTRY();
    if (m_sel_user)
        GetOnlineBattle().ForceAlly(*m_sel_user, event.GetId() - BRLIST_ALLY);
}

void BattleroomListCtrl::OnSideSelect(wxCommandEvent& event)
{
    LOG_ENTRY();
    if (m_sel_user)
        GetOnlineBattle().ForceSide(*m_sel_user, event.GetId() - BRLIST_SIDE);
}

void BattleroomListCtrl::OnColourSelect(wxCommandEvent&)
{
    LOG_ENTRY();
    if (!m_sel_user)
        return;
    const wxColour colour =
        GetColourFromUser(&m_ui.GetMainWindow(), m_sel_user->GetBattleStatus().colour, _("Choose color"));
    // Other events are handled while the question is open, and the user may leave or the battle
    // end, so `m_sel_user` is looked at again. An invalid colour changes nothing.
    if (colour.IsOk() && m_sel_user)
        GetOnlineBattle().ForceColour(*m_sel_user, colour);
}

void BattleroomListCtrl::OnHandicapSelect(wxCommandEvent&)
{
    LOG_ENTRY();
    if (!m_sel_user)
        return;
    const long handicap = wxGetNumberFromUser(_("Please enter a value between 0 and 100"), _("Set Resource Bonus"), "",
                                              m_sel_user->GetBattleStatus().handicap, 0, 100, &m_ui.GetMainWindow());
    // A cancelled question gives -1. That lies outside the range, so 0 still counts as an answer.
    if (handicap != -1 && m_sel_user)
        GetOnlineBattle().SetHandicap(*m_sel_user, handicap);
}

void BattleroomListCtrl::OnSpecSelect(wxCommandEvent&)
{
    LOG_ENTRY();
    if (m_sel_user)
        GetOnlineBattle().ForceSpectator(*m_sel_user, m_spec_item->IsChecked());
}

void BattleroomListCtrl::OnKickPlayer(wxCommandEvent&)
{
    LOG_ENTRY();
    if (m_sel_user)
        GetOnlineBattle().KickPlayer(*m_sel_user);
}

void BattleroomListCtrl::OnRingPlayer(wxCommandEvent&)
{
    LOG_ENTRY();
    if (m_sel_user)
        GetOnlineBattle().GetServer().Ring(m_sel_user->GetNick());
}

void BattleroomListCtrl::OnUserMenuCreateGroup(wxCommandEvent&)
{
    // A copy of the nick: he may leave the lobby during the question.
    if (m_sel_user)
        QN_GENERIC::CreateGroupForUser(wxString(m_sel_user->GetNick()));
}

void BattleroomListCtrl::OnUserMenuDeleteFromGroup(wxCommandEvent&)
{
    if (m_sel_user)
        useractions().RemoveUser(m_sel_user->GetNick());
}

void BattleroomListCtrl::OnUserMenuAddToGroup(wxCommandEvent& event)
{
    // The groups' ids follow each other from `ID_FIRST_GROUP`, so the difference is the group's
    // place.
    if (m_sel_user)
        useractions().AddUserToGroup(m_popup->GetGroupByEvtID(event.GetId() - m_popup->ID_FIRST_GROUP),
                                     m_sel_user->GetNick());
}
