#pragma once

#include <wx/scrolwin.h>

class Battle;
class BattleListCtrl;
class BattleListFilter;
class IBattle;
class MapCtrl;
class NickListCtrl;
class Ui;
class User;
class wxCheckBox;
class wxListEvent;
class wxStaticLine;
class wxStaticText;
class wxToggleButton;

/// The "Battle list" page: the open battles, their filter, an info row about the selected one, and the ways into a
/// battle. It points at the server's battles and users, so `Ui` tells it of each before it goes.
///
/// A battle has a row exactly while `IBattle::IsInBattleList` says so.
class BattleListTab : public wxScrolledWindow
{
public:
    BattleListTab(wxWindow* parent, Ui& ui);
    ~BattleListTab() override;

    /// Unless it has a row, or the filter hides it.
    void AddBattle(IBattle& battle);
    void RemoveBattle(IBattle& battle);
    /// Adds, removes or repaints its row, as the filter says.
    void UpdateBattle(IBattle& battle);
    void RemoveAllBattles();
    void UpdateAllBattles();
    /// Sorts the rows, if any has changed.
    void UpdateList();
    void SelectNone();
    void UpdateHighlights();
    void UserUpdated(const User& user);

    void SetFilterActive(bool active);
    void OnGarvikReloaded();

    /// Joins, after all that has to be checked and asked. The battle may be gone afterwards.
    void TryJoinBattle(Battle& battle);

private:
    wxSizer* BuildInfoRow();
    wxSizer* BuildButtonRow();

    /// Fills the info row; null empties it.
    void SelectBattle(IBattle* battle);
    void ShowInfoPanel(bool show);
    void UpdateCounter();
    void Rearrange();

    void OnSelect(wxListEvent& event);
    void OnFilterActiveClicked(wxCommandEvent& event);
    void OnFilterToggled(wxCommandEvent& event);
    void OnInfoToggled(wxCommandEvent& event);
    void OnSize(wxSizeEvent& event);

    // battle_list_tab_flows.cpp
    void OnJoinClicked(wxCommandEvent& event);
    void OnListActivated(wxListEvent& event);
    void OnHostClicked(wxCommandEvent& event);
    void JoinSelectedBattle();

    Ui& m_ui;
    /// The battle of the info row. It stays when its row is deselected.
    IBattle* m_selected_battle = nullptr;
    bool m_counter_update_pending = false;
    /// For which the info row was last shown or hidden.
    wxSize m_size;

    BattleListCtrl* m_battle_list;
    wxSizer* m_info_row;
    MapCtrl* m_map_view;
    wxStaticText* m_map_cell;
    wxStaticText* m_mod_cell;
    wxStaticText* m_players_cell;
    wxStaticText* m_spectators_cell;
    NickListCtrl* m_player_list;
    BattleListFilter* m_filter_panel;
    wxStaticLine* m_separator;
    wxToggleButton* m_info_button;
    wxCheckBox* m_filter_active_box;
    wxStaticText* m_count_label;
};
