/*
 * Keeps a tab's users in a vector whose sorted front is counted by `m_placed`, beside a set of raw
 * pointers that finds out duplicates and strangers before the vector is touched.
 */
#include "moxwell/users/tab_members.h"

#include "moxwell/users/user_order.h"

#include <algorithm>

const std::vector<TabMembers::Member>& TabMembers::InOrder() const
{
    if (m_placed < m_members.size())
        SortInNewcomers(m_members, m_placed);
    m_placed = m_members.size();
    return m_members;
}

bool TabMembers::Add(const Member& client)
{
    if (!m_present.insert(client.get()).second)
        return false;
    m_members.push_back(client);
    return true;
}

bool TabMembers::Remove(const TClient* client)
{
    if (m_present.erase(client) == 0)
        return false;
    const auto member = std::ranges::find(m_members, client, &Member::get);
    // Only a loss within the sorted front shortens it.
    if (member < m_members.begin() + m_placed)
        --m_placed;
    m_members.erase(member);
    return true;
}

void TabMembers::Clear()
{
    *this = {};
}
