/*
 * Lets the player correct the path of the content library and try again. Browsing changes nothing
 * but the text field; the other button stores the path, loads the library and, if that works, has
 * the frame load again, saves the settings and queues `LibraryFoundEvt`.
 */
#include "settingseditor/path_option_panel.h"

#include "base/system_util.h"
#include "content/orvel_garvik_lib.h"
#include "controls/message_box.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "settingseditor/control_group.h"
#include "settingseditor/settings_frame.h"

#include <wx/button.h>
#include <wx/filedlg.h>
#include <wx/filefn.h>
#include <wx/textctrl.h>

PathOptionPanel::PathOptionPanel(wxWindow* parent, settings_frame& owner) : wxPanel(parent), m_owner(owner)
{
    auto* group = new ControlGroup(this, _("Path settings"));
    group->AddText(_("There was a problem retrieving your settings.\nPlease check that the path below is correct.\n"
                     "When you have corrected it, click\nthe \"Use this Path\" button to try again."));
    group->AddSpacer(10);
    group->AddText(_("Path to garvik shared library"));

    m_path = new wxTextCtrl(group->Inside(), wxID_ANY, settings().GetCurrentUsedGarvik());
    m_path->SetToolTip(TooltipIfEnabled(_("garvik.so on linux, garvik.dll on windows").wc_str()));
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(m_path, wxSizerFlags(1).Expand().Border(wxRIGHT, 5));
    row->Add(new wxButton(group->Inside(), BrowseId, _("Browse")), wxSizerFlags().Expand());
    group->AddRow(row);
    group->Add(new wxButton(group->Inside(), UsePathId, _("Use this path")), wxSizerFlags().Border(wxALL, 5));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(group, wxSizerFlags().Expand().Border(wxALL, 10));
    SetSizer(sizer);

    // The buttons are children of the static box, but command events travel up through the
    // parents, so the panel receives them and tells them apart by id.
    Bind(wxEVT_BUTTON, &PathOptionPanel::OnBrowse, this, BrowseId);
    Bind(wxEVT_BUTTON, &PathOptionPanel::OnUsePath, this, UsePathId);
}

void PathOptionPanel::OnBrowse(wxCommandEvent&)
{
    const wxString ending = GetLibExtension();
    // The filter holds pairs of text and pattern, split by bars. With an ending of ".so", the
    // first pair is "Library(*.so)" and "*.so".
    wxFileDialog dialog(this, _("Choose an garvik library"), wxPathOnly(settings().AutoFindOrvelBin()),
                        "garvik" + ending, "Library(*" + ending + ")|*" + ending + "|" + _("Any File") + " (*)|*");
    if (dialog.ShowModal() == wxID_OK)
        m_path->SetValue(dialog.GetPath());
}

void PathOptionPanel::OnUsePath(wxCommandEvent&)
{
    // Stored before loading, because `loadGarvik` takes no path of its own.
    settings().SetGarvikLib(settings().GetOrvelCurrentIndex(), m_path->GetValue());
    loadGarvik();
    if (!garviklib().IsLoaded())
    {
        ShowModalMessageBox(OWNER_SETTINGS_EDITOR,
                            _("Tavisk is unable to load your garvik library.\nYou might want to take another look at "
                              "your garvik setting.\nYour Orvel version has to be 0.76 or newer, otherwise \nthis "
                              "will fail in any case."),
                            _("Orvel error"));
        // The page stays open for another try, and this handler saves nothing.
        return;
    }
    m_owner.retryLoad();
    settings().SaveSettings();
    // A queued event is handled after this handler has returned, so its receiver may remove this
    // page. `QueueEvent` takes ownership of the event.
    m_owner.GetEventHandler()->QueueEvent(new wxCommandEvent(LibraryFoundEvt));
}
