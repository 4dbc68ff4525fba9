#pragma once

#include "battlelist/battle_filter_rule.h"
#include "settings/battle_list_filter_values.h"

#include <wx/scrolwin.h>

class BattleListTab;

/// The panel in which the player says which battles he wants to see. It starts with the stored values, and inactive.
class BattleListFilter : public wxScrolledWindow
{
public:
    /// The owner hears of every change while the filter is active; it may be null.
    BattleListFilter(wxWindow* parent, wxWindowID id, BattleListTab* owner, const wxPoint& position = wxDefaultPosition,
                     const wxSize& size = wxDefaultSize, long style = wxHSCROLL | wxTAB_TRAVERSAL);

    bool GetActive() const { return m_active; }
    void SetActive(bool active);
    /// Whether the battle is to be shown. An inactive filter lets all pass.
    bool FilterBattle(const IBattle& battle) const { return !m_active || m_rule.Accepts(battle); }
    void SaveFilterValues() const;

private:
    // Each of these adds controls that keep one criterion of `m_rule` and its place in `m_values` up to date.
    void AddText(wxSizer& grid, const wxString& label, wxString& value, TextFilter& filter);
    void AddBox(wxSizer& row, const wxString& label, bool& value, bool& criterion);
    void AddCount(wxSizer& grid, const wxString& label, int lowest, int highest, wxString& sign, wxString& index,
                  BattleFilterRule::CountTest& test);

    wxSizer* BuildGrid();
    wxSizer& AddBoxRow(wxSizer& grid, const wxString& label = {});
    void OnChange();

    BattleListTab* const m_owner;
    bool m_active = false;
    BattleListFilterValues m_values;
    BattleFilterRule m_rule;
};
