/*
 * Keeps the notebook of the "Multiplayer" page: the list of battles is there from the start, and
 * four more pages come and go with a battle. `JoinBattle` first closes the pages of an earlier
 * battle and then opens the new ones, and their pointers are null in between. News about the
 * battle goes through `Tell`, which skips a page that isn't open, so callers needn't know whether
 * the player is in a battle. Changed options are collected and shown together from the event loop.
 */
#include "mainwindow/main_join_battle_tab.h"

#include "base/checks.h"
#include "battle/battle.h"
#include "battlelist/battle_list_tab.h"
#include "battleroom/battle_map_tab.h"
#include "battleroom/battle_options_tab.h"
#include "battleroom/battle_room_tab.h"
#include "battleroom/battleroom_mm_options_tab.h"
#include "chat/chat_panel.h"
#include "common/guarded.h"
#include "common/player_writing.h"
#include "common/resource_pictures.h"
#include "controls/art/qn_art_provider.h"
#include "controls/aui_manager.h"
#include "controls/notebook_pages.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/aui/auibook.h>
#include <wx/sizer.h>
#include <wx/toplevel.h>

namespace
{
/// Calls a method of a battle's page, if it is open.
template <typename Page, typename Method>
void Tell(Page* page, Method method, const auto&... arguments)
{
    // Each page has a `Guarded` call of its own, so that a failure in one doesn't keep the next
    // `Tell` from running. A null page is normal here: it means that the player is in no battle.
    if (page)
        Guarded([&] { (page->*method)(arguments...); });
}
} // namespace

MainJoinBattleTab::MainJoinBattleTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent), m_ui(ui)
{
    RegisterPane(*this, "mainjoinbattletab");

    m_tabs = new wxAuiNotebook(this, wxID_HIGHEST, wxDefaultPosition, wxDefaultSize,
                               wxAUI_NB_TOP | wxAUI_NB_TAB_SPLIT | wxAUI_NB_TAB_MOVE | wxAUI_NB_TAB_EXTERNAL_MOVE |
                                   wxAUI_NB_SCROLL_BUTTONS);
    m_tabs->SetArtProvider(new QNArtProvider);
    KeepFocusInSight(*m_tabs);
    LeadClicksIntoPage(*m_tabs);

    m_list_tab = new BattleListTab(m_tabs, m_ui);
    m_tabs->AddPage(m_list_tab, _("Battle list"), true, ResourceBitmap("multiplayer/battle_list.png"));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_tabs, wxSizerFlags(1).Expand());
    SetScrollRate(3, 3);
    SetSizer(sizer);
}

BattleListTab& MainJoinBattleTab::GetBattleListTab() const
{
    // The list is created in the constructor and stays, so a null here is an error in the program.
    // The getters below use the other assertion, since their pages are missing whenever there is
    // no battle.
    ASSERT_LOGIC(m_list_tab, "m_list_tab = 0");
    return *m_list_tab;
}

BattleRoomTab& MainJoinBattleTab::GetBattleRoomTab() const
{
    ASSERT_EXCEPTION(m_battle_tab, "m_battle_tab == 0");
    return *m_battle_tab;
}

BattleMapTab& MainJoinBattleTab::GetBattleMapTab() const
{
    ASSERT_EXCEPTION(m_map_tab, "m_map_tab == 0");
    return *m_map_tab;
}

BattleroomMMOptionsTab& MainJoinBattleTab::GetMMOptionsTab() const
{
    ASSERT_EXCEPTION(m_mm_opts_tab, "m_mm_opts_tab == 0");
    return *m_mm_opts_tab;
}

BattleOptionsTab& MainJoinBattleTab::GetOptionsTab() const
{
    ASSERT_EXCEPTION(m_opts_tab, "m_opts_tab == 0");
    return *m_opts_tab;
}

Battle* MainJoinBattleTab::GetCurrentBattle() const
{
    // The window keeps no pointer to the battle itself but asks the room, so the answer is null as
    // soon as the room is closed.
    return m_battle_tab ? &m_battle_tab->GetBattle() : nullptr;
}

ChatPanel* MainJoinBattleTab::GetActiveChatPanel() const
{
    return m_battle_tab && m_tabs->GetCurrentPage() == m_battle_tab ? &m_battle_tab->GetChatPanel() : nullptr;
}

void MainJoinBattleTab::JoinBattle(Battle& battle)
{
    // This has to be asked before `CloseRoom`, because removing the page in which the player
    // writes takes the focus away. If he is writing, the room opens behind the current page.
    const bool comes_forward = !IsPlayerWriting(*this);
    // The pointers are about to be overwritten, and without this the old pages would stay in the
    // notebook with nobody to close them.
    CloseRoom();
    m_battle_tab = new BattleRoomTab(m_tabs, m_ui, battle);
    m_tabs->AddPage(m_battle_tab, _("Battleroom"), comes_forward, ResourceBitmap("multiplayer/room.png"));
    m_map_tab = new BattleMapTab(m_tabs, m_ui, battle);
    // Only the room may come to the front; this page and the next two open behind it.
    m_tabs->AddPage(m_map_tab, _("Map"), false, ResourceBitmap("multiplayer/map.png"));
    m_mm_opts_tab = new BattleroomMMOptionsTab(battle, m_tabs);
    m_tabs->AddPage(m_mm_opts_tab, _("Options"), false, ResourceBitmap("multiplayer/options.png"));
    m_opts_tab = new BattleOptionsTab(m_tabs, m_ui, battle);
    m_tabs->AddPage(m_opts_tab, _("Unit Restrictions"), false, ResourceBitmap("multiplayer/options.png"));
    Refresh();
}

void MainJoinBattleTab::LeaveCurrentBattle()
{
    CloseRoom();
    // The focus may be on "Join" now: who was kicked while he wrote would join again with his next blank.
    m_list_tab->SelectNone();
}

void MainJoinBattleTab::CloseRoom()
{
    // Each pointer is null before its page begins to close, so whatever the closing sets off finds
    // no page instead of a half-closed one. The order is the reverse of that in `JoinBattle`.
    ClosePage(std::exchange(m_opts_tab, nullptr));
    ClosePage(std::exchange(m_mm_opts_tab, nullptr));
    ClosePage(std::exchange(m_map_tab, nullptr));
    ClosePage(std::exchange(m_battle_tab, nullptr));
}

void MainJoinBattleTab::ClosePage(BattlePage* page)
{
    // The first `JoinBattle` comes here with no pages at all.
    if (!page)
        return;
    // The page is cut off while it is still in the notebook, and only then removed.
    page->CutOff();
    RemovePage(*m_tabs, page);
}

/// Once for all that has arrived: the host may send a thousand start boxes, and for each a page would build its
/// controls anew.
void MainJoinBattleTab::UpdateBattleOption(const wxString& tag)
{
    // An empty set means that no call is waiting. The tags "a", "b", "a" lead to one call of
    // `ShowChangedOptions`, which shows two tags.
    if (m_changed_options.empty())
        CallAfter(&MainJoinBattleTab::ShowChangedOptions);
    m_changed_options.insert(tag);
}

void MainJoinBattleTab::ShowChangedOptions()
{
    // The set is emptied before the first page hears of it. A tag that arrives during the loop
    // goes into the new set and orders a call of its own, and the loop doesn't run over a set that
    // changes. The tags come in sorted order, not in that of their arrival.
    for (const wxString& tag : std::exchange(m_changed_options, {}))
    {
        Tell(m_battle_tab, &BattleRoomTab::UpdateBattleOption, tag);
        Tell(m_map_tab, &BattleMapTab::UpdateBattleOption, tag);
        Tell(m_opts_tab, &BattleOptionsTab::UpdateBattleOption, tag);
        Tell(m_mm_opts_tab, &BattleroomMMOptionsTab::UpdateBattleOption, tag);
    }
}

void MainJoinBattleTab::UpdateBattleInfo()
{
    Tell(m_battle_tab, &BattleRoomTab::UpdateBattleInfo);
    Tell(m_map_tab, &BattleMapTab::Update);
}

void MainJoinBattleTab::BattleUserUpdated(const User& user)
{
    Tell(m_battle_tab, &BattleRoomTab::UpdateUser, user);
    Tell(m_map_tab, &BattleMapTab::UpdateUser, user);
}

void MainJoinBattleTab::ReloadPresetList()
{
    Tell(m_battle_tab, &BattleRoomTab::UpdatePresetList);
    Tell(m_mm_opts_tab, &BattleroomMMOptionsTab::UpdatePresetList);
}

void MainJoinBattleTab::Update()
{
    // This overrides a method of wxWidgets that repaints at once, so the base class still has to
    // do its part.
    wxScrolledWindow::Update();
    // The pointer is null until the constructor has built the list.
    if (m_list_tab)
        m_list_tab->UpdateList();
    Tell(m_battle_tab, &BattleRoomTab::SortPlayerList);
}

void MainJoinBattleTab::SetFocus()
{
    if (!dynamic_cast<wxTopLevelWindow&>(*wxGetTopLevelParent(this)).IsActive())
        return;
    // With the room in front the focus goes to its chat, so that the player can write at once.
    if (ChatPanel* panel = GetActiveChatPanel())
        panel->SetFocus();
    else
        wxScrolledWindow::SetFocus();
}

void MainJoinBattleTab::OnConnected()
{
    GetBattleListTab().SetFilterActive(settings().GetBattleFilterActive());
}

void MainJoinBattleTab::OnGarvikReloaded()
{
    LOG_ENTRY();
    GetBattleListTab().OnGarvikReloaded();
    wxLogMessage("Battle list tab reloaded");
    Tell(m_battle_tab, &BattleRoomTab::OnGarvikReloaded);
    Tell(m_map_tab, &BattleMapTab::OnGarvikReloaded);
    wxLogMessage("Battle list tab reloaded");
}
