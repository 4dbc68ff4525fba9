#pragma once

#include "battle/ibattle.h"

/// A battle without a lobby server around it. It keeps what it would have announced.
class Room : public IBattle
{
public:
    explicit Room(const wxString& founder = "Ann") { SetFounder(founder); }

    User& GetMe() const override { return me; }
    void SendHostInfo(int flags) override { announced.push_back(flags); }

    /// Adds a member with this team, who owns himself.
    User& Join(User& user, int team)
    {
        OnUserAdded(user);
        user.BattleStatus().team = team;
        user.BattleStatus().ally = team;
        return user;
    }

    mutable User me = User("Ann");
    std::vector<int> announced;
};

inline UserBattleStatus BotStatus(const wxString& owner = "Ann")
{
    UserBattleStatus status;
    status.ai_name = "KAI";
    status.owner = owner;
    return status;
}
