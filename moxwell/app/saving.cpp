// Every step is guarded by itself: one that fails doesn't cost the other files.

#include "moxwell/app/saving.h"

#include "common/guarded.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/downloads/online_maps_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/notifications_form.h"
#include "moxwell/windows/perform_form.h"

#include <wx/timer.h>

#include <memory>

namespace
{
constexpr int milliseconds_between_savings = 60'000;

std::unique_ptr<wxTimer> saving_timer;

void SaveLists()
{
    EachGuarded([] { NotificationsForm->SaveNotificationListToFile(VarFile("notify.dat")); },
                [] { PerformForm->SaveCommandListToFile(VarFile("perform.dat")); },
                [] { HighlightingForm->SaveHighlightsToFile(VarFile("highlights.dat")); },
                [] { IgnoreListForm->SaveIgnoreListToFile(VarFile("ignorelist.dat")); },
                [] { MainForm->SaveGroups(); });
}

/// Not before the end: the preset "default" gives back the filters that the program began with.
void SaveFilters()
{
    EachGuarded([] { MainForm->SaveFiltersToFile(VarFile("filters/default.ini")); },
                [] { ReplaysForm->SaveReplayFiltersToFile(VarFile("replayFilters/default.ini")); });
}

void SavePreferences()
{
    // The layout is stored as the next start shows it.
    if (MainForm->IsFilterPanelShown())
        MainForm->FiltersButtonClick();
    if (SavePreferencesOnExit)
        TPreferencesForm::WritePreferencesToRegistry();
}

void SaveOnlineMaps()
{
    OnlineMapsForm->SaveOnlineMapsToCache(ProgramFile("lobby/cache/online"));
}
} // namespace

void StartSaving()
{
    saving_timer = std::make_unique<wxTimer>();
    saving_timer->Bind(wxEVT_TIMER, [](wxTimerEvent&) { SaveChanges(); });
    saving_timer->Start(milliseconds_between_savings);
}

void SaveChanges()
{
    EachGuarded(TPreferencesForm::WriteRecordToRegistry, SaveLists);
}

void SaveAll()
{
    saving_timer.reset();
    EachGuarded(SavePreferences, SaveOnlineMaps, SaveLists, SaveFilters);
}
