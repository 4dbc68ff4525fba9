#pragma once

#include "battleroom/battle_page.h"

class Battle;
class MapChoice;
class MapCtrl;
class Ui;
class User;
class wxListCtrl;
class wxRadioBox;

/// The "Map" page of an online battle: the large minimap, facts about the map, and how start positions are chosen.
/// The host changes map and start boxes here; everybody else can suggest a map.
class BattleMapTab : public BattlePage
{
public:
    enum Id
    {
        MapChoiceId = 5999,
        BrowseId,
        StartTypeId
    };

    BattleMapTab(wxWindow* parent, Ui& ui, Battle& battle);

    /// Shows the battle's map anew.
    void Update() override;
    void UpdateUser(const User& user);
    void UpdateBattleOption(const wxString& tag);
    void OnGarvikReloaded();

private:
    void CreateFactList();
    void ShowStartType();
    void ShowFacts();
    void OnCutOff() override;

    void OnMapSelect(wxCommandEvent& event);
    void OnMapBrowse(wxCommandEvent& event);
    void OnStartTypeSelect(wxCommandEvent& event);

    Ui& m_ui;
    Battle& m_battle;
    MapCtrl* m_minimap = nullptr;
    MapChoice* m_map_choice = nullptr;
    wxListCtrl* m_facts = nullptr;
    /// The last one to be made.
    wxRadioBox* m_start_type = nullptr;
};
