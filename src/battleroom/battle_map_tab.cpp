/*
 * Shows the map of a battle beside a list of facts and the choice of start positions, and passes
 * the player's choices on. News arrives through the update methods, which read the current state
 * from `m_battle` again and write it into the controls. Clicks go the other way: the handlers at
 * the end change the battle, or hand it a map to set or suggest. `CutOff` in the base class ends
 * both, after which `m_battle` must not be used.
 */
#include "battleroom/battle_map_tab.h"

#include "base/convert.h"
#include "battle/battle.h"
#include "battleroom/map_choice.h"
#include "maps/map_ctrl.h"
#include "maps/map_facts.h"

#include <wx/button.h>
#include <wx/listctrl.h>
#include <wx/radiobox.h>
#include <wx/settings.h>
#include <wx/sizer.h>

#include <span>

namespace
{
constexpr int minimap_size = 352;

/// The start positions are on the map itself.
constexpr auto facts = std::span(map_facts).first<std::size(map_facts) - 1>();
} // namespace

BattleMapTab::BattleMapTab(wxWindow* parent, Ui& ui, Battle& battle)
    : BattlePage(parent, "battlemaptab"), m_ui(ui), m_battle(battle)
{
    m_minimap = new MapCtrl(this, minimap_size, &battle, ui, !battle.IsFounderMe(), false, true, false);
    m_minimap->SetMinSize(wxSize(minimap_size, minimap_size));
    m_map_choice = new MapChoice(this, MapChoiceId);
    auto* browse = new wxButton(this, BrowseId, _("Select"));
    CreateFactList();
    // In the order of the values of "startpostype".
    const wxString types[] = {_("Fixed"), _("Random"), _("Choose in game"), _("Chose before game")};
    // Row numbers are the option's values, in both `ShowStartType` and `OnStartTypeSelect`. A new
    // way to start therefore needs the row that equals its value.
    m_start_type = new wxRadioBox(this, StartTypeId, _("Startpositions"), wxDefaultPosition, wxDefaultSize,
                                  std::size(types), types, 1, wxRA_SPECIFY_COLS);
    m_start_type->Enable(battle.IsFounderMe());

    const wxSizerFlags cell = wxSizerFlags().Expand().Border(wxALL, 2);
    auto* choice_row = new wxBoxSizer(wxHORIZONTAL);
    choice_row->Add(m_map_choice, wxSizerFlags(cell).Proportion(1));
    choice_row->Add(browse, cell);
    auto* left = new wxBoxSizer(wxVERTICAL);
    left->Add(m_minimap, wxSizerFlags(cell).Proportion(1));
    left->Add(choice_row, wxSizerFlags().Expand());
    auto* right = new wxBoxSizer(wxVERTICAL);
    right->Add(m_facts, cell);
    right->Add(m_start_type, cell);
    auto* sizer = new wxBoxSizer(wxHORIZONTAL);
    sizer->Add(left, wxSizerFlags(cell).Proportion(1));
    sizer->Add(right, cell);
    SetSizer(sizer);

    m_minimap->Bind(wxEVT_MOUSEWHEEL, &MapCtrl::OnMouseWheel, m_minimap);
    Bind(wxEVT_COMBOBOX, &BattleMapTab::OnMapSelect, this, MapChoiceId);
    Bind(wxEVT_BUTTON, &BattleMapTab::OnMapBrowse, this, BrowseId);
    Bind(wxEVT_RADIOBOX, &BattleMapTab::OnStartTypeSelect, this, StartTypeId);

    // The list of maps is filled before `Update` has it show the map of the host.
    m_map_choice->Fill();
    // Named with its class, because a virtual call in a constructor doesn't reach an override in a
    // derived class anyway.
    BattleMapTab::Update();
}

// Makes one row for each fact, with its label in column 0. The rows stay for the life of the page,
// and `ShowFacts` writes just column 1, so both must go through `facts` in the same order.
void BattleMapTab::CreateFactList()
{
    m_facts = new wxListCtrl(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxLC_REPORT | wxLC_NO_HEADER);
    m_facts->SetBackgroundColour(wxSystemSettings::GetColour(wxSYS_COLOUR_BTNFACE));
    m_facts->AppendColumn(_("Option"));
    m_facts->AppendColumn(_("Value"), wxLIST_FORMAT_LEFT, m_facts->GetTextExtent("00000.000").x);
    for (const MapFact& fact : facts)
        m_facts->InsertItem(m_facts->GetItemCount(), wxGetTranslation(fact.label));
    // Autosize measures the texts that are in the column, so the rows have to be there first.
    m_facts->SetColumnWidth(0, wxLIST_AUTOSIZE);

    wxRect row;
    m_facts->GetItemRect(0, row);
    // A report list doesn't ask for the room of its rows by itself. With rows 20 pixels high, five
    // facts would need 100 pixels, and the margin below comes on top. `GetItemRect` needs a row 0
    // to measure.
    const wxSize content(m_facts->GetColumnWidth(0) + m_facts->GetColumnWidth(1), row.height * std::size(facts));
    m_facts->SetMinSize(content + FromDIP(wxSize(12, 16)));
}

void BattleMapTab::OnCutOff()
{
    // The minimap was given its own pointer to the battle, and the page may outlive the battle
    // until its handlers have returned.
    m_minimap->SetBattle(nullptr);
}

void BattleMapTab::Update()
{
    BattlePage::Update();
    // `m_start_type` is made last: while it is null, the other controls may be missing as well.
    if (IsCutOff() || !m_start_type)
        return;
    ShowStartType();
    ShowFacts();
    m_map_choice->ShowMap(m_battle.GetHostMapName());
}

void BattleMapTab::ShowStartType()
{
    // As a `size_t` a negative number becomes huge, so a single comparison rejects it too. With
    // four rows "2" selects "Choose in game", while "4" and "-1" leave the selection as it was.
    const size_t type = StringToLong(m_battle.GetOptionsWrapper().GetSingleValue("startpostype", ScopeEngine));
    if (type < m_start_type->GetCount())
        m_start_type->SetSelection(type);
    m_minimap->UpdateMinimap();
}

/// Of a map that isn't installed nothing is known.
void BattleMapTab::ShowFacts()
{
    // `LoadMap` is called only for a map that exists. Otherwise the null pointer makes the loop
    // write empty texts, so that no values of the previous map stay behind.
    const MapInfo* map = m_battle.MapExists() ? &m_battle.LoadMap().info : nullptr;
    for (size_t row = 0; row < std::size(facts); ++row)
        m_facts->SetItem(row, 1, map ? facts[row].text(*map) : wxString());
}

void BattleMapTab::UpdateUser(const User& user)
{
    // Compares addresses, not names: a change to another player doesn't redraw the minimap.
    if (&user == &m_battle.GetMe())
        m_minimap->UpdateMinimap();
}

void BattleMapTab::UpdateBattleOption(const wxString& tag)
{
    // A new start type needs only the radio box and the minimap. A new map changes the facts and
    // the map choice too.
    if (tag == OptionTag(ScopeEngine, "startpostype"))
        ShowStartType();
    else if (tag == OptionTag(ScopeLobby, "mapname"))
        Update();
}

void BattleMapTab::OnGarvikReloaded()
{
    m_map_choice->Fill();
    Update();
}

void BattleMapTab::OnMapSelect(wxCommandEvent&)
{
    m_map_choice->SetOrSuggestSelectedMap(m_battle);
}

void BattleMapTab::OnMapBrowse(wxCommandEvent&)
{
    // `IsCutOff` has to be asked after `BrowseForMap` has returned, since the battle may end while
    // the player is still looking for a map.
    if (const std::optional<wxString> map = BrowseForMap(m_ui); map && !IsCutOff())
        SetOrSuggestMap(m_battle, *map);
}

void BattleMapTab::OnStartTypeSelect(wxCommandEvent&)
{
    // The option is stored before it is announced: `SendHostInfo` is given only the tag, not the
    // value.
    m_battle.GetOptionsWrapper().SetSingleOption("startpostype", IntToWxString(m_start_type->GetSelection()),
                                                 ScopeEngine);
    m_battle.SendHostInfo(OptionTag(ScopeEngine, "startpostype"));
}
