/*
 * Sets up and starts a single player game: the player picks a map, a game, bots, a colour and the
 * kind of start positions. The state is kept in `m_battle`; the handlers change it there and then
 * bring the controls and the minimap into line. Both lists end with an item that stands for no
 * choice, and the items before it are used as indices into the content library. A start needs a
 * game and a map, and either a bot or the player's consent to go without.
 */
#include "singleplayer/single_player_tab.h"

#include "base/convert.h"
#include "battleroom/add_bot_dialog.h"
#include "battleroom/map_choice.h"
#include "common/guarded.h"
#include "common/steady_app.h"
#include "content/igarvik.h"
#include "controls/art/colour_utils.h"
#include "controls/aui_manager.h"
#include "controls/color_button.h"
#include "controls/message_box.h"
#include "mainwindow/main_window.h"
#include "maps/map_ctrl.h"
#include "settings/settings.h"
#include "settings/tooltip.h"
#include "ui/ui.h"

#include <wx/checkbox.h>
#include <wx/choice.h>
#include <wx/sizer.h>
#include <wx/statline.h>
#include <wx/stattext.h>

namespace
{
// Values of the option "startpostype"
const char* const random_positions = "1";
const char* const chosen_positions = "3";

// The last item is the one for no choice, so it must be appended before this is called. For an
// empty list, 0 - 1 wraps round to the largest unsigned number.
unsigned GetIndexOfNone(const wxItemContainer& choice)
{
    return choice.GetCount() - 1;
}

// The cast lets one comparison cover both ways of having no choice. With three maps the last item
// is 3: 0 to 2 pass, while 3 itself and `wxNOT_FOUND`, which turns from -1 into 4294967295, don't.
bool HasSelection(const wxItemContainer& choice)
{
    return static_cast<unsigned>(choice.GetSelection()) < GetIndexOfNone(choice);
}

/// Tells the player when there is none.
bool RequireSelection(const wxItemContainer& choice, const char* warning, const wxString& message)
{
    if (HasSelection(choice))
        return true;
    wxLogWarning("%s", warning);
    ShowModalMessageBox(OWNER_LOBBY, message, _("Gamesetup error"), wxOK | wxICON_INFORMATION);
    return false;
}

wxSizerFlags InRow(int proportion = 0)
{
    return wxSizerFlags(proportion).CentreVertical().Border(wxALL, 5);
}
} // namespace

// The map view and the rows must exist before the lists are loaded, because ReloadMaplist and
// ReloadModlist fill their controls and may update the minimap. The map view gets a pointer to
// `m_battle`, which the destructor takes back.
SinglePlayerTab::SinglePlayerTab(wxWindow* parent, Ui& ui, SinglePlayerBattlePage& main_page)
    : wxScrolledWindow(parent), m_ui(ui), m_battle(ui, main_page), m_listed_nick(m_battle.GetMe().GetNick())
{
    RegisterPane(*this, "singleplayertab");

    m_map_view = new MapCtrl(this, 100, &m_battle, ui, false, false, true, true);
    m_map_view->SetToolTip(TooltipIfEnabled(_("You can drag the sun/bot icon around to define start position.\n Hover "
                                              "over the icon for a popup that lets you change side, ally and bonus.")
                                                .wc_str()));
    m_map_view->Bind(wxEVT_MOUSEWHEEL, &MapCtrl::OnMouseWheel, m_map_view);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(m_map_view, wxSizerFlags(1).Expand().Border(wxALL, 5));
    sizer->Add(BuildContentRow(), wxSizerFlags().Expand());
    sizer->Add(new wxStaticLine(this), wxSizerFlags().Expand().Border(wxLEFT | wxRIGHT, 5));
    sizer->Add(BuildStartRow(), wxSizerFlags().Expand());
    SetScrollRate(3, 3);
    SetSizer(sizer);

    ReloadMaplist();
    ReloadModlist();
}

// The base class deletes the child windows when `m_battle` is already gone, and the map view would
// be left with a pointer to it.
SinglePlayerTab::~SinglePlayerTab()
{
    // The controls go after the members.
    m_map_view->SetBattle(nullptr);
}

wxSizer* SinglePlayerTab::BuildContentRow()
{
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(new wxStaticText(this, wxID_ANY, _("Map:")), InRow());
    m_map_choice = new MapChoice(this, MapChoiceId);
    row->Add(m_map_choice, InRow(1));
    // The second Border replaces the one from InRow, so this button has a gap on its right only.
    row->Add(new wxButton(this, BrowseId, "...", wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT),
             InRow().Border(wxRIGHT, 5));
    row->Add(new wxStaticText(this, wxID_ANY, _("Mod:")), InRow());
    m_game_choice = new wxChoice(this, GameChoiceId, wxDefaultPosition, FromDIP(wxSize(120, -1)));
    row->Add(m_game_choice, InRow(1));
    m_add_bot_button = new wxButton(this, AddBotId, _("Add bot..."));
    row->Add(m_add_bot_button, InRow());

    m_map_choice->Bind(wxEVT_COMBOBOX, [this](wxCommandEvent&) { SelectMap(m_map_choice->GetSelection()); });
    m_game_choice->Bind(wxEVT_CHOICE, [this](wxCommandEvent&) { SelectGame(m_game_choice->GetSelection()); });
    Bind(wxEVT_BUTTON, &SinglePlayerTab::OnMapBrowse, this, BrowseId);
    Bind(wxEVT_BUTTON, &SinglePlayerTab::OnAddBotButton, this, AddBotId);
    return row;
}

wxSizer* SinglePlayerTab::BuildStartRow()
{
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->AddStretchSpacer();
    m_colour_button = new ColorButton(this, ColourId, m_battle.GetMe().GetBattleStatus().colour);
    row->Add(m_colour_button, InRow());
    m_spectate_box = new wxCheckBox(this, SpectateId, _("Spectate only"));
    row->Add(m_spectate_box, InRow());
    m_random_start_box = new wxCheckBox(this, RandomStartId, _("Random start positions"));
    row->Add(m_random_start_box, InRow());
    row->Add(new wxButton(this, StartId, _("Start")), InRow());

    Bind(wxEVT_BUTTON, &SinglePlayerTab::OnColourButton, this, ColourId);
    Bind(wxEVT_CHECKBOX, &SinglePlayerTab::OnSpectateToggle, this, SpectateId);
    Bind(wxEVT_CHECKBOX, &SinglePlayerTab::OnRandomStartToggle, this, RandomStartId);
    Bind(wxEVT_BUTTON, &SinglePlayerTab::OnStartButton, this, StartId);
    return row;
}

void SinglePlayerTab::UpdateMinimap()
{
    m_map_view->UpdateMinimap();
}

// The battle keeps its map if the new list still has it. A map that has gone is dropped from the
// battle as well, through SelectMap. If none was set, there is nothing to drop.
void SinglePlayerTab::ReloadMaplist()
{
    m_map_choice->Fill();
    m_map_choice->Append(_("-- Select one --"));
    ShowHostMap();
    if (!m_battle.GetHostMapName().empty() && !HasSelection(*m_map_choice))
        SelectMap(GetIndexOfNone(*m_map_choice));
}

// The game is looked up by name, as its index may have changed. One that has gone is dropped from
// the battle through SelectGame. If none was set, or the game is still there, only the selection
// changes and the battle is left alone.
void SinglePlayerTab::ReloadModlist()
{
    m_game_choice->Set(garvik().GetModList());
    const int none = m_game_choice->Append(_("-- Select one --"));
    const wxString game = m_battle.GetHostModName();
    const int index = game.empty() ? none : m_game_choice->FindString(game, true);
    if (index == wxNOT_FOUND)
        SelectGame(none);
    else
        m_game_choice->SetSelection(index);
}

/// A bot needs a map to stand on.
void SinglePlayerTab::ShowHostMap()
{
    // A negative index means that the library doesn't have the map. The list then shows no choice,
    // and bots can't be added.
    const int index = garvik().GetMapIndex(m_battle.GetHostMapName());
    m_map_choice->SetSelection(index < 0 ? GetIndexOfNone(*m_map_choice) : index);
    m_add_bot_button->Enable(index >= 0);
}

// Brings the controls into line with an option of the battle, named by its tag. Tags other than
// these two are ignored.
void SinglePlayerTab::UpdatePresetOptions(const wxString& tag)
{
    if (tag == OptionTag(ScopeLobby, "mapname"))
    {
        ShowHostMap();
        UpdateMinimap();
    }
    else if (tag == OptionTag(ScopeEngine, "startpostype"))
    {
        OptionsWrapper& options = m_battle.GetOptionsWrapper();
        // Only "1" counts as random. Any other value, say "2", is written back as "3", so that the
        // battle agrees with what the box shows.
        const bool is_random = options.GetSingleValue("startpostype", ScopeEngine) == random_positions;
        // The preset of an online battle may have a third way, which this page doesn't offer.
        options.SetSingleOption("startpostype", is_random ? random_positions : chosen_positions, ScopeEngine);
        m_random_start_box->SetValue(is_random);
        UpdateMinimap();
    }
}

// An index at or past the item for no choice, even a -1 turned unsigned, sets an empty GarvikMap.
// ShowHostMap then selects by what the battle holds and not by the index.
void SinglePlayerTab::SelectMap(unsigned index)
{
    Guarded(
        [&]
        {
            const GarvikMap map = index < GetIndexOfNone(*m_map_choice) ? garvik().GetMapEx(index) : GarvikMap();
            m_battle.SetHostMap(map.name, map.hash);
        });
    ShowHostMap();
    UpdateMinimap();
    m_battle.SendHostInfo(HI_MapChanged);
}

// The old name has to be read before SetHostMod replaces it. Going from game A to B, or from A to
// no game, clears the restrictions; going from no game to A keeps them.
void SinglePlayerTab::SelectGame(unsigned index)
{
    Guarded(
        [&]
        {
            const GarvikMod game = index < GetIndexOfNone(*m_game_choice) ? garvik().GetMod(index) : GarvikMod();
            // Other games have other units. Without a game before, the restrictions are those of a preset.
            if (const wxString before = m_battle.GetHostModName(); !before.empty() && game.name != before)
                m_battle.ClearRestrictions();
            m_battle.SetLocalMod(game);
            m_battle.SetHostMod(game.name, game.hash);
        });
    UpdateMinimap();
    m_battle.SendHostInfo(HI_Restrictions);
    m_battle.SendHostInfo(HI_ModChanged);
    // An index past the end, such as a -1 turned unsigned, is brought down to the item for no
    // choice.
    m_game_choice->SetSelection(std::min(index, GetIndexOfNone(*m_game_choice)));
}

// Nothing changes if the player picks no map, or if the library has no index for it.
void SinglePlayerTab::OnMapBrowse(wxCommandEvent&)
{
    if (const std::optional<wxString> map = BrowseForMap(m_ui))
        if (const int index = garvik().GetMapIndex(*map); index >= 0)
            SelectMap(index);
}

void SinglePlayerTab::OnAddBotButton(wxCommandEvent&)
{
    // Without a game there are no AIs, and the dialog would blame the installation.
    if (!RequireGame())
        return;
    AddBotDialog dialog(&m_ui.GetMainWindow(), m_battle, true);
    if (dialog.ShowModal() != wxID_OK)
        return;

    UserBattleStatus status;
    // The nick from when the page was built. OnStartButton may rename the player in the battle,
    // but this copy stays the same, so all bots added here get the same owner.
    status.owner = m_listed_nick;
    status.ai_name = dialog.GetAIShortName();
    status.ai_version = dialog.GetAIVersion();
    // The free numbers and the colour are asked for while the bot is not yet in the battle.
    status.team = m_battle.GetFreeTeamNum(false);
    status.ally = m_battle.GetFreeAlly(false);
    status.colour = m_battle.GetNewColour();
    // The name comes from the team number: team 2 gives "Bot2".
    m_battle.OnBotAdded("Bot" + IntToWxString(status.team), status);
    UpdateMinimap();
}

// The player's nick is updated first, but only if the library is loaded and has one; otherwise the
// present nick stays. A running engine then refuses the start before the setup is checked, so the
// player isn't asked about bots in vain.
void SinglePlayerTab::OnStartButton(wxCommandEvent&)
{
    if (const wxString nick = garvik().IsLoaded() ? garvik().GetDefaultNick() : wxString(); !nick.empty())
        m_battle.GetMe().SetNick(nick);
    if (m_ui.IsOrvelRunning())
    {
        wxLogWarning("trying to start orvel while another instance is running");
        ShowMessageBox(OWNER_LOBBY, _("You cannot start a orvel instance while another is already running"),
                       _("Orvel error"), wxOK | wxICON_EXCLAMATION);
        return;
    }
    if (IsSetupComplete())
        m_ui.StartSinglePlayerGame(m_battle);
}

bool SinglePlayerTab::RequireGame() const
{
    return RequireSelection(*m_game_choice, "no mod selected", _("You have to select a mod first."));
}

// Checks the game before the map and stops at the first that is missing, so the player gets one
// message at a time. The player counts as a user, so it takes more than one to show that somebody
// else takes part.
bool SinglePlayerTab::IsSetupComplete()
{
    if (!RequireGame() || !RequireSelection(*m_map_choice, "no map selected", _("You have to select a map first.")))
        return false;
    if (m_battle.GetNumUsers() > 1)
        return true;

    wxLogWarning("trying to start sp game without bot");
    const int answer = ShowModalMessageBox(
        OWNER_LOBBY, _("Continue without adding a bot first?.\n The game will be over pretty fast.\n "),
        _("No Bot added"), wxYES_NO);
    // The end of the program closes the box, too.
    return answer != wxNO && !SteadyApp::IsAskedToEnd();
}

// Writes the same two values to which UpdatePresetOptions reduces the option, so box and battle
// use one pair.
void SinglePlayerTab::OnRandomStartToggle(wxCommandEvent&)
{
    m_battle.GetOptionsWrapper().SetSingleOption(
        "startpostype", m_random_start_box->GetValue() ? random_positions : chosen_positions, ScopeEngine);
    m_battle.SendHostInfo(HI_StartType);
}

void SinglePlayerTab::OnSpectateToggle(wxCommandEvent&)
{
    m_battle.ForceSpectator(m_battle.GetMe(), m_spectate_box->GetValue());
    UpdateMinimap();
}

// An invalid colour means that none was chosen, and nothing changes. Otherwise it is remembered in
// the settings as well as set in the battle, and the button is given the new colour separately.
void SinglePlayerTab::OnColourButton(wxCommandEvent&)
{
    User& me = m_battle.GetMe();
    const wxColour colour = GetColourFromUser(&m_ui.GetMainWindow(), me.GetBattleStatus().colour, _("Choose color"));
    if (!colour.IsOk())
        return;
    settings().SetMyLastColour(colour);
    m_battle.ForceColour(me, colour);
    m_colour_button->SetColor(colour);
    UpdateMinimap();
}
