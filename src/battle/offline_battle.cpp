#include "battle/offline_battle.h"

OfflineBattle::OfflineBattle(const OfflineBattle& other)
    : IBattle(other), m_localUser(other.m_localUser), m_playerCopies(other.m_playerCopies)
{
    ListOwnCopies();
}

OfflineBattle& OfflineBattle::operator=(const OfflineBattle& other)
{
    IBattle::operator=(other);
    m_localUser = other.m_localUser;
    m_playerCopies = other.m_playerCopies;
    ListOwnCopies();
    return *this;
}

void OfflineBattle::AddUserCopy(const User& user)
{
    User& copy = m_playerCopies[user.GetNick()] = user;
    AddUser(copy);
}

/// The member list that came with a copy points at the other battle's players.
void OfflineBattle::ListOwnCopies()
{
    for (auto& [nick, user] : m_playerCopies)
        AddUser(user);
}
