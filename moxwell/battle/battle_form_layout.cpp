/*
 * Builds the battle room: RoomLayout makes the menus, panels and controls, stores those the room
 * needs later in its members and ties buttons and menu items to the room's methods; the
 * constructor of TBattleForm then adds the rectangle editor, the timer and the lists, and puts in
 * the first values. Menus are made first, because the buttons and pictures that open them take the
 * finished menu. Sizes depend on the screen and the letters: on a small screen more controls lie
 * side by side. The destructor clears the battle before it destroys the controls, whose handlers
 * may still run.
 */
#include "moxwell/battle/battle_form.h"

#include "common/writing_line.h"
#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/map_picture.h"
#include "moxwell/battle/quick_look.h"
#include "moxwell/battle/room_summary.h"
#include "moxwell/battle/start_rect_editor.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/mainwindow/native_looks.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/preferences/preferences_form.h"

#include <gtk/gtk.h>
#include <wx/display.h>

namespace
{
const wxPoint first_place(10, 10);
const wxSize first_size(1280, 700);
constexpr int top_panel_height = 316;
constexpr int map_panel_width = 590;
constexpr int players_panel_height = 180;
constexpr int least_picture_side = 160;
constexpr int description_lines = 3;
constexpr int first_amount = 1000;

void OpenContentSite(int category)
{
    OpenURLInDefaultBrowser(
        SiteUrl(Endpoints::ContentSite, wxString::Format("/files.php?subcategory_id=%d", category)));
}

/// Side by side, equally wide.
wxSizer* Alike(const std::vector<wxWindow*>& controls)
{
    std::vector<LayoutItem> items;
    for (wxWindow* control : controls)
        items.push_back(Grow(Tall(control)));
    return Row(items);
}

/// With large letters on a small screen more lies side by side, or "Host battle" would be pushed out of the window.
bool HasFewLines(const wxWindow& window)
{
    // Letters 20 pixels high ask for 600 pixels, which a screen with 768 has; letters 28 high ask
    // for 840, and the same screen counts as small. The first display is measured, wherever the
    // window may be.
    constexpr int lines_for_all_rows = 30;
    return wxDisplay(0u).GetClientArea().height < lines_for_all_rows * window.GetCharHeight();
}
} // namespace

/// Makes the battle room's menus and controls. At the top are the map and the options; below them the players over the
/// chat, with the own choices and the buttons at their right.
class RoomLayout
{
public:
    explicit RoomLayout(TBattleForm& room) : m_room(room) {}

    void Build();

private:
    /// A handler that calls one of the room's methods.
    template <typename Method, typename... Arguments>
    Handler Call(Method method, Arguments... arguments)
    {
        // Captures the room's address and not this object, which is gone as soon as the
        // constructor of the form has called Build. The arguments are copied now, so they suit
        // only values that are fixed, such as the -1 for SetSelectedStartRect.
        return [room = &m_room, method, arguments...] { (room->*method)(arguments...); };
    }

    void MakeAdminMenu();
    void MakeOtherMenus();

    void MakeMapPanel();
    MapPicture* MakeMapPage(const wxString& name, const wxString& caption);
    wxSizer* MakeMapFacts();

    void MakeOptionsTabs(wxWindow* parent);
    void MakeGameOptionsPage();
    void MakeResources(wxWindow* parent);
    TBattleForm::OptionsPage MakeOptionsPage(wxPanel* tab, const wxString& suffix, const wxString& own_default_name,
                                             const wxString& own_default_caption, const Handler& save);
    void MakeDisabledUnitsPage();

    void MakePlayersPanel(wxWindow* parent);
    void MakeChatPanel(wxWindow* parent);
    void MakeMyOptions(wxWindow* parent);
    void MakeCommandsPanel(wxWindow* parent);

    TBattleForm& m_room;
};

// The order counts. Menus come before the controls that keep a pointer to them, and a panel before
// whatever is put inside it, since the parent is passed on creation. Each splitter follows after
// the panel docked to its side, and the control that takes the remaining space is docked last.
void RoomLayout::Build()
{
    MakeAdminMenu();
    MakeOtherMenus();

    wxPanel* whole = NewPanel(&m_room, "MainPanel");
    SetContent(&m_room, Column({Grow(whole)}), layout_gap);

    m_room.TopPanel = NewPanel(whole, "TopPanel");
    Dock(m_room.TopPanel, Align::Top, top_panel_height);
    NewSplitter(whole, "Splitter4", Align::Top);
    MakeMapPanel();
    NewSplitter(m_room.TopPanel, "Splitter3", Align::Left);
    MakeOptionsTabs(m_room.TopPanel);

    wxPanel* lower = NewPanel(whole, "LowerPanel");
    Dock(lower, Align::Client);
    wxPanel* people = NewPanel(lower, "PeoplePanel");
    MakePlayersPanel(people);
    NewSplitter(people, "Splitter2", Align::Top);
    MakeChatPanel(people);
    wxPanel* commands = NewPanel(lower, "CommandsPanel");
    MakeCommandsPanel(commands);
    // Only the players and the chat take up extra width; the commands keep the width they ask for.
    SetContent(lower, Row({Grow(Tall(people)), Tall(commands)}, layout_margin), 0);
}

void RoomLayout::MakeAdminMenu()
{
    wxMenu* menu = m_room.AdminPopupMenu = NewPopupMenu(&m_room, "AdminPopupMenu");
    AddMenuItem(menu, "mnuRingAllNotReady", "Ring all not ready", Call(&TBattleForm::mnuRingAllNotReadyClick));
    AddMenuItem(menu, "mnuFixColors", "Fix colors", Call(&TBattleForm::mnuFixColorsClick));
    AddMenuItem(menu, "mnuFixIds", "Fix ids", Call(&TBattleForm::mnuFixIdsClick));
    wxMenu* balance = m_room.mnuBalanceSub = AddSubmenu(menu, "mnuBalanceSub", "Balance teams");
    AddMenuItem(balance, "mnuBalanceTeams", "Balance teams", Call(&TBattleForm::mnuBalanceTeamsClick));
    AddMenuItem(balance, "mnuBalanceOptions", "Options", Call(&TBattleForm::mnuBalanceOptionsClick));
    AddSeparator(menu);

    // No handler is given: a click flips the tick, and the item is kept in a member so that its
    // state can be asked for.
    m_room.mnuBlockTeams = AddMenuItem(menu, "mnuBlockTeams", "Block teams/ids", {}, wxITEM_CHECK);
    wxMenu* limit = m_room.mnuRankLimit = AddSubmenu(menu, "mnuRankLimit", "Rank limit");
    // Radio items that follow each other form one group, in which one is ticked at a time;
    // anything put between these three would split it. The first, Disabled, is ticked at the
    // start.
    AddMenuItem(limit, "mnuRankLimitDisabled", "Disabled", Call(&TBattleForm::mnuRankLimitDisabledClick), wxITEM_RADIO);
    m_room.mnuRankLimitAutoKick = AddMenuItem(limit, "mnuRankLimitAutoKick", "auto-kick",
                                              Call(&TBattleForm::mnuRankLimitAutoKickClick), wxITEM_RADIO);
    AddMenuItem(limit, "mnuRankLimitAutoSpec", "auto-spec", Call(&TBattleForm::mnuRankLimitAutoSpecClick),
                wxITEM_RADIO);
    AddSeparator(menu);

    AddMenuItem(menu, "mnuSaveBoxes", "Save boxes", Call(&TBattleForm::mnuSaveBoxesClick));
    AddMenuItem(menu, "mnuLoadBoxes", "Load boxes", Call(&TBattleForm::mnuLoadBoxesClick));
    AddMenuItem(menu, "mnuClearBoxes", "Clear boxes", Call(&TBattleForm::mnuClearBoxesClick));
}

void RoomLayout::MakeOtherMenus()
{
    m_room.PlayerControlPopupMenu = NewPopupMenu(&m_room, "PlayerControlPopupMenu");

    wxMenu* menu = m_room.AutoStartRectsPopupMenu = NewPopupMenu(&m_room, "AutoStartRectsPopupMenu");
    m_room.mnuAutoStartRects = AddMenuItem(menu, "mnuAutoStartRects", "Auto-setup start rectangles",
                                           Call(&TBattleForm::mnuAutoStartRectsClick));
    m_room.mnuAutoStartRectsOptions =
        AddMenuItem(menu, "mnuAutoStartRectsOptions", "Options ...", Call(&TBattleForm::mnuAutoStartRectsOptionsClick));
    AddSeparator(menu);
    // A click flips the tick first and then fits the minimap anew, so that MinimapPanelResize can
    // go by the new state.
    m_room.mnuKeepRatio =
        AddMenuItem(menu, "mnuKeepRatio", "Keep ratio", Call(&TBattleForm::MinimapPanelResize), wxITEM_CHECK);
    m_room.mnuKeepRatio->Check();

    menu = m_room.LadderPopupMenu = NewPopupMenu(&m_room, "LadderPopupMenu");
    AddMenuItem(menu, "mnuLadderRules", "Rules", Call(&TBattleForm::mnuLadderRulesClick));
    AddMenuItem(menu, "mnuLadderRefreshMaps", "Refresh maps", Call(&TBattleForm::RefreshLadderMaps));
    AddMenuItem(menu, "mnuLadderRefreshRanks", "Refresh ranks and cups", Call(&TBattleForm::RefreshLadderRanks));
    AddSeparator(menu);
    AddMenuItem(menu, "mnuLadderHeadquarters", "Ladder Headquarters", Call(&TBattleForm::mnuLadderHeadquartersClick));

    menu = m_room.OrvelSettingsProfilePopupMenu = NewPopupMenu(
        &m_room, "OrvelSettingsProfilePopupMenu", Call(&TBattleForm::OrvelSettingsProfilePopupMenuInitPopup));
    // Choosing it clears the room's profile, so an empty ChosenSettingsProfile stands for the
    // default.
    AddMenuItem(
        menu, "sspDefaultItem", "default", [room = &m_room] { room->ChosenSettingsProfile.clear(); }, wxITEM_CHECK);
}

void RoomLayout::MakeMapPanel()
{
    wxPanel* panel = m_room.MapPanel = NewPanel(m_room.TopPanel, "MapPanel");
    Dock(panel, Align::Left, map_panel_width);
    // Another page means another picture, so the change calls SetSelectedStartRect with -1 and no
    // rectangle stays selected.
    m_room.MapsTabs = NewTabControl(panel, "MapsTabs", Call(&TBattleForm::SetSelectedStartRect, -1));
    m_room.MapImage = MakeMapPage("MapImage", "Minimap");
    m_room.MetalMapImage = MakeMapPage("MetalMapImage", "Metal");
    m_room.HeightMapImage = MakeMapPage("HeightMapImage", "Height");
    SetContent(panel, Row({Grow(Tall(m_room.MapsTabs)), Tall(MakeMapFacts()), LayoutItem()}), 0);
}

// Called once for each of the three pictures, which share one popup menu. The picture is a child
// of its page and goes with it; the room keeps only the pointer.
MapPicture* RoomLayout::MakeMapPage(const wxString& name, const wxString& caption)
{
    wxPanel* page = NewTabSheet(m_room.MapsTabs, name + "Panel", caption);
    MapPicture* picture = Own(m_room, name, new MapPicture(page), "TImage32");
    picture->SetMinSize({least_picture_side, least_picture_side});
    ComponentOf(picture).PopupMenu = m_room.AutoStartRectsPopupMenu;
    Dock(picture, Align::Client);
    return picture;
}

wxSizer* RoomLayout::MakeMapFacts()
{
    wxPanel* panel = m_room.MapPanel;
    m_room.ChooseMapButton = NewButton(panel, "ChooseMapButton", "Choose map", Call(&TBattleForm::MapsPopupMenuPopup));
    // Widths are measured from sample texts in the panel's own font, so the columns hold such
    // values with any letters. The button on top gets the width of both columns together, and the
    // fixed widths keep the panel from moving when another map brings longer values.
    const int short_fact_width = panel->GetTextExtent("Max. metal: 0.125").x;
    const int long_fact_width = panel->GetTextExtent("Wind (min/max): 10-100").x;
    const int whole_width = short_fact_width + long_fact_width;
    m_room.ChooseMapButton->SetMinSize({whole_width, wxDefaultCoord});

    // Takes the member by reference, so one call both fills the member and returns the label for
    // the column. A label keeps its width and ends a longer text with dots.
    const auto fact = [&](wxStaticText*& label, const char* name, int width)
    {
        label = NewLabel(panel, name, "?", wxST_NO_AUTORESIZE | wxST_ELLIPSIZE_END);
        label->SetMinSize({width, wxDefaultCoord});
        return label;
    };
    // Two columns: six rows and the buttons would be too high for a small screen.
    wxSizer* short_facts = Column({fact(m_room.MapSizeLabel, "MapSizeLabel", short_fact_width),
                                   fact(m_room.GravityLabel, "GravityLabel", short_fact_width),
                                   fact(m_room.MaxMetalLabel, "MaxMetalLabel", short_fact_width)},
                                  2);
    wxSizer* long_facts = Column({fact(m_room.TidalStrengthLabel, "TidalStrengthLabel", long_fact_width),
                                  fact(m_room.ExtractorRadiusLabel, "ExtractorRadiusLabel", long_fact_width),
                                  fact(m_room.WindLabel, "WindLabel", long_fact_width)},
                                 2);
    wxSizer* facts = Row({Grow(short_facts, short_fact_width), Grow(long_facts, long_fact_width)});
    fact(m_room.MapDescLabel, "MapDescLabel", long_fact_width);
    // Set on the GTK label itself, for wxWidgets has no call for it: a longer description ends
    // with dots in the third line.
    gtk_label_set_lines(GTK_LABEL(m_room.MapDescLabel->GetHandle()), description_lines);

    wxButton* list = NewButton(panel, "MapsButton", "Map list ...", Call(&TBattleForm::MapsButtonClick));
    wxButton* reload =
        NewButton(panel, "ReloadMapListButton", "Reload map list", Call(&TBattleForm::ReloadMapListButtonClick));
    m_room.DownloadMapButton =
        NewButton(panel, "DownloadMapButton", "Download map ...", Call(&TBattleForm::DownloadMapButtonClick));
    wxWindow* online_maps = NewLink(panel, "OnlineMapsButton", "Online maps ...", [] { OpenContentSite(2); });
    wxWindow* online_mods = NewLink(panel, "OnlineModsButton", "Online mods ...", [] { OpenContentSite(5); });
    wxSizer* links = Row({online_maps, Spring(), online_mods});
    if (HasFewLines(*panel))
    {
        // The list button moves up beside this one, which gives up just that button's width: 300
        // in all and 90 for the list leave 210. With reload and download also in one row, the
        // column has five rows instead of six.
        m_room.ChooseMapButton->SetMinSize({whole_width - list->GetBestSize().x, wxDefaultCoord});
        return Column({Row({Grow(m_room.ChooseMapButton), list}), facts, Grow(m_room.MapDescLabel),
                       Row({Grow(reload), Grow(m_room.DownloadMapButton)}), links},
                      layout_gap / 2);
    }
    return Column({m_room.ChooseMapButton, facts, Grow(m_room.MapDescLabel), Row({Grow(list), Grow(reload)}),
                   m_room.DownloadMapButton, links},
                  layout_gap / 2);
}

void RoomLayout::MakeOptionsTabs(wxWindow* parent)
{
    wxNotebook* tabs = m_room.OptionsTabs = NewTabControl(parent, "OptionsTabs");
    Dock(tabs, Align::Client);
    m_room.QuickLookTab = NewTabSheet(tabs, "QuickLookTab", L"\u279C");
    m_room.GameOptionsTab = NewTabSheet(tabs, "GameOptionsTab", "Game options");
    m_room.ModTab = NewTabSheet(tabs, "ModTab", "Mod options");
    m_room.MapTab = NewTabSheet(tabs, "MapTab", "Map options");
    m_room.DisabledUnitsTab = NewTabSheet(tabs, "DisabledUnitsTab", "Disabled Units");

    // The summary is made from the room each time QuickLook asks, so nothing of it is kept here.
    auto* quick_look = new QuickLook(m_room.QuickLookTab, [room = &m_room] { return SummariseRoom(*room); });
    m_room.QuickLookRichEdit = Own(m_room, "QuickLookRichEdit", quick_look, "TExRichEdit");
    Dock(quick_look, Align::Client);

    MakeGameOptionsPage();
    // The pages for mod and map are built alike, apart from names and the save handler; the two
    // load buttons get their handlers here, after the page exists.
    m_room.ModPage = MakeOptionsPage(m_room.ModTab, "MDO", "btLoadModsDefault", "Load mod's default",
                                     Call(&TBattleForm::SaveModOptionsAsDefault));
    ComponentOf(m_room.ModPage.LoadOwnDefaultButton).OnClick = Call(&TBattleForm::btLoadModsDefaultMDOClick);
    // A lambda instead of Call, because CurrentModName must be read at the click; Call would keep
    // the name of the present moment.
    ComponentOf(m_room.ModPage.LoadDefaultButton).OnClick = [room = &m_room]
    { room->LoadModOptionsDefault(room->CurrentModName); };
    m_room.MapPage = MakeOptionsPage(m_room.MapTab, "MPO", "btLoadMapsDefault", "Load map's default",
                                     Call(&TBattleForm::SaveMapOptionsAsDefault));
    ComponentOf(m_room.MapPage.LoadOwnDefaultButton).OnClick = Call(&TBattleForm::btLoadMapsDefaultMPOClick);
    ComponentOf(m_room.MapPage.LoadDefaultButton).OnClick = Call(&TBattleForm::LoadMapOptionsDefault);
    MakeDisabledUnitsPage();
    // wxWidgets would lay the pages out in a few pixels first, and complain.
    for (size_t page = 0; page < tabs->GetPageCount(); ++page)
        tabs->GetPage(page)->SetSize(first_size.x - map_panel_width, top_panel_height);

    // Bound last, when the pages and the controls in them are all there for MarkOptionsTab.
    tabs->Bind(wxEVT_NOTEBOOK_PAGE_CHANGED,
               [room = &m_room, tabs](wxBookCtrlEvent& event)
               {
                   event.Skip();
                   room->MarkOptionsTab(*tabs->GetCurrentPage());
               });
}

void RoomLayout::MakeGameOptionsPage()
{
    wxScrolledWindow* box = NewScrollBox(m_room.GameOptionsTab, "GameOptionsScrollBox");
    Dock(box, Align::Client);

    wxRadioBox* start = m_room.StartPosRadioGroup = NewRadioGroup(
        box, "StartPosRadioGroup", "Start position", {"Fixed", "Random", "Choose in game", "Choose in lobby"},
        Call(&TBattleForm::StartPosRadioGroupClick));
    // Hidden and not left out, so the item keeps its index and can be shown again. The best size
    // was counted with it; without the two calls below the box would keep an empty space for it.
    start->Show(StartPosChooseInLobby, false);
    start->InvalidateBestSize();
    start->SetInitialSize();
    start->SetSelection(StartPosChooseInGame);
    start->SetToolTip("Where the players begin: at the map's own places in their order or by lot, or where each "
                      "chooses within his team's rectangle.");

    m_room.GameEndPanel = NewPanel(box, "GameEndPanel");
    // A placeholder with one empty item, replaced by ShowGameEndOption, which hands the click
    // handler on to the new group; so the handler has to be set here already.
    m_room.GameEndRadioGroup = NewRadioGroup(m_room.GameEndPanel, "GameEndRadioGroup", "Game end condition", {""},
                                             Call(&TBattleForm::GameEndRadioGroupClick));
    m_room.GameEndRadioGroup->Hide();
    m_room.GameEndPanel->Hide();

    MakeResources(box);
    m_room.SetDefaultButton =
        NewButton(box, "SetDefaultButton", "Set as default", Call(&TBattleForm::SetDefaultButtonClick));
    m_room.LoadDefaultButton =
        NewButton(box, "LoadDefaultButton", "Load default", Call(&TBattleForm::LoadDefaultButtonClick));
    wxSizer* amounts =
        Column({Grow(m_room.ResourcesGroupBox), Row({Spring(), m_room.SetDefaultButton, m_room.LoadDefaultButton})});
    // With large letters on a small screen there is no room for all beside each other.
    constexpr int letters_for_one_row = 105;
    // Letters 9 pixels wide ask for 945 pixels and fit beside each other on a screen of 1280;
    // letters 13 wide ask for 1365, so the amounts move below the radio groups.
    if (wxDisplay(0u).GetClientArea().width < letters_for_one_row * box->GetCharWidth())
        SetContent(box, Column({Row({Tall(start), Tall(m_room.GameEndPanel)}), Grow(amounts)}), layout_gap);
    else
        SetContent(box, Row({Tall(Column({start, m_room.GameEndPanel})), Grow(Tall(amounts))}, layout_margin),
                   layout_gap);
}

void RoomLayout::MakeResources(wxWindow* parent)
{
    wxPanel* box = m_room.ResourcesGroupBox = NewGroupBox(parent, "ResourcesGroupBox", "Resources");
    // Makes one slider with its label, stores both in the room's members and returns them as a
    // column. The braces below run from left to right, so the keyboard also goes through metal,
    // energy and units in that order.
    const auto make = [&](Resource resource, const wxString& name, wxSlider*& tracker, wxStaticText*& label)
    {
        // Inverse puts the greatest amount at the top. The value begins at 1000, which is also the
        // top of the provisional range.
        tracker = Own(m_room, name + "Tracker",
                      new wxSlider(box, wxID_ANY, first_amount, 0, first_amount, wxDefaultPosition, wxDefaultSize,
                                   wxSL_VERTICAL | wxSL_INVERSE | wxSL_VALUE_LABEL));
        // Later: while wxWidgets tells this value it takes no other.
        tracker->Bind(wxEVT_SCROLL_CHANGED, [room = &m_room, resource](wxScrollEvent&)
                      { room->CallAfter(&TBattleForm::TrackerMouseUpAfterChange, resource); });
        // A link, so that a click opens the box for typing an exact amount.
        label = NewLink(box, "lbl" + name, name, Call(&TBattleForm::ResourceLabelClick, resource));
        return Grow(Tall(Column({Grow(tracker), Centred(label)}, 2)));
    };
    SetContent(box,
               Row({make(Resource::Metal, "Metal", m_room.MetalTracker, m_room.lblMetal),
                    make(Resource::Energy, "Energy", m_room.EnergyTracker, m_room.lblEnergy),
                    make(Resource::Units, "Units", m_room.UnitsTracker, m_room.lblUnits)}),
               layout_gap);
    // Widens the ranges to 10000, 10000 and 5000; the 1000 of each slider lies within and stays.
    m_room.ResetTrackerRanges();
}

// The suffix keeps the names of the two pages apart: MDO gives ScrollBoxMDO and
// btLoadModsDefaultMDO. The scroll box is returned empty and the two load buttons without
// handlers; the caller has to set those.
TBattleForm::OptionsPage RoomLayout::MakeOptionsPage(wxPanel* tab, const wxString& suffix,
                                                     const wxString& own_default_name,
                                                     const wxString& own_default_caption, const Handler& save)
{
    TBattleForm::OptionsPage page;
    page.ScrollBox = NewScrollBox(tab, "ScrollBox" + suffix);
    wxPanel* panel = page.DefaultsPanel = NewPanel(tab, "DefaultsPanel" + suffix);
    page.LoadOwnDefaultButton = NewButton(panel, own_default_name + suffix, own_default_caption);
    wxButton* save_button = NewButton(panel, "btSetAsDefault" + suffix, "Set as default", save);
    page.LoadDefaultButton = NewButton(panel, "btLoadDefault" + suffix, "Load default");
    SetContent(panel, Row({page.LoadOwnDefaultButton, Spring(), save_button, page.LoadDefaultButton}), 0);
    SetContent(tab, Column({Grow(page.ScrollBox), panel}), layout_gap);
    return page;
}

void RoomLayout::MakeDisabledUnitsPage()
{
    wxPanel* tab = m_room.DisabledUnitsTab;
    m_room.VDTDisabledUnits =
        new VirtualDrawTree(tab, "VDTDisabledUnits", {{"Icon", 72}, {"FullName", 220}, {"Code name", 140, true}});
    m_room.AddUnitsSpeedButton =
        NewButton(tab, "AddUnitsSpeedButton", "Add more units", Call(&TBattleForm::AddUnitsSpeedButtonClick));
    SetContent(tab, Column({Grow(m_room.VDTDisabledUnits), Row({Spring(), m_room.AddUnitsSpeedButton})}), layout_gap);
}

void RoomLayout::MakePlayersPanel(wxWindow* parent)
{
    wxPanel* panel = m_room.PlayersPanel = NewPanel(parent, "PlayersPanel");
    Dock(panel, Align::Top, players_panel_height);
    // A column's place here is the number that cell.column carries and that a header click stores
    // as the sort style, so the order must agree with the room's column constants.
    m_room.VDTBattleClients = new VirtualDrawTree(panel, "VDTBattleClients",
                                                  {{"Player/Bot name", 200},
                                                   {"Id", 50},
                                                   {"Team", 60},
                                                   {"Ready", 65},
                                                   {"Sync/Bot owner", 130},
                                                   {"CPU/AI dll", 110},
                                                   {"Player Bonus", 105, true},
                                                   {"Rank", 55},
                                                   {"Rating", 130},
                                                   {"Order", 60}});
    // Hidden columns keep their numbers, so the drawing code needs no change when they appear.
    for (const int column : {TBattleForm::RankColumn, TBattleForm::RatingColumn})
        m_room.VDTBattleClients->ShowColumn(column, false);

    // Sixteen teams must not make the panel higher.
    wxStaticText* counters = m_room.TeamNbrLabel = NewLabel(panel, "TeamNbrLabel", "", wxST_NO_AUTORESIZE);
    counters->SetToolTip("Team counters");
    // Room for a line of two-digit numbers. The label does not grow with its text, so
    // RefreshTeamNbr can set a longer one without moving the list.
    counters->SetMinSize(counters->GetTextExtent("| 16 | = 16"));
    SetContent(panel, Row({Grow(Tall(m_room.VDTBattleClients)), Tall(counters)}), 0);
}

void RoomLayout::MakeChatPanel(wxWindow* parent)
{
    wxPanel* panel = NewPanel(parent, "ChatPanel");
    Dock(panel, Align::Client);
    wxPanel* frame =
        Own(m_room, "ChatFrame",
            new wxPanel(panel, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxTAB_TRAVERSAL | wxBORDER_THEME));
    m_room.ChatRichEdit = new TExRichEdit(frame, "ChatRichEdit");
    Dock(m_room.ChatRichEdit, Align::Client);
    MainForm->ConnectChatView(*m_room.ChatRichEdit);

    // A control of several lines shown one line high: pasted text keeps its line breaks, which
    // SayInBattle later sends as separate messages. Enter would break the line here, so
    // InputEditKeyDown has to use it up.
    wxTextCtrl* input = m_room.InputEdit = NewMemo(panel, "InputEdit", 1, {}, wxTE_DONTWRAP);
    MakeInputLine(*input, layout_gap - 1);
    // Skip passes the key on to the control, so the result is turned round: a key that was used up
    // goes no further.
    input->Bind(wxEVT_KEY_DOWN, [room = &m_room](wxKeyEvent& key) { key.Skip(!room->InputEditKeyDown(key)); });
    input->Bind(wxEVT_LEFT_DOWN,
                [input](wxMouseEvent& mouse)
                {
                    // Without this the control would not see the click and could not place the
                    // caret.
                    mouse.Skip();
                    MainForm->InputEditClick(*input);
                });
    SetContent(panel, Column({Grow(frame), input}, layout_gap / 2), 0);
}

void RoomLayout::MakeMyOptions(wxWindow* parent)
{
    wxPanel* box = m_room.MyOptionsGroupBox = NewGroupBox(parent, "MyOptionsGroupBox", "My options");
    wxWindow* id_label = NewLabel(box, "MyTeamNoLabel", "Id :");
    // Made with a two-digit number, since an exact fit goes by the caption: a narrower one would
    // leave too little room for 10 and up.
    m_room.MyTeamNoButton =
        NewButton(box, "MyTeamNoButton", "16", Call(&TBattleForm::MyTeamNoButtonClick), wxBU_EXACTFIT);
    m_room.MyTeamNoButton->SetToolTip("Players of one id share a commander");
    wxWindow* team_label = NewLabel(box, "MyAllyNoLabel", "Team :");
    m_room.MyAllyNoButton =
        NewButton(box, "MyAllyNoButton", "16", Call(&TBattleForm::MyAllyNoButtonClick), wxBU_EXACTFIT);
    m_room.MyAllyNoButton->SetToolTip("Players of one team are allies");
    m_room.MySideButton = NewButton(box, "MySideButton", "Side", Call(&TBattleForm::MySideButtonClick));
    m_room.TeamColorSpeedButton =
        NewButton(box, "TeamColorSpeedButton", "Color", Call(&TBattleForm::TeamColorSpeedButtonClick));
    m_room.SpectateCheckBox =
        NewCheckBox(box, "SpectateCheckBox", "Spectate", Call(&TBattleForm::SpectateCheckBoxClick));

    wxSizer* numbers = Row({id_label, Grow(m_room.MyTeamNoButton), team_label, Grow(m_room.MyAllyNoButton)});
    wxSizer* looks = Alike({m_room.MySideButton, m_room.TeamColorSpeedButton});
    if (HasFewLines(*box))
        SetContent(box, Column({numbers, Row({Grow(looks), m_room.SpectateCheckBox})}), layout_gap);
    else
        SetContent(box, Column({numbers, looks, m_room.SpectateCheckBox}), layout_gap);
}

void RoomLayout::MakeCommandsPanel(wxWindow* panel)
{
    MakeMyOptions(panel);
    TBattleForm& room = m_room;
    room.ReadyButton = NewButton(panel, "ReadyButton", "I'm ready", Call(&TBattleForm::ReadyButtonClick));
    room.StartButton = NewButton(panel, "StartButton", "Start", Call(&TBattleForm::StartButtonClick));
    room.AddBotButton = NewButton(panel, "AddBotButton", "Add bot", Call(&TBattleForm::AddBotButtonClick));
    room.AdminButton = NewMenuButton(panel, "AdminButton", "Admin", room.AdminPopupMenu);
    wxButton* settings = NewMenuButton(panel, "SettingsButton", "Settings", room.OrvelSettingsProfilePopupMenu);
    settings->SetToolTip("Orvel Settings Profile. Customize them in the options.");
    room.LadderButton = NewMenuButton(panel, "LadderButton", "Ladder", room.LadderPopupMenu);
    room.HostButton = NewButton(panel, "HostButton", "Host battle", Call(&TBattleForm::HostButtonClick));
    room.DisconnectButton =
        NewButton(panel, "DisconnectButton", "Disconnect", Call(&TBattleForm::DisconnectButtonClick));
    room.LockImage = NewImage(panel, "LockImage", MainForm->MiscImageList.Get(MiscPictureUnlocked));
    // The caption and picture are only the first ones; ShowLockState sets both by the tick, and
    // the constructor calls it once after the building.
    room.LockedCheckBox = NewCheckBox(panel, "LockedCheckBox", "Unlocked", Call(&TBattleForm::LockedCheckBoxClick));

    const std::vector<wxWindow*> all{room.ReadyButton, room.StartButton,  room.AddBotButton, room.AdminButton,
                                     settings,         room.LadderButton, room.HostButton,   room.DisconnectButton};
    // Eight buttons make four rows of two, or on a small screen rows of three, three and two.
    const size_t in_row = HasFewLines(*panel) ? 3 : 2;
    std::vector<LayoutItem> rows;
    // The end of a row is held within the list: with three in a row the last begins at 6 and ends
    // at min(9, 8) = 8. Its two buttons share the whole width.
    for (size_t first = 0; first < all.size(); first += in_row)
        rows.emplace_back(Alike({all.begin() + first, all.begin() + std::min(first + in_row, all.size())}));
    wxSizer* buttons = Column(rows, layout_gap - 2);
    // The spring takes the spare height, so the buttons stay at the bottom.
    SetContent(
        panel,
        Column({room.MyOptionsGroupBox, Row({room.LockedCheckBox, room.LockImage}), Spring(), buttons}, layout_gap / 2),
        0);
}

TBattleForm::TBattleForm() : Form("BattleForm", "Battle window", first_size)
{
    // Set before the building, so that code reaching the room through BattleForm finds it from
    // then on.
    BattleForm = this;
    RoomLayout(*this).Build();
    LeadWritingTo([this] { return InputEdit; }, *this);
    Move(first_place);
    FixFormSizeConstraints(this);
    // Needs the three pictures, so it can only be made after Build.
    m_rect_editor = std::make_unique<StartRectEditor>(*this, std::vector{MapImage, MetalMapImage, HeightMapImage});
    QuickLookChangedTmr.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { QuickLookChangedTmrTimer(); });
    SetUpDisabledUnitsList();
    SetUpClientsList();
    SetUpPlayerMenu();

    ApplyChatFont();
    ShowLockState();
    ChangeMapToNoMap("NoMap");
    ResetBattleScreen();
    TPreferencesForm::LoadDefaultBattlePreferencesFromRegistry();
}

TBattleForm::~TBattleForm()
{
    // From here on there is no battle, so handlers that still run while the controls go find none:
    // GetNodeClient then returns an empty Member.
    BattleState = RoomState::NoBattle;
    CurrentBattle = nullptr;
    // While the members that their handlers use are still there.
    DestroyChildren();
    // Cleared last, since handlers run by DestroyChildren may still reach the room through it.
    BattleForm = nullptr;
}
