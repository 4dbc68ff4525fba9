/*
 * Creates the program's long-lived windows in a fixed order and removes them in the opposite one.
 * `Create` stores each new window in its global and adds a matching entry to `deleters`, which
 * `DeleteWindows` later works off from the back. The splash window stands outside this list: it is
 * only updated and closed here, by the last two functions.
 */
#include "moxwell/app/create_windows.h"

#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/auto_start_rects_form.h"
#include "moxwell/battle/auto_teams_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/disable_units_form.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/colors/color_picker_form.h"
#include "moxwell/colors/colors_preference.h"
#include "moxwell/colors/custom_color_form.h"
#include "moxwell/customizer/customize_gui_form.h"
#include "moxwell/customizer/set_values_form.h"
#include "moxwell/customizer/template_editor_form.h"
#include "moxwell/downloads/http_get_form.h"
#include "moxwell/downloads/online_maps_form.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/hosting/host_info_form.h"
#include "moxwell/logon/agreement_form.h"
#include "moxwell/logon/login_progress_form.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/logon/new_account_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/mainwindow/search_form.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/maps/map_selection_form.h"
#include "moxwell/maps/minimap_zoomed_form.h"
#include "moxwell/preferences/orvel_settings_profile_form.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/replays/progress_bar_form.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/replays/upload_replay_form.h"
#include "moxwell/scripts/python_script_debug_form.h"
#include "moxwell/singleplayer/menu_form.h"
#include "moxwell/users/away_message_form.h"
#include "moxwell/users/manage_groups_form.h"
#include "moxwell/users/search_player_form.h"
#include "moxwell/windows/debug_form.h"
#include "moxwell/windows/exception_dialog.h"
#include "moxwell/windows/help_form.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/init_wait_form.h"
#include "moxwell/windows/notifications_form.h"
#include "moxwell/windows/perform_form.h"
#include "moxwell/windows/splash_screen_form.h"
#include "moxwell/windows/tips_form.h"
#include "moxwell/windows/wait_for_ack_form.h"

#include <functional>
#include <utility>
#include <vector>

namespace
{
std::vector<std::function<void()>> deleters;

template <typename Window>
void Create(Window*& global)
{
    // The global is set only when the constructor has returned, so a window cannot be reached
    // through it while it is being built, and a constructor that throws leaves no entry to delete.
    global = new Window;
    // The lambda refers to the global pointer itself, not to a copy, so it deletes what the global
    // points to at that time.
    deleters.push_back(
        [&global]
        {
            delete global;
            global = nullptr;
        });
}
} // namespace

void CreateWindows()
{
    // First to be made and so last to be deleted: the other windows can still reach it in their
    // destructors.
    Create(MainForm);
    Create(MapSelectionForm);
    Create(LogonForm);
    Create(ColorPickerForm);
    Create(PreferencesForm);
    Create(BattleForm);
    Create(HostBattleForm);
    Create(MinimapZoomedForm);
    Create(WaitForAckForm);
    Create(DisableUnitsForm);
    Create(InitWaitForm);
    Create(HostInfoForm);
    Create(HelpForm);
    Create(DebugForm);
    Create(AddBotForm);
    Create(ReplaysForm);
    Create(HttpGetForm);
    Create(OnlineMapsForm);
    Create(NotificationsForm);
    Create(AddNotificationForm);
    Create(CrashDetailsDialog);
    Create(AgreementForm);
    Create(PerformForm);
    Create(HighlightingForm);
    Create(NewAccountForm);
    Create(IgnoreListForm);
    Create(CustomColorForm);
    Create(MapListForm);
    Create(LoginProgressForm);
    Create(AutoTeamsForm);
    Create(AutoStartRectsForm);
    Create(SearchForm);
    Create(ManageGroupsForm);
    Create(ProgressBarForm);
    Create(UploadReplayForm);
    Create(AwayMessageForm);
    Create(ColorsPreference);
    Create(SearchPlayerForm);
    Create(PythonScriptDebugForm);
    Create(TipsForm);
    Create(CustomizeGUIForm);
    Create(SetValuesForm);
    Create(TemplateEditorForm);
    Create(OrvelSettingsProfileForm);
    // Under Wine the global stays null, so code that uses `MenuForm` has to test it first.
    if (!TMainForm::WineMode)
        Create(MenuForm);
}

void DeleteWindows()
{
    // Each entry is removed after its call, so a second `DeleteWindows` finds an empty list and
    // does nothing.
    for (; !deleters.empty(); deleters.pop_back())
        deleters.back()();
}

void ShowStartStep(const wxString& text)
{
    if (SplashScreenForm)
        SplashScreenForm->UpdateText(text);
}

void CloseSplash()
{
    // The global is null before the window is hidden, so code that runs during `Hide` already
    // finds the splash gone. `Destroy` leaves the deletion to wxWidgets, which waits until pending
    // events are handled.
    if (TSplashScreenForm* const splash = std::exchange(SplashScreenForm, nullptr))
    {
        splash->Hide();
        splash->Destroy();
    }
}
