#pragma once

#include <wx/string.h>

#include <memory>
#include <vector>

/// A ladder with the rules of its battles.
struct TLadder
{
    /// In `StartPos`, `GameMode`, `DGun`, `Ghost` and `Diminish`.
    static constexpr int AnyChoice = 255;
    /// As the minimum of a range.
    static constexpr int AnyAmount = -1;

    TLadder(int id, const wxString& name) : Id(id), Name(name) {}

    int Id;
    wxString Name;
    wxString Mod; ///< a part of the names of the allowed games
    int MinPlayersPerAllyTeam = 0;
    int MaxPlayersPerAllyTeam = 0;
    int StartPos = 0;
    int GameMode = 0;
    int DGun = 0;
    int Ghost = 0;
    int Diminish = 0;
    int MetalMin = 0;
    int MetalMax = 0;
    int EnergyMin = 0;
    int EnergyMax = 0;
    int UnitsMin = 0;
    int UnitsMax = 0;
    std::vector<wxString> Restricted; ///< units
    wxString Rules;
    std::vector<wxString> Maps;
};

using LadderPtr = std::shared_ptr<TLadder>;

/// The ladders that are known so far.
inline std::vector<LadderPtr> LadderList;
