#include "battle/offline_battle.h"

OfflineBattle::OfflineBattle(const OfflineBattle& other)
    : IBattle(other), m_local_user(other.m_local_user), m_player_copies(other.m_player_copies)
{
    ListOwnCopies();
}

OfflineBattle& OfflineBattle::operator=(const OfflineBattle& other)
{
    IBattle::operator=(other);
    m_local_user = other.m_local_user;
    m_player_copies = other.m_player_copies;
    ListOwnCopies();
    return *this;
}

void OfflineBattle::AddUserCopy(const User& user)
{
    User& copy = m_player_copies[user.GetNick()] = user;
    AddUser(copy);
}

/// The member list that came with a copy points at the other battle's players.
void OfflineBattle::ListOwnCopies()
{
    for (auto& [nick, user] : m_player_copies)
        AddUser(user);
}
