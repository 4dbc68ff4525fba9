#pragma once

#include "moxwell/forms/controls.h"
#include "moxwell/forms/form.h"

#include <vector>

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
    void MakeList();
    void SortRows();
    void SaveButtonClick();
    void OpenButtonClick();

    std::vector<bool> m_checked; ///< by unit
    std::vector<int> m_rows;     ///< the unit of each row
    int m_sort_column;
    bool m_descending = false;
};

inline TDisableUnitsForm* DisableUnitsForm = nullptr;
