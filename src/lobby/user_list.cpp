/*
 * Keeps pointers to users sorted by nick and remembers the last place reached by index, so a loop
 * over GetUserAt() needn't start from the front each time.
 */
#include "lobby/user_list.h"

#include "base/checks.h"
#include "lobby/user.h"

UserList& UserList::operator=(const UserList& other)
{
    m_users = other.m_users;
    // The old position pointed into the replaced contents.
    m_seek_index = -1;
    return *this;
}

void UserList::AddUser(User& user)
{
    m_users[user.GetNick()] = &user;
    m_seek_index = -1;
}

void UserList::RemoveUser(const wxString& nick)
{
    m_users.erase(nick);
    m_seek_index = -1;
}

User& UserList::GetUser(const wxString& nick) const
{
    const auto found = m_users.find(nick);
    ASSERT_EXCEPTION(found != m_users.end(), "UserList::GetUser(\"" + nick + "\"): no such user");
    return *found->second;
}

User& UserList::GetUserAt(unsigned index) const
{
    ASSERT_EXCEPTION(index < m_users.size(), "UserList::GetUserAt(): no such index");
    const int wanted = static_cast<int>(index);
    // After index 5, index 7 takes two steps onwards, while index 3 starts again from the front.
    if (m_seek_index < 0 || wanted < m_seek_index)
    {
        m_seek = m_users.begin();
        m_seek_index = 0;
    }
    std::advance(m_seek, wanted - m_seek_index);
    m_seek_index = wanted;
    return *m_seek->second;
}
