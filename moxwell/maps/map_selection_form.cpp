/*
 * Lays out the drop-down list of maps and passes its events on to BattleForm, which does the work:
 * typing in the filter box sends it the text, and a double click on an entry reports the choice.
 */
#include "moxwell/maps/map_selection_form.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/forms/layout.h"

TMapSelectionForm::TMapSelectionForm() : Form("MapSelectionForm", "Maps", {300, 360}, drop_down)
{
    FilterTextBox = NewEdit(this, "FilterTextBox", 16,
                            [this] { BattleForm->PopulatePopupMenuMapListF(FilterTextBox->GetValue()); });
    MapListBox = NewListBox(this, "MapListBox");
    MapListBox->Bind(wxEVT_LISTBOX_DCLICK, [this](wxCommandEvent&) { MapListBoxDblClick(); });
    SetContent(this, Column({Row({NewLabel(this, "FilterLabel", "Filter :"), Grow(FilterTextBox)}), Grow(MapListBox)}),
               layout_gap);
}

void TMapSelectionForm::MapListBoxDblClick()
{
    if (MapListBox->GetSelection() != wxNOT_FOUND)
        BattleForm->MapsPopupMenuItemClick();
    // Closes even when no entry was selected.
    Close();
}
