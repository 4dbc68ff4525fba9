#pragma once

#include <wx/string.h>

#include <unordered_map>
#include <vector>

/// TDF text as a flat table from paths like "GAME/PLAYER0/Name" to values. Case doesn't count in paths, and of two
/// entries with one path the first holds.
class TTDFParser
{
public:
    /// Never fails: what can't be parsed makes it `isCorrupted`, and the entries before that place stay.
    explicit TTDFParser(const wxString& text = {});

    const wxString& OriginalText() const { return m_text; }
    bool isCorrupted() const { return m_corrupted; }

    /// Empty when there is no such key.
    wxString ReadKeyValue(const wxString& path) const;
    bool HasKey(const wxString& path) const { return m_first_places.contains(path.Lower()); }
    /// Paths and values in their order, also of those entries that are hidden behind the first with their path.
    std::vector<std::pair<wxString, wxString>> GetEntries() const;
    /// The names of the keys and sections directly below the path, each once.
    std::vector<wxString> GetSubKeys(const wxString& path) const;

    void AddOrChangeKeyValue(const wxString& path, const wxString& value);
    /// A key, or else a whole section.
    void RemoveKey(const wxString& path);

    /// The table as TDF text. Letters with which a name or a value could open another entry are left out.
    wxString GetScript() const;

protected:
    void MarkCorrupted() const { m_corrupted = true; }

private:
    struct Entry
    {
        wxString lower_case_path;
        wxString path;
        wxString value;
    };

    void Parse(wxString text);
    void Append(const wxString& path, const wxString& value);

    wxString m_text;
    std::vector<Entry> m_entries;
    std::unordered_map<wxString, std::size_t> m_first_places;
    mutable bool m_corrupted = false;
};
