// Where the teams start on the map.

#include "base/convert.h"
#include "battle/ibattle.h"

#include <algorithm>
#include <set>
#include <utility>

namespace
{
/// The value of the option "startpostype" with which the teams start where the host has put them in the lobby.
constexpr int host_chooses = 3;
} // namespace

// Gives the first start position of the map that no playing member has, and the centre when all
// are taken, even if somebody is there already. Positions are clamped before the comparison,
// because members are given the clamped ones: x = 9000 on a map 8192 wide is looked for as 8192.
UserPosition IBattle::GetFreePosition()
{
    const MapInfo& map = LoadMap().info;
    const auto is_taken = [this](const UserPosition& position)
    {
        for (unsigned i = 0; i < GetNumUsers(); ++i)
            if (const UserBattleStatus& status = GetUserAt(i).GetBattleStatus();
                !status.spectator && status.pos == position)
                return true;
        return false;
    };

    for (int i = 0; i < map.posCount; ++i)
    {
        const auto [x, y] = map.positions[i];
        const UserPosition position = {std::clamp(x, 0, map.width), std::clamp(y, 0, map.height)};
        if (!is_taken(position))
            return position;
    }
    return {map.width / 2, map.height / 2};
}

void IBattle::AssignFreePositions()
{
    // LoadMap is called for its effect, so that IsLocalMapLoaded answers for the read just tried.
    // Who isn't the founder only takes over places already stored.
    const bool finds_places = IsFounderMe() && MapExists() && (LoadMap(), IsLocalMapLoaded());
    // Has to run before the loop: the place of a team that has lost its last player is gone by
    // then, so the player who took another team number keeps his spot. If a teammate remains
    // there, IsStartPosition finds it and he gets a free one.
    if (finds_places)
        ForgetUnusedPositions();

    for (unsigned i = 0; i < GetNumUsers(); ++i)
    {
        User& user = GetUserAt(i);
        UserBattleStatus& status = user.BattleStatus();
        const auto place = m_start_positions.find(status.team);
        if (status.spectator)
            status.pos = {};
        else if (place != m_start_positions.end())
            status.pos = place->second;
        else if (finds_places)
        {
            // Who changes his team's number stays where he is, unless he leaves others there.
            if (!status.pos.IsChosen() || IsStartPosition(status.pos))
                status.pos = GetFreePosition();
            // Otherwise nobody asks for it.
            if (StringToLong(m_options_wrapper.GetSingleValue("startpostype", ScopeEngine)) != host_chooses)
                continue;
            // Teammates later in the loop find this entry and get the same place.
            m_start_positions[status.team] = status.pos;
            SendUserPosition(user);
        }
    }
}

/// Those on another map, and those of teams without players.
void IBattle::ForgetUnusedPositions()
{
    // The exchange stores the new hash and returns the former one, so the clearing happens once
    // per change of map.
    if (std::exchange(m_positions_map_hash, m_map.local.hash) != m_map.local.hash)
    {
        m_start_positions.clear();
        for (unsigned i = 0; i < GetNumUsers(); ++i)
            GetUserAt(i).BattleStatus().pos = {};
    }

    std::set<int> teams;
    for (unsigned i = 0; i < GetNumUsers(); ++i)
        if (const UserBattleStatus& status = GetUserAt(i).GetBattleStatus(); !status.spectator)
            teams.insert(status.team);
    std::erase_if(m_start_positions, [&teams](const auto& place) { return !teams.contains(place.first); });
}

bool IBattle::IsStartPosition(const UserPosition& position) const
{
    return std::ranges::any_of(m_start_positions, [&](const auto& place) { return place.second == position; });
}

// Members who join the team later get the place from AssignFreePositions.
void IBattle::SetStartPosition(int team, const UserPosition& position)
{
    m_start_positions[team] = position;
    for (unsigned i = 0; i < GetNumUsers(); ++i)
        if (UserBattleStatus& status = GetUserAt(i).BattleStatus(); !status.spectator && status.team == team)
            status.pos = position;
}

UserPosition IBattle::GetStartPosition(int team) const
{
    const auto place = m_start_positions.find(team);
    return place == m_start_positions.end() ? UserPosition() : place->second;
}
