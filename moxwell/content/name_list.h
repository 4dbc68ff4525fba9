#pragma once

#include <wx/string.h>

#include <unordered_map>
#include <vector>

/// Texts in the order in which they were added, each found without a search.
class NameList
{
public:
    enum class Case
    {
        Counts,
        Ignored
    };

    explicit NameList(Case letter_case = Case::Counts) : m_case(letter_case) {}

    int Count() const { return static_cast<int>(m_names.size()); }
    bool IsEmpty() const { return m_names.empty(); }
    bool HasIndex(int index) const { return index >= 0 && index < Count(); }

    /// Empty for an index that the list doesn't have.
    const wxString& operator[](int index) const;
    const std::vector<wxString>& Names() const { return m_names; }
    auto begin() const { return m_names.begin(); }
    auto end() const { return m_names.end(); }

    /// The first place of the name, or -1.
    int IndexOf(const wxString& name) const;
    bool Contains(const wxString& name) const { return IndexOf(name) >= 0; }

    void Add(const wxString& name);
    /// Drops names from the end until at most so many are left.
    void Truncate(int count);
    void Clear() { Truncate(0); }

private:
    wxString KeyOf(const wxString& name) const { return m_case == Case::Ignored ? name.Lower() : name; }

    Case m_case;
    std::vector<wxString> m_names;
    std::unordered_map<wxString, int> m_first_places;
};
