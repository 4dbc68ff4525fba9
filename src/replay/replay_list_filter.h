#pragma once

#include "controls/filter_controls.h"

#include <wx/panel.h>

class ReplayTab;
class wxCheckBox;
class wxSizer;
class wxTextCtrl;
struct Replay;
struct ReplayListFilterValues;

/// The panel in which the player says which replays he wants to see. While it is active, each change has its page
/// filter the list anew.
class ReplayListFilter : public wxPanel
{
public:
    enum Id
    {
        MapId,
        ModId,
        FilesizeId,
        DurationId,
        PlayersId,
        OwnMapsId,
        OwnModsId,
        PlayersModeId,
        DurationModeId,
        FilesizeModeId
    };

    explicit ReplayListFilter(ReplayTab& page);

    /// True for all while it isn't active.
    bool AcceptsReplay(const Replay& replay) const;
    bool IsActive() const { return m_active; }
    void SetActive(bool active);
    /// The next run begins with these criteria, though not active.
    void SaveValues() const;

private:
    /// "More than 90", or no limit.
    struct Limit
    {
        bool Admits(long long value) const { return !bound || Compare(value, comparison, *bound); }

        Comparison comparison = Comparison::Equal;
        std::optional<long long> bound;
    };

    void CreateControls(wxWindow* box, const ReplayListFilterValues& values);
    wxSizer* ArrangeControls(wxWindow* box) const;
    void ReadControls();
    void OnChange(wxCommandEvent& event);

    ReplayTab& m_page;
    bool m_active = false;

    CountChoice* m_players_choice;
    ComparisonButton* m_player_mode;
    wxTextCtrl* m_map_field;
    wxCheckBox* m_own_maps_check;
    wxTextCtrl* m_mod_field;
    wxCheckBox* m_own_mods_check;
    wxTextCtrl* m_filesize_field;
    ComparisonButton* m_filesize_mode;
    wxTextCtrl* m_duration_field;
    ComparisonButton* m_duration_mode;

    // What the controls say, read once for each change and not for each of thousands of replays.
    Limit m_players;
    Limit m_bytes;
    Limit m_seconds;
    TextFilter m_map_pattern;
    TextFilter m_mod_pattern;
    bool m_only_own_maps = false;
    bool m_only_own_mods = false;
    /// Of the last text that was a duration.
    long long m_duration_seconds = 0;
};
