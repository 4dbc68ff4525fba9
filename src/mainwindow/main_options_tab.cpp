/*
 * Holds the pages of options in a notebook above the buttons "Restore" and "Apply". The
 * constructor builds only the frame; the pages are created when the tab is first shown or when
 * `SelectPage` asks for one. Later showings let pages follow the settings instead. The buttons
 * pass their event on to the pages, each of which deals with its own options, and "Apply" saves in
 * the end.
 */
#include "mainwindow/main_options_tab.h"

#include "base/checks.h"
#include "chat/chat_options_tab.h"
#include "common/resource_pictures.h"
#include "controls/art/qn_art_provider.h"
#include "controls/aui_manager.h"
#include "controls/notebook_pages.h"
#include "preferences/group_options_panel.h"
#include "preferences/lobby_options_tab.h"
#include "preferences/orvel_options_tab.h"
#include "torrent/torrent_options_panel.h"
#include "ui/ui.h"

#include <wx/aui/auibook.h>
#include <wx/button.h>
#include <wx/sizer.h>

wxBEGIN_EVENT_TABLE(MainOptionsTab, wxScrolledWindow)
    EVT_BUTTON(wxID_REVERT, MainOptionsTab::OnRestore)
    EVT_BUTTON(wxID_APPLY, MainOptionsTab::OnApply)
wxEND_EVENT_TABLE()

MainOptionsTab::MainOptionsTab(wxWindow* parent, Ui& ui) : wxScrolledWindow(parent), m_ui(ui)
{
    RegisterPane(*this, "mainoptionstab");

    m_tabs = new wxAuiNotebook(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                               wxAUI_NB_TOP | wxAUI_NB_TAB_SPLIT | wxAUI_NB_TAB_MOVE | wxAUI_NB_TAB_EXTERNAL_MOVE |
                                   wxAUI_NB_SCROLL_BUTTONS);
    m_tabs->SetArtProvider(new QNArtProvider);
    // The pages scroll by themselves. Wider than the window, they would push "Apply" out of it.
    m_tabs->SetMinSize({1, 1});
    KeepFocusInSight(*m_tabs);

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    buttons->Add(new wxButton(this, wxID_REVERT, _("Restore")), wxSizerFlags().Border(wxALL, 5));
    buttons->AddStretchSpacer();
    buttons->Add(new wxButton(this, wxID_APPLY, _("Apply")), wxSizerFlags().Border(wxALL, 5));

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_tabs, wxSizerFlags(1).Expand());
    sizer->Add(buttons, wxSizerFlags().Expand());
    SetSizer(sizer);
    SetScrollRate(3, 3);
}

void MainOptionsTab::CreatePages()
{
    // The filled map is the sign that the pages exist, so `Show` and `SelectPage` can both come
    // here, in either order, without creating them twice.
    if (!m_pages.empty())
        return;
    m_orvel_opts = new OrvelOptionsTab(m_tabs, m_ui);
    AddPage(OptionsPage::Engine, m_orvel_opts, _("Orvel"), "options/orvel.png");
    m_torrent_opts = new TorrentOptionsPanel(m_tabs, m_ui);
    AddPage(OptionsPage::Downloads, m_torrent_opts, _("P2P"), "options/p2p.png");
    m_chat_opts = new ChatOptionsTab(m_tabs);
    AddPage(OptionsPage::Chat, m_chat_opts, _("Chat"), "options/chat.png");
    m_lobby_opts = new LobbyOptionsTab(m_tabs);
    AddPage(OptionsPage::General, m_lobby_opts, _("General"), "options/general.png");
    m_groups_opts = new GroupOptionsPanel(m_tabs);
    AddPage(OptionsPage::Groups, m_groups_opts, _("Groups"), "options/chat.png");
}

void MainOptionsTab::AddPage(OptionsPage page, wxWindow* window, const wxString& caption, const char* picture)
{
    m_pages[page] = window;
    // Each page is selected as it is added, so after `CreatePages` the last one, "Groups", is in
    // front.
    m_tabs->AddPage(window, caption, true, ResourceBitmap(picture));
}

void MainOptionsTab::FollowSettings()
{
    // The pointers are used without a check, so the pages must have been created before.
    m_orvel_opts->FollowSettings();
    m_torrent_opts->FollowSettings();
    m_lobby_opts->FollowSettings();
}

bool MainOptionsTab::Show(bool show)
{
    // New pages don't need to follow the settings, so the first showing only creates them. Hiding
    // does neither.
    if (show)
        HasPages() ? FollowSettings() : CreatePages();
    return wxScrolledWindow::Show(show);
}

void MainOptionsTab::SelectPage(OptionsPage page)
{
    // Others may ask for a page before this tab has ever been shown, and `at` would throw if the
    // map were still empty.
    CreatePages();
    // By its window: tabs can be dragged to other places.
    ::SelectPage(*m_tabs, m_pages.at(page));
}

GroupOptionsPanel& MainOptionsTab::GetGroupOptionsPanel() const
{
    // This throws until the pages have been created, so a caller has to show the tab or select a
    // page first.
    ASSERT_EXCEPTION(m_groups_opts, "m_groups_opts == 0");
    return *m_groups_opts;
}

void MainOptionsTab::OnApply(wxCommandEvent& event)
{
    FollowSettings();
    m_orvel_opts->OnApply(event);
    m_chat_opts->OnApply(event);
    m_torrent_opts->OnApply(event);
    m_lobby_opts->OnApply(event);
    // Saving comes last, when the pages have handled the event, so that one write covers them all.
    Ui::SaveOptions();
}

void MainOptionsTab::OnRestore(wxCommandEvent& event)
{
    // Unlike `OnApply`, this doesn't call `SaveOptions` afterwards. The groups have no part in
    // either button.
    m_orvel_opts->OnRestore(event);
    m_chat_opts->OnRestore(event);
    m_torrent_opts->OnRestore(event);
    m_lobby_opts->OnRestore(event);
}
