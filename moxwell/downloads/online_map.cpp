/*
 * Turns the content site's page into entries, entries into maps, and maps into numbered cache
 * files and back. An entry is one string with the page, name, minimap and file, and it doubles as
 * the key by which an update compares a map in memory with the site's offer. CreateMapListFromHtml
 * and ToPageEntry therefore have to build the same string for the same map.
 */
#include "moxwell/downloads/online_map.h"

#include "base/safe_text.h"
#include "common/decode_picture.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"

namespace
{
wxString CacheFile(const wxString& folder, size_t number, const char* ending)
{
    return wxString::Format("%s/map%zu.%s", folder, number, ending);
}

[[noreturn]] void RefusePage()
{
    throw std::runtime_error("Bad html file!");
}

/// What stands between the two marks, from `position` on, which moves to the second. Empty when one is missing.
wxString TakeBetween(const wxString& text, size_t& position, const wxString& opening, const wxString& closing)
{
    // A missing mark leaves `position` at npos. A search from there finds nothing, so all later
    // calls on this text give empty strings too.
    const size_t start = text.find(opening, position);
    const size_t end = start == wxString::npos ? start : text.find(closing, start + opening.length());
    position = end == wxString::npos ? end : end + closing.length();
    return end == wxString::npos ? wxString() : text.substr(start + opening.length(), end - start - opening.length());
}

// The piece <a href='/p'>Foo</a> <img src='m'> <a href='/f.sd7'> gives the base address +
// "/p+Foo+m+", then the base address + "/f.sd7". The minimap's address is taken as it stands. Only
// a missing page address refuses the whole list.
wxString ReadEntry(const wxString& piece, const wxString& base_address)
{
    size_t position = 0;
    const wxString page = TakeBetween(piece, position, "'", "'");
    if (position == wxString::npos)
        RefusePage();
    const wxString name = TakeBetween(piece, position, ">", "</a>");
    const wxString minimap = TakeBetween(piece, position, "'", "'");
    const wxString file = TakeBetween(piece, position, "'", "'");
    return base_address + page + "+" + name + "+" + minimap + "+" + base_address + file;
}
} // namespace

std::shared_ptr<TOnlineMap> TOnlineMap::FromPageEntry(const wxString& entry)
{
    const std::vector<wxString> parts = ParseDelimited(entry, "+");
    if (parts.size() != 4)
        return nullptr;
    // The arguments follow the order of the fields, not that of the entry.
    return std::make_shared<TOnlineMap>(parts[1], parts[3], parts[2], parts[0]);
}

std::shared_ptr<TOnlineMap> TOnlineMap::FromCache(const wxString& folder, size_t number)
{
    wxString info = ReadTextFile(CacheFile(folder, number, "info"));
    info.Replace("\r\n", "\n");
    const std::vector<wxString> lines = SplitAtChar(info, '\n');
    // A number without an info file ends up here, which is how the cache reader finds the end of
    // the list.
    if (lines.size() < 4)
        return nullptr;
    const auto map = std::make_shared<TOnlineMap>(lines[0], lines[1], lines[2], lines[3]);
    map->SetMinimap(ReadFile2(CacheFile(folder, number, "minimap")));
    return map;
}

void TOnlineMap::SaveToCache(const wxString& folder, size_t number) const
{
    wxString info;
    // FromCache reads these lines by position, so the order must match there. OneLine keeps a line
    // break in a text from shifting the lines after it.
    for (const wxString& line : {Name, URL, MinimapURL, PageURL})
        info += OneLine(line) + "\r\n";

    // Most runs change nothing, and the list may be long.
    const auto save = [&](const char* ending, const std::string& bytes)
    {
        const wxString path = CacheFile(folder, number, ending);
        // A number may have belonged to another map before. Without bytes the file is removed, or
        // that map's minimap would come back with this one.
        if (bytes != ReadFile2(path))
            bytes.empty() ? wxRemoveFile(path) : SaveFile(path, bytes);
    };
    save("info", info.utf8_string());
    save("minimap", MinimapBytes);
}

wxString TOnlineMap::ToPageEntry() const
{
    return PageURL + "+" + Name + "+" + MinimapURL + "+" + URL;
}

wxString TOnlineMap::GetFileName() const
{
    return ExtractAfterLastSlash(URL);
}

bool TOnlineMap::IsArchive() const
{
    const wxString ending = URL.Right(3).Lower();
    return ending == "sdz" || ending == "sd7";
}

void TOnlineMap::SetMinimap(std::string bytes)
{
    const wxImage picture = DecodePicture(bytes);
    if (!picture.IsOk())
        return;
    // Cut, not scaled: 128 x 90 becomes 100 x 90, and 60 x 60 stays whole. The bytes keep the full
    // picture for the cache.
    Minimap = picture.GetSubImage(wxRect(picture.GetSize()).Intersect({0, 0, minimap_side, minimap_side}));
    MinimapBytes = std::move(bytes);
}

wxString WithoutEnding(const wxString& file_name)
{
    // The maximum keeps the unsigned length from wrapping: "ab" gives 4 - 4 = 0 characters.
    return file_name.Left(std::max<size_t>(file_name.length(), 4) - 4);
}

std::vector<wxString> CreateMapListFromHtml(const std::vector<wxString>& lines, const wxString& base_address)
{
    if (lines.empty())
        return {};
    wxString page;
    for (const wxString& line : lines)
        page += line + "\r\n";

    // The list stands between "<--<br>" and "<br>-->".
    const int start = page.Find("<--") + 7;
    // Without "-->" Find gives -1 and `end` is -5, which is below any `start`, so the page is
    // refused.
    const int end = page.Find("-->") - 4;
    if (start > end)
        RefusePage();

    std::vector<wxString> entries;
    for (const wxString& piece : SplitAtText(page.substr(start, end - start), "<br>"))
        entries.push_back(ReadEntry(piece, base_address));
    return entries;
}
