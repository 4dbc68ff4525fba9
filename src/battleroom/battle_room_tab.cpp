// What the battle room shows, and how it follows the battle.

#include "battleroom/battle_room_tab.h"

#include "base/checks.h"
#include "base/convert.h"
#include "battle/battle.h"
#include "battle/installed_editions.h"
#include "battleroom/battleroom_list_ctrl.h"
#include "battleroom/map_choice.h"
#include "battleroom/option_control.h"
#include "battleroom/preset_choice.h"
#include "chat/chat_panel.h"
#include "common/writing_line.h"
#include "content/igarvik.h"
#include "controls/art/icon_image_list.h"
#include "controls/color_button.h"
#include "controls/lists/short_text_list_ctrl.h"
#include "maps/map_ctrl.h"

#include <wx/bmpcbox.h>
#include <wx/statline.h>
#include <wx/tglbtn.h>

namespace
{
/// The first rows of the option list.
struct MapFact
{
    // Only marked for translation here. FillOptionList translates it when it writes the row.
    const char* label;
    // Shown instead of the map's own value unless the map is installed and its information is
    // loaded.
    const char* unknown;
    wxString (*text)(const MapInfo& map);
};

// The order matters: FillOptionList appends these as the first rows, and ShowMapFacts writes the
// value of entry n into row n. Sizes are divided by 512, so a map 4096 wide and 6144 high reads
// "8x12".
const MapFact map_facts[] = {
    {wxTRANSLATE("Size"), "?x?",
     [](const MapInfo& map) { return wxString::Format("%.0fx%.0f", map.width / 512.0, map.height / 512.0); }},
    {wxTRANSLATE("Windspeed"), "?-?",
     [](const MapInfo& map) { return wxString::Format("%d-%d", map.minWind, map.maxWind); }},
    {wxTRANSLATE("Tidal strength"), "?", [](const MapInfo& map) { return IntToWxString(map.tidalStrength); }},
};

// Returns the index of the new last row. Without a label the row is blank, which is how the groups
// of options are kept apart.
long AppendRow(ShortTextListCtrl& list, const wxString& label = "")
{
    return list.InsertItem(list.GetItemCount(), label);
}

// Remembers the installed hash in any case, and tells whether it is a new one. From empty to "a"
// is an arrival, from "a" to "b" as well; asking again with "b" is not. From "b" to empty isn't
// one either, but the empty hash is kept, so "b" counts as arrived when it comes back.
bool HasArrived(wxString& shown_hash, const wxString& installed_hash)
{
    return std::exchange(shown_hash, installed_hash) != installed_hash && !installed_hash.empty();
}

/// The number is the server's: the choice may not have it.
void Select(wxComboBox& choice, int number)
{
    // The cast covers negative numbers too: -1 becomes the largest unsigned value, fails the
    // comparison and leaves nothing selected.
    choice.SetSelection(static_cast<unsigned>(number) < choice.GetCount() ? number : wxNOT_FOUND);
}
} // namespace

// The Create functions have to run first, since everything after them writes to the controls that
// they make.
BattleRoomTab::BattleRoomTab(wxWindow* parent, Ui& ui, Battle& battle)
    : BattlePage(parent, "battleroomtab"), m_ui(ui), m_battle(battle), m_turned_choice([this] { ShowOwnStatus(); })
{
    auto* top_row = new wxBoxSizer(wxHORIZONTAL);
    top_row->Add(CreatePlayersAndChat(), wxSizerFlags(1).Expand().Border(wxALL, 2));
    top_row->Add(CreateInfoColumn(), wxSizerFlags().Expand().Border(wxALL, 2));
    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(top_row, wxSizerFlags(1).Expand());
    sizer->Add(new wxStaticLine(this), wxSizerFlags().Expand());
    sizer->Add(CreateButtonRow(), wxSizerFlags().Expand());
    CreatePlayerManagementMenu();

    // Those who are in the battle already. Later ones come through OnUserJoined.
    for (User& user : m_battle)
        m_players->AddUser(user);
    if (m_battle.IsFounderMe())
        m_battle.SetAutoLockOnStart(m_autolock_toggle->GetValue());
    if (m_battle.AmIAlwaysReady())
        m_battle.SetImReady(true);

    // FillOptionList notes the hash of the map, through ShowMap, but not that of the game. Without
    // this line the first reload would take a game whose options are already listed for a new
    // arrival.
    m_game_hash = FindGameHash();
    m_map_choice->Fill();
    FillSideChoice();
    FillOptionList();
    ShowOwnStatus();
    UpdateBattleInfo();
    SetSizer(sizer);
    LeadWritingTo([this] { return m_chat->GetInputLine(); }, *this);
}

// The page may outlive its tie to the battle, so the controls that refer to it let go here. After
// Clear the member list holds neither the battle nor its users.
void BattleRoomTab::OnCutOff()
{
    m_turned_choice.Forget();
    m_minimap->SetBattle(nullptr);
    m_players->Clear();
    m_chat->DetachBattle();
}

ChatPanel& BattleRoomTab::GetChatPanel() const
{
    LOG_ENTRY();
    ASSERT_LOGIC(m_chat, "m_chat = 0");
    return *m_chat;
}

void BattleRoomTab::SetFocus()
{
    if (m_chat)
        m_chat->FocusInputBox();
}

// The namesake has to go before the new user is added, because FindUser returns the first row with
// that nick and could not tell the two apart.
void BattleRoomTab::OnUserJoined(User& user)
{
    // A battle has one member of each nick. It has forgotten the other one, and will never report that he leaves.
    if (const User* namesake = m_players->FindUser(user.GetNick()))
        m_players->RemoveUser(*namesake);

    if (!user.GetBattleStatus().IsBot())
        m_chat->Joined(user);
    m_players->AddUser(user);
    // The player's own row is selected as soon as he appears. It is looked up by the user's
    // address, not taken to be the last.
    if (&user == &m_battle.GetMe())
        m_players->SetItemState(m_players->GetUserIndex(user), wxLIST_STATE_SELECTED, wxLIST_STATE_SELECTED);
}

// The row is found by the user's address, so this must be the same object that was added, and
// still alive.
void BattleRoomTab::OnUserLeft(const User& user)
{
    m_players->RemoveUser(user);
    if (!user.GetBattleStatus().IsBot())
        m_chat->Parted(user, "");
}

void BattleRoomTab::UpdateUser(const User& user)
{
    m_players->UpdateUser(user);
    m_minimap->UpdateMinimap();
    UpdateHighlights();
    if (&user == &m_battle.GetMe())
        ShowOwnStatus();
}

// Sets the controls from the status that the battle holds, not from what was clicked. It is also
// the callback given to m_turned_choice in the constructor.
void BattleRoomTab::ShowOwnStatus()
{
    const UserBattleStatus& status = m_battle.GetMe().GetBattleStatus();
    const std::pair<wxComboBox*, int> choices[] = {
        {m_team_choice, status.team}, {m_ally_choice, status.ally}, {m_side_choice, status.side}};
    for (const auto& [choice, number] : choices)
    {
        // The choice that m_turned_choice holds keeps its selection; the others follow the status
        // at once.
        if (!m_turned_choice.Is(choice))
            Select(*choice, number);
        choice->Enable(!status.spectator);
    }
    m_colour_button->SetColor(status.colour);
    m_spectator_check->SetValue(status.spectator);
    // A spectator is shown as ready whatever his status says, and can't change the box.
    m_ready_check->SetValue(status.spectator || status.ready);
    m_ready_check->Enable(!status.spectator && !m_battle.AmIAlwaysReady());
}

void BattleRoomTab::FillSideChoice()
{
    const wxString game = m_battle.GetHostModName();
    m_side_choice->Clear();
    for (const wxString& side : garvik().GetSides(game))
    {
        // The count before appending is the index of the side that is about to be added: 0 for the
        // first one.
        const int icon = icons().GetSideIcon(game, m_side_choice->GetCount());
        m_side_choice->Append(side, icons().GetBitmap(icon < 0 ? icons().ICON_EMPTY : icon));
    }
    // The toolkit measures the names without their pictures, and never less than the smallest size so far. The line's
    // height is that of the chosen one.
    if (!m_side_choice->IsListEmpty())
        m_side_choice->SetSelection(0);
    // The minimum of the last filling has to be lifted before measuring, or the control could
    // never become narrower for a game with shorter names.
    m_side_choice->SetMinSize(wxDefaultSize);
    m_side_choice->InvalidateBestSize();
    m_side_choice->SetMinSize({m_side_choice->GetBestSize().x + icons().GetSize().x, -1});
    // Replaces the selection of the first side, which was only there for the measuring.
    Select(*m_side_choice, m_battle.GetMe().GetBattleStatus().side);
    m_side_choice->GetParent()->Layout();
}

void BattleRoomTab::UpdateBattleInfo()
{
    m_locked_toggle->SetValue(m_battle.IsLocked());
    m_minimap->UpdateMinimap();
}

void BattleRoomTab::UpdateBattleOption(const wxString& tag)
{
    const auto [scope, key] = SplitOptionTag(tag);
    // A new map replaces only its own rows, while a new game changes the rows in the middle and so
    // needs the whole list built again. Any other option rewrites its one row, and a tag without a
    // row is passed over.
    if (scope == ScopeLobby && key == "mapname")
        ShowMap();
    else if (scope == ScopeLobby && key == "modname")
        FillOptionList();
    else if (const auto row = m_option_rows.find(tag); row != m_option_rows.end())
        ShowOption(row->second, scope, key);

    // The preview draws positions or boxes by one of these.
    if (scope == ScopeEngine)
        m_minimap->UpdateMinimap();
}

void BattleRoomTab::FillOptionList()
{
    // Row 0 means everything, the map's facts included.
    RemoveOptionRows(0);
    for (const MapFact& fact : map_facts)
        AppendRow(*m_options_list, wxGetTranslation(fact.label));
    for (const int scope : {ScopeEngine, ScopeGame})
    {
        AppendRow(*m_options_list);
        AddOptionRows(scope);
    }
    // The map's options start after the blank row. With three facts, two engine options and four
    // game options, the blanks are rows 3, 6 and 11, and this becomes 12.
    m_map_options_row = AppendRow(*m_options_list) + 1;
    ShowMap();
}

/// Also for each start box and after a preset: the map's options are only listed here, never reset.
void BattleRoomTab::ShowMap()
{
    // Noted whenever the map's options are listed, so that OnGarvikReloaded compares with the
    // edition on show.
    m_map_hash = FindMapHash();
    ShowMapFacts();
    m_map_choice->ShowMap(m_battle.GetHostMapName());
    // As the map's rows are the last ones, removing them leaves the row numbers of all other
    // options valid.
    RemoveOptionRows(m_map_options_row);
    AddOptionRows(ScopeMap);
    m_minimap->UpdateMinimap();
}

// An empty string stands for a map that isn't installed, which HasArrived never takes for an
// arrival.
wxString BattleRoomTab::FindMapHash()
{
    return m_battle.MapExists() ? m_battle.LoadMap().hash : wxString();
}

wxString BattleRoomTab::FindGameHash()
{
    return m_battle.ModExists() ? m_battle.LoadMod().hash : wxString();
}

void BattleRoomTab::ShowMapFacts()
{
    const MapInfo& map = m_battle.LoadMap().info;
    // The functions of map_facts are called only when both hold; otherwise the placeholders are
    // written.
    const bool is_known = m_battle.MapExists() && m_battle.IsLocalMapLoaded();
    for (long row = 0; row < std::ssize(map_facts); ++row)
        m_options_list->SetItem(row, 1, is_known ? map_facts[row].text(map) : wxString(map_facts[row].unknown));
}

/// From this one to the end.
void BattleRoomTab::RemoveOptionRows(long first_row)
{
    // From the bottom up, because deleting a row moves those below it and would shift the ones
    // still to be deleted.
    for (long row = m_options_list->GetItemCount() - 1; row >= first_row; --row)
        m_options_list->DeleteItem(row);
    // Entries left behind would make UpdateBattleOption write to rows that are gone or belong to
    // another option.
    std::erase_if(m_option_rows, [first_row](const auto& entry) { return entry.second >= first_row; });
}

void BattleRoomTab::AddOptionRows(int scope)
{
    for (const OptionValue& option : m_battle.GetOptionsWrapper().GetOptions(scope))
    {
        const long row = AppendRow(*m_options_list, option.name);
        // The tag is built from scope and key, the same form in which UpdateBattleOption looks it
        // up.
        m_option_rows[OptionTag(scope, option.key)] = row;
        ShowOption(row, scope, option.key);
    }
}

/// What the host has changed stands out.
void BattleRoomTab::ShowOption(long row, int scope, const wxString& key)
{
    const OptionsWrapper& options = m_battle.GetOptionsWrapper();
    const bool is_default = options.GetSingleValue(key, scope) == options.GetDefaultValue(key, scope);
    // The plain font is set explicitly too, so that an option put back to its default loses its
    // bold type.
    m_options_list->SetItemFont(row, is_default ? m_options_list->GetFont() : m_options_list->GetFont().Bold());
    m_options_list->SetItem(row, 1, GetOptionValueText(options, key, scope));
}

void BattleRoomTab::OnGarvikReloaded()
{
    // Comes first, since the questions below whether map and game exist depend on it.
    m_battle.RefreshMapModExists();
    if (m_battle.IsFounderMe())
        TakeInstalledEditions(m_battle);
    m_map_choice->Fill();
    FillSideChoice();

    OptionsWrapper& options = m_battle.GetOptionsWrapper();
    // HasArrived stands on the left so that it always runs and stores the hash. It also has to run
    // before the updates below, as ShowMap overwrites m_map_hash. The second half catches an
    // edition with a known hash whose options were never loaded.
    const bool has_new_map =
        HasArrived(m_map_hash, FindMapHash()) || (m_battle.MapExists() && options.AreMissing(ScopeMap));
    const bool has_new_game =
        HasArrived(m_game_hash, FindGameHash()) || (m_battle.ModExists() && options.AreMissing(ScopeGame));
    // Loaded before the update is announced, so that the rows are built from the new options.
    if (has_new_map)
        options.LoadArrivedOptions(ScopeMap, m_battle.GetHostMapName());
    // Done without a new map as well: one that has been removed must go back to its placeholders.
    m_battle.Update(OptionTag(ScopeLobby, "mapname"));
    if (has_new_game)
    {
        options.LoadArrivedOptions(ScopeGame, m_battle.GetHostModName());
        m_battle.Update(OptionTag(ScopeLobby, "modname"));
        m_battle.Update(OptionTag(ScopeLobby, "restrictions"));
        // Names and icons of the sides come from the game, so each member's row is written again.
        for (long row = 0; row < m_players->GetItemCount(); ++row)
            m_players->UpdateUser(row);
    }
    // Only the host describes the battle to others. Map and options go out together, whichever of
    // the two has arrived.
    if ((has_new_map || has_new_game) && m_battle.IsFounderMe())
        m_battle.SendHostInfo(HI_Map | HI_AllOptions);

    ShowOwnStatus();
    UpdateBattleInfo();
    m_battle.SendMyBattleStatus();
}

void BattleRoomTab::UpdatePresetList()
{
    m_preset_choice->Refill(m_battle.GetPresetName());
}

void BattleRoomTab::UpdateHighlights()
{
    m_players->UpdateHighlights();
}

void BattleRoomTab::SortPlayerList()
{
    m_players->SortList();
}
