/*
 * Turns what the player enters into a test that a replay passes or fails. ReadControls translates
 * the controls into limits, patterns and flags, once at the start and again after each change, and
 * AcceptsReplay works from these alone. While the filter is active, a change makes the page run
 * UpdateList, which in turn calls AcceptsReplay for the replays it knows. CreateControls must come
 * before ArrangeControls and ReadControls, as both use the controls it makes. SaveValues stores
 * the controls as entered, not the values read from them.
 */
#include "replay/replay_list_filter.h"

#include "base/convert.h"
#include "replay/replay.h"
#include "replay/replay_tab.h"
#include "settings/settings.h"

#include <wx/checkbox.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace
{
constexpr int most_players = 32;

/// "90", "1:30" or "0:1:30". Nothing for more colons.
std::optional<long long> ParseDuration(wxString text)
{
    const int colons = text.Freq(':');
    if (colons > 2)
        return std::nullopt;
    long long seconds = 0;
    // Each further part makes the earlier ones worth sixty times as much: "1:30" gives 1, then 1 *
    // 60 + 30 = 90. The text is a copy because the tokens are taken from it one by one.
    for (int part = 0; part <= colons; ++part)
        seconds = seconds * 60 + StringToLong(TakeToken(text, ':'));
    return seconds;
}

// An empty field means no limit, which is not the same as a limit of 0.
std::optional<long long> UnlessEmpty(const wxTextCtrl& field, long long value)
{
    return field.IsEmpty() ? std::nullopt : std::optional(value);
}

// One line of the grid: a label yet to be made, and two controls that already exist.
struct Row
{
    wxString label;
    wxWindow* field;
    wxWindow* beside;
};

wxSizer* ArrangeRows(wxWindow* box, const wxSize& field_size, std::initializer_list<Row> rows)
{
    auto* grid = new wxFlexGridSizer(3, box->FromDIP(wxSize(8, 5)));
    // The middle column, with the fields, takes the spare width.
    grid->AddGrowableCol(1);
    for (const auto& [label, field, beside] : rows)
    {
        field->SetMinSize(field_size);
        grid->Add(new wxStaticText(box, wxID_ANY, label), wxSizerFlags().CentreVertical());
        grid->Add(field, wxSizerFlags().Expand());
        grid->Add(beside, wxSizerFlags().CentreVertical());
    }
    return grid;
}
} // namespace

ReplayListFilter::ReplayListFilter(ReplayTab& page) : wxPanel(&page), m_page(page)
{
    auto* frame = new wxStaticBoxSizer(wxVERTICAL, this, _("Filter settings"));
    CreateControls(frame->GetStaticBox(),
                   settings().GetReplayFilterProfile(settings().GetLastReplayFilterProfileName()));
    frame->Add(ArrangeControls(frame->GetStaticBox()), wxSizerFlags().Expand());
    SetSizerAndFit(frame);

    // The controls already hold the saved values, so the criteria are read once without waiting
    // for a change.
    ReadControls();
    // Command events rise from the controls to this panel, so one handler serves them all. It is
    // bound last, because OnChange reads every control and they must all exist by then.
    for (const auto& type : {wxEVT_TEXT, wxEVT_CHOICE, wxEVT_CHECKBOX, wxEVT_BUTTON})
        Bind(type, &ReplayListFilter::OnChange, this);
}

/// In the order of the Tab key.
void ReplayListFilter::CreateControls(wxWindow* box, const ReplayListFilterValues& values)
{
    // The button's constructor takes no id, so it is set afterwards.
    const auto mode_button = [box](Id id, const wxString& sign)
    {
        auto* button = new ComparisonButton(box, sign);
        button->SetId(id);
        return button;
    };
    m_players_choice = new CountChoice(box, 0, most_players, values.player_num);
    m_players_choice->SetId(PlayersId);
    m_player_mode = mode_button(PlayersModeId, values.player_mode);
    m_map_field = new wxTextCtrl(box, MapId, values.map);
    m_own_maps_check = new wxCheckBox(box, OwnMapsId, _("Only maps i have"));
    m_own_maps_check->SetValue(values.map_show);
    m_mod_field = new wxTextCtrl(box, ModId, values.mod);
    m_own_mods_check = new wxCheckBox(box, OwnModsId, _("Only mods i have"));
    m_own_mods_check->SetValue(values.mod_show);
    m_filesize_field = new wxTextCtrl(box, FilesizeId, values.filesize);
    m_filesize_mode = mode_button(FilesizeModeId, values.filesize_mode);
    m_duration_field = new wxTextCtrl(box, DurationId, values.duration);
    m_duration_mode = mode_button(DurationModeId, values.duration_mode);
}

wxSizer* ReplayListFilter::ArrangeControls(wxWindow* box) const
{
    // The choice is the highest: the rows of both columns stand level.
    const wxSize field_size(FromDIP(100), m_players_choice->GetBestSize().y);
    auto* columns = new wxBoxSizer(wxHORIZONTAL);
    // Both columns have the proportion 1 and share the width evenly.
    columns->Add(ArrangeRows(box, field_size,
                             {{_("Player:"), m_players_choice, m_player_mode},
                              {_("Map:"), m_map_field, m_own_maps_check},
                              {_("Mod:"), m_mod_field, m_own_mods_check}}),
                 wxSizerFlags(1).Border());
    columns->AddSpacer(FromDIP(10));
    columns->Add(ArrangeRows(box, field_size,
                             {{_("Filesize in KB:"), m_filesize_field, m_filesize_mode},
                              {_("Duration (hh:mm:ss):"), m_duration_field, m_duration_mode}}),
                 wxSizerFlags(1).Border());
    return columns;
}

void ReplayListFilter::ReadControls()
{
    // While a text is no duration, as with three colons, the last good value stays in force.
    m_duration_seconds = ParseDuration(m_duration_field->GetValue()).value_or(m_duration_seconds);
    m_players = {m_player_mode->GetComparison(), m_players_choice->GetNumber()};
    // The field is in KB and the size of a replay in bytes: 2 becomes 2048. The LL makes this a
    // 64-bit product even where long has 32 bits.
    m_bytes = {m_filesize_mode->GetComparison(),
               UnlessEmpty(*m_filesize_field, StringToLong(m_filesize_field->GetValue()) * 1024LL)};
    // An emptied field lifts the limit, whatever m_duration_seconds still holds.
    m_seconds = {m_duration_mode->GetComparison(), UnlessEmpty(*m_duration_field, m_duration_seconds)};
    m_map_pattern = TextFilter(m_map_field->GetValue());
    m_mod_pattern = TextFilter(m_mod_field->GetValue());
    m_only_own_maps = m_own_maps_check->GetValue();
    m_only_own_mods = m_own_mods_check->GetValue();
}

void ReplayListFilter::OnChange(wxCommandEvent&)
{
    // Read even while the filter is inactive, so that SetActive finds the criteria up to date.
    ReadControls();
    if (m_active)
        m_page.UpdateList();
}

// The flag must change before the list is updated, because UpdateList asks AcceptsReplay, which
// looks at it.
void ReplayListFilter::SetActive(bool active)
{
    m_active = active;
    m_page.UpdateList();
}

// A replay must meet all the criteria, and a criterion that isn't set lets everything through.
// Whether map and mod exist is taken from the battle as last refreshed, so after a change of
// content RefreshMapModExists has to run before this.
bool ReplayListFilter::AcceptsReplay(const Replay& replay) const
{
    if (!m_active)
        return true;
    const OfflineBattle& battle = replay.battle;
    return m_players.Admits(replay.CountPlayers()) && m_bytes.Admits(replay.size) &&
           m_seconds.Admits(replay.duration) && (!m_only_own_maps || battle.MapExists()) &&
           (!m_only_own_mods || battle.ModExists()) && m_map_pattern.AcceptsMap(battle.GetHostMapName()) &&
           m_mod_pattern.AcceptsMod(replay.mod_name);
}

// Saves the text of the fields, so "1:30" comes back as "1:30" and not as 90. It reads the
// controls and must be called while they exist, which the page does in its destructor.
void ReplayListFilter::SaveValues() const
{
    settings().SetReplayFilterProfile({.map_show = m_own_maps_check->GetValue(),
                                       .mod_show = m_own_mods_check->GetValue(),
                                       .map = m_map_field->GetValue(),
                                       .mod = m_mod_field->GetValue(),
                                       .filesize = m_filesize_field->GetValue(),
                                       .duration = m_duration_field->GetValue(),
                                       .player_num = m_players_choice->GetStoredIndex(),
                                       .player_mode = m_player_mode->GetSign(),
                                       .filesize_mode = m_filesize_mode->GetSign(),
                                       .duration_mode = m_duration_mode->GetSign()},
                                      "default");
}
