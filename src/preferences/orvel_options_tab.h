#pragma once

#include <wx/scrolwin.h>

class Ui;
class wxTextCtrl;

/// The options page with the two paths of the engine in use: its program and its content library. The fields hold
/// them until they are applied.
class OrvelOptionsTab : public wxScrolledWindow
{
public:
    OrvelOptionsTab(wxWindow* parent, Ui& ui);

    /// Stores both paths and loads the library, or says that it can't be loaded.
    void OnApply(wxCommandEvent& event);
    void OnRestore(wxCommandEvent& event);
    /// Shows the paths now in use, which a server or a replay may have changed. The player's edits stay.
    void FollowSettings();

private:
    using Handler = void (OrvelOptionsTab::*)(wxCommandEvent&);

    /// Adds a group with a field and its two buttons to the page, and returns the field.
    wxTextCtrl* AddPathGroup(const wxString& title, Handler browse, Handler find);
    void FillPathFields();
    void StorePaths();

    void OnBrowseEngine(wxCommandEvent& event);
    void OnBrowseGarvik(wxCommandEvent& event);
    void OnFindEngine(wxCommandEvent& event);
    void OnFindGarvik(wxCommandEvent& event);
    void OnAutoConfigure(wxCommandEvent& event);

    Ui& m_ui;
    wxTextCtrl* m_engine_path;
    wxTextCtrl* m_library_path;
    /// The paths as the page last read or wrote them: a field that differs has been edited.
    wxString m_stored_engine;
    wxString m_stored_library;
};
