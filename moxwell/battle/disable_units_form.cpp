/*
 * Lets the player tick units in a sortable list and keeps such selections in text files with one
 * code name per line. The units live in `m_units`, in the order of `UnitNames`, while `m_rows`
 * points at them in the order shown, so sorting moves just the pointers. The constructor leaves
 * the list empty: `PopulateUnitList` has to run before a unit can be ticked by index. Loading a
 * file fills the list afresh and then ticks the units it names.
 */
#include "moxwell/battle/disable_units_form.h"

#include "base/read_file.h"
#include "base/replace_file.h"
#include "moxwell/battle/unit_picture.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"

#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/headerctrl.h>
#include <wx/tokenzr.h>

namespace
{
enum UnitColumn
{
    CheckColumn,
    IconColumn,
    FullNameColumn,
    CodeNameColumn
};

constexpr int icon_size = 70;

/// Empty when the player cancels.
wxString AskForFile(wxWindow* parent, const wxString& caption, int style)
{
    return wxFileSelector(caption, ProgramFile("lobby\\var"), "", "sel", "Selection|*.sel", style, parent);
}

void ReportFileError(const wxString& path)
{
    MessageDlg("Error: unable to access file: " + path, MessageKind::Error);
}
} // namespace

TDisableUnitsForm::TDisableUnitsForm()
    : Form("DisableUnitsForm", "Disable units dialog", {640, 560}), m_sort_column(FullNameColumn)
{
    MakeList();
    wxSizer* buttons = Row({NewButton(this, "OpenButton", "Open ...", [this] { OpenButtonClick(); }),
                            NewButton(this, "SaveButton", "Save ...", [this] { SaveButtonClick(); }),
                            NewButton(this, "ClearAllButton", "Clear all", [this] { PopulateUnitList(); }), Spring(),
                            NewButton(this, "CloseButton", "Close", [this] { CloseWith(wxID_CANCEL); }),
                            NewButton(this, "UpdateButton", "Update selection", [this] { CloseWith(wxID_OK); })});
    SetContent(this, Column({Grow(VDTUnits), buttons}, layout_margin));
}

void TDisableUnitsForm::MakeList()
{
    VDTUnits = new VirtualDrawTree(this, "VDTUnits",
                                   {{"Dis.", 50}, {"Icon", icon_size}, {"Unit name", 280}, {"Code name", 190, true}});
    VDTUnits->SetRowHeight(icon_size);
    VDTUnits->OnDrawCell = [this](ListCell& cell) { DrawCell(cell); };
    // The row height follows the icon column both during the drag and at its end: dragged to 100,
    // the rows become 100 high.
    for (const auto& type : {wxEVT_HEADER_RESIZING, wxEVT_HEADER_END_RESIZE})
        VDTUnits->Bind(type,
                       [this](wxHeaderCtrlEvent&) { VDTUnits->SetRowHeight(VDTUnits->GetColumnWidth(IconColumn)); });
    VDTUnits->SetCheckColumn(CheckColumn, [this](int row) { ToggleRow(row); });
    VDTUnits->OnHeaderClick = [this](int column)
    {
        // A second click on a column turns the order round, a click on another one starts
        // ascending. Has to come before the next line, as it compares with the old sort column.
        m_descending = column == m_sort_column && !m_descending;
        m_sort_column = column;
        SortRows();
    };
}

void TDisableUnitsForm::DrawCell(ListCell& cell) const
{
    const Unit& unit = *m_rows.at(cell.row);
    if (cell.column == CheckColumn)
        cell.DrawCheck(unit.is_checked);
    else if (cell.column == IconColumn)
        DrawUnitPicture(cell, UnitNames.IndexOf(unit.code_name));
    else
        cell.DrawText(cell.column == FullNameColumn ? unit.full_name : unit.code_name);
}

void TDisableUnitsForm::PopulateUnitList()
{
    m_units.clear();
    for (int index = 0; index < UnitNames.Count(); ++index)
        m_units.push_back({UnitNames[index], UnitFullNames[index]});
    // The pointers are taken once `m_units` has its full size: growing the vector could move the
    // units and leave earlier pointers dangling.
    m_rows.clear();
    for (Unit& unit : m_units)
        m_rows.push_back(&unit);
    SortRows();
}

void TDisableUnitsForm::SortRows()
{
    // Ticked units come first under the check column. Under the icon column no unit comes before
    // another, so the stable sort keeps the present order. Swapping the arguments reverses the
    // order and still gives false for equals, which negating the result would not.
    const auto comes_before = [this](const Unit* a, const Unit* b)
    {
        if (m_descending)
            std::swap(a, b);
        return m_sort_column == CheckColumn      ? a->is_checked && !b->is_checked
               : m_sort_column == FullNameColumn ? a->full_name < b->full_name
                                                 : m_sort_column == CodeNameColumn && a->code_name < b->code_name;
    };
    std::ranges::stable_sort(m_rows, comes_before);
    VDTUnits->SetRows(m_rows);
    VDTUnits->SetSortColumn(m_sort_column, !m_descending);
}

void TDisableUnitsForm::ToggleRow(int row)
{
    if (row < 0 || row >= std::ssize(m_rows))
        return;
    // The row stays where it is even when the list is sorted by ticks; it moves at the next
    // `SortRows`.
    m_rows[row]->is_checked = !m_rows[row]->is_checked;
    VDTUnits->RefreshRow(row);
}

std::vector<wxString> TDisableUnitsForm::GetCheckedUnits() const
{
    std::vector<wxString> names;
    // Goes by `m_units`, so the sorting of the list has no influence on the result.
    for (const Unit& unit : m_units)
        if (unit.is_checked)
            names.push_back(unit.code_name);
    return names;
}

void TDisableUnitsForm::CheckUnit(int unit, bool disabled)
{
    // The index is that of `UnitNames`, not a row; `at` throws for one outside the filled list.
    m_units.at(unit).is_checked = disabled;
    VDTUnits->RefreshRows();
}

void TDisableUnitsForm::SaveSelection(const wxString& path) const
{
    std::string lines;
    for (const wxString& name : GetCheckedUnits())
        lines += name.utf8_string() + "\r\n";
    if (!ReplaceFile(path, lines))
        ReportFileError(path);
}

void TDisableUnitsForm::LoadSelection(const wxString& path)
{
    const std::optional<std::string> bytes = ReadFileBytes(path);
    if (!bytes)
        return ReportFileError(path);
    // Both delimiters are white space, so the tokenizer skips empty tokens, such as the one after
    // the last line ending.
    const wxArrayString names = wxStringTokenize(DecodeText(*bytes), "\r\n");
    // The names are checked before anything changes, so a file for another mod leaves the present
    // ticks alone. An empty file passes and clears them.
    if (!std::ranges::all_of(names, [](const wxString& name) { return UnitNames.Contains(name); }))
    {
        MessageDlg("Error loading selection: this selection contains units which are not on your unit list. Make sure "
                   "you are using the right mod!",
                   MessageKind::Error);
        return;
    }
    PopulateUnitList();
    for (const wxString& name : names)
        CheckUnit(UnitNames.IndexOf(name), true);
    // `CheckUnit` only redraws, so a list sorted by ticks has to be put in order again.
    SortRows();
}

void TDisableUnitsForm::SaveButtonClick()
{
    const wxString path = AskForFile(this, "Save selection", wxFD_SAVE | wxFD_OVERWRITE_PROMPT);
    if (path.empty())
        return;
    // Without its ending the file would not be offered for opening. The chooser has asked only about the typed name.
    const wxString file = wxFileName(path).HasExt() ? path : path + ".sel";
    if (file == path || !wxFileExists(file) || ConfirmUnasked(file + " already exists. Do you want to replace it?"))
        SaveSelection(file);
}

void TDisableUnitsForm::OpenButtonClick()
{
    if (const wxString path = AskForFile(this, "Open selection", wxFD_OPEN); !path.empty())
        LoadSelection(path);
}
