#include "battle/ibattle.h"

#include "base/checks.h"
#include "content/igarvik.h"

#include <algorithm>

namespace
{

template <typename Record>
bool SameContent(const Record& a, const Record& b)
{
    return a.name == b.name && a.hash == b.hash;
}

} // namespace

void IBattle::SetHostMap(const wxString& name, const wxString& hash)
{
    if (m_host_map.name == name && m_host_map.hash == hash)
        return;
    m_local_map_loaded = false;
    m_host_map.name = name;
    m_host_map.hash = hash;
    RefreshMapExists();
}

void IBattle::SetHostMod(const wxString& name, const wxString& hash)
{
    if (m_host_mod.name == name && m_host_mod.hash == hash)
        return;
    m_local_mod_loaded = false;
    m_host_mod.name = name;
    m_host_mod.hash = hash;
    RefreshModExists();
}

void IBattle::SetLocalMap(const GarvikMap& map)
{
    if (SameContent(map, m_local_map))
        return;
    m_local_map = map;
    m_local_map_loaded = true;
    RefreshMapExists();
}

void IBattle::SetLocalMod(const GarvikMod& mod)
{
    if (SameContent(mod, m_local_mod))
        return;
    m_local_mod = mod;
    m_local_mod_loaded = true;
    RefreshModExists();
}

const GarvikMap& IBattle::LoadMap()
{
    if (m_local_map_loaded)
        return m_local_map;
    try
    {
        ASSERT_EXCEPTION(m_map_exists, "Map does not exist.");
        m_local_map = garvik().GetMapEx(m_host_map.name);
        m_local_map_loaded = true;
    }
    catch (const std::exception&)
    {
        // It is in the log; the next call tries again.
    }
    return m_local_map;
}

const GarvikMod& IBattle::LoadMod()
{
    if (m_local_mod_loaded)
        return m_local_mod;
    try
    {
        ASSERT_EXCEPTION(m_mod_exists, "Mod does not exist.");
        m_local_mod = garvik().GetMod(m_host_mod.name);
        m_local_mod_loaded = true;
    }
    catch (const std::exception&)
    {
        // It is in the log; the next call tries again.
    }
    return m_local_mod;
}

void IBattle::RefreshMapExists()
{
    const auto& [name, hash, info] = m_host_map;
    m_map_exists = hash.empty() ? garvik().MapExists(name) : garvik().MapExists(name, hash);
}

void IBattle::RefreshModExists()
{
    const auto& [name, hash] = m_host_mod;
    m_mod_exists = hash.empty() ? garvik().ModExists(name) : garvik().ModExists(name, hash);
}

void IBattle::RefreshMapModExists()
{
    RefreshModExists();
    RefreshMapExists();
}

bool IBattle::IsSynced()
{
    /// What the host left open fits everything.
    const auto fits = [](const wxString& host, const wxString& local) { return host.empty() || host == local; };

    const GarvikMod& mod = LoadMod();
    const GarvikMap& map = LoadMap();
    return fits(m_host_map.hash, map.hash) && fits(m_host_map.name, map.name) && fits(m_host_mod.hash, mod.hash) &&
           fits(m_host_mod.name, mod.name);
}

UserPosition IBattle::GetFreePosition()
{
    const MapInfo& map = LoadMap().info;
    const auto is_taken = [this](const UserPosition& position)
    {
        for (unsigned i = 0; i < GetNumUsers(); ++i)
        {
            const UserBattleStatus& status = GetUserAt(i).GetBattleStatus();
            if (!status.spectator && status.pos.x == position.x && status.pos.y == position.y)
                return true;
        }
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

void IBattle::AddStartRect(unsigned ally, int left, int top, int right, int bottom)
{
    BattleStartRect rect;
    rect.to_add = true;
    rect.exists = true;
    rect.ally = ally;
    rect.left = left;
    rect.top = top;
    rect.right = right;
    rect.bottom = bottom;
    m_start_rects[ally] = rect;
}

void IBattle::RemoveStartRect(unsigned ally)
{
    if (ally < GetNumRects())
        m_start_rects[ally].to_remove = true;
}

void IBattle::ResizeStartRect(unsigned ally)
{
    if (ally < GetNumRects())
        m_start_rects[ally].to_resize = true;
}

void IBattle::StartRectAdded(unsigned ally)
{
    if (ally < GetNumRects())
        m_start_rects[ally].to_add = false;
}

void IBattle::StartRectResized(unsigned ally)
{
    if (ally < GetNumRects())
        m_start_rects[ally].to_resize = false;
}

void IBattle::StartRectRemoved(unsigned ally)
{
    if (ally >= GetNumRects() || !m_start_rects[ally].to_remove)
        return;

    // Rectangles are visited by number up to their count. A lower one leaves an empty record behind, or the higher
    // ones would fall out of reach.
    m_start_rects[ally] = {};
    while (!m_start_rects.empty() && !m_start_rects.rbegin()->second.exists)
        m_start_rects.erase(std::prev(m_start_rects.end()));
}

BattleStartRect IBattle::GetStartRect(unsigned ally)
{
    return m_start_rects[ally];
}
