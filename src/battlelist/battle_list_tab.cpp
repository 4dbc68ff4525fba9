/*
 * Runs the page with the battle list, the info row of the selected battle, the filter panel and
 * the buttons. News of a battle comes in through `AddBattle`, `UpdateBattle` and `RemoveBattle`,
 * of which the first two ask the filter; a change of the filter itself goes through
 * `UpdateAllBattles`. The flag `IsInBattleList` on a battle tells whether it has a row, and both
 * must change together. `m_selected_battle` points at a battle of the server, so it is cleared
 * before that battle leaves the list. Adding and removing leave sorting and counting to one
 * delayed call in `UpdateCounter`.
 */
#include "battlelist/battle_list_tab.h"

#include "base/checks.h"
#include "base/convert.h"
#include "battle/battle.h"
#include "battlelist/battle_list_ctrl.h"
#include "battlelist/battle_list_filter.h"
#include "chat/nick_list_ctrl.h"
#include "common/shorten.h"
#include "controls/aui_manager.h"
#include "controls/display_text.h"
#include "lobby/server.h"
#include "maps/map_ctrl.h"
#include "ui/ui.h"

#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>
#include <wx/tglbtn.h>

namespace
{
/// A page of this height or less has no room for the info row.
constexpr int low_page_height = 400;

/// The text takes the room that it is given: a long one neither moves nor covers its neighbours.
wxStaticText* MakeCell(wxWindow* parent, const wxString& text, long style = 0)
{
    auto* cell = new wxStaticText(parent, wxID_ANY, text, wxDefaultPosition, wxDefaultSize,
                                  style | wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
    cell->SetMinSize(wxSize(parent->FromDIP(60), cell->GetCharHeight()));
    return cell;
}
} // namespace

BattleListTab::BattleListTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent), m_ui(ui)
{
    RegisterPane(*this, "battlelisttab");

    m_battle_list = new BattleListCtrl(this, m_ui);
    // With large letters and the filter open, all below it has no room otherwise.
    m_battle_list->SetMinSize({-1, 4 * m_battle_list->GetCharHeight()});
    // The cells, map view and player list made here are what `SelectBattle` fills below, so this
    // has to come before that call.
    m_info_row = BuildInfoRow();
    // Its constructor already runs `OnChange`, but the panel starts inactive and so doesn't call
    // back into this half-built page.
    m_filter_panel = new BattleListFilter(this, wxID_ANY, this);
    m_filter_panel->Hide();
    m_separator = new wxStaticLine(this);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_battle_list, wxSizerFlags(1).Expand().Border(wxALL, 5));
    sizer->Add(m_info_row, wxSizerFlags().Expand());
    sizer->Add(m_filter_panel, wxSizerFlags().Expand());
    sizer->Add(m_separator, wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT | wxTOP, 5));
    sizer->Add(BuildButtonRow(), wxSizerFlags().Expand().Border(wxALL, 5));
    SetSizer(sizer);
    SetScrollRate(3, 3);
    SelectBattle(nullptr);

    // By id: the events of the player list come by here, too.
    Bind(wxEVT_LIST_ITEM_SELECTED, &BattleListTab::OnSelect, this, BattleListCtrl::ListId);
    Bind(wxEVT_LIST_ITEM_ACTIVATED, &BattleListTab::OnListActivated, this, BattleListCtrl::ListId);
    // Bound after the rows are built, as the handler uses the info button, which `BuildButtonRow`
    // makes.
    Bind(wxEVT_SIZE, &BattleListTab::OnSize, this);
}

BattleListTab::~BattleListTab()
{
    // An exception that left the destructor would end the program. The panel is still there, as
    // child windows are destroyed only after this body.
    try
    {
        m_filter_panel->SaveFilterValues();
    }
    catch (const GlobalDestroyedError&)
    {
        // The settings were saved before.
    }
}

wxSizer* BattleListTab::BuildInfoRow()
{
    m_map_view = new MapCtrl(this, 100, nullptr, m_ui, true, true, false, false);

    auto* grid = new wxFlexGridSizer(2, FromDIP(wxSize(10, 8)));
    grid->AddGrowableCol(1);
    // Each call fills one row of the two columns, caption and value, and returns the value's cell,
    // which `SelectBattle` writes to.
    const auto add_cell = [&](const wxString& caption)
    {
        grid->Add(new wxStaticText(this, wxID_ANY, caption));
        wxStaticText* cell = MakeCell(this, "");
        grid->Add(cell, wxSizerFlags().Expand());
        return cell;
    };
    m_map_cell = add_cell(_("Map:"));
    m_mod_cell = add_cell(_("Mod:"));
    m_players_cell = add_cell(_("Players:"));
    m_spectators_cell = add_cell(_("Spectators:"));

    m_player_list = new NickListCtrl(this, false, nullptr, true, "NickListCtrl", true);
    m_player_list->SetMinSize(FromDIP(wxSize(200, 100)));

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_map_view, wxSizerFlags().Border(wxALL, 5));
    row->Add(grid, wxSizerFlags(1).CentreVertical().Border(wxALL, 5));
    row->Add(m_player_list, wxSizerFlags(1).Expand().Border(wxALL, 5));
    return row;
}

wxSizer* BattleListTab::BuildButtonRow()
{
    auto* filter_button = new wxToggleButton(this, wxID_ANY, _(" Filter "));
    m_info_button = new wxToggleButton(this, wxID_ANY, _(" Battle infos "));
    m_filter_active_box = new wxCheckBox(this, wxID_ANY, _("Activated"));
    m_count_label = MakeCell(this, _("0 battles displayed"), wxALIGN_CENTRE_HORIZONTAL);
    auto* host_button = new wxButton(this, wxID_ANY, _("Host new..."));
    auto* join_button = new wxButton(this, wxID_ANY, _("Join"));

    filter_button->Bind(wxEVT_TOGGLEBUTTON, &BattleListTab::OnFilterToggled, this);
    m_info_button->Bind(wxEVT_TOGGLEBUTTON, &BattleListTab::OnInfoToggled, this);
    m_filter_active_box->Bind(wxEVT_CHECKBOX, &BattleListTab::OnFilterActiveClicked, this);
    host_button->Bind(wxEVT_BUTTON, &BattleListTab::OnHostClicked, this);
    join_button->Bind(wxEVT_BUTTON, &BattleListTab::OnJoinClicked, this);

    const wxSizerFlags flags = wxSizerFlags().CentreVertical().Border(wxRIGHT, 5);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(filter_button, flags);
    row->Add(m_info_button, flags);
    row->Add(m_filter_active_box, flags);
    row->Add(m_count_label, wxSizerFlags(flags).Proportion(1));
    row->Add(host_button, flags);
    row->Add(join_button, wxSizerFlags().CentreVertical());
    return row;
}

void BattleListTab::AddBattle(IBattle& battle)
{
    // The battles of a connection that has ended are deleted without another word.
    if (battle.IsInBattleList() || !m_ui.IsConnected() || !m_filter_panel->FilterBattle(battle))
        return;
    m_battle_list->AddBattle(battle);
    battle.SetInBattleList(true);
    m_battle_list->MarkDirtySort();
    UpdateCounter();
}

void BattleListTab::RemoveBattle(IBattle& battle)
{
    // Selection and info row let go of the battle while it still has its row. Otherwise
    // `m_selected_battle` could be left pointing at a battle that the server has deleted.
    if (&battle == m_selected_battle)
    {
        m_battle_list->ResetSelection();
        SelectBattle(nullptr);
    }
    m_battle_list->RemoveBattle(battle);
    battle.SetInBattleList(false);
    UpdateCounter();
}

void BattleListTab::UpdateBattle(IBattle& battle)
{
    // Four outcomes: a battle without a row may get one, one that no longer passes loses its row,
    // others are redrawn, and for the selected one the info row is filled again.
    if (!battle.IsInBattleList())
        return AddBattle(battle);
    if (!m_filter_panel->FilterBattle(battle))
        return RemoveBattle(battle);
    m_battle_list->UpdateBattle(battle);
    if (&battle == m_selected_battle)
        SelectBattle(&battle);
}

void BattleListTab::RemoveAllBattles()
{
    SelectBattle(nullptr);
    // The flags are reset while the rows still lead to the battles. A flag left set would make
    // `AddBattle` turn the battle away later.
    for (long row = 0; row < m_battle_list->GetItemCount(); ++row)
        m_battle_list->GetDataFromIndex(row)->SetInBattleList(false);
    m_battle_list->Clear();
    UpdateCounter();
}

/// In one pass: row by row it would take longer than the next keystroke in the filter.
void BattleListTab::UpdateAllBattles()
{
    if (!m_ui.IsConnected())
        return;
    std::vector<IBattle*> shown;
    for (Battle& battle : m_ui.GetServer().GetBattles())
    {
        // The flags are set before the list changes. The selection below is checked by them, and
        // so is cleared before `SetBattles` takes the row away.
        battle.SetInBattleList(m_filter_panel->FilterBattle(battle));
        if (battle.IsInBattleList())
            shown.push_back(&battle);
    }
    if (m_selected_battle && !m_selected_battle->IsInBattleList())
        SelectBattle(nullptr);
    m_battle_list->SetBattles(shown);
    // Rows that come back would stand at the end, and jump to their places seconds later.
    UpdateList();
    UpdateCounter();
}

void BattleListTab::UpdateList()
{
    m_battle_list->SortList();
}

void BattleListTab::SelectNone()
{
    m_battle_list->SelectNone();
    SelectBattle(nullptr);
}

void BattleListTab::UpdateHighlights()
{
    // "Highlighted only" asks the groups, too.
    if (m_filter_panel->GetActive())
        UpdateAllBattles();
    // Row colours come from the same groups, so the rows are drawn again even without an active
    // filter.
    m_battle_list->RefreshVisibleItems();
    m_player_list->RefreshVisibleItems();
}

void BattleListTab::UserUpdated(const User& user)
{
    if (m_selected_battle && user.GetBattle() == m_selected_battle)
        m_player_list->UserUpdated(user);
}

void BattleListTab::SetFilterActive(bool active)
{
    // This already brings the list up to date. `SetValue` on the box sends no event, so
    // `OnFilterActiveClicked` isn't called in return.
    m_filter_panel->SetActive(active);
    m_filter_active_box->SetValue(active);
    settings().SetBattleFilterActive(active);
}

void BattleListTab::OnGarvikReloaded()
{
    if (!m_ui.HasServer())
        return;
    // Renewed before the filter runs, as its tests for installed maps and mods ask `MapExists` and
    // `ModExists`.
    for (Battle& battle : m_ui.GetServer().GetBattles())
        battle.RefreshMapModExists();
    UpdateAllBattles();
    m_map_view->UpdateMinimap();
}

void BattleListTab::SelectBattle(IBattle* battle)
{
    // Also called with the battle that is already selected, to show its news: the player list is
    // emptied and filled again. Null leaves empty names, "0 / 0" and no players.
    m_selected_battle = battle;
    m_player_list->ClearUsers();
    if (battle)
        for (const User& user : *battle)
            if (!user.GetBattleStatus().IsBot())
                m_player_list->AddUser(user);

    // `SetLabelText` shows an ampersand in a name as it is; `SetLabel` would take it for the mark
    // of a shortcut key.
    m_map_cell->SetLabelText(battle ? MakeMapDisplayName(battle->GetHostMapName()) : wxString());
    m_mod_cell->SetLabelText(battle ? Shorten(battle->GetHostModName()) : wxString());
    m_players_cell->SetLabel(
        wxString::Format("%d / %d", battle ? battle->GetNumActivePlayers() : 0, battle ? battle->GetMaxPlayers() : 0));
    m_spectators_cell->SetLabel(IntToWxString(battle ? battle->GetSpectators() : 0));
    m_map_view->SetBattle(battle);
}

/// Once for all the battles of a login: a new label costs more than a new row. They also take their places then, not
/// seconds later below the mouse.
void BattleListTab::UpdateCounter()
{
    // The flag stays set from the first call until the delayed one runs: 500 battles added in one
    // go lead to one sort and one label.
    if (std::exchange(m_counter_update_pending, true))
        return;
    CallAfter(
        [this]
        {
            m_counter_update_pending = false;
            UpdateList();
            m_count_label->SetLabel(wxString::Format(_("%d battles displayed"), m_battle_list->GetItemCount()));
        });
}

void BattleListTab::ShowInfoPanel(bool show)
{
    GetSizer()->Show(m_info_row, show);
    GetSizer()->Show(m_separator, show);
    m_info_button->SetValue(show);
    Rearrange();
}

/// What doesn't fit into a small window can be scrolled to.
void BattleListTab::Rearrange()
{
    FitInside();
    Layout();
}

void BattleListTab::OnSelect(wxListEvent& event)
{
    LOG_ENTRY();
    SelectBattle(m_battle_list->GetDataFromIndex(event.GetIndex()));
}

void BattleListTab::OnFilterActiveClicked(wxCommandEvent&)
{
    const bool active = m_filter_active_box->GetValue();
    // Without a connection the click is undone: the box goes back to what it was, and neither
    // filter nor settings change.
    if (m_ui.IsConnected())
        SetFilterActive(active);
    else
        m_filter_active_box->SetValue(!active);
}

void BattleListTab::OnFilterToggled(wxCommandEvent& event)
{
    m_filter_panel->Show(event.IsChecked());
    Rearrange();
}

void BattleListTab::OnInfoToggled(wxCommandEvent& event)
{
    ShowInfoPanel(event.IsChecked());
}

void BattleListTab::OnSize(wxSizeEvent& event)
{
    // The base class needs the event, too. Below, a real change of size decides about the info row
    // anew, whatever its button said: a client height of 400 hides it, 401 shows it.
    event.Skip();
    // The event also comes when only the scroll bars change, or another page is chosen.
    if (std::exchange(m_size, GetSize()) != GetSize())
        ShowInfoPanel(GetClientSize().y > low_page_height);
}
