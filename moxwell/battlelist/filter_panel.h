#pragma once

#include "moxwell/battlelist/battle_filters.h"
#include "moxwell/filters/filter_presets.h"
#include "moxwell/filters/text_filter_list.h"

class TMainForm;

/// The panel below the list of battles: the filters on one page, their presets on the other.
class FilterPanel : public wxPanel
{
public:
    FilterPanel(wxWindow& parent, TMainForm& form);

    const TBattleFilters& Filters() const { return m_filters; }
    void SetFilters(TBattleFilters filters);
    void AddTextFilter(const TFilterText& filter);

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
    void MakePresetsPage();

    /// Shows the filters in the controls.
    void UpdateFilters();
    /// After each change by the player.
    void FiltersUpdated();

    void AddToFilterListButtonClick();

    TMainForm& m_form;
    TBattleFilters m_filters;

    std::vector<std::pair<wxCheckBox*, bool TBattleFilters::*>> m_kind_boxes;
    std::vector<NumberControls> m_number_controls;
    wxChoice* m_type_choice;
    wxRadioButton* m_contains_radio;
    wxTextCtrl* m_value_edit;
    TextFilterList* m_filter_list;

    std::unique_ptr<FilterPresets> m_presets;
};
