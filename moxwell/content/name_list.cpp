/*
 * Keeps names in a vector and, beside it, a map from each name's key to its first index; Add and
 * Truncate must change both together.
 */
#include "moxwell/content/name_list.h"

const wxString& NameList::operator[](int index) const
{
    static const wxString none;
    return HasIndex(index) ? m_names[index] : none;
}

int NameList::IndexOf(const wxString& name) const
{
    const auto found = m_first_places.find(KeyOf(name));
    return found == m_first_places.end() ? wxNOT_FOUND : found->second;
}

void NameList::Add(const wxString& name)
{
    // Must come before the push, while Count() is still the new name's index. A repeated name
    // keeps its earlier place.
    m_first_places.emplace(KeyOf(name), Count());
    m_names.push_back(name);
}

void NameList::Truncate(int count)
{
    if (count >= Count())
        return;
    m_names.resize(count);
    std::erase_if(m_first_places, [count](const auto& place) { return place.second >= count; });
}
