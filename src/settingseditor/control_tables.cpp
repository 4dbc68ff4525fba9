/*
 * Copies the rows of `int_tables` end to end into one vector at program start, duplicates
 * included.
 */
#include "settingseditor/control_tables.h"

namespace
{
std::vector<Control> GetIntControls()
{
    std::vector<Control> controls;
    for (const Controls table : int_tables)
        controls.insert(controls.end(), table.begin(), table.end());
    return controls;
}
} // namespace

const std::vector<Control> int_controls = GetIntControls();
