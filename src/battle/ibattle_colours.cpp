/*
 * Picks colours for players from two separate lists and measures how far apart two colours are.
 * New members get the colour of the first list that the fewest playing members already have; the
 * second, fixed palette is addressed by index and searched for the nearest match. Both searches go
 * through ColourDifference, the largest difference in a single channel, so 0 means equal and 255
 * is the most it can give.
 */
#include "battle/ibattle.h"

#include <wx/log.h>

#include <algorithm>
#include <array>
#include <cstdlib>

namespace
{

/// What new members get, in this order.
const std::array<wxColour, 16> new_member_colours = {
    wxColour(240, 210, 0), wxColour(128, 128, 128), wxColour(0, 0, 128),     wxColour(0, 0, 255),
    wxColour(0, 128, 0),   wxColour(0, 255, 0),     wxColour(0, 128, 128),   wxColour(0, 255, 255),
    wxColour(128, 0, 0),   wxColour(255, 0, 0),     wxColour(128, 0, 128),   wxColour(255, 0, 255),
    wxColour(128, 128, 0), wxColour(255, 255, 0),   wxColour(192, 192, 192), wxColour(0, 220, 250)};

/// Colours that differ by no more than this look the same on a map.
constexpr int similar_colours = 10;

/// The new member's colour that the fewest players have, the first one of these.
wxColour LeastUsedColour(const IBattle& battle, const User* without)
{
    // The entries of the list are at least 35 apart, more than twice similar_colours, so a player
    // counts for one of them at most.
    std::array<int, new_member_colours.size()> players = {};
    for (const User& user : battle)
    {
        if (&user == without || user.GetBattleStatus().spectator)
            continue;
        for (size_t colour = 0; colour < players.size(); ++colour)
            if (battle.ColourDifference(new_member_colours[colour], user.GetBattleStatus().colour) <= similar_colours)
                ++players[colour];
    }
    // min_element gives the first of equal counts: when each of the 16 colours has one player, the
    // next gets (240, 210, 0) again.
    return new_member_colours[std::min_element(players.begin(), players.end()) - players.begin()];
}

} // namespace

const std::vector<wxColour>& IBattle::GetFixColoursPalette() const
{
    static const std::vector<wxColour> palette = {"#FF0000", "#FF00EC", "#AB59E1", "#0000FF", "#7AB4FF", "#00FFFF",
                                                  "#00FF00", "#FFFF00", "#FFB300", "#A20000", "#A20096", "#6D398F",
                                                  "#0000A2", "#005F85", "#008C8C", "#00A200", "#A2A200", "#A27200",
                                                  "#808080", "#B8B8B8", "#FFBEBE"};
    return palette;
}

wxColour IBattle::GetFixColour(int index) const
{
    const auto& palette = GetFixColoursPalette();
    if (index < 0 || index >= static_cast<int>(palette.size()))
        return {127, 127, 127};
    return palette[index];
}

// The excluded list holds a flag for each palette index, not the indexes themselves: {0, 1} rules
// out index 1, and indexes past its end are allowed. Of equally near colours the lowest index
// wins. When everything is excluded, the result is 0 and difference stays 1024.
int IBattle::GetClosestFixColour(const wxColour& colour, const std::vector<int>& excluded, int& difference) const
{
    const auto& palette = GetFixColoursPalette();
    wxLogMessage("GetClosestFixColour %d %d", static_cast<int>(palette.size()), static_cast<int>(excluded.size()));

    int result = 0;
    difference = 1024;
    for (size_t i = 0; i < palette.size(); ++i)
    {
        if (i < excluded.size() && excluded[i] != 0)
            continue;
        const int candidate = ColourDifference(palette[i], colour);
        if (candidate < difference)
        {
            difference = candidate;
            result = i;
        }
    }
    wxLogMessage("GetClosestFixColour result=%d diff=%d", result, difference);
    return result;
}

wxColour IBattle::GetNewColour() const
{
    return LeastUsedColour(*this, nullptr);
}

// The user is left out of the count, so his present colour doesn't speak against itself.
wxColour IBattle::GetFreeColour(const User& user) const
{
    return LeastUsedColour(*this, &user);
}

int IBattle::ColourDifference(const wxColour& a, const wxColour& b) const
{
    return std::max({std::abs(a.Red() - b.Red()), std::abs(a.Green() - b.Green()), std::abs(a.Blue() - b.Blue())});
}
