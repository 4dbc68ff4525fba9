#pragma once

#include "base/checks.h"
#include "base/convert.h"

#include <wx/image.h>
#include <wx/string.h>
#include <wx/thread.h>

#include <list>
#include <map>
#include <utility>

/// A copy that may go to another thread. Copies of a picture share their pixels, and count their users without a lock.
template <typename Value>
Value SeparateCopy(const Value& value)
{
    return value;
}

inline wxImage SeparateCopy(const wxImage& image)
{
    return image.IsOk() ? image.Copy() : wxImage();
}

/// Remembers values by name, up to a number of them: the one that was not asked for the longest goes first.
/// Any thread may use it.
template <typename Value>
class MostRecentlyUsedCache
{
public:
    explicit MostRecentlyUsedCache(size_t capacity) : m_capacity(capacity) {}
    MostRecentlyUsedCache(const MostRecentlyUsedCache&) = delete;
    MostRecentlyUsedCache& operator=(const MostRecentlyUsedCache&) = delete;

    ~MostRecentlyUsedCache()
    {
        LOG_ENTRY("cache hits: " + IntToWxString(m_hits));
        LOG_ENTRY("cache misses: " + IntToWxString(m_misses));
    }

    void Add(const wxString& key, const Value& value)
    {
        wxCriticalSectionLocker locker(m_lock);
        // Two threads that missed it at once both bring it.
        if (const auto known = m_index.find(key); known != m_index.end())
            Remove(known->second);
        while (m_entries.size() >= m_capacity)
            Remove(std::prev(m_entries.end()));
        m_entries.emplace_front(key, SeparateCopy(value));
        m_index[key] = m_entries.begin();
    }

    bool TryGet(const wxString& key, Value& value)
    {
        wxCriticalSectionLocker locker(m_lock);
        const auto found = m_index.find(key);
        if (found == m_index.end())
        {
            ++m_misses;
            return false;
        }
        ++m_hits;
        m_entries.splice(m_entries.begin(), m_entries, found->second);
        value = SeparateCopy(found->second->second);
        return true;
    }

    void Clear()
    {
        wxCriticalSectionLocker locker(m_lock);
        m_index.clear();
        m_entries.clear();
    }

private:
    using Entries = std::list<std::pair<wxString, Value>>;

    void Remove(typename Entries::iterator entry)
    {
        m_index.erase(entry->first);
        m_entries.erase(entry);
    }

    wxCriticalSection m_lock;
    Entries m_entries; ///< the most recently used first
    std::map<wxString, typename Entries::iterator> m_index;
    const size_t m_capacity;
    int m_hits = 0;
    int m_misses = 0;
};
