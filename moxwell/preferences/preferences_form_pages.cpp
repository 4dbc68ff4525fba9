#include "moxwell/chat/highlighting_form.h"
#include "moxwell/colors/colors_preference.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/page_box.h"
#include "moxwell/misc/sites.h"
#include "moxwell/preferences/orvel_settings_profile_form.h"
#include "moxwell/preferences/preferences_form.h"
#include "moxwell/preferences/record_keys.h"
#include "moxwell/preferences/themes.h"
#include "moxwell/scripts/hooks.h"
#include "moxwell/scripts/python_script_debug_form.h"
#include "moxwell/windows/ignore_list_form.h"
#include "moxwell/windows/notifications_form.h"
#include "moxwell/windows/perform_form.h"
#include "moxwell/windows/tips_form.h"

namespace
{
/// Check boxes bring some room of their own.
constexpr int OptionGap = 2;
constexpr int ChatLogsLimitStep = 100;
constexpr int TabPadding = 38;
constexpr int MaxPort = 65535;

using Option = TPreferencesForm::Option;

constexpr Option ServerOptions[] = {
    {"CheckBox10", "Connect to backup host if primary fails", &TPreferences::ReconnectToBackup},
    {"CheckBox2", "Connect on startup", &TPreferences::ConnectOnStartup},
    {"CheckBox7", "Join #main once connected (recommended)", &TPreferences::JoinMainChannel},
};

constexpr Option ProgramOptions[] = {
    {"UseLogonFormCheckBox", "Use logon form", &TPreferences::UseLogonForm},
    {"EnableOrvelDownloaderCheckBox", "Enable Orvel Downloader", &TPreferences::EnableOrvelDownloader},
    {"CheckForNewVersionCheckBox", "Auto update lobby to latest beta", &TPreferences::CheckForNewVersion},
    {"CheckBox9", "Use sound notifications", &TPreferences::UseSoundNotifications},
    {"CheckBox8", "Enable logging", &TPreferences::SaveLogs},
};

constexpr Option InterfaceOptions[] = {
    {"CheckBox1", "Timestamp events", &TPreferences::TimeStamps},
    {"CheckBox3", "Filter join/left messages", &TPreferences::FilterJoinLeftMessages},
    {"FilterBattleJoinLeftCheckBox", "Filter battle join/left messages", &TPreferences::FilterBattleJoinLeftMessages},
    {"CheckBox4", "Show country flags", &TPreferences::ShowFlags},
    {"CheckBox5", "Mark unknown maps/mods", &TPreferences::MarkUnknownMapsNMods},
    {"CheckBox6", "Use taskbar button for each form (requires restart)", &TPreferences::TaskbarButtons},
    {"WarnNATCheckBox", "Display warning icons on battles using NAT traversing",
     &TPreferences::WarnIfUsingNATTraversing},
    {"AutoFocusOnPMCheckBox", "Automatically switch focus to new private messages", &TPreferences::AutoFocusOnPM},
    {"DisableAllSoundsCheckBox", "Disable all sounds", &TPreferences::DisableAllSounds},
    {"SortLocalCheckBox", "Sort the $local player list", &TPreferences::SortLocal},
};

TServerListItem ListedServer(const wxString& role, const Endpoint& endpoint)
{
    const HostAndPort server = FindEndpoint(endpoint);
    return {role + " (" + server.host + ")", server.host, wxString() << server.port};
}

/// A page that is filled by one group. Returns what takes the group's controls.
wxWindow* NewGroupPage(wxNotebook* pages, const wxString& caption, const wxString& title)
{
    wxPanel* page = NewTabSheet(pages, caption + "Page", caption);
    wxPanel* group = NewGroupBox(page, caption + "GroupBox", title);
    wxWindow* inside = NewPageBox(group, caption + "ScrollBox");
    SetContent(group, Column({Grow(inside)}), 1);
    SetContent(page, Column({Grow(group)}));
    return inside;
}

/// The toolkit asks only for the width of the pages, and hides the last tabs behind arrows.
void MakeRoomForAllTabs(wxNotebook& pages)
{
    int width = 0;
    for (size_t page = 0; page < pages.GetPageCount(); ++page)
        width += pages.GetTextExtent(pages.GetPageText(page)).x + pages.FromDIP(TabPadding);
    pages.SetMinSize({width, wxDefaultCoord});
}

wxSizer* NewProgramButtons(wxWindow* parent)
{
    const std::tuple<const char*, const char*, void (*)()> buttons[] = {
        {"HighlightingButton", "Highlighting ...", [] { HighlightingForm->ShowModal(); }},
        {"NotificationsButton", "Notifications ...", [] { NotificationsForm->ShowModal(); }},
        {"IgnoreListButton", "Ignore list ...", [] { IgnoreListForm->ShowModal(); }},
        {"GameSettingsButton", "Game settings", &TPreferencesForm::GameSettingsButtonClick},
        {"KeyEditorButton", "Selection key editor", &TPreferencesForm::KeyEditorButtonClick},
        {"ColorsButton", "Colors and font ...", [] { ColorsPreference->ShowModal(); }},
        {"ManageGroupsButton", "Manage groups ...", &TPreferencesForm::ManageGroupsButtonClick},
        {"TipsButton", "Tips ...", [] { TipsForm->ShowTipsOfCategory(TipCategory::General, true); }},
        {"OrvelSettingsProfilesButton", "Orvel Settings profiles", [] { OrvelSettingsProfileForm->ShowModal(); }},
        {"ResetRegistryButton", "Reset registry data", &TPreferencesForm::ResetRegistryButtonClick},
    };
    auto* grid = new wxGridSizer(2, layout_gap, layout_gap);
    for (const auto& [name, caption, action] : buttons)
        grid->Add(NewButton(parent, name, caption, action), wxSizerFlags().Expand());
    return grid;
}

wxButton* NewHookButton(wxWindow* parent, const wxString& name, const wxString& caption, ScriptHook hook)
{
    return NewButton(parent, name, caption, [hook] { CallScriptHook(hook); });
}
} // namespace

TPreferencesForm::TPreferencesForm()
    : Form("PreferencesForm", "Preferences", wxDefaultSize, fixed),
      ServerList{ListedServer("Official host", Endpoints::OfficialServer),
                 ListedServer("Backup server #1", Endpoints::BackupServer1),
                 ListedServer("Backup server #2", Endpoints::BackupServer2),
                 {"Local server (localhost)", "localhost", "8200"}}
{
    PageControl = NewTabControl(this, "PageControl");
    CreateServerPage();
    CreateAccountPage();
    CreateProgramPage();
    CreateInterfacePage();
    CreateHttpPage();
    CreateSkinsPage();
    CreateScriptsPage();
    MakeRoomForAllTabs(*PageControl);
    for (wxTextCtrl* edit : {ServerAddressEdit, ServerPortEdit, UsernameEdit, PasswordEdit})
        edit->SetMaxLength(MaxShortText);

    wxButton* cancel =
        NewButton(this, "CancelAndCloseButton", "Cancel and close", [this] { CancelAndCloseButtonClick(); });
    ApplyAndCloseButton =
        NewButton(this, "ApplyAndCloseButton", "Apply and close", [this] { ApplyAndCloseButtonClick(); });
    SetContent(this, Column({Grow(PageControl), Row({Spring(), cancel, ApplyAndCloseButton})}, layout_margin));
}

wxCheckBox* TPreferencesForm::NewOption(wxWindow* parent, const wxString& name, const wxString& caption,
                                        bool TPreferences::*field)
{
    return m_options.emplace_back(NewCheckBox(parent, name, caption), field).first;
}

wxTextCtrl* TPreferencesForm::NewOptionEdit(wxWindow* parent, const wxString& name, wxString TPreferences::*field,
                                            long style)
{
    return m_option_edits.emplace_back(NewEdit(parent, name, 20, {}, style), field).first;
}

std::vector<LayoutItem> TPreferencesForm::NewOptions(wxWindow* parent, std::span<const Option> options)
{
    std::vector<LayoutItem> boxes;
    for (const Option& option : options)
        boxes.push_back(NewOption(parent, option.name, option.caption, option.field));
    return boxes;
}

void TPreferencesForm::CreateServerPage()
{
    m_server_menu = NewPopupMenu(this, "ServerPopupMenu", [this] { PopulateServerMenu(); });
    wxWindow* page = NewGroupPage(PageControl, "Server", "Server settings");
    ServerAddressEdit = NewEdit(page, "ServerAddressEdit", 20, [this] { ShowRememberedPassword(); });
    wxButton* servers = NewButton(page, "ServerAddressButton", "...", {}, wxBU_EXACTFIT);
    ComponentOf(servers).OnClick = [this, servers] { PopUpServerMenu(*servers); };
    ServerPortEdit = NewEdit(page, "ServerPortEdit", 20, [this] { ShowRememberedPassword(); });
    SetContent(page, Column({Fields({{NewLabel(page, "ServerAddressLabel", "Server address:"),
                                      Row({Grow(ServerAddressEdit), servers})},
                                     {NewLabel(page, "ServerPortLabel", "Server port:"), Narrow(ServerPortEdit)}}),
                             Column(NewOptions(page, ServerOptions), OptionGap),
                             Narrow(NewButton(page, "JvXPButton1", "Perform ...", [] { PerformForm->ShowModal(); }))},
                            layout_margin));
}

void TPreferencesForm::CreateAccountPage()
{
    wxWindow* page = NewGroupPage(PageControl, "Account", "Account details");
    UsernameEdit = NewEdit(page, "UsernameEdit", 20, [this] { LadderPasswordEdit->Clear(); });
    PasswordEdit = NewEdit(
        page, "PasswordEdit", 20, [this] { PasswordEdited = true; }, wxTE_PASSWORD);
    LadderPasswordEdit = NewEdit(page, "LadderPasswordEdit", 20, {}, wxTE_PASSWORD);
    LadderPasswordEdit->Disable();
    ChangeLadderPasswordButton =
        NewButton(page, "ChangeLadderPasswordButton", "Edit", &ChangeLadderPasswordButtonClick);
    wxCheckBox* remember =
        NewOption(page, "RememberPasswordsCheckBox", "remember passwords", &TPreferences::RememberPasswords);
    wxButton* create =
        NewButton(page, "RegisterAccountButton", "Create new account", [this] { RegisterAccountButtonClick(); });
    RegisterLadderAccountButton =
        NewButton(page, "RegisterLadderAccountButton", "Create new ladder account", &RegisterLadderAccountButtonClick);

    SetContent(page, Column({Fields({{NewLabel(page, "UsernameLabel", "Username:"), UsernameEdit},
                                     {NewLabel(page, "PasswordLabel", "Password:"), PasswordEdit},
                                     {NewLabel(page, "LadderPasswordLabel", "Ladder password :"),
                                      Row({Grow(LadderPasswordEdit), ChangeLadderPasswordButton})},
                                     {LayoutItem(), remember}}),
                             Row({create, RegisterLadderAccountButton})},
                            layout_margin));
}

void TPreferencesForm::CreateProgramPage()
{
    wxWindow* page = NewGroupPage(PageControl, "Program", "Program settings");
    m_tab_styles = {NewRadioButton(page, "RadioButton4", "tabs", {}, wxRB_GROUP),
                    NewRadioButton(page, "RadioButton5", "buttons"),
                    NewRadioButton(page, "RadioButton6", "flat buttons")};
    SetContent(page, Column({Row({NewLabel(page, "TabStyleLabel", "Tab style:"), m_tab_styles[TabStyleTabs],
                                  m_tab_styles[TabStyleButtons], m_tab_styles[TabStyleFlatButtons]}),
                             Column(NewOptions(page, ProgramOptions), OptionGap), NewProgramButtons(page)},
                            layout_margin));
}

void TPreferencesForm::CreateInterfacePage()
{
    wxWindow* page = NewGroupPage(PageControl, "Interface", "Interface preferences");
    std::vector<LayoutItem> rows = NewOptions(page, InterfaceOptions);
    DisplayQuickJoinPanelCheckBox = NewOption(page, "DisplayQuickJoinPanelCheckBox", "Display Quick join panel",
                                              &TPreferences::DisplayQuickJoinPanel);
    rows.push_back(DisplayQuickJoinPanelCheckBox);
    rows.push_back(NewOption(page, "AutoCompletionCurrentChannelCheckBox",
                             "Auto-completion from current channel's players list",
                             &TPreferences::AutoCompletionFromCurrentChannel));

    // As wide as its longest caption, or the slider would move under the mouse that drags it.
    ChatLogsLimitCheckBox =
        NewOption(page, "ChatLogsLimitCheckBox", "Limit chat logs to 3000 lines ", &TPreferences::LimitChatLogs);
    ChatLogsLimitCheckBox->SetMinSize(ChatLogsLimitCheckBox->GetBestSize());
    ChatLogsLimitTracker = NewTrackBar(page, "ChatLogsLimitTracker", MinChatLogsLimit, MaxChatLogsLimit,
                                       [this] { ChatLogsLimitTrackerChange(); });
    ChatLogsLimitTracker->SetPageSize(ChatLogsLimitStep);
    rows.push_back(Row({ChatLogsLimitCheckBox, Grow(ChatLogsLimitTracker)}));

    rows.push_back(NewOption(page, "DisplayUnitsIconsAndNamesCheckBox",
                             "Load units icons and names when joining (slower)",
                             &TPreferences::DisplayUnitsIconsAndNames));
    rows.push_back(NewOption(page, "UploadReplayCheckBox", "Ask what to do with replays after each battle",
                             &TPreferences::AskUploadReplay));
    SetContent(page, Column(rows, OptionGap));
}

void TPreferencesForm::CreateHttpPage()
{
    wxWindow* page = NewGroupPage(PageControl, "HTTP", "Proxy settings");
    UseProxyCheckBox = NewOption(page, "UseProxyCheckBox", "Use proxy", &TPreferences::UseProxy);
    ComponentOf(UseProxyCheckBox).OnClick = [this] { UseProxyCheckBoxClick(); };
    ProxyPanel = NewPanel(page, "ProxyPanel");
    wxTextCtrl* address = NewOptionEdit(ProxyPanel, "ProxyEdit", &TPreferences::ProxyAddress);
    JvProxyPortEdit = NewSpinEdit(ProxyPanel, "JvProxyPortEdit", 0, MaxPort);
    SetContent(ProxyPanel,
               Fields({{NewLabel(ProxyPanel, "ProxyAddressLabel", "Address:"), address},
                       {NewLabel(ProxyPanel, "ProxyPortLabel", "Port:"), Narrow(JvProxyPortEdit)},
                       {NewLabel(ProxyPanel, "ProxyUserLabel", "Username:"),
                        NewOptionEdit(ProxyPanel, "ProxyUserEdit", &TPreferences::ProxyUsername)},
                       {NewLabel(ProxyPanel, "ProxyPassLabel", "Password:"),
                        NewOptionEdit(ProxyPanel, "ProxyPassEdit", &TPreferences::ProxyPassword, wxTE_PASSWORD)}}),
               0);
    SetContent(page, Column({UseProxyCheckBox, ProxyPanel}));
}

void TPreferencesForm::CreateSkinsPage()
{
    wxWindow* page = NewGroupPage(PageControl, "Skins", "Skin manager");
    std::vector<LayoutItem> types{NewLabel(page, "ThemeStyleLabel", "Theme style:")};
    for (const char* caption : {"None", "Windows", "TBX themes"})
    {
        const int type = static_cast<int>(m_theme_types.size());
        const auto choose = [this, type]
        {
            CurrentPreferences.ThemeType = type;
            ApplyCurrentThemeType();
        };
        m_theme_types.push_back(NewRadioButton(page, wxString("SpTBXRadioButton") << type + 1, caption, choose,
                                               type == ThemeTypeNone ? wxRB_GROUP : 0));
        types.push_back(m_theme_types.back());
    }
    ThemesComboBox = NewChoice(page, "ThemesComboBox", AvailableThemes(), [this] { ThemesComboBoxChange(); });
    SetContent(page, Column({Column(types, OptionGap),
                             Column({NewLabel(page, "ThemeLabel", "Choose TBX skin:"), Narrow(ThemesComboBox)})},
                            layout_margin));
}

void TPreferencesForm::CreateScriptsPage()
{
    wxWindow* page = NewGroupPage(PageControl, "Scripts", "Lobby scripts");
    wxCheckBox* enable = NewOption(page, "EnableScriptsCheckBox", "Enable scripts BETA (requires restart)",
                                   &TPreferences::ScriptsEnabled2);
    const auto show_console = [] { PythonScriptDebugForm->Present(); };
    wxSizer* buttons = Column({NewButton(page, "ScriptsDebugWindowBt", "Debug Window", show_console),
                               NewHookButton(page, "ScriptsReloadBt", "Reload scripts", ScriptHook::ReloadAll),
                               NewHookButton(page, "ScriptsLoadNewBt", "Load new scripts", ScriptHook::Load)});
    wxButton* advanced = NewHookButton(page, "ScriptsAdvancedOptionsBt", "Advanced options", ScriptHook::ShowOptions);
    advanced->Hide();
    SetContent(page, Column({enable, Narrow(Column({buttons, advanced}))}, layout_margin));
}
