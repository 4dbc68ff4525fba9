/*
 * Keeps, for the map and the game of a battle, what the host names beside the record read from the
 * local content, and keeps the start rectangles of the ally teams. A changed host or local entry
 * refreshes whether the content exists; LoadMap and LoadMod then read the record on first use and
 * hold on to it until the host's entry changes or it is forgotten. The rectangles carry marks for
 * adding, resizing and removing, which one method sets and another one clears.
 */
#include "battle/ibattle.h"

#include "base/checks.h"
#include "content/igarvik.h"

#include <algorithm>

// Tells whether anything changed, so that callers refresh only then. The local record stays until
// another replaces it, so it may belong to the former name for a while.
template <typename Record>
bool IBattle::Content<Record>::SetHost(const wxString& name, const wxString& hash)
{
    if (host.name == name && host.hash == hash)
        return false;
    host.name = name;
    host.hash = hash;
    is_loaded = false;
    return true;
}

template <typename Record>
bool IBattle::Content<Record>::SetLocal(const Record& record)
{
    if (local.name == record.name && local.hash == record.hash)
        return false;
    local = record;
    is_loaded = true;
    return true;
}

template <typename Record>
void IBattle::Content<Record>::ForgetLocal()
{
    local = {};
    is_loaded = false;
}

// A failed read leaves local untouched: the caller gets the record from before, or an empty one,
// and has to compare it with the host's entry to know, as IsSynced does.
template <typename Record>
const Record& IBattle::Content<Record>::Load(const char* missing, Record (*read)(const wxString& name))
{
    if (is_loaded)
        return local;
    try
    {
        ASSERT_EXCEPTION(exists, missing);
        local = read(host.name);
        is_loaded = true;
    }
    catch (const std::exception&)
    {
        // It is in the log; the next call tries again.
    }
    return local;
}

void IBattle::SetHostMap(const wxString& name, const wxString& hash)
{
    if (m_map.SetHost(name, hash))
        RefreshMapExists();
}

void IBattle::SetHostMod(const wxString& name, const wxString& hash)
{
    if (m_mod.SetHost(name, hash))
        RefreshModExists();
}

void IBattle::SetLocalMap(const GarvikMap& map)
{
    if (m_map.SetLocal(map))
        RefreshMapExists();
}

void IBattle::SetLocalMod(const GarvikMod& mod)
{
    if (m_mod.SetLocal(mod))
        RefreshModExists();
}

const GarvikMap& IBattle::LoadMap()
{
    return m_map.Load("Map does not exist.", [](const wxString& name) { return garvik().GetMapEx(name); });
}

const GarvikMod& IBattle::LoadMod()
{
    return m_mod.Load("Mod does not exist.", [](const wxString& name) { return garvik().GetMod(name); });
}

void IBattle::RefreshMapExists()
{
    const auto& [name, hash, info] = m_map.host;
    m_map.exists = hash.empty() ? garvik().MapExists(name) : garvik().MapExists(name, hash);
}

void IBattle::RefreshModExists()
{
    const auto& [name, hash] = m_mod.host;
    m_mod.exists = hash.empty() ? garvik().ModExists(name) : garvik().ModExists(name, hash);
}

void IBattle::RefreshMapModExists()
{
    // What was read once may have gone since, or be another edition.
    if (!garvik().ModExists(m_mod.local.name, m_mod.local.hash))
        m_mod.ForgetLocal();
    if (!garvik().MapExists(m_map.local.name, m_map.local.hash))
        m_map.ForgetLocal();
    RefreshModExists();
    RefreshMapExists();
}

// Both records are read by name alone, so a local edition with another hash shows up here.
bool IBattle::IsSynced()
{
    /// What the host left open fits everything.
    const auto fits = [](const wxString& host, const wxString& local) { return host.empty() || host == local; };

    const GarvikMod& mod = LoadMod();
    const GarvikMap& map = LoadMap();
    return fits(m_map.host.hash, map.hash) && fits(m_map.host.name, map.name) && fits(m_mod.host.hash, mod.hash) &&
           fits(m_mod.host.name, mod.name);
}

// With 2 sides, 0 and 1 are valid and a side of 2 falls back to 0.
void IBattle::TakeSideOfGame()
{
    const int sides = garvik().GetSides(m_mod.host.name).size();
    // Of a game that isn't installed nothing is known.
    if (int& side = GetMe().BattleStatus().side; sides > 0 && side >= sides)
        side = 0;
}

void IBattle::AddStartRect(unsigned ally, int left, int top, int right, int bottom)
{
    // No game has more ally teams: the number is a mistake of the server or of a replay.
    constexpr unsigned max_ally_teams = 256;
    // This also keeps ally + 1 below from wrapping to 0 for the largest unsigned number.
    if (ally >= max_ally_teams)
        return;

    BattleStartRect rect;
    rect.to_add = true;
    rect.exists = true;
    rect.ally = ally;
    rect.left = left;
    rect.top = top;
    rect.right = right;
    rect.bottom = bottom;
    // They are visited by number up to their count.
    m_start_rects.resize(std::max(ally + 1, GetNumRects()));
    // The whole entry is replaced, and with it a mark for removal.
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

// Acts only on an entry still marked, so one that AddStartRect has filled again stays. Only the
// tail is cut, since the index is the ally number: of 0 and 2, removing 2 leaves a count of 1,
// while removing 0 keeps 2 in its place.
void IBattle::StartRectRemoved(unsigned ally)
{
    if (ally >= GetNumRects() || !m_start_rects[ally].to_remove)
        return;

    m_start_rects[ally] = {};
    while (!m_start_rects.empty() && !m_start_rects.back().exists)
        m_start_rects.pop_back();
}

BattleStartRect IBattle::GetStartRect(unsigned ally) const
{
    return ally < GetNumRects() ? m_start_rects[ally] : BattleStartRect();
}
