#pragma once

#include "moxwell/battle/engine_process.h"
#include "moxwell/forms/form.h"
#include "moxwell/singleplayer/campaign.h"
#include "moxwell/singleplayer/page_builder.h"
#include "moxwell/singleplayer/skin_folders.h"
#include "moxwell/singleplayer/skirmish.h"

#include <deque>

class MenuCommand;
class TWebBrowserWrapper;

/// Says which placeholders a page has.
enum class PageKind
{
    Main,
    Mod,
    CampaignList,
    Campaign,
    MissionList,
    Mission,
    Skirmish,
    Message
};

struct TBrowsePage
{
    wxString file;
    PageKind kind;
};

/// Single player: a window that fills the screen with the pages of a skin. Their links, "lobby:" and a command, choose
/// the game, set up a skirmish and start missions. Closing it ends the program.
class TMenuForm : public Form<wxFrame>
{
public:
    TMenuForm();

    // ---- The window: menu_form.cpp

    /// Without a skin it shows an error, and the program ends.
    bool Show(bool show = true) override;
    /// Unpacks "lobby/SPThemes/" + `file_name`, and makes it the preferred skin.
    void LoadSkin(const wxString& file_name);
    void LoadSettings();
    void SaveSettings() const;

    /// False cancels the navigation. A command is run later, after those before it and the pages that they load.
    bool htmlBrowserControlBeforeNavigate2(const wxString& url);
    /// No command waits, and the page is there.
    bool IsIdle() const;

    // ---- Pages: menu_form_pages.cpp

    /// Fills a page of the skin and shows it. Throws when it or a template is missing.
    void LoadMenu(const wxString& file, PageKind kind);

    TWebBrowserWrapper* htmlBrowser;
    std::vector<TBrowsePage> PageHistory;
    /// What pages store until the skin changes, and what they store for good.
    MenuValues MenuParams;
    MenuValues MenuSettings;
    /// The loaded game has pages of its own.
    bool UseModSkin = false;

private:
    using Step = std::function<void()>;

    void FormShow() override;
    void FormClose() override;
    void Schedule(Step step);
    void RunSteps();
    void ShowMultiplayerLobby();
    void PlayMusic(const wxString& file);
    void StopMusic();
    void StopPlayers();
    void PlaySound(const wxString& file);
    void StartEngine(const TScript& script);

    wxString PageFolder() const;
    wxString FillPage(const TBrowsePage& page) const;
    wxString FillCampaignPage(const wxString& page, PageKind kind, PageTemplates& templates) const;
    void ReloadPage();
    void GoBack();
    void SaveMinimap();

    // ---- Commands: menu_form_commands.cpp

    void RunCommand(const MenuCommand& command);
    void ChangeSkin(const MenuCommand& command);
    void SelectMod(const MenuCommand& command);
    void LoadMod(const wxString& name);
    void SortMapsBy(const MenuCommand& command);
    void LoadCampaigns();
    void SelectCampaign(const MenuCommand& command);
    void LoadNextMission();
    void StartMission(const wxString& name);

    // ---- The skirmish's commands: menu_form_skirmish.cpp

    void RunSkirmishCommand(const MenuCommand& command);
    void SelectMap(const MenuCommand& command);
    void StartSkirmish();

    SkinFolders m_folders;
    bool m_is_skin_loaded = false;
    /// Without their ending.
    std::vector<wxString> m_skins;
    /// The only pages that the browser may show, in lower case.
    std::set<wxString> m_generated_pages;
    wxString m_engine_version;
    wxString m_message;

    std::deque<Step> m_steps;
    bool m_is_running_steps = false;
    wxTimer m_step_timer;

    std::vector<TCampaign> m_campaigns;
    /// A place in `m_campaigns`.
    std::optional<int> m_current_campaign;

    Skirmish m_skirmish;
    int m_marker_size = 10;
    int m_minimap_count = 0;

    EngineProcess m_engine;
    /// Empty while none plays.
    wxString m_music;
    bool m_has_played_sound = false;
};

inline TMenuForm* MenuForm = nullptr;
