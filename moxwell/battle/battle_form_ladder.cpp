#include "moxwell/battle/battle_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/records.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"

#include <ranges>

void TBattleForm::RefreshLadderRanks()
{
    if (!CurrentBattle)
        return;
    for (const ClientPtr& client : CurrentBattle->Clients)
        if (client->LadderId != CurrentBattle->GetLadderId())
            client->LadderRank = client->LadderRating = -1;
    if (!CurrentLadder())
        return;
    // One question at a time: a stranger may come and go a thousand times while the site is slow.
    if (const auto question = m_ranks_question.lock(); question && !question->IsFinished())
        return m_next_ranks_question.Request();
    m_ranks_question = StartThread<TLadderRanksThread>();
}

void TBattleForm::RefreshLadderMaps()
{
    StartThread<TLadderMapThread>();
}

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
