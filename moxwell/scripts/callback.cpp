// The lobby's state, as the scripts' dictionaries.

#include "moxwell/scripts/callback.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/content/utility.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/replay.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_item.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/users/group_keys.h"

#include <wx/radiobox.h>
#include <wx/slider.h>

namespace
{

using Dict = ScriptValue::Dict;
using List = ScriptValue::List;

// A `Dict` is a sequence of pairs here, so the order is kept and a key that is already there isn't
// replaced. Callers must add only new keys.
void Append(Dict& dict, const Dict& more)
{
    dict.insert(dict.end(), more.begin(), more.end());
}

// Scripts look these values up by key, so a changed key breaks them. The links to the user's
// battle and group aren't in here: `BuildLobbyDicts` adds them as indexes.
Dict UserDict(const TClient& user)
{
    return {
        {"Name", user.Name},
        {"Status", user.Status},
        {"BattleStatus", user.BattleStatus},
        {"TeamColor", user.TeamColor},
        {"InBattle", user.InBattle},
        {"Country", TMainForm::GetCountryName(user.CountryCode)},
        {"CountryCode", user.CountryCode},
        {"CPU", user.CPU},
        {"IP", user.IP},
        {"PublicPort", user.PublicPort},
        {"Rank", user.GetRank()},
        {"BattleId", user.GetBattleId()},
        {"TeamNo", user.GetTeamNo()},
        {"AllyNo", user.GetAllyNo()},
        {"Mode", user.GetMode()},
        {"Sync", user.GetSync()},
        {"Handicap", user.GetHandicap()},
        {"Side", user.GetSide()},
        {"ReadyStatus", user.GetReadyStatus()},
        {"InGameStatus", user.GetInGameStatus()},
        {"AwayStatus", user.GetAwayStatus()},
    };
}

// The cast of the rank limit keeps the low eight bits and reads them as signed, so 255 reaches the
// scripts as -1, while 0 to 127 stay as they are.
Dict BattleDict(const TBattle& battle)
{
    return {
        {"Id", battle.Id},
        {"BattleType", battle.BattleType},
        {"NATType", battle.NATType},
        {"RankLimit", static_cast<int8_t>(battle.RankLimit)},
        {"Visible", battle.Visible},
        {"Description", battle.Description},
        {"Map", battle.Map},
        {"MapHash", battle.MapHash},
        {"SpectatorCount", battle.SpectatorCount},
        {"Password", battle.Password},
        {"IP", battle.IP},
        {"Port", battle.Port},
        {"MaxPlayers", battle.MaxPlayers},
        {"ModName", battle.ModName},
        {"HashCode", battle.HashCode},
        {"Locked", battle.Locked},
        {"ScriptVisible", battle.ScriptVisible},
    };
}

// The keys come from the same table that `MakeGroup` reads, so what a script gets here it can give
// back through `SetGroups`. The members are pointers to fields of different types, hence the
// visit. Keys that aren't meant for scripts are left out, and the group's users are added by
// `BuildLobbyDicts`.
Dict GroupDict(const TClientGroup& group)
{
    Dict dict = {{"Name", group.Name}};
    for (const GroupKey& key : group_keys)
        if (key.is_for_scripts)
            dict.emplace_back(key.name,
                              std::visit([&](auto member) { return ScriptValue(group.*member); }, key.member));
    return dict;
}

Dict ReplayPlayerDict(const TReplayPlayer& player)
{
    return {
        {"UserName", player.UserName},
        {"Rank", player.Rank},
        {"CountryCode", player.CountryCode},
        {"Id", player.Id},
        {"Team", player.Team},
        {"Color", player.Color},
        {"Spectator", player.Spectator},
        {"MousePixels", player.MousePixels},
        {"MouseClicks", player.MouseClicks},
        {"KeyPresses", player.KeyPresses},
        {"NumCommands", player.NumCommands},
        {"UnitCommands", player.UnitCommands},
    };
}

Dict ReplayDict(const TReplay& replay)
{
    Dict dict = {
        {"FileName", replay.FileName},         {"Grade", replay.Grade},
        {"Version", replay.Version},           {"OrvelVersion", replay.OrvelVersion},
        {"FullFileName", replay.FullFileName}, {"Date", replay.Date},
    };
    // Replays of the older layout lack these five keys altogether, so a script has to check for
    // them, or look at "Version" first.
    if (replay.Version != TReplay::OlderLayout)
        Append(dict, {
                         {"GameLength", replay.GameLength},
                         {"WallclockLength", replay.WallclockLength},
                         {"UnixTime", replay.UnixTime},
                         {"MaxPlayers", replay.MaxPlayers},
                         {"WinningTeam", replay.WinningTeam},
                     });

    // Keyed by user name, unlike the replays themselves, which `GetReplays` numbers.
    Dict players;
    for (const TReplayPlayer& player : replay.Users)
        players.emplace_back(player.UserName, ReplayPlayerDict(player));
    // A setting that the replay doesn't have becomes 0 or false. A script can't tell it from one
    // that was recorded with that value.
    const auto& settings = replay.Settings;
    Append(dict, {
                     {"MapName", replay.MapName},
                     {"ModName", replay.ModName},
                     {"StartMetal", settings.StartMetal.value_or(0)},
                     {"StartEnergy", settings.StartEnergy.value_or(0)},
                     {"MaxUnits", settings.MaxUnits.value_or(0)},
                     {"StartPosType", settings.StartPosType.value_or(0)},
                     {"GameMode", settings.GameMode.value_or(0)},
                     {"LimitDGun", settings.LimitDGun.value_or(false)},
                     {"DiminishingMMs", settings.DiminishingMMs.value_or(false)},
                     {"GhostedBuildings", settings.GhostedBuildings.value_or(false)},
                     {"Users", players},
                 });
    return dict;
}

Dict MapDict(const TMapItem& map)
{
    const TMapInfo& info = map.MapInfo;
    Dict positions;
    // The key is the number of positions so far, taken before the new one is added. Two positions
    // (10, 20) and (30, 40) become 0 with x 10 and y 20, and 1 with x 30 and y 40.
    for (const wxPoint& position : info.StartPositions)
        positions.emplace_back(positions.size(), Dict{{"x", position.x}, {"y", position.y}});
    return {
        {"Hash", map.MapHash},     {"MyGrade", map.MyGrade},          {"GlobalGrade", map.GlobalGrade},
        {"TotalVotes", map.Votes}, {"Description", info.Description}, {"TidalStrength", info.TidalStrength},
        {"Gravity", info.Gravity}, {"MaxMetal", info.MaxMetal},       {"ExtractorRadius", info.ExtractorRadius},
        {"MinWind", info.MinWind}, {"MaxWind", info.MaxWind},         {"Width", info.Width},
        {"Height", info.Height},   {"StartPos", positions},
    };
}

Dict OptionsDict(const LuaOptionList& options)
{
    Dict dict;
    // Sections are entries of the same list, but give the scripts no key. The values go out as
    // text, whatever the kind of option.
    for (const auto& option : options)
        if (!option->IsSection())
            dict.emplace_back(option->Key, option->toString());
    return dict;
}

// Reads the controls of the battle window directly, so the window has to exist; `BuildLobbyDicts`
// calls this only while a battle is active. The first two values are positions of the chosen
// buttons, counted from 0.
Dict RoomDict(const TBattleForm& room)
{
    return {
        {"GameEndCondition", room.GameEndRadioGroup->GetSelection()},
        {"StartPosMode", room.StartPosRadioGroup->GetSelection()},
        {"StartMetal", room.MetalTracker->GetValue()},
        {"StartEnergy", room.EnergyTracker->GetValue()},
        {"MaxUnits", room.UnitsTracker->GetValue()},
        {"DisabledUnits", List(DisabledUnits.begin(), DisabledUnits.end())},
        {"ModOptions", OptionsDict(room.ModOptionList)},
        {"MapOptions", OptionsDict(room.MapOptionList)},
    };
}

/// Where each record stands in its list.
class Indexes
{
public:
    // Counts from 0 anew for each list. The key is the record's address, so users, battles and
    // groups can share one map: two living records never have the same one. For a record that is
    // listed twice the first position stays.
    template <typename Records>
    void Add(const Records& records)
    {
        size_t index = 0;
        for (const auto& record : records)
            m_indexes.emplace(record.get(), index++);
    }

    /// None for no record, and for one that isn't listed.
    std::optional<size_t> Of(const std::shared_ptr<const void>& record) const
    {
        // A null pointer needs no check of its own: it isn't among the keys, and so gives none
        // like any unlisted record.
        const auto found = m_indexes.find(record.get());
        return found == m_indexes.end() ? std::nullopt : std::optional(found->second);
    }

private:
    std::unordered_map<const void*, size_t> m_indexes;
};

} // namespace

LobbyDicts TCallback::BuildLobbyDicts()
{
    // Brings the order and "Visible" up to date.
    MainForm->ShownBattles();

    // All three lists are indexed before any dictionary is built, because the links run both ways:
    // users point to battles and groups, and these point back to users. This has to follow the
    // call above, which may reorder the battles. The loops below walk the same lists in the same
    // order, so an index here is also the position in `lobby`.
    Indexes indexes;
    indexes.Add(AllClients);
    indexes.Add(Battles);
    indexes.Add(Groups);

    LobbyDicts lobby;
    for (const ClientPtr& user : AllClients)
    {
        // The battle's number is looked up only for a user who is in a battle. One whose battle
        // isn't found simply has no link.
        const BattlePtr battle = user->InBattle ? Battles.Find(user->GetBattleId()) : nullptr;
        lobby.users.push_back({UserDict(*user), indexes.Of(battle), indexes.Of(user->GetGroup())});
    }
    for (const BattlePtr& battle : Battles)
    {
        auto& members = lobby.battles.emplace_back(BattleDict(*battle)).members;
        // Members that aren't among the users are left out, so the list may be shorter than the
        // battle's own.
        for (const ClientPtr& member : battle->Clients)
            if (const auto index = indexes.Of(member))
                members.push_back(*index);
    }
    for (const GroupPtr& group : Groups)
    {
        auto& members = lobby.groups.emplace_back(GroupDict(*group)).members;
        // Here nobody is left out: a name without a user keeps its entry, with no index, so that
        // scripts see the whole group.
        for (const wxString& name : group->Clients)
            members.emplace_back(name, indexes.Of(AllClients.Find(name)));
    }
    // Outside a battle both stay empty, and the controls of the battle window aren't touched.
    if (TBattleForm::IsBattleActive())
    {
        lobby.current_battle = indexes.Of(CurrentBattle);
        lobby.room = RoomDict(*BattleForm);
    }
    return lobby;
}

ScriptValue TCallback::GetMyUser()
{
    // An empty value while there is no user of the player's own.
    return MyClient ? ScriptValue(UserDict(*MyClient)) : ScriptValue();
}

ScriptValue TCallback::GetReplays()
{
    // An empty value, not an empty dictionary: a script can tell a list that is still being read
    // from a folder without replays.
    if (ReplaysForm->IsLoading())
        return {};
    Dict replays;
    for (const ReplayPtr& replay : ReplaysForm->ReplayList)
        replays.emplace_back(replays.size(), ReplayDict(*replay));
    return replays;
}

ScriptValue TCallback::GetMaps()
{
    Dict maps;
    // A copy: the list may be reloaded while the library's error box is open.
    for (const auto& map : std::vector(MapItems))
    {
        // Details are read only when a map lacks them, so the first call may take much longer than
        // later ones. The entry is added whether or not the loading has set `InfoLoaded`.
        if (!map->InfoLoaded)
            map->LoadMapInfo();
        maps.emplace_back(map->MapName, MapDict(*map));
    }
    return maps;
}

ScriptValue TCallback::GetMods()
{
    Dict games;
    // The two lists run in parallel: the same index gives a game's name and its archive.
    for (int i = 0; i < ModList.Count(); ++i)
        games.emplace_back(ModList[i], Dict{{"Archive", ModArchiveList[i]}});
    return games;
}

// A list, as the order counts. `SetServers` expects the same three keys, so a script can read the
// list, change it and hand it back.
ScriptValue TCallback::GetServers()
{
    List servers;
    for (const TServerListItem& server : PreferencesForm->ServerList)
        servers.emplace_back(Dict{{"Name", server.Caption}, {"Address", server.Address}, {"Port", server.Port}});
    return servers;
}
