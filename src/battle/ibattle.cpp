/*
 * Keeps the membership of a battle and the status of its members. Joining, leaving and status
 * updates come in through the methods that begin with On, which change the records and then bring
 * the spectator count or the start positions up to date. The forcing methods share one template
 * that writes a status field only where this client may; they are virtual, so calls from here
 * reach the version of the kind of battle.
 */
#include "battle/ibattle.h"

#include "base/checks.h"
#include "content/orvel_garvik_lib.h"

#include <set>

bool IBattle::IsFounderMe() const
{
    return m_options.founder == GetMe().GetNick() || (m_options.proxy && !m_generating_script);
}

User& IBattle::OnUserAdded(User& user)
{
    AddUser(user);

    UserBattleStatus& status = user.BattleStatus();
    status.spectator = false;
    status.ready = false;
    status.sync = 0;

    if (!status.IsBot())
    {
        const bool is_me = &user == &GetMe();
        // The user is in the list already. For the local user his own old number is left out of
        // the search, so that it can be given to him again.
        status.team = GetFreeTeamNum(is_me);
        status.ally = GetFreeAlly(is_me);
        status.colour = GetFreeColour(user);
    }

    // Needs the team numbers from above, since positions go by team.
    AssignFreePositions();
    return user;
}

User& IBattle::OnBotAdded(const wxString& nick, const UserBattleStatus& status)
{
    User& bot = m_bots[nick] = User(nick);
    // The status has to be in place first: OnUserAdded asks IsBot, and so leaves a bot the team,
    // alliance and colour it came with.
    bot.UpdateBattleStatus(status);
    return OnUserAdded(bot);
}

void IBattle::OnUserRemoved(User& user)
{
    if (&user == &GetMe())
        OnSelfLeftBattle();

    // A copy, since a bot's record goes with its entry in m_bots; after that erase the user must
    // not be touched.
    const wxString nick = user.GetNick();
    RemoveUser(nick);
    UpdateSpectators();
    if (user.GetBattleStatus().IsBot())
        m_bots.erase(nick);
    else
    {
        user.BattleStatus().pos = {};
        user.SetBattle(nullptr);
    }
}

void IBattle::RemoveUserIfAllowed(User& user)
{
    if (IsFounderMe() || user.GetBattleStatus().IsBot())
        OnUserRemoved(user);
}

void IBattle::OnUserBattleStatusUpdated(User& user, UserBattleStatus status)
{
    const UserBattleStatus previous = user.GetBattleStatus();
    user.UpdateBattleStatus(status);
    UpdateSpectators();

    // The new status is already stored, so a change is undone by forcing the old value: a member
    // who goes from team 2 to 5 is put back on 2.
    if (IsFounderMe() && m_options.lock_external_balance_changes)
    {
        if (status.team != previous.team)
            ForceTeam(user, previous.team);
        if (status.ally != previous.ally)
            ForceAlly(user, previous.ally);
    }
    AssignFreePositions();
}

/// The founder counts for everybody, and anew each time: his own status has changed before the server confirms it.
void IBattle::UpdateSpectators()
{
    if (!IsFounderMe())
        return;
    int spectators = 0;
    for (const User& user : *this)
        spectators += user.GetBattleStatus().spectator;
    if (spectators == m_options.spectators)
        return;
    m_options.spectators = spectators;
    SendHostInfo(HI_Spectators);
}

void IBattle::OnSelfLeftBattle()
{
    garviklib().ClearCurrentMod();
    m_joined = false;
    // Only members hear how these change.
    m_start_positions.clear();
    ClearStartRects();
    ClearRestrictions();
    // The member list points at the records in m_bots, so they leave it before the map is cleared.
    for (const auto& [nick, bot] : m_bots)
        RemoveUser(nick);
    m_bots.clear();
}

User& IBattle::GetFounder() const
{
    return GetUser(m_options.founder);
}

User* IBattle::FindFounder() const
{
    // A replay tells of no founder, and its players may be without names.
    return !m_options.founder.empty() && UserExists(m_options.founder) ? &GetFounder() : nullptr;
}

int IBattle::GetPlayerNum(const User& user) const
{
    for (unsigned i = 0; i < GetNumUsers(); ++i)
        if (&GetUserAt(i) == &user)
            return i;
    ASSERT_EXCEPTION(false, "The player is not in this game.");
    return -1;
}

int IBattle::GetMyPlayerNum() const
{
    return GetPlayerNum(GetMe());
}

bool IBattle::IsEveryoneReady() const
{
    for (const User& user : *this)
    {
        const UserBattleStatus& status = user.GetBattleStatus();
        if (!status.IsBot() && !status.ready && !status.spectator)
            return false;
    }
    return true;
}

bool IBattle::IsFull() const
{
    return GetMaxPlayers() == GetNumActivePlayers();
}

/// The lowest number that no member has in this field of the status.
int IBattle::GetFreeNumber(int UserBattleStatus::*field, bool without_me) const
{
    const auto find = [&](bool spectators_keep_theirs)
    {
        std::set<int> taken;
        for (const User& user : *this)
        {
            const UserBattleStatus& status = user.GetBattleStatus();
            if ((!without_me || &user != &GetMe()) && (spectators_keep_theirs || !status.spectator))
                taken.insert(status.*field);
        }

        int number = 0;
        while (taken.count(number))
            ++number;
        return number;
    };
    // The numbers travel in four bits. The next one would arrive as 0: two players would command the same units.
    constexpr int most_numbers = 16;
    // Spectators lose their claim only when all 16 numbers are held: if a spectator alone has 4,
    // the first search gives 16 and the second 4.
    const int number = find(true);
    return number < most_numbers ? number : find(false);
}

int IBattle::GetFreeTeamNum(bool without_me) const
{
    return GetFreeNumber(&UserBattleStatus::team, without_me);
}

int IBattle::GetFreeAlly(bool without_me) const
{
    return GetFreeNumber(&UserBattleStatus::ally, without_me);
}

// Does nothing, and reports nothing, for a member whom this client may not change. It touches only
// the local record.
template <typename Value>
void IBattle::Force(User& user, Value UserBattleStatus::*field, const Value& value) const
{
    if (IsFounderMe() || user.GetBattleStatus().IsBot())
        user.BattleStatus().*field = value;
}

void IBattle::ForceTeam(User& user, int team)
{
    Force(user, &UserBattleStatus::team, team);
}

void IBattle::ForceAlly(User& user, int ally)
{
    Force(user, &UserBattleStatus::ally, ally);
}

void IBattle::ForceSide(User& user, int side)
{
    Force(user, &UserBattleStatus::side, side);
}

void IBattle::ForceColour(User& user, const wxColour& colour)
{
    Force(user, &UserBattleStatus::colour, colour);
}

void IBattle::ForceSpectator(User& user, bool spectator)
{
    Force(user, &UserBattleStatus::spectator, spectator);
    // Somebody who returns from spectating may need a position for his team.
    AssignFreePositions();
}

void IBattle::SetHandicap(User& user, int handicap)
{
    Force(user, &UserBattleStatus::handicap, handicap);
}
