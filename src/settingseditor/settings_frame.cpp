/*
 * Edits the engine's settings on the pages of a notebook, two in simple mode and five in expert
 * mode, with a menu to save, reset and switch. The pages share the static values of
 * `abstract_panel`, so loadAndBuild loads these before it builds a page that shows them.
 * `changes_pending` decides whether closing asks to save, and `m_simple_tab` tells which mode is
 * shown. If the values can't be loaded, a single PathOptionPanel stands in for the other pages
 * until retryLoad succeeds.
 */
#include "settingseditor/settings_frame.h"

#include "common/steady_app.h"
#include "common/window_utils.h"
#include "content/orvel_garvik_lib.h"
#include "controls/message_box.h"
#include "settings/settings.h"
#include "settingseditor/audio_panel.h"
#include "settingseditor/debug_panel.h"
#include "settingseditor/help_actions.h"
#include "settingseditor/path_option_panel.h"
#include "settingseditor/tab_quality_video.h"
#include "settingseditor/tab_render_detail.h"
#include "settingseditor/tab_simple.h"
#include "settingseditor/tab_ui.h"

#include <wx/gdicmn.h>
#include <wx/log.h>
#include <wx/menu.h>
#include <wx/notebook.h>

#include <utility>

wxDEFINE_EVENT(LibraryFoundEvt, wxCommandEvent);

namespace
{
// As they stand in the settings.
constexpr int expert_mode = 5000;
constexpr int simple_mode = 5001;
constexpr const char* window_name = "SETTINGSFRAME";

constexpr int pages_of_simple_mode = 2;
} // namespace

// A failed load is only logged, so the constructor goes on and the window still opens.
void loadGarvik()
{
    try
    {
        garviklib().Load(settings().GetCurrentUsedGarvik(), settings().GetCurrentUsedTaviskConfigFilename());
    }
    catch (const std::exception&)
    {
        wxLogError("tavisk: couldn't load garvik");
    }
}

settings_frame::settings_frame(wxWindow* parent)
    : wxFrame(parent, wxID_ANY, "Tavisk"), m_notebook(new wxNotebook(this, NotebookId, wxPoint(0, 0), wxSize(700, 500)))
{
    SetSettingsMessageBoxParent(this);
    SetIcon(GetMessageBoxIcon(OWNER_SETTINGS_EDITOR));
    // The last screen may have been larger, and the menu would be out of reach.
    wxSize size = settings().GetWindowSize(window_name, wxSize(770, 580));
    // Width and height are limited separately: a stored 1900 x 700 on a client area of 1366 x 728
    // becomes 1366 x 700.
    size.DecTo(wxGetClientDisplayRect().GetSize());
    SetFirstSize(*this, size);
    CentreWhenShown(*this);

    if (!garviklib().IsLoaded())
        loadGarvik();
    loadAndBuild();

    Bind(wxEVT_MENU, &settings_frame::OnMenuChoice, this);
    Bind(wxEVT_CLOSE_WINDOW, &settings_frame::OnClose, this);
}

// When the values can't be loaded, it leaves before there is a menu bar, and `m_simple_tab` stays
// null. Otherwise showMode has to come last: it needs the menu bar, and `m_simple_tab` as
// buildTabs left it.
void settings_frame::loadAndBuild()
{
    if (!abstract_panel::load_values())
    {
        m_notebook->AddPage(new PathOptionPanel(m_notebook, *this), _("Error!"));
        return;
    }
    buildTabs();
    buildMenuBar();
    showMode();
}

// Takes away the error page whose button called it. Another failure puts a new error page in its
// place.
void settings_frame::retryLoad()
{
    retireFirstPage();
    loadAndBuild();
}

// The UI page is added first in both modes. The expert pages go after it and the simple page
// before it, so the order is either UI, quality, detail, audio, debug or simple, UI. The two
// methods that switch modes rely on this.
void settings_frame::buildTabs()
{
    m_notebook->AddPage(new tab_ui(m_notebook, UiTabId), _("UI options"));
    // A stored mode other than `expert_mode` counts as simple.
    settings().GetTaviskMode() == expert_mode ? addExpertTabs() : addSimpleTab();
    m_notebook->SetSelection(0);
    // Filling a text field counts as a change.
    abstract_panel::changes_pending = false;
}

void settings_frame::addSimpleTab()
{
    m_simple_tab = new tab_simple(*this, m_notebook, SimpleTabId);
    m_notebook->InsertPage(0, m_simple_tab, _("Combined Options"));
}

void settings_frame::addExpertTabs()
{
    m_notebook->AddPage(new tab_quality_video(m_notebook, QualityTabId), _("Render quality / Video mode"));
    m_notebook->AddPage(new tab_render_detail(m_notebook, DetailTabId), _("Render detail"));
    m_notebook->AddPage(new audio_panel(m_notebook, AudioTabId), _("Audio"));
    m_notebook->AddPage(new debug_panel(m_notebook, DebugTabId), _("Debug"));
}

// RemovePage only detaches the page. DeletePage would destroy it at once, while the handler of its
// own button is still running.
void settings_frame::retireFirstPage()
{
    wxWindow* page = m_notebook->GetPage(0);
    m_notebook->RemovePage(0);
    SteadyApp::DestroyAfterHandlers(*page);
}

void settings_frame::buildMenuBar()
{
    auto* file = new wxMenu;
    file->Append(SaveId, _("Save settings"));
    file->Append(ResetId, _("Reset settings to default values"));
    file->AppendCheckItem(DisableWarningId, _("Disable expert mode warning"))
        ->Check(settings().GetTaviskDisableWarning());
    file->AppendSeparator();
    file->Append(QuitId, _("Quit"));

    auto* mode = new wxMenu;
    mode->AppendRadioItem(SimpleModeId, _("Simple (few options)"));
    mode->AppendRadioItem(ExpertModeId, _("Expert (all options"));

    auto* help = new wxMenu;
    help->Append(AboutId, _("About"));
    help->Append(ContactId, _("Contact"));
    help->Append(CreditsId, _("Credits"));
    help->Append(ReportBugId, _("Report a bug"));

    auto* bar = new wxMenuBar;
    bar->Append(file, _("File"));
    bar->Append(mode, _("Mode"));
    bar->Append(help, _("Info/Help"));
    SetMenuBar(bar);
}

void settings_frame::OnMenuChoice(wxCommandEvent& event)
{
    switch (event.GetId())
    {
    case SaveId:
        return saveSettings();
    case ResetId:
        if (ShowModalMessageBox(OWNER_SETTINGS_EDITOR, _("Reset ALL settings to default values?"),
                                _("Confirmation needed"), wxYES_NO) == wxYES)
            resetSettings();
        return;
    case DisableWarningId:
        // The item has already toggled when the event arrives, so this is its new state.
        return settings().SetTaviskDisableWarning(event.IsChecked());
    case QuitId:
        return handleExit();
    case SimpleModeId:
        return switchToSimpleMode();
    case ExpertModeId:
        return switchToExpertMode();
    case AboutId:
        return showAboutBox();
    case ContactId:
        return openContactPage();
    case CreditsId:
        return showCredits();
    case ReportBugId:
        return openBugReportPage();
    }
}

// The menu has to be set here because the simple page's button also switches modes, without the
// menu. Checking one radio item clears the other one of its group.
void settings_frame::showMode()
{
    SetTitle(m_simple_tab ? _("Tavisk (simple mode)") : _("Tavisk (expert mode)"));
    GetMenuBar()->Check(m_simple_tab ? SimpleModeId : ExpertModeId, true);
}

// Starts with the pages simple, UI. The expert pages are appended and then page 0 is taken away,
// which leaves the same order as buildTabs gives.
void settings_frame::switchToExpertMode()
{
    if (!m_simple_tab)
        return;
    settings().SetTaviskMode(expert_mode);
    // Filling a text field counts as a change.
    const bool has_changes = abstract_panel::changes_pending;
    addExpertTabs();
    // Must be null before showMode, which would otherwise announce the simple mode, and before a
    // later saveSettings, which would use the retired page.
    m_simple_tab = nullptr;
    retireFirstPage();
    showMode();
    updateAllControls();
    abstract_panel::changes_pending = has_changes;
}

// Pages can be deleted at once here, because the call comes from the menu and not from a button on
// one of them. The simple page makes six out of five, and the loop then deletes from the end until
// two are left.
void settings_frame::switchToSimpleMode()
{
    if (m_simple_tab)
        return;
    settings().SetTaviskMode(simple_mode);
    const bool stays_on_its_page = m_notebook->GetCurrentPage()->GetId() == UiTabId;
    addSimpleTab();
    // Selected before the loop, so that the page on show is not one of those deleted. The
    // insertion has moved the UI page from index 0 to 1.
    m_notebook->SetSelection(stays_on_its_page ? 1 : 0);
    while (m_notebook->GetPageCount() > pages_of_simple_mode)
        m_notebook->DeletePage(m_notebook->GetPageCount() - 1);
    showMode();

    if (!settings().GetTaviskDisableWarning())
        ShowModalMessageBox(OWNER_SETTINGS_EDITOR,
                            _("Changes made on Quality/Detail tab in expert mode\n will be lost if you change simple "
                              "options again.\nAlso these changes WILL NOT be reflected by the \nselected choices on "
                              "the Combined options tab.\n(this message can be disabled in the \"File\" menu)"),
                            _("Hint"));
}

// Each page must derive from `abstract_panel`, or the cast throws std::bad_cast.
void settings_frame::updateAllControls()
{
    for (size_t page = 0; page < m_notebook->GetPageCount(); ++page)
        dynamic_cast<abstract_panel&>(*m_notebook->GetPage(page)).refresh_from_values(abstract_panel::UPDATE_ALL);
}

// If the values can't be saved, they stay pending, and a later close asks again.
void settings_frame::saveSettings()
{
    if (abstract_panel::save_values())
        abstract_panel::changes_pending = false;
    if (m_simple_tab)
        m_simple_tab->SaveChoices();
}

void settings_frame::resetSettings()
{
    abstract_panel::reset_values();
    abstract_panel::changes_pending = true;
    updateAllControls();
}

int settings_frame::offerToSave(long buttons)
{
    if (!abstract_panel::changes_pending)
        return wxNO;
    // The question of a minimised window is not shown.
    Raise();
    const int answer = ShowModalMessageBox(OWNER_SETTINGS_EDITOR, _("Save Orvel settings before exiting?"),
                                           _("Confirmation needed"), buttons | wxICON_QUESTION);
    if (answer == wxYES)
        saveSettings();
    return answer;
}

// Any answer but yes or no, such as cancel, keeps the window open. With nothing pending,
// offerToSave returns `wxNO` and the window closes without a question.
void settings_frame::handleExit()
{
    const int answer = offerToSave(wxYES_NO | wxCANCEL);
    if (answer != wxYES && answer != wxNO)
        return;
    settings().SaveSettings();
    Destroy();
}

// After OnLobbyExit the question has been asked and the parent takes the window along, so nothing
// is left to do. Otherwise the size and position are stored before the question, and are kept even
// if the player cancels. The event is not skipped, so only handleExit destroys the window.
void settings_frame::OnClose(wxCloseEvent&)
{
    if (m_lobby_exit_done)
        return;
    settings().SetWindowSize(window_name, GetSize());
    settings().SetWindowPos(window_name, GetPosition());
    settings().SaveSettings();
    handleExit();
}

// There is no cancel button, as the parent closes in any case. The flag is set before the box
// opens, so a second call or a close event in the meantime doesn't ask again.
void settings_frame::OnLobbyExit()
{
    if (!std::exchange(m_lobby_exit_done, true))
        offerToSave(wxYES_NO);
    settings().SaveSettings();
}
