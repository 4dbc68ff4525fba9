#include "moxwell/battlelist/battle_filters.h"

#include "moxwell/battlelist/battle_facts.h"
#include "moxwell/content/utility.h"
#include "moxwell/misc/ini_file.h"

namespace
{

constexpr const char* static_section = "StaticFilters";
constexpr const char* text_section = "TextFilter";
constexpr std::array sign_names = {"sup", "inf", "equal"};

/// A kind of battle that is shown only while its flag is set.
struct BattleKindFilter
{
    const char* key;
    bool TBattleFilters::*flag;
    bool (*is_of_kind)(const TBattle&);
};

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

bool Passes(const TFilterText& filter, const TBattle& battle)
{
    if (!filter.Enabled)
        return true;
    const bool is_found =
        !filter.Value.empty() && TFilterText::FieldOf(battle, filter.Type).Lower().Contains(filter.Value.Lower());
    return is_found == filter.Contains;
}

bool Passes(const TFilterNumber& filter, int number)
{
    return !filter.Enabled || filter.Sign == (number > filter.Value   ? TFilterNumber::Above
                                              : number < filter.Value ? TFilterNumber::Below
                                                                      : TFilterNumber::Equal);
}

/// The filter comes with its default, which is also its lowest value.
void ReadNumber(const IniFile& file, const wxString& key, TFilterNumber& filter)
{
    filter.Enabled = file.ReadBool(static_section, key, false);
    const wxString sign = file.ReadString(static_section, key + "Sign", sign_names[TFilterNumber::Above]);
    filter.Sign = sign == sign_names[TFilterNumber::Above]   ? TFilterNumber::Above
                  : sign == sign_names[TFilterNumber::Below] ? TFilterNumber::Below
                                                             : TFilterNumber::Equal;
    filter.Value = std::clamp(file.ReadInteger(static_section, key + "Value", filter.Value), filter.Value,
                              TFilterNumber::HighestValue);
}

void WriteNumber(IniFile& file, const wxString& key, const TFilterNumber& filter)
{
    file.WriteBool(static_section, key, filter.Enabled);
    file.WriteString(static_section, key + "Sign", sign_names[filter.Sign]);
    file.WriteInteger(static_section, key + "Value", filter.Value);
}

} // namespace

wxString TFilterText::FieldOf(const TBattle& battle, Field field)
{
    switch (field)
    {
    case Host:
        return battle.GetFounderName();
    case Map:
        return ShownMap(battle);
    case Mod:
        return battle.ModName;
    default:
        return battle.Description;
    }
}

bool TBattleFilters::Shows(const TBattle& battle) const
{
    return std::ranges::all_of(kinds, [&](const BattleKindFilter& kind)
                               { return this->*kind.flag || !kind.is_of_kind(battle); }) &&
           (battle.BattleType != NormalBattle || Passes(Players, CountPlayers(battle))) &&
           Passes(MaxPlayers, battle.MaxPlayers) &&
           std::ranges::all_of(TextFilters, [&](const TFilterText& filter) { return Passes(filter, battle); });
}

TBattleFilters TBattleFilters::Read(const IniFile& file, int& damaged_filters)
{
    TBattleFilters filters;
    for (const BattleKindFilter& kind : kinds)
        filters.*kind.flag = file.ReadBool(static_section, kind.key, true);
    ReadNumber(file, "Players", filters.Players);
    ReadNumber(file, "MaxPlayers", filters.MaxPlayers);

    damaged_filters = 0;
    for (const wxString& section : file.ReadNumberedSections(text_section))
    {
        const auto& names = TFilterText::FieldNames;
        const auto type = std::ranges::find(names, file.ReadString(section, "Type").utf8_string());
        if (type == names.end())
            ++damaged_filters;
        else
            filters.TextFilters.push_back(
                {static_cast<TFilterText::Field>(type - names.begin()), file.ReadBool(section, "Contains", true),
                 file.ReadExactString(section, "Value"), file.ReadBool(section, "Enabled", true)});
    }
    return filters;
}

IniFile TBattleFilters::ToFile() const
{
    IniFile file;
    for (const BattleKindFilter& kind : kinds)
        file.WriteBool(static_section, kind.key, this->*kind.flag);
    WriteNumber(file, "Players", Players);
    WriteNumber(file, "MaxPlayers", MaxPlayers);
    for (int number = 0; const TFilterText& filter : TextFilters)
    {
        const wxString section = text_section + std::to_string(number++);
        file.WriteString(section, "Type", TFilterText::FieldNames[filter.Type]);
        file.WriteBool(section, "Contains", filter.Contains);
        file.WriteExactString(section, "Value", filter.Value);
        file.WriteBool(section, "Enabled", filter.Enabled);
    }
    return file;
}
