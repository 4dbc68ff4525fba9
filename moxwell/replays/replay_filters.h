#pragma once

// Which replays the list shows, and the files in which such a choice is kept. No window.

#include "moxwell/filters/records.h"
#include "moxwell/lobby/replay.h"
#include "moxwell/misc/ini_file.h"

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

    TFilterNumber Metal{TFilterNumber::Below, 500};
    TFilterNumber Energy{TFilterNumber::Below, 500};
    TFilterNumber Units{TFilterNumber::Below, 100};
    TFilterNumber Players{TFilterNumber::Above, 5};
    TFilterNumber Length{TFilterNumber::Above, 15};
    TFilterNumber FileSize{TFilterNumber::Above, 200};
    TFilterNumber Grade{TFilterNumber::Above, 200};

    std::list<TFilterText> TextFilters = {};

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
    TFilterNumber TReplayFilterSettings::*member;
    /// Nothing when the replay doesn't tell.
    std::optional<double> (*value_of)(const TReplay&);
};
extern const std::array<ReplayNumberField, 7> ReplayNumberFields;

/// A replay that lacks a value which a filter asks for doesn't pass.
bool PassesFilters(const TReplay& replay, const TReplayFilterSettings& filters);

/// A missing file gives the defaults.
TReplayFilterSettings LoadReplayFiltersFromFile(const wxString& path);
IniFile ToFile(const TReplayFilterSettings& filters);
