/*
 * Decides which battles pass the user's filters, and reads and writes those filters as an ini
 * file. A table ties each flag to its key and its test, and Shows, Read and ToFile all run over
 * it, so a new kind needs just a flag and a row. A battle is shown when it passes the kinds, the
 * numbers and every text filter.
 */
#include "moxwell/battlelist/battle_filters.h"

#include "moxwell/battlelist/battle_facts.h"
#include "moxwell/content/utility.h"
#include "moxwell/misc/ini_file.h"

namespace
{

/// A kind of battle that is shown only while its flag is set.
struct BattleKindFilter
{
    // Names the setting in the file. After a change of key, Read no longer finds the stored value
    // and falls back to true.
    const char* key;
    bool TBattleFilters::*flag;
    bool (*is_of_kind)(const TBattle&);
};

// A battle may be of several kinds, and one cleared flag among them hides it. Ladder and
// Passworded share out the battles with a password, so each of those answers to one of the two.
const BattleKindFilter kinds[] = {
    {"Full", &TBattleFilters::Full, [](const TBattle& battle) { return battle.IsBattleFull(); }},
    {"InProgress", &TBattleFilters::InProgress, [](const TBattle& battle) { return battle.IsBattleInProgress(); }},
    {"Ladder", &TBattleFilters::Ladder,
     [](const TBattle& battle) { return battle.Password && battle.IsLadderBattle(); }},
    {"Locked", &TBattleFilters::Locked, [](const TBattle& battle) { return battle.Locked; }},
    {"Passworded", &TBattleFilters::Passworded,
     [](const TBattle& battle) { return battle.Password && !battle.IsLadderBattle(); }},
    {"NatTraversal", &TBattleFilters::NatTraversal,
     [](const TBattle& battle) { return battle.NATType != NoNatTraversal; }},
    {"RankLimitSupEqMine", &TBattleFilters::RankLimitSupEqMine, IsAboveMyRank},
    {"MapNotAvailable", &TBattleFilters::MapNotAvailable,
     [](const TBattle& battle) { return !MapList.Contains(battle.Map); }},
    {"ModNotAvailable", &TBattleFilters::ModNotAvailable,
     [](const TBattle& battle) { return !ModList.Contains(battle.ModName); }},
    {"Replays", &TBattleFilters::Replays, [](const TBattle& battle) { return battle.BattleType != NormalBattle; }},
};

constexpr std::pair<const char*, TFilterNumber TBattleFilters::*> numbers[] = {
    {"Players", &TBattleFilters::Players}, {"MaxPlayers", &TBattleFilters::MaxPlayers}};

} // namespace

wxString FilteredText(const TBattle& battle, TFilterText::Field field)
{
    switch (field)
    {
    case TFilterText::Host:
        return battle.GetFounderName();
    case TFilterText::Map:
        return ShownMap(battle);
    case TFilterText::Mod:
        return battle.ModName;
    default:
        return battle.Description;
    }
}

bool TBattleFilters::Shows(const TBattle& battle) const
{
    const auto passes_kind = [&](const BattleKindFilter& kind) { return this->*kind.flag || !kind.is_of_kind(battle); };
    // A type beyond Description lets the battle pass. FilteredText would otherwise search the
    // description for it.
    const auto passes_text = [&](const TFilterText& filter)
    { return filter.Type > TFilterText::Description || filter.Passes(FilteredText(battle, filter.Type)); };

    // The number of players is tested in normal battles only, the limit on players in every
    // battle.
    return std::ranges::all_of(kinds, passes_kind) &&
           (battle.BattleType != NormalBattle || Players.Passes(CountPlayers(battle))) &&
           MaxPlayers.Passes(battle.MaxPlayers) && std::ranges::all_of(TextFilters, passes_text);
}

TBattleFilters TBattleFilters::Read(const IniFile& file)
{
    TBattleFilters filters;
    for (const BattleKindFilter& kind : kinds)
        filters.*kind.flag = file.ReadBool(StaticFilters, kind.key, true);
    for (const auto& [key, member] : numbers)
    {
        TFilterNumber& filter = filters.*member;
        // Taken before the read overwrites it: the default value is also the lowest one allowed.
        const int lowest = filter.Value;
        ReadNumberFilter(file, key, filter);
        // For MaxPlayers, a 0 from the file becomes 1 and a 40 becomes 16.
        filter.Value = std::clamp(filter.Value, lowest, HighestNumber);
    }
    filters.TextFilters = ReadTextFilters(file);
    return filters;
}

// Goes through the same tables as Read, so both use the same section and keys for flags and
// numbers.
IniFile TBattleFilters::ToFile() const
{
    IniFile file;
    for (const BattleKindFilter& kind : kinds)
        file.WriteBool(StaticFilters, kind.key, this->*kind.flag);
    for (const auto& [key, member] : numbers)
    {
        file.WriteBool(StaticFilters, key, (this->*member).Enabled);
        WriteComparison(file, key, this->*member);
    }
    WriteTextFilters(file, TextFilters);
    return file;
}
