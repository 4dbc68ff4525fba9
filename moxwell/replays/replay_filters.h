#pragma once

// Which replays the list shows, and the files in which such a choice is kept. No window.

#include "moxwell/lobby/replay.h"
#include "moxwell/misc/ini_file.h"

#include <array>

struct ReplayNumberFilter
{
    /// What the replay's value has to be, beside `Value`.
    enum Comparison
    {
        Greater,
        Smaller,
        Equal
    };

    Comparison Sign;
    int Value;
    bool Enabled = false;

    bool operator==(const ReplayNumberFilter&) const = default;
};

struct ReplayTextFilter
{
    enum Subject
    {
        Host,
        Map,
        Mod,
        Description, ///< only a file can name it; no replay has one, so it filters nothing
        DisabledUnits,
        OrvelVersion,
        FileName,
        Players,
        Unknown
    };

    /// As the list of filters shows it.
    wxString TypeCaption() const;

    Subject Type;
    bool Contains;
    wxString Value;
    bool Enabled = true;

    bool operator==(const ReplayTextFilter&) const = default;
};

/// A field has the name of its key in a preset's file, and starts as its default.
struct TReplayFilterSettings
{
    bool GameContinues = true;
    bool ComEnd = true;
    bool Lineage = true;
    bool FilterLimitDGun = false;
    bool LimitDGun = false;
    bool FilterGhosted = false;
    bool Ghosted = false;
    bool FilterDiminishing = false;
    bool Diminishing = false;
    bool Fixed = true;
    bool Random = true;
    bool ChooseInGame = true;

    ReplayNumberFilter Metal{ReplayNumberFilter::Smaller, 500};
    ReplayNumberFilter Energy{ReplayNumberFilter::Smaller, 500};
    ReplayNumberFilter Units{ReplayNumberFilter::Smaller, 100};
    ReplayNumberFilter Players{ReplayNumberFilter::Greater, 5};
    ReplayNumberFilter Length{ReplayNumberFilter::Greater, 15};
    ReplayNumberFilter FileSize{ReplayNumberFilter::Greater, 200};
    ReplayNumberFilter Grade{ReplayNumberFilter::Greater, 200};

    std::vector<ReplayTextFilter> TextFilters = {};

    bool operator==(const TReplayFilterSettings&) const = default;
};

/// What the replays window has now.
inline TReplayFilterSettings ReplayFilterSettings;

// The fields as tables, for the file, the controls and the test of a replay.

struct ReplayFlagField
{
    const char* key;
    const char* caption;
    bool TReplayFilterSettings::*member;
};
extern const std::array<ReplayFlagField, 12> ReplayFlagFields;

struct ReplayNumberField
{
    const char* key;
    const char* caption;
    int minimum;
    int maximum;
    ReplayNumberFilter TReplayFilterSettings::*member;
    /// Nothing when the replay doesn't tell.
    std::optional<double> (*value_of)(const TReplay&);
};
extern const std::array<ReplayNumberField, 7> ReplayNumberFields;

/// A replay that lacks a value which a filter asks for doesn't pass.
bool PassesFilters(const TReplay& replay, const TReplayFilterSettings& filters);

/// The preset that takes the current filters when the program ends.
inline constexpr const char* DefaultReplayPreset = "default";
wxString ReplayPresetFile(const wxString& name);
/// The default one first.
std::vector<wxString> LoadReplayFiltersPresets();

/// False when a text filter has no type: those before it are kept.
bool LoadReplayFiltersFromFile(const wxString& path, TReplayFilterSettings& filters);
IniFile ToFile(const TReplayFilterSettings& filters);
