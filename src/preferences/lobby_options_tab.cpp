/*
 * Builds the page of general lobby options and moves their values between the controls and the
 * settings. Simple on/off options are described by a Switch and handled in loops over m_switches,
 * while the browser and the completion method have their own code. Changes wait in the controls
 * until OnApply writes them; OnRestore loads the saved values again. FollowSettings takes in
 * changes made elsewhere without losing ticks that are not applied yet.
 */
#include "preferences/lobby_options_tab.h"

#include "common/window_utils.h"
#include "controls/aui_manager.h"
#include "mainwindow/main_window.h"
#include "preferences/file_choice.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/radiobut.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <utility>

// Describes a check box in a group of its own. The two member pointers name the getter and setter
// in `Settings`, so a new option needs just another Switch and a call of AddSwitch. The
// explanation may be null, and the group then has no text above its box.
struct LobbyOptionsTab::Switch
{
    const char* title;
    const char* explanation;
    const char* label;
    bool (Settings::*get)();
    void (Settings::*set)(bool);
};

namespace
{
// These numbers go into the settings, so changing them would change the meaning of a saved choice.
enum CompletionMethod
{
    MatchNearest = 1,
    MatchExact = 2
};

// Has no border on top, so that rows lie 5 pixels apart and not 10. The spacer in AddGroup makes
// up for it above the first row.
wxSizerFlags InGroup()
{
    return wxSizerFlags().Border(wxALL & ~wxTOP, 5);
}
} // namespace

LobbyOptionsTab::LobbyOptionsTab(wxWindow* parent) : wxScrolledWindow(parent)
{
    // Static entries are initialised only once, so they hold untranslated texts; AddSwitch
    // translates them for each page it builds.
    static const Switch autoconnect{
        wxTRANSLATE("Autoconnect"),
        wxTRANSLATE("If checked, Quennet will automatically log on to the last used server"),
        wxTRANSLATE("Autoconnect on lobby start"), &Settings::GetAutoconnect, &Settings::SetAutoconnect};
    static const Switch statistics{
        wxTRANSLATE("Report statistics"),
        wxTRANSLATE("By default Quennet will send some statistics (OS,Quennet version) to server,\nto both make "
                    "helping you in case of problems easier and inform of critical updates.\nUncheck to disable."),
        wxTRANSLATE("report statistics"), &Settings::GetReportStats, &Settings::SetReportStats};
    static const Switch updates{
        wxTRANSLATE("Automatic updates"),
        wxTRANSLATE("Quennet can check at startup if a newer version is available and automatically download it for "
                    "you."),
        wxTRANSLATE("automatically check for updates"), &Settings::GetAutoUpdate, &Settings::SetAutoUpdate};
    static const Switch tooltips{wxTRANSLATE("Tooltips"), nullptr, wxTRANSLATE("Show Tooltips?"),
                                 &Settings::GetShowTooltips, &Settings::SetShowTooltips};
    static const Switch tab_icons{wxTRANSLATE("Tab icons"), nullptr, wxTRANSLATE("Show big icons in mainwindow tabs?"),
                                  &Settings::GetUseTabIcons, &Settings::SetUseTabIcons};

    RegisterPane(*this, "lobbyoptionstab");
    // Must be set before the first group is added, since AddGroup appends to the sizer of the
    // page. The order of the calls below is the order on the screen.
    SetSizer(new wxBoxSizer(wxVERTICAL));
    AddBrowserGroup();
    for (const Switch* setting : {&autoconnect, &statistics, &updates, &tooltips})
        AddSwitch(*setting);
    AddCompletionGroup();
    AddSwitch(tab_icons);
    SetScrollRate(10, 10);

    // Only possible once the switches and the completion buttons exist.
    LoadFromSettings();
    (settings().GetWebBrowserUseDefault() ? m_default_browser : m_own_browser)->SetValue(true);
    m_browser_path->SetValue(settings().GetWebBrowserPath());
}

// Returns the group so that the caller can add its controls. Their parent has to be the group's
// static box, not the page.
wxStaticBoxSizer* LobbyOptionsTab::AddGroup(const wxString& title, const wxString& explanation)
{
    auto* group = new wxStaticBoxSizer(wxVERTICAL, this, title);
    group->AddSpacer(5);
    if (!explanation.empty())
    {
        auto* text = new wxStaticText(group->GetStaticBox(), wxID_ANY, explanation);
        // A wider one would push "Browse" out of a small window.
        text->Wrap(FromDIP(820));
        group->Add(text, InGroup());
    }
    GetSizer()->Add(group, wxSizerFlags().Expand().Border(wxALL, 5));
    return group;
}

void LobbyOptionsTab::AddBrowserGroup()
{
    wxStaticBoxSizer* group = AddGroup(_("Web Browser"), "");
    wxWindow* box = group->GetStaticBox();

    // wxRB_GROUP starts a new set of radio buttons, and those created next join it. Both share one
    // handler, which reads this button to learn the choice.
    m_default_browser =
        new wxRadioButton(box, wxID_ANY, _("Default Browser."), wxDefaultPosition, wxDefaultSize, wxRB_GROUP);
    m_default_browser->SetToolTip(TooltipIfEnabled(_("Use your system-wide browser preference").wc_str()));
    m_own_browser = new wxRadioButton(box, wxID_ANY, _("Specify:"));
    m_own_browser->SetToolTip(TooltipIfEnabled(_("Specify the web browser you want to use").wc_str()));
    for (wxRadioButton* choice : {m_default_browser, m_own_browser})
    {
        choice->Bind(wxEVT_RADIOBUTTON, &LobbyOptionsTab::OnBrowserChoice, this);
        group->Add(choice, InGroup());
    }

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxStaticText(box, wxID_ANY, _("Web Browser")), wxSizerFlags().CentreVertical());
    m_browser_path = new wxTextCtrl(box, wxID_ANY);
    row->Add(m_browser_path, wxSizerFlags(1).CentreVertical().Border(wxLEFT | wxRIGHT, 5));
    m_browse = new wxButton(box, wxID_ANY, _("Browse"));
    m_browse->SetToolTip(TooltipIfEnabled(_("Use a file dialog to find the web browser").wc_str()));
    m_browse->Bind(wxEVT_BUTTON, &LobbyOptionsTab::OnChooseBrowser, this);
    row->Add(m_browse);
    group->Add(row, InGroup().Expand());
}

void LobbyOptionsTab::AddCompletionGroup()
{
    wxStaticBoxSizer* group =
        AddGroup(_("Tab completion method"),
                 _("\"Match exact\" will complete a word if there is one and only one match.\n\"Match nearest\" will "
                   "select the (first) match that has closest Levenshtein distance"));
    wxWindow* box = group->GetStaticBox();
    m_match_exact = new wxRadioButton(box, wxID_ANY, _("Match exact"), wxDefaultPosition, wxDefaultSize, wxRB_GROUP);
    m_match_nearest = new wxRadioButton(box, wxID_ANY, _("Match nearest"));
    group->Add(m_match_exact, InGroup());
    group->Add(m_match_nearest, InGroup());
}

void LobbyOptionsTab::AddSwitch(const Switch& setting)
{
    wxStaticBoxSizer* group = AddGroup(wxGetTranslation(setting.title),
                                       setting.explanation ? wxGetTranslation(setting.explanation) : wxString());
    auto* check_box = new wxCheckBox(group->GetStaticBox(), wxID_ANY, wxGetTranslation(setting.label));
    group->Add(check_box, InGroup());
    // The stored value is left out here and gets its real content in LoadFromSettings.
    m_switches.push_back({setting, check_box});
}

// Overwrites every switch and the completion choice, including ticks not applied yet. Any
// completion value other than 1 shows as "Match exact".
void LobbyOptionsTab::LoadFromSettings()
{
    for (auto& [setting, box, stored] : m_switches)
    {
        stored = (settings().*setting.get)();
        box->SetValue(stored);
    }
    (settings().GetCompletionMethod() == MatchNearest ? m_match_nearest : m_match_exact)->SetValue(true);
}

// Compares each setting with the value last seen, not with the box. If a setting was off and the
// player has ticked its box without applying, it is still off, so the tick stays. If it was turned
// on elsewhere, old and new differ and the box follows.
void LobbyOptionsTab::FollowSettings()
{
    for (auto& [setting, box, stored] : m_switches)
    {
        const bool now = (settings().*setting.get)();
        if (std::exchange(stored, now) != now)
            box->SetValue(now);
    }
}

// With the default browser, the path is emptied and locked. Going back to "Specify:" shows the
// saved path again, so text typed before but not applied is gone. Setting a radio button from code
// sends no event, so this doesn't call itself through OnBrowserChoice.
void LobbyOptionsTab::SyncBrowserControls(bool use_default)
{
    (use_default ? m_default_browser : m_own_browser)->SetValue(true);
    m_browser_path->Enable(!use_default);
    m_browse->Enable(!use_default);
    m_browser_path->SetValue(use_default ? wxString() : settings().GetWebBrowserPath());
}

void LobbyOptionsTab::OnApply(wxCommandEvent&)
{
    // With the default browser chosen, SyncBrowserControls has emptied the field, and writing it
    // would wipe the saved path.
    if (!m_default_browser->GetValue())
        settings().SetWebBrowserPath(m_browser_path->GetValue());
    settings().SetWebBrowserUseDefault(m_default_browser->GetValue());
    for (auto& [setting, box, stored] : m_switches)
    {
        // Kept in step with the setting, or FollowSettings would take this write for a change from
        // elsewhere and could undo a later tick.
        stored = box->GetValue();
        (settings().*setting.set)(stored);
    }
    settings().SetCompletionMethod(m_match_nearest->GetValue() ? MatchNearest : MatchExact);

    // Comes after the loop, because it reads the setting that the loop has just written.
    EnableTooltips(settings().GetShowTooltips());
    ui().GetMainWindow().SetTabIcons();
}

// Writes nothing to the settings; it only brings the controls and the tooltips back to what is
// saved.
void LobbyOptionsTab::OnRestore(wxCommandEvent&)
{
    LoadFromSettings();
    SyncBrowserControls(settings().GetWebBrowserUseDefault());
    EnableTooltips(settings().GetShowTooltips());
}

void LobbyOptionsTab::OnBrowserChoice(wxCommandEvent&)
{
    SyncBrowserControls(m_default_browser->GetValue());
}

void LobbyOptionsTab::OnChooseBrowser(wxCommandEvent&)
{
    // Fills in just the field; the path reaches the settings with OnApply.
    ChooseFileInto(*m_browser_path, {.message = _("Choose a web browser executable"),
                                     .folder = "",
                                     .name = "",
                                     .wildcard = ExecutablesWildcard(),
                                     .any_file_first = true});
}
