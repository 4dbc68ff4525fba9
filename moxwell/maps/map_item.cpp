/*
 * Keeps an installed map's info, grades and picture together with their cache files, which are
 * named after the map's hash. LoadMapInfo and LoadMinimap try the cache first, turn to the content
 * library on a miss and store what they got. PassInfoFile spells out the layout of the info file
 * once: given a CacheWriter it writes the fields, given a CacheReader it fills them. Later changes
 * are marked by Changed and reach the disk through SaveChanges.
 */
#include "moxwell/maps/map_item.h"

#include "base/algorithms.h"
#include "base/replace_file.h"
#include "common/decode_picture.h"
#include "moxwell/content/utility.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/report.h"
#include "moxwell/misc/text.h"

#include <wx/dcmemory.h>
#include <wx/mstream.h>

#include <bit>
#include <cmath>
#include <cstring>

namespace
{
static_assert(std::endian::native == std::endian::little, "the caches hold numbers as they lie in memory");

// Gathers a cache file's bytes in memory. Its Pass calls have to match those of CacheReader,
// because PassInfoFile is compiled against both.
class CacheWriter
{
public:
    template <typename Number>
    void Pass(const Number& number)
    {
        bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }

    // A text is stored as the 32-bit count of its UTF-8 bytes and then the bytes, so "abc" takes
    // 7.
    void Pass(const wxString& text)
    {
        const std::string utf8 = text.utf8_string();
        Pass(static_cast<std::uint32_t>(utf8.size()));
        bytes += utf8;
    }

    std::string bytes;
};

class CacheReader
{
public:
    explicit CacheReader(std::string_view bytes) : m_rest(bytes) {}

    template <typename Number>
    void Pass(Number& number)
    {
        // When the bytes have run out, the number keeps the value it had before.
        if (const std::string_view bytes = Take(sizeof number); !bytes.empty())
            std::memcpy(&number, bytes.data(), bytes.size());
    }

    void Pass(wxString& text)
    {
        std::uint32_t length = 0;
        Pass(length);
        text = DecodeText(Take(length));
    }

    bool WasTooShort() const { return m_too_short; }

private:
    std::string_view Take(std::size_t length)
    {
        // The flag sticks: with 3 bytes left, a request for 4 takes nothing, and so does each
        // later one, even for a single byte. Fields can thus be read in a row and WasTooShort
        // asked once at the end.
        m_too_short |= length > m_rest.size();
        const std::string_view taken = m_rest.substr(0, m_too_short ? 0 : length);
        m_rest.remove_prefix(taken.size());
        return taken;
    }

    std::string_view m_rest;
    bool m_too_short = false;
};

/// The layout of an ".info" file, for both directions. False when it names more start positions than it has room for.
template <typename Cache>
bool PassInfoFile(Cache& cache, TMapItem& item)
{
    const auto pass = [&](auto&... fields) { (cache.Pass(fields), ...); };
    TMapInfo& info = item.MapInfo;
    std::int32_t reserved = 0;
    // In writing this is the item's own count; in reading the file's count replaces it.
    std::uint32_t position_count = info.StartPositions.size();
    pass(reserved, info.TidalStrength, info.Gravity, info.MaxMetal, info.ExtractorRadius, info.MinWind, info.MaxWind,
         info.Width, info.Height, position_count);
    // Has to come before the resizing below, which would otherwise follow whatever number a
    // damaged file holds.
    if (position_count > TMapInfo::MostStartPositions)
        return false;

    // The file has a fixed number of slots for positions. Writing pads the unused ones with zero
    // points, and the second resize drops them again in both directions.
    info.StartPositions.resize(TMapInfo::MostStartPositions);
    for (wxPoint& position : info.StartPositions)
        pass(position.x, position.y);
    info.StartPositions.resize(position_count);
    pass(info.Description, item.MyGrade, item.GlobalGrade, item.Votes, item.Comments);
    return true;
}

bool WriteCache(const wxString& path, const std::string& bytes)
{
    const bool written = ReplaceFile(path, bytes);
    if (!written)
        ReportError("Error writing to cache: " + path);
    return written;
}

// Leaves the picture untouched unless the cache could be decoded. A missing file is an ordinary
// miss and isn't reported.
bool ReadMinimapCache(const wxString& path, wxImage& minimap)
{
    if (!wxFileExists(path))
        return false;
    if (const wxImage cached = DecodePicture(ReadFile2(path)); cached.IsOk())
    {
        minimap = cached;
        return true;
    }
    ReportError("Error reading from cache: " + path);
    return false;
}

void WriteMinimapCache(const wxString& path, const wxImage& minimap)
{
    wxMemoryOutputStream stream;
    minimap.SaveFile(stream, wxBITMAP_TYPE_BMP);
    std::string bytes(stream.GetSize(), '\0');
    stream.CopyTo(bytes.data(), bytes.size());
    WriteCache(path, bytes);
}

wxImage DrawNoPreview()
{
    wxBitmap picture(TMapItem::MinimapSize, TMapItem::MinimapSize);
    {
        // The inner block ends the DC's hold on the bitmap before the bitmap is converted.
        wxMemoryDC dc(picture);
        dc.SetBackground(wxColour(96, 100, 108));
        dc.Clear();
        dc.SetFont(wxFontInfo(wxSize(0, 16)));
        dc.SetTextForeground(*wxWHITE);
        dc.DrawLabel("No preview", wxRect(picture.GetSize()), wxALIGN_CENTER);
    }
    return picture.ConvertToImage();
}

/// Many votes count for more than few, for the good and for the bad.
double WeightOfGrades(const TMapItem& item)
{
    // A grade of 8 from 10 votes weighs 30, a grade of 2 from 10 votes weighs -30. Without votes
    // the weight is 0, between the good and the bad.
    constexpr double middle_grade = 5;
    return std::nearbyint((item.GlobalGrade - middle_grade) * item.Votes);
}

std::int64_t AreaOf(const TMapItem& item)
{
    // Widened before multiplying, so that the product can't overflow an int.
    return std::int64_t{item.MapInfo.Width} * item.MapInfo.Height;
}
} // namespace

TMapItem::TMapItem(int index, wxString name, wxString hash)
    : Index(index), MapName(std::move(name)), MapHash(std::move(hash))
{
    // Drawn once, when the first item is made, and then shared by the items until each gets a
    // picture of its own.
    static const wxImage no_preview = DrawNoPreview();
    Minimap = no_preview;
}

void TMapItem::LoadMapInfo()
{
    if (!ReadInfoCache())
    {
        AcquireMapInfo(MapName, MapInfo);
        WriteInfoCache();
    }
    InfoLoaded = true;
}

bool TMapItem::LoadMinimap(bool cache_only)
{
    MinimapLoaded = MinimapLoaded || ReadMinimapCache(MinimapCacheFile(), Minimap);
    if (MinimapLoaded || cache_only)
        return MinimapLoaded;

    // The list may be reloaded while the library's error box is open.
    const std::shared_ptr<TMapItem> keep_alive = weak_from_this().lock();
    // The proportions come from MapInfo, so LoadMapInfo has to run before the library is asked for
    // a picture.
    const wxSize size = MapInfo.PictureSize(MinimapSize);
    wxImage whole;
    // The leading :: picks the free function; the plain name would find this method, which takes
    // other arguments.
    Minimap = ::LoadMinimap(MapName, whole) ? whole.Scale(size.x, size.y, wxIMAGE_QUALITY_HIGH) : wxImage(size);
    MinimapLoaded = true;
    WriteMinimapCache(MinimapCacheFile(), Minimap);
    return true;
}

void TMapItem::SaveChanges()
{
    if (Changed)
        WriteInfoCache();
}

wxString TMapItem::MinimapCacheFile() const
{
    return CacheFile(".mini");
}

wxString TMapItem::Title() const
{
    // "lake.v2.smf" becomes "lake.v2"; a name without a dot stays whole.
    return MapName.substr(0, MapName.rfind('.'));
}

wxString TMapItem::GlobalGradeText() const
{
    return GlobalGradeKnown ? wxString::Format("%2.1f (%d votes)", GlobalGrade, Votes) : wxString("? (? votes)");
}

wxString TMapItem::CacheFile(const wxString& ending) const
{
    return ProgramFile("lobby\\cache\\maps\\") + MapHash + ending;
}

bool TMapItem::ReadInfoCache()
{
    const wxString path = CacheFile(".info");
    if (!wxFileExists(path))
        return false;
    const std::string bytes = ReadFile2(path);
    CacheReader cache(bytes);
    // Reading goes into a copy, so a damaged file leaves the item as it was. Copying back doesn't
    // disturb the shared ownership, since assigning enable_shared_from_this leaves its weak
    // pointer alone.
    TMapItem read = *this;
    if (!PassInfoFile(cache, read) || cache.WasTooShort() || !std::isfinite(read.GlobalGrade))
    {
        ReportError("Error reading from cache: " + path);
        return false;
    }
    *this = read;
    MyGrade = std::clamp(MyGrade, 0, BestGrade);
    // Not stored in the file but derived from the votes.
    GlobalGradeKnown = Votes > 0;
    return true;
}

void TMapItem::WriteInfoCache()
{
    CacheWriter cache;
    PassInfoFile(cache, *this);
    // After a failed write Changed stays as it was, so a pending change is tried again by the next
    // SaveChanges.
    if (WriteCache(CacheFile(".info"), cache.bytes))
        Changed = false;
}

// Names and sizes ascend while grades descend, hence the swapped operands: my grades 7 and 3 give
// 3 - 7 = -4, and the 7 comes first. An unknown style calls everything equal.
int CompareMapItems(const TMapItem& a, const TMapItem& b, int style)
{
    switch (style)
    {
    case MapsByName:
        return a.MapName.CmpNoCase(b.MapName);
    case MapsBySize:
        return CompareValues(AreaOf(a), AreaOf(b));
    case MapsByMyGrade:
        return b.MyGrade - a.MyGrade;
    case MapsByGlobalGrade:
        return CompareValues(WeightOfGrades(b), WeightOfGrades(a));
    default:
        return 0;
    }
}

std::shared_ptr<TMapItem> GetMapItem(int index)
{
    return index >= 0 && index < std::ssize(MapItems) ? MapItems[index] : nullptr;
}

std::shared_ptr<TMapItem> FindMapItem(const wxString& hash)
{
    // Works because MapChecksums and MapItems have the same order.
    return GetMapItem(MapChecksums.IndexOf(hash));
}
