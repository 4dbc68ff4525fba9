/*
 * Builds the panel of a chat and keeps its look, its log and the icon on its tab up to date. Each
 * public constructor lets the private one set the shared state, stores the object to be shown and
 * then calls Complete, which creates the controls and opens the log. Only a channel gets a nick
 * list, beside the chat in a splitter. Later changes to the look are noticed while idle, by
 * comparing versions, and news reaches the tab through RaiseIconHighlight.
 */
#include "chat/chat_panel.h"

#include "base/checks.h"
#include "battle/battle.h"
#include "chat/chat_log.h"
#include "chat/chat_look.h"
#include "chat/chat_output.h"
#include "chat/chat_panel_ids.h"
#include "chat/nick_list_ctrl.h"
#include "common/writing_line.h"
#include "controls/art/icon_image_list.h"
#include "controls/aui_manager.h"
#include "controls/text_ctrl_hist.h"
#include "lobby/channel.h"
#include "lobby/server.h"
#include "lobby/user.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/aui/auibook.h>
#include <wx/bmpbuttn.h>
#include <wx/datetime.h>
#include <wx/sizer.h>
#include <wx/splitter.h>

// In a channel the input line and the buttons sit in an inner panel, yet their command events
// arrive here, because such events climb from parent to parent until handled. The timer was made
// without an id of its own, hence wxID_ANY.
wxBEGIN_EVENT_TABLE(ChatPanel, wxPanel)
    EVT_TEXT_ENTER(ID_INPUT, ChatPanel::OnSay)
    EVT_BUTTON(ID_SEND, ChatPanel::OnSay)
    EVT_TEXT_PASTE(ID_INPUT, ChatPanel::OnPaste)
    EVT_BUTTON(ID_CHANNEL_OPTIONS, ChatPanel::OnChanOpts)
    EVT_TIMER(wxID_ANY, ChatPanel::OnRefreshTimer)

    EVT_MENU(ID_TOGGLE_APPEND, ChatPanel::OnMenuToggleAppend)
    EVT_MENU(wxID_COPY, ChatPanel::OnMenuCopy)
    EVT_MENU(ID_CHANNEL_LEAVE, ChatPanel::OnChannelMenuLeave)
    EVT_MENU(ID_CHANNEL_JOIN_LEAVE, ChatPanel::OnChannelJoinLeaveToggle)
    EVT_MENU(ID_CHANNEL_AUTO_JOIN, ChatPanel::OnChannelAutoJoin)
    EVT_MENU(ID_CHANNEL_INFO, ChatPanel::OnChannelMenuInfo)
    EVT_MENU(ID_CHANNEL_TOPIC, ChatPanel::OnChannelMenuTopic)
    EVT_MENU(ID_CHANNEL_MESSAGE, ChatPanel::OnChannelMenuMessage)
    EVT_MENU(ID_CHANNEL_LOCK, ChatPanel::OnChannelMenuLock)
    EVT_MENU(ID_CHANNEL_UNLOCK, ChatPanel::OnChannelMenuUnlock)
    EVT_MENU(ID_CHANNEL_REGISTER, ChatPanel::OnChannelMenuRegister)
    EVT_MENU(ID_CHANNEL_UNREGISTER, ChatPanel::OnChannelMenuUnregister)
    EVT_MENU(ID_CHANNEL_SPAM_ON, ChatPanel::OnChannelMenuSpamOn)
    EVT_MENU(ID_CHANNEL_SPAM_OFF, ChatPanel::OnChannelMenuSpamOff)
    EVT_MENU(ID_CHANNEL_SPAM_IS_ON, ChatPanel::OnChannelMenuSpamIsOn)
    EVT_MENU(ID_CHANNEL_MUTELIST, ChatPanel::OnChannelMenuShowMutelist)

    EVT_MENU(ID_SERVER_DISCONNECT, ChatPanel::OnServerMenuDisconnect)
    EVT_MENU(ID_SERVER_RECONNECT, ChatPanel::OnServerMenuReconnect)
    EVT_MENU(ID_SERVER_REMOVE, ChatPanel::OnServerMenuRemove)
    EVT_MENU(ID_SERVER_CHANGE_PASSWORD, ChatPanel::OnServerMenuChangePassword)
    EVT_MENU(ID_SERVER_SET_ACCESS, ChatPanel::OnServerMenuSetAccess)
    EVT_MENU(ID_SERVER_BROADCAST, ChatPanel::OnServerMenuBroadcast)

    EVT_MENU(ID_USER_OPEN_CHAT, ChatPanel::OnUserMenuOpenChat)
    EVT_MENU(ID_USER_JOIN_SAME, ChatPanel::OnUserMenuJoinSame)
    EVT_MENU(ID_USER_SLAP, ChatPanel::OnUserMenuSlap)
    EVT_MENU(ID_USER_MUTE, ChatPanel::OnUserMenuMute)
    EVT_MENU(ID_USER_UNMUTE, ChatPanel::OnUserMenuUnmute)
    EVT_MENU(ID_USER_KICK, ChatPanel::OnUserMenuKick)
    EVT_MENU(ID_USER_ADD_TO_GROUP, ChatPanel::OnUserMenuAddToGroup)
    EVT_MENU(ID_USER_OP, ChatPanel::OnUserMenuOp)
    EVT_MENU(ID_USER_DEOP, ChatPanel::OnUserMenuDeop)
    EVT_MENU(ID_MODERATOR_INGAME, ChatPanel::OnUserMenuModeratorIngame)
    EVT_MENU(ID_MODERATOR_GET_IP, ChatPanel::OnUserMenuModeratorGetIP)
    EVT_MENU(ID_MODERATOR_KICK, ChatPanel::OnUserMenuModeratorKick)
    EVT_MENU(ID_MODERATOR_BAN, ChatPanel::OnUserMenuModeratorBan)
    EVT_MENU(ID_MODERATOR_UNBAN, ChatPanel::OnUserMenuModeratorUnban)
    EVT_MENU(ID_MODERATOR_MUTE, ChatPanel::OnUserMenuModeratorMute)
    EVT_MENU(ID_MODERATOR_MUTE_5, ChatPanel::OnUserMenuModeratorMute5)
    EVT_MENU(ID_MODERATOR_MUTE_10, ChatPanel::OnUserMenuModeratorMute10)
    EVT_MENU(ID_MODERATOR_MUTE_30, ChatPanel::OnUserMenuModeratorMute30)
    EVT_MENU(ID_MODERATOR_MUTE_120, ChatPanel::OnUserMenuModeratorMute120)
    EVT_MENU(ID_MODERATOR_MUTE_DAY, ChatPanel::OnUserMenuModeratorMuteDay)
    EVT_MENU(ID_MODERATOR_UNMUTE, ChatPanel::OnUserMenuModeratorUnmute)
    EVT_MENU(ID_MODERATOR_RING, ChatPanel::OnUserMenuModeratorRing)
wxEND_EVENT_TABLE()

namespace
{
/// How much higher the input line is than its letters.
constexpr int input_padding = 10;

/// The tab's icon of each kind for the levels of news; 0 where a kind has none.
constexpr int news_icons[][3] = {
    {6, 4, 8},  // channel: talk, members, server
    {0, 0, 10}, // server
    {7, 5, 9},  // private chat
    {0, 0, 0},  // battle
};
/// The same without news.
constexpr int plain_icons[] = {2, 1, 3, 0};
} // namespace

// Unless the kind is a battle, the parent must really be the notebook, as the cast doesn't check
// it. GetPlainIcon reads m_kind, which works because m_kind is declared, and so initialised,
// before m_icon_state.
ChatPanel::ChatPanel(wxWindow* parent, Ui& ui, ChatPanelKind kind, wxImageList* tab_icons)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL | wxBORDER_NONE),
      m_kind(kind),
      m_ui(ui),
      m_tabs(kind == KindBattle ? nullptr : static_cast<wxAuiNotebook*>(parent)),
      m_tab_icons(tab_icons),
      m_icon_state(GetPlainIcon()),
      m_refresh_timer(this)
{
}

ChatPanel::ChatPanel(wxWindow* parent, Ui& ui, Channel& channel, wxImageList* tab_icons)
    : ChatPanel(parent, ui, KindChannel, tab_icons)
{
    LOG_ENTRY("wxWindow* parent, Channel& chan");
    m_channel = &channel;
    channel.panel = this;
    // Comes after the channel is stored, because opening the log reads the channel's name through
    // m_channel.
    Complete("chatpanel-channel-" + channel.GetName());
}

ChatPanel::ChatPanel(wxWindow* parent, Ui& ui, Server& server, wxImageList* tab_icons)
    : ChatPanel(parent, ui, KindServer, tab_icons)
{
    LOG_ENTRY("wxWindow* parent, Server& serv");
    m_server = &server;
    server.server_panel = this;
    Complete("chatpanel-server");
}

ChatPanel::ChatPanel(wxWindow* parent, Ui& ui, User& user, wxImageList* tab_icons)
    : ChatPanel(parent, ui, KindPrivate, tab_icons)
{
    m_user = &user;
    user.chat_panel = this;
    Complete("chatpanel-pm-" + user.GetNick());
}

ChatPanel::ChatPanel(wxWindow* parent, Ui& ui, Battle& battle) : ChatPanel(parent, ui, KindBattle, nullptr)
{
    LOG_ENTRY("wxWindow* parent, Battle& battle");
    m_battle = &battle;
    // A nick is entered as its own replacement, so that the beginning of a name can be completed
    // to the whole.
    for (const User& user : battle)
        m_completion.AddMapping(user.GetNick(), user.GetNick());
    Complete("");
}

// The shared end of the public constructors. An empty caption, as the battle chat passes, leaves
// the panel unregistered.
void ChatPanel::Complete(const wxString& pane_caption)
{
    if (!pane_caption.empty())
        RegisterPane(*this, pane_caption);
    CreateControls();
    OpenLog();
}

// The objects may live on, so their pointers back to this panel are cleared. Each is compared
// first: if another panel has taken the object over in the meantime, its link must stay.
ChatPanel::~ChatPanel()
{
    if (m_channel && m_channel->panel == this)
        m_channel->panel = nullptr;
    if (m_server && m_server->server_panel == this)
        m_server->server_panel = nullptr;
    if (m_user && m_user->chat_panel == this)
        m_user->chat_panel = nullptr;
}

void ChatPanel::CreateControls()
{
    LOG_ENTRY();
    auto* all = new wxBoxSizer(wxHORIZONTAL);
    if (m_kind == KindChannel)
    {
        auto* splitter =
            new wxSplitterWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxSP_LIVE_UPDATE, "splitter");
        // When the window changes its width, nine tenths of the difference go to the chat and one
        // tenth to the nick list.
        splitter->SetSashGravity(0.9);
        splitter->SetMinimumPaneSize(30);
        auto* chat = new wxPanel(splitter);
        chat->SetSizer(CreateChat(chat));
        // A negative position counts from the right edge, so the nick list starts about 238 pixels
        // wide whatever the width of the window.
        splitter->SplitVertically(chat, CreateNickList(splitter), -238);
        all->Add(splitter, 1, wxEXPAND | wxALL, 2);
    }
    else
        all->Add(CreateChat(this), 1, wxEXPAND | wxALL, 2);
    SetSizer(all);
    LeadWritingTo([this] { return m_input; }, *this);

    m_completion.AddMapping("lol", "Laughing out loud");
    m_completion.AddMapping("wb", "Welcome back");
    m_completion.AddMapping("hf", "Have Fun!");
    m_completion.AddMapping("glhf", "Good luck, have Fun!");
}

// The parent is the panel itself or, in a channel, the left pane of the splitter. The returned
// sizer is not set here; the caller places it.
wxSizer* ChatPanel::CreateChat(wxWindow* parent)
{
    m_output = new ChatOutput(parent, ID_OUTPUT);
    m_output->OnURLClick = [this](const wxString& link) { OnLinkEvent(link); };
    m_output->Bind(wxEVT_RIGHT_DOWN, &ChatPanel::OnMouseDown, this);
    m_input = new wxTextCtrlHist(m_completion, parent, ID_INPUT);
    m_input->Bind(wxEVT_KEY_DOWN, &ChatPanel::OnKeyInInput, this);
    // Touches both the output and the input, so it can't be called before the two exist.
    UseLook();

    // Buttons are higher by themselves than the line of text beside them.
    const wxSize any_height(-1, 1);
    auto* input_row = new wxBoxSizer(wxHORIZONTAL);
    if (m_kind == KindChannel)
    {
        m_output->SetToolTip(TooltipIfEnabled(_("right click for options (like autojoin)").wc_str()));
        auto* options = new wxBitmapButton(parent, ID_CHANNEL_OPTIONS, icons().GetBitmap(icons().ICON_CHANNEL_OPTIONS),
                                           wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
        // The width of -1 stays the natural one, while the least height of 1 replaces the button's
        // own. The input line thus decides how high the row is, and wxEXPAND stretches the button
        // to that height.
        options->SetMinSize(any_height);
        input_row->Add(options, 0, wxEXPAND);
    }
    input_row->Add(m_input, 1, wxEXPAND);
    auto* send = new wxButton(parent, ID_SEND, _("Send"));
    send->SetMinSize(any_height);
    input_row->Add(send, 0, wxEXPAND);

    auto* rows = new wxBoxSizer(wxVERTICAL);
    rows->Add(m_output, 1, wxEXPAND);
    rows->Add(input_row, 0, wxEXPAND | wxTOP, 2);
    return rows;
}

wxWindow* ChatPanel::CreateNickList(wxWindow* parent)
{
    auto* pane = new wxPanel(parent);
    // Made before the list, which is given a bare pointer to it; the panel keeps the ownership.
    m_user_menu = std::make_unique<QN_GENERIC::UserMenu<ChatPanel>>(this);
    m_nicklist = new NickListCtrl(pane, true, m_user_menu.get(), true, "NickListCtrl", true);
    m_nicklist->Bind(wxEVT_CONTEXT_MENU,
                     [this](wxContextMenuEvent& event)
                     {
                         // The entries depend on who is selected, so they are filled in just
                         // before the menu is needed, and not at all when nobody is.
                         if (GetSelectedUser())
                             FillNickListMenu();
                         // Lets the event go on to the list's own handling, which would otherwise
                         // never see it.
                         event.Skip();
                     });
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_nicklist, 1, wxEXPAND);
    pane->SetSizer(sizer);
    return pane;
}

// Runs very often, so it compares just two numbers until the look has really been reloaded.
void ChatPanel::OnInternalIdle()
{
    wxPanel::OnInternalIdle();
    if (m_look_version != chatlook().GetVersion())
        UseLook();
}

// Used for the first styling as well as for later ones. Noting the version here keeps the next
// idle call from doing the same work again. The input's least height follows the larger of two
// measurements: letters of 16 and 18 pixels give 18 + 10 = 28.
void ChatPanel::UseLook()
{
    m_look_version = chatlook().GetVersion();
    m_output->UseLook();
    m_input->SetBackgroundColour(chatlook().background);
    m_input->SetForegroundColour(chatlook().normal);
    m_input->SetFont(chatlook().font);
    // The toolkit finds it higher or lower by chance.
    m_input->SetMinSize({-1, std::max(GetCharHeight(), m_input->GetCharHeight()) + input_padding});
    // The new least height shows only after the sizer has run again. The input's parent is asked,
    // since in a channel the sizer that holds the input belongs to the inner panel.
    m_input->GetParent()->Layout();
}

// Calling it again replaces the former log object, which is destroyed then.
void ChatPanel::OpenLog()
{
    m_log = std::make_unique<ChatLog>(m_ui.GetServerName(), GetLogName());
}

// Channel and private chats take the name from the attached object, which must not be null here. A
// battle's name carries the current time to the second, so that successive battles get separate
// names.
wxString ChatPanel::GetLogName() const
{
    switch (m_kind)
    {
    case KindChannel:
        return _("channel_") + m_channel->GetName();
    case KindServer:
        return "_SERVER";
    case KindPrivate:
        return m_user->GetNick();
    default:
        return "_BATTLE_" + wxDateTime::Now().Format("%Y_%m_%d__%H_%M_%S");
    }
}

wxString ChatPanel::GetChatTypeStr() const
{
    switch (m_kind)
    {
    case KindChannel:
        return _("channel");
    case KindServer:
        return _("server");
    case KindBattle:
        return _("battle");
    default:
        return "ROOMTYPE FIXME";
    }
}

bool ChatPanel::IsOk() const
{
    return m_channel || m_server || m_user || m_battle;
}

const User* ChatPanel::GetSelectedUser() const
{
    return m_nicklist ? m_nicklist->GetSelectedData() : nullptr;
}

User& ChatPanel::GetMe() const
{
    return m_ui.GetServer().GetMe();
}

wxTextCtrl* ChatPanel::GetInputLine() const
{
    return m_input;
}

void ChatPanel::FocusInputBox()
{
    m_input->SetFocus();
}

void ChatPanel::SortNickList()
{
    if (m_nicklist)
        m_nicklist->SortList();
}

void ChatPanel::UpdateNicklistHighlights()
{
    if (m_nicklist)
        m_nicklist->RefreshVisibleItems();
}

// The table is indexed by the kind and relies on the order of ChatPanelKind: a channel gives 2, a
// server 1, a private chat 3 and a battle 0.
int ChatPanel::GetPlainIcon() const
{
    return plain_icons[m_kind];
}

// The icon numbers double as ranks, and the icon only ever rises here: a channel at 4 for members
// goes to 6 for talk, and later news of members leaves it at 6. A kind without an icon for the
// level has 0, which never exceeds the present state. Battles have no tab, and the active panel
// needs no sign.
void ChatPanel::RaiseIconHighlight(NewsLevel level)
{
    const int icon = news_icons[m_kind][level];
    if (!m_tabs || m_icon_state >= icon || m_ui.GetActiveChatPanel() == this)
        return;
    const int page = m_tabs->GetPageIndex(this);
    if (page == wxNOT_FOUND)
        return;
    // Stored only once the page is known, so that the state isn't raised for an icon that couldn't
    // be shown.
    m_icon_state = icon;
    m_tabs->SetPageBitmap(page, m_tab_icons->GetBitmap(icon));
}
