/*
 * Compares two clients or two bots of the player list by one column, always in ascending order;
 * `KeepInOrder` turns the result round for a descending list. It also writes the text that counts
 * the players of each team.
 */
#include "moxwell/battle/client_order.h"

#include "base/algorithms.h"

namespace
{
int CompareNames(const wxString& a, const wxString& b)
{
    // Brings the result to -1, 0 or 1, as `KeepInOrder` tests for exactly 1 or -1.
    return CompareValues(a.CmpNoCase(b), 0);
}

template <typename Member>
int ComparePlaces(const Member& a, const Member& b, const std::vector<Member>& joined)
{
    // The earlier position in `joined` wins.
    return CompareValues(std::ranges::find(joined, a), std::ranges::find(joined, b));
}
} // namespace

int CompareClients(const ClientPtr& a, const ClientPtr& b, int column, const std::vector<ClientPtr>& joined)
{
    const auto by = [&](auto value) { return CompareValues(std::invoke(value, *a), std::invoke(value, *b)); };
    // `b` is asked first, so a spectator there always gives -1, even against another one. Values
    // are compared only between two players.
    const auto players_by = [&](auto value) { return !b->IsPlayer() ? -1 : !a->IsPlayer() ? 1 : by(value); };
    switch (column)
    {
    case NameColumn:
        return CompareNames(a->Name, b->Name);
    case IdColumn:
        return players_by(&TClient::GetTeamNo);
    case TeamColumn:
        return players_by(&TClient::GetAllyNo);
    case ReadyColumn:
        return players_by(&TClient::GetReadyStatus);
    case SyncColumn:
        return by(&TClient::GetSync);
    case CpuColumn:
        return by(&TClient::CPU);
    case BonusColumn:
        return players_by(&TClient::GetHandicap);
    case LadderRankColumn:
        return by(&TClient::LadderRank);
    case LadderRatingColumn:
        return by(&TClient::LadderRating);
    default:
        return ComparePlaces(a, b, joined);
    }
}

int CompareBots(const BotPtr& a, const BotPtr& b, int column, const std::vector<BotPtr>& joined)
{
    switch (column)
    {
    case NameColumn:
        return CompareNames(a->Name, b->Name);
    case IdColumn:
        return CompareValues(a->GetTeamNo(), b->GetTeamNo());
    case TeamColumn:
        return CompareValues(a->GetAllyNo(), b->GetAllyNo());
    case OrderColumn:
        return ComparePlaces(a, b, joined);
    default:
        // Columns without a value for bots give 1, whichever bot is `a`.
        return 1;
    }
}

wxString TeamCountersText(const TBattle& battle)
{
    std::map<int, int> players_of_team;
    for (const ClientPtr& client : battle.Clients)
        if (client->IsPlayer())
            ++players_of_team[client->GetAllyNo()];

    wxString text;
    // Teams count from 0 but are shown from 1. The map sorts them, and teams without players don't
    // appear.
    for (const auto& [team, players] : players_of_team)
        text << (text.empty() ? "" : "\n") << "| " << team + 1 << " | = " << players;
    const int spectators = battle.CountSpectators();
    text << "\n\n" << static_cast<int>(battle.Clients.size()) - spectators;
    if (spectators > 0)
        text << "+" << spectators;
    return text << "/" << battle.MaxPlayers;
}
