// The main window's life: what it loads when the program starts, and what it stores when the program ends.
// Every step is guarded by itself: one that fails costs neither the start nor the other files.

#include "base/process.h"
#include "common/guarded.h"
#include "common/open_questions.h"
#include "common/window_utils.h"
#include "moxwell/app/create_windows.h"
#include "moxwell/app/moxwell_app.h"
#include "moxwell/app/saving.h"
#include "moxwell/app/version.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/colors/colors_preference.h"
#include "moxwell/content/utility.h"
#include "moxwell/downloads/download_thread.h"
#include "moxwell/downloads/online_maps_form.h"
#include "moxwell/downloads/orvel_downloader.h"
#include "moxwell/downloads/update_installer.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/lobby/connection.h"
#include "moxwell/lobby/keep_alive.h"
#include "moxwell/lobby/records.h"
#include "moxwell/logon/logon_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/maps/map_scan.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/orvel_settings_profile_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/singleplayer/menu_form.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/notifications_form.h"
#include "moxwell/windows/perform_form.h"
#include "moxwell/windows/splash_screen_form.h"
#include "moxwell/windows/tips_form.h"

#include <wx/button.h>
#include <wx/filename.h>
#include <wx/stdpaths.h>

#include <utility>

namespace
{
constexpr int milliseconds_per_tick = 1000;
// Ten minutes between two runs of the news timer.
constexpr int milliseconds_between_news = 600'000;
constexpr int wine_alert_milliseconds = 5000;

/// Not so in an instance that shows only the single-player menu: the lists belong to the lobby beside it.
bool is_lobby_started = false;

wxString OwnExecutable()
{
    return wxStandardPaths::Get().GetExecutablePath();
}

void LoadPreferences()
{
    // The defaults come first, so a failed read of the registry still leaves usable values. The
    // override of the server must follow the read, or the stored one would replace it; only then
    // does the form take over the result and apply the theme.
    CurrentPreferences = DefaultPreferences;
    Guarded(TPreferencesForm::ReadPreferencesFromRegistry);
    if (!TMainForm::ServerOverridePort.empty())
        TPreferencesForm::OverrideServer(TMainForm::ServerOverrideHost, TMainForm::ServerOverridePort);
    EachGuarded([] { PreferencesForm->UpdatePreferencesFrom(CurrentPreferences); },
                [] { PreferencesForm->ApplyCurrentThemeType(); }, [] { PreferencesForm->ApplyCurrentTheme(); },
                TColorsPreference::AssignChatFont);
}

void LoadLists()
{
    EachGuarded([] { NotificationsForm->LoadNotificationListFromFile(VarFile("notify.dat")); },
                [] { NotificationsForm->UpdateNotificationList(); },
                [] { PerformForm->LoadCommandListFromFile(VarFile("perform.dat")); },
                [] { HighlightingForm->LoadHighlightsFromFile(VarFile("highlights.dat")); },
                [] { IgnoreListForm->LoadIgnoreListFromFile(VarFile("ignorelist.dat")); },
                [] { OrvelSettingsProfileForm->LoadProfileFile(); }, [] { MainForm->LoadGroups(); },
                [] { MainForm->LoadAwayMessages(); });
}

void SaveMainLog()
{
    wxString text;
    for (const wxString& line : MainForm->TabAt(0).RichEdit->GetLines())
        text << line << "\r\n";
    SaveFile(ProgramFile("log.txt"), text.utf8_string());
}

void LoadMaps()
{
    ShowStartStep("loading maps ...");
    ReloadMapList(true);
    ShowStartStep("finalizing ...");
    // If the last map is no longer in the list, the negative index becomes 0 and the first map is
    // opened. Without maps there is no index to use, so a placeholder is set.
    if (MapList.IsEmpty())
        BattleForm->ChangeMapToNoMap("NoMap");
    else
        BattleForm->ChangeMap(std::max(0, MapList.IndexOf(CurrentPreferences.LastOpenMap)));
}

void LoadMenu()
{
    if (!MenuForm)
        return;
    ShowStartStep("loading menu ...");
    MenuForm->LoadSkin(CurrentPreferences.SPTheme);
}

void OfferToCacheMinimaps()
{
    if (MapListForm->AreAllMinimapsLoaded())
        return;
    // Needs the splash window, so this step has to run before `CloseSplash`.
    AskForAttention(*SplashScreenForm);
    if (!Confirm("Program has detected that one or more maps in your \"maps\" folder don't have minimaps cached yet. "
                 "Would you like to cache them now? (note: this process may take several minutes depending on the "
                 "number of non-cached maps)"))
        return;
    ShowStartStep("loading missing minimaps ...");
    MapListForm->LoadAllMissingMinimaps();
}

bool IsLogonDue()
{
    return !MainForm->LoggedIn && CurrentPreferences.UseLogonForm && !TMainForm::MenuMode;
}

/// Without it, the player has to be asked before a connection can begin by itself.
bool IsPasswordMissing()
{
    // With the logon form in use an empty password is enough. Without it a name must be stored
    // too: if both are empty, the result is false.
    return CurrentPreferences.Password.empty() &&
           (CurrentPreferences.UseLogonForm || !CurrentPreferences.Username.empty());
}

void OfferLogon()
{
    // Whether it is due is decided now, while the form itself is presented later from the main
    // loop.
    if (IsLogonDue())
        PostToMain([] { LogonForm->Present(); });
}

void ShowFirstTip()
{
    TipsForm->ShowTipsOfCategory(TipCategory::General, false);
}

/// Both windows lie in the middle of the main window, so the tip waits until the player is done with the other.
void ShowFirstTipAfterLogon()
{
    LogonForm->Bind(wxEVT_SHOW,
                    [done = false](wxShowEvent& event) mutable
                    {
                        event.Skip();
                        // The order matters: `done` is set only when the form is hidden and the
                        // program is not ending, so showing the form does not use up the one tip.
                        // Later hidings find `done` true and do nothing.
                        if (!event.IsShown() && !SteadyApp::IsAskedToEnd() && !std::exchange(done, true))
                            Guarded(ShowFirstTip);
                    });
}

/// When a question came before them, GNOME gives the keyboard to the main window, late and perhaps twice.
void LeaveKeyboardToLogon()
{
    // The handler stays bound, but does nothing once two seconds have passed.
    MainForm->Bind(wxEVT_ACTIVATE,
                   [end = TMainForm::Clock::now() + std::chrono::seconds(2)](wxActivateEvent& event)
                   {
                       event.Skip();
                       if (event.GetActive() && TMainForm::Clock::now() < end)
                           PostToMain(
                               []
                               {
                                   // Checked when the posted call runs, since the form may have
                                   // been closed or a question opened in between.
                                   if (LogonForm->IsShown() && !LogonForm->IsActive() && !FindOpenQuestion())
                                       ReturnTo(*LogonForm);
                               });
                   });
}

void ShowLobby()
{
    // Bound before `Show`, so that the first activation is seen as well.
    LeaveKeyboardToLogon();
    MainForm->Show();
    if (TMainForm::WineMode)
        MainForm->AddNotification("Wine detected!",
                                  "All title bars have been disabled since they are not supported under Wine", -1,
                                  false, wine_alert_milliseconds);
    MainForm->FinaliseStart();
    // `OnConnectMessage` presents the logon form itself when it is in use, so it is offered here
    // only if no connection begins.
    if (CurrentPreferences.ConnectOnStartup)
        PostToMain([] { MainForm->OnConnectMessage(); });
    else
        OfferLogon();
}
} // namespace

void TMainForm::FormCreate()
{
    Move(10, 10);
    SetTitle(MoxwellTitle);
    SinglePlayerButton->Enable(!WineMode);
    FixFormSizeConstraints(this);
    // Without `Skip` the default handler, which would destroy the window, is not reached; closing
    // only asks the program to end.
    Bind(wxEVT_CLOSE_WINDOW, [](wxCloseEvent&) { SteadyApp::AskToEnd(); });

    Connection = MakeMainConnection();
    LastActivityTick = Clock::now();
    CPU = GetCPUSpeed();
    StartThread<TKeepAliveThread>();

    ShowStartStep("initializing Moxwell ...");
    EachGuarded([this] { AddTabWindow(LocalTabCaption, true); }, RemoveLeftoversOfUpdate, RemoveBrokenDownloads,
                [this] { initFiltersPresets(); }, ReloadModList);
    ShowStartStep("creating forms ...");
}

void TMainForm::WMAfterCreate()
{
    // Set before any work, so a second call returns at once even while the first is still loading.
    static bool has_begun = false;
    if (std::exchange(has_begun, true))
        return;

    // The preferences come first because later steps read them: whether to keep logs, the last
    // map, the menu's theme.
    EachGuarded(
        LoadPreferences, LoadLists, [this] { ScrollingNewsImterTimer(); }, [this] { UpdateColorImageList(); });
    if (CurrentPreferences.SaveLogs)
        Guarded([this] { OpenAllLogs(); });
    EachGuarded(LoadMaps, TPreferencesForm::ApplyPostInitializationPreferences, LoadMenu, OfferToCacheMinimaps);
    CloseSplash();
    // The player may have ended the program during the loading. Then no timer starts and
    // `AfterCreateDone` stays false, which keeps `FormClose` from saving menu settings.
    if (SteadyApp::IsAskedToEnd())
        return;

    EachGuarded([] { OnlineMapsForm->ReadCache(); }, [] { ReplaysForm->ReloadButtonClick(); },
                [] { TipsForm->LoadTipsFile(); });
    KeepAliveTimer.Start(milliseconds_per_tick);
    HighlighBattlesTimer.Start(milliseconds_per_tick);
    ScrollingNewsImter.Start(milliseconds_between_news);
    // The menu branch does not go through `FinaliseStart`, so `FormClose` then stores no lists. If
    // menu mode is on but there is no menu window, the lobby is shown.
    if (MenuMode && MenuForm)
        Guarded([] { MenuForm->Present(); });
    else
        Guarded(ShowLobby);
    // Set last: until then `FormShow` offers no logon, although `ShowLobby` has already shown the
    // main window.
    AfterCreateDone = true;
}

void TMainForm::FinaliseStart()
{
    // Runs once. From then on `FormClose` saves everything and closes the downloader if it is
    // enabled.
    if (std::exchange(is_lobby_started, true))
        return;
    StartSaving();
    Guarded([this] { initLobbyScript(); });
    if (CurrentPreferences.EnableOrvelDownloader)
        Guarded(StartOrvelDownloader);
    // With a stored name, no password, `UseLogonForm` off and `ConnectOnStartup` on, no logon is
    // due but the password is, so the tip waits. With `ConnectOnStartup` off too, it comes at
    // once.
    const bool is_password_due = CurrentPreferences.ConnectOnStartup && IsPasswordMissing();
    Guarded(IsLogonDue() || is_password_due ? ShowFirstTipAfterLogon : ShowFirstTip);
}

void TMainForm::FormShow()
{
    PageControl1Change();
    // At the start it waits for the notice about scripts, which it would cover.
    if (AfterCreateDone)
        OfferLogon();
}

void TMainForm::FormClose()
{
    CallScriptHook(ScriptHook::OnClose);
    // Stopped first, so that no tick starts new work while the connection is taken down.
    for (wxTimer* timer : {&HighlighBattlesTimer, &KeepAliveTimer, &ScrollingNewsImter})
        timer->Stop();
    Guarded([this] { TryToDisconnect(); });
    if (LogToFile)
        Guarded(SaveMainLog);
    if (is_lobby_started)
        SaveAll();
    if (MenuForm && AfterCreateDone)
        Guarded([] { MenuForm->SaveSettings(); });
    if (is_lobby_started && CurrentPreferences.EnableOrvelDownloader)
        Guarded(CloseOrvelDownloader);
}

void TMainForm::FormDestroy()
{
    Connection.reset();
    // Both go before the lists are emptied, so that neither is left pointing to a removed entry.
    MyClient = nullptr;
    CurrentBattle = nullptr;
    Battles.Clear();
    AllClients.Clear();
}

void TMainForm::OnOpenOptionsMessage()
{
    // If the form is already open, the page on show is left as it is.
    if (!PreferencesForm->IsShown())
        PreferencesForm->ShowPage(TPreferencesForm::AccountPage);
}

void TMainForm::OnConnectMessage()
{
    // A connection under way or open is left alone. Otherwise the button's path is taken without
    // the logon form; with it, the form is presented, and its login button is pressed only if the
    // player need not be asked.
    if (ConnectionState != TConnectionState::Disconnected)
        return;
    if (!CurrentPreferences.UseLogonForm)
        return ConnectButtonClick();
    LogonForm->Present();
    if (TPreferencesForm::CanLogInUnasked())
        LogonForm->btLoginClick();
}

void TMainForm::OptionsSpeedButtonClick()
{
    if (!PreferencesForm->IsShown())
        PreferencesForm->ShowModal();
}

void TMainForm::SinglePlayerButtonClick()
{
    // Starts a second instance of this program; `CommandLine::Parse` compares in upper case, so
    // "-menu" sets `menu` there.
    if (!StartDetachedProcess({OwnExecutable(), "-menu"}, ProgramFolder()))
        AddMainLog("Error: unable to start " + OwnExecutable(), Colors.Error);
}
