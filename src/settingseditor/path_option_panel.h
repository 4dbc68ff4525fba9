#pragma once

#include <wx/panel.h>

class settings_frame;
class wxTextCtrl;

/// The editor's only page while the engine's settings can't be read: it asks where the content library is.
class PathOptionPanel : public wxPanel
{
public:
    enum Id
    {
        BrowseId = 701,
        UsePathId,
    };

    PathOptionPanel(wxWindow* parent, settings_frame& owner);

private:
    void OnBrowse(wxCommandEvent& event);
    void OnUsePath(wxCommandEvent& event);

    settings_frame& m_owner;
    wxTextCtrl* m_path;
};
