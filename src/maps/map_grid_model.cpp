/*
 * Keeps the maps of a grid and paces the requests for their data. `m_entries` owns the maps that
 * have been described, and `m_cells` points into it for those shown, which works because a
 * `std::map` doesn't move its elements. Minimaps are asked for only when no description is under
 * way. Two counters, raised on sending and lowered on answering, hold both kinds of request to
 * their limits.
 */
#include "maps/map_grid_model.h"

#include "base/checks.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace
{
// Few, so that the worker soon turns to what the player has scrolled or switched to.
constexpr int most_info_requests = 5;
constexpr int most_minimap_requests = 2;

using Figure = double (*)(const MapInfo&);

// Makes a plain function of a member, so that it fits into the table whatever its number type.
template <auto field>
double Field(const MapInfo& map)
{
    return map.*field;
}

// The order of the sides doesn't matter: 8 by 16 and 16 by 8 both give 2. If the shorter one is 0,
// the divisor is 1.
double AspectRatio(const MapInfo& map)
{
    const auto [shorter, longer] = std::minmax(map.width, map.height);
    return longer / (shorter == 0 ? 1.0 : shorter);
}

const std::map<MapGridModel::SortKey, Figure> figures = {
    {MapGridModel::SORT_BY_TIDAL_STRENGTH, Field<&MapInfo::tidalStrength>},
    {MapGridModel::SORT_BY_GRAVITY, Field<&MapInfo::gravity>},
    {MapGridModel::SORT_BY_MAX_METAL, Field<&MapInfo::maxMetal>},
    {MapGridModel::SORT_BY_EXTRACTOR_RADIUS, Field<&MapInfo::extractorRadius>},
    {MapGridModel::SORT_BY_MIN_WIND, Field<&MapInfo::minWind>},
    {MapGridModel::SORT_BY_MAX_WIND, Field<&MapInfo::maxWind>},
    {MapGridModel::SORT_BY_AVERAGE_WIND, [](const MapInfo& map) { return 1.0 * map.minWind + map.maxWind; }},
    {MapGridModel::SORT_BY_AREA, [](const MapInfo& map) { return 1.0 * map.width * map.height; }},
    {MapGridModel::SORT_BY_ASPECT_RATIO, AspectRatio},
    {MapGridModel::SORT_BY_START_POSITIONS, Field<&MapInfo::posCount>}};

void SortCells(std::span<GridMapEntry*> cells, MapGridModel::SortKey key, bool descending)
{
    ASSERT_EXCEPTION(key == MapGridModel::SORT_BY_NAME || figures.contains(key),
                     "unimplemented SortKey in MapGridCtrl::Sort");
    const Figure figure = key == MapGridModel::SORT_BY_NAME ? nullptr : figures.at(key);
    const auto is_less = [figure](const GarvikMap& a, const GarvikMap& b)
    { return figure ? figure(a.info) < figure(b.info) : a.name.CmpNoCase(b.name) < 0; };
    // Stable, so that equal maps keep the order of the sort before. Descending swaps the operands;
    // negating the result would make equal maps less than each other, which the algorithm forbids.
    std::stable_sort(cells.begin(), cells.end(),
                     [&](const GridMapEntry* a, const GridMapEntry* b)
                     { return descending ? is_less(b->map, a->map) : is_less(a->map, b->map); });
}
} // namespace

MapGridModel::MapGridModel(Request request_info, Request request_minimap)
    : m_request_info(std::move(request_info)), m_request_minimap(std::move(request_minimap))
{
}

void MapGridModel::RemoveAllMaps()
{
    for (auto& [name, entry] : m_entries)
        entry.pool = Pool::Known;
    m_cells.clear();
    // The counters stay, since requests under way are still going to be answered.
    m_info_queue.clear();
}

void MapGridModel::ShowMap(const wxString& name)
{
    if (const auto known = m_entries.find(name); known != m_entries.end())
        Show(known->second);
    else
        RequestMapInfo(name);
}

void MapGridModel::Show(PooledEntry& entry)
{
    // A map that is asked for twice gets only one cell.
    if (entry.pool != Pool::Shown)
        m_cells.push_back(&entry);
    entry.pool = Pool::Shown;
}

int MapGridModel::ApplyFilter(const Predicate& passes)
{
    m_cells.clear();
    for (auto& [name, entry] : m_entries)
    {
        if (entry.pool == Pool::Known)
            continue;
        // `Show` adds no cell for an entry that is marked as shown, so that mark has to go first.
        entry.pool = Pool::Hidden;
        if (passes(entry.map))
            Show(entry);
    }
    return static_cast<int>(m_cells.size());
}

void MapGridModel::Sort(SortKey vertical, SortKey horizontal, bool vertical_descending, bool horizontal_descending)
{
    if (m_cells.empty())
        return;
    // Settles the order of maps that are equal under the keys that follow.
    SortCells(m_cells, SORT_BY_NAME, false);
    if (vertical != SORT_BY_NAME || vertical_descending)
        SortCells(m_cells, vertical, vertical_descending);
    if (horizontal == vertical && horizontal_descending == vertical_descending)
        return;
    const size_t columns = GetShape().x;
    // Seven maps make 3 columns, so rows begin at 0, 3 and 6, and the last one has a single cell.
    for (size_t first = 0; first < m_cells.size(); first += columns)
        SortCells({&m_cells[first], std::min(columns, m_cells.size() - first)}, horizontal, horizontal_descending);
}

wxSize MapGridModel::GetShape() const
{
    const int count = static_cast<int>(m_cells.size());
    // Ten maps: the root, 3.16, gives 3 columns, and (10 + 2) / 3 gives 4 rows. No maps give 0
    // columns, which mustn't become a divisor.
    const int columns = static_cast<int>(std::lround(std::sqrt(count)));
    return {columns, count == 0 ? 0 : (count + columns - 1) / columns};
}

GridMapEntry* MapGridModel::GetCell(int column, int row) const
{
    const wxSize shape = GetShape();
    // Without this test, column 3 of a grid 3 wide would reach the first map of the next row.
    if (!wxRect(shape).Contains(column, row))
        return nullptr;
    const size_t index = row * shape.x + column;
    return index < m_cells.size() ? m_cells[index] : nullptr;
}

void MapGridModel::InsertLoadedMap(const GarvikMap& map)
{
    // A repeated description leaves the entry and its minimap alone. The map is shown without
    // regard to filter and order, which the owner has to apply again.
    const auto [place, is_new] = m_entries.try_emplace(map.name);
    if (is_new)
        place->second.map = map;
    Show(place->second);
}

void MapGridModel::StoreMinimap(const wxString& name, const wxBitmap& minimap)
{
    // Throws for an unknown name. An entry whose picture fails stays `MINIMAP_REQUESTED`, and so
    // isn't asked for again.
    GridMapEntry& entry = m_entries.at(name);
    entry.minimap = minimap;
    entry.state = MINIMAP_READY;
}

void MapGridModel::RequestMapInfo(const wxString& name)
{
    if (m_info_requests >= most_info_requests)
        return m_info_queue.push_back(name);
    m_request_info(name);
    ++m_info_requests;
}

void MapGridModel::RequestMinimap(GridMapEntry& entry)
{
    if (entry.state != MINIMAP_NONE || IsWaitingForInfo() || m_minimap_requests >= most_minimap_requests)
        return;
    m_request_minimap(entry.map.name);
    entry.state = MINIMAP_REQUESTED;
    ++m_minimap_requests;
}

void MapGridModel::PumpRequests()
{
    // The name is removed only after the call, which gets a reference to it.
    for (; m_info_requests < most_info_requests && !m_info_queue.empty(); m_info_queue.pop_back())
        RequestMapInfo(m_info_queue.back());
    // Cells out of view get one request at a time, which leaves a place for what the player
    // scrolls to.
    if (IsWaitingForInfo() || m_minimap_requests > 0)
        return;
    if (const auto cell = std::ranges::find(m_cells, MINIMAP_NONE, &GridMapEntry::state); cell != m_cells.end())
        RequestMinimap(**cell);
}
