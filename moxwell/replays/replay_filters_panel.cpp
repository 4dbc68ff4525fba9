#include "moxwell/replays/replay_filters_panel.h"

#include "base/safe_text.h"
#include "common/resource_pictures.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/misc/report.h"

#include <numeric>

namespace
{
using Filters = TReplayFilterSettings;

/// In the order of `ReplayNumberFilter::Comparison`.
constexpr const char* sign_captions[] = {">", "<", "="};

constexpr std::pair<const char*, ReplayTextFilter::Subject> offered_subjects[] = {
    {"Host", ReplayTextFilter::Host},
    {"Map", ReplayTextFilter::Map},
    {"Mod", ReplayTextFilter::Mod},
    {"Disabled units", ReplayTextFilter::DisabledUnits},
    {"Orvel Version", ReplayTextFilter::OrvelVersion},
    {"File Name", ReplayTextFilter::FileName},
    {"Players", ReplayTextFilter::Players},
};

enum TextColumn
{
    check_column,
    type_column,
    contains_column,
    value_column
};

constexpr int default_preset_index = 0;
constexpr int tight_gap = 2;

wxString TextIn(int column, const ReplayTextFilter& filter)
{
    if (column == type_column)
        return filter.TypeCaption();
    if (column == contains_column)
        return filter.Contains ? "with" : "without";
    return filter.Value;
}

bool ComesBefore(int column, const ReplayTextFilter& a, const ReplayTextFilter& b)
{
    if (column == check_column)
        return a.Enabled < b.Enabled;
    return wxDictionaryStringSortAscending(TextIn(column, a), TextIn(column, b)) < 0;
}
} // namespace

ReplayFiltersPanel::ReplayFiltersPanel(wxWindow* parent, Handler on_change)
    : TopPanel(NewPanel(parent, "TopPanel")),
      Tabs(NewTabControl(TopPanel, "FiltersTabs")),
      EnableFilters(NewCheckBox(TopPanel, "EnableFilters", "Enable filters", on_change)),
      m_on_change(std::move(on_change)),
      m_sort_column(type_column)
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
    SetExpanded(false);

    m_presets->Set(LoadReplayFiltersPresets());
    m_presets->SetSelection(default_preset_index);
    LoadPreset(DefaultReplayPreset);
}

wxCheckBox* ReplayFiltersPanel::NewFlagBox(wxWindow* parent, bool Filters::*member)
{
    const ReplayFlagField& field = *std::ranges::find(ReplayFlagFields, member, &ReplayFlagField::member);
    wxCheckBox* box = NewCheckBox(parent, wxString(field.key) + "Filter", field.caption);
    ComponentOf(box).OnClick = [this, box, member]
    {
        ReplayFilterSettings.*member = box->GetValue();
        FiltersUpdated();
    };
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
        const auto take = [this, index = m_numbers.size()] { TakeNumberFilter(index); };
        const auto turn_sign = [take, &sign = (ReplayFilterSettings.*field.member).Sign]
        {
            sign = ReplayNumberFilter::Comparison((sign + 1) % std::size(sign_captions));
            take();
        };
        const NumberControls controls{NewCheckBox(page, key + "Filter", field.caption, take),
                                      NewButton(page, key + "SignButton", "=", turn_sign, wxBU_EXACTFIT),
                                      NewSpinEdit(page, key + "ValueEdit", field.minimum, field.maximum, take)};
        const wxSize needed = controls.value->GetBestSize();
        controls.sign->SetMinSize({needed.y, needed.y});
        controls.value->SetMinSize(m_numbers.empty() ? needed : m_numbers.front().value->GetMinSize());
        m_numbers.push_back(controls);
        rows.push_back(Row({Grow(controls.box), controls.sign, controls.value}, 2 * tight_gap));
    }
    return Column(rows, tight_gap);
}

wxSizer* ReplayFiltersPanel::CreateTextFilters(wxWindow* page)
{
    m_text_type = NewChoice(page, "FilterTypeComboBox");
    for (const auto& [caption, subject] : offered_subjects)
        m_text_type->Append(caption);
    m_text_type->SetStringSelection("Map");
    m_contains = NewRadioButton(page, "ContainsRadio", "contains", {}, wxRB_GROUP);
    wxRadioButton* lacks = NewRadioButton(page, "DoesNotContainRadio", "does not contain");
    lacks->SetValue(true);

    m_text_value = NewEdit(page, "FilterValueEdit", 12, {}, wxTE_PROCESS_ENTER);
    m_text_value->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { AddTextFilter(); });
    wxButton* add = NewButton(page, "AddFilterButton", "->", [this] { AddTextFilter(); });
    wxButton* remove =
        NewButton(page, "RemoveFilterButton", "<-", [this] { RemoveTextFilters(m_text_list->GetSelectedRows()); });
    wxButton* clear = NewButton(page, "ClearFiltersButton", "Clear", [this] { ClearTextFilters(); });
    add->SetToolTip("Add this filter to the list");
    remove->SetToolTip("Remove the selected filters");

    CreateTextFilterList(page);
    return Column({Row({Grow(m_text_type), m_contains, lacks}), m_text_value,
                   Grow(Row({Tall(Column({add, remove, clear})), Grow(Tall(m_text_list))}))});
}

void ReplayFiltersPanel::CreateTextFilterList(wxWindow* page)
{
    m_text_list = new VirtualDrawTree(page, "VDTFilters", {{"", 30}, {"Type", 110}, {" ", 66}, {"Value", 70, true}},
                                      VirtualDrawTree::multiple_selection);
    m_text_list->OnDrawCell = [this](ListCell& cell) { DrawTextFilter(cell); };
    m_text_list->SetCheckColumn(check_column, [this](int row) { ToggleTextFilter(row); });
    m_text_list->OnHeaderClick = [this](int column)
    {
        m_is_ascending = column != m_sort_column || !m_is_ascending;
        m_sort_column = column;
        ListTextFilters();
    };
}

void ReplayFiltersPanel::CreatePresetsPage()
{
    wxPanel* page = NewTabSheet(Tabs, "PresetsTab", "Presets");
    m_preset_name = NewEdit(page, "PresetNameEdit", 28);
    m_preset_name->SetHint("Preset name");
    wxButton* save = NewButton(page, "SavePresetButton", "Save", [this] { SavePreset(); });
    wxButton* remove =
        NewButton(page, "DeletePresetButton", "Delete", [this] { DeletePreset(m_presets->GetSelection()); });
    wxButton* clear = NewButton(page, "ClearPresetsButton", "Clear", [this] { ClearPresets(); });
    m_presets = NewListBox(page, "PresetListBox", [this] { PresetClick(); });
    SetContent(page,
               Row({Tall(Column({m_preset_name, Row({Grow(save), Grow(remove), Grow(clear)})})), Grow(Tall(m_presets))},
                   2 * layout_gap),
               layout_gap);
}

void ReplayFiltersPanel::SetExpanded(bool expanded)
{
    m_arrow->SetBitmap(ResourceBitmap(expanded ? "moxwell/icons/arrow_up.png" : "moxwell/icons/arrow_down.png"));
    EnableFilters->Show(expanded);
    SetVisible(Tabs, expanded);
}

void ReplayFiltersPanel::UpdateReplayFilters()
{
    for (const auto& [box, member] : m_flag_boxes)
        box->SetValue(ReplayFilterSettings.*member);
    for (size_t index = 0; const NumberControls& controls : m_numbers)
    {
        const ReplayNumberFilter& filter = ReplayFilterSettings.*ReplayNumberFields[index++].member;
        controls.box->SetValue(filter.Enabled);
        SetCaption(controls.sign, sign_captions[filter.Sign]);
        controls.value->SetValue(filter.Value);
    }
    ListTextFilters();
}

void ReplayFiltersPanel::FiltersUpdated()
{
    m_presets->SetSelection(default_preset_index);
    m_on_change();
}

void ReplayFiltersPanel::TakeNumberFilter(size_t index)
{
    const NumberControls& controls = m_numbers[index];
    ReplayNumberFilter& filter = ReplayFilterSettings.*ReplayNumberFields[index].member;
    const bool was_enabled = std::exchange(filter.Enabled, controls.box->GetValue());
    filter.Value = controls.value->GetValue();
    SetCaption(controls.sign, sign_captions[filter.Sign]);
    if (was_enabled || filter.Enabled)
        FiltersUpdated();
}

void ReplayFiltersPanel::AddTextFilter()
{
    if (m_text_value->IsEmpty() || m_text_type->GetSelection() == wxNOT_FOUND)
        return;
    ReplayFilterSettings.TextFilters.push_back(
        {offered_subjects[m_text_type->GetSelection()].second, m_contains->GetValue(), m_text_value->GetValue()});
    m_text_value->Clear();
    ListTextFilters();
    FiltersUpdated();
}

void ReplayFiltersPanel::RemoveTextFilters(const std::vector<int>& rows)
{
    std::set<size_t, std::greater<>> last_first;
    for (const int row : rows)
        last_first.insert(m_text_rows[row]);
    for (const size_t index : last_first)
        ReplayFilterSettings.TextFilters.erase(ReplayFilterSettings.TextFilters.begin() + index);
    ListTextFilters();
    FiltersUpdated();
}

void ReplayFiltersPanel::ClearTextFilters()
{
    ReplayFilterSettings.TextFilters.clear();
    ListTextFilters();
    FiltersUpdated();
}

void ReplayFiltersPanel::ToggleTextFilter(int row)
{
    bool& is_enabled = ReplayFilterSettings.TextFilters[m_text_rows.at(row)].Enabled;
    is_enabled = !is_enabled;
    m_text_list->RefreshRow(row);
    FiltersUpdated();
}

void ReplayFiltersPanel::ListTextFilters()
{
    const std::vector<ReplayTextFilter>& filters = ReplayFilterSettings.TextFilters;
    m_text_rows.resize(filters.size());
    std::iota(m_text_rows.begin(), m_text_rows.end(), 0);
    std::ranges::stable_sort(m_text_rows,
                             [&](size_t a, size_t b)
                             {
                                 if (!m_is_ascending)
                                     std::swap(a, b);
                                 return ComesBefore(m_sort_column, filters[a], filters[b]);
                             });
    m_text_list->SetSortColumn(m_sort_column, m_is_ascending);
    m_text_list->SetRowCount(0); // the selected rows hold other filters now
    m_text_list->SetRowCount(m_text_rows.size());
}

void ReplayFiltersPanel::DrawTextFilter(ListCell& cell) const
{
    const ReplayTextFilter& filter = ReplayFilterSettings.TextFilters[m_text_rows[cell.row]];
    if (cell.column == check_column)
        cell.DrawCheck(filter.Enabled);
    else
        cell.DrawText(TextIn(cell.column, filter));
}

void ReplayFiltersPanel::PresetClick()
{
    const wxString name = m_presets->GetStringSelection();
    if (name.empty() || (name == DefaultReplayPreset && !wxFileExists(ReplayPresetFile(name))))
        return;
    LoadPreset(name);
    m_on_change();
}

void ReplayFiltersPanel::LoadPreset(const wxString& name)
{
    if (!LoadReplayFiltersFromFile(ReplayPresetFile(name), ReplayFilterSettings))
        TopPanel->CallAfter([] { MessageDlg("TextFilter type uknown !", MessageKind::Error); });
    UpdateReplayFilters();
}

void ReplayFiltersPanel::SavePreset()
{
    const wxString name = m_preset_name->GetValue();
    if (name.empty())
        m_preset_name->SetFocus();
    else if (SafeFileName(name) != name || m_presets->FindString(name) != wxNOT_FOUND)
        MessageDlg("That preset name already exists. Please choose another name.", MessageKind::Warning);
    else if (ToFile(ReplayFilterSettings).Save(ReplayPresetFile(name)))
        m_presets->SetSelection(m_presets->Append(name));
}

void ReplayFiltersPanel::DeletePreset(int index)
{
    if (index <= default_preset_index)
        return;
    const wxString path = ReplayPresetFile(m_presets->GetString(index));
    if (wxFileExists(path) && !wxRemoveFile(path))
        return ReportError("Error: unable to delete " + path);
    m_presets->Delete(index);
    m_presets->SetSelection(default_preset_index);
}

void ReplayFiltersPanel::ClearPresets()
{
    for (int index = m_presets->GetCount() - 1; index > default_preset_index; --index)
        DeletePreset(index);
}
