#pragma once

#include "battleroom/battle_page.h"
#include "battleroom/turned_choice.h"

#include <wx/menu.h>

#include <map>

class Battle;
class BattleroomListCtrl;
class ChatPanel;
class ColorButton;
class MapChoice;
class MapCtrl;
class PresetChoice;
class ShortTextListCtrl;
class Ui;
class User;
class wxBitmapComboBox;
class wxCheckBox;
class wxComboBox;
class wxListEvent;
class wxToggleButton;

/// The "Battleroom" page of the battle that the player has joined or hosts: its members and their chat, his own part
/// in the game, the map and the options at a glance, and the host's buttons. A control only asks the battle; what the
/// page shows changes when the server has answered.
class BattleRoomTab : public BattlePage
{
public:
    enum Id
    {
        LeaveId = 5999,
        ReadyId,
        LockId,
        LockBalanceId,
        ManagePlayersId,
        SpectatorId,
        TeamId,
        AllyId,
        ColourId,
        SideId,
        StartId,
        AddBotId,
        BalanceAlliancesId,
        BalanceTeamsId,
        FixColoursId,
        PresetChoiceId,
        AutoHostId,
        AutoLockId,
        SavePresetId,
        DeletePresetId,
        DefaultPresetId,
        BrowseMapId,
        MapChoiceId,
        OptionListId
    };

    BattleRoomTab(wxWindow* parent, Ui& ui, Battle& battle);

    Battle& GetBattle() const { return m_battle; }
    ChatPanel& GetChatPanel() const;
    /// When its page is selected: what is typed then goes to the chat.
    void SetFocus() override;
    bool Layout() override;

    // What has happened. People and bots alike are users here.
    void OnUserJoined(User& user);
    void OnUserLeft(const User& user);
    void UpdateUser(const User& user);
    void UpdateBattleOption(const wxString& tag);
    void UpdateBattleInfo();
    void OnGarvikReloaded();
    void UpdatePresetList();
    void UpdateHighlights();
    void SortPlayerList();

private:
    // battle_room_layout.cpp
    wxWindow* CreatePlayersAndChat();
    wxSizer* CreateOwnStatusRow(wxWindow* parent);
    wxSizer* CreateInfoColumn();
    void CreateOptionList();
    wxSizer* CreatePresetBox();
    wxSizer* CreateButtonRow();
    void CreatePlayerManagementMenu();

    // battle_room_tab.cpp
    void OnCutOff() override;
    void FillSideChoice();
    void ShowOwnStatus();
    void ShowMap();
    void ShowMapFacts();
    wxString FindMapHash();
    wxString FindGameHash();
    void FillOptionList();
    void RemoveOptionRows(long first_row);
    void AddOptionRows(int scope);
    void ShowOption(long row, int scope, const wxString& key);

    // battle_room_actions.cpp
    void OnLeave(wxCommandEvent& event);
    void OnStart(wxCommandEvent& event);
    void OnAddBot(wxCommandEvent& event);
    void OnImReady(wxCommandEvent& event);
    void OnSpectator(wxCommandEvent& event);
    void OnTeamSel(wxCommandEvent& event);
    void OnAllySel(wxCommandEvent& event);
    void OnColourSel(wxCommandEvent& event);
    void OnSideSel(wxCommandEvent& event);
    void OnPresetSel(wxCommandEvent& event);
    void OnSavePreset(wxCommandEvent& event);
    void OnDeletePreset(wxCommandEvent& event);
    void OnSetModDefaultPreset(wxCommandEvent& event);
    void OnMapBrowse(wxCommandEvent& event);
    void OnMapSelect(wxCommandEvent& event);
    void OnAutoHost(wxCommandEvent& event);
    void OnAutoLock(wxCommandEvent& event);
    void OnLock(wxCommandEvent& event);
    void OnManagePlayers(wxCommandEvent& event);
    void OnLockBalance(wxCommandEvent& event);
    void OnBalanceAlliances(wxCommandEvent& event);
    void OnBalanceTeams(wxCommandEvent& event);
    void OnFixColours(wxCommandEvent& event);
    void OnOptionActivate(wxListEvent& event);

    Ui& m_ui;
    Battle& m_battle;

    /// Where each option stands in `m_options_list`, by its tag. The map's options are the last rows.
    std::map<wxString, long> m_option_rows;
    long m_map_options_row = 0;
    // The editions whose options are shown. What is missing may be downloaded while the room is open, or be replaced.
    wxString m_map_hash;
    wxString m_game_hash;

    BattleroomListCtrl* m_players = nullptr;
    ChatPanel* m_chat = nullptr;
    wxComboBox* m_team_choice = nullptr;
    wxComboBox* m_ally_choice = nullptr;
    ColorButton* m_colour_button = nullptr;
    wxBitmapComboBox* m_side_choice = nullptr;
    wxCheckBox* m_spectator_check = nullptr;
    wxCheckBox* m_ready_check = nullptr;
    MapCtrl* m_minimap = nullptr;
    MapChoice* m_map_choice = nullptr;
    ShortTextListCtrl* m_options_list = nullptr;
    PresetChoice* m_preset_choice = nullptr;
    wxToggleButton* m_autohost_toggle = nullptr;
    wxToggleButton* m_autolock_toggle = nullptr;
    wxToggleButton* m_locked_toggle = nullptr;
    wxMenu m_player_mgmt_menu;

    /// Among those of the player's own status.
    TurnedChoice m_turned_choice;

    wxDECLARE_EVENT_TABLE();
};
