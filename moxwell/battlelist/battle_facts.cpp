/*
 * Works out what the list of battles says of a battle and in which order battles stand, without
 * drawing anything. The counts and averages feed the texts, the comparison and the quick join
 * alike. SortBattles turns the result of CompareBattles into a direction and relies on it being
 * exactly -1, 0 or 1.
 */
#include "moxwell/battlelist/battle_facts.h"

#include "base/algorithms.h"
#include "moxwell/preferences/preferences.h"

namespace
{

constexpr size_t map_ending_length = 4; // ".smf"

// A battle in progress is 2 even when it is also full, so ascending order runs from open through
// full to running.
int StateClass(const TBattle& battle)
{
    return battle.IsBattleInProgress() ? 2 : battle.IsBattleFull() ? 1 : 0;
}

int CompareNames(const wxString& a, const wxString& b)
{
    // wxStricmp may return any number below or above 0. This brings it down to -1, 0 or 1, which
    // SortBattles tests for.
    return CompareValues(wxStricmp(a.wc_str(), b.wc_str()), 0);
}

// MaxPlayers above 0 also keeps ChooseQuickJoin from dividing by 0.
bool IsOpenToAll(const TBattle& battle)
{
    return !battle.IsBattleInProgress() && !battle.Password && battle.BattleType == NormalBattle && !battle.Locked &&
           battle.MaxPlayers > 0;
}

} // namespace

int CountPlayers(const TBattle& battle)
{
    // The host may announce any number of spectators.
    const int users = battle.Clients.size();
    // With 4 users, 6 announced spectators are taken as 4 and leave 0 players; -2 are taken as 0
    // and leave 4.
    return users - std::clamp(battle.SpectatorCount, 0, users);
}

float AverageRank(const TBattle& battle)
{
    float sum = 0;
    for (const ClientPtr& client : battle.Clients)
        sum += client->GetRank();
    return battle.Clients.empty() ? 0 : sum / battle.Clients.size();
}

bool IsAboveMyRank(const TBattle& battle)
{
    // While MyClient is null, rank 0 is assumed, so any limit from 1 up is above it.
    return battle.RankLimit > (MyClient ? MyClient->GetRank() : 0);
}

wxString ShownTitle(const TBattle& battle)
{
    // In "(ladder 12) Duel" the mark is found at 10, and the text from 12 on is "Duel". Without a
    // mark the description stays whole.
    const size_t end_of_mark = battle.IsLadderBattle() ? battle.Description.find(") ") : wxString::npos;
    return end_of_mark == wxString::npos ? battle.Description : battle.Description.Mid(end_of_mark + 2);
}

wxString ShownMap(const TBattle& battle)
{
    // A dot four characters from the end marks an ending, whatever its letters: "Delta.smf"
    // becomes "Delta".
    const bool has_ending = battle.Map.Right(map_ending_length).StartsWith(".");
    return has_ending ? battle.Map.Left(battle.Map.length() - map_ending_length) : battle.Map;
}

wxString PlayersText(const TBattle& battle)
{
    wxString text;
    // Outside normal battles, all users are counted together and spectators aren't told apart.
    if (battle.BattleType != NormalBattle)
        text << battle.Clients.size();
    else if (battle.SpectatorCount > 0)
        text << CountPlayers(battle) << "+" << battle.SpectatorCount;
    else
        text << CountPlayers(battle);
    return text << "/" << battle.MaxPlayers << " (" << battle.ClientsToString() << ")";
}

// The first sentence that applies wins, so a battle both locked and full reads as locked. The NAT
// warning is added only from the full battle on, after the cases of progress, lock and password.
wxString StateText(const TBattle& battle)
{
    if (battle.IsBattleInProgress())
        return "Battle in progress, you can't join it.";
    if (battle.Locked)
        return "Battle locked, you can't join it.";
    if (battle.Password && !battle.IsLadderBattle())
        return "You need the password to join that battle.";

    const wxString nat = battle.NATType > 0 ? " NAT Traversal enabled, you may not be able to join this battle." : "";
    if (battle.IsBattleFull())
        return "The battle is full, you can join but you will be spectator." + nat;
    if (IsAboveMyRank(battle))
        return "You don't have the rank required to join that battle. However you can still try to join it if you "
               "think you are good enough." +
               nat;
    if (battle.IsLadderBattle())
        return "This is a ladder battle, you can join it. Read the help(F1) for further information." + nat;
    return "Battle opened." + nat;
}

int CompareBattles(const TBattle& a, const TBattle& b, int style)
{
    switch (style)
    {
    case BattlesByState:
        return CompareValues(StateClass(a), StateClass(b));
    case BattlesByMod:
        return CompareNames(a.ModName, b.ModName);
    case BattlesByPlayers:
        // The arguments are swapped, so ascending order starts with the most players.
        return CompareValues(CountPlayers(b), CountPlayers(a));
    case BattlesByMap:
        return CompareNames(a.Map, b.Map);
    case BattlesByHost:
        return CompareNames(a.GetFounderName(), b.GetFounderName());
    case BattlesByRank:
        return CompareValues(AverageRank(a), AverageRank(b));
    case BattlesByDescription:
        return CompareNames(a.Description, b.Description);
    default:
        return 0;
    }
}

void SortBattles(std::span<BattlePtr> battles, int style, bool ascending)
{
    // Equal battles give 0, which comes before nothing in either direction. That keeps the
    // comparison strict, as the sort requires.
    const auto comes_before = [=](const BattlePtr& a, const BattlePtr& b)
    { return CompareBattles(*a, *b, style) == (ascending ? -1 : 1); };
    if (!std::ranges::is_sorted(battles, comes_before))
        std::ranges::stable_sort(battles, comes_before);
}

// A spectator gets the first open battle that is full; failing that, the one with the best ratio,
// whatever its rank limit. A player is kept away from full battles, ladder battles and those above
// his rank.
BattlePtr ChooseQuickJoin(const std::vector<BattlePtr>& battles, bool as_spectator)
{
    BattlePtr best;
    double best_ratio = 0;
    for (const BattlePtr& battle : battles)
    {
        if (!IsOpenToAll(*battle))
            continue;
        if (as_spectator && battle->IsBattleFull())
            return battle;
        if (!as_spectator && (battle->IsBattleFull() || IsAboveMyRank(*battle) || battle->IsLadderBattle()))
            continue;
        // 3 of 4 players (0.75) beat 5 of 8 (0.625). As the ratio must exceed the best so far,
        // starting at 0, the earlier battle wins a tie and one without players is not chosen by
        // ratio.
        if (const double ratio = static_cast<double>(CountPlayers(*battle)) / battle->MaxPlayers; ratio > best_ratio)
        {
            best = battle;
            best_ratio = ratio;
        }
    }
    return best;
}
