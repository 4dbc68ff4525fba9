#include "moxwell/battlelist/filter_panel.h"

#include "base/safe_text.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/lobby/records.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/ini_file.h"
#include "moxwell/preferences/preferences.h"

#include <wx/dir.h>
#include <wx/filename.h>

namespace
{

constexpr const char* presets_folder = "lobby/var/filters/";
/// By `TFilterNumber::Comparison`.
constexpr std::array sign_captions = {">", "<", "="};
constexpr int tight_gap = 4;

struct KindBox
{
    const char* name;
    const char* caption;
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

enum FilterColumn
{
    EnabledColumn,
    TypeColumn,
    ContainsColumn,
    ValueColumn
};

wxString FilterListGetText(const TFilterText& filter, int column)
{
    const wxString texts[] = {"", TFilterText::FieldNames[filter.Type], filter.Contains ? "with" : "without",
                              filter.Value};
    return texts[column];
}

} // namespace

FilterPanel::FilterPanel(wxWindow& parent, TMainForm& form) : wxPanel(&parent), m_form(form), m_sort_column(TypeColumn)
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
            ComponentOf(box).OnClick = [this, box, flag = kind.flag]
            {
                m_filters.*flag = box->GetValue();
                FiltersUpdated();
            };
            m_kind_boxes.emplace_back(box, kind.flag);
            boxes.push_back(box);
        }
        columns.push_back(Tall(Column(boxes, 2)));
    }
    return Row(columns);
}

wxSizer* FilterPanel::MakeNumberControls(wxWindow* page, const wxString& name, const wxString& caption,
                                         TFilterNumber TBattleFilters::*filter)
{
    wxCheckBox* box = NewCheckBox(page, name + "Filter", caption);
    wxButton* sign = NewButton(page, name + "SignButton", "<", {}, wxBU_EXACTFIT);
    wxSpinCtrl* value =
        NewSpinEdit(page, name + "ValueTextBox", (TBattleFilters().*filter).Value, TFilterNumber::HighestValue);
    sign->SetMinSize({value->GetBestSize().y, value->GetBestSize().y});
    m_number_controls.push_back({filter, box, sign, value});

    ComponentOf(box).OnClick = ComponentOf(value).OnChange = [=, this]
    {
        (m_filters.*filter).Enabled = box->GetValue();
        (m_filters.*filter).Value = value->GetValue();
        FiltersUpdated();
    };
    ComponentOf(sign).OnClick = [=, this]
    {
        TFilterNumber::Comparison& comparison = (m_filters.*filter).Sign;
        comparison = static_cast<TFilterNumber::Comparison>((comparison + 1) % sign_captions.size());
        sign->SetLabel(sign_captions[comparison]);
        FiltersUpdated();
    };
    return Row({box, sign, value}, tight_gap);
}

wxSizer* FilterPanel::MakeTextControls(wxWindow* page)
{
    m_type_choice =
        NewChoice(page, "FilterListCombo", {TFilterText::FieldNames.begin(), TFilterText::FieldNames.end()});
    m_type_choice->SetSelection(TFilterText::Map);
    m_contains_radio = NewRadioButton(page, "ContainsRadio", "contains", {}, wxRB_GROUP);
    wxRadioButton* lacks = NewRadioButton(page, "DoNotContainsRadio", "does not contain");
    lacks->SetValue(true);
    m_value_edit = NewEdit(page, "FilterValueTextBox", 10, {}, wxTE_PROCESS_ENTER);
    m_value_edit->Bind(wxEVT_TEXT_ENTER, [this](wxCommandEvent&) { AddToFilterListButtonClick(); });

    wxButton* add = NewButton(
        page, "AddToFilterListButton", "->", [this] { AddToFilterListButtonClick(); }, wxBU_EXACTFIT);
    add->SetToolTip("Add this filter");
    wxButton* remove = NewButton(
        page, "RemoveFromFilterListButton", "<-", [this] { RemoveFromFilterListButtonClick(); }, wxBU_EXACTFIT);
    remove->SetToolTip("Remove the selected filters");
    wxButton* clear = NewButton(
        page, "ClearFilterListButton", "Clear", [this] { ClearFilterListButtonClick(); }, wxBU_EXACTFIT);
    clear->SetMinSize(clear->GetBestSize() + wxSize(layout_margin, 0));
    MakeFilterList(page);

    return Row({Tall(Column({m_type_choice, Grow(Row({m_contains_radio, lacks})), m_value_edit}, tight_gap)),
                Tall(Column({Grow(add), Grow(remove), Grow(clear)}, tight_gap)), Tall(Grow(m_filter_list))});
}

void FilterPanel::MakeFilterList(wxWindow* page)
{
    m_filter_list =
        new VirtualDrawTree(page, "FilterList", {{"", 24}, {"Type", 90}, {"Contains", 80}, {"Value", 60, true}},
                            VirtualDrawTree::multiple_selection);
    m_filter_list->SetEmptyText("No text filters");
    m_filter_list->OnDrawCell = [this](ListCell& cell)
    {
        if (cell.column == EnabledColumn)
            cell.DrawCheck(m_rows[cell.row]->Enabled);
        else
            cell.DrawText(FilterListGetText(*m_rows[cell.row], cell.column));
    };
    m_filter_list->SetCheckColumn(EnabledColumn, [this](int row) { ToggleTextFilter(row); });
    m_filter_list->OnHeaderClick = [this](int column) { FilterListHeaderClick(column); };
}

void FilterPanel::MakePresetsPage()
{
    wxPanel* page = NewTabSheet(m_form.FiltersTabs, "PresetsTabSheet", "Presets");
    m_presets = NewListBox(page, "PresetListbox", [this] { PresetListboxClick(); });
    m_presets->SetMinSize({30 * GetCharWidth(), 4 * GetCharHeight()});
    m_presets->Append(default_preset);
    m_presets->SetSelection(0);
    m_preset_name = NewEdit(page, "PresetNameTextbox", 24);
    m_preset_name->ChangeValue("Preset name");
    wxButton* save = NewButton(page, "btSavePreset", "Save", [this] { btSavePresetClick(); });
    wxButton* remove = NewButton(page, "btDeletePreset", "Delete", [this] { btDeletePresetClick(); });
    wxButton* clear = NewButton(page, "btClearPreset", "Clear", [this] { btClearPresetClick(); });
    SetContent(page, Row({Tall(m_presets), Tall(Column({Row({m_preset_name, save}), Spring(), Row({remove, clear})}))}),
               layout_gap);
}

void FilterPanel::SetFilters(TBattleFilters filters)
{
    m_filter_list->SetRowCount(0);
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
        sign->SetLabel(sign_captions[(m_filters.*filter).Sign]);
        value->SetValue((m_filters.*filter).Value);
    }
    ListTextFilters();
}

void FilterPanel::ListTextFilters()
{
    m_rows.clear();
    for (TFilterText& filter : m_filters.TextFilters)
        m_rows.push_back(&filter);
    std::ranges::stable_sort(m_rows,
                             [this](const TFilterText* a, const TFilterText* b)
                             {
                                 const int order =
                                     FilterListGetText(*a, m_sort_column).compare(FilterListGetText(*b, m_sort_column));
                                 return m_sort_ascending ? order < 0 : order > 0;
                             });
    m_filter_list->SetRows(m_rows);
    m_filter_list->SetSortColumn(m_sort_column, m_sort_ascending);
}

void FilterPanel::FiltersUpdated()
{
    m_presets->SetSelection(0);
    m_form.RefreshBattleList();
}

void FilterPanel::AddTextFilter(const TFilterText& filter)
{
    m_filters.TextFilters.push_back(filter);
    m_value_edit->Clear();
    ListTextFilters();
    FiltersUpdated();
}

void FilterPanel::AddToFilterListButtonClick()
{
    if (!m_value_edit->IsEmpty())
        AddTextFilter({static_cast<TFilterText::Field>(std::max(m_type_choice->GetSelection(), 0)),
                       m_contains_radio->GetValue(), m_value_edit->GetValue()});
}

void FilterPanel::RemoveFromFilterListButtonClick()
{
    for (const int row : m_filter_list->GetSelectedRows())
        m_filters.TextFilters.remove_if([&](const TFilterText& filter) { return &filter == m_rows[row]; });
    ListTextFilters();
    FiltersUpdated();
}

void FilterPanel::ClearFilterListButtonClick()
{
    m_filters.TextFilters.clear();
    ListTextFilters();
    FiltersUpdated();
}

void FilterPanel::ToggleTextFilter(int row)
{
    m_rows[row]->Enabled = !m_rows[row]->Enabled;
    m_filter_list->RefreshRow(row);
    FiltersUpdated();
}

void FilterPanel::FilterListHeaderClick(int column)
{
    m_sort_ascending = column != m_sort_column || !m_sort_ascending;
    m_sort_column = column;
    ListTextFilters();
}

wxString FilterPanel::PresetFile(const wxString& name)
{
    return ProgramFile(presets_folder + name + ".ini");
}

void FilterPanel::LoadPresets()
{
    wxArrayString files;
    if (const wxString folder = ProgramFile(presets_folder); wxDirExists(folder))
        wxDir::GetAllFiles(folder, &files, "*.ini", wxDIR_FILES | wxDIR_HIDDEN);
    files.Sort();
    for (const wxString& file : files)
        if (const wxString name = wxFileName(file).GetFullName().BeforeLast('.');
            m_presets->FindString(name) == wxNOT_FOUND)
            m_presets->Append(name);
}

void FilterPanel::btSavePresetClick()
{
    // Without regard to case, as files are found.
    const wxString name = m_preset_name->GetValue();
    if (name.empty() || name != SafeFileName(name) || m_presets->FindString(name) != wxNOT_FOUND)
        MessageDlg("That preset name already exists. Please choose another name.", MessageKind::Warning);
    else if (m_filters.ToFile().Save(PresetFile(name)))
        m_presets->SetSelection(m_presets->Append(name));
}

void FilterPanel::PresetListboxClick()
{
    const wxString file = PresetFile(m_presets->GetStringSelection());
    if (wxFileExists(file))
        m_form.LoadFiltersFromFile(file);
}

void FilterPanel::btDeletePresetClick()
{
    if (const int row = m_presets->GetSelection(); row > 0)
        DeletePreset(row);
}

void FilterPanel::btClearPresetClick()
{
    for (int row = m_presets->GetCount() - 1; row > 0; --row)
        DeletePreset(row);
}

void FilterPanel::DeletePreset(int row)
{
    // First, or the list would choose a neighbour.
    m_presets->SetSelection(0);
    const wxString file = PresetFile(m_presets->GetString(row));
    if (!wxFileExists(file) || wxRemoveFile(file))
        m_presets->Delete(row);
    else
        m_form.AddMainLog("Error: unable to access file: " + file, Colors.Error);
}

void TMainForm::initFiltersPresets()
{
    LoadFiltersFromFile(FilterPanel::PresetFile(FilterPanel::default_preset));
    FilterGroup->LoadPresets();
}

void TMainForm::LoadFiltersFromFile(const wxString& path)
{
    int damaged_filters = 0;
    FilterGroup->SetFilters(TBattleFilters::Read(IniFile::Parse(ReadOwnFile(path)), damaged_filters));
    if (damaged_filters > 0)
        AddMainLog("TextFilter type uknown !", Colors.Error);
}

bool TMainForm::SaveFiltersToFile(const wxString& path)
{
    return SaveOwnFile(path, FilterGroup->Filters().ToFile().Bytes());
}

bool TMainForm::isBattleVisible(const TBattle& battle) const
{
    return !battle.ScriptVisible && (!EnableFilters->GetValue() || FilterGroup->Filters().Shows(battle));
}
