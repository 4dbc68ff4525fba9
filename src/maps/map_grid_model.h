#pragma once

#include "content/map_info.h"

#include <wx/bitmap.h>

#include <functional>
#include <map>
#include <vector>

enum MinimapState
{
    MINIMAP_NONE,
    MINIMAP_REQUESTED,
    MINIMAP_READY
};

struct GridMapEntry
{
    GarvikMap map;
    wxBitmap minimap;
    MinimapState state = MINIMAP_NONE;
};

/// What a grid of maps knows: which maps it shows and in which order, and what is to be asked for next. It forgets
/// nothing that has arrived, and an entry keeps its address.
class MapGridModel
{
public:
    /// The settings store these numbers.
    enum SortKey
    {
        SORT_BY_NAME,
        SORT_BY_TIDAL_STRENGTH,
        SORT_BY_GRAVITY,
        SORT_BY_MAX_METAL,
        SORT_BY_EXTRACTOR_RADIUS,
        SORT_BY_MIN_WIND,
        SORT_BY_MAX_WIND,
        SORT_BY_AVERAGE_WIND,
        SORT_BY_AREA,
        SORT_BY_ASPECT_RATIO,
        SORT_BY_START_POSITIONS
    };

    using Request = std::function<void(const wxString& map_name)>;
    using Predicate = std::function<bool(const GarvikMap&)>;

    /// Each request is to be answered later, by `OnInfoAnswered` or `OnMinimapAnswered`.
    MapGridModel(Request request_info, Request request_minimap);

    void RemoveAllMaps();
    /// A map that isn't known yet joins the grid when its description comes.
    void ShowMap(const wxString& name);
    /// Shows, in the order of their names, those that pass of all maps given since `RemoveAllMaps`; says how many.
    int ApplyFilter(const Predicate& passes);
    /// The vertical key orders all maps, then the horizontal one each row.
    void Sort(SortKey vertical, SortKey horizontal, bool vertical_descending, bool horizontal_descending);

    /// Columns and rows: nearly a square.
    wxSize GetShape() const;
    /// Null where there is no map.
    GridMapEntry* GetCell(int column, int row) const;

    void InsertLoadedMap(const GarvikMap& map);
    void StoreMinimap(const wxString& name, const wxBitmap& minimap);
    /// With or without a result.
    void OnInfoAnswered() { --m_info_requests; }
    void OnMinimapAnswered() { --m_minimap_requests; }
    bool IsWaitingForInfo() const { return m_info_requests > 0; }

    /// Does nothing while descriptions, or enough minimaps, are under way.
    void RequestMinimap(GridMapEntry& entry);
    /// After each answer: asks for waiting descriptions, or for one more minimap when nothing else is under way.
    void PumpRequests();

private:
    /// Of the maps that are known, the ones that aren't shown are either hidden by the filter or not wanted now.
    enum class Pool
    {
        Known,
        Hidden,
        Shown
    };

    struct PooledEntry : GridMapEntry
    {
        Pool pool = Pool::Known;
    };

    void RequestMapInfo(const wxString& name);
    void Show(PooledEntry& entry);

    const Request m_request_info;
    const Request m_request_minimap;
    std::map<wxString, PooledEntry> m_entries;
    std::vector<GridMapEntry*> m_cells; ///< row by row
    std::vector<wxString> m_info_queue; ///< the last one goes first
    int m_info_requests = 0;
    int m_minimap_requests = 0;
};
