/*
 * Builds the filter controls and keeps them in step with the global `ReplayFilterSettings`. A
 * change by hand goes from the control into the settings, then through `FiltersUpdated` to the
 * presets and the owner's callback. A preset goes the other way: `LoadPreset` replaces the
 * settings as a whole, and `UpdateReplayFilters` copies them into the controls. The number
 * controls are tied to `ReplayNumberFields` by index, the check boxes to their flags by member
 * pointer.
 */
#include "moxwell/replays/replay_filters_panel.h"

#include "common/resource_pictures.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/files.h"

namespace
{
using Filters = TReplayFilterSettings;

// The row's position is the selection's index in the type box, from which `AddTextFilter` gets the
// field back. Rows may therefore stand in another order than the enumeration.
constexpr std::pair<const char*, TFilterText::Field> offered_fields[] = {
    {"Host", TFilterText::Host},
    {"Map", TFilterText::Map},
    {"Mod", TFilterText::Mod},
    {"Disabled units", TFilterText::DisabledUnits},
    {"Orvel Version", TFilterText::OrvelVersion},
    {"File Name", TFilterText::FileName},
    {"Players", TFilterText::Players},
};

constexpr int tight_gap = 2;
} // namespace

ReplayFiltersPanel::ReplayFiltersPanel(wxWindow* parent, Handler on_change)
    : TopPanel(NewPanel(parent, "TopPanel")),
      Tabs(NewTabControl(TopPanel, "FiltersTabs")),
      EnableFilters(NewCheckBox(TopPanel, "EnableFilters", "Enable filters", on_change)),
      m_on_change(std::move(on_change))
{
    wxPanel* page = NewTabSheet(Tabs, "FiltersTab", "Filters");
    SetContent(
        page,
        Row({Tall(CreateFlagFilters(page)), Tall(CreateNumberFilters(page)), Grow(Tall(CreateTextFilters(page)))},
            2 * layout_gap),
        layout_gap);
    CreatePresetsPage();

    EnableFilters->SetFont(EnableFilters->GetFont().Bold());
    m_arrow = NewButton(
        TopPanel, "FiltersButton", "Filters", [this] { SetExpanded(!Tabs->IsShown()); }, wxBORDER_NONE);
    SetContent(TopPanel, Column({Tabs, Row({EnableFilters, Grow(m_arrow)})}, 0), layout_gap);
    Dock(TopPanel, Align::Top);
    // Needs `m_arrow`, whose picture it sets, and starts the panel folded.
    SetExpanded(false);

    // Loaded after the pages exist, since the next call writes to their controls. The owner's
    // callback isn't run for these first values.
    ReplayFilterSettings = LoadReplayFiltersFromFile(VarFile("replayFilters/default.ini"));
    UpdateReplayFilters();
}

wxCheckBox* ReplayFiltersPanel::NewFlagBox(wxWindow* parent, bool Filters::*member)
{
    // `member` must have a row in the table, as the result of the search is read at once.
    const ReplayFlagField& field = *std::ranges::find(ReplayFlagFields, member, &ReplayFlagField::member);
    wxCheckBox* box = NewCheckBox(parent, wxString(field.key) + "Filter", field.caption);
    ComponentOf(box).OnClick = [this, box, member]
    {
        ReplayFilterSettings.*member = box->GetValue();
        FiltersUpdated();
    };
    // Remembered so that `UpdateReplayFilters` can set the box when a preset is loaded.
    m_flag_boxes.emplace_back(box, member);
    return box;
}

wxSizer* ReplayFiltersPanel::CreateFlagFilters(wxWindow* page)
{
    wxPanel* game_end = NewGroupBox(page, "GameEndGroupBox", "Game end condition");
    SetContent(game_end,
               Column({NewFlagBox(game_end, &Filters::GameContinues), NewFlagBox(game_end, &Filters::ComEnd),
                       NewFlagBox(game_end, &Filters::Lineage)},
                      0),
               2 * tight_gap);

    wxPanel* start = NewGroupBox(page, "StartPosGroupBox", "Start position");
    SetContent(start,
               Row({NewFlagBox(start, &Filters::Fixed), NewFlagBox(start, &Filters::Random),
                    NewFlagBox(start, &Filters::ChooseInGame)}),
               2 * tight_gap);

    // The first box of a pair says whether the setting is tested, the second which value is
    // wanted. With "Filter :" off, the second has no effect on the list.
    const auto pair = [&](bool Filters::*is_asked, bool Filters::*wanted) {
        return Row({NewFlagBox(page, is_asked), NewFlagBox(page, wanted)});
    };
    wxSizer* switches =
        Column({pair(&Filters::FilterLimitDGun, &Filters::LimitDGun), pair(&Filters::FilterGhosted, &Filters::Ghosted),
                pair(&Filters::FilterDiminishing, &Filters::Diminishing)},
               0);
    return Column({game_end, start, switches});
}

wxSizer* ReplayFiltersPanel::CreateNumberFilters(wxWindow* page)
{
    std::vector<LayoutItem> rows;
    for (const ReplayNumberField& field : ReplayNumberFields)
    {
        const wxString key = field.key;
        // The size before `push_back` is the index this row is about to get, and it equals the
        // row's place in `ReplayNumberFields`.
        const auto take = [this, index = m_numbers.size()] { TakeNumberFilter(index); };
        // The reference stays valid when a preset is loaded, because the global settings are
        // assigned to and not replaced by another object.
        const auto turn_sign = [take, &filter = ReplayFilterSettings.*field.member]
        {
            // The sign has to change before `take`, which writes the button's caption from it.
            filter.TakeNextSign();
            take();
        };
        const NumberControls controls{NewCheckBox(page, key + "Filter", field.caption, take),
                                      NewButton(page, key + "SignButton", "=", turn_sign, wxBU_EXACTFIT),
                                      NewSpinEdit(page, key + "ValueEdit", field.minimum, field.maximum, take)};
        const wxSize needed = controls.value->GetBestSize();
        // Makes the sign button a square as high as the number box.
        controls.sign->SetMinSize({needed.y, needed.y});
        // Later rows take the first one's size, so the number boxes line up although their ranges
        // differ.
        controls.value->SetMinSize(m_numbers.empty() ? needed : m_numbers.front().value->GetMinSize());
        m_numbers.push_back(controls);
        rows.push_back(Row({Grow(controls.box), controls.sign, controls.value}, 2 * tight_gap));
    }
    return Column(rows, tight_gap);
}

wxSizer* ReplayFiltersPanel::CreateTextFilters(wxWindow* page)
{
    m_text_type = NewChoice(page, "FilterTypeComboBox");
    for (const auto& [caption, field] : offered_fields)
        m_text_type->Append(caption);
    m_text_type->SetStringSelection("Map");
    // `wxRB_GROUP` opens a new group, which the next radio button joins; without it the two might
    // not exclude each other.
    m_contains = NewRadioButton(page, "ContainsRadio", "contains", {}, wxRB_GROUP);
    wxRadioButton* lacks = NewRadioButton(page, "DoesNotContainRadio", "does not contain");
    lacks->SetValue(true);

    // Without `wxTE_PROCESS_ENTER` the control wouldn't send the event bound below.
    m_text_value = NewEdit(page, "FilterValueEdit", 12, {}, wxTE_PROCESS_ENTER);
    m_text_value->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { AddTextFilter(); });
    wxButton* add = NewButton(page, "AddFilterButton", "->", [this] { AddTextFilter(); });
    wxButton* remove = NewButton(page, "RemoveFilterButton", "<-", [this] { m_text_list->RemoveSelected(); });
    wxButton* clear = NewButton(page, "ClearFiltersButton", "Clear", [this] { m_text_list->RemoveAll(); });
    add->SetToolTip("Add this filter to the list");
    remove->SetToolTip("Remove the selected filters");

    // Changes in the list end in `FiltersUpdated`, like those of the check boxes.
    m_text_list = new TextFilterList(page, "VDTFilters", {{"", 30}, {"Type", 110}, {" ", 66}, {"Value", 70, true}},
                                     ReplayFilterSettings.TextFilters, [this] { FiltersUpdated(); });
    return Column({Row({Grow(m_text_type), m_contains, lacks}), m_text_value,
                   Grow(Row({Tall(Column({add, remove, clear})), Grow(Tall(m_text_list))}))});
}

void ReplayFiltersPanel::CreatePresetsPage()
{
    wxPanel* page = NewTabSheet(Tabs, "PresetsTab", "Presets");
    wxTextCtrl* name = NewEdit(page, "PresetNameEdit", 28);
    name->SetHint("Preset name");
    // The handlers look up `m_presets` when they run, so the buttons can be made before it.
    wxButton* save = NewButton(page, "SavePresetButton", "Save", [this] { m_presets->Save(); });
    wxButton* remove = NewButton(page, "DeletePresetButton", "Delete", [this] { m_presets->DeleteSelected(); });
    wxButton* clear = NewButton(page, "ClearPresetsButton", "Clear", [this] { m_presets->DeleteAll(); });
    wxListBox* presets = NewListBox(page, "PresetListBox", [this] { m_presets->LoadSelected(); });
    SetContent(
        page,
        Row({Tall(Column({name, Row({Grow(save), Grow(remove), Grow(clear)})})), Grow(Tall(presets))}, 2 * layout_gap),
        layout_gap);
    // Made last because it takes the list and the name box. Saving asks for the settings at that
    // moment, through `ToFile`.
    m_presets = std::make_unique<FilterPresets>(
        presets, name, "replayFilters", [] { return ToFile(ReplayFilterSettings); },
        [this](const wxString& file) { LoadPreset(file); });
}

void ReplayFiltersPanel::SetExpanded(bool expanded)
{
    // The arrow shows what a click will do: up folds the panel, down opens it.
    m_arrow->SetBitmap(ResourceBitmap(expanded ? "moxwell/icons/arrow_up.png" : "moxwell/icons/arrow_down.png"));
    EnableFilters->Show(expanded);
    SetVisible(Tabs, expanded);
}

// Has to follow a replacement of `ReplayFilterSettings`; otherwise the controls show the old
// filters and the next edit mixes the two.
void ReplayFiltersPanel::UpdateReplayFilters()
{
    for (const auto& [box, member] : m_flag_boxes)
        box->SetValue(ReplayFilterSettings.*member);
    for (size_t index = 0; const NumberControls& controls : m_numbers)
    {
        // `m_numbers` was filled in table order, so one index serves both.
        const TFilterNumber& filter = ReplayFilterSettings.*ReplayNumberFields[index++].member;
        controls.box->SetValue(filter.Enabled);
        SetCaption(controls.sign, TFilterNumber::SignCaptions[filter.Sign]);
        controls.value->SetValue(filter.Value);
    }
    m_text_list->Reload();
}

void ReplayFiltersPanel::FiltersUpdated()
{
    // After a change by hand the filters no longer match the preset that was picked, so the
    // selection is moved before the owner hears of it.
    m_presets->SelectDefault();
    m_on_change();
}

void ReplayFiltersPanel::TakeNumberFilter(size_t index)
{
    const NumberControls& controls = m_numbers[index];
    TFilterNumber& filter = ReplayFilterSettings.*ReplayNumberFields[index].member;
    // Keeps the old state while storing the new one. Switching a filter off still counts as a
    // change, because it was on before; a new number or sign in a filter that stays off is stored,
    // but the list needn't be filtered again.
    const bool was_enabled = std::exchange(filter.Enabled, controls.box->GetValue());
    filter.Value = controls.value->GetValue();
    SetCaption(controls.sign, TFilterNumber::SignCaptions[filter.Sign]);
    if (was_enabled || filter.Enabled)
        FiltersUpdated();
}

void ReplayFiltersPanel::AddTextFilter()
{
    // An empty text or a missing type adds nothing, and the second test also keeps -1 from
    // becoming an index.
    if (m_text_value->IsEmpty() || m_text_type->GetSelection() == wxNOT_FOUND)
        return;
    // Takes the text before the box is cleared below.
    const TFilterText filter{offered_fields[m_text_type->GetSelection()].second, m_contains->GetValue(),
                             m_text_value->GetValue()};
    m_text_value->Clear();
    m_text_list->Add(filter);
}

void ReplayFiltersPanel::LoadPreset(const wxString& file)
{
    ReplayFilterSettings = LoadReplayFiltersFromFile(file);
    UpdateReplayFilters();
    // Calls the owner directly, since `FiltersUpdated` would take the selection away from the
    // preset just loaded.
    m_on_change();
}
