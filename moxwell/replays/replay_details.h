#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/lobby/replay.h"

#include <array>

class ReplayPlayersList;

/// The four tabs that tell of one replay: its players, its settings, the player's comments and its script.
class ReplayDetails
{
public:
    /// `on_edit` runs when the player changes the comments.
    ReplayDetails(wxWindow* parent, Handler on_edit);

    /// None empties them. Gives the reason when the start position can't be read, else an empty text.
    wxString Show(const ReplayPtr& replay);
    /// Only what saving the comments changes.
    void ShowScript(const TScript& script);

    std::vector<wxString> GetComments() const;

    wxNotebook* const Tabs;

private:
    void CreateSettingsPage();
    void ShowSettings(const ReplaySettings& settings);
    void ShowOptions(const TScript& script);

    ReplayPlayersList* m_players;
    wxStaticText* m_start_position;
    std::array<wxStaticText*, 4> m_numbers;
    std::array<wxCheckBox*, 3> m_switches;
    wxListBox* m_disabled_units;
    wxListBox* m_options;
    wxTextCtrl* m_comments;
    wxTextCtrl* m_script;
};
