#pragma once

#include "battleroom/drawn_choice.h"

#include <optional>

class Battle;
class Ui;

/// The installed maps to pick from, in the order of the content library.
class MapChoice : public DrawnChoice
{
public:
    /// Starts empty.
    MapChoice(wxWindow* parent, wxWindowID id) : DrawnChoice(parent, id) {}

    /// Lists the maps anew, with nothing selected.
    void Fill();
    /// Selects the map, as soon as the player isn't picking one. Of one that isn't listed it only shows the name.
    void ShowMap(const wxString& name);
    /// The name as the content library gives it; empty when no map is selected.
    wxString GetSelectedMap() const;
    /// See `SetOrSuggestMap`. After a suggestion it shows the battle's map again.
    void SetOrSuggestSelectedMap(Battle& battle);

private:
    /// Two maps may share the text that is shown.
    wxArrayString m_names;
};

/// Lets the player pick a map from the grid of minimaps, and gives its name. The battle may be gone afterwards.
std::optional<wxString> BrowseForMap(Ui& ui);

/// The host changes the battle's map, which takes the start boxes away; everybody else suggests it in the battle's
/// chat. Nothing happens for a map that isn't installed.
void SetOrSuggestMap(Battle& battle, const wxString& name);
