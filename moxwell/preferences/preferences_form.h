#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/logon/account_fields.h"

#include <span>
#include <utility>
#include <vector>

class wxNotebook;
class wxSpinCtrl;
struct LayoutItem;

/// A server that the "..." button of an address field offers.
struct TServerListItem
{
    wxString Caption;
    wxString Address;
    wxString Port;
};

/// The modal window in which the player edits `CurrentPreferences`, and the record's way to the registry and back.
class TPreferencesForm : public Form<wxDialog>
{
public:
    /// The pages of `PageControl`.
    enum Page
    {
        ServerPage,
        AccountPage,
        ProgramPage,
        InterfacePage,
        HttpPage,
        SkinsPage,
        ScriptsPage,
    };

    /// A check box and the field that it shows.
    struct Option
    {
        const char* name;
        const char* caption;
        bool TPreferences::*field;
    };

    TPreferencesForm();

    /// Modal.
    void ShowPage(Page page);

    // The registry. Whatever is missing there, or can't be read, stays as it is.

    /// Also reads `Colors` and `ChatFont`. Needs no window.
    static void ReadPreferencesRecordFromRegistry(TPreferences& record);
    /// What the windows keep, the team colours, and then `CurrentPreferences`. Once, when all windows exist.
    static void ReadPreferencesFromRegistry();
    /// Maximises the main window when it was left so.
    static void ApplyPostInitializationPreferences();
    static void WritePreferencesToRegistry();
    /// Only `CurrentPreferences`, and not after "Reset registry data".
    static void WriteRecordToRegistry();
    static void LoadDefaultBattlePreferencesFromRegistry();
    static void SaveDefaultBattlePreferencesToRegistry();

    /// "-SERVER": replaces the server in `CurrentPreferences` for this run. The stored account stays, unless the player
    /// chooses another.
    static void OverrideServer(const wxString& host, const wxString& port);
    /// What the account's server has answered. Stores the account, but no password that it has refused.
    static void NoteLogin(const TLogin& login, bool is_accepted);
    /// Not without name or password, nor after they were refused, until a login has been accepted.
    static bool CanLogInUnasked();
    /// Whether that server knows the account of `CurrentPreferences`. The servers of the list share their accounts.
    bool HasAccountAt(const wxString& host, const wxString& port) const;

    /// Copies the controls into the record, and lets the main window follow.
    void UpdatePreferencesTo(TPreferences& record);
    /// Shows the record: here, in the logon, highlights and ignore list windows, and in the main window.
    void UpdatePreferencesFrom(const TPreferences& record);
    /// The server has accepted the account of `CurrentPreferences`: shows and stores it.
    void FollowAccount();
    /// The server knows the account that is logged in by another name or password now.
    void ChangeLogin(wxString TLogin::*field, const wxString& value);

    void ApplyCurrentThemeType();
    static void ApplyCurrentTheme();

    /// Drops the menu of `ServerList` down below a button, of this window or of the logon window.
    void PopUpServerMenu(wxWindow& button);

    void ApplyAndCloseButtonClick();
    void CancelAndCloseButtonClick();
    void RegisterAccountButtonClick();
    static void ChangeLadderPasswordButtonClick();
    static void RegisterLadderAccountButtonClick();
    static void GameSettingsButtonClick();
    static void KeyEditorButtonClick();
    static void ManageGroupsButtonClick();
    static void ResetRegistryButtonClick();

    std::vector<TServerListItem> ServerList;

    // The controls that others reach. All of them, these too, are found by their component names.

    wxNotebook* PageControl = nullptr;
    wxTextCtrl* ServerAddressEdit = nullptr;
    wxTextCtrl* ServerPortEdit = nullptr;
    /// Another name empties `LadderPasswordEdit`.
    wxTextCtrl* UsernameEdit = nullptr;
    wxTextCtrl* PasswordEdit = nullptr;
    wxTextCtrl* LadderPasswordEdit = nullptr;
    wxButton* ChangeLadderPasswordButton = nullptr;
    wxButton* RegisterLadderAccountButton = nullptr;
    wxCheckBox* DisplayQuickJoinPanelCheckBox = nullptr;
    wxButton* ApplyAndCloseButton = nullptr;

private:
    void CreateServerPage();
    void CreateAccountPage();
    void CreateProgramPage();
    void CreateInterfacePage();
    void CreateHttpPage();
    void CreateSkinsPage();
    void CreateScriptsPage();
    /// These make a control that both transfers know.
    wxCheckBox* NewOption(wxWindow* parent, const wxString& name, const wxString& caption, bool TPreferences::*field);
    std::vector<LayoutItem> NewOptions(wxWindow* parent, std::span<const Option> options);
    wxTextCtrl* NewOptionEdit(wxWindow* parent, const wxString& name, wxString TPreferences::*field, long style = 0);

    void FormShow() override;
    void FormClose() override;
    void TakeOverEdits();
    void ShowInControls(const TPreferences& record);
    /// Anew each time: a script may have replaced the list.
    void PopulateServerMenu();
    void ChooseServer(const TServerListItem& server);
    AccountFields GetAccountFields() const;
    void ShowAccount(const TAccount& account);
    /// Unless the player has typed one.
    void ShowRememberedPassword();
    void UseProxyCheckBoxClick();
    void ChatLogsLimitTrackerChange();
    void ThemesComboBoxChange();
    void SelectTheme(const wxString& name);

    /// The password field holds what was typed, not the hash.
    bool PasswordEdited = false;
    bool ApplyRequested = false;
    /// What the player hasn't changed in the fields.
    TAccount m_shown_account;

    std::vector<std::pair<wxCheckBox*, bool TPreferences::*>> m_options;
    std::vector<std::pair<wxTextCtrl*, wxString TPreferences::*>> m_option_edits;
    /// By `TTabStyle` and by `TThemeType`.
    std::vector<wxRadioButton*> m_tab_styles;
    std::vector<wxRadioButton*> m_theme_types;
    wxMenu* m_server_menu = nullptr;
    wxCheckBox* ChatLogsLimitCheckBox = nullptr;
    wxSlider* ChatLogsLimitTracker = nullptr;
    wxCheckBox* UseProxyCheckBox = nullptr;
    wxPanel* ProxyPanel = nullptr;
    wxSpinCtrl* JvProxyPortEdit = nullptr;
    wxChoice* ThemesComboBox = nullptr;
};

inline TPreferencesForm* PreferencesForm = nullptr;
