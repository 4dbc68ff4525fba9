/*
 * Keeps the panels beside the chat in step with data held elsewhere: the quick look text, the list
 * of disabled units, the captions of the option tabs and the menu of settings profiles. The list
 * draws its cells straight from the shared DisabledUnits, so PopulateDisabledUnitsVDT has to run
 * after that array changes, to bring row count, caption and quick look up to date.
 */
#include "moxwell/battle/battle_form.h"

#include "moxwell/battle/lua_option.h"
#include "moxwell/battle/quick_look.h"
#include "moxwell/battle/room_summary.h"
#include "moxwell/battle/unit_picture.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/menus.h"
#include "moxwell/forms/tab_caption.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/preferences/orvel_settings_profile_form.h"
#include "moxwell/preferences/preferences.h"

namespace
{
constexpr int unit_picture_row_height = 64;

enum UnitColumn
{
    icon_column,
    full_name_column,
    code_name_column
};

void VDTDisabledUnitsDrawNode(ListCell& cell)
{
    // Covers a redraw that comes after DisabledUnits has shrunk but before the row count has
    // followed.
    if (cell.row >= static_cast<int>(DisabledUnits.size()))
        return;
    const wxString& code_name = DisabledUnits[cell.row];
    const int unit = CurrentPreferences.DisplayUnitsIconsAndNames ? UnitNames.IndexOf(code_name) : -1;
    if (cell.column == code_name_column)
        cell.DrawText(code_name);
    else if (cell.column == full_name_column)
        cell.DrawText(UnitFullNames[unit]);
    else
        DrawUnitPicture(cell, unit);
}
} // namespace

void TBattleForm::RefreshQuickLookText()
{
    QuickLookRichEdit->MarkStale();
}

void TBattleForm::QuickLookChangedTmrTimer()
{
    // Stopped by hand so that it acts once per start. The marks are cleared before the text is
    // marked stale, so the next text is built without them.
    QuickLookChangedTmr.Stop();
    ClearChangeMarks(*this);
    RefreshQuickLookText();
}

void TBattleForm::SetUpDisabledUnitsList()
{
    VDTDisabledUnits->OnDrawCell = VDTDisabledUnitsDrawNode;
    VDTDisabledUnits->SetEmptyText("All units may be built");
}

void TBattleForm::PopulateDisabledUnitsVDT()
{
    const bool with_pictures = CurrentPreferences.DisplayUnitsIconsAndNames;
    // Without pictures the row follows the font: 10 points give a height of 20.
    VDTDisabledUnits->SetRowHeight(with_pictures ? unit_picture_row_height : 2 * GetFont().GetPointSize());
    VDTDisabledUnits->ShowColumn(icon_column, with_pictures);
    VDTDisabledUnits->ShowColumn(full_name_column, with_pictures);
    VDTDisabledUnits->SetRowCount(DisabledUnits.size());
    SetOptionsTabCaption(*DisabledUnitsTab, wxString::Format("Disabled Units (%zu)", DisabledUnits.size()));
    RefreshQuickLookText();
}

void TBattleForm::MarkOptionsTab(wxWindow& page)
{
    // Also takes the bold face away: for the page in front, and outside an active battle.
    SetTabBold(OptionsTabs, OptionsTabs->FindPage(&page), IsBattleActive() && OptionsTabs->GetCurrentPage() != &page);
}

void TBattleForm::SetOptionsTabCaption(wxWindow& page, const wxString& caption)
{
    // A page that is not in the notebook at the moment is passed over.
    if (const int index = OptionsTabs->FindPage(&page); index != wxNOT_FOUND)
        OptionsTabs->SetPageText(index, caption);
}

void TBattleForm::OrvelSettingsProfilePopupMenuInitPopup()
{
    wxMenu* menu = OrvelSettingsProfilePopupMenu;
    // The profiles are added below with an empty name, so this removes those from the last
    // opening; otherwise they would pile up.
    ClearUnnamedItems(menu);
    menu->FindItemByPosition(0)->Check(ChosenSettingsProfile.empty());
    const wxArrayString names = OrvelSettingsProfileForm->GetProfileNames();
    if (!names.empty())
        AddSeparator(menu);
    // Escaping keeps an ampersand in a profile name visible instead of making it a shortcut mark.
    // The handler holds its own copy of the name, because it runs long after the loop.
    for (const wxString& name : names)
        AddMenuItem(
            menu, "", wxControl::EscapeMnemonics(name), [this, name] { ChosenSettingsProfile = name; }, wxITEM_CHECK)
            ->Check(name == ChosenSettingsProfile);
}
