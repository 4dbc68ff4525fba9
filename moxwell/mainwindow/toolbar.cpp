/*
 * Builds the main window's toolbar: first the popup menus, then the buttons that open them, then
 * the row that holds them. The menus and the buttons that other code needs are stored in the form,
 * while the rest live only as children of their panel or menu. Clicks either call a method of the
 * form, open a web page through `AddLink`, or drop down the search form. Handlers keep a reference
 * to the form, so it has to outlive the toolbar.
 */
#include "moxwell/mainwindow/toolbar.h"

#include "common/resource_pictures.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/mainwindow/native_looks.h"
#include "moxwell/mainwindow/search_form.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/users/away_menu.h"

namespace
{

constexpr int tight_gap = 4;

wxMenuItem* AddLink(wxMenu* menu, const wxString& name, const wxString& caption, const Endpoint& site,
                    const wxString& path = "/")
{
    // The handler keeps a reference to the site but its own copy of the path. A site passed in
    // must therefore live as long as the menu; a temporary would be gone by the time of the click.
    return AddMenuItem(menu, name, caption, [&site, path] { OpenURLInDefaultBrowser(SiteUrl(site, path)); });
}

wxMenu* AddWikiMenu(wxMenu* parent)
{
    wxMenu* menu = AddSubmenu(parent, "SubMenuWiki", "Wiki / Online help");
    AddLink(menu, "mnuFAQ", "FAQ", Endpoints::Website, "/wiki/FAQ");
    AddLink(menu, "mnuPlayingOrvel", "Playing orvel", Endpoints::Website, "/wiki/Using_Orvel");
    AddLink(menu, "mnuGlossary", "Glossary", Endpoints::Website, "/wiki/Glossary");
    AddLink(menu, "mnuStrategyAndTactics", "Strategy and Tactics", Endpoints::Website, "/wiki/Strategy_and_Tactics");
    return menu;
}

wxMenu* AddDownloadMenu(wxMenu* parent)
{
    wxMenu* menu = AddSubmenu(parent, "SubMenuDownload", "Download maps,mods,scripts");
    AddLink(menu, "mnuContentSite", "Orvel Files", Endpoints::ContentSite);
    AddLink(menu, "mnuOrvelPortal", "Orvel Portal", Endpoints::PortalSite);
    // A menu within the download menu, so its two links hang from `game` and not from `menu`.
    wxMenu* game = AddSubmenu(menu, "mnuGameSite", "Iron Dawn");
    AddLink(game, "mnuGameSiteMods", "mods", Endpoints::GameSite, "/mods/");
    AddLink(game, "mnuGameSiteMaps", "maps", Endpoints::GameSite, "/maps/");
    AddLink(menu, "mnuGameDownloads", "More games", Endpoints::OtherGameSite, "/downloads/");
    return menu;
}

void MakeHelpMenu(TMainForm& form)
{
    wxMenu* menu = form.HelpPopupMenu = NewPopupMenu(&form, "HelpPopupMenu");
    // The item has to be in the menu before it is made bold, because that works on its native
    // widget.
    MakeBold(*AddMenuItem(menu, "mnuHelp", "Help", [&form] { form.mnuHelpClick(); }));
    AddMenuItem(menu, "mnuTips", "Tips", [&form] { form.mnuTipsClick(); });
    form.SubMenuWiki = AddWikiMenu(menu);
    AddSeparator(menu);
    AddLink(menu, "mnuOrvelHomePage", "Orvel Home Page", Endpoints::Website);
    AddLink(menu, "mnuMessageboard", "Messageboard", Endpoints::Website, "/phpbb/index.php");
    AddLink(menu, "mnuOrvelReplays", "Orvel Replays", Endpoints::ReplaySite);
    AddLink(menu, "mnuOrvelLadder", "Orvel Ladder", Endpoints::LadderSite);
    form.SubMenuDownload = AddDownloadMenu(menu);
    AddLink(menu, "SpTBXItem4", "Alternative lobby : Quennet", Endpoints::Website, "/quennet/");
    AddSeparator(menu);
    SetHint(*AddLink(menu, "mnuBugTracker", "Report a bug", Endpoints::Website, "/mantis/"), "Bug tracker");
    // The path is already percent-encoded, with %2F for each slash inside the query value.
    AddLink(menu, "SpTBXItem3", "Beta lobby changelog", Endpoints::Website,
            "/websvn/log.php?repname=orvel&path=%2FLobby%2FMoxwell%2F");
    AddMenuItem(menu, "mnuForceLobbyUpdateCheck", "Check for Lobby Update",
                [&form] { form.mnuForceLobbyUpdateCheckClick(); });
}

void MakeHostMenu(TMainForm& form)
{
    wxMenu* menu = form.HostBattlePopupMenu = NewPopupMenu(&form, "HostBattlePopupMenu");
    AddMenuItem(menu, "menuHostBattle", "Host battle", [&form] { form.menuHostBattleClick(); });
    // The item is created in either case and only hidden unless the setting is exactly "1", so its
    // place in the menu stays the same.
    SetVisible(
        AddMenuItem(menu, "mnuHostLadderBattle", "Host ladder battle", [&form] { form.mnuHostLadderBattleClick(); }),
        ProgramSetting("HostLadderBattles") == "1");
    AddMenuItem(menu, "mnuHostReplay", "Host replay", [&form] { form.mnuHostReplayClick(); });
    AddSeparator(menu);
    AddMenuItem(menu, "mnuBattleScreen", "Battle screen", [&form] { form.mnuBattleScreenClick(); });
}

/// The toolkit gives a button with a picture hardly any room at its sides.
void Widen(wxButton* button)
{
    // The best size depends on the caption and picture the button has at this moment, so both must
    // be set before this call.
    button->SetMinSize(button->GetBestSize() + wxSize(layout_gap, 0));
}

wxButton* WithPicture(const std::string& picture, wxButton* button)
{
    // The picture comes before `Widen`, which would otherwise measure the button without it.
    button->SetBitmap(ResourceBitmap("moxwell/buttons/" + picture + ".png"));
    Widen(button);
    return button;
}

wxSizer* MakeConnectButtons(wxPanel* bar, TMainForm& form)
{
    form.ConnectButton = NewButton(
        bar, "ConnectButton", "", [&form] { form.ConnectButtonClick(); }, wxBORDER_NONE);
    // As wide as its longest caption, so that its neighbours keep their places.
    form.ShowConnectionPicture(TConnectionState::Connecting);
    // Measured while the caption for connecting is shown. The minimum size stays when the next
    // line goes back to the disconnected state, so the button doesn't shrink.
    Widen(form.ConnectButton);
    form.ShowConnectionPicture(TConnectionState::Disconnected);

    wxButton* away =
        NewMenuButton(bar, "ConnectionMenuButton", "", form.ConnectionPopupMenu, wxBORDER_NONE | wxBU_EXACTFIT);
    away->SetToolTip("Away messages and notifications");
    // A gap of 0 joins the two buttons, so that they look like one button with an arrow part.
    return Row({form.ConnectButton, Tall(away)}, 0);
}

} // namespace

wxPanel* NewToolbar(TMainForm& form)
{
    // The buttons below take the menus as pointers when they are made, so the menus have to exist
    // by then.
    MakeAwayMenu(form);
    MakeHostMenu(form);
    MakeHelpMenu(form);

    wxPanel* bar = NewPanel(&form, "ToolbarPanel");
    const auto button = [&](const wxString& name, const wxString& caption, void (TMainForm::*method)())
    {
        // The handler outlives this function, so it copies the method pointer; only the form is
        // held by reference.
        return NewButton(
            bar, name, caption, [&form, method] { (form.*method)(); }, wxBORDER_NONE);
    };

    wxSizer* connect = MakeConnectButtons(bar, form);
    wxButton* host = NewMenuButton(bar, "HostBattleButton", "Host battle", form.HostBattlePopupMenu, wxBORDER_NONE);
    wxButton* replays = button("ReplaysButton", "Replays", &TMainForm::ReplaysButtonClick);
    form.SinglePlayerButton = button("SinglePlayerButton", "Single Player", &TMainForm::SinglePlayerButtonClick);
    wxButton* search = NewMenuButton(bar, "SearchButton", "Search files", nullptr, wxBORDER_NONE);
    // This button has no menu and gets its own click handler instead. `SearchForm` is read at the
    // click, so the form may be created after the toolbar, but must exist before the first click.
    ComponentOf(search).OnClick = [search] { SearchForm->DropDown(*search); };
    wxButton* options = button("OptionsSpeedButton", "Options", &TMainForm::OptionsSpeedButtonClick);
    wxButton* help = NewMenuButton(bar, "HelpButton", "Help / Links", form.HelpPopupMenu, wxBORDER_NONE);

    // The spring takes up the spare width: connecting, hosting, replays and single player stay at
    // the left, while search, options and help move to the right edge.
    SetContent(bar,
               Row({connect, WithPicture("host", host), WithPicture("replays", replays),
                    WithPicture("single_player", form.SinglePlayerButton), Spring(), WithPicture("search", search),
                    WithPicture("options", options), WithPicture("help", help)},
                   tight_gap),
               tight_gap);
    return bar;
}
