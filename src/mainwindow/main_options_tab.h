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

    /// Shows the first page when there is none of this kind.
    void SelectPage(OptionsPage page);

    /// Stores what all pages show, and saves the settings.
    void OnApply(wxCommandEvent& event);
    /// Brings back what is stored.
    void OnRestore(wxCommandEvent& event);

private:
    wxAuiNotebook* m_tabs;
    ChatOptionsTab* m_chat_opts;

    wxDECLARE_EVENT_TABLE();
};
