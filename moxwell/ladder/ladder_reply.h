#pragma once

// What the ladder service answers, read without a window.

#include "moxwell/lobby/ladder.h"

#include <optional>

/// What the player is told when there is no reply.
inline constexpr const char* LadderUnavailable = "Error: Ladder server unavailable.";

/// A reply as its first word and the rest: "error No such ladder."
struct LadderMessage
{
    explicit LadderMessage(const wxString& reply);

    bool IsError() const { return word == "error"; }
    bool IsNotice() const { return word == "notice"; }

    wxString word;
    wxString text;
};

/// Fills the record from the reply of "rules.php". False at a faulty line: what stood before it is kept.
bool ReadLadderDetails(const wxString& reply, TLadder& ladder);
/// The reply of "allrules.php"; nothing when a line is faulty.
std::optional<std::vector<LadderPtr>> ReadAllLadderDetails(const wxString& reply);

/// One line of "ranking.php". For "n/a" both are 0.
struct LadderStanding
{
    wxString name;
    bool has_account = false;
    /// Nothing where the line has no number.
    std::optional<int> rating;
    std::optional<int> rank;
};
std::vector<LadderStanding> ReadLadderRanking(const wxString& reply);

std::vector<wxString> ReadLadderMaps(const wxString& reply);
