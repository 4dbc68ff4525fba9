/*
 * Gets ranks, ratings and maps for the battle's ladder on threads of their own, and judges whether
 * the teams fit the ladder's rules. RefreshLadderRanks marks the battle as asked for and
 * EndQuestion takes the mark away, starting one more round if a refresh was wanted meanwhile.
 */
#include "moxwell/battle/battle_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/records.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"

#include <ranges>

namespace
{
/// For whom the site is being asked. One question at a time: a stranger may come and go a thousand times while it is
/// slow.
std::weak_ptr<TBattle> asked_battle;
bool is_asked_again = false;

void EndQuestion(const BattlePtr& battle)
{
    if (asked_battle.lock() != battle)
        return; // the player is in the next one
    asked_battle.reset();
    // However many refreshes came during the question, one repeat follows.
    if (std::exchange(is_asked_again, false))
        BattleForm->RefreshLadderRanks();
}
} // namespace

void TBattleForm::RefreshLadderRanks()
{
    if (!CurrentBattle)
        return;
    // Numbers from another ladder are put back to -1, shown as dots until the answer is there.
    for (const ClientPtr& client : CurrentBattle->Clients)
        if (client->LadderId != CurrentBattle->GetLadderId())
            client->LadderRank = client->LadderRating = -1;
    if (!CurrentLadder())
        return;
    is_asked_again = asked_battle.lock() == CurrentBattle;
    if (is_asked_again)
        return;
    StartThread<TLadderRanksThread>([battle = CurrentBattle] { EndQuestion(battle); });
    asked_battle = CurrentBattle;
}

void TBattleForm::RefreshLadderMaps()
{
    StartThread<TLadderMapThread>();
}

// Without a ladder any teams will do. Otherwise there must be exactly two, each within the limits:
// with 2 to 3 players, 2 against 3 fits, 1 against 3 or three teams do not.
bool TBattleForm::LadderTeamReady()
{
    const LadderPtr ladder = CurrentLadder();
    if (!ladder)
        return true;

    std::map<int, int> players_by_ally;
    for (const ClientPtr& client : CurrentBattle->Clients)
        if (client->IsPlayer())
            ++players_by_ally[client->GetAllyNo()];
    const auto fits = [&](int players)
    {
        const int most = ladder->MaxPlayersPerAllyTeam;
        return players >= ladder->MinPlayersPerAllyTeam && (players <= most || most == TLadder::AnyAmount);
    };
    return players_by_ally.size() == 2 && std::ranges::all_of(players_by_ally | std::views::values, fits);
}

void TBattleForm::mnuLadderRulesClick()
{
    if (const LadderPtr ladder = CurrentLadder())
        MessageDlg(ladder->Rules, MessageKind::Information);
}

void TBattleForm::mnuLadderHeadquartersClick()
{
    OpenURLInDefaultBrowser(ProgramSetting("LadderHomePage", SiteUrl(Endpoints::LadderSite, "/ladder/")));
}
