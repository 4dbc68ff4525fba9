#pragma once

#include "moxwell/battlelist/battle_filters.h"
#include "moxwell/forms/controls.h"

class ListCell;
class TMainForm;
class VirtualDrawTree;

/// The panel below the list of battles: the filters on one page, their presets on the other.
class FilterPanel : public wxPanel
{
public:
    FilterPanel(wxWindow& parent, TMainForm& form);

    const TBattleFilters& Filters() const { return m_filters; }
    void SetFilters(TBattleFilters filters);
    void AddTextFilter(const TFilterText& filter);
    /// Lists the presets that are stored, behind "default".
    void LoadPresets();

    static wxString PresetFile(const wxString& name);
    /// The filters as they were when the program last ended.
    static constexpr const char* default_preset = "default";

private:
    struct NumberControls
    {
        TFilterNumber TBattleFilters::*filter;
        wxCheckBox* box;
        wxButton* sign;
        wxSpinCtrl* value;
    };

    wxSizer* MakeKindBoxes(wxWindow* page);
    wxSizer* MakeNumberControls(wxWindow* page, const wxString& name, const wxString& caption,
                                TFilterNumber TBattleFilters::*filter);
    wxSizer* MakeTextControls(wxWindow* page);
    void MakeFilterList(wxWindow* page);
    void MakePresetsPage();

    /// Shows the filters in the controls.
    void UpdateFilters();
    void ListTextFilters();
    /// After each change by the player.
    void FiltersUpdated();

    void AddToFilterListButtonClick();
    void RemoveFromFilterListButtonClick();
    void ClearFilterListButtonClick();
    void ToggleTextFilter(int row);
    void FilterListHeaderClick(int column);

    void btSavePresetClick();
    void PresetListboxClick();
    void btDeletePresetClick();
    void btClearPresetClick();
    void DeletePreset(int row);

    TMainForm& m_form;
    TBattleFilters m_filters;

    std::vector<std::pair<wxCheckBox*, bool TBattleFilters::*>> m_kind_boxes;
    std::vector<NumberControls> m_number_controls;
    wxChoice* m_type_choice;
    wxRadioButton* m_contains_radio;
    wxTextCtrl* m_value_edit;
    VirtualDrawTree* m_filter_list;
    std::vector<TFilterText*> m_rows;
    int m_sort_column;
    bool m_sort_ascending = true;

    wxListBox* m_presets;
    wxTextCtrl* m_preset_name;
};
