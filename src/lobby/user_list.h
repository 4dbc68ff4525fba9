#pragma once

#include "base/pointee_iterator.h"

#include <wx/string.h>

#include <map>

class User;

/// Users by nick, in the order of their nicks. The users belong to somebody else.
class UserList
{
public:
    UserList() = default;
    UserList(const UserList& other) : m_users(other.m_users) {}
    UserList& operator=(const UserList& other);

    /// Replaces a user of the same nick.
    void AddUser(User& user);
    void RemoveUser(const wxString& nick);

    bool UserExists(const wxString& nick) const { return m_users.count(nick) > 0; }
    unsigned GetNumUsers() const { return m_users.size(); }

    /// Throws `assert_exception` when the nick is not listed.
    User& GetUser(const wxString& nick) const;
    /// The index must be below the number of users. Walking upwards costs one step for each user.
    User& GetUserAt(unsigned index) const;

    auto begin() const { return PointeeIterator(m_users.begin()); }
    auto end() const { return PointeeIterator(m_users.end()); }

private:
    using Users = std::map<wxString, User*>;

    Users m_users;

    // Where the last GetUserAt() stopped; -1 after a change.
    mutable Users::const_iterator m_seek;
    mutable int m_seek_index = -1;
};
