#pragma once

#include "battleroom/battle_page.h"
#include "battleroom/option_control.h"
#include "controls/tip_window.h"

#include <wx/weakref.h>

#include <array>
#include <map>

class IBattle;
class PresetChoice;
class wxStaticBoxSizer;

/// The "Options" page of a battle, online or alone: a control for each option of the game and of the map, named by
/// the option's tag, and the presets above them. Only the host can change anything.
class BattleroomMMOptionsTab : public BattlePage
{
public:
    enum Id
    {
        LoadPresetId = 5999,
        SavePresetId,
        DeletePresetId,
        DefaultPresetId,
        PresetChoiceId
    };

    BattleroomMMOptionsTab(IBattle& battle, wxWindow* parent);

    /// Makes the controls of one scope anew: another game or map has other options.
    void OnReloadControls(int scope);
    void ReloadAllControls();
    void UpdateBattleOption(const wxString& tag);
    void UpdatePresetList();

private:
    /// Everything of one scope is on one panel, which is replaced as a whole.
    struct ScopeBox
    {
        wxStaticBoxSizer* frame = nullptr;
        wxWindow* panel = nullptr;
        std::map<wxString, OptionControl> controls; ///< by key
    };

    // battleroom_mm_options_tab.cpp
    void BuildSectionControls(int scope);
    void BuildGroupControls(const wxString& group, wxWindow* parent, wxSizer& target, int scope);
    void AddOption(const OptionEntry& option, const OptionControl& control, wxSizer& grid, int scope);
    wxWindow* MakeInfoButton(const OptionControl& control);
    void ShowOptionDescription(wxWindow& button, const wxString& description);
    void HideOptionDescription();
    const OptionControl* FindControl(int scope, const wxString& key) const;
    void ApplyChange(int scope, const wxString& key);

    // battleroom_mm_options_presets.cpp
    wxSizer* BuildPresetBox();
    void LoadSelectedPreset(wxCommandEvent& event);
    void SaveAsPreset(wxCommandEvent& event);
    void DeleteChosenPreset(wxCommandEvent& event);
    void ChooseModDefaultPreset(wxCommandEvent& event);

    IBattle& m_battle;
    PresetChoice* m_preset_choice = nullptr;
    /// For `ScopeGame` and `ScopeMap`.
    std::array<ScopeBox, 2> m_boxes;
    wxWeakRef<QNTipWindow> m_description;
};
