#pragma once

// Deals players into teams whose ranks add up to about the same.

#include <wx/string.h>

#include <cstdint>
#include <vector>

class TClient;

/// Random bytes that can be read again.
class TRandomizer
{
public:
    explicit TRandomizer(int size = 1024) { RecreateSeed(size); }

    void RecreateSeed(int size);
    void ResetPos() { m_position = 0; }
    std::uint8_t NextByte();
    std::uint8_t NextByteInRange(std::uint8_t low, std::uint8_t high);

    template <typename T>
    void RandomlyPermuteList(std::vector<T>& list)
    {
        for (std::size_t i = 0; i + 1 < list.size(); ++i)
            std::swap(list[i], list[NextByteInRange(i, list.size() - 1)]);
    }

private:
    std::vector<std::uint8_t> m_pool;
    std::size_t m_position = 0;
};

/// A user as the dealing sees him. It is a copy: he may have left when a proposal is applied.
struct DealtPlayer
{
    wxString Name;
    int Rank = 0;
    wxString ClanTag = {};
    bool Spectator = false;
};

using PlayerGroup = std::vector<DealtPlayer>;
/// Ally teams, each a list of commanders, each shared by a group of players.
using TeamsProposal = std::vector<std::vector<PlayerGroup>>;

/// What stands in the first brackets of the name, unless the user's group is to play together. Empty for none.
wxString GetClanTag(const TClient& user);

/// Spectators are left out.
std::vector<PlayerGroup> DivideClientsIntoGroups(const PlayerGroup& users, int count, bool keep_clans);

TeamsProposal AutoSortTeams(const PlayerGroup& users, int players_per_commander, int number_of_teams, bool keep_clans,
                            TRandomizer& randomizer);
