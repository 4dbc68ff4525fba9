#pragma once

#include "moxwell/filters/filter_presets.h"
#include "moxwell/filters/text_filter_list.h"
#include "moxwell/replays/replay_filters.h"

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
    void CreatePresetsPage();
    void SetExpanded(bool expanded);

    /// Puts the settings into the controls.
    void UpdateReplayFilters();
    /// The player has changed a filter.
    void FiltersUpdated();
    void TakeNumberFilter(size_t index);

    void AddTextFilter();
    void LoadPreset(const wxString& file);

    const Handler m_on_change;
    wxButton* m_arrow = nullptr;
    std::vector<std::pair<wxCheckBox*, bool TReplayFilterSettings::*>> m_flag_boxes;
    /// In the order of `ReplayNumberFields`.
    std::vector<NumberControls> m_numbers;

    wxChoice* m_text_type = nullptr;
    wxRadioButton* m_contains = nullptr;
    wxTextCtrl* m_text_value = nullptr;
    TextFilterList* m_text_list = nullptr;

    std::unique_ptr<FilterPresets> m_presets;
};
