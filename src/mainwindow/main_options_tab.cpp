#include "mainwindow/main_options_tab.h"

#include "chat/chat_options_tab.h"
#include "common/resource_pictures.h"
#include "controls/art/qn_art_provider.h"
#include "controls/aui_manager.h"
#include "settings/settings.h"

#include <wx/aui/auibook.h>
#include <wx/button.h>
#include <wx/sizer.h>

wxBEGIN_EVENT_TABLE(MainOptionsTab, wxScrolledWindow)
    EVT_BUTTON(wxID_REVERT, MainOptionsTab::OnRestore)
    EVT_BUTTON(wxID_APPLY, MainOptionsTab::OnApply)
wxEND_EVENT_TABLE()

MainOptionsTab::MainOptionsTab(wxWindow* parent, Ui&) : wxScrolledWindow(parent)
{
    RegisterPane(*this, "mainoptionstab");

    m_tabs = new wxAuiNotebook(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                               wxAUI_NB_TOP | wxAUI_NB_TAB_SPLIT | wxAUI_NB_TAB_MOVE | wxAUI_NB_TAB_EXTERNAL_MOVE |
                                   wxAUI_NB_SCROLL_BUTTONS);
    m_tabs->SetArtProvider(new QNArtProvider);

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
    if (m_chat_opts)
        return;
    m_chat_opts = new ChatOptionsTab(m_tabs);
    m_tabs->AddPage(m_chat_opts, _("Chat"), true, ResourceBitmap("options/chat.png"));
}

bool MainOptionsTab::Show(bool show)
{
    if (show)
        CreatePages();
    return wxScrolledWindow::Show(show);
}

bool MainOptionsTab::SelectPage(OptionsPage page)
{
    if (page != OptionsPage::Chat)
        return false;
    CreatePages();
    // By its window: tabs can be dragged to other places.
    m_tabs->SetSelection(m_tabs->GetPageIndex(m_chat_opts));
    return true;
}

void MainOptionsTab::OnApply(wxCommandEvent& event)
{
    m_chat_opts->OnApply(event);
    settings().SaveSettings();
}

void MainOptionsTab::OnRestore(wxCommandEvent& event)
{
    m_chat_opts->OnRestore(event);
}
