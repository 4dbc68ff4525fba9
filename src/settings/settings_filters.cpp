/*
 * Keeps the filters of the battle list and the replay list as named profiles in the configuration.
 * Tables pair each key with the member that holds its value and with the value to use when the key
 * is missing. Loading and saving walk the same tables, so both sides agree on the keys. Saving
 * also notes the profile's name as the last one.
 */
#include "settings/settings.h"

#include "base/safe_text.h"

namespace
{
template <typename Values>
struct Flag
{
    const char* key;
    // A pointer to member lets one loop reach all the listed bools of the struct.
    bool Values::*field;
    bool missing;
};

template <typename Values>
struct Text
{
    const char* key;
    wxString Values::*field;
    // Plain characters and not a wxString, because the tables are constexpr.
    const char* missing;
};

using Battles = BattleListFilterValues;
using Replays = ReplayListFilterValues;

// The keys are what stands in the configuration: a renamed one loses its stored value and falls
// back to the third column.
constexpr Flag<Battles> battle_flags[] = {
    {"map_show", &Battles::map_show, false},        {"mod_show", &Battles::mod_show, false},
    {"status_full", &Battles::status_full, true},   {"status_locked", &Battles::status_locked, true},
    {"status_open", &Battles::status_open, true},   {"status_passworded", &Battles::status_passworded, true},
    {"status_start", &Battles::status_start, true}, {"highlighted_only", &Battles::highlighted_only, false},
};

// A member of the struct that has no row here or among the flags is neither loaded nor saved.
constexpr Text<Battles> battle_texts[] = {
    {"description", &Battles::description, ""},
    {"host", &Battles::host, ""},
    {"map", &Battles::map, ""},
    {"maxplayer", &Battles::maxplayer, "All"},
    {"maxplayer_mode", &Battles::maxplayer_mode, "="},
    {"mod", &Battles::mod, ""},
    {"player_mode", &Battles::player_mode, "="},
    {"player_num", &Battles::player_num, "All"},
    {"rank", &Battles::rank, "All"},
    {"rank_mode", &Battles::rank_mode, "<"},
    {"spectator", &Battles::spectator, "All"},
    {"spectator_mode", &Battles::spectator_mode, "="},
};

constexpr Flag<Replays> replay_flags[] = {
    {"map_show", &Replays::map_show, false},
    {"mod_show", &Replays::mod_show, false},
};

constexpr Text<Replays> replay_texts[] = {
    {"duration", &Replays::duration, ""},
    {"map", &Replays::map, ""},
    {"filesize", &Replays::filesize, ""},
    {"filesize_mode", &Replays::filesize_mode, ">"},
    {"duration_mode", &Replays::duration_mode, ">"},
    {"mod", &Replays::mod, ""},
    {"player_mode", &Replays::player_mode, "="},
    {"player_num", &Replays::player_num, "All"},
};

// Ends in a slash, so a table's key can follow directly: "map" gives /BattleFilter/, the profile's
// key part, then /map.
wxString BattleFilterKey(const wxString& profile)
{
    return "/BattleFilter/" + SettingsKeyPart(profile) + "/";
}

wxString ReplayFilterKey(const wxString& profile)
{
    return "/ReplayFilter/" + SettingsKeyPart(profile) + "/";
}
} // namespace

// A profile that was never saved isn't an error: each member then gets its table's missing value,
// such as "<" for rank_mode.
BattleListFilterValues Settings::GetBattleFilterProfile(const wxString& profile)
{
    BattleListFilterValues values;
    for (const auto& flag : battle_flags)
        values.*flag.field = ReadFlag(BattleFilterKey(profile) + flag.key, flag.missing);
    for (const auto& text : battle_texts)
        values.*text.field = ReadText(BattleFilterKey(profile) + text.key, text.missing);
    return values;
}

void Settings::SetBattleFilterProfile(const BattleListFilterValues& values, const wxString& profile)
{
    for (const auto& flag : battle_flags)
        WriteFlag(BattleFilterKey(profile) + flag.key, values.*flag.field);
    for (const auto& text : battle_texts)
        WriteText(BattleFilterKey(profile) + text.key, values.*text.field);
    // Lies beside the profiles' groups, not in one, and holds the name as given, without
    // SettingsKeyPart.
    WriteText("/BattleFilter/lastprofile", profile);
}

ReplayListFilterValues Settings::GetReplayFilterProfile(const wxString& profile)
{
    ReplayListFilterValues values;
    for (const auto& flag : replay_flags)
        values.*flag.field = ReadFlag(ReplayFilterKey(profile) + flag.key, flag.missing);
    for (const auto& text : replay_texts)
        values.*text.field = ReadText(ReplayFilterKey(profile) + text.key, text.missing);
    return values;
}

void Settings::SetReplayFilterProfile(const ReplayListFilterValues& values, const wxString& profile)
{
    for (const auto& flag : replay_flags)
        WriteFlag(ReplayFilterKey(profile) + flag.key, values.*flag.field);
    for (const auto& text : replay_texts)
        WriteText(ReplayFilterKey(profile) + text.key, values.*text.field);
    WriteText("/ReplayFilter/lastprofile", profile);
}
