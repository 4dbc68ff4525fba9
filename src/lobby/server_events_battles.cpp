// Battles: opened, closed, changed, joined and left.

#include "base/checks.h"
#include "base/convert.h"
#include "battle/battle.h"
#include "lobby/server.h"
#include "lobby/server_events.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/intl.h>

#include <algorithm>
#include <utility>

namespace
{

/// The restricted unit of this name, which has arrived in lower case.
wxString FindUnit(const Battle& battle, const wxString& lowered)
{
    // The comparison ignores case and the stored spelling wins: with "ArmCom" restricted, "armcom"
    // comes back as "ArmCom", so that a new limit meets the entry already there. A unit without a
    // restriction keeps the lower case.
    for (const auto& [unit, limit] : battle.GetRestrictions())
        if (unit.IsSameAs(lowered, false))
            return unit;
    return lowered;
}

} // namespace

// Goes by the nick kept in the battle's options, so the founder has to be set before this can
// hold.
bool ServerEvents::IsFounder(const Battle& battle, const User& user)
{
    return battle.GetBattleOptions().founder == user.GetNick();
}

// In a battle of somebody else every line is news, and the short circuit keeps it away from the
// filter. Only in the player's own battle does the filter decide. Callers skip just the change
// itself on false; most still refresh the battle afterwards.
bool ServerEvents::TakeNews(const Battle& battle, const wxString& subject, const wxString& value)
{
    return !battle.IsFounderMe() || echoes.TakeNews(subject, value);
}

/// Begins anew, with what the server has said of the battle when it was opened.
void ServerEvents::ForgetEchoes(const Battle& battle)
{
    echoes = {};
    // The results are dropped on purpose: the calls only give the filter its starting values. The
    // subjects must be those that OnBattleInfoUpdated asks about later.
    echoes.TakeNews(EchoFilter::map, battle.GetHostMapName());
    echoes.TakeNews(EchoFilter::lock, EchoFilter::Flag(battle.IsLocked()));
}

/// Nobody is in two battles: the first one would still list him after he is gone.
void ServerEvents::EnterBattle(Battle& battle, User& user)
{
    // A member of battle 5 who turns up in battle 9 first leaves 5, windows included, and is then
    // added to 9. A second line about the same battle must not throw him out of it, hence the
    // comparison.
    const Battle* previous = user.GetBattle();
    if (previous && previous != &battle)
        OnUserLeftBattle(previous->GetBattleId(), user.GetNick());
    battle.OnUserAdded(user);
}

/// A battle may already be running when the client hears of it.
void ServerEvents::NoteRunningGame(Battle& battle, const User& founder)
{
    // The founder's own status stands for the state of the game. The flag is set before the
    // windows hear of the start, so they find the battle running.
    if (!founder.GetStatus().in_game)
        return;
    battle.SetInGame(true);
    ui().OnBattleStarted(battle);
}

void ServerEvents::OnBattleOpened(int battle_id, bool replay, NatType nat_type, const wxString& founder,
                                  const wxString& host, int port, int max_players, bool passworded, int rank_needed,
                                  const wxString& map_hash, const wxString& map, const wxString& title,
                                  const wxString& mod)
{
    LOG_ENTRY();
    ASSERT_EXCEPTION(!m_serv.BattleExists(battle_id), "New battle from server, but already exists!");
    // In m_battle_with_new_map and m_battle_to_play -1 means no battle, so no battle may have such
    // an id.
    ASSERT_EXCEPTION(battle_id >= 0, "A battle without an id");
    User& user = m_serv.GetUser(founder);
    // A battle asks for the local user, too: half of one would stay in the list if he was missing.
    m_serv.GetMe();

    Battle& battle = m_serv._AddBattle(battle_id);
    // The founder is a member from the start. If he was still listed elsewhere, he leaves that
    // battle here.
    EnterBattle(battle, user);
    battle.SetIsReplay(replay);
    battle.SetNatType(nat_type);
    battle.SetFounder(founder);
    battle.SetHostIp(host);
    battle.SetHostPort(port);
    battle.SetMaxPlayers(max_players);
    battle.SetIsPassworded(passworded);
    battle.SetRankNeeded(rank_needed);
    battle.SetHostMap(map, map_hash);
    battle.SetDescription(title);
    // The hash of the mod is not known yet; OnJoinedBattle fills it in once the player enters.
    battle.SetHostMod(mod, "");

    Notify(ActionNotifyHosted, founder, wxTRANSLATE(" opened battle "), title);
    ui().OnBattleOpened(battle);
    // Comes last, because the windows must know the battle before they are told that it has
    // started.
    NoteRunningGame(battle, user);
}

void ServerEvents::OnBattleClosed(int battle_id)
{
    LOG_ENTRY();
    // The windows get a reference to the battle, so they have to be done with it before it is
    // removed.
    ui().OnBattleClosed(m_serv.GetBattle(battle_id));
    m_serv._RemoveBattle(battle_id);
}

// For the founder the map goes three ways. Say the battle has map A, he picks B, and the echo of B
// is no news. If B is still his choice, SetMap makes it the battle's map. If he has gone on to C,
// nothing happens, as the echo of C is still to come. If he has gone back to A, only the options
// of A are announced again.
void ServerEvents::OnBattleInfoUpdated(int battle_id, int spectators, bool locked, const wxString& map_hash,
                                       const wxString& map)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    // The founder's client keeps its own count of spectators. Elsewhere the number is forced into
    // its range: -3 becomes 0 and 200000 becomes 100000.
    if (!battle.IsFounderMe())
    {
        // The free places are counted with it.
        constexpr int most_spectators = 100000;
        battle.SetSpectators(std::clamp(spectators, 0, most_spectators));
    }
    if (TakeNews(battle, EchoFilter::lock, EchoFilter::Flag(locked)))
        battle.SetIsLocked(locked);
    // The founder's own choice becomes the battle's map with its echo, unless he has chosen another one since.
    if (TakeNews(battle, EchoFilter::map, map) || battle.LoadMap().name == map)
        SetMap(battle, map, map_hash);
    // He is back on his old one already, but the others come back to its defaults.
    else if (battle.LoadMap().name == battle.GetHostMapName())
        AnnounceMapOptions(battle);
    ui().OnBattleInfoUpdated(battle);
}

void ServerEvents::SetMap(Battle& battle, const wxString& map, const wxString& hash)
{
    // Both comparisons must come before SetHostMap, which overwrites what they look at.
    const bool is_other_map = battle.GetHostMapName() != map;
    const bool is_other_edition = battle.GetHostMapHash() != hash;
    battle.SetHostMap(map, hash);
    if ((!is_other_map && !is_other_edition) || !battle.UserExists(m_serv.GetMe().GetNick()))
        return;
    // Only noted here; AnswerNewMap sends the status later. A further change of map before that
    // overwrites the note and costs no further answer.
    m_battle_with_new_map = battle.GetBattleId();
    // The same name with another hash is another edition of the map. It takes the second way, and
    // no options are announced for it.
    if (is_other_map)
        battle.GetOptionsWrapper().LoadOptions(ScopeMap, map);
    else
        battle.GetOptionsWrapper().LoadArrivedOptions(ScopeMap, map);
    if (is_other_map && battle.IsFounderMe())
        AnnounceMapOptions(battle);
    battle.Update(OptionTag(ScopeLobby, "mapname"));
}

/// Everybody has the defaults of a new map, but the server goes on telling newcomers the values of the map before, also
/// of options that both have.
void ServerEvents::AnnounceMapOptions(Battle& battle) const
{
    const OptionsWrapper& options = battle.GetOptionsWrapper();
    // An option is sent when its value is not the default, or when the filter holds another value
    // for it. With a default of 1 and a present value of 1, it is still sent if the filter holds
    // 5. The subject has the same form as the keys in OnSetBattleInfo.
    for (const auto& [key, name, value] : options.GetOptions(ScopeMap))
        if (value != options.GetDefaultValue(key, ScopeMap) || echoes.HasOtherValue("game/mapoptions/" + key, value))
            battle.SendHostInfo(OptionTag(ScopeMap, key));
}

void ServerEvents::AnswerNewMap()
{
    // Taking the id also clears it, so a second call does nothing until SetMap notes a battle
    // again. With -1 the check below fails, as ids are not negative.
    const int battle_id = std::exchange(m_battle_with_new_map, -1);
    if (!m_serv.BattleExists(battle_id))
        return;
    Battle& battle = m_serv.GetBattle(battle_id);
    // The player may have left the battle since the map was noted.
    if (battle.UserExists(m_serv.GetMe().GetNick()))
        battle.SendMyBattleStatus();
}

void ServerEvents::OnBattleInfoUpdated(int battle_id)
{
    LOG_ENTRY();
    ui().OnBattleInfoUpdated(m_serv.GetBattle(battle_id));
}

void ServerEvents::OnSetBattleInfo(int battle_id, const wxString& key, const wxString& value)
{
    LOG_ENTRY(key + ", " + value);
    Battle& battle = m_serv.GetBattle(battle_id);
    wxString name;
    // StartsWith also puts the remainder into name: "game/mapoptions/x" leaves "mapoptions/x".
    // Keys outside "game/" are ignored.
    if (!key.StartsWith("game/", &name))
        return;

    const auto set_option = [&](OptionScope scope, const wxString& lowered)
    {
        OptionsWrapper& options = battle.GetOptionsWrapper();
        const wxString option = options.FindKey(lowered, scope);
        if (TakeNews(battle, key, value))
            options.SetSingleOption(option, value, scope);
        // The value is kept for missing content even if it was an echo, since this is separate
        // from the question whether it is news.
        if ((scope == ScopeMap && !battle.MapExists()) || (scope == ScopeGame && !battle.ModExists()))
            options.KeepForLater(option, value, scope);
        battle.Update(OptionTag(scope, option));
    };
    // The prefix picks the scope, and what fits none is an engine option, including a "team" key
    // without "startpos". Restrictions are not filtered here, because OnBattleDisableUnit asks the
    // filter itself.
    wxString rest;
    if (name.StartsWith("mapoptions/", &rest))
        set_option(ScopeMap, rest);
    else if (name.StartsWith("modoptions/", &rest))
        set_option(ScopeGame, rest);
    else if (name.StartsWith("restrict"))
        OnBattleDisableUnit(battle_id, FindUnit(battle, name.AfterFirst('/')), StringToLong(value));
    else if (name.StartsWith("team", &rest) && name.Contains("startpos"))
    {
        // For "game/team2/startposx" rest is "2/startposx", which gives team 2. The filter sees
        // the whole key, so x and y are judged apart.
        if (TakeNews(battle, key, value))
            SetStartPosition(battle, StringToLong(rest.BeforeFirst('/')), name, StringToLong(value));
    }
    else
        set_option(ScopeEngine, name);
}

/// Players who share a team start from the same place.
void ServerEvents::SetStartPosition(Battle& battle, int team, const wxString& key, int value)
{
    int UserPosition::*coordinate = key.Contains("startposx")   ? &UserPosition::x
                                    : key.Contains("startposy") ? &UserPosition::y
                                                                : nullptr;
    if (!coordinate)
        return;
    // Each line brings one coordinate, so the other must be read first: 50 for startposx turns
    // (10, 20) into (50, 20).
    UserPosition position = battle.GetStartPosition(team);
    position.*coordinate = value;
    battle.SetStartPosition(team, position);
    // The position is stored by team, not by member. Everybody in the team therefore goes through
    // a status update, though his status is the same as before.
    for (User& user : battle)
        if (user.GetBattleStatus().team == team)
            battle.OnUserBattleStatusUpdated(user, user.GetBattleStatus());
}

void ServerEvents::OnUserJoinedBattle(int battle_id, const wxString& nick)
{
    LOG_ENTRY();
    // Both lookups come before any change, so a failing one leaves the user in his former battle.
    User& user = m_serv.GetUser(nick);
    Battle& battle = m_serv.GetBattle(battle_id);
    EnterBattle(battle, user);
    ui().OnUserJoinedBattle(battle, user);
    if (IsFounder(battle, user))
        NoteRunningGame(battle, user);
}

void ServerEvents::OnUserLeftBattle(int battle_id, const wxString& nick)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    // A bot of the same nick may have taken his place.
    if (!battle.UserExists(nick))
        return;
    User& user = battle.GetUser(nick);
    if (user.GetBattleStatus().IsBot())
        return OnBattleRemoveBot(battle_id, nick);
    // Unlike a bot, a person outlives his place in the battle, so the windows can still be given
    // the user afterwards.
    battle.OnUserRemoved(user);
    ui().OnUserLeftBattle(battle, user);
}

void ServerEvents::OnJoinedBattle(int battle_id, const wxString& mod_hash)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    // What was announced for an earlier battle says nothing about this one, so the filter starts
    // over before any option is sent.
    ForgetEchoes(battle);
    battle.SetHostMod(battle.GetHostModName(), mod_hash);
    m_serv.GetMe().BattleStatus().spectator = false;
    // The founder without a relay host is left out, as OnHostedBattle loads the options of his
    // battle.
    if (!battle.IsFounderMe() || battle.IsProxy())
        LoadContentOptions(battle);
    // Nobody has told the relay host of any, and other clients have defaults of their own.
    if (battle.IsProxy())
        battle.SendHostInfo(HI_AllOptions);
    ui().OnJoinedBattle(battle);
}

void ServerEvents::LoadContentOptions(Battle& battle)
{
    battle.GetOptionsWrapper().LoadOptions(ScopeMap, battle.GetHostMapName());
    battle.GetOptionsWrapper().LoadOptions(ScopeGame, battle.GetHostModName());
}

void ServerEvents::OnHostedBattle(int battle_id)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    ForgetEchoes(battle);
    // The order counts: first the defaults of map and mod, then the preset on top of them, then
    // everything goes to the server. A preset loaded earlier would be overwritten, and one loaded
    // later would not be sent.
    LoadContentOptions(battle);
    const wxString preset = settings().GetModDefaultPresetName(battle.GetHostModName());
    if (!preset.empty())
        battle.LoadPreset(preset);
    m_serv.SendHostInfo(HI_AllOptions);
    ui().OnHostedBattle(battle);
}

void ServerEvents::OnStartHostedBattle(int battle_id)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    battle.SetInGame(true);
    ui().OnBattleStarted(battle);
}

void ServerEvents::OnKickedFromBattle()
{
    ui().OnKickedFromBattle();
}

void ServerEvents::OnBattleStartRectAdd(int battle_id, int ally, int left, int top, int right, int bottom)
{
    Battle& battle = m_serv.GetBattle(battle_id);
    // Adding and removing a box share one subject, with the edges or an empty text as its value.
    // The two are thus weighed against each other, and a box that comes back after its removal can
    // be told from a mere repetition.
    if (TakeNews(battle, EchoFilter::Box(ally), EchoFilter::Edges(left, top, right, bottom)))
    {
        battle.AddStartRect(ally, left, top, right, bottom);
        battle.StartRectAdded(ally);
    }
    // The refresh also follows an echo that changed nothing.
    battle.Update(OptionTag(ScopeLobby, "mapname"));
}

void ServerEvents::OnBattleStartRectRemove(int battle_id, int ally)
{
    Battle& battle = m_serv.GetBattle(battle_id);
    if (TakeNews(battle, EchoFilter::Box(ally), ""))
    {
        battle.RemoveStartRect(ally);
        battle.StartRectRemoved(ally);
    }
    battle.Update(OptionTag(ScopeLobby, "mapname"));
}

void ServerEvents::OnBattleEnableAllUnits(int battle_id)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    if (TakeNews(battle, EchoFilter::restrictions, ""))
        battle.ClearRestrictions();
    battle.Update(OptionTag(ScopeLobby, "restrictions"));
}

void ServerEvents::OnBattleEnableUnit(int battle_id, const wxString& unit)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    battle.RemoveRestriction(unit);
    battle.Update(OptionTag(ScopeLobby, "restrictions"));
}

void ServerEvents::OnBattleDisableUnit(int battle_id, const wxString& unit, int count)
{
    LOG_ENTRY();
    Battle& battle = m_serv.GetBattle(battle_id);
    // Unit and count go into the filter together, so another limit for the same unit is a
    // different value. OnSetBattleInfo comes through here, too.
    if (TakeNews(battle, EchoFilter::restrictions, EchoFilter::Limit(unit, count)))
        battle.SetRestriction(unit, count);
    battle.Update(OptionTag(ScopeLobby, "restrictions"));
}
