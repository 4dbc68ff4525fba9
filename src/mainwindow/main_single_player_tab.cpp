/*
 * Holds the single player notebook and makes its three pages only when something first needs them.
 * The constructor sets up the empty notebook; showing the page or calling one of the getters then
 * runs CreatePages. News from the battle goes through the getters, so it can create the pages as
 * well, while ReloadPresetList and OnGarvikReloaded leave pages alone that don't exist yet.
 */
#include "mainwindow/main_single_player_tab.h"

#include "base/checks.h"
#include "battleroom/battle_options_tab.h"
#include "battleroom/battleroom_mm_options_tab.h"
#include "common/guarded.h"
#include "common/resource_pictures.h"
#include "controls/art/qn_art_provider.h"
#include "controls/aui_manager.h"
#include "controls/notebook_pages.h"
#include "singleplayer/single_player_tab.h"

#include <wx/aui/auibook.h>
#include <wx/sizer.h>

MainSinglePlayerTab::MainSinglePlayerTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent), m_ui(ui)
{
    RegisterPane(*this, "mainsingleplayertab");

    m_tabs = new wxAuiNotebook(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                               wxAUI_NB_TOP | wxAUI_NB_TAB_SPLIT | wxAUI_NB_TAB_MOVE | wxAUI_NB_TAB_EXTERNAL_MOVE |
                                   wxAUI_NB_SCROLL_BUTTONS);
    m_tabs->SetArtProvider(new QNArtProvider);
    KeepFocusInSight(*m_tabs);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_tabs, wxSizerFlags(1).Expand());
    SetScrollRate(3, 3);
    SetSizer(sizer);
}

void MainSinglePlayerTab::CreatePages()
{
    // The game page stands for all three: once it is set, later calls do nothing.
    if (m_sp_tab)
        return;
    const wxBitmap sheet = ResourceBitmap("multiplayer/options.png");
    // This page comes first because the two others are given its battle.
    m_sp_tab = new SinglePlayerTab(m_tabs, m_ui, *this);
    m_tabs->AddPage(m_sp_tab, _("Game"), true);
    m_mm_opts_tab = new BattleroomMMOptionsTab(m_sp_tab->GetBattle(), m_tabs);
    m_tabs->AddPage(m_mm_opts_tab, _("Options"), false, sheet);
    m_opts_tab = new BattleOptionsTab(m_tabs, m_ui, m_sp_tab->GetBattle());
    m_tabs->AddPage(m_opts_tab, _("Unit Restrictions"), false, sheet);
}

bool MainSinglePlayerTab::Show(bool show)
{
    // A call that hides the page creates nothing.
    if (show)
        CreatePages();
    return wxScrolledWindow::Show(show);
}

SinglePlayerTab& MainSinglePlayerTab::GetSinglePlayerTab()
{
    CreatePages();
    ASSERT_EXCEPTION(m_sp_tab, "m_sp_tab == 0");
    return *m_sp_tab;
}

BattleroomMMOptionsTab& MainSinglePlayerTab::GetMMOptionsTab()
{
    CreatePages();
    // CreatePages sets this pointer later than the game page's, so a call that comes in between is
    // stopped here.
    ASSERT_EXCEPTION(m_mm_opts_tab, "m_mm_opts_tab == 0");
    return *m_mm_opts_tab;
}

BattleOptionsTab& MainSinglePlayerTab::GetOptionsTab()
{
    CreatePages();
    ASSERT_EXCEPTION(m_opts_tab, "m_opts_tab == 0");
    return *m_opts_tab;
}

void MainSinglePlayerTab::UpdateMinimap()
{
    Guarded([this] { GetSinglePlayerTab().UpdateMinimap(); });
}

void MainSinglePlayerTab::ReloadRestrictions()
{
    Guarded([this] { GetOptionsTab().ReloadRestrictions(); });
}

void MainSinglePlayerTab::ReloadMapOptions()
{
    Guarded([this] { GetMMOptionsTab().OnReloadControls(ScopeMap); });
}

void MainSinglePlayerTab::ReloadModOptions()
{
    Guarded([this] { GetMMOptionsTab().OnReloadControls(ScopeGame); });
}

void MainSinglePlayerTab::UpdateBattleOption(const wxString& tag)
{
    // Each call has its own guard: with one around both, an exception from the first would skip
    // the second.
    Guarded([&] { GetSinglePlayerTab().UpdatePresetOptions(tag); });
    Guarded([&] { GetOptionsTab().UpdateBattleOption(tag); });
}

void MainSinglePlayerTab::ReloadPresetList()
{
    // The pointer is tested directly, since GetMMOptionsTab would create the pages just to refresh
    // a list.
    if (m_mm_opts_tab)
        Guarded([this] { m_mm_opts_tab->UpdatePresetList(); });
}

void MainSinglePlayerTab::OnGarvikReloaded()
{
    LOG_ENTRY();
    if (!m_sp_tab)
        return;
    Guarded(
        [this]
        {
            // The battle takes up the new content before the lists and the minimap are reloaded.
            // All four steps share one guard, so an exception in one skips those after it.
            m_sp_tab->GetBattle().OnContentReloaded();
            wxLogMessage("Reloading map list");
            m_sp_tab->ReloadMaplist();
            wxLogMessage("Reloading mod list");
            m_sp_tab->ReloadModlist();
            wxLogMessage("Reloading minimap");
            m_sp_tab->UpdateMinimap();
        });
}
