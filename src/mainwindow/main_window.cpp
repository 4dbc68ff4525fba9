/*
 * Builds the main window's menus and its six pages, and leads requests from the menus and from
 * other parts of the program to the page or dialog that answers them. The menus are tables of
 * plain functions that receive the `Ui`; BuildMenus turns them into entries and handlers. The
 * constructor depends on its order: the pane manager is published before the pages are made, and
 * the pages exist before they get their icons. OpenPrivateChat and OpenChannelChat decide whether
 * a new chat may take the player away from what he is doing.
 */
#include "mainwindow/main_window.h"

#include "app/quennet_app.h"
#include "base/checks.h"
#include "base/version.h"
#include "chat/autojoin_channel_dialog.h"
#include "chat/channel_chooser_dialog.h"
#include "chat/chat_panel.h"
#include "chat/main_chat_tab.h"
#include "common/player_writing.h"
#include "common/resource_pictures.h"
#include "common/window_utils.h"
#include "controls/art/qn_art_provider.h"
#include "controls/aui_manager.h"
#include "controls/message_box.h"
#include "controls/notebook_pages.h"
#include "controls/web_pages.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "mainwindow/main_join_battle_tab.h"
#include "mainwindow/main_options_tab.h"
#include "mainwindow/main_single_player_tab.h"
#include "replay/replay_tab.h"
#include "settings/settings.h"
#include "torrent/main_torrent_tab.h"
#include "torrent/torrent_wrapper.h"
#include "ui/ui.h"
#include "update/updater.h"

#include <wx/aboutdlg.h>
#include <wx/aui/auibook.h>
#include <wx/generic/aboutdlgg.h>
#include <wx/menu.h>
#include <wx/sizer.h>
#include <wx/tooltip.h>

namespace
{
void JoinChannel(Ui& ui)
{
    wxString channel;
    // The connection is tested first, so that nobody is asked for a name that can't be used.
    if (ui.IsConnected() && ui.AskText(_("Join channel..."), _("Name of channel to join"), channel))
        ui.JoinChannel(channel, "");
}

void OpenPrivateChat(Ui& ui)
{
    wxString question = _("Name of user");
    wxString nick;
    // Asks again until the nick is found, the player gives up or the connection is gone. The
    // connection is tested in each round because it can drop while the question is open.
    while (ui.IsConnected() && ui.AskText(_("Open Private Chat..."), question, nick))
    {
        if (ui.HasServer() && ui.GetServer().UserExists(nick))
            return ui.GetMainWindow().OpenPrivateChat(ui.GetServer().GetUser(nick), true);
        // The question is built anew and not appended to, so the hint stands there once however
        // many names fail. Trim(false) takes the blank off the front of the hint.
        question = wxString(_(" User is offline.")).Trim(false) + "\n" + _("Name of user");
    }
}

void ChangeLanguage(Ui&)
{
    if (dynamic_cast<QuennetApp&>(*wxTheApp).SelectLanguage())
        ShowMessageBox(OWNER_LOBBY, _("You need to restart Quennet for the language change to take effect."),
                       _("Restart required"), wxOK | wxICON_EXCLAMATION);
}

void ReportBug(Ui& ui)
{
    // For a player who is online as Anna the path becomes "/newticket?reporter=Anna"; without a
    // login it stays "/newticket".
    wxString path = "/newticket";
    if (ui.HasServer() && ui.GetServer().IsOnline())
        path += "?reporter=" + ui.GetServer().GetMe().GetNick();
    ui.OpenWebBrowser(WebsiteAddress(path));
}

void ShowAbout(Ui& ui)
{
    wxAboutDialogInfo info;
    info.SetName("Quennet");
    info.SetVersion(GetQuennetVersion());
    info.SetDescription(_("Quennet is a cross-plattform lobby client for the RTS Orvel engine"));
    info.SetIcon(GetMessageBoxIcon(OWNER_LOBBY));
    info.AddDeveloper("The Quennet developers");
    // wxAboutBox would choose the platform's own dialog where that can show the information; this
    // one looks alike everywhere.
    wxGenericAboutBox(info, &ui.GetMainWindow());
}

/// From now on the program leaves it to the player.
void SwitchTorrentSystem(wxCommandEvent& event)
{
    settings().SetTorrentAutoStartMode(TorrentStartsManually);
    // One handler serves both entries, so the id tells which of them was chosen.
    event.GetId() == MainWindow::StartTorrentId ? torrent().ConnectForPlayer() : torrent().DisconnectFromTracker();
}

// One line of a menu. A null `run` marks a separator. As `run` is a plain function pointer, a
// lambda in the tables can't capture anything and gets what it needs through `ui`.
struct MenuEntry
{
    int id;
    // Kept untranslated: the tables are set up before a language is loaded, so BuildMenus
    // translates the text when it makes the entry.
    const char* text;
    void (*run)(Ui& ui);
};

constexpr MenuEntry separator{wxID_SEPARATOR, "", nullptr};

const MenuEntry file_menu[] = {
    {MainWindow::ConnectId, wxTRANSLATE("&Connect..."), [](Ui& ui) { ui.ShowConnectWindow(); }},
    {MainWindow::DisconnectId, wxTRANSLATE("&Disconnect"), [](Ui& ui) { ui.Disconnect(); }},
    separator,
    {MainWindow::SaveOptionsId, wxTRANSLATE("&Save options"), [](Ui&) { Ui::SaveOptions(); }},
    separator,
    {wxID_EXIT, wxTRANSLATE("&Quit"), [](Ui& ui) { ui.Quit(); }},
};

const MenuEntry tools_menu[] = {
    {MainWindow::JoinChannelId, wxTRANSLATE("&Join channel..."), JoinChannel},
    {MainWindow::ChannelListId, wxTRANSLATE("Channel &list"), [](Ui& ui) { ui.GetMainWindow().ShowChannelChooser(); }},
    {MainWindow::PrivateChatId, wxTRANSLATE("Open private &chat..."), OpenPrivateChat},
    {MainWindow::AutojoinId, wxTRANSLATE("&Autojoin channels..."),
     [](Ui& ui) { ui.GetMainWindow().OnAutojoinChannels(); }},
    separator,
    {MainWindow::ReloadId, wxTRANSLATE("&Reload maps/mods"), [](Ui& ui) { ui.ReloadGarvik(); }},
    separator,
    {MainWindow::VersionId, wxTRANSLATE("Check for new Version"), [](Ui&) { updater().CheckForUpdates(); }},
    {MainWindow::SettingsEditorId, "Tavisk", [](Ui& ui) { ui.GetMainWindow().ShowSettingsEditor(); }},
};

const MenuEntry help_menu[] = {
    {wxID_ABOUT, wxTRANSLATE("&About"), ShowAbout},
    {MainWindow::LanguageId, wxTRANSLATE("&Change language"), ChangeLanguage},
    {MainWindow::ReportBugId, wxTRANSLATE("&Report a bug..."), ReportBug},
    {MainWindow::DocumentationId, wxTRANSLATE("&Documentation"),
     [](Ui& ui) { ui.OpenWebBrowser(WebsiteAddress("/")); }},
};
} // namespace

MainWindow::MainWindow(Ui& ui)
    : wxFrame(nullptr, wxID_ANY, _("Quennet")),
      m_ui(ui),
      m_place(*this, "MAINWINDOW", wxSize(880, 600), wxPoint(50, 50))
{
    SetIcon(GetMessageBoxIcon(OWNER_LOBBY));

    // Before the pages: they register with it.
    m_panes.SetManagedWindow(this);
    // Other code reaches the manager through this pointer, from here until the destructor clears
    // it.
    auimanager().manager = &m_panes;

    BuildMenus();
    BuildPages();
    SetTabIcons();
    Bind(wxEVT_CLOSE_WINDOW, &MainWindow::OnQuit, this);

    Layout();
    wxToolTip::Enable(settings().GetShowTooltips());
}

MainWindow::~MainWindow()
{
    // Cleared first, so that nothing finds the manager while it is being shut down.
    auimanager().manager = nullptr;
    // wxAuiManager has hooked itself into this window's events and must let go before the window
    // is destroyed.
    m_panes.UnInit();
    // An exception that left the destructor would terminate the program, so it ends in the log.
    try
    {
        m_ui.OnMainWindowDestruct();
        CloseAllMessageBoxes();
    }
    catch (const std::exception& error)
    {
        wxLogMessage("end of the main window: %s", error.what());
    }
}

void MainWindow::BuildMenus()
{
    auto* bar = new wxMenuBar;
    // Generic in `entries`, since the tables are arrays of different lengths. The handlers are
    // bound to the window, where the events of its menu bar arrive.
    const auto add = [&](const char* title, const auto& entries)
    {
        auto* menu = new wxMenu;
        for (const MenuEntry& entry : entries)
        {
            menu->Append(entry.id, entry.run ? wxGetTranslation(entry.text) : wxString());
            if (entry.run)
                Bind(
                    wxEVT_MENU, [this, run = entry.run](wxCommandEvent&) { run(m_ui); }, entry.id);
        }
        bar->Append(menu, wxGetTranslation(title));
    };
    add(wxTRANSLATE("&File"), file_menu);
    add(wxTRANSLATE("&Tools"), tools_menu);
    add(wxTRANSLATE("&Help"), help_menu);
    // ChooseTorrentEntry finds its menu through GetMenuBar, so the bar has to be attached before
    // that call.
    SetMenuBar(bar);

    // From the start: wxWidgets has measured a menu before it says that it opens.
    ChooseTorrentEntry();
    // This binds the whole range of ids from start to stop. The two are neighbours in `Id`; one
    // put between them would end up in this handler, too.
    Bind(wxEVT_MENU, SwitchTorrentSystem, StartTorrentId, StopTorrentId);
    // The connection to the tracker can change at any time, so the entry is checked again whenever
    // a menu opens.
    Bind(wxEVT_MENU_OPEN,
         [this](wxMenuEvent& event)
         {
             event.Skip();
             ChooseTorrentEntry();
         });
}

/// "Start" or "Stop", above the entry that reloads the content.
void MainWindow::ChooseTorrentEntry()
{
    // The menu is found by an entry that it holds, not by its title or place. The reload entry
    // must therefore stay in the menu bar.
    wxMenu* menu = GetMenuBar()->FindItem(ReloadId)->GetMenu();
    const bool is_connected = torrent().IsConnectedToTracker();
    // While connected, `fitting` is the stop entry and `other` the start entry; otherwise it is
    // the other way round.
    const auto [fitting, other] =
        is_connected ? std::pair(StopTorrentId, StartTorrentId) : std::pair(StartTorrentId, StopTorrentId);
    if (menu->FindItem(fitting))
        return;
    // At the first call neither entry is there, and nothing has to go.
    if (menu->FindItem(other))
        menu->Destroy(other);
    // Looked up after the removal, which moves the later entries up. In the tools menu the reload
    // entry then has position 5, behind four entries and a separator; the new one takes 5 and
    // pushes it to 6.
    size_t position = 0;
    menu->FindChildItem(ReloadId, &position);
    menu->Insert(position, fitting,
                 is_connected ? _("Manually &Stop Torrent System") : _("Manually &Start Torrent System"));
}

void MainWindow::BuildPages()
{
    constexpr long style = wxAUI_NB_TOP | wxAUI_NB_TAB_SPLIT | wxAUI_NB_TAB_MOVE | wxAUI_NB_TAB_EXTERNAL_MOVE |
                           wxAUI_NB_SCROLL_BUTTONS | wxAUI_NB_WINDOWLIST_BUTTON;
    m_tabs = new wxAuiNotebook(this, NotebookId, wxDefaultPosition, wxDefaultSize, style);
    m_tabs->SetArtProvider(new QNArtProvider);
    // Bound before any page is added, so the handler can already run while the window is being
    // built.
    m_tabs->Bind(wxEVT_AUINOTEBOOK_PAGE_CHANGED, &MainWindow::OnPageChanged, this);
    LeadClicksIntoPage(*m_tabs);

    m_chat_tab = new MainChatTab(m_tabs, m_ui);
    m_tabs->AddPage(m_chat_tab, _("Chat"), true);
    m_join_tab = new MainJoinBattleTab(m_tabs, m_ui);
    m_tabs->AddPage(m_join_tab, _("Multiplayer"));
    m_sp_tab = new MainSinglePlayerTab(m_tabs, m_ui);
    m_tabs->AddPage(m_sp_tab, _("Singleplayer"));
    m_options_tab = new MainOptionsTab(m_tabs, m_ui);
    m_tabs->AddPage(m_options_tab, _("Options"));
    m_replay_tab = new ReplayTab(m_tabs, m_ui);
    m_tabs->AddPage(m_replay_tab, _("Replays"));
    m_torrent_tab = new MainTorrentTab(m_tabs, m_ui);
    m_tabs->AddPage(m_torrent_tab, _("Downloads"));

    auto* sizer = new wxBoxSizer(wxHORIZONTAL);
    sizer->Add(m_tabs, 1, wxEXPAND);
    SetSizer(sizer);
}

MainChatTab& MainWindow::GetChatTab() const
{
    // The tabs are null until BuildPages has reached them. A call that comes too early is stopped
    // here, and likewise in the getters below.
    ASSERT_EXCEPTION(m_chat_tab, "m_chat_tab = 0");
    return *m_chat_tab;
}

MainJoinBattleTab& MainWindow::GetJoinTab() const
{
    ASSERT_EXCEPTION(m_join_tab, "m_join_tab = 0");
    return *m_join_tab;
}

MainSinglePlayerTab& MainWindow::GetSinglePlayerTab() const
{
    ASSERT_EXCEPTION(m_sp_tab, "m_sp_tab = 0");
    return *m_sp_tab;
}

MainOptionsTab& MainWindow::GetOptionsTab() const
{
    ASSERT_EXCEPTION(m_options_tab, "m_opts_tab == 0");
    return *m_options_tab;
}

ReplayTab& MainWindow::GetReplayTab() const
{
    ASSERT_EXCEPTION(m_replay_tab, "m_replay_tab = 0");
    return *m_replay_tab;
}

MainTorrentTab& MainWindow::GetTorrentTab() const
{
    ASSERT_EXCEPTION(m_torrent_tab, "m_torrent_tab = 0");
    return *m_torrent_tab;
}

void MainWindow::OnPageChanged(wxAuiNotebookEvent& event)
{
    event.Skip();
    // Those of the pages' own notebooks come by, too.
    if (event.GetEventObject() != m_tabs)
        return;
    // Turning to the chat or multiplayer page while offline also starts a connection; the other
    // pages can be used without one.
    const wxWindow* page = m_tabs->GetCurrentPage();
    if (page == m_chat_tab)
    {
        // Takes back the star that OpenPrivateChat may have put on the title.
        m_tabs->SetPageText(m_tabs->GetPageIndex(m_chat_tab), _("Chat"));
        m_chat_tab->ClearNews();
    }
    // While the window is built the coordinator doesn't have it yet.
    if (m_ui.HasMainWindow() && !m_ui.IsConnected() && (page == m_chat_tab || page == m_join_tab))
        m_ui.Connect();
}

void MainWindow::OpenPrivateChat(User& user, bool focus)
{
    // Who comes from another page finds this chat in front: else his answer would be said in a channel.
    const bool is_among_chats = m_tabs->GetCurrentPage() == m_chat_tab;
    ChatPanel* panel = m_chat_tab->AddChatPanel(user, focus || !is_among_chats);
    // Somebody writes while the player idles on the replays: no chat is active and he isn't at
    // work, so the page turns. If he is in the chat of the multiplayer page, the page stays and
    // the chat tab's title gets the star. If he is in another chat on the chat page, neither
    // happens.
    if (focus || !(GetActiveChatPanel() || IsPlayerAtWork(*this)))
        SelectPage(*m_tabs, m_chat_tab);
    else if (!is_among_chats)
        m_tabs->SetPageText(m_tabs->GetPageIndex(m_chat_tab), _("Chat") + " *");
    // The focus comes last, when the page with the input box is in front.
    if (focus)
        panel->FocusInputBox();
}

void MainWindow::OpenChannelChat(Channel& channel, bool is_wanted)
{
    // The program joins these by itself at each login. His next private line would be said there.
    const wxString name = channel.GetName();
    // An existing panel counts as automatic as well, for a channel that is joined again. This has
    // to be asked before AddChatPanel below, which would itself make the panel.
    const bool is_automatic = settings().GetChannelJoinIndex(name) >= 0 || GetChannelChatPanel(name);
    // This is the panel chosen on the chat page, even while another page is in front.
    const ChatPanel* chat = m_chat_tab->GetActiveChatPanel();
    // The server's panel doesn't count as a chat, so an automatic channel may replace it.
    const bool is_in_chat = chat && !chat->IsServerPanel();
    // For a channel that he didn't ask for: a player who reads another channel without writing
    // keeps it if the join is automatic, but is taken to the new one if it isn't. While he writes,
    // neither moves him.
    const bool comes_forward = is_wanted || !(IsPlayerWriting(*this) || (is_automatic && is_in_chat));
    if (comes_forward)
        SelectPage(*m_tabs, m_chat_tab);
    m_chat_tab->AddChatPanel(channel, comes_forward);
}

ChatPanel* MainWindow::GetActiveChatPanel() const
{
    // The multiplayer page has a chat of its own, so two pages can supply the active one.
    if (m_tabs->GetCurrentPage() == m_join_tab)
        return m_join_tab->GetActiveChatPanel();
    return m_tabs->GetCurrentPage() == m_chat_tab ? m_chat_tab->GetActiveChatPanel() : nullptr;
}

ChatPanel* MainWindow::GetChannelChatPanel(const wxString& name) const
{
    return m_chat_tab->GetChannelChatPanel(name);
}

// The leading :: picks the free function; without it the name would mean this method, which takes
// no argument.
void MainWindow::AskForAttention()
{
    ::AskForAttention(*this);
}

bool MainWindow::IsActive()
{
    // wxWidgets goes by the focus alone, of whose loss it may hear later.
    return !IsIconized() && wxFrame::IsActive();
}

void MainWindow::ShowChannelChooser()
{
    // A chooser that is open keeps its list, and nothing is requested again.
    if (m_channel_chooser && m_channel_chooser->IsShown())
        return;
    if (!m_ui.IsConnected())
    {
        ShowModalMessageBox(OWNER_LOBBY, _("You need to be connected to server to view channel list"),
                            _("Not connected"), wxOK | wxICON_INFORMATION);
        return;
    }
    // Made before the main window is on the screen, it would open in the corner.
    if (!m_channel_chooser)
        m_channel_chooser = new ChannelChooserDialog(this, wxID_ANY, _("Choose channels to join"));
    // The dialog is kept and used again, so the old list must go before the new one is requested.
    // The answers come one by one through OnChannelList.
    m_channel_chooser->ClearChannels();
    m_ui.GetServer().RequestChannels();
    m_channel_chooser->Show();
}

void MainWindow::OnChannelList(const wxString& channel, int user_count, const wxString& topic)
{
    // The chooser is made at its first use; channels that are reported before that are dropped.
    if (m_channel_chooser)
        m_channel_chooser->AddChannel(channel, user_count, topic);
}

void MainWindow::OnAutojoinChannels()
{
    // Two of them would overwrite each other's list.
    if (m_autojoin_dialog && m_autojoin_dialog->IsShown())
        return m_autojoin_dialog->Raise();
    // Each opening makes a new dialog. The weak reference turns null when the old one is
    // destroyed, so the test above doesn't touch a deleted window.
    m_autojoin_dialog = new AutojoinChannelDialog(this);
    m_autojoin_dialog->Show();
}

void MainWindow::ShowSettingsEditor()
{
    // Two of them would share one working copy. One that is hidden has been closed, and is about to go.
    if (m_editor_frame && m_editor_frame->IsShown())
        return m_editor_frame->Raise();
    m_editor_frame = new settings_frame(this);
    m_editor_frame->Bind(LibraryFoundEvt, [this](wxCommandEvent&) { m_ui.ReloadGarvik(); });
    m_editor_frame->Show();
}

void MainWindow::OnQuit(wxCloseEvent& event)
{
    // Without Skip the default handler wouldn't run and the window would stay open. It runs after
    // this method returns, so the editor hears of the end while the window still exists.
    event.Skip();
    if (m_editor_frame && m_editor_frame->IsShown())
        m_editor_frame->OnLobbyExit();
}

void MainWindow::ShowOptionsPage(OptionsPage page)
{
    SelectPage(*m_tabs, m_options_tab);
    m_options_tab->SelectPage(page);
}

void MainWindow::OnGarvikReloaded()
{
    LOG_ENTRY();
    wxLogMessage("Reloading join tab");
    GetJoinTab().OnGarvikReloaded();
    wxLogMessage("Join tab updated");
    wxLogMessage("Reloading Singleplayer tab");
    // Does nothing as long as the pages of that tab haven't been made.
    GetSinglePlayerTab().OnGarvikReloaded();
    wxLogMessage("Singleplayer tab updated");
    GetReplayTab().OnGarvikReloaded();
}

void MainWindow::SetTabIcons()
{
    const std::pair<wxWindow*, const char*> icons[] = {
        {m_chat_tab, "pages/chat.png"},       {m_join_tab, "pages/multiplayer.png"},
        {m_sp_tab, "pages/singleplayer.png"}, {m_options_tab, "pages/options.png"},
        {m_replay_tab, "pages/replays.png"},  {m_torrent_tab, "pages/downloads.png"}};
    // The pages are looked up by window, so this list needn't follow the order of the tabs. An
    // empty bitmap removes a picture, which lets the method be called again after the setting has
    // changed.
    for (const auto& [page, picture] : icons)
        m_tabs->SetPageBitmap(m_tabs->GetPageIndex(page),
                              settings().GetUseTabIcons() ? ResourceBitmap(picture) : wxBitmap());
    Refresh();
}
