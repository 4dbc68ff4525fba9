/*
 * Runs the single-player window around an embedded browser. A link doesn't navigate: it is
 * cancelled and becomes a step in a queue, which a one-shot timer works off from the event loop.
 * Steps run one at a time and only while the browser isn't busy; a finished page starts the timer
 * again, so a step that loads a page holds back the next one until the page is there. What a step
 * throws ends in an error box, and the queue goes on. Skins, stored settings, sounds and the
 * engine's start are handled here as well.
 */
#include "moxwell/singleplayer/menu_form.h"

#include "common/sound_player.h"
#include "common/steady_app.h"
#include "moxwell/battle/add_bot_form.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/browser/web_browser_wrapper.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/singleplayer/menu_command.h"

#include <wx/dir.h>
#include <wx/display.h>
#include <wx/msgdlg.h>
#include <wx/scopeguard.h>

namespace
{
const wxString skins_folder = "lobby\\SPThemes\\";
const wxString settings_file = "lobby/var/menuSettings.ini";
const wxString settings_section = "MenuSettings";

/// A page that has been loaded is drawn a little later, and only while the event loop runs.
constexpr int time_to_draw = 100; // ms

std::vector<wxString> ListSkins()
{
    const wxString folder = ProgramFile(skins_folder);
    wxArrayString files;
    if (wxDirExists(folder))
        wxDir::GetAllFiles(folder, &files, "*.ssk", wxDIR_FILES);
    // wxDir gives the files in no fixed order. The places in this list are the ids that the pages
    // show and that ChangeSkin reads back.
    files.Sort();
    std::vector<wxString> names;
    for (const wxString& file : files)
        names.push_back(wxFileName(file).GetName());
    return names;
}

bool IsWebPage(const wxString& url)
{
    return url.Lower().StartsWith("http://") || url.Lower().StartsWith("https://");
}
} // namespace

TMenuForm::TMenuForm()
    : Form("MenuForm", "Moxwell SP", wxDefaultSize, wxBORDER_NONE | wxRESIZE_BORDER),
      m_folders(TMainForm::MenuDevMode ? ProgramFile("Interface/") : wxString())
{
    SetWindowStyleFlag(GetWindowStyleFlag() & ~wxFRAME_NO_TASKBAR);
    SetBackgroundColour(*wxBLACK);

    htmlBrowser = new TWebBrowserWrapper(this, "htmlBrowser");
    htmlBrowser->SetBackgroundColour(*wxBLACK);
    htmlBrowser->Show3DBorder = false;
    htmlBrowser->AllowTextSelection = false;
    htmlBrowser->ShowScrollBars = false;
    htmlBrowser->UseCustomCtxMenu = true;
    htmlBrowser->OnBeforeNavigate2 = [this](const wxString& url) { return htmlBrowserControlBeforeNavigate2(url); };
    // After a page with a message the next step waits 100 ms instead of 1, because that step may
    // block the event loop before the message has been drawn.
    htmlBrowser->OnDocumentComplete = [this] { m_step_timer.StartOnce(m_message.empty() ? 1 : time_to_draw); };
    Dock(htmlBrowser, Align::Client);

    m_step_timer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { RunSteps(); });
    AddBotForm->ReloadButtonClick();
    LoadSettings();
}

bool TMenuForm::Show(bool show)
{
    // Hiding is let through in any case; only showing needs a skin or the developer mode.
    if (!show || m_is_skin_loaded || TMainForm::MenuDevMode)
        return Form::Show(show);
    MessageDlgAndWait("An error occured during the Single Player skin loading. Program will now exit ...",
                      MessageKind::Error);
    SteadyApp::AskToEnd();
    return false;
}

void TMenuForm::FormShow()
{
    // Window managers don't maximise a window that has no border.
    SetSize(wxDisplay().GetClientArea());
    m_engine_version = AcquireOrvelVersion();
    m_skins = ListSkins();
    // Pages can ask for these two orders only, see SortMapsBy, so another preferred order gives
    // way to the one by name.
    if (CurrentPreferences.MapSortStyle != MapsByName && CurrentPreferences.MapSortStyle != MapsBySize)
        MapListForm->SortStylePopupMenuItemClick(MapsByName);
    // The picture comes first, since the page may show it. As steps, both have their errors caught
    // by RunSteps.
    Schedule([this] { SaveMinimap(); });
    Schedule([this] { LoadMenu("main.html", PageKind::Main); });
    htmlBrowser->SetFocus();
}

void TMenuForm::FormClose()
{
    // "quit" gets here from within a running step. That step has already left the queue, so
    // clearing it is harmless to the step and ends the loop in RunSteps.
    m_steps.clear();
    SavePreferencesOnExit = true;
    MainForm->Close();
}

void TMenuForm::LoadSkin(const wxString& file_name)
{
    // The players get their files from the skin's folder, so they stop before its contents are
    // exchanged.
    StopPlayers();
    const wxString archive = SkinFile(ProgramFile(skins_folder), file_name);
    const bool exists = wxFileExists(archive);
    // A missing archive is never unpacked. The flag decides whether Show lets the window appear.
    m_is_skin_loaded = exists && m_folders.UnpackSkin(archive);
    if (!m_is_skin_loaded)
    {
        MessageDlg("Single Player skin file '" + skins_folder + file_name + (exists ? "' is damaged." : "' not found."),
                   MessageKind::Warning);
        return;
    }
    // From here on PageFolder leads to the new skin, not to the pages of the loaded game.
    UseModSkin = false;
    if (CurrentPreferences.SPTheme != file_name)
    {
        CurrentPreferences.SPTheme = file_name;
        TPreferencesForm::WritePreferencesToRegistry();
    }
}

void TMenuForm::LoadSettings()
{
    const IniFile file = IniFile::Parse(ReadOwnFile(ProgramFile(settings_file)));
    for (const wxString& name : file.ReadKeys(settings_section))
        MenuSettings.Set(name, file.ReadString(settings_section, name));
}

void TMenuForm::SaveSettings() const
{
    // The lobby's menu has never been shown, and would undo what a menu that ran beside it has saved.
    if (PageHistory.empty())
        return;
    // The file is built from MenuSettings alone, so a key that isn't among them is gone after
    // saving.
    IniFile file;
    for (const auto& [name, value] : MenuSettings.All())
        file.WriteString(settings_section, name, value);
    SaveOwnFile(ProgramFile(settings_file), file.Bytes());
}

bool TMenuForm::htmlBrowserControlBeforeNavigate2(const wxString& url)
{
    // Only pages that LoadMenu has written may load. It stores their paths in lower case, so the
    // comparison needs that too.
    if (m_generated_pages.contains(LocalFileOfURL(url).Lower()))
        return true;
    // Whether the user wanted this is asked now, as the browser may have moved on when the step
    // runs.
    Schedule(
        [this, url, is_users_wish = htmlBrowser->IsUsersWish()]
        {
            if (const std::optional<MenuCommand> command = MenuCommand::FromLink(url))
                RunCommand(*command);
            else if (is_users_wish && IsWebPage(url))
                OpenURLInDefaultBrowser(url);
        });
    return false;
}

bool TMenuForm::IsIdle() const
{
    // The queue is already empty while its last step runs, hence the flag.
    return m_steps.empty() && !m_is_running_steps && !htmlBrowser->IsBusy();
}

void TMenuForm::Schedule(Step step)
{
    m_steps.push_back(std::move(step));
    // A timer that is running keeps its delay, so a new step can't cut short the time a message
    // page has for drawing.
    if (!m_step_timer.IsRunning())
        m_step_timer.StartOnce(1);
}

/// Goes on when the browser has its page. A box of one step keeps the others waiting.
void TMenuForm::RunSteps()
{
    // A step that opens a box runs an event loop, in which the timer can fire again. Without this
    // the next step would start inside the unfinished one.
    if (std::exchange(m_is_running_steps, true))
        return;
    wxON_BLOCK_EXIT_SET(m_is_running_steps, false);
    while (!m_steps.empty() && !htmlBrowser->IsBusy())
    {
        // The step leaves the queue before it runs, because it may clear the queue or put another
        // step in front.
        const Step step = std::move(m_steps.front());
        m_steps.pop_front();
        try
        {
            // Steps that are due while the window is hidden are dropped, not kept.
            if (IsShown())
                step();
        }
        catch (const std::exception& error)
        {
            MessageDlg(wxString::FromUTF8(error.what()), MessageKind::Error);
        }
    }
}

void TMenuForm::ShowMultiplayerLobby()
{
    StopPlayers();
    BattleForm->ResetBattleScreen();
    MainForm->Present();
    Hide();
    MainForm->FinaliseStart();
    // The connection begins from the event loop, after this step has ended.
    if (CurrentPreferences.ConnectOnStartup)
        MainForm->CallAfter(&TMainForm::OnConnectMessage);
}

void TMenuForm::PlayMusic(const wxString& file)
{
    const wxString path = SkinFile(m_folders.SkinFolder(), file);
    // A page may ask for the music that is already playing without starting it over. A missing
    // file leaves the present music on.
    if (file.IsSameAs(m_music, false) || !wxFileExists(path))
        return;
    m_music = file;
    sound().PlayMusic(path.utf8_string());
    // Music asked for during a game starts paused; the end of the engine lets it go on.
    sound().PauseMusic(m_engine.IsRunning());
}

void TMenuForm::StopMusic()
{
    if (!std::exchange(m_music, wxString()).empty())
        sound().StopMusic();
}

/// A skin without sounds never opens the sound device.
void TMenuForm::StopPlayers()
{
    StopMusic();
    if (std::exchange(m_has_played_sound, false))
        sound().StopFile();
}

void TMenuForm::PlaySound(const wxString& file)
{
    const wxString path = SkinFile(m_folders.SkinFolder(), file);
    if (!wxFileExists(path))
        return;
    m_has_played_sound = true;
    sound().PlayFile(path.utf8_string());
}

void TMenuForm::StartEngine(const TScript& script)
{
    const auto pause_music = [this](bool pause)
    {
        if (!m_music.empty())
            sound().PauseMusic(pause);
    };
    const auto show_next_mission = [this]
    {
        // The engine may have written new progress, so the campaign is read again and shows its
        // next page.
        if (PageHistory.back().kind == PageKind::Campaign || PageHistory.back().kind == PageKind::Mission)
            LoadNextMission();
    };
    // This outlives the function, so it holds copies of both lambdas. The next mission is
    // scheduled, not loaded at once, to wait its turn and have its errors caught.
    const auto on_end = [=, this]
    {
        pause_music(false);
        Schedule(show_next_mission);
    };

    // Without a written script the engine isn't started and the music plays on.
    if (!WriteStartScript(ProgramFile(StartScriptName), script.GetScript()))
        return;
    if (m_engine.Start(EngineName, StartScriptName, on_end))
        pause_music(true);
    else
        wxMessageBox("Couldn't execute the application", "Error", wxOK | wxICON_WARNING, this);
}
