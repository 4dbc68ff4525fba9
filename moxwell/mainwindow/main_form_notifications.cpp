/*
 * Creates desktop alerts, decides whether each is shown, and tracks the open ones in `OpenAlerts`.
 * `AddNotification` ties an alert to a battle and passes it to `ExecuteNotification`, which
 * dismisses it or gives it a place; closing takes it out of the list again.
 */
#include "moxwell/battle/battle_state.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/desktop_alert.h"

#include <wx/menuitem.h>

namespace
{

constexpr size_t most_open_alerts = 8;

// With places 0 and 2 taken it gives 1, so gaps are filled first.
int LowestFreePlace(const std::deque<TDesktopAlert*>& alerts)
{
    int place = 0;
    while (std::ranges::count(alerts, place, &TDesktopAlert::Place) > 0)
        ++place;
    return place;
}

bool IsPlaying()
{
    return BattleState != RoomState::NoBattle && MyClient && MyClient->GetInGameStatus();
}

} // namespace

TDesktopAlert& TMainForm::MakeNotification(const wxString& header, const wxString& message, bool clickable,
                                           int display_time)
{
    return *new TDesktopAlert(*this, header, message, clickable, display_time);
}

void TMainForm::ExecuteNotification(TDesktopAlert& alert)
{
    // The sound comes before the check for a running game: a player in a game hears it but sees no
    // alert.
    const bool is_wanted = !mnuDisableNotifications->IsChecked();
    if (is_wanted && CurrentPreferences.UseSoundNotifications && !CurrentPreferences.DisableAllSounds)
        PlayResSound("notify");
    if (!is_wanted || IsPlaying())
    {
        alert.Dismiss();
        return;
    }

    if (OpenAlerts.size() >= most_open_alerts)
        OpenAlerts.front()->Dismiss();
    alert.OnClose = [this, &alert] { NotificationClose(alert); };
    // The place is chosen before the alert joins the list, so its own `Place` doesn't count.
    // Appending keeps the oldest in front, where the limit takes it.
    alert.Execute(LowestFreePlace(OpenAlerts));
    OpenAlerts.push_back(&alert);
}

void TMainForm::AddNotification(const wxString& header, const wxString& message, int battle_id, bool clickable,
                                int display_time)
{
    TDesktopAlert& alert = MakeNotification(header, message, clickable, display_time);
    alert.Tag = battle_id;
    // After another login the number may be a stranger's.
    alert.OnMessageClick = [this, meant = std::weak_ptr(Battles.Find(battle_id))]
    {
        // Comparing pointers also rejects a different battle that now has the same id.
        const BattlePtr battle = meant.lock();
        if (battle && GetBattle(battle->Id) == battle)
            NotificationClick(battle->Id);
    };
    ExecuteNotification(alert);
}

void TMainForm::NotificationClose(TDesktopAlert& alert)
{
    std::erase(OpenAlerts, &alert);
}

void TMainForm::NotificationClick(int battle_id)
{
    if (battle_id != -1)
        JoinBattle(battle_id, false);
}
