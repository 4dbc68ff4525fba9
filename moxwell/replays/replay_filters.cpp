/*
 * Tests replays against a set of filters and converts such a set to and from an ini file. Two
 * tables link each key and caption to a member of the settings, and loading, saving and the number
 * tests loop over them. `PassesFilters` names the flags one by one, however, so a new flag needs a
 * condition there as well as a row. A replay has to meet the conditions together; the first that
 * fails ends the test.
 */
#include "moxwell/replays/replay_filters.h"

#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"

using Filters = TReplayFilterSettings;
using Amount = std::optional<double>;

// The panel finds a row by its member pointer, so a flag with a check box needs one here. Rows are
// written to the file in this order.
const std::array<ReplayFlagField, 12> ReplayFlagFields = {{
    {"GameContinues", "Game continues if commander dies", &Filters::GameContinues},
    {"ComEnd", "Game ends if commander dies", &Filters::ComEnd},
    {"Lineage", "Lineage mode", &Filters::Lineage},
    {"FilterLimitDGun", "Filter :", &Filters::FilterLimitDGun},
    {"LimitDGun", "Limit D-Gun to start pos", &Filters::LimitDGun},
    {"FilterGhosted", "Filter :", &Filters::FilterGhosted},
    {"Ghosted", "Ghosted buildings", &Filters::Ghosted},
    {"FilterDiminishing", "Filter :", &Filters::FilterDiminishing},
    {"Diminishing", "Diminishing metal maker returns", &Filters::Diminishing},
    {"Fixed", "Fixed", &Filters::Fixed},
    {"Random", "Random", &Filters::Random},
    {"ChooseInGame", "Choose in game", &Filters::ChooseInGame},
}};

// The panel builds its rows in this order and uses the same index. `value_of` converts to the unit
// in the caption: 900 seconds become 15 minutes, 204800 bytes become 200 kB. An empty optional
// stays empty in the conversion to `Amount`.
const std::array<ReplayNumberField, 7> ReplayNumberFields = {{
    {"Metal", "Start metal", 0, 10000, &Filters::Metal,
     [](const TReplay& replay) { return Amount(replay.Settings.StartMetal); }},
    {"Energy", "Start energy", 0, 10000, &Filters::Energy,
     [](const TReplay& replay) { return Amount(replay.Settings.StartEnergy); }},
    {"Units", "Max units", 0, 10000, &Filters::Units,
     [](const TReplay& replay) { return Amount(replay.Settings.MaxUnits); }},
    {"Players", "Players", 1, 16, &Filters::Players,
     [](const TReplay& replay) { return Amount(replay.GetPlayerCount()); }},
    {"Length", "Length (min)", 0, 1440, &Filters::Length,
     [](const TReplay& replay) { return Amount(replay.GetLength() / 60.0); }},
    {"FileSize", "File size (kB)", 0, 10000, &Filters::FileSize,
     [](const TReplay& replay) { return Amount(replay.FileSize / 1024.0); }},
    {"Grade", "Grade", 1, 10, &Filters::Grade, [](const TReplay& replay) { return Amount(replay.Grade); }},
}};

namespace
{
wxString WithoutArchiveEnding(const wxString& game_type)
{
    // The comparison ignores case, but the cut is made in the name as given: "Mod.SDZ" becomes
    // "Mod", while "Mod 1.2" stays whole.
    const wxString ending = game_type.Right(4).Lower();
    const bool is_archive = ending == ".sdz" || ending == ".sd7" || ending == ".sdd" || ending == ".zip";
    return is_archive ? game_type.Left(game_type.length() - ending.length()) : game_type;
}

wxString WithoutMapEnding(const wxString& map_name)
{
    constexpr size_t ending_length = 4;
    // Cuts four characters, so "Dunes.smf" gives "Dunes". `std::min` keeps the unsigned
    // subtraction from wrapping: a name of three characters gives an empty text.
    return map_name.Left(map_name.length() - std::min(map_name.length(), ending_length));
}

/// Each with a blank behind it, by which a filter can tell "bob" from "bobby".
wxString PlayerNames(const TReplay& replay)
{
    wxString names;
    for (const TReplayPlayer& player : replay.Users)
        names << player.UserName << ' ';
    return names;
}

/// By `TFilterText::Field`.
wxString (*const searched_texts[])(const TReplay&) = {
    [](const TReplay& replay) { return replay.HostName; },
    [](const TReplay& replay) { return WithoutMapEnding(replay.MapName); },
    [](const TReplay& replay) { return WithoutArchiveEnding(replay.ModName); },
    nullptr, // no replay has a description
    [](const TReplay& replay) { return JoinStringList(replay.DisabledUnits, " "); },
    [](const TReplay& replay) { return replay.OrvelVersion; },
    [](const TReplay& replay) { return replay.FileName; },
    PlayerNames,
};

/// Choices other than the first three have no check box, and pass.
bool PassesChoice(const std::optional<int>& choice, const std::array<bool, 3>& is_wanted)
{
    // An untold choice passes while the three boxes are ticked, that is, while the group excludes
    // nothing.
    if (!choice)
        return std::ranges::count(is_wanted, false) == 0;
    // With {true, false, true}, choice 1 fails and 2 passes. Choice 3 passes before the array is
    // read, which also keeps the index in range.
    return *choice < 0 || *choice >= std::ssize(is_wanted) || is_wanted[*choice];
}

} // namespace

bool PassesFilters(const TReplay& replay, const Filters& filters)
{
    const ReplaySettings& settings = replay.Settings;
    const auto passes_text = [&](const TFilterText& filter)
    {
        const auto searched_text = searched_texts[filter.Type];
        // A field without a text to search lets the replay pass, whatever the filter says.
        return !searched_text || filter.Passes(searched_text(replay));
    };
    const auto passes_number = [&](const ReplayNumberField& field)
    {
        const TFilterNumber& filter = filters.*field.member;
        const Amount amount = field.value_of(replay);
        // An unknown amount can't be compared, so it passes while the filter is off and fails once
        // it is on.
        return amount ? filter.Passes(*amount) : !filter.Enabled;
    };

    // In the three flag tests an empty optional equals neither true nor false. Once such a filter
    // is on, a replay that doesn't tell the setting fails even if the wanted value is false.
    return PassesChoice(settings.GameMode, {filters.GameContinues, filters.ComEnd, filters.Lineage}) &&
           PassesChoice(settings.StartPosType, {filters.Fixed, filters.Random, filters.ChooseInGame}) &&
           (!filters.FilterLimitDGun || settings.LimitDGun == filters.LimitDGun) &&
           (!filters.FilterGhosted || settings.GhostedBuildings == filters.Ghosted) &&
           (!filters.FilterDiminishing || settings.DiminishingMMs == filters.Diminishing) &&
           std::ranges::all_of(ReplayNumberFields, passes_number) &&
           std::ranges::all_of(filters.TextFilters, passes_text);
}

Filters LoadReplayFiltersFromFile(const wxString& path)
{
    const IniFile file = IniFile::Parse(ReadOwnFile(path));
    Filters filters;
    // The member's present value is handed over as the fallback, so a missing key keeps the
    // default from the struct.
    for (const ReplayFlagField& field : ReplayFlagFields)
        filters.*field.member = file.ReadBool(StaticFilters, field.key, filters.*field.member);
    for (const ReplayNumberField& field : ReplayNumberFields)
        ReadNumberFilter(file, field.key, filters.*field.member);
    filters.TextFilters = ReadTextFilters(file);
    return filters;
}

IniFile ToFile(const Filters& filters)
{
    IniFile file;
    for (const ReplayFlagField& field : ReplayFlagFields)
        file.WriteBool(StaticFilters, field.key, filters.*field.member);
    // The on/off marks are written in a pass of their own, next to the flags, before the
    // comparisons.
    for (const ReplayNumberField& field : ReplayNumberFields)
        file.WriteBool(StaticFilters, field.key, (filters.*field.member).Enabled);

    auto players_first = ReplayNumberFields;
    // Works on a copy, so the shared table keeps its order. Players moves to the front and the
    // others stay as they were: Players, Metal, Energy, Units, Length, FileSize, Grade.
    std::ranges::stable_partition(players_first, [](auto& field) { return field.member == &Filters::Players; });
    for (const ReplayNumberField& field : players_first)
        WriteComparison(file, field.key, filters.*field.member);
    WriteTextFilters(file, filters.TextFilters);
    return file;
}
