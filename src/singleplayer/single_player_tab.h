#pragma once

#include "battle/single_player_battle.h"

#include <wx/scrolwin.h>

class ColorButton;
class MapChoice;
class MapCtrl;
class Ui;
class wxButton;
class wxCheckBox;
class wxChoice;

/// The "Game" page of the single player: map, game, bots and the "Start" button. It owns the battle.
/// Both choices end with an entry that stands for none.
class SinglePlayerTab : public wxScrolledWindow
{
public:
    enum Id
    {
        MapChoiceId = 5999,
        GameChoiceId,
        BrowseId,
        AddBotId,
        StartId = 6004,
        RandomStartId,
        SpectateId,
        ColourId
    };

    SinglePlayerTab(wxWindow* parent, Ui& ui, SinglePlayerBattlePage& main_page);
    ~SinglePlayerTab() override;

    SinglePlayerBattle& GetBattle() { return m_battle; }

    void UpdateMinimap();
    /// List what is installed now. A map or game that has gone is taken from the battle.
    void ReloadMaplist();
    void ReloadModlist();
    /// A preset may bring another map, and other start positions.
    void UpdatePresetOptions(const wxString& tag);

    /// By the place in the choice.
    void SelectMap(unsigned index);
    void SelectGame(unsigned index);
    /// Tells the player what is missing, or asks whether he can do without.
    bool IsSetupComplete();

private:
    wxSizer* BuildContentRow();
    wxSizer* BuildStartRow();
    void ShowHostMap();
    bool RequireGame() const;

    void OnMapBrowse(wxCommandEvent& event);
    void OnAddBotButton(wxCommandEvent& event);
    void OnStartButton(wxCommandEvent& event);
    void OnRandomStartToggle(wxCommandEvent& event);
    void OnSpectateToggle(wxCommandEvent& event);
    void OnColourButton(wxCommandEvent& event);

    Ui& m_ui;
    SinglePlayerBattle m_battle;
    /// The battle goes on listing the player under it when he takes the engine's name.
    const wxString m_listed_nick;
    MapCtrl* m_map_view = nullptr;
    MapChoice* m_map_choice = nullptr;
    wxChoice* m_game_choice = nullptr;
    wxButton* m_add_bot_button = nullptr;
    ColorButton* m_colour_button = nullptr;
    wxCheckBox* m_spectate_box = nullptr;
    wxCheckBox* m_random_start_box = nullptr;
};
