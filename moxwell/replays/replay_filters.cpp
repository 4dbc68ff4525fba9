#include "moxwell/replays/replay_filters.h"

#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"

#include <wx/dir.h>
#include <wx/filename.h>

using Filters = TReplayFilterSettings;
using Amount = std::optional<double>;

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
constexpr const char* presets_folder = "lobby\\var\\replayFilters\\";
constexpr const char* static_section = "StaticFilters";
/// In the order of `ReplayNumberFilter::Comparison`.
constexpr const char* sign_names[] = {"sup", "inf", "equal"};

wxString WithoutArchiveEnding(const wxString& game_type)
{
    const wxString ending = game_type.Right(4).Lower();
    const bool is_archive = ending == ".sdz" || ending == ".sd7" || ending == ".sdd" || ending == ".zip";
    return is_archive ? game_type.Left(game_type.length() - ending.length()) : game_type;
}

wxString WithoutMapEnding(const wxString& map_name)
{
    constexpr size_t ending_length = 4;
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

/// In the order of `ReplayTextFilter::Subject`.
const struct TextSubject
{
    const char* stored_name;
    const char* caption;
    wxString (*text_of)(const TReplay&);
} text_subjects[] = {
    {"Host", "Host", [](const TReplay& replay) { return replay.HostName; }},
    {"Map", "Map", [](const TReplay& replay) { return WithoutMapEnding(replay.MapName); }},
    {"Mod", "Mod", [](const TReplay& replay) { return WithoutArchiveEnding(replay.ModName); }},
    {"Description", "Description", nullptr},
    {"DisabledUnits", "Disabled Units",
     [](const TReplay& replay) { return JoinStringList(replay.DisabledUnits, " "); }},
    {"OrvelVersion", "Orvel Version", [](const TReplay& replay) { return replay.OrvelVersion; }},
    {"FileName", "File Name", [](const TReplay& replay) { return replay.FileName; }},
    {"Players", "Players", PlayerNames},
    {"Unknown", "error", nullptr},
};

bool PassesText(const TReplay& replay, const ReplayTextFilter& filter)
{
    const auto text_of = text_subjects[filter.Type].text_of;
    if (!filter.Enabled || !text_of)
        return true;
    const bool is_there = !filter.Value.empty() && text_of(replay).Lower().Contains(filter.Value.Lower());
    return is_there == filter.Contains;
}

bool PassesNumber(const Amount& amount, const ReplayNumberFilter& filter)
{
    if (!filter.Enabled || !amount)
        return !filter.Enabled;
    if (filter.Sign == ReplayNumberFilter::Greater)
        return *amount > filter.Value;
    return filter.Sign == ReplayNumberFilter::Smaller ? *amount < filter.Value : *amount == filter.Value;
}

/// Choices other than the first three have no check box, and pass.
bool PassesChoice(const std::optional<int>& choice, const std::array<bool, 3>& is_wanted)
{
    if (!choice)
        return std::ranges::count(is_wanted, false) == 0;
    return *choice < 0 || *choice >= std::ssize(is_wanted) || is_wanted[*choice];
}

wxString TextSection(size_t index)
{
    return "TextFilter" + std::to_string(index);
}

void ReadNumberFilter(const IniFile& file, const wxString& key, ReplayNumberFilter& filter)
{
    const wxString sign = file.ReadString(static_section, key + "Sign", sign_names[filter.Sign]);
    filter.Sign = sign == sign_names[ReplayNumberFilter::Greater]   ? ReplayNumberFilter::Greater
                  : sign == sign_names[ReplayNumberFilter::Smaller] ? ReplayNumberFilter::Smaller
                                                                    : ReplayNumberFilter::Equal;
    filter.Value = file.ReadInteger(static_section, key + "Value", filter.Value);
    filter.Enabled = file.ReadBool(static_section, key, filter.Enabled);
}

ReplayTextFilter ReadTextFilter(const IniFile& file, const wxString& section)
{
    const wxString type = file.ReadString(section, "Type");
    const TextSubject* subject = std::find_if(text_subjects, text_subjects + ReplayTextFilter::Unknown,
                                              [&](const TextSubject& known) { return type == known.stored_name; });
    return {.Type = ReplayTextFilter::Subject(subject - text_subjects),
            .Contains = file.ReadBool(section, "Contains", true),
            .Value = file.ReadExactString(section, "Value"),
            .Enabled = file.ReadBool(section, "Enabled", true)};
}

void WriteStaticFilters(IniFile& file, const Filters& filters)
{
    for (const ReplayFlagField& field : ReplayFlagFields)
        file.WriteBool(static_section, field.key, filters.*field.member);
    for (const ReplayNumberField& field : ReplayNumberFields)
        file.WriteBool(static_section, field.key, (filters.*field.member).Enabled);

    auto players_first = ReplayNumberFields;
    std::ranges::stable_partition(players_first, [](auto& field) { return field.member == &Filters::Players; });
    for (const ReplayNumberField& field : players_first)
    {
        file.WriteString(static_section, wxString(field.key) + "Sign", sign_names[(filters.*field.member).Sign]);
        file.WriteInteger(static_section, wxString(field.key) + "Value", (filters.*field.member).Value);
    }
}
} // namespace

wxString ReplayTextFilter::TypeCaption() const
{
    return text_subjects[Type].caption;
}

bool PassesFilters(const TReplay& replay, const Filters& filters)
{
    const ReplaySettings& settings = replay.Settings;
    const auto passes_text = [&](const ReplayTextFilter& filter) { return PassesText(replay, filter); };
    const auto passes_number = [&](const ReplayNumberField& field)
    { return PassesNumber(field.value_of(replay), filters.*field.member); };

    return PassesChoice(settings.GameMode, {filters.GameContinues, filters.ComEnd, filters.Lineage}) &&
           PassesChoice(settings.StartPosType, {filters.Fixed, filters.Random, filters.ChooseInGame}) &&
           (!filters.FilterLimitDGun || settings.LimitDGun == filters.LimitDGun) &&
           (!filters.FilterGhosted || settings.GhostedBuildings == filters.Ghosted) &&
           (!filters.FilterDiminishing || settings.DiminishingMMs == filters.Diminishing) &&
           std::ranges::all_of(ReplayNumberFields, passes_number) &&
           std::ranges::all_of(filters.TextFilters, passes_text);
}

wxString ReplayPresetFile(const wxString& name)
{
    return ProgramFile(presets_folder + name + ".ini");
}

std::vector<wxString> LoadReplayFiltersPresets()
{
    wxArrayString paths;
    if (const wxString folder = ProgramFile(presets_folder); wxDirExists(folder))
        wxDir::GetAllFiles(folder, &paths, "*.ini", wxDIR_FILES | wxDIR_HIDDEN);
    paths.Sort(wxDictionaryStringSortAscending);

    std::vector<wxString> names = {DefaultReplayPreset};
    for (const wxString& path : paths)
        if (const wxString name = wxFileNameFromPath(path).BeforeLast('.'); !Contains(name, names))
            names.push_back(name);
    return names;
}

bool LoadReplayFiltersFromFile(const wxString& path, Filters& filters)
{
    const IniFile file = IniFile::Parse(ReadOwnFile(path));
    filters = {};
    for (const ReplayFlagField& field : ReplayFlagFields)
        filters.*field.member = file.ReadBool(static_section, field.key, filters.*field.member);
    for (const ReplayNumberField& field : ReplayNumberFields)
        ReadNumberFilter(file, field.key, filters.*field.member);

    for (size_t index = 0; file.SectionExists(TextSection(index)); ++index)
    {
        if (!file.ValueExists(TextSection(index), "Type"))
            return false;
        filters.TextFilters.push_back(ReadTextFilter(file, TextSection(index)));
    }
    return true;
}

IniFile ToFile(const Filters& filters)
{
    IniFile file;
    WriteStaticFilters(file, filters);
    for (size_t index = 0; const ReplayTextFilter& filter : filters.TextFilters)
    {
        const wxString section = TextSection(index++);
        file.WriteString(section, "Type", text_subjects[filter.Type].stored_name);
        file.WriteBool(section, "Contains", filter.Contains);
        file.WriteExactString(section, "Value", filter.Value);
        file.WriteBool(section, "Enabled", filter.Enabled);
    }
    return file;
}
