#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

/// The battle room's drop-down list of maps. The room fills it, opens it by `DropDown`, and is told what was chosen.
class TMapSelectionForm : public Form<wxDialog>
{
public:
    TMapSelectionForm();

    void MapListBoxDblClick();

    wxTextCtrl* FilterTextBox;
    wxListBox* MapListBox;

private:
    void FormActivate() override { FilterTextBox->SetFocus(); }
};

inline TMapSelectionForm* MapSelectionForm = nullptr;
