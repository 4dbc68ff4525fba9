/*
 * Works out what the lobby shows and decides about users, bots, battles and groups from the raw
 * status words and lists in their records. Answers such as a battle's picture or a user's rank are
 * computed at each call, so there is no cached result to refresh. Groups list names, which may
 * belong to people who aren't logged in, while a user's record holds a weak pointer to one group.
 * The constructor, `AddClient` and `RemoveClient` keep that pointer in step. The records reach
 * each other through the shared `AllClients`, `Battles`, `Groups` and `CurrentBattle`.
 */
#include "moxwell/lobby/records.h"

#include "moxwell/lobby/line.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/scripts/hooks.h"

#include <wx/settings.h>

#include <algorithm>
#include <set>

namespace
{
// Also fills the gap when an icon type beyond the end of a user's list is set.
constexpr int no_icon = -1;
const wxString ladder_prefix = "(ladder ";

// The order matters: `GetStateImageIndex` returns these values as picture numbers.
enum ClientPicture
{
    FreeClient,
    ClientInBattle,
    ClientInGame,
    AwayClient,
};

/// A battle's picture is one of the first three, plus each of the others that applies.
enum StatePicture
{
    OpenBattle = 0,
    FullBattle = 1,
    RunningBattle = 2,
    WithPassword = 3,
    OfReplay = 6,
    OfLadderWithPassword = 11,
};

template <typename Record>
std::shared_ptr<Record> FindByName(const std::vector<std::shared_ptr<Record>>& records, const wxString& name)
{
    const auto found = std::ranges::find(records, name, &Record::Name);
    return found == records.end() ? nullptr : *found;
}

/// Whether a player or a bot of the current battle has the member's team number. The name that is his own doesn't
/// count; users and bots may be called alike.
bool IsTeamShared(const BattleMember& member, const wxString& own_user_name, const wxString& own_bot_name)
{
    if (!CurrentBattle)
        return false;
    const int team = member.GetTeamNo();
    // Spectators among the users are passed over. For a member with team 3, a spectator with 3
    // doesn't count, but another player or a bot with 3 does.
    return std::ranges::any_of(
               CurrentBattle->Clients, [&](const ClientPtr& client)
               { return client->Name != own_user_name && client->IsPlayer() && client->GetTeamNo() == team; }) ||
           std::ranges::any_of(CurrentBattle->Bots, [&](const BotPtr& bot)
                               { return bot->Name != own_bot_name && bot->GetTeamNo() == team; });
}
} // namespace

ClientPtr FindClient(const std::vector<ClientPtr>& clients, const wxString& name)
{
    return FindByName(clients, name);
}

TClient::TClient(const wxString& name, uint32_t status, const wxString& country_code, int cpu)
    : Name(name), LowerName(name.Lower()), Status(status), CountryCode(country_code), CPU(cpu)
{
    // When several groups list the name, the first in stored order wins.
    const auto found = std::ranges::find_if(Groups, [&](const GroupPtr& group) { return group->HasClient(name); });
    if (found != Groups.end())
        m_group = *found;
}

void TClient::SetStatus(uint32_t status)
{
    // Stored before the call, so that the listener reads the new status. It is told even when the
    // value is the same as before.
    Status = status;
    if (OnStateChanged)
        OnStateChanged(*this);
}

void TClient::SetInBattle(bool in_battle)
{
    InBattle = in_battle;
    if (OnStateChanged)
        OnStateChanged(*this);
}

int TClient::GetRank() const
{
    const GroupPtr group = GetGroup();
    return group && group->ReplaceRank ? group->Rank : StatusBits::Rank.Read(Status);
}

bool TClient::GroupHas(bool TClientGroup::*flag) const
{
    const GroupPtr group = GetGroup();
    return group && (*group).*flag;
}

int TClient::GetBattleId() const
{
    if (!InBattle)
        return -1;
    // `Find` gives none for a battle that has closed, hence the test for null.
    const auto holds_him = [this](const BattlePtr& battle) { return battle && battle->GetClient(Name); };
    // The remembered id is only a hint. The battle's own list decides, so an outdated id costs a
    // search and not a wrong answer.
    if (holds_him(Battles.Find(LastBattleId)))
        return LastBattleId;
    const auto found = std::ranges::find_if(Battles, holds_him);
    return found == Battles.end() ? -1 : (*found)->Id;
}

int TClient::GetStateImageIndex() const
{
    // The order sets the precedence: a user who is in a game and away shows as in game, one who is
    // in a battle and away shows as away.
    if (GetInGameStatus())
        return ClientInGame;
    if (GetAwayStatus())
        return AwayClient;
    return InBattle ? ClientInBattle : FreeClient;
}

int TClient::GetChatTextColor() const
{
    if (MyClient && MyClient->Name == Name)
        return Colors.MyText;
    if (GroupHas(&TClientGroup::EnableChatColor))
        return GetGroup()->ChatColor;
    return GetAccess() ? Colors.AdminText : Colors.Normal;
}

bool TClient::isComSharing() const
{
    return InBattle && IsTeamShared(*this, Name, {});
}

int TClient::GetCustomIconId(int icon_type) const
{
    return icon_type >= 0 && icon_type < std::ssize(CustomIconIds) ? CustomIconIds[icon_type] : no_icon;
}

void TClient::SetCustomIconId(int icon_type, int id)
{
    if (icon_type < 0)
        return;
    // Type 4 on a list of two makes it five long, with 2 and 3 left at `no_icon`.
    if (icon_type >= std::ssize(CustomIconIds))
        CustomIconIds.resize(icon_type + 1, no_icon);
    CustomIconIds[icon_type] = id;
}

int TClient::AddNewCustomIcon()
{
    CustomIconIds.push_back(no_icon);
    return static_cast<int>(CustomIconIds.size()) - 1;
}

TBot::TBot(const wxString& name, const wxString& owner_name, const wxString& ai_dll)
    : Name(name), OwnerName(owner_name), AIDll(ai_dll)
{
}

bool TBot::isComSharing() const
{
    return IsTeamShared(*this, {}, Name);
}

wxString TBattle::GetFounderName() const
{
    return Clients.empty() ? wxString() : Clients.front()->Name;
}

ClientPtr TBattle::GetClient(const wxString& name) const
{
    return FindByName(Clients, name);
}

BotPtr TBattle::GetBot(const wxString& name) const
{
    return FindByName(Bots, name);
}

int TBattle::CountSpectators() const
{
    return static_cast<int>(std::ranges::count(Clients, false, &TClient::IsPlayer));
}

bool TBattle::IsBattleFull() const
{
    // Announced spectators add places, except in a replay: 8 players and 2 spectators make 10
    // places. Summed in 64 bits, because both numbers come from outside and could overflow an int.
    const int64_t places = int64_t{MaxPlayers} + (BattleType == ReplayBattle ? 0 : SpectatorCount);
    return places <= std::ssize(Clients);
}

bool TBattle::IsBattleInProgress() const
{
    return !Clients.empty() && Clients.front()->GetInGameStatus();
}

bool TBattle::AreAllClientsReady() const
{
    // `all_of` is true for an empty list, which would make an empty battle ready.
    if (Clients.empty())
        return false;
    if (BattleType == ReplayBattle)
        return std::ranges::all_of(Clients, &TClient::GetReadyStatus);
    if (BattleType != NormalBattle)
        return true;
    // With spectators only, the test below would pass without a single player to ask.
    if (std::ssize(Clients) == SpectatorCount && Bots.empty())
        return false;
    return std::ranges::all_of(Clients,
                               [](const ClientPtr& client) { return !client->IsPlayer() || client->GetReadyStatus(); });
}

bool TBattle::AreAllBotsSet() const
{
    std::set<int> teams;
    // `insert` reports false for a number already seen, so teams 0, 1, 0 fail at the third bot. No
    // bots at all pass.
    return std::ranges::all_of(Bots, [&teams](const BotPtr& bot) { return teams.insert(bot->GetTeamNo()).second; });
}

bool TBattle::AreAllClientsSynced() const
{
    return std::ranges::all_of(Clients, [](const ClientPtr& client) { return client->GetSync() == Synced; });
}

bool TBattle::IsLadderBattle() const
{
    return Description.StartsWith(ladder_prefix);
}

int TBattle::GetLadderId() const
{
    wxString rest;
    // `BeforeFirst` returns the whole text when the bracket is absent, so that case is sorted out
    // first. "(ladder 12) duel" leaves "12) duel" and gives 12.
    if (!Description.StartsWith(ladder_prefix, &rest) || !rest.Contains(")"))
        return -1;
    return WholeInteger(rest.BeforeFirst(')')).value_or(-1);
}

int TBattle::GetState() const
{
    int state = IsBattleInProgress() ? RunningBattle : IsBattleFull() ? FullBattle : OpenBattle;
    // A full battle with a password is 1 + 3 = 4, a running ladder replay with one is 2 + 3 + 11 +
    // 6 = 22. A ladder battle without a password looks like any other.
    if (Password)
        state += WithPassword + (IsLadderBattle() ? OfLadderWithPassword : 0);
    if (BattleType == ReplayBattle)
        state += OfReplay;
    return state;
}

wxString TBattle::ClientsToString() const
{
    wxString names;
    for (const ClientPtr& client : Clients)
        names << (names.empty() ? "" : ", ") << client->Name;
    return names;
}

int TBattle::GetHighlightColor() const
{
    // The index may be older than the present list of groups, so its range is tested at each use.
    if (HighlightIndex >= 0 && HighlightIndex < std::ssize(Groups))
        return Groups[HighlightIndex]->Color;
    return static_cast<int>(wxSystemSettings::GetColour(wxSYS_COLOUR_WINDOW).GetRGB());
}

void TBattle::NextHighlight()
{
    std::vector<int> highlighting;
    for (int index = 0; index < std::ssize(Groups); ++index)
    {
        const TClientGroup& group = *Groups[index];
        if (group.HighlightBattles &&
            std::ranges::any_of(Clients, [&group](const ClientPtr& client) { return group.HasClient(client->Name); }))
            highlighting.push_back(index);
    }
    if (highlighting.empty())
    {
        HighlightIndex = -1;
        return;
    }
    const auto current = std::ranges::find(highlighting, HighlightIndex);
    const size_t position = current == highlighting.end() ? 0 : current - highlighting.begin();
    // With groups 1, 4 and 6 highlighting, 4 is followed by 6, and 6 by 1 again.
    HighlightIndex = highlighting[(position + 1) % highlighting.size()];
}

TClientGroup::TClientGroup(const wxString& name, int color) : Name(name), Color(color), ChatColor(color) {}

bool TClientGroup::HasClient(const wxString& name) const
{
    return std::ranges::find(Clients, name) != Clients.end();
}

void TClientGroup::AddClient(const wxString& name)
{
    Clients.push_back(name);
    // `shared_from_this` throws when no shared pointer owns the group.
    if (const ClientPtr client = AllClients.Find(name))
        client->SetGroup(shared_from_this());
}

void TClientGroup::RemoveClient(const wxString& name)
{
    // The name may be an element of the list.
    const ClientPtr client = AllClients.Find(name);
    // Erasing shifts the elements while it compares, so a reference into the list could change its
    // value midway. The copy can't. Every occurrence of the name goes.
    std::erase(Clients, wxString(name));
    // The user may belong to another group by now, which must stay.
    if (client && client->GetGroup().get() == this)
        client->SetGroup(nullptr);
}

void TClientGroup::GroupUpdated()
{
    CallScriptHook(ScriptHook::OnGroupsChanged);
}
