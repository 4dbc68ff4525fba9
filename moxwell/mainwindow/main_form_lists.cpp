/*
 * Keeps the users and battles that the form knows: `AllClients`, `Battles`, and the `Clients` of
 * each chat tab. The entries are shared pointers, so a user taken out of `AllClients` lives on in
 * any tab that still holds him. Adding reports a refused entry by null or false. Changes to
 * battles ask for a redraw themselves through `RefreshBattleList`; among the user methods only
 * `ClearClientsLists` does so, and the others leave it to their callers.
 */
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"

namespace
{

// `found` must come from `records` itself. A hit on the third entry gives 2, no hit gives -1.
template <typename Records, typename Iterator>
int IndexIn(const Records& records, Iterator found)
{
    return found == records.end() ? -1 : found - records.begin();
}

} // namespace

ClientPtr TMainForm::AddClientToAllClientsList(const wxString& name, int status, const wxString& country_code, int cpu)
{
    const auto client = std::make_shared<TClient>(name, status, country_code, cpu);
    if (!AllClients.Add(client))
        return nullptr;
    // While the first lists arrive, a newcomer stays where `Add` has put him.
    if (!LoginInProgress && CurrentPreferences.SortLocal)
        SortClientInList(*client, AllClients.Order(), CurrentPreferences.SortStyle);
    return client;
}

bool TMainForm::RemoveClientFromAllClientsList(const wxString& name)
{
    return AllClients.Remove(name);
}

ClientPtr TMainForm::GetClient(const wxString& name) const
{
    return AllClients.Find(name);
}

int TMainForm::GetClientIndexEx(const wxString& name, const ClientList& list)
{
    return IndexIn(list, std::ranges::find(list, name, &TClient::Name));
}

BotPtr TMainForm::GetBot(const wxString& name, const TBattle& battle)
{
    return battle.GetBot(name);
}

void TMainForm::ClearAllClientsList()
{
    AllClients.Clear();
}

void TMainForm::ClearClientsLists()
{
    // Each tab has its own pointers, so clearing `AllClients` alone would leave the old users
    // listed there.
    for (TMyTabSheet* tab : Tabs())
        tab->Clients.Clear();
    ClearAllClientsList();
    UpdateClientsListBox();
}

bool TMainForm::AddClientToTab(TMyTabSheet& tab, const wxString& name)
{
    const ClientPtr client = GetClient(name);
    return client && tab.Clients.Add(client);
}

// If a name was removed and then added again, `GetClient` finds the new object while the tab may
// hold the old one; the second search, by name within the tab, catches that.
bool TMainForm::RemoveClientFromTab(TMyTabSheet& tab, const wxString& name)
{
    // A tab may still hold a user whom the server has removed.
    return tab.Clients.Remove(GetClient(name).get()) ||
           tab.Clients.Remove(FindClient(tab.Clients.InOrder(), name).get());
}

bool TMainForm::AddBattle(int id, int battle_type, int nat_type, const ClientPtr& founder, const wxString& ip, int port,
                          int max_players, bool password, int rank_limit, int map_hash, const wxString& map,
                          const wxString& description, const wxString& mod_name)
{
    const auto battle = std::make_shared<TBattle>();
    battle->Id = id;
    battle->BattleType = battle_type;
    battle->NATType = nat_type;
    battle->Clients = {founder};
    battle->IP = ip;
    battle->Port = port;
    battle->MaxPlayers = max_players;
    battle->Password = password;
    battle->RankLimit = rank_limit;
    battle->MapHash = map_hash;
    battle->Map = map;
    battle->Description = description;
    battle->ModName = mod_name;
    // The founder is the sole entry of `Clients` so far, and in a replay he counts as a spectator.
    battle->SpectatorCount = battle_type == ReplayBattle ? 1 : 0;
    // The filters look at the battle's fields, so this comes after they are filled.
    battle->Visible = isBattleVisible(*battle);
    if (!Battles.Add(battle))
        return false;
    RefreshBattleList();
    return true;
}

bool TMainForm::RemoveBattle(int id)
{
    // Asking before the removal is fine, as the call only notes that work is due.
    RefreshBattleList();
    return Battles.Remove(id);
}

bool TMainForm::RemoveBattleByIndex(int index)
{
    // `std::ssize` is signed, so a negative index is compared as such; the -1 of `GetBattleIndex`
    // gives false.
    return index >= 0 && index < std::ssize(Battles) && RemoveBattle(Battles[index]->Id);
}

BattlePtr TMainForm::GetBattle(int id) const
{
    return Battles.Find(id);
}

// The index holds only until `Battles` is next sorted or changed; keep the id instead.
int TMainForm::GetBattleIndex(int id) const
{
    return IndexIn(Battles, std::ranges::find(Battles, id, &TBattle::Id));
}
