#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/preferences/preferences.h"

#include <memory>
#include <vector>

class wxNotebook;
class wxSpinCtrl;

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
    static void LoadDefaultBattlePreferencesFromRegistry();
    static void SaveDefaultBattlePreferencesToRegistry();

    /// "-SERVER": replaces the server in `CurrentPreferences` for this run. The stored one is written back, unless the
    /// player chooses another.
    static void OverrideServer(const wxString& host, const wxString& port);

    /// Copies the controls into the record, and lets the main window follow.
    void UpdatePreferencesTo(TPreferences& record);
    /// Shows the record: here, in the logon, highlights and ignore list windows, and in the main window.
    void UpdatePreferencesFrom(TPreferences record);

    void ApplyCurrentThemeType();
    void ApplyCurrentTheme();

    /// Drops the menu of `ServerList` down below a button, of this window or of the logon window.
    void PopUpServerMenu(wxWindow& button);

    void ApplyAndCloseButtonClick();
    void CancelAndCloseButtonClick();
    void RegisterAccountButtonClick();
    void ChangeLadderPasswordButtonClick();
    void RegisterLadderAccountButtonClick();
    void GameSettingsButtonClick();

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
    class Pages;

    void FormShow() override;
    void FormClose();
    void TakeOverEdits();

    /// The password field holds what was typed, not the hash.
    bool PasswordEdited = false;
    bool ApplyRequested = false;
    std::shared_ptr<Pages> m_pages;
};

inline TPreferencesForm* PreferencesForm = nullptr;
