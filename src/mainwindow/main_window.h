#pragma once

#include "controls/window_place.h"
#include "mainwindow/options_page.h"
#include "settingseditor/settings_frame.h"

#include <wx/aui/framemanager.h>
#include <wx/dialog.h>
#include <wx/frame.h>
#include <wx/weakref.h>

class Channel;
class ChannelChooserDialog;
class ChatPanel;
class MainChatTab;
class MainJoinBattleTab;
class MainOptionsTab;
class MainSinglePlayerTab;
class MainTorrentTab;
class ReplayTab;
class Ui;
class User;
class wxAuiNotebook;
class wxAuiNotebookEvent;
class wxBitmap;

/// The program's main window: the menus, and a notebook with the pages. It stores its place on the screen when it
/// goes, and with it the program ends.
class MainWindow : public wxFrame
{
public:
    enum Id
    {
        SettingsEditorId = 0,
        ConnectId = wxID_HIGHEST,
        DisconnectId,
        SaveOptionsId,
        JoinChannelId,
        ReloadId,
        ReportBugId,
        DocumentationId,
        PrivateChatId,
        NotebookId,
        VersionId,
        AutojoinId,
        LanguageId,
        ChannelListId,
        StartTorrentId,
        StopTorrentId,
    };

    explicit MainWindow(Ui& ui);
    ~MainWindow() override;

    MainChatTab& GetChatTab() const;
    MainJoinBattleTab& GetJoinTab() const;
    MainSinglePlayerTab& GetSinglePlayerTab() const;
    MainOptionsTab& GetOptionsTab() const;
    ReplayTab& GetReplayTab() const;
    MainTorrentTab& GetTorrentTab() const;

    /// With `focus` the player has asked for it. Else somebody has written to him: that turns no page while he is at
    /// work (see `IsPlayerAtWork`) or in another chat. Its tab shows it, and on other pages the title "Chat *".
    void OpenPrivateChat(User& user, bool focus = false);
    /// It comes to the front when the player has asked for it, or isn't writing. One that the program joins by itself
    /// takes him out of no other chat.
    void OpenChannelChat(Channel& channel, bool is_wanted);

    /// The chat that the player is looking at, or null.
    ChatPanel* GetActiveChatPanel() const;
    ChatPanel* GetChannelChatPanel(const wxString& name) const;

    /// Marks the window in the taskbar, unless the player is working in it.
    void AskForAttention();
    bool IsActive() override;

    void ShowChannelChooser();
    /// One channel of the server's list.
    void OnChannelList(const wxString& channel, int user_count, const wxString& topic);
    void OnAutojoinChannels();
    void ShowSettingsEditor();

    void ShowOptionsPage(OptionsPage page);
    /// Shows or hides the pictures on the tabs, as the settings say.
    void SetTabIcons();
    /// The pages that show maps and games look at them anew.
    void OnGarvikReloaded();

private:
    void BuildMenus();
    void BuildPages();
    void ChooseTorrentEntry();
    void OnPageChanged(wxAuiNotebookEvent& event);
    /// The player ends the program, by the menu or by the window's button.
    void OnQuit(wxCloseEvent& event);

    Ui& m_ui;
    WindowPlace m_place;
    wxAuiManager m_panes;
    wxAuiNotebook* m_tabs = nullptr;
    MainChatTab* m_chat_tab = nullptr;
    MainJoinBattleTab* m_join_tab = nullptr;
    MainSinglePlayerTab* m_sp_tab = nullptr;
    MainOptionsTab* m_options_tab = nullptr;
    ReplayTab* m_replay_tab = nullptr;
    MainTorrentTab* m_torrent_tab = nullptr;
    ChannelChooserDialog* m_channel_chooser = nullptr;
    wxWeakRef<wxDialog> m_autojoin_dialog;
    wxWeakRef<settings_frame> m_editor_frame;
};
