#pragma once

#include "battle/ibattle.h"

/// The battle of a recorded game, with its own copies of the players. Nothing of it is ever sent.
class OfflineBattle : public IBattle
{
public:
    OfflineBattle() = default;
    OfflineBattle(const OfflineBattle& other);
    OfflineBattle& operator=(const OfflineBattle& other);

    void AddUserCopy(const User& user);

    bool IsFounderMe() const override { return true; }
    User& GetMe() const override { return m_local_user; }

private:
    void ListOwnCopies();

    mutable User m_local_user;
    std::map<wxString, User> m_player_copies;
};
