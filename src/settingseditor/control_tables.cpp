#include "settingseditor/control_tables.h"

namespace
{
std::vector<Control> Join(std::initializer_list<Controls> tables)
{
    std::vector<Control> joined;
    for (const Controls table : tables)
        joined.insert(joined.end(), table.begin(), table.end());
    return joined;
}
} // namespace

const std::vector<Control> int_controls =
    Join({RO_SLI, VO_BOX, Controls(VO_RBUT).first(1), VO_SLI, VO_SLI_EXT, AO_SLI, QA_CBOX, UI_CBOX, MO_SLI, MO_SLI_EXT,
          DO_SLI, DO_CBOX, WR_COMBOX, MO_CBOX, Controls(MO_RBUT).first(1), RC_TEXT, UI_ZOOM,
          Controls(W4_CONTROLS).first(6)});
