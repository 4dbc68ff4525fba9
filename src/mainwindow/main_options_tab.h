#pragma once

#include "mainwindow/options_page.h"

#include <wx/scrolwin.h>

#include <map>

class ChatOptionsTab;
class GroupOptionsPanel;
class LobbyOptionsTab;
class OrvelOptionsTab;
class TorrentOptionsPanel;
class Ui;
class wxAuiNotebook;

/// The "Options" page: all pages of options in a notebook, and the buttons that apply and restore them.
class MainOptionsTab : public wxScrolledWindow
{
public:
    MainOptionsTab(wxWindow* parent, Ui& ui);

    bool Show(bool show = true) override;

    void SelectPage(OptionsPage page);

    /// False until the player has first looked at the options.
    bool HasPages() const { return m_groups_opts != nullptr; }
    GroupOptionsPanel& GetGroupOptionsPanel() const;

    /// Stores what all pages show, and saves the settings.
    void OnApply(wxCommandEvent& event);
    /// Brings back what is stored.
    void OnRestore(wxCommandEvent& event);

private:
    /// Most evenings need none of them, and their controls take time and memory at each start.
    void CreatePages();
    /// So that "Apply" writes no old value over one that was changed elsewhere.
    void FollowSettings();
    void AddPage(OptionsPage page, wxWindow* window, const wxString& caption, const char* picture);

    Ui& m_ui;
    wxAuiNotebook* m_tabs;
    OrvelOptionsTab* m_orvel_opts = nullptr;
    TorrentOptionsPanel* m_torrent_opts = nullptr;
    ChatOptionsTab* m_chat_opts = nullptr;
    LobbyOptionsTab* m_lobby_opts = nullptr;
    GroupOptionsPanel* m_groups_opts = nullptr;
    std::map<OptionsPage, wxWindow*> m_pages;

    wxDECLARE_EVENT_TABLE();
};
