// The controls of the battle room, and where they stand.

#include "base/convert.h"
#include "battle/battle.h"
#include "battleroom/battle_room_tab.h"
#include "battleroom/battleroom_list_ctrl.h"
#include "battleroom/map_choice.h"
#include "battleroom/preset_choice.h"
#include "chat/chat_panel.h"
#include "common/window_utils.h"
#include "controls/color_button.h"
#include "controls/lists/short_text_list_ctrl.h"
#include "maps/map_ctrl.h"
#include "settings/settings.h"
#include "settings/tooltip.h"

#include <wx/bmpcbox.h>
#include <wx/splitter.h>
#include <wx/tglbtn.h>
#include <wx/wrapsizer.h>

namespace
{
constexpr int minimap_size = 162;
// The highest number that the player can choose for team and ally. The battle gets it less one, so
// 0 to 15.
constexpr int most_teams = 16;

wxSizerFlags Cell()
{
    // A new object for each call, so a caller can go on changing the flags without touching other
    // cells.
    return wxSizerFlags().Expand().Border(wxALL, 2);
}

// Returns the type that it was given, not just a `wxWindow`: a control can be made, get its tip
// and be stored in a typed member in one expression.
template <typename Control>
Control* WithTip(Control* control, const wxString& tip)
{
    control->SetToolTip(TooltipIfEnabled(tip.wc_str()));
    return control;
}

/// Only as wide as its label needs: the column beside the members is narrow.
wxButton* MakeSmallButton(wxWindow* parent, wxWindowID id, const wxString& label)
{
    auto* button = new wxButton(parent, id, label, wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
    // If the best width is 40 pixels, the least width becomes 56 on a screen without scaling. -1
    // sets no least height of its own.
    button->SetMinSize({button->GetBestSize().x + button->FromDIP(16), -1});
    return button;
}

/// Of the column of names: the longest that every battle has fits, also in bold letters.
int NameWidth(const ShortTextListCtrl& options)
{
    const wxFont bold = options.GetFont().Bold();
    int width = 0;
    options.GetTextExtent(_("Start Position Type"), &width, nullptr, nullptr, nullptr, &bold);
    // Takes the larger of the two. If the text with its margin needs 120 pixels, a list 300 wide
    // gives the names 150, and one 200 wide gives them 120 instead of 100.
    return std::max(width + options.FromDIP(10), options.GetClientSize().x / 2);
}

wxComboBox* MakeNumberChoice(wxWindow* parent, wxWindowID id)
{
    wxArrayString numbers;
    // Starts at 1, so a row is one less than its number. The handlers in the battle room rely on
    // that when they pass on the row.
    for (int number = 1; number <= most_teams; ++number)
        numbers.Add(IntToWxString(number));
    // Of a `wxComboBox` only the arrow would open the list: GTK gives it a text field.
    auto* choice =
        new wxBitmapComboBox(parent, id, numbers[0], wxDefaultPosition, wxDefaultSize, numbers, wxCB_READONLY);
    // The last number is among the widest, as it has two digits: with room for "16" the others fit
    // too.
    choice->SetMinSize({choice->GetSizeFromText(numbers.Last()).x, -1});
    return choice;
}
} // namespace

// Makes the upper part with the members and the player's own controls, and the chat below it. Both
// are children of the splitter, as it can only divide its own children.
wxWindow* BattleRoomTab::CreatePlayersAndChat()
{
    auto* splitter = new wxSplitterWindow(this, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                                          wxSP_3DSASH | wxSP_LIVE_UPDATE, "splitter");
    auto* player_panel = new wxPanel(splitter);
    m_players = new BattleroomListCtrl(player_panel, &m_battle, m_ui, false);
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_players, wxSizerFlags(1).Expand());
    sizer->Add(CreateOwnStatusRow(player_panel), wxSizerFlags().Expand());
    player_panel->SetSizer(sizer);
    m_chat = new ChatPanel(splitter, m_ui, m_battle);

    splitter->SetMinSize(FromDIP(wxSize(400, 250)));
    // When the window grows by 100 pixels, each of the two parts gets 50 of them. With a gravity
    // of 0 the chat would get it all.
    splitter->SetSashGravity(0.5);
    // Also keeps the player from dragging the sash so far that one part disappears.
    splitter->SetMinimumPaneSize(FromDIP(120));
    splitter->SplitHorizontally(player_panel, m_chat);
    return splitter;
}

// Makes the controls for the player's own status. They are children of the given panel, and their
// events still reach the page's event table, since they climb up through the parents.
wxSizer* BattleRoomTab::CreateOwnStatusRow(wxWindow* parent)
{
    m_team_choice =
        WithTip(MakeNumberChoice(parent, TeamId), _("Players with the same team number share control of their units."));
    m_ally_choice = WithTip(MakeNumberChoice(parent, AllyId),
                            _("Players with the same ally number work together to achieve victory."));
    m_colour_button = WithTip(new ColorButton(parent, ColourId, m_battle.GetMe().GetBattleStatus().colour),
                              _("Select a color to identify your units in-game"));
    m_side_choice = WithTip(NewPictureChoice(parent, SideId), _("Select your faction"));
    m_spectator_check = WithTip(new wxCheckBox(parent, SpectatorId, _("Spectator")),
                                _("Spectate (watch) the battle instead of playing"));
    m_ready_check = WithTip(new wxCheckBox(parent, ReadyId, _("I'm ready")),
                            _("Click this if you are content with the battle settings."));

    // What a narrow window has no room for goes into the next line.
    auto* row = new wxWrapSizer(wxHORIZONTAL, 0);
    const std::pair<wxString, wxWindow*> labelled[] = {{_("Team"), m_team_choice},
                                                       {_("Ally"), m_ally_choice},
                                                       {_("Color"), m_colour_button},
                                                       {_("Side"), m_side_choice}};
    // Each label shares a small sizer with its control. The wrapping row sees the pair as one
    // item, so a line can't end between "Team" and its choice.
    for (const auto& [label, control] : labelled)
    {
        auto* choice = new wxBoxSizer(wxHORIZONTAL);
        choice->Add(new wxStaticText(parent, wxID_ANY, label), wxSizerFlags().Centre().Border(wxLEFT | wxRIGHT, 4));
        choice->Add(control, Cell());
        row->Add(choice);
    }
    // The two check boxes are one item as well, and move into the next line together.
    auto* boxes = new wxBoxSizer(wxHORIZONTAL);
    boxes->Add(m_spectator_check, Cell());
    boxes->Add(m_ready_check, Cell());
    row->Add(boxes, wxSizerFlags().Centre());
    return row;
}

wxSizer* BattleRoomTab::CreateInfoColumn()
{
    m_minimap =
        WithTip(new MapCtrl(this, minimap_size, &m_battle, m_ui, true, true, true, false),
                _("A preview of the selected map.  You can see the starting positions, or (if set) starting boxes."));
    // The map gets a least size of its own, while the list of options below takes whatever height
    // is left.
    m_minimap->SetMinSize({minimap_size, minimap_size});
    m_map_choice = new MapChoice(this, MapChoiceId);
    auto* map_row = new wxBoxSizer(wxHORIZONTAL);
    map_row->Add(m_map_choice, wxSizerFlags(1).Expand().Border(wxRIGHT, 4));
    map_row->Add(MakeSmallButton(this, BrowseMapId, _("Map")), wxSizerFlags().Expand());
    // Has to run before the column is put together, because it makes `m_options_list`, which is
    // added there.
    CreateOptionList();

    auto* column = new wxBoxSizer(wxVERTICAL);
    column->Add(m_minimap, wxSizerFlags().Expand());
    column->Add(map_row, wxSizerFlags().Expand().Border(wxTOP, 4));
    // The only part with a proportion: a higher window gives its extra height to the options, and
    // a lower one takes it from them first.
    column->Add(m_options_list, wxSizerFlags(1).Expand().Border(wxTOP, 4));
    column->Add(CreatePresetBox(), wxSizerFlags().Expand().Border(wxTOP, 4));
    return column;
}

// Makes the list with two empty columns; it adds no rows. The widths aren't fixed here but follow
// each change of the list's size.
void BattleRoomTab::CreateOptionList()
{
    m_options_list = WithTip(new ShortTextListCtrl(this, OptionListId, wxDefaultPosition, wxDefaultSize,
                                                   wxLC_REPORT | wxLC_NO_HEADER | wxLC_SINGLE_SEL | wxBORDER_THEME),
                             _("Activate an element to quickly change it"));
    m_options_list->SetFont(wxFontInfo(8));
    // In a small window it makes room for the buttons: with large letters they need a second line.
    m_options_list->SetMinSize({FromDIP(minimap_size), m_options_list->GetCharHeight()});
    m_options_list->AppendColumn(_("Option"));
    m_options_list->AppendColumn(_("Value"));
    // Bound to the list itself and given its pointer, so the function lives no longer than the
    // list and doesn't need the page.
    m_options_list->Bind(wxEVT_SIZE,
                         [list = m_options_list](wxSizeEvent& event)
                         {
                             // Binding a handler would otherwise keep the event from the toolkit's
                             // own handling of the new size.
                             event.Skip();
                             const int name_width = NameWidth(*list);
                             list->SetColumnWidth(0, name_width);
                             // The values get what the names leave over: of 300 pixels with 150
                             // for names the other 150. Both columns together are as wide as the
                             // client area, so there is nothing to scroll sideways.
                             list->SetColumnWidth(1, list->GetClientSize().x - name_width);
                         });
}

/// The options get a quarter of a wide window, and in a small one what their texts need. As a proportion it would make
/// the room four times their least width.
bool BattleRoomTab::Layout()
{
    // Without scaling, a page 1200 pixels wide gives the list 300; at 800 a quarter would be 200,
    // so it gets 228. The least height from `CreateOptionList` is kept. The list may not exist yet
    // when a window is laid out, and the size must be set before the base class lays out the page,
    // or it would count only the next time.
    if (m_options_list)
        m_options_list->SetMinSize({std::max(GetClientSize().x / 4, FromDIP(228)), m_options_list->GetMinHeight()});
    return BattlePage::Layout();
}

// Builds the frame for the presets. Its controls are enabled for the host alone, as loading a
// preset changes the options of the battle for everybody.
wxSizer* BattleRoomTab::CreatePresetBox()
{
    auto* frame = new wxStaticBoxSizer(wxVERTICAL, this, _("Manage Presets"));
    // Parent of the choice and the buttons: what a static box sizer holds should be a child of its
    // box.
    wxWindow* box = frame->GetStaticBox();
    m_preset_choice =
        WithTip(new PresetChoice(box, PresetChoiceId, m_battle.GetHostModName()), _("Load battle preset"));
    m_preset_choice->Enable(m_battle.IsFounderMe());

    auto* buttons = new wxBoxSizer(wxHORIZONTAL);
    // Makes one button and adds it to the row. The id decides which handler it reaches through the
    // event table, so nothing is bound here.
    const auto add = [&](Id id, const wxString& label, const wxString& tip)
    {
        auto* button = WithTip(MakeSmallButton(box, id, label), tip);
        button->Enable(m_battle.IsFounderMe());
        buttons->Add(button, Cell());
    };
    add(SavePresetId, _("Save"), _("Save a set of options."));
    add(DeletePresetId, _("Delete"), _("Delete a set of options."));
    add(DefaultPresetId, _("Set default"), _("Use the current set of options as mod's default."));

    frame->Add(m_preset_choice, Cell());
    frame->Add(buttons, wxSizerFlags().Expand());
    return frame;
}

// Leaving and adding a bot are open to everybody; the buttons after them are for the host. As the
// row wraps, a narrow window shows them in several lines instead of cutting them off.
wxSizer* BattleRoomTab::CreateButtonRow()
{
    auto* row = new wxWrapSizer(wxHORIZONTAL, 0);
    row->Add(WithTip(new wxButton(this, LeaveId, _("Leave")), _("Leave the battle and return to the battle list")),
             Cell());
    // Takes the free width of its line, which keeps "Leave" at the left, apart from the other
    // buttons.
    row->AddStretchSpacer();
    row->Add(WithTip(new wxButton(this, AddBotId, _("Add Bot...")), _("Add a computer-controlled player to the game")),
             Cell());

    // Others see these buttons too, but disabled. With `auto*` the same function takes plain and
    // toggle buttons and returns the exact type, which the members for the toggles need.
    const auto for_the_host = [&](auto* control, const wxString& tip)
    {
        control->Enable(m_battle.IsFounderMe());
        row->Add(WithTip(control, tip), Cell());
        return control;
    };
    m_autohost_toggle = for_the_host(new wxToggleButton(this, AutoHostId, _("Autohost")),
                                     _("Toggle autohost mode.  This allows players to control your battle using "
                                       "commands like '!balance' and '!start'."));
    m_autolock_toggle =
        for_the_host(new wxToggleButton(this, AutoLockId, _("Autolock on start")),
                     _("Automatically locks the battle when the game starts and unlock when it's finished."));
    // Begins with what `OnAutoLock` stored last, perhaps in an earlier battle.
    m_autolock_toggle->SetValue(settings().GetLastAutoLock());
    m_locked_toggle = for_the_host(new wxToggleButton(this, LockId, _("Locked")),
                                   _("Prevent additional players from joining the battle"));
    for_the_host(new wxButton(this, ManagePlayersId, _("Player Management")),
                 _("Various functions to make team games simplers to setup"));
    for_the_host(new wxButton(this, StartId, _("Start")), _("Start the battle"));
    return row;
}

// Fills the menu that `OnManagePlayers` opens. The menu is a member and is used again each time,
// so this must run once: a second call would append the entries again.
void BattleRoomTab::CreatePlayerManagementMenu()
{
    // A check item, since `OnLockBalance` reads the new state from the event. The toolkit turns
    // the mark over before it sends that.
    m_player_mgmt_menu.AppendCheckItem(LockBalanceId, _("Lock Balance"),
                                       _("When activated, prevents anyone but the host to change team and ally"));
    m_player_mgmt_menu.Append(BalanceAlliancesId, _("Balance alliances"),
                              _("Automatically balance players into two or more alliances"));
    m_player_mgmt_menu.Append(FixColoursId, _("Fix colours"), _("Make player colors unique"));
    m_player_mgmt_menu.Append(BalanceTeamsId, _("Balance teams"),
                              _("Automatically balance players into control teams, by default none shares control"));
}
