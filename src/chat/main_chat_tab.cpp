/*
 * Keeps one notebook page per chat and treats the notebook as the register: a panel is found by
 * its kind and the text of its tab, so that text has to match the nick, channel or server name.
 * The AddChatPanel overloads look for a page first and attach the given object to it; failing
 * that, InsertPanel places a new one. Pages can outlast the users they show: a disconnect detaches
 * the user, and OnUserConnected or OnLoggedIn attaches one again by name. Channel keys are noted
 * when a channel is added, for OnLoggedIn to join with.
 */
#include "chat/main_chat_tab.h"

#include "base/checks.h"
#include "chat/chat_look.h"
#include "common/resource_pictures.h"
#include "common/resources.h"
#include "controls/art/colour_utils.h"
#include "controls/art/qn_art_provider.h"
#include "controls/aui_manager.h"
#include "controls/notebook_pages.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "settings/settings.h"
#include "ui/ui.h"

#include <wx/aui/auibook.h>
#include <wx/image.h>
#include <wx/sizer.h>

#include <utility>

namespace
{
constexpr int icon_size = 12;

wxImage LoadIcon(const char* name)
{
    const auto bytes = GetResource(name);
    return ImageFromPngData(bytes.data(), bytes.size());
}

void ReplaceColour(wxImage& image, const wxColour& from, const wxColour& to)
{
    image.Replace(from.Red(), from.Green(), from.Blue(), to.Red(), to.Green(), to.Blue());
}

/// The icons are drawn in a few fixed tones, which become those of the colour.
wxImage RecolourIcon(wxImage icon, const wxColour& colour)
{
    const wxColour light = ScaleBrightness(colour, 0.9);
    const wxColour dark = ScaleBrightness(colour, 0.5);
    const std::pair<const char*, wxColour> tones[] = {{"#A49300", dark}, {"#FFE400", light}, {"#FFFDEA", colour},
                                                      {"#D3D3D3", dark}, {"#F9F9F9", light}, {"#00B4FF", colour}};
    // Replace matches exact colours only, so pixels in any other shade stay as they are drawn.
    for (const auto& [from, to] : tones)
        ReplaceColour(icon, wxColour(from), to);
    return icon;
}
} // namespace

MainChatTab::MainChatTab(wxWindow* parent, Ui& ui)
    : wxScrolledWindow(parent),
      m_ui(ui),
      m_icons(icon_size, icon_size),
      m_tabs(new wxAuiNotebook(this, wxID_HIGHEST, wxDefaultPosition, wxDefaultSize,
                               wxAUI_NB_DEFAULT_STYLE | wxAUI_NB_TAB_EXTERNAL_MOVE | wxAUI_NB_WINDOWLIST_BUTTON))
{
    RegisterPane(*this, "mainchattab");

    const wxImage server = LoadIcon("chat/server.png");
    const wxImage channel = LoadIcon("chat/channel.png");
    const wxImage user = LoadIcon("chat/user.png");
    // The order of adding fixes the indices that panels refer to: 0 closed, 1 server, 2 channel, 3
    // user.
    for (const wxImage& icon : {LoadIcon("chat/closed.png"), server, channel, user})
        m_icons.Add(icon);
    // Recoloured pairs follow from 4: channel 4 and user 5 in join_part, 6 and 7 in mine, 8 and 9
    // in highlight. The server in the error colour ends the list at 10. An icon put in between
    // would shift all later ones.
    for (const wxColour& colour : {chatlook().join_part, chatlook().mine, chatlook().highlight})
    {
        m_icons.Add(RecolourIcon(channel, colour));
        m_icons.Add(RecolourIcon(user, colour));
    }
    m_icons.Add(RecolourIcon(server, chatlook().error));

    // The notebook takes ownership of the art provider and deletes it.
    m_tabs->SetArtProvider(new QNArtProvider);
    m_tabs->Bind(wxEVT_AUINOTEBOOK_PAGE_CHANGED, &MainChatTab::OnTabsChanged, this);
    m_tabs->Bind(wxEVT_AUINOTEBOOK_PAGE_CLOSE, &MainChatTab::OnTabClose, this);
    LeadClicksIntoPage(*m_tabs);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_tabs, 1, wxEXPAND);
    SetSizer(sizer);
    SetScrollRate(3, 3);
}

std::vector<ChatPanel*> MainChatTab::GetPanels() const
{
    std::vector<ChatPanel*> panels;
    // The cast holds because pages are added by InsertPanel alone, which takes nothing but a
    // ChatPanel.
    for (size_t i = 0; i < m_tabs->GetPageCount(); ++i)
        panels.push_back(static_cast<ChatPanel*>(m_tabs->GetPage(i)));
    return panels;
}

ChatPanel* MainChatTab::FindPanel(ChatPanelKind kind, const wxString& name, bool case_sensitive) const
{
    for (size_t page = 0; page < m_tabs->GetPageCount(); ++page)
    {
        auto* panel = static_cast<ChatPanel*>(m_tabs->GetPage(page));
        if (panel->GetPanelType() == kind && m_tabs->GetPageText(page).IsSameAs(name, case_sensitive))
            return panel;
    }
    return nullptr;
}

ChatPanel* MainChatTab::InsertPanel(ChatPanel* panel, const wxString& name, bool select)
{
    // The notebook paints itself at once for each new page, and pages may come by the hundred.
    if (!m_tabs->IsFrozen())
    {
        m_tabs->Freeze();
        // Runs once the event loop gets its turn. Further pages of the same burst find the
        // notebook frozen and skip this block, so one Thaw answers one Freeze.
        m_tabs->CallAfter([this] { m_tabs->Thaw(); });
    }

    // The first page, usually the server's, stays the last one.
    const size_t count = m_tabs->GetPageCount();
    // With one page open the new one goes to 0 and pushes it to 1; with three, it goes to 2 and
    // the old last page moves to 3.
    m_tabs->InsertPage(count > 0 ? count - 1 : 0, panel, name, false, m_icons.GetBitmap(panel->GetPlainIcon()));
    // `InsertPage` would also bring the main window's page "Chat" to the front.
    if (select)
        SelectPage(*m_tabs, panel);
    return panel;
}

ChatPanel* MainChatTab::AddChatPanel(User& user, bool select)
{
    // Case counts here, so "bob" and "BOB" can each have a page.
    if (ChatPanel* panel = FindPanel(KindPrivate, user.GetNick(), true))
    {
        if (select)
            SelectPage(*m_tabs, panel);
        panel->SetUser(&user);
        return panel;
    }
    return InsertPanel(new ChatPanel(m_tabs, m_ui, user, &m_icons), user.GetNick(), select);
}

ChatPanel* MainChatTab::AddChatPanel(Server& server, const wxString& name, bool select)
{
    if (ChatPanel* panel = FindPanel(KindServer, name, true))
    {
        panel->SetServer(&server);
        return panel;
    }
    return InsertPanel(new ChatPanel(m_tabs, m_ui, server, &m_icons), name, select);
}

ChatPanel* MainChatTab::AddChatPanel(Channel& channel, bool select)
{
    // Noted before the search for a page, so that a channel added again refreshes its key too. The
    // server's name is part of the index because two servers may have channels of the same name.
    m_channel_keys[{m_ui.GetServerName(), channel.GetName()}] = channel.GetPassword();
    if (ChatPanel* panel = FindPanel(KindChannel, channel.GetName(), true))
    {
        if (select)
            SelectPage(*m_tabs, panel);
        if (channel.panel != panel)
            panel->SetChannel(&channel);
        return panel;
    }
    ChatPanel* panel = InsertPanel(new ChatPanel(m_tabs, m_ui, channel, &m_icons), channel.GetName(), select);
    if (select)
        panel->FocusInputBox();
    return panel;
}

void MainChatTab::SelectChatPanel(ChatPanel* panel)
{
    SelectPage(*m_tabs, panel);
}

void MainChatTab::ClearNews()
{
    ChatPanel* panel = GetActiveChatPanel();
    // An icon that is already plain needs no repainting.
    if (!panel || panel->GetIconHighlight() == panel->GetPlainIcon())
        return;
    panel->SetIconHighlight(panel->GetPlainIcon());
    m_tabs->SetPageBitmap(m_tabs->GetPageIndex(panel), m_icons.GetBitmap(panel->GetPlainIcon()));
}

ChatPanel* MainChatTab::GetActiveChatPanel() const
{
    return static_cast<ChatPanel*>(m_tabs->GetCurrentPage());
}

ChatPanel* MainChatTab::GetChannelChatPanel(const wxString& channel) const
{
    return FindPanel(KindChannel, channel, false);
}

ChatPanel* MainChatTab::GetUserChatPanel(const wxString& nick) const
{
    // With "BOB" and "bob" both open, "bob" gets his own page even if the other comes first.
    ChatPanel* exact = FindPanel(KindPrivate, nick, true);
    return exact ? exact : FindPanel(KindPrivate, nick, false);
}

bool MainChatTab::RemoveChatPanel(ChatPanel* panel)
{
    const int page = panel ? m_tabs->GetPageIndex(panel) : wxNOT_FOUND;
    // Deleting the page destroys the panel as well, so the pointer must not be used after true is
    // returned.
    return page != wxNOT_FOUND && m_tabs->DeletePage(page);
}

void MainChatTab::OnUserConnected(User& user)
{
    // The page of "bob" stays with him while he is online. Otherwise "BOB" is taken for him, and the tab says so.
    ChatPanel* panel = GetUserChatPanel(user.GetNick());
    if (!panel || panel->IsOk())
        return;
    // FindPanel goes by the tab's text, so it has to take on the new spelling for later exact
    // searches.
    m_tabs->SetPageText(m_tabs->GetPageIndex(panel), user.GetNick());
    panel->SetUser(&user);
    panel->OnUserConnected();
}

void MainChatTab::OnUserDisconnected(User& user)
{
    if (ChatPanel* panel = user.chat_panel)
    {
        // The panel is told while it still has its user, and only then detached. Its page stays
        // open under the nick, where OnUserConnected can find it.
        panel->OnUserDisconnected();
        panel->SetUser(nullptr);
    }
}

void MainChatTab::OnLoggedIn()
{
    Server& server = m_ui.GetServer();
    // Walks a copy of the list, so pages inserted meanwhile don't shift it.
    for (ChatPanel* panel : GetPanels())
    {
        // The tab's text stands in for the channel or user object, which may be gone after a new
        // login. A channel without a noted key is joined with an empty one, which the map creates
        // on access.
        const wxString name = m_tabs->GetPageText(m_tabs->GetPageIndex(panel));
        // The channels that are joined at each login have just been joined, with their keys.
        if (panel->GetPanelType() == KindChannel && !panel->HasLeftChannel() && name != "quennet" &&
            settings().GetChannelJoinIndex(name) < 0)
            server.JoinChannel(name, m_channel_keys[{m_ui.GetServerName(), name}]);
        else if (panel->GetPanelType() == KindPrivate && server.UserExists(name))
            panel->SetUser(&server.GetUser(name));
    }
}

void MainChatTab::UpdateNicklistHighlights()
{
    for (ChatPanel* panel : GetPanels())
    {
        if (panel->GetPanelType() == KindChannel)
            panel->UpdateNicklistHighlights();
    }
}

void MainChatTab::Update()
{
    wxScrolledWindow::Update();
    for (ChatPanel* panel : GetPanels())
    {
        if (panel->GetPanelType() == KindChannel)
            panel->SortNickList();
    }
}

void MainChatTab::SetFocus()
{
    if (ChatPanel* panel = GetActiveChatPanel())
        panel->SetFocus();
    else
        wxScrolledWindow::SetFocus();
}

void MainChatTab::OnTabsChanged(wxAuiNotebookEvent& event)
{
    // Lets the notebook's own handling of the change go on.
    event.Skip();
    LOG_ENTRY();
    ClearNews();
}

void MainChatTab::OnTabClose(wxAuiNotebookEvent& event)
{
    const int page = event.GetSelection();
    // The event comes before the page is removed, so the panel still exists for Part. The notebook
    // deletes it after this handler, as nothing vetoes the event.
    static_cast<ChatPanel*>(m_tabs->GetPage(page))->Part();
    // wxWidgets would go on to the right, in the end to the server's page, which takes text for commands.
    if (page > 0 && page == m_tabs->GetSelection())
        m_tabs->SetSelection(page - 1);
}
