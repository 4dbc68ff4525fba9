#pragma once

#include "mainwindow/options_page.h"

#include <wx/scrolwin.h>

class ChatOptionsTab;
class Ui;
class wxAuiNotebook;

/// The "Options" page: all pages of options in a notebook, and the buttons that apply and restore them.
class MainOptionsTab : public wxScrolledWindow
{
public:
    MainOptionsTab(wxWindow* parent, Ui& ui);

    bool Show(bool show = true) override;

    /// False when there is no such page.
    bool SelectPage(OptionsPage page);

    /// Stores what all pages show, and saves the settings.
    void OnApply(wxCommandEvent& event);
    /// Brings back what is stored.
    void OnRestore(wxCommandEvent& event);

private:
    /// Most evenings need none of them, and their controls take time and memory at each start.
    void CreatePages();

    wxAuiNotebook* m_tabs;
    ChatOptionsTab* m_chat_opts = nullptr;

    wxDECLARE_EVENT_TABLE();
};
