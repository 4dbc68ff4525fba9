/*
 * Builds the filter panel and keeps two records of what its controls say: `m_values`, the texts
 * and flags that are stored, and `m_rule`, the tests that battles are put to. `AddText`, `AddBox`
 * and `AddCount` make controls from a stored value, set the matching criterion from it at once and
 * bind a handler that renews both at each change. `OnChange` then has the owner look at all
 * battles again, though only while the filter is active.
 */
#include "battlelist/battle_list_filter.h"

#include "battlelist/battle_list_tab.h"
#include "controls/aui_manager.h"
#include "settings/settings.h"

#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace
{
constexpr int highest_rank = 7;
constexpr int most_players = 32;
} // namespace

BattleListFilter::BattleListFilter(wxWindow* parent, wxWindowID id, BattleListTab* owner, const wxPoint& position,
                                   const wxSize& size, long style)
    : wxScrolledWindow(parent, id, position, size, style),
      m_owner(owner),
      m_values(settings().GetBattleFilterProfile(settings().GetLastBattleFilterProfileName()))
{
    RegisterPane(*this, "battlelistfilter");

    auto* frame = new wxStaticBoxSizer(wxVERTICAL, this);
    frame->Add(BuildGrid(), wxSizerFlags(1).Expand().Border(wxALL, 5));
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(frame, wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT, 5));
    SetSizer(sizer);
    // With large letters it is wider than the window. It would push the page's buttons out of that.
    SetScrollRate(3, 0);
}

/// Four rows, each with a text, some boxes and a count.
wxSizer* BattleListFilter::BuildGrid()
{
    // Six cells a row: label and text field, the row of boxes, then label, button and choice of
    // the count. The calls below must come in this order, as the sizer fills its cells one after
    // the other.
    auto* grid = new wxFlexGridSizer(6, FromDIP(wxSize(5, 4)));
    // Spare width goes to the text fields.
    grid->AddGrowableCol(1);

    AddText(*grid, _("Host:"), m_values.host, m_rule.host);
    wxSizer& first = AddBoxRow(*grid, _("Status:"));
    AddBox(first, _("Locked"), m_values.status_locked, m_rule.show_locked);
    AddBox(first, _("Passworded"), m_values.status_passworded, m_rule.show_passworded);
    AddBox(first, _("Highlighted only"), m_values.highlighted_only, m_rule.highlighted_only);
    AddCount(*grid, _("Rank Limit:"), 1, highest_rank, m_values.rank_mode, m_values.rank, m_rule.rank);

    AddText(*grid, _("Description:"), m_values.description, m_rule.description);
    wxSizer& second = AddBoxRow(*grid, _("Status:"));
    AddBox(second, _("Started"), m_values.status_start, m_rule.show_started);
    AddBox(second, _("Full"), m_values.status_full, m_rule.show_full);
    AddBox(second, _("Open"), m_values.status_open, m_rule.show_open);
    AddCount(*grid, _("Player:"), 0, most_players, m_values.player_mode, m_values.player_num, m_rule.players);

    AddText(*grid, _("Map:"), m_values.map, m_rule.map);
    AddBox(AddBoxRow(*grid), _("Only maps i have"), m_values.map_show, m_rule.installed_maps_only);
    AddCount(*grid, _("Max.Player:"), 0, most_players, m_values.maxplayer_mode, m_values.maxplayer, m_rule.max_players);

    AddText(*grid, _("Mod:"), m_values.mod, m_rule.mod);
    AddBox(AddBoxRow(*grid), _("Only mods i have"), m_values.mod_show, m_rule.installed_mods_only);
    AddCount(*grid, _("    Spectator:"), 0, most_players, m_values.spectator_mode, m_values.spectator,
             m_rule.spectators);
    return grid;
}

// The handler keeps references to `value` and `filter`, so both must outlive the last event of the
// field; here they are members of the panel.
void BattleListFilter::AddText(wxSizer& grid, const wxString& label, wxString& value, TextFilter& filter)
{
    grid.Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical());
    auto* field = new wxTextCtrl(this, wxID_ANY, value);
    field->SetName(label);
    field->SetMinSize(wxSize(FromDIP(100), -1));
    grid.Add(field, wxSizerFlags().Expand());

    // Set by hand, since the handler isn't bound yet and the stored text has to count from the
    // start.
    filter = TextFilter(value);
    field->Bind(wxEVT_TEXT,
                [this, field, &value, &filter](wxCommandEvent&)
                {
                    value = field->GetValue();
                    filter = TextFilter(value);
                    OnChange();
                });
}

wxSizer& BattleListFilter::AddBoxRow(wxSizer& grid, const wxString& label)
{
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    if (!label.empty())
        row->Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical().Border(wxRIGHT, 3));
    grid.Add(row, wxSizerFlags().CentreVertical().Border(wxLEFT | wxRIGHT, 5));
    return *row;
}

void BattleListFilter::AddBox(wxSizer& row, const wxString& label, bool& value, bool& criterion)
{
    auto* box = new wxCheckBox(this, wxID_ANY, label);
    box->SetValue(value);
    row.Add(box, wxSizerFlags().CentreVertical());

    // A stored flag goes straight into the rule: `SetValue` sends no event.
    criterion = value;
    box->Bind(wxEVT_CHECKBOX,
              [this, box, &value, &criterion](wxCommandEvent&)
              {
                  criterion = value = box->GetValue();
                  OnChange();
              });
}

void BattleListFilter::AddCount(wxSizer& grid, const wxString& label, int lowest, int highest, wxString& sign,
                                wxString& index, BattleFilterRule::CountTest& test)
{
    grid.Add(new wxStaticText(this, wxID_ANY, label), wxSizerFlags().CentreVertical().Right());
    auto* button = new ComparisonButton(this, sign);
    grid.Add(button, wxSizerFlags().Expand());
    auto* choice = new CountChoice(this, lowest, highest, index);
    choice->SetName(label);
    grid.Add(choice, wxSizerFlags().Expand());

    // The pointers are captured by copy, because these locals end with the method while the
    // handlers live on. The references lead to members of the panel.
    const auto read = [this, button, choice, &sign, &index, &test]
    {
        sign = button->GetSign();
        index = choice->GetStoredIndex();
        test = {button->GetComparison(), choice->GetNumber()};
        OnChange();
    };
    // Brings the rule in line with what the two controls took from the stored strings. `OnChange`
    // stays quiet here, because `m_active` is still false.
    read();
    // Here and not at the button: it has to take its step first.
    Bind(
        wxEVT_BUTTON, [read](wxCommandEvent&) { read(); }, button->GetId());
    choice->Bind(wxEVT_CHOICE, [read](wxCommandEvent&) { read(); });
}

void BattleListFilter::OnChange()
{
    if (m_active && m_owner)
        m_owner->UpdateAllBattles();
}

void BattleListFilter::SetActive(bool active)
{
    // The flag has to be set first, since the owner's update asks `FilterBattle`, which reads it.
    // The owner is told in both cases: switching the filter off brings back the battles that it
    // had hidden.
    m_active = active;
    if (m_owner)
        m_owner->UpdateAllBattles();
}

void BattleListFilter::SaveFilterValues() const
{
    settings().SetBattleFilterProfile(m_values, "default");
}
