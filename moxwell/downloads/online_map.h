#pragma once

#include <wx/image.h>
#include <wx/string.h>

#include <memory>
#include <string>
#include <vector>

/// A map that the content site offers.
struct TOnlineMap
{
    static constexpr int minimap_side = 100;

    /// None for an entry that hasn't exactly four parts.
    static std::shared_ptr<TOnlineMap> FromPageEntry(const wxString& entry);
    /// None when the cache has no entry of this number.
    static std::shared_ptr<TOnlineMap> FromCache(const wxString& folder, size_t number);
    void SaveToCache(const wxString& folder, size_t number) const;

    wxString ToPageEntry() const;
    wxString GetFileName() const;
    /// Whether the engine can read the file as it is.
    bool IsArchive() const;

    /// Bytes that are no picture change nothing.
    void SetMinimap(std::string bytes);
    bool IsMinimapLoaded() const { return Minimap.IsOk(); }

    wxString Name;
    wxString URL;
    wxString MinimapURL;
    wxString PageURL;
    /// As much of it as is shown.
    wxImage Minimap = {};
    /// The picture in its own format.
    std::string MinimapBytes = {};
};

/// "Foo" of "Foo.sd7" and of "Foo.smf".
wxString WithoutEnding(const wxString& file_name);

/// The entries of the site's list of maps: page, name, minimap and file, with "+" between them. Throws
/// `std::runtime_error` for a page that has no such list.
std::vector<wxString> CreateMapListFromHtml(const std::vector<wxString>& lines, const wxString& base_address);
