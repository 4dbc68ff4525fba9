/*
 * Joins the shared battle model to the lobby server, the windows and the autohost mode. Requests
 * of the local user go out through the server object with this battle's id, while the handlers for
 * joining, leaving and changed users update the base class first or last, as their other steps
 * need it. The founder's client also enforces bans and the rank limit there. A separate mark tells
 * a lock made for a game from one the host chose.
 */
#include "battle/battle.h"

#include "base/checks.h"
#include "content/orvel_garvik_lib.h"
#include "lobby/server.h"
#include "settings/settings.h"
#include "ui/ui.h"

// The autohost only stores the reference here; it mustn't call the battle yet, which is still
// being built.
Battle::Battle(Server& server, int battle_id) : m_server(server), m_auto_host(*this), m_battle_id(battle_id)
{
    m_options.battle_id = battle_id;
}

Battle::~Battle()
{
    // After Leave the mod is already cleared, and a battle that was never joined didn't set this
    // flag.
    if (!m_joined)
        return;
    // An exception that left the destructor would end the program on the spot.
    try
    {
        garviklib().ClearCurrentMod();
    }
    catch (const std::exception&)
    {
        // The program ends, and the content library went first.
    }
}

void Battle::Join(const wxString& password)
{
    m_server.JoinBattle(m_battle_id, password);
    m_joined = true;
}

void Battle::Leave()
{
    m_server.LeaveBattle(m_battle_id);
    m_joined = false;
    garviklib().ClearCurrentMod();
}

User& Battle::GetMe() const
{
    return m_server.GetMe();
}

// The sync value is worked out anew at each sending, so callers such as SetImReady change only
// their own field.
void Battle::SendMyBattleStatus()
{
    TakeSideOfGame();
    UserBattleStatus& status = GetMe().BattleStatus();
    status.sync = IsSynced() ? 1 : 2;
    m_server.SendMyBattleStatus(status);
}

void Battle::SetImReady(bool ready)
{
    GetMe().BattleStatus().ready = ready;
    SendMyBattleStatus();
}

void Battle::SetColourFromSettings()
{
    const wxColour colour = settings().GetMyLastColour();

    UserBattleStatus& status = GetMe().BattleStatus();
    status.team = GetFreeTeamNum(true);
    // The alliance takes the number of the team: free team 3 means alliance 3 as well.
    status.ally = status.team;
    status.spectator = false;
    // Without a valid stored colour, a free one is chosen.
    status.colour = colour.IsOk() ? colour : GetFreeColour(GetMe());
    SendMyBattleStatus();
}

void Battle::Say(const wxString& text)
{
    m_server.SayBattle(m_battle_id, text);
}

void Battle::DoAction(const wxString& text)
{
    m_server.DoActionBattle(m_battle_id, text);
}

void Battle::ForceSide(User& user, int side)
{
    m_server.ForceSide(m_battle_id, user, side);
}

void Battle::ForceTeam(User& user, int team)
{
    // The base class handles the change before the request goes out, as in ForceAlly; ForceSide,
    // ForceColour and ForceSpectator only send.
    IBattle::ForceTeam(user, team);
    m_server.ForceTeam(m_battle_id, user, team);
}

void Battle::ForceAlly(User& user, int ally)
{
    IBattle::ForceAlly(user, ally);
    m_server.ForceAlly(m_battle_id, user, ally);
}

void Battle::ForceColour(User& user, const wxColour& colour)
{
    m_server.ForceColour(m_battle_id, user, colour);
}

void Battle::ForceSpectator(User& user, bool spectator)
{
    m_server.ForceSpectator(m_battle_id, user, spectator);
}

void Battle::KickPlayer(User& user)
{
    m_server.BattleKickPlayer(m_battle_id, user);
}

void Battle::SetHandicap(User& user, int handicap)
{
    m_server.SetHandicap(m_battle_id, user, handicap);
}

void Battle::AddBot(const wxString& nick, const UserBattleStatus& status)
{
    m_server.AddBot(m_battle_id, nick, status);
}

void Battle::SendHostInfo(int flags)
{
    m_server.SendHostInfo(flags);
}

void Battle::SendHostInfo(const wxString& tag)
{
    m_server.SendHostInfo(tag);
}

void Battle::SendUserPosition(User& user)
{
    m_server.SendUserPosition(user);
}

void Battle::Update()
{
    ui().OnBattleInfoUpdated(*this);
}

void Battle::Update(const wxString& tag)
{
    // It may be another map now, or another way to start.
    AssignFreePositions();
    ui().OnBattleInfoUpdatedKey(*this, tag);
}

void Battle::Lock(bool locked)
{
    // A lock or unlock by hand during a game takes over from the automatic one, so UnlockAfterGame
    // then leaves the battle as it is.
    m_is_locked_for_game = false;
    SetIsLocked(locked);
    SendHostInfo(HI_Locked);
}

void Battle::LockForGame()
{
    // A battle that is already locked gets no mark, and so stays locked after the game.
    if (!IsFounderMe() || !m_auto_lock_on_start || IsLocked())
        return;
    Lock(true);
    // Has to follow Lock, which clears the mark.
    m_is_locked_for_game = true;
}

void Battle::UnlockAfterGame()
{
    if (IsFounderMe() && m_auto_lock_on_start && m_is_locked_for_game)
        Lock(false);
}

void Battle::SetLockExternalBalanceChanges(bool locked)
{
    DoAction(locked ? "has locked player balance changes" : "has unlocked player balance changes");
    m_options.lock_external_balance_changes = locked;
}

bool Battle::IsHost(const User& user) const
{
    // Behind a relay host the founder's nick is another one, so the local user is recognised by
    // being the same object.
    return user.GetNick() == m_options.founder || (IsFounderMe() && &user == &GetMe());
}

void Battle::RingNotReadyPlayers()
{
    for (const User& user : *this)
    {
        const UserBattleStatus& status = user.GetBattleStatus();
        // Bots and spectators are left out, as the start doesn't wait for them to press anything.
        if (!status.IsBot() && !status.ready && !status.spectator)
            m_server.Ring(user.GetNick());
    }
}

User& Battle::OnUserAdded(User& user)
{
    user.SetBattle(this);
    IBattle::OnUserAdded(user);

    // The order counts: a user kicked by the ban check skips the rank check, and a true from
    // either check means no greeting.
    if (IsFounderMe() && !CheckBan(user) && !ApplyRankLimit(user))
        m_auto_host.OnUserAdded(user);
    return user;
}

void Battle::OnUserRemoved(User& user)
{
    // Comes before the base class removes the user, because the autohost looks through the list
    // with the leaver still in it.
    m_auto_host.OnUserRemoved(user);
    if (&user == &GetMe())
    {
        // Bots go while the local user's own removal is still to come.
        ForgetBots();
        // The relay host's battle is from now on one like any other.
        SetIsProxy(false);
        m_auto_host.SetEnabled(false);
        m_options.lock_external_balance_changes = false;
    }
    IBattle::OnUserRemoved(user);
}

/// Only members hear of bots: after the local user has left, one that is removed would stay for ever.
void Battle::ForgetBots()
{
    // Runs from the end because removing shortens the list. Of five users, taking out index 3
    // moves only index 4, which was already visited. Using i - 1 keeps the unsigned counter from
    // running below zero.
    for (unsigned i = GetNumUsers(); i > 0; --i)
    {
        User& user = GetUserAt(i - 1);
        if (!user.GetBattleStatus().IsBot())
            continue;
        // The windows come first: the battle deletes its bots.
        ui().OnUserLeftBattle(*this, user);
        IBattle::OnUserRemoved(user);
    }
}

void Battle::OnUserBattleStatusUpdated(User& user, UserBattleStatus status)
{
    // The model takes the new status first, so the rank check and the windows below work with it.
    IBattle::OnUserBattleStatusUpdated(user, status);

    if (status.handicap != 0)
        ShowNotice(wxString::Format("Warning: user %s got bonus %d", user.GetNick(), status.handicap));
    if (IsFounderMe())
        ApplyRankLimit(user);
    ui().OnUserBattleStatus(*this, user);
}

void Battle::ShowNotice(const wxString& text, const wxString& actor)
{
    ui().OnBattleAction(*this, actor, text);
}
