#include "common/held_lines.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/ladder/ladder_reply.h"
#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_selection_form.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"

namespace
{
bool IsStillIn(const BattlePtr& battle)
{
    return battle && battle == CurrentBattle && TBattleForm::IsBattleActive();
}

// Ranks

constexpr int not_yet_known = -1;
constexpr int no_answer = -2;

/// The names of the players without an account; nothing when a faulty line has ended the reading.
std::optional<std::vector<wxString>> ApplyStandings(const TBattle& battle, int ladder_id, const wxString& reply)
{
    for (const ClientPtr& client : battle.Clients)
        if (client->LadderRank == not_yet_known)
            client->LadderRank = client->LadderRating = no_answer;

    std::vector<wxString> forced;
    for (const LadderStanding& standing : ReadLadderRanking(reply))
    {
        const ClientPtr client = battle.GetClient(standing.name);
        if (!client)
            continue;
        if (!standing.rating || !standing.rank)
            return std::nullopt;
        client->LadderRating = *standing.rating;
        client->LadderRank = *standing.rank;
        client->LadderId = ladder_id;
        if (!standing.has_account && client->IsPlayer() && TBattleForm::IsHosting() && !Contains(client->Name, forced))
        {
            forced.push_back(client->Name);
            MainForm->TryToSendCommand("FORCESPECTATORMODE", client->Name);
        }
    }
    return forced;
}

void TakeRanks(const TBattle& battle, int ladder_id, const std::optional<wxString>& reply)
{
    if (!reply)
        return MainForm->AddMainLog(LadderUnavailable, Colors.Error);
    const auto forced = ApplyStandings(battle, ladder_id, *reply);
    if (!forced)
        return;
    BattleForm->VDTBattleClients->RefreshRows();
    if (!forced->empty())
        MainForm->TryToSendCommand("SAYBATTLEEX", "is forcing spectator players without ladder account: " +
                                                      JoinStringList(*forced, " "));
}

// Maps

void ShowInMapChoice(const wxString& status)
{
    MapSelectionForm->MapListBox->Set(1, &status);
}

void Finalize(bool may_start)
{
    if (TBattleForm::IsHosting())
        BattleForm->StartButton->Enable(may_start);
    MapSelectionForm->MapListBox->Enable();
    BattleForm->MinimapPanelResize();
}

void TellAndLeave(const BattlePtr& battle, const wxString& reason)
{
    HeldLines::WhenFree(
        [=]
        {
            MessageDlgAndWait(reason + ", if the ladder url has changed you may fix this by updating your lobby.",
                              MessageKind::Error);
            if (IsStillIn(battle))
                BattleForm->DisconnectButtonClick();
        });
}

wxString ExplainMissingMaps(const TLadder& ladder)
{
    std::vector<wxString> candidates = ValidMaps.IsEmpty() ? ladder.Maps : ValidMaps.Names();
    std::erase_if(candidates, [&](const wxString& map) { return !Contains(map, ladder.Maps); });
    if (candidates.empty())
        return "You can't play this ladder with that mod because no map from the ladder is valid for this mod.";
    return "To host this ladder battle, you need at least one of the following map :\r\n" +
           JoinStringList(candidates, " ; ");
}

void ChooseFirstMap(const BattlePtr& battle, const TLadder& ladder)
{
    if (MapSelectionForm->MapListBox->IsEmpty())
    {
        // First: leaving unloads the game, which knows its valid maps.
        const wxString explanation = ExplainMissingMaps(ladder);
        BattleForm->DisconnectButtonClick();
        MessageDlg(explanation, MessageKind::Warning);
        return;
    }
    BattleForm->ChangeMapToFirstOne();
    if (!IsStillIn(battle))
        return;
    BattleForm->SendBattleInfoToServer();
    Finalize(TBattleForm::isBattleReadyToStart());
}

void TakeMaps(const BattlePtr& battle, TLadder& ladder, const std::optional<wxString>& reply)
{
    if (!reply)
    {
        ShowInMapChoice(LadderUnavailable);
        Finalize(TBattleForm::isBattleReadyToStart());
        TellAndLeave(battle, "The ladder server is unavailable");
    }
    else if (reply->empty())
    {
        ShowInMapChoice("Error: Empty map list.");
        Finalize(false);
    }
    else if (reply->Lower().StartsWith("error"))
        TellAndLeave(battle, "The ladder you joined does not exist");
    else
    {
        ladder.Maps = ReadLadderMaps(*reply);
        BattleForm->PopulatePopupMenuMapList();
        if (TBattleForm::IsHosting())
            ChooseFirstMap(battle, ladder);
    }
}
} // namespace

TLadderRanksThread::TLadderRanksThread(std::function<void()> answered)
    : m_answered(std::move(answered)), m_battle(CurrentBattle), m_ladder(TBattleForm::CurrentLadder())
{
    if (!IsStillIn(m_battle) || !m_ladder)
        return;
    m_query = QueryFor(*m_ladder);
    for (const ClientPtr& client : m_battle->Clients)
        m_query.emplace_back("players[]", client->Name);
    m_query.emplace_back("players[]", MainForm->MyUsername);
}

void TLadderRanksThread::Execute()
{
    if (m_query.empty())
        return;
    const auto reply = Fetch("ranking.php", m_query);
    OnMain(
        [&]
        {
            if (IsStillIn(m_battle))
                TakeRanks(*m_battle, m_ladder->Id, reply);
            m_answered();
        });
}

TLadderMapThread::TLadderMapThread() : m_battle(CurrentBattle), m_ladder(TBattleForm::CurrentLadder()) {}

void TLadderMapThread::Execute()
{
    const Query query = OnMain([this] { return Initialize(); });
    if (query.empty())
        return;
    std::optional<wxString> reply = Fetch("maplist.php", query);
    if (!reply)
        reply = Fetch("maplist.php", query);
    OnMain(
        [&]
        {
            if (IsStillIn(m_battle))
                TakeMaps(m_battle, *m_ladder, reply);
        });
}

TLadderThread::Query TLadderMapThread::Initialize() const
{
    if (!IsStillIn(m_battle) || !m_ladder)
        return {};
    MapSelectionForm->MapListBox->Disable();
    ShowInMapChoice("Loading ladder map list ...");
    BattleForm->StartButton->Disable();
    return QueryFor(*m_ladder);
}
