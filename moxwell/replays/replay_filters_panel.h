#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/replays/replay_filters.h"

class ListCell;
class VirtualDrawTree;

/// The top of the replays window: the controls for `ReplayFilterSettings`, and its presets. It starts collapsed, with
/// the filters of the default preset.
class ReplayFiltersPanel
{
public:
    /// Docks itself. `on_change` runs whenever other replays may pass.
    ReplayFiltersPanel(wxWindow* parent, Handler on_change);

    wxPanel* const TopPanel;
    wxNotebook* const Tabs;
    wxCheckBox* const EnableFilters;

private:
    struct NumberControls
    {
        wxCheckBox* box;
        wxButton* sign;
        wxSpinCtrl* value;
    };

    wxCheckBox* NewFlagBox(wxWindow* parent, bool TReplayFilterSettings::*member);
    wxSizer* CreateFlagFilters(wxWindow* page);
    wxSizer* CreateNumberFilters(wxWindow* page);
    wxSizer* CreateTextFilters(wxWindow* page);
    void CreateTextFilterList(wxWindow* page);
    void CreatePresetsPage();
    void SetExpanded(bool expanded);

    /// Puts the settings into the controls.
    void UpdateReplayFilters();
    /// The player has changed a filter.
    void FiltersUpdated();
    void TakeNumberFilter(size_t index);

    void AddTextFilter();
    void RemoveTextFilters(const std::vector<int>& rows);
    void ClearTextFilters();
    void ToggleTextFilter(int row);
    void ListTextFilters();
    void DrawTextFilter(ListCell& cell) const;

    void PresetClick();
    void LoadPreset(const wxString& name);
    void SavePreset();
    void DeletePreset(int index);
    void ClearPresets();

    const Handler m_on_change;
    wxButton* m_arrow = nullptr;
    std::vector<std::pair<wxCheckBox*, bool TReplayFilterSettings::*>> m_flag_boxes;
    /// In the order of `ReplayNumberFields`.
    std::vector<NumberControls> m_numbers;

    wxChoice* m_text_type = nullptr;
    wxRadioButton* m_contains = nullptr;
    wxTextCtrl* m_text_value = nullptr;
    VirtualDrawTree* m_text_list = nullptr;
    /// For each row an index into `TextFilters`.
    std::vector<size_t> m_text_rows;
    int m_sort_column;
    bool m_is_ascending = true;

    wxTextCtrl* m_preset_name = nullptr;
    wxListBox* m_presets = nullptr;
};
