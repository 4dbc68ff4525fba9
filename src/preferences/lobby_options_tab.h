#pragma once

#include <wx/scrolwin.h>

#include <vector>

class wxButton;
class wxCheckBox;
class wxRadioButton;
class wxStaticBoxSizer;
class wxTextCtrl;

/// The "General" options page: browser, login at the start, statistics, updates, tooltips, completion and tab icons.
/// The controls hold the values until they are applied.
class LobbyOptionsTab : public wxScrolledWindow
{
public:
    explicit LobbyOptionsTab(wxWindow* parent);

    void OnApply(wxCommandEvent& event);
    void OnRestore(wxCommandEvent& event);
    /// Shows what was changed elsewhere, as in the connect window. The player's edits stay.
    void FollowSettings();

private:
    /// A setting that is on or off, in a group of its own.
    struct Switch;

    struct SwitchBox
    {
        const Switch& setting;
        wxCheckBox* box;
        /// The setting's value when the page last read or wrote it.
        bool stored = false;
    };

    /// Adds a framed group to the page, with its explanation if it has one.
    wxStaticBoxSizer* AddGroup(const wxString& title, const wxString& explanation);
    void AddBrowserGroup();
    void AddCompletionGroup();
    void AddSwitch(const Switch& setting);

    void LoadFromSettings();
    void SyncBrowserControls(bool use_default);
    void OnBrowserChoice(wxCommandEvent& event);
    void OnChooseBrowser(wxCommandEvent& event);

    wxRadioButton* m_default_browser;
    wxRadioButton* m_own_browser;
    wxTextCtrl* m_browser_path;
    wxButton* m_browse;
    wxRadioButton* m_match_exact;
    wxRadioButton* m_match_nearest;
    std::vector<SwitchBox> m_switches;
};
