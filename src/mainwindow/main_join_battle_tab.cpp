#include "mainwindow/main_join_battle_tab.h"

#include "base/checks.h"
#include "battlelist/battle_list_tab.h"
#include "common/resource_pictures.h"
#include "controls/art/qn_art_provider.h"
#include "controls/aui_manager.h"
#include "lobby/server.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/aui/auibook.h>
#include <wx/sizer.h>

MainJoinBattleTab::MainJoinBattleTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent), m_ui(ui)
{
    RegisterPane(*this, "mainjoinbattletab");

    m_tabs = new wxAuiNotebook(this, wxID_HIGHEST, wxDefaultPosition, wxDefaultSize,
                               wxAUI_NB_TOP | wxAUI_NB_TAB_SPLIT | wxAUI_NB_TAB_MOVE | wxAUI_NB_TAB_EXTERNAL_MOVE |
                                   wxAUI_NB_SCROLL_BUTTONS);
    m_tabs->SetArtProvider(new QNArtProvider);

    m_list_tab = new BattleListTab(m_tabs, m_ui);
    m_tabs->AddPage(m_list_tab, _("Battle list"), true, ResourceBitmap("multiplayer/battle_list.png"));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_tabs, wxSizerFlags(1).Expand());
    SetScrollRate(3, 3);
    SetSizer(sizer);
}

BattleListTab& MainJoinBattleTab::GetBattleListTab() const
{
    ASSERT_LOGIC(m_list_tab, "m_list_tab = 0");
    return *m_list_tab;
}

Battle* MainJoinBattleTab::GetCurrentBattle() const
{
    const std::optional<int> id = m_ui.GetRoomBattleId();
    return id ? &m_ui.GetServer().GetBattle(*id) : nullptr;
}

void MainJoinBattleTab::LeaveCurrentBattle() {}

void MainJoinBattleTab::Update()
{
    wxScrolledWindow::Update();
    if (m_list_tab)
        m_list_tab->UpdateList();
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
}
