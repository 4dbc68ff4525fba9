#pragma once

#include "moxwell/content/map_info.h"

#include <wx/image.h>

#include <memory>
#include <vector>

/// An installed map with what the player and the server think of it. All of it is cached in "lobby/cache/maps".
class TMapItem : public std::enable_shared_from_this<TMapItem>
{
public:
    static constexpr int MinimapSize = 100;
    static constexpr int BestGrade = 10;

    TMapItem(int index, wxString name, wxString hash);

    /// From the cache, or else from the content library.
    void LoadMapInfo();
    /// False only when the cache hasn't got it and the library must not be asked. The library may show an error box.
    bool LoadMinimap(bool cache_only);
    /// Writes the cache when the item is `Changed`.
    void SaveChanges();

    wxString MinimapCacheFile() const;
    /// The name without its ending.
    wxString Title() const;
    wxString GlobalGradeText() const;

    int Index; ///< in `MapList`
    wxString MapName;
    wxString MapHash;

    bool InfoLoaded = false;
    TMapInfo MapInfo;
    bool MinimapLoaded = false;
    /// In the map's proportions, at most `MinimapSize` wide and high. Until it is loaded, the picture "no preview".
    wxImage Minimap;

    int MyGrade = 0; ///< 0: none
    float GlobalGrade = 0;
    int Votes = 0;
    bool GlobalGradeKnown = false;
    wxString Comments;
    bool Changed = false;

private:
    wxString CacheFile(const wxString& ending) const;
    bool ReadInfoCache();
    void WriteInfoCache();
};

/// As the preference "MapSortStyle" counts them.
enum MapSortStyles
{
    MapsUnsorted,
    MapsByName,
    MapsBySize,
    MapsByMyGrade,
    MapsByGlobalGrade
};

/// Negative when `a` comes first, positive when `b` does.
int CompareMapItems(const TMapItem& a, const TMapItem& b, int style);

/// In the order of `MapList`. A reload replaces the items.
inline std::vector<std::shared_ptr<TMapItem>> MapItems;

/// None for an index that is no map's, like the -1 of `MapList.IndexOf`.
std::shared_ptr<TMapItem> GetMapItem(int index);
std::shared_ptr<TMapItem> FindMapItem(const wxString& hash);
