/*
 * Decides whether a battle passes the player's filter. `Accepts` joins the tests for highlighting,
 * state, counts, installed content and texts, so the first one that fails ends the check and the
 * later ones are not asked. The answer rests on the rule, the battle and the user groups as they
 * are at the call.
 */
#include "battlelist/battle_filter_rule.h"

#include "battle/ibattle.h"
#include "lobby/user_actions.h"

namespace
{
bool IsEverybodyHighlighted(const IBattle& battle)
{
    // The founder is asked for by name, so a battle without any users hangs on him alone.
    if (!useractions().UserHasAction(ActionHighlight, battle.GetBattleOptions().founder))
        return false;
    for (const User& user : battle)
        if (!useractions().UserHasAction(ActionHighlight, user.GetNick()))
            return false;
    return true;
}

bool AcceptsState(const BattleFilterRule& rule, const IBattle& battle)
{
    if (!battle.GetInGame() && !battle.IsLocked() && !battle.IsPassworded() && !battle.IsFull())
        return rule.show_open;
    // At least one state holds here, and `show_open` no longer counts. A battle both started and
    // locked stays hidden with `show_started` true and `show_locked` false.
    return (rule.show_started || !battle.GetInGame()) && (rule.show_locked || !battle.IsLocked()) &&
           (rule.show_passworded || !battle.IsPassworded()) && (rule.show_full || !battle.IsFull());
}

bool AcceptsCounts(const BattleFilterRule& rule, const IBattle& battle)
{
    return rule.rank.Accepts(battle.GetRankNeeded()) && rule.players.Accepts(battle.GetNumActivePlayers()) &&
           rule.max_players.Accepts(battle.GetMaxPlayers()) && rule.spectators.Accepts(battle.GetSpectators());
}

bool AcceptsContent(const BattleFilterRule& rule, const IBattle& battle)
{
    return (!rule.installed_maps_only || battle.MapExists()) && (!rule.installed_mods_only || battle.ModExists());
}

bool AcceptsTexts(const BattleFilterRule& rule, const IBattle& battle)
{
    const BattleOptions& options = battle.GetBattleOptions();
    return rule.description.Accepts(options.description) && rule.host.Accepts(options.founder) &&
           rule.map.AcceptsMap(battle.GetHostMapName()) && rule.mod.AcceptsMod(battle.GetHostModName());
}
} // namespace

bool BattleFilterRule::Accepts(const IBattle& battle) const
{
    return (!highlighted_only || IsEverybodyHighlighted(battle)) && AcceptsState(*this, battle) &&
           AcceptsCounts(*this, battle) && AcceptsContent(*this, battle) && AcceptsTexts(*this, battle);
}
