#pragma once

#include "battleroom/drawn_choice.h"

#include <optional>

class Ui;

/// The stored presets to pick from. `GetValue` is the name, or empty.
class PresetChoice : public DrawnChoice
{
public:
    /// Starts with the default preset of this game.
    PresetChoice(wxWindow* parent, wxWindowID id, const wxString& game);

    /// Lists the presets anew, and selects this one if it is among them.
    void Refill(const wxString& current);
};

// The questions behind "Save", "Delete" and "Set default". They only ask: the battle may be gone afterwards.

/// Never an empty name: the player is told why.
std::optional<wxString> AskForNewPresetName(Ui& ui);
/// These two begin with the preset that is shown.
std::optional<wxString> AskForPresetToDelete(const wxString& shown);
std::optional<wxString> AskForDefaultPreset(const wxString& shown);
