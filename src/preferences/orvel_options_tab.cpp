/*
 * Lets the player edit the paths of the engine's program and library in two text fields, which
 * reach the settings only through StorePaths. Browse, Find and Auto Configure merely fill the
 * fields, so OnApply has to follow before their result counts. Beside each field the page keeps
 * the path it last read or wrote, and FollowSettings compares the two to tell an edit from a path
 * that is out of date.
 */
#include "preferences/orvel_options_tab.h"

#include "base/system_util.h"
#include "content/igarvik.h"
#include "controls/message_box.h"
#include "mainwindow/main_window.h"
#include "preferences/file_choice.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/button.h>
#include <wx/log.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

namespace
{
// Both file dialogs start here. It comes from the settings, so an edit that isn't applied yet
// doesn't move it.
wxString StoredEngineFolder()
{
    return wxPathOnly(settings().GetCurrentUsedOrvelBinary());
}

// A search without a result leaves the field as it was, with any edit in it.
void ShowIfFound(wxTextCtrl& field, const wxString& path)
{
    if (!path.empty())
        field.SetValue(path);
}

// The stored path moves on even when the field doesn't. With "a" stored, "b" typed and "c" now in
// use, the field keeps "b" and "c" is stored, so "b" still counts as an edit next time.
void ShowUnlessEdited(wxTextCtrl& field, wxString& stored, const wxString& now)
{
    if (field.GetValue() == stored)
        field.SetValue(now);
    stored = now;
}
} // namespace

OrvelOptionsTab::OrvelOptionsTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent), m_ui(ui)
{
    SetSizer(new wxBoxSizer(wxVERTICAL));
    m_engine_path =
        AddPathGroup(_("Orvel executable"), &OrvelOptionsTab::OnBrowseEngine, &OrvelOptionsTab::OnFindEngine);
    m_library_path =
        AddPathGroup(_("Garvik library"), &OrvelOptionsTab::OnBrowseGarvik, &OrvelOptionsTab::OnFindGarvik);

    auto* auto_configure = new wxButton(this, wxID_ANY, _("Auto Configure"));
    auto_configure->Bind(wxEVT_BUTTON, &OrvelOptionsTab::OnAutoConfigure, this);
    GetSizer()->Add(auto_configure, wxSizerFlags().Border(wxALL, 5));
    SetScrollRate(3, 3);

    FillPathFields();
    // On a first run the paths are stored without waiting for OnApply. The fields must be filled
    // by then, since StorePaths reads them.
    if (settings().IsFirstRun())
        StorePaths();
}

// The controls are children of the box, not of the page, so disabling the box in portable mode
// disables the field and both buttons with it.
wxTextCtrl* OrvelOptionsTab::AddPathGroup(const wxString& title, Handler browse, Handler find)
{
    auto* group = new wxStaticBoxSizer(wxHORIZONTAL, this, title);
    wxWindow* box = group->GetStaticBox();
    const wxSizerFlags flags = wxSizerFlags().CentreVertical().Border(wxALL, 5);

    group->Add(new wxStaticText(box, wxID_ANY, _("Location")), flags);
    auto* field = new wxTextCtrl(box, wxID_ANY);
    group->Add(field, wxSizerFlags(flags).Proportion(1));
    for (const auto& [label, handler] : {std::pair{_("Browse"), browse}, std::pair{_("Find"), find}})
    {
        auto* button = new wxButton(box, wxID_ANY, label);
        button->Bind(wxEVT_BUTTON, handler, this);
        // No left border: the neighbour's right one already makes the gap.
        group->Add(button, wxSizerFlags(flags).Border(wxALL & ~wxLEFT, 5));
    }

    box->Enable(!settings().IsPortableMode());
    GetSizer()->Add(group, wxSizerFlags().Expand().Border(wxALL, 5));
    return field;
}

void OrvelOptionsTab::FillPathFields()
{
    m_stored_library = settings().GetCurrentUsedGarvik();
    m_stored_engine = settings().GetCurrentUsedOrvelBinary();
    m_library_path->SetValue(m_stored_library);
    m_engine_path->SetValue(m_stored_engine);
}

void OrvelOptionsTab::FollowSettings()
{
    ShowUnlessEdited(*m_library_path, m_stored_library, settings().GetCurrentUsedGarvik());
    ShowUnlessEdited(*m_engine_path, m_stored_engine, settings().GetCurrentUsedOrvelBinary());
}

// Both paths go to the index that is current now. The stored copies are renewed too, so that
// FollowSettings takes the applied text for unedited.
void OrvelOptionsTab::StorePaths()
{
    const wxString index = settings().GetOrvelCurrentIndex();
    m_stored_engine = m_engine_path->GetValue();
    m_stored_library = m_library_path->GetValue();
    settings().SetOrvelBinary(index, m_stored_engine);
    settings().SetGarvikLib(index, m_stored_library);
}

void OrvelOptionsTab::OnApply(wxCommandEvent&)
{
    // First the settings: the library is loaded from the path that they hold, not from the field.
    StorePaths();
    const bool is_loaded = garvik().LoadGarvikLib(settings().GetCurrentUsedGarvik());
    // Before the box: the pages are painted behind it, and must not show the content of a library that is gone.
    m_ui.GetMainWindow().OnGarvikReloaded();
    if (is_loaded)
        return;
    wxLogWarning("Cannot load Garvik");
    ShowModalMessageBox(OWNER_LOBBY,
                        _("Quennet is unable to load your Garvik library.\n\nYou might want to take another look at "
                          "your garvik setting."),
                        _("Orvel error"), wxOK);
}

void OrvelOptionsTab::OnRestore(wxCommandEvent&)
{
    // Reads the settings again, which drops every edit that wasn't applied.
    FillPathFields();
}

void OrvelOptionsTab::OnBrowseEngine(wxCommandEvent&)
{
    ChooseFileInto(*m_engine_path, {.message = _("Choose a Orvel executable"),
                                    .folder = StoredEngineFolder(),
                                    .name = "orvel.exe",
                                    .wildcard = ExecutablesWildcard()});
}

void OrvelOptionsTab::OnBrowseGarvik(wxCommandEvent&)
{
    const wxString ending = GetLibExtension();
    ChooseFileInto(*m_library_path, {.message = _("Choose Garvik library"),
                                     .folder = StoredEngineFolder(),
                                     .name = "garvik" + ending,
                                     .wildcard = _("Library") + "(*" + ending + ")|*" + ending});
}

void OrvelOptionsTab::OnFindEngine(wxCommandEvent&)
{
    ShowIfFound(*m_engine_path, settings().AutoFindOrvelBin());
}

void OrvelOptionsTab::OnFindGarvik(wxCommandEvent&)
{
    ShowIfFound(*m_library_path, settings().AutoFindGarvik());
}

void OrvelOptionsTab::OnAutoConfigure(wxCommandEvent& event)
{
    OnFindEngine(event);
    OnFindGarvik(event);
}
