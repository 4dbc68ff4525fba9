#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

#include <vector>

class ListCell;
class VirtualDrawTree;

/// The units of the loaded game, to tick those that nobody may build. Ends with `wxID_OK` for "Update selection".
class TDisableUnitsForm : public Form<wxDialog>
{
public:
    TDisableUnitsForm();

    /// Lists the units anew, none of them ticked.
    void PopulateUnitList();
    /// The code names, in the order of `UnitNames`.
    std::vector<wxString> GetCheckedUnits() const;
    void CheckUnit(int unit, bool disabled);

    void SaveSelection(const wxString& path) const;
    void LoadSelection(const wxString& path);

    VirtualDrawTree* VDTUnits;

private:
    struct Unit
    {
        wxString code_name;
        wxString full_name;
        bool is_checked = false;
    };

    void MakeList();
    void DrawCell(ListCell& cell) const;
    void ToggleRow(int row);
    void SortRows();
    void SaveButtonClick();
    void OpenButtonClick();

    std::vector<Unit> m_units;
    std::vector<Unit*> m_rows;
    int m_sort_column;
    bool m_descending = false;
};

inline TDisableUnitsForm* DisableUnitsForm = nullptr;
