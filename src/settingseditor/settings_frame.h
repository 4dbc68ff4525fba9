#pragma once

#include <wx/frame.h>

class tab_simple;
class wxNotebook;

/// The editor of the engine's settings: Tavisk's only window, and one of Quennet's. It destroys itself when it is
/// closed. There must be only one at a time, because the working copy in `abstract_panel` exists once.
class settings_frame : public wxFrame
{
public:
    enum Id
    {
        SaveId = 50,
        ResetId,
        QuitId,
        DisableWarningId,
        SimpleModeId = 61,
        ExpertModeId,
        AboutId = 71,
        ContactId,
        CreditsId,
        ReportBugId,
        NotebookId = 1003,
        AudioTabId = 1007,
        DebugTabId = 1009,
        SimpleTabId,
        DetailTabId,
        QualityTabId,
        UiTabId,
    };

    explicit settings_frame(wxWindow* parent);

    /// The parent is about to close, and will take the editor with it: the last chance to save.
    void OnLobbyExit();

    // For the pages' own buttons. The page leaves the window at once, and is destroyed after its click.
    void switchToExpertMode();
    void retryLoad();

private:
    void loadAndBuild();
    void buildTabs();
    void buildMenuBar();
    void addSimpleTab();
    void addExpertTabs();
    void retireFirstPage();
    void showMode();
    void switchToSimpleMode();
    void updateAllControls();

    void saveSettings();
    void resetSettings();
    /// Saves what is pending, if the player wants that. Returns the answer; `wxNO` when there is nothing to ask.
    int offerToSave(long buttons);
    void handleExit();

    void OnMenuChoice(wxCommandEvent& event);
    void OnClose(wxCloseEvent& event);

    wxNotebook* m_notebook;
    /// Null outside the simple mode.
    tab_simple* m_simple_tab = nullptr;
    bool m_lobby_exit_done = false;
};

/// Sent to the editor's window when the player has found a content library that loads, where there was none.
wxDECLARE_EVENT(LibraryFoundEvt, wxCommandEvent);

/// Loads the content library from the path in the settings. `garviklib().IsLoaded()` tells how it went.
void loadGarvik();
