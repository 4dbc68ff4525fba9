#pragma once

#include <algorithm>
#include <memory>
#include <span>
#include <type_traits>
#include <unordered_map>
#include <vector>

/// Records in the order in which they are shown, each also found at once by its `Key`, a member that never changes.
template <typename Record, typename KeyType, KeyType Record::*Key>
class RecordList
{
public:
    using Pointer = std::shared_ptr<Record>;

    auto begin() const { return m_order.begin(); }
    auto end() const { return m_order.end(); }
    size_t size() const { return m_order.size(); }
    bool empty() const { return m_order.empty(); }
    const Pointer& operator[](size_t index) const { return m_order[index]; }
    const std::vector<Pointer>& Items() const { return m_order; }
    /// For sorting and rotating; no record may be replaced through it.
    std::span<Pointer> Order() { return m_order; }

    /// None when no record has that key.
    Pointer Find(const KeyType& key) const
    {
        const auto found = m_by_key.find(key);
        return found == m_by_key.end() ? nullptr : found->second;
    }

    /// At the end. False, and nothing changes, when the key is taken.
    bool Add(const Pointer& record)
    {
        if (!m_by_key.emplace((*record).*Key, record).second)
            return false;
        m_order.push_back(record);
        return true;
    }

    /// False when no record has that key.
    bool Remove(const KeyType& key)
    {
        const auto entry = m_by_key.extract(key);
        if (entry.empty())
            return false;
        m_order.erase(std::ranges::find(m_order, entry.mapped()));
        return true;
    }

    void Clear()
    {
        m_by_key.clear();
        m_order.clear();
    }

private:
    std::vector<Pointer> m_order;
    std::unordered_map<std::remove_const_t<KeyType>, Pointer> m_by_key;
};
