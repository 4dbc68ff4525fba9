/*
 * Builds the panel with the battle filters and keeps the set `m_filters` and the controls in step.
 * What the player does in a control is written to `m_filters` and ends in `FiltersUpdated`, which
 * has the list of battles refreshed. The other way, `SetFilters` takes a whole new set, such as
 * one read from a file, and `UpdateFilters` puts it into the controls. The methods of `TMainForm`
 * at the end turn such sets into files and back, and ask the current one whether a battle is
 * shown.
 */
#include "moxwell/battlelist/filter_panel.h"

#include "moxwell/forms/layout.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"

namespace
{

constexpr int tight_gap = 4;

// One row is enough for a new check box: its creation, its click and its refresh all work from
// this table.
struct KindBox
{
    const char* name;
    const char* caption;
    // A pointer to a member, not to a value, so it stays right when `SetFilters` replaces the
    // whole set.
    bool TBattleFilters::*flag;
};

// One column of the page each.
const std::vector<KindBox> kind_columns[] = {
    {{"FullFilter", "Full", &TBattleFilters::Full},
     {"InProgressFilter", "In progress", &TBattleFilters::InProgress},
     {"LockedFilter", "Locked", &TBattleFilters::Locked}},
    {{"PasswordedFilter", "Passworded", &TBattleFilters::Passworded},
     {"LadderFilter", "Ladder", &TBattleFilters::Ladder},
     {"ReplaysFilter", "Replay", &TBattleFilters::Replays}},
    {{"NatTraversalFilter", "Nat traversal", &TBattleFilters::NatTraversal},
     {"RankLimitFilter", "Rank limit > My rank", &TBattleFilters::RankLimitSupEqMine}},
    {{"MapsNotAvailableFilter", "Map not available", &TBattleFilters::MapNotAvailable},
     {"ModsNotAvailableFilter", "Mod not available", &TBattleFilters::ModNotAvailable}},
};

} // namespace

// `UpdateFilters` has to come after the pages are built, because it goes through the recorded
// boxes and reloads `m_filter_list`, which `MakeTextControls` makes. The list of battles isn't
// refreshed from here.
FilterPanel::FilterPanel(wxWindow& parent, TMainForm& form) : wxPanel(&parent), m_form(form)
{
    Own(form, "FilterGroup", this);
    form.FiltersTabs = NewTabControl(this, "FiltersTabs");
    Dock(form.FiltersTabs, Align::Client);

    wxPanel* page = NewTabSheet(form.FiltersTabs, "FiltersTabSheet", "Filters");
    wxSizer* kinds = MakeKindBoxes(page);
    wxSizer* players = MakeNumberControls(page, "Players", "Players ", &TBattleFilters::Players);
    wxSizer* max_players = MakeNumberControls(page, "MaxPlayers", "Max Players ", &TBattleFilters::MaxPlayers);
    wxSizer* texts = MakeTextControls(page);
    SetContent(
        page,
        Row({Tall(Column({Grow(kinds), Row({players, max_players}, 2 * layout_gap)}, tight_gap)), Tall(Grow(texts))},
            2 * layout_margin),
        layout_gap);
    MakePresetsPage();
    UpdateFilters();

    // Hidden, the pages get no size, and the toolkit would complain of their lists at the first showing.
    for (wxWindow* sheet : form.FiltersTabs->GetChildren())
    {
        sheet->Fit();
        sheet->Layout();
    }
    Fit();
}

wxSizer* FilterPanel::MakeKindBoxes(wxWindow* page)
{
    std::vector<LayoutItem> columns;
    for (const std::vector<KindBox>& kinds : kind_columns)
    {
        std::vector<LayoutItem> boxes;
        for (const KindBox& kind : kinds)
        {
            wxCheckBox* box = NewCheckBox(page, kind.name, kind.caption);
            // The handler runs long after this loop, so it takes the box and the member pointer as
            // copies.
            ComponentOf(box).OnClick = [this, box, flag = kind.flag]
            {
                m_filters.*flag = box->GetValue();
                FiltersUpdated();
            };
            // Remembered for `UpdateFilters`, which goes the opposite way, from the flag to the
            // box.
            m_kind_boxes.emplace_back(box, kind.flag);
            boxes.push_back(box);
        }
        columns.push_back(Tall(Column(boxes, 2)));
    }
    return Row(columns);
}

// Makes the row for one number filter. The control names come from `name`: "Players" gives
// "PlayersFilter", "PlayersSignButton" and "PlayersValueTextBox". The member pointer lets both
// number filters share this code.
wxSizer* FilterPanel::MakeNumberControls(wxWindow* page, const wxString& name, const wxString& caption,
                                         TFilterNumber TBattleFilters::*filter)
{
    wxCheckBox* box = NewCheckBox(page, name + "Filter", caption);
    // The "<" is only a first label; `UpdateFilters` replaces it with the caption of the filter's
    // real sign.
    wxButton* sign = NewButton(page, name + "SignButton", "<", {}, wxBU_EXACTFIT);
    // The start value is the one that a newly made `TBattleFilters` has.
    wxSpinCtrl* value =
        NewSpinEdit(page, name + "ValueTextBox", (TBattleFilters().*filter).Value, TBattleFilters::HighestNumber);
    // A square as high as the number field: with a best height of 30 the button gets at least 30
    // by 30.
    sign->SetMinSize({value->GetBestSize().y, value->GetBestSize().y});
    m_number_controls.push_back({filter, box, sign, value});

    // One handler serves both controls. It reads both each time, so the number is also stored
    // while the box is off, and is there when the box is ticked later.
    ComponentOf(box).OnClick = ComponentOf(value).OnChange = [=, this]
    {
        (m_filters.*filter).Enabled = box->GetValue();
        (m_filters.*filter).Value = value->GetValue();
        FiltersUpdated();
    };
    // The sign is kept in the filter and not in the button, so it is changed there first and the
    // label then follows it.
    ComponentOf(sign).OnClick = [=, this]
    {
        (m_filters.*filter).TakeNextSign();
        sign->SetLabel(TFilterNumber::SignCaptions[(m_filters.*filter).Sign]);
        FiltersUpdated();
    };
    return Row({box, sign, value}, tight_gap);
}

wxSizer* FilterPanel::MakeTextControls(wxWindow* page)
{
    // The order must be that of `TFilterText::Field`: the index of the choice is cast to it when a
    // filter is added, and `Map` serves as an index in the next line.
    m_type_choice = NewChoice(page, "FilterListCombo", {"Host", "Map", "Mod", "Description"});
    m_type_choice->SetSelection(TFilterText::Map);
    // `wxRB_GROUP` begins a group that the next radio button joins, so only this one has to be
    // read later: when it is off, "does not contain" is on.
    m_contains_radio = NewRadioButton(page, "ContainsRadio", "contains", {}, wxRB_GROUP);
    wxRadioButton* lacks = NewRadioButton(page, "DoNotContainsRadio", "does not contain");
    lacks->SetValue(true);
    m_value_edit = NewEdit(page, "FilterValueTextBox", 10, {}, wxTE_PROCESS_ENTER);
    // The Enter key does the same as the "->" button. The event comes only because the field has
    // `wxTE_PROCESS_ENTER`.
    m_value_edit->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { AddToFilterListButtonClick(); });

    wxButton* add = NewButton(
        page, "AddToFilterListButton", "->", [this] { AddToFilterListButtonClick(); }, wxBU_EXACTFIT);
    add->SetToolTip("Add this filter");
    // `m_filter_list` is made further down. The handlers reach it through `this` at the time of
    // the click, when it is there.
    wxButton* remove = NewButton(
        page, "RemoveFromFilterListButton", "<-", [this] { m_filter_list->RemoveSelected(); }, wxBU_EXACTFIT);
    remove->SetToolTip("Remove the selected filters");
    wxButton* clear = NewButton(
        page, "ClearFilterListButton", "Clear", [this] { m_filter_list->RemoveAll(); }, wxBU_EXACTFIT);
    clear->SetMinSize(clear->GetBestSize() + wxSize(layout_margin, 0));
    m_filter_list =
        new TextFilterList(page, "FilterList", {{"", 24}, {"Type", 90}, {"Contains", 80}, {"Value", 60, true}},
                           m_filters.TextFilters, [this] { FiltersUpdated(); });

    return Row({Tall(Column({m_type_choice, Grow(Row({m_contains_radio, lacks})), m_value_edit}, tight_gap)),
                Tall(Column({Grow(add), Grow(remove), Grow(clear)}, tight_gap)), Tall(Grow(m_filter_list))});
}

// `m_presets` is made last, as it needs the list box and the name field. It gets the current
// filters through the first function and loads a preset through the second, which leads over
// `LoadFiltersFromFile` back to `SetFilters`.
void FilterPanel::MakePresetsPage()
{
    wxPanel* page = NewTabSheet(m_form.FiltersTabs, "PresetsTabSheet", "Presets");
    wxListBox* presets = NewListBox(page, "PresetListbox", [this] { m_presets->LoadSelected(); });
    presets->SetMinSize({30 * GetCharWidth(), 4 * GetCharHeight()});
    wxTextCtrl* name = NewEdit(page, "PresetNameTextbox", 24);
    // `ChangeValue` sends no text event, unlike `SetValue`.
    name->ChangeValue("Preset name");
    wxButton* save = NewButton(page, "btSavePreset", "Save", [this] { m_presets->Save(); });
    wxButton* remove = NewButton(page, "btDeletePreset", "Delete", [this] { m_presets->DeleteSelected(); });
    wxButton* clear = NewButton(page, "btClearPreset", "Clear", [this] { m_presets->DeleteAll(); });
    SetContent(page, Row({Tall(presets), Tall(Column({Row({name, save}), Spring(), Row({remove, clear})}))}),
               layout_gap);
    m_presets = std::make_unique<FilterPresets>(
        presets, name, "filters", [this] { return m_filters.ToFile(); },
        [this](const wxString& file) { m_form.LoadFiltersFromFile(file); });
}

// It doesn't go through `FiltersUpdated`: loading a preset ends here, and must not call
// `SelectDefault` as a change by the player does.
void FilterPanel::SetFilters(TBattleFilters filters)
{
    m_filters = std::move(filters);
    UpdateFilters();
    m_form.RefreshBattleList();
}

void FilterPanel::UpdateFilters()
{
    for (const auto& [box, flag] : m_kind_boxes)
        box->SetValue(m_filters.*flag);
    for (const auto& [filter, box, sign, value] : m_number_controls)
    {
        box->SetValue((m_filters.*filter).Enabled);
        sign->SetLabel(TFilterNumber::SignCaptions[(m_filters.*filter).Sign]);
        value->SetValue((m_filters.*filter).Value);
    }
    m_filter_list->Reload();
}

void FilterPanel::FiltersUpdated()
{
    m_presets->SelectDefault();
    m_form.RefreshBattleList();
}

// `FiltersUpdated` isn't called here; the list was given it as its callback when it was made.
void FilterPanel::AddTextFilter(const TFilterText& filter)
{
    m_value_edit->Clear();
    m_filter_list->Add(filter);
}

void FilterPanel::AddToFilterListButtonClick()
{
    // Without a selection `GetSelection` is -1, which `std::max` turns into 0, the first entry. An
    // empty value adds no filter.
    if (!m_value_edit->IsEmpty())
        AddTextFilter({static_cast<TFilterText::Field>(std::max(m_type_choice->GetSelection(), 0)),
                       m_contains_radio->GetValue(), m_value_edit->GetValue()});
}

void TMainForm::initFiltersPresets()
{
    LoadFiltersFromFile(VarFile("filters/default.ini"));
}

// `FilterGroup` must exist by now. `SetFilters` updates the controls and the list of battles as
// well, so a caller needs no further refresh.
void TMainForm::LoadFiltersFromFile(const wxString& path)
{
    FilterGroup->SetFilters(TBattleFilters::Read(IniFile::Parse(ReadOwnFile(path))));
}

bool TMainForm::SaveFiltersToFile(const wxString& path)
{
    return SaveOwnFile(path, FilterGroup->Filters().ToFile().Bytes());
}

bool TMainForm::isBattleVisible(const TBattle& battle) const
{
    // While `EnableFilters` is off, the filters aren't asked, but they keep their values for when
    // it is turned on again.
    return !battle.ScriptVisible && (!EnableFilters->GetValue() || FilterGroup->Filters().Shows(battle));
}
